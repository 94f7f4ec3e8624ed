/*
 * Leads a fish from its barrel through a swim and a diamond back home. Taps and the end of the
 * swim start routines on the shared run, and each routine opens or closes the taps for the next
 * step. isDiamond decides whether the fish may leave its socket and whether a tap bursts it.
 * BeAtHome restores the look and the taps, and it also runs when the socket receives the fish, so
 * a return from outside only has to get it back in there. OnFirstFrame fills the references that
 * the other methods use without checking.
 */
#include "content/first-world/VelmoraFirstBarrelWithFish.h"

#include "content/WhileItRuns.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/math/Ease.h"
#include "framework/core/Holding.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/Room.h"
#include "framework/rooms/RoomManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr auto Home = "ShipInterior";  // elsewhere a save leaves the fish where it is
constexpr float SizeAtHome = 0.2f, SizeInflated = 0.5f;
constexpr float InflationDuration = 1, BurstDuration = 3;
constexpr float FishRadius = 0.9f, InflatedRadius = 0.32f;  // for fingers
constexpr std::string_view BarrelLayer = "S_INTERACTIVE", ToyLayer = "S_DRAGGABLE";

void VelmoraFirstBarrelWithFish::Describe(Description<VelmoraFirstBarrelWithFish>& type) {
    using Self = VelmoraFirstBarrelWithFish;
    type.Extends<Component>()
        .Saved("barrelClickable", &Self::barrelClickable)
        .Saved("durationMultiplier", &Self::durationMultiplier)
        .Saved("fish", &Self::fish)
        .Saved("fishSocket", &Self::fishSocket)
        .Saved("fishClickable", &Self::fishClickable)
        .Saved("yEndPos", &Self::yEndPos)
        .Saved("fishSprite", &Self::fishSprite)
        .Saved("diamondSprite", &Self::diamondSprite)
        .Saved("fishParticleEntity", &Self::fishParticleEntity)
        .Saved("dimanondParticleEntity", &Self::dimanondParticleEntity)
        .Saved("fishComesOutSound", &Self::fishComesOutSound)
        .Saved("fishInflatesSound", &Self::fishInflatesSound)
        .Saved("fishTransformsToDiamondSound", &Self::fishTransformsToDiamondSound)
        .Saved("diamondBrakesSound", &Self::diamondBrakesSound);
}

static void ShowOn(std::string_view layer, const Socket& fish) {
    if (auto* group = fish.GetComponent<SortingGroup>()) group->SetSortingLayerName(layer);
}

void VelmoraFirstBarrelWithFish::OnFirstFrame() {
    smoothMovement = &Need<VelmoraFirstSmoothTransformMovement>();
    fishDraggable = &fish->Need<Draggable>();
    fishSr = fish->GetGameObject().GetComponentInChildren<SpriteRenderer>(true);

    smoothMovement->OnMovementEnded += {this, &VelmoraFirstBarrelWithFish::SmoothMovement_OnMovementEnded};
    barrelClickable->onPointerTap += {this, &VelmoraFirstBarrelWithFish::BarrelClickable_OnPointerTap};
    fishClickable->onPointerTap += {this, &VelmoraFirstBarrelWithFish::FishClickable_OnPointerTap};
    fishDraggable->onPointerTap += {this, &VelmoraFirstBarrelWithFish::Diamond_OnPointerTap};
    fishSocket->onReceivedHandlerBase +=
        {this, &VelmoraFirstBarrelWithFish::FishSocket_OnReceivedHandlerBase};
    fishSocket->shouldRemoveSocketHandler += {this, &VelmoraFirstBarrelWithFish::MayLeave};
    if (auto* rooms = ManagerRunner::Find<RoomManager>())
        rooms->OnRoomBeforeSave += {this, &VelmoraFirstBarrelWithFish::RoomManager_OnBeforeSave};
    // Comes last, because it needs the references above, and because BeAtHome is reached through
    // the socket's handler when the fish starts out elsewhere.
    PutFishBackInBarrel();
}

void VelmoraFirstBarrelWithFish::RoomManager_OnBeforeSave(Room* room) {
    if (!room || room->GetName() != Home) return;
    // Stopped first, or a routine that is still waiting would go on after the reset and move or
    // change the fish again.
    StopRoutines(*this);
    PutFishBackInBarrel();
}

// Undoes whatever a swim, the swelling or a burst has left behind, from any stage. The flag is
// cleared even when the fish is gone.
void VelmoraFirstBarrelWithFish::BeAtHome() {
    isDiamond = false;
    if (!fish) return;
    // A tween still running would overwrite the position and scale set below.
    KillTweens(*fish);
    fish->SetLocalPosition({});
    SetLocalScale(*fish, SizeAtHome);
    fishSr->SetEnabled(true);
    fishSr->sprite = fishSprite;
    // The fish can be dragged only as a diamond; BecomeDiamond switches this collider on.
    if (fishDraggable->draggableCollider) fishDraggable->draggableCollider->SetEnabled(false);
    ShowOn(BarrelLayer, *fishSocket);
    if (auto* circle = As<CircleCollider2D>(fishClickable->clickableCollider)) circle->SetRadius(FishRadius);
    LetTap(fishClickable, false);
    LetTap(barrelClickable, true);
}

// At home the barrel can be tapped, during the swim the fish, and neither while it rises, sinks or
// swells.
void VelmoraFirstBarrelWithFish::LetTap(Clickable* target, bool canBeTapped) {
    if (target && target->clickableCollider) target->clickableCollider->SetEnabled(canBeTapped);
}

// One controller serves all four sounds: it is set up with the first clip, and the clip to be
// heard is handed to Play. A missing clip stays silent.
void VelmoraFirstBarrelWithFish::PlaySound(AudioClip* clip) {
    if (auto* sound = clip ? SoundManager::Own(ac, fishComesOutSound, *fish) : nullptr) sound->Play(clip);
}

// Out for a swim

void VelmoraFirstBarrelWithFish::BarrelClickable_OnPointerTap(const UpInputData&) {
    if (fish) run.Start(*this, ComeOut());
}

Routine VelmoraFirstBarrelWithFish::ComeOut() {
    PlaySound(fishComesOutSound);
    LetTap(barrelClickable, false);
    const Moving rise(Swim(yEndPos));
    co_await rise.End();
    // The fish may have gone during the wait.
    if (!fish) co_return;
    LetTap(fishClickable, true);
    // The layer changes only when the rise is over, so on its way up the fish is still sorted with
    // the barrel.
    ShowOn(ToyLayer, *fishSocket);
    smoothMovement->StartMovement();
}

Tween VelmoraFirstBarrelWithFish::Swim(float toY) {
    // Sideways offsets from the swim are dropped first, so the way is straight up or down and its
    // length is just the difference in height.
    fish->SetLocalPosition({0, fish->GetLocalPosition().y, 0});
    const float distance = std::abs(toY - fish->GetLocalPosition().y);
    // The time grows with the distance, which keeps the speed constant: 3 units at a multiplier of
    // 0.2 take 0.6 seconds, 1 unit takes 0.2.
    return TweenLocalPosition(*fish, {0, toY, 0}, distance * durationMultiplier).With(Ease::Linear);
}

void VelmoraFirstBarrelWithFish::SmoothMovement_OnMovementEnded() {
    if (fish) run.Start(*this, GoHome());
}

Routine VelmoraFirstBarrelWithFish::GoHome() {
    // Closed before the fish sinks, so that it can't be poked into a diamond on the way down.
    LetTap(fishClickable, false);
    ShowOn(BarrelLayer, *fishSocket);
    const Moving sinking(Swim(0));
    co_await sinking.End();
    BeAtHome();
}

// A diamond

void VelmoraFirstBarrelWithFish::FishClickable_OnPointerTap(const UpInputData&) {
    // A tap that is reported after the collider was switched off must not start a second change.
    if (!fish || !fishClickable->clickableCollider || !fishClickable->clickableCollider->IsEnabled()) return;
    run.Start(*this, BecomeDiamond());
}

Routine VelmoraFirstBarrelWithFish::BecomeDiamond() {
    LetTap(fishClickable, false);
    PlaySound(fishInflatesSound);
    // The swim must not go on while the fish swells, since its end would start GoHome.
    smoothMovement->StopMovement();
    if (auto* circle = As<CircleCollider2D>(fishClickable->clickableCollider))
        circle->SetRadius(InflatedRadius);
    {
        // Grows evenly from 0.2 to 0.5 within a second. The block ends the hold on this tween
        // before the fish turns into a diamond.
        const Moving inflation(TweenLocalScale(*fish, Vector3{1, 1, 1} * SizeInflated, InflationDuration));
        co_await inflation.End();
    }
    if (!fish || !fishSocket) co_return;
    PlaySound(fishTransformsToDiamondSound);
    ShowOn(BarrelLayer, *fishSocket);
    if (fishParticleEntity) fishParticleEntity->Play();
    fishSr->flipX = false;
    fishSr->sprite = diamondSprite;
    fishDraggable->draggableCollider->SetEnabled(true);
    isDiamond = true;  // so it may leave
    fishSocket->TryToRemove(&fish->GetGameObject(), true, false);
}

void VelmoraFirstBarrelWithFish::Diamond_OnPointerTap(const UpInputData&) {
    // isDiamond stays true until BeAtHome, so it is the check for a running routine that keeps a
    // second tap from bursting the diamond twice.
    if (isDiamond && !run.IsRunning()) run.Start(*this, Burst());
}

Routine VelmoraFirstBarrelWithFish::Burst() {
    PlaySound(diamondBrakesSound);
    if (dimanondParticleEntity) dimanondParticleEntity->Play();
    fishSr->SetEnabled(false);
    fishDraggable->draggableCollider->SetEnabled(false);
    // Done before the wait, so that the socket or hand that held the diamond is free while the
    // hidden fish waits to return.
    TakeFishOut();
    co_await Seconds(BurstDuration);
    PutFishBackInBarrel();
}

// Of any hand or socket.
void VelmoraFirstBarrelWithFish::TakeFishOut() {
    fishDraggable->SetEnabled(false);  // a finger that holds it lets go
    fishDraggable->SetEnabled(true);
    TakeOutOfSocket(*fish);
    // If a socket still holds the fish after the attempt, its parent is left alone.
    if (!GetSocketOf(*fish)) fish->SetParent(nullptr);
}

void VelmoraFirstBarrelWithFish::PutFishBackInBarrel() {
    auto* handler = fish && fishSocket ? fish->GetComponent<SocketHandlerBase>() : nullptr;
    if (!handler) return;
    smoothMovement->StopMovement();
    // Already in its own socket the fish won't be received again, so BeAtHome is called directly.
    // Otherwise the receiving below leads there through FishSocket_OnReceivedHandlerBase.
    if (handler->GetCurrentSocket() == fishSocket) return BeAtHome();
    TakeFishOut();
    fishSocket->TryToReceive(*handler, nullptr, nullptr, {.disableTweens = true, .isMuted = true});
}
