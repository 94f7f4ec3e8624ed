/*
 * Plays through the island with simulated touches: rows of totems that release gifts of their
 * colour, a cave that takes the toy whose shadow it shows, rocks that a pickaxe breaks down to the
 * gold, and a boat that keeps toys in their places. The helpers reach parts by their path below a
 * named object and read the state from sockets, active flags and sprites. The shadow's sprite
 * bears the name of the wanted toy, so WaitForShadow tells a test what to drop into the cave.
 * StartAnew and trips to other scenes check what is kept.
 */
#include "content/second-world/VelmoraTwoPeterPanShadow.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/particles/ParticleSystem.h"
#include "framework/core/Holding.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "tests/assets/BigRoom.h"

namespace {

// An open spot to drop things on. Several tests compare x with it exactly, so it must stay clear
// of sockets that would pull a toy aside.
constexpr Vector2 Sand{-2.2f, 0.8f};

class SkullIslandScene : public BigRoom {
protected:
    SkullIslandScene() : BigRoom("W2_SkullIsland") {}

    // Both totem rows have a "stone-giver" with the same inner names, so a part is looked up below
    // its own row. The path must exist, as the result isn't checked.
    static GameObject& In(const std::string& whole, std::string_view part) {
        return Find(whole).GetTransform().Find(part)->GetGameObject();
    }
    // Looks the totem up anew for each tap. A count of zero or less taps nothing.
    static void TapTotem(const std::string& row, const std::string& totem, int times) {
        while (times-- > 0) Tap(PositionOf(In(row, totem)));
    }
    // Null while the mouth is empty, and tests use that as the sign for it. TakeGift follows the
    // pointer unchecked, so it needs a gift to be there.
    static Draggable* GiftOf(const std::string& row) {
        return In(row, "stone-giver/Throat/Gift").GetComponentInChildren<Draggable>();
    }
    // Only tries to take the gift: if the totems don't have its colour it stays in the mouth, so
    // callers check afterwards.
    static void TakeGift(const std::string& row) {
        Hold(GiftOf(row)->draggableCollider->GetBounds().Center(), Sand);
        LetGo();
    }

    static void MakeJelly() {
        EXPECT_FALSE(GiftOf("Jelly Totems"));
        TapTotem("Jelly Totems", "Third Totem", 1);
        ASSERT_TRUE(GiftOf("Jelly Totems"));
    }

    // A piece counts as folded once it is turned more than 45 degrees about the y axis, so it
    // needn't have come fully to rest.
    static bool IsFolded(const std::string& piece) {
        return In("skull-cave", "Rainbow/" + piece).GetTransform().GetLocalRotation().EulerAngles().y > 45;
    }
    static SpriteRenderer& Shadow() { return *Find("Shadow of a Toy").GetComponent<SpriteRenderer>(); }
    // Returns at once if a shadow is already there, and otherwise waits up to 150 steps of 0.1 s,
    // about 15 s. An empty name means that the cave asked for nothing in that time.
    static std::string WaitForShadow() {
        for (int wait = 0; wait < 150 && !Shadow().IsEnabled(); ++wait) Play(0.1f);
        return Shadow().IsEnabled() ? Shadow().sprite->GetName() : "";
    }
    static void PutIntoCave(const std::string& toy) { Put(toy, PositionOf(Find("Above"))); }

    static bool IsShown(const std::string& part) { return In("rocks", part).IsActiveInHierarchy(); }
    // Goes by the start of the name because struck coins are called "gold-coin(Clone)".
    static auto CountCoins() {
        return std::ranges::count_if(
            FindComponents<Draggable>(Find("rocks").GetScene(), false),
            [](const Draggable* thing) { return thing->GetName().starts_with("gold-coin"); });
    }
    // Leaves the finger down, so the pickaxe goes on striking during any later Play until LetGo or
    // another grip ends it.
    static void Strike(float seconds) {
        Hold("pickaxe_skullrockIsland", PositionOf(Find("rocks")));
        Play(seconds);
    }
};

}  // namespace

TEST_F(SkullIslandScene, TotemsOfOneColourGiveJellyOfThatColour) {
    for (int visit = 0; visit < 2; ++visit) {
        MakeJelly();
        // Kept in a reference, because GiftOf no longer finds the jelly once it has left the
        // mouth.
        const Ref<Draggable> jelly = GiftOf("Jelly Totems");
        EXPECT_TRUE(In("Jelly Totems", "stone-giver/Mouth/Open").IsActiveInHierarchy());
        EXPECT_EQ(jelly->GetTransform().Find("Look/Picture")->GetComponent<SpriteRenderer>()->color,
                  Color(Color32{0x5F, 0xC8, 0x73, 0xFF}));
        TakeGift("Jelly Totems");
        EXPECT_NEAR(PositionOf(jelly->GetGameObject()).x, Sand.x, 1.1f) << "beside the last visit's";
        Play(0.5f);
        EXPECT_TRUE(In("Jelly Totems", "stone-giver/Mouth/Closed").IsActiveInHierarchy());
        StartAnew();
    }
    const auto count = [] { return In("Jelly Totems", "stone-giver/Store").GetComponent<Socket>()->Count(); };
    const int left = count();
    // Jelly dropped at "Appetite" is eaten and goes back to the store, which therefore grows by
    // one.
    Put("jelly", PositionOf(In("Jelly Totems", "stone-giver/Appetite")));
    Play(2);
    EXPECT_EQ(count(), left + 1) << "what it is fed can be made anew";
}

TEST_F(SkullIslandScene, TheMouthHoldsAGemUntilTheTotemsHaveItsColour) {
    const std::string row = "Gem Totems";
    // The lifetime of the flame's particles tells how high it burns: above 1.5 while it gives a
    // hint, below 1 at rest.
    const auto rise = [&](const std::string& totem) {
        return In(row, totem).GetComponentInChildren<ParticleSystem>()->startLifetime.x;
    };
    const auto colour = [&](const std::string& totem) {
        return In(row, totem).GetComponentInChildren<ParticleSystem>()->startColor.from;
    };
    const auto pull = [&] { Tap(GiftOf(row)->GetTransform().GetPosition() + Vector3{0, 0.4f, 0}); };
    const auto purple = colour("First Totem");
    EXPECT_EQ(GiftOf(row)->GetName(), "red gem");
    // The totems don't all match the red gem yet, so this pull must fail and leave it in the
    // mouth.
    TakeGift(row);
    EXPECT_EQ(GiftOf(row)->GetName(), "red gem");
    pull();  // asks for a hint
    EXPECT_GT(rise("First Totem"), 1.5f);
    // Only the totem that is wrong flares up, and it does so in the colour it should have; the
    // second already matches and stays low.
    EXPECT_EQ(colour("First Totem"), colour("Second Totem")) << "as the gem is";
    EXPECT_LT(rise("Second Totem"), 1);
    Play(1.5f);
    EXPECT_GT(rise("First Totem"), 1.5f) << "until no purple flame is left";
    // After three seconds in all the hint is over, and the first totem must have its own colour
    // back.
    Play(1.5f);
    EXPECT_LT(rise("First Totem"), 1);
    EXPECT_EQ(colour("First Totem"), purple);

    TapTotem(row, "First Totem", 1);  // the only one that differs
    TakeGift(row);
    EXPECT_EQ(PositionOf(Find("red gem")).x, Sand.x);
    pull();
    EXPECT_GT(rise("First Totem"), 1.5f) << "the next one asks, too";

    StartAnew();  // with the next one in the mouth
    ASSERT_EQ(GiftOf(row)->GetName(), "blue gem");
    // Two taps and one tap bring the first two totems to blue, but the gem is held until the third
    // has followed.
    TapTotem(row, "First Totem", 2);
    TapTotem(row, "Second Totem", 1);
    TakeGift(row);
    EXPECT_EQ(GiftOf(row)->GetName(), "blue gem");
    TapTotem(row, "Third Totem", 1);
    TakeGift(row);
    EXPECT_EQ(GiftOf(row)->GetName(), "green gem");

    const Vector2 mouth = PositionOf(In(row, "stone-giver/Appetite"));
    Put("blue gem", mouth);
    EXPECT_TRUE(IsThere("blue gem")) << "its mouth is full";
    // Empties the mouth through its socket, which saves turning the totems to the colour of each
    // remaining gem.
    const auto takeOut = [&](const char* gem) {
        In(row, "stone-giver/Throat/Gift").GetComponent<Socket>()->TryToRemove(&Find(gem), true, false);
    };
    for (const char* gem : {"green gem", "yellow gem", "purple gem"}) takeOut(gem);
    EXPECT_FALSE(GiftOf(row));
    const auto isOpen = [&] { return In(row, "stone-giver/Mouth/Open").IsActiveInHierarchy(); };
    // One tap puts the third totem out of step with the others and shuts the mouth. After four
    // more, five in all, it opens again although there is nothing to give.
    TapTotem(row, "Third Totem", 1);
    EXPECT_FALSE(isOpen());
    TapTotem(row, "Third Totem", 4);
    EXPECT_TRUE(isOpen()) << "it asks for a gem";

    Hold("blue gem", mouth);  // it is taken back
    // The checks follow the chewing from the moment of release: squashed at 0.4 s, the first
    // picture gone by 0.7 s, the second shown at 1.5 s, and the gem on offer again at 2.5 s.
    LetGo(0.4f);
    EXPECT_LT(In(row, "stone-giver").GetTransform().GetLocalScale().y, 0.99f) << "it chews";
    Play(0.3f);
    EXPECT_FALSE(In(row, "stone-giver/Chewing/Before").IsActive()) << "with its mouth";
    Play(0.8f);
    EXPECT_TRUE(In(row, "stone-giver/Chewing/After").IsActive());
    EXPECT_FALSE(IsThere("blue gem"));
    Play(1);
    EXPECT_EQ(GiftOf(row)->GetName(), "blue gem") << "it gives what it got back";
}

TEST_F(SkullIslandScene, AGemThatIsLockedUnderAFingerCanBePickedUpAgain) {
    TapTotem("Gem Totems", "First Totem", 1);
    const Vector2 gem = MiddleOf("red gem"), totem = PositionOf(In("Gem Totems", "First Totem"));
    See(gem);
    // Needs two fingers, hence the raw input. Finger 0 rests on the free gem while finger 1 turns
    // a totem, so that the colours no longer match. Whatever becomes of that first grip, a later
    // Put must still move the gem.
    Input::Down(0, OnScreen(gem));
    Play(0.1f);
    Input::Down(1, OnScreen(totem));
    Play(0.1f);
    Input::Up(1);
    Play(0.1f);
    Input::Move(0, OnScreen(Sand));
    Play(0.5f);
    LetGo();
    Put("red gem", Sand + Vector2{1, 0});
    EXPECT_EQ(PositionOf(Find("red gem")).x, Sand.x + 1);
}

TEST_F(SkullIslandScene, TheShadowFallsAgainWhenAFingerCatchesAToyAboveTheCave) {
    const std::string wanted = WaitForShadow();
    Play(4);
    EXPECT_TRUE(Shadow().IsEnabled()) << "it lies there for a while";
    Hold(wanted, PositionOf(Find("Above")));
    // A quarter of a second is enough for the shadow to go but leaves the toy still falling, so
    // that the next grip catches it in the air.
    LetGo(0.25f);
    EXPECT_FALSE(Shadow().IsEnabled());
    Put(wanted, {8, 1});
    EXPECT_TRUE(IsThere(wanted));
    EXPECT_EQ(WaitForShadow(), wanted);
}

TEST_F(SkullIslandScene, WhoeverCarriesAToyPastTheCaveKeepsIt) {
    GameObject& mum = Copy(*Assets::Load<GameObject>("people/mum.json"), &Find("Middle").GetTransform());
    mum.GetTransform().SetPosition({11, 1});
    Play(1);
    const std::string wanted = WaitForShadow();
    auto* hand = mum.GetComponent<CharacterController>()->socketData.handRight.Get();
    GameObject& toy = Find(wanted);
    // The toy has to leave its present socket before the hand can receive it.
    toy.GetTransform().GetParent()->GetComponent<Socket>()->TryToRemove(&toy, false, false);
    ASSERT_TRUE(hand->TryToReceive(&toy));
    Play(1);
    // Carries her past the cave in seven steps of half a unit, from 13 to 16, letting go at each
    // one. If the cave took toys out of hands, the toy would be gone by the end.
    for (float x = 13; x <= 16; x += 0.5f) Put(mum.GetName(), {x, 2.4f});
    EXPECT_TRUE(IsThere(wanted));
}

TEST_F(SkullIslandScene, TheCaveTakesWhatLiesThereOnceItAsksForIt) {
    auto& game = *Find("skull-cave").GetComponent<VelmoraTwoPeterPanShadow>();
    // With a single item to choose, the test can know the wish before any shadow falls. The limit
    // has to be set before the items are generated.
    game.maxItems = 1;
    game.GenerateItems();
    std::string wanted;
    for (const auto& item : game.allItems)
        if (game.GetDroppedItemByName(item.itemKey)) wanted = item.itemKey;
    PutIntoCave(wanted);
    // Not asked for yet, so the toy just lies in the cave. It is taken once its shadow appears,
    // without being dropped again.
    EXPECT_EQ(HolderOf(wanted), "Below");
    EXPECT_EQ(WaitForShadow(), wanted);
    Play(3);
    EXPECT_FALSE(IsThere(wanted));
}

TEST_F(SkullIslandScene, TheCaveAsksForSevenToysByTheirShadows) {
    // Listed in the order in which they are won, since the loop compares positions in this list.
    const std::vector<std::string> pieces{"Red", "Orange", "Yellow", "Green", "Light Blue", "Blue", "Violet"};
    Tap(PositionOf(Find("Sun")));
    EXPECT_TRUE(std::ranges::all_of(pieces, IsFolded));
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        SCOPED_TRACE(pieces[i]);
        const std::string wanted = WaitForShadow();
        ASSERT_NE(wanted, "");
        // Once, in the third round, a wrong toy and a pause are thrown in; neither may change the
        // wish. The wrong toy is looked for first because it may have been handed in already.
        if (i == 2) {
            const std::string wrong = wanted == "boat" ? "duck" : "boat";
            if (IsThere(wrong)) {
                PutIntoCave(wrong);
                EXPECT_EQ(HolderOf(wrong), "Below");
            }
            Engine::Pause();
            Engine::Resume();
            EXPECT_EQ(WaitForShadow(), wanted);
        }
        PutIntoCave(wanted);
        EXPECT_FALSE(IsThere(wanted));
        Play(2.5f);
        // After round i the pieces up to i are unfolded and the later ones still folded: at i = 2,
        // Red, Orange and Yellow are open and the other four are not.
        for (std::size_t j = 0; j < pieces.size(); ++j) EXPECT_EQ(IsFolded(pieces[j]), j > i);
        EXPECT_EQ(Shadow().IsEnabled(), i + 1 < pieces.size()) << "it goes on without a wait";
    }
    EXPECT_TRUE(Find("Stars").GetComponent<ParticleSystemEntity>()->IsPlaying());
    const std::string next = WaitForShadow();
    EXPECT_TRUE(IsThere(next)) << "it doesn't ask for what it still has";
    PutIntoCave(next);
    Play(2.5f);
    EXPECT_FALSE(std::ranges::any_of(pieces, IsFolded)) << "nothing that was won is lost";
    StartAnew();
    EXPECT_FALSE(std::ranges::any_of(pieces, IsFolded)) << "nor after a kill";
    EXPECT_NE(WaitForShadow(), "");
}

TEST_F(SkullIslandScene, TheCaveAsksOnlyForWhatIsOnTheIsland) {
    // Takes these toys off the island before the save, so that few are left to wish for. The two
    // rounds below use those up, and then no shadow may fall.
    for (const char* toy : {"duck", "conch", "scallop", "drum", "submarine"}) DestroyNow(&Find(toy));
    StartAnew();
    Find("crown").SetActive(false);  // somebody who wears it is put away
    for (int i = 0; i < 2; ++i) {
        const std::string wanted = WaitForShadow();
        EXPECT_TRUE(IsThere(wanted)) << wanted;
        Draggable& toy = *Find(wanted).GetComponent<Draggable>();
        // Keeps the toy from coming back during the test: two waits of 6 s and two searches of at
        // most 15 s make 42 s, well under 60.
        toy.respawnInterval = 60;
        if (i == 0) toy.DestroyMe(false, true, true);
        if (i == 1) DestroyNow(&toy.GetGameObject());  // it leaves while its shadow falls
        Play(6);
        EXPECT_FALSE(Shadow().IsEnabled());
    }
    EXPECT_EQ(WaitForShadow(), "");
}

TEST_F(SkullIslandScene, ThePickaxeLaysOpenWhatIsInTheRocks) {
    for (int visit = 0; visit < 2; ++visit) {
        EXPECT_TRUE(IsShown("Whole"));
        Strike(0.5f);
        EXPECT_TRUE(IsShown("Cracked"));
        LetGo(0.1f);
        Tap(PositionOf(Find("rocks")) + Vector2{-1, -0.6f});
        EXPECT_TRUE(IsShown("Cracked")) << "only rubble is piled up again";
        Strike(0.5f);
        EXPECT_TRUE(IsShown("Rubble"));
        Put("pickaxe_skullrockIsland", Sand);
        const Vector2 stone{0, -0.21f};
        // Each visit drops the pearls on another side of the sand, so that the second lot doesn't
        // land on the first.
        Put("pearls", visit == 0 ? Sand + Vector2{1, 0} : Sand - Vector2{1, 0}, stone);
        EXPECT_NE(HolderOf("pearls"), "Hollow");
        StartAnew();
        EXPECT_TRUE(IsShown("Rubble"));
        // A tap on rubble, followed by leaving and coming back, makes the rocks whole again, as
        // the next round expects.
        Tap(PositionOf(Find("rocks")));
        ComeBack();
    }
}

TEST_F(SkullIslandScene, ThePickaxeStrikesCoinsFromTheGold) {
    // Long enough to reach the rubble but too short for a coin, so the coins counted later come
    // from striking the gold.
    Strike(1.2f);
    ASSERT_TRUE(IsShown("Rubble"));
    EXPECT_EQ(CountCoins(), 0);
    Play(2);
    EXPECT_GE(CountCoins(), 2);
    // The pickaxe is still striking all this time; the upper limit shows that coins don't pile up
    // without end.
    Play(30);
    EXPECT_LT(CountCoins(), 20);
}

TEST_F(SkullIslandScene, WhoeverPressesTheGoldHasACoinInTheHand) {
    Strike(0.9f);
    Put("pickaxe_skullrockIsland", Sand + Vector2{1, 0});
    const Vector2 gold = PositionOf(Find("Gold"));
    See(gold);
    // Pressing the gold puts a coin under the finger at once, so the same touch can carry it off.
    // Dropped back on the gold, the coin disappears.
    Hand::Press(gold);
    Input::Move(0, OnScreen({gold.x - 2, 0.8f}));
    Play(0.5f);
    LetGo();
    EXPECT_NEAR(PositionOf(Find("gold-coin(Clone)")).x, gold.x - 2, 0.3f);
    EXPECT_TRUE(IsShown("Rubble"));
    Put("gold-coin(Clone)", gold);
    EXPECT_EQ(CountCoins(), 0) << "it is put back";
}

TEST_F(SkullIslandScene, APickaxeFromABagStrikesToo) {
    Find("pickaxe_skullrockIsland").SetActive(false);  // as in a closed bag
    StartAnew();
    // The pickaxe was inactive during the load and wakes only now, so it must still find its way
    // to the rocks.
    Find("pickaxe_skullrockIsland").SetActive(true);
    Play(1);
    Strike(2.5f);
    EXPECT_TRUE(IsShown("Rubble"));
}

TEST_F(SkullIslandScene, ThePickaxeInTheBoatIsTheOnlyOne) {
    GoTo("W2_PirateShip");
    GoTo("W2_SkullIsland");
    Put("pickaxe_skullrockIsland", PositionOf(Find("SittingSocket_FindThis")));
    ASSERT_EQ(HolderOf("pickaxe_skullrockIsland"), "SittingSocket_FindThis");
    StartAnew();
    const auto toys = FindComponents<Draggable>(Find("rocks").GetScene(), false);
    // Exactly one: none would mean that the boat lost it, and two that the island laid out a new
    // one beside it.
    EXPECT_EQ(std::ranges::count(toys, "pickaxe_skullrockIsland", &Draggable::GetName), 1);
}

TEST_F(SkullIslandScene, OnceThePickaxeWasCarriedOffThereIsANewOne) {
    DestroyNow(&Find("pickaxe_skullrockIsland"));
    StartAnew();
    Strike(2.5f);
    EXPECT_TRUE(IsShown("Rubble"));
    const Ref<Draggable> tool = Find("pickaxe_skullrockIsland").GetComponent<Draggable>();
    tool->DestroyMe(false, true, true);
    // Time enough for a respawn to finish; if the new pickaxe didn't count as the island's own, it
    // might still be waiting.
    Play(35);
    EXPECT_FALSE(tool->IsRespawning()) << "it belongs there";
}

TEST_F(SkullIslandScene, WhatStaysInTheBoatKeepsItsPlaceAfterALoad) {
    Find("Landed Boat").SetActive(true);
    Play(0.5f);
    Socket& boat = *Find("SittingSocket_FindThis").GetComponent<Socket>();
    for (const char* toy : {"boat", "duck", "conch", "drum"}) {
        TakeOutOfSocket(*Find(toy).GetComponent<Draggable>());
        ASSERT_TRUE(boat.TryToReceive(&Find(toy)));
        Play(0.5f);
    }
    const auto places = [] {
        std::vector<float> all;
        for (const char* toy : {"boat", "duck", "drum"})
            all.push_back(std::round(Find(toy).GetTransform().GetLocalPosition().x * 100));
        return all;
    };
    // The conch was the third of four, so taking it out disturbs the row. The places are noted
    // only after that, and the load must bring back just these.
    Put("conch", Sand);
    const auto crowded = places();
    StartAnew();
    EXPECT_EQ(HolderOf("duck"), "SittingSocket_FindThis");
    EXPECT_EQ(places(), crowded);
}

TEST_F(SkullIslandScene, WhatIsLeftInMidPlayIsPlayedAgain) {
    InterruptAndRepeat({{"shadow",
                         [] {
                             const std::string wanted = WaitForShadow();
                             // With no shadow, or with its toy gone, there is nothing to hand in,
                             // so this run lets 40 s pass and leaves it to a later one.
                             if (!IsThere(wanted)) return Play(40);
                             PutIntoCave(wanted);
                             EXPECT_FALSE(IsThere(wanted));
                         }},
                        {"rocks", [] {
                             // An earlier run may have left rubble, which this tap piles up again
                             // so that there is something to break.
                             Tap(PositionOf(Find("rocks")) + Vector2{-1, -0.6f});
                             EXPECT_FALSE(IsShown("Rubble"));
                             Strike(2.5f);
                             EXPECT_TRUE(IsShown("Rubble"));
                             LetGo();
                         }}});
}
