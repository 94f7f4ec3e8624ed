#include "framework/rooms/RoomFiles.h"

#include <algorithm>
#include <iterator>

#include "engine/Log.h"
#include "engine/objects/Component.h"
#include "framework/rooms/SaveManager.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "serializer/engine/RuntimePrefab.h"

// Also of those that wait for a first visit.
std::vector<std::string> RoomFiles::ListRooms(const SaveManager& saves, const FileSandbox& sandbox) {
    std::vector<std::string> all = sandbox.List(saves.GetRoomsPath(), ".room");
    std::ranges::copy(sandbox.List(saves.GetRoomsPath(), ".append"), std::back_inserter(all));
    return all;
}

void RoomFiles::DeleteIdentifiers(FileSandbox& sandbox, const std::string& path,
                                  const Identifiers& identifiers) {
    std::optional<Bytes> content = sandbox.Read(path);
    if (!content) return;
    bool isDamaged = false;
    try {
        SerializationReader reader(*content);
        bool isChanged = path.ends_with(".room")
                             ? RuntimePrefab::RemoveIdentifiersFromGameObjects(reader, identifiers, isDamaged)
                             : DeserializationTree::RemoveObjects(reader, identifiers, isDamaged);
        if (isChanged) sandbox.Write(path, std::move(*content));
    } catch (const std::exception& error) {
        Log::Info(path + ": " + error.what());
        isDamaged = true;
    }
    // Its room will begin anew. What is carried there now must not be lost with the file.
    if (isDamaged && path.ends_with(".room")) sandbox.SetAside(path);
}

namespace {

// Assets are passed over: several rooms can have their own copy of one, or mention a template of the game. Of
// scene objects and components that come with the game, records begin with a 1.
Identifiers ObjectsIn(const std::string& path, Bytes content, std::uint32_t& highest) {
    Identifiers objects;
    try {
        RuntimeAssetDatabase noAssets;
        ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
        SerializationReader reader(content);
        DeserializationTree tree(reader, noAssets, identifiers);
        if (path.ends_with(".room")) reader.ReadUIntArrayField();
        tree.LoadObjects({});
        highest = std::max(highest, tree.GetHighestIdentifier());
        for (const ObjectDeserializeData& record : tree.GetRecords()) {
            const Type* type = record.GetObjectType();
            if (!type || !(type->Is(TypeOf<GameObject>()) || type->Is(TypeOf<Component>()))) continue;
            reader.SetPosition(record.GetBody());
            if (!reader.ReadBool()) objects.push_back(record.RuntimeIdentifier());
        }
    } catch (const std::exception& error) {
        Log::Info(path + ": " + error.what());  // it is set aside when its room is entered
    }
    return objects;
}

}  // namespace

RoomFiles::Numbers RoomFiles::Survey(const SaveManager& saves, const FileSandbox& sandbox) {
    Numbers numbers;
    std::unordered_set<std::uint32_t> known;
    for (const std::string& path : ListRooms(saves, sandbox)) {
        const Identifiers objects = ObjectsIn(path, sandbox.Read(path).value_or(Bytes()), numbers.highest);
        std::ranges::copy_if(objects, std::inserter(numbers.clashing, numbers.clashing.end()),
                             [&](std::uint32_t identifier) { return known.contains(identifier); });
        known.insert(objects.begin(), objects.end());
    }
    return numbers;
}
