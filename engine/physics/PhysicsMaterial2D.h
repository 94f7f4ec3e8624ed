#pragma once
#include "engine/objects/Object.h"

// How much a surface rubs and throws back. Colliders and bodies share it.
class PhysicsMaterial2D : public Object {
public:
    static void Describe(Description<PhysicsMaterial2D>& type);

    float bounciness = 0;
    float friction = 0.4f;
};
