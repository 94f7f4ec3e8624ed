/*
 * Checks, surveys and edits the files of rooms and shareables as bytes, without loading their
 * objects into a scene. Read() is the gate for object records: it walks through the whole file and
 * sets aside one that is broken or bears another's number. After that the head is passed over,
 * because records begin only behind it, and the records are visited or struck out. Edits change
 * the bytes in memory and then write the whole file back. Survey() joins these records with the
 * lists of initial identifiers to find the highest number and the clashing ones.
 */
#include "framework/rooms/RoomFiles.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <iterator>
#include <unordered_map>

#include "engine/types/TextHash.h"
#include "framework/core/Draggable.h"
#include "framework/rooms/SaveManager.h"
#include "framework/rooms/Shareable.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationWriter.h"
#include "serializer/engine/RuntimePrefab.h"

// Members are initialized in the order of their declaration, so that order in the struct is the
// order in the file. Moving a member there changes what is read.
ShareableHead::ShareableHead(SerializationReader& reader)
    : writerRoom(reader.ReadInt()),
      rootIdentifier(reader.ReadUInt()),
      category(reader.ReadInt()),
      favorite(reader.ReadUInt()),
      tag(reader.ReadStringField()) {}

// A category of -1 marks whoever is no character, and makes IsCharacter() false.
ShareableHead::ShareableHead(int writerRoom, std::uint32_t rootIdentifier, const Shareable& root)
    : writerRoom(writerRoom),
      rootIdentifier(rootIdentifier),
      category(root.ShareOptions == ShareableFlags::Character ? root.CharacterCategory : -1),
      favorite(root.Favorite),
      tag(root.shareableTag ? root.shareableTag->GetName() : "None") {}

// Must keep the order of the reading constructor. WriteFavorite() also counts on the three numbers
// before the favorite.
void ShareableHead::Write(SerializationWriter& writer) const {
    writer.WriteInt(writerRoom);
    writer.WriteUInt(rootIdentifier);
    writer.WriteInt(category);
    writer.WriteUInt(favorite);
    writer.WriteString(tag);
}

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

// Leaves the reader at the first record. A file with neither of these extensions has no head, and
// the reader stays where it is.
static void PassHead(SerializationReader& reader, const std::string& path) {
    if (path.ends_with(SaveManager::RoomExtension)) reader.ReadUIntArrayField();
    if (path.ends_with(SaveManager::SharablesExtension)) ShareableHead{reader};
}

constexpr TypeName Signature{"Core", "Framework.Core.RoomFile"};

// A room's file ends with a record that no reader takes for an object, and that tells whose file it is.
void RoomFiles::Sign(SerializationWriter& writer, int roomIdentifier) {
    // Laid out like other records, with number, type, length and contents, so that a walk through
    // the file can step over it.
    writer.WriteUInt(0);
    writer.WriteLong(Signature.Id());
    writer.WriteInt(sizeof roomIdentifier);
    writer.WriteInt(roomIdentifier);
}

// And none that was copied over another.
static bool IsWhole(const std::string& path, Bytes& content) {
    try {
        // The file's name without its extension must be the number inside: a shareable with root
        // 42 belongs in a file named 42.
        const std::string name = std::filesystem::path(path).stem();
        SerializationReader reader(content);
        if (path.ends_with(SaveManager::SharablesExtension) &&
            std::to_string(ShareableHead(reader).rootIdentifier) != name)
            return false;
        // The check above has moved the reader into the file, and PassHead() has to begin at the
        // start.
        reader.SetPosition(0);
        PassHead(reader, path);
        bool areRight = true;
        return DeserializationTree::ForEachRecord(
                   reader,
                   [&](std::uint32_t, std::int64_t type) {
                       // A file without a signature still passes if its records can be walked. One
                       // with a signature must name the room that the file is called after. A type
                       // of 0 fails in any case.
                       const bool isSignature = type == Signature.Id();
                       areRight &= type != 0 && (!isSignature || std::to_string(reader.ReadInt()) == name);
                   }) &&
               areRight;
    } catch (const std::exception&) {
        return false;
    }
}

std::optional<Bytes> RoomFiles::Read(FileSandbox& sandbox, const std::string& path) {
    std::optional<Bytes> content = sandbox.Read(path);
    // A file that isn't there gives nothing, and there is nothing to set aside.
    if (!content || IsWhole(path, *content)) return content;
    sandbox.SetAside(path);
    return std::nullopt;
}

void RoomFiles::WriteFavorite(FileSandbox& sandbox, const std::string& path, std::uint32_t favorite) {
    std::optional<Bytes> content = Read(sandbox, path);
    if (!content) return;
    using Head = ShareableHead;
    // The favorite lies behind three numbers of 4 bytes, so at byte 12. It is overwritten in
    // place: the length stays the same, and no object has to be read. This works only for files
    // that begin with a ShareableHead.
    constexpr auto place = sizeof(Head::writerRoom) + sizeof(Head::rootIdentifier) + sizeof(Head::category);
    std::memcpy(content->data() + place, &favorite, sizeof favorite);
    sandbox.Write(path, std::move(*content));
}

void RoomFiles::DeleteIdentifiers(FileSandbox& sandbox, const std::string& path,
                                  const Identifiers& identifiers) {
    std::optional<Bytes> content = Read(sandbox, path);
    if (!content) return;
    // The reader works on `content` itself, so what RemoveObjects() strikes out is gone from the
    // bytes that are written below.
    SerializationReader reader(*content);
    // Without its root the rest of such a file has nobody to belong to, so the file goes as a
    // whole.
    if (path.ends_with(SaveManager::SharablesExtension) &&
        std::ranges::count(identifiers, ShareableHead(reader).rootIdentifier))
        return sandbox.Delete(path);
    reader.SetPosition(0);
    PassHead(reader, path);
    bool isDamaged = false;
    // Nothing is written when RemoveObjects() returns false.
    if (DeserializationTree::RemoveObjects(reader, identifiers, isDamaged))
        sandbox.Write(path, std::move(*content));
}

// Calls `visit` for each scene object and component, and tells the highest number. Assets are passed over:
// several rooms can have their own copy of one, or mention a template of the game.
template <class Visit>
static std::uint32_t VisitObjects(FileSandbox& sandbox, const std::string& path, Visit visit) {
    std::optional<Bytes> content = RoomFiles::Read(sandbox, path);
    // A file that can't be read adds nothing: 0 never raises a highest number.
    if (!content) return 0;
    std::uint32_t highest = 0;
    SerializationReader reader(*content);
    PassHead(reader, path);
    DeserializationTree::ForEachRecord(reader, [&](std::uint32_t identifier, std::int64_t typeId) {
        if (!ObjectIdentifierManager::IsPossible(identifier)) return;
        // New things are numbered from the highest on. A damaged one must not use up all numbers.
        if (identifier <= ObjectIdentifierManager::Highest / 2) highest = std::max(highest, identifier);
        // The number has been counted by now, so a record that yields no object here can still
        // raise the highest.
        try {
            if (const auto object = RuntimePrefab::Peek(reader, typeId)) visit(identifier, *object);
        } catch (const std::exception&) {  // one that is damaged costs itself alone
        }
    });
    return highest;
}

// Two rooms list a thing that began in both: two apps once gave out the same numbers.
RoomFiles::Numbers RoomFiles::Survey(const SaveManager& saves, FileSandbox& sandbox) {
    Numbers numbers;
    // `listed` and `listedTwice` come from the lists of initial identifiers, `known` from the
    // objects in the rooms' files.
    std::unordered_set<std::uint32_t> listed, listedTwice, known;
    for (const std::string& path : InitialIdentifiers::ListFiles(saves, sandbox))
        for (std::uint32_t identifier : InitialIdentifiers::Read(sandbox, path).numbers) {
            if (ObjectIdentifierManager::IsPossible(identifier))
                numbers.highest = std::max(numbers.highest, identifier);
            // Zero is no number of a thing, and would otherwise seem to clash between lists.
            if (identifier != 0 && !listed.insert(identifier).second) listedTwice.insert(identifier);
        }
    // The lists must be through by now, since the test for a clash needs `listedTwice` complete.
    // If 500 is in two lists and its object in two room files, it clashes; in two lists but only
    // one file, it doesn't. Shareables only raise the highest number.
    for (const auto& files : {ListRooms(saves, sandbox), ListShareables(saves, sandbox)})
        for (const std::string& path : files) {
            const bool isRoom = !path.ends_with(SaveManager::SharablesExtension);
            const std::uint32_t highest =
                VisitObjects(sandbox, path, [&](std::uint32_t identifier, const RuntimePrefab::Glimpse&) {
                    if (isRoom && !known.insert(identifier).second && listedTwice.contains(identifier))
                        numbers.clashing.insert(identifier);
                });
            numbers.highest = std::max(numbers.highest, highest);
        }
    return numbers;
}

std::vector<RoomFiles::Thing> RoomFiles::ListThings(FileSandbox& sandbox, const std::string& path) {
    std::vector<Thing> things;
    Text tag;
    if (path.ends_with(SaveManager::SharablesExtension)) {
        std::optional<Bytes> content = Read(sandbox, path);
        if (!content) return {};
        SerializationReader reader(*content);
        const ShareableHead person(reader);
        // A shareable that is no character lists nothing, not even the things in its file.
        if (!person.IsCharacter()) return {};
        tag = person.tag;
    }
    // Names are gathered apart and matched after the walk, so an object's record may come before
    // or after that of its Draggable.
    std::unordered_map<std::uint32_t, Text> names;
    VisitObjects(sandbox, path, [&](std::uint32_t identifier, const RuntimePrefab::Glimpse& object) {
        // The exchange gives the tag to the first Draggable and leaves an empty one for those that
        // follow.
        if (object.type.Is(TypeOf<Draggable>()))
            things.push_back({identifier, object.owner, {}, std::exchange(tag, {})});
        if (object.type.Is(TypeOf<GameObject>())) names[identifier] = object.name;
    });
    std::erase_if(things,
                  [&](const Thing& thing) { return !names.contains(thing.object); });  // remains of one
    // Runs after the erase, so each lookup finds a name and adds no empty entry.
    for (Thing& thing : things) thing.name = names[thing.object];
    return things;
}

std::string RoomFiles::FindHome(const SaveManager& saves, const FileSandbox& sandbox,
                                std::uint32_t identifier) {
    // The room's path is derived from the path of the list by changing the extension. Whether that
    // room has a file yet is not looked up.
    for (const std::string& path : InitialIdentifiers::ListFiles(saves, sandbox))
        if (InitialIdentifiers::Read(sandbox, path).Contains(identifier))
            return std::filesystem::path(path).replace_extension(SaveManager::RoomExtension);
    return {};
}
