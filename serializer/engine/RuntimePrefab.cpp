/*
 * Writes scene objects as a list of root identifiers with the records behind it, and loads them in
 * whole or in part. A load passes the list, has the tree load the wanted roots, and adds
 * components just before the load completes. In that same step the objects that no root leads to
 * can follow, with a second round of components for them.
 */
#include "serializer/engine/RuntimePrefab.h"

#include "engine/objects/Component.h"
#include "engine/types/Types.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/engine/ComponentProvider.h"
#include "serializer/engine/GameObjectProvider.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

namespace {

// Without a whole list of roots nobody knows where the records start: all of the stream counts as damaged.
Array<std::uint32_t> ReadRoots(DeserializationTree& tree) {
    Array<std::uint32_t> roots;
    // Stays at the end of the stream unless the list is read completely, so after a failure the
    // reader has no records in front of it.
    int start = tree.reader.Length();
    tree.Attempt([&] {
        roots = tree.reader.ReadUIntArrayField();
        start = tree.reader.GetPosition();
    });
    tree.reader.SetPosition(start);
    return roots;
}

// None for what is no scene object of this load, as a damaged save may claim.
GameObject* AsLoaded(Object* object, const DeserializationTree& tree) {
    auto* loaded = As<GameObject>(object);
    return loaded && !tree.GetAssetDatabase().IsTemplate(*loaded) ? loaded : nullptr;
}

std::vector<GameObject*> LoadRoots(DeserializationTree& tree,
                                   std::span<const std::uint32_t> runtimeIdentifiers,
                                   const DeserializationTree::BeforeLoadCompleted& beforeCompleted) {
    std::vector<GameObject*> roots;
    // A root that can't be used is kept as null, so that the result stays in step with the
    // identifiers: if the second of three fails, the result is object, null, object.
    for (Object* root : tree.LoadObjects(runtimeIdentifiers, beforeCompleted))
        roots.push_back(AsLoaded(root, tree));
    return roots;
}

// All that were not loaded yet. Each brings what hangs below it.
std::vector<GameObject*> LoadGameObjects(DeserializationTree& tree) {
    std::vector<GameObject*> objects;
    for (ObjectDeserializeData& record : tree.GetRecords()) {
        // Asked when the record's turn comes, as loading an earlier one may have brought this one
        // along.
        if (record.WasDeserialized() || record.GetObjectType() != &TypeOf<GameObject>()) continue;
        Object* object = tree.GetObject(record, DeserializeLoadFlags::RootObjectLoad);
        if (GameObject* loaded = AsLoaded(object, tree)) objects.push_back(loaded);
    }
    return objects;
}

}  // namespace

void RuntimePrefab::SerializeGameObjects(SerializationTree& tree, std::span<GameObject* const> roots) {
    Array<std::uint32_t> identifiers;
    for (GameObject* root : roots)
        identifiers.push_back(tree.IdentifierManager.GetUpdatedIdentifier(root->GetInstanceID()));
    tree.writer.WriteUIntArray(identifiers);
    tree.WriteObjects(std::vector<Object*>(roots.begin(), roots.end()), true);
}

std::vector<GameObject*> RuntimePrefab::DeserializeGameObjects(DeserializationTree& tree,
                                                               std::vector<GameObject*>* unlinked) {
    return LoadRoots(tree, ReadRoots(tree), [unlinked](DeserializationTree& tree) {
        LoadComponentsWithoutUnlinked(tree);
        // Runs within the load, so these objects are there before it completes. If the caller
        // passes no list, this round is left out.
        if (unlinked) *unlinked = LoadUnlinkedGameObjects(tree);
    });
}

std::optional<RuntimePrefab::Glimpse> RuntimePrefab::Peek(SerializationReader& reader, std::int64_t typeId) {
    const Type* type = Types::Find(typeId);
    if (!type) return std::nullopt;
    if (type->Is(TypeOf<GameObject>())) {
        if (auto name = GameObjectProvider::ReadName(reader)) return Glimpse{*type, std::move(*name)};
    } else if (type->Is(TypeOf<Component>())) {
        if (const auto owner = ComponentProvider::ReadOwner(reader)) return Glimpse{*type, {}, *owner};
    }
    return std::nullopt;
}

std::vector<GameObject*> RuntimePrefab::DeserializePartGameObjects(
    DeserializationTree& tree, std::span<const std::uint32_t> runtimeIdentifiers) {
    // Only moves the reader past the list; the caller's identifiers choose what is loaded.
    ReadRoots(tree);
    return LoadRoots(tree, runtimeIdentifiers, LoadComponentsWithoutUnlinked);
}

bool RuntimePrefab::RemoveIdentifiersFromGameObjects(SerializationReader& reader,
                                                     std::span<const std::uint32_t> runtimeIdentifiers,
                                                     bool& isDamaged) {
    // Read to get to the records. The list isn't changed here, so a struck root is still named in
    // it.
    reader.ReadUIntArrayField();
    return DeserializationTree::RemoveObjects(reader, runtimeIdentifiers, isDamaged);
}

void RuntimePrefab::LoadComponentsWithoutUnlinked(DeserializationTree& tree) {
    tree.LoadAllObjectsOfType(TypeOf<Component>());
}

void RuntimePrefab::LoadGameObjectsAndComponents(DeserializationTree& tree) {
    LoadGameObjects(tree);
    LoadComponentsWithoutUnlinked(tree);
}

std::vector<GameObject*> RuntimePrefab::LoadUnlinkedGameObjects(DeserializationTree& tree) {
    for (ObjectDeserializeData& record : tree.GetRecords()) record.LoadOverflow = true;
    std::vector<GameObject*> objects = LoadGameObjects(tree);
    // The objects loaded just above were not there in any earlier round, so their components need
    // this one.
    LoadComponentsWithoutUnlinked(tree);
    // A child whose record stands before its parent's is loaded in its own right and gets into the
    // list. Once the parent is loaded too, the child is no longer topmost and is taken out.
    std::erase_if(objects, &GameObject::GetParent);
    return objects;
}
