#pragma once
#include <string>
#include <vector>

#include "framework/rooms/FileSandbox.h"

class SaveManager;

using Identifiers = std::vector<std::uint32_t>;

// The files of all rooms, whoever wrote them.
class RoomFiles {
public:
    static std::vector<std::string> List(const std::string& folder, std::string_view extension);
    static std::vector<std::string> ListRooms(const SaveManager& saves);  // and what waits for a first visit

    // Strikes objects out of the file of a room.
    static void DeleteIdentifiers(FileSandbox& sandbox, const std::string& path,
                                  const Identifiers& identifiers);

    // To be called at start. A kill in the middle of a save can leave an object in two rooms: the file that
    // was written last keeps it. Returns the highest identifier in any save.
    static std::uint32_t Settle(const SaveManager& saves, FileSandbox& sandbox);
};
