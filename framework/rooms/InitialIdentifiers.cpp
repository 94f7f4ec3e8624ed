/*
 * Stores the numbers of a room's objects together with checksums, and reads them back. Write puts
 * the scene's sum after the authored numbers and a sum over everything at the end; Read undoes
 * this in reverse. Both go through the sandbox, so a written list can be read before it is on the
 * disk.
 */
#include "framework/rooms/InitialIdentifiers.h"

#include <algorithm>
#include <filesystem>

#include "engine/Log.h"
#include "engine/types/TextHash.h"
#include "framework/rooms/SaveManager.h"
#include "serializer/SerializationWriter.h"

std::vector<std::string> InitialIdentifiers::ListFiles(const SaveManager& saves, const FileSandbox& sandbox) {
    return sandbox.List(saves.GetRoomsPath(), SaveManager::InitialIdentifiersExtension);
}

// Sums are higher than any number.
static std::uint32_t AsSum(std::uint32_t hash) {
    // Were Highest 100, a hash of 250 would give 101 + 50 = 151, in a range from 101 to 200.
    return ObjectIdentifierManager::Highest + 1 + hash % ObjectIdentifierManager::Highest;
}

std::uint32_t InitialIdentifiers::AddUp(std::span<const Ref<Object>> scene) {
    std::uint32_t hash = 0;
    for (const Ref<Object>& object : scene)
        hash = HashText(object->GetType().name.full, HashText(object->GetName(), hash));
    return AsSum(hash);
}

static std::uint32_t AddUpList(const std::string& path, const Identifiers& list) {
    // Starting from the file's name makes a list fail the check under another room's name.
    auto sum = HashText<std::uint32_t>(std::filesystem::path(path).stem().string());
    for (std::uint32_t identifier : list) sum = 31 * sum + identifier;
    return AsSum(sum);
}

// The scene's sum stands behind what it authored, and one of the whole list at the end. Older games wrote
// none, or a 0 in place of the scene's.
InitialIdentifiers InitialIdentifiers::Read(const FileSandbox& sandbox, const std::string& path) {
    std::optional<Bytes> content = sandbox.Read(path);
    if (!content) return {};
    try {
        SerializationReader reader(*content);
        Identifiers list = reader.ReadUIntArrayField();
        // Without any sum this is an old list. An empty one ends here too, so back() below has an
        // element.
        if (std::ranges::all_of(list, ObjectIdentifierManager::IsPossible)) return {list};
        const std::uint32_t sum = list.back();
        list.pop_back();
        if (sum != AddUpList(path, list)) throw std::runtime_error("it is damaged");
        const auto scene = std::ranges::find_if(
            list, [](std::uint32_t number) { return number > ObjectIdentifierManager::Highest; });
        if (scene == list.end()) return {list};
        // For 5, 7, S, 9 the sum S is at index 2: authored becomes 2, and the numbers 5, 7, 9.
        InitialIdentifiers initial{{}, static_cast<std::size_t>(scene - list.begin()), *scene};
        list.erase(scene);
        initial.numbers = std::move(list);
        return initial;
    } catch (const std::exception& error) {
        Log::Warning("Could not open InitialIdentifiers file " + path + ": " + error.what());
        return {};
    }
}

void InitialIdentifiers::Write(FileSandbox& sandbox, const std::string& path) const {
    Identifiers list = numbers;
    if (scene != 0) list.insert(list.begin() + static_cast<std::ptrdiff_t>(authored), scene);
    // Added after the scene's sum, which it covers as well.
    list.push_back(AddUpList(path, list));
    SerializationWriter writer;
    writer.WriteUIntArray(list);
    sandbox.Write(path, writer.GetBytes());
}
