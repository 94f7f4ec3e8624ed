/*
 * Lets the parts of an object glide to an anchor while it hovers, and tweens them home afterwards.
 * Lock notes where the parts are and which parent stands for the finger, Update moves them one
 * step, and Unlock empties the target list and starts the tweens that the next Lock kills.
 * Callbacks run between these steps and may unlock, so state is copied or cleared before they are
 * called.
 */
#include "framework/core/DraggableSnap.h"

#include "engine/time/Time.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/Socket.h"

constexpr float AnchorSnapDistance = 0.01f;
constexpr float SpeedOn = 10;
constexpr float DurationOff = 0.15f;

bool Glide::Step(Vector3 last, Vector3& next, bool isInstant) {
    // A Delta of 0.02 covers a fifth of the way. From 0.1 on the clamp keeps the step from passing
    // the goal.
    const float step = isInstant ? 1 : std::clamp(Time::Delta() * SpeedOn, 0.f, 1.f);
    next = Vector3(Lerp(Vector2(last), Vector2(next), step));
    // Compares what this step covered, not what is left: at a step of 0.2 the thing rests once
    // less than 0.05 was left before it.
    return (next - last).Length() < AnchorSnapDistance;
}

Tween Glide::Home(Transform& thing) { return TweenLocalPosition(thing, {}, DurationOff); }

void DraggableSnap::Describe(Description<DraggableSnap>& type) {
    type.Saved("snapX", &DraggableSnap::snapX)
        .Saved("snapY", &DraggableSnap::snapY)
        .Saved("LockStarted", &DraggableSnap::LockStarted)
        .Saved("LockEnded", &DraggableSnap::LockEnded)
        .Saved("Unlocked", &DraggableSnap::Unlocked)
        .Saved("tags", &DraggableSnap::tags)
        .Saved("offset", &DraggableSnap::offset)
        .Saved("isAnchored", &DraggableSnap::isAnchored)
        .Saved("nextSnapIsInstant", &DraggableSnap::nextSnapIsInstant);
}

void DraggableSnap::Lock(Transform& target, Socket& anchor, const Array<Ref<SocketTag>>& anyTag, Vector2 by) {
    if (!anyTag.empty()) tags = anyTag;
    if (anchor.HasTag(tags)) Lock({SnapModule{&target}}, anchor.GetTransform(), by);
}

void DraggableSnap::Lock(Targets targets, Transform& anchor, Vector2 by) {
    if (currentAnchor) return;
    firstFrame = true;
    offset = by;
    for (const Tween& tween : tweeners) tween.Kill();
    tweeners.clear();
    lastPosition.clear();
    currentParent = nullptr;
    for (const SnapModule& target : targets) {
        // A part without transform gets an entry too, so that one index fits both lists.
        lastPosition.push_back(target.transform ? target.transform->GetPosition() : Vector3{});
        if (currentParent || !target.transform) continue;
        auto* handler = target.transform->GetGameObject().GetComponentInParent<DraggableSocketHandler>(true);
        if (handler) currentParent = &handler->GetTransform();
    }
    currentTarget = std::move(targets);
    currentAnchor = &anchor;
    isAnchored = false;
    if (OnLockStart) OnLockStart(anchor);
    LockStarted();
}

void DraggableSnap::Update() {
    if (!currentParent) return;
    Vector3 finger = currentParent->GetPosition();
    for (std::size_t i = 0; i < currentTarget.size() && currentAnchor; ++i)  // a listener may unlock
        if (currentTarget[i].transform) Step(i, finger);
    nextSnapIsInstant = false;
}

void DraggableSnap::Step(std::size_t index, Vector3 finger) {
    // A copy, as a listener below may unlock and empty currentTarget while this part still has to
    // be moved.
    const SnapModule target = currentTarget[index];
    Vector3 goal = currentAnchor->GetPosition() - offset;
    Vector3 next{snapX ? Lerp(finger.x, goal.x, target.rate) : finger.x,
                 snapY ? Lerp(finger.y, goal.y, target.rate) : finger.y, finger.z};
    // The flag is shared: once one part rests, all go straight to their goal without smoothing.
    if (!isAnchored && Glide::Step(lastPosition[index], next, nextSnapIsInstant)) {
        isAnchored = true;
        if (!firstFrame) {
            if (OnLockEnd) OnLockEnd(*currentAnchor);
            LockEnded();
        }
    }
    firstFrame = false;
    target.transform->SetPosition(next);
    lastPosition[index] = next;
}

void DraggableSnap::Unlock() {
    if (currentTarget.empty()) return;
    for (const SnapModule& target : std::exchange(currentTarget, {}))
        if (target.transform)  // also when the anchor is gone: the picture belongs to its object
            tweeners.push_back(Glide::Home(*target.transform));
    // Cleared before the listeners hear of it, so that one of them can lock anew.
    Ref<Transform> anchor = std::exchange(currentAnchor, nullptr);
    isAnchored = false;
    if (!anchor) return;
    if (OnUnlock) OnUnlock(*anchor);
    Unlocked();
}

void DraggableSnap::CompleteReturn() {
    for (const Tween& tween : tweeners) tween.Complete();
}
