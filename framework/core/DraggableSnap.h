#pragma once
#include <functional>

#include "engine/time/Tween.h"
#include "framework/core/SocketTag.h"
#include "framework/events/FrameworkEvent.h"

class Socket;

// A part of an object that glides to a socket while the object hovers over it.
struct SnapModule {
    static constexpr TypeName Stored{"Core", "Framework.Core.Sockets.DraggableSocketHandler+SnapModule"};
    static void Describe(Description<SnapModule>& type) {
        type.Saved("transform", &SnapModule::transform).Saved("rate", &SnapModule::rate);
    }

    Ref<Transform> transform;
    float rate = 1;  // 0 stays with the finger, 1 goes all the way
};

// How things snap to a place: a share of the way in every frame, and softly home when they are let go.
struct Glide {
    // Leaves only a step of the way to the next place. True when the thing has come to rest there.
    static bool Step(Vector3 last, Vector3& next, bool isInstant = false);
    static Tween Home(Transform& thing);
};

// Shows where an object would land: its parts glide to the socket's anchor and stay there until it leaves.
class DraggableSnap {
public:
    using Targets = Array<SnapModule>;

    static constexpr TypeName Stored{"Core", "Framework.Core.DraggableSnap"};
    static void Describe(Description<DraggableSnap>& type);

    // Only onto a socket that has one of the tags.
    void Lock(Transform& target, Socket& anchor, const Array<Ref<SocketTag>>& anyTag, Vector2 offset);
    // Ignored while it is locked. The goal is the anchor's position minus the offset.
    void Lock(Targets targets, Transform& anchor, Vector2 offset);
    void Update();  // one step; in every frame of the hover
    void Unlock();
    void CompleteReturn();  // of the parts, at once

    std::function<void(Transform&anchor)> OnLockStart, OnLockEnd, OnUnlock;
    FrameworkEvent<> LockStarted, LockEnded, Unlocked;

    bool snapX = true, snapY = true;
    Array<Ref<SocketTag>> tags;
    Vector2 offset;
    bool isAnchored = false;
    bool nextSnapIsInstant = false;

private:
    void Step(std::size_t index, Vector3 finger);

    Targets currentTarget;
    Ref<Transform> currentAnchor, currentParent;
    std::vector<Vector3> lastPosition;
    std::vector<Tween> tweeners;  // of the way back
    bool firstFrame = false;
};
