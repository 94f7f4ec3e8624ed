#include "serializer/engine/ComponentProvider.h"

#include "engine/objects/Component.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

bool ComponentProvider::CanProvide(const Type& type) const { return type.Is(TypeOf<Component>()); }

bool ComponentProvider::SetupInstance(Object& object, std::uint32_t, SerializationTree& tree) {
    GameObject& owner = static_cast<Component&>(object).GetGameObject();
    bool isLocal = tree.GetAssetDatabase().IsLocalAsset(owner.GetInstanceID());
    tree.writer.WriteBool(isLocal);
    tree.writer.WriteUInt(tree.IdentifierManager.GetUpdatedIdentifier(owner.GetInstanceID()));
    if (!isLocal) return true;
    int index = 0;
    while (owner.GetComponent(object.GetType(), index) != &object) ++index;
    tree.writer.WriteInt(index);
    return false;
}

InstanceProvider::Instance ComponentProvider::GetInstance(DeserializationTree& tree, const Type& type,
                                                          std::uint32_t, int flags) {
    bool isLocal = tree.reader.ReadBool();
    std::uint32_t ownerIdentifier = tree.reader.ReadUInt();
    if (isLocal) {
        auto* asset =
            As<GameObject>(tree.GetAssetDatabase().GetLocalAssetFromRuntimeIdentifier(ownerIdentifier));
        return {asset ? asset->GetComponent(type, tree.reader.ReadInt()) : nullptr, false};
    }
    bool bringsOwner = flags & DeserializeLoadFlags::ForceLoad;
    auto* owner = As<GameObject>(tree.GetObjectDependency(
        ownerIdentifier, bringsOwner ? DeserializeLoadFlags::ForceLoad : DeserializeLoadFlags::DoNotLoad));
    if (!owner) return {.waitsFor = ownerIdentifier};
    // Some came with the object, or with another component.
    for (Component* component : owner->GetComponents())
        if (component->GetType().Is(type) && !tree.WasCreatedByMe(*component)) return {component};
    return {&owner->AddComponent(type)};
}
