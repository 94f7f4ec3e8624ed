/*
 * Receives pointer down, hold and up for one collider and offers them to listeners in two forms:
 * code events that carry the input data, and framework events without arguments. It is an input
 * and a blocker at once, and both roles rest on the same collider and sorting group.
 */
#pragma once
#include "framework/core/IBlocker.h"
#include "framework/core/IInput.h"
#include "framework/core/TapTimer.h"
#include "framework/events/FrameworkEvent.h"
#include "framework/sound/AudioController.h"

// Makes an object answer to taps: a button, a switch, a door.
class Clickable : public Component, public IInput, public IBlocker {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Clickable"};
    static void Describe(Description<Clickable>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    void PointerDown(Vector2 at, int pointerID, int pointerIndex) override;
    void PointerHold(Vector2 at, int pointerID, int pointerIndex) override;
    void PointerUp(Vector2 at, int pointerID, int pointerIndex, bool discarded) override;
    bool ShouldIgnoreBackground(Vector2, int, int) override { return shouldIgnoreBackground; }

    SortingGroup* GetSortingGroup() const override;
    Collider2D* GetCollider() const override { return clickableCollider; }
    bool IsValidBlocker() const override { return true; }  // also while disabled: it still takes the finger

    void PlaySound();

    // ContextMenuClickable listens to onPointerDown, so a button of a ring reacts before the
    // finger is lifted.
    Event<const DownInputData&> onPointerDown;
    Event<const UpInputData&> onPointerUp, onPointerTap;
    Event<const HoldInputData&> onPointerHold;
    FrameworkEvent<> pointerDown, pointerUp, pointerHold, pointerTap;

    // ContextMenuClickable measures its button by this collider and falls back to an empty Rect
    // when it is null.
    Ref<Collider2D> clickableCollider;
    Ref<SortingGroup> sortingGroup;
    bool shouldIgnoreBackground = true;
    float inputCoolDown = 0.2f;
    Ref<AudioClip> clickSound;
    Ref<AudioController> audioController;  // plays the sound, once there was one to play

private:
    TapTimer taps;
    Vector2 pressInView;
};
