#pragma once
#include "content/Prop.h"
#include "engine/math/Ease.h"
#include "engine/time/Tween.h"
#include "framework/core/Socket.h"
#include "framework/sound/AudioController.h"
#include "framework/utility/PresentRoutine.h"

// Two seats on arms. One rider weighs an arm down, two make it rock until one of them leaves.
class VelmoraFirstSeeSaw : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstSeeSaw"};
    static void Describe(Description<VelmoraFirstSeeSaw>& type);

    void PlayAnimation();   // rocks, or stops it
    void ShortAnimation();  // rocks for a moment

    Ref<Socket> rightSocket, leftSocket;
    int childsCount = 0;  // riders, as the seats told last
    Ref<Transform> leftArm, rightArm;
    float moveArmsLeft = 0, moveArmsRight = 0;  // how high each arm goes next
    Ease easeType = Ease::Linear;
    Ref<AudioClip> loopSound;
    bool isPlaying = false;  // until it is told to stop

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    void Socket_Received(Socket*, SocketHandlerBase*);
    void Socket_Removed(Socket*, SocketHandlerBase*);
    void CountRiders();
    void Rock();
    void StopRocking();
    Routine AnimateSeeSaw(float seconds);
    void WeighDown();
    void MoveArms(float left, float right, float seconds, Ease ease = Ease::OutQuad);

    Ref<AudioController> ac;
    Tween leftTween, rightTween;
    PresentRoutine seasawAnimation;
};
