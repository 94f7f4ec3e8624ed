#pragma once
#include "framework/actions/ActionGameObjectAnimator.h"

// Snaps when it is called, but every fifth time it only looks on.
class VelmoraSecondCrocodile : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondCrocodile"};
    static void Describe(Description<VelmoraSecondCrocodile>& type);

    void ChangeAnimation();

    int tappedTimes = 0;
    Ref<ActionGameObjectAnimator> tap, idle;
};
