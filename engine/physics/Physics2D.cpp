/*
 * Finds what a shape touches or would hit on its way, measures distances between colliders, and
 * runs the solver in fixed steps. A query turns its shape into an outline of Convex pieces, and
 * Ask searches the solver's tree with a box around it. ReportFixture sorts out what the filter
 * excludes and hands the rest, in world coordinates, to Meet, which measures exactly. Steps and
 * queries share the one Solver.
 */
#include "engine/physics/Physics2D.h"

#include "engine/physics/Rigidbody2D.h"
#include "engine/physics/Solver.h"
#include "engine/time/Time.h"

namespace {

constexpr float WorldSize = 1e7f;

using Outline = std::vector<Convex>;

// Made around the origin and then carried to its place, so that it turns about its own center.
Outline Box(Vector2 center, Vector2 size, float degrees) {
    Outline outline;
    Convex::Box({}, size).CarryInto(outline, Affine::Of(center, Quaternion::AboutZ(degrees), {1, 1, 1}));
    return outline;
}

// Works on its own copy. Moving and turning change no lengths, so the radius and the edge bits
// stay valid.
Convex PlacedBy(const b2Body& body, Convex shape) {
    for (int i = 0; i < shape.count; ++i)
        shape.points[i] = FromSolver(body.GetWorldPoint(ToSolver(shape.points[i])));
    return shape;
}

Convex Shifted(Convex shape, Vector2 way) {
    for (int i = 0; i < shape.count; ++i) shape.points[i] += way;
    return shape;
}

// The box around an outline on its whole way.
b2AABB Around(const Outline& outline, Vector2 way) {
    // Starts inside out, so that the first Combine replaces it. An outline without pieces leaves
    // it that way, and it then overlaps nothing.
    b2AABB all{{WorldSize, WorldSize}, {-WorldSize, -WorldSize}};
    for (const Convex& shape : outline) {
        Rect box = shape.GetBounds();
        b2Vec2 margin{shape.radius, shape.radius};
        b2Vec2 min = ToSolver(box.Min()) - margin, max = ToSolver(box.Max()) + margin;
        // Grows only towards the way: when that leads left, min.x moves and max.x stays.
        all.Combine({b2Min(min, min + ToSolver(way)), b2Max(max, max + ToSolver(way))});
    }
    return all;
}

// Goes through the pieces of all colliders that are near and that the filter lets through.
class Query : public b2QueryCallback {
public:
    Query(QueryFilter filter, const Collider2D* own)
        : filter(filter),
          own(own),
          ownBody(own ? own->GetAttachedRigidbody() : nullptr) {}

protected:
    // To be called from the constructor of the derived class, as Meet is still pure virtual while
    // Query's own runs. The area is kept because ReportFixture tests against it again.
    void Ask(const b2AABB& wanted) {
        area = wanted;
        Solver::Get().CatchUp();
        Solver::Get().world.QueryAABB(this, area);
    }
    virtual bool Meet(Collider2D& collider, const Convex& piece) = 0;  // false when no more are wanted

private:
    // Returning true goes on to the next fixture; false ends the whole search.
    bool ReportFixture(b2Fixture* fixture) override {
        if (!(fixture->IsSensor() ? filter.triggers : filter.solids)) return true;
        if (!b2TestOverlap(area, fixture->GetAABB(0))) return true;  // the solver's tree is coarse
        Collider2D& collider = ColliderOf(*fixture);
        Rigidbody2D* body = OwnerOf(*fixture->GetBody());
        // Two colliders without a body both have null here, which must not count as the same body.
        if (&collider == own || (body && body == ownBody) ||
            !filter.layers.Contains(collider.GetGameObject().layer & (Layers::Count - 1)))
            return true;
        return Meet(collider, PlacedBy(*fixture->GetBody(), Solver::ShapeOf(*fixture)));
    }

    QueryFilter filter;
    b2AABB area;
    const Collider2D* own;
    Rigidbody2D* ownBody;
};

// The whole search runs in the constructor. The outline is held by reference, which is enough
// because a temporary one lives until the end of the full expression that also copies the hits
// out.
class Overlap : public Query {
public:
    Overlap(const Outline& outline, QueryFilter filter, const Collider2D* own = nullptr)
        : Query(filter, own),
          outline(outline) {
        Ask(Around(outline, {}));
    }

    Hits<Collider2D*> hits;

private:
    bool Meet(Collider2D& collider, const Convex& piece) override {
        // At 0 they just touch, which counts.
        auto touches = [&](const Convex& shape) { return shape.GapTo(piece).distance <= 0; };
        // A collider may come once for each of its pieces; looking it up first keeps it single and
        // saves measuring it again.
        if (std::ranges::find(hits, &collider) == hits.end() && std::ranges::any_of(outline, touches))
            hits.Add(&collider);
        return hits.size() < hits.Most;
    }

    const Outline& outline;
};

class Cast : public Query {
public:
    Cast(const Outline& outline, Vector2 way, QueryFilter filter, float distance,
         const Collider2D* own = nullptr)
        : Query(filter, own),
          outline(outline),
          direction(way.Normalized()),
          distance(distance) {
        // An infinite distance times a direction's 0 would be NaN, so the way is cut to the size
        // of the world.
        Ask(Around(outline, direction * std::min(distance, WorldSize)));
    }

    Hits<RayHit2D> GetNearest() {
        // Sorting before the copy means that, when there are more hits than fit, the farthest are
        // dropped.
        std::ranges::stable_sort(found, {}, &RayHit2D::distance);
        Hits<RayHit2D> hits;
        for (const RayHit2D& hit : found) hits.Add(hit);
        return hits;
    }

private:
    bool Meet(Collider2D& collider, const Convex& piece) override {
        for (const Convex& shape : outline) {
            float way = shape.WayTo(piece, direction);
            // The second test is needed for casts without a limit, as infinity is not greater than
            // infinity.
            if (way > distance || way == Physics2D::NoLimit) continue;
            // The shape is moved to where it touches; the gap measured there gives the point of
            // contact.
            RayHit2D hit{&collider, way, Shifted(shape, direction * way).GapTo(piece).own};
            auto known = std::ranges::find(found, &collider, &RayHit2D::collider);
            if (known == found.end()) {
                // One hit per collider: if its pieces are met after 5 and then after 3, the hit at
                // 3 replaces the other.
                found.push_back(hit);
            } else if (way < known->distance) {
                *known = hit;
            }
        }
        // The tree does not report by distance, so a nearer hit may still come and the search must
        // run to its end.
        return true;
    }

    const Outline& outline;
    Vector2 direction;
    float distance;
    std::vector<RayHit2D> found;
};

}  // namespace

// The solids flag is not given and keeps its default, true.
QueryFilter QueryFilter::CollidingWith(const Collider2D& collider, bool triggers) {
    return {Layers::CollidingWith(collider.GetGameObject().layer), triggers};
}

void Physics2D::Step(float seconds) {
    Solver& solver = Solver::Get();
    constexpr float rounding = 1e-5f;
    // Time left over waits in owed: 0.05 s make two steps of 0.02 and leave 0.01. The rounding
    // lets a step run when the sum falls just short of it; owed then drops slightly below 0, and
    // the next call makes up for it.
    for (solver.owed += seconds; solver.owed > Time::FixedStep - rounding; solver.owed -= Time::FixedStep)
        solver.Step();
}

void Physics2D::Clear() { Solver::Get().owed = 0; }

Hits<Collider2D*> Physics2D::OverlapPoint(Vector2 point, QueryFilter filter) {
    return Overlap({{{point}, 1}}, filter).hits;
}
Hits<Collider2D*> Physics2D::OverlapCircle(Vector2 center, float radius, QueryFilter filter) {
    return Overlap({{{center}, 1, radius}}, filter).hits;
}
Hits<Collider2D*> Physics2D::OverlapBox(Vector2 center, Vector2 size, float degrees, QueryFilter filter) {
    return Overlap(Box(center, size, degrees), filter).hits;
}
Hits<Collider2D*> Physics2D::OverlapCollider(const Collider2D& collider, QueryFilter filter) {
    return Overlap(collider.GetOutline(), filter, &collider).hits;
}

Hits<RayHit2D> Physics2D::Raycast(Vector2 from, Vector2 direction, QueryFilter filter, float distance) {
    return Cast({{{from}, 1}}, direction, filter, distance).GetNearest();
}
Hits<RayHit2D> Physics2D::CastCircle(Vector2 center, float radius, Vector2 direction, QueryFilter filter,
                                     float distance) {
    return Cast({{{center}, 1, radius}}, direction, filter, distance).GetNearest();
}
Hits<RayHit2D> Physics2D::CastBox(Vector2 center, Vector2 size, float degrees, Vector2 direction,
                                  QueryFilter filter, float distance) {
    return Cast(Box(center, size, degrees), direction, filter, distance).GetNearest();
}
Hits<RayHit2D> Physics2D::CastCollider(const Collider2D& collider, Vector2 direction, QueryFilter filter,
                                       float distance) {
    return Cast(collider.GetOutline(), direction, filter, distance, &collider).GetNearest();
}

ColliderDistance2D Physics2D::Distance(const Collider2D& a, const Collider2D& b) {
    Convex::Gap best{NoLimit, {}, {}, {}, false};
    // Of several ways out of an overlap the shortest counts, unless it only leads into the next piece.
    auto isBetter = [&](const Convex::Gap& gap) {
        // Any overlap beats any gap, and of two gaps the smaller wins.
        if (gap.distance >= 0 || best.distance >= 0) return gap.distance < best.distance;
        // Both overlap here: of -0.2 and -0.5 the shallower -0.2 wins if both or neither lead
        // inside. Otherwise the one that leads out wins, however deep.
        return gap.leadsInside == best.leadsInside ? gap.distance > best.distance : best.leadsInside;
    };
    Outline outlineA = a.GetOutline(), outlineB = b.GetOutline();
    for (const Convex& shapeA : outlineA)
        for (const Convex& shapeB : outlineB)
            if (Convex::Gap gap = shapeA.GapTo(shapeB); isBetter(gap)) best = gap;
    return {best.distance, best.own, best.other, best.normal};
}

void Physics2D::IgnoreCollision(Collider2D& a, Collider2D& b, bool ignore) {
    // Stops a pair from being entered twice, also when it already stands in the other's list.
    if (ignore == GetIgnoreCollision(a, b)) return;
    std::erase_if(a.ignored, [](Collider2D* ignored) { return !ignored; });
    if (ignore) {
        a.ignored.push_back(&b);
    } else {
        // The pair may have been entered with either collider first, so both lists are searched.
        std::erase(a.ignored, Ref<Collider2D>(&b));
        std::erase(b.ignored, Ref<Collider2D>(&a));
    }
    // Box2D keeps its decision about an existing contact until the fixture is refiltered. Doing it
    // for a's pieces reaches every contact of the pair.
    for (const Collider2D::Piece& piece : a.pieces) piece.fixture->Refilter();
}

// The pair stands in only one of the lists, so both directions are asked.
bool Physics2D::GetIgnoreCollision(const Collider2D& a, const Collider2D& b) {
    auto ignores = [](const Collider2D& one, const Collider2D& other) {
        return std::ranges::any_of(one.ignored, [&](Collider2D* ignored) { return ignored == &other; });
    };
    return ignores(a, b) || ignores(b, a);
}
