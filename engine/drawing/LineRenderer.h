#pragma once
#include "engine/drawing/LitRenderer.h"
#include "engine/math/AnimationCurve.h"

// A line through points, each as wide as the curve says for its share of the way.
class LineRenderer : public LitRenderer {
public:
    static void Describe(Description<LineRenderer>& type);
    Rect GetBounds() const override;
    void Draw(Brush& brush) const override;

    void SetColors(Color start, Color end);

    Array<Vector3> positions;
    bool useWorldSpace = true;
    bool loop = false;
    float widthMultiplier = 1;
    AnimationCurve widthCurve = AnimationCurve::Linear(0, 1, 1, 1);
    Color32 startColor{255, 255, 255};
    std::optional<Color32> endColor;  // none: as it starts

    // Kept for the files that say it.
    int numCornerVertices = 0, numCapVertices = 0, alignment = 0, textureMode = 0;
    bool allowOcclusionWhenDynamic = true, generateLightingData = false;

private:
    std::vector<Vector2> GetWorldPoints() const;
};
