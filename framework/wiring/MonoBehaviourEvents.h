#pragma once
#include "framework/events/FrameworkEvent.h"

// The life of its object, offered to designers and to code.
class MonoBehaviourEvents : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.MonoBehaviourEvents"};
    static void Describe(Description<MonoBehaviourEvents>& type);
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    FrameworkEvent<> onEnable, onDisable, onDestroy;
    Event<MonoBehaviourEvents*> WasEnabled, WasDisabled, WasDestroyed;
};
