/*
 * Tests edible items through play: dragged to a mouth, cooked, topped, baked in an oven, fried on
 * a stove and reloaded with a saved room. The Foods fixture builds a food with two pictures whose
 * consuming event steps an animator, so the animator's index serves as the bite count. A Diary on
 * the food turns its events into lines, and Tell hands out those gathered since it was last asked,
 * so an extra call changes what the next check sees. Play lets time pass, and many checks lie just
 * before or just after a change. The last test uses the House fixture and JSON scenes instead.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/items/Oven.h"
#include "framework/items/Stove.h"
#include "framework/wiring/RawConditions.h"
#include "tests/framework/Diary.h"
#include "tests/framework/House.h"
#include "tests/framework/Playroom.h"

namespace {

constexpr Vector2 Mouth{3, 4};

// Counts calls of Ring. The oven test connects two different events to one bell, so rings is their
// sum and a doubled signal would show as one ring too many.
struct Bell : Component {
    static constexpr TypeName Stored{"Tests", "Tests.KitchenBell"};
    static void Describe(Description<Bell>& type) { type.Extends<Component>(); }
    void Ring() { ++rings; }
    int rings = 0;
};

// Cookies with two bites in them, a bear's mouth, and a plate.
class Foods : public Playroom {
protected:
    Foods() {
        plate->SetName("plate");
        MakeSocket(Mouth, SocketTagValues::GetSocketTag("CHARACTER_MOUTH"));
    }

    // Builds a food that fits a plate and can be held at a mouth. The order counts: the animator
    // must exist before the consuming event is bound to it, and the food before the diary can
    // follow its events.
    FoodItem& MakeFood(Vector2 at) {
        // Lives until the return, so the whole food is put together within its lifetime.
        HooksHeld held;
        GameObject& object = MakeToy(at, plate).GetGameObject();
        auto& tags = object.GetComponent<DraggableSocketHandler>()->tagData;
        tags.emplace_back().tag = SocketTagValues::GetSocketTag("CHARACTER_MOUTH");
        // Entry 0 is the plate tag given to MakeToy, entry 1 the mouth tag just appended. The oven
        // test relies on this order when it replaces entry 0.
        tags[1].hoverOnly = true;
        object.AddComponent<SpriteRenderer>();
        auto& bites = object.AddComponent<ActionGameObjectAnimator>();
        for (const char* name : {"whole", "bitten"})
            bites.gameObjects.push_back(&GameObject::Make(name, object.GetTransform()));
        // With two pictures the index is 0 for whole and 1 for bitten. One Execute is one step,
        // and the interval of 0 leaves the pace to the food.
        bites.stepByStep = true;
        bites.changeInterval = 0;
        auto& food = object.AddComponent<FoodItem>();
        // The method is bound by its name as text, so the compiler does not notice if Execute is
        // renamed.
        food.consuming.listeners.emplace_back(&bites, "Execute", std::vector<Value>{});
        Diary& diary = object.AddComponent<Diary>();
        // An event comes in two forms, and both are followed. The exclamation mark tells them
        // apart, and the tests expect the form without it first.
        diary.Follow("cooks", food.OnCookingStarted);
        diary.Follow("cooks!", food.cookingStarted);
        diary.Follow("done", food.OnCookingEnded);
        diary.Follow("done!", food.cookingEnded);
        diary.Follow("burned", food.OnOvercooked);
        diary.Follow("burned!", food.overcooked);
        diary.Follow("eaten", food.OnConsumed);
        diary.Follow("eaten!", food.consumed);
        return food;
    }
    // A state rather than a running total: it is back at 0 once the food is whole again.
    static int BitesOf(const FoodItem& food) { return food.GetComponent<ActionBaseAnimator>()->currentIndex; }
    // What happened to it since the last question.
    static std::vector<std::string> Tell(const FoodItem& food) {
        // Moves the lines out and leaves an empty list, so the next call returns just what was
        // added in between.
        return std::exchange(food.GetComponent<Diary>()->lines, {});
    }
    using Lines = std::vector<std::string>;

    SocketTag* plate = New<SocketTag>();
};

}  // namespace

// One cookie is bitten, taken away, finished, respawned and eaten again. The finger stays down
// from Press to Release, so the second visit to the mouth continues the same drag.
TEST_F(Foods, AreEatenBiteByBiteAtAMouth) {
    FoodItem& cookie = MakeFood({0, 1.5f});
    auto* thing = cookie.GetComponent<Draggable>();
    thing->respawnInterval = 1;
    thing->SetOriginalParent(floor);
    cookie.hoveringTime = 1;
    Play(1);
    Press({0, 1.5f});
    Drag({0, 1.5f}, Mouth);
    EXPECT_TRUE(cookie.IsFull());
    Play(0.4f);
    EXPECT_EQ(BitesOf(cookie), 1);
    // Away from the mouth two seconds bring no further bite, and the first bite is kept.
    Drag(Mouth, {-3, 4});
    Play(2);
    EXPECT_EQ(BitesOf(cookie), 1);
    // Set by hand so that the respawn below has something to clear.
    cookie.isCooked = cookie.isBurned = true;
    Drag({-3, 4}, Mouth);
    // Half a second is too short for the last bite and a full second is enough, so the waiting
    // starts anew with this visit.
    Play(0.5f);
    EXPECT_EQ(Tell(cookie), Lines{});
    Play(0.5f);
    EXPECT_EQ(Tell(cookie), (Lines{"eaten", "eaten!"}));
    EXPECT_FALSE(cookie.GetGameObject().IsActive());
    Release();
    // Longer than the respawnInterval of 1, so the cookie is back by now.
    Play(2);
    EXPECT_TRUE(cookie.GetGameObject().IsActive() && cookie.IsFull());
    EXPECT_FALSE(cookie.isCooked || cookie.isBurned);
    EXPECT_EQ(cookie.GetComponent<SpriteRenderer>()->color, Color::White());
    Press({0, 1.5f});  // and once more
    Drag({0, 1.5f}, Mouth);
    // Long enough for both bites in one visit. The events must still be told just once.
    Play(2.5f);
    EXPECT_EQ(Tell(cookie), (Lines{"eaten", "eaten!"}));
}

TEST_F(Foods, AreBittenWhenTheyAreLetGoRightAtAMouth) {
    FoodItem& cookie = MakeFood({0, 1.5f});
    // Far longer than the test holds the cookie at the mouth, so a bite can come from letting go
    // but not from waiting.
    cookie.hoveringTime = 9;
    Play(1);
    constexpr Vector2 Edge{0.4f, 0};
    // Each time it touches the mouth: beside it, held there by its edge, and held there by its middle.
    for (const auto& [grip, finger, bites] :
         {std::tuple{Edge, Edge * 3.7f, 0}, {Edge, Edge * 3, 1}, {Vector2{}, Vector2{}, 1}}) {
        // Back to whole, because the bite of one round would otherwise count in the next.
        cookie.GetComponent<ActionBaseAnimator>()->ResetAnimation(true);
        // Read anew in each round, since the cookie lies wherever the last release left it.
        const Vector2 from = cookie.GetTransform().GetPosition();
        Press(from + grip);
        // Finger offset less grip offset puts the cookie's middle 1.48 - 0.4 = 1.08 from the mouth
        // in the first round, 1.2 - 0.4 = 0.8 in the second and 0 in the third. The first is too
        // far for a bite.
        Drag(from + grip, Mouth + finger);
        Release();
        Play(1);
        EXPECT_EQ(BitesOf(cookie), bites);
    }
    const Vector2 from = cookie.GetTransform().GetPosition();
    Press(from);
    Drag(from, Mouth);
    // Ends the drag without the player's release. There was no reset since the last round, so the
    // index is still 1 and must stay so.
    cookie.GetComponent<Draggable>()->PointerUp({}, 0, 0, true);
    EXPECT_EQ(BitesOf(cookie), 1) << "a door took it out of the hand";
    Release();
}

// A bite taken at one mouth counts at the next: the second mouth has just the last bite left to
// take.
TEST_F(Foods, GoFromOneMouthToTheNextBesideIt) {
    const Vector2 next = Mouth + Vector2{2.2f, 0};
    MakeSocket(next, SocketTagValues::GetSocketTag("CHARACTER_MOUTH"));
    FoodItem& cookie = MakeFood({0, 1.5f});
    cookie.GetComponent<Draggable>()->SetOriginalParent(floor);
    cookie.hoveringTime = 1;
    Play(1);
    Press({0, 1.5f});
    Drag({0, 1.5f}, Mouth);
    Play(0.4f);
    EXPECT_EQ(BitesOf(cookie), 1);
    Drag(Mouth, next);
    Play(1);
    EXPECT_EQ(Tell(cookie), (Lines{"eaten", "eaten!"}));
}

TEST_F(Foods, LeaveTheirPlateWithTheLastBite) {
    Socket& dish = MakeSocket({-4, 3}, plate);
    // With room for one, the dish can take the second food only if the eaten one has given up its
    // place.
    dish.maxAcceptedItems = 1;
    FoodItem &first = MakeFood({0, 1.5f}), &second = MakeFood({-1.5f, 1.5f});
    // A plated food is not eaten from the hand before it has been in a dish, so the second at the
    // mouth leaves it whole.
    first.isPlated = true;
    Play(1);
    Press({0, 1.5f});
    Drag({0, 1.5f}, Mouth);
    Play(1);
    EXPECT_TRUE(first.IsFull());  // nobody served it yet
    Drag(Mouth, {-4, 3});
    Release();
    Play(1);
    ASSERT_EQ(dish.Count(), 1);
    first.Consume();
    Play(1);
    EXPECT_FALSE(first.GetGameObject().IsActive());
    EXPECT_TRUE(dish.TryToReceive(&second.GetGameObject()));
}

// With stopOnLastState the food stops at its last picture: it stays active and does not tell that
// it was eaten.
TEST_F(Foods, CanKeepALastBite) {
    FoodItem& cookie = MakeFood({0, 1.5f});
    cookie.stopOnLastState = true;
    Play(1);
    cookie.Consume();
    Play(3);
    EXPECT_EQ(BitesOf(cookie), 1);
    EXPECT_TRUE(cookie.GetGameObject().IsActive());
    EXPECT_EQ(Tell(cookie), Lines{});
}

TEST_F(Foods, CookAndBurn) {
    FoodItem& cookie = MakeFood({0, 1.5f});
    // A reference, so the later checks read the current tint and not the one at this moment.
    const Color& color = cookie.GetComponent<SpriteRenderer>()->color;
    // A disabled food ignores StartCooking and does not catch up on it when enabled.
    cookie.SetEnabled(false);
    cookie.StartCooking();
    EXPECT_EQ(Tell(cookie), Lines{});
    cookie.SetEnabled(true);
    cookie.StartCooking();
    EXPECT_EQ(Tell(cookie), (Lines{"cooks", "cooks!"}));
    Play(3);
    cookie.StartCooking();  // a second time: it takes that much longer, but happens once
    // Drops whatever the second start told, so that the next check sees just the three seconds
    // after it.
    Tell(cookie);
    Play(3);
    EXPECT_EQ(Tell(cookie), Lines{});
    // By now 3 + 3 + 1.1 = 7.1 seconds have passed since the first start, but 4.1 since the
    // second, which is what counts.
    Play(1.1f);
    EXPECT_EQ(Tell(cookie), (Lines{"done", "done!"}));
    EXPECT_NEAR(color.g, cookie.cookTint.g, 0.02f);
    cookie.StopCooking();
    Play(5);
    EXPECT_EQ(Tell(cookie), Lines{});
    EXPECT_TRUE(cookie.isCooked && !cookie.isBurned);

    // The cookie is already cooked, so this start leads to burning. The tint still holds after
    // 14.5 seconds and has changed after 14.5 + 4.6 = 19.1.
    cookie.StartCooking();
    Play(14.5f);
    EXPECT_NEAR(color.g, cookie.cookTint.g, 0.02f) << "there is time to take it out";
    Play(4.6f);
    EXPECT_EQ(Tell(cookie), (Lines{"burned", "burned!"}));
    EXPECT_TRUE(cookie.isBurned);
    EXPECT_NEAR(color.g, cookie.overcookTint.g, 0.02f);
}

TEST_F(Foods, KeepTheirToppingsOnWhatIsLeft) {
    FoodItem& cookie = MakeFood({0, 1.5f});
    KeyTag *cream = New<KeyTag>(), *other = New<KeyTag>();
    cream->SetName("cream"), other->SetName("other");
    auto& renderer = GameObject::Make("cream", cookie.GetTransform()).AddComponent<SpriteRenderer>();
    renderer.SetEnabled(false);
    // One pair of position and scale for each picture: at (0, 1) in full size while whole, at
    // (0.5, 1) in half size once bitten.
    cookie.condiments.push_back(
        {cream, &renderer, Color::White(), {{{0, 1}, {1, 1}}, {{0.5f, 1}, {0.5f, 1}}}});
    Play(1);
    // No condiment has this tag, so the call must change nothing.
    cookie.EnableCondiment(other);
    EXPECT_FALSE(cookie.IsCondimented());
    cookie.EnableCondiment(cream);
    EXPECT_TRUE(cookie.IsCondimented());
    EXPECT_EQ(renderer.GetTransform().GetLocalPosition(), Vector3(0, 1));
    // Fires the event without a mouth. Its listener steps the animator to the bitten picture, and
    // the topping follows within the next moment.
    cookie.DispatchConsumingEvent();
    Play(0.1f);
    EXPECT_EQ(renderer.GetTransform().GetLocalPosition(), Vector3(0.5f, 1));
    EXPECT_EQ(renderer.GetTransform().GetLocalScale().x, 0.5f);
    cookie.DisableCondiment(cream);
    EXPECT_FALSE(renderer.IsEnabled());
}

TEST_F(Foods, AnswerToRules) {
    FoodItem& cookie = MakeFood({0, 1.5f});
    // Wraps a rule name into a full condition with the cookie as its source. There is no target,
    // so null is passed.
    const auto holds = [&](const std::string& rule) {
        Transform* found = nullptr;
        return RawConditions::Check(&cookie.GetGameObject(), nullptr, "source " + rule + " is true", found);
    };
    EXPECT_TRUE(holds("is_fooditem") && holds("food_full"));
    for (const std::string rule : {"food_cooked", "food_burned", "food_plated", "food_condimented"})
        EXPECT_FALSE(holds(rule)) << rule;
    cookie.isCooked = cookie.isBurned = cookie.isPlated = true;
    cookie.condiments.resize(1);
    // Borrows the cookie's own renderer as the topping's. It is enabled, which is enough to count
    // as condimented.
    cookie.condiments[0].spriteRenderer = cookie.GetComponent<SpriteRenderer>();
    for (const std::string rule : {"food_cooked", "food_burned", "food_plated", "food_condimented"})
        EXPECT_TRUE(holds(rule)) << rule;
    cookie.GetComponent<ActionBaseAnimator>()->Display(1, 1);
    EXPECT_FALSE(holds("food_full"));
}

// Each tap toggles the door, so the order of taps decides whether it is open: the first, third and
// fifth open it, the others close it.
TEST_F(Foods, AreBakedBehindTheDoorOfAnOven) {
    Socket& inside = MakeSocket({-4, 3}, SocketTagValues::GetSocketTag("KITCHEN_OVEN"));
    GameObject& object = GameObject::Make("oven");
    auto& door = object.AddComponent<ActionGameObjectAnimator>();
    for (const char* name : {"closed", "open"}) door.gameObjects.push_back(&GameObject::Make(name));
    door.changeInterval = 0;
    auto& handle = MakeBox("door", {-4, 5}, {1, 1}, true).AddComponent<Clickable>();
    auto& oven = object.AddComponent<Oven>();
    oven.ovenSocket = &inside;
    oven.doorClickable = &handle;
    oven.doorAnimator = &door;
    Diary& diary = object.AddComponent<Diary>();
    diary.Follow("on", oven.BeginCook);
    diary.Follow("on!", oven.OnBeginCook);
    diary.Follow("off", oven.EndCook);
    diary.Follow("empty", oven.FailedToBegin);
    Bell& bell = object.AddComponent<Bell>();
    oven.OnNormalCookEnded += {&bell, &Bell::Ring};
    oven.OnOverCookEnded += {&bell, &Bell::Ring};
    FoodItem& cookie = MakeFood({0, 1.5f});
    // Replaces the plate tag, because the oven's socket accepts its own tag.
    cookie.GetComponent<DraggableSocketHandler>()->tagData[0].tag = inside.tags[0];
    const auto tap = [&] {
        Press({-4, 5});
        Release();
        Play(0.5f);
        return std::exchange(diary.lines, {});
    };
    Play(1);
    EXPECT_EQ(tap(), Lines{"off"});  // open
    // Closing the door on an empty oven reports a failed start and not a beginning.
    EXPECT_EQ(tap(), Lines{"empty"});
    tap();
    ASSERT_TRUE(inside.TryToReceive(&cookie.GetGameObject()));
    Play(0.5f);
    EXPECT_EQ(tap(), (Lines{"on", "on!"}));
    oven.StartCooking();  // a second time: it rings no louder
    Play(4.1f);
    EXPECT_EQ(bell.rings, 1);
    EXPECT_TRUE(cookie.isCooked);
    tap();
    // The open door interrupts the cooking, so the cookie stays as it is until the next tap closes
    // it.
    Play(5);
    EXPECT_FALSE(cookie.isBurned);
    tap();
    Play(19.1f);
    EXPECT_TRUE(cookie.isBurned);
    EXPECT_EQ(bell.rings, 2);
}

// The stove heats what lies in the pan and not the pan itself, so both must be in place before
// cooking begins, in whichever order they arrive.
TEST_F(Foods, AreFriedInAPanOnTheStove) {
    SocketTag* fire = New<SocketTag>();
    fire->SetName("fire");
    Socket &burner = MakeSocket({-4, 3}, fire), &inPan = MakeSocket({0, 1.5f}, plate);
    GameObject& pan = MakeToy({0, 1.5f}, fire).GetGameObject();
    // The socket moves with the pan, so the food in it leaves the burner and returns together with
    // it.
    inPan.GetTransform().SetParent(&pan.GetTransform());
    FoodItem& cookie = MakeFood({5, 1.5f});
    auto held = std::make_unique<HooksHeld>();
    auto& stove = GameObject::Make("stove").AddComponent<Stove>();
    stove.stoveSocket = &burner;
    // Ends the hold once stoveSocket is set and before the diary and the first Play.
    held.reset();
    Diary& diary = stove.GetGameObject().AddComponent<Diary>();
    diary.Follow("on", stove.BeginCook);
    diary.Follow("off", stove.OnEndCook);
    const auto told = [&] { return std::exchange(diary.lines, {}); };
    Play(1);
    stove.StartStove();
    ASSERT_TRUE(burner.TryToReceive(&pan));
    Play(0.5f);
    // The stove is on and the pan is on it, but an empty pan starts nothing.
    EXPECT_EQ(told(), Lines{});
    ASSERT_TRUE(inPan.TryToReceive(&cookie.GetGameObject()));
    Play(0.5f);
    EXPECT_EQ(told(), Lines{"on"});
    EXPECT_EQ(Tell(cookie), (Lines{"cooks", "cooks!"}));
    burner.TryToRemove(&pan, true, false);
    EXPECT_EQ(told(), Lines{"off"});
    // Five seconds off the burner do not finish the cookie, though 4.5 seconds on it do below.
    Play(5);
    EXPECT_EQ(Tell(cookie), Lines{});
    ASSERT_TRUE(burner.TryToReceive(&pan));  // with what lies in it
    Play(4.5f);
    EXPECT_EQ(told(), Lines{"on"});
    EXPECT_TRUE(cookie.isCooked);
    stove.StopStove();
    EXPECT_EQ(told(), Lines{"off"});
    burner.TryToRemove(&pan, true, false);
    stove.StartStove();
    // Nothing is on the burner any more, so switching the stove on is not told as cooking.
    EXPECT_EQ(told(), Lines{});
}

// It was eaten just before the child left. It returns before the room is shown.
TEST_F(House, FoodThatWasSavedOutOfPlayReturnsWholeAndRaw) {
    Write("tags/SocketTagValues.json", R"({"type": "SocketTagValues"})");
    WriteScene("kitchen",
               FloorWith(MakeToy("cookie", 0, R"(, "DraggableSocketHandler": {}, "SpriteRenderer": {},
        "ActionGameObjectAnimator": {"gameObjects": ["whole", "bitten"], "stepByStep": true, "changeInterval": 0},
        "FoodItem": {"consuming": [{"call": "#ActionGameObjectAnimator.Execute"}], "isCooked": true},
        "children": [{"name": "whole"}, {"name": "bitten"}])")));
    Start();
    // Looks the cookie up at each use, because a pointer kept across GoTo could refer to the
    // object of the earlier visit.
    const auto cookie = [] { return FindToy("cookie")->GetComponent<FoodItem>(); };
    cookie()->Consume();
    Play(2);
    EXPECT_FALSE(FindToy("cookie")->GetGameObject().IsActive());
    GoTo("garden");
    GoTo("kitchen");
    Play(35);
    ASSERT_TRUE(FindToy("cookie")->GetGameObject().IsActive());
    EXPECT_TRUE(cookie()->IsFull());
    EXPECT_FALSE(cookie()->isCooked);
    // Eating it once more shows that the bites and their event still work after the return.
    cookie()->Consume();
    Play(2);
    EXPECT_FALSE(FindToy("cookie")->GetGameObject().IsActive());
}
