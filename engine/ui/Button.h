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
