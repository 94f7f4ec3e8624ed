#pragma once
#include <array>

#include "engine/objects/Component.h"

// A key that nothing else has, byte by byte as saves keep it. All zeros is none.
using Guid = std::array<std::uint8_t, 16>;

// Who keeps such a key, and how saves do.
class Keyed {
public:
    void OnBeforeSerialize();
    void OnAfterDeserialize();

    Guid guid{};

protected:
    Array<std::uint8_t> serializedGuid = None;
};

// Gives an object a key that stays the same in all runs.
class PersistentIdentifier : public Component, public Keyed {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.PersistentIdentifier"};
    static void Describe(Description<PersistentIdentifier>& type);
};
