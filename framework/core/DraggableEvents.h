/*
 * Declares a component that mirrors a draggable's code events as saved events for designers.
 */
#pragma once
#include "engine/objects/Transform.h"
#include "framework/events/FrameworkEvent.h"

// Offers the code events of the draggable on its object to designers.
class DraggableEvents : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.DraggableEvents"};
    static void Describe(Description<DraggableEvents>& type);
    void OnFirstFrame() override;

    // A mirror needs an entry in Describe to be saved and one in OnFirstFrame to be raised.
    FrameworkEvent<> pointerHold, pointerDrag, pointerMoved, zoneDrag, zoneDrop, zoneEnter, zoneExit,
        zoneStay, fell, placed, droppedInAir, inAir, inAirEnd, destroyed, respawned;

private:
    template <auto Mirror, class... Arguments>
    void Forward(Arguments...);
    template <auto Mirror, class... Arguments>
    void Route(Event<Arguments...>& event);
};
