#pragma once
#include <array>

#include "engine/objects/Component.h"

// A key that nothing else has, byte by byte as saves keep it. All zeros is none.
using Guid = std::array<std::uint8_t, 16>;

// Lets code find one particular object by a key that stays the same in all runs.
class StaticReference : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.StaticReference"};
    static void Describe(Description<StaticReference>& type);
    void OnCreated() override;
    void OnDestroyed() override;
    void OnBeforeSerialize();
    void OnAfterDeserialize();

    static StaticReference* Find(const Guid& guid);

    Guid guid{};

private:
    Array<std::uint8_t> serializedGuid = None;
};
