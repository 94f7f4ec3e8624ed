#pragma once
#include "content/Prop.h"
#include "framework/characters/VelmoraManager.h"
#include "framework/core/Clickable.h"
#include "framework/core/Socket.h"
#include "framework/effects/ParticleSystemEntity.h"

class BoxCollider2D;

// Whoever sits in it gets another tail: the next or the previous one. There are more people than tails, so
// several may wear the same.
class VelmoraFirstTailChanger : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstTailChanger"};
    static void Describe(Description<VelmoraFirstTailChanger>& type);

    Ref<ParticleSystemEntity> leftPs, rightPs;
    Ref<Clickable> leftButton, rightButton;
    Ref<AudioClip> sound, bubblesSound;  // of the new tail, and of the change
    List<Ref<CharacterFishTail>> unUsedTails;  // what it offers
    Ref<Socket> socket;
    int tailIndex = 0;
    Ref<BoxCollider2D> blocker;  // takes all fingers during a change

protected:
    void Begin() override;
    void Rest() override;

private:
    void LeftButton_OnPointerDown(const DownInputData&) { Change(-1); }
    void RightButton_OnPointerDown(const DownInputData&) { Change(1); }
    CharacterController* GetSitter() const;
    void Change(int direction);
    Routine ChangeTail(int direction);
    void PutOnNext(int direction);

    Ref<VelmoraManager> velmoraManager;
    Ref<AudioController> acBubble, ac;
    RoutineHandle run;
};
