/*
 * Builds small scenes of colliders and checks what the physics queries report about them:
 * overlaps, casts, distances and containment. A scene is made with the Put helpers and queried
 * straight away; just one test advances the simulation. Most expectations are compact strings,
 * because the helpers give colliders short names and join the names of the hits into one string.
 * Overlap results are compared without regard to order, cast results in the order they came, since
 * nearest first is part of what is checked.
 */
#include "framework/utility/Physics2DExtensions.h"
#include "tests/engine/physics/Physics.h"

namespace {

class PhysicsQueries : public PhysicsScene {
protected:
    // Sorts the names before joining them, so a test doesn't depend on the order in which overlaps
    // are returned.
    static std::string Names(const Hits<Collider2D*>& hits) {
        std::vector<std::string> names;
        for (Collider2D* hit : hits) names.push_back(hit->GetName());
        std::ranges::sort(names);
        std::string all;
        for (const std::string& name : names) all += name;
        return all;
    }
    // Keeps the order of the hits, unlike the overload above, so "abc" also states that a was hit
    // before b and b before c.
    static std::string Names(const Hits<RayHit2D>& hits) {
        std::string all;
        for (const RayHit2D& hit : hits) all += hit.collider->GetName();
        return all;
    }
    // Hands the same box back, so that it can be named in the expression that makes it.
    static BoxCollider2D& Name(BoxCollider2D& box, std::string name, int layer = 0) {
        box.SetName(std::move(name));
        box.GetGameObject().layer = layer;
        return box;
    }
    // A U of thickness 1 that is open at the top: a floor from y -2 to -1 and two legs up to y 2.
    // The position itself, local {0, 0}, lies in the gap and not in the shape, which tells a
    // concave outline from its hull.
    static PolygonCollider2D& PutHorseshoe(Vector2 position) {
        PolygonCollider2D& horseshoe = Put<PolygonCollider2D>(position);
        horseshoe.SetPoints(
            std::vector<Vector2>{{-2, -2}, {2, -2}, {2, 2}, {1, 2}, {1, -1}, {-1, -1}, {-1, 2}, {-2, 2}});
        return horseshoe;
    }
};

}  // namespace

// Boxes a, b and c all cover the origin, while d stands aside and must not turn up. b and c are
// triggers. Each query shape is placed to reach all three, so only the filter decides what is
// found.
TEST_F(PhysicsQueries, FindWhatTheFilterLetsThrough) {
    Name(PutBox({0, 0}, {2, 2}), "a", 3);
    Name(PutBox({0.5f, 0}, {2, 2}, true), "b", 4);
    Name(PutBox({0, 0.5f}, {2, 2}, true), "c", 2);  // the layer that casts leave out
    Name(PutBox({8, 0}, {2, 2}), "d");
    struct {
        QueryFilter filter;
        std::string found;
    } cases[] = {{{}, "ab"},
                 {{.triggers = false}, "a"},
                 {{.layers = AllLayers}, "abc"},
                 {{.layers = 1 << 4}, "b"},
                 {{.layers = 1 << 4, .triggers = false}, ""}};
    // The probe is disabled so that it isn't found itself, even with all layers let through. A
    // disabled collider can still be the one that asks.
    BoxCollider2D& probe = Name(PutBox({0, 0}, {0.1f, 0.1f}), "probe", 31);
    probe.SetEnabled(false);
    for (auto& [filter, found] : cases) {
        EXPECT_EQ(Names(Physics2D::OverlapPoint({0, 0}, filter)), found);
        // Reaches down to y 0.9, just below the tops of a and b at y 1.
        EXPECT_EQ(Names(Physics2D::OverlapCircle({0, 2}, 1.1f, filter)), found);
        // Turned by 45 degrees, the unit box has a corner 0.707 below its centre, at y 0.893.
        // Unturned it would end at 1.1 and miss a and b.
        EXPECT_EQ(Names(Physics2D::OverlapBox({0, 1.6f}, {1, 1}, 45, filter)), found);
        EXPECT_EQ(Names(Physics2D::OverlapCollider(probe, filter)), found);
        // Names are one letter long, so the length of the expected string is also the number of
        // hits.
        EXPECT_EQ(Physics2D::Raycast({0, -5}, {0, 1}, filter).size(), found.size());
        EXPECT_EQ(Physics2D::CastCircle({0, -5}, 0.5f, {0, 1}, filter).size(), found.size());
        EXPECT_EQ(Physics2D::CastBox({0, -5}, {1, 1}, 30, {0, 1}, filter).size(), found.size());
        EXPECT_EQ(Physics2D::CastCollider(probe, {0, 1}, filter).size(), found.size());
    }
    Layers::SetCollide(31, 3, false);
    // This filter follows the collision settings of the probe's layer, 31. It drops a on layer 3
    // but finds c on layer 2, which the default filter leaves out. Without triggers nothing
    // remains, as b and c are both triggers.
    EXPECT_EQ(Names(Physics2D::OverlapCollider(probe, QueryFilter::CollidingWith(probe))), "bc");
    EXPECT_EQ(Names(Physics2D::OverlapCollider(probe, QueryFilter::CollidingWith(probe, false))), "");
    // Layers keeps this setting outside the scene's objects, so the test turns it back on. Naming
    // the layers in the other order means the same pair.
    Layers::SetCollide(3, 31, true);
}

// An unknown name gives index -1 but mask 0, so a mask made from it selects no layer instead of
// shifting by a negative number.
TEST_F(PhysicsQueries, LayersHaveNames) {
    Layers::SetName(31, "L_TESTED");
    EXPECT_EQ(Layers::Find("L_TESTED"), 31);
    EXPECT_EQ(Layers::Mask("L_TESTED"), LayerMask(1 << 31));
    EXPECT_EQ(Layers::Find("L_UNKNOWN"), -1);
    EXPECT_EQ(Layers::Mask("L_UNKNOWN"), LayerMask(0));
    Layers::SetName(31, "");
    EXPECT_EQ(Layers::Find(""), -1);
}

// No step is run between a change and the query after it, so queries must take in moves, new
// parents, resizing and switching off by themselves.
TEST_F(PhysicsQueries, SeeEveryChangeOfTheSameFrame) {
    BoxCollider2D& box = PutBox({0, 0}, {1, 1});
    Transform& parent = GameObject::Make("parent").GetTransform();
    auto isAt = [](Vector2 point) { return !Physics2D::OverlapPoint(point).empty(); };
    EXPECT_TRUE(isAt({0, 0}));
    box.GetTransform().SetPosition({5, 0});
    EXPECT_TRUE(isAt({5, 0}) && !isAt({0, 0}));
    box.GetTransform().SetParent(&parent);
    // The box kept its place at {5, 0} when it got its parent at the origin, so the quarter turn
    // carries it to {0, 5}.
    parent.SetAngle(90);
    EXPECT_TRUE(isAt({0, 5}) && !isAt({5, 0}));
    // Scales the distance from the parent as well as the box: the centre goes to {0, 10} and the
    // half width from 0.5 to 1, so x 0.9 is inside.
    parent.SetLocalScale({2, 2, 1});
    EXPECT_TRUE(isAt({0.9f, 10}));
    // Local width 4 becomes 8 under the scale and points along world y after the turn, so the box
    // reaches from y 6 to 14.
    box.SetSize({4, 1});
    EXPECT_TRUE(isAt({0, 13.9f}) && !isAt({0, 14.1f}));
    // The offset is in local space: 3 up is doubled to 6 and turned to the left, which puts the
    // centre at {-6, 10}.
    box.SetOffset({0, 3});
    EXPECT_TRUE(isAt({-6, 10}) && !isAt({0, 10}));
    box.SetOffset({});
    Rigidbody2D& body = GiveBody(parent, BodyType::Kinematic);
    EXPECT_EQ(box.GetAttachedRigidbody(), &body);
    EXPECT_TRUE(isAt({0, 10}));
    // A body that isn't simulated hides its colliders from scene queries, but asking the collider
    // directly still works.
    body.SetSimulated(false);
    EXPECT_FALSE(isAt({0, 10}));
    EXPECT_TRUE(box.OverlapPoint({0, 10}));
    // Without the parent the box no longer belongs to the body that is switched off, so it is
    // found again at the same place.
    box.GetTransform().SetParent(nullptr);
    EXPECT_TRUE(isAt({0, 10}));
    DestroyNow(&body);
    box.GetGameObject().SetActive(false);
    EXPECT_FALSE(isAt({0, 10}));
}

// Expected sizes are those of the default shapes under each scale. For {-2, 3, 1} the sign is
// dropped: the box becomes 2 by 3, while the circle stays round and takes the larger factor, 3.
// With x scaled to 0 the box and the capsule vanish, but the circle keeps its size through y.
TEST_F(PhysicsQueries, ShapesFollowScaleAndVanishWithIt) {
    struct {
        Vector3 scale;
        Vector2 boxSize, circleSize, capsuleSize;
    } cases[] = {{{1, 1, 1}, {1, 1}, {1, 1}, {0.5f, 1}},
                 {{-2, 3, 1}, {2, 3}, {3, 3}, {1, 3}},
                 {{0, 0, 0}, {}, {}, {}},
                 {{0, 1, 1}, {}, {1, 1}, {}}};
    for (auto& expected : cases) {
        std::pair<Collider2D*, Vector2> shapes[] = {{&Put<BoxCollider2D>({2, 2}), expected.boxSize},
                                                    {&Put<CircleCollider2D>({2, 2}), expected.circleSize},
                                                    {&Put<CapsuleCollider2D>({2, 2}), expected.capsuleSize}};
        for (auto [shape, size] : shapes) {
            shape->GetTransform().SetLocalScale(expected.scale);
            Rect bounds = shape->GetBounds();
            EXPECT_NEAR(bounds.Center().x, 2, 1e-5);
            EXPECT_NEAR(bounds.width, size.x, 1e-5);
            EXPECT_NEAR(bounds.height, size.y, 1e-5);
            // Counts the shape itself among the hits: once if it has a size, otherwise not at all.
            EXPECT_EQ(std::ranges::count(Physics2D::OverlapPoint({2, 2}), shape), size.x > 0);
            DestroyNow(&shape->GetGameObject());
        }
    }
    BoxCollider2D& round = PutBox({0, 0}, {2, 2});
    round.SetEdgeRadius(0.5f);
    // The bounds leave the edge radius out, though the point tests below take it in.
    EXPECT_EQ(round.GetBounds(), (Rect{-1, -1, 2, 2}));
    EXPECT_TRUE(round.OverlapPoint({1.4f, 0}));
    // From the corner at {1, 1} this is 0.42 away, within the radius of 0.5. The next point is
    // 0.57 away, so the corner is round and not square.
    EXPECT_TRUE(round.OverlapPoint({1.3f, 1.3f}));
    EXPECT_FALSE(round.OverlapPoint({1.4f, 1.4f}));
    // A box without width is no shape, and the edge radius doesn't bring it back.
    round.SetSize({0, 2});
    EXPECT_EQ(Physics2D::OverlapPoint({0, 0}).size(), 0);
}

// part is a child of toy and so belongs to the same body. Neither finds the other, whether or not
// the body is simulated.
TEST_F(PhysicsQueries, AColliderDoesNotFindItsOwnBody) {
    BoxCollider2D &toy = Name(PutBox({0, 0}, {1, 1}), "toy"), &part = Name(PutBox({0, 0}, {1, 1}), "part"),
                  &shelf = Name(PutBox({0, -1}, {1, 1.5f}), "shelf");
    Name(PutBox({0, -4}, {1, 1}), "floor");
    part.GetTransform().SetParent(&toy.GetTransform());
    Rigidbody2D& body = GiveBody(toy, BodyType::Kinematic);
    for (bool isSimulated : {true, false}) {
        body.SetSimulated(isSimulated);
        EXPECT_EQ(Names(Physics2D::OverlapCollider(part)), "shelf");
        EXPECT_EQ(Names(Physics2D::CastCollider(toy, {0, -1})), "shelffloor");
        // A cast without a direction reports just what overlaps at the start.
        EXPECT_EQ(Names(Physics2D::CastCollider(toy, {0, 0})), "shelf");
    }
    // The loop left the body unsimulated, so shelf doesn't find toy or part although they overlap
    // it.
    EXPECT_EQ(Names(Physics2D::OverlapCollider(shelf)), "");
}

// The boxes are made in the order c, b, a, so the order of the names can't come from the order of
// creation.
TEST_F(PhysicsQueries, CastsTellDistancesNearestFirst) {
    BoxCollider2D& probe = Name(PutBox({0, 9999}, {1, 1}), "probe");
    Name(PutBox({0, -3}, {4, 1}), "c");
    Name(PutBox({0, 0}, {4, 1}), "b");
    Name(PutBox({0, 9998.2f}, {4, 1}), "a");
    Name(PutBox({9, 5}, {4, 1}), "aside");
    // The direction has length 2, yet distances are in world units. The probe's underside is at
    // 9998.5: a already overlaps it, b's top at 0.5 is 9998 away and c's top at -2.5 is 10001
    // away.
    Hits<RayHit2D> hits = Physics2D::CastCollider(probe, {0, -2});
    ASSERT_EQ(Names(hits), "abc");
    EXPECT_EQ(hits[0].distance, 0);
    // Neighbouring floats of this size are about 0.001 apart, hence the wider tolerance.
    EXPECT_NEAR(hits[1].distance, 9998, 0.002f);
    EXPECT_NEAR(hits[1].point.y, 0.5f, 0.002f);
    EXPECT_NEAR(hits[2].distance, 10001, 0.002f);
    // A limit of 9999 lies between the distances of b and c.
    EXPECT_EQ(Names(Physics2D::CastCollider(probe, {0, -1}, {}, 9999)), "ab");

    hits = Physics2D::Raycast({0.2f, 0.3f}, {0, -1});
    ASSERT_EQ(Names(hits), "bc");
    // A ray that starts inside a collider hits it at once, at its own origin.
    EXPECT_EQ(hits[0].distance, 0);
    EXPECT_EQ(hits[0].point, (Vector2{0.2f, 0.3f}));
    EXPECT_NEAR(hits[1].distance, 2.8f, 1e-5);

    Put<CircleCollider2D>({20, 0}).SetRadius(1);
    // Needs a hit, as it reads the first one without looking.
    auto circleHit = [](Vector2 from, Vector2 way) {
        return Physics2D::CastCircle(from, 1, way)[0].distance;
    };
    EXPECT_NEAR(circleHit({15, 0}, {1, 0}), 3, 1e-4);
    // Two circles of radius 1 touch when their centres are 2 apart. With one of them 1 higher,
    // that leaves √3 along x, so the way is 5 - √3. At height 2.1 they pass each other.
    EXPECT_NEAR(circleHit({15, 1}, {1, 0}), 5 - std::sqrt(3.f), 1e-4);
    EXPECT_TRUE(Physics2D::CastCircle({15, 2.1f}, 1, {1, 0}).empty());
    // The disc's near side is 4 away, and the turned box reaches √0.5 ahead of its centre.
    EXPECT_NEAR(Physics2D::CastBox({15, 0}, {1, 1}, 45, {1, 0})[0].distance, 4 - std::sqrt(0.5f), 1e-4);
}

TEST_F(PhysicsQueries, AnswersAreBounded) {
    constexpr int Most = Hits<Collider2D*>::Most;
    // The highest box is made first. An answer that kept the first Most boxes it came across,
    // instead of the nearest, could fail the check of the last hit.
    for (int height = Most + 9; height > 0; --height) PutBox({0, static_cast<float>(height)}, {1, 0.5f});
    EXPECT_EQ(Physics2D::OverlapBox({0, 0}, {1, 3 * Most}, 0).size(), Most);
    Hits<RayHit2D> hits = Physics2D::Raycast({0, -9}, {0, 1});
    ASSERT_EQ(hits.size(), Most);
    // The last hit kept is the box at height Most, whose underside is a quarter lower.
    EXPECT_NEAR(hits[Most - 1].point.y, Most - 0.25f, 1e-3);
}

TEST_F(PhysicsQueries, OutlinesMayBeConcaveAndTurnEitherWay) {
    std::vector<Vector2> star;
    // Twenty corners, 18 degrees apart, alternate between radius 2 at the tips and 1 in the
    // notches.
    for (int i = 0; i < 20; ++i) {
        Vector3 up{0, i % 2 ? 1.f : 2.f};
        star.push_back(Quaternion::AboutZ(i * 18.f) * up);
    }
    PolygonCollider2D &horseshoe = PutHorseshoe({0, 0}), &jagged = Put<PolygonCollider2D>({10, 0});
    for (bool turnsBack : {false, true}) {
        if (turnsBack) std::ranges::reverse(star);
        jagged.SetPoints(star);
        // A negative scale mirrors the outline and so reverses its turn once more.
        for (float scale : {1.f, -1.f}) {
            jagged.GetTransform().SetLocalScale({scale, 1, 1});
            EXPECT_TRUE(jagged.OverlapPoint({10, 0}) && jagged.OverlapPoint({10, 1.9f}));
            // At 18 degrees the notch is at radius 1, so 1.2 is outside the star though within its
            // hull.
            Vector2 betweenTips = Quaternion::AboutZ(18) * Vector3{0, 1.2f};
            EXPECT_FALSE(jagged.OverlapPoint(betweenTips + Vector2{10, 0}));
            float area = 0;
            for (const Convex& piece : jagged.GetOutline()) area += piece.GetArea();
            // The star is 20 triangles with sides 2 and 1 around an angle of 18 degrees, each of
            // area sin(π/10). Pieces that overlapped or left gaps would change the sum.
            EXPECT_NEAR(area, 20 * std::sin(Pi / 10), 1e-4);
        }
    }
    EXPECT_TRUE(Physics2D::OverlapPoint({0, 0}).empty());
    // The circle touches the floor and both legs, but a collider counts once, however many of its
    // pieces are hit. The ray below likewise gives one hit each for the horseshoe and the star.
    EXPECT_EQ(Physics2D::OverlapCircle({0, 0}, 1.01f).size(), 1);
    EXPECT_EQ(Physics2D::Raycast({-9, 0}, {1, 0}).size(), 2);
    EXPECT_EQ(horseshoe.GetBounds(), (Rect{-2, -2, 4, 4}));

    // What can't be an outline is none, and what crosses itself does no harm.
    for (std::vector<Vector2> odd : {std::vector<Vector2>{},
                                     {{0, 0}},
                                     {{0, 0}, {1, 0}, {2, 0}},
                                     {{0, 0}, {1, 1}, {1, 0}, {0, 1}},
                                     {{0, 0}, {3, 0}, {1, 1}, {3, 3}, {0, 3}, {2, 1}, {NAN, 2}}}) {
        horseshoe.SetPoints(odd);
        // Results aren't compared here; the query and the step only have to come back.
        Physics2D::OverlapPoint({0, 0});
        Physics2D::Step(0.02f);
    }
}

// b is a 2 by 2 box at the origin and a takes the size, position and angle of each case. The
// normal points from pointB to pointA, so it turns round once the boxes overlap. "inside" shows
// the depth: a's left side at 0.35 has to move to 1, which gives -0.65.
TEST_F(PhysicsQueries, DistancesAreSignedAndNameThePlaces) {
    struct {
        std::string what;
        Vector2 size, position;
        float degrees;
        float distance;
        Vector2 pointA, pointB, normal;
    } cases[] = {
        {"apart", {2, 2}, {4, 0}, 0, 2, {3, 0}, {1, 0}, {1, 0}},
        {"apart at the corners", {2, 2}, {4, 4}, 0, std::sqrt(8.f), {3, 3}, {1, 1}, {0.70711f, 0.70711f}},
        {"touching", {2, 2}, {2, 0}, 0, 0, {1, 0}, {1, 0}, {1, 0}},
        {"overlapping", {2, 2}, {1.5f, 0}, 0, -0.5f, {0.5f, 0}, {1, 0}, {-1, 0}},
        {"a corner within", {2, 2}, {2, 0}, 45, 1 - std::sqrt(2.f), {2 - std::sqrt(2.f), 0}, {1, 0}, {-1, 0}},
        {"inside", {0.5f, 0.5f}, {0.6f, 0}, 0, -0.65f, {0.35f, 0}, {1, 0}, {-1, 0}},
        {"around", {8, 8}, {1, 0}, 0, -4, {-3, 0}, {1, 0}, {-1, 0}},
    };
    BoxCollider2D &a = Put({0, 0}), &b = PutBox({0, 0}, {2, 2});
    for (auto& expected : cases) {
        SCOPED_TRACE(expected.what);
        a.SetSize(expected.size);
        a.GetTransform().SetPosition(expected.position);
        a.GetTransform().SetAngle(expected.degrees);
        ColliderDistance2D gap = Physics2D::Distance(a, b), back = Physics2D::Distance(b, a);
        EXPECT_NEAR(gap.distance, expected.distance, 1e-5);
        EXPECT_NEAR(back.distance, expected.distance, 1e-5);
        // Only x is compared, since facing upright sides are equally far apart at every height
        // they share.
        EXPECT_NEAR(gap.pointA.x, expected.pointA.x, 1e-5);
        EXPECT_NEAR(gap.pointB.x, expected.pointB.x, 1e-5);
        EXPECT_NEAR(gap.normal.x, expected.normal.x, 1e-4);
        EXPECT_NEAR(gap.normal.y, expected.normal.y, 1e-4);
    }
    CircleCollider2D &ring = Put<CircleCollider2D>({0, 5}), &disc = Put<CircleCollider2D>({0, 5});
    // Two default circles of radius 0.5 on one centre are as deep as both radii together.
    EXPECT_NEAR(Physics2D::Distance(ring, disc).distance, -1, 1e-5);
    ring.SetRadius(1);
    ring.GetTransform().SetPosition({3, 9});
    // The centres are 3 and 4 apart along the axes, so 5 in all, less the radii 1 and 0.5.
    EXPECT_NEAR(Physics2D::Distance(ring, disc).distance, 3.5f, 1e-5);
    ring.SetRadius(0);
    // A circle without a radius has no shape to measure, which is told by NoLimit and not by 0.
    EXPECT_EQ(Physics2D::Distance(ring, disc).distance, Physics2D::NoLimit);
}

// The whole small box must lie inside, not just its centre. At {11.3, 0.5} its farthest corner is
// 1.79 from the disc's centre, within the radius of 2. At {11.4, 1.4} the centre is still inside
// at 1.98, but that corner is 2.4 away.
TEST_F(PhysicsQueries, DistancesTellWhetherOneLiesWithinAnother) {
    PolygonCollider2D& horseshoe = PutHorseshoe({0, 0});
    CircleCollider2D& disc = Put<CircleCollider2D>({10, 0});
    disc.SetRadius(2);
    struct {
        Vector2 position;
        Collider2D& other;
        bool isInside;
    } cases[] = {
        {{0, -1.5f}, horseshoe, true},     {{1.5f, 0}, horseshoe, true}, {{1.5f, -1.5f}, horseshoe, true},
        {{-1.4f, -1.4f}, horseshoe, true}, {{0, 0}, horseshoe, false},   {{0, -1}, horseshoe, false},
        {{0.5f, -0.9f}, horseshoe, false}, {{1, 0}, horseshoe, false},   {{10, 0}, disc, true},
        {{11.3f, 0.5f}, disc, true},       {{11.4f, 1.4f}, disc, false}, {{8.2f, 0}, disc, false}};
    for (auto& [position, other, isInside] : cases) {
        BoxCollider2D& small = PutBox(position, {0.6f, 0.6f});
        EXPECT_EQ(IsInsideCollider(small, other), isInside) << position.x << " " << position.y;
    }
}
