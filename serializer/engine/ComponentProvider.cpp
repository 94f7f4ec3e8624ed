#include "serializer/engine/ComponentProvider.h"

#include "engine/objects/Component.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

bool ComponentProvider::CanProvide(const Type& type) const { return type.Is(TypeOf<Component>()); }

bool ComponentProvider::SetupInstance(Object& object, std::uint32_t, SerializationTree& tree) {
    bool isLocal = tree.GetAssetDatabase().IsLocalAsset(object.GetInstanceID());
    tree.writer.WriteBool(isLocal);
    if (isLocal) return false;
    GameObject& owner = static_cast<Component&>(object).GetGameObject();
    tree.writer.WriteUInt(tree.IdentifierManager.GetUpdatedIdentifier(owner.GetInstanceID()));
    return true;
}

InstanceProvider::Instance ComponentProvider::GetInstance(DeserializationTree& tree, const Type& type,
                                                          std::uint32_t runtimeIdentifier, int flags) {
    if (tree.reader.ReadBool())
        return {tree.GetAssetDatabase().GetLocalAssetFromRuntimeIdentifier(runtimeIdentifier), false};
    bool bringsOwner = flags & DeserializeLoadFlags::ForceLoad;
    auto* owner = As<GameObject>(
        tree.GetObjectDependency(tree.reader.ReadUInt(), bringsOwner ? DeserializeLoadFlags::ForceLoad
                                                                     : DeserializeLoadFlags::DoNotLoad));
    if (!owner) return {.isTooEarly = true};
    // Some came with the object, or with another component.
    for (Component* component : owner->GetComponents())
        if (component->GetType().Is(type) && !tree.WasCreatedByMe(*component)) return {component};
    return {&owner->AddComponent(type)};
}
