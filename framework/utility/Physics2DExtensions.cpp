/*
 * Tells whether one collider lies inside another, from cheap bounds to probing points near the
 * outlines.
 */
#include "framework/utility/Physics2DExtensions.h"

#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/Physics2D.h"

namespace {

constexpr float ProbeDepth = 0.004f;  // how far behind the other's outline a point is tried

bool BoundsIsEncapsulated(Rect outer, Rect inner) {
    return outer.x <= inner.x && outer.y <= inner.y && outer.Max().x >= inner.Max().x &&
           outer.Max().y >= inner.Max().y;
}

}  // namespace

bool IsInsideCollider(const Collider2D& a, const Collider2D& b) {
    if (!BoundsIsEncapsulated(b.GetBounds(), a.GetBounds())) return false;
    // For exactly this type the bounds have already decided; derived types go on to the probes.
    if (&b.GetType() == &TypeOf<BoxCollider2D>()) return true;
    ColliderDistance2D way = Physics2D::Distance(a, b);
    // A negative distance means overlap; colliders that are apart or just touch are not inside.
    if (way.distance >= 0) return false;
    Vector2 behindB = way.pointB - way.normal * ProbeDepth, behindA = way.pointA + way.normal * ProbeDepth;
    bool isInA = a.OverlapPoint(behindB), isInB = b.OverlapPoint(behindA);
    // One hit among the two probes is enough. With two hits, the point behind b's outline must
    // also lie in b.
    return isInA != isInB || (isInA && b.OverlapPoint(behindB));
}
