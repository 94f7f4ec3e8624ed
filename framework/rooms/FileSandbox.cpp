/*
 * Keeps changed files in memory and puts them on the disk as one step. Reads look into changes
 * first and then at the disk, so callers see the files as they will be. MoveFiles stages every
 * change, sets the mark and lets Finish carry it out; Own runs the same Finish after taking the
 * lock, which completes or discards what an earlier run left. Paths have to lie under the owned
 * folder, as Finish searches only there.
 */
#include "framework/rooms/FileSandbox.h"

#include <algorithm>
#include <filesystem>
#include <set>
#include <system_error>
#include <utility>

#include "engine/Log.h"
#include "engine/device/FileLock.h"
#include "engine/device/Files.h"

namespace files = std::filesystem;

// New contents are written beside the files. They hold as soon as the mark is there; without it they are what
// a kill left unfinished. An empty one means that its file goes.
constexpr const char *Staged = ".staged", *Mark = "/Save.complete", *LockName = "/Save.lock";

FileSandbox::FileSandbox() = default;
FileSandbox::~FileSandbox() = default;

bool FileSandbox::Own(const std::string& newFolder) {
    // Once the lock is held, another folder name is ignored until LetGo.
    if (lock) return true;
    folder = newFolder;
    hasOtherOwner = false;
    std::error_code error;
    // A directory of that name would keep the lock file from being opened.
    if (files::is_directory(folder + LockName, error)) Files::SetAside(folder + LockName);
    try {
        lock = std::make_unique<FileLock>(folder + LockName);
        Finish();
        Files::RemoveUnfinished(folder);
    } catch (const std::system_error& error) {
        // Only this error means that somebody else holds the lock; others leave hasOtherOwner
        // false, and MoveFiles then words its warning differently.
        hasOtherOwner = error.code() == std::errc::operation_would_block;
    }
    return IsOwner();
}

void FileSandbox::LetGo() { lock = nullptr; }

// Files as they will be

std::optional<Bytes> FileSandbox::Read(const std::string& path) const {
    const auto change = changes.find(path);
    std::optional<Bytes> content = change == changes.end() ? Files::Read(path) : change->second;
    if (content && content->empty()) content.reset();
    return content;
}

bool FileSandbox::Exists(const std::string& path) const {
    if (const auto change = changes.find(path); change != changes.end()) return !change->second.empty();
    std::error_code error;
    return Files::IsReadable(path) && files::file_size(path, error) > 0;
}

std::vector<std::string> FileSandbox::List(const std::string& in, std::string_view extension) const {
    std::set<std::string> found;
    std::error_code error;
    for (const auto& entry : files::directory_iterator(in, error)) found.insert(entry.path());
    // Adds files that exist only in memory; the set drops doubles and sorts. The folder must come
    // without a slash at its end, or it won't equal parent_path.
    for (const auto& [path, content] : changes)
        if (files::path(path).parent_path() == in) found.insert(path);
    std::erase_if(found, [&](const std::string& path) {
        return files::path(path).extension() != extension || !Exists(path);
    });
    return {found.begin(), found.end()};
}

void FileSandbox::Append(const std::string& path, std::span<const std::uint8_t> content) {
    Bytes whole = Read(path).value_or(Bytes());
    whole.insert(whole.end(), content.begin(), content.end());
    Write(path, std::move(whole));
}

void FileSandbox::Delete(const std::string& path) {
    // Empty content stands for a deletion, and nothing is queued for a file that doesn't exist.
    if (Exists(path)) Write(path, {});
}

void FileSandbox::SetAside(const std::string& path) {
    std::optional<Bytes> content = Read(path);
    if (!content) return;
    Log::Warning("## " + path + " is damaged: it is set aside");
    Write(Files::NameAside(path), std::move(*content));
    Delete(path);
}

// On the disk

static bool Put(const std::string& path, const Bytes& content) {
    const bool isWritten = Files::Replace(path, content);
    if (isWritten && FileSandbox::afterEachChange) FileSandbox::afterEachChange();
    return isWritten;
}

bool FileSandbox::MoveFiles() {
    if (changes.empty()) return true;
    if (!IsOwner()) {
        if (!std::exchange(hasComplained, true))
            Log::Warning("## Nothing is saved as long as " + folder +
                         (hasOtherOwner ? " is another app's" : " can't be written"));
        return false;
    }
    // The mark comes last, and only if every file was staged. If the second of three fails, there
    // is no mark, Finish removes the first staged file, and all three changes wait in memory.
    const bool isWritten =
        std::ranges::all_of(changes,
                            [](auto& change) { return Put(change.first + Staged, change.second); }) &&
        Put(folder + Mark, {});
    Finish();
    if (isWritten) changes.clear();
    return isWritten;
}

void FileSandbox::Finish() {
    std::error_code error;
    const bool isComplete = files::exists(folder + Mark, error);
    // Listed before anything is moved, since changing a directory during the walk may upset the
    // iterator.
    std::vector<files::path> all;
    for (const auto& entry :
         files::recursive_directory_iterator(folder, files::directory_options::skip_permission_denied, error))
        if (entry.path().extension() == Staged) all.push_back(entry.path());
    for (const files::path& staged : all) {
        const files::path path = files::path(staged).replace_extension();
        if (isComplete && files::file_size(staged, error) > 0) {
            Files::Move(staged, path);
        } else {
            // The target goes before its staged file: after a kill in between, the empty staged
            // file is still there and the removal is repeated.
            if (isComplete) files::remove(path, error);
            files::remove(staged, error);
        }
        if (afterEachChange) afterEachChange();
    }
    // Removed last, so that a kill during the loop leaves the mark and the next Finish does the
    // rest.
    files::remove(folder + Mark, error);
}
