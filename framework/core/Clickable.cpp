/*
 * Turns a finger's press, hold and release into a sound and events, and decides at the release
 * whether it was a tap. PointerDown has to come first, since PointerUp judges by the press noted
 * in taps and the position in pressInView. Each step is dropped while the component is disabled or
 * that pointer is cooling down.
 */
#include "framework/core/Clickable.h"

#include "engine/Log.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/physics/Collider2D.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/sound/SoundManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float TapSlip = 0.5f;  // a finger that goes further draws a line, or pulls the room

void Clickable::Describe(Description<Clickable>& type) {
    type.Extends<Component, IInput, IBlocker>()
        .Saved("clickableCollider", &Clickable::clickableCollider)
        .Saved("sortingGroup", &Clickable::sortingGroup)
        .Saved("shouldIgnoreBackground", &Clickable::shouldIgnoreBackground)
        .Saved("inputCoolDown", &Clickable::inputCoolDown)
        .Saved("clickSound", &Clickable::clickSound)
        .Saved("pointerDown", &Clickable::pointerDown)
        .Saved("pointerUp", &Clickable::pointerUp)
        .Saved("pointerHold", &Clickable::pointerHold)
        .Saved("pointerTap", &Clickable::pointerTap)
        .Designers("PlaySound", &Clickable::PlaySound)
        .Raises("onPointerDown", &Clickable::onPointerDown)
        .Raises("onPointerUp", &Clickable::onPointerUp)
        .Raises("onPointerHold", &Clickable::onPointerHold)
        .Raises("onPointerTap", &Clickable::onPointerTap);
}

void Clickable::OnCreated() {
    if (!clickableCollider) clickableCollider = GetComponentWhere<Collider2D>(*this, &Collider2D::IsTrigger);
    if (!sortingGroup) sortingGroup = GetComponent<SortingGroup>();
}

void Clickable::OnFirstFrame() { InputManager::WarnIfOutOfReach(*this); }

void Clickable::PointerDown(Vector2 at, int pointerID, int pointerIndex) {
    if (!enabled || taps.IsCoolingDown(pointerID)) return;
    taps.Press(pointerID);
    // Kept as a place in the view, because a finger that pulls the room along may stay over the
    // same spot of the room.
    pressInView = InputManager::InView(at);
    PlaySound();
    pointerDown();
    onPointerDown({at, pointerIndex, this});
}

void Clickable::PointerHold(Vector2 at, int pointerID, int pointerIndex) {
    if (!enabled || taps.IsCoolingDown(pointerID)) return;
    pointerHold();
    onPointerHold({at, pointerIndex, this});
}

void Clickable::PointerUp(Vector2 at, int pointerID, int pointerIndex, bool discarded) {
    if (!enabled || taps.IsCoolingDown(pointerID)) return;
    // The pause starts at the release, before listeners run, and holds for this pointer ID alone.
    taps.CoolDown(inputCoolDown, pointerID);
    // A release 0.3 from the press can still be a tap, one 0.6 away can't. A discarded release
    // isn't measured; listeners see the flag in the data.
    const bool hasSlipped = !discarded && (InputManager::InView(at) - pressInView).Length() > TapSlip;
    const UpInputData data{at, pointerIndex, taps.IsTap(pointerID) && !hasSlipped, discarded, this};
    // A tap raises both pairs of events, the release first, so listeners of the tap can count on
    // the release having been reported.
    pointerUp();
    onPointerUp(data);
    if (!data.isTap) return;
    pointerTap();
    onPointerTap(data);
}

SortingGroup* Clickable::GetSortingGroup() const { return sortingGroup; }

void Clickable::PlaySound() {
    // Checked here too, since designers can call this directly, without PointerDown.
    if (!enabled) return;
    if (AudioController* player = SoundManager::Own(audioController, clickSound, *this)) player->Play();
}
