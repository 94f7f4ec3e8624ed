#pragma once
#include "engine/sound/AudioSource.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/core/Clickable.h"
#include "framework/effects/ParticleSystemEntity.h"

// Seems to listen while a finger holds it. Then it talks for as long.
class VelmoraSecondParrot : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondParrot"};
    static void Describe(Description<VelmoraSecondParrot>& type);
    void OnFirstFrame() override;

    Ref<Canvas> canvas;
    Ref<Image> loadingScreen, microphoneImage;  // the bar that fills while it listens
    Ref<ActionGameObjectAnimator> wings, beak;
    Ref<ParticleSystemEntity> particleEntity;

private:
    void Clickable_onPointerDown(const DownInputData&);
    void Clickable_onPointerHold(const HoldInputData&);
    void Clickable_onPointerUp(const UpInputData&);
    void StopAllAnimation();

    Ref<AudioSource> microphoneAud;
    std::optional<double> startTime;  // of the press, while it lasts
};
