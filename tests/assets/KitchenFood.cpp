/*
 * Plays the kitchen's food with simulated fingers: it is bitten, strewn, baked, fried, carried on
 * vessels and brought back once eaten. The checks read two things above all, the name and colour
 * of the sprite a thing shows and the name of what holds it, after Play has let enough time pass.
 * Many tests also restart the game or leave the room in the middle of something and expect the
 * same state afterwards. The steps of a test build on one another, so places are often read before
 * the thing that marks them is moved.
 */
#include <filesystem>

#include "engine/drawing/PictureFile.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/ContextMenu.h"
#include "framework/core/Holding.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/items/FoodItem.h"
#include "framework/items/LiquidItem.h"
#include "framework/rooms/RoomNavigator.h"
#include "tests/assets/BigRoom.h"

namespace {

// OvenDoor and InOven are the same point: a tap there opens the door, and what is let go there
// goes in. A tap on Flap, 0.8 lower, shuts the open door.
constexpr Vector2 BearsMouth{4.35f, 4.45f}, OvenDoor{-2.9f, 2.9f}, InOven{-2.9f, 2.9f}, Flap{-2.9f, 2.1f};
constexpr Vector2 Burner{13.6f, 4.9f}, OverPan{13.6f, 5.2f}, Knob{13.6f, 3.7f}, TrayRack{17.3f, 6.3f},
    OverSink{21.7f, 4.7f};

// The bear, and all that cooks.
class KitchenFood : public BigRoom {
protected:
    KitchenFood() : BigRoom("kitchen") {}

    // A part starts with its slash: "/Tomato" leads to Look/Picture/Tomato, and an empty one to
    // the picture itself. Thing and part must both exist and have a SpriteRenderer.
    static const SpriteRenderer& Picture(const std::string& thing, const std::string& part = "") {
        return *Find(thing).GetTransform().Find("Look/Picture" + part)->GetComponent<SpriteRenderer>();
    }
    // The sprite's name tells the state of the food: "apple" is whole and "apple-bitten-1" has
    // lost one bite.
    static std::string LookOf(const std::string& thing) { return Picture(thing).sprite->GetName(); }
};

}  // namespace

TEST_F(KitchenFood, TheBearEatsBiteByBite) {
    for (const std::string food : {"apple", "banana", "carrot", "cheese", "cupcake", "pizza"}) {
        SCOPED_TRACE(food);
        Hold(food, BearsMouth);
        std::vector<std::string> looks;
        // Looks every 0.1 s and notes a picture only when it differs from the last. The loop has
        // to end as soon as the food is gone, or after 4 s if it never goes.
        for (float time = 0; time < 4 && IsThere(food); time += 0.1f) {
            if (looks.empty() || looks.back() != LookOf(food)) looks.push_back(LookOf(food));
            Play(0.1f);
        }
        EXPECT_FALSE(IsThere(food));
        looks.resize(4);  // it shrinks whole, or as it was
        EXPECT_EQ(looks, (std::vector{food, food + "-bitten-1", food + "-bitten-2", food + "-bitten-3"}));
        LetGo();
        // With nothing before him, his mouth must go back to waiting for food.
        EXPECT_EQ(Find("Muzzle").GetComponent<SpriteRenderer>()->sprite->GetName(), "bear-hungry");
    }
    // One wait serves all six, which must be back and whole, without a trace of the bites.
    Play(32);
    for (const std::string food : {"apple", "banana", "carrot", "cheese", "cupcake", "pizza"}) {
        EXPECT_TRUE(IsThere(food)) << food;
        EXPECT_EQ(LookOf(food), food);
    }
}

TEST_F(KitchenFood, WhatIsLaidOnThePlateBeforeTheBearIsServed) {
    // Clears the plate, so that it comes to the bear empty and the cheese is the only food on it.
    Hold("cupcake", {0, 1});
    LetGo();
    Hold("plate", BearsMouth - Vector2{0.2f, 0.8f});
    LetGo();
    // The cheese is held over the plate for half a second, close to the bear, and must still reach
    // the plate without a bite.
    Hold("cheese", MiddleOf("plate"));
    Play(0.5f);
    LetGo();
    Play(1);
    EXPECT_EQ(LookOf("cheese"), "cheese");
    EXPECT_EQ(HolderOf("cheese"), "Top");
}

TEST_F(KitchenFood, TheBearEatsOnThoughABiteIsLeftBeforeHim) {
    Hold("carrot", BearsMouth);
    // The bitten carrot is let go at his mouth and stays near him. It must not keep him from the
    // banana.
    LetGo();
    Play(1);
    Hold("banana", BearsMouth);
    Play(1);
    EXPECT_NE(LookOf("banana"), "banana");
    LetGo();
}

TEST_F(KitchenFood, WhatIsLeftOfItStandsAboveItsShadow) {
    for (const auto& file : std::filesystem::directory_iterator("assets/art/toys")) {
        if (file.path().filename().string().find("-bitten") == std::string::npos) continue;
        const auto picture = PictureFile::Read(file.path());
        // Starts inside out, so that the first solid texel sets both corners. A picture without
        // any would keep its full height in from.y and fail the last check.
        Vector2Int from = picture.size, to{0, 0};
        for (int y = 0; y < picture.size.y; ++y)
            for (int x = 0; x < picture.size.x; ++x)
                if (picture.texels[y * picture.size.x + x].a > 128) {
                    // Together the two corners span all texels that are more than half opaque;
                    // soft edges do not count.
                    from = {std::min(from.x, x), std::min(from.y, y)};
                    to = {std::max(to.x, x), std::max(to.y, y)};
                }
        // The sum is twice the middle. In a picture 200 wide, solid from 60 to 160, it is 220: 20
        // too much, so the middle is 10 texels off. Up to 12 are allowed.
        EXPECT_NEAR(from.x + to.x, picture.size.x, 24) << file.path();  // texels, 200 to a unit
        EXPECT_LT(from.y, 12) << file.path();
    }
}

TEST_F(KitchenFood, WhatWasBittenStaysBitten) {
    Hold("cupcake", BearsMouth);
    // Long enough for a bite and too short for the whole cupcake. The other tests that need a
    // leftover wait as long.
    Play(0.8f);
    const std::string look = LookOf("cupcake");
    EXPECT_NE(look, "cupcake");
    StartAnew();  // with its mouth full
    EXPECT_EQ(LookOf("cupcake"), look);
    EXPECT_EQ(Find("Muzzle").GetComponent<SpriteRenderer>()->sprite->GetName(), "bear-hungry");
    Hold("cupcake", BearsMouth);
    Play(3);
    EXPECT_FALSE(IsThere("cupcake"));
}

TEST_F(KitchenFood, LeftoversThatLieAboutGoHomeBehindTheChildsBack) {
    const Vector2 floor{11, 1}, elsewhere{30, 1};
    Hold("carrot", BearsMouth);
    Play(0.8f);
    // Pulls the carrot away from the bear before it is let go, so that he does not eat on.
    Input::Move(0, OnScreen({6, 1}));
    LetGo();
    Put("carrot", floor);
    const std::string bitten = LookOf("carrot");
    ASSERT_NE(bitten, "carrot");
    See(elsewhere);
    // 200 s out of sight are not enough, and 110 more in view change nothing. Only 32 s after the
    // view has moved away again does a whole one lie on the table.
    Play(200);
    EXPECT_EQ(LookOf("carrot"), bitten) << "somebody may want the rest";
    See(floor);
    Play(110);
    EXPECT_EQ(LookOf("carrot"), bitten) << "as long as somebody looks";
    See(elsewhere);
    Play(32);
    EXPECT_TRUE(IsThere("carrot"));
    EXPECT_EQ(LookOf("carrot"), "carrot");
    EXPECT_EQ(HolderOf("carrot"), "table");

    Hold("cupcake", BearsMouth);
    Play(0.8f);
    LetGo();
    // The same long wait, but now the leftover lies on its plate and later on the table. What
    // somebody put in such a place must stay as it is.
    Put("cupcake", PositionOf(Find("plate")) + Vector2{0, 0.6f});
    ASSERT_EQ(HolderOf("cupcake"), "Top");
    See(elsewhere);
    Play(340);
    EXPECT_NE(LookOf("cupcake"), "cupcake") << "somebody put it on its plate";
    Put("cupcake", PositionOf(Find("table")) + Vector2{0, 1.2f});
    ASSERT_EQ(HolderOf("cupcake"), "table");
    See(elsewhere);
    Play(340);
    EXPECT_NE(LookOf("cupcake"), "cupcake") << "or on the table";
}

TEST_F(KitchenFood, WhatPeopleWereFedIsBackByTheNextMeal) {
    const auto bite = [](const char* food) {
        Hold(food, BearsMouth);
        Play(0.8f);
        LetGo();
    };
    // Read while the banana is still in the fridge, to put the rest back in the same spot.
    const Vector2 inFridge = MiddleOf("banana");
    for (const char* food : {"cheese", "pizza", "cupcake", "banana"}) bite(food);
    Put("cupcake", PositionOf(Find("plate")) + Vector2{0, 0.6f});
    Put("banana", inFridge);
    const auto& hands = Find("dad").GetComponent<CharacterController>()->socketData;
    Put("cheese", hands.handRight->GetTransform().GetPosition());
    Put("pizza", hands.handLeft->GetTransform().GetPosition());
    EXPECT_EQ(HolderOf("cheese"), "Hand Right Socket");
    EXPECT_EQ(HolderOf("pizza"), "Hand Left Socket");
    auto* door = FindComponent<RoomNavigator>(Scene::GetOpen());
    // Dad has to be on the list before the room is loaded, so that he comes along with what his
    // hands hold.
    door->AddToTransferList(Find("dad").GetComponent<Draggable>());
    door->LoadRoom(0);
    Play(3);
    ASSERT_NE(WhereAmI(), "kitchen");
    EXPECT_NE(LookOf("cheese"), "cheese") << "he is still eating";
    const std::string there = WhereAmI(), bitten = LookOf("cheese");
    GoTo("kitchen");
    // The kitchen has its own whole ones again, although dad still has the bitten ones elsewhere.
    for (const char* food : {"cheese", "pizza"}) EXPECT_EQ(LookOf(food), food);
    GoTo(there);
    ComeBack();
    // After another visit, what was carried into this room goes by its name with "(Clone)" added,
    // so it has to be looked up by that.
    EXPECT_EQ(LookOf("cheese(Clone)"), bitten) << "he holds the rest whenever somebody looks";
    EXPECT_EQ(HolderOf("cheese(Clone)"), "Hand Right Socket");
    GoTo("kitchen");
    EXPECT_NE(LookOf("cupcake"), "cupcake") << "somebody put it on its plate";
    EXPECT_NE(LookOf("banana"), "banana") << "or into the fridge";
}

TEST_F(KitchenFood, WhatWasCarriedPastAMouthOnATrayIsWhole) {
    Put("tray", {11, 1});
    Put("pizza", MiddleOf("tray") + Vector2{0, 0.4f});
    ASSERT_EQ(HolderOf("pizza"), "Load");
    Press(MiddleOf("tray"));
    const Rect view = Camera::GetMain()->GetView();
    // Just inside the left edge of the view and at the height of the bear's mouth: there the room
    // slides, and the pizza passes right by him.
    Drag(MiddleOf("tray"), {view.x + 0.2f, BearsMouth.y - 0.2f});
    Play(5);  // the room slides on, and the bear past the tray
    // The bear must really have come past, or the pizza would be whole for no reason worth
    // testing.
    ASSERT_LT(Camera::GetMain()->GetView().x, BearsMouth.x);
    Release();
    Play(1);
    Put("pizza", {PositionOf(Find("pizza")).x + 2, 1});
    EXPECT_EQ(LookOf("pizza"), "pizza");
}

TEST_F(KitchenFood, TheRestStillLiesThereAfterALookElsewhere) {
    Hold("cheese", BearsMouth);
    Play(0.8f);
    LetGo();
    Put("cheese", {11, 1});
    const std::string bitten = LookOf("cheese");
    ASSERT_NE(bitten, "cheese");
    // Leaving and coming back within the kitchen's own things keeps the rest where it lies, under
    // its own name.
    ComeBack();
    EXPECT_EQ(LookOf("cheese"), bitten);

    auto* door = FindComponent<RoomNavigator>(Scene::GetOpen());
    door->AddToTransferList(Find("cheese").GetComponent<Draggable>());
    door->LoadRoom(0);
    Play(3);
    const std::string elsewhere = WhereAmI();
    ASSERT_NE(elsewhere, "kitchen");
    // Noted on the first visit, because after the next one it must lie at this very spot.
    const Vector2 place = PositionOf(Find("cheese"));
    GoTo("kitchen");
    EXPECT_EQ(LookOf("cheese"), "cheese") << "there is a whole one where it belongs";
    GoTo(elsewhere);
    EXPECT_EQ(LookOf("cheese(Clone)"), bitten);
    EXPECT_NEAR(PositionOf(Find("cheese(Clone)")).x, place.x, 0.01f);
    EXPECT_NEAR(PositionOf(Find("cheese(Clone)")).y, place.y, 0.01f);
}

TEST_F(KitchenFood, TheRestOfAMealLiesBesideTheEaterForAWhile) {
    GoTo("W2_Bedroom");
    const Vector2 squirrel = PositionOf(Find("squirrel"));
    Put("acorn", squirrel + Vector2{0, 0.6f});
    ASSERT_EQ(HolderOf("acorn"), "Upper Left");
    // The squirrel bites at once, so no time has to pass here.
    ASSERT_EQ(LookOf("acorn"), "acorn-bitten");
    ComeBack();
    EXPECT_EQ(HolderOf("acorn(Clone)"), "Upper Left");
    EXPECT_EQ(LookOf("acorn(Clone)"), "acorn-bitten");
    // Once more, so that the leftover is also saved and loaded when it is already a clone.
    ComeBack();
    // 14 units to the side, which takes the squirrel out of view, as a leftover stays while
    // somebody looks.
    See(squirrel - Vector2{14, 0});
    Play(340);
    // Find throws when there is no such object. The clone is gone for good, not merely hidden.
    EXPECT_THROW(Find("acorn(Clone)"), std::invalid_argument);
}

TEST_F(KitchenFood, TheRestStaysInABagBesideWhoBitIt) {
    const Vector2 floor{11, 1};
    Bring("things/bag.json", floor);
    Bring("things/monster-bat.json", floor + Vector2{2, 0});
    Play(1);
    Hold("apple", BearsMouth);
    Play(0.8f);
    LetGo();
    // The bat goes in first, so the apple has to share the bag when the room is loaded again.
    for (const char* packed : {"monster-bat", "apple"}) Put(packed, MiddleOf("bag"));
    const std::string bitten = LookOf("apple");
    ASSERT_NE(bitten, "apple");
    ASSERT_EQ(HolderOf("apple"), "Inside");
    ComeBack();
    EXPECT_EQ(HolderOf("apple"), "Inside");
    EXPECT_EQ(LookOf("apple"), bitten);
}

TEST_F(KitchenFood, ANewCupcakeLiesOnTheNewPlate) {
    const Vector2 place = PositionOf(Find("cupcake"));
    Hold("cupcake", BearsMouth);
    Play(4);
    LetGo();
    // Eaten food stays in the room as an inactive object until it comes back.
    EXPECT_FALSE(Find("cupcake").IsActive());
    // Let go from high up, at 7, the plate breaks and is inactive after 6 s as well.
    Put("plate", {9.8f, 7});
    Play(6);
    EXPECT_FALSE(Find("plate").IsActive());
    ComeBack();
    // Both are new now, and the cupcake must find the new plate and lie as high on it as the old
    // one did.
    EXPECT_EQ(HolderOf("cupcake"), "Top");
    EXPECT_NEAR(PositionOf(Find("cupcake")).y, place.y, 0.01f);
}

TEST_F(KitchenFood, ANewCupcakeWaitsOnTheTableWhileItsPlateIsWashedUp) {
    const float place = PositionOf(Find("cupcake")).x;
    Hold("cupcake", BearsMouth);
    Play(4);
    LetGo();
    Put("plate", OverSink);
    // The plate is still there but in the sink, so the cupcake must not follow it. It waits on the
    // table, at most 0.1 from its old x.
    ASSERT_EQ(HolderOf("plate"), "Bottom");
    ComeBack();
    EXPECT_EQ(HolderOf("cupcake"), "table");
    EXPECT_NEAR(PositionOf(Find("cupcake")).x, place, 0.1f);
}

TEST_F(KitchenFood, WhoeverHoldsTheRestInTheKitchenStillHasItAfterALookElsewhere) {
    Hold("carrot", BearsMouth);
    Play(0.8f);
    LetGo();
    const std::string bitten = LookOf("carrot");
    ASSERT_NE(bitten, "carrot");
    Put("carrot",
        Find("dad").GetComponent<CharacterController>()->socketData.handLeft->GetTransform().GetPosition());
    ComeBack();
    // The carrot never left the kitchen, so unlike what dad carried elsewhere it keeps its plain
    // name.
    EXPECT_EQ(HolderOf("carrot"), "Hand Left Socket");
    EXPECT_EQ(LookOf("carrot"), bitten);
}

TEST_F(KitchenFood, AJarStrewsOnAPizzaThatAnotherFingerHolds) {
    const Vector2 place = MiddleOf("pizza"), held = place + Vector2{-1.5f, 1};
    See(place);
    Press(place, 1);
    Drag(place, held, 1);
    // Finger 1 keeps the pizza in the air while another holds the jar 0.6 above it, so the pizza
    // has no place of its own.
    Hand::Hold(MiddleOf("jar-tomato"), held + Vector2{0, 0.6f});
    Play(1);
    EXPECT_TRUE(Picture("pizza", "/Tomato").IsEnabled());
    LetGo();
    Release(1);
}

TEST_F(KitchenFood, APizzaKeepsWhatTheJarsStrewOnIt) {
    // Names the visible toppings in a fixed order, whatever the order they were strewn in, so the
    // result can be compared as one text.
    const auto toppings = [] {
        std::string shown;
        for (const std::string part : {"Tomato", "Cheese", "Mushrooms"})
            if (Picture("pizza", "/" + part).IsEnabled()) shown += part;
        return shown;
    };
    EXPECT_EQ(toppings(), "");
    const Vector2 above = MiddleOf("pizza") + Vector2{0, 0.6f};
    Hold("jar-tomato", above);
    Play(1);
    EXPECT_EQ(toppings(), "Tomato");
    StartAnew();  // in the middle of it
    EXPECT_EQ(toppings(), "Tomato");
    Put("jar-tomato", above - Vector2{3, 0});
    Hold("jar-mushrooms", above);
    Play(1);
    // Carries the jar 2.4 to the side before it is let go, so that it does not come down on the
    // pizza.
    Input::Move(0, OnScreen(above - Vector2{2.4f, 0}));
    Play(0.1f);
    LetGo();
    EXPECT_EQ(toppings(), "TomatoMushrooms");

    const float whole = Picture("pizza", "/Tomato").GetBounds().width;
    Hold("pizza", BearsMouth);
    Play(0.9f);
    // The topping has to shrink along with the dough, or it would hang over the bitten edge.
    EXPECT_LT(Picture("pizza", "/Tomato").GetBounds().width, whole);
    Play(4);
    EXPECT_FALSE(IsThere("pizza"));
    LetGo();
    Play(32);
    EXPECT_EQ(toppings(), "");
}

TEST_F(KitchenFood, WhatIsLeftOfAPizzaHasItsMushroomsAsLargeAsBefore) {
    auto& pizza = *Find("pizza").GetComponent<FoodItem>();
    pizza.EnableAllCondiments();
    // Looks at the whole pizza and then at it after one, two and three bites. In each state
    // exactly one of the three mushroom pictures must have its full scale of 1.
    for (int bite = 0; bite < 4; ++bite) {
        int seen = 0;
        for (const char* part : {"/Mushrooms", "/Three Mushrooms", "/Last Mushroom"})
            seen += Picture("pizza", part).GetTransform().GetLocalScale().x == 1;
        EXPECT_EQ(seen, 1) << bite;
        pizza.Consume();
    }
}

TEST_F(KitchenFood, FlourIsStrewnIntoTheBowlAndLiesThere) {
    Hold("flour", MiddleOf("bowl") + Vector2{0, 1});
    Play(2);
    EXPECT_TRUE(
        Find("flour").GetTransform().Find("Look/Crumbs")->GetComponent<ParticleSystemEntity>()->IsPlaying());
    StartAnew();  // in the middle of it
    const auto& bowl = *Find("bowl").GetComponent<LiquidItem>();
    // The amount is read just after the restart, when nobody holds the flour any more, so it must
    // be exactly the same 2 s later.
    const float amount = bowl.GetPercent();
    EXPECT_GT(amount, 0.2f);
    Play(2);
    EXPECT_EQ(bowl.GetPercent(), amount);

    constexpr Color Water{0.3f, 0.7f, 1, 1};
    // Replaces the flour by water with little red and full blue, so that any change of colour
    // shows in these channels.
    Find("bowl").Need<LiquidItem>().Fill(Water);
    // A copy, since bowl.color changes while the flour falls.
    const Color before = bowl.color;
    Hold("flour", MiddleOf("bowl") + Vector2{0, 1});
    Play(1);
    LetGo();
    // Red starts at 0.3, so it has to pass 0.4.
    EXPECT_GT(bowl.color.r, before.r + 0.1f) << "it whitens water";
    Hold("jar-tomato", MiddleOf("bowl") + Vector2{0, 1});
    Play(1);
    LetGo();
    // Water has 0.7 more blue than red. The tomatoes must turn that round.
    EXPECT_GT(bowl.color.r, bowl.color.b + 0.1f) << "and tomatoes make soup of it";
    for (const float share : {0.3f, 0.9f}) {
        Find("bowl").Need<LiquidItem>().SetAmount(share * bowl.volume);
        // Back to plain water for each share, so that the red of the round before does not count.
        Find("bowl").Need<LiquidItem>().color = Water;
        Hold("jar-tomato", MiddleOf("bowl") + Vector2{0, 1});
        Play(1);
        LetGo();
        EXPECT_GT(bowl.color.r, 0.75f) << "red also where it is not full: " << share;
    }
    Hold("flour", MiddleOf("pizza") + Vector2{0, 1});
    Play(1);
    LetGo();
}

TEST_F(KitchenFood, WhatGrowsBackOnTheTableStandsBesideWhatWasPutThere) {
    const float home = MiddleOf("carrot").x;
    Hold("carrot", BearsMouth);
    Play(6);
    ASSERT_FALSE(IsThere("carrot"));
    LetGo(0);
    // Laid where the carrot used to be while it is away, and renamed so that it can be found
    // without doubt.
    Bring("things/cut-flower.json", {home, 4}).SetName("gift");
    Play(60);
    ASSERT_TRUE(IsThere("carrot"));
    EXPECT_EQ(HolderOf("gift"), HolderOf("carrot"));
    // They share the holder, but neither may stand in front of the other: their middles are more
    // than half a unit apart.
    EXPECT_GT(std::abs(MiddleOf("gift").x - MiddleOf("carrot").x), 0.5f);
}

TEST_F(KitchenFood, NewPlatesComeOntoThePileWhichStaysThere) {
    const Vector2 pile = PositionOf(Find("dish-1"));
    // From dish-4 down to dish-2, so that dish-1 is the only one left of the pile.
    for (const char* plate : {"dish-4", "dish-3", "dish-2"})
        Find(plate).GetComponent<Draggable>()->DestroyMe(false, true, true);  // as after a fall
    Play(40);
    EXPECT_EQ(HolderOf("dish-2"), "Stack");
    // Compared exactly: the plates that come back must take their places on dish-1 without pushing
    // it.
    EXPECT_EQ(PositionOf(Find("dish-1")), pile);
}

TEST_F(KitchenFood, WhatComesBackIntoTheFullFridgeStandsBetweenItsWalls) {
    const Vector2 board = PositionOf(Find("cheese"));
    Put("cheese", {0.5f, 1});
    Bring("things/egg.json", {1.5f, 1});
    Play(1);
    // The egg takes the cheese's place on the board, so that the cheese has to stand beside it
    // when it returns.
    Put("egg", board + Vector2{0, 0.3f});
    ASSERT_EQ(HolderOf("egg"), "Middle");
    // Hands the cheese straight to the shelf, without a finger, so that only the shelf chooses
    // where it stands.
    ASSERT_TRUE(GetSocketOf(*Find("egg").GetComponent<Draggable>())->TryToReceive(&Find("cheese")));
    Play(1);
    const Rect fridge = Find("fridge").GetComponent<SpriteRenderer>()->GetBounds(),
               cheese = Picture("cheese").GetBounds();
    EXPECT_GT(cheese.x, fridge.x);
    EXPECT_LT(cheese.Max().x, fridge.Max().x);
}

TEST_F(KitchenFood, ThereIsDoughForASecondPizza) {
    Put("pizza", {13, 1});
    // Clear of the first pizza, which was moved away so that the tomatoes can fall on this one
    // alone.
    Put("second-pizza", {18.6f, 4.2f});
    Hold("jar-tomato", MiddleOf("second-pizza") + Vector2{0, 0.6f});
    Play(1);
    EXPECT_TRUE(Picture("second-pizza", "/Tomato").IsEnabled());
    LetGo();
}

TEST_F(KitchenFood, TheOvenBakesBehindItsDoor) {
    Put("pizza", InOven);
    EXPECT_EQ(HolderOf("pizza"), "Inside");
    EXPECT_FALSE(Find("Glow").IsActive()) << "it opened for it";
    Tap(Flap);
    EXPECT_TRUE(Find("Glow").IsActive());
    Play(1);
    StartAnew();
    // The oven does not bake on after a restart. It has to be opened and shut again.
    EXPECT_FALSE(Find("Glow").IsActive());
    Tap(MiddleOf("pizza"));  // opens the door
    // The tap on the pizza only opens the door and must not take the pizza out.
    EXPECT_EQ(HolderOf("pizza"), "Inside");
    Tap(Flap);
    Play(3.2f);
    const Color baked = Picture("pizza").color;
    // Baking starts from white and lowers blue first: blue below 0.6 is brown. Red follows much
    // later, and below 0.5 the food is black.
    EXPECT_LT(baked.b, 0.6f);
    Tap(OvenDoor);
    Put("pizza", MiddleOf("apple") + Vector2{-1.5f, 0.3f});
    // Out of the oven the pizza must not go on baking, so 5 s later its red is still the same
    // within 0.1.
    Play(5);
    EXPECT_NEAR(Picture("pizza").color.r, baked.r, 0.1f);

    Put("pizza", InOven);
    Tap(Flap);
    Play(20);
    EXPECT_LT(Picture("pizza").color.r, 0.5f);  // black
    Tap(OvenDoor);
    Hold("pizza", BearsMouth);
    Play(5);
    LetGo();
    Play(32);
    EXPECT_EQ(Picture("pizza").color, Color::White());  // new dough
}

TEST_F(KitchenFood, AllThatLiesOnTheTrayIsBaked) {
    Put("apple", MiddleOf("tray") + Vector2{-0.6f, 0.5f});
    Put("cheese", MiddleOf("tray") + Vector2{0.6f, 0.5f});
    Tap(OvenDoor);
    Put("tray", InOven);
    ASSERT_EQ(HolderOf("tray"), "Inside");
    Tap(Flap);
    Play(4);
    // The apple lies to the left and the cheese to the right on the tray, so the heat has to reach
    // every place on it.
    for (const char* food : {"apple", "cheese"}) EXPECT_LT(Picture(food).color.b, 0.8f) << food;
}

TEST_F(KitchenFood, WhatLiesInABowlPanOrPlateIsBakedInIt) {
    const std::pair<const char*, Vector2> vessels[] = {
        {"bowl", {0, -0.4f}}, {"pan", {1, 0}}, {"dish-1", {0.6f, 0}}};
    for (const auto& [vessel, grip] : vessels) {
        SCOPED_TRACE(vessel);
        Put(vessel, {14, 1});
        Put("cheese", MiddleOf(vessel) + Vector2{0, 0.4f});
        // The grip is added to the target as well, so that the middle comes to InOven: the pan's
        // handle is let go 1 unit to the right of it.
        Put(vessel, InOven + grip, grip);
        ASSERT_EQ(HolderOf(vessel), "Inside");
        EXPECT_TRUE(Find("cheese").GetTransform().IsChildOf(Find(vessel).GetTransform()));
        Tap(Flap);
        Play(4);
        EXPECT_LT(Picture("cheese").color.b, 0.8f);
        Tap(OvenDoor);
        Put(vessel, {1, 1}, grip * 0.6f);  // it is smaller in there
        // Things shrink inside the oven. Once the vessel is out, what lies in it must have its
        // full size again and not keep the smaller one.
        EXPECT_NEAR(Find("cheese").GetTransform().GetLossyScale().x, 1, 0.01f);
        Put("cheese", {3, 1});
        Play(10);
    }
}

TEST_F(KitchenFood, TheOvenAlsoOpensForWhatIsLaidOnTheTrayInIt) {
    Put("tray", InOven);
    for (const char* food : {"cheese", "pizza"}) {
        Tap(Flap);
        // Let go above the tray while the door is shut. The door must open by itself, which the
        // missing glow shows, and the food must land on the tray.
        Put(food, InOven + Vector2{0, 0.4f});
        EXPECT_EQ(HolderOf(food), "Load");
        EXPECT_FALSE(Find("Glow").IsActive());
        ComeBack();
    }
    Tap(Flap);
    Play(4);
    for (const char* food : {"cheese", "pizza"}) EXPECT_LT(Picture(food).color.b, 0.8f) << food;
}

TEST_F(KitchenFood, LongFoodIsOutOfReachBehindTheOvensFront) {
    Tap(OvenDoor);
    Put("carrot", InOven);
    ASSERT_EQ(HolderOf("carrot"), "Inside");
    // A point on the oven's front, above which the carrot's picture must not reach.
    const Vector2 front = PositionOf(Find("oven")) + Vector2{0, 0.64f};
    const Collider2D& look = *Find("carrot").GetComponent<Draggable>()->draggableCollider;
    EXPECT_LT(look.GetBounds().Max().y, front.y - 0.2f) << "and its leaves are seen";
    Find("carrot").GetTransform().SetLocalScale({1, 1, 1});  // as it lies there since an earlier version
    Tap(Flap);
    // Makes sure that the enlarged carrot really lies behind the front at this point; otherwise
    // the drag below would prove nothing.
    ASSERT_TRUE(look.OverlapPoint(front));
    // A drag that starts on the shut front must not pull out the carrot behind it.
    Carry(front, {1, 1});
    EXPECT_EQ(HolderOf("carrot"), "Inside");
}

TEST_F(KitchenFood, WhatIsLaidOnTheTrayInTheOvenIsAsLargeAsBeforeWhenItIsOut) {
    Tap(OvenDoor);
    Put("tray", InOven);
    // Laid on the tray when the tray is already small, unlike food that went in with it. Both must
    // come out at scale 1.
    Put("cheese", InOven + Vector2{0, 0.4f});
    ASSERT_EQ(HolderOf("cheese"), "Load");
    Put("tray", {1, 1});
    EXPECT_NEAR(Find("cheese").GetTransform().GetLossyScale().x, 1, 0.01f);
}

TEST_F(KitchenFood, TheRoomStandsStillWhileSomebodyEatsOrDrinksAtItsEdge) {
    const Vector2 mouth =
        PositionOf(Find("dad").GetComponent<CharacterController>()->socketData.mouth->GetGameObject());
    const Camera& camera = *Camera::GetMain();
    // Puts the mouth 0.4 inside the left edge of the view: with a view 16 wide its middle is 7.6
    // to the right of the mouth. So near the edge the room would otherwise slide.
    See(mouth + Vector2{camera.GetView().width / 2 - 0.4f, 0});
    const float view = camera.GetView().x;
    for (const char* meal : {"milk", "carrot"}) {
        Press(MiddleOf(meal));
        Drag(MiddleOf(meal), mouth);
        Play(1.5f);
        EXPECT_EQ(camera.GetView().x, view) << meal;
        // Takes the meal away from the mouth before it is let go, so that it does not stay in his
        // way for the next one.
        Drag(mouth, mouth + Vector2{2, 0});
        Release();
    }
}

TEST_F(KitchenFood, TheRoomSlidesOnWithWhatIsCarriedPastTheBearAtItsEdge) {
    const Camera& camera = *Camera::GetMain();
    // How far the bear's mouth is inside the right edge of the view: first 0.7 beyond it, then 0.8
    // within.
    for (const float inView : {-0.7f, 0.8f}) {
        See(BearsMouth + Vector2{inView - camera.GetView().width / 2, 0});
        const float view = camera.GetView().x;
        Press(MiddleOf("cheese"));
        // Only 0.3 from the edge and at the height of his mouth. Here sliding on comes before
        // eating, so the cheese must stay whole.
        Drag(MiddleOf("cheese"), {camera.GetView().Max().x - 0.3f, BearsMouth.y});
        Play(1);
        EXPECT_GT(camera.GetView().x, view + 1) << inView;
        EXPECT_EQ(LookOf("cheese"), "cheese") << inView;
        Release();
        ComeBack();
    }
}

TEST_F(KitchenFood, WhatTheBearLeavesIsNotForWhoSitsBesideIt) {
    Put("cheese", {-3.6f, 4.6f});  // where her hair isn't before it
    GameObject& girl = Bring("people/girl.json", {3.35f, 2.6f});
    // Seats her directly, so that the test does not depend on where a finger would have to let her
    // go.
    Find("high-chair").GetTransform().Find("Seat")->GetComponent<Socket>()->TryToReceive(&girl);
    Play(1);
    // With the grip 0.4 to the right, the middle of the cheese is 0.4 to the left of the finger.
    Hold("cheese", BearsMouth + Vector2{0, -0.1f}, {0.4f, 0});
    Play(1);
    LetGo();
    // The bear must have bitten it, and when it is let go, the girl beside him must not catch it
    // with a hand.
    EXPECT_FALSE(Find("cheese").GetComponent<FoodItem>()->IsFull());
    EXPECT_FALSE(HolderOf("cheese").starts_with("Hand"));
}

TEST_F(KitchenFood, TheRoomSlidesOnWithAnEmptyGlassAboveAnotherAtItsEdge) {
    const Camera& camera = *Camera::GetMain();
    const Vector2 edge{20, 1};
    Bring("things/glass.json", edge);
    Bring("things/glass.json", edge - Vector2{4, 0}).SetName("empty");
    // The standing glass comes to 0.3 inside the right edge of the view.
    See(edge + Vector2{0.3f - camera.GetView().width / 2, 0});
    Play(1);
    const float view = camera.GetView().x;
    Press(MiddleOf("empty"));
    // From this height a glass pours into the one beneath. An empty one has nothing to pour, so it
    // must not hold the room still.
    Drag(MiddleOf("empty"), edge + Vector2{0, 1.6f});
    Play(2);
    EXPECT_GT(camera.GetView().x, view + 1);
    Release();
}

TEST_F(KitchenFood, TwoChildrenTakeAnEggEach) {
    const Vector2 carton = PositionOf(Find("egg-carton"));
    See(carton);
    for (const int child : {0, 1}) {
        Press(carton, child);
        // Child 0 pulls its egg half a unit to the left, child 1 to the right, both while the
        // other finger stays down.
        Drag(carton, carton + Vector2{child - 0.5f, 1}, child);
        Play(0.5f);
    }
    const auto things = FindComponents<Draggable>(Scene::GetOpen());
    EXPECT_EQ(std::ranges::count_if(things, &Draggable::IsInHand), 2);
    for (const int child : {0, 1}) Release(child);
}

TEST_F(KitchenFood, ARawEggIsPutBackIntoTheCarton) {
    const std::string egg = "egg(Clone)";
    const Vector2 carton = PositionOf(Find("egg-carton"));
    Tap(carton + Vector2{0.3f, 0});
    ASSERT_TRUE(IsThere(egg)) << "a tap lets one out";
    Put(egg, carton + Vector2{0.3f, 0.4f});
    // The carton takes a raw egg back by removing it: there is no such object any more.
    EXPECT_THROW(Find(egg), std::invalid_argument);
    Put("bowl", {34, 1});
    Hold(carton, MiddleOf("bowl") + Vector2{0, 0.6f});
    LetGo();
    // In the bowl it breaks, and from then on it looks fried, even without a fire.
    ASSERT_EQ(LookOf(egg), "egg-fried");
    // Twice, since the first try must not change the egg so that the second one is accepted.
    for (int time = 0; time < 2; ++time) {
        Put(egg, carton + Vector2{0.3f, 0.4f});
        EXPECT_TRUE(IsThere(egg)) << "but no broken one";
    }
}

TEST_F(KitchenFood, APlateIsPutIntoTheCupboardAlsoBetweenTwoPages) {
    Put("dish-4", PositionOf(Find("wall-cupboard")) - Vector2{0, 0.3f});
    // Any page will do: the point lies between two, and the plate must go to one of them instead
    // of falling.
    EXPECT_EQ(HolderOf("dish-4").substr(0, 4), "Page");
}

TEST_F(KitchenFood, APlateCarriesSeveralCookies) {
    Put("dish-4", {34, 0.6f});
    const Vector2 jar = PositionOf(Find("cookie-jar"));
    // The last two are let go at the same point, so the plate itself has to spread them.
    for (const float x : {-0.3f, 0.3f, 0.3f}) {
        Hold(jar, PositionOf(Find("dish-4")) + Vector2{x, 0.6f});
        LetGo();
    }
    EXPECT_GT(std::abs(PositionOf(Find("cookie-2")).x - PositionOf(Find("cookie-3")).x), 0.2f)
        << "none is hidden";
    // The plate is moved with its load, and all three cookies must still be on it.
    Put("dish-4", {31, 0.6f});
    for (const char* cookie : {"cookie-2", "cookie-3", "cookie-4"})
        EXPECT_EQ(HolderOf(cookie), "Top") << cookie;
    Put("jug", PositionOf(Find("dish-4")) + Vector2{0, 0.6f});
    EXPECT_NE(HolderOf("jug"), "Top") << "and hides them all";
}

TEST_F(KitchenFood, WhatIsLetGoALittleAboveItsPlaceLandsInIt) {
    for (const Vector2 table : {PositionOf(Find("dish-4")), Vector2{34, 0.5f}}) {  // or the floor
        // Put aims with the middle of the plate, so the way from its origin to its middle is
        // added. That brings the origin to the wanted point.
        Put("dish-4", table + MiddleOf("dish-4") - PositionOf(Find("dish-4")));
        for (const float height : {1.1f, 0.9f}) {
            Put("apple", PositionOf(Find("dish-4")) + Vector2{0.1f, height});
            EXPECT_EQ(HolderOf("apple"), "Top") << height << " above " << table.x;
            // Takes the apple off again, so that the next height starts with an empty plate.
            Put("apple", PositionOf(Find("dish-4")) + Vector2{1.5f, 1});
        }
    }
    Put("apple", PositionOf(Find("dish-4")) + Vector2{0.1f, 1.1f});
    Hold(PositionOf(Find("egg-carton")), PositionOf(Find("egg-cup")) + Vector2{0, 1.6f});
    LetGo();
    Play(1);
    EXPECT_EQ(HolderOf("egg(Clone)"), "Inside");
    Put("pan", Vector2(PositionOf(Find("counter"))) + Vector2{-1.2f, 1.8f});
    Put("egg(Clone)", MiddleOf("pan") + Vector2{-0.4f, 1.4f});
    // The broken look shows that it fell into the pan, from 1.4 above its middle.
    EXPECT_EQ(LookOf("egg(Clone)"), "egg-fried");
}

TEST_F(KitchenFood, AnEggIsEatenOutOfItsCupOrOnceItWasInOne) {
    const std::string egg = "egg(Clone)";
    // First the bear gets the cup with the egg in it, then the egg alone, taken out of the cup
    // again.
    for (const std::string& served : {std::string("egg-cup"), egg}) {
        Hold(PositionOf(Find("egg-carton")), BearsMouth);
        Play(2);
        // He leaves a raw egg alone for 2 s. Only an egg that has been in the cup is eaten.
        ASSERT_TRUE(IsThere(egg)) << "raw";
        LetGo();
        Put(egg, MiddleOf("egg-cup") + Vector2{0, 0.5f});
        Hold(served, BearsMouth);
        Play(1);
        EXPECT_THROW(Find(egg), std::invalid_argument) << served;
        LetGo();
    }
}

TEST_F(KitchenFood, TheJarHandsOutCookiesAndTakesThemBack) {
    const Vector2 jar = PositionOf(Find("cookie-jar"));
    Tap(jar + Vector2{0.2f, 0.3f});
    for (const float side : {0.f, -0.3f, 0.3f}) {
        EXPECT_EQ(HolderOf("cookie-4"), "table");
        // With side -0.3 the finger is 0.36 to the right of the jar and the cookie's middle
        // another 0.3 further, at 0.66. The jar must accept it all the same.
        Put("cookie-4", jar + Vector2{-1.2f * side, 0.6f}, {side, 0});  // or held by its edge
        EXPECT_FALSE(IsThere("cookie-4"));
        Play(5);
        // The returned cookie is first inactive and lies in the stock again 5 s later, ready for
        // the next tap.
        EXPECT_EQ(HolderOf("cookie-4"), "Stock");
        Tap(jar + Vector2{0.2f, 0.3f});
    }
    Put("cookie-4", jar);
    Play(5);
    Hold(jar, BearsMouth);
    // Dragging from the jar puts the cookie into the hand at once, without a stop on the table.
    EXPECT_TRUE(Find("cookie-4").GetComponent<Draggable>()->IsInHand());
    LetGo();
}

TEST_F(KitchenFood, WhatLiesInThePanGlidesWithItToTheStove) {
    const Transform& look = *Find("pan").GetTransform().Find("Look");
    // The cheese's place as seen from the pan's Look, not from the pan itself, because the Look is
    // what glides.
    const auto place = [&] { return PositionOf(Find("cheese")) - Vector2(look.GetPosition()); };
    Put("pan", Burner);
    Put("cheese", OverPan);
    const Vector2 before = place();
    Hold("pan", Burner + Vector2{4, 1}, {1, 0});  // by its handle
    // With the grip of 1, the pan's middle is 0.3 to the right of the burner and 0.7 above it,
    // near enough for its picture to glide there while the finger still holds it.
    Input::Move(0, OnScreen(Burner + Vector2{1.3f, 0.7f}));
    Play(1);
    EXPECT_GT(look.GetLocalPosition().Length(), 0.2f);
    // The picture has left its object by more than 0.2, and the cheese must have gone along with
    // it.
    EXPECT_NEAR((place() - before).Length(), 0, 0.02f);
    LetGo();
}

TEST_F(KitchenFood, AnEggIsFriedInThePanFromTheRack) {
    Put("pan", Burner);
    EXPECT_EQ(HolderOf("pan"), "Burner");
    Hold(PositionOf(Find("egg-carton")), OverPan);
    const std::string egg = "egg(Clone)";
    EXPECT_EQ(LookOf(egg), "egg");
    // Held above the pan the egg is still whole. It breaks only when it is let go and falls in.
    LetGo();
    EXPECT_EQ(HolderOf(egg), "Inside");
    EXPECT_EQ(LookOf(egg), "egg-fried");
    Play(3);
    EXPECT_EQ(Picture(egg).color, Color::White());  // no fire yet
    Tap(Knob);
    Play(3);
    // Blue goes down first, as in the oven. Red below 0.5 after a long while is burnt.
    EXPECT_LT(Picture(egg).color.b, 0.9f);
    StartAnew();
    EXPECT_EQ(LookOf(egg), "egg-fried");
    Tap(Knob);
    Tap(Knob);
    Play(23);
    EXPECT_LT(Picture(egg).color.r, 0.5f);  // black

    Put("pan", {-0.4f, 5.8f}, {1, 0});    // by its handle
    EXPECT_EQ(HolderOf("pan"), "Right");  // hangs, and nothing lies in it any more
    EXPECT_EQ(HolderOf(egg), "counter");
    Hold(egg, BearsMouth);
    Play(2);
    EXPECT_THROW(Find(egg), std::invalid_argument);  // for good: the carton has more
    LetGo();
}

TEST_F(KitchenFood, TwoEggsAreFriedAtOnce) {
    Put("pan", Burner);
    Tap(Knob);
    for (const float side : {-0.3f, 0.3f}) {
        Hold(PositionOf(Find("egg-carton")), OverPan + Vector2{side, 0});
        LetGo(2);
    }
    Play(2);
    // Both eggs have the same name, so they are taken from the pan's children and not looked up
    // with Find.
    const auto& eggs = Find("pan").GetTransform().Find("Look/Inside")->GetChildren();
    // The count is checked first, since a loop over no eggs would pass without a single check.
    ASSERT_EQ(eggs.size(), 2);
    for (const Transform* egg : eggs) {
        const auto& look = *egg->Find("Look/Picture")->GetComponent<SpriteRenderer>();
        EXPECT_EQ(look.sprite->GetName(), "egg-fried");
        EXPECT_LT(look.color.b, 0.95f);
    }
}

TEST_F(KitchenFood, WhatIsInABowlSlidesIntoThePanAndFromThereOntoAPlate) {
    Put("bowl", {14, 1});
    Put("pan", Burner);
    Hold(PositionOf(Find("egg-carton")), MiddleOf("bowl") + Vector2{0, 0.5f});
    LetGo();
    const auto tip = [](const char* vessel, Vector2 grip, const char* onto) {
        // Brings the middle of the vessel to 0.9 above the target, whichever way it is gripped.
        Hold(vessel, MiddleOf(onto) + Vector2{0, 0.9f} + grip, grip);
        Play(1);
        // Checked before LetGo: the egg slides over while the vessel is still in the hand.
        EXPECT_TRUE(Find("egg(Clone)").GetTransform().IsChildOf(Find(onto).GetTransform())) << onto;
        LetGo();
    };
    const auto& dad = Find("dad").GetComponent<CharacterController>()->socketData;
    // Held by its lower edge, the bowl is passed to dad's hand, to be tipped from there in the
    // next step.
    Put("bowl", PositionOf(dad.handRight->GetGameObject()) + Vector2{0, -0.35f}, {0, -0.35f});
    EXPECT_EQ(HolderOf("bowl"), "Hand Right Socket");
    EXPECT_TRUE(Find("egg(Clone)").GetTransform().IsChildOf(Find("bowl").GetTransform())) << "he gets both";
    tip("bowl", {0, -0.35f}, "pan");
    tip("pan", {1, 0}, "dish-1");
}

TEST_F(KitchenFood, ABrokenEggLooksOutOfNoBowlOrPan) {
    Put("pan", Burner);
    for (const char* vessel : {"bowl", "pan"}) {
        SCOPED_TRACE(vessel);
        const Rect room = Picture(vessel).GetBounds();
        // Only 0.2 from the left edge, where a broken egg would spread beyond the vessel if it
        // stayed where it fell.
        Hold(PositionOf(Find("egg-carton")), {room.x + 0.2f, room.Center().y + 0.2f});
        LetGo(2);
        const std::string egg = "egg(Clone)";
        ASSERT_EQ(HolderOf(egg), "Inside");
        EXPECT_GT(Picture(egg).GetBounds().x, room.x);
        // Frees the name, so that in the next round Find cannot return the egg from this one.
        Destroy(&Find(egg));
    }
}

TEST_F(KitchenFood, AfterwardsTheCookHangsUpTheApron) {
    const Vector2 hook = PositionOf(Find("apron")) + Vector2{0, 0.3f}, floor{1, 2};
    auto& dad = *Find("dad").GetComponent<CharacterController>();
    const Socket& worn = *dad.socketData.outfit;
    // Found by its position in the menu, so a module added before it shifts this number.
    const auto& button = dad.GetContextMenu()->modules[8];  // takes off a jacket
    // He may already wear something, so the count is compared with this one and not with 0.
    const int clothes = worn.Count();
    Put("apron", MiddleOf("dad"));
    ASSERT_EQ(worn.Count(), clothes + 1);
    EXPECT_TRUE(button.enabled);
    Put("dad", floor);
    EXPECT_EQ(worn.Count(), clothes + 1);
    // Gripped 1.4 above his middle, so only his head is at the hook.
    Put("dad", hook, {0, 1.4f});
    EXPECT_EQ(worn.Count(), clothes + 1) << "only his head is before it";
    // Now his middle is at the hook but the finger 1.4 below it. The apron comes off only when
    // both are there, as in the last attempt.
    Put("dad", hook - Vector2{0, 1.4f}, {0, -1.4f});
    EXPECT_EQ(worn.Count(), clothes + 1) << "he is held by his tail";
    Put("dad", hook);
    EXPECT_EQ(worn.Count(), clothes);
    EXPECT_FALSE(button.enabled);
    // The apron must hang on the rack itself, two levels up, and not merely have fallen off him.
    EXPECT_EQ(Find("apron").GetTransform().GetParent()->GetParent()->GetName(), "rack");
    EXPECT_TRUE(HolderOf("dad") == "Middle" || HolderOf("dad") == "Back") << HolderOf("dad");
}

TEST_F(KitchenFood, ASmallCookHangsUpAnApronAsLargeAsItWas) {
    // Copied straight onto the floor, for the boy does not belong to this room.
    GameObject& boy = ::Copy(*Assets::Load<GameObject>("people/boy.json"), &Find("Middle").GetTransform());
    boy.SetName("cook");
    boy.GetTransform().SetPosition({-8, 1});
    const GameObject& apron = Find("apron");
    const Vector2 hook = PositionOf(apron) + Vector2{0, 0.3f};
    Put("apron", MiddleOf("cook"));
    ASSERT_TRUE(apron.GetTransform().IsChildOf(boy.GetTransform()));
    Put("cook", hook);
    EXPECT_FALSE(apron.GetTransform().IsChildOf(boy.GetTransform()));
    // A small wearer shrinks what he wears, so the apron has to regain its own scale on the hook.
    EXPECT_NEAR(apron.GetTransform().GetLossyScale().x, 1, 0.01f);
}

TEST_F(KitchenFood, APanAndATrayTakeTurnsOnTheFire) {
    Put("pan", Burner);
    // The pan is on the fire at first. The tray replaces it, and then the pan replaces the tray.
    for (const auto& [next, last] : {std::pair("tray", "pan"), std::pair("pan", "tray")}) {
        Put(next, Burner + Vector2{0.3f, 0.3f});
        EXPECT_EQ(HolderOf(next), "Burner");
        EXPECT_EQ(HolderOf(last), "Middle") << "beside the fire, what lies in it would stay raw";
    }
}

TEST_F(KitchenFood, TheBlueTinCooksLikeAPanAlsoWithItsLidOn) {
    Put("blue-tin", Burner);
    ASSERT_EQ(HolderOf("blue-tin"), "Burner");
    const auto tapLid = [] { Tap(PositionOf(Find("blue-tin")) + Vector2{0, 0.2f}); };
    tapLid();
    Put("carrot", MiddleOf("blue-tin") + Vector2{0, 0.3f});
    ASSERT_EQ(HolderOf("carrot"), "Inside");
    // Taken before the lid closes, since the carrot's colour afterwards is compared with it.
    const Color raw = Picture("carrot").color;
    tapLid();
    // Under the lid the carrot is not only covered but inactive, and still it has to cook.
    ASSERT_FALSE(IsThere("carrot"));
    Tap(Knob);
    Play(8);
    tapLid();
    ASSERT_TRUE(IsThere("carrot"));
    Play(1);
    EXPECT_NE(Picture("carrot").color, raw);
}

TEST_F(KitchenFood, NobodyStandsInTheFire) {
    Transform& floor = *Find("floor").GetTransform().Find("Middle");
    ::Copy(*Assets::Load<GameObject>("people/boy.json"), &floor).SetName("cook");
    Find("cook").GetTransform().SetPosition({11.5f, 1});
    Play(0.1f);
    const Vector2 onTop{13.6f, 6.2f};
    // While the stove is cold he may stand on it. Lighting it must move him off, and with the fire
    // on he must not get up again.
    Put("cook", onTop);
    EXPECT_EQ(HolderOf("cook"), "stove");
    Tap(Knob);
    EXPECT_EQ(HolderOf("cook"), "Middle") << "he hops off";
    Put("cook", onTop);
    EXPECT_EQ(HolderOf("cook"), "Middle");
    Put("pan", {11, 1});
    // The fire is still on: it drives away people, not pots.
    Put("teapot", onTop);
    EXPECT_EQ(HolderOf("teapot"), "stove");
}

TEST_F(KitchenFood, WhatIsLetGoAboveThePanOnTheStoveStandsInItAndNotInTheFire) {
    for (const char* thing : {"jar-tomato", "bowl"}) {
        Put(thing, OverPan);
        // The jar is still in the pan when the bowl comes, and both must find room there.
        EXPECT_EQ(HolderOf(thing), "Inside") << thing;
    }
    // With the grip of 0.9 the pan's middle is 0.6 to the right of the plate and 0.8 above it,
    // where food would slide out of it.
    Hold("pan", MiddleOf("plate") + Vector2{1.5f, 0.8f}, {0.9f, 0});  // by its handle
    Play(0.5f);
    EXPECT_EQ(HolderOf("bowl"), "Inside") << "a plate takes only food";
    EXPECT_TRUE(Find("bowl").GetTransform().IsChildOf(Find("pan").GetTransform()));
    LetGo();
}

TEST_F(KitchenFood, WhoHoldsAPanGetsTheNextThingIntoTheOtherHand) {
    const auto& girl = Bring("people/girl.json", {27, 1}).GetComponent<CharacterController>()->socketData;
    Bring("things/mug.json", {23, 1});
    Play(1);
    Put("pan", PositionOf(girl.handLeft->GetGameObject()));
    ASSERT_EQ(HolderOf("pan"), "Hand Left Socket");
    // Let go at her hat, not at a hand, so that she has to choose the free one herself.
    Put("mug", PositionOf(girl.hat->GetGameObject()));
    EXPECT_EQ(HolderOf("mug"), "Hand Right Socket");
    // Offered to the pan she holds: it must go into the pan and not be refused because her hands
    // are full.
    Put("cheese", MiddleOf("pan"));
    EXPECT_EQ(HolderOf("cheese"), "Inside");
}

TEST_F(KitchenFood, ATrayServesTheBearAndLosesItsLoadOverTheSink) {
    Put("tray", {13.5f, 2});
    Put("carrot", MiddleOf("tray") + Vector2{-0.7f, 0.3f});
    Put("cupcake", MiddleOf("tray") + Vector2{0.5f, 0.7f});
    EXPECT_EQ(HolderOf("carrot"), "Load");
    EXPECT_EQ(HolderOf("cupcake"), "Load");
    // The third thing finds its place between the other two.
    Put("egg-cup", MiddleOf("tray") + Vector2{0, 0.8f});
    EXPECT_EQ(HolderOf("egg-cup"), "Load");
    Put("tray", TrayRack);
    EXPECT_EQ(HolderOf("tray"), "Inside");
    EXPECT_TRUE(IsThere("carrot"));
    StartAnew();
    EXPECT_TRUE(IsThere("carrot"));
    // Two units below his mouth, so nothing that lies on the tray is within his reach.
    Hold("tray", BearsMouth - Vector2{0, 2});
    Play(0.8f);
    EXPECT_EQ(LookOf("carrot"), "carrot") << "only its edge is there";
    LetGo();
    Hold("tray", BearsMouth);
    Play(0.8f);
    EXPECT_NE(LookOf("carrot"), "carrot");
    // Goes on from the bear to the sink without letting go. Over the sink the tray loses its load
    // even while it is held.
    Hold("tray", OverSink);
    Play(0.5f);
    EXPECT_NE(HolderOf("carrot"), "Load");
    EXPECT_NE(HolderOf("cupcake"), "Load");
    LetGo();
}

TEST_F(KitchenFood, APlateIsServedOnTheTray) {
    Put("tray", {13.5f, 2});
    Put("plate", MiddleOf("tray") + Vector2{0.1f, 0.4f});
    EXPECT_EQ(HolderOf("plate"), "Load");
    Put("carrot", MiddleOf("plate") + Vector2{0, 0.4f});
    // The carrot belongs to the plate and the plate to the tray, so the bear has to find food two
    // levels down.
    EXPECT_EQ(HolderOf("carrot"), "Top");
    Hold("tray", BearsMouth);
    Play(0.8f);
    EXPECT_NE(LookOf("carrot"), "carrot");
    Hold("tray", OverSink);
    Play(0.5f);
    // The plate slides off as a whole, although it is a dish and not food.
    EXPECT_NE(HolderOf("plate"), "Load");
    LetGo();
}

TEST_F(KitchenFood, DadEatsFromWhateverDishIsHeldToHisMouth) {
    const auto& dad = *Find("dad").GetComponent<CharacterController>();
    Put("pan", Burner);
    Put("carrot", OverPan);
    Put("bowl", {14, 1});
    Put("cheese", MiddleOf("bowl") + Vector2{0, 0.5f});
    for (const char* food : {"carrot", "cheese"}) ASSERT_EQ(HolderOf(food), "Inside");
    // The cupcake needs no preparation, for it is on its plate from the start.
    for (const auto& [dish, food] : {std::pair{"pan", "carrot"}, {"bowl", "cheese"}, {"plate", "cupcake"}}) {
        Hold(dish, dad.socketData.mouth->GetTransform().GetPosition());
        Play(4);
        EXPECT_FALSE(IsThere(food));
        LetGo();
        // Only the food is eaten. The dish must be left over.
        EXPECT_TRUE(IsThere(dish));
    }
}

TEST_F(KitchenFood, WhatWasInterruptedCanBeDoneAgain) {
    const auto feed = [] {
        if (!IsThere("cheese")) Play(32);  // it was eaten, and comes back
        Hold("cheese", BearsMouth);
        Play(3);
        LetGo();
        EXPECT_FALSE(IsThere("cheese"));
    };
    const auto strew = [] {
        Hold("jar-cheese", MiddleOf("pizza") + Vector2{0, 0.6f});
        Play(1);
        // Moves the jar clear of the pizza before it is let go.
        Input::Move(0, OnScreen({15.8f, 5}));
        Play(0.1f);
        LetGo();
        EXPECT_TRUE(Picture("pizza", "/Cheese").IsEnabled());
    };
    const auto bake = [] {
        // An interrupted run may have left the door either way, and the pizza inside or not. Both
        // are checked, so that the steps below start alike.
        if (!Find("Door").GetTransform().Find("Open")->GetGameObject().IsActive()) Tap(OvenDoor);
        if (HolderOf("pizza") != "Inside") Put("pizza", InOven);
        Tap(Flap);
        Play(4);
        Tap(OvenDoor);
        EXPECT_LT(Picture("pizza").color.b, 0.8f);
    };
    const auto fry = [] {
        if (HolderOf("pan") != "Burner") Put("pan", Burner);
        // A reference to the pan's own list, so it also shows the egg that is broken into it
        // below.
        const auto& eggs = Find("pan").GetTransform().Find("Look/Inside")->GetChildren();
        if (eggs.empty()) {
            Hold(PositionOf(Find("egg-carton")), OverPan);
            LetGo();
        }
        Tap(Knob);
        // The first tap may have put out a fire that was still burning; the second lights it
        // again.
        if (!Find("Flames").IsActive()) Tap(Knob);
        Play(4);
        // Stops here if the pan is empty, because the next line takes the first egg without
        // asking.
        ASSERT_FALSE(eggs.empty());
        EXPECT_LT(eggs[0]->Find("Look/Picture")->GetComponent<SpriteRenderer>()->color.b, 0.8f);
    };
    const auto serve = [] {
        Put("tray", {13.5f, 2});
        if (!IsThere("carrot")) Play(32);
        // The carrot may still be on the tray from a run that was cut off.
        if (HolderOf("carrot") != "Load") Put("carrot", MiddleOf("tray") + Vector2{0, 0.8f});
        Hold("tray", BearsMouth);
        Play(3);
        EXPECT_FALSE(IsThere("carrot"));
        // The view has to move first, since OnScreen reckons with where the camera is when it is
        // called.
        See(TrayRack);
        Input::Move(0, OnScreen(TrayRack));
        Play(0.1f);
        LetGo();
        EXPECT_EQ(HolderOf("tray"), "Inside");
    };
    // Each action first looks at what an earlier, broken-off run left behind, so it can start from
    // any such state.
    InterruptAndRepeat({{"feed", feed}, {"strew", strew}, {"bake", bake}, {"fry", fry}, {"serve", serve}});
}
