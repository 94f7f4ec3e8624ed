/*
 * Checks the rectangles measured around an object's colliders and sprites, and when one collider
 * counts as lying inside another. The fixture hangs parts below one toy. For colliders, passing
 * the toy as a Component measures it as if its own scale were 1, while passing the GameObject
 * measures it as scaled now. Both measuring tests end by checking that the toy still has its
 * scale.
 */
#include "framework/utility/Bounds.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/physics/Layers.h"
#include "framework/utility/Physics2DExtensions.h"
#include "tests/Game.h"

namespace {

class Measuring : public Game {
protected:
    template <class Collider>
    Collider& Below(Vector2 position) {
        GameObject& object = GameObject::Make("part", toy.GetTransform());
        object.GetTransform().SetLocalPosition(Vector3(position));
        return object.AddComponent<Collider>();
    }
    // Covers x from 1 to 3 and y from 0 to 1, seen from the object that it hangs on.
    SpriteRenderer& Picture() {
        GameObject& object = GameObject::Make("picture", toy.GetTransform());
        SpriteRenderer& renderer = object.AddComponent<SpriteRenderer>();
        // The pivot is a share of the size: -0.5 of a width of 2 puts it one unit left of the
        // picture, which so starts at x 1 and, at one pixel per unit, ends at 3.
        renderer.sprite = Sprite::Make(*Texture2D::Make(2, 1), {0, 0, 2, 1}, {-0.5f, 0}, 1);
        return renderer;
    }
    static void ExpectNear(Rect a, Rect b) {
        EXPECT_NEAR(a.x, b.x, 1e-4);
        EXPECT_NEAR(a.y, b.y, 1e-4);
        EXPECT_NEAR(a.width, b.width, 1e-4);
        EXPECT_NEAR(a.height, b.height, 1e-4);
    }

    GameObject& toy = GameObject::Make("toy");
    // The same toy as a Component, which selects the other way of measuring.
    Component& part = toy.GetTransform();
};

}  // namespace

TEST_F(Measuring, CoversCollidersAtTheNaturalOrTheActualSize) {
    toy.GetTransform().SetPosition({10, 0, 5});
    toy.GetTransform().SetLocalScale({2, 2, 1});
    // Without colliders the result is a square of 0.01 around the toy's position: 10 - 0.005 gives
    // 9.995.
    ExpectNear(GetPhysicsBounds(part), {9.995f, -0.005f, 0.01f, 0.01f});

    // At scale 1 the box is centred on 10 + 3 and runs from 12 to 14. At scale 2 the offset and
    // the size both double: centre 16, from 14 to 18.
    Below<BoxCollider2D>({3, 0}).SetSize({2, 1});
    ExpectNear(GetPhysicsBounds(part), {12, -0.5f, 2, 1});
    ExpectNear(GetPhysicsBounds(toy), {14, -1, 4, 2});

    // An inactive circle still counts. Its radius of 0.5 reaches left to 9.5, and the box reaches
    // right to 14, hence a width of 4.5.
    Below<CircleCollider2D>({0, 0}).GetGameObject().SetActive(false);
    ExpectNear(GetPhysicsBounds(part), {9.5f, -0.5f, 4.5f, 1});
    auto isBox = [](Collider2D& collider) { return collider.GetType().Is(TypeOf<BoxCollider2D>()); };
    ExpectNear(GetPhysicsBounds(part, isBox), {12, -0.5f, 2, 1});
    // The exception has to pass through without leaving the toy at its natural scale, which the
    // next check would show.
    EXPECT_THROW(GetPhysicsBounds(part, [](Collider2D&) -> bool { throw std::runtime_error(""); }),
                 std::runtime_error);
    EXPECT_EQ(part.GetTransform().GetLocalScale(), (Vector3{2, 2, 1}));
}

TEST_F(Measuring, CoversSpritesAtTheNaturalSize) {
    toy.GetTransform().SetLocalScale({2, 2, 1});
    EXPECT_EQ(CalculateBoundsFromRenderers(part), Rect());
    SpriteRenderer& picture = Picture();
    ExpectNear(CalculateBoundsFromRenderers(part), {0, 0, 3, 1});  // where it hangs counts too
    // Flipping mirrors the picture about its pivot, from 1..3 to -3..-1; the point where it hangs
    // extends that to 0.
    picture.flipX = true;
    ExpectNear(CalculateBoundsFromRenderers(part, &picture), {-3, 0, 3, 1});

    // A disabled picture still counts when the toy is passed as a Component, but not when it is
    // passed as a GameObject.
    picture.SetEnabled(false);
    ExpectNear(CalculateBoundsFromRenderers(part), {-3, 0, 3, 1});
    EXPECT_EQ(CalculateBoundsFromRenderers(toy), Rect());
    picture.SetEnabled(true);
    picture.GetGameObject().layer = 1;
    EXPECT_EQ(CalculateBoundsFromRenderers(toy), Rect());
    EXPECT_EQ(CalculateBoundsFromRenderers(part, std::vector{&picture}), Rect());
    EXPECT_EQ(part.GetTransform().GetLocalScale(), (Vector3{2, 2, 1}));
}

TEST_F(Measuring, TellsWhichColliderHoldsAnother) {
    auto& box = Below<BoxCollider2D>({0, 0});
    auto& circle = Below<CircleCollider2D>({0, 0});
    auto& crumb = Below<CircleCollider2D>({0, 0});
    box.SetSize({4, 4});
    circle.SetRadius(2);
    crumb.SetRadius(0.1f);
    // The crumb has a radius of 0.1. At (1.7, 1.7) it reaches 1.8, within the box's half width of
    // 2, but its centre is about 2.4 from the circle's. At 1.95 it reaches 2.05 and sticks out of
    // both.
    const struct {
        Vector2 at;
        bool isInBox, isInCircle;
    } cases[] = {{{0, 0}, true, true},
                 {{1.7f, 1.7f}, true, false},  // in a corner of the circle's box, beside the circle
                 {{1.95f, 0}, false, false}};
    for (auto [at, isInBox, isInCircle] : cases) {
        crumb.GetTransform().SetLocalPosition(Vector3(at));
        EXPECT_EQ(IsInsideCollider(crumb, box), isInBox) << at.x;
        EXPECT_EQ(IsInsideCollider(crumb, circle), isInCircle) << at.x;
    }
    crumb.GetTransform().SetLocalPosition({});
    const std::vector<Collider2D*> none, places{&box}, all{&crumb, &circle};
    // The circle of radius 2 touches the sides of the 4 by 4 box, and touching still counts as
    // inside.
    EXPECT_TRUE(AreCollidersAInsideCollidersB(all, places));
    // No colliders at all are inside anything, but a single one is not inside an empty list.
    EXPECT_TRUE(AreCollidersAInsideCollidersB(none, none));
    EXPECT_FALSE(IsColliderAInsideColliders(crumb, none));
    // A disabled collider holds nothing, even what lies within its outline.
    box.SetEnabled(false);
    EXPECT_FALSE(IsColliderAInsideColliders(crumb, places));
    EXPECT_FALSE(AreCollidersAInsideCollidersB(all, places));
}
