#include "framework/core/IBlocker.h"

#include <array>

#include "engine/drawing/SortingGroup.h"
#include "engine/physics/Physics2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/Draggable.h"
#include "framework/core/Holding.h"
#include "framework/core/Socket.h"
#include "framework/utility/Physics2DExtensions.h"
#include "framework/utility/SortingGroupExtensions.h"

namespace {

IBlocker* BlockerOf(const Collider2D& collider) {
    if (auto* blocker = collider.GetComponent<IBlocker>()) return blocker;
    Rigidbody2D* body = collider.GetAttachedRigidbody();
    return body ? body->GetComponent<IBlocker>() : nullptr;
}

BlockerHits Accept(const Hits<Collider2D*>& found) {
    BlockerHits hits;
    for (Collider2D* collider : found) {
        IBlocker* blocker = BlockerOf(*collider);
        if (!blocker || !blocker->IsValidBlocker()) continue;
        if (std::ranges::find(hits.blockers, blocker) == hits.blockers.end())
            hits.blockers.push_back(blocker);
        hits.colliders.push_back(collider);
    }
    return hits;
}

bool IsInFront(const IBlocker* a, const IBlocker* b) {
    const SortingGroup *first = a->GetSortingGroup(), *second = b->GetSortingGroup();
    if (!first || !second) return first && !second;
    if (::IsInFront(*first, *second)) return true;
    return !::IsInFront(*second, *first) && IsDrawnLater(first->GetTransform(), second->GetTransform());
}

GameObject& ObjectOf(IBlocker* blocker) { return dynamic_cast<Component*>(blocker)->GetGameObject(); }

// What is touched may be a part of furniture, without a group of its own: a key is drawn after its box.
bool IsTouchedFirst(IBlocker* a, IBlocker* b) {
    if (a->GetSortingGroup() || b->GetSortingGroup()) return IsInFront(a, b);
    return dynamic_cast<IInput*>(a) && dynamic_cast<IInput*>(b) &&
           IsDrawnLater(ObjectOf(a).GetTransform(), ObjectOf(b).GetTransform());
}

// Being in front is no ordering (groups can beat each other in a ring), so no library sort may see it.
void SortFrontToBack(Blockers& blockers) {
    for (std::size_t i = 1; i < blockers.size(); ++i)
        for (std::size_t j = i; j > 0 && IsTouchedFirst(blockers[j], blockers[j - 1]); --j)
            std::swap(blockers[j], blockers[j - 1]);
}

// Whoever holds an open umbrella is still dressed behind it, and who stands beside them is fed.
bool IsHeldBefore(const GameObject& place, const GameObject& thing) {
    return GetHolderOf(thing.GetTransform()) && place.GetComponentInParent<Draggable>(true);
}

// The rim of the glass on somebody's lap has no group of its own, and is drawn with the glass.
bool IsBeforeWhole(IBlocker& other, IBlocker& part) {
    const SortingGroup* cover = other.GetSortingGroup();
    const auto* whole = ObjectOf(&part).GetComponentInParent<SortingGroup>();
    return part.GetSortingGroup() || !cover || !whole || ::IsInFront(*cover, *whole);
}

// Wholly covered by one of the others, and willing to be.
bool IsHidden(IBlocker& blocker, const Blockers& all) {
    const Collider2D* collider = blocker.GetCollider();
    if (!collider) return false;
    auto isInFront = [&](IBlocker* other) {
        return other != &blocker && other->GetCollider() && other->CanBlock(blocker) &&
               IsInFront(other, &blocker) && IsBeforeWhole(*other, blocker) &&
               !IsHeldBefore(ObjectOf(&blocker), ObjectOf(other));
    };
    auto covers = [&](IBlocker* other) {
        const Collider2D* cover = other->GetCollider();
        return cover && IsColliderAInsideColliders(*collider, std::array{cover}) && isInFront(other);
    };
    if (std::ranges::none_of(all, covers)) return false;
    Blockers inFront;
    std::ranges::copy_if(all, std::back_inserter(inFront), isInFront);
    return blocker.CanBeBlockedBy(inFront);
}

}  // namespace

void IBlocker::Swap(Ref<Collider2D>& current, Collider2D* next) {
    if (current) current->SetEnabled(false);
    current = next;
    if (current) current->SetEnabled(true);
}

BlockerHits IBlockerExtensions::PointCastForBlockers(Vector2 point, int layerMask) {
    return Accept(Physics2D::OverlapPoint(point, {.layers = layerMask, .solids = false}));
}

BlockerHits IBlockerExtensions::CircleCastForBlockers(Vector2 center, float radius, int layerMask) {
    return Accept(Physics2D::OverlapCircle(center, radius, {.layers = layerMask, .solids = false}));
}

BlockerHits IBlockerExtensions::BoxCastForBlockers(Vector2 center, Vector2 size, float angle, int layerMask) {
    return Accept(Physics2D::OverlapBox(center, size, angle, {.layers = layerMask, .solids = false}));
}

// Nearest first: of two chairs side by side, it is the one that somebody was put on.
BlockerHits IBlockerExtensions::CastColliderForBlockers(const Collider2D* collider, int layerMask) {
    if (!collider) return {};
    BlockerHits hits = Accept(Physics2D::OverlapCollider(*collider, {.layers = layerMask, .solids = false}));
    std::ranges::stable_sort(hits.blockers, {}, [here = collider->GetBounds().Center()](IBlocker* blocker) {
        const Collider2D* there = blocker->GetCollider();
        return there ? (there->GetBounds().Center() - here).Length() : 0;
    });
    return hits;
}

std::vector<GameObject*> IBlockerExtensions::GetSortedObjects(const Blockers& blockers,
                                                              bool (*isWanted)(const GameObject&)) {
    Blockers visible;
    for (IBlocker* blocker : blockers)
        if (isWanted(ObjectOf(blocker)) && !IsHidden(*blocker, blockers)) visible.push_back(blocker);
    SortFrontToBack(visible);
    std::vector<GameObject*> objects;
    for (IBlocker* blocker : visible) objects.push_back(&ObjectOf(blocker));
    return objects;
}
