#include "framework/rooms/RoomFiles.h"

#include <algorithm>
#include <iterator>

#include "engine/Log.h"
#include "engine/objects/Component.h"
#include "framework/rooms/SaveManager.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

ShareableHead::ShareableHead(SerializationReader& reader)
    : writerRoom(reader.ReadInt()),
      rootIdentifier(reader.ReadUInt()),
      category(reader.ReadInt()),
      favorite(reader.ReadUInt()),
      tag(reader.ReadStringField()) {}

// Also of those that wait for a first visit.
std::vector<std::string> RoomFiles::ListRooms(const SaveManager& saves, const FileSandbox& sandbox) {
    std::vector<std::string> all = sandbox.List(saves.GetRoomsPath(), SaveManager::RoomExtension);
    std::ranges::copy(sandbox.List(saves.GetRoomsPath(), SaveManager::RoomAppendedObjectsExtension),
                      std::back_inserter(all));
    return all;
}

std::vector<std::string> RoomFiles::ListShareables(const SaveManager& saves, const FileSandbox& sandbox) {
    return sandbox.List(saves.GetSharablesPath(), SaveManager::SharablesExtension);
}

static void PassHead(SerializationReader& reader, const std::string& path) {
    if (path.ends_with(SaveManager::RoomExtension)) reader.ReadUIntArrayField();
    if (path.ends_with(SaveManager::SharablesExtension)) ShareableHead{reader};
}

static bool IsWhole(const std::string& path, Bytes& content) {
    try {
        SerializationReader reader(content);
        PassHead(reader, path);
        return DeserializationTree::IsWhole(reader);
    } catch (const std::exception&) {
        return false;
    }
}

std::optional<Bytes> RoomFiles::Read(FileSandbox& sandbox, const std::string& path) {
    std::optional<Bytes> content = sandbox.Read(path);
    if (!content || IsWhole(path, *content)) return content;
    Log::Warning("## " + path + " is damaged: it is set aside");
    sandbox.SetAside(path);
    return std::nullopt;
}

void RoomFiles::DeleteIdentifiers(FileSandbox& sandbox, const std::string& path,
                                  const Identifiers& identifiers) {
    std::optional<Bytes> content = Read(sandbox, path);
    if (!content) return;
    SerializationReader reader(*content);
    if (path.ends_with(SaveManager::SharablesExtension) &&
        std::ranges::count(identifiers, ShareableHead(reader).rootIdentifier))
        return sandbox.Delete(path);
    reader.SetPosition(0);
    PassHead(reader, path);
    bool isDamaged = false;
    if (DeserializationTree::RemoveObjects(reader, identifiers, isDamaged))
        sandbox.Write(path, std::move(*content));
}

namespace {

// Assets are passed over: several rooms can have their own copy of one, or mention a template of the game. Of
// scene objects and components that come with the game, records begin with a 1.
Identifiers ObjectsIn(const std::string& path, const FileSandbox& sandbox, std::uint32_t& highest) {
    Identifiers objects;
    Bytes content = sandbox.Read(path).value_or(Bytes());
    try {
        RuntimeAssetDatabase noAssets;
        ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
        SerializationReader reader(content);
        DeserializationTree tree(reader, noAssets, identifiers);
        PassHead(reader, path);
        tree.LoadObjects({});
        highest = std::max(highest, tree.GetHighestIdentifier());
        for (const ObjectDeserializeData& record : tree.GetRecords()) {
            const Type* type = record.GetObjectType();
            if (!type || !(type->Is(TypeOf<GameObject>()) || type->Is(TypeOf<Component>()))) continue;
            reader.SetPosition(record.GetBody());
            if (!reader.ReadBool()) objects.push_back(record.RuntimeIdentifier());
        }
    } catch (const std::exception& error) {
        Log::Info(path + ": " + error.what());  // it is set aside when somebody needs it
    }
    return objects;
}

}  // namespace

RoomFiles::Numbers RoomFiles::Survey(const SaveManager& saves, const FileSandbox& sandbox) {
    Numbers numbers;
    std::unordered_set<std::uint32_t> known;
    for (const std::string& path : ListRooms(saves, sandbox)) {
        const Identifiers objects = ObjectsIn(path, sandbox, numbers.highest);
        std::ranges::copy_if(objects, std::inserter(numbers.clashing, numbers.clashing.end()),
                             [&](std::uint32_t identifier) { return known.contains(identifier); });
        known.insert(objects.begin(), objects.end());
    }
    for (const std::string& path : ListShareables(saves, sandbox)) ObjectsIn(path, sandbox, numbers.highest);
    return numbers;
}

std::unordered_set<std::uint32_t> RoomFiles::ListObjects(const SaveManager& saves,
                                                         const FileSandbox& sandbox) {
    std::unordered_set<std::uint32_t> all;
    std::uint32_t highest = 0;
    for (const auto& files : {ListRooms(saves, sandbox), ListShareables(saves, sandbox)})
        for (const std::string& path : files) {
            const Identifiers objects = ObjectsIn(path, sandbox, highest);
            all.insert(objects.begin(), objects.end());
        }
    return all;
}
