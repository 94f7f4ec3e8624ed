/*
 * Pairs two numbers into a key that can be saved, compared and used in hashed containers. Equality
 * covers both fields, and the hash is built from the same two, so equal keys hash alike.
 */
#pragma once
#include "engine/types/Description.h"

// Names a component by its scene and its number there.
struct ComponentIdentifier {
    static constexpr TypeName Stored{"Core", "ComponentIdentifier", true};
    static void Describe(Description<ComponentIdentifier>& type) {
        type.Saved("IdentifierInFile", &ComponentIdentifier::IdentifierInFile)
            .Saved("SceneIdentifier", &ComponentIdentifier::SceneIdentifier);
    }
    static const ComponentIdentifier Invalid, Uninitialized;

    std::string ToString() const {
        // Each number is written twice: {5, 2} gives "5:5 2:2".
        const std::string file = std::to_string(IdentifierInFile), scene = std::to_string(SceneIdentifier);
        return file + ":" + file + " " + scene + ":" + scene;
    }
    friend bool operator==(const ComponentIdentifier&, const ComponentIdentifier&) = default;

    std::int64_t IdentifierInFile = 0;
    std::int32_t SceneIdentifier = 0;
};
// Defined out here because the type is incomplete inside its own body. A default identifier equals
// this one.
inline const ComponentIdentifier ComponentIdentifier::Invalid{0, 0};
inline const ComponentIdentifier ComponentIdentifier::Uninitialized{-1, -1};

template <>
struct std::hash<ComponentIdentifier> {
    std::size_t operator()(const ComponentIdentifier& id) const {
        // Folds the upper half into the lower, as the shift binds before the xor. {5, 2} gives 5 *
        // 397 = 1985, and 1985 ^ 2 = 1987.
        auto folded = static_cast<std::uint32_t>(id.IdentifierInFile ^ id.IdentifierInFile >> 32);
        return folded * 397 ^ static_cast<std::uint32_t>(id.SceneIdentifier);
    }
};
