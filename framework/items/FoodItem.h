#pragma once
#include "framework/actions/ActionBaseAnimator.h"
#include "framework/actions/modules/ActionModuleSpriteTint.h"
#include "framework/core/DraggableEventSubscriber.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/sound/AudioController.h"

// Eaten bite by bite while it is held at a mouth; browned and burned by ovens; strewn with toppings. An
// animator on the same object has a picture for each bite.
class FoodItem : public DraggableEventSubscriber {
public:
    struct CondimentTransformHandler {
        static constexpr TypeName Stored{"Extensions",
                                         "Framework.Extensions.FoodItem+CondimentTransformHandler"};
        static void Describe(Description<CondimentTransformHandler>& type);
        Vector2 localPosition, localScale{1, 1};
    };
    struct Condiment {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.FoodItem+Condiment"};
        static void Describe(Description<Condiment>& type);
        Ref<KeyTag> keyTag;
        Ref<SpriteRenderer> spriteRenderer;
        Color color{0, 0, 0, 0};
        Array<CondimentTransformHandler> positionAndScale = None;  // for each bite
        bool wasActivated = false;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.FoodItem"};
    static void Describe(Description<FoodItem>& type);
    void OnCreated() override;

    void StartCooking();
    void StopCooking();
    void Overcook();

    bool IsFull() const { return animator && animator->currentIndex == 0; }  // nobody took a bite yet
    bool IsCondimented() const;
    void Consume();
    void Consume(bool automatically);  // shows the next bite; the last one eats it up
    void DispatchConsumingEvent();
    void PlaySound();
    bool PlayEatingParticle() { return Play(eatPSEntity); }
    bool PlayCookedParticle() { return Play(cookedPSEntity); }
    bool PlayOvercookedParticle() { return Play(overcookedPSEntity); }

    void EnableCondiment(KeyTag* keyTag) { SetCondiment(keyTag, true); }
    void DisableCondiment(KeyTag* keyTag) { SetCondiment(keyTag, false); }
    void EnableAllCondiments();
    void UpdateCondiments();
    void Discard();  // from where it lies

    Event<> OnCookingStarted, OnCookingEnded, OnConsuming, OnConsumed, OnOvercooked;
    FrameworkEvent<> cookingStarted, cookingEnded, consuming, consumed, overcooked;

    bool isPlated = false;  // can be bitten only once it lay somewhere
    float hoveringTime = 0.5f;
    Array<Condiment> condiments;
    bool respawnFull = true;
    ActionModuleSpriteTint foodTintModule;
    Ref<ParticleSystemEntity> eatPSEntity, cookedPSEntity, overcookedPSEntity;
    SoundManager::DefaultConsumeSounds consumeSound = SoundManager::DefaultConsumeSounds::Default;
    Ref<AudioClip> customConsumeSound;
    bool stopOnLastState = false;  // there is always something left
    Color cookTint{210 / 255.f, 125 / 255.f, 108 / 255.f, 1},
        overcookTint{104 / 255.f, 47 / 255.f, 36 / 255.f, 1};
    bool isCooked = false, isBurned = false;

protected:
    void OnSocketEnter(Socket* socket, const ZoneEventData&, const DraggableEventData&) override;
    void OnSocketStay(Socket* socket, const ZoneEventData& stay, const DraggableEventData& drag) override;
    void OnSocketExit(Socket* socket, const ZoneEventData& stay, const DraggableEventData& drag) override;
    void OnPointerUp(const UpInputData&) override;
    void OnSocketReceived(Socket* socket) override;
    void OnSocketRemove(Socket* socket) override;

private:
    void EndCooking();
    void Brown(Color tint, float delay);
    Routine IE_Consume();
    void AwaitBite();
    bool LetRoomSlide() { return !isOverSocket || ate; }  // not away from who eats
    void StopEating();
    void Animator_OnAnimationChange(ActionBaseAnimator*, int, int) { UpdateCondiments(); }
    void Animator_OnAnimationEnd(ActionBaseAnimator*, int, int);
    void Draggable_OnRespawned(Draggable*);
    void SetCondiment(const KeyTag* keyTag, bool enable);
    void Switch(Condiment& condiment, bool enable);
    void PositionCondiment(const Condiment& condiment) const;
    static bool Play(ParticleSystemEntity* entity);

    Ref<Collider2D> boxCollider;
    Ref<ActionBaseAnimator> animator;
    Ref<Socket> plateSocket;  // the last that took it
    Ref<Socket> mouth;        // the last at which it was
    bool isOverSocket = false, isLetGoAtMouth = false;
    bool ate = false;
    RoutineHandle biting;
    Ref<AudioController> audioController;
};
