/*
 * Drives the look-at, snap and liquid modules directly and checks what they do to transforms and
 * sprites. The look-at and snap tests alternate a module call with Play, because both modules
 * approach their goal over several frames and need the clock to move between calls. The liquid
 * tests need no clock: they set the fields, call Update and read the result. Expected numbers are
 * worked out from the inputs, so a changed position or amount means a new expectation.
 */
#include "engine/drawing/Camera.h"
#include "framework/core/Socket.h"
#include "framework/items/LiquidModules.h"
#include "framework/items/ModuleDraggableLookAt.h"
#include "framework/items/ModuleDraggableSnap.h"
#include "tests/Game.h"
#include "tests/framework/Diary.h"

class Motion : public Game {
protected:
    static Transform& MakeAt(const std::string& name, Vector3 position) {
        Transform& transform = GameObject::Make(name).GetTransform();
        transform.SetPosition(position);
        return transform;
    }
    static constexpr float Frame = 1 / 60.f;
};

TEST_F(Motion, LooksWithinItsRangeAndNeverUpsideDown) {
    // The fish stays at the origin, so the finger's position is also the direction to look in.
    Transform &fish = MakeAt("fish", {}), &finger = MakeAt("finger", {});
    fish.SetLocalScale({2, 2, 1});
    ModuleDraggableLookAt look(12);
    const struct {
        Vector2 finger;
        // The angle is measured after mirroring. (5, 1) gives atan(1/5) = 11.3 degrees and (0, 5)
        // gives 90, cut to 30. (-5, 5) flips the fish and turns it by -30, not by 135, which would
        // put it on its back.
        float angle;
        bool isMirrored;
    } cases[] = {{{5, 1}, 11.3f, false},
                 {{0, 5}, 30, false},
                 {{-5, 0}, 0, true},
                 {{-5, 5}, -30, true},
                 {{-5, -1}, 11.3f, true}};
    for (const auto& [at, angle, isMirrored] : cases) {
        finger.SetPosition(at);
        // 120 frames are two seconds, enough for the soft turn to settle within 0.1 degrees before
        // the check.
        for (int frame = 0; frame < 120; ++frame) look.LookAt(finger, fish, {-30, 30}), Play(Frame);
        EXPECT_NEAR(DeltaAngle(fish.GetAngle(), angle), 0, 0.1f) << at.x << " " << at.y;
        EXPECT_EQ(fish.GetLocalScale().x, isMirrored ? -2 : 2);
    }
    look.StopLookAt();
    EXPECT_EQ(fish.GetAngle(), 0);
    EXPECT_EQ(fish.GetLocalScale(), Vector3(2, 2, 1));
    // The finger is still at (-5, -1), so the goal is 11.3 degrees away, yet a single call may
    // turn the fish by less than one.
    look.LookAt(finger, fish, {-30, 30});  // softly again
    EXPECT_LT(std::abs(DeltaAngle(fish.GetAngle(), 0)), 1);
    // A given end rotation is taken as it is: 45 lies outside the range of 30 used while looking.
    look.StopLookAt({0, 0, 45});
    EXPECT_NEAR(fish.GetAngle(), 45, 0.01f);
}

TEST_F(Motion, SnapsToAnAnchorAndFollowsIt) {
    Transform& cup = MakeAt("cup", {3, 1});
    Transform& liquid = GameObject::Make("liquid", cup).GetTransform();
    auto& socket = GameObject::Make("socket").AddComponent<Socket>();
    socket.GetTransform().SetPosition({1, 5, 2});
    SocketTag *mouth = New<SocketTag>(), *shelf = New<SocketTag>();
    mouth->SetName("mouth");
    shelf->SetName("shelf");
    socket.tags = {mouth};
    ModuleDraggableSnap snap({shelf}, {0, 1});
    auto& diary = GameObject::Make("diary").AddComponent<Diary>();
    diary.Follow("locks", snap.OnLockStart);
    diary.Follow("locked", snap.LockEnded);
    diary.Follow("unlocked", snap.OnUnlock);

    snap.Unlock();
    // Refused, because the socket carries the mouth tag while the module was built for shelf. The
    // next call brings mouth along as an extra tag and succeeds.
    snap.Lock(liquid, socket);
    EXPECT_TRUE(diary.lines.empty());
    snap.Lock(liquid, socket, {mouth});
    snap.Lock(cup, MakeAt("elsewhere", {}));  // it has its hands full
    Play(Frame);
    snap.Update();
    // One frame covers 10 * Frame, a sixth, of the distance in x from 3 to 1, which leaves the
    // liquid at about 2.67.
    EXPECT_NEAR(liquid.GetPosition().x, 3 - 2 * 10 * Frame, 0.01f);
    for (int frame = 0; frame < 60; ++frame) snap.Update(), Play(Frame);
    EXPECT_TRUE(snap.isAnchored);
    // Once anchored there is no easing: a single Update carries the liquid to the moved socket,
    // less the offset of (0, 1).
    socket.GetTransform().SetPosition({-4, 5, 2});
    snap.Update();
    EXPECT_EQ(liquid.GetPosition(), Vector3(-4, 4, 2));
    snap.Unlock();
    // The way back to the cup needs no more calls of Update, just time.
    Play(0.2f);
    EXPECT_EQ(liquid.GetLocalPosition(), Vector3());
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"locks", "locked", "unlocked"}));

    snap.Lock(liquid, socket);
    // With the socket destroyed, Update has to cope and Unlock must still bring the liquid home
    // from (9, 9).
    DestroyNow(&socket.GetGameObject());
    snap.Update();
    liquid.SetPosition({9, 9});
    snap.Unlock();
    Play(0.2f);
    EXPECT_EQ(liquid.GetLocalPosition(), Vector3());
}

TEST_F(Motion, LiquidsShowHowMuchThereIs) {
    auto& camera = GameObject::Make("camera").AddComponent<Camera>();
    camera.GetTransform().SetPosition({0, 0, -10});
    Transform& surface = MakeAt("surface", {1, 2, 3});
    ModuleLiquidLevels levels;
    // Without a target Update must do nothing rather than fail.
    levels.Update(0);
    levels.target = &surface;
    levels.height = 4;
    levels.amount = 0.75f;
    levels.Update(30);
    // The surface keeps its x and y, but its depth is set to one unit beyond the camera's near
    // plane.
    EXPECT_EQ(surface.GetPosition(), Vector3(1, 2, -10 + camera.nearClipPlane + 1));
    // Euler angles are read back in the range from 0 to 360, so a tilt of -5 shows as 355.
    EXPECT_NEAR(surface.GetRotation().EulerAngles().x, 355, 0.01f);
    EXPECT_NEAR(surface.GetRotation().EulerAngles().z, 30, 0.01f);

    Transform& body = MakeAt("body", {});
    auto& renderer = body.GetGameObject().AddComponent<SpriteRenderer>();
    renderer.color.a = 0.8f;
    ModuleLiquidTransform liquid;
    liquid.Update();
    liquid.target = &body;
    liquid.maxPosition = {0, 4};
    liquid.alpha = AnimationCurve::Linear(0, 0, 1, 1);
    liquid.amount = 0.25f;
    // The second Update must not build on the first. Alpha is 0.8 * 0.25 = 0.2 both times;
    // multiplying the current colour again would give 0.05.
    for (int twice = 0; twice < 2; ++twice) liquid.Update();
    EXPECT_EQ(body.GetLocalPosition(), Vector3(0, 1));
    EXPECT_EQ(body.GetLocalScale(), Vector3(0.25f, 0.25f, 1));
    EXPECT_NEAR(renderer.color.a, 0.2f, 0.001f);
    // The tint's alpha joins the product: 0.8 * 0.25 * 0.5 = 0.1.
    liquid.Tint({1, 0, 0, 0.5f});
    EXPECT_NEAR(renderer.color.a, 0.1f, 0.001f);
    EXPECT_EQ(renderer.color.g, 0);
}
