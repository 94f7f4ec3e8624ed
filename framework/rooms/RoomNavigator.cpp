#include "framework/rooms/RoomNavigator.h"

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SeenAt.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Ease.h"
#include "engine/physics/Collider2D.h"
#include "engine/physics/Physics2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/time/Calls.h"
#include "engine/time/Time.h"
#include "framework/core/Clickable.h"
#include "framework/core/Draggable.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/FingerSearch.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/Socket.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomSaver.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "framework/rooms/Shareable.h"

constexpr float ClickDelayDuration = 0.25f, HoldInDoorDuration = 1, HoldAfterSlideDuration = 1.4f;
constexpr float TimeToGive = 2;     // something to whoever stands in the door
constexpr float TimeToGather = 60;  // a family before the door
constexpr float Rim = 0.5f;         // of the screen
constexpr float Wobble = 0.5f;      // of a finger that pulls nothing
constexpr float WidestBody = 2;
constexpr float TouchesDoor = 0.4f, BesideDoor = 1;  // of somebody's width, from the door to their middle
constexpr float ClickScaleMultiplier = 0.15f, ScaleDuration = 1;
constexpr float IdleStrength = 0.15f, IdleDuration = 2;
constexpr float HalfOpen = 0.5f;
constexpr float Threshold = 1;         // who is put down before the door is held no higher
constexpr float HalfOpening = 1;       // of any door, from its middle
constexpr float OpeningGrowth = 0.5f;  // of the sign, so that whoever brings somebody sees why to wait
constexpr float ShrinkDuration = 0.2f;
constexpr Vector3 ArrowPunch{0.2f, -0.1f, 0};

void RoomNavigator::Describe(Description<RoomNavigator>& type) {
    type.Extends<Component>()
        .Saved("goToRoom", &RoomNavigator::goToRoom)
        .Saved("overrideRoomStartLocation", &RoomNavigator::overrideRoomStartLocation)
        .Saved("startLocation", &RoomNavigator::startLocation)
        .Saved("idleCurve", &RoomNavigator::idleCurve)
        .Designers("LoadRoom", static_cast<void (RoomNavigator::*)()>(&RoomNavigator::LoadRoom))
        .Designers("LoadRoom", static_cast<void (RoomNavigator::*)(float)>(&RoomNavigator::LoadRoom))
        .Designers("CancelLoadRoom", &RoomNavigator::CancelLoadRoom);
}

void RoomNavigator::OnCreated() {
    GetTransform().SetLocalScale({1, 1, 1});
    if (GetTransform().GetChildren().empty()) return;
    circleTransform = GetTransform().GetChildren().front();
    circlePosition = circleTransform->GetLocalPosition();
    if (!circleTransform->GetChildren().empty()) arrowTransform = circleTransform->GetChildren().front();
}

void RoomNavigator::OnFirstFrame() {
    const std::string typeName = GetTypeName();
    auto fail = [&](const char* what) {
        Log::Error(typeName + " could not find " + what + " on " + GetName() + ". Find a framework dev!");
    };
    ManagerRunner* runner = ManagerRunner::FindManagerRunner();
    if (!runner) return fail("manager runner");
    if (!runner->FillManager(roomManager)) return fail("room manager");
    currentRoom = roomManager->GetCurrentRoom();
    roomManager->CameraMoved += {this, &RoomNavigator::OnCameraMoved};
    if (auto* input = runner->GetManager<InputManager>()) {
        input->pointerDown += {this, &RoomNavigator::FingerCameDown};
        input->pointerUp += {this, &RoomNavigator::FingerWentUp};
    }

    clickable = GetComponent<Clickable>();
    if (clickable) {
        clickable->SetEnabled(true);  // a save may have caught it after a press
        for (auto* part : GetGameObject().GetComponentsInChildren<Clickable>()) {  // such as a tent's cloth
            part->shouldIgnoreBackground = false;  // a finger there can pull the room, too
            part->onPointerDown += {this, &RoomNavigator::OnPointerDown};
            part->onPointerUp += {this, &RoomNavigator::OnPointerUp};
        }
    } else {
        Log::Warning(typeName + " no clickable on " + GetName() + "!");
    }
    zone = GetComponent<Zone>();
    if (zone) {
        zone->onDraggableEnter += {this, &RoomNavigator::OnDraggableEnter};
        zone->onDraggableStay += {this, &RoomNavigator::OnDraggableStay};
        zone->onDraggableExit += {this, &RoomNavigator::OnDraggableExit};
        zone->onDraggableDrop += {this, &RoomNavigator::OnDraggableDrop};
    } else {
        Log::Warning(typeName + " no zone on " + GetName() + "!");
    }
}

// Through the door

void RoomNavigator::LoadRoom() { LoadRoom(ClickDelayDuration); }

void RoomNavigator::LoadRoom(float customDelay) {
    CancelLoadRoom();
    CheckForErrors();
    CallLater(this, &RoomNavigator::GoToRoom, customDelay);
}

void RoomNavigator::CancelLoadRoom() { CancelCalls(this, &RoomNavigator::GoToRoom); }

bool RoomNavigator::CheckForErrors() const {
    if (!goToRoom) Log::Warning(GetTypeName() + " " + GetName() + " room to load is null.");
    return goToRoom;
}

void RoomNavigator::OnPointerDown(const DownInputData& press) {
    pressed = InputManager::InView(press.worldPosition);
    scaleTweener.Complete();  // not every press leads away
    if (circleTransform)
        scaleTweener = PunchLocalScale(*circleTransform, {ClickScaleMultiplier, ClickScaleMultiplier, 0},
                                       ScaleDuration, 4);
}

void RoomNavigator::OnPointerUp(const UpInputData& release) {
    if (release.discarded || !clickable->IsEnabled() ||
        (InputManager::InView(release.worldPosition) - pressed).Length() > Wobble || roomManager->AbsorbTap())
        return;
    clickable->SetEnabled(false);
    LoadRoom();
}

// While one hand pulls the room on, a door may slide below the other, which only waits.
static bool CameByItself(const Draggable& held) {
    return !held.PullsRoom() &&
           std::ranges::any_of(ManagerRunner::Find<InputManager>()->GetInputs(), [](IInput* other) {
               const auto* puller = dynamic_cast<const Draggable*>(other);
               return puller && puller->PullsRoom();
           });
}

// A door that the finger itself reached, near the edge of the screen, doesn't run away from it.
void RoomNavigator::OnDraggableEnter(const ZoneEventData&, const DraggableEventData& drag) {
    Held& held = heldInDoor.emplace_back(drag.draggable);
    if (CameByItself(*drag.draggable)) held.rest = InputManager::InView(drag.worldPointerPosition);
    drag.draggable->shouldMoveCamera += {this, &RoomNavigator::LetRoomSlide};
    AwaitCompany(HoldInDoorDuration);
}

// A can that waters the flowers beside the door reaches into it.
static bool IsBeside(const Collider2D* door, Vector2 finger) {
    return door && (finger.x < door->GetBounds().x || finger.x > door->GetBounds().Max().x);
}

// Who stands before the door is shown and given things, also such as they don't take. Who is fed or washed
// there takes their time, but what is held to them for longer goes through the door with them. What belongs
// to the same scenery, such as the sea, lies behind it. Whoever is held there, too, goes along.
static bool IsForSomebody(const RoomNavigator& door, const ZoneEventData& stay,
                          const DraggableEventData& drag) {
    const auto* item = drag.draggable->GetComponent<DraggableSocketHandler>();
    const Socket* goal = item ? item->GetGoal() : nullptr;
    const auto* use = goal ? item->HasTag(goal->tags) : nullptr;
    if (!(use && use->hoverOnly) && stay.GetStayTime() > TimeToGive) return false;
    if (IsHeldToSomebody(*drag.draggable, drag.worldPointerPosition)) return true;
    if (!goal || goal->GetGameObject().GetScene() == door.GetGameObject().GetScene()) return false;
    const auto* owner = GetOwnerOf(*goal);
    return !owner || !owner->IsInHand();
}

// The sign grows while somebody is held there, but nobody beside it is then on it.
bool RoomNavigator::IsOnSign(Vector2 finger) const {
    const auto* sign = circleTransform ? circleTransform->GetComponent<SpriteRenderer>() : nullptr;
    if (!sign) return false;
    const Rect look = sign->GetBounds();
    return (finger - look.Center()).Length() < look.width / 2 / circleTransform->GetLocalScale().x;
}

// Past the door, or at the rim of the screen, the finger pulls the room on.
bool RoomNavigator::IsInDoor(Vector2 finger) const {
    const Camera* camera = Camera::GetMain();
    const Collider2D* door = zone->GetCollider();
    const auto isInSight = [&](Vector2 part) { return !camera || camera->GetView().Contains(part); };
    return (!door || door->OverlapPoint(finger)) && isInSight(finger - Vector2{Rim, 0}) &&
           isInSight(finger + Vector2{Rim, 0});
}

// Whoever is put down low before the door, or before a tent's cloth beside its opening, only stands there.
bool RoomNavigator::IsWayIn(Vector2 finger) const {
    const Collider2D* door = zone->GetCollider();
    if (!door) return true;
    const Rect way = door->GetBounds();
    return finger.y > way.y + Threshold && std::abs(finger.x - way.Center().x) < HalfOpening;
}

bool RoomNavigator::IsMeantElsewhere(const ZoneEventData& stay, const DraggableEventData& drag) const {
    if (std::ranges::all_of(heldInDoor, [](const Held& held) { return held.rest.has_value(); })) return true;
    const bool isAlone = heldInDoor.size() == 1;
    return isAlone &&
           (IsForSomebody(*this, stay, drag) || IsBeside(zone->GetCollider(), drag.worldPointerPosition));
}

// LetRoomSlide is asked right after this.
void RoomNavigator::OnDraggableStay(const ZoneEventData& stay, const DraggableEventData& drag) {
    const Vector2 finger = drag.worldPointerPosition;
    isFingerInDoor = IsInDoor(finger);
    for (Held& held : heldInDoor)
        if (held.who == drag.draggable && held.rest &&
            (InputManager::InView(finger) - *held.rest).Length() > Wobble)
            held.rest.reset();
    const bool isMeantElsewhere = IsMeantElsewhere(stay, drag), isPassing = drag.draggable->IsInPassing();
    if (isMeantElsewhere || isPassing) AwaitCompany(patience);
    const float opening = std::max(1 + Time::Since(departure) / patience, 0.f);
    const bool isLedIn = !isPassing && IsPerson(*drag.draggable) && IsWayIn(finger);
    entering.erase(drag.draggable);
    if (!isMeantElsewhere && (IsOnSign(finger) || (isFingerInDoor && (isLedIn || opening > HalfOpen))))
        entering.insert(drag.draggable);
    if (!circleTransform) return;
    scaleTweener.Complete();
    const float size = 1 + OpeningGrowth * opening;
    circleTransform->SetLocalScale({size, size, 1});
}

void RoomNavigator::OnDraggableExit(const ZoneEventData&, const DraggableEventData& drag) {
    if (clickable) clickable->SetEnabled(true);
    std::erase_if(heldInDoor, [&](const Held& held) { return !held.who || held.who == drag.draggable; });
    drag.draggable->shouldMoveCamera -= {this, &RoomNavigator::LetRoomSlide};
    AwaitCompany(HoldInDoorDuration);
    if (circleTransform) scaleTweener = TweenLocalScale(*circleTransform, {1, 1, 1}, ShrinkDuration);
}

// Whoever is let go in the door is to go in, unless they were only put down before it. Things go in by the
// sign, or by a door whose sign has grown: else they could not fall down before it.
void RoomNavigator::OnDraggableDrop(const ZoneEventData&, const DraggableEventData& drag) {
    if (entering.erase(drag.draggable) == 0) return;
    AddToTransferList(drag.draggable);
    LoadRoom(0);  // once, with what other fingers let go there, too
}

// Who is carried along the room may want to go on from a door that slid below the hand. Time counts once the
// room stands still.
void RoomNavigator::OnCameraMoved(float x) {
    if (std::exchange(view, x) == x) return;
    if (!heldInDoor.empty()) AwaitCompany(HoldAfterSlideDuration);
}

// Other fingers may bring something, too, or take it back.
void RoomNavigator::AwaitCompany(float duration) {
    patience = duration;
    departure = Time::In(duration);
    CancelLoadRoom();
    if (!heldInDoor.empty()) CallLater(this, &RoomNavigator::GoToRoom, duration);
}

void RoomNavigator::GoToRoom() {
    if (ManagerRunner* runner = ManagerRunner::FindManagerRunner()) {
        StartRoutine(*runner, PrepareRoomChange());
    } else {
        Log::Error("Could not start coroutine IE_PrepareRoomChange because there is no ManagerRunner!");
    }
}

void RoomNavigator::TakeAlongWhatIsHeld() {
    auto* input = ManagerRunner::Find<InputManager>();
    if (!input) return;
    ObjectIdentifierManager& numbers = roomManager->GetSavedWorld().identifiers;
    const auto take = [&](Draggable& item, int finger) {
        AddToTransferList(&item);
        roomManager->carriers[numbers.GetUpdatedIdentifier(item.GetGameObject().GetInstanceID())] = finger;
    };
    for (IInput* held : input->GetInputs())
        if (auto* item = dynamic_cast<Draggable*>(held)) take(*item, *input->FindFinger(held));
    for (const auto& [finger, item] : std::exchange(roomManager->waiting, {}))
        if (item) take(*item, finger);
    input->DropAllInputs();
}

static bool IsPersonAt(const Rect& way, const Draggable& who, float reach = TouchesDoor) {
    if (!IsPerson(who) || GetSocketOf(who)) return false;
    const Rect place = who.draggableCollider->GetBounds();
    const float aside = std::abs(place.Center().x - way.Center().x);
    return aside < way.width / 2 + place.width * reach;
}

// A child who sets people down at the door and taps it soon wants all to go, also those beside it. Who was
// left there earlier stays, and who only came in there, be it right now by the child's hand: then more are to
// be fetched. What is carried through was chosen, and nobody goes along with it.
void RoomNavigator::TakeAlongWhoWasPutHere() {
    const Collider2D* door = zone ? zone->GetCollider() : nullptr;
    if (!savedInputs.empty() || !door || !door->IsEnabled()) return;  // or no door, but such as a boat's way
    const Rect way = door->GetBounds();
    const RoomSpawnPoint* fromThere = RoomSpawnPoint::FindFor(goToRoom);
    for (Collider2D* body : Physics2D::OverlapBox(way.Center(), way.Size() + Vector2{2 * WidestBody, 0}, 0)) {
        auto* standing = body->GetComponent<Draggable>();
        if (!standing || standing->draggableCollider != body || !standing->WasPutDownWithin(TimeToGather))
            continue;
        const bool isNew = fromThere && fromThere->HasBrought(*standing);
        if (IsPersonAt(way, *standing, isNew ? TouchesDoor : BesideDoor)) AddToTransferList(standing);
    }
}

// Whoever stands in the door is in the way of the finger. One that stays on them without a move waits for the
// door to open, and one that taps beside them, where the door is seen between arm and tail, means the door.
void RoomNavigator::FingerCameDown(Vector2 at, int, int) {
    CancelCalls(this, &RoomNavigator::GoWithWhoIsPressed);
    const Collider2D* door = zone ? zone->GetCollider() : nullptr;
    if (!door || !door->OverlapPoint(at)) return;
    CallLater(this, &RoomNavigator::GoWithWhoIsPressed, TapTimer::LongestTap);
    for (IInput* pressed : ManagerRunner::Find<InputManager>()->GetInputs()) {
        auto* thing = dynamic_cast<Draggable*>(pressed);
        if (!thing) continue;
        const Draggable* holder = GetHolderOf(*thing);
        const Draggable& who = holder ? *holder : GetWearerOf(*thing);
        if (IsPersonAt(door->GetBounds(), who) &&
            std::ranges::none_of(who.GetGameObject().GetComponentsInChildren<SpriteRenderer>(),
                                 [at](const auto* picture) { return IsSeenAt(*picture, at); }))
            tappedBeside = thing;
    }
}

void RoomNavigator::FingerWentUp(Vector2, int, int) {
    if (!tappedBeside || tappedBeside->IsInHand()) return;
    CancelCalls(this, &RoomNavigator::GoWithWhoIsPressed);
    if (!std::exchange(tappedBeside, nullptr)->WasDragged()) LoadRoom();
}

void RoomNavigator::GoWithWhoIsPressed() {
    for (const IInput* pressed : ManagerRunner::Find<InputManager>()->GetInputs())
        if (const auto* who = dynamic_cast<const Draggable*>(pressed);
            who && !who->WasDragged() && IsPersonAt(zone->GetCollider()->GetBounds(), *who))
            return GoToRoom();
}

// Toys lie before the house, too, where only the reset shows.
static bool IsForToys(const Room& room) {
    return room.menuPreset == MenuPreset::GamePlay || room.menuPreset == MenuPreset::ResetOnly;
}

Routine RoomNavigator::PrepareRoomChange() {
    const Ref<RoomNavigator> door = this;  // it may go while this waits
    if (!roomManager) co_return;
    TakeAlongWhatIsHeld();
    TakeAlongWhoWasPutHere();
    co_await EndOfFrame();
    if (!door || !roomManager) co_return;
    const bool carries = CheckForErrors() && !savedInputs.empty() && IsForToys(*goToRoom);
    const Event<Room*>::Handler carry(this, &RoomNavigator::CarryItems);
    if (carries) roomManager->OnRoomBeforeSave += carry;
    if (goToRoom && roomManager->GoToRoom(goToRoom, overrideRoomStartLocation ? startLocation : -1))
        co_return;
    roomManager->OnRoomBeforeSave -= carry;
    savedInputs.clear();
    roomManager->carriers.clear();
    if (clickable) clickable->SetEnabled(true);
}

// Just before the room is saved, without what leaves it.
void RoomNavigator::CarryItems(Room*) {
    roomManager->OnRoomBeforeSave -= {this, &RoomNavigator::CarryItems};
    if (zone) {
        zone->onDraggableEnter -= {this, &RoomNavigator::OnDraggableEnter};
        zone->onDraggableStay -= {this, &RoomNavigator::OnDraggableStay};
        zone->onDraggableExit -= {this, &RoomNavigator::OnDraggableExit};
        zone->onDraggableDrop -= {this, &RoomNavigator::OnDraggableDrop};
    }
    auto* saves = ManagerRunner::Find<SaveManager>();
    if (!saves || !saves->saveEnabled)
        return Log::Info("Nothing goes through the door " + GetName() + " while nothing is saved");
    for (const Ref<IInput>& input : std::exchange(savedInputs, {}))
        if (auto* item = dynamic_cast<Draggable*>(input.Get())) Send(*item, *currentRoom, *goToRoom);
}

void RoomNavigator::Send(Draggable& item, Room& from, const Room& to) {
    const Ref<Draggable> sent = &item;
    auto* handler = item.GetComponent<SocketHandlerBase>();
    if (handler && !handler->DiscardFromCurrentSocket()) return;  // its place stays here
    Objects::CarryOutDue();
    if (!sent) return;  // the twin of a boot ends when it is taken out
    // The child may call them before anybody sees that room.
    if (const auto* person = item.GetComponent<Shareable>()) from.GetRoomSaver().SaveCharacter(*person);
    item.GetGameObject().AddComponent<GoToSpawnPoint>().spawnFromRoom = &from;
    KillTweens(item.GetTransform());
    from.GetRoomSaver().MoveGameObjectToRoom(item.GetGameObject(), to.GetRoomIdentifier());
}

// The look

void RoomNavigator::OnEnabled() {
    if (!circleTransform) return;
    circleTransform->SetLocalScale({});
    scaleTweener.Complete();
    scaleTweener = TweenLocalScale(*circleTransform, {1, 1, 1}, ScaleDuration)
                       .With(Ease::OutElastic)
                       .Then(this, &RoomNavigator::BeginIdleLoop);
}

void RoomNavigator::OnDisabled() {
    for (Transform* part : {circleTransform.Get(), arrowTransform.Get()})
        if (part) KillTweens(*part);
    if (arrowTransform) arrowTransform->SetLocalScale({1, 1, 1});
}

void RoomNavigator::BeginIdleLoop() {
    circleTransform->SetLocalPosition(circlePosition);
    TweenLocalPositionX(*circleTransform, -IdleStrength, IdleDuration).With(idleCurve).Repeat();
    if (!arrowTransform) return;
    arrowTransform->SetLocalScale({1, 1, 1});
    PunchLocalScale(*arrowTransform, ArrowPunch, IdleDuration, 1).Repeat();
}
