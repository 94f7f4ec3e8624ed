/*
 * Plays one of two animations per call, four times tap and then once idle, with tappedTimes as the
 * position in the round.
 */
#include "content/second-world/VelmoraSecondCrocodile.h"

#include "serializer/WithoutSavedForm.h"

constexpr int CallsInARound = 5;

void VelmoraSecondCrocodile::Describe(Description<VelmoraSecondCrocodile>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("tappedTimes", &VelmoraSecondCrocodile::tappedTimes)
        .SceneOnly("tap", &VelmoraSecondCrocodile::tap)
        .SceneOnly("idle", &VelmoraSecondCrocodile::idle)
        .Designers("ChangeAnimation", &VelmoraSecondCrocodile::ChangeAnimation);
}

void VelmoraSecondCrocodile::ChangeAnimation() {
    // A tappedTimes of 0 to 3 picks tap; 4 picks idle and wraps to 0. The count moves on even when
    // the animation is missing.
    const bool isLast = tappedTimes >= CallsInARound - 1;
    tappedTimes = (tappedTimes + 1) % CallsInARound;
    ActionGameObjectAnimator* animation = isLast ? idle : tap;
    if (!animation) return;
    animation->GetGameObject().SetActive(true);
    animation->Execute();
}
