/*
 * Registers the capsule's saved fields and traces it as a line with a radius, or as a circle when
 * it is not longer than it is wide.
 */
#include "engine/physics/CapsuleCollider2D.h"

void CapsuleCollider2D::Describe(Description<CapsuleCollider2D>& type) {
    type.Extends<Collider2D>()
        .Saved({"sharedMaterial", 1}, &CapsuleCollider2D::sharedMaterial)
        .Saved({"isTrigger", 2}, &CapsuleCollider2D::isTrigger)
        .Saved({"usedByEffector", 3}, &CapsuleCollider2D::usedByEffector)
        .Saved({"offset", 4}, &CapsuleCollider2D::offset)
        .Saved({"size", 5}, &CapsuleCollider2D::size)
        .Saved({"direction", 6}, &CapsuleCollider2D::direction)
        .Saved({"enabled", 7}, &CapsuleCollider2D::enabled);
}

void CapsuleCollider2D::Trace(const Affine& matrix, std::vector<Convex>& pieces) const {
    Vector2 half = size / 2, along{0, half.y}, across{half.x, 0};
    if (direction == CapsuleDirection::Horizontal) std::swap(along, across);
    // Both are measured after the matrix, because CarryInto() moves points but leaves a radius as
    // it is.
    float length = Vector2(matrix.Axis(along)).Length(), radius = Vector2(matrix.Axis(across)).Length();
    if (length == 0 || radius == 0) return;
    if (length <= radius) {
        Convex{{offset}, 1, radius}.CarryInto(pieces, matrix);
    } else {
        // The round caps take up part of the length. Unscaled, {0.5, 1} gives length 0.5 and
        // radius 0.25, so the line ends 0.25 from the centre.
        Vector2 end = along * (1 - radius / length);
        Convex{{offset - end, offset + end}, 2, radius}.CarryInto(pieces, matrix);
    }
}
