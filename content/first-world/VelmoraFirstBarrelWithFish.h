#pragma once
#include "content/first-world/VelmoraFirstSmoothTransformMovement.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/CircleCollider2D.h"
#include "framework/core/Clickable.h"
#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/utility/PresentRoutine.h"

class Room;

// A fish lives in a barrel. A tap calls it out for a swim; poked there, it swells up into a diamond to carry
// about. A tap on the diamond bursts it, and the fish is at home again.
class VelmoraFirstBarrelWithFish : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstBarrelWithFish"};
    static void Describe(Description<VelmoraFirstBarrelWithFish>& type);
    void OnFirstFrame() override;

    Ref<Clickable> barrelClickable;
    float durationMultiplier = 0.2f;  // seconds for each unit out of the barrel, and back
    Ref<Transform> fish;
    Ref<Socket> fishSocket;
    Ref<Clickable> fishClickable;  // in a circle around the fish
    float yEndPos = 0;             // of the fish above the barrel
    Ref<Sprite> fishSprite, diamondSprite;
    Ref<ParticleSystemEntity> fishParticleEntity, dimanondParticleEntity;  // as it changes, and as it bursts
    Ref<AudioClip> fishComesOutSound, fishInflatesSound, fishTransformsToDiamondSound, diamondBrakesSound;

private:
    void RoomManager_OnBeforeSave(Room* room);
    void BarrelClickable_OnPointerTap(const UpInputData&);
    void FishClickable_OnPointerTap(const UpInputData&);
    void Diamond_OnPointerTap(const UpInputData&);
    void SmoothMovement_OnMovementEnded();
    void FishSocket_OnReceivedHandlerBase(Socket*, SocketHandlerBase*) { BeAtHome(); }
    bool MayLeave(SocketHandlerBase*) { return isDiamond; }

    Routine ComeOut();
    Routine GoHome();
    Routine BecomeDiamond();
    Routine Burst();
    Tween Swim(float toY);
    void TakeFishOut();
    void PutFishBackInBarrel();
    void BeAtHome();
    void LetTap(Clickable* target, bool canBeTapped);
    void PlaySound(AudioClip* clip);

    bool isDiamond = false;
    Ref<VelmoraFirstSmoothTransformMovement> smoothMovement;
    Ref<Draggable> fishDraggable;
    Ref<SpriteRenderer> fishSr;
    Ref<AudioController> ac;
    PresentRoutine run;
};
