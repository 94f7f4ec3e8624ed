/*
 * Pokes a doll on either side of its middle and checks that it leans and later stands upright
 * again.
 */
#include "content/toys/RolyPoly.h"

#include "tests/framework/Playroom.h"

using RolyPolys = Playroom;

TEST_F(RolyPolys, GiveWayToTheFingerAndStandUpAgain) {
    Ref<Transform> look;
    {
        HooksHeld held;
        GameObject& doll = MakeToy({0, 1.5f}).GetGameObject();
        look = &GameObject::Make("look", doll.GetTransform()).GetTransform();
        // The doll has to get its look before held goes out of scope.
        doll.AddComponent<RolyPoly>().look = look;
    }
    Play(10);
    for (float side : {-0.3f, 0.3f}) {
        Press({side, 1.5f});
        Release();
        Play(0.1f);
        // The remainder turns an angle such as 350 into -10, so the product is positive when lean
        // and side have the same sign.
        EXPECT_GT(std::remainder(look->GetLocalAngle(), 360) * side, 0);
        Play(10);
        EXPECT_EQ(look->GetLocalAngle(), 0);
    }
}
