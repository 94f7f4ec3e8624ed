#pragma once
#include "engine/drawing/Sprite.h"
#include "engine/math/AnimationKey.h"
#include "engine/objects/Transform.h"

// What happens to one object: the one with the animator, or one below it. Keys are in the order of time.
struct AnimationTrack {
    static constexpr TypeName Stored{"Engine", "Engine.AnimationTrack"};
    static void Describe(Description<AnimationTrack>& type);
    Transform* FindPart(Transform& animated) const;
    void Show(Transform& animated, float time) const;

    Text part;  // a path of names; none: the animator's own object
    Array<AnimationKey<Vector2>> position, scale;
    Array<AnimationKey<float>> angle;
    Array<AnimationKey<Color>> color;
    Array<AnimationKey<Ref<Sprite>>> sprite;
    Array<AnimationKey<bool>> active;
};

// Calls a described method without arguments on the components beside the animator: [0.5, "Bark"]
struct AnimationEvent {
    static constexpr TypeName Stored{"Engine", "Engine.AnimationEvent"};
    static void Describe(Description<AnimationEvent>& type);
    static void FromShort(WrittenValue& written) { written.NameParts({"time", "call"}); }

    float time = 0;
    Text call;
};

struct AnimatorState {
    static constexpr TypeName Stored{"Engine", "Engine.AnimatorState"};
    static void Describe(Description<AnimatorState>& type);

    Text name;
    float length = 0;
    bool loop = false;
    Array<AnimationTrack> tracks;
    Array<AnimationEvent> events;
};
