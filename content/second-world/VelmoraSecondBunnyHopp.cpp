/*
 * Plays one of five animations on each press, in a fixed order that starts again after the last.
 */
#include "content/second-world/VelmoraSecondBunnyHopp.h"

#include "serializer/WithoutSavedForm.h"

constexpr std::array AnimationNames{"BunnyAnimation", "BunnyAnimation2", "BunnyAnimation3", "BunnyAnimation4",
                                    "BunnyAnimation5"};

void VelmoraSecondBunnyHopp::Describe(Description<VelmoraSecondBunnyHopp>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void VelmoraSecondBunnyHopp::OnFirstFrame() {
    // Fetched before the handler that uses it is added.
    bunnyAnimation = &Need<Animator>();
    Need<Clickable>().onPointerDown += {this, &VelmoraSecondBunnyHopp::Clickable_onPointerDown};
}

void VelmoraSecondBunnyHopp::Clickable_onPointerDown(const DownInputData&) {
    bunnyAnimation->Play(AnimationNames[currentAnimation]);
    // Moved on after playing, so the first press plays entry 0. From 4 it returns to (4 + 1) % 5 =
    // 0.
    currentAnimation = (currentAnimation + 1) % AnimationNames.size();
}
