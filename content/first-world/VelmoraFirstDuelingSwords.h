#pragma once
#include "content/Prop.h"
#include "engine/animation/Animator.h"
#include "framework/actions/EffectActions.h"
#include "framework/core/Socket.h"
#include "framework/utility/PresentRoutine.h"

// Swords on a wall that fight each other at a tap, as long as none is missing. The clip of the fight calls
// its sparks and its end.
class VelmoraFirstDuelingSwords : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstDuelingSwords"};
    static void Describe(Description<VelmoraFirstDuelingSwords>& type);

    void AnimationCompleted();
    void PlayFirstPs();
    void PlaySecondPs();

    List<Ref<Socket>> sockets;
    Ref<ActionParticleSystemControl> firstSpark, secondSpark;
    Ref<AudioClip> sound;

protected:
    void Begin() override;
    void Rest() override;

private:
    void Socket_ReceivedHandlerBase(Socket*, SocketHandlerBase* sword) { Listen(sword, true); }
    void Socket_RemovedHandlerBase(Socket*, SocketHandlerBase* sword) { Listen(sword, false); }
    void Listen(const SocketHandlerBase* sword, bool listens);
    void Sword_OnPointerTap(const UpInputData&);
    Routine Duel();
    Routine DisableAnimator();

    Ref<Animator> animator;
    Ref<AudioController> soundAc;
    PresentRoutine duel;
};
