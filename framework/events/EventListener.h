#pragma once
#include <array>

#include "framework/events/FrameworkEvent.h"

// Listens to a code event that scene data names, and raises a designer-wired one each time. It hears a
// manager through what stands for it.
class EventListener : public Component {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.EventListener"};
    static void Describe(Description<EventListener>& type);
    void OnCreated() override;

    void StartListen();  // whoever starts twice hears everything twice
    void EndListen();

    // What the last call passed; none where it passed less.
    Value ParamOne() const { return parameters[0]; }
    Value ParamTwo() const { return parameters[1]; }
    Value ParamThree() const { return parameters[2]; }
    Value ParamFour() const { return parameters[3]; }

    Ref<Object> targetObject;
    Text eventName = None;
    FrameworkEvent<> eventCalled;

private:
    Object* GetTarget() const;
    AnyListener GetHandler();
    void Hear(std::span<const Value> arguments);

    const EventEntry* event = nullptr;
    std::array<Value, 4> parameters;
};
