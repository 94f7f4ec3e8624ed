#pragma once
#include "framework/utility/PersistentIdentifier.h"

// Lets code find one particular object by its key.
class StaticReference : public PersistentIdentifier {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.StaticReference"};
    static void Describe(Description<StaticReference>& type) { type.Extends<PersistentIdentifier>(); }
    void OnCreated() override;
    void OnDestroyed() override;

    static StaticReference* Find(const Guid& guid);
};
