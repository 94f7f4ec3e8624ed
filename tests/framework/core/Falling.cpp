/*
 * Lets toys fall, fly or be dropped among surfaces and checks where they come to rest. Tests build
 * the scene through the fixture, let time pass with Play or move a toy by finger with Carry, Press
 * and Release, and then look at its lowest point, position or parent. A resting toy becomes a
 * child of what holds it, so the parent tells which surface won. The floor's top is at 1, which is
 * why that height is expected so often.
 */
#include "engine/physics/Layers.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/ColliderMaterialEntity.h"
#include "tests/framework/Diary.h"
#include "tests/framework/Playroom.h"

namespace {

class Falling : public Playroom {
protected:
    // The position is the centre, so a surface at height 3 that is 0.2 high is stood on at 3.1.
    // The PlacementCollider is what makes a box hold toys; a plain box lets them pass. As a
    // trigger the box is an area in which a toy rests at the height where it was let go, as on a
    // wall.
    static PlacementCollider& MakeSurface(Vector2 at, Vector2 size, bool trigger = false) {
        return MakeBox("surface", at, size, trigger).AddComponent<PlacementCollider>();
    }
};

struct Chooser : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Chooser"};
    static void Describe(Description<Chooser>& type) { type.Extends<Component>(); }
    // Saying no to whatever collider is asked about makes the surface as good as absent for a
    // falling toy.
    bool Refuse(Collider2D*) { return false; }
    // Looks for the Draggable on its own object, so it has to be added to the toy whose fall it is
    // to end.
    void Catch(const Collision2D&) { GetComponent<Draggable>()->Rest(); }
};

}  // namespace

// Three boxes lie below the toy: one without a PlacementCollider at 5, one that refuses at 4 and
// the shelf at 3. The toy has to pass the first two and end at 3 + 0.1 = 3.1 as a child of the
// shelf.
TEST_F(Falling, AToyLandsOnTheFirstThatCanHoldIt) {
    MakeBox("no surface", {0, 5}, {2, 0.2f}, false);
    PlacementCollider& picky = MakeSurface({0, 4}, {2, 0.2f});
    picky.canHoldCollider += {&picky.GetGameObject().AddComponent<Chooser>(), &Chooser::Refuse};
    PlacementCollider& shelf = MakeSurface({0, 3}, {2, 0.2f});
    Draggable& toy = MakeToy({0, 7});
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    // The diary notes a name when its event fires, so comparing the lines checks the order and
    // also that no event came twice.
    diary.Follow("in the air", toy.inAir);
    diary.Follow("fell down", toy.fellDown);
    diary.Follow("end", toy.inAirEnd);
    Play(2);
    EXPECT_EQ(toy.GetTransform().GetParent(), &shelf.GetTransform());
    EXPECT_NEAR(toy.GetLowestPoint(), 3.1f, 0.02);
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"in the air", "fell down", "end"}));
}

TEST_F(Falling, WhatIsCaughtStopsFallingAndFallsAgainLater) {
    Draggable& toy = MakeToy({0, 4});
    toy.fellDown += {&toy.GetGameObject().AddComponent<Chooser>(), &Chooser::Catch};
    Play(2);
    EXPECT_FALSE(toy.IsFalling());
    EXPECT_EQ(toy.GetTransform().GetPosition().z, 0);
    // Without this the toy would be caught again, and the second fall would not show an ordinary
    // landing.
    DestroyNow(toy.GetComponent<Chooser>());
    // With Frame as its last argument Carry returns while the toy is still in the air, which the
    // next check needs. Without that argument other tests find the toy at rest afterwards.
    Carry(toy.GetTransform().GetPosition(), {3, 5}, Frame);
    EXPECT_TRUE(toy.IsFalling());
    Play(2);
    EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
}

// Both cases interrupt a fall from 6 and then demand that the toy reaches the floor after all. The
// short respawnInterval lets the toy that was taken out of play return well within Play(3).
TEST_F(Falling, WhatIsTakenOutOfItsFallHangsNowhere) {
    Draggable& toy = MakeToyIn(*floor, {0, 1.5f});
    toy.respawnInterval = 0.1f;
    Play(1);
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"caught and switched off",
         [&] { Press(toy.GetTransform().GetPosition()), toy.SetEnabled(false), toy.SetEnabled(true); }},
        {"out of play", [&] { toy.DestroyMe(false, true, true); }},
    };
    for (const auto& [name, take] : cases) {
        SCOPED_TRACE(name);
        Carry(toy.GetTransform().GetPosition(), {2, 6}, 0.1f);
        // Taking a toy that has landed already would prove nothing about an interrupted fall, so
        // the test stops here in that case.
        ASSERT_TRUE(toy.IsFalling());
        take();
        Release();
        Play(3);
        EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
    }
}

// Such as the top plate of a pile that is elsewhere now, or what a save found in the air.
TEST_F(Falling, WhatIsAboveItsSurfaceWhenItStartsComesDown) {
    const Draggable& toy = MakeToyIn(*floor, {0, 3});
    // Gravity doesn't move a kinematic body, so physics alone would leave the toy hanging at 3.
    // That it comes down shows that the gap to its surface is noticed at the start.
    toy.GetComponent<Rigidbody2D>()->SetBodyType(BodyType::Kinematic);
    Play(1);
    EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
}

// The lawn reaches from 2.5 to 4.5 and so covers the toy at 4, but the toy belongs to the table.
// It has to sink to the table's top at 3.1 instead of resting on the lawn behind.
TEST_F(Falling, TheLawnBehindATableHoldsNothingAboveTheTable) {
    const PlacementCollider& table = MakeSurface({0, 3}, {2, 0.2f});
    MakeSurface({0, 3.5f}, {9, 2}, true);
    const Draggable& toy = MakeToyIn(table, {0, 4});
    Play(1);
    EXPECT_NEAR(toy.GetLowestPoint(), 3.1f, 0.02);
}

TEST_F(Falling, WhatFliesAgainstATableLandsOnIt) {
    const PlacementCollider& table = MakeSurface({3, 3}, {2, 1});
    Draggable& toy = MakeToy({0, 3.4f});
    Play(Frame);
    // From the toy's right edge at 0.5 to the table's side at 2 it takes 1.5 / 40, about 0.04
    // seconds. So it meets the side before it has fallen far, and has to end on the table with its
    // middle at 2 or beyond.
    toy.draggableRigidbody2D->SetVelocity({40, 0});
    Play(1);
    EXPECT_EQ(toy.GetTransform().GetParent(), &table.GetTransform());
    EXPECT_GE(toy.GetTransform().GetPosition().x, 2);
}

TEST_F(Falling, WhatIsDroppedBeforeAnotherPassesAllFloorsButTheLowest) {
    // The query names its layer while the objects are put on it by number, so 8 must have this
    // name first.
    Layers::SetName(8, "L_FLOOR");
    // The lawn ends at 0.9, just below the floor's top at 1. The table at 3.1 is what stands in
    // the way of the fall, and the answer must hold it alone.
    PlacementCollider &table = MakeSurface({0, 3}, {2, 0.2f}),
                      &lawn = MakeSurface({0, 0.6f}, {9, 0.6f}, true);
    for (PlacementCollider* surface : {floor, &table, &lawn}) surface->GetGameObject().layer = 8;
    const Draggable& toy = MakeToy({0, 5});
    const Zone& zone = MakeBox("other", {0, 2}, {1, 4}, true).AddComponent<Zone>();
    Engine::Step(0.01f);
    EXPECT_EQ(toy.GetCollidersToIgnore(zone, 10, "L_FLOOR"),
              std::vector<Collider2D*>{table.GetComponent<Collider2D>()});
}

TEST_F(Falling, WhatIsLetGoBeforeSomebodyLandsAtTheirFeetAndNotBehindThem) {
    Layers::SetName(8, "L_FLOOR");
    PlacementCollider& table = MakeSurface({0, 2}, {4, 0.2f});
    for (PlacementCollider* surface : {floor, &table}) surface->GetGameObject().layer = 8;
    const Draggable &somebody = MakeToy({0, 1.5f}), &teddy = MakeToy({1.5f, 3});
    // At five units somebody is taller than the table and covers the point {0, 3} where the snack
    // is let go. The snack must then pass the table and land on the floor.
    somebody.GetComponent<BoxCollider2D>()->SetSize({1, 5});
    const Draggable& snack = MakeToy({5, 1.5f});
    Play(1);
    Carry(snack.GetTransform().GetPosition(), {0, 3});
    EXPECT_EQ(snack.GetTransform().GetParent(), &floor->GetTransform());
    // This is still within the teddy's outline, 0.3 above its middle. The teddy sits on the table,
    // so the same snack now has to stay up there.
    Carry(snack.GetTransform().GetPosition(), Vector2(teddy.GetTransform().GetPosition()) + Vector2{0, 0.3f});
    EXPECT_EQ(snack.GetTransform().GetParent(), &table.GetTransform());
}

TEST_F(Falling, WhatWouldLandBehindAnotherStepsIntoSight) {
    PlacementCollider& lawn = MakeSurface({30, 1}, {9, 2}, true);
    auto& ground = lawn.GetGameObject().AddComponent<BoxCollider2D>();
    // A thin strip of ground: its middle is at 1 + 0.98 and it is 0.04 high, so its top is at 2,
    // level with the top of the lawn. What lands there can still step down into the lawn, towards
    // the viewer.
    ground.SetSize({9, 0.04f});
    ground.SetOffset({0, 0.98f});
    const Draggable& teddy = MakeToyIn(lawn, {30, 2.1f});
    const Draggable &ball = MakeToy({30.2f, 5}), &other = MakeToy({33, 5});
    Play(2);
    EXPECT_NEAR(other.GetLowestPoint(), 2, 0.02);
    // The ball comes down 0.2 beside the teddy. It has to stand lower on the lawn and be drawn
    // later, while the other toy, with nobody near, stays at 2.
    EXPECT_LT(ball.GetLowestPoint(), teddy.GetLowestPoint());
    EXPECT_GT(ball.sortingGroup->sortingOrder, teddy.sortingGroup->sortingOrder);

    const Draggable& twin = MakeToy({33, 5});
    Play(2);
    EXPECT_GT(std::abs(twin.GetTransform().GetPosition().x - 33), 0.4f) << "it would hide all of the other";

    Draggable& somebody = MakeToy({30, 5});
    somebody.GetComponent<BoxCollider2D>()->SetSize({2, 4});
    Play(2);
    EXPECT_NEAR(somebody.GetTransform().GetPosition().x, 30, 0.01f) << "toys don't keep them away";
}

TEST_F(Falling, OnATableOthersMakeRoomForWhatWouldHideThem) {
    MakeSurface({30, 2}, {4, 0.2f});
    const auto placeOf = [](const Draggable& toy) { return toy.GetTransform().GetPosition().x; };
    // A toy counts as hidden once its middle lies within the other's outline; overlapping edges
    // are allowed. The jar at 29.8 would hide the cup at 30.1, as they are 0.3 apart and a toy
    // reaches half a unit to each side.
    const auto hides = [](const Draggable& toy, const Draggable& other) {
        return toy.draggableCollider->OverlapPoint(other.draggableCollider->GetBounds().Center());
    };
    const Draggable &cup = MakeToy({30.1f, 4}), &far = MakeToy({31.5f, 4});
    Play(2);
    const Draggable& jar = MakeToy({29.8f, 4});
    Play(2);
    EXPECT_NEAR(placeOf(jar), 29.8f, 0.01f);
    EXPECT_FALSE(hides(jar, cup));
    EXPECT_NEAR(placeOf(far), 31.5f, 0.01f);

    const Draggable& last = MakeToy({31.7f, 4});  // at the end, where there is no room
    Play(2);
    EXPECT_NEAR(placeOf(last), 31.7f, 0.01f);
    // The last toy keeps its place 0.2 beside the far one, which must give way. The pairs are
    // checked because the toy that moves could now cover its own neighbour.
    EXPECT_FALSE(hides(last, far) || hides(last, cup) || hides(far, cup) || hides(cup, jar));
}

TEST_F(Falling, NothingHangsBeforeAPlaceThatDoesNotTakeIt) {
    MakeSurface({0, 2}, {40, 2}, true);  // up the wall
    MakeSocket({3, 2}, nullptr);
    const Draggable& toy = MakeToy({0, 1.5f});
    Play(1);
    Carry(toy.GetTransform().GetPosition(), {-3, 2.5f});
    EXPECT_NEAR(toy.GetLowestPoint(), 2, 0.02);
    // The wall would hold the toy here as it did at -3, but a socket that doesn't take it is in
    // front. So it drops to the floor at 1.
    Carry(toy.GetTransform().GetPosition(), {3, 2.5f});
    EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
}

TEST_F(Falling, BelowTheGroundAToyIsPutOntoTheNextSurfaceAbove) {
    PlacementCollider& ledge = MakeSurface({30, 2}, {4, 0.2f});  // beyond the floor
    Draggable& toy = MakeToy({30, -3});
    Play(1);
    EXPECT_EQ(toy.GetTransform().GetParent(), &ledge.GetTransform());
    EXPECT_NEAR(toy.GetLowestPoint(), 2.1f, 0.02);
}

TEST_F(Falling, NothingStandsHalfBesideATable) {
    MakeSurface({30, 2}, {4, 0.2f});
    // The table reaches from 28 to 32, so both toys come down with nearly half their width beyond
    // an edge. They have to be moved inwards by about 0.2.
    const Draggable &left = MakeToy({28.02f, 4}), &right = MakeToy({31.98f, 4});
    Play(2);
    EXPECT_GT(left.GetTransform().GetPosition().x, 28.2f);
    EXPECT_LT(right.GetTransform().GetPosition().x, 31.8f);
    EXPECT_NEAR(right.GetLowestPoint(), 2.1f, 0.02);
}

TEST_F(Falling, AThrownToyLandsOnTheFloorAndNotOnAnother) {
    Draggable &thrown = MakeToy({6, 1.5f}), &resting = MakeToy({7.3f, 1.5f});
    Play(1);
    Press({6, 1.5f});
    for (int step = 1; step <= 5; ++step) {
        // Five frames of movement, each 0.5 to the right and 0.4 up, give the toy its speed. It is
        // let go at {8.5, 3.5}, past the toy that rests at 7.3.
        Input::Move(0, camera->WorldToScreen({6 + 0.5f * step, 1.5f + 0.4f * step}));
        Engine::Step(Frame);
    }
    Release();
    Play(3);
    EXPECT_FALSE(thrown.IsFalling());
    EXPECT_NEAR(thrown.GetLowestPoint(), 1, 0.02);
    EXPECT_EQ(thrown.GetTransform().GetParent(), &floor->GetTransform());
    EXPECT_EQ(resting.GetTransform().GetParent(), &floor->GetTransform());
}

TEST_F(Falling, ABallThatRollsOffIsFoundAgain) {
    MakeSurface({30, 4}, {2, 0.2f});
    PlacementCollider& ledge = MakeSurface({30, 2}, {12, 0.2f});
    Draggable& ball = MakeToy({30, 5});
    ball.kinematicWhenDown = false;
    Play(1);
    // The shelf ends at 31 and the ledge at 36. At 33 the ball has the ledge below it, at 38
    // nothing at all.
    for (float x : {33.f, 38.f}) {  // off the shelf, then off the end of the world
        ball.GetTransform().SetPosition({x, ball.GetTransform().GetPosition().y});
        Play(2);
    }
    ball.GetTransform().SetPosition({33, ball.GetTransform().GetPosition().y});
    Play(2);
    EXPECT_EQ(ball.GetTransform().GetParent(), &ledge.GetTransform());
    EXPECT_NEAR(ball.GetLowestPoint(), 2.1f, 0.05);
}

TEST_F(Falling, ASurfaceAnswersAsItsMaterialSays) {
    using enum ColliderMaterial::TriggerType;
    PlacementCollider& mat = MakeSurface({3, 2}, {4, 2}, true);
    auto& surface = mat.GetGameObject().AddComponent<ColliderMaterialEntity>();
    auto* material = New<ColliderMaterial>();
    material->audioClips = {New<AudioClip>()};
    surface.socketMaterial = material;
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    diary.Follow("placed", surface.Placed);
    diary.Follow("dropped", surface.Dropped);
    Draggable& toy = MakeToy({0, 1.5f});
    Play(1);

    const std::pair<ColliderMaterial::TriggerType, std::vector<std::string>> cases[] = {
        {DroppedAndPlaced, {"placed", "dropped"}}, {Dropped, {"dropped"}}, {Placed, {"placed"}}};
    float x = 3;
    for (const auto& [type, expected] : cases) {
        material->triggerType = type;
        diary.lines.clear();
        // The places 3.4, 3.8 and 4.2 are all on the mat, which reaches from 1 to 5.
        Carry(toy.GetTransform().GetPosition(), {x += 0.4f, 2.5f});
        EXPECT_EQ(diary.lines, expected);
    }

    // An effect flies up beside the toy, is drawn like it, and may replace its sound.
    GameObject& dust = GameObject::Make("dust");
    dust.AddComponent<SortingGroup>();
    material->triggerType = DroppedAndPlaced;
    material->gameObjects = {&dust};
    material->overrideDropSound = true;
    diary.lines.clear();
    Carry(toy.GetTransform().GetPosition(), {3.5f, 2.5f});
    // The trigger type asks for both events, but overrideDropSound holds back the second one.
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"placed"}));
    Transform* effect = mat.GetTransform().Find("dust (ColliderMaterialFX)");
    ASSERT_TRUE(effect);
    EXPECT_NEAR(effect->GetPosition().x, 3.5f, 0.05);
    EXPECT_EQ(effect->GetComponent<SortingGroup>()->GetSortingLayerName(), "S_INTERACTIVE");
    EXPECT_EQ(effect->GetGameObject().GetHideFlags(), DoNotSave);
}
