/*
 * Answers by colliders, sockets and drawing order where a draggable that is let go may end up and
 * who would cover it there. FindWhoHides gathers those who stand in front of a spot on the ground,
 * and FindPlaceBelow looks for the nearest free stand, passing over places that somebody in a
 * given list hides. Both rest on the same test of height and overlap. Nothing is stored between
 * calls. Since y grows upwards, a lower base means standing further in front.
 */
#include "framework/core/DropPlace.h"

#include <limits>

#include "engine/drawing/SortingGroup.h"
#include "engine/physics/Physics2D.h"
#include "framework/core/Draggable.h"
#include "framework/core/Holding.h"
#include "framework/core/Socket.h"
#include "framework/rooms/Shareable.h"
#include "framework/utility/SortingGroupExtensions.h"

constexpr float DropReach = 2;         // down to a place for what is let go
constexpr float StandsInFront = 0.1f;  // so much further down, at least
constexpr float EdgeShare = 0.3f;      // of its width, that stands on the surface on each side of its middle
constexpr float HeadWidth = 1.3f;      // of a body's: heads reach beyond it on both sides
constexpr float Smaller = 0.9f;        // of the height of whoever looks over them
constexpr float Mouth = 0.15f;         // of a body's height, above its middle

static float GetHeight(const Draggable& thing) { return thing.draggableCollider->GetBounds().height; }

// Half the surface is the upper limit, so the margins from both sides can meet but not cross. A
// thing 2 wide gets 0.6 on a surface 10 wide, but 0.5 on one that is 1 wide. Without a collider
// the margin is 0.
float GetMargin(const Draggable& thing, const Rect& surface) {
    const float width = thing.draggableCollider ? thing.draggableCollider->GetBounds().width : 0;
    return std::min(width * EdgeShare, surface.width / 2);
}

// The box covers the upper half of the body and is a little wider. A body 1 wide and 4 high around
// (0, 0) gives a box around (0, 1), 1.3 wide and 2 high. Whoever is in neither a seat nor a bed
// has none.
std::optional<Rect> GetFace(const Draggable& sitter) {
    const Socket* place = GetSocketOf(sitter);
    if (!place || !sitter.draggableCollider || !(place->IsSeat() || place->IsBed())) return std::nullopt;
    const Rect body = sitter.draggableCollider->GetBounds();
    const Vector2 neck = body.Center();
    return Rect::Around(neck + Vector2{0, body.height / 4}, {body.width * HeadWidth, body.height / 2});
}

// Things in sockets pass as well; FindWhoHides sorts them out through IsJoined.
bool StandsThere(const Draggable& thing) {
    return thing.draggableCollider && !thing.IsInHand() && !thing.IsFalling();
}

// A base below the other's bottom edge counts as beside it, but one above its top doesn't. With a
// body from x 1 to 3 and its bottom at 0, (2, -0.1) is beside it and (2, 5) is not. The thing
// needs a support collider, which isn't tested.
bool IsBeside(const Draggable& thing, const Draggable& other) {
    if (!other.draggableCollider) return false;
    const Vector2 base = thing.supportCollider->GetBounds().Center();
    const Rect body = other.draggableCollider->GetBounds();
    return base.x < body.x || base.x > body.Max().x || base.y < body.y;
}

bool LooksOver(const Draggable& thing, const Draggable& other) {
    if (!thing.draggableCollider || !other.draggableCollider) return false;
    const Vector2 mouth =
        thing.draggableCollider->GetBounds().Center() + Vector2{0, Mouth * GetHeight(thing)};
    const auto coversMouth = [mouth](const Draggable* one) {  // such as the hat of the other
        return one->draggableCollider && one->draggableCollider->OverlapPoint(mouth);
    };
    // The other has to be clearly smaller: beside somebody 2 high, it must stay below 1.8.
    return IsPerson(other) && !GetSocketOf(other) && GetHeight(other) < Smaller * GetHeight(thing) &&
           other.GetLowestPoint() < thing.GetLowestPoint() &&
           std::ranges::none_of(other.GetGameObject().GetComponentsInChildren<Draggable>(), coversMouth);
}

bool IsBeforePlace(const Draggable& thing) {
    // May be null; then a mouth doesn't count, while other places still do.
    auto* handler = thing.GetComponent<SocketHandlerBase>();
    const auto isBehindIt = [&](const Zone* zone) {
        auto* place = zone->GetGameObject().GetComponentInChildren<Socket>();
        const bool isMouth = place && place->IsFor("CHARACTER_MOUTH");
        // Zones that the thing carries itself are left out, or it would be in front of its own
        // places.
        return place && !zone->GetTransform().IsChildOf(thing.GetTransform()) &&
               (!isMouth || (handler && place->CanReceive(*handler)));
    };
    const BlockerHits there = thing.GetBlockersBelow(thing.supportCollider->GetBounds().Center(), 0.01f);
    return std::ranges::any_of(IBlockerExtensions::GetSortedBlockers<Zone>(there.blockers), isBehindIt);
}

// The thing must have a collider, which both callers test first. Equal height hides nothing, so a
// thing never hides itself.
static bool Hides(const Draggable& other, const Draggable& thing, Vector2 middle) {
    return other.draggableCollider && GetHeight(other) > GetHeight(thing) &&
           other.draggableCollider->OverlapPoint(middle);
}

bool StandsBefore(const Draggable& other, const Socket& place, const Draggable& thing) {
    if (!thing.draggableCollider) return false;
    const Rect look = thing.draggableCollider->GetBounds();
    // What hangs from a hook above somebody's head is seen there.
    if (GetSocketOf(other) ||
        !Hides(other, thing, {look.Center().x, place.IsHook() ? look.Max().y : look.Center().y}))
        return false;
    // The glass on somebody's lap keeps no shirt from them.
    const Draggable* owner = GetOwnerOf(place);
    // With an owner 2 high, something 0.9 high is passed over here, while something 1 high goes on
    // to the next tests.
    if (owner && owner->draggableCollider && GetHeight(other) < GetHeight(*owner) / 2) return false;
    const Transform* furniture = place.GetTransform().GetParent();  // such as a compost heap to stand on
    if (furniture && other.GetTransform().IsChildOf(*furniture)) return false;
    const auto* order = place.GetGameObject().GetComponentInParent<SortingGroup>();
    // Without a sorting group on both sides there is no order to compare, and the other counts as
    // standing before the place.
    return !order || !other.sortingGroup || IsInFront(*other.sortingGroup, *order);
}

// Things join whoever is in a place, on their lap or in the water, but not on the table behind their chair.
static bool IsJoined(const Draggable& other, const Collider2D& surface) {
    const Socket* place = GetSocketOf(other);
    // The pointer becomes the answer: false for somebody in no socket, true for a place that is no
    // seat or a surface that belongs to a socket. What remains is a seat and a plain surface,
    // which must share the same furniture.
    if (!place || !place->IsSeat() || GetSocketOfSurface(surface)) return place;
    const Transform* furniture = place->GetTransform().GetParent();
    return furniture && surface.GetTransform().IsChildOf(*furniture);
}

std::vector<Draggable*> FindWhoHides(const Draggable& thing, const RayHit2D& ground) {
    if (!thing.draggableCollider) return {};
    const Rect look = thing.draggableCollider->GetBounds();
    // Where the middle will be once the thing stands on the ground, not where it is now: with the
    // ground at 1 and a height of 2, that is 2.
    const Vector2 middle{look.Center().x, ground.point.y + look.height / 2};
    auto before =
        IBlockerExtensions::GetSortedBlockers<Draggable>(thing.GetBlockersBelow(middle, 0.01f).blockers);
    // Erasing keeps the sorted order of the rest. With the ground at 1, those whose lowest point
    // is above 0.9 go, as they don't stand far enough in front.
    std::erase_if(before, [&](const Draggable* other) {
        return !StandsThere(*other) || !Hides(*other, thing, middle) || IsJoined(*other, *ground.collider) ||
               other->GetLowestPoint() > ground.point.y - StandsInFront;
    });
    return before;
}

Socket* FindPlaceBelow(const Draggable& thing, float ground, const std::vector<Draggable*>& over) {
    auto* handler = thing.GetComponent<SocketHandlerBase>();
    if (!handler) return nullptr;
    const Vector2 base = thing.supportCollider->GetBounds().Center();
    Socket* nearest = nullptr;
    float least = std::numeric_limits<float>::infinity();
    for (const Zone* zone :
         IBlockerExtensions::GetSortedBlockers<Zone>(thing.GetBlockersBelow(base, DropReach).blockers)) {
        for (auto* place : zone->GetGameObject().GetComponentsInChildren<Socket>()) {
            const Vector2 way = base - Vector2(place->GetTransform().GetPosition());
            // The second part is the height of the place itself. With the base at 3 and the ground
            // at 1, a place at 2 fits, but those at 1 or 3 don't.
            const bool isBelow = way.y > 0 && base.y - way.y > ground;
            // A search through children also finds sockets of nested zones; comparing the zone
            // leaves each to its own. At equal distance the place found first stays.
            if (place->zone != zone || !place->IsStand() || !isBelow || way.Length() >= least) continue;
            const auto hidesIt = [&](auto* other) { return StandsBefore(*other, *place, thing); };
            if (!place->CanReceive(*handler) || std::ranges::any_of(over, hidesIt)) continue;
            nearest = place;
            least = way.Length();
        }
    }
    return nearest;
}
