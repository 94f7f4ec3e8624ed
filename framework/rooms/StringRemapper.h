#pragma once
#include "engine/types/None.h"

// Texts that are stored as numbers and looked up again.
class StringRemapper {
public:
    static std::int64_t Add(const std::string& text);
    static std::int64_t GetHash(std::string_view text);
    static Text GetFromId(std::int64_t id);  // none for what was never added in this run
};
