#pragma once
#include "framework/core/IBlocker.h"
#include "framework/events/FrameworkEvent.h"

class Draggable;
class Zone;

// A draggable in some finger's hand, as zones and sockets are told of it.
struct DraggableEventData {
    Ref<Draggable> draggable;
    Vector2 worldPointerPosition;
    Vector2 worldPointerDelta;  // of this drag step
};

// The stay of one draggable in one zone.
struct ZoneEventData {
    Ref<class Zone> Zone;
    float EnterTime = 0;
    Vector3 EnterDraggableWorldPosition;
    Quaternion EnterDraggableRotation;
    // All that the draggable touched last, not only the zone's.
    std::vector<Ref<Collider2D>> OverlapingColliders;

    float GetStayTime() const;
    bool IsTouched(const Collider2D* collider) const;
};

// An area that notices what is carried over it and dropped there. The draggables tell it: it searches for
// nothing.
class Zone : public Component, public IBlocker {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Zone"};
    static void Describe(Description<Zone>& type);
    void OnCreated() override;

    virtual void OnDraggableEnter(const ZoneEventData& stay, const DraggableEventData& drag);
    virtual void OnDraggableExit(const ZoneEventData& stay, const DraggableEventData& drag);
    virtual void OnDraggableStay(const ZoneEventData& stay, const DraggableEventData& drag);
    virtual void OnDraggableDrag(const ZoneEventData& stay, const DraggableEventData& drag);
    virtual void OnDraggableDrop(const ZoneEventData& stay, const DraggableEventData& drag);

    SortingGroup* GetSortingGroup() const override;
    Collider2D* GetCollider() const override { return zoneCollider; }
    bool CanBlock(IBlocker& behind) override { return isBlocker && IBlocker::CanBlock(behind); }
    bool IsValidBlocker() const override { return enabled; }

    int CompareTo(const Zone& other) const;  // -1 when this one is in front, else 1
    void SetCollider(Collider2D* collider) { zoneCollider = collider; }
    void SwapCollider(Collider2D* collider) { Swap(zoneCollider, collider); }

    using DraggableEvent = Event<const ZoneEventData&, const DraggableEventData&>;
    DraggableEvent onDraggableEnter, onDraggableExit, onDraggableDrag, onDraggableStay, onDraggableDrop;
    FrameworkEvent<> draggableEnter, draggableExit, draggableDrag, draggableStay, draggableDrop;
    FrameworkEventTransform SendEnterExitTarget;  // with the draggable's transform

    bool isBlocker = false;
    Ref<SortingGroup> sortingGroup;
    Ref<Collider2D> zoneCollider;
};
