#pragma once
#include "engine/animation/Animator.h"
#include "framework/core/Clickable.h"

// Has five ways to hop, and takes the next one each time it is pressed.
class VelmoraSecondBunnyHopp : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondBunnyHopp"};
    static void Describe(Description<VelmoraSecondBunnyHopp>& type);
    void OnFirstFrame() override;

private:
    void Clickable_onPointerDown(const DownInputData&);

    Ref<Animator> bunnyAnimation;
    std::size_t currentAnimation = 0;
};
