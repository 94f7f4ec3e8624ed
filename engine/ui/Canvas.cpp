#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/drawing/Brush.h"
#include "engine/drawing/Drawing.h"
#include "engine/input/Input.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Graphic.h"

namespace {

std::vector<Canvas*> canvases;

std::vector<Graphic*> GraphicsBackToFront() {
    std::ranges::stable_sort(canvases, {}, &Canvas::sortingOrder);
    std::vector<Graphic*> all;
    for (Canvas* canvas : canvases)
        for (Graphic* graphic : canvas->GetGameObject().GetComponentsInChildren<Graphic>())
            if (graphic->IsActiveAndEnabled()) all.push_back(graphic);
    return all;
}

}  // namespace

void Canvas::Describe(Description<Canvas>& type) {
    type.Extends<Component>().SceneOnly("sortingOrder", &Canvas::sortingOrder);
}

void Canvas::OnEnabled() {
    canvases.push_back(this);
    Drawing::drawInFront = DrawAll;
    Input::isUIAt = IsAt;
}

void Canvas::OnDisabled() { std::erase(canvases, this); }

Rect Canvas::GetScreen() {
    Vector2Int pixels = Drawing::GetScreenSize();
    const float aspect = static_cast<float>(pixels.x) / static_cast<float>(pixels.y);
    return Rect::Around({}, {Drawing::ScreenHeight * aspect, Drawing::ScreenHeight});
}

void Canvas::DrawAll(Brush& brush) {
    for (const Graphic* graphic : GraphicsBackToFront())
        if (graphic->color.a > 0) Guarded(graphic, [&] { graphic->Draw(brush); });
}

bool Canvas::IsAt(Vector2 pixel) {
    const float pixels = static_cast<float>(Drawing::GetScreenSize().y);
    const Vector2 at = GetScreen().Min() + pixel * (Drawing::ScreenHeight / pixels);
    return std::ranges::any_of(GraphicsBackToFront(), [at](const Graphic* graphic) {
        return graphic->raycastTarget &&
               graphic->GetRect().Contains(graphic->GetTransform().InverseTransformPoint(at));
    });
}
