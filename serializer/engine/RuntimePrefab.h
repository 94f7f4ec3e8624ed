#pragma once
#include "engine/objects/GameObject.h"
#include "serializer/DeserializationTree.h"
#include "serializer/SerializationTree.h"

// Scene objects with all below them and all that they refer to, as one stream: the form of room files. In
// front stand the identifiers of the roots.
class RuntimePrefab {
public:
    static void SerializeGameObjects(SerializationTree& tree, std::span<GameObject* const> roots);

    // The roots, in their order; none for one that the stream lacks. New objects belong to the active scene.
    // With `unlinked` also whatever the roots don't lead to: what was appended, or lost its parent.
    static std::vector<GameObject*> DeserializeGameObjects(DeserializationTree& tree,
                                                           std::vector<GameObject*>* unlinked = nullptr);
    // What a record tells of a scene object or component without loading it, with the reader at its body.
    // None for all others, and for those of a template.
    struct Glimpse {
        const Type& type;
        std::string name;         // of an object
        std::uint32_t owner = 0;  // of a component
    };
    static std::optional<Glimpse> Peek(SerializationReader& reader, std::int64_t typeId);

    // Only these, with all below them.
    static std::vector<GameObject*> DeserializePartGameObjects(
        DeserializationTree& tree, std::span<const std::uint32_t> runtimeIdentifiers);

    // Strikes objects out of a stream, in place. Tells whether there were any.
    static bool RemoveIdentifiersFromGameObjects(SerializationReader& reader,
                                                 std::span<const std::uint32_t> runtimeIdentifiers,
                                                 bool& isDamaged);

    // For the end of a load: the components of what was loaded; the same after all other objects were loaded;
    // and that again, telling the topmost of these.
    static void LoadComponentsWithoutUnlinked(DeserializationTree& tree);
    static void LoadGameObjectsAndComponents(DeserializationTree& tree);
    static std::vector<GameObject*> LoadUnlinkedGameObjects(DeserializationTree& tree);
};
