#include <functional>

#include "framework/core/Draggable.h"

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/physics/EdgeCollider2D.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/sound/AudioClip.h"
#include "engine/time/Calls.h"
#include "engine/time/Time.h"
#include "framework/core/ColliderMaterialEntity.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/Socket.h"
#include "framework/rooms/AudioController.h"
#include "framework/rooms/RoomManager.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float TapBias = 0.15f;        // a shorter press is a tap
constexpr float DragThreshold = 0.02f;  // smaller movements add up first
constexpr float DeltaSmoothing = 0.4f;
constexpr int OrderInHand = 32000;
constexpr float LiftDuration = 0.1f;
constexpr float CameraSpeed = 0.4f;

constexpr float ThrowThreshold = 0.2f;
constexpr float ThrowForce = 250, MaxThrowForce = 500;
constexpr float PlacedVolume = 0.3f, PlacedDropVolume = 0.2f, MinDropSoundVolume = 0.1f;

constexpr float LiftHeight = 100;  // above everything in a room
constexpr Vector2 Up{0, 1}, Down{0, -1};

constexpr float RespawnScaleDuration = 0.5f;
constexpr float RespawnAfterSocketAvailable = 10;

void Draggable::Describe(Description<Draggable>& type) {
    type.Extends<DraggableBase>()
        .Designers("BeginFall", static_cast<void (Draggable::*)()>(&Draggable::BeginFall))
        .Designers("EndFall", &Draggable::EndFall)
        .Designers("CalculateColliders", &Draggable::CalculateColliders)
        .Designers("DestroyMe", &Draggable::DestroyMe)
        .Designers("TryToRespawn", &Draggable::TryToRespawn)
        .Designers("CheckIfShouldRespawn", &Draggable::CheckIfShouldRespawn);
}

void Draggable::OnCreated() {
    if (!draggableCollider) draggableCollider = GetComponentWhere<Collider2D>(*this, &Collider2D::IsTrigger);
    if (!supportCollider)
        supportCollider = GetComponentWhere<Collider2D>(*this, std::not_fn(&Collider2D::IsTrigger));
    if (!draggableRigidbody2D) draggableRigidbody2D = GetComponent<Rigidbody2D>();
    if (!sortingGroup) sortingGroup = GetComponent<SortingGroup>();
    if (originalParent && !originalParent->HasIdentifier()) RecordHolder();
}

void Draggable::OnFirstFrame() {
    DraggableBase::OnFirstFrame();
    if (!isRespawning) SetInitialPlacement();
}

void Draggable::OnDisabled() {
    if (isInHand) Release(lastPointerPosition, 0, false, true);
    EndFall();
}

// The press

void Draggable::PointerDown(Vector2 at, int pointerID, int pointerIndex) {
    if (!enabled || isInHand) return;  // in hand, it obeys the finger that pressed it
    muteNextDropsound = false;
    isInHand = true;
    wasDragged = false;
    holdingPointer = pointerID;
    lastPointerPosition = at;
    pointerDownTime = Time::Now();
    SendZoneEvents(at, pointerID, pointerIndex, false, {});
    pointerDown();
    onPointerDown({at, pointerIndex, this});
    cameraMovementTriggerOffset = GetPhysicsBounds(GetGameObject()).width / 2;
}

void Draggable::PointerHold(Vector2 at, int pointerID, int pointerIndex) {
    if (!enabled || !isInHand || pointerID != holdingPointer) return;
    FollowFinger(at, pointerIndex);
    Vector2 delta = at - lastPointerPosition;
    smoothedDelta = Lerp(smoothedDelta, delta, DeltaSmoothing);
    if (delta.Length() > DragThreshold) {
        SendZoneEvents(at, pointerID, pointerIndex, true, delta);
        PointerDrag(at, pointerIndex, delta);
        lastPointerPosition = at;
    } else {
        SendZoneEvents(at, pointerID, pointerIndex, false, {});
    }
    if (!isInHand) return;  // a listener took it away
    if (wasDragged && sortingGroup && shouldUpdateSortingOrderInHand.AllTrue())
        sortingGroup->sortingOrder =
            OrderInHand + pointerIndex +
            (bonusOrderWhenHeld && bonusOrderWhenHeld->IsAlive() ? (*bonusOrderWhenHeld)() : 0);
    onPointerHold({at, pointerIndex, this});
    CheckCameraMovement();
}

void Draggable::PointerDrag(Vector2 at, int pointerIndex, Vector2 delta) {
    if (!enabled || !isInHand) return;
    if (!wasDragged) {
        PointerMoved(at);
        GetTransform().SetParent(nullptr);
        if (sortingGroup && shouldUpdateSortingOrderInHand.AllTrue())
            sortingGroup->SetSortingLayerName("S_DRAGGABLE");
        TransformRotate(0, LiftDuration);
        TransformScale({1, 1}, LiftDuration);
        onPointerMoved({at, delta, pointerIndex, this});
        wasDragged = true;
    }
    onPointerDrag({at, delta, pointerIndex, this});
}

void Draggable::PointerMoved(Vector2 at) {
    RecordHandOffsets(at);
    SetBodyState(BodyState::Held);
}

void Draggable::RecordHandOffsets(Vector2 at) {
    Vector2 position = GetTransform().GetPosition();
    pointerDownOffset = position - at;
    pointerHoldOffset = {};
    if (yOffsetInHand != 0) {
        int ownLayer = Layers::Find("L_OBJECT_WITH_SELF");
        Rect bounds = GetPhysicsBounds(GetGameObject(), [&](const Collider2D& collider) {
            return collider.GetGameObject().layer != ownLayer;
        });
        pointerHoldOffset.y = std::clamp(std::abs(position.y - pointerDownOffset.y - bounds.y), 0.f, 100.f);
    }
    // Settings are meant for a screen that is two inches high.
    pointerHoldOffset += Vector2{xOffsetInHand, yOffsetInHand} * (2 / Drawing::GetScreenHeightInInches());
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

// Carried to the edge of the screen, it takes the camera along.
void Draggable::CheckCameraMovement() {
    Camera* camera = Camera::GetMain();
    Room* room = GetCurrentRoom();
    if (!camera || !room) return;
    Rect view = camera->GetView();
    Vector3 eye = camera->GetTransform().GetPosition();
    float x = GetTransform().GetPosition().x, reach = cameraMovementTriggerOffset;
    float sideways = x + reach >= view.Max().x ? 1 : x - reach <= view.x ? -1 : 0;
    float upwards = 0;
    if (sideways == 0 && room->enableVerticalSlide)
        upwards = GetHighestPoint() + reach >= view.Max().y / 2 ? 1 : GetLowestPoint() <= view.y ? -1 : 0;
    if (sideways == 0 && upwards == 0) return;
    eye.x += sideways * CameraSpeed * CameraSpeed;
    eye.y += upwards * CameraSpeed * CameraSpeed;
    if (sideways != 0) eye.x = KeepViewInside(eye.x, view.width, room->LeftLimit, room->RightLimit);
    if (upwards != 0) eye.y = KeepViewInside(eye.y, view.height, room->LowerLimit, room->UpperLimit);
    camera->GetTransform().SetPosition(eye);
}

// The release

void Draggable::PointerUp(Vector2 at, int pointerID, int pointerIndex, bool discarded) {
    if (!enabled || !isInHand || pointerID != holdingPointer) return;
    bool isTap = Tap(at, pointerIndex);
    Release(at, pointerIndex, isTap, discarded);
    if (!IsActiveAndEnabled() || bodyState == BodyState::OutOfPlay) return;
    if (isTap || ignoreGravity || !draggableRigidbody2D) return;
    if (shouldTryToDoPlacement.AllTrue(at, pointerIndex, discarded)) PlaceOrDrop(at, pointerID, pointerIndex);
}

bool Draggable::Tap(Vector2 at, int pointerIndex) {
    if (wasDragged || Time::Now() - pointerDownTime >= TapBias) return false;
    if (tapCoolingDown) return true;
    pointerTap();
    tapCoolingDown = true;
    CallLater(this, &Draggable::EndInputCoolingDown, inputCoolDown);
    onPointerTap({at, pointerIndex, true, false, this});
    return true;
}

// However a press ends, the object is in order afterwards.
void Draggable::Release(Vector2 at, int pointerIndex, bool isTap, bool discarded) {
    if (wasDragged) {
        if (sortingGroup) sortingGroup->SetSortingLayerName("S_INTERACTIVE");
        offsetAnimationProgress = 0;
        pointerDownOffset = {};
        if (bodyState == BodyState::Held) {
            SetBodyState(BodyState::Resting);
            TransformScale({1, 1}, LiftDuration);
        }
        LeaveZones({this, at, {}}, !discarded);
    }
    pointerUp();
    onPointerUp({at, pointerIndex, isTap, discarded, this});
    isInHand = false;
}

void Draggable::PlaceOrDrop(Vector2 at, int pointerID, int pointerIndex) {
    PlacementCollider* surface = TestPlaced(supportCollider);
    auto under = IBlockerExtensions::GetSortedBlockers<Draggable>(
        GetBlockersUnderMe(at, pointerID, pointerIndex, false, {}).blockers);
    std::erase_if(under,
                  [this](Draggable* other) { return other->GetTransform().IsChildOf(GetTransform()); });
    if (surface && under.empty()) return Place(*surface);

    SetBodyState(BodyState::Falling);
    Throw();
    droppedInAir();
    if (under.empty()) return BeginFall();
    if (auto* zone = under[0]->GetComponent<Zone>()) {
        BeginFall(GetCollidersToIgnore(*zone, 10, "L_FLOOR"));
    } else if (under[0]->draggableCollider) {
        BeginFall({under[0]->draggableCollider});
    }
}

PlacementCollider* Draggable::TestPlaced(Collider2D* collider) const {
    if (!collider) return nullptr;
    for (Collider2D* found :
         Physics2D::OverlapCollider(*collider, QueryFilter::CollidingWith(*collider, true))) {
        auto* surface = found->IsTrigger() ? found->GetComponent<PlacementCollider>() : nullptr;
        if (surface && surface->CanHoldCollider(collider)) return surface;
    }
    return nullptr;
}

void Draggable::Place(PlacementCollider& surface) {
    SetBodyState(BodyState::Resting);
    GetTransform().SetParent(&surface.GetTransform());
    if (auto* material = surface.GetComponent<ColliderMaterialEntity>())
        material->TriggerPlaced(GetTransform(), this, PlacedVolume);
    PlayDropSound(&surface.GetTransform(), PlacedDropVolume, nullptr, false);
    placedOnGround(&surface);
}

// Only an upward flick throws.
void Draggable::Throw() {
    float speed = smoothedDelta.Length();
    if (speed <= ThrowThreshold || smoothedDelta.y <= 0) return;
    draggableRigidbody2D->AddForce(smoothedDelta.Normalized() * std::min(speed * ThrowForce, MaxThrowForce));
    smoothedDelta = {};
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
    Rect look = CalculateBoundsFromRenderers(GetGameObject());  // its position is the centre
    auto* box = As<BoxCollider2D>(draggableCollider);
    auto* circle = As<CircleCollider2D>(draggableCollider);
    if (fitDraggable && draggableCollider) {
        if (box) box->SetSize(look.Size());
        if (circle) circle->SetRadius((look.width + look.height) / 4);
        draggableCollider->SetOffset(Vector2{look.x, look.y} - Vector2(GetTransform().GetPosition()));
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

// Where the body belongs

void Draggable::SetBodyState(BodyState state) {
    if (state != BodyState::Falling) EndFall();
    bool wasFalling = bodyState == BodyState::Falling && state == BodyState::Falling;
    bodyState = state;
    Rigidbody2D* body = draggableRigidbody2D;
    if (!body || wasFalling) return;  // a throw keeps its force
    body->SetBodyType(state == BodyState::Falling ? BodyType::Dynamic : BodyType::Kinematic);
    body->SetVelocity({});
    body->SetSimulated(state == BodyState::Resting || state == BodyState::Falling);
}

void Draggable::SetInitialPlacement() {
    if (GetGameObject().GetComponentInParent<PlacementCollider>(true)) {
        if (TestPlaced(supportCollider)) SetBodyState(BodyState::Resting);
    } else if (GetGameObject().GetComponentInParent<Socket>(true)) {
        SetBodyState(BodyState::Resting);
    } else if (!ignoreGravity) {
        BeginFall();
    }
}

void Draggable::BeginFall(const std::vector<Collider2D*>& collidersToIgnore) {
    startFallPosition = GetTransform().GetPosition().y;
    RefreshColliders();
    if (isFalling || !IsActiveAndEnabled() || !draggableRigidbody2D || !supportCollider) return;
    SetBodyState(BodyState::Falling);
    isFalling = true;
    for (Collider2D* collider : collidersToIgnore) PassThrough(*collider);
    fallRoutine = StartRoutine(*this, Fall());
}

// Contacts begin anew, so that what it stands in counts as touched.
void Draggable::RefreshColliders() {
    for (Collider2D* collider : {draggableCollider.Get(), supportCollider.Get()}) {
        if (!collider || !collider->IsEnabled()) continue;
        collider->SetEnabled(false);
        collider->SetEnabled(true);
    }
}

Routine Draggable::Fall() {
    while (isFalling && draggableRigidbody2D && draggableRigidbody2D->IsAwake()) {
        FallStep();
        co_await NextFrame();
    }
    if (isFalling && draggableRigidbody2D) draggableRigidbody2D->SetBodyType(BodyType::Kinematic);
}

// It passes whatever can't hold it. Below the ground, it is rescued onto the next surface above.
void Draggable::FallStep() {
    PlacementCollider* surface = TestFalling(Down);
    if (!surface || GetLowestPoint() <= 0) {
        if (PlacementCollider* above = TestFalling(Up)) {
            surface = above;
            LiftOnto(*above);
        }
    }
    if (surface && !GetTransform().IsChildOf(surface->GetTransform())) {
        GetTransform().SetParent(&surface->GetTransform());
        int highest = -1;
        for (Transform* child : surface->GetTransform().GetChildren())
            if (auto* group = child->GetComponent<SortingGroup>())
                highest = std::max(highest, group->sortingOrder);
        if (sortingGroup && highest >= 0) sortingGroup->sortingOrder = highest;
    }
    inAir();
}

PlacementCollider* Draggable::TestFalling(Vector2 direction) {
    PlacementCollider* chosen = nullptr;
    for (const RayHit2D& hit : Physics2D::CastCollider(*supportCollider, direction,
                                                       QueryFilter::CollidingWith(*supportCollider, false))) {
        auto* surface = hit.collider->GetComponent<PlacementCollider>();
        if (!surface || !surface->CanHoldCollider(supportCollider)) {
            PassThrough(*hit.collider);
        } else if (!chosen && !Physics2D::GetIgnoreCollision(*hit.collider, *supportCollider)) {
            chosen = surface;
        }
    }
    return chosen;
}

void Draggable::PassThrough(Collider2D& collider) {
    if (!supportCollider || Physics2D::GetIgnoreCollision(collider, *supportCollider)) return;
    Physics2D::IgnoreCollision(collider, *supportCollider, true);
    ignoredColliders.push_back(&collider);
}

// How high the middle of a box lies that came down on the collider from above; none when it misses.
static std::optional<float> RestingHeight(const Collider2D* collider, Vector2 center, Vector2 size) {
    std::optional<float> height;
    center.y += LiftHeight;
    for (const RayHit2D& hit : Physics2D::CastBox(center, size, 0, Down))
        if (hit.collider == collider) height = center.y - hit.distance;
    return height;
}

void Draggable::LiftOnto(PlacementCollider& surface) {
    Rect support = supportCollider->GetBounds();
    auto height = RestingHeight(surface.GetEventCollider(), support.Center(), support.Size());
    if (!height) return PlaceOnTopOfCollider(surface, 0.5f);
    GetTransform().SetPosition(GetTransform().GetPosition() + Vector3{0, *height - support.Center().y});
}

void Draggable::PlaceOnTopOfCollider(PlacementCollider& surface, float boxSize) {
    Collider2D* top = surface.GetEventCollider();
    if (!top) return;
    Vector3 position = GetTransform().GetPosition();
    float base = GetLowestPoint();
    float height =
        RestingHeight(top, {position.x, base}, {boxSize, boxSize}).value_or(top->GetBounds().Max().y);
    GetTransform().SetPosition({position.x, position.y + height - base, position.z});
}

void Draggable::OnCollisionBegan(const Collision2D& collision) {
    if (bodyState != BodyState::Falling) return;
    Collider2D& floor = collision.collider;
    if (floor.GetTransform().IsChildOf(GetTransform())) return;
    PlayDropSound(&floor.GetTransform(), -1, nullptr, false);
    fellDown(collision);
    if (bodyState != BodyState::Falling) return;  // a listener caught it
    GetTransform().SetParent(&floor.GetTransform());
    Vector3 position = GetTransform().GetPosition();
    position.y += floor.GetBounds().Max().y + floor.GetEdgeRadius() - GetLowestPoint();
    GetTransform().SetPosition({position.x, position.y});
    EndFall();
    if (kinematicWhenDown) SetBodyState(BodyState::Resting);
}

void Draggable::EndFall() {
    if (!isFalling) return;
    isFalling = false;
    fallRoutine.Stop();
    for (Collider2D* collider : std::exchange(ignoredColliders, {}))
        if (collider && supportCollider) Physics2D::IgnoreCollision(*collider, *supportCollider, false);
    inAirEnd();
}

std::vector<Collider2D*> Draggable::GetCollidersToIgnore(const Zone& zone, float distance,
                                                         std::string_view layer) const {
    if (!supportCollider) return {};
    float bottom = zone.zoneCollider ? GetPhysicsBounds(zone.GetGameObject()).y
                                     : CalculateBoundsFromRenderers(zone.GetGameObject()).y;
    std::vector<Collider2D*> floors;
    for (const RayHit2D& hit : Physics2D::CastBox(supportCollider->GetTransform().GetPosition(), {0.5f, 0.5f},
                                                  0, Down, {.layers = Layers::Mask(layer)}, distance))
        if (hit.point.y >= bottom) floors.push_back(hit.collider);
    if (!floors.empty()) floors.pop_back();
    return floors;
}

// Into place

static Tween Eased(const Tween& tween, const AnimationCurve* curve) {
    return curve ? tween.With(*curve) : tween.With(AnimationCurve::EaseInOut(0, 0, 1, 1));
}

Tween Draggable::TransformOffset(Vector2 offset, float duration, const AnimationCurve* curve) {
    offsetTweener.Kill();
    return offsetTweener = Eased(TweenLocalPosition(GetTransform(), offset, duration), curve);
}

Tween Draggable::TransformRotate(float angle, float duration, const AnimationCurve* curve) {
    rotateTweener.Kill();
    return rotateTweener = Eased(TweenLocalAngle(GetTransform(), angle, duration), curve);
}

Tween Draggable::TransformScale(Vector2 scale, float duration, const AnimationCurve* curve) {
    scaleTweener.Kill();
    return scaleTweener = Eased(TweenLocalScale(GetTransform(), {scale, 1}, duration), curve);
}

void Draggable::CancelReceivingTransforms() {
    for (Tween* tween : {&offsetTweener, &rotateTweener, &scaleTweener}) tween->Kill();
}

void Draggable::CompleteReceivingTransforms() {
    for (Tween* tween : {&rotateTweener, &scaleTweener, &offsetTweener})
        tween->Complete();  // the last calls back
}

// Out of play and back

void Draggable::RecordHolder() {
    initialLocalPosition = GetTransform().GetLocalPosition();
    initialRotation = GetTransform().GetLocalRotation();
    for (GameObject* object = &GetGameObject(); object; object = object->GetParent())
        for (auto* holder : object->GetComponents<IHoldGameObject>())
            if (holder->CanHold(GetGameObject())) return SetOriginalParent(dynamic_cast<Component*>(holder));
}

void Draggable::DestroyMe(bool forever, bool scaleDown, bool deactivate) {
    const std::string typeName(GetType().name.full);
    CancelCalls(this, &Draggable::TryToRespawn);
    if (ManagerRunner* runner = ManagerRunner::FindManagerRunner()) {
        auto* input = runner->GetManager<InputManager>();
        if (!input)
            return Log::Error(typeName +
                              " could not find input manager. Find a framework dev! Obj: " + GetName());
        input->DropInput(this);
        EndFall();
    }
    if (forever && destroyForever) {
        Destroy(&GetGameObject());
    } else if (originalParent) {
        CancelReceivingTransforms();
        SetBodyState(BodyState::OutOfPlay);
        if (scaleDown) GetTransform().SetLocalScale({});
        if (deactivate) GetGameObject().SetActive(false);
        if (IsFromThisRoom()) {
            isRespawning = true;
            CallLater(this, &Draggable::TryToRespawn, respawnInterval);
        } else if (Room* room = GetCurrentRoom(); room && originalParent->HasIdentifier()) {
            room->AddToDestroyList(
                roomManager->GetIdentifierManager().GetUpdatedIdentifier(GetGameObject().GetInstanceID()),
                &GetGameObject());
        } else {
            Log::Warning(typeName + " can't respawn because it has no original parent: " + GetName(), this);
        }
    } else {
        Log::Warning(typeName + " can not respawn: no original parent for " + GetName());
    }
    onDestroyed(this);
}

void Draggable::CheckIfShouldRespawn() {
    if (isRespawning) CallLater(this, &Draggable::TryToRespawn, respawnInterval);
}

std::vector<IHoldGameObject*> Draggable::GetHolders() const {
    std::vector<IHoldGameObject*> holders;
    auto add = [&](const RComponent& reference) {
        if (auto* holder = dynamic_cast<IHoldGameObject*>(reference.GetStoredComponent()))
            holders.push_back(holder);
    };
    if (originalParent) add(*originalParent);
    for (const RComponent& reference : respawnParentsIdentifiers) add(reference);
    return holders;
}

void Draggable::TryToRespawn() {
    isRespawning = true;
    if (auto* handler = GetComponent<DraggableSocketHandler>(); handler && handler->InSocket())
        handler->DiscardFromCurrentSocket(false);
    CancelCalls(this, &Draggable::TryToRespawn);
    Log::Info(std::string(GetType().name.full) + "## Try to respawn: " + GetName());
    if (!IsFromThisRoom()) return;
    const std::vector<IHoldGameObject*> holders = GetHolders();
    if (!holders.empty() && holders[0]->IsHoldingMe(GetGameObject())) {
        Enable();
        return EndRespawn();
    }
    for (IHoldGameObject* holder : holders) {
        if (!holder->CanHold(GetGameObject())) continue;
        Enable();
        holder->HoldMe(GetGameObject());
        GetTransform().SetLocalPosition(initialLocalPosition);
        if (initialRotation != Quaternion{0, 0, 0, 0}) GetTransform().SetLocalRotation(initialRotation);
        return EndRespawn();
    }
    ToggleRespawnListeners(true);
}

void Draggable::Enable() {
    isRespawning = false;
    ToggleRespawnListeners(false);
    CancelCalls(this, &Draggable::TryToRespawn);
    SetEnabled(true);
    GetGameObject().SetActive(true);
    SetBodyState(BodyState::Resting);
    GetTransform().SetLocalScale({1, 1, 1});
}

void Draggable::EndRespawn() {
    SetInitialPlacement();
    Vector3 size = GetTransform().GetLocalScale();  // as its holder wants it
    GetTransform().SetLocalScale({});
    TransformScale(size, RespawnScaleDuration);
    onRespawned(this);
}

// While no holder has room, it waits for one of them to let something go.
void Draggable::ToggleRespawnListeners(bool add) {
    auto toggle = [add](auto& event, auto handler) {
        event -= handler;
        if (add) event += handler;
    };
    for (IHoldGameObject* holder : GetHolders())
        if (auto* socket = dynamic_cast<Socket*>(holder))
            toggle(socket->onRemovedHandlerBase,
                   Socket::HandlerEvent::Handler(this, &Draggable::HolderLetGo));
    if (auto* socket = originalParent ? As<Socket>(originalParent->GetStoredComponent()) : nullptr)
        toggle(socket->onEnabled, Event<Socket*>::Handler(this, &Draggable::HolderEnabled));
}

void Draggable::HolderEnabled(Socket*) {
    CallLater(this, &Draggable::RespawnInOriginalSocket, RespawnAfterSocketAvailable);
}

void Draggable::RespawnInOriginalSocket() {
    auto hasRoom = [this](IHoldGameObject* holder) { return holder->CanHold(GetGameObject()); };
    if (!std::ranges::any_of(GetHolders(), hasRoom)) return;
    ToggleRespawnListeners(false);
    CallLater(this, &Draggable::TryToRespawn, RespawnAfterSocketAvailable);
}
