#pragma once
#include "engine/types/Description.h"

// Says that saves leave a type out on purpose: type.Extends<Component, WithoutSavedForm>(). Such components
// come back from the authored scene, with their room.
struct WithoutSavedForm {
    static void Describe(Description<WithoutSavedForm>&) {}
};
