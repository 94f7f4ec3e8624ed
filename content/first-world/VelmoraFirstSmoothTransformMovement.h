#pragma once
#include "content/Road.h"
#include "framework/utility/PresentRoutine.h"

// Wanders about on roads of chance: out from where it is, through a box, and back.
class VelmoraFirstSmoothTransformMovement final : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstSmoothTransformMovement"};
    static void Describe(Description<VelmoraFirstSmoothTransformMovement>& type);
    void OnCreated() override { SlowDownMovement(); }

    void StartMovement();                         // in place of the road that it may be on
    void StopMovement() { StopRoutines(*this); }  // there, and nobody hears of an end
    void SpeedUpMovement(float slowDownDelay);
    void SlowDownMovement() { duration = durationMultiplier; }

    Event<> OnMovementStarted, OnMovementEnded;

    Vector2 xPosRange, yPosRange;  // of the places on the road, from one end to the other
    Ref<Transform> transformToMove;
    float durationMultiplier = 0.8f, onTapDurationMultiplier = 0.2f;  // seconds for each unit
    bool useFlipping = false, flipX = false;                          // as it looks on its way to the right

private:
    Routine Fly(RoadFlight flight);
    Routine SlowDown(float seconds);

    Vector3 startPosition;
    float duration = 0.9f;
    PresentRoutine flying;
};
