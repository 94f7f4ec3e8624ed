#include "serializer/engine/DiskAssetProvider.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <system_error>
#include <utility>

#include "engine/Log.h"
#include "serializer/SerializationWriter.h"

namespace {

// In front of every record: its identifier, the length of header and data, and that of the header alone.
constexpr int HeadSize = 12;

std::system_error LastError() { return {errno, std::generic_category()}; }

}  // namespace

// Both the lock and the file end with it.
struct DiskAssetProvider::OpenFile {
    explicit OpenFile(const std::string& path);
    ~OpenFile() { close(lock); }
    OpenFile(const OpenFile&) = delete;

    Bytes Read(std::int64_t position, int length);
    void Append(const SerializationWriter& record);

    std::string path;
    int lock;
    std::fstream stream;
    std::int64_t end = 0;  // of the records that are whole
};

DiskAssetProvider::OpenFile::OpenFile(const std::string& path)
    : path(path),
      lock(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0660)) {
    if (lock < 0) throw LastError();
    if (flock(lock, LOCK_EX | LOCK_NB) != 0) {
        std::system_error error = LastError();
        close(lock);
        throw error;
    }
    stream.open(path, std::ios::in | std::ios::out | std::ios::binary);
}

Bytes DiskAssetProvider::OpenFile::Read(std::int64_t position, int length) {
    Bytes bytes(length);
    stream.clear();
    stream.seekg(position);
    if (!stream.read(reinterpret_cast<char*>(bytes.data()), length))
        throw std::runtime_error("can't be read");
    return bytes;
}

// Over what a broken write may have left behind the last whole record.
void DiskAssetProvider::OpenFile::Append(const SerializationWriter& record) {
    std::filesystem::resize_file(path, end);
    stream.clear();
    stream.seekp(end);
    record.CopyTo(stream);
    if (!stream.flush()) throw std::runtime_error(path + " can't be written");
    end += record.Length();
}

DiskAssetProvider::DiskAssetProvider(const std::string& folder, const std::string& fileName)
    : path(folder + "/" + fileName) {
    if (!std::filesystem::is_directory(folder)) throw std::runtime_error("There is no folder " + folder);
}

DiskAssetProvider::~DiskAssetProvider() = default;

void DiskAssetProvider::LockData() {
    isWanted = true;
    hasComplained = false;
    TryToOpen();
}

void DiskAssetProvider::UnLockData() {
    isWanted = false;
    file = nullptr;
    records.clear();
}

bool DiskAssetProvider::TryToOpen() {
    if (file || !isWanted) return file != nullptr;
    try {
        file = std::make_unique<OpenFile>(path);
        FindRecords();
        return true;
    } catch (const std::exception& error) {
        if (!std::exchange(hasComplained, true)) Log::Warning(path + " can't be used yet: " + error.what());
        return false;
    }
}

// The last record of an identifier counts.
void DiskAssetProvider::FindRecords() {
    auto size = static_cast<std::int64_t>(std::filesystem::file_size(path));
    std::int64_t& end = file->end;
    while (size - end >= HeadSize) {
        Bytes head = file->Read(end, HeadSize);
        SerializationReader reader(head);
        std::uint32_t runtimeIdentifier = reader.ReadUInt();
        std::int32_t length = reader.ReadInt(), headerLength = reader.ReadInt();
        if (headerLength < 1 || headerLength > length || length > size - end - HeadSize) break;
        records[runtimeIdentifier] = {end + HeadSize, length};
        end += HeadSize + length;
    }
    if (end < size) Log::Warning(path + " is whole only up to " + std::to_string(end) + ": the rest is lost");
}

void DiskAssetProvider::SaveAsset(Object& asset, std::uint32_t runtimeIdentifier) {
    if (!records.contains(runtimeIdentifier)) waiting.try_emplace(runtimeIdentifier, &asset);
}

bool DiskAssetProvider::SaveNextChange() {
    if (waiting.empty() || !TryToOpen()) return false;
    auto next = waiting.extract(waiting.begin());
    if (next.mapped() && !records.contains(next.key()))
        Guarded(next.mapped(), [&] { Append(*next.mapped(), next.key()); });
    return true;
}

void DiskAssetProvider::SaveChanges() {
    while (SaveNextChange()) {
    }
}

void DiskAssetProvider::Append(Object& asset, std::uint32_t runtimeIdentifier) {
    SerializationWriter record;
    record.WriteUInt(runtimeIdentifier);
    record.OffsetPosition(8);
    int dataStart = Write(asset, record);
    int length = record.Length() - HeadSize;
    record.WriteIntAt(4, length);
    record.WriteIntAt(8, dataStart - HeadSize);
    file->Append(record);
    records[runtimeIdentifier] = {file->end - length, length};
}

Object* DiskAssetProvider::LoadAsset(std::uint32_t runtimeIdentifier) {
    if (auto found = waiting.find(runtimeIdentifier); found != waiting.end()) return found->second;
    if (!TryToOpen()) return nullptr;
    auto found = records.find(runtimeIdentifier);
    if (found == records.end()) return nullptr;
    Object* asset = Objects::Make(CanProvideFor());
    try {
        Bytes record = file->Read(found->second.position, found->second.length);
        SerializationReader reader(record);
        Read(*asset, reader);
        return asset;
    } catch (const std::exception& error) {
        Log::Error(path + ", record " + std::to_string(runtimeIdentifier) + ": " + error.what());
        records.erase(found);  // so that it is written anew by whoever has the asset
        DestroyNow(asset);
        return nullptr;
    }
}
