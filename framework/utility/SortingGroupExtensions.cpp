#include "framework/utility/SortingGroupExtensions.h"

#include <algorithm>

#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/objects/Transform.h"

namespace {

// From the outermost that it is drawn with down to the group itself.
std::vector<const DrawnAsOne*> Chain(const SortingGroup& group) {
    std::vector<const DrawnAsOne*> chain;
    for (const GameObject* object = &group.GetGameObject(); object; object = object->GetParent())
        if (object->IsActiveInHierarchy())
            for (const DrawnAsOne* above : object->GetComponents<DrawnAsOne>()) chain.push_back(above);
    std::ranges::reverse(chain);
    const auto isOverRoom = [](const DrawnAsOne* above) { return DrawOrder::IsOverRoom(*above); };
    const auto first = std::ranges::find_if(chain, isOverRoom);
    if (first != chain.end()) chain.erase(chain.begin(), first);
    return chain;
}

bool IsOverRoom(const std::vector<const DrawnAsOne*>& chain) {
    return !chain.empty() && DrawOrder::IsOverRoom(*chain.front());
}

// The way to it from the top.
std::vector<int> PlaceOf(const Transform* transform) {
    std::vector<int> place;
    for (; transform; transform = transform->GetParent()) place.push_back(transform->GetSiblingIndex());
    std::ranges::reverse(place);
    return place;
}

}  // namespace

bool IsDrawnLater(const Transform& a, const Transform& b) { return PlaceOf(&a) > PlaceOf(&b); }

bool IsInFront(const SortingGroup& a, const SortingGroup& b) {
    if (b.GetTransform().IsChildOf(a.GetTransform())) return false;
    if (a.GetTransform().IsChildOf(b.GetTransform())) return true;
    auto chainA = Chain(a), chainB = Chain(b);
    const bool isOverRoom = IsOverRoom(chainA);
    if (isOverRoom != IsOverRoom(chainB)) return isOverRoom;
    // Level by level; where a chain has ended, its group itself goes on standing against the other's levels.
    // Of two who stand equally near, one is drawn over the other with all that it has.
    for (std::size_t level = 0; level <= std::max(chainA.size(), chainB.size()); ++level) {
        bool goesOnA = level < chainA.size(), goesOnB = level < chainB.size();
        const DrawnAsOne &left = goesOnA ? *chainA[level] : a, &right = goesOnB ? *chainB[level] : b;
        if (left.sortingOrder != right.sortingOrder) return left.sortingOrder > right.sortingOrder;
        float leftZ = left.GetTransform().GetPosition().z, rightZ = right.GetTransform().GetPosition().z;
        if (leftZ != rightZ) return leftZ < rightZ;
        if (goesOnA != goesOnB) return goesOnA;
        const bool hasMore = level + 1 < std::max(chainA.size(), chainB.size());
        if (&left != &right && hasMore) return IsDrawnLater(left.GetTransform(), right.GetTransform());
    }
    return false;
}

int GetOrderByY(float y) {
    if (y < 0) return 31000;
    return static_cast<int>(((y + 0.001f) / -7.68f + 1) * 31000);
}
