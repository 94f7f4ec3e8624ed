#include "engine/drawing/SpriteRenderer.h"
#include "framework/items/Bag.h"
#include "framework/items/SocketCustomDisplay.h"
#include "framework/items/SocketDestroyOnReceive.h"
#include "framework/items/SocketElementsHandler.h"
#include "framework/items/SocketEventTransmiter.h"
#include "framework/items/SocketLimiter.h"
#include "framework/items/Trashcan.h"
#include "framework/wiring/DataHolders.h"
#include "tests/framework/Diary.h"
#include "tests/framework/Playroom.h"

namespace {

using Lines = std::vector<std::string>;

class Containers : public Playroom {
protected:
    Containers() : Playroom(true) { tag->SetName("any"); }

    template <class Kind>
    Kind& MakeSocketOf(Vector2 at) {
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
    static SocketHandlerBase& HandlerOf(const Draggable& toy) {
        return *toy.GetComponent<SocketHandlerBase>();
    }
    void Put(const Draggable& toy, Socket& socket) {
        socket.TryToReceive(HandlerOf(toy), nullptr, nullptr, ReceivingSetting::DisableTweens());
        Play(0.3f);
    }
    static float SizeOf(const Draggable& toy) { return toy.GetTransform().GetLossyScale().x; }

    SocketTag* tag = New<SocketTag>();
};

}  // namespace

TEST_F(Containers, TakeOnlyWhatTheirLimiterAllows) {
    Socket& socket = MakeSocket({4, 3}, tag);
    auto& limiter = socket.GetGameObject().AddComponent<SocketLimiter>();
    Draggable& egg = MakeToy({0, 1.5f}, tag);
    egg.GetGameObject().AddComponent<DataHolderInt>().values = {3};
    Play(0.1f);
    using enum SocketLimiter::FilteringType;
    auto takes = [&](const char* name) {
        egg.SetName(name);
        return socket.CanReceive(HandlerOf(egg));
    };
    EXPECT_TRUE(takes("stone"));
    limiter.limitingType = SocketLimiter::LimitingType::ByName;
    limiter.filteringType = Include;
    EXPECT_FALSE(takes("egg"));
    limiter.nameList = {Text("egg"), Text("Nest")};
    limiter.nameStrict = {false};  // the second is loose, too
    EXPECT_TRUE(takes("Boiled EGG(Clone)") && takes("nestling"));
    EXPECT_FALSE(takes("stone"));
    limiter.nameStrict = {true, true};
    EXPECT_FALSE(takes("Egg") || takes("egg(Clone)"));
    limiter.filteringType = Exclude;
    EXPECT_TRUE(takes("stone"));
    EXPECT_FALSE(takes("egg"));
    limiter.limitingType = SocketLimiter::LimitingType::ByDataHolder;
    limiter.dhFiltering = Include;
    limiter.dataHolderType = SocketLimiter::DataHolderType::Int;
    limiter.intList = {4};
    EXPECT_FALSE(takes("egg"));
    limiter.intList = {4, 3};
    EXPECT_TRUE(takes("egg"));
    limiter.dataHolderType = SocketLimiter::DataHolderType::Color;  // it has none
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
    EXPECT_EQ(SizeOf(first), 0);
    EXPECT_EQ(SizeOf(second), 1);
    Carry({4, 3}, {-3, 3});
    EXPECT_EQ(SizeOf(first), 0);
    Play(2);
    EXPECT_EQ(SizeOf(first), 1);
    EXPECT_TRUE(diary.lines.empty());
    Carry({4, 3}, {-1, 3});
    EXPECT_EQ(diary.lines, Lines{"empty"});
    EXPECT_EQ(basket.Count(), 0);
}

TEST_F(Containers, ADispenserHandsOutAndTakesBack) {
    Socket& jar = MakeSocket({4, 3}, tag);
    std::vector<Draggable*> cookies;
    {
        HooksHeld held;
        for (int i = 0; i < 3; ++i) {
            cookies.push_back(&MakeToy({4, 3}, tag));
            cookies.back()->GetTransform().SetParent(&jar.GetTransform());
        }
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
    for (const Draggable* cookie : cookies) EXPECT_FALSE(cookie->GetGameObject().IsActive());

    Press({4, 3});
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

TEST_F(Containers, WhatATrayCarriesIsHiddenInTheRack) {
    Draggable& tray = MakeToy({0, 1.5f}, tag);
    SocketTag* onTray = New<SocketTag>();
    onTray->SetName("on tray");
    Socket& dish = MakeSocket({0, 1.5f}, onTray);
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
    EXPECT_FALSE(food.GetGameObject().IsActive());
    EXPECT_FALSE(dish.IsEnabled());
    rack.TryToRemove(HandlerOf(tray), true);
    EXPECT_TRUE(food.GetGameObject().IsActive());
    EXPECT_TRUE(dish.IsEnabled());
    handler.modules[0].effectType = SocketElementsHandler::EffectType::Discard;
    Play(1);
    Put(tray, rack);
    EXPECT_EQ(dish.Count(), 0);
}

TEST_F(Containers, WhatLiesOnATrayMeetsWhatTheTrayIsHeldOver) {
    Draggable& tray = MakeToy({0, 1.5f}, tag);
    SocketTag* onTray = New<SocketTag>();
    onTray->SetName("on tray");
    tray.GetComponent<DraggableSocketHandler>()->tagData[0].hoverOnly = true;
    {
        HooksHeld held;
        auto& dish = tray.GetGameObject().AddComponent<Socket>();
        dish.zone = &GameObject::Make("zone").AddComponent<Zone>();
        dish.tags = {onTray};
        tray.GetGameObject().AddComponent<SocketEventTransmiter>();
    }
    MakeSocket({4, 3}, tag);
    Draggable& food = MakeToy({-2, 1.5f}, onTray);
    food.GetComponent<DraggableSocketHandler>()->tagData.push_back({.tag = tag, .hoverOnly = true});
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    diary.Follow("there", HandlerOf(food).onOverSocketEnter);
    diary.Follow("gone", HandlerOf(food).onOverSocketExit);
    Play(0.5f);
    Put(food, *tray.GetComponent<Socket>());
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
    EXPECT_FALSE(peel.GetGameObject().IsActive());
    Play(2);
    EXPECT_TRUE(peel.GetGameObject().IsActive());
}

TEST_F(Containers, ABinGivesBackWhatWasThrownIn) {
    auto& inside = MakeSocketOf<SocketQueueDisplay>({4, 3});
    inside.autoShowHide = false;
    GameObject& body = MakeBox("bin", {4, 1.5f}, {1, 1}, true);
    GameObject &closed = GameObject::Make("closed"), &open = GameObject::Make("open");
    open.SetActive(false);
    {
        HooksHeld held;
        body.AddComponent<Clickable>();
        auto& bin = body.AddComponent<Trashcan>();
        bin.zone = inside.zone = inside.GetComponent<Zone>();
        bin.socket = &inside;
        bin.clickable = body.GetComponent<Clickable>();
        bin.actionModuleGameObjectSwap.targetGameObject = &closed;
        bin.actionModuleGameObjectSwap.swapTargetGameObject = &open;
    }
    Draggable &first = MakeToy({0, 1.5f}, tag), &second = MakeToy({-2, 1.5f}, tag);
    for (Draggable* toy : {&first, &second}) {
        toy->SetOriginalParent(floor);
        toy->respawnInterval = 20;
    }
    Play(0.5f);
    Press({0, 1.5f});
    Drag({0, 1.5f}, {4, 3});
    EXPECT_TRUE(open.IsActive());
    Release();
    Play(0.5f);
    EXPECT_FALSE(open.IsActive());
    Carry({-2, 1.5f}, {4, 3});
    Play(0.5f);
    ASSERT_EQ(inside.Count(), 2);
    EXPECT_EQ(SizeOf(first), 0);

    Press({4, 1.5f});  // opens the lid
    Release();
    EXPECT_TRUE(open.IsActive());
    EXPECT_EQ(inside.Count(), 2);
    Play(0.5f);
    Press({4, 1.5f});
    EXPECT_TRUE(second.IsInHand());
    Drag({4, 1.5f}, {-3, 3});
    Release();
    Play(1);
    EXPECT_EQ(SizeOf(second), 1);
    EXPECT_GT(SizeOf(first), 0);
    Play(21);
    EXPECT_EQ(inside.Count(), 0);  // at home
    EXPECT_EQ(SizeOf(first), 1);
    EXPECT_TRUE(second.IsInPlay());
}

TEST_F(Containers, ABagTakesWhatFitsWhileItIsOpen) {
    Draggable& bag = MakeToy({0, 1.5f}, tag);
    SocketTag* inBag = New<SocketTag>();
    inBag->SetName("in bag");
    Socket& inside = MakeSocket({0, 1.5f}, inBag, {1, 0.5f});
    inside.GetTransform().SetParent(&bag.GetTransform());
    GameObject& lid = GameObject::Make("lid");
    auto& lock = bag.GetGameObject().AddComponent<Bag>();
    lock.lidClosed = &lid;
    lock.openAndCloseOnTap = true;
    Draggable& thing = MakeToy({3, 1.5f}, inBag);
    Play(0.5f);
    EXPECT_FALSE(inside.IsEnabled());  // nothing comes out through the lid
    Press({0.3f, 1.9f});
    Release();
    EXPECT_TRUE(lock.IsOpen());
    EXPECT_TRUE(inside.IsEnabled());
    Put(thing, inside);
    EXPECT_EQ(inside.Count(), 1);
    lock.CloseBag();
    EXPECT_FALSE(inside.IsEnabled());
}
