/*
 * Reads whole files and replaces them so that the old content stays until the new is complete.
 * Write fills a fresh file beside the target, syncs it and has Move rename it over the target,
 * where something unreadable is first set aside. RemoveUnfinished clears away fresh files that a
 * cut-off write left behind. Failures come back as false, nullopt or a text, not as exceptions of
 * their own.
 */
#include "engine/device/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <mutex>
#include <random>
#include <set>

#include "engine/Log.h"

constexpr std::string_view Unfinished = ".new-";
constexpr std::uintmax_t Largest = 64 << 20;  // reading more would take all memory, and parsing it a minute
// A younger fresh file may belong to a write that still goes on, perhaps in another process.
constexpr std::chrono::hours LongestWrite(1);

// Other apps may write the same file at this moment, and no link that lies there leads elsewhere.
static int OpenFresh(const std::string& path, std::string& fresh) {
    int file;
    // O_EXCL refuses a name that exists, even as a link. Then another number is tried; any other
    // error ends the loop and stays in errno.
    do {
        fresh = path + std::string(Unfinished) + std::to_string(std::random_device{}());
        file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    } while (file < 0 && errno == EEXIST);
    return file;
}

// When file_size fails it gives the largest uintmax_t, which is above Largest, so the answer is
// false.
bool Files::IsReadable(const std::string& path) {
    std::error_code error;
    return std::filesystem::is_regular_file(path, error) &&
           std::filesystem::file_size(path, error) <= Largest && access(path.c_str(), R_OK) == 0;
}

std::optional<std::vector<std::uint8_t>> Files::Read(const std::string& path) {
    if (!IsReadable(path)) return std::nullopt;
    // Opened at its end, so tellg gives the size.
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    std::vector<std::uint8_t> content(static_cast<std::size_t>(file.tellg()));
    file.seekg(0).read(reinterpret_cast<char*>(content.data()), static_cast<std::streamsize>(content.size()));
    // A file that became shorter meanwhile fails the read and gives nullopt, not a part of the
    // content.
    return file ? std::optional(std::move(content)) : std::nullopt;
}

static bool Write(const std::string& path, std::span<const std::uint8_t> content) {
    std::error_code error;
    // An error needs no look here, because without the folder the open below fails.
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    std::string fresh;
    const int file = OpenFresh(path, fresh);
    if (file < 0) return false;
    bool isWhole = true;
    // write may take less than it is given: after 60 of 100 bytes the span holds the other 40.
    while (isWhole && !content.empty()) {
        ssize_t written = write(file, content.data(), content.size());
        isWhole = written > 0;
        if (isWhole) content = content.subspan(static_cast<std::size_t>(written));
    }
    // Synced before the rename, or a power loss could leave the final name on content that never
    // reached the disk.
    isWhole = isWhole && fdatasync(file) == 0;
    // close comes first in the condition, so the descriptor is freed even when writing failed.
    isWhole = close(file) == 0 && isWhole && Files::Move(fresh, path);
    if (!isWhole) unlink(fresh.c_str());
    return isWhole;
}

bool Files::Replace(const std::string& path, std::span<const std::uint8_t> content) {
    const bool isWritten = Write(path, content);
    static std::mutex oneAtATime;
    static std::set<std::string>& refused = *new std::set<std::string>;  // a thread may outlive what is freed
    std::lock_guard lock(oneAtATime);
    // refused holds the paths whose last write failed. A path that keeps failing is logged once,
    // and again only after a success in between.
    if (isWritten)
        refused.erase(path);
    else if (refused.insert(path).second)
        Log::Warning("## Could not write " + path);
    return isWritten;
}

void Files::RemoveUnfinished(const std::string& folder) {
    namespace files = std::filesystem;
    std::error_code error;
    // Collected first and removed afterwards, so the walk does not meet its own changes. The
    // extension of "save.json.new-123" is ".new-123".
    std::vector<files::path> old;
    for (const auto& file :
         files::recursive_directory_iterator(folder, files::directory_options::skip_permission_denied, error))
        if (file.path().extension().string().starts_with(Unfinished) &&
            file.last_write_time(error) < files::file_time_type::clock::now() - LongestWrite)
            old.push_back(file);
    for (const files::path& file : old) files::remove(file, error);
}

bool Files::Move(const std::string& from, const std::string& to) {
    std::error_code error;
    // An unreadable target is kept under another name. If that fails, nothing is moved.
    if (std::filesystem::exists(to, error) && !IsReadable(to) && !SetAside(to)) return false;
    std::filesystem::rename(from, to, error);
    return !error;
}

bool Files::SetAside(const std::string& path) {
    Log::Warning("## " + path + " can't be read: it is set aside");
    std::error_code error;
    std::filesystem::rename(path, NameAside(path), error);
    return !error;
}

std::string Files::NameAside(const std::string& path) {
    std::error_code error;
    std::string name = path + ".damaged";
    // Tries "save.json.damaged", then "save.json.damaged2", "save.json.damaged3" and so on until a
    // name is free.
    for (int i = 2; std::filesystem::exists(name, error); ++i) name = path + ".damaged" + std::to_string(i);
    return name;
}

std::string Files::FindProblem(const std::string& folder) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error) return error.message();
    std::string probe;
    // Makes a real file, as this shows that writing works here.
    const int file = OpenFresh(folder + "/probe", probe);
    // A full disk or an exhausted quota does not count as a problem of the folder.
    if (file < 0) return errno == ENOSPC || errno == EDQUOT ? "" : std::generic_category().message(errno);
    close(file);
    unlink(probe.c_str());
    return "";
}

// An unreadable file and an empty one give the same answer; Read tells them apart.
std::string Files::ReadText(const std::string& path) {
    auto content = Read(path);
    return content ? std::string(content->begin(), content->end()) : std::string();
}

bool Files::ReplaceText(const std::string& path, std::string_view text) {
    return Replace(path, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}
