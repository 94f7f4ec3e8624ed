#pragma once
#include "engine/animation/AnimatorState.h"
#include "engine/assets/DataAsset.h"

// The states that an animator can be in; it begins with the first.
class RuntimeAnimatorController : public DataAsset {
public:
    static void Describe(Description<RuntimeAnimatorController>& type) {
        type.Extends<DataAsset>().SceneOnly("states", &RuntimeAnimatorController::states);
    }

    Array<AnimatorState> states;
};
