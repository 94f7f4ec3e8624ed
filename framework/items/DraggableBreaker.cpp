/*
 * Watches how a draggable is let go, and breaks it when it lands after a deep enough fall. Moving
 * it in the hand sets canBreak, a harmless release clears it, and a drop in the air notes the
 * height from which the fall is measured on landing. Breaking swaps the whole object for its
 * pieces, empties its sockets and breaks the breakable things inside. When the pieces have faded,
 * EndBreak undoes the swap and puts the object away.
 */
#include "framework/items/DraggableBreaker.h"

#include "engine/physics/Physics2D.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/Holding.h"
#include "framework/core/Socket.h"

constexpr float Unbreakable = 100;  // whoever needs so deep a fall

void DraggableBreaker::Describe(Description<DraggableBreaker>& type) {
    type.Extends<DraggableEventSubscriber>()
        .Saved("fadeModule", &DraggableBreaker::fadeModule)
        .Saved("objectSwapModule", &DraggableBreaker::objectSwapModule)
        .Saved("brokenDuration", &DraggableBreaker::brokenDuration)
        .Saved("fadeDuration", &DraggableBreaker::fadeDuration)
        .Saved("minBreakDistance", &DraggableBreaker::minBreakDistance)
        .Saved("sound", &DraggableBreaker::sound)
        .Saved("canBreak", &DraggableBreaker::canBreak)
        .Saved("shouldBreak", &DraggableBreaker::shouldBreak)
        .Designers("Break", &DraggableBreaker::Break);
}

void DraggableBreaker::OnCreated() {
    DraggableEventSubscriber::OnCreated();
    fadeModule.SetOwner(*this);
}

void DraggableBreaker::OnFirstFrame() {
    originalY = GetTransform().GetPosition().y;
    // The broken state is saved, but a running fade isn't, so one loaded as broken goes straight
    // to the end.
    if (shouldBreak) return EndBreak();
    if (objectSwapModule.swapTargetGameObject) objectSwapModule.swapTargetGameObject->SetActive(false);
}

// Whatever is taken out of the hand, as in a door, wasn't let fall.
void DraggableBreaker::OnPointerUp(const UpInputData& release) {
    if (release.discarded) canBreak = false;
}

// Whoever gives somebody a drink, or pours it into their glass, lets go up there, and means no harm.
void DraggableBreaker::OnZoneDrop(const ZoneEventData& stay, const DraggableEventData&) {
    auto* socket = stay.Zone->GetComponent<Socket>();
    if (socket && (socket->IsFor("CHARACTER_MOUTH") || socket->IsFor("CONTAINER_GLASS"))) canBreak = false;
}

void DraggableBreaker::OnDroppedInAir() {
    if (canBreak) originalY = GetTransform().GetPosition().y;
}

// The surface of a place is water.
void DraggableBreaker::OnGroundDropped(const Collision2D& collision) {
    // A landing uses up canBreak, even on water, so later contacts do nothing until it is moved
    // again.
    if (std::exchange(canBreak, false) && !GetSocketOfSurface(collision.collider)) Break(false, true);
}

// The pieces go soon. What lay on them doesn't, and keeps what it holds itself.
static void SpillContents(const GameObject& broken) {
    const auto* vessel = GetOwnerOf(broken.GetTransform());
    for (auto* socket : broken.GetComponentsInChildren<Socket>(true)) {
        // A socket that belongs to another draggable inside keeps its contents.
        if (GetOwnerOf(*socket) != vessel) continue;
        // A copy, so that removing things can't disturb the loop over them.
        const std::vector<Ref<SocketHandlerBase>> contents = socket->elements;
        for (const Ref<SocketHandlerBase>& thing : contents)
            if (thing && !thing->GetComponent<DraggableBreaker>()) socket->TryToRemove(*thing, true, true);
    }
}

// From a distance of 100 up nothing breaks it, not even a call that ignores the distance.
bool DraggableBreaker::IsBreakable() const { return !shouldBreak && minBreakDistance < Unbreakable; }

void DraggableBreaker::Break(bool ignoreMinDistance, bool playSound) {
    if (!IsBreakable()) return;
    // With a distance of 1, a fall from 3 to 1.5 breaks it and one from 3 to 2.4 doesn't; exactly
    // 1 is enough.
    if (!ignoreMinDistance && originalY - GetTransform().GetPosition().y < minBreakDistance) return;
    if (playSound) SoundManager::PlayHere(sound, *this);
    objectSwapModule.Execute();
    if (Draggable* broken = GetOwner()) {
        broken->Rest();
        SetWithinReach(*broken, false);
    }
    // Set before the things inside are broken. The search below finds them at any depth and each
    // searches its own children too, so some are reached twice; this turns the second call away.
    shouldBreak = true;
    if (GameObject* pieces = objectSwapModule.swapTargetGameObject) {
        fadeModule.OnExecuteEnd.Toggle({this, &DraggableBreaker::EndBreak}, true);
        fadeModule.Execute(&pieces->GetTransform(), ActionBasicProperty(fadeDuration, brokenDuration, -1));
    }
    SpillContents(GetGameObject());
    for (auto* inside : GetGameObject().GetComponentsInChildren<DraggableBreaker>(true))
        if (inside != this) inside->Break(true, true);
}

void DraggableBreaker::EndBreak() {
    fadeModule.OnExecuteEnd -= {this, &DraggableBreaker::EndBreak};
    // The fade is undone at once, so that the pieces can be seen the next time it breaks.
    if (GameObject* pieces = objectSwapModule.swapTargetGameObject)
        fadeModule.Revert(&pieces->GetTransform(), 0, 0);
    objectSwapModule.Revert();
    shouldBreak = false;
    TakeOutOfSocket(*this);  // where it stood there is room now
    // Without a draggable to put away, the object is merely hidden.
    GetOwner() ? GetOwner()->DestroyMe(false, true, true) : GetGameObject().SetActive(false);
}
