/*
 * Keeps an index of a file of appended records and a queue of assets still to be written. LockData
 * allows the file to be opened; from then on each load or write goes through TryToOpen, which
 * takes the lock and scans the file if that hasn't succeeded yet. SaveAsset only queues,
 * SaveNextChange appends one asset, and LoadAsset looks in the queue before the file. The end of
 * the last whole record is where the next one goes.
 */
#include "serializer/engine/DiskAssetProvider.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <utility>

#include "engine/Log.h"
#include "engine/device/FileLock.h"
#include "serializer/SerializationWriter.h"

namespace {

// In front of every record: its identifier, the length of header and data, and that of the header alone.
constexpr int HeadSize = 12;

Bytes ReadBytes(std::ifstream& stream, std::int64_t position, int length) {
    Bytes bytes(length);
    stream.seekg(position);
    if (!stream.read(reinterpret_cast<char*>(bytes.data()), length))
        throw std::runtime_error("it can't be read");
    return bytes;
}

}  // namespace

DiskAssetProvider::DiskAssetProvider(const std::string& folder, const std::string& fileName)
    : path(folder + "/" + fileName) {
    if (!std::filesystem::is_directory(folder)) throw std::runtime_error("There is no folder " + folder);
}

DiskAssetProvider::~DiskAssetProvider() = default;

void DiskAssetProvider::LockData() {
    isWanted = true;
    // One complaint is allowed per locking, shared by failures to open and to write.
    hasComplained = false;
    TryToOpen();
}

void DiskAssetProvider::UnLockData() {
    isWanted = false;
    // The index goes with the lock, since another app may add records meanwhile. What waits is
    // kept.
    lock = nullptr;
    records.clear();
}

bool DiskAssetProvider::TryToOpen() {
    if (lock || !isWanted) return lock != nullptr;
    try {
        auto taken = std::make_unique<FileLock>(path);
        // The lock is stored only after the scan has succeeded. If the scan throws, the file is
        // let go and the next use starts over.
        FindRecords();
        lock = std::move(taken);
    } catch (const std::exception& error) {
        if (!std::exchange(hasComplained, true)) Log::Warning(std::string("Done without: ") + error.what());
    }
    return lock != nullptr;
}

// The last record of an identifier counts. Behind a broken one nothing can be found.
void DiskAssetProvider::FindRecords() {
    records.clear();
    end = 0;
    auto size = static_cast<std::int64_t>(std::filesystem::file_size(path));
    std::ifstream stream(path, std::ios::binary);
    while (size - end >= HeadSize) {
        Bytes head = ReadBytes(stream, end, HeadSize);
        SerializationReader reader(head);
        std::uint32_t runtimeIdentifier = reader.ReadUInt();
        std::int32_t length = reader.ReadInt(), headerLength = reader.ReadInt();
        // A header of at least 1 that is no longer than the whole also rules out a zero or
        // negative length. The last test keeps the record within the file.
        if (headerLength < 1 || headerLength > length || length > size - end - HeadSize) break;
        records[runtimeIdentifier] = {end + HeadSize, length};
        end += HeadSize + length;
    }
    if (end == size) return;
    Log::Warning(path + " is whole only up to " + std::to_string(end) + ": the rest is lost");
    CutOff();
}

// What a broken write left behind the last whole record.
void DiskAssetProvider::CutOff() const {
    std::error_code ignored;
    std::filesystem::resize_file(path, end, ignored);
}

void DiskAssetProvider::SaveAsset(Object& asset, std::uint32_t runtimeIdentifier) {
    // The first object queued under an identifier stays; later ones are ignored.
    if (!records.contains(runtimeIdentifier)) waiting.try_emplace(runtimeIdentifier, &asset);
}

bool DiskAssetProvider::IsWaiting(const Object& asset) const {
    return std::ranges::any_of(waiting, [&](const auto& entry) { return entry.second == &asset; });
}

// What fails is forgotten until a save mentions it again.
bool DiskAssetProvider::SaveNextChange() {
    if (waiting.empty() || !TryToOpen()) return false;
    // Taken out before it is written, so that an asset that keeps failing can't make SaveChanges
    // run forever.
    auto next = waiting.extract(waiting.begin());
    // The index is asked again because the file may have been opened only now, with a record that
    // another app wrote.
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
    // Leaves room for the two lengths, known only after Write. If the header takes 20 bytes and
    // the data 100, the record is 132 long, and 120 and 20 are filled in.
    record.OffsetPosition(8);
    int dataStart = Write(asset, record);
    int length = record.Length() - HeadSize;
    record.WriteIntAt(4, length);
    record.WriteIntAt(8, dataStart - HeadSize);

    std::ofstream stream(path, std::ios::in | std::ios::binary);  // "in" keeps what is there
    stream.seekp(end);
    record.CopyTo(stream);
    stream.close();
    if (!stream) {
        // The end hasn't moved, so the next record starts where this one failed.
        CutOff();
        if (!std::exchange(hasComplained, true)) Log::Error(path + " can't be written");
        return;
    }
    records[runtimeIdentifier] = {end + HeadSize, length};
    end += record.Length();
}

Object* DiskAssetProvider::LoadAsset(std::uint32_t runtimeIdentifier) {
    // An asset that waits can be had even while another app holds the file.
    if (auto found = waiting.find(runtimeIdentifier); found != waiting.end() && found->second)
        return found->second;
    if (!TryToOpen()) return nullptr;
    auto found = records.find(runtimeIdentifier);
    if (found == records.end()) return nullptr;
    Object* asset = Objects::Make(CanProvideFor());
    try {
        std::ifstream stream(path, std::ios::binary);
        Bytes record = ReadBytes(stream, found->second.position, found->second.length);
        SerializationReader reader(record);
        Read(*asset, reader);
        return asset;
    } catch (const std::exception& error) {
        Log::Error(path + ", record " + std::to_string(runtimeIdentifier) + ": " + error.what());
        // SaveAsset refuses what the index contains. Once written anew, the later record wins in
        // the next scan.
        records.erase(found);  // so that it is written anew by whoever has the asset
        DestroyNow(asset);
        return nullptr;
    }
}
