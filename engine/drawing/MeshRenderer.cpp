/*
 * Gives the text on the same object its place in the world, its depth and its colour. GetBounds,
 * Draw and GetDepth look the TextMesh up anew at every call, so nothing has to be refreshed here
 * when it is added or removed.
 */
#include "engine/drawing/MeshRenderer.h"

#include "engine/drawing/TextMesh.h"
#include "engine/objects/Transform.h"

void MeshRenderer::Describe(Description<MeshRenderer>& type) {
    type.Extends<Renderer>()
        .Saved({"lightProbeUsage", 1}, &MeshRenderer::lightProbeUsage)
        .Saved({"reflectionProbeUsage", 2}, &MeshRenderer::reflectionProbeUsage)
        .Saved({"probeAnchor", 3}, &MeshRenderer::probeAnchor)
        .Saved({"shadowCastingMode", 4}, &MeshRenderer::shadowCastingMode)
        .Saved({"receiveShadows", 5}, &MeshRenderer::receiveShadows)
        .Saved({"motionVectorGenerationMode", 6}, &MeshRenderer::motionVectorGenerationMode)
        .Saved({"sharedMaterials", 7}, &MeshRenderer::sharedMaterials)
        .Saved({"lightProbeProxyVolumeOverride", 8}, &MeshRenderer::lightProbeProxyVolumeOverride)
        .Saved({"enabled", 9}, &MeshRenderer::enabled)
        .SceneOnly("sortingLayerName", &MeshRenderer::sortingLayerName)
        .SceneOnly("sortingOrder", &MeshRenderer::sortingOrder);
}

Rect MeshRenderer::GetBounds() const {
    auto* text = GetComponent<TextMesh>();
    // Without a text an empty rectangle is turned to the world, which leaves bounds without a
    // size.
    return ToWorld(text ? text->GetLocalBounds() : Rect{});
}

void MeshRenderer::Draw(Brush& brush) const {
    if (auto* text = GetComponent<TextMesh>()) text->Draw(brush, GetMaterialColor());
}

float MeshRenderer::GetDepth() const {
    auto* text = GetComponent<TextMesh>();
    // The offset is added to the world's depth unscaled: 5 with an offset of -1 gives 4, which is
    // nearer.
    return Renderer::GetDepth() + (text ? text->offsetZ : 0);
}
