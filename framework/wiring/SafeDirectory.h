#pragma once
#include <filesystem>
#include <string>
#include <vector>

// A folder that is there as soon as someone asks for it.
class SafeDirectory {
public:
    explicit SafeDirectory(const std::vector<std::string>& paths);  // one below the other
    std::string GetDirectory() const;

private:
    std::filesystem::path target;
};
