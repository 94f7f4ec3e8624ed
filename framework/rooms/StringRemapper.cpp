/*
 * Remembers each added text under its hash for the rest of the run.
 */
#include "framework/rooms/StringRemapper.h"

#include <unordered_map>

#include "engine/types/TextHash.h"

static std::unordered_map<std::int64_t, std::string> texts;

std::int64_t StringRemapper::Add(const std::string& text) {
    const std::int64_t id = GetHash(text);
    // Should two texts ever have the same hash, the later one replaces the earlier.
    texts[id] = text;
    return id;
}

std::int64_t StringRemapper::GetHash(std::string_view text) { return GetInt64Hash(text); }

Text StringRemapper::GetFromId(std::int64_t id) {
    auto found = texts.find(id);
    return found == texts.end() ? Text(None) : Text(found->second);
}
