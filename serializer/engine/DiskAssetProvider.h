#pragma once
#include <map>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/objects/Object.h"

class FileLock;
class SerializationReader;
class SerializationWriter;

// A file in which the apps of the group keep assets of one type for each other, by their identifiers. They
// take turns at it. It only grows, so whoever dies while writing loses no more than what was being written.
class DiskAssetProvider {
public:
    virtual ~DiskAssetProvider();
    virtual const Type& CanProvideFor() const = 0;

    // From then on the file is this app's, until it lets go. While another app has it, every use tries again:
    // nothing is found in it, and what waits to be written keeps waiting.
    void LockData();
    void UnLockData();

    void SaveAsset(Object& asset, std::uint32_t runtimeIdentifier);  // it waits, unless the file has it
    bool SaveNextChange();  // writes one of those that wait; false when none does or none can be written
    void SaveChanges();     // writes all
    bool IsWaiting(const Object& asset) const;

    // A new object, or the very one that still waits. None when the file lacks it, or what it has is broken.
    Object* LoadAsset(std::uint32_t runtimeIdentifier);

protected:
    DiskAssetProvider(const std::string& folder, const std::string& fileName);  // the folder must exist

    // A record has a header and data behind it: Write returns where these begin. Read fills a new object.
    virtual int Write(Object& asset, SerializationWriter& record) const = 0;
    virtual void Read(Object& asset, SerializationReader& record) const = 0;

private:
    struct Place {
        std::int64_t position;
        std::int32_t length;
    };

    bool TryToOpen();
    void FindRecords();
    void CutOff() const;
    void Append(Object& asset, std::uint32_t runtimeIdentifier);

    std::string path;
    bool isWanted = false;           // by this app, for as long as it plays
    bool hasComplained = false;      // that it can't be used
    std::unique_ptr<FileLock> lock;  // none while the file isn't ours
    std::unordered_map<std::uint32_t, Place> records;
    std::int64_t end = 0;  // of the records that are whole
    std::map<std::uint32_t, Ref<Object>> waiting;
};
