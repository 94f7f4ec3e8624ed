/*
 * Draws a line as a chain of quads between neighbouring points. GetWorldPoints prepares the points
 * for both the bounds and the drawing, so the two agree on where the line runs. Draw then finds
 * the direction of each stretch, sets two vertices across the line at each point, and joins them
 * to the pair before. As neighbours share a pair, no gap opens in a bend.
 */
#include "engine/drawing/LineRenderer.h"

#include <array>
#include <cmath>

#include "engine/drawing/Brush.h"
#include "engine/objects/Transform.h"

void LineRenderer::Describe(Description<LineRenderer>& type) {
    type.Extends<Renderer>()
        .Saved({"shadowCastingMode", 1}, &LineRenderer::shadowCastingMode)
        .Saved({"receiveShadows", 2}, &LineRenderer::receiveShadows)
        .Saved({"allowOcclusionWhenDynamic", 3}, &LineRenderer::allowOcclusionWhenDynamic)
        .Saved({"motionVectorGenerationMode", 4}, &LineRenderer::motionVectorGenerationMode)
        .Saved({"sharedMaterials", 5}, &LineRenderer::sharedMaterials)
        .Saved({"positions", 6}, &LineRenderer::positions)
        .Saved({"useWorldSpace", 7}, &LineRenderer::useWorldSpace)
        .Saved({"loop", 8}, &LineRenderer::loop)
        .Saved({"widthMultiplier", 9}, &LineRenderer::widthMultiplier)
        .Saved({"startColor", 10}, &LineRenderer::startColor)
        .Saved({"numCornerVertices", 11}, &LineRenderer::numCornerVertices)
        .Saved({"numCapVertices", 12}, &LineRenderer::numCapVertices)
        .Saved({"alignment", 13}, &LineRenderer::alignment)
        .Saved({"textureMode", 14}, &LineRenderer::textureMode)
        .Saved({"generateLightingData", 15}, &LineRenderer::generateLightingData)
        .Saved({"sortingLayerName", 16}, &LineRenderer::sortingLayerName)
        .Saved({"sortingOrder", 17}, &LineRenderer::sortingOrder)
        .Saved({"lightProbeUsage", 18}, &LineRenderer::lightProbeUsage)
        .Saved({"reflectionProbeUsage", 19}, &LineRenderer::reflectionProbeUsage)
        .Saved({"enabled", 20}, &LineRenderer::enabled)
        .Saved({"widthCurve", 21}, &LineRenderer::widthCurve)
        .SceneOnly("endColor", &LineRenderer::endColor);
}

void LineRenderer::SetColors(Color start, Color end) {
    // Saves have always cut the fractions off.
    auto cut = [](float part) { return static_cast<std::uint8_t>(std::clamp(part, 0.f, 1.f) * 255); };
    // Clamping first keeps the cast within a byte: 0.5 becomes 127, and 1.7 becomes 255.
    startColor = {cut(start.r), cut(start.g), cut(start.b), cut(start.a)};
    endColor = {cut(end.r), cut(end.g), cut(end.b), cut(end.a)};
}

// Points on one spot give the line no direction: one of them is enough.
std::vector<Vector2> LineRenderer::GetWorldPoints() const {
    std::vector<Vector2> points;
    for (Vector3 position : positions) {
        Vector2 point = useWorldSpace ? position : GetTransform().TransformPoint(position);
        // Measured from the last point that was kept, so many tiny steps still add up to a new
        // point.
        if (points.empty() || (point - points.back()).Length() > 1e-5f) points.push_back(point);
    }
    // Two points would only lead back over the same stretch. The first is repeated exactly, and by
    // that Draw knows a closed line.
    if (loop && points.size() > 2) points.push_back(points.front());
    return points;
}

Rect LineRenderer::GetBounds() const {
    std::vector<Vector2> points = GetWorldPoints();
    if (points.empty()) return ToWorld({});
    float widest = 0;
    for (const Keyframe& key : widthCurve.keys) widest = std::max(widest, key.value * widthMultiplier);
    // Starts from a real point, since an empty rectangle would pull the origin into the bounds.
    Rect bounds = Rect::Around(points[0], {widest, widest});
    for (Vector2 point : points) bounds = bounds.Union(Rect::Around(point, {widest, widest}));
    return bounds;
}

void LineRenderer::Draw(Brush& brush) const {
    std::vector<Vector2> points = GetWorldPoints();
    // Two points that are left lie apart, so the length that divides below is more than 0.
    if (points.size() < 2) return;
    std::vector<Vector2> ways;
    float length = 0, gone = 0;
    for (std::size_t i = 1; i < points.size(); ++i) {
        ways.push_back((points[i] - points[i - 1]).Normalized());
        length += (points[i] - points[i - 1]).Length();
    }
    // A point at infinity would turn the shares of the way into something that is no number.
    if (!std::isfinite(length)) return;
    // At both ends the line goes on as it does beside them, or into its other end.
    bool isClosed = points.front() == points.back();
    // With one direction added at each end, ways[i] leads to point i and ways[i + 1] away from it.
    // Three points have two stretches and so four entries.
    ways.insert(ways.begin(), isClosed ? ways.back() : ways.front());
    ways.push_back(isClosed ? ways[1] : ways.back());

    Flat toPicture = brush.ToPicture({});
    Color tint = GetMaterialColor(), start = startColor, end = endColor.value_or(startColor);
    std::array<Vertex, 2> before;
    for (std::size_t i = 0; i < points.size(); ++i) {
        if (i > 0) gone += (points[i] - points[i - 1]).Length();
        // The mean of both directions halves the bend. At a right angle its dot product with
        // either is about 0.71, so the side grows 1.41 times; the limit of 0.3 stops it at about
        // 3.3 times.
        Vector2 along = (ways[i] + ways[i + 1]).Normalized();
        // Longer in a bend, so that the line keeps its width; but not endless where it turns back.
        Vector2 across = Vector2{-along.y, along.x} / std::max(along.Dot(ways[i]), 0.3f);
        // Half the width goes to either side. For points (0, 0), (3, 0) and (3, 4) the length is
        // 7, so the middle one takes width and colour at 3/7 of the way.
        Vector2 side = across * (widthCurve.Evaluate(gone / length) * widthMultiplier / 2);
        Color32 color = Lerp(start, end, gone / length) * tint;
        std::array<Vertex, 2> now{
            {{toPicture * (points[i] + side), color, {}}, {toPicture * (points[i] - side), color, {}}}};
        // The first point has no pair before it. The new pair is added in reverse, so that the
        // corners go round the quad and its sides don't cross.
        if (i > 0)
            std::ranges::copy(std::array{before[0], before[1], now[1], now[0]},
                              brush.Add(nullptr, 4, Brush::Quad).begin());
        before = now;
    }
}
