#include "framework/core/Draggable.h"

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/math/AnimationCurve.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/sound/AudioClip.h"
#include "engine/time/Time.h"
#include "framework/core/ColliderMaterialEntity.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/Socket.h"
#include "framework/rooms/RoomManager.h"
#include "framework/sound/AudioController.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float DragThreshold = 0.02f;  // smaller movements add up first
constexpr float TapSlip = 0.2f;         // 2 mm on a phone: small fingers slip as they tap
constexpr float EdgeOfScreen = 0.5f;    // also with something small, no finger has to reach the very rim
constexpr float DeltaSmoothing = 0.4f;
constexpr int OrderInHand = 32000;
constexpr float LiftDuration = 0.1f;
constexpr float CameraSpeed = 0.4f;
constexpr float CameraPatience = 0.4f;  // what is put down near the edge lands there
constexpr float PatienceAtGoal = 1.2f;
constexpr float Tremor = 0.2f;  // of a finger that has arrived
constexpr float MinDropSoundVolume = 0.1f;

void Draggable::Describe(Description<Draggable>& type) {
    type.Extends<DraggableBase>()
        .CreationOrder(-5)  // what else is on the object finds its colliders known
        .Designers("BeginFall", static_cast<void (Draggable::*)()>(&Draggable::BeginFall))
        .Designers("EndFall", &Draggable::EndFall)
        .Designers("CalculateColliders", &Draggable::CalculateColliders)
        .Designers("DestroyMe", &Draggable::DestroyMe)
        .Designers("TryToRespawn", &Draggable::TryToRespawn)
        .Designers("CheckIfShouldRespawn", &Draggable::CheckIfShouldRespawn)
        .Designers("Enable", &Draggable::Enable);
}

void Draggable::OnCreated() {
    if (!draggableCollider) draggableCollider = GetComponentWhere<Collider2D>(*this, &Collider2D::IsTrigger);
    if (!supportCollider)
        supportCollider = GetComponentWhere<Collider2D>(*this, std::not_fn(&Collider2D::IsTrigger));
    if (!draggableRigidbody2D) draggableRigidbody2D = GetComponent<Rigidbody2D>();
    if (!sortingGroup) sortingGroup = GetComponent<SortingGroup>();
    // What is made to be used up belongs nowhere, and a load does not change that.
    const bool isSpare = destroyForever && initialRotation != Quaternion{0, 0, 0, 0};
    if (!originalParent.HasIdentifier() && !isSpare) RecordHolder();
}

void Draggable::OnFirstFrame() {
    DraggableBase::OnFirstFrame();
    InputManager::WarnIfOutOfReach(*this);
    if (auto* input = ManagerRunner::Find<InputManager>())
        input->everythingLetGo += {this, &Draggable::CompleteReceivingTransforms};
    if (isRespawning || scaleTweener.IsRunning()) return;  // what comes back to life only now has its place
    RecordPlace();
    SetInitialPlacement();
}

void Draggable::OnEnabled() {
    if (bodyState == BodyState::Loose) BeginFall();
}

// What was in the air falls on as soon as it is back.
void Draggable::OnDisabled() {
    const bool wasHeld = bodyState == BodyState::Held;
    if (IsInHand()) Release({}, 0, false, true);
    EndFall();
    if (wasHeld && HangsInTheAir()) SetBody(BodyState::Loose);
}

// The press

void Draggable::PointerDown(Vector2 at, int pointerID, int pointerIndex) {
    if (!enabled || IsInHand()) return;  // in hand, it obeys the finger that pressed it
    muteNextDropsound = false;
    wasDragged = false;
    holdingPointer = pointerID;
    lastPointerPosition = at;
    pressInView = fingerInView = InputManager::InView(at);
    smoothedDelta = {};
    taps.Press(pointerID);
    LeaveGround();
    if (IsFalling() || HangsInTheAir()) SetBody(BodyState::Held);  // caught, or given to the finger
    pointerDown();
    onPointerDown({at, pointerIndex, this});
    // Whatever carries it away under a finger that rests, the finger keeps this grip.
    pointerDownOffset = Vector2(GetTransform().GetPosition()) - at;
    cameraMovementTriggerOffset = std::max(GetBodyBounds().width / 2, EdgeOfScreen);
}

// Whoever hears of a press may take the object out of it, or out of play.
bool Draggable::IsHeldBy(int pointerID) const { return enabled && holdingPointer == pointerID && IsInPlay(); }

// A press is not yet a drag: until the finger moves, no place hears of it, and the room may move below it.
void Draggable::PointerHold(Vector2 at, int pointerID, int pointerIndex) {
    if (!IsHeldBy(pointerID)) return;
    FollowFinger(at, pointerIndex);
    const Vector2 step = InputManager::InView(at) - fingerInView;
    fingerInView += step;
    smoothedDelta = Lerp(smoothedDelta, step, DeltaSmoothing);
    // What was in the air is the finger's already, wherever the room goes.
    const bool isTaken = wasDragged || bodyState == BodyState::Held;
    const Vector2 delta = isTaken ? at - lastPointerPosition : fingerInView - pressInView;
    const bool mayBeTap = !wasDragged && taps.IsTap(pointerID);
    const bool isDrag = delta.Length() > (mayBeTap ? TapSlip : DragThreshold);
    const bool isLift = isDrag && !wasDragged;
    if (isLift) Lift();
    if (wasDragged) SendZoneEvents(at, isDrag, isDrag ? delta : Vector2{});
    if (isDrag && IsHeldBy(pointerID)) {
        const DragInputData drag{at, delta, pointerIndex, this};
        if (isLift) onPointerMoved(drag);
        onPointerDrag(drag);
        lastPointerPosition = at;
    }
    if (!IsHeldBy(pointerID)) return;
    UpdateOrderInHand(pointerIndex);
    onPointerHold({at, pointerIndex, this});
    if (wasDragged) CheckCameraMovement();
}

void Draggable::Lift() {
    wasDragged = true;
    AwaitCameraMovement();
    // It comes upright now, and as large as it is. The finger keeps the spot that it took.
    const Vector2 finger = Vector2(GetTransform().GetPosition()) - pointerDownOffset;
    pointerDownOffset = -Vector2(GetTransform().InverseTransformPoint(finger));
    RecordHandOffsets();
    SetBody(BodyState::Held);
    GetTransform().SetParent(nullptr);
    if (sortingGroup && shouldUpdateSortingOrderInHand.AllTrue())
        sortingGroup->SetSortingLayerName("S_DRAGGABLE");
    TransformRotate(0, LiftDuration);
    TransformScale({1, 1}, LiftDuration);
}

// Whoever sat, and was taken by the tail that curls up beside them, stretches out.
void Draggable::HoldByBody() {
    const Vector2 held = GetTransform().TransformPoint(-pointerDownOffset);
    if (draggableCollider && !draggableCollider->OverlapPoint(held))
        pointerDownOffset.x = -draggableCollider->GetOffset().x;
}

void Draggable::RecordHandOffsets() {
    const float grip = GetTransform().GetPosition().y - pointerDownOffset.y;  // the finger has moved on
    pointerHoldOffset = {};
    if (yOffsetInHand != 0) pointerHoldOffset.y = std::clamp(std::abs(grip - GetBodyBounds().y), 0.f, 100.f);
    // Settings are meant for a screen that is two inches high.
    pointerHoldOffset += Vector2{xOffsetInHand, yOffsetInHand} * (2 / Drawing::GetScreenHeightInInches());
}

// What it holds doesn't count, nor what its own places reach, such as the air above a glass, nor another look
// of it, such as the open umbrella.
Rect Draggable::GetBodyBounds() const {
    const int ownLayer = Layers::Find("L_OBJECT_WITH_SELF");
    const auto isPutAway = [this](const GameObject* part) {  // like a remote control
        while (part != &GetGameObject() && part->IsActive()) part = part->GetParent();
        return part != &GetGameObject();
    };
    return GetPhysicsBounds(GetGameObject(), [&](const Collider2D& collider) {
        const GameObject& part = collider.GetGameObject();
        const bool isReach = &part != &GetGameObject() && part.GetComponent<Socket>();
        return collider.IsEnabled() && part.layer != ownLayer && !isReach && !isPutAway(&part) &&
               part.GetComponentInParent<Draggable>(true) == this;
    });
}

void Draggable::FollowFinger(Vector2 at, int pointerIndex) {
    if (!wasDragged || !shouldFollowPointer.AllTrue(at, pointerIndex)) {
        offsetAnimationProgress = 0;
        return;
    }
    Vector2 goal = at + pointerDownOffset;
    if (xOffsetInHand != 0 || yOffsetInHand != 0) {
        goal += pointerHoldOffset * offsetAnimationProgress;
        offsetAnimationProgress = std::min(offsetAnimationProgress + Time::Delta() * 10, 1.f);
    }
    GetTransform().SetPosition(goal);
}

void Draggable::UpdateOrderInHand(int pointerIndex) {
    if (!wasDragged || !sortingGroup || !shouldUpdateSortingOrderInHand.AllTrue()) return;
    sortingGroup->sortingOrder = OrderInHand + pointerIndex;
    if (bonusOrderWhenHeld && bonusOrderWhenHeld->IsAlive())
        sortingGroup->sortingOrder += (*bonusOrderWhenHeld)();
}

float Draggable::GetSideOfView() const {
    const Camera* camera = Camera::GetMain();
    if (!camera) return 0;
    const Rect view = camera->GetView();
    const float x = GetTransform().GetPosition().x, reach = cameraMovementTriggerOffset;
    const float finger = x - pointerDownOffset.x;  // it may hold an arm, or the tail
    if (std::max(x + reach, finger + EdgeOfScreen) >= view.Max().x) return 1;
    return std::min(x - reach, finger - EdgeOfScreen) <= view.x ? -1 : 0;
}

// Carried to the edge of the screen, it takes the camera along.
void Draggable::CheckCameraMovement() {
    Camera* camera = Camera::GetMain();
    Room* room = GetCurrentRoom();
    if (!camera || !room || room->disableSlide) return;
    // A way on, such as a door, keeps the room still below the hand, but doesn't stop one that slides.
    const bool mayStart = Time::HasCome(cameraStartTime);
    if (!mayStart && !shouldMoveCamera.AllTrue()) return AwaitCameraMovement();
    const Rect view = camera->GetView();
    const Vector2 eye = camera->GetTransform().GetPosition();
    constexpr float Step = CameraSpeed * CameraSpeed;
    const float side = GetSideOfView();
    const bool isAtSide = side != 0;
    if (isAtSide && mayStart) return roomManager->MoveCamera(eye.x + side * Step, true, false);
    if (!isAtSide || (fingerInView - fingerAtRest).Length() > Tremor) AwaitCameraMovement();
    if (isAtSide || !room->enableVerticalSlide) return;
    if (GetHighestPoint() + cameraMovementTriggerOffset >= view.Max().y / 2) {
        roomManager->MoveCamera(eye.x, eye.y + Step, true, false);
    } else if (GetLowestPoint() <= view.y) {
        roomManager->MoveCamera(eye.x, eye.y - Step, true, false);
    }
}

// What is half in sight would slide away from a slow hand.
void Draggable::AwaitCameraMovement() {
    const auto* handler = GetComponent<DraggableSocketHandler>();
    cameraStartTime = Time::In(handler && handler->GetGoal() ? PatienceAtGoal : CameraPatience);
    fingerAtRest = fingerInView;
}

// The release

void Draggable::PointerUp(Vector2 at, int pointerID, int pointerIndex, bool discarded) {
    if (!enabled || !IsInHand() || (holdingPointer != pointerID && !discarded)) return;
    const bool isTap = Tap(at, pointerIndex);
    if (!IsInHand()) return;  // whoever heard of the tap took it away
    const bool staysThere = !wasDragged && bodyState != BodyState::Held;
    Release(at, pointerIndex, isTap, discarded);
    if (!IsActiveAndEnabled() || !IsInPlay()) return;
    if (!shouldTryToDoPlacement.AllTrue(at, pointerIndex, discarded)) return;
    if (!staysThere && !ignoreGravity && draggableRigidbody2D && supportCollider)
        PlaceOrDrop(discarded ? lastPointerPosition : at);
}

bool Draggable::Tap(Vector2 at, int pointerIndex) {
    const int finger = *holdingPointer;
    if (wasDragged || !taps.IsTap(finger)) return false;
    if (taps.IsCoolingDown(finger)) return true;
    pointerTap();
    taps.CoolDown(inputCoolDown, finger);
    onPointerTap({at, pointerIndex, true, false, this});
    return true;
}

// However a press ends, the object is in order before others hear of it, and whatever they do then.
void Draggable::Release(Vector2 at, int pointerIndex, bool isTap, bool discarded) {
    holdingPointer.reset();
    const bool wasHeld = bodyState == BodyState::Held;
    if (wasHeld) {
        Rest();
        if (wasDragged) TransformScale({1, 1}, LiftDuration);
    }
    if (wasDragged) {
        putDown = Time::In(0);
        if (sortingGroup) sortingGroup->SetSortingLayerName("S_INTERACTIVE");
        offsetAnimationProgress = 0;
        Guarded(this, [&] { LeaveZones({this, at, {}}, !discarded); });
    }
    if (wasHeld && !HasPlace()) StayInRoom();  // places judged by where the child held it
    pointerUp();
    onPointerUp({at, pointerIndex, isTap, discarded, this});
}

void Draggable::PlayDropSound(Transform* droppedOn, float volume, AudioClip* clip, bool force) {
    if (!force && muteNextDropsound) {
        muteNextDropsound = false;
        return;
    }
    if (volume < 0) {
        float fallen = std::clamp((startFallPosition - GetTransform().GetPosition().y) / 2, 0.f, 1.f);
        volume = fallen * fallen + MinDropSoundVolume;
    }
    if (auto* material = droppedOn ? droppedOn->GetComponent<ColliderMaterialEntity>() : nullptr)
        material->TriggerDropped(GetTransform(), this, volume);

    using Sound = SoundManager::DefaultDropSounds;
    SoundManager* sounds = SoundManager::GetSoundManager();
    if (!sounds || (!clip && dropSound == Sound::None)) return;
    const SoundSettings how{.volume = volume, .is3D = true, .target = &GetTransform()};
    AudioController* player = clip                         ? sounds->Play(clip, how)
                              : dropSound == Sound::Custom ? sounds->Play(customDropSound, how)
                                                           : sounds->Play(dropSound, how);
    if (!player) return;
    if (!clip) player->SetPitch(dropSoundPitch);
    player->DestroyWhenFinished = true;
}

void Draggable::CalculateColliders(bool fitDraggable, bool fitSupport) {
    const Rect look = CalculateBoundsFromRenderers(GetGameObject());
    auto* box = As<BoxCollider2D>(draggableCollider);
    auto* circle = As<CircleCollider2D>(draggableCollider);
    if (fitDraggable && draggableCollider) {
        if (box) box->SetSize(look.Size());
        if (circle) circle->SetRadius((look.width + look.height) / 4);
        draggableCollider->SetOffset(look.Center() - Vector2(GetTransform().GetPosition()));
    }
    if (!fitSupport || !supportCollider) return;
    auto* support = As<BoxCollider2D>(supportCollider);
    if (!support)
        return Log::Error("Only a box collider is supported as the support collider of a draggable", this);
    constexpr Vector2 Size{0.05f, 0.1f};
    float radius = box ? box->GetSize().y / 2 : circle ? circle->GetRadius() : -1;
    Vector2 center = draggableCollider ? draggableCollider->GetOffset() : Vector2{};
    support->SetSize(Size);
    support->SetOffset({center.x, center.y - radius + Size.y / 2});
}

// Into place

static Tween Replace(Tween& running, const Tween& next) {
    running.Kill();
    return running = next.With(AnimationCurve::EaseInOut(0, 0, 1, 1));
}

Tween Draggable::TransformOffset(Vector2 offset, float duration) {
    return Replace(offsetTweener, TweenLocalPosition(GetTransform(), offset, duration));
}

Tween Draggable::TransformRotate(float angle, float duration) {
    return Replace(rotateTweener, TweenLocalAngle(GetTransform(), angle, duration));
}

Tween Draggable::TransformScale(Vector2 scale, float duration) {
    return Replace(scaleTweener, TweenLocalScale(GetTransform(), {scale, 1}, duration));
}

void Draggable::CancelReceivingTransforms() {
    for (Tween* tween : {&offsetTweener, &rotateTweener, &scaleTweener}) tween->Kill();
}

void Draggable::CompleteReceivingTransforms() {
    // An arrival is told at the end of the offset, and may turn the object back.
    for (Tween* tween : {&rotateTweener, &scaleTweener, &offsetTweener, &rotateTweener}) tween->Complete();
}
