#include "framework/characters/CharacterController.h"

#include <algorithm>
#include <array>

#include "engine/Log.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/Sprite.h"
#include "engine/physics/Collider2D.h"
#include "framework/characters/CharacterFace.h"
#include "framework/characters/CharacterHair.h"
#include "framework/characters/Limbs.h"
#include "framework/characters/Outfit.h"
#include "framework/core/ContextMenu.h"
#include "framework/core/FingerSearch.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlacementCollider.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/Shareable.h"
#include "framework/utility/SortingGroupExtensions.h"

constexpr float FlightDuration = 0.5f;  // out of the menu
constexpr Vector3 StirStrength{0.06f, 0.06f, 0};
constexpr float StirDuration = 1;
constexpr float PillowReach = 1;      // around a sleeper's head
constexpr float TimeToSettle = 0.1f;  // on a seat
constexpr Vector2 ToEye{0.3f, 0};     // from between them
constexpr float StepDown = 0.4f;      // from a chair
constexpr float BlanketDepth = 0.3f;  // from there down to the blanket
constexpr float FootDepth = 1.4f;     // and to its lower edge

void CharacterController::Describe(Description<CharacterController>& type) {
    using Self = CharacterController;
    type.Extends<CharacterBase>()
        .Saved("underwearTorso", &Self::underwearTorso)
        .Saved("underwearPelvis", &Self::underwearPelvis)
        .Saved("underwearLegRight", &Self::underwearLegRight)
        .Saved("underwearLegLeft", &Self::underwearLegLeft)
        .Saved("underwearLegStanding", &Self::underwearLegStanding)
        .Saved("underwearLegSitting", &Self::underwearLegSitting)
        .Saved("underwearTorsoSprite", &Self::underwearTorsoSprite)
        .Saved("underwearPelvisSprite", &Self::underwearPelvisSprite)
        .Designers("SetHandsToDefault", &Self::SetHandsToDefault)
        .Designers("LimbsSetActive", &Self::LimbsSetActive)
        .Designers("SetActiveSafeHair", &Self::SetActiveSafeHair);
}

// Not only once they wake: the menu and other apps know also who was never out of the menu.
void CharacterController::OnAfterDeserialize() {
    auto* shareable = GetComponent<Shareable>();
    if (shareable && characterData) shareable->CharacterCategory = characterData->GetMenuCategory();
}

void CharacterController::OnCreated() {
    CharacterBase::OnCreated();
    if (!GetComponent<Shareable>())
        Log::Warning(GetTypeName() + " does not have Shareable component on it: " + GetName(), this);
    // Now already: a bed takes whoever is authored in it before that one's first frame.
    if (auto* handler = GetComponent<DraggableSocketHandler>())
        handler->overrideSnappingOffset = {this, &CharacterController::OverrideSnappingOffset};
    limbs = GetGameObject().GetComponentInChildren<Limbs>(true);
    if (torso) FindUnderwear();
}

void CharacterController::FindUnderwear() {
    if (characterData) {
        underwearLegStanding = characterData->underwearSprites.state1;
        underwearLegSitting = characterData->underwearSprites.state2;
    }
    underwearTorso = FindRenderer(torso, "torso underwear");
    underwearPelvis = FindRenderer(torso, "pelvis underwear");
    if (legRight) underwearLegRight = FindRenderer(legRight, "underwear");
    if (legLeft) underwearLegLeft = FindRenderer(legLeft, "underwear");
}

void CharacterController::ShowOwnUnderwear() {
    if (underwearTorsoSprite && underwearTorso) underwearTorso->sprite = underwearTorsoSprite;
    if (underwearPelvisSprite && underwearPelvis) underwearPelvis->sprite = underwearPelvisSprite;
}

// A sleeper's ring is switched off before its own first frame, and may have been saved on its way home.
static void HideAtOnce(ContextMenu& ring) {
    ring.SetEnabled(true);
    ring.Close(0, true, true);
    ring.SetEnabled(false);
}

void CharacterController::OnFirstFrame() {
    CharacterBase::OnFirstFrame();
    if (head && !head->IsEnabled())  // earlier versions saved some who were out of sight
        for (auto* picture : GetGameObject().GetComponentsInChildren<SpriteRenderer>())
            picture->SetEnabled(true);
    auto* menus = ManagerRunner::Find<MenuManager>();
    if (menus && menus->menuManagerData) menus->menuManagerData->SetupCharacterContextMenu(*this);
    socketHandler = GetComponent<DraggableSocketHandler>();
    if (!socketHandler) return Log::Error("SocketHandler not found on CharacterController!", this);
    contextMenu = GetGameObject().GetComponentInChildren<ContextMenu>(true);
    if (auto* face = GetGameObject().GetComponentInChildren<CharacterFace>(true))
        emotionsInContextMenu = static_cast<int>(face->emotions.size());
    Listen();
    // Who was saved, or authored, in a seat or a bed is at home there.
    Socket* place = socketHandler->GetCurrentSocket();
    if (place && place->IsBed()) {
        ChangeBodyState(CharacterState::Sleeping);
        if (contextMenu) HideAtOnce(*contextMenu);
    } else {
        ChangeBodyState(place && place->IsSeat() ? CharacterState::Sitting : CharacterState::Standing);
    }
    SetHandsToDefault();
    Socket_OutfitChange(nullptr, nullptr);
    ShowOwnUnderwear();
}

void CharacterController::Listen() {
    socketHandler->shouldBeReceivedBySocket += {this, &CharacterController::IsPutInto};
    socketHandler->onReceivingBySocket += {this, &CharacterController::EndMotionInto};
    socketHandler->onReceivedBySocket += {this, &CharacterController::ReceivedIntoSocket};
    socketHandler->onRemovedFromSocket += {this, &CharacterController::RemovedFromSocket};
    if (auto* input = ManagerRunner::Find<InputManager>())
        input->everythingLetGo += {this, &CharacterController::EndMotion};
    if (auto* draggable = GetComponent<Draggable>()) {
        draggable->onPointerTap += {this, &CharacterController::Tap};
        draggable->onPointerDown += {this, &CharacterController::PointerDown};
        draggable->onPointerMoved += {this, &CharacterController::PointerMoved};
    }
    for (Socket* hand : socketData.GetHands())
        hand->shouldReceiveSocketHandler += {this, &CharacterController::ShouldHandReceive};
    if (socketData.mouth) socketData.mouth->onStayingOverSocket += {this, &CharacterController::WakeToEat};
    if (socketData.outfit && socketData.outfit->zone)
        socketData.outfit->zone->onDraggableDrop += {this, &CharacterController::DroppedOnBody};
}

ContextMenu* CharacterController::GetContextMenu() const { return contextMenu; }

// Hands

static bool DraggableIsHeavy(SocketHandlerBase* item) {
    auto* handler = As<DraggableSocketHandler>(item);
    return handler && handler->HasTag(SocketTagValues::GetSocketTag("CHARACTER_HAND_HEAVY"), false);
}

bool CharacterController::ShouldHandReceive(SocketHandlerBase* item, const ZoneEventData*,
                                            const DraggableEventData*) {
    if (item->GetComponent<CharacterController>()) return false;
    return GetAge() != CharacterAge::Baby || !DraggableIsHeavy(item);
}

// Breakfast in bed: eyes stay open until the face changes again, as the food leaves.
void CharacterController::WakeToEat(Socket*, SocketHandlerBase*, const ZoneEventData&,
                                    const DraggableEventData&) {
    OpenSleepersEyes(true);
}

// Some things are taken only by their middle, so that comes to the hand.
static bool GiveInto(Socket& hand, DraggableSocketHandler& thing, const Collider2D& outline) {
    Collider2D* reach = hand.zone->zoneCollider;
    ZoneEventData touch;
    touch.Zone = hand.zone;
    touch.OverlapingColliders = {reach};
    Transform& transform = thing.GetTransform();
    const Vector3 before = transform.GetPosition();
    transform.SetPosition(before + Vector3(reach->GetBounds().Center() - outline.GetBounds().Center()));
    if (hand.TryToReceive(thing, &touch)) return true;
    transform.SetPosition(before);
    return false;
}

// Such as the hook above them, the glass from which the toothbrush came, or a mouth beside theirs.
static bool IsWantedElsewhere(DraggableSocketHandler& thing, const Draggable& owner,
                              const ZoneEventData& drop, const DraggableEventData& drag) {
    return std::ranges::any_of(drop.OverlapingColliders, [&](Collider2D* touched) {
        auto* place = touched ? touched->GetComponent<Socket>() : nullptr;
        if (!place || !place->CanReceive(thing, &drop, &drag)) return false;
        const bool isFed = place->IsFor("CHARACTER_MOUTH") && GetOwnerOf(*place) != &owner;
        return isFed || !thing.OnlyHoverAndDontReceive(*place);
    });
}

// What no other place wants at a head is for the hands below it, the nearer one first.
void CharacterController::DroppedOnBody(const ZoneEventData& drop, const DraggableEventData& drag) {
    Draggable* thing = drag.draggable;
    auto* handler = thing ? thing->GetComponent<DraggableSocketHandler>() : nullptr;
    if (!handler || handler->InSocket() || IsSleeping() || !socketData.hat) return;
    if (IsWantedElsewhere(*handler, Need<Draggable>(), drop, drag)) return;
    const Collider2D& around = *socketData.hat->zone->zoneCollider;
    if (!around.OverlapPoint(drag.worldPointerPosition) &&
        !around.OverlapPoint(thing->draggableCollider->GetBounds().Center()))
        return;
    std::vector<Socket*> hands = socketData.GetHands();
    std::ranges::sort(hands, {}, [&](const Socket* hand) {
        return std::abs(hand->GetTransform().GetPosition().x - drag.worldPointerPosition.x);
    });
    for (Socket* hand : hands)
        if (!IsCovered(Need<Draggable>(), hand->GetTransform().GetPosition(), thing) &&
            GiveInto(*hand, *handler, *thing->draggableCollider))
            return;
}

// What is heavy leaves the hand as it hangs.
void CharacterController::SocketReceived_HandRight(Socket*, SocketHandlerBase* item) {
    ChangeRightHandState(!DraggableIsHeavy(item));
}
void CharacterController::SocketReceived_HandLeft(Socket*, SocketHandlerBase* item) {
    ChangeLeftHandState(!DraggableIsHeavy(item));
}

void CharacterController::SetHandsToDefault() {
    const auto holdsUp = [](const Socket* hand) {
        const auto held = ListIn<SocketHandlerBase>(hand);
        return !held.empty() && !DraggableIsHeavy(held.front());
    };
    ChangeRightHandState(holdsUp(socketData.handRight));
    ChangeLeftHandState(holdsUp(socketData.handLeft));
}

void CharacterController::LimbsSetActive(bool active, bool setToDefault) {
    if (!limbs) return;
    if (setToDefault) limbs->SetToDefaults(false);
    limbs->SetEnabled(active);
}

// Seats and beds

// Whoever is put before a bed has their head before its blanket, and the finger at its foot. Whoever is taken
// out of it stays up unless their head is back at the pillow.
static bool IsPutToBed(Vector2 head, Vector2 finger, const Socket& bed, bool isGettingUp) {
    const Vector2 pillow = bed.GetTransform().GetPosition();
    return head.y > pillow.y - BlanketDepth || (head - pillow).Length() < PillowReach ||
           (!isGettingUp && finger.y > pillow.y - FootDepth);
}

// Whoever is lifted off a chair and held lower than they sat gets up. On water nobody stands.
bool CharacterController::IsGettingUpFrom(const Socket& seat) const {
    const Transform* chair = seat.GetTransform().GetParent();
    return placeAtPress && chair && chair == placeAtPress->GetTransform().GetParent() &&
           chair->GetComponent<PlacementCollider>() &&
           GetTransform().GetPosition().y < heightAtPress - StepDown;
}

// A body is so big that it touches what it only stands beside: the finger tells. Over a seat it may be
// higher, for whoever is held by the head.
bool CharacterController::IsPutInto(Socket* socket, const ZoneEventData* stay,
                                    const DraggableEventData* drag) {
    if (!stay || !drag || !stay->Zone || !stay->Zone->zoneCollider) return true;
    const Collider2D& place = *stay->Zone->zoneCollider;
    Vector2 finger = drag->worldPointerPosition;
    if (socket->IsSeat() && IsGettingUpFrom(*socket)) return false;
    if (socket->IsSeat()) finger.y = std::min(finger.y, place.GetBounds().Center().y);
    if (socket->IsBed() && head) {
        const Vector2 feet = GetTransform().GetPosition();
        const Vector2 face = feet + Vector2{0, head->GetTransform().GetLocalPosition().y};
        if (!IsPutToBed(face, finger, *socket, socket == placeAtPress)) return false;
    }
    return !(socket->IsSeat() || socket->IsBed()) || place.OverlapPoint(finger);
}

// What a sleeper held lies beside them, where the bed takes toys.
static void LayDown(Socket& hand, const Socket& bed) {
    const auto held = ListIn<SocketHandlerBase>(&hand);
    hand.TryToRemoveAll(true, false);
    const GameObject* furniture = bed.GetGameObject().GetParent();
    if (!furniture) return;
    for (Socket* place : furniture->GetComponentsInChildren<Socket>())
        for (SocketHandlerBase* thing : held)
            if (thing && !GetOwnerOf(*place)) place->TryToReceive(*thing);
}

static bool HidesFace(const Collider2D& outline, const CharacterBase::SocketData& face) {
    const Vector2 mouth = face.mouth->GetTransform().GetPosition(),
                  eyes = face.face->GetTransform().GetPosition();
    return std::ranges::any_of(std::array{mouth, eyes - ToEye, eyes + ToEye},
                               [&](Vector2 part) { return outline.OverlapPoint(part); });
}

// Whoever sits down behind a toy that hides their face takes it, once they are seated. What still falls, such
// as the rocket with which they flew, has a place of its own.
static Routine TakeInArms(CharacterController& sitter, Ref<Socket> seat) {
    co_await Seconds(TimeToSettle);
    const auto* handler = sitter.GetComponent<SocketHandlerBase>();
    const GameObject* furniture = seat ? seat->GetGameObject().GetParent() : nullptr;
    const SortingGroup* order = sitter.Need<Draggable>().sortingGroup;
    if (!furniture || handler->GetCurrentSocket() != seat || !order || !sitter.socketData.mouth ||
        !sitter.socketData.face)
        co_return;
    for (const PlacementCollider* surface : furniture->GetComponentsInChildren<PlacementCollider>())
        for (const Draggable* toy : surface->GetChildDraggables()) {
            const Collider2D* outline = toy->draggableCollider;
            auto* held = toy->GetComponent<DraggableSocketHandler>();
            if (!held || !outline || toy->IsFalling() || !HidesFace(*outline, sitter.socketData) ||
                !toy->sortingGroup || IsInFront(*order, *toy->sortingGroup))
                continue;
            sitter.LimbsSetActive(true, true);  // or it would hang askew once they come to rest
            for (Socket* hand : sitter.socketData.GetHands())
                if (hand->Count() == 0 && GiveInto(*hand, *held, *outline)) break;
        }
}

void CharacterController::ReceivedIntoSocket(Socket* socket) {
    if (socket->IsSeat()) {
        ChangeBodyState(CharacterState::Sitting);
        StartRoutine(*this, TakeInArms(*this, socket));
    } else if (socket->IsBed()) {
        for (Socket* hand : socketData.GetHands()) LayDown(*hand, *socket);
        ChangeBodyState(CharacterState::Sleeping);
    }
    if (contextMenu) contextMenu->Close(-1, true, IsSleeping());
}

void CharacterController::RemovedFromSocket(Socket* socket) {
    if (socket->IsBed() || socket->IsSeat()) ChangeBodyState(CharacterState::Standing);
}

// A sleeper's head lies on the pillow, whoever it belongs to.
Vector2 CharacterController::OverrideSnappingOffset(Socket* socket, Vector2 offset) {
    if (socket->IsBed() && head) offset.y -= head->GetTransform().GetLocalPosition().y;
    return offset;
}

void CharacterController::ChangeBodyState(CharacterState newState) {
    CharacterBase::ChangeBodyState(newState);
    if (contextMenu) {
        if (IsSleeping()) CloseRing();
        contextMenu->SetEnabled(!IsSleeping());
    }
    for (SpriteRenderer* leg : {underwearLegRight, underwearLegLeft})
        if (leg)
            leg->sprite = newState == CharacterState::Standing ? underwearLegStanding : underwearLegSitting;
    if (GameObject* body = torso ? torso->GetGameObject().GetParent() : nullptr)
        if (body->IsActive() == IsSleeping()) body->SetActive(!IsSleeping());
    if (auto* hair = GetGameObject().GetComponentInChildren<CharacterHair>(true))
        hair->LieOnPillow(IsSleeping());
    if (!IsSleeping()) Socket_OutfitChange(nullptr, nullptr);  // under the blanket nobody counts them
}

// Garments, those in the hands included

void CharacterController::Socket_OutfitChange(Socket*, SocketHandlerBase*) {
    bool baby = false, shirt = false, jacket = false, pants = false;
    for (auto* outfit : GetGameObject().GetComponentsInChildren<Outfit>()) {
        baby |= outfit->isBaby;
        shirt |= outfit->isShirt;
        jacket |= outfit->isJacket;
        pants |= outfit->isPants;
        outfit->UpdateOutfitClones();
    }
    auto show = [](SpriteRenderer* part, bool shown) {
        if (part && part->GetGameObject().IsActive() != shown) part->GetGameObject().SetActive(shown);
    };
    show(underwearTorso, !shirt);
    for (SpriteRenderer* part : {underwearPelvis, underwearLegRight, underwearLegLeft})
        show(part, !pants && HasLegs());
    if (!contextMenu) return;
    int button = emotionsInContextMenu;
    for (bool isWorn : {baby, shirt, jacket, pants && HasLegs()})
        contextMenu->ChangeButtonState(button++, isWorn, false);
    if (button <= static_cast<int>(contextMenu->modules.size()))
        contextMenu->modules[button - 1].active = HasLegs() && GetAge() != CharacterAge::Baby;
}

void CharacterController::ShowLegs(bool show) {
    for (SpriteRenderer* leg : {legLeft, legRight})
        if (leg) leg->GetGameObject().SetActive(show);
    if (!IsSleeping()) Socket_OutfitChange(nullptr, nullptr);
}

// Between the room and the menu of people

void CharacterController::PutAway(Scene& room) {
    TakeOutOfSocket(*this);
    if (auto* handler = GetComponent<DraggableSocketHandler>()) handler->SetEnabled(false);
    GetTransform().SetParent(nullptr);
    room.Take(GetGameObject());
    GetGameObject().SetActive(false);
}

void CharacterController::ComeOut(Scene& room, Vector2 at) {
    GetTransform().SetParent(nullptr);
    room.Take(GetGameObject());
    GetTransform().SetPosition(at);
    GetGameObject().SetActive(true);
    if (auto* handler = GetComponent<DraggableSocketHandler>()) handler->SetEnabled(true);
}

void CharacterController::FlyIn(Vector3 from) {
    if (GetTransform().GetChildren().empty()) return;
    Transform& body = *GetTransform().GetChildren().front();
    body.SetPosition({from.x, from.y, 0});
    flight = TweenLocalPosition(body, {}, FlightDuration);
}

// Touches

// A sleeper stirs, looks who it is, and sleeps on.
void CharacterController::Tap(const UpInputData&) {
    SetHandsToDefault();
    if (!IsSleeping() || !head || stir.IsRunning()) return;
    OpenSleepersEyes(true);
    stir = PunchLocalScale(head->GetTransform(), StirStrength, StirDuration, 2).Then(this, [this] {
        OpenSleepersEyes(false);
    });
}

void CharacterController::OpenSleepersEyes(bool open) {
    auto* face = IsSleeping() ? GetGameObject().GetComponentInChildren<CharacterFace>(true) : nullptr;
    if (face) open ? face->EyesOpen() : face->EyesClose();
}

void CharacterController::EndMotion() {
    flight.Complete();
    stir.Complete();
}

void CharacterController::PointerDown(const DownInputData&) {
    placeAtPress = socketHandler->GetCurrentSocket();
    heightAtPress = GetTransform().GetPosition().y;
    if (contextMenu) contextMenu->Close();
}

void CharacterController::PointerMoved(const DragInputData&) { CloseRing(); }

// Also while it still opens.
void CharacterController::CloseRing() {
    if (contextMenu && (contextMenu->isOpen || contextMenu->IsMoving())) contextMenu->Close(-1, true, false);
}
