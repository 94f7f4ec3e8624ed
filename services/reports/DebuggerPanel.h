#pragma once
#include "engine/objects/Component.h"

// Pages for the developers' console. Only builds for developers add them: players never see any.
class DebuggerPanel : public Component {
public:
    static constexpr TypeName Stored{"Services", "Services.DebuggerPanel"};
    static void Describe(Description<DebuggerPanel>& type);
    void OnCreated() override { Destroy(this); }

    static void DevelopmentInitializer();
    static void LocalizataionInitializer();
};
