/*
 * A socket that shows one of its things and keeps the others at scale 0, out of reach. When a
 * thing arrives, all are hidden and the next is shown at once. When one leaves, StartShowProcess
 * hides the rest and plans the next showing after nextItemDelay. Both happen only with
 * autoShowHide; otherwise the designers' calls drive it.
 */
#include "framework/items/SocketQueueDisplay.h"

#include "engine/math/Random.h"
#include "engine/time/Calls.h"

// The cast picks the overload without parameters, so that planning and cancelling name the same
// function.
constexpr auto ShowNext = static_cast<void (SocketQueueDisplay::*)()>(&SocketQueueDisplay::ShowNextInQueue);

void SocketQueueDisplay::Describe(Description<SocketQueueDisplay>& type) {
    using Self = SocketQueueDisplay;
    type.Extends<Socket>()
        .Saved("nextItemDelay", &Self::nextItemDelay)
        .Saved("type", &Self::type)
        .Saved("autoShowHide", &Self::autoShowHide)
        .Saved("queueItemBecameVisible", &Self::queueItemBecameVisible)
        .Saved("queueEmpty", &Self::queueEmpty)
        .Saved("_showInvokeCalled", &Self::showInvokeCalled)
        .Saved("_lastEnabledItem", &Self::lastEnabledItem)
        .Designers("ShowNextInQueue", ShowNext)
        .Designers("HideQueueItems", &Self::HideQueueItems)
        .Designers("StartShowProcess", &Self::StartShowProcess)
        .Raises("onQueueItemBecameVisible", &Self::onQueueItemBecameVisible)
        .Raises("onQueueEmpty", &Self::onQueueEmpty);
}

void SocketQueueDisplay::OnCreated() {
    Socket::OnCreated();
    onReceivedHandlerBase += {this, &SocketQueueDisplay::Received};
    onRemovedHandlerBase += {this, &SocketQueueDisplay::Removed};
    // A showing that was still due when it was saved is planned anew, with the full delay.
    if (showInvokeCalled) StartShowProcess();
}

static void Show(const SocketHandlerBase& item, float scale, bool isWithinReach) {
    if (auto* draggable = item.GetComponent<Draggable>())
        draggable->TransformScale({scale, scale}, 0).Complete();  // also when it is growing just now
    // Set directly as well, for things without a Draggable and for the third axis, which the scale
    // above leaves out.
    item.GetTransform().SetLocalScale({scale, scale, scale});
    SetWithinReach(item, isWithinReach);
}

void SocketQueueDisplay::Received(Socket*, SocketHandlerBase*) {
    if (!autoShowHide) return;
    HideQueueItems();
    ShowNextInQueue(true);
    // ShowNextInQueue hides nothing itself, so a showing still planned by a removal could bring
    // out a second thing, as with Random.
    CancelCalls(this, ShowNext);
}

// What was hidden until now must not stay so elsewhere.
void SocketQueueDisplay::Removed(Socket*, SocketHandlerBase* item) {
    const auto* draggable = item ? item->GetComponent<Draggable>() : nullptr;
    // Show writes exactly 0, so an exact comparison finds what it hid.
    const bool isHidden = draggable && draggable->GetTransform().GetLocalScale() == Vector3();
    if (isHidden && draggable->IsInPlay()) Show(*item, 1, true);
    if (!autoShowHide) return;
    StartShowProcess();
    if (Count() > 0) return;
    onQueueEmpty();
    queueEmpty();
}

void SocketQueueDisplay::HideQueueItems() {
    for (SocketHandlerBase* element : elements)
        if (element) Show(*element, 0, false);
}

Draggable* SocketQueueDisplay::ShowNextInQueue(bool enableColliders) {
    std::vector<SocketHandlerBase*> held(elements.begin(), elements.end());
    std::erase(held, nullptr);
    if (held.empty()) return nullptr;
    // Of A, B and C, FIFO takes A, Random any of them, and otherwise it is C. Empty entries are
    // gone by now, so none is picked.
    SocketHandlerBase* next = type == QueueType::FIFO     ? held.front()
                              : type == QueueType::Random ? Random::Pick(held)
                                                          : held.back();
    showInvokeCalled = false;
    Show(*next, 1, enableColliders);
    lastEnabledItem = next->GetComponent<Draggable>();
    onQueueItemBecameVisible(lastEnabledItem);
    queueItemBecameVisible();
    return lastEnabledItem;
}

void SocketQueueDisplay::StartShowProcess() {
    HideQueueItems();
    // Only one showing is planned at a time, and each call starts the delay afresh: with a delay
    // of 2 and removals at 0 and 1.5, the next thing shows at 3.5.
    CancelCalls(this, ShowNext);
    CallLater(this, ShowNext, nextItemDelay);
    showInvokeCalled = true;
}
