#pragma once
#include "engine/events/Event.h"
#include "engine/time/Tween.h"
#include "framework/core/SocketTag.h"
#include "framework/events/FrameworkEvent.h"

class Socket;

// Pulls one object onto an anchor, whoever holds it, and keeps it there until it lets go.
class ModuleDraggableSnap {
public:
    using Tags = Array<Ref<SocketTag>>;

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ModuleDraggableSnap"};
    static void Describe(Description<ModuleDraggableSnap>& type);
    ModuleDraggableSnap() = default;
    ModuleDraggableSnap(Tags tags, Vector2 offset) : tags(std::move(tags)), offset(offset) {}

    // Ignored while it holds something. Tags and offset stay as they are where nothing is said. A socket must
    // have one of the tags.
    void Lock(Transform& target, Socket& anchor, const Tags& newTags = None,
              std::optional<Vector2> newOffset = {});
    void Lock(Transform& target, Transform& anchor, const Tags& newTags = None,
              std::optional<Vector2> newOffset = {});
    void Update();  // one step, in every frame
    void Unlock();  // the object glides back to its parent's middle

    Event<Transform*, Transform*> OnLockStart, OnLockEnd, OnUnlock;  // with the object and the anchor
    FrameworkEventTransform SendLockTarget, SendAnchorTarget;        // before each of these
    FrameworkEvent<> LockStarted, LockEnded, Unlocked;

    Tags tags = None;
    Vector2 offset;           // from the object to the anchor
    bool isAnchored = false;  // it has arrived

private:
    void Tell(Transform* target, Transform* anchor, const Event<Transform*, Transform*>& code,
              const FrameworkEvent<>& designers) const;

    Vector3 lastPosition;
    Tween tweener;  // of the way back
    Ref<Transform> currentTarget, currentAnchor;
};
