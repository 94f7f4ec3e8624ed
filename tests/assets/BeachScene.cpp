/*
 * Plays on the beach with castle, slide, see-saw, horse, bucket and sea, and judges each by who
 * holds what, by the picture shown or by movement measured over time. Seat, StandUp and
 * SitOnTheSlide bring riders to and from their places; RangeOf lets time run and samples a height
 * or an angle, and the checks for rocking rest on it. Those checks therefore use up seconds of
 * play, which counts where something stops by itself. Restarts in the midst of a game show what is
 * kept.
 */
#include "content/first-world/VelmoraFirstCastle.h"
#include "content/first-world/VelmoraFirstHorse.h"
#include "content/first-world/VelmoraFirstSeeSaw.h"
#include "engine/objects/Copy.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/sound/AudioSource.h"
#include "framework/items/LiquidItem.h"
#include "tests/assets/BigRoom.h"

namespace {

class BeachScene : public BigRoom {
protected:
    BeachScene() : BigRoom("beach") {}

    static VelmoraFirstCastle& Castle() { return *Find("sand-castle").GetComponent<VelmoraFirstCastle>(); }
    // One second is enough for the castle to fall or rise completely. A shorter wait catches it on
    // the way.
    static void TapCastle(float wait = 1) { Tap(PositionOf(Find("sand-castle")), wait); }
    static int Shown() {  // of the castle's pictures
        const VelmoraFirstCastle& castle = Castle();
        // The place of the present picture in the castle's list: 0 is the whole castle, 3 the flat
        // one. A picture that is not in the list would give the length of the list.
        const auto shown = std::ranges::find(castle.sprites, castle.GetComponent<SpriteRenderer>()->sprite);
        return static_cast<int>(shown - castle.sprites.begin());
    }
    // The lowest and the highest place of something in so many seconds.
    static std::pair<float, float> RangeOf(const std::string& name, float (*measure)(const Transform&),
                                           float seconds) {
        // Both ends start at the present value, so a range over no time at all has no width.
        std::pair range(measure(Find(name).GetTransform()), measure(Find(name).GetTransform()));
        // Two seconds make about 40 samples. The object is looked up for each of them.
        for (float time = 0; time < seconds; time += 0.05f) {
            Play(0.05f);
            const float now = measure(Find(name).GetTransform());
            range = {std::min(range.first, now), std::max(range.second, now)};
        }
        return range;
    }
    static float Height(const Transform& arm) { return arm.GetLocalPosition().y; }
    // Brings the angle between -180 and 180, so 350 becomes -10. Without this, rocking about zero
    // would look like a swing of almost a whole turn.
    static float Angle(const Transform& horse) { return std::remainder(horse.GetAngle(), 360.f); }
    static bool Rocks(const std::string& name, float (*measure)(const Transform&)) {
        const auto [low, high] = RangeOf(name, measure, 2);
        // The limit is in the unit of the measure, degrees for the horse and local height for an
        // arm. Something at rest gives 0.
        return high - low > 0.2f;
    }
    // The arms are measured one after the other, which takes 4 s of play, or 2 s if the left one
    // already stands still.
    static bool SeeSawRocks() { return Rocks("Left Arm", Height) && Rocks("Right Arm", Height); }
    static bool HorseRocks() { return Rocks("Horse", Angle); }
    static void Seat(const std::string& who, const std::string& seat) {
        Hold(who, PositionOf(Find(seat)) + Vector2{0, 1});
        LetGo();
        EXPECT_EQ(HolderOf(who), seat);
    }
    static void StandUp(const std::string& who) { Put(who, {10.5f, 2.5f}); }
    static bool Sounds(const std::string& clip) {
        for (const Scene* scene : Scene::GetOpen())
            for (const AudioSource* source : FindComponents<AudioSource>(scene))
                if (source->IsPlaying() && source->clip->GetName() == clip) return true;
        return false;
    }
    static float WaterIn(const char* vessel) { return Find(vessel).GetComponent<LiquidItem>()->GetPercent(); }
    static void SitOnTheSlide(const std::string& who = "grandpa") {
        Hold(who, PositionOf(Find("Top")) + Vector2{0, 1});
        // Waits just 0.6 s, so whoever was put there is still held by the top when this returns.
        LetGo(0.6f);
    }
};

}  // namespace

TEST_F(BeachScene, ACastleCrumblesAndIsBuiltAgain) {
    EXPECT_EQ(Shown(), 0);
    for (int time = 0; time < 2; ++time) {
        TapCastle();
        EXPECT_EQ(Shown(), 3);
        TapCastle();
        EXPECT_EQ(Shown(), 0);
    }
}

TEST_F(BeachScene, AStarfishStaysOnTheCastleUntilThatFalls) {
    // Kept as a value, so the same spot can be tried while the castle stands, when it is flat and
    // when it is built again.
    const Vector2 tower = PositionOf(Find("sand-castle")) + Vector2{0.7f, 0.6f};
    Put("starfish", tower);
    EXPECT_EQ(HolderOf("starfish"), "Right");
    StartAnew();
    EXPECT_EQ(HolderOf("starfish"), "Right");
    TapCastle();
    EXPECT_LT(PositionOf(Find("starfish")).y, 1.5f);
    Put("starfish", tower);
    EXPECT_NE(HolderOf("starfish"), "Right") << "the castle is flat";
    TapCastle();
    Put("starfish", tower);
    EXPECT_EQ(HolderOf("starfish"), "Right");
}

TEST_F(BeachScene, ACastleThatIsTappedWhileItRisesFallsAgain) {
    TapCastle();
    // Flat at 3, the castle starts to rise, and after 0.05 s it shows one of the pictures between.
    // The next tap turns it back to 3, and the last one lets it rise to 0.
    TapCastle(0.05f);
    ASSERT_GT(Shown(), 0);
    ASSERT_LT(Shown(), 3);
    TapCastle();
    EXPECT_EQ(Shown(), 3);
    TapCastle();
    EXPECT_EQ(Shown(), 0);
}

TEST_F(BeachScene, ACastleLiesAsItWasLeft) {
    TapCastle();
    StartAnew();
    EXPECT_EQ(Shown(), 3);
    TapCastle();
    EXPECT_EQ(Shown(), 0);
}

TEST_F(BeachScene, ADamagedNumberMeansTheNearestPicture) {
    for (const auto& [damaged, shown] : {std::pair{-7, 0}, {99, 3}}) {
        // The number is written into the castle directly and goes through the restart. It comes
        // back held to the range of the pictures: -7 as 0 and 99 as 3.
        Castle().index = damaged;
        StartAnew();
        EXPECT_EQ(Shown(), shown);
    }
}

TEST_F(BeachScene, WhoeverAndWhateverIsOnTheSlideArrivesBelow) {
    Bring("people/girl.json", {12, 1});
    // The order matters, as those who slid before still stand below: grandpa stops at the end, the
    // baby one unit further and the girl two. The conch stops at the end again.
    for (const std::string who : {"grandpa", "baby-sister", "girl", "conch"}) {
        SitOnTheSlide(who);
        EXPECT_EQ(HolderOf(who), "Top");
        Play(3);
        EXPECT_NE(HolderOf(who), "Top");
        const float on = who == "baby-sister" ? 1 : who == "girl" ? 2 : 0;  // past grandpa, and not back
        EXPECT_NEAR(PositionOf(Find(who)).x - PositionOf(Find("End")).x, on, 0.5f);
        // Physics must be on again after the ride, or they could not fall or stand.
        EXPECT_TRUE(Find(who).GetComponent<Rigidbody2D>()->IsSimulated());
    }
}

TEST_F(BeachScene, WhoComesRightAfterSomebodySlides) {
    for (const char* who : {"grandpa", "baby-sister"}) {
        // The baby is set down while grandpa is still on his way, and the slide must take both.
        SitOnTheSlide(who);
        EXPECT_EQ(HolderOf(who), "Top");
    }
    Play(3);
    for (const char* who : {"grandpa", "baby-sister"})
        EXPECT_NEAR(PositionOf(Find(who)).x, PositionOf(Find("End")).x, 1.5f) << who;
}

TEST_F(BeachScene, TheSlideTakesWhatIsPutOntoItsSlopeAndNothingBeforeIt) {
    const Vector2 slope = PositionOf(Find("slide"));
    // Half a unit above the middle of the slope is on the slide; a whole unit below it is in front
    // of it, and the conch must not be drawn up.
    for (const auto& [height, slides] : {std::pair{0.5f, true}, {-1.f, false}}) {
        Hold("conch", slope + Vector2{0, height});
        LetGo(0.3f);
        EXPECT_EQ(HolderOf("conch") == "Top", slides);
        // Leaves time for the ride to end before the conch is taken again.
        Play(3);
    }
    Bring("things/bunny.json", slope + Vector2{3.5f, -2.5f});
    Play(0.5f);
    Hold("bunny", slope + Vector2{0, 0.5f});
    LetGo(0.3f);
    EXPECT_EQ(HolderOf("bunny"), "Top");
}

TEST_F(BeachScene, WhoLeavesTheSlideOnTheWayIsPulledNoFurther) {
    SitOnTheSlide();
    Play(0.8f);  // on the way
    Hold("grandpa", {7.5f, 5});
    // The place in the hand is remembered, and three seconds later it must be the same to within
    // 0.01. A slide that still pulled would move him away from the finger.
    const Vector2 inHand = PositionOf(Find("grandpa"));
    EXPECT_NE(HolderOf("grandpa"), "Top");
    Play(3);
    EXPECT_NEAR((PositionOf(Find("grandpa")) - inHand).Length(), 0, 0.01f);
    LetGo();
    EXPECT_TRUE(Find("grandpa").GetComponent<Rigidbody2D>()->IsSimulated());
    // A ride that was broken off must not keep the slide from working the next time.
    SitOnTheSlide();
    Play(3);
    EXPECT_NEAR(PositionOf(Find("grandpa")).x, PositionOf(Find("End")).x, 0.5f);
}

TEST_F(BeachScene, WhoIsSavedOnTheSlideStandsBesideIt) {
    SitOnTheSlide();
    Play(0.8f);  // on the way
    StartAnew();
    // Nobody is put back in the middle of a ride: he stands free, with his physics on, and can
    // slide again.
    EXPECT_NE(HolderOf("grandpa"), "Top");
    EXPECT_TRUE(Find("grandpa").GetComponent<Rigidbody2D>()->IsSimulated());
    SitOnTheSlide();
    Play(3);
    EXPECT_NEAR(PositionOf(Find("grandpa")).x, PositionOf(Find("End")).x, 0.5f);
}

TEST_F(BeachScene, TheSeeSawRocksWithTwo) {
    Seat("grandpa", "Left Seat");
    // A single rider weighs his own arm down to 0.3 and lifts the other to 0.6. When he leaves the
    // baby alone, the two heights change places.
    EXPECT_NEAR(Height(Find("Left Arm").GetTransform()), 0.3f, 0.01f);
    EXPECT_NEAR(Height(Find("Right Arm").GetTransform()), 0.6f, 0.01f);
    EXPECT_FALSE(SeeSawRocks());
    Seat("baby-sister", "Right Seat");
    EXPECT_TRUE(SeeSawRocks());
    StartAnew();
    EXPECT_TRUE(SeeSawRocks());
    StandUp("grandpa");
    EXPECT_FALSE(SeeSawRocks());
    EXPECT_NEAR(Height(Find("Left Arm").GetTransform()), 0.6f, 0.01f);
    EXPECT_NEAR(Height(Find("Right Arm").GetTransform()), 0.3f, 0.01f);
}

TEST_F(BeachScene, OnlyWhatIsHeldOverTheBucketGoesIn) {
    const Vector2 bucket = MiddleOf("bucket");
    // The reach of the opening lies between the two: 0.85 to the side falls beside the bucket, 0.4
    // goes in.
    for (const auto& [aside, goesIn] : {std::pair{0.85f, false}, {0.4f, true}}) {
        Put("spade", bucket + Vector2{aside, 0});
        EXPECT_EQ(HolderOf("spade") == "Inside", goesIn);
    }
    Bring("things/caught-fish.json", {8, 2});
    Play(1);
    Put("caught-fish", bucket + Vector2{0, 0.6f});
    EXPECT_EQ(HolderOf("caught-fish"), "Inside");
}

TEST_F(BeachScene, ToysRideAlong) {
    Bring("things/duck.json", {9, 2});
    Play(1);
    for (const auto& [toy, height] :  // over the seat, or before it
         {std::pair<std::string, float>{"conch", 0.6f}, {"conch", 0}, {"duck", 0.6f}})
        for (const auto& [seat, holder] :
             {std::pair{"Right Seat", "Right Arm"}, {"Saddle", "Horse"}, {"Top", "Top"}}) {
            SCOPED_TRACE(toy + " " + std::to_string(height));
            Hold(toy, PositionOf(Find(seat)) + Vector2{0, height});
            LetGo(0.8f);
            EXPECT_EQ(HolderOf(toy), holder);
            // Clears the place, as the same toy or the next one goes there again.
            Put(toy, {10, 1});
        }
}

TEST_F(BeachScene, WhatIsPutBeforeTheCrabStaysThereButForTheRestOfItsMeal) {
    const Vector2 crab = PositionOf(Find("Crab"));
    Put("conch", crab - Vector2{0, 0.2f});
    EXPECT_EQ(HolderOf("conch"), "Back");
    Put("conch", {9, 2});
    GameObject& cupcake = Bring("things/cupcake.json", crab + Vector2{2, 2});
    Play(1);
    Hold("cupcake", crab - Vector2{0, 0.2f});
    // The crab eats for a second while the cupcake is still held. What is left of it has to fall
    // to the sand when let go, unlike the conch, which stays on the crab's back.
    Play(1);
    LetGo();
    EXPECT_LT(PositionOf(cupcake).y, 1.1f) << "it would stick to its face";
}

TEST_F(BeachScene, WhoSitsAndIsPulledByTheTailIsInTheHand) {
    Seat("grandpa", "Left Seat");
    // A point well to the side of the seat, on the rider's tail. Pulling there must lift the rider
    // off and bring him to the finger.
    const Vector2 fin = PositionOf(Find("Left Seat")) + Vector2{1.2f, -0.4f}, air{-6, 5};
    Hold(fin, air);
    EXPECT_NE(HolderOf("grandpa"), "Left Seat");
    EXPECT_NEAR(PositionOf(Find("grandpa")).x, air.x, 0.1f);
}

TEST_F(BeachScene, WhoFallsOntoASeatSits) {
    Put("grandpa", {PositionOf(Find("Right Seat")).x + 0.3f, 7.3f});
    EXPECT_EQ(HolderOf("grandpa"), "Right Seat");
}

TEST_F(BeachScene, ATapOnTheCrabRocksTheSeeSawForAMoment) {
    Tap(PositionOf(Find("Crab")));
    EXPECT_TRUE(Sounds("see-saw"));
    // The rocking ends with its sound, and half a second later the left arm is back at 0.6, its
    // height without a rider.
    Play(1.5f);
    EXPECT_FALSE(Sounds("see-saw"));
    Play(0.5f);
    EXPECT_FALSE(SeeSawRocks());
    EXPECT_NEAR(Height(Find("Left Arm").GetTransform()), 0.6f, 0.01f);
}

TEST_F(BeachScene, RidersAreCountedOnTheirSeats) {
    // Both values are false, as nobody sits anywhere. If the restart kept the 1, grandpa alone
    // would count as two and the see-saw would rock.
    Find("see-saw").GetComponent<VelmoraFirstSeeSaw>()->childsCount = 1;  // who left through a door
    Find("rocking-horse").GetComponent<VelmoraFirstHorse>()->isOn = true;
    StartAnew();
    Seat("grandpa", "Left Seat");
    EXPECT_FALSE(SeeSawRocks());
    Seat("grandpa", "Saddle");
    EXPECT_TRUE(HorseRocks());
}

TEST_F(BeachScene, TheHorseRocksForAWhileAndAtItsButton) {
    Tap(PositionOf(Find("Start")));
    EXPECT_FALSE(HorseRocks());  // nobody sits on it
    Seat("grandpa", "Saddle");
    EXPECT_TRUE(HorseRocks());
    StartAnew();
    EXPECT_TRUE(HorseRocks());
    Tap(PositionOf(Find("Stop")));
    EXPECT_FALSE(HorseRocks());
    Tap(PositionOf(Find("Start")));
    EXPECT_TRUE(HorseRocks());
    // Outlasts the ride, which ends by itself and takes its sound with it.
    Play(10);
    EXPECT_FALSE(HorseRocks());
    EXPECT_FALSE(Sounds("rocking-horse"));
    Tap(PositionOf(Find("Start")));
    // The horse was started again just before, so it is his leaving that stops it, and it must
    // come to rest upright.
    StandUp("grandpa");
    EXPECT_FALSE(HorseRocks());
    EXPECT_NEAR(Angle(Find("Horse").GetTransform()), 0, 0.1f);
    Put("conch", PositionOf(Find("Saddle")) + Vector2{0, 0.6f});
    Tap(PositionOf(Find("Start")));
    EXPECT_TRUE(HorseRocks()) << "with toys, too";
    Put("conch", {-11, 1.5f});
    Play(1);
    EXPECT_FALSE(HorseRocks()) << "not alone";
}

TEST_F(BeachScene, WhatIsLeftInMidPlayIsPlayedAgain) {
    // A piece may begin with whatever an earlier, broken one left behind, so each brings its
    // plaything to a known end. That is why the riders stand up again and the castle is tapped
    // until it is whole.
    InterruptAndRepeat({{"castle",
                         [] {
                             TapCastle();
                             if (Shown() == 3) TapCastle();
                             if (Shown() == 3) TapCastle();  // the first after a night is a pat only
                             EXPECT_EQ(Shown(), 0);
                         }},
                        {"see-saw",
                         [] {
                             Seat("grandpa", "Left Seat");
                             Seat("baby-sister", "Right Seat");
                             EXPECT_TRUE(SeeSawRocks());
                             StandUp("baby-sister");
                             EXPECT_FALSE(SeeSawRocks());
                             StandUp("grandpa");
                         }},
                        {"horse", [] {
                             Seat("grandpa", "Saddle");
                             EXPECT_TRUE(HorseRocks());
                             StandUp("grandpa");
                             EXPECT_FALSE(HorseRocks());
                         }}});
}

TEST_F(BeachScene, APalmSwaysWhenItIsTouched) {
    // The crown is 4 units above the palm's own position. After 0.1 s it still leans, and a second
    // later it is upright again.
    Tap(PositionOf(Find("palm")) + Vector2{0, 4}, 0.1f);
    EXPECT_GT(Find("palm").GetTransform().GetAngle(), 0);
    Play(1);
    EXPECT_NEAR(Find("palm").GetTransform().GetAngle(), 0, 0.01f);
}

TEST_F(BeachScene, ShellsAreCarriedInTheBucket) {
    // Worked out at each call, because the bucket is carried elsewhere before the last use.
    const auto opening = [] { return MiddleOf("bucket") + Vector2{0, 0.6f}; };
    for (const char* thing : {"scallop", "sea-snail", "spade"}) Put(thing, opening());
    Hold(MiddleOf("bucket") - Vector2{0, 0.4f}, {12, 3});  // by its wall, for shells look over the rim
    LetGo();
    StartAnew();
    EXPECT_NEAR(PositionOf(Find("bucket")).x, 12, 0.5f);
    for (const char* thing : {"scallop", "sea-snail", "spade"}) EXPECT_EQ(HolderOf(thing), "Inside") << thing;
    Hold(MiddleOf("bucket") - Vector2{0, 0.4f}, PositionOf(Find("Hand Left Socket")) - Vector2{0.2f, 0});
    Play(0.5f);
    // The bucket is held to somebody's hand here. Only its picture could be drawn towards the
    // hand, and the shells inside would then be left floating.
    EXPECT_LT(Find("bucket").GetTransform().Find("Look")->GetLocalPosition().Length(), 0.1f)
        << "its picture would leave them";
    // Away from the hand before letting go, so the bucket is not taken over.
    Input::Move(0, OnScreen({12, 1}));
    LetGo();
    Put("spade", {9, 2});
    Put("grandpa", opening());
    EXPECT_NE(HolderOf("grandpa"), "Inside");
    EXPECT_NE(HolderOf("spade"), "Inside");
}

TEST_F(BeachScene, TheBucketBringsWaterFromTheSea) {
    Copy(*Assets::Load<GameObject>("things/glass.json"), &Find("Middle").GetTransform()).SetName("glass");
    Put("glass", {3, 1.5f});
    Hold("bucket", {-1, 3.2f});
    // Held before the sea for this long, the bucket fills up to 1.
    Play(1.5f);
    LetGo();
    EXPECT_EQ(WaterIn("bucket"), 1);
    Hold("bucket", MiddleOf("glass") + Vector2{0, 1.1f});
    Play(2);
    EXPECT_GT(WaterIn("glass"), 0.3f);
    // What the glass gains has to be missing from the bucket, so both are checked.
    EXPECT_LT(WaterIn("bucket"), 0.7f);
    LetGo();
    Put("bucket", {6, 1.5f});
    Put("scallop", MiddleOf("bucket") + Vector2{0, 0.6f});
    const Vector2 shell = PositionOf(Find("scallop"));
    Tap(MiddleOf("bucket") - Vector2{0, 0.4f}, 1.5f);
    EXPECT_EQ(WaterIn("bucket"), 0) << "tipped over";
    EXPECT_LT((PositionOf(Find("scallop")) - shell).Length(), 0.01f);
}

TEST_F(BeachScene, TheBucketIsPouredOutOverTheCastleAndPalms) {
    for (const auto& [thing, above] : {std::pair{"sand-castle", 1.6f}, {"palm", 4.f}}) {
        SCOPED_TRACE(thing);
        // Starts each round with a full bucket, since the one before has emptied it.
        Find("bucket").GetComponent<LiquidItem>()->Fill(Color::White());
        Hold("bucket", PositionOf(Find(thing)) + Vector2{0, above + 0.7f});
        Play(4);
        EXPECT_EQ(WaterIn("bucket"), 0);
        // About 50 frames, each 0.06 further, lead the empty bucket 3 units to the right across
        // the sand. At most a tenth may flow in on the way.
        for (float way = 0; way < 1; way += 0.02f) {
            Input::Move(0, OnScreen(PositionOf(Find(thing)) + Vector2{3 * way, 1}));
            Play(1 / 60.f);
        }
        EXPECT_LT(WaterIn("bucket"), 0.1f) << "the sea is behind it";
        LetGo();
    }
}

TEST_F(BeachScene, TheBucketIsCarriedThroughDoorsBeforeTheSea) {
    Hold("bucket", {2, 3.2f});
    // The bucket is held still before the door, where the sea is also behind it. The door must
    // win.
    Play(3);
    EXPECT_EQ(WhereAmI(), "harbour");
    LetGo();
}

TEST_F(BeachScene, AFishSwimsInTheSeaAndShellsComeDownToTheSand) {
    GameObject& fish =
        Copy(*Assets::Load<GameObject>("things/caught-fish.json"), &Find("Middle").GetTransform());
    fish.SetName("caught-fish");
    const Vector2 underTheHorsesNose{-15.4f, 3.3f};
    // Places along the whole bay, at either end and between the things that stand before it. In
    // each of them the water must take the fish.
    for (const Vector2 at : {Vector2{-23.4f, 2.8f}, {-19.4f, 2.8f}, {20.6f, 2.8f}, {0.4f, 2.8f},
                             underTheHorsesNose, {-11.6f, 2.8f}}) {
        Put("caught-fish", at);
        EXPECT_EQ(HolderOf("caught-fish"), "Bay") << at.x;
    }
    StartAnew();
    EXPECT_EQ(HolderOf("caught-fish"), "Bay");
    for (const std::string floats : {"bottle", "lifebuoy"}) {
        Bring("things/" + floats + ".json", {-12, 1});
        Put(floats, {-11.2f, 2.8f});
        EXPECT_EQ(HolderOf(floats), "Bay") << floats;
    }
    Put("conch", {-11.2f, 2.8f});
    // A shell does not float: let go at the same point as the bottle, it must come down to the
    // sand.
    EXPECT_NE(HolderOf("conch"), "Bay");
    EXPECT_LT(PositionOf(Find("conch")).y, 2);
}

TEST_F(BeachScene, WhoeverIsLetGoOverTheSeaSwims) {
    // Taken once, before the restarts, so both swimmers are measured from the same shore.
    const float shore = PositionOf(Find("sand-castle")).x;
    for (const char* who : {"grandpa", "baby-sister"}) {
        SCOPED_TRACE(who);
        Put(who, {shore - 1, 4.2f});
        EXPECT_EQ(HolderOf(who), "Mermaids");
        StartAnew();
        EXPECT_EQ(HolderOf(who), "Mermaids");
        // On the other side of the beach, beside each palm, and beside the garden's gate.
        for (const float x : {-12.f, 0.2f, 8.2f, 19.1f, 20.2f}) {
            Put(who, {x, 4.2f});
            EXPECT_EQ(HolderOf(who), "Mermaids") << x;
        }
        // Let go at a height of 2 instead of 4.2, the same person stays on the sand.
        Put(who, {shore - 2.3f, 2});
        EXPECT_NE(HolderOf(who), "Mermaids") << "on the sand";
    }
    Bring("people/girl.json", {12, 1});
    Put("girl", {20.2f, 3.4f}, {0, 1.1f});
    EXPECT_NE(HolderOf("girl"), "Mermaids") << "by her face, with her fins on the sand";
}

TEST_F(BeachScene, WhoeverStandsAtTheBucketLeavesItWhatIsHeldOverIt) {
    // Brings his hand close to the bucket, so that both could claim the spade.
    Put("grandpa", PositionOf(Find("bucket")) + Vector2{-1.3f, 0.2f});
    for (const float height : {0.f, 0.5f, 0.6f}) {
        SCOPED_TRACE(height);
        Put("spade", MiddleOf("bucket") + Vector2{0, height});
        EXPECT_EQ(HolderOf("spade"), "Inside");
        Put("spade", {9, 2});
    }
    // Held right at the hand, the spade is his. He could have taken it before, so the bucket's
    // claim was the stronger one.
    Put("spade", PositionOf(Find("Hand Left Socket")));
    EXPECT_EQ(HolderOf("spade"), "Hand Left Socket");
}

TEST_F(BeachScene, WhatIsCarriedPastTheSlideStaysAtTheFinger) {
    const Vector2 slope = PositionOf(Find("slide")) + Vector2{1, 1};
    Hold("conch", slope);
    Play(0.5f);
    // The picture is measured, as it can leave the toy's own position. While the conch is held it
    // must stay by the finger, and only the release hands it to the slide.
    const Vector2 seen = Find("conch").GetTransform().Find("Look/Picture")->GetPosition();
    EXPECT_LT((seen - slope).Length(), 0.5f);
    LetGo(0.1f);
    EXPECT_EQ(HolderOf("conch"), "Top") << "it slides";
}
