/*
 * Ties the record of a component to its owner. SetupInstance writes whether the owner is a
 * template, then the owner's identifier and, for a template, which component of that type is
 * meant. GetInstance reads the same header and looks the component up in the template, reuses one
 * on the scene object, or adds one. When the owner isn't there yet, it returns the identifier to
 * wait for.
 */
#include "serializer/engine/ComponentProvider.h"

#include "engine/objects/Component.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

namespace {

// Components stand in the order of their identifiers, whichever was asked for first.
void PutInOrder(Component& added, std::uint32_t identifier, const ObjectIdentifierManager& identifiers) {
    const std::vector<Component*>& all = added.GetGameObject().GetComponents();
    // The search starts at the last place, where the added component is expected, and never goes
    // below 1, so the first component stays first. With identifiers 5 and 9 behind the first, a
    // new 7 passes the 9 and stops behind the 5. A component without an identifier also ends the
    // search.
    std::size_t place = all.size() - 1;
    std::uint32_t before;
    while (place > 1 && identifiers.TryGetIdentifier(all[place - 1]->GetInstanceID(), before) &&
           before > identifier)
        --place;
    added.GetGameObject().SetComponentIndex(added, place);
}

}  // namespace

bool ComponentProvider::CanProvide(const Type& type) const { return type.Is(TypeOf<Component>()); }

bool ComponentProvider::SetupInstance(Object& object, std::uint32_t, SerializationTree& tree) {
    GameObject& owner = static_cast<Component&>(object).GetGameObject();
    bool isLocal = tree.GetAssetDatabase().IsTemplate(owner);
    tree.writer.WriteBool(isLocal);
    tree.writer.WriteUInt(tree.GetIdentifier(owner));
    if (!isLocal) return true;
    // Counts only among components of this type; the loop ends because the owner holds the object.
    int index = 0;
    while (owner.GetComponent(object.GetType(), index) != &object) ++index;
    tree.writer.WriteInt(index);
    return false;
}

std::optional<std::uint32_t> ComponentProvider::ReadOwner(SerializationReader& reader) {
    if (reader.ReadBool()) return std::nullopt;
    return reader.ReadUInt();
}

InstanceProvider::Instance ComponentProvider::GetInstance(DeserializationTree& tree, const Type& type,
                                                          std::uint32_t runtimeIdentifier, int flags) {
    bool isLocal = tree.reader.ReadBool();
    std::uint32_t ownerIdentifier = tree.reader.ReadUInt();
    if (isLocal)
        return {tree.GetAssetDatabase().GetFromTemplate(ownerIdentifier, type, tree.reader.ReadInt()), false};
    bool bringsOwner = flags & DeserializeLoadFlags::ForceLoad;
    auto* owner = As<GameObject>(tree.GetObjectDependency(
        ownerIdentifier, bringsOwner ? DeserializeLoadFlags::ForceLoad : DeserializeLoadFlags::DoNotLoad));
    // Without ForceLoad the owner isn't loaded from here, so the caller learns what is missing.
    if (!owner) return {.waitsFor = ownerIdentifier};
    if (tree.GetAssetDatabase().IsTemplate(*owner)) throw std::runtime_error("A template can't be changed");
    // Some came with the object, or with another component.
    for (Component* component : owner->GetComponents())
        if (component->GetType().Is(type) && !tree.WasCreatedByMe(*component)) return {component};
    // Components that this tree created were passed over above, so a second record of the same
    // type gets its own component instead of overwriting the first.
    Component& added = owner->AddComponent(type);
    PutInOrder(added, runtimeIdentifier, tree.IdentifierManager);
    return {&added};
}
