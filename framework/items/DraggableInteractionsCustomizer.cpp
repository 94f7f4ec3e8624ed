/*
 * Starts a performance of snapping, tilting, particles and sound while the draggable is held above
 * something that meets the conditions. Each hold event searches around an offset point; the first
 * match becomes the target, and hasStarted blocks further ones until it is lost. Losing it,
 * letting go, leaving a zone or running out of time all lead to RevertModules, which ends the
 * performance and tells the listeners. Code and designer-wired listeners are told of the same
 * moments, with the same target.
 */
#include "framework/items/DraggableInteractionsCustomizer.h"

#include "engine/Log.h"
#include "engine/time/Calls.h"
#include "framework/core/OtherHands.h"

using Self = DraggableInteractionsCustomizer;

void Self::Describe(Description<Self>& type) {
    type.Extends<Component>()
        .Saved("raycastOffset", &Self::raycastOffset)
        .Saved("raycastSize", &Self::raycastSize)
        .Saved("layerMask", &Self::layerMask)
        .Saved("rawConditions", &Self::rawConditions)
        .Saved("useSnapModule", &Self::useSnapModule)
        .Saved("snapModule", &Self::snapModule)
        .Saved("useTransformModule", &Self::useTransformModule)
        .Saved("rotationModule", &Self::rotationModule)
        .Saved("particleSystemEntity", &Self::particleEntity)
        .Saved("sound", &Self::sound)
        .Saved("soundIs3D", &Self::soundIs3D)
        .Saved("soundLoop", &Self::soundLoop)
        .Saved("rotationModuleDuration", &Self::rotationModuleDuration)
        .Saved("rotationModuleDelay", &Self::rotationModuleDelay)
        .Saved("particleAndSoundDelay", &Self::particleAndSoundDelay)
        .Saved("executeDurationLimit", &Self::executeDurationLimit)
        .Saved("ended", &Self::ended)
        .Saved("started", &Self::started)
        .Saved("rotationEnded", &Self::rotationEnded)
        .Raises("OnStart", &Self::OnStart)
        .Raises("OnRotationEnd", &Self::OnRotationEnd)
        .Raises("OnEnd", &Self::OnEnd);
}

void Self::OnFirstFrame() {
    auto* draggable = GetComponent<Draggable>();
    // Nothing is hooked up before both checks have passed, so without a draggable or a child the
    // component stays idle.
    if (!draggable)
        return Log::Warning(GetTypeName() + " no draggable component detected on <b>" + GetName() +
                            "</b>. No actions will be applied!");
    if (GetTransform().GetChildren().empty())
        return Log::Warning(GetTypeName() + " draggable has no Sprites transform child! <b>" + GetName() +
                            "</b>");
    // The first child is the one that performs, so the order of the children matters.
    Prepare(GetTransform().GetChildren().front(), {.locked = true, .loop = soundLoop, .is3D = soundIs3D});
    rotationModule.OnExecuteEnd += {this, &Self::Tilted};
    draggable->onPointerHold += {this, &Self::HeldAbove};
    draggable->onPointerUp += {this, &Self::Released};
    draggable->onZoneExit += {this, &Self::LeftZone};
}

void Self::HeldAbove(const HoldInputData&) {
    if (!enabled) return;
    const Vector2 center = GetTransform().GetPosition() + raycastOffset;
    const auto found = FindAround(center, raycastSize, layerMask, *this);
    const auto isTarget = [&](Collider2D* collider) { return &collider->GetTransform() == currentHitTarget; };
    // Also where the next one begins before this one ends: it is for whatever is below it now.
    if (hasStarted && std::ranges::none_of(found, isTarget)) LoseTarget();
    for (Collider2D* collider : found) {
        // With two pots in reach, the first one found that meets the conditions is taken. The
        // other has to wait until that one is lost.
        if (!hasStarted && rawConditions.Check(&GetGameObject(), &collider->GetGameObject())) {
            // The target must be set before the modules run, as they snap to it and hand it to the
            // listeners.
            currentHitTarget = &collider->GetTransform();
            ExecuteModules();
            hasStarted = true;
        }
        if (useSnapModule && hasStarted) snapModule.Update();
    }
}

void Self::ExecuteModules() {
    if (!enabled) return;
    if (useSnapModule) snapModule.Lock(*picture, *currentHitTarget);
    if (useTransformModule) Tilt(rotationModuleDuration, rotationModuleDelay);
    StartEffects(particleAndSoundDelay);
    started(currentHitTarget);
    OnStart(currentHitTarget);
    // When time is up only the performance ends. hasStarted stays set, so it doesn't begin again
    // over the same target.
    if (executeDurationLimit != -1) CallLater(this, &Self::RevertModules, executeDurationLimit);
}

void Self::Tilted() {
    rotationEnded(currentHitTarget);
    OnRotationEnd(currentHitTarget);
}

void Self::LoseTarget() {
    // Cleared outside RevertModules, which does nothing while the component is disabled; a later
    // hold can then still start afresh.
    hasStarted = false;
    RevertModules();
}

void Self::RevertModules() {
    if (!enabled) return;
    // A call still waiting would cut the next performance short. With a limit of 3 seconds, one
    // begun at 0 and lost at 1 would otherwise end another begun at 2 after only one second.
    CancelCalls(this, &Self::RevertModules);
    EndPerformance(rotationModuleDuration);
    ended(currentHitTarget);
    OnEnd(currentHitTarget);
}
