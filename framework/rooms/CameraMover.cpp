/*
 * Switches the view of a room between a low and a high place, and takes along those who are
 * dropped on the way. A tap, a drop or a long hold ends in ToggleCamera, which flips isUp, swaps
 * the buttons and hands the move to ModuleCameraMovement; while a move runs, further toggles are
 * refused. The zone callbacks gather candidates in onWay while they are held, and a drop passes
 * them on to climbers. BringClimbers sets those down at the far end, and has to run before the
 * toggle because it reads isUp.
 */
#include "framework/rooms/CameraMover.h"

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Collider2D.h"
#include "engine/physics/Physics2D.h"
#include "engine/time/Calls.h"
#include "framework/core/Draggable.h"
#include "framework/core/FingerSearch.h"
#include "framework/core/Holding.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/Socket.h"
#include "framework/core/Zone.h"
#include "framework/rooms/RoomManager.h"

// How long the camera travels, after a hold or before a save as well; it doesn't limit the tap.
constexpr float TapDuration = 1;
constexpr float HoldDuration = 1.3f;
constexpr float NextLook = 0.05f;  // whether other fingers are lifted, too
constexpr float FadeDuration = 0.5f;
constexpr float BesideWay = 1.8f;   // stands who came down, so that the way up is seen
constexpr float BesideLast = 1.4f;  // stands the next one
constexpr float Surroundings = 2;   // what belongs to a way, such as a nest, reaches as far to each side

static Vector2 GetCameraPosition() {
    const Camera* camera = Camera::GetMain();
    return camera ? Vector2(camera->GetTransform().GetPosition()) : Vector2();
}

// A move

ModuleCameraMovement::ModuleCameraMovement(Component& owner, RoomManager* roomManager, bool ignoreRoomLimits)
    : owner(&owner),
      roomManager(roomManager),
      ignoreRoomLimits(ignoreRoomLimits) {}

void ModuleCameraMovement::MoveCameraX(float x, float duration) {
    MoveCameraXY(x, GetCameraPosition().y, duration);
}
void ModuleCameraMovement::MoveCameraY(float y, float duration) {
    MoveCameraXY(GetCameraPosition().x, y, duration);
}

void ModuleCameraMovement::MoveCameraXY(float x, float y, float duration) {
    if (!roomManager) return Log::Warning("ModuleCameraMovement no room manager found!", owner);
    // A request during a move is dropped, not queued, and fires neither event.
    if (IsMoving()) return;
    OnMoveStarted();
    if (duration > 0) {
        tween = roomManager->FreeTweenCamera(x, y, duration);
        // The callback keeps the address of this module, which must therefore stay in place while
        // the tween runs.
        tween.Then(owner.Get(), [this] { OnMoveEnded(); });
    } else {
        roomManager->MoveCamera(x, y, false, ignoreRoomLimits);
        OnMoveEnded();
    }
}

// Up and down

void CameraMover::Describe(Description<CameraMover>& type) {
    type.Extends<Component>()
        .Saved("ignoreRoomLimits", &CameraMover::ignoreRoomLimits)
        .Saved("disableSlideOnToggle", &CameraMover::disableSlideOnToggle)
        .Saved("gotoX", &CameraMover::gotoX)
        .Saved("originalX", &CameraMover::originalX)
        .Saved("goToY", &CameraMover::goToY)
        .Saved("originalY", &CameraMover::originalY)
        .Saved("upButton", &CameraMover::upButton)
        .Saved("downButton", &CameraMover::downButton)
        .Designers("ToggleCamera", &CameraMover::ToggleCamera);
}

void CameraMover::OnFirstFrame() {
    roomManager = ManagerRunner::Find<RoomManager>();
    if (roomManager) {
        roomManager->CameraMoved += {this, &CameraMover::CameraMoved};
        roomManager->OnRoomBeforeSave += {this, &CameraMover::BeforeSave};
        roomManager->OnRoomLoaded += {this, &CameraMover::RoomLoaded};
    }
    // Built after the search, as the module keeps its own copies of the manager and of
    // ignoreRoomLimits: a later change of the field doesn't reach it.
    movementModule = ModuleCameraMovement(*this, roomManager, ignoreRoomLimits);
    SetUp(up, upButton);
    SetUp(down, downButton);
}

void CameraMover::SetUp(Button& button, GameObject* object) {
    if (!object) return;
    button.clickable = object->GetComponentInChildren<Clickable>(true);
    button.renderer = object->GetComponentInChildren<SpriteRenderer>(true);
    if (button.clickable) {
        button.clickable->canBeBlocked += {this, &CameraMover::CanBeHidden};
        button.clickable->onPointerDown += {this, &CameraMover::PointerDown};
    }
    if (auto* zone = object->GetComponent<Zone>()) {
        zone->onDraggableEnter += {this, &CameraMover::DraggableEnter};
        zone->onDraggableStay += {this, &CameraMover::DraggableStay};
        zone->onDraggableExit += {this, &CameraMover::DraggableExit};
        zone->onDraggableDrop += {this, &CameraMover::DraggableDrop};
    }
    // isShown starts as true, so that this call gets past the early return in Show. Completing the
    // fade then hides the button at once.
    button.Show(false);
    button.fade.Complete();
}

void CameraMover::Button::Show(bool show) {
    if (show == isShown) return;
    isShown = show;
    if (Collider2D* collider = clickable ? clickable->GetCollider() : nullptr) collider->SetEnabled(show);
    if (renderer) fade = TweenAlpha(*renderer, show ? 1.f : 0.f, FadeDuration);
}

void CameraMover::PointerDown(const DownInputData&) { ToggleCamera(TapDuration); }

void CameraMover::DraggableEnter(const ZoneEventData&, const DraggableEventData& drag) {
    // What enters while the view moves is taken as carried in by the view. The mark holds until
    // the next enter.
    isLedThere = movementModule.IsMoving();
    drag.draggable->shouldMoveCamera += {this, &CameraMover::LetRoomSlide};
    AwaitHold();
}

// Who stands before a button is fed there. And whoever was just led up or down reaches into the way back.
void CameraMover::DraggableStay(const ZoneEventData& stay, const DraggableEventData& drag) {
    const Vector2 finger = drag.worldPointerPosition;
    const Collider2D* button = stay.Zone->GetCollider();
    isFingerThere = button && button->OverlapPoint(finger);
    const bool isForSomebody = IsHeldToSomebody(*drag.draggable, finger);
    // Starting the count afresh on such a stay keeps EndHold from coming due.
    if (isForSomebody || (isLedThere && !isFingerThere)) AwaitHold();
    // Taken out and put back each time, so that nobody is listed twice and only the last stay
    // counts.
    std::erase(onWay, drag.draggable);
    if (isFingerThere && !isForSomebody && IsWay(finger)) onWay.emplace_back(drag.draggable);
}

// What is put before somebody stays with them, and who was just led up or down stays there.
bool CameraMover::IsWay(Vector2 finger) const {
    if (isLedThere || !upButton || !downButton || movementModule.IsMoving()) return false;
    // Another draggable under the finger rules the way out, unless it is led itself; otherwise the
    // climber would block its own way.
    return std::ranges::none_of(Physics2D::OverlapPoint(finger), [this](const Collider2D* found) {
        return found->GetComponent<Draggable>() && !IsLed(found->GetTransform());
    });
}

// By any finger, or let go a moment ago by one of several. So is what they wear and hold.
bool CameraMover::IsLed(const Transform& thing) const {
    const auto* who = thing.GetComponent<Draggable>();
    if (who &&
        (who->IsInHand() || std::ranges::count(climbers, Ref(thing.GetComponent<SocketHandlerBase>()))))
        return true;
    return thing.GetParent() && IsLed(*thing.GetParent());
}

void CameraMover::DraggableExit(const ZoneEventData&, const DraggableEventData& drag) {
    drag.draggable->shouldMoveCamera -= {this, &CameraMover::LetRoomSlide};
    // Who is no longer in hand stays listed, so that an exit after letting go leaves the entry for
    // DraggableDrop.
    if (drag.draggable->IsInHand()) std::erase(onWay, drag.draggable);
    CancelCalls(this, &CameraMover::EndHold);
}

void CameraMover::DraggableDrop(const ZoneEventData&, const DraggableEventData& drag) {
    if (std::erase(onWay, drag.draggable) == 0) return;
    climbers.emplace_back(drag.draggable->GetComponent<SocketHandlerBase>());
    CallLater(this, &CameraMover::TakeAlong, 0);  // when the finger is done with them
}

// The first place there without an owner decides: if it refuses, the answer is false, with no
// second try on the ground. Without such a place the climber has to leave its socket before it is
// set down.
static bool Bring(SocketHandlerBase& climber, Vector2 there, float aside) {
    for (const Collider2D* found : Physics2D::OverlapPoint(there)) {
        auto* place = found->GetComponent<Socket>();
        if (place && !GetOwnerOf(*place)) return place->TryToReceive(climber);
    }
    if (!climber.DiscardFromCurrentSocket()) return false;
    climber.GetTransform().SetPosition(there + Vector2{aside, 0});
    climber.GetComponent<Draggable>()->Arrive();
    return true;
}

// To where the way back begins: into the place there, such as the nest, or else onto the ground.
bool CameraMover::BringClimbers() {
    // isUp still tells where the view is now. From below, the goal is thus the down button, which
    // is above.
    const Vector2 there = (isUp ? upButton : downButton)->GetTransform().GetPosition();
    bool isBrought = false;
    float aside = BesideWay;
    // Emptied before anyone moves, so that a second TakeAlong after two drops finds nobody and
    // doesn't toggle back. The offsets run 1.8, 3.2, 4.6; who can't be brought uses up none.
    for (const Ref<SocketHandlerBase>& climber : std::exchange(climbers, {})) {
        if (!climber || !Bring(*climber, there, aside)) continue;
        isBrought = true;
        aside += BesideLast;
    }
    return isBrought;
}

// All together, when several fingers lead them: these are never lifted at once.
void CameraMover::TakeAlong() {
    const auto isHeld = [](const Ref<Draggable>& who) { return who && who->IsInHand(); };
    if (std::ranges::any_of(onWay, isHeld)) return CallLater(this, &CameraMover::TakeAlong, NextLook);
    if (BringClimbers()) ToggleCamera(TapDuration);
}

void CameraMover::AwaitHold() {
    CancelCalls(this, &CameraMover::EndHold);
    CallLater(this, &CameraMover::EndHold, HoldDuration);
}

// Unlike TakeAlong, this toggles even when nobody was brought: the view follows what is still
// held.
void CameraMover::EndHold() {
    BringClimbers();
    ToggleCamera(TapDuration);
}

void CameraMover::ToggleCamera(float duration) {
    // Checked before the flip, so that isUp doesn't change for a move that would be refused.
    if (movementModule.IsMoving()) return;
    isUp = !isUp;
    isUp ? LockSlide() : UnlockSlide();
    up.Show(!isUp);
    down.Show(isUp);
    MoveCamera(isUp ? Vector2{gotoX, goToY} : Vector2{originalX, originalY}, duration);
}

void CameraMover::MoveCamera(Vector2 to, float duration) {
    // The upper goals choose the axes for both directions. With gotoX 0 and goToY 12 the view
    // rises to 12 and returns to originalY, and originalX isn't used.
    if (gotoX > 0 && goToY > 0) movementModule.MoveCameraXY(to.x, to.y, duration);
    if (gotoX > 0 && goToY == 0) movementModule.MoveCameraX(to.x, duration);
    if (gotoX == 0 && goToY > 0) movementModule.MoveCameraXY(GetPlaceAlong(), to.y, duration);
}

// Straight up and down, and aside only where the way back would be at the edge of the view.
float CameraMover::GetPlaceAlong() const {
    const float x = GetCameraPosition().x;
    const Room* room = roomManager ? roomManager->GetCurrentRoom() : nullptr;
    if (!isUp || !downButton || !room) return x;
    // In a view 20 wide, reach is 10 - 2 = 8. With the way at 30 and the camera at 18, x becomes
    // 22, which leaves 2 beyond the way. The room's limits are applied last.
    const float width = roomManager->GetCameraSize(), reach = width / 2 - Surroundings;
    const float way = downButton->GetTransform().GetPosition().x;
    const Vector2 sides = room->GetViewLimits();
    return KeepViewInside(std::clamp(x, way - reach, way + reach), width, sides.x, sides.y);
}

void CameraMover::LockSlide() {
    // The room itself is remembered, so that UnlockSlide restores the flag on this one even if
    // another is current by then.
    lockedRoom = disableSlideOnToggle && roomManager ? roomManager->GetCurrentRoom() : nullptr;
    if (!lockedRoom) return;
    originalDisableSlideValue = lockedRoom->disableSlide;
    lockedRoom->disableSlide = true;
}

void CameraMover::UnlockSlide() {
    if (lockedRoom) lockedRoom->disableSlide = originalDisableSlideValue;
    lockedRoom = nullptr;
}

// Where the way up begins

bool CameraMover::CheckCameraPosition(float x) const {
    const Room* room = roomManager ? roomManager->GetCurrentRoom() : nullptr;
    // trunc cuts towards zero: 12.1 and 12.9 both match a stop at 12, but 11.99 doesn't.
    return room && std::ranges::any_of(room->xCameraSlidePositions,
                                       [x](float stop) { return std::trunc(stop) == std::trunc(x); });
}

void CameraMover::CameraMoved(float x) {
    if (!isUp) up.Show(CheckCameraPosition(x));
}

// The camera takes its place right after this.
void CameraMover::RoomLoaded(Room*) { CallLater(this, &CameraMover::RoomPresented, 0); }
void CameraMover::RoomPresented() { CameraMoved(GetCameraPosition().x); }

// The room is found from below.

void CameraMover::BeforeSave(Room*) {
    // A running move has to end first, or ToggleCamera would refuse and the view would still be up
    // in the save. The second Complete ends the move down and the fades; the toggle has also given
    // the room its own disableSlide back.
    Complete();
    if (!isUp) return;
    ToggleCamera(TapDuration);
    Complete();
}

void CameraMover::Complete() {
    movementModule.Complete();
    up.fade.Complete();
    down.fade.Complete();
}

void CameraMover::OnDestroyed() {
    movementModule.Complete();
    UnlockSlide();
}
