/*
 * Each of the two components, once created, puts its own cast into the zoneCastOverride of the
 * Draggable it needs, so that blockers are looked for at a single point.
 */
#include "framework/core/ZoneCasts.h"

#include "framework/core/Draggable.h"

void DraggableTransformCast::Describe(Description<DraggableTransformCast>& type) {
    type.Extends<Component>().Saved("targetTransform", &DraggableTransformCast::targetTransform);
}

void DraggablePointerCast::OnCreated() {
    Need<Draggable>().zoneCastOverride = {this, &DraggablePointerCast::ZoneCastOvveride};
}

BlockerHits DraggablePointerCast::ZoneCastOvveride(Vector2 at, int layerMask) {
    return IBlockerExtensions::PointCastForBlockers(at, layerMask);
}

void DraggableTransformCast::OnCreated() {
    Need<Draggable>().zoneCastOverride = {this, &DraggableTransformCast::ZoneCastOvveride};
}

BlockerHits DraggableTransformCast::ZoneCastOvveride(Vector2, int layerMask) {
    // The pointer's position goes unused here. Without a targetTransform, the component's own
    // transform gives the point.
    const Transform& target = targetTransform ? *targetTransform : GetTransform();
    return IBlockerExtensions::PointCastForBlockers(target.GetPosition(), layerMask);
}
