/*
 * Tests what holds draggable toys: sockets with limiters, queues, dispensers, trays in racks, a
 * bin and a bag. Most tests build a small room in code, put toys in directly or with a simulated
 * finger, let time run with Play and then check counts, sizes, active flags or the lines of a
 * Diary. The last group writes its rooms as files and starts the game again, to see that what was
 * closed, hidden or thrown away is still so. Time matters throughout: a check often holds only
 * because less, or more, than some delay has passed.
 */
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Texture2D.h"
#include "engine/sound/AudioClip.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/items/Bag.h"
#include "framework/items/DraggableStackable.h"
#include "framework/items/SocketCustomDisplay.h"
#include "framework/items/SocketDestroyOnReceive.h"
#include "framework/items/SocketElementsHandler.h"
#include "framework/items/SocketEventTransmiter.h"
#include "framework/items/Trashcan.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/sound/AudioController.h"
#include "framework/wiring/DataHolders.h"
#include "framework/wiring/SocketLimiter.h"
#include "tests/framework/Diary.h"
#include "tests/framework/House.h"
#include "tests/framework/Playroom.h"

namespace {

using Lines = std::vector<std::string>;

class Containers : public Playroom {
protected:
    Containers() : Playroom(true) { tag->SetName("any"); }

    template <class Kind>
    Kind& MakeSocketOf(Vector2 at) {
        // Lives until the return, so the hooks are held while the components are added and the
        // tags and snapping are set.
        HooksHeld held;
        GameObject& object = MakeBox("socket", at, {2, 2}, true);
        object.AddComponent<SortingGroup>();
        object.AddComponent<Zone>();
        auto& socket = object.AddComponent<Kind>();
        socket.tags = {tag};
        socket.receiveData.snapAxisX = socket.receiveData.snapAxisY =
            ReceiveData::SnapAxisMode::PivotToSocket;
        return socket;
    }
    // The toy must have a handler, as the result is dereferenced without a check.
    static SocketHandlerBase& HandlerOf(const Draggable& toy) {
        return *toy.GetComponent<SocketHandlerBase>();
    }
    void Put(const Draggable& toy, Socket& socket) {
        // The answer is dropped, so a refusal goes unnoticed here; tests that depend on the toy
        // being in must check the socket. Tweens are off, and 0.3 of play follows, which counts
        // toward any delay or respawn interval under test.
        socket.TryToReceive(HandlerOf(toy), nullptr, nullptr, ReceivingSetting::DisableTweens());
        Play(0.3f);
    }
    // Includes the scale of all parents, so a toy on a shrunken tray counts as small, too. A toy
    // hidden in a queue has size 0 while its object may stay active.
    static float SizeOf(const Draggable& toy) { return toy.GetTransform().GetLossyScale().x; }
    // With its opening at (4, 3) and its body below.
    SocketQueueDisplay& MakeBin() {
        auto& inside = MakeSocketOf<SocketQueueDisplay>({4, 3});
        inside.autoShowHide = false;
        GameObject& body = MakeBox("bin", {4, 1.5f}, {1, 1}, true);
        closedLid = &GameObject::Make("closed");
        openLid = &GameObject::Make("open");
        // The bin starts closed. The two lids are swapped for each other, so the tests read the
        // state of the lid from openLid alone.
        openLid->SetActive(false);
        HooksHeld held;
        body.AddComponent<Clickable>();
        auto& bin = body.AddComponent<Trashcan>();
        // Bin and queue share one zone, the one at the opening, while the body below has a
        // collider of its own for taps.
        bin.zone = inside.zone = inside.GetComponent<Zone>();
        bin.socket = &inside;
        bin.clickable = body.GetComponent<Clickable>();
        bin.actionModuleGameObjectSwap.targetGameObject = closedLid;
        bin.actionModuleGameObjectSwap.swapTargetGameObject = openLid;
        return inside;
    }
    // What it gives back lies at (-3, 3) then.
    void TakeFromOpenBin() {
        // The lid has to be open already: a press on a closed bin opens it and gives nothing back.
        Press({4, 1.5f});
        Drag({4, 1.5f}, {-3, 3});
        Release();
        Play(1);
    }

    SocketTag* tag = New<SocketTag>();
    // Null until MakeBin is called, so a test that looks at the lids has to make the bin first.
    GameObject *closedLid = nullptr, *openLid = nullptr;
};

}  // namespace

TEST_F(Containers, TakeOnlyWhatTheirLimiterAllows) {
    Socket& socket = MakeSocket({4, 3}, tag);
    auto& limiter = socket.GetGameObject().AddComponent<SocketLimiter>();
    Draggable& egg = MakeToy({0, 1.5f}, tag);
    egg.GetGameObject().AddComponent<DataHolderInt>().values = {3};
    Play(0.1f);
    using enum SocketLimiter::FilteringType;
    // Renames the same egg for each question, so that nothing but the name and the limiter's
    // settings differs between two answers.
    auto takes = [&](const char* name) {
        egg.SetName(name);
        return socket.CanReceive(HandlerOf(egg));
    };
    EXPECT_TRUE(takes("stone"));
    limiter.limitingType = SocketLimiter::LimitingType::ByName;
    limiter.filteringType = Include;
    // Including by an empty list of names lets nothing in.
    EXPECT_FALSE(takes("egg"));
    limiter.nameList = {Text("egg"), Text("Nest")};
    // The list is shorter than that of the names, and a name without an entry is compared loosely.
    limiter.nameStrict = {false};  // the second is loose, too
    // A loose name may stand anywhere and in any case: "egg" is found in "Boiled EGG(Clone)" and
    // "Nest" in "nestling".
    EXPECT_TRUE(takes("Boiled EGG(Clone)") && takes("nestling"));
    EXPECT_FALSE(takes("stone"));
    limiter.nameStrict = {true, true};
    // A strict name must match whole and in case, so neither a capital letter nor the ending of a
    // clone passes.
    EXPECT_FALSE(takes("Egg") || takes("egg(Clone)"));
    limiter.filteringType = Exclude;
    EXPECT_TRUE(takes("stone"));
    EXPECT_FALSE(takes("egg"));
    limiter.limitingType = SocketLimiter::LimitingType::ByDataHolder;
    // Data holders have a filter direction of their own; filteringType still says Exclude here and
    // has no effect on the next answers.
    limiter.dhFiltering = Include;
    limiter.dataHolderType = SocketLimiter::DataHolderType::Int;
    limiter.intList = {4};
    EXPECT_FALSE(takes("egg"));
    // The egg holds a 3. One match in the list is enough, though the 4 before it doesn't fit.
    limiter.intList = {4, 3};
    EXPECT_TRUE(takes("egg"));
    limiter.dataHolderType = SocketLimiter::DataHolderType::Color;  // it has none
    // A missing holder counts as no match: that refuses the egg when including and admits it when
    // excluding.
    EXPECT_FALSE(takes("egg"));
    limiter.dhFiltering = Exclude;
    EXPECT_TRUE(takes("egg"));
    limiter.limitingType = SocketLimiter::LimitingType::ByCharacterAge;
    limiter.filteringType = Include;
    EXPECT_FALSE(takes("egg"));
}

TEST_F(Containers, ABasketShowsOnlyWhatLiesOnTop) {
    auto& basket = MakeSocketOf<SocketQueueDisplay>({4, 3});
    basket.nextItemDelay = 2;
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    diary.Follow("empty", basket.onQueueEmpty);
    Draggable &first = MakeToy({0, 1.5f}, tag), &second = MakeToy({2, 1.5f}, tag);
    Play(0.5f);
    Put(first, basket);
    Put(second, basket);
    // The last one in lies on top and keeps its size, and the one beneath shrinks to nothing.
    EXPECT_EQ(SizeOf(first), 0);
    EXPECT_EQ(SizeOf(second), 1);
    Carry({4, 3}, {-3, 3}, Frame);
    // Still hidden right after the carry, since nextItemDelay of 2 has yet to pass.
    EXPECT_EQ(SizeOf(first), 0);
    Play(2);
    EXPECT_EQ(SizeOf(first), 1);
    // One toy is left, so the queue hasn't reported that it is empty; that line comes when the
    // last one leaves.
    EXPECT_TRUE(diary.lines.empty());
    Carry({4, 3}, {-1, 3});
    EXPECT_EQ(diary.lines, Lines{"empty"});
    EXPECT_EQ(basket.Count(), 0);
}

TEST_F(Containers, ADispenserHandsOutAndTakesBack) {
    Socket& jar = MakeSocket({4, 3}, tag);
    std::vector<Draggable*> cookies;
    {
        // The cookies have to lie in the jar before the display that looks after them starts, so
        // all is set up with the hooks held.
        HooksHeld held;
        for (int i = 0; i < 3; ++i) cookies.push_back(&MakeToyIn(jar, {4, 3}, tag));
        jar.GetGameObject().AddComponent<Clickable>().clickableCollider = jar.GetComponent<Collider2D>();
        jar.GetGameObject().AddComponent<SocketCustomDisplay>().socket = &jar;
    }
    auto& display = *jar.GetComponent<SocketCustomDisplay>();
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    diary.Follow("out", display.OnItemGenerated);
    diary.Follow("in", display.OnItemReceived);
    diary.Follow("empty", display.OnSocketEmpty);
    diary.Follow("full", display.OnSocketFull);
    Play(0.5f);
    ASSERT_EQ(jar.Count(), 3);
    // Stock is switched off altogether, unlike in a queue, where what lies below is shrunk.
    for (const Draggable* cookie : cookies) EXPECT_FALSE(cookie->GetGameObject().IsActive());

    Press({4, 3});
    // The last cookie in is the first one out, and the press that brings it out also puts it into
    // the hand, so one gesture can carry it away.
    EXPECT_TRUE(cookies[2]->IsInHand());
    Drag({4, 3}, {-3, 3});
    Release();
    Play(2);
    EXPECT_NEAR(cookies[2]->GetTransform().GetPosition().x, -3, 0.1f);
    EXPECT_EQ(SizeOf(*cookies[2]), 1);
    EXPECT_EQ(diary.lines, Lines{"out"});

    Carry({-3, 1.5f}, {4, 3});  // dropped, it is welcome
    Play(0.5f);
    EXPECT_EQ(jar.Count(), 3);
    EXPECT_FALSE(cookies[2]->GetGameObject().IsActive());
    EXPECT_EQ(diary.lines, (Lines{"out", "in"}));

    // From here on a cookie dropped by the finger is refused: the jar stays at 2, and no line is
    // written.
    display.shouldReceive = SocketCustomDisplay::ShouldReceiveOptions::ByRespawn;
    Press({4, 3});
    Drag({4, 3}, {-3, 3});
    Release();
    Play(2);
    diary.lines.clear();
    Carry({-3, 1.5f}, {4, 3});  // but not here
    Play(2);
    EXPECT_EQ(jar.Count(), 2);
    EXPECT_EQ(diary.lines, Lines{});
    // Three calls on a stock of two leave just one "out" and one "empty".
    for (int i = 0; i < 3; ++i) {
        display.Spawn();
        Play(0.1f);
    }
    EXPECT_EQ(diary.lines, (Lines{"out", "empty"}));
    diary.lines.clear();
    Play(2);
    for (const Draggable* cookie : cookies) Put(*cookie, jar);
    EXPECT_EQ(diary.lines, (Lines{"in", "full"}));
}

TEST_F(Containers, ADispenserGivesToTheFingerWhateverItsStock) {
    Socket& stock = MakeSocket({-4, 3}, tag);
    Draggable& cookie = MakeToy({-4, 3}, tag);
    // Being a child of the stock from the start is what makes the cookie part of it; nobody puts
    // it in.
    cookie.GetTransform().SetParent(&stock.GetTransform());
    {
        HooksHeld held;
        GameObject& button = MakeBox("button", {4, 3}, {1, 1}, true);
        button.AddComponent<Clickable>();
        // The button gives out what another socket holds. The cookie lies at -4 and the finger is
        // at 4, so it has to jump to the finger before it can follow.
        button.AddComponent<SocketCustomDisplay>().socket = &stock;
    }
    Play(0.5f);
    Press({4, 3});
    Drag({4, 3}, {6, 3});
    EXPECT_NEAR(cookie.GetTransform().GetPosition().x, 6, 0.1f);
    Release();
}

// Also when several go or come back at once.
TEST_F(Containers, ADispenserLooksAsFullAsItIs) {
    Socket& jar = MakeSocket({4, 3}, tag);
    std::vector<Draggable*> cookies;
    {
        HooksHeld held;
        auto& looks = jar.GetGameObject().AddComponent<ActionGameObjectAnimator>();
        looks.stepByStep = true;
        looks.changeInterval = 0;
        // Four looks for 3, 2, 1 and 0 cookies left, so the index is the number that is missing: 0
        // when the jar is full, 3 when it is empty.
        for (int left = 3; left >= 0; --left) looks.gameObjects.push_back(&GameObject::Make("look"));
        for (int i = 0; i < 3; ++i) cookies.push_back(&MakeToyIn(jar, {4, 3}, tag));
        auto& display = jar.GetGameObject().AddComponent<SocketCustomDisplay>();
        display.socket = &jar;
        display.shouldReceive = SocketCustomDisplay::ShouldReceiveOptions::ByRespawn;
        display.refillWhenAllDestroyed = false;
    }
    // A reference, so that both checks below read the index of that moment and not a copy from the
    // start.
    const auto& shown = jar.GetComponent<ActionGameObjectAnimator>()->currentIndex;
    Play(0.5f);
    // No time passes between the calls, so the looks have to catch up by three at once.
    for (int i = 0; i < 3; ++i) jar.GetComponent<SocketCustomDisplay>()->Spawn();
    Play(0.5f);
    EXPECT_EQ(shown, 3);
    // Doesn't use Put, which would let time pass between two cookies.
    for (const Draggable* cookie : cookies)
        jar.TryToReceive(HandlerOf(*cookie), nullptr, nullptr, ReceivingSetting::DisableTweens());
    Play(0.5f);
    EXPECT_EQ(shown, 0);
}

TEST_F(Containers, WhatATrayCarriesIsHiddenInTheRack) {
    Draggable& tray = MakeToy({0, 1.5f}, tag);
    SocketTag* onTray = New<SocketTag>();
    onTray->SetName("on tray");
    Socket& dish = MakeSocket({0, 1.5f}, onTray);
    // Makes the dish travel with the tray, and lets the rack's handler reach it and the food
    // through the tray.
    dish.GetTransform().SetParent(&tray.GetTransform());
    Draggable& food = MakeToy({2, 1.5f}, onTray);
    Socket& rack = MakeSocket({4, 3}, tag);
    auto& handler = rack.GetGameObject().AddComponent<SocketElementsHandler>();
    handler.context = SocketElementsHandler::ContextType::OnReceived;
    handler.activatingTags = {tag};
    handler.modules.push_back({{onTray}, SocketElementsHandler::EffectType::Hide, true});
    Play(0.5f);
    Put(food, dish);
    Put(tray, rack);
    // Hiding works on both sides: the food is switched off, and the socket it lies in is disabled,
    // so that nothing can be put in or taken out unseen.
    EXPECT_FALSE(food.GetGameObject().IsActive());
    EXPECT_FALSE(dish.IsEnabled());
    // Leaving the rack undoes both.
    rack.TryToRemove(HandlerOf(tray), true);
    EXPECT_TRUE(food.GetGameObject().IsActive());
    EXPECT_TRUE(dish.IsEnabled());
    // The effect is changed in place, and the next tray to arrive is treated by the new one: the
    // dish is emptied rather than hidden.
    handler.modules[0].effectType = SocketElementsHandler::EffectType::Discard;
    Play(1);
    Put(tray, rack);
    EXPECT_EQ(dish.Count(), 0);
}

TEST_F(Containers, WhatLiesOnATrayMeetsWhatTheTrayIsHeldOver) {
    Draggable& tray = MakeToy({0, 1.5f}, tag);
    SocketTag* onTray = New<SocketTag>();
    onTray->SetName("on tray");
    // Tray and food both merely hover over the socket at (4, 3), which therefore never receives
    // either of them.
    tray.GetComponent<DraggableSocketHandler>()->tagData[0].hoverOnly = true;
    {
        HooksHeld held;
        auto& dish = tray.GetGameObject().AddComponent<Socket>();
        // The zone is on an object of its own, so the tray's socket isn't tied to the tray's
        // collider.
        dish.zone = &GameObject::Make("zone").AddComponent<Zone>();
        dish.tags = {onTray};
        tray.GetGameObject().AddComponent<SocketEventTransmiter>();
    }
    MakeSocket({4, 3}, tag);
    Draggable& food = MakeToy({-2, 1.5f}, onTray);
    food.GetComponent<DraggableSocketHandler>()->tagData.push_back({.tag = tag, .hoverOnly = true});
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    // Listens to the food, although the finger holds the tray: the events have to be passed on
    // from the one to the other.
    diary.Follow("there", HandlerOf(food).onOverSocketEnter);
    diary.Follow("gone", HandlerOf(food).onOverSocketExit);
    Play(0.5f);
    Put(food, *tray.GetComponent<Socket>());
    // Off the middle of the tray by 0.4 to the right and 0.3 down, and the drag keeps to the same
    // 0.4 beside the socket.
    Press({0.4f, 1.2f});
    Drag({0.4f, 1.2f}, {4.4f, 3});
    EXPECT_EQ(diary.lines, Lines{"there"});
    Drag({4.4f, 3}, {-4, 3});
    EXPECT_EQ(diary.lines, (Lines{"there", "gone"}));
}

TEST_F(Containers, WhatFallsOnTheHeapIsBackLater) {
    Socket& heap = MakeSocket({4, 3}, tag);
    heap.GetGameObject().AddComponent<SocketDestroyOnReceive>();
    Draggable& peel = MakeToy({0, 1.5f}, tag);
    peel.SetOriginalParent(floor);
    peel.respawnInterval = 1;
    Play(0.5f);
    Put(peel, heap);
    EXPECT_EQ(heap.Count(), 0);
    // Put has played 0.3, less than the respawn interval of 1, so the peel is still away; the 2
    // that follow are more than enough.
    EXPECT_FALSE(peel.GetGameObject().IsActive());
    Play(2);
    EXPECT_TRUE(peel.GetGameObject().IsActive());
}

TEST_F(Containers, ABinGivesBackWhatWasThrownIn) {
    SocketQueueDisplay& inside = MakeBin();
    Draggable &first = MakeToy({0, 1.5f}, tag), &second = MakeToy({-2, 1.5f}, tag);
    MakeToy({4.6f, 1.5f});  // before the bin
    for (Draggable* toy : {&first, &second}) {
        toy->SetOriginalParent(floor);
        // Long enough for both toys to stay in the bin during all that follows, up to the wait of
        // 21 at the end.
        toy->respawnInterval = 20;
    }
    Play(0.5f);
    Press({0, 1.5f});
    Drag({0, 1.5f}, {4, 3});
    // Holding a toy over the opening lifts the lid, and some time after the toy is let go it is
    // shut again.
    EXPECT_TRUE(openLid->IsActive());
    Release();
    Play(0.5f);
    EXPECT_FALSE(openLid->IsActive());
    Carry({-2, 1.5f}, {4, 3});
    Play(0.5f);
    ASSERT_EQ(inside.Count(), 2);
    EXPECT_EQ(SizeOf(first), 0);

    // The first tap on a closed bin only opens it, so both toys are still inside.
    Press({4, 1.5f});  // opens the lid
    Release();
    EXPECT_TRUE(openLid->IsActive());
    EXPECT_EQ(inside.Count(), 2);
    Play(0.5f);
    TakeFromOpenBin();
    // The last one thrown in comes back first, at full size, and the one below it begins to show.
    EXPECT_NEAR(second.GetTransform().GetPosition().x, -3, 0.1f);
    EXPECT_EQ(SizeOf(second), 1);
    EXPECT_GT(SizeOf(first), 0);

    Carry({-3, 1.5f}, {4, 3});
    Play(0.5f);
    // The second toy is inside again under a closed lid. One tap opens it, the next gives the toy
    // out, which leaves 1 in the bin.
    for (int press = 0; press < 2; ++press) {
        Press({4, 1.5f});
        Release();
        Play(0.5f);
    }
    EXPECT_EQ(inside.Count(), 1);
    // The floor is at a height of 1, so the toy has dropped and isn't held in the air.
    EXPECT_NEAR(second.GetLowestPoint(), 1, 0.02f);  // a tap leaves it before the bin
    // Longer than the interval of 20: the first toy leaves the bin for the floor by itself and
    // gets its size back.
    Play(21);
    EXPECT_EQ(inside.Count(), 0);  // at home
    EXPECT_EQ(SizeOf(first), 1);
    EXPECT_TRUE(second.IsInPlay());
}

TEST_F(Containers, ABinKeepsNothingThatWasMadeInPlay) {
    SocketQueueDisplay& inside = MakeBin();
    Draggable &plate = MakeToy({0, 1.5f}, tag), &egg = MakeToy({-2, 1.5f}, tag);
    SocketTag* onPlate = New<SocketTag>();
    onPlate->SetName("on plate");
    Socket& dish = MakeSocket({0, 1.5f}, onPlate);
    dish.GetTransform().SetParent(&plate.GetTransform());
    Draggable& bun = MakeToy({2, 1.5f}, onPlate);
    for (Draggable* toy : {&plate, &bun}) toy->SetOriginalParent(floor);
    // Without an original parent the egg has no home to return to, so the bin destroys it, whereas
    // plate and bun are kept.
    egg.SetOriginalParent(nullptr);
    egg.destroyForever = true;
    // Turns false once the egg is destroyed. The plain reference mustn't be used after that.
    const Ref<Draggable> made = &egg;
    Play(0.5f);
    Put(bun, dish);
    Put(plate, inside);
    Put(egg, inside);
    EXPECT_FALSE(made);
    // The egg had covered the plate; with it gone, the plate is the top one again.
    EXPECT_EQ(SizeOf(plate), 1);  // seen again
    // What lies on a thrown plate is out of play along with it, and both return when the plate is
    // taken out.
    EXPECT_FALSE(bun.IsInPlay());

    Press({4, 1.5f});
    Release();
    Play(0.5f);
    TakeFromOpenBin();
    EXPECT_EQ(dish.Count(), 1);
    EXPECT_TRUE(plate.IsInPlay() && bun.IsInPlay());
}

// The rack that is the tray's home would hide its load.
TEST_F(Containers, WhatLiesOnAThrownTrayIsHomeBeforeIt) {
    SocketQueueDisplay& inside = MakeBin();
    Draggable &tray = MakeToy({0, 1.5f}, tag), &bun = MakeToy({2, 1.5f}, tag);
    auto& picture = GameObject::Make("picture", tray.GetTransform()).AddComponent<SpriteRenderer>();
    // Five times as wide as high, so the tray has to be shrunk a good deal for the bin.
    picture.sprite = Sprite::Make(*Texture2D::Make(200, 40, {255, 255, 255}));
    Socket& load = MakeSocket({0, 1.5f}, tag);
    load.GetTransform().SetParent(&tray.GetTransform());
    Socket& rack = MakeSocket({-4, 3}, tag);
    auto& handler = rack.GetGameObject().AddComponent<SocketElementsHandler>();
    handler.context = SocketElementsHandler::ContextType::OnReceiving;
    handler.activatingTags = {tag};
    handler.modules.push_back({{tag}, SocketElementsHandler::EffectType::Hide, true});
    tray.SetOriginalParent(&rack);
    bun.SetOriginalParent(floor);
    Play(0.5f);
    Put(bun, load);
    Put(tray, inside);
    // The bun shrinks with the tray it lies on, as its size includes that of its parents.
    EXPECT_LT(SizeOf(bun), 0.5f);
    // Waits by the tray's own interval, so the test holds whatever the default is.
    Play(tray.respawnInterval + 1);
    EXPECT_EQ(rack.Count(), 1);
    // The bun must have gone to the floor before the tray reached the rack. Had it still been on
    // the tray, the rack would have hidden it, and it might have kept the small scale.
    EXPECT_EQ(load.Count(), 0);
    EXPECT_TRUE(bun.IsInPlay() && bun.GetGameObject().IsActive());
    EXPECT_EQ(SizeOf(bun), 1);
}

// As after a load.
TEST_F(Containers, WhatWasPutOnATrayInTheSinkStaysThere) {
    Draggable &tray = MakeToy({0, 1.5f}, tag), &food = MakeToy({2, 1.5f}, tag);
    Socket &load = MakeSocket({0, 1.5f}, tag), &sink = MakeSocket({4, 3}, tag);
    load.GetTransform().SetParent(&tray.GetTransform());
    // Both are in place before the handler exists, so it starts with a sink that already holds a
    // loaded tray.
    Put(tray, sink);
    Put(food, load);
    auto& handler = sink.GetGameObject().AddComponent<SocketElementsHandler>();
    handler.context = SocketElementsHandler::ContextType::OnReceived;
    handler.activatingTags = {tag};
    handler.modules.push_back({{tag}, SocketElementsHandler::EffectType::Discard, false});
    Play(0.5f);
    // A tray that was there at the start doesn't count as received, so its load stays. Taking it
    // out and putting it back does count, and then the load goes.
    EXPECT_EQ(load.Count(), 1);
    sink.TryToRemove(HandlerOf(tray), false);
    Put(tray, sink);
    EXPECT_EQ(load.Count(), 0);
}

TEST_F(Containers, OnlyTheLowestOfAPileGoesIntoTheBin) {
    SocketQueueDisplay& inside = MakeBin();
    KeyTag* plates = New<KeyTag>();
    Draggable &low = MakeToy({0, 1.5f}, tag), &high = MakeToy({-2, 1.5f}, tag);
    for (Draggable* plate : {&low, &high}) {
        HooksHeld held;
        plate->SetOriginalParent(floor);
        // Both plates have the same key, which is what the stack goes by.
        plate->GetGameObject().AddComponent<DraggableStackable>().KeyTag = plates;
    }
    Play(0.5f);
    high.GetComponent<DraggableStackable>()->AddToStack(*low.GetComponent<DraggableStackable>());
    Put(low, inside);
    Play(1);
    EXPECT_FALSE(low.IsInPlay());
    // Just the plate that was put in is thrown away; the one on top of it falls back to the floor
    // at a height of 1.
    EXPECT_TRUE(high.IsInPlay());
    EXPECT_NEAR(high.GetLowestPoint(), 1, 0.02);
}

namespace {

// Open, with room for one thing that is up to 1 wide and 0.5 high.
class Bags : public Containers {
protected:
    Bags() {
        inBag->SetName("in bag");
        inside = &MakeSocket({0, 1.5f}, inBag, {1, 0.5f});
        // The socket moves with the bag and is hidden with it, as it is the bag's child.
        inside->GetTransform().SetParent(&draggable->GetTransform());
        inside->maxAcceptedItems = 1;
        lid->SetActive(false);
        bag->lidClosed = lid;
    }
    // The finger finds the bag around it.
    Draggable& MakeSmallThing(float x) {
        Draggable& thing = MakeToy({x, 1.5f}, inBag);
        // Much smaller than the bag, so that there is room beside the thing to press on the bag
        // itself.
        As<BoxCollider2D>(thing.GetComponent<Collider2D>())->SetSize({0.2f, 0.2f});
        return thing;
    }

    SocketTag* inBag = New<SocketTag>();
    GameObject* lid = &GameObject::Make("lid");
    Draggable* draggable = &MakeToy({0, 1.5f}, tag);
    // Uses draggable, so it has to stay below it: members are initialized in the order they are
    // declared. The pointer after it is set in the constructor's body.
    Bag* bag = &draggable->GetGameObject().AddComponent<Bag>();
    Socket* inside;
};

}  // namespace

TEST_F(Bags, TakeWhatFits) {
    Draggable& toy = MakeToy({3, 1.5f}, inBag);
    auto& picture = GameObject::Make("picture", toy.GetTransform()).AddComponent<SpriteRenderer>();
    // Twice as wide as high, so it fits the low opening when it lies flat and is too high for it
    // when it stands.
    picture.sprite = Sprite::Make(*Texture2D::Make(80, 40, {255, 255, 255}));
    Play(0.5f);
    // Stands in for what a zone would report, so that the question can be asked without moving the
    // toy there.
    ZoneEventData stay;
    stay.Zone = inside->zone;
    stay.OverlapingColliders = {draggable->draggableCollider, inside->GetComponent<Collider2D>()};
    using enum Bag::ForceVerticalItem;
    struct Case {
        Bag::ForceVerticalItem turns;
        bool isUpright, fits;
    };
    // Never takes the toy as it is, so flat fits and upright doesn't. Always gives it a quarter
    // turn, which swaps the two answers. Dynamic ends upright either way and fits in neither case.
    for (auto [turns, isUpright, fits] :
         {Case{Never, false, true}, Case{Never, true, false}, Case{Always, false, false},
          Case{Always, true, true}, Case{Dynamic, false, false}, Case{Dynamic, true, false}}) {
        bag->forceVerticalItems = turns;
        picture.GetTransform().SetAngle(isUpright ? 90 : 0);
        EXPECT_EQ(inside->CanReceive(HandlerOf(toy), &stay), fits) << int(turns) << isUpright;
    }
    // The last case, Dynamic and upright, was refused a moment ago; at half its size the same toy
    // fits. A closed bag refuses it again.
    bag->shrinkFactor = 0.5f;
    EXPECT_TRUE(inside->CanReceive(HandlerOf(toy), &stay));
    bag->CloseBag();
    EXPECT_FALSE(inside->CanReceive(HandlerOf(toy), &stay));

    bag->OpenBag();
    bag->forceVerticalItems = Always;
    Put(toy, *inside);
    EXPECT_NEAR(toy.GetTransform().GetLocalAngle(), 90, 0.1f);
}

TEST_F(Bags, OpenWithATapAndCloseInTheHand) {
    bag->openAndCloseOnTap = bag->autoCloseWhenMoved = bag->hideItemsWhenClosed = true;
    Draggable& toy = MakeSmallThing(3);
    Play(0.5f);
    Put(toy, *inside);
    // Above the opening, which is 0.5 high around 1.5, so the finger takes the bag and not the toy
    // in it.
    Press({0.3f, 1.9f});
    Drag({0.3f, 1.9f}, {-3, 3});
    EXPECT_TRUE(lid->IsActive());
    EXPECT_FALSE(toy.GetGameObject().IsActiveInHierarchy());
    Release();
    Play(2);
    // Asked only now, because the bag has fallen since it was let go.
    const Vector2 at = draggable->GetTransform().GetPosition();
    Press(at);
    Release();
    EXPECT_TRUE(bag->IsOpen());
    EXPECT_TRUE(toy.GetGameObject().IsActiveInHierarchy());
}

TEST_F(Bags, KeepWhatIsShutInThemWhenTheyAreThrownAway) {
    bag->hideItemsWhenClosed = true;
    draggable->SetOriginalParent(floor);
    Draggable& toy = MakeSmallThing(3);
    // Both have a home on the floor. If the toy were sent there on its own, the bag would come
    // back empty.
    toy.SetOriginalParent(floor);
    SocketQueueDisplay& bin = MakeBin();
    Socket& heap = MakeSocket({-4, 3}, tag);
    heap.GetGameObject().AddComponent<SocketDestroyOnReceive>();
    Play(0.5f);
    Put(toy, *inside);
    // Bin and heap do away with things in different ways, but a shut bag has to keep its content
    // in both. The cast gives the two pointers one type for the list.
    for (Socket* place : {static_cast<Socket*>(&bin), &heap}) {
        bag->CloseBag();
        Put(*draggable, *place);
        EXPECT_FALSE(draggable->IsInPlay());
        // Waits until the bag is home again, since the next round throws the same bag away once
        // more.
        Play(draggable->respawnInterval + 1);
        bag->OpenBag();
        EXPECT_EQ(inside->Count(), 1);
        EXPECT_TRUE(toy.IsInPlay() && !toy.IsRespawning() && toy.GetGameObject().IsActiveInHierarchy());
    }
}

TEST_F(Bags, ShakeWhenTheyAreFull) {
    auto* rustle = New<AudioClip>();
    rustle->SetSamples(std::vector<float>(9000), 1, 1000);
    bag->fullAudio = rustle;
    Draggable &first = MakeSmallThing(3), &second = MakeSmallThing(5);
    Play(0.5f);
    Put(first, *inside);
    // The place to compare with, taken before anything shakes.
    const float rest = first.GetTransform().GetLocalPosition().y;
    Carry({5, 1.5f}, {0.2f, 1.6f}, Frame);
    Play(0.1f);
    // The bag holds one thing at most, so the second is refused, and that refusal is what makes
    // the first one jump.
    EXPECT_FALSE(HandlerOf(second).InSocket());
    EXPECT_GT(first.GetTransform().GetLocalPosition().y, rest + 0.1f);
    const auto sounds = draggable->GetGameObject().GetComponentsInChildren<AudioController>();
    // Exactly one player has the sound, so a refusal doesn't start it twice.
    EXPECT_EQ(
        std::ranges::count(sounds, rustle, [](auto* player) { return player->GetSource()->clip.Get(); }), 1);
    bag->Wiggle();
    Play(0.1f);
    Engine::Pause();
    // A pause in the middle of the shaking puts the toy exactly back, hence no tolerance here.
    EXPECT_EQ(first.GetTransform().GetLocalPosition().y, rest);
    Engine::Resume();

    bag->Wiggle();
    Press({0, 1.5f});
    Drag({0, 1.5f}, {-3, 3});
    Release();
    Play(1);
    // Taking the bag away while it shakes mustn't leave the toy behind: it arrives at -3 with the
    // bag.
    EXPECT_NEAR(first.GetTransform().GetPosition().x, -3, 0.1f);
}

namespace {

// In the kitchen, a bell lies in a closed bag, and a bun on a tray that is in its rack. The garden has a bin.
class KeptContainers : public House {
protected:
    KeptContainers() {
        Write("managers/slide.json",
              R"({"type": "SoundManager"})");  // nobody slides here, but a bin is heard
        Write("tags/SocketTagValues.json", R"({"type": "SocketTagValues", "tags": [
            {"Key": "thing", "Value": "tags/thing.json"}, {"Key": "food", "Value": "tags/food.json"}]})");
        for (std::string tag : {"thing", "food"}) Write("tags/" + tag + ".json", R"({"type": "SocketTag"})");
        // Built from the inside out: the bun lies in the dish, the dish on the tray, and the whole
        // text becomes the content of the rack below.
        const std::string tray = MakeToy(
            "tray", 0, Fits("thing") + Children(Place("dish", "food", "", MakeToy("bun", 0, Fits("food")))));
        WriteScene(
            "kitchen",
            FloorWith(
                MakeToy("ball", 2, Fits("thing")) + ", " + MakeToy("roll", 4, Fits("food")) + ", " +
                MakeToy("bag", -6,
                        R"(, "Bag": {"lidClosed": "lid", "openAndCloseOnTap": true})" +
                            Children(R"({"name": "lid"}, )" +
                                     Place("inside", "thing", "", MakeToy("bell", 0, Fits("thing")))))) +
                ", " +
                Place("rack", "thing", R"(, "SocketElementsHandler": {"context": "OnReceiving",
                            "activatingTags": ["tags/thing.json"],
                            "modules": [{"tags": ["tags/food.json"], "effectType": "Hide"}]})",
                      tray));
        WriteScene("garden", FloorWith(MakeToy("bucket", 2, Fits("thing"))) + R"(,
            {"name": "arrival", "position": [-3, 3], "RoomSpawnPoint": {"originalRoom": "rooms/kitchen.json"}},
            {"name": "bin", "position": [4, 3], "Zone": {}, "BoxCollider2D": {"isTrigger": true, "size": 2},
             "SocketQueueDisplay": {"tags": ["tags/thing.json"], "autoShowHide": false},
             "Trashcan": {"socket": "#SocketQueueDisplay", "clickable": "front"}, "children": [
                {"name": "front", "Clickable": {}, "BoxCollider2D": {"isTrigger": true, "size": 2}}]})");
        Start();
    }

    // Starts with a comma, as Children does, because both are appended to the fields of an object
    // that is already begun. Place returns a whole object instead, and its more must bring its own
    // comma.
    static std::string Fits(const std::string& tag) {
        return R"(, "DraggableSocketHandler": {"tagData": [{"tag": "tags/)" + tag + R"(.json"}]})";
    }
    static std::string Children(const std::string& objects) { return R"(, "children": [)" + objects + "]"; }
    static std::string Place(const std::string& name, const std::string& tag, const std::string& more,
                             const std::string& content) {
        return R"({"name": ")" + name + R"(", "Zone": {}, "BoxCollider2D": {"isTrigger": true, "size": 2},
            "Socket": {"tags": ["tags/)" +
               tag + R"(.json"]})" + more + Children(content) + "}";
    }
    void StartAnew() {
        // Nothing is closed in an orderly way between the two, so what the new start finds must
        // have been kept by the time the pause is over. Toys and sockets have to be looked up
        // again after it.
        Engine::Pause();
        Start();
    }
    Socket& FindSocket(const std::string& name) const {
        for (Socket* socket : FindComponents<Socket>(rooms->GetCurrentRoom()->GetSaveScene(), true))
            if (socket->GetName() == name) return *socket;
        // A wrong name ends the test with its reason instead of handing out a null reference.
        throw std::out_of_range("no socket " + name);
    }
    // The toy must exist in the room; to ask whether it does, use FindToy, which gives null.
    static bool IsSeen(const std::string& toy) { return FindToy(toy)->GetGameObject().IsActiveInHierarchy(); }
};

}  // namespace

TEST_F(KeptContainers, KeepClosedAndHiddenWhatWasSo) {
    // The first round sees the rooms as written in the files, the later ones what came back after
    // a pause. The start that ends the last round is the one whose bag and tray are opened below.
    for (int start = 0; start < 3; ++start) {
        EXPECT_FALSE(FindSocket("inside").IsEnabled()) << start;  // no finger takes the bell through the lid
        EXPECT_EQ(FindSocket("inside").Count(), 1);
        EXPECT_FALSE(IsSeen("bun"));
        EXPECT_FALSE(FindSocket("dish").IsEnabled());
        StartAnew();
    }
    FindToy("bag")->GetComponent<Bag>()->OpenBag();
    EXPECT_TRUE(FindSocket("inside").IsEnabled());
    FindSocket("rack").TryToRemove(FindToy("tray"), true, false);
    EXPECT_TRUE(IsSeen("bun"));
    EXPECT_TRUE(FindSocket("dish").IsEnabled());
}

// After a pause, too, and after a kill.
TEST_F(KeptContainers, SendHomeWhatWasThrownAwayElsewhere) {
    auto* door = FindComponents<RoomNavigator>(Scene::Find("kitchen-walls")).at(0);
    // Sends the ball along through the door, so it arrives in the garden as a guest from the
    // kitchen.
    door->AddToTransferList(FindToy("ball"));
    door->LoadRoom(0);
    Play(3);
    ASSERT_EQ(WhereAmI(), "garden");
    for (const char* toy : {"bucket", "ball"}) {
        ASSERT_TRUE(FindSocket("bin").TryToReceive(&FindToy(toy)->GetGameObject())) << toy;
        Play(1);
    }
    StartAnew();
    GoTo("garden");
    // Two went in, and the ball has left for its home in the other room; the bucket, which belongs
    // here, stays.
    EXPECT_EQ(FindSocket("bin").Count(), 1);
    EXPECT_FALSE(IsSeen("ball"));
    Press({4, 3});
    EXPECT_TRUE(FindToy("bucket")->IsInHand());
    Input::Up(0);
    GoTo("kitchen");
    EXPECT_TRUE(IsSeen("ball"));
    EXPECT_TRUE(FindToy("ball")->IsInPlay());
}

TEST_F(KeptContainers, GuestsThatWereTakenOutAgainStay) {
    auto* door = FindComponents<RoomNavigator>(Scene::Find("kitchen-walls")).at(0);
    door->AddToTransferList(FindToy("ball"));
    door->LoadRoom(0);
    Play(3);
    ASSERT_TRUE(FindSocket("bin").TryToReceive(&FindToy("ball")->GetGameObject()));
    Play(1);
    Press({4, 3});
    ASSERT_TRUE(FindToy("ball")->IsInHand());
    Input::Up(0);
    Play(1);
    GoTo("kitchen");
    // Being taken out of the bin cancels the way home: the ball now belongs to the garden and must
    // not turn up in both rooms.
    EXPECT_FALSE(FindToy("ball"));
    GoTo("garden");
    EXPECT_TRUE(FindToy("ball"));
}

// Also when the room is left meanwhile.
TEST_F(KeptContainers, WhatFindsItsPlaceTakenWaitsUntilItIsFree) {
    // In the rack, the bun would be hidden and the dish disabled, so the tray has to come out
    // first.
    FindSocket("rack").TryToRemove(FindToy("tray"), true, false);
    FindSocket("dish").maxAcceptedItems = 1;
    FindSocket("dish").TryToRemove(FindToy("bun"), true, false);
    // The roll takes the only place, which is the one the bun wants to return to.
    ASSERT_TRUE(FindSocket("dish").TryToReceive(&FindToy("roll")->GetGameObject()));
    FindToy("bun")->respawnInterval = 1;
    FindToy("bun")->DestroyMe(false, false, false);
    // Twice the bun's interval, so it is due by now but can't go home. It must go on waiting
    // through the new start as well.
    Play(2);
    StartAnew();
    Play(2);
    EXPECT_FALSE(IsSeen("bun"));
    FindSocket("dish").TryToRemove(FindToy("roll"), true, false);
    // The free place needn't be noticed at once, so the wait is generous.
    Play(12);
    EXPECT_TRUE(IsSeen("bun"));
    EXPECT_EQ(FindSocket("dish").Count(), 1);
}
