/*
 * Looks up the named event once, on creation, and keeps its entry, without which starting and
 * ending do nothing. A raised event comes back through the handler into Hear, which stores the
 * arguments before it raises eventCalled, so that the wired calls can read them from ParamOne to
 * ParamFour.
 */
#include "framework/events/EventListener.h"

#include "engine/Log.h"
#include "engine/types/Methods.h"

void EventListener::Describe(Description<EventListener>& type) {
    type.Extends<Component>()
        .Saved("targetObject", &EventListener::targetObject)
        .Saved("eventName", &EventListener::eventName)
        .Saved("eventCalled", &EventListener::eventCalled)
        .Designers("StartListen", &EventListener::StartListen)
        .Designers("EndListen", &EventListener::EndListen)
        .Designers("ParamOne", &EventListener::ParamOne)
        .Designers("ParamTwo", &EventListener::ParamTwo)
        .Designers("ParamThree", &EventListener::ParamThree)
        .Designers("ParamFour", &EventListener::ParamFour);
}

void EventListener::OnCreated() {
    if (!targetObject) return;
    auto* standIn = As<DynamicEventParameter>(targetObject);
    const Type* type = standIn ? standIn->GetObjectType() : &targetObject->GetType();
    event = type ? FindEvent(*type, eventName) : nullptr;
    if (!event) return Log::Warning(targetObject->Describe() + " has no event " + eventName, this);
    // Four values can be kept. An event with five parameters is refused here, as Hear copies
    // without a check of its own.
    if (event->parameters.size() <= parameters.size()) return;
    Log::Info("Event have too manny params", this);
    event = nullptr;
}

Object* EventListener::GetTarget() const {
    auto* standIn = As<DynamicEventParameter>(targetObject);
    return standIn ? standIn->GetObject().To<Object*>() : targetObject.Get();
}

void EventListener::StartListen() {
    if (Object* target = event ? GetTarget() : nullptr) event->Subscribe(*target, GetHandler());
}
void EventListener::EndListen() {
    if (Object* target = event ? GetTarget() : nullptr) event->Unsubscribe(*target, GetHandler());
}

// Start and end both build the handler here, so what is removed has the same target and function
// as what was added.
AnyListener EventListener::GetHandler() {
    return {this, [](Object& self, std::span<const Value> arguments) {
                static_cast<EventListener&>(self).Hear(arguments);
            }};
}

void EventListener::Hear(std::span<const Value> arguments) {
    // Clears what an earlier call with more arguments left behind.
    parameters = {};
    std::ranges::copy(arguments, parameters.begin());
    eventCalled();
}
