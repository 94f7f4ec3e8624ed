/*
 * Extends the test for two colliders to whole collections. Each collider of A must fit into a
 * single one of B; several that cover it only together don't count.
 */
#pragma once
#include <algorithm>

#include "engine/physics/Collider2D.h"

bool IsInsideCollider(const Collider2D& a, const Collider2D& b);

// Of the colliders only those count that are switched on.
bool IsColliderAInsideColliders(const Collider2D& a, const auto& colliders) {
    // With no enabled collider in the list the answer is no.
    return std::ranges::any_of(colliders, [&](const Collider2D* collider) {
        return collider->IsActiveAndEnabled() && IsInsideCollider(a, *collider);
    });
}
bool AreCollidersAInsideCollidersB(const auto& collidersA, const auto& collidersB) {
    // Disabled ones are passed over, so an empty or wholly disabled A counts as inside.
    return std::ranges::all_of(collidersA, [&](const Collider2D* collider) {
        return !collider->IsActiveAndEnabled() || IsColliderAInsideColliders(*collider, collidersB);
    });
}
