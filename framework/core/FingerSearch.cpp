/*
 * Works out what a finger means, from the pictures drawn around it and the colliders it touches.
 * FindAround groups nearby pictures by the toy or person that OwnerOf names, and adds blockers
 * without such pictures by their outline. FindUnderFinger keeps what is seen at the very point or
 * next to a narrow gap, FindBesideFinger measures what lies close by, and both leave order and
 * hiding to IBlockerExtensions. IsCovered and IsHeldToSomebody answer for one draggable at one
 * point. Nothing is kept between calls.
 */
#include "framework/core/FingerSearch.h"

#include <array>
#include <cmath>
#include <map>
#include <numbers>
#include <optional>
#include <ranges>

#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/SeenAt.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/Clickable.h"
#include "framework/core/Draggable.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/GroundShadow.h"
#include "framework/core/Holding.h"
#include "framework/core/Socket.h"

constexpr Vector2 Finger{1.06f, 1.06f};  // 9 mm on a phone
// How far apart the points are that GetWays tries. What is thinner may be stepped over.
constexpr float Step = 0.02f;
// Must be even, as IsNarrowGap pairs each direction with the one half a turn on: 0 with 16, 15
// with 31.
constexpr int Directions = 32;

namespace {

bool IsWithinReach(const Draggable& thing) {
    return thing.IsEnabled() && thing.draggableCollider && thing.draggableCollider->IsEnabled() &&
           (!thing.draggableRigidbody2D || thing.draggableRigidbody2D->IsSimulated());
}

// Around a lamp, behind it.
bool IsGlow(const SpriteRenderer& picture) {
    const Shader* shader = picture.sharedMaterial ? picture.sharedMaterial->GetShader() : nullptr;
    return picture.sortingOrder < 0 && shader && shader->GetName() == Shader::Shining;
}

// The toy or person that it shows. What is worn, plated or shut away is a part of whoever has it.
Draggable* OwnerOf(const SpriteRenderer& picture) {
    if (IsGlow(picture)) return nullptr;
    const GameObject* part = &picture.GetGameObject();
    // The first draggable within reach wins. One whose collider is off or whose body isn't
    // simulated is passed over, so its pictures count for whoever is further up.
    for (const GameObject* object = part; object; object = object->GetParent()) {
        if (object->GetComponent<Clickable>()) return nullptr;
        auto* owner = object->GetComponent<Draggable>();
        if (!owner) continue;
        // Tested before reach, so the shadow of something passed over doesn't count for its holder
        // either.
        const auto* ground = object->GetComponent<GroundShadow>();
        if (ground && ground->shadow == part) return nullptr;
        if (IsWithinReach(*owner)) return owner;
    }
    return nullptr;
}

// Pictures of another draggable within the toy don't count: with none of its own, it goes by its
// outline.
bool HasPictures(const IBlocker& blocker) {
    const auto* toy = dynamic_cast<const Draggable*>(&blocker);
    return toy && std::ranges::any_of(
                      toy->GetGameObject().GetComponentsInChildren<SpriteRenderer>(),
                      [&](const auto* picture) { return picture->sprite && OwnerOf(*picture) == toy; });
}

struct Found {
    IBlocker* blocker;
    std::vector<const SpriteRenderer*> pictures;  // none: it goes by its outline

    bool Covers(Vector2 point) const {
        if (pictures.empty()) return blocker->GetCollider() && blocker->GetCollider()->OverlapPoint(point);
        return std::ranges::any_of(pictures, [&](const auto* picture) { return IsSeenAt(*picture, point); });
    }
};

// All that has pictures around the finger, and of all else what has these outlines.
std::vector<Found> FindAround(Vector2 finger, LayerMask layers, const BlockerHits& outlines) {
    std::vector<Found> all;
    for (Renderer* renderer : DrawOrder::BackToFront()) {
        const auto* picture = As<SpriteRenderer>(renderer);
        if (!picture) continue;
        const Rect look = picture->GetBounds();
        // The bounds grow by half a finger on each side: a picture 2 wide is taken up to 1.53 from
        // its centre.
        if (!Rect::Around(look.Center(), look.Size() + Finger).Contains(finger)) continue;
        Draggable* owner = OwnerOf(*picture);
        if (!owner || !layers.Contains(owner->GetGameObject().layer)) continue;
        auto known = std::ranges::find(all, owner, &Found::blocker);
        if (known == all.end()) known = all.insert(known, {owner, {}});
        known->pictures.push_back(picture);
    }
    // A toy with pictures is found by those alone, however far its collider reaches.
    for (IBlocker* blocker : outlines.blockers)
        if (!HasPictures(*blocker)) all.push_back({blocker, {}});
    return all;
}

std::vector<IInput*> Sort(const std::vector<Found>& found) {
    Blockers blockers;
    std::ranges::transform(found, std::back_inserter(blockers), &Found::blocker);
    return IBlockerExtensions::GetSortedBlockers<IInput>(blockers);
}

Vector2 GetDirection(int index) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(index) / Directions;
    return {std::cos(angle), std::sin(angle)};
}

using Ways = std::array<float, Directions>;

// How far it is in each direction, up to the width of the finger.
Ways GetWays(const Found& found, Vector2 finger) {
    Ways ways;
    // A direction that meets nothing ends at the finger's width or just above, which the callers
    // read as out of reach.
    for (int i = 0; i < Directions; ++i)
        for (ways[i] = Step; ways[i] < Finger.x && !found.Covers(finger + GetDirection(i) * ways[i]);)
            ways[i] += Step;
    return ways;
}

// As in the handle of a cup, in a ring, or between an arm and the body.
bool IsNarrowGap(const Ways& ways) {
    // 0.3 to one side and 0.4 to the other make a gap of 0.7, narrower than 1.06. An open side
    // fills the width by itself, so its pair never counts.
    for (int i = 0; i < Directions / 2; ++i)
        if (ways[i] + ways[i + Directions / 2] < Finger.x) return true;
    return false;
}

// Whatever is around a gap may be larger than what lies in it.
const IBlocker* FindNearestToGap(const std::vector<Found>& found, Vector2 finger) {
    const IBlocker* nearest = nullptr;
    float shortest = Finger.x;
    bool isInGap = false;
    for (const Found& each : found) {
        if (each.pictures.empty()) continue;
        const auto ways = GetWays(each, finger);
        isInGap = isInGap || IsNarrowGap(ways);
        const float way = std::ranges::min(ways);
        if (way < shortest) nearest = each.blocker, shortest = way;
    }
    // The nearest needn't be what forms the gap: a spoon inside the handle of a cup can win over
    // the cup.
    return isInGap ? nearest : nullptr;
}

// The shortest way to it, if the middle of what lies there is still under the finger.
std::optional<float> GetWayToNarrow(const Found& found, Vector2 finger) {
    const auto ways = GetWays(found, finger);
    const auto shortest = std::ranges::min_element(ways);
    const Vector2 direction = GetDirection(static_cast<int>(shortest - ways.begin()));
    // Walks on through the thing to its far side. Its middle is at half the sum of both ways, so
    // the sum must stay below 1.06: from 0.2 to 0.5 gives 0.7 and counts, but from 0.2 the far
    // side may not reach 0.86.
    float end = *shortest;
    while (*shortest + end < Finger.x && found.Covers(finger + direction * end)) end += Step;
    return *shortest + end < Finger.x ? std::optional(*shortest) : std::nullopt;
}

// What somebody holds reaches behind their face, where the finger means them.
bool IsBehindHolder(const IBlocker& blocker, Vector2 finger) {
    const auto* thing = dynamic_cast<const Draggable*>(&blocker);
    const Draggable* holder = thing ? GetHolderOf(*thing) : nullptr;
    if (!holder) return false;
    const Draggable* front = nullptr;
    // Whichever of the two is drawn last at this point is in front there.
    for (Renderer* renderer : DrawOrder::BackToFront()) {
        const auto* picture = As<SpriteRenderer>(renderer);
        const Draggable* owner = picture && IsSeenAt(*picture, finger) ? OwnerOf(*picture) : nullptr;
        if (owner && (owner == thing || owner == holder)) front = owner;
    }
    return front == holder;
}

}  // namespace

std::vector<IInput*> FindUnderFinger(Vector2 finger, LayerMask layers) {
    std::vector<Found> found =
        FindAround(finger, layers, IBlockerExtensions::PointCastForBlockers(finger, layers.value));
    std::vector<const IBlocker*> shown;
    for (const Found& each : found)
        if (!each.pictures.empty() && each.Covers(finger) && !IsBehindHolder(*each.blocker, finger))
            shown.push_back(each.blocker);
    // Without a gap this adds null, which matches no blocker, so all that have pictures are erased
    // below and the outlines remain.
    if (shown.empty()) shown.push_back(FindNearestToGap(found, finger));
    // Before sorting, or something merely near the finger could hide what is under it.
    std::erase_if(found, [&](const Found& each) {
        return !each.pictures.empty() && !std::ranges::count(shown, each.blocker);
    });
    return Sort(found);
}

std::vector<IInput*> FindBesideFinger(Vector2 finger, LayerMask layers) {
    const std::vector<Found> found =
        FindAround(finger, layers, IBlockerExtensions::BoxCastForBlockers(finger, Finger, 0, layers.value));
    // Equal ways keep their order of insertion, so of two equally near the one in front comes
    // first.
    std::multimap<float, IInput*> beside;
    for (IInput* target : Sort(found)) {
        const auto each = std::ranges::find(found, dynamic_cast<IBlocker*>(target), &Found::blocker);
        if (each == found.end()) continue;
        if (const auto way = GetWayToNarrow(*each, finger)) beside.emplace(*way, target);
    }
    const auto nearestFirst = std::views::values(beside);
    return {nearestFirst.begin(), nearestFirst.end()};
}

bool IsCovered(const Draggable& somebody, Vector2 at, const Draggable* held) {
    const Socket* place = GetSocketOf(somebody);
    const Transform* furniture = place ? place->GetTransform().GetParent() : nullptr;
    bool isShown = false, isCovered = false;
    for (Renderer* renderer : DrawOrder::InRoom()) {  // back to front
        const auto* picture = As<SpriteRenderer>(renderer);
        if (!picture || !IsSeenAt(*picture, at)) continue;
        // Tested before somebody's own pictures, so what is held neither shows nor covers them,
        // even as a part of them.
        if (held && renderer->GetTransform().IsChildOf(held->GetTransform())) continue;
        if (renderer->GetTransform().IsChildOf(somebody.GetTransform())) {
            isShown = true;
            // Whatever came before lies behind this part of them. What is drawn later can still
            // cover it.
            isCovered = false;
        } else {
            isCovered |= OwnerOf(*picture) || (furniture && renderer->GetTransform().IsChildOf(*furniture));
        }
    }
    return isShown && isCovered;
}

bool IsHeldToSomebody(const Draggable& thing, Vector2 finger) {
    const auto* item = thing.GetComponent<DraggableSocketHandler>();
    if (!item || !item->HasTag("character_hand", false) || !thing.draggableCollider) return false;
    // Larger means a taller collider: a thing 0.5 high can be held to somebody 2 high, but not to
    // one of its own height.
    const float height = thing.draggableCollider->GetBounds().height;
    return std::ranges::any_of(FindUnderFinger(finger, AllLayers), [&](IInput* found) {
        const auto* other = dynamic_cast<const Draggable*>(found);
        return other && other != &thing && !other->IsInHand() && other->draggableCollider &&
               other->draggableCollider->GetBounds().height > height;
    });
}
