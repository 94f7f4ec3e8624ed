/*
 * Bounds, drawing and depth all follow the TextMesh on the same object; without one it draws
 * nothing.
 */
#pragma once
#include "engine/drawing/LitRenderer.h"

// Draws the text that its object carries.
class MeshRenderer : public LitRenderer {
public:
    static void Describe(Description<MeshRenderer>& type);
    Rect GetBounds() const override;
    void Draw(Brush& brush) const override;
    float GetDepth() const override;

    Ref<Transform> probeAnchor;
    Ref<GameObject> lightProbeProxyVolumeOverride;
};
