/*
 * Runs a place that things snap into: it hears from a zone about dragged things, decides what it
 * takes, and tells listeners and the things themselves. On a drop, TryToReceive asks CanReceive,
 * marks the handler with this socket, raises the receiving events and then lets the handler
 * finish; removal goes through Remove. The list `elements` and the handler's current socket
 * describe the same holding from two sides, and `draggables` remembers what hovers. Listeners run
 * in the midst of these steps and may change either side, hence the copies and repeated checks.
 */
#include "framework/core/Socket.h"

#include "engine/Log.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/math/Random.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/Draggable.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/utility/ComponentExtensions.h"

void Socket::Describe(Description<Socket>& type) {
    type.Extends<Component, IHoldGameObject>()
        .Saved("draggableEnter", &Socket::draggableEnter)
        .Saved("draggableExit", &Socket::draggableExit)
        .Saved("draggableDrag", &Socket::draggableDrag)
        .Saved("draggableStay", &Socket::draggableStay)
        .Saved("draggableDrop", &Socket::draggableDrop)
        .Saved("handlerReceiving", &Socket::handlerReceiving)
        .Saved("handlerReceived", &Socket::handlerReceived)
        .Saved("handlerRemoved", &Socket::handlerRemoved)
        .Saved("showContent", &Socket::showContent)
        .Saved("hideContent", &Socket::hideContent)
        .Saved("SendEnterExitTarget", &Socket::SendEnterExitTarget)
        .Saved("SendReceiveRemoveTarget", &Socket::SendReceiveRemoveTarget)
        .Saved("SendSnapPreviewTarget", &Socket::SendSnapPreviewTarget)
        .Saved("zone", &Socket::zone)
        .Saved("colliders", &Socket::colliders)
        .Saved("elements", &Socket::elements)
        .Saved("maxAcceptedItems", &Socket::maxAcceptedItems)
        .Saved("discardOldestItem", &Socket::discardOldestItem)
        .Saved("receivingRestrictions", &Socket::receivingRestrictions)
        .Saved("snapSocketHandlers", &Socket::snapSocketHandlers)
        .Saved("allowSnapPreview", &Socket::allowSnapPreview)
        .Saved("tags", &Socket::tags)
        .Saved("receiveData", &Socket::receiveData)
        .Saved("firstStart", &Socket::firstStart)
        .Saved("disableElements", &Socket::disableElements)
        .SavedLate("nonsimulatedElements", &Socket::nonsimulatedElements)
        .CreationOrder(-10)  // its contents are in it before others start
        .Designers("TryToReceive", static_cast<bool (Socket::*)(GameObject*)>(&Socket::TryToReceive))
        .Designers("TryToReceive", static_cast<bool (Socket::*)(Transform*)>(&Socket::TryToReceive))
        .Designers("TryToRemove",
                   static_cast<bool (Socket::*)(GameObject*, bool, bool)>(&Socket::TryToRemove))
        .Designers("TryToRemove", static_cast<bool (Socket::*)(Draggable*, bool, bool)>(&Socket::TryToRemove))
        .Designers("TryToRemoveAll", &Socket::TryToRemoveAll)
        .Designers("DisableElements", &Socket::SetDisableElements)
        .Designers("EnableAllElements", &Socket::EnableAllElements)
        .Designers("DisableAllElements", &Socket::DisableAllElements)
        .Designers("ActivateAllElements", static_cast<void (Socket::*)()>(&Socket::ActivateAllElements))
        .Designers("DeactivateAllElements", static_cast<void (Socket::*)()>(&Socket::DeactivateAllElements))
        .Designers("SwapZone", &Socket::SwapZone)
        .Designers("ShowSprites", &Socket::ShowSprites)
        .Designers("HideSprites", &Socket::HideSprites)
        .Raises("onReceivingHandlerBase", &Socket::onReceivingHandlerBase)
        .Raises("onReceivedHandlerBase", &Socket::onReceivedHandlerBase)
        .Raises("onRemovedHandlerBase", &Socket::onRemovedHandlerBase)
        .Raises("onEnteringOverSocket", &Socket::onEnteringOverSocket)
        .Raises("onStayingOverSocket", &Socket::onStayingOverSocket)
        .Raises("onDraggingOverSocket", &Socket::onDraggingOverSocket)
        .Raises("onExitingFromSocket", &Socket::onExitingFromSocket)
        .Raises("OnEnabled", &Socket::onEnabled)
        .Raises("OnDisabled", &Socket::onDisabled);
}

// Repairs the two sides of the holding before the zone is heard, so the first event from a finger
// meets a list that agrees with its elements.
void Socket::OnCreated() {
    if (!receiveData.snapTransform) receiveData.snapTransform = &GetTransform();
    if (!zone) zone = GetGameObject().GetComponentInParent<Zone>(true);
    auto isElsewhere = [this](SocketHandlerBase* element) {
        // An element that says it is in another socket belongs there; one that is in none is kept
        // and told below that it is here.
        return !element || (element->InSocket() && element->GetCurrentSocket() != this);
    };
    // However many are dropped, this raises handlerRemoved once, with no handler to name.
    if (std::erase_if(elements, isElsewhere) > 0) DispatchRemovedEvent(nullptr);
    for (SocketHandlerBase* element : elements)  // a damaged save may know one side of the holding only
        element->SetCurrentSocket(this);
    if (zone) {
        ListenToZone(true);
    } else {
        const GameObject* holder = GetGameObject().GetParent();
        Log::Warning(GetName() + (holder ? " of " + holder->GetName() : "") + " in the scene " +
                     GetGameObject().GetScene()->GetName() +
                     " takes nothing from a finger: a Socket needs a Zone, beside it or above");
    }
}

void Socket::OnFirstFrame() {
    // firstStart is saved as false afterwards, so a room that is loaded again doesn't take its
    // children a second time.
    if (firstStart) TakeChildren();
    firstStart = false;
}

void Socket::OnEnabled() {
    // The list is emptied before the bodies come back, so the next enabling starts with none of
    // them.
    for (Rigidbody2D* body : std::exchange(nonsimulatedElements, {}))
        if (body) SetWithinReach(*body, true);
    onEnabled(this);
}

void Socket::OnDisabled() {
    for (SocketHandlerBase* element : elements) {
        auto* body = element ? element->GetComponent<Rigidbody2D>() : nullptr;
        // A body that is out of the simulation already isn't noted, so OnEnabled doesn't wake what
        // was switched off for another reason.
        if (!body || !body->IsSimulated()) continue;
        SetWithinReach(*body, false);
        nonsimulatedElements.push_back(body);
    }
    onDisabled(this);
}

// What lies in the socket in its scene becomes its contents, in silence.
void Socket::TakeChildren() {
    // Goes through a copy, because receiving can change who the children are.
    for (Transform* child : std::vector(GetTransform().GetChildren()))
        for (auto* handler : child->GetGameObject().GetComponents<DraggableSocketHandler>())
            if (!Holds(*handler))
                TryToReceive(*handler, nullptr, nullptr, {.disableTweens = true, .isMuted = true});
}

bool Socket::Holds(const SocketHandlerBase& handler) const {
    return std::ranges::any_of(elements, [&](SocketHandlerBase* element) { return element == &handler; });
}

int Socket::Count() const {
    // References to destroyed things can remain in the list as null, so its size may be more than
    // this.
    return static_cast<int>(
        std::ranges::count_if(elements, [](const auto& element) { return bool(element); }));
}

bool Socket::HasTag(const SocketTag* tag) const {
    return std::ranges::any_of(tags, [&](const auto& own) { return IsSameTag(own, tag); });
}

bool Socket::HasTag(const Array<Ref<SocketTag>>& any) const {
    return std::ranges::any_of(any, [&](const auto& tag) { return HasTag(tag.Get()); });
}

bool Socket::HasTag(std::string_view name, bool exactComparison) const {
    return std::ranges::any_of(tags, [&](const auto& own) { return HasName(own, name, exactComparison); });
}

bool Socket::IsHook() const {
    return std::ranges::any_of(tags, [](const SocketTag* tag) { return tag && tag->isHook; });
}

bool Socket::IsStand() const {
    // Without the first test a socket with no tags would count as a stand, as all_of is true for
    // an empty list. A null tag makes it false too.
    return !tags.empty() &&
           std::ranges::all_of(tags, [](const SocketTag* tag) { return tag && tag->isStand; });
}

// What its zone tells

void Socket::ListenToZone(bool listen) {
    // The zone must be set. Both directions have to name the same callbacks, or a socket that
    // leaves a zone would still hear it.
    zone->onDraggableEnter.Toggle({this, &Socket::Zone_OnDraggableEnter}, listen);
    zone->onDraggableExit.Toggle({this, &Socket::Zone_OnDraggableExit}, listen);
    zone->onDraggableStay.Toggle({this, &Socket::Zone_OnDraggableStay}, listen);
    zone->onDraggableDrag.Toggle({this, &Socket::Zone_OnDraggableDrag}, listen);
    zone->onDraggableDrop.Toggle({this, &Socket::Zone_OnDraggableDrop}, listen);
}

Zone* Socket::SwapZone(Zone* newZone) {
    // The old zone is left while `zone` still points to it. What hovered is forgotten without exit
    // events, and with a null zone the socket hears no finger until the next swap.
    if (zone) ListenToZone(false);
    draggables.clear();
    zone = newZone;
    if (zone) ListenToZone(true);
    return zone;
}

static std::vector<Ref<SocketHandlerBase>> HandlersOf(const DraggableEventData& drag) {
    if (!drag.draggable) return {};
    // Kept as Ref, since a listener may destroy a handler while the callers go through them; that
    // is why they test it again after raising events.
    auto handlers = drag.draggable->GetGameObject().GetComponents<SocketHandlerBase>();
    return {handlers.begin(), handlers.end()};
}

void Socket::Zone_OnDraggableEnter(const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled) return;
    for (const Ref<SocketHandlerBase>& handler : HandlersOf(drag)) {
        // The thing is noted as hovering by its first receivable handler, so a second handler on
        // the same object gets no enter event.
        if (!handler || !CanReceive(*handler, &stay, &drag) || IsHovering(drag)) continue;
        onEnteringOverSocket(this, handler, stay, drag);
        draggableEnter();
        SendEnterExitTarget(&drag.draggable->GetTransform());
        if (handler) handler->OnOverSocketEnter(*this, stay, drag);
        draggables.push_back(drag.draggable);
    }
}

void Socket::Zone_OnDraggableStay(const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled) return;
    for (const Ref<SocketHandlerBase>& handler : HandlersOf(drag)) {
        if (!handler) continue;
        // The answer can change while the finger stays, for instance when the socket fills up:
        // then hovering ends here, and it starts below once there is room.
        if (!CanReceive(*handler, &stay, &drag)) {
            StopHovering(*handler, stay, drag);
            continue;
        }
        if (!IsHovering(drag)) {
            // What designers wire to a newcomer isn't for one that was here before there was room.
            onEnteringOverSocket(this, handler, stay, drag);
            if (handler) handler->OnOverSocketEnter(*this, stay, drag);
            draggables.push_back(drag.draggable);
        }
        onStayingOverSocket(this, handler, stay, drag);
        draggableStay();
        if (handler) handler->OnOverSocketStay(*this, stay, drag);
    }
}

void Socket::Zone_OnDraggableDrag(const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled) return;
    for (const Ref<SocketHandlerBase>& handler : HandlersOf(drag)) {
        if (!handler || !CanReceive(*handler, &stay, &drag) || !IsHovering(drag)) continue;
        onDraggingOverSocket(this, handler, stay, drag);
        draggableDrag();
        if (handler) handler->OnOverSocketDrag(*this, stay, drag);
    }
}

void Socket::Zone_OnDraggableExit(const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled) return;
    for (const Ref<SocketHandlerBase>& handler : HandlersOf(drag))
        if (handler) StopHovering(*handler, stay, drag);
}

void Socket::Zone_OnDraggableDrop(const ZoneEventData& stay, const DraggableEventData& drag) {
    if (!enabled) return;
    // One drop is one receiving: the first handler that gets in ends the search.
    for (const Ref<SocketHandlerBase>& handler : HandlersOf(drag))
        if (handler && TryToReceive(*handler, &stay, &drag)) return;
}

bool Socket::IsHovering(const DraggableEventData& drag) const {
    return std::ranges::find(draggables, drag.draggable) != draggables.end();
}

void Socket::StopHovering(SocketHandlerBase& handler, const ZoneEventData& stay,
                          const DraggableEventData& drag) {
    if (!IsHovering(drag)) return;
    onExitingFromSocket(this, &handler, stay, drag);
    draggableExit();
    SendEnterExitTarget(&drag.draggable->GetTransform());
    handler.OnOverSocketExit(*this, stay, drag);
    // Erased after the events, so the thing still counts as hovering while they run. Dead entries
    // go with it.
    std::erase_if(draggables, [&](const auto& hovering) { return !hovering || hovering == drag.draggable; });
}

// Receiving

bool Socket::CanReceive(SocketHandlerBase& handler, const ZoneEventData* stay,
                        const DraggableEventData* drag) {
    // A thing has to leave its socket before it can enter one, this one included.
    if (!enabled || !handler.IsEnabled() || handler.InSocket()) return false;
    if (GetTransform().IsChildOf(handler.GetTransform())) return false;  // nothing goes into itself
    // A limit of 0 closes the socket. A full one says yes here when it may discard, and
    // TryToReceive makes the room.
    if (maxAcceptedItems == 0 || (IsFull() && !discardOldestItem)) return false;
    auto isTouched = [&](Collider2D* collider) { return stay->IsTouched(collider); };
    // Tested only for a zone event; when no colliders are named, being in the zone is enough.
    if (stay && !colliders.empty() && std::ranges::none_of(colliders, isTouched)) return false;
    if (shouldReceiveSocketHandler.AnyFalse(&handler, stay, drag)) return false;
    return handler.ShouldBeReceivedBySocket(*this, stay, drag);
}

bool Socket::TryToReceive(SocketHandlerBase& handler, const ZoneEventData* stay,
                          const DraggableEventData* drag, ReceivingSetting setting) {
    if (!CanReceive(handler, stay, drag) || handler.OnlyHoverAndDontReceive(*this)) return false;
    // ignoreMaxLimit spares the oldest from being thrown out, but doesn't get a thing into a full
    // socket that may not discard: CanReceive has refused it by then.
    if (!setting.ignoreMaxLimit && IsFull() && discardOldestItem)
        TryToRemove(**std::ranges::find_if(elements, std::identity()), true);  // the oldest that still lives

    // Set before the first event, so that listeners already find it here and the test further down
    // can see whether one of them took it out.
    handler.SetCurrentSocket(this);
    if (setting.sendElementEvent) TellOthers(&SocketHandlerBase::onSocketReceivingAction, handler);
    ReceiveData data = receiveData.Duplicate();
    // Both settings must be in the copy before ReceivingBySocket gets it.
    if (setting.disableTweens) data.snapDuration = 0;
    if (setting.isMuted) data.receiveVolume = 0;
    handler.ReceivingBySocket(*this, stay, data);
    onReceivingHandlerBase(this, &handler, data);
    handlerReceiving();
    SendReceiveRemoveTarget(&handler.GetTransform());
    if (handler.GetCurrentSocket() != this) return true;  // whoever heard of it took it out again
    handler.SetCurrentSocket(this, setting.addToElementList);
    if (setting.isBehindGuests) PutBehindGuests(handler);
    handler.ReceivedBySocket(*this, stay, data);
    if (setting.sendElementEvent) TellOthers(&SocketHandlerBase::onSocketReceivedAction, handler);
    UpdateSorting();
    return true;
}

// Those that don't belong there.
void Socket::PutBehindGuests(const SocketHandlerBase& handler) {
    // A guest is a Draggable whose originalParent is not this socket; elements without a Draggable
    // are none.
    const auto isGuest = [this](const SocketHandlerBase* element) {
        const auto* thing = element ? element->GetComponent<Draggable>() : nullptr;
        return thing && thing->originalParent.GetStoredComponent() != this;
    };
    const auto place = std::ranges::find(elements, &handler);
    // With A at home here, a guest G, then B and the newcomer N, the order A G B N becomes A N G
    // B. Without a guest before it, find_if stops at N and nothing moves.
    if (place != elements.end())
        std::rotate(std::find_if(elements.begin(), place, isGuest), place, place + 1);
}

void Socket::DispatchReceivedEvent(SocketHandlerBase* handler) {
    if (!handler) return;
    // Out of reach before the listeners hear of it, so they meet the element in its final state.
    if (disableElements) SetWithinReach(*handler, false);
    onReceivedHandlerBase(this, handler);
    handlerReceived();
    SendReceiveRemoveTarget(&handler->GetTransform());
}

void Socket::UpdateSorting() {
    // A null entry uses up its number: for A, null, C the orders are 0 and 2, and the later one
    // still comes in front.
    for (int order = 0; order < static_cast<int>(elements.size()); ++order)
        if (auto* group = elements[order] ? elements[order]->GetComponent<SortingGroup>() : nullptr)
            group->sortingOrder = order;
}

void Socket::TellOthers(Event<SocketHandlerBase*> SocketHandlerBase::*event, SocketHandlerBase& about) {
    // Told from a copy, as a listener may add or remove elements; the one it is about isn't told
    // of itself.
    for (SocketHandlerBase* element : std::vector(elements))
        if (element && element != &about) (element->*event)(&about);
}

// Removing

bool Socket::CanRemove(SocketHandlerBase& handler) {
    return enabled && !shouldRemoveSocketHandler.AnyFalse(&handler) &&
           handler.ShouldBeRemovedFromSocket(*this);
}

bool Socket::TryToRemove(SocketHandlerBase& handler, bool drop, bool supressErrors) {
    if (!Holds(handler) && handler.GetCurrentSocket() != this) {  // one that came in silence is not listed
        // Asking for what isn't here throws unless supressErrors is set; a refusal by CanRemove
        // below is a plain false.
        if (supressErrors) return false;
        throw std::invalid_argument("The item you are trying to remove " + handler.GetName() +
                                    " is not in the socket list!");
    }
    if (!CanRemove(handler)) return false;
    handler.RemovingFromSocket(*this);
    Remove(handler, drop);
    return true;
}

void Socket::Remove(SocketHandlerBase& handler, bool drop) {
    // Noted first, because the steps below can take it off the list, and the second event must go
    // to the others just as the first did.
    const bool isListed = Holds(handler);
    if (isListed) TellOthers(&SocketHandlerBase::onSocketRemovingAction, handler);
    // A listener may have put it into another socket by now, which must not be cleared.
    if (handler.GetCurrentSocket() == this) handler.SetCurrentSocket(nullptr);
    handler.RemovedFromSocket(*this, drop);
    if (isListed) TellOthers(&SocketHandlerBase::onSocketRemovedAction, handler);
    if (drop) handler.DropInFront(zone);
    DispatchRemovedEvent(&handler);
}

void Socket::DispatchRemovedEvent(SocketHandlerBase* handler) {
    if (handler) {
        // Undoes what DispatchReceivedEvent did, so a thing taken out can be reached again.
        if (disableElements) SetWithinReach(*handler, true);
        onRemovedHandlerBase(this, handler);
        SendReceiveRemoveTarget(&handler->GetTransform());
    }
    handlerRemoved();
}

SocketHandlerBase* Socket::TryToRemove(RemoveItemOptions option, bool drop, bool supressErrors,
                                       bool skipChecks) {
    // Removal changes `elements`, so the choice is made from a copy. A candidate that refuses is
    // crossed out and the next is picked, until one goes or none is left.
    std::vector<Ref<SocketHandlerBase>> candidates = elements;
    std::erase_if(candidates, [](SocketHandlerBase* element) { return !element; });
    while (!candidates.empty()) {
        const int last = static_cast<int>(candidates.size()) - 1;
        // The upper end has to be exclusive: with 3 candidates, Range(0, 3) must pick from 0 to 2.
        // An unknown option gives -1 and throws, though not when the socket is empty.
        const int pick = option == RemoveItemOptions::First    ? 0
                         : option == RemoveItemOptions::Last   ? last
                         : option == RemoveItemOptions::Random ? Random::Range(0, last + 1)
                                                               : -1;
        if (pick < 0)
            throw std::logic_error(GetTypeName() +
                                   "Invalid receive option: " + std::to_string(static_cast<int>(option)));
        SocketHandlerBase* handler = candidates[pick];
        candidates.erase(candidates.begin() + pick);
        // With skipChecks neither CanRemove nor RemovingFromSocket is called, so nobody can
        // refuse.
        if (handler && skipChecks) Remove(*handler, drop);
        if (handler && (skipChecks || TryToRemove(*handler, drop, supressErrors))) return handler;
    }
    return nullptr;
}

bool Socket::TryToRemoveAll(bool drop, bool supressErrors) {
    // From the end, so that an element leaving doesn't shift those still to come. A listener may
    // remove more than one, hence the test of the index against the size.
    for (int i = static_cast<int>(elements.size()) - 1; i >= 0; --i)
        if (i < static_cast<int>(elements.size()) && elements[i])
            TryToRemove(*elements[i], drop, supressErrors);
    return Count() == 0;
}

// By scene object

// The receivable side of an object. The log tells when it has none.
SocketHandlerBase* Socket::HandlerOf(const GameObject* object, std::string_view asked,
                                     std::string_view missing) const {
    // A null object ends here too, logged as "none", so the callers need no test of their own.
    auto* handler = object ? object->GetComponent<SocketHandlerBase>() : nullptr;
    if (!handler)
        Log::Warning(GetTypeName()
                         .append(asked)
                         .append("<b>")
                         .append(object ? object->GetName() : "none")
                         .append("</b> missing ")
                         .append(missing));
    return handler;
}

bool Socket::TryToReceive(GameObject* object) {
    SocketHandlerBase* handler = HandlerOf(object, " TryToReceive() ");
    return handler && TryToReceive(*handler);
}

bool Socket::TryToReceive(Transform* object) {
    return TryToReceive(object ? &object->GetGameObject() : nullptr);
}

bool Socket::TryToRemove(Draggable* object, bool drop, bool supressErrors) {
    return TryToRemove(object ? &object->GetGameObject() : nullptr, drop, supressErrors);
}

bool Socket::TryToRemove(GameObject* object, bool drop, bool supressErrors) {
    SocketHandlerBase* handler = HandlerOf(object, "TryToRemove() ");
    return handler && TryToRemove(*handler, drop, supressErrors);
}

bool Socket::CanHold(GameObject& object) {
    auto* handler = object.GetComponent<SocketHandlerBase>();
    // Asked without zone or drag, so the collider test is passed over and the listeners get null
    // for both.
    return handler && CanReceive(*handler);
}

// What stands there by now keeps its place.
void Socket::HoldMe(GameObject& object) {
    // The result of TryToReceive is dropped here; IsHoldingMe tells whether the thing is listed.
    if (auto* handler = HandlerOf(&object, "", "Socket Handler Base. Can't HoldMe(GameObject go)."))
        TryToReceive(*handler, nullptr, nullptr, {.disableTweens = true, .isBehindGuests = IsStand()});
}

bool Socket::IsHoldingMe(GameObject& object) {
    auto* handler = HandlerOf(&object, "", "Socket Handler Base. Can't check IsHoldingMe().");
    return handler && Holds(*handler);
}

// Its contents as a whole

void Socket::SetDisableElements(bool disable) {
    // The flag is for those that come and go later, by way of DispatchReceivedEvent and
    // DispatchRemovedEvent; the call below is for those inside now.
    disableElements = disable;
    SetElementsWithinReach(!disable);
}

void Socket::SetElementsWithinReach(bool isWithinReach) {
    for (SocketHandlerBase* element : elements)
        if (element) SetWithinReach(*element, isWithinReach);
}

void Socket::SetElementsActive(bool active, const std::vector<SocketHandlerBase*>& butNot) {
    // Copied as Ref, because switching an object on or off can run code that changes the list or
    // destroys elements.
    for (const Ref<SocketHandlerBase>& element : std::vector(elements))
        if (element && std::ranges::find(butNot, element.Get()) == butNot.end())
            element->GetGameObject().SetActive(active);
}

void Socket::ShowSprites() {
    SetSpritesActive(*this, true);
    showContent();
}

void Socket::HideSprites() {
    // The sprites are switched before the designers' event, so its listeners find the content
    // hidden already.
    SetSpritesActive(*this, false);
    hideContent();
}
