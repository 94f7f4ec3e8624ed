#pragma once
#include "framework/events/FrameworkEvent.h"

// Listens to code events that start with their sender, from when designers tell it to, and passes the sender
// on.
class RuntimeEventListener : public Component {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.RuntimeEventListener"};
    static void Describe(Description<RuntimeEventListener>& type);

    struct ObjectEvent : FrameworkEvent<Object*> {
        static constexpr TypeName Stored{"FrameworkUtility",
                                         "Framework.Utility.RuntimeEventListener+ObjectEvent"};
    };

    void SubscribeToEvent(Object* target, const Text& eventName);
    void UnsubscribeToEvent(Object* target, const Text& eventName);

    ObjectEvent WhenEventCalled;

private:
    AnyListener GetHandler();
};
