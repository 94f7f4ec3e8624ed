/*
 * Checks the shape of roads, the pace of flights along them, a restart in mid-movement, and a rise
 * that comes out alike at 30, 60 and 120 frames a second. The flights go forward by turns: Play
 * lets a frame pass, then Move is called by hand. The wanderer needs no such call and moves under
 * Play alone once StartMovement has run.
 */
#include "content/Road.h"

#include "content/RisingFlight.h"
#include "content/first-world/VelmoraFirstSmoothTransformMovement.h"
#include "tests/Game.h"

using Roads = Game;

TEST_F(Roads, AreSmoothAndClosed) {
    // The corner at (4, 0) gives way to two points, each a quarter of its side away: 1 of 4 before
    // it and 1 of 4 after it. The ends stay.
    EXPECT_EQ(CutCorners({{0, 0}, {4, 0}, {4, 4}}), (Road{{0, 0}, {3, 0}, {4, 1}, {4, 4}}));
    const Vector2 start{3, -2};
    const Road road = MakeRandomRoad(start, {5, -5}, {0, 4});
    EXPECT_EQ(road.size(), 74);
    EXPECT_EQ(MakeRandomRoad(start, {5, -5}, {0, 4}, 10).size(), 98);
    EXPECT_EQ(road.front(), start);
    EXPECT_EQ(road.back(), start);
    for (const Vector2 place : road) {
        // The start lies below the given heights of 0 to 4, so the road may go down to -2 to reach
        // it.
        EXPECT_LE(std::abs(place.x), 5);
        EXPECT_GE(place.y, -2);
        EXPECT_LE(place.y, 4);
    }
}

TEST_F(Roads, AreFlownAtTheGivenPace) {
    Transform& fish = GameObject::Make("fish").GetTransform();
    RoadFlight flight(fish, {{0, 0}, {4, 0}, {4, 2}}, 1);
    const auto fly = [&](float seconds, float pace) {
        bool isUnderWay = true;
        for (float flown = 0; flown < seconds; flown += 1 / 60.f) {
            Play(1 / 60.f);
            isUnderWay = flight.Move(pace);
        }
        return isUnderWay;
    };
    // Pace 0.5 makes 2 units a second here: 4 along the first side in 2 seconds, 1 up the next in
    // 0.5, and all 6 within 3, which the last 0.6 exceeds.
    EXPECT_TRUE(fly(2, 0.5f));
    EXPECT_NEAR(fish.GetPosition().x, 4, 0.1f);
    EXPECT_EQ(fish.GetPosition().z, 1);
    EXPECT_TRUE(fly(0.5f, 0.5f));
    EXPECT_NEAR(fish.GetPosition().y, 1, 0.1f);
    EXPECT_FALSE(fly(0.6f, 0.5f));
    flight = {fish, {{0, 0}, {4, 0}, {4, 2}}, 1};
    EXPECT_TRUE(flight.Move(-1)) << "no pace lets it arrive before it has left";
}

TEST_F(Roads, ANewOneEndsTheOneBefore) {
    Transform& fish = GameObject::Make("fish").GetTransform();
    auto& wanderer = fish.GetGameObject().AddComponent<VelmoraFirstSmoothTransformMovement>();
    wanderer.transformToMove = &fish;
    wanderer.xPosRange = {-9, 9};
    wanderer.StartMovement();
    Play(3);
    wanderer.StartMovement();
    float way = 0;
    for (int frame = 0; frame < 120; ++frame) {
        const Vector3 before = fish.GetPosition();
        Play(1 / 60.f);
        // Steps are added frame by frame, since the distance from first to last place would hide
        // leaps back and forth.
        way += (fish.GetPosition() - before).Length();
    }
    EXPECT_NEAR(way, 2 / wanderer.durationMultiplier, 0.2f);  // it would leap between the two
}

// Whatever the real frame rate.
TEST_F(Roads, ABubbleRisesAsFastOnEachDevice) {
    const auto rise = [](float frame) {
        Transform& bubble = GameObject::Make("bubble").GetTransform();
        RisingFlight flight(bubble, {0, 1}, {0.1f, 0.05f, 0.01f, 0, 0, 100});
        flight.Move();
        // Ending half a frame early keeps rounding from adding a turn: 1/60 gives 120 turns, 1/30
        // gives 60.
        for (float flown = 0; flown < 2 - frame / 2; flown += frame) {
            Play(frame, frame);
            flight.Move();
        }
        return bubble.GetPosition().y;
    };
    const float height = rise(1 / 60.f);
    EXPECT_GT(height, 1);
    EXPECT_NEAR(rise(1 / 30.f), height, height * 0.02f);
    EXPECT_NEAR(rise(1 / 120.f), height, height * 0.02f);
}
