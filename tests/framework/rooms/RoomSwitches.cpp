#include "tests/framework/House.h"

TEST_F(House, WhatAFingerHoldsGoesThroughTheDoorAndStaysThere) {
    Start();
    EXPECT_EQ(WhereAmI(), "kitchen");
    EXPECT_FALSE(IsCovered());
    Press({0, 1});
    Move({0, 1}, {5, 2});
    Play(0.9f);
    EXPECT_EQ(WhereAmI(), "kitchen");
    Play(2);
    EXPECT_EQ(WhereAmI(), "garden");
    ASSERT_EQ(Toys(), "ball ");
    Vector2 at = FindToy("ball")->GetTransform().GetPosition();
    EXPECT_NEAR(at.x, -3, 0.01f);
    EXPECT_NEAR(at.y, 0.5f, 0.05f);  // it fell to the floor
    EXPECT_FALSE(FindToy("ball")->GetComponent<GoToSpawnPoint>());

    GoTo("kitchen");
    EXPECT_EQ(Toys(), "cup ");
    Start();
    EXPECT_EQ(Toys(), "cup ");
    GoTo("garden");
    EXPECT_EQ(Toys(), "ball ");
}

TEST_F(House, TheBackKeyLeadsToTheMainMenuUnlessASwitchIsUnderWay) {
    Start();
    Input::Back();
    Play(2);
    EXPECT_EQ(WhereAmI(), "menu");
    rooms->GoToRoom("garden", -1, 0);
    Input::Back();
    Play(2);
    EXPECT_EQ(WhereAmI(), "garden");
}
