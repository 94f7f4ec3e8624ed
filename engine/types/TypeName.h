#pragma once
#include <cstdint>
#include <string_view>

#include "engine/types/TextHash.h"

// What a type is called in saves and scene files. It must never change: files depend on it.
struct TypeName {
    std::string_view module;
    std::string_view full;  // with its namespace; a nested type is joined to its outer one by a plus sign
    bool isStruct = false;  // a record that saves treat as a value: it is never none

    constexpr std::string_view Simple() const { return full.substr(full.find_last_of(".+") + 1); }

    // 0 is no type.
    constexpr std::int64_t Id() const {
        std::uint64_t hash = 23;
        for (char c : module)
            if (c != '.' && c != '\\') hash = HashText<std::uint64_t>({&c, 1}, hash);
        return full.empty() ? 0 : static_cast<std::int64_t>(HashText(full, hash));
    }
};

// A class says its name itself, as `Stored`.
template <class T>
inline constexpr TypeName NameOf{};
template <class T>
requires requires { T::Stored; }
inline constexpr TypeName NameOf<T> = T::Stored;
