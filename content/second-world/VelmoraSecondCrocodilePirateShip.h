#pragma once
#include "content/Prop.h"
#include "engine/sound/AudioSource.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/core/Draggable.h"
#include "framework/effects/ParticleSystemEntity.h"

class CharacterController;
class MenuManager;

// A plank over a crocodile, which comes closer to whoever is on it. After a while they jump, and are next
// found in the menu.
class VelmoraSecondCrocodilePirateShip : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondCrocodilePirateShip"};
    static void Describe(Description<VelmoraSecondCrocodilePirateShip>& type);

    Ref<Socket> plankSocket, flySocket;  // flySocket: the air beside the plank
    Ref<ActionGameObjectAnimator> crawlingAnimation, noAnimation, chewingAnimation;
    Ref<ParticleSystemEntity> splashEffect;
    Ref<AudioSource> splashSound;
    float delay = 10;      // until the crocodile shows what it thinks of it, again and again
    float jumpDelay = 10;  // from the arrival on the plank

protected:
    void Begin() override;
    void Rest() override;  // nobody stays in the air
    void GoOn() override;

private:
    struct CharacterWithJump {
        Ref<Draggable> character;
        float gravity;  // as it was
        RoutineHandle jumpCoroutine;
    };

    void PlankSocket_onReceivedHandlerBase(Socket*, SocketHandlerBase*) { Approach(); }
    void PlankSocket_onRemovedHandlerBase(Socket*, SocketHandlerBase*);
    void FlySocket_onRemovedHandlerBase(Socket*, SocketHandlerBase* handler);
    void Approach();
    void EatTheCharacter();
    bool IsWatched() const;
    void CharacterJump();
    Routine ResetCharacter(Ref<Draggable> draggable);
    Routine ShowInMenu();
    void Land(Draggable& draggable) const;
    void HideReactions() const;

    std::vector<CharacterWithJump> jumpingList;
    Ref<MenuManager> menu;
};
