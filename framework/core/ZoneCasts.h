#pragma once
#include "framework/core/IBlocker.h"

// Zones are found under the finger instead of under the draggable's whole outline.
class DraggablePointerCast : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.DraggablePointerCast"};
    static void Describe(Description<DraggablePointerCast>& type) { type.Extends<Component>(); }
    void OnCreated() override;

private:
    BlockerHits ZoneCastOvveride(Vector2 at, int layerMask);
};

// Or under a point of its own, like the tip of a brush.
class DraggableTransformCast : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.DraggableTransformCast"};
    static void Describe(Description<DraggableTransformCast>& type);
    void OnCreated() override;

    Ref<Transform> targetTransform;

private:
    BlockerHits ZoneCastOvveride(Vector2 at, int layerMask);
};
