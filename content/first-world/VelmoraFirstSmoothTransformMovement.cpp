/*
 * Moves a transform along a random road and sets it down where it started. StartMovement notes the
 * position and hands the road to Fly, which moves once a frame and raises the events at both ends.
 * Both routines share duration: Fly reads it anew each frame, so SlowDown changes the pace of a
 * flight already under way.
 */
#include "content/first-world/VelmoraFirstSmoothTransformMovement.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/time/Blend.h"
#include "engine/time/Calls.h"

void VelmoraFirstSmoothTransformMovement::Describe(Description<VelmoraFirstSmoothTransformMovement>& type) {
    using Self = VelmoraFirstSmoothTransformMovement;
    type.Extends<Component>()
        .Saved("xPosRange", &Self::xPosRange)
        .Saved("yPosRange", &Self::yPosRange)
        .Saved("transformToMove", &Self::transformToMove)
        .Saved("durationMultiplier", &Self::durationMultiplier)
        .Saved("useFlipping", &Self::useFlipping)
        .Saved("flipX", &Self::flipX)
        .Saved("onTapDurationMultiplier", &Self::onTapDurationMultiplier)
        .Designers("StopMovement", &Self::StopMovement)
        .Designers("SpeedUpMovement", &Self::SpeedUpMovement)
        .Designers("SlowDownMovement", &Self::SlowDownMovement)
        .Raises("OnMovementStarted", &Self::OnMovementStarted)
        .Raises("OnMovementEnded", &Self::OnMovementEnded);
}

void VelmoraFirstSmoothTransformMovement::StartMovement() {
    if (!transformToMove) return;
    startPosition = transformToMove->GetPosition();
    const Road road = MakeRandomRoad(Vector2(startPosition), xPosRange, yPosRange);
    flying.Start(*this, Fly({*transformToMove, road, startPosition.z}));
}

Routine VelmoraFirstSmoothTransformMovement::Fly(RoadFlight flight) {
    OnMovementStarted();
    while (flight.Move(duration)) {
        if (useFlipping)
            if (auto* look = transformToMove->GetGameObject().GetComponentInChildren<SpriteRenderer>())
                look->flipX = flight.GoesRight() == flipX;
        co_await NextFrame();
    }
    // The transform may have gone during the flight; then there is no end to report.
    if (!transformToMove) co_return;
    transformToMove->SetPosition(startPosition);
    OnMovementEnded();
}

// The fresh road begins where the call finds the transform, and that place becomes the one it
// returns to. Stopping the routines first also ends an earlier SlowDown, which would otherwise
// keep writing duration alongside the new one.
void VelmoraFirstSmoothTransformMovement::SpeedUpMovement(float slowDownDelay) {
    CancelCalls(this);
    StopRoutines(*this);
    duration = onTapDurationMultiplier;
    StartMovement();
    StartRoutine(*this, SlowDown(slowDownDelay));
}

Routine VelmoraFirstSmoothTransformMovement::SlowDown(float seconds) {
    const float from = duration;
    // With the default multipliers duration climbs from 0.2 back to 0.8.
    for (Blend way(seconds); way.Step(); co_await NextFrame())
        duration = std::lerp(from, durationMultiplier, way);
    SlowDownMovement();
}
