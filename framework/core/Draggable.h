#pragma once
#include "engine/time/Routine.h"
#include "engine/time/Time.h"
#include "engine/time/Tween.h"
#include "framework/core/DraggableBase.h"
#include "framework/core/TapTimer.h"

class IHoldGameObject;
class Socket;
class SocketHandlerBase;

// An object that follows the finger. Released, it is taken by a socket, stands on a surface, falls or flies.
// What becomes of it once it is let go is told in DraggableFall.cpp, its arrivals in DraggableArrival.cpp,
// and its ways out of play and back in DraggableRespawn.cpp.
class Draggable final : public DraggableBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Draggable"};
    static void Describe(Description<Draggable>& type);
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnCollisionBegan(const Collision2D& collision) override;  // landed

    // The press and the release
    void PointerDown(Vector2 at, int pointerID, int pointerIndex) override;
    void PointerHold(Vector2 at, int pointerID, int pointerIndex) override;
    void PointerUp(Vector2 at, int pointerID, int pointerIndex, bool discarded) override;

    float GetSideOfView() const;  // that it is carried to: left of 0, or right
    // Or would, if it could slide on.
    bool PullsRoom() const { return wasDragged && Time::HasCome(cameraStartTime); }
    void HoldByBody();  // after a change of pose that took what the finger held

    // Louder the further it fell when the volume is below 0; its own sound when there is no clip.
    void PlayDropSound(Transform* droppedOn, float volume, AudioClip* clip, bool force);
    Rect GetBodyBounds() const;  // what its colliders cover, but for those that only mind their own kind
    void CalculateColliders(bool fitDraggable, bool fitSupport);  // to what the sprites look like now

    // Falling
    void Rest() { SetBody(BodyState::Resting); }  // whoever catches it calls this
    bool IsInPlay() const { return bodyState != BodyState::OutOfPlay; }
    void BeginFall() { BeginFall({}); }
    void BeginFall(const std::vector<Collider2D*>& collidersToIgnore);
    void EndFall();
    // Whoever comes through a door, out of a seat or from elsewhere falls where there is room for them.
    void Arrive(const std::vector<Collider2D*>& collidersToIgnore = {}, float reach = 20);
    bool IsFalling() const { return bodyState == BodyState::Falling; }
    bool IsThrown() const { return isThrown; }  // by the last release
    // The floors in front of a zone, all but the lowest: what falls there passes them.
    std::vector<Collider2D*> GetCollidersToIgnore(const Zone& zone, float distance,
                                                  std::string_view layer) const;
    std::vector<Collider2D*> GetFloorsBehind(const Draggable& other) const;  // such as the table

    // Into place. A new move ends the one before of its kind.
    Tween TransformOffset(Vector2 offset, float duration);
    Tween TransformRotate(float angle, float duration);
    Tween TransformScale(Vector2 scale, float duration);
    void CancelReceivingTransforms();
    void CompleteReceivingTransforms();

    // Out of play: eaten, broken, thrown away. What has a holder returns to it after a while.
    void DestroyMe(bool forever, bool scaleDown, bool deactivate);
    void CheckIfShouldRespawn();
    void TryToRespawn();
    void Enable();

private:
    enum class BodyState {
        Resting,  // stays where it is
        Held,     // follows a finger
        Loose,    // physics moves it: it rolls, or was let go just now
        Falling,  // physics moves it down to a surface
        OutOfPlay
    };
    // All that changes who moves the body comes through here, and so ends a fall that still runs.
    void SetBody(BodyState state);

    // The press
    bool IsHeldBy(int pointerID) const;
    void Lift();
    void RecordHandOffsets();
    void FollowFinger(Vector2 at, int pointerIndex);
    void UpdateOrderInHand(int pointerIndex);
    void CheckCameraMovement();
    void AwaitCameraMovement();

    // The release
    bool Tap(Vector2 at, int pointerIndex);
    void Release(Vector2 at, int pointerIndex, bool isTap, bool discarded);

    // Let go
    void PlaceOrDrop(Vector2 finger);
    void Place(PlacementCollider& surface);
    void Drop(std::vector<Draggable*> over);
    void Throw();

    // Falling
    bool HasPlace() const;
    bool IsHeldUp() const;
    bool HangsInTheAir() const;
    void SetInitialPlacement();
    PlacementCollider* TestPlaced() const;
    const Collider2D* TestEdge(Vector2 finger) const;
    bool HasHeadroom(const Collider2D& surface) const;
    PlacementCollider* SurfaceOf(const Collider2D& collider) const;
    bool MovesByItself() const;
    void RefreshColliders();
    Routine Fall();
    bool FallStep();
    Collider2D* TestFalling(Vector2 direction);
    void PassThrough(Collider2D& collider);
    void StandOn(const Collider2D& ground);
    void StepIntoSight(PlacementCollider& surface);
    float GetPlaceInSight();
    bool HidesAFace();
    void LeaveGround();
    void StayInRoom();

    // Out of play, and back
    void RecordHolder();
    void RecordPlace();
    std::vector<IHoldGameObject*> GetHolders() const;
    void ReturnTo(IHoldGameObject* holder);  // none: it is there
    void ToggleRespawnListeners(bool add);
    void HolderLetGo(Socket*, SocketHandlerBase*) { RespawnInOriginalSocket(); }
    void HolderEnabled(Socket*);
    void RespawnInOriginalSocket();

    BodyState bodyState = BodyState::Resting;
    bool isThrown = false;
    TapTimer taps;
    Vector2 pressInView, fingerInView, fingerAtRest, smoothedDelta;
    Vector2 lastPointerPosition, pointerDownOffset, pointerHoldOffset;
    float offsetAnimationProgress = 0;
    float cameraMovementTriggerOffset = 0;
    double cameraStartTime = 0;
    Tween offsetTweener, rotateTweener, scaleTweener;

    RoutineHandle fallRoutine;
    float startFallPosition = 0;
    std::vector<Ref<Collider2D>> ignoredColliders;
};

// Whether fingers, and all else that looks for things, find this one. A draggable's next move decides anew.
void SetWithinReach(const Component& thing, bool isWithinReach);
