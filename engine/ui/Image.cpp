/*
 * Turns a sprite, or a plain colour without one, into convex shapes for Fill. Paint chooses by
 * type: radial filling goes to PaintSector, a sliced sprite is drawn piece by piece, and all else
 * is one rectangle. PaintPart uses the same shares for place and texture, so a partly filled image
 * is cropped, not squeezed.
 */
#include "engine/ui/Image.h"

#include <cmath>
#include <numbers>

#include "engine/drawing/Brush.h"
#include "engine/drawing/SlicedSprite.h"
#include "engine/objects/RectTransform.h"

constexpr float UsualPixelsPerUnit = 100;

void Image::Describe(Description<Image>& type) {
    type.Extends<Graphic>()
        .SceneOnly("sprite", &Image::sprite)
        .SceneOnly("type", &Image::type)
        .SceneOnly("fillAmount", &Image::fillAmount)
        .SceneOnly("fillMethod", &Image::fillMethod)
        .Designers("SetNativeSize", &Image::SetNativeSize);
}

void Image::SetNativeSize() {
    if (!sprite) return;
    // A sprite 200 texels wide with 50 pixels per unit becomes 200 * (100 / 50) = 400 units wide.
    GetPlace().SetSize(sprite->GetRectangle().Size() * (UsualPixelsPerUnit / sprite->GetPixelsPerUnit()));
}

void Image::Paint(Brush& brush) const {
    const float amount = std::clamp(fillAmount, 0.f, 1.f);
    if (type == ImageType::Filled && fillMethod == FillMethod::Radial360) return PaintSector(brush);
    // A sliced image without a sprite has nothing to slice and is drawn as a plain rectangle.
    if (type != ImageType::Sliced || !sprite) {
        Vector2 top{1, 1};
        // With an amount of 0.25, horizontal filling keeps the left quarter: top is {0.25, 1}.
        if (type == ImageType::Filled) (fillMethod == FillMethod::Vertical ? top.y : top.x) = amount;
        return PaintPart(brush, std::array<Vector2, 4>{{{0, 0}, {top.x, 0}, top, {0, top.y}}});
    }
    const Rect rect = GetRect();
    for (const SpritePiece& piece :
         SliceSprite(rect.Size(), sprite->GetRectangle().Size(), sprite->GetBorder(),
                     UsualPixelsPerUnit / sprite->GetPixelsPerUnit())) {
        std::array<Vertex, 4> corners;
        for (int i = 0; i < 4; ++i)
            corners[i] = {rect.Min() + piece.area.Corner(i), color, sprite->ToUV(piece.texels.Corner(i))};
        Fill(brush, sprite->GetTexture(), corners);
    }
}

// Its corners are shares of the width and the height.
void Image::PaintPart(Brush& brush, std::span<const Vector2> shares) const {
    const Rect rect = GetRect();
    std::vector<Vertex> corners;
    for (Vector2 share : shares)
        corners.push_back({rect.Min() + share * rect.Size(), color,
                           sprite ? sprite->ToUV(share * sprite->GetRectangle().Size()) : Vector2()});
    Fill(brush, sprite ? sprite->GetTexture() : nullptr, corners);
}

// Each quarter is a shape of its own.
void Image::PaintSector(Brush& brush) const {
    constexpr Vector2 Middle{0.5f, 0.5f};
    // Clockwise from the middle of the bottom. The first side is repeated at the end so that the
    // last quarter finds its Sides[i + 1].
    constexpr Vector2 Sides[] = {{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}, {0.5f, 0}};
    constexpr Vector2 Corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    // A sector of more than half a turn isn't convex, as Fill needs it to be, but each quarter is.
    for (int i = 0; i < 4; ++i) {
        // A fillAmount of 0.6 gives 2.4 quarters: shares of 1, 1 and 0.4, then -0.6, which ends
        // the loop.
        const float share = std::min(fillAmount * 4 - static_cast<float>(i), 1.f);
        if (!(share > 0)) return;
        // The hand reaches the corner after half of the quarter.
        const float along = std::tan(std::min(share, 1 - share) * std::numbers::pi_v<float> / 2);
        const bool isPastCorner = share > 0.5f;
        // A share of 0.25 gives tan(22.5°), about 0.41 of the way from the side to the corner. At
        // 0.75 it is the same distance, but measured from the next side.
        const Vector2 end = Lerp(isPastCorner ? Sides[i + 1] : Sides[i], Corners[i], along);
        std::vector<Vector2> shares{Middle, Sides[i]};
        // Past the corner the shape has four corners instead of three.
        if (isPastCorner) shares.push_back(Corners[i]);
        shares.push_back(end);
        PaintPart(brush, shares);
    }
}
