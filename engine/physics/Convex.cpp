/*
 * Does the geometry of convex pieces: points in counter-clockwise order, grown by a radius. One
 * point makes a circle, two make a capsule. Cut() thins out an outline and lets Cutter split it
 * until each piece is convex and small enough, marking the cuts as inner edges. CarryInto() moves
 * a piece by a matrix and drops what is too far or too small. Gaps and ways between two pieces are
 * found on the rim of their Difference, where the question becomes how the origin lies to one
 * shape.
 */
#include "engine/physics/Convex.h"

#include <limits>

namespace {

constexpr float Infinity = std::numeric_limits<float>::infinity();
constexpr float Farthest = 1e6f;  // what lies beyond is no place in a play world
constexpr float Smallest = 1e-5f;

// Adds up triangles that all start at the first point. Counter-clockwise outlines give a positive
// area, fewer than three points give 0.
float SignedArea(std::span<const Vector2> points) {
    float area = 0;
    for (std::size_t i = 2; i < points.size(); ++i)
        area += (points[i - 1] - points[0]).Cross(points[i] - points[0]) / 2;
    return area;
}

void Reverse(Convex& piece) {
    std::reverse(piece.points, piece.points + piece.count);
    unsigned inner = 0;
    for (int i = 0; i < piece.count; ++i)
        if (piece.innerEdges >> i & 1) inner |= 1u << (2 * piece.count - 2 - i) % piece.count;
    piece.innerEdges = inner;
}

struct Corner {
    Vector2 point;
    bool isEdgeInner = false;  // the edge from here to the next corner
};
using Corners = std::vector<Corner>;

// Above 0 when the way from a over b to c turns left.
float Turn(Vector2 a, Vector2 b, Vector2 c) { return (b - a).Cross(c - b); }

bool AreParallel(Vector2 a, Vector2 b) {
    float cross = a.Cross(b);
    // Both sides are squared, so this allows an angle of about 1e-5 radians without a root.
    // Opposite directions and edges without length don't count as parallel.
    return a.Dot(b) > 0 && cross * cross <= 1e-10f * a.Dot(a) * b.Dot(b);
}

// Parts an outline at its dents until no piece has any.
class Cutter {
public:
    // The parameter has been moved from by the time the count is set, so the size is read from the
    // member, which must stay declared first.
    Cutter(Corners corners) : corners(std::move(corners)), count(static_cast<int>(this->corners.size())) {}

    void CutInto(std::vector<Convex>& pieces) const {
        int dent = 0;
        while (dent < count && Turn(At(dent - 1), At(dent), At(dent + 1)) >= 0) ++dent;
        // A triangle is taken as it is, which ends the recursion even for outlines that cross
        // themselves.
        if (count == 3 || (dent == count && count <= Convex::MaxPoints)) {
            Convex piece;
            piece.count = count;
            for (int i = 0; i < count; ++i) {
                piece.points[i] = At(i);
                piece.innerEdges |= static_cast<unsigned>(corners[i].isEdgeInner) << i;
            }
            pieces.push_back(piece);
            return;
        }
        int from = dent % count;
        // Without a dent there are just too many corners: the first part takes exactly MaxPoints
        // of them, the other gets the rest plus both ends of the cut.
        int to = dent < count ? NearestInSight(from) : Convex::MaxPoints - 1;
        Part(from, to).CutInto(pieces);
        Part(to, from).CutInto(pieces);
    }

private:
    Vector2 At(int i) const { return corners[(i + count) % count].point; }

    // The corners from one to another, closed by a cut.
    Cutter Part(int from, int to) const {
        Corners part;
        for (int i = from; i % count != to; ++i) part.push_back(corners[i % count]);
        // The edge from this last corner leads back to the first. It is the cut, and both parts
        // mark it as inner.
        part.push_back({At(to), true});
        return Cutter(std::move(part));
    }

    int NearestInSight(int from) const {
        int nearest = (from + 2) % count;  // for outlines that cross themselves and have no better
        float distance = Infinity;
        for (int to = 0; to < count; ++to) {
            float length = (At(to) - At(from)).Length();
            if (length < distance && IsInSight(from, to)) {
                nearest = to;
                distance = length;
            }
        }
        return nearest;
    }

    bool IsInSight(int from, int to) const {
        int apart = (to - from + count) % count;
        // Neighbours are no use: a cut must leave at least three corners on either side.
        if (apart < 2 || apart > count - 2 || !IsInside(from, to) || !IsInside(to, from)) return false;
        Vector2 a = At(from), b = At(to);
        for (int i = 0; i < count; ++i) {
            Vector2 c = At(i), d = At(i + 1);
            // Edges that end at either end of the cut meet it there without crossing it.
            if (c == a || c == b || d == a || d == b) continue;
            if (Turn(a, b, c) * Turn(a, b, d) <= 0 && Turn(c, d, a) * Turn(c, d, b) <= 0) return false;
        }
        return true;
    }

    // Whether the way from one corner to another sets out into the polygon.
    bool IsInside(int from, int to) const {
        Vector2 before = At(from - 1), corner = At(from), after = At(from + 1), target = At(to);
        bool leftOfAfter = Turn(corner, after, target) > 0, leftOfBefore = Turn(before, corner, target) > 0;
        // At a corner that bulges out, the target must lie left of both edges; at a dent, left of
        // one is enough.
        return Turn(before, corner, after) > 0 ? leftOfAfter && leftOfBefore : leftOfAfter || leftOfBefore;
    }

    Corners corners;
    int count;
};

// All differences between a point of B and one of A. It holds the origin where the two overlap; its rim tells
// how they lie to each other.
class Difference {
public:
    Difference(const Convex& a, const Convex& b) : a(a), b(b), radius(a.radius + b.radius) {
        // Both rims are followed at once, always along the edge that has turned less. Parallel ones go
        // together: so two sides that face each other meet in their middle, not at a corner.
        int startA = Lowest(a, -1), startB = Lowest(b, 1);
        // A point has no edge, while a line has two, there and back.
        int edgesA = a.count > 1 ? a.count : 0, edgesB = b.count > 1 ? b.count : 0;
        int i = 0, j = 0;
        do {
            int atA = (startA + i) % a.count, atB = (startB + j) % b.count;
            Rim& rim = rims[count++] = {b.points[atB] - a.points[atA], atA, atB, false};
            // Two points have nothing to follow: their rim is a single corner.
            if (i == edgesA && j == edgesB) break;
            Vector2 edgeA = a.points[atA] - a.points[(atA + 1) % a.count];
            Vector2 edgeB = b.points[(atB + 1) % b.count] - b.points[atB];
            bool areParallel = i < edgesA && j < edgesB && AreParallel(edgeA, edgeB);
            bool isAlongB = j < edgesB && (i == edgesA || areParallel || edgeB.Cross(edgeA) > 0);
            bool isAlongA = !isAlongB || areParallel;
            rim.isInner = (isAlongB && b.innerEdges >> atB & 1) || (isAlongA && a.innerEdges >> atA & 1);
            i += isAlongA;
            j += isAlongB;
        } while (i < edgesA || j < edgesB);
    }

    Convex::Gap Measure() const {
        struct Nearest {
            float square = Infinity;  // of the distance
            int edge = 0;
            float along = 0;
        } nearest, nearestOuter;
        // A rim of one or two corners encloses nothing. Otherwise the origin is inside when it
        // lies left of every edge.
        bool isInside = count > 2;
        for (int i = 0; i < count; ++i) {
            Vector2 from = rims[i].point, edge = Next(i).point - from;
            float along = count > 1 ? std::clamp(-from.Dot(edge) / edge.Dot(edge), 0.f, 1.f) : 0;
            Vector2 point = from + edge * along;
            float square = point.Dot(point);
            if (square < nearest.square) nearest = {square, i, along};
            // Overlapping pieces are parted across an outer edge where there is one, so that
            // nothing is pushed through a cut into the neighbouring piece.
            if (square < nearestOuter.square && !rims[i].isInner) nearestOuter = {square, i, along};
            isInside = isInside && from.Cross(edge) > 0;
        }
        bool leadsInside = isInside && nearestOuter.square == Infinity;
        if (isInside && !leadsInside) nearest = nearestOuter;

        const Rim &from = rims[nearest.edge], &to = Next(nearest.edge);
        // The same share of the rim's edge gives the matching point on each piece; a piece that
        // only lends a corner has both ends equal.
        Vector2 onA = Lerp(a.points[from.atA], a.points[to.atA], nearest.along);
        Vector2 onB = Lerp(b.points[from.atB], b.points[to.atB], nearest.along);
        Vector2 edge = to.point - from.point;
        Vector2 away = ((onA - onB) * (isInside ? -1.f : 1.f)).Normalized();  // from B to A
        // The points coincide when the origin lies on the rim, so the edge's normal serves
        // instead, and up if the edge has no length either.
        if (away == Vector2{}) away = Vector2{edge.y, -edge.x}.Normalized();
        if (away == Vector2{}) away = {0, 1};
        // Negative means overlap. Two circles of radius 0.5 with centres 2 apart give 2 - 1 = 1.
        float distance = std::copysign(std::sqrt(nearest.square), isInside ? -1.f : 1.f) - radius;
        return {distance, onA - away * a.radius, onB + away * b.radius, distance < 0 ? -away : away,
                leadsInside};
    }

    // How far the origin can go until it meets the grown rim.
    float Travel(Vector2 direction) const {
        float first = Infinity;
        auto meet = [&](float way) {
            if (way >= 0 && way < first) first = way;
        };
        for (int i = 0; i < count; ++i) {
            Vector2 corner = rims[i].point, edge = Next(i).point - corner;
            if (radius > 0) {
                // The grown rim has a circle around each corner. The direction must have length 1:
                // with radius 1 and a corner at (5, 0), going along (1, 0) meets it after 5 - 1 =
                // 4.
                float middle = corner.Dot(direction), aside = corner.Cross(direction);
                if (std::abs(aside) <= radius) meet(middle - std::sqrt(radius * radius - aside * aside));
            }
            float slope = direction.Cross(edge);
            if (slope == 0) continue;
            // Between the circles, each edge is shifted outwards by the radius, and the hit counts
            // only within its ends.
            Vector2 from = corner + Vector2{edge.y, -edge.x}.Normalized() * radius;
            float along = from.Cross(direction) / slope;
            if (along >= 0 && along <= 1) meet(from.Cross(edge) / slope);
        }
        return first;
    }

private:
    struct Rim {
        Vector2 point;
        int atA, atB;
        bool isInner;  // the edge from here to the next
    };

    const Rim& Next(int i) const { return rims[(i + 1) % count]; }

    // With up at -1 the piece is seen upside down, which finds its highest point.
    static int Lowest(const Convex& piece, float up) {
        int lowest = 0;
        for (int i = 1; i < piece.count; ++i) {
            Vector2 p = piece.points[i] * up, q = piece.points[lowest] * up;
            if (p.y < q.y || (p.y == q.y && p.x < q.x)) lowest = i;
        }
        return lowest;
    }

    const Convex &a, &b;
    float radius;
    Rim rims[2 * Convex::MaxPoints + 1];
    int count = 0;
};

}  // namespace

Convex Convex::Box(Vector2 center, Vector2 size, float radius) {
    Rect box = Rect::Around(center, size);
    Vector2 min = box.Min(), max = box.Max();
    return {{min, {max.x, min.y}, max, {min.x, max.y}}, 4, radius};
}

// Covers the points alone; callers add the radius. Needs at least one point.
Rect Convex::GetBounds() const {
    Vector2 min = points[0], max = points[0];
    for (int i = 1; i < count; ++i) {
        min = {std::min(min.x, points[i].x), std::min(min.y, points[i].y)};
        max = {std::max(max.x, points[i].x), std::max(max.y, points[i].y)};
    }
    return Rect::Between(min, max);
}

float Convex::GetArea() const {
    float rim = 0;
    for (int i = 0; i < count; ++i) rim += (points[(i + 1) % count] - points[i]).Length();
    // The area within the points, a strip along the rim, and the round corners, which make one
    // full circle. A square of side 1 with radius 0.5 gives 1 + 2 + 0.785.
    return SignedArea({points, points + count}) + rim * radius + Pi * radius * radius;
}

void Convex::CarryInto(std::vector<Convex>& pieces, const Affine& matrix) const {
    Convex piece = *this;
    // The matrix does not scale the radius, so it has to come in the units of the target.
    piece.radius = std::max(0.f, radius);
    bool isProper = piece.radius < Farthest;
    for (int i = 0; i < piece.count; ++i) {
        piece.points[i] = matrix * piece.points[i];
        // Coordinates that are not numbers fail this comparison too, and the piece is dropped.
        isProper =
            isProper && std::abs(piece.points[i].x) < Farthest && std::abs(piece.points[i].y) < Farthest;
    }
    if (!isProper) return;
    float area = SignedArea({piece.points, piece.points + piece.count});
    // Each kind is measured by what it has: a radius, a length, or the root of its area. A box of
    // 1 by 1e-12 comes to 1e-6 and is left out.
    float extent = piece.count == 1   ? piece.radius
                   : piece.count == 2 ? (piece.points[1] - piece.points[0]).Length()
                                      : std::sqrt(std::abs(area));
    if (extent < Smallest) return;
    // A mirroring matrix turns the order of the points round, and the other code here relies on
    // counter-clockwise.
    if (area < 0) Reverse(piece);
    pieces.push_back(piece);
}

std::vector<Convex> Convex::Cut(std::span<const Vector2> outline) {
    constexpr std::size_t most = 200;  // of a finer outline every few points do
    Corners corners;
    // Up to 199 points are all looked at; 500 give a step of 3 and leave 167. Repeated neighbours
    // are skipped, as an edge without length has no direction.
    for (std::size_t i = 0; i < outline.size(); i += outline.size() / most + 1)
        if (corners.empty() || corners.back().point != outline[i]) corners.push_back({outline[i]});
    while (corners.size() > 1 && corners.back().point == corners.front().point) corners.pop_back();
    if (corners.size() < 3) return {};
    // Cutter takes right turns for dents, so a clockwise outline has to be reversed first.
    if (SignedArea(outline) < 0) std::ranges::reverse(corners);
    std::vector<Convex> pieces;
    Cutter(std::move(corners)).CutInto(pieces);
    return pieces;
}

Convex::Gap Convex::GapTo(const Convex& other) const { return Difference(*this, other).Measure(); }

float Convex::WayTo(const Convex& other, Vector2 direction) const {
    Difference difference(*this, other);
    // Pieces that touch or overlap have no way to go; if they never meet in this direction, the
    // result is infinite.
    return difference.Measure().distance <= 0 ? 0 : difference.Travel(direction);
}
