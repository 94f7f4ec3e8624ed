#pragma once
#include <string>
#include <unordered_set>
#include <vector>

#include "framework/rooms/FileSandbox.h"
#include "serializer/SerializationReader.h"

class SaveManager;

using Identifiers = std::vector<std::uint32_t>;

// With this begins the file of somebody whom all rooms can call.
struct ShareableHead {
    explicit ShareableHead(SerializationReader& reader);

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

    // What can't be read whole is set aside, and counts as none.
    static std::optional<Bytes> Read(FileSandbox& sandbox, const std::string& path);

    // Strikes objects out of a file. That of somebody who is among them goes.
    static void DeleteIdentifiers(FileSandbox& sandbox, const std::string& path,
                                  const Identifiers& identifiers);

    struct Numbers {
        std::uint32_t highest = 0;                   // in any file
        std::unordered_set<std::uint32_t> clashing;  // in several, for different things
    };
    static Numbers Survey(const SaveManager& saves, const FileSandbox& sandbox);
    // Of all scene objects and components that are in a room, or can be called there.
    static std::unordered_set<std::uint32_t> ListObjects(const SaveManager& saves,
                                                         const FileSandbox& sandbox);
};
