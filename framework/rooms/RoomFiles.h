#pragma once
#include <string>
#include <unordered_set>
#include <vector>

#include "framework/rooms/InitialIdentifiers.h"
#include "serializer/SerializationReader.h"

class SerializationWriter;
class Shareable;

// With this begins the file of somebody whom all rooms can call.
struct ShareableHead {
    explicit ShareableHead(SerializationReader& reader);
    ShareableHead(int writerRoom, std::uint32_t rootIdentifier, const Shareable& root);
    void Write(SerializationWriter& writer) const;

    bool IsCharacter() const { return category >= 0; }  // whom the menu of people can call

    std::int32_t writerRoom;
    std::uint32_t rootIdentifier;
    std::int32_t category;
    std::uint32_t favorite;
    Text tag;
};

// The files with the objects of all rooms, whoever wrote them.
class RoomFiles {
public:
    static std::vector<std::string> ListRooms(const SaveManager& saves, const FileSandbox& sandbox);
    static std::vector<std::string> ListShareables(const SaveManager& saves, const FileSandbox& sandbox);

    static void Sign(SerializationWriter& writer, int roomIdentifier);
    // What can't be read whole, or is another's, is set aside, and counts as none.
    static std::optional<Bytes> Read(FileSandbox& sandbox, const std::string& path);

    static void WriteFavorite(FileSandbox& sandbox, const std::string& path, std::uint32_t favorite);

    // Strikes objects out of a file. That of somebody who is among them goes.
    static void DeleteIdentifiers(FileSandbox& sandbox, const std::string& path,
                                  const Identifiers& identifiers);

    struct Numbers {
        std::uint32_t highest = 0;                   // in any file
        std::unordered_set<std::uint32_t> clashing;  // in several, for different things
    };
    static Numbers Survey(const SaveManager& saves, FileSandbox& sandbox);

    // Toys and people, by their Draggables. The first in the file of somebody whom all rooms can call is he
    // himself; who can't be called has none.
    struct Thing {
        std::uint32_t identifier, object;
        Text name;
        Text tag;  // of whom all rooms can call, in his own file
    };
    static std::vector<Thing> ListThings(FileSandbox& sandbox, const std::string& path);

    // The file of the room where it began; none for what began in no room.
    static std::string FindHome(const SaveManager& saves, const FileSandbox& sandbox,
                                std::uint32_t identifier);
};
