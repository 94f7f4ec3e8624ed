#pragma once
#include "engine/events/Event.h"
#include "engine/objects/Component.h"
#include "engine/ui/Pointers.h"

// Something on a panel to tap.
class Button : public Component, public IPointerClick {
public:
    static constexpr TypeName Stored{"Engine", "Engine.Button"};
    static void Describe(Description<Button>& type);
    void OnPointerClick(const Pointer& pointer) override;

    Event<> onClick;
    bool interactable = true;
};

// Beside a button with somebody's face, or the like: small children pull at what they want to have.
class ClickWhenPulled : public Component, public IPointerDrag {
public:
    static constexpr TypeName Stored{"Engine", "Engine.ClickWhenPulled"};
    static void Describe(Description<ClickWhenPulled>& type) { type.Extends<Component, IPointerDrag>(); }
    void OnDragBegan(const Pointer& pointer) override { Need<Button>().OnPointerClick(pointer); }
    void OnDragged(const Pointer&) override {}
    void OnDragEnded(const Pointer&) override {}
};
