/*
 * Pulls a sling by its handle and checks the angle at which the cradle then points and the dots
 * that show the pull. The fixture wires cradle, toy, handle and direction and calls LookRotation
 * once to load, so that later calls aim. Pull places the handle opposite to the shot before it
 * calls LookRotation again, and Aim also reads the angle.
 */
#include "content/second-world/VelmoraSecondProjectile.h"
#include "engine/math/Quaternion.h"
#include "framework/core/DraggableSocketHandler.h"
#include "tests/Game.h"

namespace {

// A sling at the origin with a toy in its cradle. Its handle is pulled by hand.
class Sling : public Game {
protected:
    // Sling, cradle and toy exist already, as member initializers run before this body.
    Sling() {
        toy.GetTransform().SetParent(&cradle.GetTransform());
        Play(0.1f);
        cradle.TryToReceive(toy);
        sling.SocketTransform = &cradle.GetTransform();
        sling.dragPoint = &GameObject::Make("Handle").GetTransform();
        sling.shootDir = &GameObject::Make("Direction").GetTransform();
        GameObject::Make("Back", *sling.shootDir).GetTransform().SetLocalPosition({0, -1, 0});
        sling.LookRotation();  // only loads
    }
    // The handle away from the sling; the angle is where it shoots then, counted from straight up to the
    // left.
    void Pull(float angle, float distance) {
        // At angle 0 the handle hangs straight below and the shot goes up; at 90 it is at
        // (distance, 0) and the shot goes left.
        sling.dragPoint->SetPosition(Quaternion::AboutZ(angle) * Vector3{0, -distance, 0});
        sling.LookRotation();
    }
    float Aim(float angle) {
        Pull(angle, 1);
        // Whole degrees let the tests compare exactly in spite of float arithmetic.
        return std::round(sling.SocketTransform->GetLocalAngle());
    }

    VelmoraSecondProjectile& sling = GameObject::Make("Sling").AddComponent<VelmoraSecondProjectile>();
    Socket& cradle = GameObject::Make("Cradle").AddComponent<Socket>();
    DraggableSocketHandler& toy = GameObject::Make("Toy").AddComponent<DraggableSocketHandler>();
};

}  // namespace

TEST_F(Sling, AimsWithinItsLimits) {
    sling.rotationMin = 260;
    sling.rotationMax = 350;
    // Beyond the limits the nearer one counts, measured around the circle: 90 is 100 degrees from
    // 350 but 170 from 260, so it aims at 350.
    for (const auto& [pulled, aims] : {std::pair{240, 260}, {300, 300}, {345, 345}, {355, 350}, {90, 350}})
        EXPECT_EQ(Aim(pulled), aims) << pulled;
    sling.horizontalOrientation = false;
    sling.rotationMin = 320;
    sling.rotationMax = 40;
    for (const auto& [pulled, aims] : {std::pair{20, 20}, {90, 40}, {300, 320}, {350, 320}})
        EXPECT_EQ(Aim(pulled), aims) << pulled;
}

TEST_F(Sling, IsPulledWithoutAToyToo) {
    sling.ReleaseDrag();
    // Leaves the cradle without a child; aiming must not depend on one.
    toy.GetTransform().SetParent(nullptr);
    sling.rotationMin = 260;
    sling.rotationMax = 350;
    EXPECT_EQ(Aim(300), 300);
}

TEST_F(Sling, DotsShowHowFarItWasPulled) {
    sling.showAimDirection = true;
    sling.shootDirectionIconsDistance = 3;
    // The gap in the middle must be passed over, for the last dot still has to move.
    sling.shootDirectionIcons = {&GameObject::Make("First"), nullptr, &GameObject::Make("Last")};
    const auto last = [this] { return sling.shootDirectionIcons[2]->GetTransform().GetLocalPosition().y; };
    Pull(0, 0.5f);
    EXPECT_EQ(last(), 0);
    Pull(0, 0.75f);
    EXPECT_FLOAT_EQ(last(), 1);
    Pull(0, 2);  // too far to count
    // The dot stays where the pull of 0.75 put it; a pull of 2 neither moves it on nor sends it
    // back.
    EXPECT_FLOAT_EQ(last(), 1);
    sling.ReleaseDrag();
    EXPECT_EQ(last(), 0);
}

TEST_F(Sling, AHandleOnTheSlingTurnsNothing) {
    Aim(300);
    const float before = sling.SocketTransform->GetLocalAngle();
    // A handle at the origin gives no direction, so the angle must stay exactly as it was.
    Pull(0, 0);
    EXPECT_EQ(sling.SocketTransform->GetLocalAngle(), before);
}
