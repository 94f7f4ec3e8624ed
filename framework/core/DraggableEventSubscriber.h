/*
 * Declares empty hooks for what can happen to a draggable, so that a subclass overrides only those
 * it needs. OnCreated subscribes to the owner and the handler, either of which may be missing, and
 * Listen stands between the events and the hooks.
 */
#pragma once
#include "framework/core/DraggableSocketHandler.h"

// The base of behaviours that react to what happens to a draggable: their own object, or the nearest above.
// A disabled one hears nothing, unless it asked for one more event.
class DraggableEventSubscriber : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.DraggableEventSubscriber"};
    static void Describe(Description<DraggableEventSubscriber>& type);
    // A subclass that overrides this must call it, or none of the routed hooks is reached.
    void OnCreated() override;
    void OnCollisionBegan(const Collision2D& collision) override;

    Draggable* GetOwner();
    DraggableSocketHandler* GetHandler();

    bool forceNextEvent = false;

protected:
    DraggableEventSubscriber() = default;

    virtual void OnPointerDown(const DownInputData&) {}
    virtual void OnPointerUp(const UpInputData&) {}
    virtual void OnPointerTap(const UpInputData&) {}
    virtual void OnPointerHold(const HoldInputData&) {}
    virtual void OnPointerDrag(const DragInputData&) {}
    virtual void OnPointerMoved(const DragInputData&) {}
    virtual void OnZoneEnter(const ZoneEventData&, const DraggableEventData&) {}
    virtual void OnZoneExit(const ZoneEventData&, const DraggableEventData&) {}
    virtual void OnZoneStay(const ZoneEventData&, const DraggableEventData&) {}
    virtual void OnZoneDrag(const ZoneEventData&, const DraggableEventData&) {}
    // Comes after the exits of all the zones, and before that zone itself is told of the drop.
    virtual void OnZoneDrop(const ZoneEventData&, const DraggableEventData&) {}
    virtual void OnSocketEnter(Socket*, const ZoneEventData&, const DraggableEventData&) {}
    virtual void OnSocketStay(Socket*, const ZoneEventData&, const DraggableEventData&) {}
    virtual void OnSocketExit(Socket*, const ZoneEventData&, const DraggableEventData&) {}
    virtual void OnSocketReceiving(Socket*) {}
    virtual void OnSocketReceived(Socket*) {}
    virtual void OnSocketRemove(Socket*) {}
    virtual void OnSnappedToSocket(Transform* /*anchor*/) {}
    // Comes from any collision that begins on this object, whether or not the ground can hold it.
    virtual void OnGroundDropped(const Collision2D&) {}
    virtual void OnGroundPlaced(PlacementCollider*) {}
    virtual void OnDroppedInAir() {}

    Ref<Draggable> owner;
    Ref<DraggableSocketHandler> handler;

private:
    // Defined in the source file, so only code there can use these templates.
    template <auto Hook, class... Arguments>
    void Listen(Arguments... arguments);
    template <auto Hook, class... Arguments>
    void Route(Event<Arguments...>& event);
};
