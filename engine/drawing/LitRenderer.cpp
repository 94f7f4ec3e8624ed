#include "engine/drawing/LitRenderer.h"

Color LitRenderer::GetMaterialColor() const {
    const Material* first = sharedMaterials.empty() ? nullptr : sharedMaterials[0].Get();
    return first ? first->GetColor() : Color::White();
}
