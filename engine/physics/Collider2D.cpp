/*
 * Keeps Box2D's fixtures in step with the colliders. A change only forgets the bounds and puts the
 * collider on the solver's list. Reshape() later picks the body, traces the outline as that body
 * sees it, and either adjusts the fixtures in place or makes them anew. A collider without a rigid
 * body owns a fixed body and must destroy it when it leaves. Outline and bounds are computed from
 * the transform and need no fixtures.
 */
#include "engine/physics/Collider2D.h"

#include "engine/physics/Rigidbody2D.h"
#include "engine/physics/Solver.h"

namespace {

bool IsRound(const Convex& shape) { return shape.count == 1; }

b2PolygonShape ToPolygon(const Convex& shape, bool isTrigger) {
    b2PolygonShape polygon;
    polygon.m_count = shape.count;
    // What pushes has the thin skin that Box2D wants.
    polygon.m_radius = isTrigger ? shape.radius : std::max(shape.radius, b2_polygonRadius);
    polygon.m_centroid = ToSolver(shape.GetBounds().Center());
    for (int i = 0; i < shape.count; ++i) {
        // The corners must run counter-clockwise for the normals to point outwards: a bottom edge
        // (1, 0) gets (0, -1). A line of two points gets two edges with opposite normals.
        Vector2 edge = shape.points[(i + 1) % shape.count] - shape.points[i];
        polygon.m_vertices[i] = ToSolver(shape.points[i]);
        polygon.m_normals[i] = ToSolver(Vector2{edge.y, -edge.x}.Normalized());
    }
    return polygon;
}

b2CircleShape ToCircle(const Convex& shape) {
    b2CircleShape circle;
    circle.m_p = ToSolver(shape.points[0]);
    circle.m_radius = shape.radius;
    return circle;
}

bool IsSame(const Convex& a, const Convex& b) {
    // Squared distance: points less than 1e-5 apart count as the same.
    auto isNear = [](Vector2 p, Vector2 q) { return (p - q).Dot(p - q) < 1e-10f; };
    return std::abs(a.radius - b.radius) < 1e-5f &&
           std::equal(a.points, a.points + a.count, b.points, b.points + b.count, isNear);
}

// A place in the world as a body sees it.
Affine SeenFrom(const b2Body& body, const Affine& matrix) {
    // GetLocalVector() turns but does not shift, so the body's position is taken off the
    // translation first.
    auto turn = [&](Vector3 v) -> Vector2 { return FromSolver(body.GetLocalVector(ToSolver(v))); };
    return {turn(matrix.x),
            turn(matrix.y),
            {},
            turn(matrix.translation - Vector3(FromSolver(body.GetPosition())))};
}

}  // namespace

void Collider2D::OnEnabled() {
    isPresent = true;
    GetTransform().isWatched = true;
    Changed();
}

void Collider2D::OnDisabled() {
    isPresent = false;
    // Destroying fixtures ends their contacts, and the news of that is delivered before this
    // returns.
    Leave();
    Solver::Get().contacts.Deliver();
}

void Collider2D::Changed() {
    areBoundsKnown = false;
    // The bounds are forgotten even while switched off, but only a present collider is listed, and
    // only once until Reshape() clears the mark.
    if (!isPresent || isChanged) return;
    isChanged = true;
    Solver::Get().changed.push_back(this);
}

std::vector<Convex> Collider2D::GetOutline() const {
    std::vector<Convex> outline;
    Trace(GetTransform().GetMatrix(), outline);
    return outline;
}

Rect Collider2D::GetBounds() const {
    const Affine& matrix = GetTransform().GetMatrix();
    // The matrix is compared as well, since an object that moves does not call Changed().
    if (!areBoundsKnown || matrix != measuredAt) bounds = Measure();
    areBoundsKnown = true;
    measuredAt = matrix;
    return bounds;
}

Rect Collider2D::Measure() const {
    std::vector<Convex> outline = GetOutline();
    // With no pieces left, the bounds shrink to the point where the offset lies.
    if (outline.empty()) return Rect::Around(GetTransform().TransformPoint(offset), {});
    auto box = [&](const Convex& shape) {
        Rect box = shape.GetBounds();
        // An edge radius is left out, but the radius of a circle or capsule is part of its size:
        // radius 0.5 adds 1 to width and height.
        float radius = GetEdgeRadius() > 0 ? 0 : shape.radius;
        return Rect::Around(box.Center(), box.Size() + Vector2{radius, radius} * 2);
    };
    Rect bounds = box(outline.front());
    for (const Convex& shape : outline) bounds = bounds.Union(box(shape));
    return bounds;
}

Rigidbody2D* Collider2D::GetAttachedRigidbody() const {
    return GetGameObject().GetComponentInParent<Rigidbody2D>(true);
}

bool Collider2D::OverlapPoint(Vector2 worldPoint) const {
    return std::ranges::any_of(GetOutline(), [&](const Convex& shape) {
        return shape.GapTo({{worldPoint}, 1}).distance <= 0;
    });
}

void Collider2D::Reshape() {
    // Cleared before anything else, so that a collider switched off in the meantime can be listed
    // again later.
    isChanged = false;
    if (!isPresent) return;
    MoveIn();
    std::vector<Convex> outline;
    Trace(SeenFrom(*body, GetTransform().GetMatrix()), outline);
    if (!Adjust(outline)) {
        Clear();
        for (const Convex& shape : outline) Add(shape);
    }
    if (Rigidbody2D* owner = OwnerOf(*body)) {
        owner->Weigh();
        if (pieces.empty()) body = nullptr;  // a body that goes knows only colliders with a shape
    }
}

// To the rigid body that the collider belongs to now, or to a fixed one of its own.
void Collider2D::MoveIn() {
    Rigidbody2D* owner = GetAttachedRigidbody();
    b2Body* home = owner ? owner->body : nullptr;
    // Leaves when the rigid body is another one, or when there is none now but the old body
    // belonged to one. A fixed body of its own is kept.
    if (body && (home ? body != home : OwnerOf(*body) != nullptr)) Leave();
    if (home) {
        body = home;
    } else {
        if (!body) body = Solver::Get().world.CreateBody(&FixedBody);
        if (PlaceBody(*body, GetTransform())) WakeBody(*body);
    }
}

void Collider2D::Leave() {
    if (!body) return;
    Clear();
    if (Rigidbody2D* owner = OwnerOf(*body)) {
        owner->Weigh();  // Box2D leaves it without any weight, and it would hang in the air
    } else {
        Solver::Get().world.DestroyBody(body);
    }
    body = nullptr;
}

void Collider2D::Clear() {
    for (const Piece& piece : pieces) body->DestroyFixture(piece.fixture);
    pieces.clear();
}

void Collider2D::Add(const Convex& shape) {
    // CreateFixture() copies the shape, so both may live on the stack. The one that doesn't fit
    // the piece goes unused.
    b2PolygonShape polygon = ToPolygon(shape, isTrigger);
    b2CircleShape circle = ToCircle(shape);
    b2FixtureDef fixture;
    fixture.shape = IsRound(shape) ? static_cast<b2Shape*>(&circle) : &polygon;
    fixture.isSensor = isTrigger;
    fixture.userData.pointer = reinterpret_cast<std::uintptr_t>(this);
    fixture.filter.categoryBits = static_cast<std::uint16_t>(GetGameObject().layer);
    pieces.push_back({shape, body->CreateFixture(&fixture)});
}

// Pieces of the same kinds are changed in place: whoever touches a collider while it grows keeps touching it.
bool Collider2D::Adjust(const std::vector<Convex>& outline) {
    // Number, order, roundness and trigger state must all match; otherwise Reshape() builds new
    // fixtures.
    bool isAlike = std::ranges::equal(outline, pieces, [this](const Convex& shape, const Piece& piece) {
        return IsRound(shape) == IsRound(piece.shape) && piece.fixture->IsSensor() == isTrigger;
    });
    if (!isAlike) return false;
    // Nothing moved noticeably, so the body isn't woken.
    if (std::ranges::equal(outline, pieces, IsSame, {}, &Piece::shape)) return true;
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        pieces[i].shape = outline[i];
        b2Shape& shape = *pieces[i].fixture->GetShape();
        if (IsRound(outline[i])) {
            static_cast<b2CircleShape&>(shape) = ToCircle(outline[i]);
        } else {
            static_cast<b2PolygonShape&>(shape) = ToPolygon(outline[i], isTrigger);
        }
    }
    body->SetTransform(body->GetPosition(), body->GetAngle());  // looks at the shapes anew
    WakeBody(*body);
    return true;
}
