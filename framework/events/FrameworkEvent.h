#pragma once
#include "framework/events/FrameworkEventListener.h"

// What happens to a component, offered to designers: they wire it in scene files to methods of other objects.
// The component raises it like a function, or by Invoke when it wants to know what the methods returned.
template <class... Arguments>
class FrameworkEvent {
public:
    static constexpr TypeName Stored =
        sizeof...(Arguments) ? TypeName{} : TypeName{"FrameworkUtility", "Framework.Utility.FrameworkEvent"};
    template <class Self>
    static void Describe(Description<Self>& type) {
        type.Saved("listeners", &Self::listeners);
    }
    static void FromShort(WrittenValue& value) { ListenersFromShort(value); }
    void OnAfterDeserialize() {
        static const Type* const types[] = {TypeOfValue<Arguments>()..., nullptr};
        for (FrameworkEventListener& listener : listeners)
            listener.eventTypes = {types, sizeof...(Arguments)};
    }

    std::vector<Value> Invoke(Arguments... arguments) const {
        if (listeners.empty()) return {};
        const Value values[] = {Value(arguments)..., Value()};
        return InvokeAll(listeners, {values, sizeof...(Arguments)});
    }
    void operator()(Arguments... arguments) const { Invoke(arguments...); }

    Array<FrameworkEventListener> listeners;
};

// Saves know the events with values by names of their own.
struct FrameworkEventTransform : FrameworkEvent<Transform*> {
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.FrameworkEventTransform"};
};
struct FrameworkEventVector2 : FrameworkEvent<Vector2> {
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.FrameworkEventVector2"};
};
