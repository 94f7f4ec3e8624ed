/*
 * Looks up colliders by name and names by collider in a list walked from the front, so the first
 * fit wins when there are several.
 */
#include "framework/wiring/MultiColliderData.h"

#include "framework/utility/Names.h"

void MultiColliderData::Describe(Description<MultiColliderData>& type) {
    type.Extends<Component>()
        .Saved("colliders", &MultiColliderData::colliders)
        .Designers("GetNameByCollider", &MultiColliderData::GetNameByCollider)
        .Designers("GetColliderByName", &MultiColliderData::GetColliderByName);
}

void MultiColliderData::Module::Describe(Description<Module>& type) {
    type.Saved("name", &Module::name).Saved("collider", &Module::collider);
}

Text MultiColliderData::GetNameByCollider(Collider2D* collider) const {
    // A null collider gets None, even if a module has no collider set.
    for (const Module& module : colliders)
        if (collider && module.collider == collider) return module.name;
    return None;
}

Collider2D* MultiColliderData::GetColliderByName(const Text& name, bool strict) const {
    // Loosely, "arm" also finds a "Forearm" that stands earlier in the list.
    for (const Module& module : colliders)
        if (strict ? module.name == name : ContainsIgnoringCase(module.name, name)) return module.collider;
    return nullptr;
}
