/*
 * Cuts pictures along the outlines of sprite masks and hands what is left to the brush as quads.
 * Enabled masks stand in one shared list, from which GetOutlines picks those that work on a
 * renderer and moves their outlines into the picture. AddMasked then sweeps up the rows of pixels:
 * AddSides breaks the shapes into sides, GetStrips finds the visible spans between them, and
 * GetNextChange tells how far up these hold. The list keeps bare pointers, so a mask must leave it
 * through OnDisabled before it goes.
 */
#include "engine/drawing/SpriteMask.h"

#include <array>
#include <cmath>
#include <utility>

#include "engine/drawing/Brush.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/objects/Transform.h"

namespace {

std::vector<const SpriteMask*> masks;

// One side of a shape. Those that lead up and those that lead down cancel each other out.
struct Side {
    // low.y is below high.y, since AddSides leaves out level sides. The divisions in XAt and Slope
    // rely on it.
    Vector2 low, high;
    int turn;
    bool isMask;

    float XAt(float y) const {
        return Lerp(low.x, high.x, std::clamp((y - low.y) / (high.y - low.y), 0.f, 1.f));
    }
    float Slope() const { return (high.x - low.x) / (high.y - low.y); }
};

void AddSides(const Outline& outline, bool isMask, std::vector<Side>& sides) {
    for (std::size_t i = 0; i < outline.size(); ++i) {
        Vector2 from = outline[i], to = outline[(i + 1) % outline.size()];
        if (!std::isfinite((to - from).Length())) continue;  // a damaged save can stretch a mask without end
        if (from.y < to.y) sides.push_back({from, to, 1, isMask});
        if (from.y > to.y) sides.push_back({to, from, -1, isMask});
    }
}

// What lies between two sides, from one row of pixels to another.
struct Strip {
    const Side *left, *right;
    friend bool operator==(const Strip&, const Strip&) = default;
};

// Wants the sides sorted from left to right. With picture sides at 0 and 10 and mask sides at 4
// and 6, it gives 4 to 6 for inside, and 0 to 4 and 6 to 10 for outside. Masks that overlap count
// 2 and so act as one.
std::vector<Strip> GetStrips(const std::vector<const Side*>& across, bool inside) {
    std::vector<Strip> strips;
    const Side* left = nullptr;
    int inPicture = 0, inMask = 0;
    for (const Side* side : across) {
        (side->isMask ? inMask : inPicture) += side->turn;
        bool isVisible = inPicture != 0 && (inMask != 0) == inside;
        if (isVisible && !left) left = side;
        if (!isVisible && left) strips.push_back({std::exchange(left, nullptr), side});
    }
    return strips;
}

// Where one of these sides ends or crosses its neighbour.
float GetNextChange(const std::vector<const Side*>& across, float y) {
    float next = std::numeric_limits<float>::infinity();
    for (std::size_t i = 0; i < across.size(); ++i) {
        next = std::min(next, across[i]->high.y);
        if (i == 0) continue;
        // How much the gap to the left neighbour shrinks with each row. Sides at 2 and 8 with
        // slopes 1 and -1 have a gap of 6 that shrinks by 2, so they meet 3 rows up.
        const float converging = across[i - 1]->Slope() - across[i]->Slope();
        if (converging > 0)
            next = std::min(next, y + (across[i]->XAt(y) - across[i - 1]->XAt(y)) / converging);
    }
    return next;
}

}  // namespace

void SpriteMask::Describe(Description<SpriteMask>& type) {
    type.Extends<Component>()
        .Saved({"alphaCutoff", 1}, &SpriteMask::alphaCutoff)
        .Saved({"isCustomRangeActive", 2}, &SpriteMask::isCustomRangeActive)
        .Saved({"enabled", 3}, &SpriteMask::enabled)
        .Saved({"frontSortingLayerID", 4}, &SpriteMask::frontSortingLayerID)
        .Saved({"frontSortingOrder", 5}, &SpriteMask::frontSortingOrder)
        .Saved({"backSortingLayerID", 6}, &SpriteMask::backSortingLayerID)
        .Saved({"backSortingOrder", 7}, &SpriteMask::backSortingOrder)
        .Saved({"sprite", 8}, &SpriteMask::sprite);
}

void SpriteMask::OnEnabled() { masks.push_back(this); }
void SpriteMask::OnDisabled() { std::erase(masks, this); }

bool SpriteMask::WorksOn(const Renderer& renderer) const {
    auto* group = GetGameObject().GetComponentInParent<DrawnAsOne>();
    if (group && !renderer.GetTransform().IsChildOf(group->GetTransform())) return false;
    if (!isCustomRangeActive) return true;
    // Pairs compare by layer first and by order only within a layer. From back (1, 5) to front (2,
    // 0), a renderer at (1, 9) is in and one at (2, 1) is not.
    std::pair at{SortingLayers::GetRank(renderer.GetSortingLayerID()), renderer.sortingOrder};
    return std::pair{SortingLayers::GetRank(backSortingLayerID), backSortingOrder} <= at &&
           at <= std::pair{SortingLayers::GetRank(frontSortingLayerID), frontSortingOrder};
}

const std::vector<Outline>& SpriteMask::GetOwnOutlines() const {
    // Tracing is repeated only when the sprite or the cutoff differs from the last time.
    if (tracedSprite == sprite && tracedCutoff == alphaCutoff) return traced;
    tracedSprite = sprite;
    tracedCutoff = alphaCutoff;
    traced.clear();
    if (sprite) traced = TraceOutlines(*sprite, alphaCutoff);
    return traced;
}

std::vector<Outline> SpriteMask::GetOutlines(const Renderer& renderer, const Brush& brush) {
    std::vector<Outline> all;
    for (const SpriteMask* mask : masks) {
        if (!mask->WorksOn(renderer)) continue;
        Flat place = brush.ToPicture(mask->GetTransform().GetMatrix());
        // A copy, since the kept outlines must stay in the sprite's own units.
        for (Outline outline : mask->GetOwnOutlines()) {
            for (Vector2& point : outline) point = place * point;
            // Mirroring turns the direction round. Left so, this mask would count -1 where another
            // counts 1, and their overlap would become a hole.
            if (place.x.Cross(place.y) < 0) std::ranges::reverse(outline);  // it was mirrored
            all.push_back(std::move(outline));
        }
    }
    return all;
}

// Cuts at whole rows of pixels, as the device fills them, but visits only those where the sides change.
void AddMasked(Brush& brush, Texture2D* texture, std::span<const Vertex, 4> corners,
               const std::vector<Outline>& masks, bool inside) {
    Vector2 origin = corners[0].position, x = corners[1].position - origin, y = corners[3].position - origin;
    float area = x.Cross(y);
    if (!std::isnormal(area)) return;
    auto vertexAt = [&](const Side& side, int row) {
        Vector2 at = Vector2{side.XAt(static_cast<float>(row)), static_cast<float>(row)};
        // Solves for the shares of x and y that lead from the origin to this point. They are
        // clamped because a strip ends at a whole row, which may lie a little outside the picture,
        // and the uv must not leave its piece.
        Vector2 share = Vector2{(at - origin).Cross(y), x.Cross(at - origin)} / area;
        share = {std::clamp(share.x, 0.f, 1.f), std::clamp(share.y, 0.f, 1.f)};
        return Vertex{at, corners[0].color, corners[0].uv + (corners[2].uv - corners[0].uv) * share};
    };

    std::vector<Side> sides;
    Outline outline{corners[0].position, corners[1].position, corners[2].position, corners[3].position};
    AddSides(outline, false, sides);
    for (const Outline& mask : masks) AddSides(mask, true, sides);
    auto [bottom, top] = std::ranges::minmax(outline, {}, &Vector2::y);
    int first = static_cast<int>(std::clamp(bottom.y, 0.f, brush.GetHeight()));
    int end = static_cast<int>(std::clamp(top.y, 0.f, brush.GetHeight())) + 1;
    std::ranges::sort(sides, {}, [](const Side& side) { return side.low.y; });
    auto coming = sides.begin();
    // This and the strips point into sides, which must not grow or be sorted again from here on.
    std::vector<const Side*> across;
    std::vector<Strip> strips;
    auto addStrips = [&](int row) {
        for (auto [left, right] : strips)
            std::ranges::copy(std::array{vertexAt(*left, first), vertexAt(*right, first),
                                         vertexAt(*right, row), vertexAt(*left, row)},
                              brush.Add(texture, 4, Brush::Quad).begin());
    };
    for (int row = first; row < end;) {
        const float y = static_cast<float>(row) + 0.5f;
        while (coming != sides.end() && coming->low.y <= y) across.push_back(&*coming++);
        // A side counts from its low end up to, but not including, its high end. Where two sides
        // meet exactly at y, just one of them is counted. Erasing after adding also drops those
        // that began and ended since the last row visited.
        std::erase_if(across, [y](const Side* side) { return side->high.y <= y; });
        std::ranges::sort(across, {}, [y](const Side* side) { return side->XAt(y); });
        if (std::vector<Strip> next = GetStrips(across, inside); next != strips) {
            addStrips(row);
            strips = std::move(next);
            first = row;
        }
        float change = std::min(GetNextChange(across, y), static_cast<float>(end));
        if (coming != sides.end()) change = std::min(change, coming->low.y);
        // The first row whose middle is at or above the change: 7.2 leads to row 7, 7.6 to row 8.
        // At least one row is gained, or a crossing right at y would hold the loop forever.
        row = std::max(row + 1, static_cast<int>(std::ceil(change - 0.5f)));
    }
    addStrips(end);
}
