#pragma once
#include <limits>
#include <memory>

#include "engine/time/Time.h"
#include "framework/core/IInput.h"
#include "framework/core/RComponent.h"
#include "framework/core/Zone.h"
#include "framework/sound/SoundManager.h"

class PlacementCollider;
class Rigidbody2D;
class Room;
class RoomManager;

// What all the rest sees of an object that can be picked up: its events, its say in other people's questions,
// its settings, and the zones that it is carried over.
class DraggableBase : public Component, public IInput, public IBlocker {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.DraggableBase"};
    static void Describe(Description<DraggableBase>& type);
    void OnFirstFrame() override;

    bool ShouldIgnoreBackground(Vector2 at, int pointerID, int pointerIndex) override;
    SortingGroup* GetSortingGroup() const override;
    Collider2D* GetCollider() const override { return draggableCollider; }
    bool IsValidBlocker() const override { return enabled; }

    bool IsRespawning() const { return isRespawning; }
    bool IsFromThisRoom() const { return originalParent.GetStoredComponent(); }
    bool IsInHand() const { return holdingPointer.has_value(); }
    bool WasDragged() const { return wasDragged; }  // in this press, or in the last one
    bool IsInPassing() const;                       // so fast that it is on the way elsewhere
    bool WasPutDownWithin(float seconds) const { return !IsInHand() && Time::Since(putDown) < seconds; }
    Zone* GetZone() const;  // that it is over, the frontmost
    Room* GetCurrentRoom() const;
    float GetLowestPoint() const;
    float GetHighestPoint() const;
    static BlockerHits GetBlockersBelow(Vector2 point, float depth);

    void SetCollider(Collider2D* collider) { draggableCollider = collider; }
    void SwapCollider(Collider2D* collider) { Swap(draggableCollider, collider); }
    void ShowSprites();
    void HideSprites();
    void SetOriginalParent(Component* holder);

    // Code events. The designers' events of a press come just before those of the same name.
    Zone::DraggableEvent onZoneEnter, onZoneExit, onZoneDrag, onZoneStay, onZoneDrop;
    Event<const DownInputData&> onPointerDown;
    Event<const HoldInputData&> onPointerHold;
    Event<const DragInputData&> onPointerMoved, onPointerDrag;  // the lift, and every step
    Event<const UpInputData&> onPointerUp, onPointerTap;
    Event<Draggable*> onDestroyed, onRespawned;  // taken out of play, and back in it
    Event<PlacementCollider*> placedOnGround;
    Event<const Collision2D&> fellDown;
    Event<> droppedInAir, inAir, inAirEnd;
    FrameworkEvent<> pointerDown, pointerUp, pointerTap;

    using ZoneCast = Callback<BlockerHits(Vector2 at, int layerMask)>;
    std::optional<ZoneCast> zoneCastOverride;           // finds the zones in place of the object's own shape
    std::optional<Callback<int()>> bonusOrderWhenHeld;  // draws it further in front

    Interogation<Vector2, int> shouldIgnoreBackground, shouldFollowPointer;
    Interogation<Vector2, int, bool> shouldTryToDoPlacement;
    Interogation<> shouldUpdateSortingOrderInHand, shouldMoveCamera;

    Ref<Collider2D> draggableCollider;  // its outline
    Ref<Collider2D> supportCollider;    // a small solid box at its base, on which it stands
    Ref<Rigidbody2D> draggableRigidbody2D;
    Ref<SortingGroup> sortingGroup;
    float xOffsetInHand = 0, yOffsetInHand = 0;
    SoundManager::DefaultDropSounds dropSound = SoundManager::DefaultDropSounds::Default;
    float dropSoundPitch = 1;
    Ref<AudioClip> customDropSound;
    float respawnInterval = 30;
    bool ignoreGravity = false;
    float inputCoolDown = 0.2f;
    bool destroyForever = false;
    float gravityScale = 2;
    bool kinematicWhenDown = true;
    bool muteNextDropsound = true;

    RComponent originalParent;  // the holder that it belongs to: the first that it is created in

protected:
    void SendZoneEvents(Vector2 at, bool isDrag, Vector2 delta);
    BlockerHits GetBlockersUnderMe(Vector2 at);
    void LeaveZones(const DraggableEventData& drag, bool drop);

    Ref<RoomManager> roomManager;
    std::optional<int> holdingPointer;  // from the press to the release
    bool wasDragged = false;
    double putDown = -std::numeric_limits<double>::infinity();  // by the child's hand
    Array<RComponent> respawnParentsIdentifiers;                // others that take it when its own can't
    Vector3 initialLocalPosition;
    Quaternion initialRotation{0, 0, 0, 0};
    bool isRespawning = false;

private:
    using Stay = std::shared_ptr<ZoneEventData>;
    using ZoneHook = void (Zone::*)(const ZoneEventData&, const DraggableEventData&);

    void MeasurePace(Vector2 at);
    bool Tell(const Stay& stay, const DraggableEventData& drag, ZoneHook zone,
              const Zone::DraggableEvent& others);

    std::vector<Stay> zones;  // that it is over, front to back
    std::optional<Vector2> lastAt;
    Vector2 pace;  // a second, through the room, without the trembling of small fingers
};
