/*
 * Writes and reads the header from which a scene object is made: a template flag, then hierarchy
 * capacity and name. A template has only the flag, as its runtime identifier is enough to find it.
 * ReadCapacity is shared by GetInstance and ReadName, so both keep to the same order of fields.
 */
#include "serializer/engine/GameObjectProvider.h"

#include "engine/objects/Transform.h"
#include "serializer/DeserializationTree.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

bool GameObjectProvider::CanProvide(const Type& type) const { return &type == &TypeOf<GameObject>(); }

bool GameObjectProvider::SetupInstance(Object& object, std::uint32_t, SerializationTree& tree) {
    auto& gameObject = static_cast<GameObject&>(object);
    bool isLocal = tree.GetAssetDatabase().IsTemplate(gameObject);
    tree.writer.WriteBool(isLocal);
    if (isLocal) return false;
    tree.writer.WriteInt(gameObject.GetTransform().hierarchyCapacity);
    // A name that fails is replaced, so that the header still has a string where readers expect
    // one.
    if (!tree.Attempt([&] { tree.writer.WriteString(object.GetName()); })) tree.writer.WriteString("");
    return true;
}

static std::optional<int> ReadCapacity(SerializationReader& reader) {  // the name follows
    if (reader.ReadBool()) return std::nullopt;
    return reader.ReadInt();
}

std::optional<std::string> GameObjectProvider::ReadName(SerializationReader& reader) {
    if (!ReadCapacity(reader)) return std::nullopt;
    return reader.ReadStringField();
}

InstanceProvider::Instance GameObjectProvider::GetInstance(DeserializationTree& tree, const Type&,
                                                           std::uint32_t runtimeIdentifier, int flags) {
    const std::optional<int> hierarchyCapacity = ReadCapacity(tree.reader);
    if (!hierarchyCapacity) return {&tree.GetAssetDatabase().GetTemplate(runtimeIdentifier), false};
    std::string name;
    // An unreadable name doesn't stop the load; the object is made all the same.
    tree.Attempt([&] { name = tree.reader.ReadStringField(); });
    GameObject& object = GameObject::Make(std::move(name));
    if (flags & DeserializeLoadFlags::RootObjectLoad) {
        // A root stays off while its parts are loaded. DeserializeGameObject notices this and has
        // it switched on at the end.
        object.SetActive(false);
        object.GetTransform().hierarchyCapacity = *hierarchyCapacity;
    }
    return {&object};
}
