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

}  // namespace

bool IsInFront(const SortingGroup& a, const SortingGroup& b) {
    if (b.GetTransform().IsChildOf(a.GetTransform())) return false;
    if (a.GetTransform().IsChildOf(b.GetTransform())) return true;
    auto chainA = Chain(a), chainB = Chain(b);
    const bool isOverRoom = IsOverRoom(chainA);
    if (isOverRoom != IsOverRoom(chainB)) return isOverRoom;
    // Level by level; where a chain has ended, its group itself goes on standing against the other's levels.
    for (std::size_t level = 0; level <= std::max(chainA.size(), chainB.size()); ++level) {
        bool goesOnA = level < chainA.size(), goesOnB = level < chainB.size();
        const DrawnAsOne &left = goesOnA ? *chainA[level] : a, &right = goesOnB ? *chainB[level] : b;
        if (left.sortingOrder != right.sortingOrder) return left.sortingOrder > right.sortingOrder;
        float leftZ = left.GetTransform().GetPosition().z, rightZ = right.GetTransform().GetPosition().z;
        if (leftZ != rightZ) return leftZ < rightZ;
        if (goesOnA != goesOnB) return goesOnA;
    }
    return false;
}

int GetOrderByY(float y) {
    if (y < 0) return 31000;
    return static_cast<int>(((y + 0.001f) / -7.68f + 1) * 31000);
}
