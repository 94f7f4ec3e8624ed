/*
 * Finds one transform from another by going up, down or sideways. A list of steps is walked in
 * order, the result of one being the start of the next. A step that finds nothing yields null,
 * which the later ones pass through.
 */
#include "framework/wiring/ModuleHierarchyExplorer.h"

#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/Names.h"

using Self = ModuleHierarchyExplorer;

void Self::Describe(Description<Self>& type) {
    type.Saved("find", &Self::find)
        .Saved("nth", &Self::nth)
        .Saved("byIndex", &Self::byIndex)
        .Saved("byName", &Self::byName)
        .Saved("strictCompare", &Self::strictCompare)
        .Saved("recursive", &Self::recursive);
}

Transform* Self::GetTransform(const Array<Self>& steps, Transform* start) {
    for (const Self& step : steps) start = step.GetTransform(start);
    return start;
}

Transform* Self::GetTransform(Transform* start) const {
    if (!start) return nullptr;
    Transform* parent = start->GetParent();
    switch (find) {
        // clang-format off
        case Find::Parent: return parent;
        case Find::NthParent: return GetNthParent(*start, nth);
        case Find::ChildByName: return FindByName(*start);
        case Find::ChildByIndex: return FindByIndex(*start);
        // Siblings are looked for among the parent's children, so start itself can be the result,
        // and without a parent there is none.
        case Find::SiblingByName: return parent ? FindByName(*parent) : nullptr;
        case Find::SiblingByIndex: return parent ? FindByIndex(*parent) : nullptr;
        case Find::ParentByName: break;
            // clang-format on
    }
    while (parent && !HasName(*parent)) parent = parent->GetParent();
    // Null when no ancestor has the name. start itself isn't tested.
    return parent;
}

bool Self::HasName(const Transform& transform) const {
    return strictCompare ? transform.GetName() == byName : ContainsIgnoringCase(transform.GetName(), byName);
}

Transform* Self::FindByName(const Transform& parent) const {
    if (strictCompare && !recursive) return parent.Find(byName);  // which may be a way down, like "arm/hand"
    for (Transform* child : parent.GetChildren()) {
        // An inactive child is skipped with all that is below it. The search goes deep first: a
        // fitting grandchild under the first child comes before the second child.
        if (recursive && !child->GetGameObject().IsActive()) continue;
        if (HasName(*child)) return child;
        if (Transform* below = recursive ? FindByName(*child) : nullptr) return below;
    }
    return nullptr;
}

Transform* Self::FindByIndex(const Transform& parent) const {
    const auto& children = parent.GetChildren();
    return byIndex >= 0 && byIndex < static_cast<int>(children.size()) ? children[byIndex] : nullptr;
}
