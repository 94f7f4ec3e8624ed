/*
 * Draws graphics cut to the scroll views around them, and finds the one under a touch. Draw calls
 * the subclass's Paint only if the colour is not fully transparent and an enabled canvas lies
 * above. Paint hands convex shapes to Fill, which moves them into the picture, cuts them and gives
 * the brush triangles. FindAt goes through the same draw order from the front and respects the
 * same scroll views, so hidden parts take no touches.
 */
#include "engine/ui/Graphic.h"

#include <ranges>

#include "engine/drawing/Brush.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/Material.h"
#include "engine/objects/RectTransform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"

namespace {

// A straight cut adds at most one corner to a convex shape. A rectangle within seven nested views
// still fits: 4 + 7 * 4 = 32.
constexpr std::size_t MostCorners = 32;  // each scroll view around it may add four
// Triangles that all start at corner 0, which the zeroed array already holds. Four corners use the
// first six indices: 0 1 2, 0 2 3.
constexpr auto Fan = [] {
    std::array<std::uint16_t, 3 * (MostCorners - 2)> triangles{};
    for (std::uint16_t i = 0; i < MostCorners - 2; ++i) {
        triangles[3 * i + 1] = i + 1;
        triangles[3 * i + 2] = i + 2;
    }
    return triangles;
}();

// Cuts off what lies to the right of a line.
void KeepLeftOf(Vector2 from, Vector2 to, std::vector<Vertex>& shape) {
    // Scaled by the length of the line, which cancels out in the share below.
    auto distance = [&](const Vertex& vertex) { return (to - from).Cross(vertex.position - from); };
    std::vector<Vertex> kept;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const Vertex &corner = shape[i], &next = shape[(i + 1) % shape.size()];
        const float here = distance(corner), there = distance(next);
        // Corners exactly on the line are kept.
        if (here >= 0) kept.push_back(corner);
        if ((here >= 0) == (there >= 0)) continue;
        // The signs differ here, so the divisor isn't zero. With here = 3 and there = -1 the edge
        // is cut at 3 / 4 of its length.
        const float share = here / (here - there);
        kept.push_back(
            {Lerp(corner.position, next.position, share), corner.color, Lerp(corner.uv, next.uv, share)});
    }
    shape = std::move(kept);
}

void CutTo(Rect rect, const Flat& place, std::vector<Vertex>& shape) {
    // Mirroring reverses the way around the rectangle, so each edge is turned about to keep the
    // inside rather than the outside.
    const bool isMirrored = place.x.Cross(place.y) < 0;  // screens count downwards
    for (int i = 0; i < 4; ++i) {
        const Vector2 corner = place * rect.Corner(i), next = place * rect.Corner((i + 1) % 4);
        KeepLeftOf(isMirrored ? next : corner, isMirrored ? corner : next, shape);
    }
}

// Starts at the parent, so a scroll view doesn't cut itself and the loops below climb outwards
// until none is left.
ScrollView* ScrollViewAround(const GameObject& object) {
    const GameObject* parent = object.GetParent();
    return parent ? parent->GetComponentInParent<ScrollView>() : nullptr;
}

bool Contains(const RectTransform& place, Vector2 world) {
    const Affine& matrix = place.GetMatrix();
    return Vector2(matrix.x).Cross(matrix.y) != 0 &&  // what was shrunk to nothing can't be touched
           place.GetRect().Contains(place.InverseTransformPoint(world));
}

}  // namespace

void Graphic::Describe(Description<Graphic>& type) {
    type.Extends<Renderer>()
        .Needs<RectTransform>()
        .SceneOnly("color", &Graphic::color)
        .SceneOnly("raycastTarget", &Graphic::raycastTarget);
}

RectTransform& Graphic::GetPlace() const { return static_cast<RectTransform&>(GetTransform()); }
Rect Graphic::GetRect() const { return GetPlace().GetRect(); }

bool Graphic::IsShown() const {
    const auto* canvas = GetGameObject().GetComponentInParent<Canvas>();
    return canvas && canvas->IsEnabled();
}

void Graphic::Draw(Brush& brush) const {
    if (color.a > 0 && IsShown()) Paint(brush);
}

void Graphic::Fill(Brush& brush, Texture2D* texture, std::span<const Vertex> shape) const {
    const Flat place = brush.ToPicture(GetTransform().GetMatrix());
    std::vector<Vertex> seen(shape.begin(), shape.end());
    // Shape and scroll views must be in the same coordinates before cutting, also when a view is
    // turned or scaled.
    for (Vertex& vertex : seen) vertex.position = place * vertex.position;
    for (auto* view = ScrollViewAround(GetGameObject()); view; view = ScrollViewAround(view->GetGameObject()))
        CutTo(view->GetPlace().GetRect(), brush.ToPicture(view->GetTransform().GetMatrix()), seen);
    // Draw has made sure of a canvas before calling Paint, so it isn't null here.
    if (GetGameObject().GetComponentInParent<Canvas>()->isInWorld)  // and as dark by night as all there
        for (Vertex& vertex : seen) vertex.color = vertex.color * Material::worldColor;
    // Under three corners nothing is left to see, and above MostCorners the fan has no indices, so
    // the shape is not drawn. Otherwise n corners make n - 2 triangles.
    if (seen.size() > 2 && seen.size() <= MostCorners)
        std::ranges::copy(seen, brush.Add(texture, seen.size(), {Fan.data(), 3 * (seen.size() - 2)}).begin());
}

// Colour plays no part: a fully transparent graphic still takes touches.
bool Graphic::IsAt(Vector2 world) const {
    if (!raycastTarget || !IsShown() || !Contains(GetPlace(), world)) return false;
    for (auto* view = ScrollViewAround(GetGameObject()); view; view = ScrollViewAround(view->GetGameObject()))
        if (!Contains(view->GetPlace(), world)) return false;
    return true;
}

std::vector<Rect> Graphic::GetTouched() {
    std::vector<Rect> places;
    for (Renderer* renderer : DrawOrder::BackToFront())
        if (auto* graphic = As<Graphic>(renderer); graphic && graphic->raycastTarget && graphic->IsShown())
            places.push_back(graphic->GetBounds());
    return places;
}

// The first hit from the front wins. Without a main camera there is none.
Graphic* Graphic::FindAt(Vector2 pixel) {
    const Camera* camera = Camera::GetMain();
    if (!camera) return nullptr;
    const Vector2 world = camera->ScreenToWorld(pixel);
    for (Renderer* renderer : std::views::reverse(DrawOrder::BackToFront()))
        if (auto* graphic = As<Graphic>(renderer); graphic && graphic->IsAt(world)) return graphic;
    return nullptr;
}
