/*
 * Subscribes to an event by its name on request, after checks that let the handler read its first
 * argument without one. The handler passes just that argument to WhenEventCalled and drops the
 * rest. A refused request is logged and adds no subscription.
 */
#include "framework/events/RuntimeEventListener.h"

#include "engine/Log.h"
#include "engine/types/Methods.h"

namespace {

constexpr std::size_t MostParameters = 5;

const EventEntry* Find(const Object& target, const Text& eventName) {
    const EventEntry* event = FindEvent(target.GetType(), eventName);
    if (!event) Log::Error(target.GetTypeName() + "have no event called" + eventName);
    return event;
}

}  // namespace

void RuntimeEventListener::Describe(Description<RuntimeEventListener>& type) {
    type.Extends<Component>()
        .Saved("WhenEventCalled", &RuntimeEventListener::WhenEventCalled)
        .Designers("SubscribeToEvent", &RuntimeEventListener::SubscribeToEvent)
        .Designers("UnsubscribeToEvent", &RuntimeEventListener::UnsubscribeToEvent);
}

void RuntimeEventListener::SubscribeToEvent(Object* target, const Text& eventName) {
    if (!target) return Log::Error("Passed target is null");
    const EventEntry* event = Find(*target, eventName);
    if (!event) return;
    const auto& parameters = event->parameters;
    if (parameters.empty() || parameters.size() > MostParameters)
        return Log::Error(eventName +
                          " has no parameters: it should have at least one, the sender, an Object");
    // The handler converts the first argument to an object, so an event that starts with anything
    // else must be refused before subscribing.
    if (!parameters[0]->Is(TypeOf<Object>()))
        return Log::Error(eventName + ": its first parameter should be an Object and be named sender");
    event->Subscribe(*target, GetHandler());
}

void RuntimeEventListener::UnsubscribeToEvent(Object* target, const Text& eventName) {
    if (!target) return Log::Error("Passed target is null!");
    // The parameters aren't checked again: an event refused above was never subscribed.
    if (const EventEntry* event = Find(*target, eventName)) event->Unsubscribe(*target, GetHandler());
}

AnyListener RuntimeEventListener::GetHandler() {
    return {this, [](Object& self, std::span<const Value> arguments) {
                const auto sender = arguments[0].To<Ref<Object>>();  // it may be gone by now
                // A sender that is gone ends the call here, so the wired methods aren't run
                // without one.
                if (sender.IsSet()) static_cast<RuntimeEventListener&>(self).WhenEventCalled(sender);
            }};
}
