#include "engine/drawing/Renderer.h"

void Renderer::Describe(Description<Renderer>& type) { type.Extends<Component>(); }

void Renderer::OnEnabled() {}
void Renderer::OnDisabled() {}
