/*
 * Keeps a list of renderers from back to front and rebuilds only as much of it as a change calls
 * for. A changed hierarchy or set of renderers makes it walk the open scenes again; otherwise the
 * keys are renewed, and sorting follows only if one of them differs. Each group is sorted by
 * itself and then unfolded at its own place in the outer list, so nothing from outside comes
 * between its members. What lies over the room ends the list, and countInRoom marks where it
 * starts.
 */
#include "engine/drawing/DrawOrder.h"

#include <bit>
#include <utility>

#include "engine/drawing/Renderer.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"

namespace {

struct Key {
    std::uint64_t layerAndOrder = 0;
    std::int32_t depth = 0;  // a whole number, for not every float can be compared
    int place = 0;           // in the hierarchy, where all else is equal

    friend auto operator<=>(const Key&, const Key&) = default;
};

struct Item {
    Key key;
    const Sorted* sorted;
    const Transform* transform;
    Renderer* renderer;  // none for a group
    // Index into groups of the list with its members; it has no meaning for a renderer.
    std::size_t group;

    float GetDepth() const { return renderer ? renderer->GetDepth() : transform->GetPosition().z; }
};

bool isStale = true;
unsigned seenChanges = 0;
int placesTaken = 0;
std::vector<std::vector<Item>> groups;  // the first holds what is in no group
std::vector<Renderer*> backToFront;
std::size_t countInRoom = 0;

void Gather(const GameObject& object, std::size_t group, bool isOverRoom) {
    if (!object.IsActiveInHierarchy()) return;
    auto add = [&](const Sorted& sorted, Renderer* renderer, std::size_t inner) {
        groups[group].push_back({{0, 0, ++placesTaken}, &sorted, &object.GetTransform(), renderer, inner});
    };
    auto* own = object.GetComponent<DrawnAsOne>();
    if (own && own->IsEnabled()) {
        // Moved to the outermost list, where the last layer is sorted behind the room's. The flag
        // goes down to the children, so a further group of this kind stays inside this one.
        if (!isOverRoom && DrawOrder::IsOverRoom(*own)) {
            group = 0;
            isOverRoom = true;
        }
        // This may move the lists in memory, so they are named by index and not by reference.
        groups.emplace_back();
        add(*own, nullptr, groups.size() - 1);
        group = groups.size() - 1;
    }
    for (Component* component : object.GetComponents())
        if (auto* renderer = As<Renderer>(component); renderer && renderer->IsEnabled())
            add(*renderer, renderer, 0);
    for (const Transform* child : object.GetTransform().GetChildren())
        Gather(child->GetGameObject(), group, isOverRoom);
}

void GatherAll() {
    groups.assign(1, {});
    placesTaken = 0;
    for (const Scene* scene : Scene::GetOpen())
        for (const GameObject* root : scene->GetRoots()) Gather(*root, 0, false);
}

// Tells whether it did.
bool Renew(Key& key, const Item& item) {
    auto rank = static_cast<std::uint64_t>(SortingLayers::GetRank(item.sorted->GetSortingLayerID()));
    // Flipping the sign bit lets unsigned numbers compare as signed ones do: -1 becomes 0x7FFFFFFF
    // and 0 becomes 0x80000000.
    auto order = static_cast<std::uint32_t>(item.sorted->sortingOrder) ^ 0x80000000;
    // A greater depth must come first, so it is negated. The bits of negative floats count the
    // wrong way round, which the flip below mends: depth 2 gives 0xBFFFFFFF and depth 1 gives
    // 0xC07FFFFF, which is larger and so drawn later. Subtracting from 0 also turns both zeros
    // into the same key.
    auto nearness = std::bit_cast<std::int32_t>(0 - item.GetDepth());
    if (nearness < 0) nearness ^= 0x7FFFFFFF;
    Key now{rank << 32 | order, nearness, key.place};
    return std::exchange(key, now) != now;
}

void Append(std::span<const Item> items) {
    for (const Item& item : items)
        if (item.renderer) {
            backToFront.push_back(item.renderer);
        } else {
            Append(groups[item.group]);
        }
}

}  // namespace

void DrawOrder::Changed() { isStale = true; }

bool DrawOrder::IsOverRoom(const Sorted& sorted) {
    return SortingLayers::GetRank(sorted.GetSortingLayerID()) == SortingLayers::BackToFront.size() - 1;
}

const std::vector<Renderer*>& DrawOrder::BackToFront() {
    bool isChanged = isStale || seenChanges != Transform::hierarchyChanges;
    if (isChanged) GatherAll();
    isStale = false;
    seenChanges = Transform::hierarchyChanges;
    // Goes through all items even when a change is already known, since the sort needs each key
    // renewed.
    for (std::vector<Item>& items : groups)
        for (Item& item : items) isChanged |= Renew(item.key, item);
    if (!isChanged) return backToFront;
    // Sorting moves items within their list but never the lists themselves, so the group indexes
    // stay right.
    for (std::vector<Item>& items : groups) std::ranges::sort(items, {}, &Item::key);
    backToFront.clear();
    const std::span<const Item> all = groups[0];
    const auto overRoom =
        std::ranges::find_if(all, [](const Item& item) { return IsOverRoom(*item.sorted); });
    Append({all.begin(), overRoom});
    countInRoom = backToFront.size();
    Append({overRoom, all.end()});
    return backToFront;
}

// The list is brought up to date before countInRoom is read, because the object of a call is
// evaluated ahead of its arguments.
std::span<Renderer* const> DrawOrder::InRoom() { return std::span(BackToFront()).first(countInRoom); }
std::span<Renderer* const> DrawOrder::OverRoom() { return std::span(BackToFront()).subspan(countInRoom); }
