/*
 * Plays with the rooms of a house as a finger would and checks where things end up. A test opens a
 * room with GoTo, brings a copy of an asset, carries it with Put (or Hold and LetGo, when
 * something has to happen while it is held), then asks HolderOf for the name of the place that
 * took it, or looks at its sprite, bounds or angle. Things are mostly found by name, and a fresh
 * copy is called "mine", so a test that needs another one first renames or destroys the last.
 * Steps within a test build on the room as the steps before left it.
 */
#include "engine/drawing/SeenAt.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Lifecycle.h"
#include "engine/physics/BoxCollider2D.h"
#include "framework/characters/CharacterController.h"
#include "framework/items/FoodItem.h"
#include "framework/items/LiquidItem.h"
#include "tests/assets/BigRoom.h"

namespace {

// Things that a child brings along, and what they are plainly for.
class PlainUses : public BigRoom {
protected:
    // Tests without a GoTo of their own, such as those of the oven, the stove and the scales, find
    // their furniture in this room.
    PlainUses() : BigRoom("kitchen") {}

    // Hangs the copy below the floor's "Middle", so the room needs a part of that name, and starts
    // it at height 5 with 1.5 seconds to come down. With an older "mine" still there, two things
    // would share the name and Find could not tell them apart.
    static void Bring(const std::string& thing, float x = 0.5f) {
        GameObject& copy = Copy(*Assets::Load<GameObject>(thing), &Part("floor", "Middle"));
        copy.SetName("mine");
        copy.GetTransform().SetPosition({x, 5});
        Play(1.5f);
    }
    // The part may be a path with slashes, such as "Look/Head". Both names have to exist, as the
    // results are dereferenced at once, without an expectation that would tell which one is
    // absent.
    static Transform& Part(const std::string& furniture, const std::string& part) {
        return *Find(furniture).GetTransform().Find(part);
    }
};

}  // namespace

// Takes each row through a whole round: the place takes the thing, still has it after a restart,
// and gives it up when it is carried off.
TEST_F(PlainUses, PlacesTakeWhatTheyAreFor) {
    struct Use {
        std::string thing, room, furniture, place;
        // Where the thing is let go, counted from the position of the place. The shirt's {0,
        // -0.5f} lets it go half a unit below the "Left" of the washing line.
        Vector2 aim;
    };
    // The fourth entry serves twice, as the path that Part looks up and as the name that HolderOf
    // must give. It therefore has to name a direct child of the furniture: for a path like
    // "Look/Head" the holder would be just "Head".
    for (const Use& use : {Use{"clothes/shirt-sun.json", "garden", "washing-line", "Left", {0, -0.5f}},
                           {"things/boat.json", "ShipExterior", "water-tub", "Water", {0.5f, 0.2f}},
                           {"things/boat.json", "ShipExterior", "boat-run", "Water", {2, 0.3f}},
                           {"things/teddy.json", "ShipExterior", "boat-run", "Berth", {0, 0.6f}},
                           {"things/pearl.json", "reef", "Shell", "Mouth", {0, 0.4f}},
                           {"clothes/hat.json", "reef", "octopus", "Head", {0, 0.3f}},
                           {"clothes/hat.json", "reef", "turtle", "Head", {0, 0.3f}},
                           {"things/crab.json", "bathroom", "Basin", "Bath Water", {-1, 0.3f}},
                           {"things/duck.json", "playroom", "car", "Roof", {0, 0.3f}},
                           {"things/duck.json", "playroom", "boat", "Deck", {0, 0.3f}},
                           {"things/duck.json", "playroom", "drum", "Skin", {0, 0.6f}},
                           {"things/duck.json", "playroom", "elephant", "Saddle", {0, 0.6f}},
                           {"things/drum.json", "playroom", "shape-sorter", "Below", {0, 0.5f}},
                           {"things/block-star.json", "playroom", "shape-sorter", "Below", {0.5f, 0.4f}},
                           {"things/crab.json", "harbour", "belt-machine", "Here", {0.5f, 0.5f}},
                           {"things/crab.json", "bathroom", "laundry-basket", "Inside", {0, 0.3f}},
                           {"things/submarine.json", "bathroom", "laundry-basket", "Inside", {0, 0.7f}},
                           {"things/duck.json", "kitchen", "kitchen-window", "Sill", {1, 0.4f}},
                           {"things/book.json", "kitchen", "tray-rack", "Inside", {0.5f, 0.3f}},
                           {"things/pan.json", "kitchen", "tray-rack", "Inside", {-0.5f, 0.3f}},
                           {"things/pan.json", "kitchen", "glass-shelf", "Left", {0, 0.3f}},
                           {"things/pan.json", "kitchen", "fridge", "Bottom", {0, 0.3f}},
                           {"things/duck.json", "harbour", "hair-machine", "Chair", {0, 0.4f}},
                           {"things/duck.json", "W2_PirateShip", "Crocodile Plank", "Water", {1, 0.3f}},
                           {"things/compass.json", "ShipInterior", "toy-box", "Inside", {0, -1.3f}},
                           {"things/ghost-jar.json", "playroom", "toy-box", "Inside", {0, 0.2f}},
                           {"things/sword.json", "W2_PirateShip", "Hanging Boat", "Boat", {0, 0.5f}},
                           {"people/mum.json", "ShipInterior", "fish-barrel", "Bath", {0, 1.5f}},
                           {"people/mum.json", "W2_Garden", "fairy-flower", "Seat", {0, 0.5f}},
                           {"things/duck.json", "W2_Garden", "fairy-flower", "Lap", {0, 0.5f}},
                           {"people/mum.json", "W2_CampsiteRoom", "stump", "Seat", {0, 1}},
                           {"people/mum.json", "W2_CampsiteRoom", "target-log", "Seat Left", {0, 1}},
                           {"people/mum.json", "W2_CampsiteRoom", "Toadstool 1", "Seat", {0.2f, 1}},
                           {"things/duck.json", "W2_CampsiteRoom", "Camp", "Toadstool 1", {0, 1}},
                           {"things/witch-cat.json", "W2_WitchHut", "Toadstool", "Place beside It", {0, 1}},
                           {"people/mum.json", "W2_WitchHut", "trunk", "Seat", {0, 1}},
                           {"things/teddy.json", "W2_WitchHut", "cauldron", "Brew", {0, 0.6f}},
                           {"clothes/witch-hat.json", "W2_WitchHut", "witch-cat", "Head", {0, 0.2f}},
                           {"people/harbour-baby.json", "garden", "bench", "Seat Left", {0, 1.4f}},
                           {"things/umbrella.json", "garden", "washing-line", "Left", {0.72f, -0.6f}},
                           {"people/harbour-baby.json", "bedroom", "bed", "Pillow", {0, 0.5f}}}) {
        SCOPED_TRACE(use.thing + " in " + use.room);
        GoTo(use.room);
        if (use.room == "reef")  // or a bubble that passes takes it along, or who stands before the turtle
            for (const char* other : {"Launcher", "aunt"}) Find(other).SetActive(false);
        Bring(use.thing, use.room == "garden" ? 3 : 0.5f);
        // The place is looked up only now, after the copy has come down, so one that moves by
        // itself, like an animal's head, is met where it is at this moment.
        Put("mine", Vector2(Part(use.furniture, use.place).GetPosition()) + use.aim);
        EXPECT_EQ(HolderOf("mine"), use.place);
        // The same expectation follows again without another Put, so the holder has to come back
        // from what the game has kept.
        StartAnew();
        EXPECT_EQ(HolderOf("mine"), use.place);
        // This spot has to lie away from the places in the table, or the thing would be taken
        // again and the next expectation fail.
        Put("mine", {0.5f, 1});
        EXPECT_NE(HolderOf("mine"), use.place) << "and gives it back";
        // Several rows in a row share a room, so the name has to be free before the next Bring.
        DestroyNow(&Find("mine"));
    }
}

TEST_F(PlainUses, AnimalsWearHats) {
    for (const auto& [room, animal] : {std::pair("cabin", "roly-poly"), std::pair("cabin", "crab"),
                                       std::pair("cabin", "whale"), std::pair("garden", "Frog")}) {
        GoTo(room);
        Bring("clothes/hat.json");
        // The hat is let go 0.2 above the head's position. HolderOf gives the name of the last
        // part only, hence "Head" and not "Look/Head" in the next line.
        Put("mine", Vector2(Part(animal, "Look/Head").GetPosition()) + Vector2{0, 0.2f});
        EXPECT_EQ(HolderOf("mine"), "Head") << animal;
        DestroyNow(&Find("mine"));
    }
}

TEST_F(PlainUses, WhateverLiesInABoxLooksOverItsEdge) {
    for (const auto& [room, box] : {std::pair{"playroom", "toy-box"}, {"bathroom", "laundry-basket"}}) {
        GoTo(room);
        // The box stays where it is, so the upper edge of its front is measured once for the whole
        // list of toys.
        const float edge = Part(box, "Front").GetComponent<SpriteRenderer>()->GetBounds().Max().y;
        // The toy is a std::string and not a const char*, because the asset's path is put together
        // with + from a literal on its left.
        for (const std::string toy :
             {"car", "boat", "blue-tin", "tea-tin", "teapot", "mug", "ball", "drum", "milk", "bowl"}) {
            Bring("things/" + toy + ".json", 3);
            Put("mine", Part(box, "Inside").GetPosition() + Vector3{0, 0.2f});
            EXPECT_EQ(HolderOf("mine"), "Inside") << toy;
            // Being inside is not enough: the picture has to reach more than 0.2 above the front.
            // With an edge at 1.5, a toy whose top is at 1.65 would fail, since hardly anything of
            // it could be seen.
            EXPECT_GT(Part("mine", "Look/Picture").GetComponent<SpriteRenderer>()->GetBounds().Max().y,
                      edge + 0.2f)
                << toy << " in the " << box;
            DestroyNow(&Find("mine"));
        }
    }
}

// One egg goes through the whole kitchen here: broken into the bowl, beaten, tipped into the pan
// and eaten. Each stage needs the one before it, so the order cannot be changed.
TEST_F(PlainUses, AnEggBreaksIntoTheBowlWhereAWhiskBeatsItAndGetsIntoThePan) {
    Put("bowl", {1, 0.8f});
    Bring("things/egg.json", 3);
    Put("mine", MiddleOf("bowl") + Vector2{0, 0.5f});
    EXPECT_EQ(Part("mine", "Look/Picture").GetComponent<SpriteRenderer>()->sprite->GetName(), "egg-fried");
    // The egg gets a name of its own because the whisk is about to be "mine". Everything below
    // finds it as "egg", wherever it hangs by then.
    Find("mine").SetName("egg");
    Bring("things/whisk.json", 3);
    // Hold leaves the finger down, so that the whisk can turn over and beat while it is held. It
    // has to be let go before the next thing is taken.
    Hold("mine", MiddleOf("bowl") + Vector2{0.2f, 0.8f});
    Play(0.5f);
    // std::remainder folds the angle into -180 to 180, so that upside down is near either end. An
    // angle of 190 becomes -170, whose size of 170 passes, while an upright 350 becomes -10 and
    // fails.
    EXPECT_GT(std::abs(std::remainder(Part("mine", "Look").GetLocalAngle(), 360)), 160) << "its head is down";
    EXPECT_TRUE(Part("egg", "Look/Picture/Beaten").GetComponent<SpriteRenderer>()->IsEnabled());
    LetGo();
    Put("mine", {5, 0.8f});
    Put("pan", {3, 0.8f});
    // The bowl is gripped 0.35 below its middle. The same offset is added to the target, so it
    // cancels out: the finger goes to 0.55 above the pan's middle, and the bowl's middle to 0.9
    // above it.
    const Vector2 foot{0, -0.35f};
    Hold("bowl", MiddleOf("pan") + Vector2{-0.4f, 0.9f} + foot, foot);
    // Asks for any depth below the pan, as the egg may hang in a part of it and not directly on
    // the pan itself.
    EXPECT_TRUE(Find("egg").GetTransform().IsChildOf(Find("pan").GetTransform()));
    LetGo();
    for (int bite = 0; bite < 2; ++bite) {
        // The bite is sent straight to the food, without a mouth, so that only the change of the
        // pictures is tested here.
        Find("egg").GetComponent<FoodItem>()->DispatchConsumingEvent();
        Play(0.2f);
        const auto& left = *Part("egg", "Look/Picture").GetComponent<SpriteRenderer>();
        const auto& beaten = *Part("egg", "Look/Picture/Beaten").GetComponent<SpriteRenderer>();
        const Rect look = left.GetBounds();
        int white = 0;
        // Goes over the picture in steps of 0.02 and counts the points where the egg shows but its
        // beaten layer does not. Each point stands for 0.0004 square units, so fewer than 30 of
        // them allow a thin rim of less than 0.012, but no bite in which the two layers differ.
        for (float x = look.x; x < look.Max().x; x += 0.02f)
            for (float y = look.y; y < look.Max().y; y += 0.02f)
                white += IsSeenAt(left, {x, y}) && !IsSeenAt(beaten, {x, y});
        EXPECT_LT(white, 30) << "is beaten to its end";
    }
}

// Holds somebody over the same spot of the room twice, first with the chair out of view and then
// with it in view. Only the view differs, so it alone decides whether the seat becomes the goal.
TEST_F(PlainUses, NoSeatBeyondTheEdgeOfTheViewTakesWhoIsToGoFurther) {
    const Vector2 seat = Part("chair", "Seat").GetPosition();
    Bring("people/mum.json", seat.x + 5);
    See(seat + Vector2{7, 0});
    // Asks the one who is held for the goal of the drag, since the finger is still down and
    // nothing has been let go that a place could hold.
    const auto isTaken = [] {
        return Find("mine").GetComponent<DraggableSocketHandler>()->GetGoal() != nullptr;
    };
    Hand::Hold(MiddleOf("mine"), seat + Vector2{0.3f, 0.9f});
    EXPECT_FALSE(isTaken());
    See(seat);
    // The finger lives on the screen, and See has just moved the view. The same spot of the room
    // is at other screen coordinates now, so the finger has to be moved there to be over the seat
    // again.
    Input::Move(0, OnScreen(seat + Vector2{0.3f, 0.9f}));
    Play(0.1f);
    EXPECT_TRUE(isTaken());
    LetGo();
}

TEST_F(PlainUses, AFingerOnASeatSeatsWhomItHolds) {
    for (const auto& [room, furniture, seat] : {std::tuple{"ShipInterior", "fish-barrel", "Bath"},
                                                {"garden", "fountain", "Bath"},
                                                {"beach", "slide", "Top"},
                                                {"ShipExterior", "boat-run", "Berth"}}) {
        SCOPED_TRACE(furniture);
        GoTo(room);
        const Vector2 place = Part(furniture, seat).GetPosition();
        Bring("people/mum.json", place.x + 3);
        // By her tail, belly or head; and with her belly, or her tail, over the seat.
        for (const auto& [grip, height] :
             {std::pair{-1.4f, 0.2f}, {0.f, 0.2f}, {1.4f, 0.2f}, {1.4f, 1.3f}, {1.4f, 1.8f}}) {
            // The finger goes to the given height above the seat and grips her that far from her
            // middle. With grip 1.4 and height 1.8 her middle is 0.4 above the seat; with 1.4 and
            // 0.2 it is 1.2 below it. Both must seat her, because the finger is on or near the
            // seat or her body is.
            Hold("mine", place + Vector2{0, height}, {0, grip});
            LetGo(0.5f);
            EXPECT_EQ(HolderOf("mine"), seat) << grip << " " << height;
            // Puts her back beside the furniture, so that the next grip has to seat her anew and
            // does not just find her still sitting.
            Put("mine", {place.x + 3, 2});
        }
        // Held by the middle, 0.9 below the seat, neither the finger nor her body asks for it.
        // This is the counterpart to the grips above, where she was as low but held by the head.
        Put("mine", place - Vector2{0, 0.9f});
        EXPECT_NE(HolderOf("mine"), seat) << "but stands before it";
        // No test looks this name up. It only frees "mine" for the next copy, while the one before
        // stays in the room.
        Find("mine").SetName("brought before");
    }
}

TEST_F(PlainUses, WhoSitsAmongPlacesForToysIsDressedAfterARestart) {
    GoTo("W2_CampsiteRoom");
    DestroyNow(&Find("tin"));
    const Vector2 seat = Part("target-log", "Seat Left").GetPosition();
    Bring("people/mum.json", seat.x + 3);
    Put("mine", seat);
    StartAnew();
    // The renaming comes after the restart, so it is the restored mum who sits there when the
    // shirt arrives.
    Find("mine").SetName("mum again");
    Bring("clothes/shirt-stars.json", seat.x + 3);
    // Let go over the seat, the shirt could also go to one of the places for toys around her. It
    // has to end on her body.
    Put("mine", seat + Vector2{0, 0.4f});
    EXPECT_EQ(HolderOf("mine"), "Torso Socket");
}

TEST_F(PlainUses, AGlassOnTheLapKeepsNoShirtAway) {
    GoTo("W2_WitchHut");
    const Vector2 seat = Part("trunk", "Seat").GetPosition();
    // The order makes the case: the glass is on the trunk first, then she sits down where it is,
    // and the shirt comes last, to a spot where both are near.
    for (const auto& [thing, height] : {std::pair{"things/glass.json", 0.6f},
                                        {"people/mum.json", 0.5f},
                                        {"clothes/shirt-stars.json", 0.9f}}) {
        Bring(thing, seat.x - 3);
        Put("mine", seat + Vector2{0, height});
        // The shirt stays "mine", because the expectation after the loop asks for it. The thing is
        // a const char*, so it is made a std::string to compare the text and not two pointers.
        if (std::string(thing) != "clothes/shirt-stars.json") Find("mine").SetName("brought before");
    }
    EXPECT_EQ(HolderOf("mine"), "Torso Socket");
}

TEST_F(PlainUses, ThingsStandWhereNobodyClimbsUp) {
    for (const auto& [room, name] :
         {std::pair{"menu", "Left Sill"}, {"garden", "Left Sill"}, {"garden", "Ledge"}}) {
        SCOPED_TRACE(std::string(room) + ", " + name);
        GoTo(room);
        const Vector2 place = PositionOf(Find(name));
        Bring("things/bunny.json", place.x - 1.5f);
        // The bunny is let go to the right and the people below at the middle, so that it is not
        // simply in their way.
        Put("mine", place + Vector2{0.7f, 0.7f});
        EXPECT_EQ(HolderOf("mine"), name);
        // The lossy scale includes the scales of all parents. A sill that is stretched must not
        // stretch what stands on it, so 1 has to come out, within a thousandth.
        EXPECT_NEAR(Find("mine").GetTransform().GetLossyScale().x, 1, 1e-3f);
        Find("mine").SetName("brought before");
        Bring("people/mum.json", place.x - 3);
        // From just above the sill to well over it, she has to come down to a height below 2 each
        // time.
        for (const float height : {0.2f, 1.f, 2.f}) {
            Put("mine", place + Vector2{0, height});
            EXPECT_LT(PositionOf(Find("mine")).y, 2) << height;
        }
        Find("mine").SetName("brought before");
    }
    GoTo("bedroom");
    // The sill and the bed are both near this spot, and the sill has to win.
    const Vector2 aboveBed = PositionOf(Find("Sill")) + Vector2{0.5f, 0.8f};
    Bring("things/milk.json", aboveBed.x + 4);
    Put("mine", aboveBed);
    EXPECT_EQ(HolderOf("mine"), "Sill");
}

TEST_F(PlainUses, WhatIsPutBackALittleLowIsOnItsBoardAgain) {
    // The first pair settles the type as a std::vector of const char*, which lets the other rows
    // write their lists in plain braces.
    for (const auto& [room, things] : {std::pair{"kitchen", std::vector{"flour", "blue-tin", "jug", "honey"}},
                                       {"cabin", {"crab"}},
                                       {"W2_WitchHut", {"brew-glass"}}}) {
        GoTo(room);
        for (const char* thing : things) {
            // The holder is asked for before the thing is touched, so the test knows no names of
            // boards and goes on working when a thing is given another one.
            const std::string board = HolderOf(thing);
            Put(thing, MiddleOf(thing) - Vector2{0, 0.3f});
            EXPECT_EQ(HolderOf(thing), board) << thing;
        }
    }
}

TEST_F(PlainUses, AFingerOnATablesEdgePutsThingsOnIt) {
    for (const auto& [room, table, thing] :
         {std::tuple{"ShipInterior", "Barrel Table", "compass"}, {"kitchen", "table", "milk"}}) {
        SCOPED_TRACE(table);
        GoTo(room);
        const Rect top = Find(table).GetComponent<Collider2D>()->GetBounds();
        // A point 0.2 below the top of the table, thus on its front. Let go there by the middle, a
        // thing is too low to fall onto the table and has to be lifted onto it.
        const Vector2 edge{top.Center().x, top.Max().y - 0.2f};
        Bring("things/" + std::string(thing) + ".json", edge.x + 3);
        Put("mine", edge);  // by its middle
        EXPECT_EQ(HolderOf("mine"), table);
        Find("mine").SetName("on it");
        Bring("people/mum.json", edge.x + 3);
        // The same point that put the small thing on the table must leave her on the floor.
        Put("mine", edge);
        EXPECT_NE(HolderOf("mine"), table) << "who is as tall as a table stands before it";
        Find("mine").SetName("brought before");
    }
    // The last round of the loop ended in the kitchen, where this chair is. Here the milk is let
    // go 0.4 below the top, against 0.2 at the tables, and that is too low to be lifted.
    const Rect chair = Find("chair").GetComponent<Collider2D>()->GetBounds();
    Bring("things/milk.json", chair.x - 3);
    Put("mine", {chair.Center().x, chair.Max().y - 0.4f});
    EXPECT_NE(HolderOf("mine"), "chair") << "nor does it jump up from the floor";
}

TEST_F(PlainUses, WhoBathesInTheBarrelTakesThingsInTheHand) {
    GoTo("ShipInterior");
    const Vector2 bath = Part("fish-barrel", "Bath").GetPosition();
    Bring("people/boy.json", bath.x + 3);
    Put("mine", bath + Vector2{0, 0.2f});
    // An ASSERT, because the rest says nothing about bathing if he is not in the bath.
    ASSERT_EQ(HolderOf("mine"), "Bath");
    Put("pirate-key", PositionOf(Find("Hand Left Socket")) + Vector2{0, 0.3f});
    EXPECT_EQ(HolderOf("pirate-key"), "Hand Left Socket");
}

TEST_F(PlainUses, NothingMovesBeforeTheFaceOfWhoSitsAmongThings) {
    GoTo("attic");
    // No finger is needed to seat her: she is brought right above the trunk and comes down onto
    // it, which the next line makes sure of.
    Bring("people/mum.json", PositionOf(Find("trunk")).x);
    ASSERT_EQ(HolderOf("mine"), "Seat");
    const Vector2 book = PositionOf(Find("book"));
    // The drum is let go above the book, where it would be in her way or push the book aside. It
    // has to find room on the trunk while the book keeps its exact position.
    Put("drum", book + Vector2{0, 0.6f});
    EXPECT_EQ(HolderOf("drum"), "trunk");
    EXPECT_EQ(PositionOf(Find("book")), book);
}

TEST_F(PlainUses, TheBearAndToysWearHatsAndGlasses) {
    GoTo("kitchen");
    Bring("clothes/sun-hat.json");
    Put("mine", PositionOf(Find("bear")) + Vector2{0, 0.9f});
    EXPECT_EQ(HolderOf("mine"), "Head");
    GoTo("playroom");
    for (const std::string toy : {"teddy", "bunny", "elephant", "duck"}) {
        // One hat wanders from toy to toy, so each head also has to give it up to the next.
        Put("hat", Part(toy, "Look/Head").GetPosition());
        // HolderOf would say "Head" for each of these toys. Comparing the parent itself tells
        // whose head it is.
        EXPECT_EQ(Find("hat").GetTransform().GetParent(), &Part(toy, "Look/Head")) << toy;
    }
    for (const std::string toy : {"teddy", "bunny"}) {
        Bring("clothes/glasses.json");
        Put("mine", Part(toy, "Look/Eyes").GetPosition());
        EXPECT_EQ(Find("mine").GetTransform().GetParent(), &Part(toy, "Look/Eyes")) << toy;
        Find("mine").SetName("worn");
    }
}

// The bite belongs to the moment of letting go, not to the place where the apple comes to lie. The
// holder is therefore the water or a shelf, and still exactly one bite is gone.
TEST_F(PlainUses, AnimalsBiteWhatIsLetGoAtTheirMouthsWhereverItLandsThen) {
    for (const auto& [room, animal, mouth, place] :
         {std::tuple{"garden", "Frog", "Look/Mouth", "Water"}, {"playroom", "duck", "Beak", "Upper Left"}}) {
        SCOPED_TRACE(animal);
        GoTo(room);
        Bring("things/apple.json");
        Put("mine", Part(animal, mouth).GetPosition());
        EXPECT_EQ(HolderOf("mine"), place);
        EXPECT_EQ(Part("mine", "Look/Picture").GetComponent<SpriteRenderer>()->sprite->GetName(),
                  "apple-bitten-1");
        DestroyNow(&Find("mine"));
    }
}

TEST_F(PlainUses, WhoIsPattedTiltsItsHead) {
    for (const auto& [room, animal] : {std::pair{"kitchen", "bear"}, {"bathroom", "Dog"}}) {
        GoTo(room);
        // The tilt has to be looked at soon after the tap: a second of play later the angle must
        // be exactly 0 again.
        Tap(PositionOf(Find(animal)) + Vector2{0, 0.4f}, 0.15f);
        EXPECT_NE(Find(animal).GetTransform().GetLocalAngle(), 0) << animal;
        Play(1);
        EXPECT_EQ(Find(animal).GetTransform().GetLocalAngle(), 0) << animal;
    }
}

TEST_F(PlainUses, TheFlowerInTheVaseIsWatered) {
    GoTo("playroom");
    Bring("things/watering-can.json");
    Hold("mine", PositionOf(Find("vase")) + Vector2{0.3f, 2});
    Play(1);
    // It is the "Look" inside the can that turns while it is held over the flower, so the angle is
    // read there and not from the can itself.
    EXPECT_NE(Part("mine", "Look").GetLocalAngle(), 0);
    LetGo();
}

TEST_F(PlainUses, TheHouseAnswersATouchFromOutside) {
    GoTo("menu");
    // The sign is reached through the text on it, whose parent it is.
    const GameObject &sign = *Find("Greeting").GetParent(), &chimney = Find("Chimney");
    Tap(PositionOf(sign), 0.1f);
    EXPECT_NE(sign.GetTransform().GetLocalAngle(), 0);
    Tap(PositionOf(chimney), 0.5f);
    EXPECT_TRUE(chimney.GetComponent<ParticleSystem>()->IsEmitting());
}

TEST_F(PlainUses, WhoeverIsPutBesideASeatOrABedStaysUp) {
    struct Place {
        std::string room, furniture, part;
        Vector2 beside;
    };
    for (const Place& place :
         {Place{"kitchen", "chair", "Seat", {-1.3f, 0.5f}}, {"bedroom", "bed", "Pillow", {2.5f, 1.3f}}}) {
        SCOPED_TRACE(place.furniture);
        GoTo(place.room);
        Bring("people/mum.json");
        const Vector2 middle = Part(place.furniture, place.part).GetPosition();
        Put("mine", middle + Vector2{0, 0.5f});
        EXPECT_EQ(HolderOf("mine"), place.part);
        // From the seat straight to a spot beside it: 1.3 away from the chair, or 2.5 along the
        // bed and 1.3 above the pillow. The place must not draw its last guest back from there.
        Put("mine", middle + place.beside);
        EXPECT_NE(HolderOf("mine"), place.part);
    }
}

// The toy has the seat first, and then somebody is let go at the very same spot. The seat has to
// change hands, and the toy must end in the right hand instead of on the floor or behind them.
TEST_F(PlainUses, WhoSitsDownWhereAToyIsTakesItInTheirArms) {
    for (const auto& [room, furniture, part] : {std::tuple{"kitchen", "chair", "Seat"},
                                                {"harbour", "high-chair", "Seat"},
                                                {"beach", "see-saw", "Left Arm/Left Seat"},
                                                {"beach", "rocking-horse", "Horse/Saddle"},
                                                {"reef", "turtle", "Saddle"}})
        for (const char* who : {"people/mum.json", "people/baby.json"}) {
            SCOPED_TRACE(std::string(furniture) + who);
            GoTo(room);
            // Already 0.6 above the seat; each Put below adds another 0.6, so both are let go 1.2
            // above it.
            const Vector2 seat = Part(furniture, part).GetPosition() + Vector3{0, 0.6f};
            Bring("things/teddy.json");
            Put("mine", seat + Vector2{0, 0.6f});
            Find("mine").SetName("toy");
            Bring(who);
            Put("mine", seat + Vector2{0, 0.6f});
            // Some of the parts are paths, such as "Horse/Saddle", which no holder's name would
            // equal, so the parent object is compared.
            EXPECT_EQ(Find("mine").GetParent(), &Part(furniture, part).GetGameObject());
            EXPECT_EQ(HolderOf("toy"), "Hand Right Socket");
            // The toy goes first because it hangs in the hand of the other. Both names are needed
            // again in the next round, which opens the same room for the second guest.
            for (const char* each : {"toy", "mine"}) DestroyNow(&Find(each));
        }
}

TEST_F(PlainUses, ABabyBehindTwoBooksTakesThem) {
    GoTo("W2_WitchHut");
    Bring("people/baby.json", 4);
    Put("mine", PositionOf(Find("trunk")) + Vector2{0, 1.7f});
    EXPECT_EQ(HolderOf("mine"), "Seat");
    // The books belong to the room and were there before the baby. It is enough that they hang
    // somewhere below it, in whichever hand.
    for (const char* book : {"star-recipes", "moon-recipes"})
        EXPECT_TRUE(Find(book).GetTransform().IsChildOf(Find("mine").GetTransform())) << book;
}

TEST_F(PlainUses, NobodyStandsOnAChairBeforeWhoSitsThere) {
    const Vector2 seat = Part("chair", "Seat").GetPosition();
    Bring("people/mum.json");
    Put("mine", seat + Vector2{0, 0.5f});
    Find("mine").SetName("sitter");
    Bring("people/boy.json", seat.x - 2);
    Put("mine", seat + Vector2{0, 2});
    EXPECT_EQ(HolderOf("sitter"), "Seat");
    // The chair itself and its "Seat" are two holders. The boy may have neither: the seat is
    // taken, and standing on the chair he would cover the sitter.
    EXPECT_NE(HolderOf("mine"), "chair");
}

TEST_F(PlainUses, WhatIsTooLargeForABabyToWearStandsNotBeforeItsFace) {
    const Vector2 seat = Part("high-chair", "Seat").GetPosition();
    Bring("people/neighbour-baby.json");
    Put("mine", seat + Vector2{0, 0.5f});
    ASSERT_EQ(HolderOf("mine"), "Seat");
    Put("apron", MiddleOf("mine"));
    // The apron is let go right on the baby. As it cannot be worn, it must not stay on the chair
    // before it either.
    EXPECT_NE(HolderOf("apron"), "high-chair");
}

TEST_F(PlainUses, AToySitsOnAChairWhoseFrontItsFeetTouch) {
    for (const char* chair : {"chair", "high-chair"}) {
        const Rect seat = Find(chair).GetComponent<BoxCollider2D>()->GetBounds();
        Bring("things/bunny.json");
        // The way from the toy's position, which is at its feet, to its middle. Put works with the
        // middle, so adding this brings the feet to the wanted point: with a seat at 1.5 they are
        // at 1.25, and have to be lifted to within 0.05 of 1.5.
        const Vector2 middle = MiddleOf("mine") - PositionOf(Find("mine"));
        Put("mine", Vector2{seat.Center().x, seat.Max().y - 0.25f} + middle);
        EXPECT_EQ(HolderOf("mine"), chair);
        EXPECT_NEAR(PositionOf(Find("mine")).y, seat.Max().y, 0.05f);
        DestroyNow(&Find("mine"));
    }
}

TEST_F(PlainUses, WhoeverIsPutOntoSomebodyHidesNoFace) {
    struct Place {
        std::string room, furniture, part;
        float height;
    };
    for (const Place& place : {Place{"kitchen", "chair", "Seat", 1},
                               {"bedroom", "bed", "Pillow", 0.5f},
                               {"garden", "bench", "Seat Left", 1},
                               {"garden", "pond", "Shallows/Bank", 0.2f},
                               {"garden", "fountain", "Bath", 1}}) {
        SCOPED_TRACE(place.furniture);
        GoTo(place.room);
        const Transform& seat = Part(place.furniture, place.part);
        // Both are let go at this one point, so the second surely comes down onto the first unless
        // somebody makes room.
        const Vector2 there = seat.GetPosition() + Vector3{0.2f, place.height};
        const float free = place.room == "garden" ? 6.5f : 0.5f;  // of a blanket on which they would sit
        Bring("people/baby.json", free);
        Put("mine", there);
        EXPECT_EQ(Find("mine").GetParent(), &seat.GetGameObject());
        Find("mine").SetName("small");
        Bring("people/mum.json", free);
        Put("mine", there);
        // Which of the two has moved, and to which side, is left open. Only the distance of their
        // middles counts, and more than 1.1 keeps both faces in view.
        EXPECT_GT(std::abs(MiddleOf("mine").x - MiddleOf("small").x), 1.1f);
        for (const char* who : {"mine", "small"}) DestroyNow(&Find(who));
    }
}

TEST_F(PlainUses, WhatASitterTakesOffLiesOnTheFloor) {
    Bring("people/baby.json");
    Put("mine", Vector2(Part("chair", "Seat").GetPosition()) + Vector2{0, 0.5f});
    Find("mine").SetName("sitter");
    for (const char* suit : {"clothes/suit-yellow.json", "clothes/suit-mint.json"}) {
        Bring(suit);
        Put("mine", MiddleOf("sitter"));
        EXPECT_EQ(HolderOf("mine"), "Torso Socket");
        // Each suit is named after its own path, so the first can still be found after the second
        // has replaced it.
        Find("mine").SetName(suit);
    }
    // Bring hangs a copy below the floor's "Middle", so what lies on the floor again has "Middle"
    // as its parent and "floor" above that.
    EXPECT_EQ(Find("clothes/suit-yellow.json").GetParent()->GetParent()->GetName(), "floor");
}

TEST_F(PlainUses, WhoeverIsSetDownBeforeTheBedIsUp) {
    GoTo("bedroom");
    const Vector2 pillow = Part("bed", "Pillow").GetPosition();
    for (const char* who : {"people/girl.json", "people/mum.json"}) {
        SCOPED_TRACE(who);
        Bring(who);
        Put("mine", pillow);
        EXPECT_EQ(HolderOf("mine"), "Pillow");
        // To the side and 1.5 below the pillow, held by the middle: this is the floor before the
        // bed, where one stands.
        Put("mine", pillow + Vector2{2, -1.5f});
        EXPECT_NE(HolderOf("mine"), "Pillow");
        // By the head, let go over the blanket.
        Put("mine", pillow + Vector2{2, -0.8f}, {0, 0.8f});
        // Gripped 0.8 above the middle and let go 0.8 below the pillow, the middle is 1.6 below
        // it, lower than the 1.5 that left them standing before. So the place of the finger counts
        // here, not that of the body.
        EXPECT_EQ(HolderOf("mine"), "Pillow");
        Put("mine", pillow + Vector2{0.5f, -1.3f});  // where they would go to bed
        EXPECT_NE(HolderOf("mine"), "Pillow") << "gets up";
        Put("mine", pillow + Vector2{4, -1.5f});
        Find("mine").SetName("up");
    }
}

TEST_F(PlainUses, WhatCooksTakesAnyFood) {
    // Fixed points of the kitchen that are not looked up. When the oven or the stove moves, they
    // have to move too, here and in the other tests that repeat them.
    const Vector2 oven{-2.9f, 2.9f}, flap{-2.9f, 2.1f}, pan{13.6f, 5.2f};
    Tap(oven);
    Put("apple", oven);
    EXPECT_EQ(HolderOf("apple"), "Inside");
    // The oven is tapped at its middle before something goes in, and 0.8 lower before it cooks.
    Tap(flap);
    Play(3.5f);
    // Cooking tints the picture brown, which takes most from the blue. A value below 0.6 after 3.5
    // seconds shows that the heat has reached the food.
    EXPECT_LT(Part("apple", "Look/Picture").GetComponent<SpriteRenderer>()->color.b, 0.6f);
    Put("pan", {13.6f, 4.9f});
    Put("carrot", pan);
    EXPECT_EQ(HolderOf("carrot"), "Inside");
}

TEST_F(PlainUses, TheStoveRoastsWhatLiesOnItWithoutAPan) {
    const Vector2 burner{13.6f, 4.9f}, knob{13.6f, 3.7f};
    const auto blue = [](const std::string& food) {
        return Part(food, "Look/Picture").GetComponent<SpriteRenderer>()->color.b;
    };
    Hold("carrot", burner + Vector2{-1, 0.5f});
    Play(0.5f);
    // While it is held a unit to the left of the burner, the carrot's look has to stay within 0.3
    // of the finger. A burner that drew it in from there would show it up to a unit away.
    EXPECT_NEAR(Part("carrot", "Look").GetPosition().x, burner.x - 1, 0.3f) << "only carried past";
    Put("carrot", burner);
    Tap(knob);
    Play(3.5f);
    EXPECT_LT(blue("carrot"), 0.6f);
    // The pan comes to the very spot where the carrot lies. It has to get the burner, and the
    // carrot has to leave the grate; food that follows then goes into the pan.
    Put("pan", burner);
    EXPECT_EQ(HolderOf("pan"), "Burner");
    EXPECT_NE(HolderOf("carrot"), "Grate");
    Put("apple", {13.6f, 5.2f});
    EXPECT_EQ(HolderOf("apple"), "Inside");
}

TEST_F(PlainUses, NobodyLosesAJacketToTheWashingLine) {
    GoTo("garden");
    // Counts what he wears before he goes near the line. The reference stays good, because he is
    // only carried about and not replaced.
    const Socket& worn = *Find("teen-boy").GetComponent<CharacterController>()->socketData.outfit;
    const int clothes = worn.Count();
    for (const float height : {0.f, 0.5f, 1.f}) {
        // He is let go between 0.8 and 1.8 above the line's position, so that different parts of
        // him pass its pegs.
        Put("teen-boy", PositionOf(Find("washing-line")) + Vector2{0, 0.8f + height});
        EXPECT_EQ(worn.Count(), clothes) << height;
    }
}

TEST_F(PlainUses, NoHookPullsUpWhatIsPutBelowIt) {
    // The pan is let go below a hook and has to stand on the counter there, not jump up to hang.
    Put("pan", {-4.4f, 4.6f});
    EXPECT_EQ(HolderOf("pan"), "counter");
    GoTo("bedroom");
    Put("sun-hat", PositionOf(Find("mannequin")) + Vector2{0, 3});
    EXPECT_NE(HolderOf("sun-hat"), "Left");
}

TEST_F(PlainUses, MannequinsWearWigsBelowTheirHatsAndScarvesRoundTheirNecks) {
    GoTo("bedroom");
    for (const char* stand : {"mannequin", "mannequin-baby"}) {
        // The wig comes before the hat, which then has to find its own socket over it. The same
        // three things are taken from the first stand to the second, so they must also come off
        // again.
        for (const auto& [thing, place] : {std::pair{"wig", "Wig Socket"},
                                           {"sun-hat", "Hat Socket"},
                                           {"scarf", "Figure/Torso/Neck Socket"}}) {
            Put(thing, Part(stand, place).GetPosition());
            // Both stands have sockets of the same names, so the parent is compared with the one
            // of this stand.
            EXPECT_EQ(Find(thing).GetTransform().GetParent(), &Part(stand, place))
                << thing << " on " << stand;
        }
    }
}

TEST_F(PlainUses, TheDivingHelmetGoesOverAMannequinsHead) {
    GoTo("bedroom");
    for (const char* stand : {"mannequin", "mannequin-baby"}) {
        Put("diving-helmet", Part(stand, "Hat Socket").GetPosition());
        const Rect helmet = Part("diving-helmet", "Look/Picture").GetComponent<SpriteRenderer>()->GetBounds();
        const Rect knob = Part(stand, "Knob").GetComponent<SpriteRenderer>()->GetBounds();
        // Together the two lines say that the helmet encloses the knob: it begins below the knob's
        // lower edge, and its middle is above the knob's top. With a knob from 3 to 3.2, the
        // helmet must start below 3 and have its middle above 3.2.
        EXPECT_LT(helmet.y, knob.y) << stand;
        EXPECT_GT(helmet.Center().y, knob.Max().y) << stand;
    }
}

TEST_F(PlainUses, FoodFindsRoomInTheTraysRackWithAndWithoutTheTray) {
    const Vector2 rack = PositionOf(Find("tray-rack"));
    // With the tray in the rack, the pizza lies on the tray's "Load", whether it is let go a
    // little below the rack's position or above it.
    for (const float height : {-0.1f, 0.1f}) {
        Put("pizza", rack + Vector2{0, height});
        EXPECT_EQ(HolderOf("pizza"), "Load") << height;
    }
    // Once the tray is out, the rack itself has to take food, and the holder is its own "Inside".
    Put("tray", {0.5f, 2});
    Put("cheese", rack);
    EXPECT_EQ(HolderOf("cheese"), "Inside");
}

TEST_F(PlainUses, APanHeldByItsHandleStandsBetweenTheSinksWalls) {
    const Rect basin = Part("sink", "Place").GetComponent<BoxCollider2D>()->GetBounds();
    for (const float x : {-0.2f, 0.f, 0.8f}) {
        // The finger holds the handle, 0.7 to the right of the middle. At x = -0.2 the pan's
        // middle is therefore 0.9 left of the basin's, at 0.8 only 0.1 right of it. Wherever it is
        // let go, both ends of its picture have to come between the walls.
        Put("pan", basin.Center() + Vector2{x, 0}, {0.7f, 0});
        const Rect look = Part("pan", "Look/Picture").GetComponent<SpriteRenderer>()->GetBounds();
        EXPECT_GT(look.x, basin.x) << x;
        EXPECT_LT(look.Max().x, basin.Max().x) << x;
    }
}

TEST_F(PlainUses, ATrayOfDoughBakesInTheOven) {
    const Vector2 oven{-2.9f, 2.9f}, flap{-2.9f, 2.1f};
    Put("tray", {0.5f, 2});
    Put("pizza", MiddleOf("tray") + Vector2{0, 0.3f});
    EXPECT_EQ(HolderOf("pizza"), "Load");
    Tap(oven);
    Put("tray", oven);
    EXPECT_EQ(HolderOf("tray"), "Inside");
    Tap(flap);
    Play(3.5f);
    // The pizza never touches the oven itself, only the tray in it, and still has to turn brown.
    EXPECT_LT(Part("pizza", "Look/Picture").GetComponent<SpriteRenderer>()->color.b, 0.7f);
    Tap(oven);
    Put("pizza", {0.5f, 2});
    for (const float height : {0.f, -0.1f}) {  // right onto the tray in there
        // The tray has stayed in the oven, so two places are possible here. The pizza has to
        // choose the tray's "Load" and not the oven's "Inside".
        Put("pizza", oven + Vector2{0, height});
        EXPECT_EQ(HolderOf("pizza"), "Load") << height;
        Tap(oven);
        Put("pizza", {0.5f, 2});
    }
}

TEST_F(PlainUses, ABowlTakesFoodButNoGlass) {
    for (const auto& [thing, height, fits] : {std::tuple{"things/egg.json", 0.f, true},
                                              {"things/cookie.json", 0.8f, true},
                                              {"things/glass.json", 0.f, false}}) {
        Bring(thing);
        Put("mine", MiddleOf("bowl") + Vector2{0, height});
        // Compares two truth values, so that one line can check both what goes into the bowl and
        // what must stay out.
        EXPECT_EQ(HolderOf("mine") == "Inside", fits) << thing;
        Find("mine").SetName("brought before");
    }
}

TEST_F(PlainUses, NobodyThrowsAwayWhatTheyAreGiven) {
    GoTo("garden");
    const Vector2 bin = PositionOf(Find("bin"));
    Bring("people/girl.json", bin.x);
    Put("mine", bin + Vector2{0, 0.9f});
    const auto& girl = *Find("mine").GetComponent<CharacterController>();
    const Vector2 face = girl.head->GetTransform().GetPosition();
    // Makes sure that she really stands at the bin; otherwise the seeds would miss it for a reason
    // that has nothing to do with her.
    EXPECT_NEAR(face.x, bin.x, 0.6f);
    Put("seeds-lemon", face);
    EXPECT_NE(HolderOf("seeds-lemon"), "Inside");
    // With her out of the way, the same seeds do go into the bin. Without this second half, a bin
    // that takes nothing would pass too.
    Put("mine", bin - Vector2{4, 0});
    Put("seeds-lemon", bin + Vector2{0, 1.8f});
    EXPECT_EQ(HolderOf("seeds-lemon"), "Inside");
}

TEST_F(PlainUses, TheBinOpensForThingsButNotForPeople) {
    for (const auto& [path, opens] : {std::pair{"people/boy.json", false}, {"things/apple.json", true}}) {
        Bring(path);
        Hold("mine", PositionOf(Find("bin")) + Vector2{0, 1.5f});
        EXPECT_EQ(Part("bin", "Open Lid").GetGameObject().IsActive(), opens) << path;
        // Moves the held one 3 to the side before letting go, so that it does not fall into the
        // bin and can be destroyed as "mine".
        Input::Move(0, OnScreen(PositionOf(Find("bin")) + Vector2{-3, 1.5f}));
        LetGo();
        DestroyNow(&Find("mine"));
    }
}

TEST_F(PlainUses, WhatIsTallFitsBelowTheBinsLid) {
    Bring("things/toothbrush.json", PositionOf(Find("bin")).x - 2);
    Put("mine", PositionOf(Find("bin")) + Vector2{0, 1.8f});
    EXPECT_EQ(HolderOf("mine"), "Inside");
    const auto topOf = [](const Transform& part) {
        return part.GetComponent<SpriteRenderer>()->GetBounds().Max().y;
    };
    // The holder alone does not show whether the brush sticks out. Its picture has to end below
    // the top of the closed lid.
    EXPECT_LT(topOf(Part("mine", "Look/Picture")), topOf(Part("bin", "Lid")));
}

TEST_F(PlainUses, ATinOpensAndTakesFood) {
    const Vector2 tin = MiddleOf("blue-tin"), bottom = tin - Vector2{0, 0.3f};
    Tap(tin);
    Bring("things/cookie.json");
    Put("mine", tin + Vector2{0, 0.4f});
    EXPECT_EQ(HolderOf("mine"), "Inside");
    Tap(bottom);
    // Closing the tin takes the cookie out of the scene. It has to be remembered through the
    // restart and be back when the tin is opened.
    EXPECT_FALSE(IsThere("mine"));
    StartAnew();
    Tap(bottom);
    EXPECT_TRUE(IsThere("mine"));
}

TEST_F(PlainUses, AnimalsAreHungry) {
    // Three texts of one type per row, so a std::array serves where other tests need a tuple.
    for (const auto& [room, animal, mouth] : {std::array{"playroom", "bunny", "Look/Mouth"},
                                              {"garden", "pond", "Shallows/Frog/Look/Mouth"},
                                              {"garden", "snail", "Look/Picture/Head/Mouth"},
                                              {"garden", "nest", "Left/Blue/Beak"},
                                              {"reef", "wandering-fish", "Mouth"},
                                              {"W2_Garden", "fairy", "Look/Mouth"}}) {
        GoTo(room);
        Bring("things/apple.json");
        const Vector2 place = Part(animal, mouth).GetPosition();
        // Brings the mouth into view before the finger goes there. A mouth at height 6 moves the
        // camera up to 6, while one at height 1 leaves it at 3.84, its lowest.
        Camera::GetMain()->GetTransform().SetPosition(
            {place.x, std::max(place.y, 3.84f), -10});  // or up a tree
        Hold("mine", place);
        // The apple is eaten while it is still held, unlike in the test of animals that bite when
        // it is let go. How many bites a second brings is left open, so any sprite but the whole
        // apple will do.
        Play(1);
        EXPECT_NE(Part("mine", "Look/Picture").GetComponent<SpriteRenderer>()->sprite->GetName(), "apple");
        LetGo();
        Find("mine").SetName("brought before");
    }
}

TEST_F(PlainUses, AFairyWearsHats) {
    Bring("things/fairy.json", 7);
    Find("mine").SetName("fairy");
    Bring("clothes/witch-hat.json", 9);
    Put("mine", Part("fairy", "Look/Hat").GetPosition());
    EXPECT_EQ(HolderOf("mine"), "Hat");
}

TEST_F(PlainUses, TheBearLicksOutAHoneyJar) {
    Bring("things/honey.json");
    Hold("mine", {4.35f, 4.45f});
    Play(4);
    // Asked before LetGo, as the jar has to vanish in the hand once it is licked out. LetGo then
    // only lifts a finger that holds nothing.
    EXPECT_FALSE(IsThere("mine"));
    LetGo();
}

TEST_F(PlainUses, AMugTakesTea) {
    const Rect mug = Find("mug").GetComponent<Draggable>()->draggableCollider->GetBounds();
    // The teapot's middle is 0.35 beyond the mug's right edge. Aiming at the mug's middle instead
    // would not show that the place of the spout counts.
    Hold("teapot", {mug.Max().x + 0.35f, mug.Center().y + 0.3f});  // only its spout is over it
    Play(3);
    LetGo();
    EXPECT_GT(Find("mug").GetComponent<LiquidItem>()->GetPercent(), 0.3f);
}

TEST_F(PlainUses, AJugPoursFromAboveAGlass) {
    Put("glass", {24.5f, 1});
    // Measured after the glass has been moved, since the jug's spot is reckoned from it.
    const Rect glass = Find("glass").GetComponent<Draggable>()->draggableCollider->GetBounds();
    Hold("jug", {glass.Center().x + 0.7f, glass.Max().y - 0.3f});  // its spout is over the glass
    Play(3);
    LetGo();
    EXPECT_GT(Find("glass").GetComponent<LiquidItem>()->GetPercent(), 0.3f);
}

TEST_F(PlainUses, AnUmbrellaIsOpenInSomebodysHand) {
    Bring("things/umbrella.json");
    const auto isOpen = [] { return Part("mine", "Look/Picture/Open").GetGameObject().IsActive(); };
    EXPECT_FALSE(isOpen());
    Put("mine", PositionOf(Find("dad")) + Vector2{0.6f, 1.6f});
    // Either hand will do: the sockets are called "Hand Left Socket" and "Hand Right Socket", so
    // the first four letters are compared.
    EXPECT_EQ(HolderOf("mine").substr(0, 4), "Hand");
    EXPECT_TRUE(isOpen());
    EXPECT_GT(Part("mine", "Look/Picture/Open").GetComponent<SpriteRenderer>()->GetBounds().Max().y,
              Find("dad").GetComponent<Draggable>()->draggableCollider->GetBounds().Max().y + 1)
        << "above his head";
    StartAnew();
    // Nobody has put it into the hand again since the restart, so being open has to follow from
    // where it is and not only from the moment it was taken.
    EXPECT_TRUE(isOpen());
}

TEST_F(PlainUses, WhoStandsUnderAnotherOnesUmbrellaEats) {
    GoTo("playroom");
    LookAt(6);
    const auto middleOf = [](const GameObject& thing) {
        return thing.Need<Draggable>().draggableCollider->GetBounds().Center();
    };
    // The middle of the zone in which a socket takes things, which need not be where the socket
    // itself is.
    const auto reachOf = [](const Socket* place) { return place->zone->zoneCollider->GetBounds().Center(); };
    // Named in full because the fixture's own Bring hides this one, which takes a position and
    // gives the object back. With references, four things can be in the room without sharing the
    // name "mine".
    const GameObject& girl = RealHouse::Bring("people/girl.json", {7.22f, 1});
    const GameObject& boy = RealHouse::Bring("people/boy.json", {6, 1});
    const GameObject& umbrella = RealHouse::Bring("things/umbrella.json", {4, 1});
    Play(1);
    Carry(middleOf(umbrella), reachOf(boy.Need<CharacterController>().socketData.handLeft));
    const GameObject& apple = RealHouse::Bring("things/apple.json", {3, 0.6f});
    Play(1);
    // She stands 1.22 beside the boy, so his open umbrella reaches over her. It must not catch the
    // apple on its way to her mouth.
    Carry(middleOf(apple), reachOf(girl.Need<CharacterController>().socketData.mouth));
    EXPECT_NE(apple.GetComponentInChildren<SpriteRenderer>()->sprite->GetName(), "apple");
}

TEST_F(PlainUses, WhoeverIsLiftedOffAChairAndHeldBeforeItStands) {
    for (const std::string who : {"boy", "mum"}) {
        Bring("people/" + who + ".json", 10.5f);
        const Vector2 seat = Part("chair", "Seat").GetPosition();
        Put("mine", seat + Vector2{0, 0.8f});
        ASSERT_EQ(HolderOf("mine"), "Seat") << who;
        // Small moves up must not end the sitting, but a move down does. As she or he sits back in
        // the same position after this, the next Put is 0.6 below the seated middle.
        Put("mine", MiddleOf("mine") + Vector2{0, 0.3f});
        EXPECT_EQ(HolderOf("mine"), "Seat") << who << " is only lifted";
        Put("mine", MiddleOf("mine") - Vector2{0, 0.6f});
        EXPECT_NE(HolderOf("mine"), "Seat") << who;
        DestroyNow(&Find("mine"));
    }
}

TEST_F(PlainUses, PeopleAreHeavy) {
    // Waits a second for the pointer to come to rest. It turns towards negative angles as the load
    // grows, so the angle is negated, and folded into -180 to 180: 300 and -60 both read 60. A
    // load beyond half a turn would read as negative.
    const auto weigh = [] {
        Play(1);
        const float angle = Part("scales", "Dial/Pointer").GetLocalAngle();
        return std::remainder(-angle, 360.f);
    };
    // Takes the place for the feet, counted from the scales, and adds the way from the feet to the
    // middle, by which Put carries.
    const auto put = [](Vector2 feet) {
        Put("mine", PositionOf(Find("scales")) + feet + MiddleOf("mine") - PositionOf(Find("mine")));
    };
    Put("bowl", PositionOf(Find("scales")) + Vector2{0, 2});
    float lighter = weigh();
    EXPECT_GT(lighter, 50);
    Put("bowl", {0.5f, 1});
    // The order matters, as each has to weigh at least 5 more than the one before, beginning with
    // the bowl.
    for (const std::string who : {"baby", "neighbour-boy", "dad"}) {
        Bring("people/" + who + ".json");
        for (const float height : {1.3f, 0.3f}) {  // the tail may hang over the pan's edge
            put({0, height});
            EXPECT_EQ(HolderOf("mine"), "scales") << who << " at " << height;
        }
        EXPECT_GT(weigh(), lighter + 5) << who;
        lighter = weigh();
        // Dad stays on the scales, as the milk is to be put into his hand next.
        if (who != "dad") DestroyNow(&Find("mine"));
    }
    Put("milk", PositionOf(Find("mine")) + Vector2{0.6f, 1.6f});
    EXPECT_EQ(HolderOf("milk").substr(0, 4), "Hand");
    EXPECT_GT(weigh(), lighter + 2);
    // Now his feet are 0.7 below the scales and 1.1 beside them. His upper body still overlaps
    // them, but that must not count as weight.
    put({1.1f, -0.7f});
    EXPECT_NEAR(weigh(), 0, 1) << "his head is before them";
    put({0, 1.3f});
    Hold("mine", {0.5f, 1});
    // Only a tenth of a second passes before the room is left, so the pointer is still on its way
    // back. On return it has to show nothing, not the angle at which it was left.
    LetGo(0.1f);
    ComeBack();
    EXPECT_NEAR(weigh(), 0, 0.1f) << "though the child left while the pointer swung";
}

TEST_F(PlainUses, NobodyWalksOnWater) {
    GoTo("ShipExterior");
    Bring("people/neighbour-boy.json");
    Put("mine", Vector2(Part("boat-run", "Water").GetPosition()) + Vector2{1, 1.5f});
    EXPECT_LT(PositionOf(Find("mine")).y, 1.6f) << "but on the deck before it";
}

TEST_F(PlainUses, ClothesHangAboveWhoeverStandsBelow) {
    for (const std::string room : {"bathroom", "bedroom"}) {
        GoTo(room);
        const Vector2 hook = Part("rack", "Middle").GetPosition();
        // She is brought at the hook's own x, so the garment is let go over her and the hook has
        // to win.
        Bring("people/mum.json", hook.x);
        Find("mine").SetName("below");
        for (const std::string garment : {"apron", "shirt-mint"}) {
            Bring("clothes/" + garment + ".json", hook.x + 2.5f);
            const float height =
                Find("mine").GetComponent<Draggable>()->draggableCollider->GetBounds().height;
            // Half the garment's height below the hook, its upper edge is just at the hook. One
            // that is 1.6 high is let go with its middle 0.8 below.
            Put("mine", hook - Vector2{0, height / 2});
            EXPECT_EQ(HolderOf("mine"), "Middle") << garment << " in the " << room;
            // Let go at her middle, the same garment has to be worn, so the hook does not simply
            // take everything nearby.
            Put("mine", MiddleOf("below"));
            EXPECT_EQ(HolderOf("mine"), "Torso Socket") << garment << " in the " << room;
            DestroyNow(&Find("mine"));
        }
        DestroyNow(&Find("below"));
    }
    const Vector2 shelf = PositionOf(Find("Upper 4"));  // in the wardrobe
    DestroyNow(&Find("jacket-green"));
    // The loop ended in the bedroom, where the wardrobe is. Mum stands a unit to the left of the
    // shelf, near enough that she might have been dressed instead.
    Put("mum", {shelf.x - 1, 1});
    for (const std::string garment : {"shirt-mint", "scarf"}) {
        Bring("clothes/" + garment + ".json", shelf.x + 3);
        Put("mine", shelf + Vector2{0, 0.4f});
        EXPECT_EQ(HolderOf("mine"), "Upper 4") << garment << " beside her";
        DestroyNow(&Find("mine"));
    }
    Bring("clothes/scarf.json");
    Put("mine", MiddleOf("baby") + Vector2{0.4f, 0.2f});
    EXPECT_EQ(HolderOf("mine"), "Neck Socket") << "also of a small neck";
}

TEST_F(PlainUses, ABackpackHangsFromTheHookAboveDad) {
    GoTo("playroom");
    const Transform& hook = Part("rack", "Right");
    const Vector2 top = hook.GetPosition();
    Bring("people/dad.json", top.x);
    Put("bag", top - Vector2{0, 0.7f});
    // Many places could be called "Right", so the parent has to be this very hook.
    EXPECT_EQ(Find("bag").GetTransform().GetParent(), &hook);
}

TEST_F(PlainUses, AnUmbrellaHangsByItsCrook) {
    GoTo("playroom");
    const Vector2 hook = Part("rack", "Right").GetPosition();
    Put("umbrella", hook - Vector2{0, 0.9f});
    // The top of the picture, where the crook is, has to be within 0.1 of the hook, rather than
    // the middle of the umbrella.
    EXPECT_NEAR(Part("umbrella", "Look/Picture").GetComponent<SpriteRenderer>()->GetBounds().Max().y, hook.y,
                0.1f);
}

TEST_F(PlainUses, WhatIsLetGoHighAboveWhoSitsBeforeATableIsForTheirLap) {
    const Vector2 seat = Part("high-chair", "Seat").GetPosition();
    Bring("people/mum.json", seat.x - 2);
    Put("mine", seat + Vector2{0, 0.8f});
    ASSERT_EQ(HolderOf("mine"), "Seat");
    // Let go 4.3 above the seat, far over her head, the apple still has to come to rest on the
    // chair she sits on.
    Put("apple", seat + Vector2{0.35f, 4.3f});
    EXPECT_EQ(HolderOf("apple"), "high-chair");
}

TEST_F(PlainUses, WhatIsLetGoOverSomebodysHeadIsNotLostBehindThem) {
    struct Place {
        std::string room, furniture;
    };
    for (const Place& place : {Place{"harbour", "table"}, {"ShipExterior", "water-tub"}}) {
        SCOPED_TRACE(place.furniture);
        GoTo(place.room);
        const Vector2 middle = PositionOf(Find(place.furniture));
        Bring("people/mum.json", middle.x + 3);
        // The finger is at height 1.4 and a unit below her middle, which is thus at 2.4 when she
        // is let go before the furniture.
        Put("mine", {middle.x, 1.4f}, {0, -1});  // by the tail
        Find("mine").SetName("before it");
        const float head =
            Find("before it").GetComponent<Draggable>()->draggableCollider->GetBounds().Max().y;
        Bring("things/apple.json", middle.x + 3);
        Put("mine", {middle.x, head + 0.6f});
        // The apple has to come down before her, at most 0.1 above her own position. Higher up it
        // would lie on the furniture behind her, where she hides it.
        EXPECT_LT(PositionOf(Find("mine")).y, PositionOf(Find("before it")).y + 0.1f);
        DestroyNow(&Find("mine"));
    }
}
