/*
 * Plays the witch's hut with a finger and checks what the cauldron does with books, ingredients
 * and monsters. A book on the stand opens a page, ingredients put into the brew are taken off its
 * wishes, and a finished page calls a monster to the seat after some seconds of smoke. That is why
 * the tests play for six to eight seconds before they look there. ComeBack returns through a door
 * and StartAnew begins again as after a kill, which shows what outlasts a visit. The tests mostly
 * ask which socket holds a thing and which wishes are left.
 */
#include "content/OpenWater.h"
#include "content/Sockets.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "framework/items/LiquidItem.h"
#include "tests/assets/BigRoom.h"

namespace {

// Both are pages of the book star-recipes, the second one included; moon-recipes has pages of its
// own. The order is that of the wishes, so a whole page can be compared with Wishes().
const std::vector<std::string> StarPage{"spring-water", "magic-leaves", "toadstool"},
    MoonPage{"jelly-eyes", "rubber-hand", "vampire-juice"};

class WitchHutCauldron : public BigRoom {
protected:
    WitchHutCauldron() : BigRoom("W2_WitchHut") {}

    // Lets go of the book above the stand. It is the standing there that makes its recipes count
    // for the brew.
    static void OpenBook(const std::string& book = "star-recipes") {
        Put(book, PositionOf(Find("Stand")) + Vector2{0, 1.2f});
    }
    static void TakeBook(const std::string& book = "star-recipes") { Put(book, {1, 4}); }
    // This taps the star book only, so it turns no page of moon-recipes. On the stand the tap
    // turns the page; elsewhere the same tap opens the book.
    static void TurnPage() { Tap(MiddleOf("star-recipes")); }
    // Waits in steps of a second without a limit, so it may only be called for an ingredient that
    // is there or comes back.
    static void Cook(const std::string& ingredient) {
        while (!IsThere(ingredient)) Play(1);  // it comes back by itself
        // One more second, also when the ingredient was there at once, so it isn't grabbed in the
        // moment it appears.
        Play(1);
        Put(ingredient, PositionOf(Find("Brew")) + Vector2{0, 0.6f});
    }
    static void Cook(const std::vector<std::string>& page) {
        for (const std::string& ingredient : page) Cook(ingredient);
    }
    // What floats above the cauldron.
    static std::vector<std::string> Wishes() {
        // Reads the three spots in order and leaves out those that are hidden or have no picture.
        // Once the middle one of a page is cooked, the list holds the first and the third, still
        // in that order.
        std::vector<std::string> names;
        for (const char* name : {"Wish 1", "Wish 2", "Wish 3"}) {
            const Sprite* picture = Find(name).GetComponent<SpriteRenderer>()->sprite;
            if (IsThere(name) && picture) names.push_back(picture->GetName());
        }
        return names;
    }
    static void BringBack(const std::string& monster, const std::string& jar) {
        // A monster that is in its jar already is left alone; the check holds either way.
        if (HolderOf(monster) != jar) Put(monster, PositionOf(Find(jar)) + Vector2{0, 0.5f});
        EXPECT_EQ(HolderOf(monster), jar);
    }
};

}  // namespace

TEST_F(WitchHutCauldron, EachFinishedPageCallsItsMonster) {
    // Each name tells what happened just before its round, not what the round does. Every round
    // ends with both monsters back in their jars, so the next one starts alike.
    for (const char* time : {"first", "again at once", "after a door", "after a kill"}) {
        SCOPED_TRACE(time);
        Cook("spring-water");
        EXPECT_EQ(HolderOf("spring-water"), "Brew") << "nothing is cooked without a book, but it floats";
        // The water already floating in the brew is cooked the moment a book stands there, so only
        // two wishes are left.
        OpenBook();
        EXPECT_FALSE(IsThere("Missing Book"));
        EXPECT_FALSE(IsThere("spring-water"));
        EXPECT_EQ(Wishes(), (std::vector<std::string>{"magic-leaves", "toadstool"}));
        // An ingredient of the other page vanishes into the brew but fulfils no wish of this one.
        // The pumpkin below is in no recipe and floats instead.
        Cook("jelly-eyes");
        EXPECT_FALSE(IsThere("jelly-eyes"));
        EXPECT_EQ(Wishes(), (std::vector<std::string>{"magic-leaves", "toadstool"}));
        Cook("magic-leaves");
        EXPECT_EQ(Wishes(), (std::vector<std::string>{"toadstool"}));
        Cook("pumpkin");
        EXPECT_EQ(HolderOf("pumpkin"), "Brew") << "in no recipe";
        // Taken out again so that it doesn't float in the brew during the next round.
        Put("pumpkin", {1, 1});
        Cook("toadstool");
        EXPECT_EQ(HolderOf("monster-slime"), "Jar 1") << "at first it smokes";
        Play(6);
        EXPECT_EQ(HolderOf("monster-slime"), "Seat");
        // The book has gone on to its unfinished page by itself.
        EXPECT_EQ(Wishes(), MoonPage);
        TurnPage();
        EXPECT_EQ(Wishes(), MoonPage) << "a finished page is not opened again";

        Cook(MoonPage);
        Play(6);
        EXPECT_EQ(HolderOf("monster-fluff"), "Seat");
        EXPECT_NE(HolderOf("star-recipes"), "Place") << "a finished book is done";
        EXPECT_TRUE(IsThere("Missing Book")) << "and the stand waits for the next";
        EXPECT_TRUE(Wishes().empty());
        BringBack("monster-slime", "Jar 1");
        BringBack("monster-fluff", "Jar 2");
        // Prepares the round that follows: coming back here leads to "after a door", and starting
        // anew on the next line leads to "after a kill".
        if (time == std::string("again at once")) ComeBack();
        if (time == std::string("after a door")) StartAnew();
    }
}

TEST_F(WitchHutCauldron, TheBooksAnswerWhoeverWantsTheMissingOne) {
    // Looks the book up at every call, because StartAnew lies between the two rounds.
    const auto size = [] { return Find("moon-recipes").GetTransform().Find("Look")->GetLocalScale().x; };
    for (const bool isLater : {false, true}) {
        if (isLater) StartAnew();
        Tap(PositionOf(Find("Missing Book")), 0.3f);
        // The moon book swells by more than a tenth, and after a second it must have exactly its
        // old size again.
        EXPECT_GT(size(), 1.1f);
        Play(1);
        EXPECT_EQ(size(), 1);
    }
}

TEST_F(WitchHutCauldron, OneBookMakesRoomForTheOther) {
    OpenBook();
    // The first book is still on the stand; the second one has to push it out and bring its own
    // wishes.
    OpenBook("moon-recipes");
    EXPECT_EQ(HolderOf("moon-recipes"), "Place");
    EXPECT_NE(HolderOf("star-recipes"), "Place");
    EXPECT_FALSE(IsThere("Missing Book"));
    EXPECT_EQ(Wishes(), (std::vector<std::string>{"toadstool", "vampire-juice", "magic-leaves"}));
}

TEST_F(WitchHutCauldron, ABookThatStoodThereIsOpenOnTheNextVisit) {
    OpenBook();
    TurnPage();
    EXPECT_EQ(Wishes(), MoonPage);
    for (const bool isKilled : {false, true}) {
        isKilled ? StartAnew() : ComeBack();
        // The first round leaves on the second page and still finds the first one open: a turned
        // page isn't kept while nothing of it is cooked.
        EXPECT_EQ(Wishes(), StarPage);
        EXPECT_TRUE(IsThere("Page 1"));
        TurnPage();
        EXPECT_EQ(Wishes(), MoonPage);
        EXPECT_TRUE(IsThere("Page 2"));
        // Turning past the last page leads back to the first.
        TurnPage();
        EXPECT_EQ(Wishes(), StarPage);
    }
    Cook(StarPage);
    Play(6);
    EXPECT_EQ(HolderOf("monster-slime"), "Seat");
}

TEST_F(WitchHutCauldron, ABookOpensAtATapAndComesClosedFromItsStand) {
    const GameObject& open = Find("star-recipes").GetTransform().Find("Look/Open")->GetGameObject();
    // The book isn't on the stand yet, so this tap opens it and turns no page.
    Tap(MiddleOf("star-recipes"));
    EXPECT_TRUE(open.IsActive());
    OpenBook();
    TurnPage();
    TakeBook();
    EXPECT_FALSE(open.IsActive());
}

TEST_F(WitchHutCauldron, ABrewThatHasBegunGoesOnOnTheNextVisit) {
    OpenBook();
    // The second page is begun first, which is allowed, and unlike a page that was merely turned
    // to it is found open again after each return.
    TurnPage();
    Cook("jelly-eyes");
    ComeBack();
    EXPECT_EQ(Wishes(), (std::vector<std::string>{"rubber-hand", "vampire-juice"}));
    Cook("rubber-hand");
    StartAnew();
    EXPECT_EQ(Wishes(), std::vector<std::string>{"vampire-juice"});
    // Two turns go round both pages, and the wishes already fulfilled must stay so.
    TurnPage();
    TurnPage();
    EXPECT_EQ(Wishes(), std::vector<std::string>{"vampire-juice"});
    Cook("vampire-juice");
    // Leaves during the smoke. The monster is still in its jar on the return and comes only while
    // the room plays on.
    ComeBack();
    EXPECT_EQ(HolderOf("monster-fluff"), "Jar 2") << "it still smokes";
    Play(8);
    EXPECT_EQ(HolderOf("monster-fluff"), "Seat");
    // The first page was passed over, so it is the one that opens now.
    EXPECT_EQ(Wishes(), StarPage);
}

TEST_F(WitchHutCauldron, WhoeverHoldsAMonsterKeepsIt) {
    Socket& hand = *Find("witch").GetComponent<CharacterController>()->socketData.handRight;
    ASSERT_TRUE(HandOver(Find("monster-slime").GetComponent<SocketHandlerBase>(), &hand));
    OpenBook();
    Cook(StarPage);
    Play(7);
    EXPECT_EQ(HolderOf("monster-slime"), hand.GetName());
    // The page would call the slime, but a hand holds it, so the one from the second jar comes and
    // the slime stays where it is.
    EXPECT_EQ(HolderOf("monster-fluff"), "Seat") << "another one comes";
}

TEST_F(WitchHutCauldron, OfThoseWhoStandAboutAnotherComesEachTime) {
    Socket& hand = *Find("witch").GetComponent<CharacterController>()->socketData.handRight;
    ASSERT_TRUE(HandOver(Find("monster-slime").GetComponent<SocketHandlerBase>(), &hand));
    // Empties the other jars, so that none of the monsters is asleep in one.
    for (const char* jar : {"Jar 2", "Jar 3", "Jar 4"})
        Find(jar).GetComponent<Socket>()->TryToRemoveAll(true, true);
    OpenBook();
    // The same page is cooked in both rounds, and yet the second brings a different monster.
    for (const char* next : {"monster-fluff", "monster-bat"}) {
        Cook(StarPage);
        Play(7);
        EXPECT_EQ(HolderOf(next), "Seat");
        // A finished page can be cooked again only after a return to the room, so the book is
        // taken and brought anew.
        TakeBook();
        ComeBack();
        OpenBook();
    }
    // With these two gone and the slime still in the hand, only the bat is left, although it was
    // the last to come.
    for (const char* other : {"monster-fluff", "monster-drip"}) DestroyNow(&Find(other));
    Cook(StarPage);
    Play(6.2f);
    EXPECT_EQ(HolderOf("monster-bat"), "Seat") << "the only one who is left";
}

TEST_F(WitchHutCauldron, WhomTheChildCarriedOffIsBrewedAnew) {
    for (const char* monster : {"monster-slime", "monster-fluff", "monster-bat", "monster-drip"})
        DestroyNow(&Find(monster));
    OpenBook();
    Cook(StarPage);
    Play(7);
    EXPECT_EQ(HolderOf("monster-slime"), "Seat");
    StartAnew();
    // The monster brewed anew belongs to the room like the old one and is still in the seat after
    // a restart.
    EXPECT_EQ(HolderOf("monster-slime"), "Seat");
    // Back in its jar, the slime could be called again; the second page must all the same bring
    // the fluff, which was destroyed too.
    BringBack("monster-slime", "Jar 1");
    TurnPage();
    Cook(MoonPage);
    Play(7);
    EXPECT_EQ(HolderOf("monster-fluff"), "Seat") << "and not the green one again";
}

TEST_F(WitchHutCauldron, OnceBothBooksWereCarriedOffOneStandsThere) {
    DestroyNow(&Find("star-recipes"));
    StartAnew();
    // With one book left, the stand stays empty. Only when both are gone does one stand there,
    // open, with its three wishes; which one is left open.
    EXPECT_TRUE(Wishes().empty()) << "the other one is here";
    DestroyNow(&Find("moon-recipes"));
    StartAnew();
    EXPECT_EQ(Wishes().size(), 3U);
}

TEST_F(WitchHutCauldron, IngredientsThatWereCarriedOffGrowBack) {
    DestroyNow(&Find("toadstool"));
    StartAnew();
    EXPECT_EQ(HolderOf("toadstool"), "Upper Right");
    OpenBook();
    Cook("toadstool");
    // Cooking the last ingredient first leaves the other two in the order of the page.
    EXPECT_EQ(Wishes(), (std::vector<std::string>{"spring-water", "magic-leaves"}));
    Play(8);
    EXPECT_EQ(HolderOf("toadstool"), "Upper Right");
    // The finger holds on while the room changes, so the toadstool goes along into the next one.
    Hold("toadstool", {-15, 3.8f});  // through the door
    Play(3);
    LetGo();
    ASSERT_NE(WhereAmI(), "W2_WitchHut");
    // The Ref turns false once its object is destroyed, which is what the check after the next
    // frame asks.
    const Ref<GameObject> eaten = &Find("toadstool");
    eaten->GetComponent<Draggable>()->DestroyMe(false, true, true);
    Play(0.1f);
    EXPECT_FALSE(eaten) << "another one grows in the hut";
    GoTo("W2_WitchHut");
    EXPECT_TRUE(IsThere("toadstool"));
}

TEST_F(WitchHutCauldron, AHatOrASpyglassIsForTheNearestHead) {
    const auto make = [](const char* what) -> GameObject& {
        GameObject& made = Copy(*Assets::Load<GameObject>(what), &Find("Middle").GetTransform());
        made.SetActive(true);
        Play(1);
        return made;
    };
    GameObject &baby = make("people/baby.json"), &spyglass = make("things/spyglass.json");
    ASSERT_TRUE(Find("Bath").GetComponent<Socket>()->TryToReceive(&baby));
    Play(1);
    // Measured after the baby has sat in the bath for a second, since taking the seat moves the
    // head.
    const Vector2 head = baby.GetComponent<CharacterController>()->head->GetTransform().GetPosition();
    // The witch stands 1.2 to the left and then to the right, while hat and spyglass are let go at
    // the baby's head. Both sides are tried so that neither the direction nor the order of search
    // can decide.
    for (const float side : {-1.2f, 1.2f}) {
        Put("witch", {head.x + side, 2.6f});
        Put("witch-hat", head + Vector2{0, 0.6f});
        EXPECT_TRUE(Find("witch-hat").GetTransform().IsChildOf(baby.GetTransform())) << side;
        Put(spyglass.GetName(), head);
        EXPECT_TRUE(spyglass.GetTransform().IsChildOf(baby.GetTransform())) << side;
    }
}

TEST_F(WitchHutCauldron, NoHatFloatsAboveAMonster) {
    GameObject& crown = Copy(*Assets::Load<GameObject>("things/crown.json"));
    for (const char* monster : {"monster-slime", "monster-fluff", "monster-bat", "monster-drip"}) {
        ASSERT_TRUE(
            Find(monster).GetTransform().Find("Look/Head")->GetComponent<Socket>()->TryToReceive(&crown));
        Play(1);
        // With the middle of a monster at height 3, the y of the crown's bounds must stay below
        // 3.5.
        EXPECT_LT(crown.GetComponent<Draggable>()->GetBodyBounds().y, MiddleOf(monster).y + 0.5f) << monster;
        // The same crown goes round all four monsters, so it has to leave this socket before the
        // next one receives it.
        crown.GetComponent<SocketHandlerBase>()->DiscardFromCurrentSocket();
    }
}

TEST_F(WitchHutCauldron, TheWitchDrinksHerJuiceAndThereIsMore) {
    Hold("vampire-juice",
         PositionOf(Find("witch").GetComponent<CharacterController>()->socketData.mouth->GetGameObject()));
    // The juice is drunk while the finger still holds it at her mouth; letting go comes only after
    // that.
    Play(2);
    EXPECT_FALSE(IsThere("vampire-juice"));
    LetGo(7);
    EXPECT_EQ(HolderOf("vampire-juice"), "Lower Right");
    EXPECT_TRUE(IsThere("vampire-juice"));
}

TEST_F(WitchHutCauldron, ThingsAndMonstersComeOntoTheLapOfWhoSitsThere) {
    ASSERT_TRUE(HandOver(Find("witch").GetComponent<SocketHandlerBase>(),
                         Find("Seat for People").GetComponent<Socket>()));
    Socket& place = *Find("Place beside It").GetComponent<Socket>();
    ASSERT_TRUE(HandOver(Find("mug").GetComponent<SocketHandlerBase>(), &place));
    Play(1);
    Put("mug", {7, 1});
    // Had the finger caught the witch instead of the mug, the mug would still be counted here.
    EXPECT_EQ(place.Count(), 0) << "fingers find it before her";
    OpenBook();
    Cook(StarPage);
    Play(7);
    ASSERT_EQ(HolderOf("monster-slime"), "Seat");
    Put("monster-slime", {4, 1});
    EXPECT_EQ(HolderOf("monster-slime"), "Middle") << "fingers find it before her";
}

TEST_F(WitchHutCauldron, WhoeverBathesInTheBrewMovesUpForThingsAndBack) {
    ASSERT_TRUE(
        HandOver(Find("witch").GetComponent<SocketHandlerBase>(), Find("Bath").GetComponent<Socket>()));
    Put("pumpkin", PositionOf(Find("Brew")));
    EXPECT_EQ(HolderOf("pumpkin"), "Brew");
    // A thing let go in the middle pushes her aside by more than 0.8.
    EXPECT_GT(std::abs(PositionOf(Find("witch")).x - PositionOf(Find("pumpkin")).x), 0.8f);
    Put("pumpkin", {1, 1});
    // The local x counts from the middle of the bath, so 0 means that she sits in the centre
    // again.
    EXPECT_NEAR(Find("witch").GetTransform().GetLocalPosition().x, 0, 0.01f) << "and back";
}

TEST_F(WitchHutCauldron, WhoeverBathesInTheBrewStaysInItsMiddleBetweenThings) {
    ASSERT_TRUE(
        HandOver(Find("witch").GetComponent<SocketHandlerBase>(), Find("Bath").GetComponent<Socket>()));
    for (const char* thing : {"pumpkin", "toadstool"}) {
        // Let go 0.6 to the side, unlike in the test before, where the pumpkin went into the
        // middle. The pumpkin still floats there when the toadstool comes, and she mustn't move
        // for one or for both.
        Put(thing, PositionOf(Find("Brew")) + Vector2{0.6f, -0.3f});
        EXPECT_EQ(HolderOf(thing), "Brew");
        EXPECT_NEAR(Find("witch").GetTransform().GetLocalPosition().x, 0, 0.01f) << thing;
    }
}

TEST_F(WitchHutCauldron, WhoeverBathesInTheBrewLeavesTheIngredientsToIt) {
    ASSERT_TRUE(
        HandOver(Find("witch").GetComponent<SocketHandlerBase>(), Find("Bath").GetComponent<Socket>()));
    Play(1);
    const Vector2 mouth =
        PositionOf(Find("witch").GetComponent<CharacterController>()->socketData.mouth->GetGameObject());
    OpenBook();
    // The second page wants the vampire juice, so for two seconds at her mouth she must not drink
    // it. Let go there, it goes into the brew and its wish is gone.
    TurnPage();
    Hold("vampire-juice", mouth);
    Play(2);
    EXPECT_TRUE(IsThere("vampire-juice"));
    LetGo(1);
    EXPECT_EQ(Wishes(), (std::vector<std::string>{"jelly-eyes", "rubber-hand"}));
    TakeBook();
    // Long enough for the cooked juice to grow back before it is offered again.
    Play(8);
    Hold("vampire-juice", mouth);
    Play(2);
    EXPECT_FALSE(IsThere("vampire-juice")) << "without a book, it is hers";
}

TEST_F(WitchHutCauldron, AGlassThatIsHeldInTheBrewFills) {
    const LiquidItem& glass = *Find("brew-glass").GetComponent<LiquidItem>();
    // At 1.2 above the brew the glass must stay empty; only held right in it does it fill.
    Hold("brew-glass", PositionOf(Find("Brew")) + Vector2{0, 1.2f});
    Play(2);
    EXPECT_EQ(glass.GetPercent(), 0) << "above it";
    LetGo();
    Hold("brew-glass", PositionOf(Find("Brew")));
    Play(2);
    // Full is 1 and not 100.
    EXPECT_EQ(glass.GetPercent(), 1);
    // Compared in whole steps of a channel, so tiny differences between the floats don't matter.
    EXPECT_EQ(Color32(glass.color), Color32(Find("Brew").GetComponent<OpenWater>()->color));
}

TEST_F(WitchHutCauldron, AMonsterThatWasCalledComes) {
    OpenBook();
    Cook(StarPage);
    // The book goes right after the last ingredient, and the game is paused and resumed too, while
    // the monster is still on its way. The call must outlast both.
    TakeBook();
    Engine::Pause();
    Engine::Resume();
    Play(8);
    EXPECT_EQ(HolderOf("monster-slime"), "Seat") << "also without the book";

    OpenBook("moon-recipes");
    Cook({"toadstool", "vampire-juice", "magic-leaves"});
    // This page calls the bat, which is destroyed before it has come. The page still counts as
    // finished, and the fluff comes in its stead.
    Find("monster-bat").GetComponent<Draggable>()->DestroyMe(false, true, true);
    Play(7);
    EXPECT_EQ(Wishes(), (std::vector<std::string>{"rubber-hand", "spring-water", "jelly-eyes"}))
        << "the next page";
    EXPECT_EQ(HolderOf("monster-fluff"), "Seat") << "for the bat, another one";
}

TEST_F(WitchHutCauldron, WhatIsLetGoOnItsWishIsCooked) {
    OpenBook();
    for (int i = 0; i < 3; ++i) {
        // The spots count from 1 and the page from 0: i = 0 lets go of the spring water on "Wish
        // 1". This relies on each ingredient having its wish at the spot of its place in the page.
        Put(StarPage[i], PositionOf(Find("Wish " + std::to_string(i + 1))));
        EXPECT_FALSE(IsThere(StarPage[i])) << StarPage[i];
    }
}

TEST_F(WitchHutCauldron, WhatFallsIntoTheBrewIsCookedToo) {
    OpenBook();
    // Much higher than the 0.6 at which Cook lets go, so the toadstool has to fall into the brew
    // by itself.
    Put("toadstool", PositionOf(Find("Brew")) + Vector2{0, 2.5f});
    EXPECT_FALSE(IsThere("toadstool"));
    EXPECT_EQ(Wishes(), (std::vector<std::string>{"spring-water", "magic-leaves"}));
}

TEST_F(WitchHutCauldron, WhatIsLetGoAtTheMouthOfWhoBathesInTheBrewIsCooked) {
    OpenBook();
    Cook(StarPage);
    Play(7);
    Put("monster-slime", PositionOf(Find("Brew")) + Vector2{0, 0.2f});
    ASSERT_EQ(HolderOf("monster-slime"), "Brew");
    // The first page is finished, so the second is open with jelly-eyes among its three wishes;
    // after the next step two may be left.
    const auto before = Wishes();
    Put("jelly-eyes", PositionOf(Find("monster-slime").GetTransform().Find("Look/Mouth")->GetGameObject()) -
                          Vector2{0, 0.2f});
    EXPECT_EQ(Wishes().size(), before.size() - 1);
}

TEST_F(WitchHutCauldron, AMonsterThatIsOutComesAgain) {
    for (int visit = 0; visit < 2; ++visit) {
        OpenBook();
        Cook(StarPage);
        Play(7);
        EXPECT_EQ(HolderOf("monster-slime"), "Seat");
        // The slime is left on the floor and not put back into its jar, and still it is the one
        // who comes in the second round.
        Put("monster-slime", {4, 1});
        TakeBook();
        ComeBack();
    }
}

TEST_F(WitchHutCauldron, AFingerTakesOutOfAJarWhomItPutThere) {
    Put("monster-slime", {4, 1});
    // Before it has been called, the finger can't get it out, and it stays in its jar.
    EXPECT_EQ(HolderOf("monster-slime"), "Jar 1") << "it sleeps until it is called";
    OpenBook();
    Cook(StarPage);
    Play(7);
    // The first round is in the visit in which it was called, the second after a restart, so
    // having been called must be remembered.
    for (int time = 0; time < 2; ++time) {
        BringBack("monster-slime", "Jar 1");
        Put("monster-slime", {4, 1});
        EXPECT_NE(HolderOf("monster-slime"), "Jar 1");
        StartAnew();
    }
}

TEST_F(WitchHutCauldron, AKnockOnAJarShakesWhoeverSleepsInIt) {
    const Transform& monster = Find("monster-fluff").GetTransform();
    Tap(PositionOf(Find("Jar 2")) + Vector2{0, 0.5f}, 0.1f);
    // It may tilt to either side, so only the size of the angle counts; a second later it must
    // have settled at 0.
    EXPECT_GT(std::abs(monster.GetAngle()), 1);
    Play(1);
    EXPECT_NEAR(monster.GetAngle(), 0, 0.01f);
}

TEST_F(WitchHutCauldron, ATouchedSpiderRunsUpItsThread) {
    const Vector2 place = PositionOf(Find("Spider"));
    Tap(place - Vector2{0, 0.3f}, 0.3f);
    EXPECT_GT(PositionOf(Find("Spider")).y, place.y + 0.2f);
    Play(2);
    // Back at exactly the place where it hung before the touch.
    EXPECT_EQ(PositionOf(Find("Spider")), place);
}

TEST_F(WitchHutCauldron, PausesDoNotLiftTheWishes) {
    OpenBook();
    const auto height = [] { return PositionOf(Find("Wish 2")).y; };
    // Keeps the lowest height seen so far, as the wishes float up and down by themselves.
    float lowest = height();
    for (int i = 0; i < 8; ++i) {
        // Steps of 1.3 seconds let the pauses fall into different moments of the floating.
        Play(1.3f);
        Engine::Pause();
        Engine::Resume();
        lowest = std::min(lowest, height());
        // Right after each resume the wish may be at most 0.05 above its lowest height. If every
        // pause raised it by 0.02 for good, the third one would fail here.
        EXPECT_LT(height(), lowest + 0.05f);
    }
    const float before = height();
    Play(1);
    EXPECT_GT(height(), before + 0.05f) << "they float on";
}

TEST_F(WitchHutCauldron, WhatWasInterruptedCanBeDoneAgain) {
    // This runs again after having been broken off, so it takes nothing for granted: it waits for
    // a monster still on its way, and moves the book and the slime only if they aren't in place
    // already.
    const auto cook = [this] {
        Play(8);  // whoever was called comes
        GoTo("kitchen");
        GoTo("W2_WitchHut");  // only then a finished page can be cooked again
        if (HolderOf("star-recipes") != "Place") OpenBook();
        if (HolderOf("monster-slime") != "Jar 1") BringBack("monster-slime", "Jar 1");
        Cook(StarPage);
        Play(7);
        EXPECT_EQ(HolderOf("monster-slime"), "Seat");
        // Leaves the stand empty, so a repeated round puts the book there anew.
        TakeBook();
    };
    InterruptAndRepeat({{"cook", cook}});
}
