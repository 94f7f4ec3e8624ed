/*
 * Piles up things of one kind by hanging each under a "Stack" object of the one below. A drop on a
 * zone, in the air or on the ground looks for something that ShouldGoIntoStack accepts, and
 * AddToStack then calls Join, which links, places and counts. LeaveStack is the way back, taken on
 * lifting, destruction and respawning. Both sides share stackableParent, stackSize, the collider
 * offset and the gravity flag, so what one changes the other has to restore. While something is
 * dragged over a possible partner, that one is tinted.
 */
#include "framework/items/DraggableStackable.h"

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/Holding.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/Socket.h"
#include "framework/items/Bag.h"

constexpr float DropReach = 0.7f;  // down to what it is let go above, and to nothing below a table

void DraggableStackable::Describe(Description<DraggableStackable>& type) {
    using Self = DraggableStackable;
    type.Extends<Component>()
        .Saved("KeyTag", &Self::KeyTag)
        .Saved("canStack", &Self::canStack)
        .Saved("canStackOnTopOfThis", &Self::canStackOnTopOfThis)
        .Saved("stackLimit", &Self::stackLimit)
        .Saved("stackingSound", &Self::stackingSound)
        .Saved("stackHeightOffset", &Self::stackHeightOffset)
        .Saved("stackCollidersOffset", &Self::stackCollidersOffset)
        .Saved("stackTopColor", &Self::stackTopColor)
        .Saved("stack", &Self::stack)
        .Saved("editorStack", &Self::editorStack)
        .Saved("_stackableParent", &Self::stackableParent)
        .Saved("_inStack", &Self::inStack)
        .Saved("_originalColliderOffset", &Self::originalColliderOffset)
        .Saved("_stackSize", &Self::stackSize)
        .Saved("_firstStart", &Self::firstStart);
}

void DraggableStackable::OnCreated() {
    draggable = GetComponent<Draggable>();
    if (!draggable)
        return Log::Error(GetTypeName() + " missing draggable on " + GetGameObject().Object::Describe(),
                          this);
    // Without a kind the component is disabled and subscribes to nothing.
    if (!KeyTag) {
        Log::Error(GetTypeName() + " needs a unique KeyTag: " + GetGameObject().Object::Describe(), this);
        return SetEnabled(false);
    }
    draggable->onZoneDrag += {this, &DraggableStackable::Draggable_OnZoneDrag};
    draggable->onZoneExit += {this, &DraggableStackable::Draggable_OnZoneExit};
    draggable->onZoneDrop += {this, &DraggableStackable::Draggable_OnZoneDrop};
    draggable->droppedInAir += {this, &DraggableStackable::Draggable_DroppedInAir};
    draggable->placedOnGround += {this, &DraggableStackable::Draggable_PlacedOnGround};
    draggable->onPointerMoved += {this, &DraggableStackable::Draggable_OnPointerMoved};
    draggable->onDestroyed += {this, &DraggableStackable::Draggable_OnDestroyed};
    draggable->onRespawned += {this, &DraggableStackable::DraggableStackable_OnRespawned};
    if (auto* handler = GetComponent<DraggableSocketHandler>()) {
        handler->shouldBeReceivedBySocket += {this, &DraggableStackable::ShouldBeReceivedBySocket};
        handler->onReceivingBySocket += {this, &DraggableStackable::Handler_ReceivingBySocket};
    }
    // stackableParent is saved while subscriptions are made anew, so a restored pile has to listen
    // to the thing below again.
    ListenToParent(true);
}

void DraggableStackable::OnFirstFrame() {
    // firstStart is saved too, so the prepared pile is built once and not again after loading.
    if (firstStart) BuildStack();
    firstStart = false;
    // A restored pile does not go through Join, so the sockets it covers are switched off here.
    if (stackableParent) ToggleChildrenSockets(false);
}

// Gives the first stackable found below the Stack object. Each further one hangs under the one
// before it, so following this call from item to item climbs the pile.
DraggableStackable* DraggableStackable::GetItemInStack() const {
    return stack ? stack->GetComponentInChildren<DraggableStackable>() : nullptr;
}

std::vector<DraggableStackable*> DraggableStackable::GetStackbales() const {
    if (!stack) return {};
    return stack->GetComponentsInChildren<DraggableStackable>(true);
}

void DraggableStackable::BuildStack() {
    // This also keeps size() - 1 from wrapping around to a huge index.
    if (editorStack.empty()) return;
    Component* holder = GetGameObject().GetComponentInParent<PlacementCollider>(true);
    if (!holder) holder = GetGameObject().GetComponentInParent<Socket>(true);
    // Works from the top down: with a, b, c in the list, c joins b first, then b joins a and
    // brings c along. A gap in the list skips both pairs it belongs to.
    for (std::size_t i = editorStack.size() - 1; i > 0; --i) {
        if (!editorStack[i] || !editorStack[i - 1]) continue;
        editorStack[i]->Join(*editorStack[i - 1]);
        if (holder && editorStack[i]->draggable) editorStack[i]->draggable->SetOriginalParent(holder);
    }
}

// Held over another one

// A mere tap beside another one enters its zone, too, and leaves it only with the next press.
void DraggableStackable::Draggable_OnZoneDrag(const ZoneEventData& stay, const DraggableEventData&) {
    auto* other = stay.Zone ? stay.Zone->GetComponent<DraggableStackable>() : nullptr;
    if (!enabled || !other || HasItemInStack() || !ShouldGoIntoStack(*other)) return;
    // Drag events repeat over the same zone; each partner is tinted and listed once.
    if (std::ranges::count(tintedStackable, Ref(other))) return;
    other->TintSprite(stackTopColor);
    tintedStackable.push_back(other);
}

void DraggableStackable::Draggable_OnZoneExit(const ZoneEventData& stay, const DraggableEventData&) {
    if (!enabled || !stay.Zone || !stay.Zone->GetComponent<DraggableStackable>()) return;
    // Leaving one stackable zone clears every tint. Where another zone still applies, the next
    // drag event tints it again.
    for (const Ref<DraggableStackable>& other : std::exchange(tintedStackable, {}))
        if (other) other->ResetTint();
}

// Another one may be held over it, too.
void DraggableStackable::TintSprite(Color color) {
    auto* sprite = GetGameObject().GetComponentInChildren<SpriteRenderer>();
    if (!enabled || !sprite) return;
    // Kept from the first tint only. If a white thing is tinted green twice, the second call would
    // otherwise store green, and ResetTint could not bring back white.
    if (!originalSpriteColor) originalSpriteColor = sprite->color;
    sprite->color = color;
}

void DraggableStackable::ResetTint() {
    auto* sprite = GetGameObject().GetComponentInChildren<SpriteRenderer>();
    if (!enabled || !sprite || !originalSpriteColor) return;
    sprite->color = *originalSpriteColor;
    originalSpriteColor.reset();
}

// What a place doesn't take won't come in on top of what it holds.
static bool IsRefusedBy(const Socket* place, SocketHandlerBase* thing) {
    return place && thing && place->shouldReceiveSocketHandler.AnyFalse(thing, nullptr, nullptr);
}

// Asks whether this thing may be laid on top, which must be the uppermost of its pile. It changes
// nothing, so it serves for tinting as well as for dropping.
bool DraggableStackable::ShouldGoIntoStack(const DraggableStackable& top) const {
    // With a limit of 3, a pile whose top has stackSize 2 still takes one more, and at 3 it
    // refuses. -1 means no limit, while 0 and other negative values refuse every pile. The limit
    // that counts is that of the thing being added.
    if (stackLimit != -1 && (stackLimit <= 0 || top.stackSize >= stackLimit)) return false;
    // The keys are compared by value. Two things without a key count as the same kind, one with
    // and one without do not.
    const bool isSameKind = KeyTag && top.KeyTag ? *KeyTag == *top.KeyTag : !KeyTag && !top.KeyTag;
    if (top.HasItemInStack() || !isSameKind || !top.canStackOnTopOfThis || !canStack) return false;
    if (top.GetGameObject().GetComponentInParent<Bag>(true)) return false;  // a bag counts what goes in
    const auto* place = top.GetGameObject().GetComponentInParent<Socket>(true);
    if (IsRefusedBy(place, GetComponent<SocketHandlerBase>())) return false;
    const auto* socket = top.GetGameObject().GetComponentInChildren<Socket>();
    // A thing whose own socket is occupied, such as a filled plate, cannot be covered.
    return !socket || socket->Count() == 0;
}

// Dropped there

void DraggableStackable::Draggable_OnZoneDrop(const ZoneEventData& stay, const DraggableEventData&) {
    const bool isTaken = stackableParent || HasItemInStack();  // by the last zone, or as a pile of its own
    if (!enabled || isTaken || !stay.Zone || !stay.Zone->GetComponent<DraggableStackable>()) return;
    // The zone may belong to the lowest thing of a pile. Its children include all that lies on it,
    // and as ShouldGoIntoStack refuses whatever carries something, the search ends at the top.
    for (auto* other : stay.Zone->GetGameObject().GetComponentsInChildren<DraggableStackable>())
        if (other != this && ShouldGoIntoStack(*other)) return AddToStack(*other);
}

// A child who lets it go a little above another one builds a tower, too.
void DraggableStackable::Draggable_DroppedInAir() {
    if (!enabled || stackableParent || HasItemInStack() || draggable->IsThrown()) return;
    const BlockerHits below = Draggable::GetBlockersBelow(GetTransform().GetPosition(), DropReach);
    for (auto* other : IBlockerExtensions::GetSortedBlockers<DraggableStackable>(below.blockers))
        if (other != this && ShouldGoIntoStack(*other)) return AddToStack(*other);
}

// The shelf behind a stack does not get what was just dropped on it.
bool DraggableStackable::ShouldBeReceivedBySocket(Socket*, const ZoneEventData*,
                                                  const DraggableEventData* drag) {
    // Only a drop by hand is refused, and only once a pile has taken the thing. Calls without drag
    // data pass, so code can still put a stacked thing into a socket.
    return !drag || !stackableParent;
}

// A block that goes through its hole leaves outside what lay on it.
void DraggableStackable::Handler_ReceivingBySocket(Socket* place) {
    for (auto* carried : GetGameObject().GetComponentsInChildren<SocketHandlerBase>()) {
        // Looks for the first carried thing that the place refuses; the received thing itself is
        // skipped. The return below ends the search there, since the hierarchy has changed by then
        // and the rest has moved along.
        if (&carried->GetGameObject() == &GetGameObject() || !IsRefusedBy(place, carried)) continue;
        if (auto* block = carried->GetComponent<DraggableStackable>()) block->LeaveStack();
        TakeOutOfSocket(*carried);
        carried->GetTransform().SetParent(nullptr);
        return carried->DropInFront(place->zone);  // with all that lies on it
    }
}

void DraggableStackable::AddToStack(DraggableStackable& parent) {
    Join(parent);
    // Join does nothing when this is disabled or has no draggable, so the link is checked before
    // the sound is played.
    if (stackableParent == &parent) SoundManager::PlayHere(stackingSound, *this);
}

void DraggableStackable::Join(DraggableStackable& parent) {
    if (!enabled || !draggable) return;
    // Leaves its socket before it gets a new parent, so that the socket does not go on counting
    // it.
    TakeOutOfSocket(*this);
    stackableParent = &parent;
    inStack = true;
    // The holder is made with the first thing laid on and then kept. It goes under the first child
    // if there is one, which makes the pile follow that child's movement.
    if (!parent.stack) {
        Transform& above = parent.GetTransform();
        parent.stack =
            &GameObject::Make("Stack", above.GetChildren().empty() ? above : *above.GetChildren().front());
    }
    draggable->CancelReceivingTransforms();
    // The parent comes first, because the position and scale that follow are relative to it.
    GetTransform().SetParent(&parent.stack->GetTransform());
    GetTransform().SetLocalPosition({0, stackHeightOffset, 0});
    GetTransform().SetLocalScale({1, 1, 1});
    if (auto* box = GetComponent<BoxCollider2D>()) {
        // LeaveStack puts this offset back, so it has to be read before the new one is set.
        originalColliderOffset = box->GetOffset();
        box->SetOffset({0, stackCollidersOffset});
    }
    draggable->ignoreGravity = true;
    draggable->Rest();
    // Both get the same number: on a lone thing with 1, the lower and the upper one become 2. A
    // third on top of the upper one makes these two 3, so the top holds the height that the limit
    // is compared with.
    stackSize = ++parent.stackSize;
    ListenToParent(true);
    // Needs stackableParent, which is why it comes after the link is made.
    ToggleChildrenSockets(false);
}

// Acts on the current stackableParent, so it must be called after that is set and before it is
// cleared.
void DraggableStackable::ListenToParent(bool listens) {
    if (stackableParent && stackableParent->draggable)
        stackableParent->draggable->onDestroyed.Toggle(
            {this, &DraggableStackable::DraggableStackableParent_OnDestroyed}, listens);
}

// What stands on a plate is covered now.
void DraggableStackable::ToggleChildrenSockets(bool enable) {
    if (!stackableParent || stackableParent->GetTransform().GetChildren().empty()) return;
    // Looks only at the direct children of the parent's first child. Sockets deeper down, such as
    // those of things already in the pile, keep their state.
    for (const Transform* child : stackableParent->GetTransform().GetChildren().front()->GetChildren())
        for (auto* socket : child->GetGameObject().GetComponents<Socket>()) socket->SetEnabled(enable);
}

// With all that lies on it, which is a pile of its own from here on. What was taken through a door without
// being lifted left the others in the old room.
void DraggableStackable::LeaveStack() {
    // inStack alone is enough: when the thing below is gone from reach, the collider and gravity
    // still have to be restored here.
    if (!stackableParent && !inStack) return;
    if (stackableParent) --stackableParent->stackSize;
    stackSize = 1;
    DraggableStackable* below = this;
    // Counts the new pile from 1 upwards. With two things above, this one ends with 2 and both
    // others with 3, the same numbers that joining one by one gives.
    for (DraggableStackable* above; (above = below->GetItemInStack()); below = above)
        above->stackSize = ++below->stackSize;
    if (auto* box = GetComponent<BoxCollider2D>()) box->SetOffset(originalColliderOffset);
    // Both calls go through stackableParent, so they come before it is cleared.
    ToggleChildrenSockets(true);
    ListenToParent(false);
    stackableParent = nullptr;
    inStack = false;
    draggable->ignoreGravity = false;
}

// Out of play, it may have shrunk with the one below.
void DraggableStackable::DraggableStackableParent_OnDestroyed(Draggable* parent) {
    // Moves to the surface the lost thing lay on, or to the top level if there is none, so that it
    // does not go away along with its old parent.
    auto* surface = parent->GetGameObject().GetComponentInParent<PlacementCollider>(true);
    GetTransform().SetParent(surface ? &surface->GetTransform() : nullptr);
    GetTransform().SetLocalScale({1, 1, 1});
    LeaveStack();
    // Comes last, because LeaveStack has to turn gravity on again first.
    draggable->BeginFall();
}

void DraggableStackable::DraggableStackable_OnRespawned(Draggable*) {
    // Out of the old pile first, so that its count is right when a new place is sought.
    LeaveStack();
    const GameObject* holder = GetGameObject().GetParent();
    DraggableStackable* last = nullptr;
    if (holder)
        for (auto* other : holder->GetComponentsInChildren<DraggableStackable>(true))
            if (other != this && other->draggable && !other->draggable->IsRespawning()) last = other;
    if (last && ShouldGoIntoStack(*last)) AddToStack(*last);
}
