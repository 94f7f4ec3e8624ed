/*
 * Plays in the playroom with simulated fingers and checks where toys come to rest, what is shown
 * and heard, and how far the view follows. The fixture enters the room before a test's body runs;
 * its helpers turn a carry or a flurry of taps into one call and read the outcome from the scene.
 * Places are world coordinates, so tests move the view with LookAt before they reach for something
 * far off. Within a test the steps build on one another, so their order matters.
 */
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/sound/AudioSource.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/actions/ActionSpriteSwap.h"
#include "framework/characters/CharacterController.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/SortingGroupExtensions.h"
#include "tests/assets/RealHouse.h"

class PlayroomScene : public RealHouse {
protected:
    PlayroomScene() { GoTo("playroom"); }

    // Climbs to the outermost ancestor, so a toy on one place of the shelf yields "shelf" and not
    // the name of that place. A toy without a parent yields its own name.
    static std::string FurnitureUnder(const GameObject& toy) {
        const GameObject* object = &toy;
        while (object->GetParent()) object = object->GetParent();
        return object->GetName();
    }

    // The point is where the finger lets go, not where the toy comes to rest; callers check the
    // latter themselves.
    void Carry(const std::string& toy, Vector2 to) {
        Hold(Find(toy), to);
        LetGo();
    }

    // With 3 it taps twice at a quarter of a second and then once more, followed by the longer
    // wait. The last tap comes in any case, even for 0.
    static void TapHastily(Vector2 at, int times, float after = 1) {
        while (--times > 0) Tap(at, 0.25f);
        Tap(at, after);
    }
    // Looks for a source that loops, so a sound that plays once isn't mistaken for the tune. The
    // result is empty while none does.
    std::string GetTune() const {
        for (const AudioSource* source : FindComponents<AudioSource>(Scene::Find("playroom")))
            if (source->IsPlaying() && source->loop) return source->clip->GetName();
        return "";
    }
    // Looks every tenth of a second, about 40 times in 4 seconds, so a shorter peak may slip
    // through. It counts from 0: a toy that stays below that yields 0.
    float GetHighest(const std::string& toy, float seconds) const {
        float highest = 0;
        for (float played = 0; played < seconds; played += 0.1f) {
            Play(0.1f);
            highest = std::max(highest, PositionOf(Find(toy)).y);
        }
        return highest;
    }
};

TEST_F(PlayroomScene, EveryPlaceTakesOnlyWhatFits) {
    const struct {
        std::string toy;
        Vector2 to;
        std::string holder;
    } cases[] = {
        {"drum", {-4.2f, 5.5f}, "shelf"},   // small toys
        {"apple", {-5.6f, 5.4f}, "shelf"},  // although all its places are taken
        {"teddy", {-3.2f, 4.6f}, "shelf"},   {"teddy", {1.7f, 4.3f}, "Sill"},
        {"teddy", {0, 3.4f}, "toy-box"},                                           // big ones too
        {"bunny", {-0.2f, 4}, "Sill"},       {"ball", {-1.6f, 4.4f}, "toy-box"},   // also beside it
        {"apple", {-0.5f, 3.4f}, "toy-box"}, {"cupcake", {10.7f, 3.8f}, "table"},  // anything
        {"elephant", {-1.2f, 2}, "toy-box"}, {"duck", {0.3f, 2.6f}, "toy-box"},    // as many as there are
        {"car", {8.1f, 3.9f}, "table"},      {"carrot", {9.3f, 3.9f}, "table"},    // on its plate
        {"umbrella", {-7.7f, 4}, "rack"},                                          // what hangs
        {"boat", {-7.7f, 4}, "floor"},
    };
    // The room isn't reset between cases. The teddy goes from the shelf to the sill and on to the
    // toy box, so a changed order changes where a toy starts.
    for (const auto& [toy, to, holder] : cases) {
        // The view stays between -5 and 5: for the car at 8.1 it looks at 5, and the car is let go
        // off centre.
        LookAt(std::clamp(to.x, -5.f, 5.f));
        Carry(toy, to);
        EXPECT_EQ(FurnitureUnder(Find(toy)), holder) << toy;
    }
}

// Nobody measures pictures by hand, so a toy that is drawn anew still fits.
TEST_F(PlayroomScene, EveryToyIsAsLargeAsItsPicture) {
    const std::vector<Draggable*> toys = FindComponents<Draggable>(Scene::Find("playroom"), false);
    // Without toys the loop would compare nothing and the test would pass.
    EXPECT_GT(toys.size(), 10);
    for (const Draggable* toy : toys) {
        if (toy->GetComponent<CharacterController>()) continue;  // people consist of many pictures
        SCOPED_TRACE(toy->GetName());
        const Rect outline = toy->draggableCollider->GetBounds();
        const Rect picture =
            toy->GetTransform().Find("Look/Picture")->GetComponent<SpriteRenderer>()->GetBounds();
        // Two opposite corners are compared, so a wrong size shows as well as a wrong place.
        EXPECT_NEAR((outline.Min() - picture.Min()).Length(), 0, 0.02);
        EXPECT_NEAR((outline.Max() - picture.Max()).Length(), 0, 0.02);
        EXPECT_NEAR(outline.y, PositionOf(toy->GetGameObject()).y, 0.02);
    }
}

// However hastily a child taps, all ends in one of its two states.
TEST_F(PlayroomScene, LampBellAndDrawerAnswerATap) {
    const auto light = [&] {
        return Find("lamp").GetTransform().Find("Light/Glow")->GetComponent<SpriteRenderer>()->color.a;
    };
    Tap(PositionOf(Find("lamp")));
    EXPECT_EQ(light(), 1);
    // The lamp is lit by now, so three taps turn it off, on and off. The exact 0 shows that no
    // half-faded glow is left.
    TapHastily(PositionOf(Find("lamp")), 3);
    EXPECT_EQ(light(), 0);

    Transform& bell = Find("Swing").GetTransform();
    // Looks a tenth of a second after the last tap, while the bell still swings; to which side
    // doesn't matter.
    TapHastily(PositionOf(Find("Swing")) - Vector2{0, 0.5f}, 2, 0.1f);
    EXPECT_GT(std::abs(bell.GetLocalAngle()), 5);
    Play(2);
    EXPECT_NEAR(bell.GetLocalAngle(), 0, 0.01);

    const Transform& front = *Find("Drawer").GetTransform().Find("Front");
    const Transform& mouse = *front.Find("Mouse");
    // Three taps leave the drawer open, with its front lowered and the mouse risen after 1.2
    // seconds. The single tap further down closes it, and the front has to be back at exactly 0.
    TapHastily(PositionOf(Find("Drawer")), 3, 1.2f);
    EXPECT_LT(front.GetLocalPosition().y, -0.4);
    EXPECT_GT(mouse.GetLocalPosition().y, 0.7);
    Play(3);
    EXPECT_FALSE(mouse.GetGameObject().IsActive());
    TapHastily(PositionOf(Find("Drawer")), 1);
    EXPECT_EQ(front.GetLocalPosition().y, 0);
}

TEST_F(PlayroomScene, TheMouseInTheDrawerStaysUntilItHasEaten) {
    Tap(PositionOf(Find("Drawer")), 2);
    // In the test before, the mouse is gone 4.2 seconds after the last tap. Here the apple is held
    // out to it for 6, and counts as eaten once it is inactive.
    Hold(Find("apple"), PositionOf(Find("Mouse")) - Vector2{0, 0.4f});
    Play(6);
    EXPECT_FALSE(Find("apple").IsActiveInHierarchy());
}

TEST_F(PlayroomScene, WhoeverSitsInTheDrawerIsBeforeWhatStandsOnTop) {
    Tap(PositionOf(Find("Drawer")));
    Carry("bunny", PositionOf(Find("block-heart")) - Vector2{0, 0.9f});
    // Stops here if the bunny missed the drawer, as the order of drawing would then prove nothing.
    ASSERT_EQ(Find("bunny").GetParent()->GetName(), "Store");
    EXPECT_TRUE(IsInFront(*Find("bunny").GetComponent<SortingGroup>(),
                          *Find("block-heart").GetComponent<SortingGroup>()));
}

TEST_F(PlayroomScene, TheSpotsOfTheMirrorBallWander) {
    const float before = PositionOf(Find("Spots")).x;
    Play(1);
    EXPECT_GT(std::abs(PositionOf(Find("Spots")).x - before), 0.1f);
}

TEST_F(PlayroomScene, TheMusicBoxPlaysTheTuneThatItsKeyChose) {
    LookAt(9);
    const Vector2 key = PositionOf(Find("Key")), lid = PositionOf(Find("Dancer"));
    EXPECT_EQ(GetTune(), "");
    Tap(lid);
    EXPECT_EQ(GetTune(), "tune-star");
    // Four taps go once through the three tunes and one further, which shows that they start over.
    // They end on another tune than the first, so the check after ComeBack can tell a kept choice
    // from a fresh start.
    for (const char* next : {"tune-morning", "tune-garden", "tune-star", "tune-morning"}) {
        Tap(key);
        EXPECT_EQ(GetTune(), next);
    }
    ComeBack();
    EXPECT_EQ(GetTune(), "tune-morning");
    LookAt(9);
    Tap(lid);
    Play(1);
    EXPECT_EQ(GetTune(), "");
    EXPECT_EQ(Find("Dancer").GetComponent<ActionSpriteAnimator>()->currentIndex, 0);
}

TEST_F(PlayroomScene, OnlyWhatStandsOnTheLaunchPadFliesUp) {
    LookAt(-9);
    const Vector2 pad = PositionOf(Find("launch-pad")), button = PositionOf(Find("Button"));
    TapHastily(button, 5, 0.5f);  // does not begin anew each time
    StartAnew();
    // The first round has no tap of its own: it measures the flight that was under way at
    // StartAnew. The tap at its end starts the flight of the second round, whose tap starts a
    // third, and Play(5) waits for that one to end.
    for (int flight = 0; flight < 2; ++flight) {
        EXPECT_GT(GetHighest("rocket", 4), 8);
        EXPECT_EQ(FurnitureUnder(Find("rocket")), "launch-pad");
        LookAt(-9);
        Tap(button, 0.1f);
    }
    Play(5);

    LookAt(-9);
    Carry("rocket", {-12.5f, 0.8f});
    Carry("elephant", pad + Vector2{0, 0.5f});
    EXPECT_EQ(FurnitureUnder(Find("elephant")), "launch-pad");
    StartAnew();
    LookAt(-9);
    // Only a tenth of a second passes before the elephant is taken off the pad, so it must not be
    // carried up by a launch that has already begun.
    TapHastily(button, 1, 0.1f);
    Carry("elephant", {-5, 1});
    EXPECT_LT(GetHighest("elephant", 4), 2);
    Tap(button);  // nothing is there
    EXPECT_LT(GetHighest("elephant", 5), 2);
}

TEST_F(PlayroomScene, TheRocketTakesPassengersAlongAgainAndAgain) {
    const Vector2 pad = PositionOf(Find("launch-pad"));
    for (const char* sleeper : {"uncle", "neighbour-baby"}) Find(sleeper).SetActive(true);
    for (const char* passenger : {"elephant", "uncle", "neighbour-baby", "girl"}) {
        LookAt(-12);
        Carry(passenger, pad + Vector2{0, 0.6f});
        EXPECT_LT(PositionOf(Find(passenger)).y, pad.y + 0.1f) << passenger << " floats over it";
        for (int flight = 0; flight < 2; ++flight) {
            LookAt(-12);
            // After 3.5 seconds both are in the air, and 5 more bring them down. The second flight
            // shows that the passenger is still aboard after a landing.
            Tap(PositionOf(Find("Button")), 3.5f);
            for (const char* flying : {"rocket", passenger})
                EXPECT_GT(PositionOf(Find(flying)).y, 4) << flying << " in flight " << flight;
            Play(5);
            EXPECT_FALSE(Find("rocket").GetTransform().IsChildOf(Find(passenger).GetTransform()))
                << "it lands in the hand of " << passenger;
        }
        DestroyNow(&Find(passenger));  // and makes room for the next
    }
}

TEST_F(PlayroomScene, WhateverIsLetGoAboveTheLaunchPadComesDownOnIt) {
    const Vector2 pad = PositionOf(Find("launch-pad"));
    for (const char* toy : {"rocket", "teddy"})
        for (const float height : {0.2f, 1.5f, 2.2f}) {
            LookAt(-9);
            Carry(toy, pad + Vector2{0, height});
            Play(1);
            EXPECT_NEAR(PositionOf(Find(toy)).y, pad.y, 0.01) << toy << " from " << height;
            // Clears the pad, or the next one let go there would meet the toy before it.
            Carry(toy, {-5, 1});
        }
}

TEST_F(PlayroomScene, ASwipeOverItsWindowPullsTheRoom) {
    const Vector2 window = PositionOf(Find("curtains"));
    LookAt(window.x);
    // The finger moves 2 units to the left, so the view has to move right. The curtains must not
    // take the same swipe for a tap.
    RealHouse::Hold(window + Vector2{1, 0}, window - Vector2{1, 0});
    LetGo();
    EXPECT_GT(Camera::GetMain()->GetTransform().GetPosition().x, window.x + 1);
    EXPECT_FALSE(Find("Drawn").IsActive());
}

TEST_F(PlayroomScene, TheRoomFollowsAToyToItsEnd) {
    Camera& camera = *Camera::GetMain();
    Vector2 car = Find("car").GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    Input::Down(0, OnScreen(car));
    Play(0.02f);
    // A tiny step first, then a jump to the edge of the screen. The edge is given in screen
    // coordinates because the finger rests there while the view moves on beneath it, until it ends
    // at 25 on the right and at -28 on the left.
    Input::Move(0, OnScreen(car + Vector2{0.03f, 0}));
    Play(0.02f);
    Input::Move(0, {1360, 300});
    Play(3);
    EXPECT_NEAR(camera.GetView().Max().x, 25, 0.01);
    Input::Move(0, {5, 300});
    Play(5);
    EXPECT_NEAR(camera.GetView().x, -28, 0.01);
}

// Or it would fall there when the room is entered again.
TEST_F(PlayroomScene, WhatStepsBeforeAnotherStandsOnThatStripOfTheFloor) {
    const float x = PositionOf(Find("teddy")).x;
    Carry("teddy", {x, 0.2f});
    Carry("small-ball", {x, 2.6f});
    // The height alone isn't enough: the ball could lie low and still belong to another strip,
    // which would show only on the next visit.
    EXPECT_LT(PositionOf(Find("small-ball")).y, 0.2f);
    EXPECT_EQ(Find("small-ball").GetParent()->GetName(), "Front");
}
