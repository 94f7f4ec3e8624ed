#pragma once
#include <array>

#include "engine/objects/Component.h"

// A key that nothing else has, byte by byte as saves keep it. All zeros is none.
using Guid = std::array<std::uint8_t, 16>;

// Gives an object a key that stays the same in all runs.
class PersistentIdentifier : public Component {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.PersistentIdentifier"};
    static void Describe(Description<PersistentIdentifier>& type);
    void OnBeforeSerialize();
    void OnAfterDeserialize();

    Guid guid{};

private:
    Array<std::uint8_t> serializedGuid = None;
};
