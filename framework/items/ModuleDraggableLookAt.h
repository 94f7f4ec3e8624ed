#pragma once
#include "engine/objects/Transform.h"

// Turns an object towards another, softly at first. What looks backwards is mirrored, so that it never lies
// on its back.
class ModuleDraggableLookAt {
public:
    explicit ModuleDraggableLookAt(float speed = 12) : animateSpeed(speed) {}

    // One step, in every frame of the look. The range of angles, in degrees, is the one of a look ahead.
    void LookAt(const Component& origin, const Component& target, Vector2 clampRotation);
    void StopLookAt(Vector3 resetToRotation = {});

    bool isLookingAt = false;
    float animateSpeed;

private:
    Ref<Transform> turned;
    float startLerp = 0;  // how much of its speed it has gathered
    Vector3 originalScale{1, 1, 1};
};
