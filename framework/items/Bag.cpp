/*
 * Opens and closes a container by switching its two lid objects and its socket together, and
 * decides what the socket may take. On the first frame it hooks itself to the events of the
 * draggable, the socket and the zones; from then on these drive it. The closed lid's own active
 * flag is the only record of whether it is open, so there is no second state to keep in step. An
 * item is measured before it is let in and turned after it was received, both by the same rule.
 */
#include "framework/items/Bag.h"

#include "engine/Log.h"
#include "engine/sound/AudioClip.h"
#include "engine/time/Calls.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/utility/Bounds.h"

void Bag::Describe(Description<Bag>& type) {
    type.Extends<Component>()
        .Saved("forceVerticalItems", &Bag::forceVerticalItems)
        .Saved("shrinkFactor", &Bag::shrinkFactor)
        .Saved("openAndCloseOnTap", &Bag::openAndCloseOnTap)
        .Saved("autoCloseWhenMoved", &Bag::autoCloseWhenMoved)
        .Saved("hideItemsWhenClosed", &Bag::hideItemsWhenClosed)
        .Saved("lidOpen", &Bag::lidOpen)
        .Saved("lidClosed", &Bag::lidClosed)
        .Saved("fullAudio", &Bag::fullAudio)
        .Designers("OpenBag", &Bag::OpenBag)
        .Designers("CloseBag", &Bag::CloseBag)
        .Designers("OpenOrCloseBag", &Bag::OpenOrCloseBag)
        .Designers("ShowItems", &Bag::ShowItems)
        .Designers("Wiggle", &Bag::Wiggle);
}

void Bag::OnFirstFrame() {
    auto* draggable = GetComponent<Draggable>();
    socket = GetGameObject().GetComponentInChildren<Socket>(true);
    // Both are needed by the handlers below, so without either nothing is hooked up and the
    // component switches itself off.
    if (!draggable || !socket) {
        Log::Error(std::string("You need a ") + (draggable ? "Socket" : "Draggable") +
                       " for the Bag to function on " + GetName() + "!",
                   this);
        return SetEnabled(false);
    }
    draggable->onPointerTap += {this, &Bag::Draggable_OnPointerTap};
    draggable->onPointerDrag += {this, &Bag::Draggable_OnPointerDrag};
    socket->shouldReceiveSocketHandler += {this, &Bag::ShouldReceive};
    socket->onReceivedHandlerBase += {this, &Bag::Socket_Received};
    socket->onRemovedHandlerBase += {this, &Bag::Socket_Removed};
    if (socket->zone) socket->zone->onDraggableDrop += {this, &Bag::Zone_OnDrop};
    // The zone on the bag itself counts only when size doesn't matter; otherwise the bag never
    // opens by itself for what is held over it.
    if (auto* outside = GetComponent<Zone>(); outside && TakesAnySize()) {
        outside->onDraggableEnter += {this, &Bag::Outside_OnEnter};
        outside->onDraggableExit += {this, &Bag::Outside_OnExit};
    }
    if (auto* input = ManagerRunner::Find<InputManager>()) input->everythingLetGo += {this, &Bag::EndWiggle};
    // The socket follows the lid as it was saved; otherwise a closed bag could start with a
    // working socket.
    socket->SetEnabled(IsOpen());
}

// The lid

void Bag::Draggable_OnPointerTap(const UpInputData&) {
    if (openAndCloseOnTap) OpenOrCloseBag();
}

void Bag::Draggable_OnPointerDrag(const DragInputData&) {
    if (autoCloseWhenMoved && IsOpen()) CloseBag();
}

// It opens for what is held over it, unless it is worn, and closes again when that goes elsewhere.
void Bag::Outside_OnEnter(const ZoneEventData&, const DraggableEventData& drag) {
    const auto* item = drag.draggable->GetComponent<DraggableSocketHandler>();
    // IsOpen is also true without a closed lid, so once it has said no, lidClosed is there to be
    // asked. A lid with its own flag on, but under an inactive parent, passes the first test and
    // is stopped by the second.
    if (IsOpen() || !lidClosed->IsActiveInHierarchy() || !item || !item->HasTag(socket->tags)) return;
    OpenBag();
    // Only the thing that made it open is remembered. A bag that was open already has no guest, so
    // it isn't closed when something leaves.
    guest = drag.draggable;
}

void Bag::Outside_OnExit(const ZoneEventData&, const DraggableEventData& drag) {
    if (guest == drag.draggable) CallLater(this, &Bag::SeeGuestOff, 0);  // once it is where it was let go
}

// Whoever carries the bag may have taken it. What lies beside it may be too much for it, and shows why.
void Bag::SeeGuestOff() {
    const Socket* place = guest ? GetSocketOf(*guest) : nullptr;
    // It stays open if the guest lies in this bag or in no socket at all. It closes if the guest
    // is gone, still in the hand or in another socket.
    if (!guest || guest->IsInHand() || (place && place != socket)) CloseBag();
    guest = nullptr;
}

void Bag::ShowItems() {
    if (socket && socket->Count() > 0) OpenBag();
}

void Bag::OpenClose(bool active) {
    // Designers can call this before the first frame, when the socket hasn't been looked up yet.
    // The search includes inactive objects, as the socket's object may be hidden.
    if (!socket) socket = GetGameObject().GetComponentInChildren<Socket>(true);
    if (lidOpen) lidOpen->SetActive(active);
    if (lidClosed) lidClosed->SetActive(!active);
    if (!socket) return;
    socket->SetEnabled(active);
    if (hideItemsWhenClosed) socket->GetGameObject().SetActive(active);
}

// What goes in

static Vector2 SizeOf(const SocketHandlerBase& item) {
    return CalculateBoundsFromRenderers(item.GetGameObject()).Size();
}

bool Bag::ShouldTurn(const SocketHandlerBase& item) const {
    const Vector2 size = SizeOf(item);
    // Dynamic turns an item of 3 by 1, but leaves one of 1 by 3 or 2 by 2 as it is.
    return forceVerticalItems == ForceVerticalItem::Always ||
           (forceVerticalItems == ForceVerticalItem::Dynamic && size.x > size.y);
}

bool Bag::ShouldReceive(SocketHandlerBase* item, const ZoneEventData* stay, const DraggableEventData*) {
    if (!IsOpen()) return false;
    // Without zone data there is nothing to measure against, so an open bag agrees.
    if (TakesAnySize() || !stay) return true;
    auto isInside = [this](Collider2D* collider) {
        return collider && socket->zone && &collider->GetGameObject() == &socket->zone->GetGameObject();
    };
    const auto inside = std::ranges::find_if(stay->OverlapingColliders, isInside);
    // Size counts only when the item is over the socket's own zone.
    if (inside == stay->OverlapingColliders.end()) return true;
    const Vector2 room = (*inside)->GetBounds().Size();
    Vector2 size = SizeOf(*item);
    // Measured as it will lie: with Dynamic, an item of 3 by 1 becomes 1 by 3 and fits a room of
    // 1.5 by 3.5. With Never it stays 3 wide and is refused.
    if (ShouldTurn(*item)) std::swap(size.x, size.y);
    return size.x <= room.x && size.y <= room.y;
}

void Bag::Socket_Received(Socket*, SocketHandlerBase* item) {
    auto* draggable = item->GetComponent<Draggable>();
    if (draggable && ShouldTurn(*item)) draggable->TransformRotate(90, 0.1f);
}

// Into a full bag nothing goes any more.
void Bag::Zone_OnDrop(const ZoneEventData&, const DraggableEventData& drag) {
    if (socket->Count() < socket->maxAcceptedItems) return;
    // What took the last place finds the bag full as well, but it wasn't turned away.
    if (GetSocketOf(*drag.draggable) == socket) return;
    Wiggle();
    SoundManager::PlayHere(fullAudio, *this);
}

void Bag::Wiggle() {
    // Each jump leads back to the position read here. Earlier jumps must be completed first, or an
    // item caught in mid-air would take that height for its resting place.
    EndWiggle();
    for (Transform* item : ListIn<Transform>(socket))
        JumpLocally(*item, item->GetLocalPosition(), 0.2f, 2, 0.4f);
}

void Bag::EndWiggle() {
    for (const Ref<Transform>& item : ListIn<Transform>(socket))
        if (item) CompleteTweens(*item);
}

// Outside, it jumps no more.
void Bag::Socket_Removed(Socket*, SocketHandlerBase* item) { KillTweens(item->GetTransform()); }
