/*
 * Plays in a harbour room with fingers, as a child would, and reads the outcome from the names of
 * objects and sprites. The fixture turns the name of a machine and of its part into a place to tap
 * or to look into. Food that the belt or the cooker has made lies below the part "Here" as a copy,
 * and dropping it on the quay clears the machine for the next step. Many tests call StartAnew() in
 * the middle to see what outlasts a new start; the helpers find things by name each time they are
 * called, so they serve before and after it.
 */
#include <set>

#include "content/first-world/HairMachine.h"
#include "engine/drawing/SeenAt.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterFace.h"
#include "framework/items/Scrollable.h"
#include "tests/assets/BigRoom.h"

namespace {

// Far enough from the machines that what is dropped here has left them: OnBelt() and Cooked() are
// "" afterwards. Things come to rest below a height of 2, which some tests take as the proof that
// they lie here.
constexpr Vector2 Quay{-13, 1.5f};

// A canteen and a salon.
class HarbourScene : public BigRoom {
protected:
    HarbourScene() : BigRoom("harbour") {}

    // The part is a path below the machine, so "Chair/Seat" reaches a child of a child. The result
    // of the search is dereferenced at once: the path has to exist.
    static Transform& Part(const std::string& machine, const std::string& part) {
        return *Find(machine).GetTransform().Find(part);
    }
    // The wait is played after the tap. Without one the machine may still be at work when the test
    // looks, which some tests want: right after "Cook" the cooker gives "", three seconds later
    // the food.
    static void Press(const std::string& machine, const std::string& part, float wait = 0) {
        Tap(Part(machine, part).GetPosition());
        Play(wait);
    }
    static std::string Picture(const Transform& part) {
        return part.GetComponent<SpriteRenderer>()->sprite->GetName();
    }
    // Tells the copy that a machine made from the original on its shelf: "apple" lies on the
    // shelf, "apple(Clone)" on the belt.
    static std::string Made(const std::string& food) { return food + "(Clone)"; }
    // Counts direct children that can be dragged and cuts their names at the bracket, so
    // "apple(Clone)" becomes "apple"; a name without a bracket stays whole, since find() then
    // gives npos. Two foods would read "apple banana", so a comparison with one name also proves
    // that nothing else lies there. An empty place gives "".
    static std::string FoodIn(const Transform& place) {
        std::string food;
        for (const Transform* child : place.GetChildren()) {
            const std::string name = child->GetName();
            if (child->GetComponent<Draggable>())
                food += (food.empty() ? "" : " ") + name.substr(0, name.find('('));
        }
        return food;
    }
    static std::string OnBelt() { return FoodIn(Part("belt-machine", "Here")); }
    static std::string Cooked() { return FoodIn(Part("Machine", "Here")); }
    // The current page is used as an index without a check, so it must be in range. A dish without
    // food gives "".
    static std::string Shown(const std::string& machine) {
        const auto* shelf = Part(machine, "Shelf").GetComponent<Scrollable>();
        return FoodIn(*shelf->modules[shelf->current].item);
    }
    // One second is enough for the food to reach the place "Here", where OnBelt() looks.
    static void Pull() { Press("belt-machine", "Lever", 1); }

    // The hand takes people by their middle, so the way from their origin to their middle is added
    // to the goal. If the middle is 1.2 above the origin, the hairdresser's goal is 1.2 - 0.9 =
    // 0.3 above the seat, and her origin ends up 0.9 below it.
    static void Seat(const std::string& person) {
        const Vector2 seat = Part("hair-machine", "Chair/Seat").GetPosition();
        const Vector2 grip = MiddleOf(person) - PositionOf(Find(person));
        Put(person, seat + Vector2{0, person == "hairdresser" ? -0.9f : -0.4f} + grip);
    }
    // Says "bald" in two cases: when the face has no hair at all, and when its front picture is
    // hidden, for example under a wig. Tests that compare names therefore also fail when hair is
    // there but not seen.
    static std::string HairOf(const std::string& person) {
        const auto* face = Find(person).GetComponentInChildren<CharacterFace>();
        const CharacterHair* hair = face->visualData.hair;
        return hair && hair->front->IsActiveAndEnabled() ? hair->front->sprite->GetName() : "bald";
    }
    static int StylesIn(const std::string& catalogue) {
        return static_cast<int>(Part("hair-machine", catalogue).GetChildren().size());
    }
};

}  // namespace

TEST_F(HarbourScene, TheBeltBringsWhatIsShownAndPushesOffWhatWaits) {
    Pull();
    EXPECT_EQ(OnBelt(), "apple");
    // The food runs on to a point 1.8 to the right of the origin of "Here".
    // AllThatTheBeltPushesOffIsSeen takes the same point as the end of the belt.
    EXPECT_NEAR(PositionOf(Find(Made("apple"))).x, Part("belt-machine", "Here").GetPosition().x + 1.8f, 1e-3);
    Press("belt-machine", "Next");
    Pull();
    EXPECT_EQ(OnBelt(), "banana");
    EXPECT_LT(PositionOf(Find(Made("apple"))).y, 2) << "on the quay";
    StartAnew();
    EXPECT_EQ(OnBelt(), "banana");
    Put(Made("banana"), Quay);
    EXPECT_EQ(OnBelt(), "");
    // Half a unit beside and above the origin is near enough for the belt to take the food back as
    // its own.
    Put(Made("banana"), Vector2(Part("belt-machine", "Here").GetPosition()) + Vector2{0.5f, 0.5f});
    EXPECT_EQ(OnBelt(), "banana") << "a child may put it back";
}

TEST_F(HarbourScene, AllThatTheBeltPushesOffIsSeen) {
    const float end = Part("belt-machine", "Here").GetPosition().x + 1.8f;
    Pull();
    Put(Made("apple"), {end + 1, 1});  // in front
    // Seventeen pulls make seventeen apples, for the shelf is not turned. The last one is still on
    // the belt, so sixteen lie in "Middle": the one put in front by hand and fifteen pushed off
    // after it.
    for (int time = 0; time < 16; ++time) Pull();
    // Places are told apart in eighths of a unit: x = 1.0 becomes 8 and x = 1.13 becomes 9. Apples
    // that lie nearly on top of each other share a number, and the set then has fewer than
    // sixteen.
    std::set<int> places;
    for (const Transform* child : Find("Middle").GetTransform().GetChildren())
        if (child->GetName() == Made("apple")) places.insert(std::lround(child->GetPosition().x * 8));
    EXPECT_EQ(places.size(), 16u);
}

TEST_F(HarbourScene, TheHeapOfWhatNobodyTakesStaysSmall) {
    const auto count = [] {
        return std::ranges::count(Find("Middle").GetTransform().GetChildren(), Made("apple"),
                                  &Transform::GetName);
    };
    Pull();
    Put(Made("apple"), Quay);
    // A name of its own keeps this apple out of the count and lets IsThere() ask for just this one
    // after the heap has been cleared.
    Find(Made("apple")).SetName("taken");
    // Of the 25 new apples the last stays on the belt and 24 are pushed off, so at least eight of
    // them have to go for the heap to keep within 16.
    for (int time = 0; time < 25; ++time) Pull();
    EXPECT_LE(count(), 16);
    EXPECT_TRUE(IsThere("taken"));
}

TEST_F(HarbourScene, FoodThatIsTakenFromTheRunningBeltStaysInTheHand) {
    const Vector2 lever = Part("belt-machine", "Lever").GetPosition();
    See(lever);
    // Finger 1 stays on the lever, which leaves the other finger free to take the apple. After 0.4
    // seconds the belt is still running; Pull() would have waited until it had stopped.
    Input::Down(1, OnScreen(lever));
    Play(0.4f);
    Hold(Made("apple"), Quay);
    Play(3);
    EXPECT_EQ(OnBelt(), "");
    EXPECT_NEAR(MiddleOf(Made("apple")).x, Quay.x, 0.1f);
    Input::Up(1);
    LetGo();
    // A belt whose food was taken on the way must not wait for it: the next pull brings a new
    // apple.
    Pull();
    EXPECT_EQ(OnBelt(), "apple");
}

TEST_F(HarbourScene, TheShelfGivesNothingToFingers) {
    Put("apple", Quay);
    EXPECT_EQ(HolderOf("apple"), "Food 1");
}

TEST_F(HarbourScene, ADamagedPageNumberLeavesNoShelfEmpty) {
    for (const auto& [page, food] : {std::pair{77, "lemon"}, std::pair{-5, "apple"}}) {
        // The number is set before the new start, so that the shelf has to cope with it while it
        // is set up. A page far too high ends at the lemon, one below zero at the apple, which is
        // also what an untouched belt shows.
        Part("belt-machine", "Shelf").GetComponent<Scrollable>()->current = page;
        StartAnew();
        EXPECT_EQ(Shown("belt-machine"), food);
    }
}

TEST_F(HarbourScene, MachinesHaveMoreOfWhatWasCarriedOff) {
    for (int time = 0; time < 3; ++time) {
        Pull();
        EXPECT_EQ(OnBelt(), "apple");
        Press("Machine", "Cook", 3);
        EXPECT_EQ(Cooked(), "cupcake");
        Put(Made("apple"), Quay);
        Put(Made("cupcake"), Quay);
        // Made() has to find the food of the present round. Without new names the second round
        // would have two objects called "apple(Clone)".
        Find(Made("apple")).SetName("carried off");
        Find(Made("cupcake")).SetName("carried off");
        // The new start falls between the second and the third round, so the last round shows that
        // machines also give more after it.
        if (time == 1) StartAnew();
    }
}

TEST_F(HarbourScene, AChairIsForToysAndForEverybody) {
    // A point 0.6 above the origin of the chair. The toy is held by the chair itself and a person
    // by its "Seat"; as these are two holders, the person does not push the apple away.
    const Vector2 chair = PositionOf(Find("high-chair")) + Vector2{0, 0.6f};
    Pull();
    Put(Made("apple"), chair);
    EXPECT_EQ(HolderOf(Made("apple")), "high-chair");
    Put("hairdresser", chair);
    EXPECT_EQ(HolderOf("hairdresser"), "Seat");
    EXPECT_EQ(HolderOf(Made("apple")), "high-chair");
}

TEST_F(HarbourScene, TheCookerOpensItsDoorWhenItIsReady) {
    Press("Machine", "Next");
    Press("Machine", "Cook");
    EXPECT_EQ(Cooked(), "");
    Play(3);
    EXPECT_EQ(Cooked(), "cookie");
    EXPECT_EQ(Picture(Part("Machine", "Door")), "cooker-door-2");
    StartAnew();
    EXPECT_EQ(Cooked(), "cookie");
    Press("Machine", "Here", 1);
    EXPECT_EQ(Cooked(), "cookie") << "a touch does not push it out";
    // The cookie still lies in the cooker. Cooking the next food moves it out to "Middle", so that
    // Cooked() names the cheese alone.
    Press("Machine", "Next");
    Press("Machine", "Cook", 3);
    EXPECT_EQ(Cooked(), "cheese") << "and not what lay there";
    EXPECT_EQ(HolderOf(Made("cookie")), "Middle");
    Put(Made("cheese"), Quay);
    Put(Made("cookie"), Quay);
    EXPECT_LT(PositionOf(Find(Made("cookie"))).y, 2) << "on the quay";
    EXPECT_EQ(Cooked(), "");
    Press("Machine", "Cook");
    EXPECT_EQ(Picture(Part("Machine", "Door")), "cooker-door-0");
    // The new start interrupts the cooking, and the same food is cooked once more. Had the first
    // cheese been finished as well, Cooked() would say "cheese cheese".
    StartAnew();  // while it cooks
    Press("Machine", "Cook", 3);
    EXPECT_EQ(Cooked(), "cheese");
}

TEST_F(HarbourScene, TheOpenCookerTakesWhatIsPutIn) {
    const Vector2 pane = Part("Machine", "Pane").GetPosition();
    Pull();
    Tap(pane);  // opens it
    Put(Made("apple"), pane - Vector2{0.6f, 0});
    EXPECT_EQ(HolderOf(Made("apple")), "Inside");
    Press("Machine", "Cook");
    // The apple is pulled at while the door is shut and has to stay where it is. The same movement
    // would take it out of an open cooker.
    Put(Made("apple"), Quay);
    EXPECT_EQ(HolderOf(Made("apple")), "Inside") << "nobody reaches through the door";
    Play(3);
    // Baking changes the tint of the picture, and a green part below 0.9 is the sign of it.
    // Cooked() stays empty because the cooker bakes what was put in and makes nothing new.
    EXPECT_LT(Find(Made("apple")).GetComponentInChildren<SpriteRenderer>()->color.g, 0.9f) << "it was baked";
    EXPECT_EQ(Cooked(), "") << "nothing else hides it";
    Press("Machine", "Cook", 3);
    EXPECT_NE(HolderOf(Made("apple")), "Inside") << "it makes room";
    EXPECT_EQ(Cooked(), "cupcake");
    // Moving the cupcake makes it something that was put in: its holder is now "Inside" and no
    // longer "Here". The next cooking has to clear it away all the same, or no cookie would come.
    Put(Made("cupcake"), pane - Vector2{0.6f, 0});  // moved a little
    EXPECT_EQ(HolderOf(Made("cupcake")), "Inside");
    Press("Machine", "Next");
    Press("Machine", "Cook", 3);
    EXPECT_EQ(Cooked(), "cookie");
}

TEST_F(HarbourScene, TheCookerBakesAllThatLiesInIt) {
    const Vector2 pane = Part("Machine", "Pane").GetPosition();
    Tap(pane);
    for (const float side : {-0.5f, 0.5f}) {
        GameObject& food =
            Copy(*Assets::Load<GameObject>("things/banana.json"), &Find("Middle").GetTransform());
        // Put() looks for a name, so the copy is called "mine" while it is carried and gets its
        // own name afterwards. Otherwise the second banana could be mistaken for the first.
        food.SetName("mine");
        Put("mine", pane + Vector2{side, 0});
        ASSERT_EQ(HolderOf("mine"), "Inside");
        food.SetName(side < 0 ? "left" : "right");
    }
    Press("Machine", "Cook", 1);
    // One second is too short for the baking to end. After the new start the door stands open, and
    // the second, longer try has to bake both bananas.
    StartAnew();
    EXPECT_EQ(Picture(Part("Machine", "Door")), "cooker-door-2");
    Press("Machine", "Cook", 4);
    for (const char* food : {"left", "right"})
        EXPECT_LT(Find(food).GetComponentInChildren<SpriteRenderer>()->color.g, 0.9f) << food;
}

TEST_F(HarbourScene, TheWindowShowsOnlyWhatIsThere) {
    auto& cookies = *Part("Machine", "Shelf/Dish 2").GetComponent<Socket>();
    cookies.TryToRemoveAll(true, true);  // as earlier machines did
    Play(1);
    Press("Machine", "Next");
    std::string seen;
    // Three dishes are left, so the fourth turn comes round to the first again. Without the cookie
    // the order is cheese, milk, cupcake and then cheese once more; after the last press the milk
    // is shown.
    for (int press = 0; press < 4; ++press) {
        seen += Shown("Machine") + " ";
        Press("Machine", "Next");
    }
    EXPECT_EQ(seen, "cheese milk cupcake cheese ");
    cookies.HoldMe(Find("cookie"));  // as after a meal
    Play(1);
    EXPECT_EQ(Shown("Machine"), "milk") << "what is shown stays";
    // From the milk the way back leads over the cheese to the cookie, which is in its old place
    // between cupcake and cheese.
    Press("Machine", "Previous");
    Press("Machine", "Previous");
    EXPECT_EQ(Shown("Machine"), "cookie");
}

TEST_F(HarbourScene, NothingIsCookedBehindAnOpenDoor) {
    const Vector2 handle = Part("Machine", "Handle").GetPosition(),
                  cook = Part("Machine", "Cook").GetPosition();
    // At 0 the first finger still rests on the handle when the second one comes down on "Cook". In
    // the other rounds it has been lifted, and the second comes while the door is on its way or
    // has just opened.
    for (const float later : {0.f, 0.05f, 0.15f, 0.25f}) {  // after the tap that opens it
        SCOPED_TRACE(later);
        See(cook);
        Input::Down(0, OnScreen(handle));
        Play(0.05f);
        if (later > 0) Input::Up(0);
        Play(later);
        Input::Down(1, OnScreen(cook));
        Play(0.05f);
        Input::Up(0);
        Input::Up(1);
        Play(1);
        // One second after both taps the door has to be shut, whichever of them won, and three
        // seconds later it is open with the food done.
        EXPECT_EQ(Picture(Part("Machine", "Door")), "cooker-door-0");
        Play(3);
        EXPECT_EQ(Picture(Part("Machine", "Door")), "cooker-door-2");
        Put(Made(Cooked()), Quay);
        Press("Machine", "Next");
        Press("Machine", "Cook");  // which closes it
        StartAnew();
    }
}

// Over a bald head, they would hang in the air.
TEST_F(HarbourScene, AllHairOfTheSalonCarriesAHat) {
    for (const Transform* style : Part("hair-machine", "Styles").GetChildren()) {
        // Two points of the front hair are tested, 0.6 to either side and 0.42 up, in the
        // picture's own measure. TransformPoint() takes them into the room, so the size and place
        // of a style are allowed for.
        const auto& hair = *style->Find("Hair/Front")->GetComponent<SpriteRenderer>();
        for (const float side : {-0.6f, 0.6f})
            EXPECT_TRUE(IsSeenAt(hair, hair.GetTransform().TransformPoint({side, 0.42f})))
                << style->GetName();
    }
}

TEST_F(HarbourScene, TheSalonsEmptyChairAnswersForTheButtons) {
    const Transform& chair = Part("hair-machine", "Chair");
    for (const char* button : {"Next", "Go"}) {
        Tap(Part("hair-machine", button).GetPosition(), 0.2f);
        // The remainder brings an angle to between -180 and 180, so a chair at 350 degrees counts
        // as turned by 10. The taps wait just 0.2 seconds, to catch the chair while it turns.
        EXPECT_GT(std::abs(std::remainder(chair.GetLocalAngle(), 360.f)), 5) << button;
        Play(1);
    }
    Seat("hairdresser");
    Tap(Part("hair-machine", "Next").GetPosition(), 0.2f);
    EXPECT_NEAR(std::remainder(chair.GetLocalAngle(), 360.f), 0, 0.01f);
}

TEST_F(HarbourScene, WhoeverSitsInTheSalonGetsTheHairThatIsShown) {
    const std::string own = HairOf("hairdresser");
    // Counted before anybody sits down, because the seat itself adds the guest's own hair to the
    // catalogue that suits them.
    const int styles = StylesIn("Styles"), babyStyles = StylesIn("Baby Styles");
    Seat("hairdresser");
    EXPECT_FALSE(Part("hair-machine", "Logo").GetGameObject().IsActive());
    EXPECT_EQ(StylesIn("Styles"), styles + 1);
    Press("hair-machine", "Next");
    Press("hair-machine", "Go", 1);
    EXPECT_EQ(HairOf("hairdresser"), "hair-crest");
    StartAnew();
    EXPECT_EQ(HairOf("hairdresser"), "hair-crest");
    // The first turn led from style 0 to style 1, the crest. Two steps back go over 0 to the end
    // of the list, where the hair that the salon learnt from her was added.
    Press("hair-machine", "Previous");
    Press("hair-machine", "Previous");  // behind the first one is the last
    Press("hair-machine", "Go", 1);
    EXPECT_EQ(HairOf("hairdresser"), own) << "the salon has learnt it";
    Put("hairdresser", Quay);
    EXPECT_TRUE(Part("hair-machine", "Logo").GetGameObject().IsActive());

    // A baby's hair goes into the other catalogue, so the first one keeps the single style that it
    // got from the hairdresser.
    Seat("harbour-baby");
    EXPECT_EQ(StylesIn("Styles"), styles + 1);
    EXPECT_EQ(StylesIn("Baby Styles"), babyStyles + 1);
    Press("hair-machine", "Go", 1);
    EXPECT_EQ(HairOf("harbour-baby").find("hair-baby"), 0);
}

TEST_F(HarbourScene, TheSalonLearnsAlsoANewColourOfAStyle) {
    auto& hair = *Find("hairdresser").GetComponentInChildren<CharacterHair>();
    // She gets the shape of a style that the salon has, but keeps her own colour. The machine must
    // take the two together as a new style, or her colour would be lost after the first cut.
    hair.front->sprite = Part("hair-machine", "Styles/Bun/Hair").GetComponent<CharacterHair>()->front->sprite;
    const Color own = hair.color;
    Seat("hairdresser");
    Press("hair-machine", "Go", 1);
    EXPECT_EQ(HairOf("hairdresser"), "hair-curls");
    Press("hair-machine", "Previous");
    Press("hair-machine", "Go", 1);
    EXPECT_EQ(HairOf("hairdresser"), "hair-bun");
    EXPECT_EQ(Find("hairdresser").GetComponentInChildren<CharacterHair>()->color, own);
}

TEST_F(HarbourScene, ANewHairdoLeavesTheBeard) {
    // Gives "" for no renderer, for a hidden one and for one without a picture, so "no beard" has
    // one answer however it comes about.
    const auto beardOf = [](const GameObject& head) {
        const SpriteRenderer* beard = head.GetComponentInChildren<CharacterHair>()->facialHair;
        return beard && beard->IsActiveAndEnabled() && beard->sprite ? beard->sprite->GetName() : "";
    };
    auto& moustache = *Find("hairdresser").GetComponentInChildren<CharacterHair>()->facialHair;
    moustache.sprite = Assets::Load<Sprite>("art/people/moustache.svg");
    const std::string own = HairOf("hairdresser");
    Seat("hairdresser");
    Press("hair-machine", "Go", 1);
    EXPECT_EQ(HairOf("hairdresser"), "hair-curls");
    EXPECT_EQ(beardOf(Find("hairdresser")), "moustache");
    StartAnew();
    EXPECT_EQ(beardOf(Find("hairdresser")), "moustache");
    // Her own style was learnt while she wore the moustache. It is taken off before that style is
    // put on again, to show that a style brings back the hair and no beard with it.
    Find("hairdresser").GetComponentInChildren<CharacterHair>()->facialHair->sprite = nullptr;
    Press("hair-machine", "Previous");
    Press("hair-machine", "Go", 1);
    EXPECT_EQ(HairOf("hairdresser"), own);
    EXPECT_EQ(beardOf(Find("hairdresser")), "") << "the hair she had then came with one";
}

TEST_F(HarbourScene, NobodyEndsUpBald) {
    Seat("hairdresser");
    Socket& wigs = *Find("hairdresser").GetComponent<CharacterController>()->socketData.wig;
    const auto putOnAWig = [&] {
        wigs.TryToReceive(&Copy(*Assets::Load<GameObject>("clothes/wig.json")));
        Play(0.2f);
        EXPECT_EQ(wigs.Count(), 1);
    };
    putOnAWig();
    // The wig is gone as soon as the machine starts. The second one is put on while it works and
    // has to be gone at the end too, or it would hide the new hair.
    Tap(Part("hair-machine", "Go").GetPosition());
    EXPECT_EQ(wigs.Count(), 0);
    putOnAWig();  // while the machine works
    Play(1);
    EXPECT_EQ(wigs.Count(), 0);
    EXPECT_EQ(HairOf("hairdresser"), "hair-curls");

    // With no styles left the machine has nothing to give, and the guest has to keep the hair she
    // has.
    Find("hair-machine").GetComponent<HairMachine>()->hairs.clear();
    Press("hair-machine", "Go", 1);
    EXPECT_EQ(HairOf("hairdresser"), "hair-curls");
}

TEST_F(HarbourScene, MachinesWorkAgainWheneverTheyWereLeft) {
    // Every action may begin in whatever state an interruption left, so none relies on a fresh
    // machine: they read what is shown or worn first and compare with that.
    InterruptAndRepeat({
        {"belt",
         [] {
             Press("belt-machine", "Next");
             // An empty dish may be shown after an interruption. Then the pull brings nothing and
             // what lay on the belt before stays there.
             const std::string next = Shown("belt-machine"), last = OnBelt();
             Pull();
             EXPECT_EQ(OnBelt(), next.empty() ? last : next);
         }},
        {"cooker",
         [] {
             // Food from the round before is carried away first, so that what Cooked() finds later
             // comes from this cooking.
             if (!Cooked().empty()) Put(Made(Cooked()), Quay);
             Press("Machine", "Next");
             const std::string next = Shown("Machine");
             Press("Machine", "Cook", 3);
             EXPECT_EQ(Cooked(), next);
         }},
        {"salon",
         [] {
             Seat("hairdresser");
             const std::string before = HairOf("hairdresser");
             Press("hair-machine", "Next");
             Press("hair-machine", "Go", 1);
             EXPECT_NE(HairOf("hairdresser"), before);
             Put("hairdresser", Quay);
         }},
    });
}
