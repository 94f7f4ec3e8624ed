/*
 * Plays out what happens between a crocodile and whoever is put on a plank. Approach starts the
 * crawl and two timers: one repeats a random reaction, the other makes the occupant jump into
 * flySocket, where physics carries it until ResetCharacter lands it after two seconds. Characters
 * then go to the menu, and other things are set down. jumpingList holds each jumper's routine and
 * old gravity; leaving flySocket stops the routine, restores the gravity and drops the entry.
 */
#include "content/second-world/VelmoraSecondCrocodilePirateShip.h"

#include "content/Sockets.h"
#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/time/Calls.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/ManagerRunner.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/RoomManager.h"
#include "serializer/WithoutSavedForm.h"

constexpr float ResetDelay = 2;   // from the jump to the splash
constexpr float Patience = 0.5f;  // of who waits for a child that plays elsewhere
constexpr Vector2 JumpImpulse{0, 6};

void VelmoraSecondCrocodilePirateShip::Describe(Description<VelmoraSecondCrocodilePirateShip>& type) {
    using Self = VelmoraSecondCrocodilePirateShip;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("plankSocket", &Self::plankSocket)
        .SceneOnly("flySocket", &Self::flySocket)
        .SceneOnly("crawlingAnimation", &Self::crawlingAnimation)
        .SceneOnly("noAnimation", &Self::noAnimation)
        .SceneOnly("chewingAnimation", &Self::chewingAnimation)
        .SceneOnly("splashEffect", &Self::splashEffect)
        .SceneOnly("splashSound", &Self::splashSound)
        .SceneOnly("delay", &Self::delay)
        .SceneOnly("jumpDelay", &Self::jumpDelay);
}

void VelmoraSecondCrocodilePirateShip::Begin() {
    using Self = VelmoraSecondCrocodilePirateShip;
    menu = ManagerRunner::Find<MenuManager>();
    plankSocket->onReceivedHandlerBase += {this, &Self::PlankSocket_onReceivedHandlerBase};
    plankSocket->onRemovedHandlerBase += {this, &Self::PlankSocket_onRemovedHandlerBase};
    flySocket->onRemovedHandlerBase += {this, &Self::FlySocket_onRemovedHandlerBase};
}

void VelmoraSecondCrocodilePirateShip::Rest() {
    // Goes over a copy, because Land can take the jumper out of flySocket, whose handler erases
    // from jumpingList during the loop.
    for (const CharacterWithJump& jump : std::vector(jumpingList))
        if (jump.character) Land(*jump.character);
    // Drops what is left, such as entries whose character no longer exists.
    jumpingList.clear();
    HideReactions();
    crawlingAnimation->GetGameObject().SetActive(true);
    crawlingAnimation->Pause();
    crawlingAnimation->ResetAnimation(true);
}

void VelmoraSecondCrocodilePirateShip::GoOn() {
    if (plankSocket->Count() > 0) Approach();
    StartRoutine(*this, ShowInMenu());  // of who fell while the child was going away
}

// On the plank

void VelmoraSecondCrocodilePirateShip::Approach() {
    crawlingAnimation->GetGameObject().SetActive(true);
    crawlingAnimation->Pause();
    crawlingAnimation->Execute();
    // Without this, timers from an earlier approach would run beside the new ones.
    CancelCalls(this);
    CallLater(this, &VelmoraSecondCrocodilePirateShip::EatTheCharacter, delay);
    CallLater(this, &VelmoraSecondCrocodilePirateShip::CharacterJump, jumpDelay);
}

void VelmoraSecondCrocodilePirateShip::EatTheCharacter() {
    // Chews a little less than half the time, as 50 itself still means no.
    const bool isHungry = Random::Range(0, 100) > 50;
    crawlingAnimation->GetGameObject().SetActive(false);
    ActionGameObjectAnimator& reaction = isHungry ? *chewingAnimation : *noAnimation;
    reaction.GetGameObject().SetActive(true);
    reaction.Execute();
    // It calls itself again after each delay, until an emptied plank cancels the calls.
    CallLater(this, &VelmoraSecondCrocodilePirateShip::EatTheCharacter, delay);
}

void VelmoraSecondCrocodilePirateShip::PlankSocket_onRemovedHandlerBase(Socket*, SocketHandlerBase*) {
    CancelCalls(this);
    // A reaction may have switched the crawl off, so it is switched on again before it reverts.
    crawlingAnimation->GetGameObject().SetActive(true);
    crawlingAnimation->Pause();
    crawlingAnimation->Revert();
    HideReactions();
}

void VelmoraSecondCrocodilePirateShip::HideReactions() const {
    chewingAnimation->GetGameObject().SetActive(false);
    noAnimation->GetGameObject().SetActive(false);
}

// In the air

// Nobody is gone behind the child's back, and no panel opens under a busy finger.
bool VelmoraSecondCrocodilePirateShip::IsWatched() const {
    const Camera* camera = Camera::GetMain();
    const auto* rooms = ManagerRunner::Find<RoomManager>();
    // A missing room manager counts as not switching, and a missing camera as seeing the plank.
    return Input::GetTouches().empty() && !(rooms && rooms->IsSwitching()) &&
           (!camera || camera->GetView().Contains(plankSocket->GetTransform().GetPosition()));
}

void VelmoraSecondCrocodilePirateShip::CharacterJump() {
    // Asks again every half second, and until then the occupant stays on the plank.
    if (!IsWatched()) return CallLater(this, &VelmoraSecondCrocodilePirateShip::CharacterJump, Patience);
    SocketHandlerBase* jumper = HandOver(ContentOf(plankSocket), flySocket);
    auto* draggable = jumper ? jumper->GetComponent<Draggable>() : nullptr;
    if (!draggable) return;
    draggable->supportCollider->SetEnabled(false);
    Rigidbody2D& body = *draggable->draggableRigidbody2D;
    // Read before it is overwritten; the entry keeps it for when the jump is over.
    const float gravity = body.GetGravityScale();
    body.SetGravityScale(1);  // who has a fish tail would float away
    // Forces move dynamic bodies alone, so this comes before the impulse, which gives a body of
    // mass 1 an upward speed of 6.
    body.SetBodyType(BodyType::Dynamic);
    body.AddForce(JumpImpulse, ForceMode::Impulse);
    // The entry keeps the routine's handle, so that a catch in the air can stop the landing.
    jumpingList.push_back({draggable, gravity, StartRoutine(*this, ResetCharacter(draggable))});
}

Routine VelmoraSecondCrocodilePirateShip::ResetCharacter(Ref<Draggable> draggable) {
    co_await Seconds(ResetDelay);
    // The object may have been destroyed during the wait.
    if (!draggable) co_return;
    if (splashEffect) splashEffect->Play();
    if (splashSound) splashSound->Play();
    // For a thing, this removes it from flySocket, and the handler there stops this very routine.
    // The wait for the menu is therefore a routine of its own, which that stop does not reach.
    Land(*draggable);
    StartRoutine(*this, ShowInMenu());
}

Routine VelmoraSecondCrocodilePirateShip::ShowInMenu() {
    co_await Until([this] { return IsWatched(); });
    if (menu) menu->menuCharacter->ShowLastPutAway();
}

// People go to the menu. All else comes down beside the plank.
void VelmoraSecondCrocodilePirateShip::Land(Draggable& draggable) const {
    draggable.Rest();
    auto* character = draggable.GetComponent<CharacterController>();
    if (character && menu) return menu->menuCharacter->PutAway(*character);
    // A local position counts from the parent, so it is set before the removal can change that.
    draggable.GetTransform().SetLocalPosition({});
    flySocket->TryToRemove(&draggable, true, true);
}

// Also when a finger catches them.
void VelmoraSecondCrocodilePirateShip::FlySocket_onRemovedHandlerBase(Socket*, SocketHandlerBase* handler) {
    const Ref draggable = handler ? handler->GetComponent<Draggable>() : nullptr;
    const auto jump = std::ranges::find(jumpingList, draggable, &CharacterWithJump::character);
    // An empty draggable could match an entry whose character is gone, so it is tested besides the
    // search.
    if (!draggable || jump == jumpingList.end()) return Log::Info("#################### temp is null");
    // Otherwise the landing would still come, two seconds after the jump, to someone already
    // caught.
    jump->jumpCoroutine.Stop();
    draggable->supportCollider->SetEnabled(true);
    draggable->draggableRigidbody2D->SetGravityScale(jump->gravity);
    // Comes last, since jump points into the list and is used above.
    jumpingList.erase(jump);
}
