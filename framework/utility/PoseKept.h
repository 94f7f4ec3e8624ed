#pragma once
#include "engine/objects/Transform.h"

// Whatever is done to the place of an object while one lives, it is back there afterwards.
class PoseKept {
public:
    explicit PoseKept(Transform& transform)
        : transform(transform),
          position(transform.GetLocalPosition()),
          rotation(transform.GetLocalRotation()),
          scale(transform.GetLocalScale()) {}
    ~PoseKept() {
        transform.SetLocalPosition(position);
        transform.SetLocalRotation(rotation);
        transform.SetLocalScale(scale);
    }
    PoseKept(const PoseKept&) = delete;

private:
    Transform& transform;
    Vector3 position;
    Quaternion rotation;
    Vector3 scale;
};
