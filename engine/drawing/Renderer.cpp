#include "engine/drawing/Renderer.h"

#include "engine/drawing/DrawOrder.h"

void Renderer::Describe(Description<Renderer>& type) { type.Extends<Component>(); }

void Renderer::OnEnabled() { DrawOrder::Changed(); }
void Renderer::OnDisabled() { DrawOrder::Changed(); }
