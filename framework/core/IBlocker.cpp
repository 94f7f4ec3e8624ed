#include "framework/core/IBlocker.h"

#include "engine/physics/Physics2D.h"
#include "engine/physics/Rigidbody2D.h"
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
        if (!collider->IsTrigger()) continue;
        IBlocker* blocker = BlockerOf(*collider);
        if (!blocker || !blocker->IsValidBlocker()) continue;
        if (std::ranges::find(hits.blockers, blocker) == hits.blockers.end())
            hits.blockers.push_back(blocker);
        hits.colliders.push_back(collider);
    }
    return hits;
}

// The way to it from the top. What comes later is drawn over the rest where nothing else decides.
std::vector<int> PlaceOf(const Transform* transform) {
    std::vector<int> place;
    for (; transform; transform = transform->GetParent()) place.push_back(transform->GetSiblingIndex());
    std::ranges::reverse(place);
    return place;
}

bool IsInFront(const IBlocker* a, const IBlocker* b) {
    const SortingGroup *first = a->GetSortingGroup(), *second = b->GetSortingGroup();
    if (!first || !second) return first && !second;
    if (::IsInFront(*first, *second)) return true;
    return !::IsInFront(*second, *first) &&
           PlaceOf(&first->GetTransform()) > PlaceOf(&second->GetTransform());
}

// Being in front is no ordering (groups can beat each other in a ring), so no library sort may see it.
void SortFrontToBack(Blockers& blockers) {
    for (std::size_t i = 1; i < blockers.size(); ++i)
        for (std::size_t j = i; j > 0 && IsInFront(blockers[j], blockers[j - 1]); --j)
            std::swap(blockers[j], blockers[j - 1]);
}

bool IsHidden(IBlocker& blocker, const Blockers& sorted, std::size_t position) {
    Collider2D* collider = blocker.GetCollider();
    if (!collider) return false;
    Blockers inFront;
    std::vector<Collider2D*> covers;
    for (std::size_t i = position; i-- > 0;) {
        Collider2D* cover = sorted[i]->GetCollider();
        if (!cover || !sorted[i]->CanBlock(blocker)) continue;
        inFront.push_back(sorted[i]);
        covers.push_back(cover);
    }
    return blocker.CanBeBlockedBy(inFront) && IsColliderAInsideColliders(*collider, covers);
}

}  // namespace

BlockerHits IBlockerExtensions::PointCastForBlockers(Vector2 point, int layerMask) {
    return Accept(Physics2D::OverlapPoint(point, {.layers = layerMask}));
}

BlockerHits IBlockerExtensions::CircleCastForBlockers(Vector2 center, float radius, int layerMask) {
    return Accept(Physics2D::OverlapCircle(center, radius, {.layers = layerMask}));
}

BlockerHits IBlockerExtensions::BoxCastForBlockers(Vector2 center, Vector2 size, float angle, int layerMask) {
    return Accept(Physics2D::OverlapBox(center, size, angle, {.layers = layerMask}));
}

BlockerHits IBlockerExtensions::CastColliderForBlockers(const Collider2D* collider, int layerMask) {
    return collider ? Accept(Physics2D::OverlapCollider(*collider, {.layers = layerMask})) : BlockerHits{};
}

Blockers IBlockerExtensions::GetSortedBlockers(Blockers blockers) {
    SortFrontToBack(blockers);
    for (std::size_t i = blockers.size(); i-- > 1;)
        if (IsHidden(*blockers[i], blockers, i)) blockers.erase(blockers.begin() + i);
    Blockers widened;
    for (IBlocker* blocker : blockers)
        for (IBlocker* sibling : dynamic_cast<Component&>(*blocker).GetGameObject().GetComponents<IBlocker>())
            widened.push_back(sibling);
    return widened;
}
