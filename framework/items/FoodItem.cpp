/*
 * Runs food through three linked stories: browning in an oven, being bitten at a mouth, and
 * carrying toppings that follow its shape. Cooking is a chain of delayed calls from StartCooking
 * over EndCooking to Overcook, with StopCooking to break it. Eating begins with a wait in
 * AwaitBite, after which Consume starts a routine that bites until the food is gone or leaves the
 * mouth. The animator's current index says how much is eaten, and toppings are placed by it. A
 * respawn stops everything and clears the flags.
 */
#include "framework/items/FoodItem.h"

#include "engine/Log.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/time/Calls.h"
#include "framework/core/Holding.h"
#include "framework/wiring/EventDelayer.h"

constexpr float CookingTime = 4;     // until it is golden, and from golden to black
constexpr float TimeToTakeOut = 15;  // while it stays golden: small hands look for a plate or a cook first
// Consume is overloaded, so the cast picks the one without arguments. Scheduling and cancelling
// both use this constant and thus mean the same call.
constexpr auto Bite = static_cast<void (FoodItem::*)()>(&FoodItem::Consume);

void FoodItem::CondimentTransformHandler::Describe(Description<CondimentTransformHandler>& type) {
    type.Saved("localPosition", &CondimentTransformHandler::localPosition)
        .Saved("localScale", &CondimentTransformHandler::localScale);
}

void FoodItem::Condiment::Describe(Description<Condiment>& type) {
    type.Saved("keyTag", &Condiment::keyTag)
        .Saved("spriteRenderer", &Condiment::spriteRenderer)
        .Saved("color", &Condiment::color)
        .Saved("positionAndScale", &Condiment::positionAndScale)
        .Saved("wasActivated", &Condiment::wasActivated);
}

void FoodItem::Describe(Description<FoodItem>& type) {
    type.Extends<DraggableEventSubscriber>()
        .Saved("isPlated", &FoodItem::isPlated)
        .Saved("hoveringTime", &FoodItem::hoveringTime)
        .Saved("condiments", &FoodItem::condiments)
        .Saved("respawnFull", &FoodItem::respawnFull)
        .Saved("foodTintModule", &FoodItem::foodTintModule)
        .Saved("eatPSEntity", &FoodItem::eatPSEntity)
        .Saved("cookedPSEntity", &FoodItem::cookedPSEntity)
        .Saved("overcookedPSEntity", &FoodItem::overcookedPSEntity)
        .Saved("consumeSound", &FoodItem::consumeSound)
        .Saved("customConsumeSound", &FoodItem::customConsumeSound)
        .Saved("stopOnLastState", &FoodItem::stopOnLastState)
        .Saved("cookTint", &FoodItem::cookTint)
        .Saved("overcookTint", &FoodItem::overcookTint)
        .Saved("cookingStarted", &FoodItem::cookingStarted)
        .Saved("cookingEnded", &FoodItem::cookingEnded)
        .Saved("consuming", &FoodItem::consuming)
        .Saved("consumed", &FoodItem::consumed)
        .Saved("overcooked", &FoodItem::overcooked)
        .Saved("isCooked", &FoodItem::isCooked)
        .Saved("isBurned", &FoodItem::isBurned)
        .Saved("_plateSocket", &FoodItem::plateSocket)
        .Designers("StartCooking", &FoodItem::StartCooking)
        .Designers("StopCooking", &FoodItem::StopCooking)
        .Designers("Consume", static_cast<void (FoodItem::*)(bool)>(&FoodItem::Consume))
        .Designers("EnableCondiment", &FoodItem::EnableCondiment)
        .Designers("DisableCondiment", &FoodItem::DisableCondiment)
        .Designers("EnableAllCondiments", &FoodItem::EnableAllCondiments)
        .Designers("Discard", &FoodItem::Discard)
        .Raises("OnCookingStarted", &FoodItem::OnCookingStarted)
        .Raises("OnCookingEnded", &FoodItem::OnCookingEnded)
        .Raises("OnConsuming", &FoodItem::OnConsuming)
        .Raises("OnConsumed", &FoodItem::OnConsumed)
        .Raises("OnOvercooked", &FoodItem::OnOvercooked);
}

void FoodItem::OnCreated() {
    // The checks below may return early, and the base class has to be set up even then.
    DraggableEventSubscriber::OnCreated();
    auto lacks = [this](const char* what) { Log::Error(GetTypeName() + " Requires " + what + "!", this); };
    boxCollider = GetComponent<BoxCollider2D>();
    animator = GetComponent<ActionBaseAnimator>();
    if (!GetComponent<DraggableSocketHandler>()) return lacks("DraggableSocketHandler");
    if (!boxCollider) return lacks("BoxCollider2D");
    if (!animator) return lacks("ActionSpriteAnimator or ActionGameObjectAnimator");
    animator->OnAnimationChange += {this, &FoodItem::Animator_OnAnimationChange};
    animator->OnAnimationEnd += {this, &FoodItem::Animator_OnAnimationEnd};
    // From the beginning: what was saved out of play returns before its first frame.
    if (GetOwner()) {
        GetOwner()->onRespawned += {this, &FoodItem::Draggable_OnRespawned};
        GetOwner()->shouldMoveCamera += {this, &FoodItem::LetRoomSlide};
    }
    foodTintModule.SetOwner(*this);
    foodTintModule.recursive = true;
    for (Condiment& condiment : condiments) {
        if (!condiment.spriteRenderer) continue;
        // Toppings are shown and hidden through their renderer, so the objects themselves have to
        // be active. Switch then restores what was saved in wasActivated.
        condiment.spriteRenderer->GetGameObject().SetActive(true);
        Switch(condiment, condiment.wasActivated);
    }
}

// In an oven

void FoodItem::StartCooking() {
    if (!enabled) return;
    // Food that is already golden skips the first stage. EndCooking then raises no events and only
    // starts the time until it burns.
    if (isCooked) return EndCooking();
    OnCookingStarted();
    cookingStarted();
    Brown(cookTint, 0);
    // Has to follow Brown, which calls StopCooking and would cancel this call.
    CallLater(this, &FoodItem::EndCooking, CookingTime);
}

void FoodItem::EndCooking() {
    if (!enabled) return;
    if (!isCooked) {
        OnCookingEnded();
        cookingEnded();
    }
    Brown(overcookTint, TimeToTakeOut);
    PlayCookedParticle();
    // The tint waits 15 seconds and then darkens for 4, so burning is due after 19. Counted from
    // raw, with 4 seconds to golden, that makes 23.
    CallLater(this, &FoodItem::Overcook, TimeToTakeOut + CookingTime);
    // Set after the test above, so the events for the end of cooking are raised once until a
    // respawn clears it.
    isCooked = true;
}

void FoodItem::Overcook() {
    CancelCalls(this, &FoodItem::Overcook);
    PlayOvercookedParticle();
    OnOvercooked();
    overcooked();
    isBurned = true;
}

// Leaves isCooked and isBurned as they are. Golden food that is put back therefore gets the full
// time again before it burns.
void FoodItem::StopCooking() {
    CancelCalls(this, &FoodItem::EndCooking);
    CancelCalls(this, &FoodItem::Overcook);
    foodTintModule.Halt(false);
}

void FoodItem::Brown(Color tint, float delay) {
    // Ends the tint and the calls of the stage before, so two stages never run side by side.
    StopCooking();
    foodTintModule.executeValue = tint;
    foodTintModule.Execute(&GetTransform(), CookingTime, delay);
}

// At a mouth

void FoodItem::OnSocketEnter(Socket* socket, const ZoneEventData&, const DraggableEventData&) {
    // While isOverSocket is set, further calls do nothing, which lets OnSocketStay call this every
    // time. Plated food can be eaten only after a socket has received it.
    if (!animator || ate || isOverSocket || (isPlated && !plateSocket) || !socket->IsFor("CHARACTER_MOUTH"))
        return;
    PlayEatingParticle();
    isOverSocket = true;
    mouth = socket;
    AwaitBite();
}

// People sit close together: it may be at the next mouth before it has left the last. And nobody snaps at
// what is only carried past.
void FoodItem::OnSocketStay(Socket* socket, const ZoneEventData& stay, const DraggableEventData& drag) {
    OnSocketEnter(socket, stay, drag);
    // While it is only passing by, the wait starts over each time, so the first bite comes once it
    // has slowed down. When biting has begun, passing no longer matters.
    if (isOverSocket && !biting.IsRunning() && drag.draggable->IsInPassing()) AwaitBite();
}

void FoodItem::AwaitBite() {
    CancelCalls(this, Bite);
    // The wait is halved when IsFull() holds: a hoveringTime of 1 gives 0.5 seconds.
    CallLater(this, Bite, hoveringTime / (IsFull() ? 2 : 1));
}

void FoodItem::Consume() {
    if (biting.IsRunning()) return;
    // The routine runs only while this is set, so a direct call needs it as well.
    isOverSocket = true;
    biting = StartRoutine(*this, IE_Consume());
}

Routine FoodItem::IE_Consume() {
    // The first bite comes at once, the next ones hoveringTime apart. The condition is read again
    // after each pause, so the state may change in between.
    while (!ate && isOverSocket) {
        DispatchConsumingEvent();
        co_await Seconds(hoveringTime);
    }
}

void FoodItem::DispatchConsumingEvent() {
    if (!enabled || !animator) return;
    // With four states the last index is 3: reaching it ends the meal without a further bite, and
    // the last state stays visible.
    if (stopOnLastState && animator->currentIndex == animator->AnimationStatesCount() - 1) {
        ate = true;
        return;
    }
    if (mouth) mouth->TryToRemoveAll(true, true);  // nobody eats with a dummy in it
    OnConsuming();
    consuming();
    PlaySound();
    PlayEatingParticle();
    // Comes after the consuming events, whose listeners may have moved the animator on, for
    // instance through Consume(bool). The toppings then fit the new shape.
    UpdateCondiments();
}

void FoodItem::Consume(bool) {
    if (animator) animator->Execute();
}

void FoodItem::OnSocketExit(Socket* socket, const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!socket->IsFor("CHARACTER_MOUTH")) return;
    const Collider2D* reach = stay.Zone ? stay.Zone->zoneCollider.Get() : nullptr;
    // Read before StopEating clears the state it depends on. It holds only for food that was still
    // waiting for its first bite.
    const bool isWaiting = isOverSocket && !ate && !biting.IsRunning();
    const bool isLetGo = drag.draggable == GetOwner() && !GetOwner()->IsInHand();  // not past, on a tray
    // A small hand may hold it by its end.
    if (isWaiting && isLetGo && reach)
        isLetGoAtMouth = reach->OverlapPoint(drag.worldPointerPosition) ||
                         reach->OverlapPoint(boxCollider->GetBounds().Center());
    StopEating();
}

// However short it was there, it is bitten, and the rest of it lies wherever it then falls.
void FoodItem::OnPointerUp(const UpInputData& release) {
    // The exchange clears the flag on every release, so a discarded one cannot cause a bite later.
    if (std::exchange(isLetGoAtMouth, false) && !release.discarded) DispatchConsumingEvent();
}

void FoodItem::StopEating() {
    CancelCalls(this, Bite);
    biting.Stop();
    isOverSocket = false;
}

void FoodItem::Animator_OnAnimationEnd(ActionBaseAnimator*, int, int) {
    if (ate) return;
    // Set before the events, so the biting routine ends and a repeated end of the animation does
    // nothing.
    ate = true;
    OnConsumed();
    consumed();
    TakeOutOfSocket(*this);  // or its plate would be full until it is back
    if (audioController) audioController->GetTransform().SetParent(nullptr);  // it is heard to its end
    audioController = nullptr;
    if (!GetOwner()) return;
    GetOwner()->DestroyMe(GetHideFlags() == DoNotSave, true, true);
    // Shows the first state again while it is on its way back, so it returns whole.
    if (respawnFull && GetOwner()->IsRespawning()) animator->Display(0, 1);
}

// Whole, raw and plain
void FoodItem::Draggable_OnRespawned(Draggable*) {
    StopEating();
    // The running tint and the delayed calls have to stop before the colour is reverted, or they
    // would brown the fresh food.
    StopCooking();
    animator->ResetAnimation(true);
    ate = isCooked = isBurned = false;
    foodTintModule.Revert(&GetTransform(), 0, 0);
    for (Condiment& condiment : condiments) Switch(condiment, false);
}

void FoodItem::PlaySound() {
    using Sound = SoundManager::DefaultConsumeSounds;
    // One sound source is made and then played again for each bite, until the end of the meal lets
    // go of it.
    if (audioController) return audioController->Play();
    SoundManager* sounds = SoundManager::GetSoundManager();
    if (!sounds || consumeSound == Sound::None) return;
    SoundSettings how{.is3D = true, .target = &GetTransform()};
    audioController = consumeSound == Sound::Custom ? sounds->Play(customConsumeSound, how)
                                                    : sounds->Play(consumeSound, how);
}

// Tells whether there was an effect to play.
bool FoodItem::Play(ParticleSystemEntity* entity) {
    if (entity) entity->Play();
    return entity;
}

// Toppings

bool FoodItem::IsCondimented() const {
    return std::ranges::any_of(condiments, [](const Condiment& condiment) {
        return condiment.spriteRenderer && condiment.spriteRenderer->IsEnabled();
    });
}

// Switches every topping with an equal key. An empty key on either side matches nothing.
void FoodItem::SetCondiment(const KeyTag* keyTag, bool enable) {
    for (Condiment& condiment : condiments)
        if (condiment.keyTag && keyTag && *condiment.keyTag == *keyTag) Switch(condiment, enable);
}

void FoodItem::EnableAllCondiments() {
    for (Condiment& condiment : condiments) Switch(condiment, true);
}

void FoodItem::Switch(Condiment& condiment, bool enable) {
    if (!condiment.spriteRenderer || condiment.spriteRenderer->IsEnabled() == enable) return;
    // Placed before it becomes visible, so it does not show up where an earlier bite had left it.
    if (enable) PositionCondiment(condiment);
    condiment.spriteRenderer->color = condiment.color;
    condiment.spriteRenderer->SetEnabled(enable);
    condiment.wasActivated = enable;
}

void FoodItem::UpdateCondiments() {
    for (const Condiment& condiment : condiments)
        if (condiment.wasActivated) PositionCondiment(condiment);
}

void FoodItem::PositionCondiment(const Condiment& condiment) const {
    // Without an animator, -1 becomes the largest possible index and fails the range test below,
    // just like a bite for which no place is listed. In both cases the topping stays where it is.
    const auto bite = static_cast<std::size_t>(animator ? animator->currentIndex : -1);
    if (!condiment.spriteRenderer || bite >= condiment.positionAndScale.size()) return;
    const CondimentTransformHandler& place = condiment.positionAndScale[bite];
    Transform& transform = condiment.spriteRenderer->GetTransform();
    transform.SetLocalPosition(Vector3(place.localPosition));
    transform.SetLocalScale(Vector3(place.localScale));
}

// Where it lies

void FoodItem::OnSocketReceived(Socket* socket) {
    if (!GetHandler()->HasTag(socket->tags)) return;
    // Plated food is put out of reach as soon as a socket with a fitting tag has it.
    if (isPlated) SetWithinReach(*this, false);
    plateSocket = socket;
}

// On a tray it may have been held before a mouth. Taken off, it is no longer eaten there.
void FoodItem::OnSocketRemove(Socket* socket) {
    // Also stops a bite that was waiting while the food was still carried on something else.
    StopEating();
    if (socket->IsFor("KITCHEN_OVEN")) CancelCalls(this, &FoodItem::Overcook);
}

void FoodItem::Discard() {
    if (isPlated) return;
    if (boxCollider) boxCollider->SetEnabled(true);
    // plateSocket keeps its value when the food is taken away, so it counts only if it is still
    // the current socket.
    if (plateSocket && GetHandler()->GetCurrentSocket() == plateSocket)
        plateSocket->TryToRemove(*GetHandler(), true);
}
