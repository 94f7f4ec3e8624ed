#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "serializer/StoredValues.h"

class FileLock;

// Gathers the changes of a save, and then carries them out as one: after a kill at any moment either all of
// them hold, or none. What could not be written stays in memory, is read from there, and waits for the next
// time.
class FileSandbox {
public:
    FileSandbox();
    ~FileSandbox();

    // The folder with all the files is this app's from then on, until it lets go. While another has it,
    // nothing is written.
    bool Own(const std::string& folder);
    void LetGo();
    bool IsOwner() const { return lock != nullptr; }
    bool HasOtherOwner() const { return hasOtherOwner; }  // when this one asked last

    // Files as they will be. One that is empty or can't be read counts as none.
    std::optional<Bytes> Read(const std::string& path) const;
    bool Exists(const std::string& path) const;
    std::vector<std::string> List(const std::string& folder, std::string_view extension) const;  // in order

    void Write(const std::string& path, Bytes content) { changes[path] = std::move(content); }
    void Append(const std::string& path, std::span<const std::uint8_t> content);
    void Delete(const std::string& path);
    void SetAside(const std::string& path);  // what can't be read, so that people can look at it

    bool MoveFiles();  // false when the disk refused
    void ResetList() { changes.clear(); }

    static inline void (*afterEachChange)() = nullptr;  // of a file on the disk; tests end the process there

private:
    void Finish();

    std::string folder;
    std::unique_ptr<FileLock> lock;  // none while the folder isn't ours
    bool hasOtherOwner = false, hasComplained = false;
    std::map<std::string, Bytes> changes;  // the last content of each; empty when the file goes
};
