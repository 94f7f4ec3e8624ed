/*
 * Passes the events of a draggable on to designers' events, without their arguments. On the first
 * frame, Route ties each source event to a Forward made for one mirror, and Forward raises that
 * mirror while the component is enabled.
 */
#include "framework/core/DraggableEvents.h"

#include "engine/Log.h"
#include "engine/physics/Physics2D.h"
#include "framework/core/Draggable.h"

using Self = DraggableEvents;

void Self::Describe(Description<Self>& type) {
    type.Extends<Component>()
        .Saved("pointerHold", &Self::pointerHold)
        .Saved("pointerDrag", &Self::pointerDrag)
        .Saved("pointerMoved", &Self::pointerMoved)
        .Saved("zoneDrag", &Self::zoneDrag)
        .Saved("zoneDrop", &Self::zoneDrop)
        .Saved("zoneEnter", &Self::zoneEnter)
        .Saved("zoneExit", &Self::zoneExit)
        .Saved("zoneStay", &Self::zoneStay)
        .Saved("fell", &Self::fell)
        .Saved("placed", &Self::placed)
        .Saved("droppedInAir", &Self::droppedInAir)
        .Saved("inAir", &Self::inAir)
        .Saved("inAirEnd", &Self::inAirEnd)
        .Saved("destroyed", &Self::destroyed)
        .Saved("respawned", &Self::respawned);
}

// The arguments are taken only to match the event's signature, and dropped, as the mirrors have
// none.
template <auto Mirror, class... Arguments>
void Self::Forward(Arguments...) {
    if (enabled) (this->*Mirror)();
}

template <auto Mirror, class... Arguments>
void Self::Route(Event<Arguments...>& event) {
    event += {this, &Self::Forward<Mirror, Arguments...>};
}

void Self::OnFirstFrame() {
    // Looks only on its own object, unlike DraggableEventSubscriber, which also searches the
    // parents. Events raised before this first frame are not passed on.
    auto* source = GetComponent<Draggable>();
    if (!source) return Log::Error(GetTypeName() + " requires a draggable. Object: " + GetName());
    Route<&Self::pointerHold>(source->onPointerHold);
    Route<&Self::pointerDrag>(source->onPointerDrag);
    Route<&Self::pointerMoved>(source->onPointerMoved);
    Route<&Self::zoneDrag>(source->onZoneDrag);
    Route<&Self::zoneDrop>(source->onZoneDrop);
    Route<&Self::zoneEnter>(source->onZoneEnter);
    Route<&Self::zoneExit>(source->onZoneExit);
    Route<&Self::zoneStay>(source->onZoneStay);
    Route<&Self::fell>(source->fellDown);
    Route<&Self::placed>(source->placedOnGround);
    Route<&Self::droppedInAir>(source->droppedInAir);
    // Raised at every step of a fall, so its listeners are called again and again until inAirEnd.
    Route<&Self::inAir>(source->inAir);
    Route<&Self::inAirEnd>(source->inAirEnd);
    Route<&Self::destroyed>(source->onDestroyed);
    Route<&Self::respawned>(source->onRespawned);
}
