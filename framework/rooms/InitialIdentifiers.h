#pragma once
#include <algorithm>

#include "engine/objects/Object.h"
#include "framework/rooms/FileSandbox.h"

class SaveManager;

using Identifiers = std::vector<std::uint32_t>;

// The roll of a room: what began there, by number. It lies in a file of its own beside that of the room.
struct InitialIdentifiers {
    static std::vector<std::string> ListFiles(const SaveManager& saves, const FileSandbox& sandbox);
    static InitialIdentifiers Read(const FileSandbox& sandbox, const std::string& path);
    void Write(FileSandbox& sandbox, const std::string& path) const;

    static std::uint32_t AddUp(std::span<const Ref<Object>> scene);  // the names and types in it

    bool Contains(std::uint32_t identifier) const { return std::ranges::count(numbers, identifier) > 0; }

    Identifiers numbers;       // 0 for who ended
    std::size_t authored = 0;  // so many of them stand in the order of the room's scene
    std::uint32_t scene = 0;   // how that one was, see AddUp
};
