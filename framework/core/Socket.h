/*
 * Declares the holding side of a pair whose other half is SocketHandlerBase. The zone reports what
 * a draggable does over it, the private Zone_ methods take those reports, and the socket asks the
 * handler before it takes or gives up an object. Code can also skip the zone and hand an object
 * over through TryToReceive. What is held lies in elements, which the handler's SetCurrentSocket
 * edits together with its own pointer, so that both sides agree. Joining the elements and arriving
 * at the place are two separate moments.
 */
#pragma once
#include "framework/core/IHoldGameObject.h"
#include "framework/core/ReceiveData.h"
#include "framework/core/SocketHandlerBase.h"
#include "framework/core/SocketTag.h"

class Rigidbody2D;

// The defaults describe an ordinary handover. The factories below use designated initializers,
// which must follow the order of declaration, so moving a field here can stop them from compiling.
struct ReceivingSetting {
    bool ignoreMaxLimit = false;  // spares the oldest element; a full socket still refuses
    bool sendElementEvent = true;
    bool addToElementList = true;
    bool disableTweens = false;
    bool isMuted = false;
    bool isBehindGuests = false;  // it belongs there

    static ReceivingSetting IgnoreMaxLimit() { return {.ignoreMaxLimit = true}; }
    static ReceivingSetting DisableTweens() { return {.disableTweens = true}; }
    // Changes three fields and leaves the others at their defaults: disableTweens and isMuted stay
    // false here.
    static ReceivingSetting FullSilent() {
        return {.ignoreMaxLimit = true, .sendElementEvent = false, .addToElementList = false};
    }
};

// A place that takes objects: a plate, a hook, a hand, a seat. Its zone tells it what is carried over and
// dropped.
class Socket : public Component, public IHoldGameObject {
public:
    // The values are separate bits, so restrictions can be combined: 1 and 8 together make 9,
    // which has no name of its own.
    enum class ReceivingRestrictions { ItemIsInside = 1, PivotIsInside = 2, DontUseThis = 4, FitsInside = 8 };
    enum class RemoveItemOptions { First, Last, Random };

    static constexpr TypeName Stored{"Core", "Framework.Core.Sockets.Socket"};
    static void Describe(Description<Socket>& type);
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;

    int Count() const;
    // Needs a limit above 0, so 0 means no limit here, just as -1 does. With a limit of 3, two
    // elements leave room and three make it full.
    bool IsFull() const { return maxAcceptedItems > 0 && Count() >= maxAcceptedItems; }
    // The word is a key in the SocketTagValues asset, not the name of a tag. For an unknown key,
    // HasTag gets a null tag.
    bool IsFor(std::string_view use) const { return HasTag(SocketTagValues::GetSocketTag(use)); }
    bool HasTag(const SocketTag* tag) const;
    bool HasTag(const Array<Ref<SocketTag>>& any) const;
    bool HasTag(std::string_view name, bool exactComparison) const;
    bool IsHook() const;
    bool IsHand() const { return IsFor("CHARACTER_HAND_LEFT") || IsFor("CHARACTER_HAND_RIGHT"); }
    bool IsStand() const;  // for all that its tags let in
    // Places for babies have their own key, so a check for the first key alone would miss them.
    // The same goes for beds.
    bool IsSeat() const { return IsFor("AREA_CHARACTER_SITTING") || IsFor("AREA_CHARACTER_SITTING_BABY"); }
    bool IsBed() const { return IsFor("AREA_CHARACTER_SLEEPING") || IsFor("AREA_CHARACTER_SLEEPING_BABY"); }

    // Receiving
    virtual bool CanReceive(SocketHandlerBase& handler, const ZoneEventData* stay = nullptr,
                            const DraggableEventData* drag = nullptr);
    // Both pointers are null when code hands the object over and nobody drops it, so overrides
    // must check them before use. Default arguments follow the static type of the caller, so an
    // override should repeat these. It also hides the two overloads below, unless a using
    // declaration brings them back.
    virtual bool TryToReceive(SocketHandlerBase& handler, const ZoneEventData* stay = nullptr,
                              const DraggableEventData* drag = nullptr, ReceivingSetting setting = {});
    bool TryToReceive(GameObject* object);
    bool TryToReceive(Transform* object);
    // The flag begins as true, so this call only matters after something has cleared it.
    void TakeChildrenAtStart() { firstStart = true; }  // also those who joined a played room
    // Code that needs the object in its place should wait for this, since being in elements tells
    // only that it was taken.
    void DispatchReceivedEvent(SocketHandlerBase* handler);  // the handler calls it on arrival

    // Removing
    virtual bool CanRemove(SocketHandlerBase& handler);
    virtual bool TryToRemove(SocketHandlerBase& handler, bool drop, bool supressErrors = false);
    bool TryToRemove(GameObject* object, bool drop, bool supressErrors);
    bool TryToRemove(Draggable* object, bool drop, bool supressErrors);
    SocketHandlerBase* TryToRemove(RemoveItemOptions option, bool drop, bool supressErrors, bool skipChecks);
    bool TryToRemoveAll(bool drop, bool supressErrors);
    void DispatchRemovedEvent(SocketHandlerBase* handler);

    // For what returns to it
    bool CanHold(GameObject& object) override;
    bool IsHoldingMe(GameObject& object) override;
    void HoldMe(GameObject& object) override;

    // Its contents as a whole
    void SetDisableElements(bool disable);  // their bodies, also of those that come later
    void EnableAllElements() { SetElementsWithinReach(true); }
    void DisableAllElements() { SetElementsWithinReach(false); }
    // The empty braces pick the overload with the list, so nobody is excepted.
    void ActivateAllElements() { ActivateAllElements({}); }
    void ActivateAllElements(const std::vector<SocketHandlerBase*>& butNot) {
        SetElementsActive(true, butNot);
    }
    void DeactivateAllElements() { DeactivateAllElements({}); }
    void DeactivateAllElements(const std::vector<SocketHandlerBase*>& butNot) {
        SetElementsActive(false, butNot);
    }
    void UpdateSorting();  // the newest in front
    void ShowSprites();
    void HideSprites();

    // What its zone tells, and what it tells others
    Zone* SwapZone(Zone* newZone);
    using HandlerEvent = Event<Socket*, SocketHandlerBase*>;
    using HoverEvent = Event<Socket*, SocketHandlerBase*, const ZoneEventData&, const DraggableEventData&>;
    // The data is not const here, unlike in the handler's ReceivingBySocket, so a listener can
    // change it.
    Event<Socket*, SocketHandlerBase*, ReceiveData&> onReceivingHandlerBase;
    HandlerEvent onReceivedHandlerBase, onRemovedHandlerBase;
    // Hovering needs a finger and a zone, so both data come as references. The questions below
    // take pointers, because a handover by code has neither.
    HoverEvent onEnteringOverSocket, onStayingOverSocket, onDraggingOverSocket, onExitingFromSocket;
    Event<Socket*> onEnabled, onDisabled;
    FrameworkEvent<> draggableEnter, draggableExit, draggableDrag, draggableStay, draggableDrop;
    FrameworkEvent<> handlerReceiving, handlerReceived, handlerRemoved, showContent, hideContent;
    FrameworkEventTransform SendEnterExitTarget, SendReceiveRemoveTarget, SendSnapPreviewTarget;
    Interogation<SocketHandlerBase*, const ZoneEventData*, const DraggableEventData*>
        shouldReceiveSocketHandler;
    Interogation<SocketHandlerBase*> shouldRemoveSocketHandler;

    // Its settings, and what it holds
    Ref<Zone> zone;
    Array<Ref<Collider2D>> colliders;       // when there are any, what is dropped must touch one of them
    // Changed through SocketHandlerBase::SetCurrentSocket, which appends at the end: A and then B
    // gives A, B. Editing it directly would leave the handler's currentSocket out of step. A
    // handler can also have this socket as its current one without being listed, when isElement
    // was false.
    List<Ref<SocketHandlerBase>> elements;  // the oldest first
    int maxAcceptedItems = -1;              // below 0: any number
    bool discardOldestItem = false;
    // Starts as 0, which is none of the named values: no restriction bit is set.
    ReceivingRestrictions receivingRestrictions{};
    bool snapSocketHandlers = true;
    bool allowSnapPreview = true;
    Array<Ref<SocketTag>> tags;
    ReceiveData receiveData;

private:
    void ListenToZone(bool listen);
    // These five take the same two arguments that Zone passes to its own events.
    void Zone_OnDraggableEnter(const ZoneEventData& stay, const DraggableEventData& drag);
    void Zone_OnDraggableStay(const ZoneEventData& stay, const DraggableEventData& drag);
    void Zone_OnDraggableDrag(const ZoneEventData& stay, const DraggableEventData& drag);
    void Zone_OnDraggableExit(const ZoneEventData& stay, const DraggableEventData& drag);
    void Zone_OnDraggableDrop(const ZoneEventData& stay, const DraggableEventData& drag);
    bool IsHovering(const DraggableEventData& drag) const;
    void StopHovering(SocketHandlerBase& handler, const ZoneEventData& stay, const DraggableEventData& drag);
    void TakeChildren();
    void SetElementsWithinReach(bool isWithinReach);
    void SetElementsActive(bool active, const std::vector<SocketHandlerBase*>& butNot);
    bool Holds(const SocketHandlerBase& handler) const;
    void PutBehindGuests(const SocketHandlerBase& handler);
    void Remove(SocketHandlerBase& handler, bool drop);
    // Takes a pointer to a member, so one method can serve all four events by which a handler
    // hears of others in its socket. The second argument is the one that comes or goes.
    void TellOthers(Event<SocketHandlerBase*> SocketHandlerBase::*event, SocketHandlerBase& about);
    SocketHandlerBase* HandlerOf(const GameObject* object, std::string_view asked,
                                 std::string_view missing = "SocketHandlerBase!") const;

    bool firstStart = true;
    bool disableElements = false;
    List<Ref<Rigidbody2D>> nonsimulatedElements;  // switched off together with the socket
    std::vector<Ref<Draggable>> draggables;       // that hover over it
};

// The names and numbers repeat the enum by hand, so a new or changed enumerator has to be entered
// here as well. RemoveItemOptions counts from 0 by position, and inserting an option in front
// would shift those after it.
template <>
inline constexpr auto EnumerationOf<Socket::ReceivingRestrictions> =
    Enumeration({"Core", "Framework.Core.Sockets.Socket+ReceivingRestrictions"},
                {{"ItemIsInside", 1}, {"PivotIsInside", 2}, {"DontUseThis", 4}, {"FitsInside", 8}});
template <>
inline constexpr auto EnumerationOf<Socket::RemoveItemOptions> = Enumeration(
    {"Core", "Framework.Core.Sockets.Socket+RemoveItemOptions"}, {{"First", 0}, {"Last", 1}, {"Random", 2}});
