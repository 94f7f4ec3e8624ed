#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

// Files that are read and written as a whole. The old content stands until the new one is whole. What is
// there but can't be read is never written over: it is set aside.
class Files {
public:
    static bool IsReadable(const std::string& path);  // a file for this app, of a size that makes sense
    static std::optional<std::vector<std::uint8_t>> Read(const std::string& path);  // none for all others
    // Says once that the disk refuses, until it takes the file again.
    static bool Replace(const std::string& path, std::span<const std::uint8_t> content);
    static void RemoveUnfinished(const std::string& folder);  // what kills left, in all folders below too
    static bool Move(const std::string& from, const std::string& to);
    static bool SetAside(const std::string& path);
    static std::string NameAside(const std::string& path);  // one that nothing has yet

    // What keeps this app from writing there, or nothing. A folder that is only full is still the right one.
    static std::string FindProblem(const std::string& folder);

    // What a reset deletes lies in a folder of this name beside it, until the next one.
    static constexpr const char* BeforeReset = "/BeforeReset";

    static std::string ReadText(const std::string& path);  // empty when there is none
    static bool ReplaceText(const std::string& path, std::string_view text);
};
