/*
 * Turns the opaque texels of a sprite into closed lines. Borders marks the edges between solid and
 * empty texels as bits at the corners of the grid, Follow walks them into loops and uses them up,
 * and Simplify drops the points that hardly bend the line. TraceOutlines feeds them with alpha
 * values and moves the result from texels to world units, last of all, since Tolerance counts in
 * texels.
 */
#include "engine/drawing/Outline.h"

#include <bit>
#include <cmath>

#include "engine/drawing/Sprite.h"
#include "engine/drawing/Texture2D.h"

namespace {

constexpr float Tolerance = 0.8f;  // texels: a little more than the steps of a slanting line

// The borders between solid and empty texels, as steps from corner to corner with the solid on their left.
class Borders {
public:
    template <class IsSolid>
    Borders(int width, int height, IsSolid isSolid) : stride(width + 1),
                                                      steps(stride * (height + 1)) {
        auto isInside = [&](int x, int y) {
            // The range is tested first, so isSolid is not asked about places outside, which count
            // as empty. That closes the line along the rim too.
            return x >= 0 && y >= 0 && x < width && y < height && isSolid(x, y);
        };
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                if (!isInside(x, y)) continue;
                if (!isInside(x, y - 1)) At(x, y) |= 1;
                if (!isInside(x + 1, y)) At(x + 1, y) |= 2;
                if (!isInside(x, y + 1)) At(x + 1, y + 1) |= 4;
                if (!isInside(x - 1, y)) At(x, y + 1) |= 8;
            }
    }

    std::vector<Outline> Follow() {
        std::vector<Outline> outlines;
        // A corner where two solid texels touch diagonally has two steps leaving it, so it may
        // begin more than one outline.
        for (std::size_t corner = 0; corner < steps.size(); ++corner)
            while (steps[corner]) outlines.push_back(FollowFrom(static_cast<int>(corner)));
        return outlines;
    }

private:
    std::uint8_t& At(int x, int y) { return steps[y * stride + x]; }

    Outline FollowFrom(int start) {
        const int moves[] = {1, stride, -1, -stride};
        Outline outline;
        int corner = start, last = -1;
        do {
            int direction = std::countr_zero(steps[corner]);
            // A step is erased as it is taken, so it belongs to one outline. As many steps lead
            // into a corner as out of it, so the walk gets back to its start.
            steps[corner] &= ~(1 << direction);
            // Only turns become points: a straight run of ten steps adds just the corner where it
            // begins.
            if (direction != last)
                outline.push_back({static_cast<float>(corner % stride), static_cast<float>(corner / stride)});
            last = direction;
            corner += moves[direction];
        } while (corner != start);
        return outline;
    }

    int stride;
    std::vector<std::uint8_t> steps;  // a bit for each direction: right, up, left, down
};

// Appends what is needed of the points after the first, up to the last.
void Simplify(const Outline& points, std::size_t first, std::size_t last, Outline& into) {
    // last may equal the number of points and then means the first one again. For a whole loop the
    // line has no length, and the plain distance from the first point counts instead.
    Vector2 from = points[first], line = points[last % points.size()] - from;
    std::size_t farthest = first;
    float distance = Tolerance;
    for (std::size_t i = first + 1; i < last; ++i) {
        Vector2 to = points[i] - from;
        float away = line == Vector2{} ? to.Length() : std::abs(to.Cross(line)) / line.Length();
        if (away > distance) {
            farthest = i;
            distance = away;
        }
    }
    // Nothing strays beyond the tolerance, so the end alone is kept. The first point is not added
    // here: in a loop it arrives as the last.
    if (farthest == first) {
        into.push_back(points[last % points.size()]);
        return;
    }
    Simplify(points, first, farthest, into);
    Simplify(points, farthest, last, into);
}

}  // namespace

std::vector<Outline> TraceOutlines(const Sprite& sprite, float alpha) {
    Texture2D* texture = sprite.GetTexture();
    if (!texture) return {};
    std::vector<Color32> pixels = texture->ReadPixels();
    Rect part = sprite.GetRectangle();
    int left = static_cast<int>(part.x), bottom = static_cast<int>(part.y), width = texture->GetWidth();
    // At least 1, so that clear texels stay empty even with an alpha of 0; 0.5 gives 128.
    int least = std::max(1, static_cast<int>(std::lround(alpha * 255)));
    Borders borders(static_cast<int>(part.width), static_cast<int>(part.height),
                    [&](int x, int y) { return pixels.at((bottom + y) * width + left + x).a >= least; });

    std::vector<Outline> outlines;
    for (const Outline& followed : borders.Follow()) {
        Outline outline;
        Simplify(followed, 0, followed.size(), outline);
        for (Vector2& point : outline) point = (point - sprite.GetPivot()) / sprite.GetPixelsPerUnit();
        // A single texel ends up here with two points, as its other corners lie 0.71 from the
        // diagonal, and is dropped.
        if (outline.size() > 2) outlines.push_back(outline);
    }
    return outlines;
}
