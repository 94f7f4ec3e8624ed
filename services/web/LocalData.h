#pragma once
#include <string>

// The folder that all apps of the group keep news of each other in.
class LocalData {
public:
    static void MakeFolder();
    static const std::string& GetPath() { return path; }  // it ends with "/"
    static std::string NameFolder(std::string_view key);  // all apps of the group must name theirs like this

private:
    static inline std::string path;
};
