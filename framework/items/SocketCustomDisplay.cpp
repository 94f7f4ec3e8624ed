/*
 * Keeps the things of a socket switched off as a stock, hands them out one at a time and decides
 * which may come back. A press or Spawn takes one out, and the socket's removal event then steps
 * the picture and tells the listeners. On the way back, ShouldReceive notes how a thing came,
 * Socket_Receiving keeps that for this thing, and Socket_Received hides it in the stock or puts it
 * out again. The picture follows either the count of things or the single events.
 */
#include "framework/items/SocketCustomDisplay.h"

#include "engine/Log.h"
#include "engine/time/Calls.h"
#include "framework/core/InputManager.h"

void SocketCustomDisplay::Describe(Description<SocketCustomDisplay>& type) {
    using Self = SocketCustomDisplay;
    type.Extends<Component>()
        .Saved("socket", &Self::socket)
        .Saved("refillWhenAllDestroyed", &Self::refillWhenAllDestroyed)
        .Saved("shouldReceive", &Self::shouldReceive)
        .Saved("generateAtPointer", &Self::generateAtPointer)
        .Saved("generateAtTransform", &Self::generateAtTransform)
        .Saved("beginFallAfter", &Self::beginFallAfter)
        .Saved("spawnRandom", &Self::spawnRandom)
        .Saved("socketEmpty", &Self::socketEmpty)
        .Saved("socketFull", &Self::socketFull)
        .Saved("itemGenerated", &Self::itemGenerated)
        .Saved("itemReceived", &Self::itemReceived)
        .Saved("initialItemsCount", &Self::initialItemsCount)
        .Saved("destroyedItems", &Self::destroyedItems)
        .Designers("Spawn", &Self::Spawn)
        .Raises("OnSocketFull", &Self::OnSocketFull)
        .Raises("OnItemGenerated", &Self::OnItemGenerated)
        .Raises("OnItemReceived", &Self::OnItemReceived)
        .Raises("OnSocketEmpty", &Self::OnSocketEmpty);
}

void SocketCustomDisplay::OnFirstFrame() {
    if (!socket) return Log::Warning(GetTypeName() + " missing Socket on " + GetName() + " object.", this);
    clickable = GetComponent<Clickable>();
    animator = GetComponent<ActionBaseAnimator>();
    if (animator) animator->Display(-1, 0);
    // The stock is taken before the socket's events are hooked up, so that putting in the first
    // things doesn't count as a return. It also sets initialItemsCount, which ShowsEachItem needs.
    TakeStock();
    if (ShowsEachItem()) {
        animator->OnAnimationChange += {this, &SocketCustomDisplay::Animator_OnChange};
        ShowStock();
    }
    socket->shouldReceiveSocketHandler += {this, &SocketCustomDisplay::ShouldReceive};
    socket->onReceivingHandlerBase += {this, &SocketCustomDisplay::Socket_Receiving};
    socket->onReceivedHandlerBase += {this, &SocketCustomDisplay::Socket_Received};
    socket->onRemovedHandlerBase += {this, &SocketCustomDisplay::Socket_Removed};
    if (clickable) clickable->onPointerDown += {this, &SocketCustomDisplay::Clickable_OnPointerDown};
}

// The socket may not have had its first frame yet.
void SocketCustomDisplay::TakeStock() {
    int count = 0;
    // A copy is walked, as receiving a child may change the list of children.
    for (Transform* child : std::vector(socket->GetTransform().GetChildren())) {
        auto* handler = child->GetComponent<SocketHandlerBase>();
        if (!handler || !child->GetComponent<Draggable>()) continue;
        if (!handler->InSocket())
            socket->TryToReceive(*handler, nullptr, nullptr, {.disableTweens = true, .isMuted = true});
        child->GetGameObject().SetActive(false);
        ++count;
    }
    // A count that was saved stays, so a stock that is partly handed out still knows its full
    // size: with 5 at first and 2 taken, count is 3 and initialItemsCount remains 5.
    if (initialItemsCount == -1) initialItemsCount = count;
}

// How full it looks

// With a picture for each number of things, it follows the stock. Otherwise it takes a step for each event.
bool SocketCustomDisplay::ShowsEachItem() const {
    const bool waitsForAll = refillWhenAllDestroyed && shouldReceive == ShouldReceiveOptions::ByRespawn;
    // The empty stock needs a picture, too: 4 things take 5 states.
    return animator && animator->stepByStep && !waitsForAll &&
           animator->AnimationStatesCount() == initialItemsCount + 1;
}

void SocketCustomDisplay::StepPicture(bool isEmptier) {
    if (!animator) return;
    if (ShowsEachItem()) return ShowStock();
    // Execute goes one step towards empty, Revert one step back.
    isEmptier ? animator->Execute() : animator->Revert();
}

void SocketCustomDisplay::Animator_OnChange(ActionBaseAnimator*, int, int) {
    // Put off, so that the next step doesn't start from within the animator's own event.
    CallLater(this, &SocketCustomDisplay::ShowStock, 0);
}

// The picture takes one step at a time, also when several come back at once, and none while the room is away.
void SocketCustomDisplay::ShowStock() {
    if (!animator || !socket) return;
    // With 5 at first and 3 left, 2 are missing. From index 0 the picture takes one step, the
    // animator's event leads back here, and the second step follows; then both numbers agree and
    // it rests. More things than at first count as none missing, and an index below 0 counts as 0.
    const int missing = std::max(initialItemsCount - socket->Count(), 0);
    const int shown = std::max(animator->currentIndex, 0);
    if (shown < missing) animator->Execute();
    if (shown > missing) animator->Revert();
}

// Handing out

void SocketCustomDisplay::Clickable_OnPointerDown(const DownInputData& finger) {
    if (!enabled) return;
    if (SocketHandlerBase* item = GenerateSocketItem()) {
        // It was switched off in the stock, so it has to be awake before it is moved or given to
        // the finger.
        item->GetGameObject().SetActive(true);
        auto* draggable = item->GetComponent<Draggable>();
        if (generateAtPointer && !generateAtTransform && draggable) {
            const Vector3 here(finger.worldPosition);  // elsewhere, a tap would count as a drag
            draggable->GetTransform().SetPosition(here);
            if (!InputManager::HandOver(*this, clickable, draggable, here))
                draggable->BeginFall();  // the finger is gone
        }
        Release(*item);
    }
    // This also runs when nothing came out, so each press on an empty stock raises the empty
    // events again.
    TellIfEmpty();
}

SocketHandlerBase* SocketCustomDisplay::Spawn() {
    SocketHandlerBase* item = GenerateSocketItem();
    if (item) {
        item->GetGameObject().SetActive(true);
        Release(*item);
    }
    TellIfEmpty();
    return item;
}

// Takes out the last thing, or a random one, and gives null without a socket. It doesn't switch
// the thing on: that is up to the caller, as in Spawn.
SocketHandlerBase* SocketCustomDisplay::GenerateSocketItem() {
    using enum Socket::RemoveItemOptions;
    return socket ? socket->TryToRemove(spawnRandom ? Random : Last, true, false, false) : nullptr;
}

Draggable* SocketCustomDisplay::GenerateDraggable() {
    SocketHandlerBase* item = GenerateSocketItem();
    return item ? item->GetComponent<Draggable>() : nullptr;
}

void SocketCustomDisplay::Release(SocketHandlerBase& item) {
    if (generateAtTransform && !generateAtPointer) item.GetTransform().SetParent(generateAtTransform);
    auto* draggable = item.GetComponent<Draggable>();
    if (beginFallAfter && draggable) draggable->BeginFall();
}

void SocketCustomDisplay::TellIfEmpty() {
    if (CanSpawn()) return;
    OnSocketEmpty();
    socketEmpty();
}

void SocketCustomDisplay::Socket_Removed(Socket*, SocketHandlerBase* item) {
    // Putting out a refused thing is no handing out, so it neither steps the picture nor raises
    // the events. Socket_Received sets refused just for the length of that removal.
    if (!enabled || refused.Get() == item) return;
    StepPicture(true);
    OnItemGenerated();
    itemGenerated();
}

// Taking back

bool SocketCustomDisplay::ShouldReceive(SocketHandlerBase*, const ZoneEventData* stay,
                                        const DraggableEventData* drag) {
    // With a zone or a drag event it was dropped; with neither, it came back by itself. Nothing is
    // turned away here, Socket_Received does that after the arrival.
    wasDropped = stay || drag;
    return true;
}

void SocketCustomDisplay::Socket_Receiving(Socket*, SocketHandlerBase* item, ReceiveData&) {
    std::erase(dropped, Ref(item));  // it may have been taken out before it arrived
    // Noted for this thing alone, since the question about another one may overwrite wasDropped
    // before it arrives.
    if (wasDropped) dropped.push_back(item);
}

void SocketCustomDisplay::Socket_Received(Socket*, SocketHandlerBase* item) {
    // The note is used up even while the component is disabled.
    const bool isDropped = std::erase(dropped, Ref(item)) > 0;
    if (!enabled) return;
    // With None neither case matches, so whatever comes is put out again.
    const bool isWelcome =
        shouldReceive == (isDropped ? ShouldReceiveOptions::ByDrop : ShouldReceiveOptions::ByRespawn);
    if (!isWelcome) {
        refused = item;
        socket->TryToRemove(*item, true);
        refused = nullptr;
        return;
    }
    if (!isDropped) ++destroyedItems;
    item->GetGameObject().SetActive(false);
    const bool isFull = destroyedItems == initialItemsCount;
    // When the picture waits for all, things that come back by themselves leave it alone until the
    // last: of 4 things, the first three returns change nothing, and the fourth shows it full at
    // once. Dropped things step it back one by one.
    if (isDropped || !refillWhenAllDestroyed) {
        StepPicture(false);
    } else if (animator && isFull) {
        animator->Display(0, 1);
    }
    OnItemReceived();
    itemReceived();
    if (!isFull) return;
    OnSocketFull();
    socketFull();
}
