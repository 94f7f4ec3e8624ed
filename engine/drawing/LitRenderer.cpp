/*
 * Takes the tint from the first material, or the tint for none when the list is empty.
 */
#include "engine/drawing/LitRenderer.h"

Color LitRenderer::GetMaterialColor() const {
    return Material::TintOf(sharedMaterials.empty() ? nullptr : sharedMaterials[0].Get());
}
