#include "framework/rooms/RoomFiles.h"

#include <algorithm>
#include <filesystem>
#include <unordered_set>

#include "engine/Log.h"
#include "engine/objects/Component.h"
#include "framework/rooms/SaveManager.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "serializer/engine/RuntimePrefab.h"

namespace files = std::filesystem;

std::vector<std::string> RoomFiles::List(const std::string& folder, std::string_view extension) {
    std::vector<std::string> found;
    std::error_code error;
    for (const auto& entry : files::directory_iterator(folder, error))
        if (entry.path().extension() == extension) found.push_back(entry.path());
    std::ranges::sort(found);
    return found;
}

std::vector<std::string> RoomFiles::ListRooms(const SaveManager& saves) {
    std::vector<std::string> all = List(saves.GetRoomsPath(), ".room");
    for (std::string& path : List(saves.GetRoomsPath(), ".append")) all.push_back(std::move(path));
    return all;
}

void RoomFiles::DeleteIdentifiers(FileSandbox& sandbox, const std::string& path,
                                  const Identifiers& identifiers) {
    std::optional<Bytes> content = sandbox.Read(path);
    if (!content) return;
    try {
        SerializationReader reader(*content);
        bool isDamaged = false;
        bool isChanged = path.ends_with(".room")
                             ? RuntimePrefab::RemoveIdentifiersFromGameObjects(reader, identifiers, isDamaged)
                             : DeserializationTree::RemoveObjects(reader, identifiers, isDamaged);
        if (isChanged) sandbox.Write(path, std::move(*content), FileSandbox::Step::Losses);
    } catch (const std::exception& error) {
        Log::Info(path + ": " + error.what());
    }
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

std::uint32_t RoomFiles::Settle(const SaveManager& saves, FileSandbox& sandbox) {
    std::vector<std::string> paths = ListRooms(saves);
    std::ranges::sort(paths, std::greater(),
                      [](const std::string& path) { return files::last_write_time(path); });
    std::uint32_t highest = 0;
    std::unordered_set<std::uint32_t> settled;
    for (const std::string& path : paths) {
        Identifiers objects = ObjectsIn(path, sandbox.Read(path).value_or(Bytes()), highest), doubles;
        std::ranges::copy_if(objects, std::back_inserter(doubles),
                             [&](auto id) { return settled.contains(id); });
        if (!doubles.empty()) DeleteIdentifiers(sandbox, path, doubles);
        settled.insert(objects.begin(), objects.end());
    }
    sandbox.MoveFiles();
    return highest;
}
