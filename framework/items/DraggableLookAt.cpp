/*
 * Turns the picture towards a socket for as long as the thing is held over one that would not
 * receive it, with sound and particles alongside. The first frame finds the draggable, its socket
 * handler and the picture, then subscribes to their events. From then on each stay event runs one
 * step of lookAtModule, and leaving the socket or lifting the pointer ends it.
 */
#include "framework/items/DraggableLookAt.h"

#include "engine/Log.h"

void DraggableLookAt::Describe(Description<DraggableLookAt>& type) {
    type.Extends<Component>()
        .Saved("sprites", &DraggableLookAt::picture)
        .Saved("sound", &DraggableLookAt::sound)
        .Saved("particleEntity", &DraggableLookAt::particleEntity)
        .Saved("clampMinDegrees", &DraggableLookAt::clampMinDegrees)
        .Saved("clampMaxDegrees", &DraggableLookAt::clampMaxDegrees)
        .Saved("animateSpeed", &DraggableLookAt::animateSpeed);
}

// A missing part ends the set-up with a warning before anything is subscribed, so the thing can
// lack its turning but is never half wired.
void DraggableLookAt::OnFirstFrame() {
    const auto lacks = [this](const std::string& what) {
        Log::Warning(GetTypeName() + " could not find " + what + " on " + GetName());
    };
    auto* draggable = GetComponent<Draggable>();
    if (!draggable) return lacks("a draggable component");
    draggableSocketHandler = GetComponent<DraggableSocketHandler>();
    if (!draggableSocketHandler) return lacks("a draggable socket handler component");
    const std::vector<Transform*>& children = GetTransform().GetChildren();
    if (!picture && children.empty()) return lacks("Sprites GO");
    Prepare(picture ? picture.Get() : children.front(), {.loop = true});
    lookAtModule.animateSpeed = animateSpeed;
    draggableSocketHandler->onOverSocketStay += {this, &DraggableLookAt::Held};
    draggableSocketHandler->onOverSocketExit += {this, &DraggableLookAt::Left};
    draggable->onPointerUp += {this, &DraggableLookAt::Released};
}

void DraggableLookAt::Held(Socket* socket, const ZoneEventData&, const DraggableEventData&) {
    if (draggableSocketHandler->OnlyHoverAndDontReceive(*socket)) ExecuteModules(*socket);
}

void DraggableLookAt::Left(Socket* socket, const ZoneEventData&, const DraggableEventData&) {
    if (draggableSocketHandler->OnlyHoverAndDontReceive(*socket)) StopModules();
}

void DraggableLookAt::ExecuteModules(const Component& lookedAt) {
    PlaySound();
    StartParticles();
    lookAtModule.LookAt(lookedAt, *picture, {clampMinDegrees, clampMaxDegrees});
}

void DraggableLookAt::StopModules() {
    // Every pointer release comes through here, also one far from any socket, so without a running
    // look there is no performance to end.
    if (!lookAtModule.isLookingAt) return;
    EndPerformance();
    lookAtModule.StopLookAt();
}
