/*
 * Joins path parts into one folder, which is created when its path is asked for.
 */
#include "framework/wiring/SafeDirectory.h"

SafeDirectory::SafeDirectory(const std::vector<std::string>& paths) {
    // An absolute part replaces everything joined before it.
    for (const std::string& path : paths) target /= path;
}

std::string SafeDirectory::GetDirectory() const {
    std::filesystem::create_directories(target);
    return target.string();
}
