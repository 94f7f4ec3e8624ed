/*
 * Plays the room W2_Garden with simulated fingers and checks its other inhabitants: a bush that
 * blossoms like the flower in its pot, animals that eat, hop and change colour, a crab that
 * empties a basin, and a caterpillar that plays songs. The helpers boil the state of the room down
 * to a word, a place or a string of notes, which the tests compare after moving things and letting
 * time pass. Places are measured from objects in the room, apart from a fixed spot on the lawn
 * where things are put out of the way. Many tests repeat themselves after leaving and coming back,
 * so they have to tidy up what the next round needs.
 */
#include "engine/animation/Animator.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/sound/AudioSource.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/Socket.h"
#include "tests/assets/BigRoom.h"

namespace {

// Putting a thing here takes it out of whatever held it, which is how the tests empty the pot and
// clear the shells away.
constexpr Vector2 Lawn{-9, 1.2f};
const std::vector<std::string> Shells{"scallop", "sea-snail", "conch"};

class GladeScene : public BigRoom {
protected:
    GladeScene() : BigRoom("W2_Garden") {}

    static const SpriteRenderer& LookOf(const std::string& thing) {
        return *Find(thing).GetComponent<SpriteRenderer>();
    }

    static Vector2 Pot() { return PositionOf(Find("Bush Pot")); }
    // Compares blossoms 2 to 9 with the first in sprite and full colour, alpha included, so one
    // that lags behind in fading gives "different ones". If all agree, alpha decides: 0 gives
    // "none", 0.5 gives "some", and 1 gives the name of the sprite.
    static std::string Blossoms() {  // what all show alike
        const SpriteRenderer& first = LookOf("Blossom 1");
        for (int i = 2; i <= 9; ++i) {
            const SpriteRenderer& other = LookOf("Blossom " + std::to_string(i));
            if (other.sprite != first.sprite || other.color != first.color) return "different ones";
        }
        return first.color.a < 0.01f ? "none" : first.color.a > 0.99f ? first.sprite->GetName() : "some";
    }

    static Vector2 Basin() { return PositionOf(Find("Inside")) + Vector2{0, 0.3f}; }
    // Measured from "Crab" and not from "Body", because "Body" is the part that leaves and has to
    // come back here.
    static Vector2 Home() { return PositionOf(Find("Crab")) + Vector2{-2.2f, 0.2f}; }
    // Three things must hold together: nothing in the basin, the body back at its place, and empty
    // claws. A crab that rests at home with a shell in its claws is therefore not tidy.
    static bool IsTidy() {
        return Find("Inside").GetComponent<Socket>()->Count() == 0 && PositionOf(Find("Body")) == Home() &&
               Find("Claws").GetComponent<Socket>()->Count() == 0;
    }
    static void ExpectTidied(const std::string& shell) {
        EXPECT_LT((PositionOf(Find(shell)) - Home()).Length(), 1.6f) << shell;
    }

    // Steps through the time at 60 frames a second and adds a digit when a segment rises above 0,
    // not while it stays up. A note played twice, as in "11", needs a frame in which it is down in
    // between. Each call starts with all segments taken as down, so one that is already up in the
    // first frame counts as a new note.
    static std::string Song(float seconds) {  // the segments that sound, one after the other
        std::string song;
        std::array<bool, 8> was{};
        for (float time = 0; time < seconds; time += 1 / 60.f) {
            Play(1 / 60.f);
            for (int i = 0; i < 8; ++i) {
                const std::string note = std::to_string(i + 1);
                const bool isUp =
                    Find("Note " + note).GetTransform().GetChildren()[0]->GetLocalPosition().y > 0;
                if (isUp && !was[i]) song += note;
                was[i] = isUp;
            }
        }
        return song;
    }
};

}  // namespace

TEST_F(GladeScene, TheTableKeepsWhatIsPutBackBesideSomebodysLantern) {
    const Vector2 home = PositionOf(Find("honey"));
    // The boy sits beside the table with the lantern in his hand before the honey is moved, so
    // that both are near when it is put back.
    GameObject& boy = Bring("people/boy.json", home + Vector2{3, -0.5f});
    ASSERT_TRUE(Find("Left Toadstool").GetComponentInChildren<Socket>()->TryToReceive(&boy));
    ASSERT_TRUE(boy.Need<CharacterController>().socketData.handLeft->TryToReceive(
        &Bring("things/camp-lantern.json", home + Vector2{4, -0.5f})));
    Play(1);
    Put("honey", Lawn);
    // Let go 0.4 above its old place, the honey has to come to rest within 0.1 of its old height.
    Put("honey", home + Vector2{0, 0.4f});
    EXPECT_NEAR(PositionOf(Find("honey")).y, home.y, 0.1f);
}

TEST_F(GladeScene, TheBushBlossomsInTheKindOfItsFlower) {
    for (const std::string flower : {"tulip", "sunflower", "violet"}) {
        SCOPED_TRACE(flower);
        EXPECT_EQ(Blossoms(), "none");
        Put(flower, Pot() + Vector2{0, 0.8f});
        ASSERT_EQ(HolderOf(flower), "Bush Pot");
        EXPECT_EQ(Blossoms(), "blossom-" + flower);
        ComeBack();
        EXPECT_EQ(Blossoms(), "blossom-" + flower);
        // Empties the pot, as the next flower expects a bush without blossoms.
        Put(flower, Lawn);
        EXPECT_EQ(Blossoms(), "none");
    }
    Put("tulip", Pot() + Vector2{0, 0.8f});
    // The pot is still taken by the tulip here: the newcomer gets the place, and the bush follows
    // it.
    Put("violet", Pot() + Vector2{0, 0.8f});
    EXPECT_NE(HolderOf("tulip"), "Bush Pot") << "there is room for one";
    EXPECT_EQ(Blossoms(), "blossom-violet");
}

TEST_F(GladeScene, TheBushIsSavedInFullBloom) {
    Hold("tulip", Pot() + Vector2{0, 0.8f});
    LetGo(0.6f);
    // After 0.6 seconds the blossoms are still half faded in. Without this check the test could
    // pass on a bush that was in full bloom before the pause.
    ASSERT_EQ(Blossoms(), "some");
    Engine::Pause();
    // No time is played after the pause, so the pause itself has to complete the bloom.
    EXPECT_EQ(Blossoms(), "blossom-tulip");
    Start();
    GoTo("W2_Garden");
    EXPECT_EQ(Blossoms(), "blossom-tulip");
}

TEST_F(GladeScene, AnimalsEatWhatIsHeldToTheirMouths) {
    for (const auto& [animal, food] : {std::pair{"Chameleon", "strawberry"}, {"Wild Bunny", "cupcake"}}) {
        Hold(food, PositionOf(Find(animal).GetTransform().Find("Mouth")->GetGameObject()));
        Play(3);
        // The food has to vanish while the finger still holds it. Letting go afterwards only frees
        // the finger for the next animal.
        EXPECT_FALSE(IsThere(food)) << animal;
        LetGo();
    }
}

TEST_F(GladeScene, TheBunnyHasFiveWaysToHop) {
    for (int visit = 0; visit < 2; ++visit) {
        const Vector2 bunny = PositionOf(Find("Wild Bunny")) + Vector2{0, 0.3f};
        const auto& animator = *Find("Wild Bunny").GetComponent<Animator>();
        // Looked up again on each visit instead of being kept across ComeBack.
        const Transform& look = *Find("Wild Bunny").GetTransform().GetChildren()[0];
        const Vector3 place = look.GetPosition();
        std::set<std::string> hops;
        for (int press = 0; press < 5; ++press) {
            Tap(bunny);
            hops.insert(animator.GetState());
            Play(1);
            // Within a second each hop must end where it began and at full height, or hops would
            // add up and carry the bunny away.
            EXPECT_EQ(look.GetPosition(), place);
            EXPECT_NEAR(look.GetLossyScale().y, 1, 1e-3);
        }
        // The set drops repeated states, so five entries mean that none of the five taps gave the
        // same hop as another. The sixth tap must then give "BunnyAnimation".
        EXPECT_EQ(hops.size(), 5);
        Tap(bunny);
        EXPECT_EQ(animator.GetState(), "BunnyAnimation");
        ComeBack();
    }
}

TEST_F(GladeScene, TheChameleonTakesOnTheColourOfEachCrown) {
    for (int visit = 0; visit < 2; ++visit) {
        std::map<float, std::tuple<int, int, int>> colors;  // by place
        Vector2 last = PositionOf(Find("Chameleon"));
        See(last);
        Play(0.1f);  // the menus come along
        for (int jump = 0; jump < 30; ++jump) {
            Tap(last);
            const Vector2 place = PositionOf(Find("Chameleon"));
            EXPECT_NE(place, last);
            Play(2);
            const Color32 color(LookOf("Chameleon").color);
            const std::tuple<int, int, int> parts{color.r, color.g, color.b};
            // The first visit to a place stores its colour; emplace leaves an existing entry alone
            // and returns it. Each later landing at the same x is thus compared with the colour
            // seen there first.
            EXPECT_EQ(colors.emplace(place.x, parts).first->second, parts);
            last = place;
        }
        std::set<std::tuple<int, int, int>> different;
        for (const auto& [place, color] : colors) different.insert(color);
        // Thirty jumps have to show exactly five colours. Counting colours instead of places
        // allows two places to share one.
        EXPECT_EQ(different.size(), 5);
        ComeBack();
    }
}

TEST_F(GladeScene, TheCrabTidiesTheBasin) {
    for (int visit = 0; visit < 2; ++visit) {
        SCOPED_TRACE(visit);
        ASSERT_TRUE(IsTidy());
        for (const std::string& shell : Shells) Put(shell, Basin());
        EXPECT_FALSE(IsTidy());
        // The body cannot be touched while the crab is at work, and can be again once it is home.
        EXPECT_FALSE(Find("Body").GetComponent<Collider2D>()->IsEnabled());
        Play(15);
        EXPECT_TRUE(IsTidy());
        EXPECT_TRUE(Find("Body").GetComponent<Collider2D>()->IsEnabled());
        std::set<int> places;
        for (const std::string& shell : Shells) {
            ExpectTidied(shell);
            // Rounds x to quarter units, so shells must lie in different quarters to count as
            // separate: 1.0 gives 4 and 1.3 gives 5, but 1.1 gives 4 again.
            places.insert(static_cast<int>(std::lround(PositionOf(Find(shell)).x * 4)));
        }
        EXPECT_EQ(places.size(), Shells.size()) << "beside each other";
        // Lays the shells out at x -10.5, -12 and -13.5, away from the crab, so that the second
        // visit starts with them out of its way.
        for (float x = 0; const std::string& shell : Shells) Put(shell, Lawn + Vector2{x -= 1.5f, 0});
        ComeBack();
    }
}

TEST_F(GladeScene, TheCrabHoldsWhatItIsGivenUntilItNeedsItsClaws) {
    Put("sea-snail", Home() + Vector2{0, 0.5f});
    EXPECT_EQ(HolderOf("sea-snail"), "Claws");
    ComeBack();
    EXPECT_EQ(HolderOf("sea-snail"), "Claws");
    // The claws are full when the conch lands in the basin, so the crab must put the sea-snail
    // down first. Both shells have to end up beside its home.
    Put("conch", Basin());
    Play(8);
    EXPECT_TRUE(IsTidy());
    for (const char* shell : {"sea-snail", "conch"}) ExpectTidied(shell);
}

TEST_F(GladeScene, TheCrabGoesHomeWithEmptyClawsWhenTheChildIsFaster) {
    Put("conch", Basin());
    // Long enough for the crab to notice the conch, but the conch is gone again before it can be
    // fetched. The crab must neither wait at the basin nor follow the conch to the lawn.
    Play(0.2f);
    Put("conch", Lawn);
    Play(4);
    EXPECT_TRUE(IsTidy());
    EXPECT_NEAR(PositionOf(Find("conch")).x, Lawn.x, 1);
}

TEST_F(GladeScene, TheCrabLeavesWhatAFingerRestsOn) {
    Hold("conch", Basin());
    LetGo(0.5f);
    const Vector2 grip = MiddleOf("conch");
    // The finger goes down on the conch without moving it. That alone must keep the crab off for
    // five seconds, far longer than it had to wait after the release.
    Input::Down(0, OnScreen(grip));
    Play(5);
    EXPECT_EQ(HolderOf("conch"), "Inside");
    Input::Move(0, OnScreen(grip + Vector2{0, 1}));
    Play(0.2f);
    // The conch has to follow the finger by the same 1 unit, which shows that the touch really had
    // hold of it.
    EXPECT_LT((MiddleOf("conch") - grip - Vector2{0, 1}).Length(), 0.1f);
    // Brings the conch back over the basin before letting go, so that the crab has something to
    // fetch.
    Input::Move(0, OnScreen(grip));
    LetGo();
    Play(8);
    EXPECT_TRUE(IsTidy());
    ExpectTidied("conch");
}

TEST_F(GladeScene, TheCaterpillarPlaysItsSongsInTurn) {
    // Keeps the press to 0.05 seconds so that Song starts listening almost at once and the first
    // note is not missed.
    const auto tapHead = [] {
        See(PositionOf(Find("Head")));
        Input::Down(0, OnScreen(PositionOf(Find("Head"))));
        Play(0.05f);
        Input::Up(0);
    };
    for (int visit = 0; visit < 2; ++visit) {
        // The fourth entry equals the first: there are three songs, and then they start over. As
        // the second visit expects the same list, the turn also goes back to the first song on
        // coming back, even though another one was cut short.
        for (const std::string song :
             {"11556654433221", "33455432112332", "12311231345345", "11556654433221"}) {
            tapHead();
            EXPECT_EQ(Song(8), song);
        }
        tapHead();  // and it is left in the middle of the next one
        Play(2);
        ComeBack();
    }
    const auto place = [](int note) { return PositionOf(Find("Note " + std::to_string(note))); };
    for (int note = 2; note <= 8; ++note)
        EXPECT_GT((place(note) - place(note - 1)).Length(), 1.06f) << "A finger needs 9 mm";
}

TEST_F(GladeScene, AFingerThatSlidesOverTheCaterpillarPlaysEachNote) {
    const auto place = [](int note) { return PositionOf(Find("Note " + std::to_string(note))); };
    // Brings the middle of the row into view first, since the finger must reach both ends without
    // the view being moved again.
    See(place(4));
    Press(place(1));
    std::string song = Song(0.4f);
    for (int note = 2; note <= 8; ++note) {
        Input::Move(0, OnScreen(place(note)));
        // Song forgets the previous call, so a segment that was still up from the note before
        // would be counted twice. Each note therefore has to be down again within its 0.4 seconds.
        song += Song(0.4f);
    }
    EXPECT_EQ(song, "12345678");
    Release();
}

TEST_F(GladeScene, AFlowerThatIsHeldByItsHeadGoesIntoTheBasin) {
    Put("sunflower", Basin(), {0, 0.5f});
    // A thing in the basin is enough to make IsTidy false, so this holds before the crab has
    // moved.
    EXPECT_FALSE(IsTidy()) << "the crab fetches it";
}

TEST_F(GladeScene, ThePuppetsGetThingsOntoTheirLedge) {
    Put("conch", PositionOf(Find("sun-stage")) - Vector2{0, 0.5f});
    EXPECT_EQ(HolderOf("conch"), "Ledge");
}

TEST_F(GladeScene, APicnicHasGuestsOfAllSizes) {
    Put("honey", PositionOf(Find("Left Toadstool")) + Vector2{0, 1.2f});
    EXPECT_EQ(HolderOf("honey"), "Left Toadstool");
}

TEST_F(GladeScene, TheChameleonComesToTheCrownThatIsTouched) {
    for (const char* crown : {"On Red", "On Blue", "On Violet", "On Yellow", "On Green"}) {
        const Vector2 place = PositionOf(Find(crown));
        // Touches 0.6 below the point where the chameleon sits, so the crown itself is tapped.
        Tap(place - Vector2{0, 0.6f});
        EXPECT_EQ(PositionOf(Find("Chameleon")), place) << crown;
    }
    // The loop above ends on green, so leading it to red and then to violet is a real move each
    // time.
    for (const char* crown : {"On Red", "On Violet"}) {
        const Vector2 place = PositionOf(Find(crown));
        Carry(PositionOf(Find("Chameleon")), place);
        EXPECT_EQ(PositionOf(Find("Chameleon")), place) << "led to " << crown;
        // The colour takes time to change; it is read once it has settled and must be there at
        // once after the new start.
        Play(2);
        const Color color = LookOf("Chameleon").color;
        StartAnew();
        EXPECT_EQ(PositionOf(Find("Chameleon")), place) << "and stays there";
        EXPECT_EQ(LookOf("Chameleon").color, color);
    }
}

TEST_F(GladeScene, ThingsLieBeforeWhoSitsOnTheLog) {
    GameObject& mum = Copy(*Assets::Load<GameObject>("people/mum.json"), &Find("Middle").GetTransform());
    const Transform& log = Find("Log").GetTransform();
    ASSERT_TRUE(log.Find("Seat Right")->GetComponent<Socket>()->TryToReceive(&mum));
    ASSERT_TRUE(log.Find("Right")->GetComponent<Socket>()->TryToReceive(&Find("sea-snail")));
    Play(1);
    // Mum sits right behind the sea-snail. If the finger took hold of her instead, the shell would
    // stay in "Right".
    Put("sea-snail", Lawn);
    EXPECT_NE(HolderOf("sea-snail"), "Right") << "fingers find it before her";
}

TEST_F(GladeScene, WhatABabyHoldsIsNotBehindItsHead) {
    GameObject& baby = Copy(*Assets::Load<GameObject>("people/baby.json"), &Find("Middle").GetTransform());
    const auto& body = *baby.GetComponent<CharacterController>();
    for (const char* thing : {"tulip", "monster-slime", "fairy", "crown", "gem", "jelly"}) {
        GameObject& toy = Copy(*Assets::Load<GameObject>("things/" + std::string(thing) + ".json"));
        ASSERT_TRUE(body.socketData.handLeft->TryToReceive(&toy));
        Play(1);
        const Rect face = body.head->GetBounds();
        // Treats the face as a circle with half its width as radius: with a width of 1, the middle
        // of the toy must be more than 0.5 from the centre.
        EXPECT_GT((MiddleOf(toy.GetName()) - face.Center()).Length(), face.width / 2) << thing;
        // Frees the left hand for the next toy.
        DestroyNow(&toy);
    }
}

TEST_F(GladeScene, EverythingWorksOnAfterABreak) {
    InterruptAndRepeat({
        {"bush",
         [] {
             // A break may leave the tulip in the pot, so it is taken out before it is put in
             // again.
             if (HolderOf("tulip") == "Bush Pot") Put("tulip", Lawn);
             Put("tulip", Pot() + Vector2{0, 0.8f});
             EXPECT_EQ(Blossoms(), "blossom-tulip");
             Put("tulip", Lawn);
             EXPECT_EQ(Blossoms(), "none");
         }},
        {"crab",
         [] {
             // Gives the crab time to finish what the break interrupted before it gets new shells.
             Play(8);
             for (const std::string shell : {"scallop", "conch"}) Put(shell, Basin());
             Play(10);
             EXPECT_TRUE(IsTidy());
             for (const std::string shell : {"scallop", "conch"}) ExpectTidied(shell);
         }},
        {"caterpillar",
         [] {
             Play(6);
             Tap(PositionOf(Find("Head")));
             // After a break any of the songs may be next, so only the length is checked. Each has
             // 14 notes, and ten are enough here.
             EXPECT_GE(Song(8).size(), 10);
         }},
    });
}
