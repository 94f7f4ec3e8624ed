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
    if (!tree.Attempt([&] { tree.writer.WriteString(object.GetName()); })) tree.writer.WriteString("");
    return true;
}

InstanceProvider::Instance GameObjectProvider::GetInstance(DeserializationTree& tree, const Type&,
                                                           std::uint32_t runtimeIdentifier, int flags) {
    if (tree.reader.ReadBool()) return {&tree.GetAssetDatabase().GetTemplate(runtimeIdentifier), false};
    int hierarchyCapacity = tree.reader.ReadInt();
    std::string name;
    tree.Attempt([&] { name = tree.reader.ReadStringField(); });
    GameObject& object = GameObject::Make(std::move(name));
    if (flags & DeserializeLoadFlags::RootObjectLoad) {
        object.SetActive(false);
        object.GetTransform().hierarchyCapacity = hierarchyCapacity;
    }
    return {&object};
}
