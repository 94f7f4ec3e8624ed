#pragma once
#include "framework/actions/modules/ActionModuleGameObjectSwap.h"
#include "framework/actions/modules/ActionModuleSpriteTint.h"
#include "framework/core/DraggableEventSubscriber.h"

// Breaks when it falls far enough, with all breakable things in it. The pieces lie there for a while; later
// it is back, whole.
class DraggableBreaker : public DraggableEventSubscriber {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DraggableBreaker"};
    static void Describe(Description<DraggableBreaker>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    bool IsBreakable() const;
    void Break(bool ignoreMinDistance, bool playSound);

    ActionModuleSpriteTint fadeModule;            // of the pieces
    ActionModuleGameObjectSwap objectSwapModule;  // whole, and broken
    float brokenDuration = 5, fadeDuration = 0.3f;
    float minBreakDistance = 1;
    Ref<AudioClip> sound;

protected:
    void OnPointerMoved(const DragInputData&) override { canBreak = true; }
    void OnPointerUp(const UpInputData&) override;
    void OnZoneDrop(const ZoneEventData& stay, const DraggableEventData&) override;
    void OnDroppedInAir() override;
    void OnGroundDropped(const Collision2D&) override;

private:
    void EndBreak();

    float originalY = 0;  // where the fall begins
    bool canBreak = false;
    bool shouldBreak = false;  // it is broken
};
