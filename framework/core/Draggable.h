#pragma once
#include "engine/time/Routine.h"
#include "engine/time/Tween.h"
#include "framework/core/DraggableBase.h"

class IHoldGameObject;
class Socket;
class SocketHandlerBase;

// An object that follows the finger. Released, it is taken by a socket, stands on a surface, falls or flies.
class Draggable : public DraggableBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Draggable"};
    static void Describe(Description<Draggable>& type);
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnDisabled() override;
    void OnCollisionBegan(const Collision2D& collision) override;  // landed

    void PointerDown(Vector2 at, int pointerID, int pointerIndex) override;
    void PointerHold(Vector2 at, int pointerID, int pointerIndex) override;
    void PointerUp(Vector2 at, int pointerID, int pointerIndex, bool discarded) override;

    // The surface that the collider rests on; none when nothing there can hold it.
    PlacementCollider* TestPlaced(Collider2D* collider) const;
    void PlayDropSound(Transform* droppedOn, float volume, AudioClip* clip, bool force);
    void CalculateColliders(bool fitDraggable, bool fitSupport);  // to what the sprites look like now

    void BeginFall() { BeginFall({}); }
    void BeginFall(const std::vector<Collider2D*>& collidersToIgnore);
    void EndFall();
    bool IsFalling() const { return isFalling; }
    void PlaceOnTopOfCollider(PlacementCollider& surface, float boxSize);
    // The floors in front of a zone, all but the lowest: what falls there passes them.
    std::vector<Collider2D*> GetCollidersToIgnore(const Zone& zone, float distance,
                                                  std::string_view layer) const;

    // Everything that changes where the body belongs comes through here, and so ends a fall that still runs.
    enum class BodyState { Held, Resting, Falling, OutOfPlay };
    void SetBodyState(BodyState state);

    // How holders move it into place. A new one ends the one before of its kind.
    Tween TransformOffset(Vector2 offset, float duration, const AnimationCurve* curve = nullptr);
    Tween TransformRotate(float angle, float duration, const AnimationCurve* curve = nullptr);
    Tween TransformScale(Vector2 scale, float duration, const AnimationCurve* curve = nullptr);
    void CancelReceivingTransforms();
    void CompleteReceivingTransforms();

    // Taken out of play: eaten, broken, thrown away. What has a holder returns to it after a while.
    void DestroyMe(bool forever, bool scaleDown, bool deactivate);
    void CheckIfShouldRespawn();
    void TryToRespawn();

private:
    void FollowFinger(Vector2 at, int pointerIndex);
    void PointerDrag(Vector2 at, int pointerIndex, Vector2 delta);
    void PointerMoved(Vector2 at);  // the lift, as the body feels it
    void RecordHandOffsets(Vector2 at);
    void CheckCameraMovement();
    bool Tap(Vector2 at, int pointerIndex);
    void EndInputCoolingDown() { tapCoolingDown = false; }
    void Release(Vector2 at, int pointerIndex, bool isTap, bool discarded);
    void PlaceOrDrop(Vector2 at, int pointerID, int pointerIndex);
    void Place(PlacementCollider& surface);
    void Throw();

    void SetInitialPlacement();
    void RefreshColliders();
    Routine Fall();
    void FallStep();
    void LiftOnto(PlacementCollider& surface);
    PlacementCollider* TestFalling(Vector2 direction);
    void PassThrough(Collider2D& collider);

    void RecordHolder();
    std::vector<IHoldGameObject*> GetHolders() const;  // the loaded ones, its own first
    void Enable();
    void EndRespawn();
    void ToggleRespawnListeners(bool add);
    void HolderLetGo(Socket*, SocketHandlerBase*) { RespawnInOriginalSocket(); }
    void HolderEnabled(Socket*);
    void RespawnInOriginalSocket();

    BodyState bodyState = BodyState::Resting;
    int holdingPointer = 0;
    float pointerDownTime = 0;
    bool tapCoolingDown = false;
    Vector2 lastPointerPosition, smoothedDelta, pointerDownOffset, pointerHoldOffset;
    float offsetAnimationProgress = 0;
    float cameraMovementTriggerOffset = 0;
    Tween offsetTweener, rotateTweener, scaleTweener;

    bool isFalling = false;
    RoutineHandle fallRoutine;
    float startFallPosition = 0;
    std::vector<Ref<Collider2D>> ignoredColliders;
};
