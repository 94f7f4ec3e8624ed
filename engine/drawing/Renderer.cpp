/*
 * Tells DrawOrder when a renderer is enabled, disabled or destroyed, and takes depth and bounds
 * from the object's matrix.
 */
#include "engine/drawing/Renderer.h"

#include <cmath>

#include "engine/drawing/DrawOrder.h"
#include "engine/objects/Transform.h"

void Renderer::Describe(Description<Renderer>& type) { type.Extends<Component>(); }

Renderer::~Renderer() { DrawOrder::Changed(); }
void Renderer::OnEnabled() { DrawOrder::Changed(); }
void Renderer::OnDisabled() { DrawOrder::Changed(); }

float Renderer::GetDepth() const { return GetTransform().GetMatrix().translation.z; }

Rect Renderer::ToWorld(Rect local) const {
    const Affine& matrix = GetTransform().GetMatrix();
    // Both sides add to the width and the height: 4 x 2 turned by 90 degrees covers 2 x 4.
    Vector2 x = matrix.x * local.width, y = matrix.y * local.height;
    return Rect::Around(matrix * Vector3(local.Center()),
                        {std::abs(x.x) + std::abs(y.x), std::abs(x.y) + std::abs(y.y)});
}
