/*
 * Describes the stored fields of states, tracks and events, and applies a track to the objects it
 * moves. Show finds the part, takes the value of each list of keys at the given time and hands it
 * to the matching setter. What has no keys is left as it is.
 */
#include "engine/animation/AnimatorState.h"

#include "engine/drawing/SpriteRenderer.h"

void AnimatorState::Describe(Description<AnimatorState>& type) {
    type.SceneOnly("name", &AnimatorState::name)
        .SceneOnly("length", &AnimatorState::length)
        .SceneOnly("loop", &AnimatorState::loop)
        .SceneOnly("tracks", &AnimatorState::tracks)
        .SceneOnly("events", &AnimatorState::events);
}

void AnimationTrack::Describe(Description<AnimationTrack>& type) {
    type.SceneOnly("part", &AnimationTrack::part)
        .SceneOnly("position", &AnimationTrack::position)
        .SceneOnly("scale", &AnimationTrack::scale)
        .SceneOnly("angle", &AnimationTrack::angle)
        .SceneOnly("color", &AnimationTrack::color)
        .SceneOnly("sprite", &AnimationTrack::sprite)
        .SceneOnly("active", &AnimationTrack::active);
}

void AnimationEvent::Describe(Description<AnimationEvent>& type) {
    type.SceneOnly("time", &AnimationEvent::time).SceneOnly("call", &AnimationEvent::call);
}

namespace {

// Gives the value of that moment to the setter, if there are keys.
template <class T>
void Sample(const Array<AnimationKey<T>>& keys, float time, auto set) {
    if (!keys.empty()) set(ValueAt(keys, time));
}

}  // namespace

Transform* AnimationTrack::FindPart(Transform& animated) const {
    return part.empty() ? &animated : animated.Find(part);
}

void AnimationTrack::Show(Transform& animated, float time) const {
    Transform* target = FindPart(animated);
    // Passed over in silence, as this runs in every update; Play has the warning for it.
    if (!target) return;
    // The keys hold only x and y, so z is read back from the target and stays.
    Sample(position, time, [=](Vector2 to) { target->SetLocalPosition({to, target->GetLocalPosition().z}); });
    Sample(scale, time, [=](Vector2 to) { target->SetLocalScale({to, target->GetLocalScale().z}); });
    Sample(angle, time, [=](float to) { target->SetLocalAngle(to); });
    if (auto* renderer = target->GetComponent<SpriteRenderer>()) {
        Sample(color, time, [=](Color to) { renderer->color = to; });
        Sample(sprite, time, [=](const Ref<Sprite>& to) { renderer->sprite = to; });
    }
    // Comes last, so that a part being switched on already has the pose of this moment when
    // SetActive runs.
    Sample(active, time, [=](bool to) { target->GetGameObject().SetActive(to); });
}
