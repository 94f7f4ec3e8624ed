#pragma once
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"

// Nothing is lit in a flat world. How it would be is kept for the files that say it.
class LitRenderer : public Renderer {
public:
    int shadowCastingMode = 1, motionVectorGenerationMode = 1, lightProbeUsage = 1, reflectionProbeUsage = 1;
    bool receiveShadows = true;

    Array<Ref<Material>> sharedMaterials;  // the first colours all

protected:
    Color GetMaterialColor() const;
};
