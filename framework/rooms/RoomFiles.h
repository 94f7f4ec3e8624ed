#pragma once
#include <string>
#include <unordered_set>
#include <vector>

#include "framework/rooms/FileSandbox.h"

class SaveManager;

using Identifiers = std::vector<std::uint32_t>;

// The files of all rooms, whoever wrote them.
class RoomFiles {
public:
    static std::vector<std::string> ListRooms(const SaveManager& saves, const FileSandbox& sandbox);

    // Strikes objects out of the file of a room.
    static void DeleteIdentifiers(FileSandbox& sandbox, const std::string& path,
                                  const Identifiers& identifiers);

    struct Numbers {
        std::uint32_t highest = 0;                   // in any room
        std::unordered_set<std::uint32_t> clashing;  // in several, for different things
    };
    static Numbers Survey(const SaveManager& saves, const FileSandbox& sandbox);
};
