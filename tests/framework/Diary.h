/*
 * Collects the names of events in the order they first occur. Follow ties a text to an event, and
 * when the event is raised the text reaches Write.
 */
#pragma once
#include "framework/events/FrameworkEvent.h"

// Writes down what happens, in order. What goes on for many frames is written once.
struct Diary : Component {
    struct Entry : Component {
        static constexpr TypeName Stored{"Tests", "Tests.Diary+Entry"};
        static void Describe(Description<Entry>& type) { type.Extends<Component>(); }
        template <class... Arguments>
        void Hear(Arguments...) {
            // Finds the diary on its own object, so an entry works only beside one. The event's
            // arguments are dropped.
            GetComponent<Diary>()->Write(text);
        }
        std::string text;
    };

    static constexpr TypeName Stored{"Tests", "Tests.Diary"};
    static void Describe(Description<Diary>& type) {
        type.Extends<Component>().Designers("Write", &Diary::Write);
    }
    void Write(Text text) {
        if (std::ranges::find(lines, text) == lines.end()) lines.push_back(text);
    }

    template <class... Arguments>
    void Follow(const std::string& text, Event<Arguments...>& event) {
        auto& entry = GetGameObject().AddComponent<Entry>();
        entry.text = text;
        event += {&entry, &Entry::Hear<Arguments...>};
    }
    // Calls Write by its name, which must match the one registered in Describe. The text travels
    // as a stored argument, so no Entry is needed.
    template <class... Arguments>
    void Follow(const std::string& text, FrameworkEvent<Arguments...>& event) {
        event.listeners.emplace_back(this, "Write", std::vector<Value>{Text(text)});
    }

    std::vector<std::string> lines;
};
