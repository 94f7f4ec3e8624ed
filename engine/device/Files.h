#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

// Files that are read and written as a whole. The old content stands until the new one is whole.
class Files {
public:
    static std::optional<std::vector<std::uint8_t>> Read(const std::string& path);  // none when there is none
    static bool Replace(const std::string& path, std::span<const std::uint8_t> content);
    static void RemoveUnfinished(const std::string& folder);  // what kills left, in all folders below too
    static bool Move(const std::string& from, const std::string& to);  // a folder that is in the way is kept

    static std::string ReadText(const std::string& path);                     // empty when there is none
    static bool ReplaceText(const std::string& path, std::string_view text);  // says so when the disk refuses
};
