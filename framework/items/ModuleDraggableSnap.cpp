/*
 * Carries one object to its place at an anchor and reports the start, the arrival and the release.
 * Lock notes the pair, Update glides towards the place until isAnchored is set and from then on
 * follows the anchor without delay, and Unlock forgets the pair and sends the object home. As long
 * as there is an anchor, another Lock does nothing.
 */
#include "framework/items/ModuleDraggableSnap.h"

#include <utility>

#include "framework/core/DraggableSnap.h"
#include "framework/core/Socket.h"

void ModuleDraggableSnap::Describe(Description<ModuleDraggableSnap>& type) {
    type.Saved("SendLockTarget", &ModuleDraggableSnap::SendLockTarget)
        .Saved("SendAnchorTarget", &ModuleDraggableSnap::SendAnchorTarget)
        .Saved("LockStarted", &ModuleDraggableSnap::LockStarted)
        .Saved("LockEnded", &ModuleDraggableSnap::LockEnded)
        .Saved("Unlocked", &ModuleDraggableSnap::Unlocked)
        .Saved("tags", &ModuleDraggableSnap::tags)
        .Saved("offset", &ModuleDraggableSnap::offset)
        .Saved("isAnchored", &ModuleDraggableSnap::isAnchored);
}

void ModuleDraggableSnap::Lock(Transform& target, Socket& anchor, const Tags& newTags,
                               std::optional<Vector2> newOffset) {
    // Without new tags the stored ones decide. A socket that has none of them is passed over
    // without an event.
    if (anchor.HasTag(newTags.IsNone() ? tags : newTags))
        Lock(target, anchor.GetTransform(), newTags, newOffset);
}

void ModuleDraggableSnap::Lock(Transform& target, Transform& anchor, const Tags& newTags,
                               std::optional<Vector2> newOffset) {
    if (currentAnchor) return;
    if (!newTags.IsNone()) tags = newTags;
    offset = newOffset.value_or(offset);
    // A way home that is still under way would pull against Update.
    tweener.Kill();
    lastPosition = target.GetPosition();
    currentTarget = &target;
    currentAnchor = &anchor;
    isAnchored = false;
    Tell(&target, &anchor, OnLockStart, LockStarted);
}

void ModuleDraggableSnap::Update() {
    if (!currentTarget || !currentAnchor) return;
    // An anchor at x 5 with an offset of 2 puts the object at x 3.
    Vector3 next = currentAnchor->GetPosition() - offset;
    // The step goes on from lastPosition and not from where the object is now, since whoever holds
    // it may have moved it in between.
    const bool arrives = !isAnchored && Glide::Step(lastPosition, next);
    currentTarget->SetPosition(next);
    lastPosition = next;
    if (!arrives) return;
    // Set before the listeners hear of it, so that an Unlock from one of them has the last word.
    isAnchored = true;
    Tell(currentTarget, currentAnchor, OnLockEnd, LockEnded);
}

// The object belongs to its parent also when the anchor is gone.
void ModuleDraggableSnap::Unlock() {
    // Cleared before anything is told, so that a listener can lock anew and a second Unlock finds
    // nothing to do.
    const Ref<Transform> target = std::exchange(currentTarget, nullptr);
    const Ref<Transform> anchor = std::exchange(currentAnchor, nullptr);
    if (!target) return;
    isAnchored = false;
    tweener.Kill();
    tweener = Glide::Home(*target);
    if (anchor) Tell(target, anchor, OnUnlock, Unlocked);
}

void ModuleDraggableSnap::Tell(Transform* target, Transform* anchor,
                               const Event<Transform*, Transform*>& code,
                               const FrameworkEvent<>& designers) const {
    SendLockTarget(target);
    SendAnchorTarget(anchor);
    code(target, anchor);
    designers();
}
