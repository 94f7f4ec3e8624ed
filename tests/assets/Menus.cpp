/*
 * Plays the menus as a child would: buttons are tapped, people are dragged from the panel into a
 * room and back, gifts arrive and the reset control is held. The fixture looks up menu parts by
 * name in the scene "house", while Find serves for things in the rooms. Most steps need Play after
 * them, because pictures, flights and gifts take simulated time. The panel opens through the main
 * menu or straight through MenuCharacter, and must be open before Call or PutAway. Tests that
 * change the screen size set it back to 1366 by 768 in their last line.
 */
#include "content/Sockets.h"
#include "engine/device/Machine.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/Sprite.h"
#include "engine/objects/RectTransform.h"
#include "engine/ui/Image.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterHair.h"
#include "framework/core/ContextMenu.h"
#include "framework/items/FoodItem.h"
#include "framework/menus/GiftMenu.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuCharacterElement.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/wiring/EventDelayer.h"
#include "framework/world/EnvironmentManager.h"
#include "framework/world/Skin.h"
#include "tests/assets/RealHouse.h"

namespace {

class Menus : public RealHouse {
protected:
    // The clock outlives a test, so a day set by one of them would otherwise reach the next.
    ~Menus() override { Machine::SetTime({}); }

    // What the house has, whatever the rooms call their things.
    static GameObject& InHouse(std::string_view name) {
        // Hidden objects are found as well, which lets a test ask whether a page is inactive. A
        // missing name throws with that name in the message instead of giving a null to work with.
        for (const Scene* scene : Scene::GetOpen())
            for (GameObject* object : GetObjects(scene))
                if (scene->GetName() == "house" && object->GetName() == name) return *object;
        throw std::invalid_argument(std::string(name));
    }
    // This hides the inherited Press that puts a finger down on a point; where that one is wanted,
    // it has to be called as Hand::Press.
    static void Press(std::string_view button) { Tap(PositionOf(InHouse(button))); }
    static void OpenMainMenu() {
        // Corner also closes the menu, so it is tapped only when the menu is shut. That makes this
        // call harmless when repeated.
        if (!InHouse("Main Menu").GetComponent<ContextMenu>()->isOpen) Press("Corner");
    }
    static void LookAtGirl() {
        LookAt(PositionOf(Find("girl")).x);
        Play(0.1f);  // the menus follow the camera
    }
    // She or he is held by the middle of the collider and dropped on the panel. Which group is
    // shown matters: dropping somebody on Favourites makes them a favourite.
    static void PutAway(std::string_view name) {
        Hold(Find(name).GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
             PositionOf(InHouse("Background")));
        LetGo();
    }
    static bool IsThere(std::string_view name) { return Find(name).IsActiveInHierarchy(); }
    // Exactly one is asked for, so a person who appears twice in the room's save scene fails just
    // like one who is absent.
    bool IsInRoom(std::string_view person) const {
        const auto people = FindComponents<CharacterController>(rooms->GetCurrentRoom()->GetSaveScene());
        return std::ranges::count(people, person, &Object::GetName) == 1;
    }
    static MenuCharacter& People() { return *InHouse("Character Menu").GetComponent<MenuCharacter>(); }
    // The kind is the name of a button inside the panel, such as "All Women", and must not be the
    // group already shown, because that press would close the panel. The second of waiting lets
    // the picture appear before it is looked up and dragged to (0, 2).
    static void Call(std::string_view kind, const std::string& name) {
        Press(kind);
        Play(1);
        Hold(PositionOf(InHouse("Element: " + name)) + Vector2{0, 0.5f}, {0, 2});
        LetGo();
    }
    // A picture that exists but cannot be picked is left out, so this is the list of people a
    // child could really pull out, in the order of the panel.
    static std::vector<std::string> Pictures() {
        std::vector<std::string> names;
        for (const auto* element : People().GetGameObject().GetComponentsInChildren<MenuCharacterElement>())
            if (element->IsSelectable()) names.push_back(element->character->GetName());
        return names;
    }
    // White marks a gift that has been received; the rest of the page is skipped. The names come
    // in page order, not in the order of the days.
    static std::vector<std::string> Stickers() {
        std::vector<std::string> names;
        for (const auto* item : InHouse("Sea").GetComponentsInChildren<GiftItem>(true))
            if (item->GetComponent<Image>()->color == Color::White()) names.push_back(item->GetName());
        return names;
    }
    // Goes through the open scenes together, so a second copy is noticed even when it sits in a
    // different scene from the first.
    static int CountOf(std::string_view name) {
        int count = 0;
        for (const Scene* scene : Scene::GetOpen())
            for (const GameObject* object : GetObjects(scene)) count += object->GetName() == name;
        return count;
    }
};

using Names = std::vector<std::string>;
// Expected totals are this number plus those who joined from the room: with the boy and the girl 2
// + 11 = 13, and 12 once one of them is pulled out.
constexpr int Waiting = 11;  // in the panel from the beginning

}  // namespace

TEST_F(Menus, EachButtonThatShowsDoesWhatItPromises) {
    GoTo("kitchen");
    for (const char* button :
         {"Men", "Women", "Teen Boys", "Teen Girls", "Boys", "Girls", "Babies", "Favourites"}) {
        SCOPED_TRACE(button);
        OpenMainMenu();
        Press(button);
        EXPECT_TRUE(People().IsOpen());
        // The group is already on show, and pressing its button again closes the panel. This also
        // brings the next round back to a closed panel.
        Press(std::string("All ") + button);
        EXPECT_FALSE(People().IsOpen());
    }
    OpenMainMenu();
    Press("Day And Night");
    EXPECT_FALSE(ManagerRunner::Find<EnvironmentManager>()->isDaytime);
    EXPECT_FALSE(IsThere("Skins"));  // nothing in the kitchen changes its look

    Press("Gifts");
    EXPECT_TRUE(IsThere("Sea"));
    EXPECT_FALSE(IsThere("Men"));  // the menu makes room for the book
    Press("Next");
    EXPECT_FALSE(IsThere("Sea"));
    EXPECT_TRUE(IsThere("Sleeping Moon"));
    Press("Close");
    EXPECT_FALSE(IsThere("To Come"));

    OpenMainMenu();
    Press("Entrance");
    Play(1.5f);
    EXPECT_EQ(WhereAmI(), "playroom");
    OpenMainMenu();
    // In the playroom the way on to the menu takes two presses, Entrance and then Menu Room.
    Press("Entrance");
    Press("Menu Room");
    Play(1.5f);
    EXPECT_EQ(WhereAmI(), "menu");
    EXPECT_FALSE(IsThere("Corner"));
    EXPECT_TRUE(IsThere("Reset Menu"));
}

TEST_F(Menus, WhoeverPullsAtAFaceWantsToSeeThem) {
    GoTo("kitchen");
    OpenMainMenu();
    const Vector2 face = PositionOf(InHouse("Women"));
    // This is a pull of 4 downwards and not a tap; it has to open the panel all the same.
    Carry(face, face - Vector2{0, 4});
    EXPECT_TRUE(People().IsOpen());
}

TEST_F(Menus, ButtonsThatNobodyNeedsGo) {
    GoTo("kitchen");
    OpenMainMenu();
    Press("Day And Night");
    // The buttons outlast 15 seconds without a touch but are gone after about 21, so the limit
    // lies between the two.
    Play(15);
    EXPECT_TRUE(IsThere("Men"));
    Play(6);
    EXPECT_FALSE(IsThere("Men"));
    OpenMainMenu();
    Tap(PositionOf(InHouse("Corner")) + Vector2{3, -3});
    EXPECT_FALSE(IsThere("Men")) << "whoever touches the room plays on";

    OpenMainMenu();
    Press("Men");
    for (int time = 0; time < 5; ++time) {
        const Vector2 row = PositionOf(InHouse("Background"));
        Carry(row, row + Vector2{1, 0}, 5);
    }
    EXPECT_TRUE(People().IsOpen()) << "whoever looks through the people needs it";
}

TEST_F(Menus, LooksHaveAButtonOnceThereIsAChoice) {
    GoTo("playroom");
    OpenMainMenu();
    EXPECT_FALSE(IsThere("Skins"));
    // The menu is closed first because OpenMainMenu leaves an open one as it is, and the new look
    // is to be noticed on opening.
    Press("Corner");
    Play(1);
    Skin& item = *FindComponents<Skin>(rooms->GetCurrentRoom()->GetSaveScene(), true).front();
    // The item needs at least two tags for this index.
    item.AddSkin(item.skinTags[1]);
    OpenMainMenu();
    EXPECT_TRUE(IsThere("Skins"));
}

TEST_F(Menus, ATapOnThePictureOfALookPutsItOn) {
    GoTo("playroom");
    Skin& item = *FindComponents<Skin>(rooms->GetCurrentRoom()->GetSaveScene(), true).front();
    item.AddSkin(item.skinTags[1]);
    LookAt(PositionOf(item.GetGameObject()).x);
    // The sprites are compared as pointers, so another sprite object counts as another look,
    // whatever it shows.
    const Sprite* before = item.spriteRenderers[0]->sprite;
    Tap(PositionOf(item.skinReceivedIcon->GetGameObject()));
    // Leafing to the next look changes the preview but not the item itself; the item takes the
    // look on when the preview is tapped.
    Tap(PositionOf(Find("Next Look")));
    EXPECT_EQ(item.spriteRenderers[0]->sprite, before);
    Tap(PositionOf(Find("Preview")));
    EXPECT_NE(item.spriteRenderers[0]->sprite, before);
}

TEST_F(Menus, EachButtonHasSomebodyToShowInANewHouse) {
    GoTo("playroom");
    // Starting from Favourites means that none of the presses below hits the group already shown,
    // which would close the panel instead of filling it.
    People().Open(MenuCharacter::Favourites, false);
    Play(1);
    for (const char* kind : {"Men", "Women", "Teen Boys", "Teen Girls", "Boys", "Girls", "Babies"}) {
        Press(std::string("All ") + kind);
        Play(1);
        EXPECT_FALSE(Pictures().empty()) << kind;
    }
}

TEST_F(Menus, WhoeverHidesBehindACurtainCanBeCalled) {
    GoTo("bedroom");
    const Vector2 window = PositionOf(Find("curtains"));
    LookAt(window.x);
    const Collider2D& baby = *Find("baby").GetComponent<Draggable>()->draggableCollider;
    // The panel is opened anew for each answer, since whoever is in sight gets no picture and that
    // may have changed. Pictures come one after another, hence the 3 seconds. Closing at once
    // leaves the window free for the next tap.
    const auto isOffered = [] {
        People().Open(MenuCharacter::Everybody, false);
        Play(3);
        const Names offered = Pictures();
        People().CloseInstant(true);
        return std::ranges::count(offered, "baby") > 0;
    };
    Carry(baby.GetBounds().Center(), window);
    EXPECT_FALSE(isOffered());
    // The first answer is no because the baby is in plain sight at the window. This tap beside it
    // draws the curtain, and the baby becomes somebody to call.
    Tap(window + Vector2{1.5f, 0});
    EXPECT_TRUE(isOffered());
}

TEST_F(Menus, WhoeverSitsUpInTheTreeCanBeCalledFromTheLawn) {
    GoTo("garden");
    LookAt(PositionOf(Find("nest")).x);
    // He is put into the socket directly, without a finger. Sitting above the view from the lawn
    // he is out of sight, and so he must get a picture although he is in this room.
    ASSERT_TRUE(Find("Hollow").GetComponent<Socket>()->TryToReceive(&Find("teen-boy")));
    Play(1);
    OpenMainMenu();
    Press("Teen Boys");
    Play(1);
    EXPECT_TRUE(std::ranges::count(Pictures(), "teen-boy"));
}

// Mum and dad are called while the bedroom and the kitchen are still unopened, and the baby is
// merely made a favourite. After the restart the two must stay in the playroom, and their own
// rooms, opened for the first time, must not bring out a second mum or dad.
TEST_F(Menus, TheFamilyCanBeCalledBeforeItsRoomsWereSeen) {
    GoTo("playroom");
    People().Open(MenuCharacter::Favourites, false);
    Play(1);
    Call("All Women", "mum");
    Call("All Men", "dad");
    Press("All Babies");
    Play(1);
    InHouse("Element: baby").GetComponent<MenuCharacterElement>()->ToggleFavourite();
    StartAnew();
    People().Open(MenuCharacter::Favourites, false);
    Play(1);
    EXPECT_EQ(Pictures(), Names{"baby"});
    for (const auto& [room, called] : {std::pair{"bedroom", "mum"}, {"kitchen", "dad"}}) {
        GoTo(room);
        EXPECT_FALSE(IsInRoom(called));
    }
    GoTo("playroom");
    EXPECT_TRUE(IsInRoom("mum"));
    EXPECT_TRUE(IsInRoom("dad"));
}

TEST_F(Menus, WhoIsCalledBeforeTheirRoomWasSeenComesInTheirOwnClothes) {
    GoTo("playroom");
    People().Open(MenuCharacter::Favourites, false);
    Play(1);
    Call("All Babies", "baby");
    Call("All Teen Boys", "teen-boy");
    Call("All Men", "dad");
    GameObject& jacket = Find("jacket-green");
    // Both garments must sit in a socket here, because the socket is used at once to let go of
    // what it holds.
    for (const GameObject* takenOff : {&jacket, &Find("shirt-mint")})
        takenOff->GetComponent<SocketHandlerBase>()->GetCurrentSocket()->TryToRemoveAll(true, true);
    ASSERT_TRUE(Find("dad").GetComponent<CharacterController>()->socketData.outfit->TryToReceive(&jacket));
    // The numbers are what the room itself should hold. Garden and kitchen are opened for the
    // first time after the people living there were called away, so their garments must be
    // missing: the jacket that now hangs on dad may not appear again in the garden, nor the shirt
    // in the kitchen.
    for (const auto& [room, garment, count] : {std::tuple{"bedroom", "suit-yellow", 2},
                                               {"bedroom", "jacket-green", 1},
                                               {"garden", "jacket-green", 0},
                                               {"bedroom", "shirt-mint", 1},
                                               {"kitchen", "shirt-mint", 0}}) {
        GoTo(room);
        const auto things = FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene());
        EXPECT_EQ(std::ranges::count(things, garment, &Object::GetName), count) << garment << " in " << room;
    }
}

TEST_F(Menus, WhatSomebodyAteIsAtHomeAlsoWhenTheyAreCalledElsewhere) {
    GoTo("kitchen");
    const auto& hands = Find("dad").GetComponent<CharacterController>()->socketData;
    ASSERT_TRUE(hands.handRight->TryToReceive(&Find("carrot")));
    ASSERT_TRUE(hands.handLeft->TryToReceive(&Find("apple")));
    // The two foods go by different ways, the carrot through its delayed event with a delay of 0
    // and the apple through Consume. Both must be back in the kitchen while dad is elsewhere.
    Find("carrot").GetComponent<EventDelayer>()->StartDelay(0);  // as after a bite
    Find("apple").GetComponent<FoodItem>()->Consume();
    Play(5);
    EXPECT_FALSE(IsThere("apple"));
    GoTo("playroom");
    People().Open(MenuCharacter::Favourites, false);
    Play(1);
    Call("All Men", "dad");
    GoTo("kitchen");
    for (const char* food : {"carrot", "apple"}) EXPECT_TRUE(IsThere(food)) << food;
}

// The crown travels on dad's head from the island to the kitchen and back again. When it is
// destroyed there, it has to return to the place it came from and not to the hat socket.
TEST_F(Menus, WhatSomebodyBringsHomeFromElsewhereGrowsBackThere) {
    GoTo("kitchen");
    GoTo("W2_SkullIsland");
    const auto call = [] {
        People().Open(MenuCharacter::Favourites, false);
        Play(1);
        Call("All Men", "dad");
    };
    call();
    ASSERT_TRUE(HandOver(Find("crown").GetComponent<SocketHandlerBase>(),
                         Find("dad").GetComponent<CharacterController>()->socketData.hat));
    Play(1);
    GoTo("kitchen");
    call();
    EXPECT_TRUE(IsThere("crown"));
    GoTo("W2_SkullIsland");
    call();
    Play(1);
    Find("crown").GetComponent<Draggable>()->DestroyMe(false, false, true);
    // 31 seconds must be enough for the crown to grow back; the name of its parent then tells
    // where it did.
    Play(31);
    EXPECT_TRUE(IsThere("crown"));
    EXPECT_EQ(Find("crown").GetParent()->GetName(), "Lower Right");
}

TEST_F(Menus, WhoIsCalledToTheSalonHasOnlyTheNewHairAtHome) {
    // The beach, where grandpa is at home, is opened first, so it has a state with his old hair in
    // it when he comes back from the harbour.
    GoTo("beach");
    GoTo("harbour");
    People().Open(MenuCharacter::Favourites, false);
    Play(1);
    Call("All Men", "grandpa");
    const Transform& salon = Find("hair-machine").GetTransform();
    ASSERT_TRUE(salon.Find("Chair/Seat")->GetComponent<Socket>()->TryToReceive(&Find("grandpa")));
    LookAt(salon.GetPosition().x);
    Play(1);
    Tap(salon.Find("Go")->GetPosition(), 3);
    for (RoomNavigator* door : FindComponents<RoomNavigator>(Scene::GetOpen()))
        if (door->goToRoom->GetName() == "beach") {
            // He has to be on the transfer list before the room is loaded, or the door would lead
            // to the beach without him.
            door->AddToTransferList(Find("grandpa").GetComponent<Draggable>());
            door->LoadRoom(0);
        }
    Play(3);
    ASSERT_EQ(WhereAmI(), "beach");
    const auto hair = Find("grandpa").GetComponentsInChildren<CharacterHair>(true);
    // A second entry would be the old hair, brought back by the beach beside the new one.
    ASSERT_EQ(hair.size(), 1);
    EXPECT_EQ(hair[0]->front->sprite->GetName(), "hair-curls");
}

TEST_F(Menus, ToysInBedHaveTheRoomOfWhoWasCalledElsewhere) {
    // The place is looked up at each use, because the bedroom is left and loaded again between the
    // two measurements and an old pointer would not survive that.
    const auto toys = [] { return Find("bed").GetTransform().Find("Bedding/Toys"); };
    // The distance between the outermost toys: places at -1, 0 and 2 give 3. There must be at
    // least one toy, since the maximum of an empty range is undefined.
    const auto width = [&] {
        const auto places = toys()->GetChildren() |
                            std::views::transform([](auto* toy) { return toy->GetLocalPosition().x; });
        return std::ranges::max(places) - std::ranges::min(places);
    };
    GoTo("bedroom");
    ASSERT_TRUE(Find("Pillow").GetComponent<Socket>()->TryToReceive(&Find("mum")));
    for (const char* toy : {"drum", "duck", "small-ball", "boat"})
        ASSERT_TRUE(toys()->GetComponent<Socket>()->TryToReceive(
            &Bring("things/" + std::string(toy) + ".json", toys()->GetPosition())));
    Play(1);
    // Measured with mum in the bed. Once she has been called to the kitchen, the same four toys
    // must spread by more than another 0.5.
    const float beside = width();
    GoTo("kitchen");
    OpenMainMenu();
    Press("Men");
    Call("All Women", "mum");
    GoTo("bedroom");
    EXPECT_GT(width(), beside + 0.5f);
}

TEST_F(Menus, WhoIsCalledFliesWithTheRocketAndLeavesItOnItsPad) {
    GoTo("kitchen");
    GoTo("playroom");
    People().Open(MenuCharacter::Favourites, false);
    Play(1);
    Call("All Men", "dad");
    ASSERT_TRUE(
        HandOver(Find("dad").GetComponent<SocketHandlerBase>(), Find("Rider").GetComponent<Socket>()));
    LookAt(-9);
    Play(1);
    RealHouse::Tap(PositionOf(Find("Button")), 10);
    // After the 10 seconds of the flight both parents are checked: dad still sits in the rocket,
    // and the rocket is back on its place.
    EXPECT_EQ(Find("dad").GetParent()->GetName(), "Rider");
    EXPECT_EQ(Find("rocket").GetParent()->GetName(), "Place");
}

TEST_F(Menus, WhoIsCalledOutOfACaveIsWhole) {
    GoTo("ShipExterior");
    const auto isSeen = [] { return Find("sailor").GetComponent<CharacterController>()->head->IsEnabled(); };
    DestroyNow(&Find("boat"));  // and makes room
    ASSERT_TRUE(
        HandOver(Find("sailor").GetComponent<SocketHandlerBase>(), Find("Berth").GetComponent<Socket>()));
    LookAt(PositionOf(Find("Cannon")).x);
    Play(1);
    RealHouse::Tap(PositionOf(Find("Cannon")));
    // Waits in steps of 0.1 for the head to vanish, for 20 seconds at the longest. The sailor is
    // called while hidden, so that the last check proves the head is drawn again on the beach.
    for (float wait = 0; wait < 20 && isSeen(); wait += 0.1f) Play(0.1f);
    EXPECT_FALSE(isSeen());
    GoTo("beach");
    People().Open(MenuCharacter::Favourites, false);
    Play(1);
    Call("All Men", "sailor");
    EXPECT_TRUE(isSeen());
}

// Wherever they are put down, on the narrowest tablet and the widest phone.
TEST_F(Menus, NothingLiesOverWhoIsCalled) {
    // Looks at a grid of 9 by 19 points, from 10 to 90 percent of the width and 5 to 95 percent of
    // the height, and fails if a menu graphic lies at one of them. Points outside the view are
    // passed over, as nothing can be seen there. The assertion leaves this lambda, not the test.
    const auto expectToSee = [](const GameObject& person) {
        const Rect body = CalculateBoundsFromRenderers(person), view = Camera::GetMain()->GetView();
        for (int x = 1; x < 10; ++x)
            for (int y = 1; y < 20; ++y) {
                const Vector2 point = body.Min() + body.Size() * Vector2{x / 10.f, y / 20.f};
                if (!view.Contains(point)) continue;
                const Graphic* cover = Graphic::FindAt(OnScreen(point));
                ASSERT_FALSE(cover) << cover->GetName() << " lies over " << person.GetName();
            }
    };
    for (const Vector2Int screen : {Vector2Int{1024, 768}, Vector2Int{1707, 768}}) {
        Drawing::SetScreenSize(screen);
        for (const char* room : {"playroom", "W2_PirateShip"}) {
            GoTo(room);
            OpenMainMenu();
            Press("Men");
            std::vector<GameObject*> called;
            // Three people land at 0.15, 0.5 and 0.85 of the width, side by side. A group without
            // a picture uses up no place.
            float share = 0.15f;  // of the screen's width
            for (const char* kind : {"Men", "Women", "Babies"}) {
                // The men are already on show in the first round, and pressing their button again
                // would close the panel.
                if (!called.empty()) Press(std::string("All ") + kind);
                Play(1);
                auto* picture = People().GetGameObject().GetComponentInChildren<MenuCharacterElement>();
                if (!picture) continue;  // they are all in sight
                called.push_back(&picture->character->GetGameObject());
                const Rect view = Camera::GetMain()->GetView();
                Hold(PositionOf(picture->GetGameObject()) + Vector2{0, 0.5f},
                     {view.x + share * view.width, 1.2f});
                expectToSee(*called.back());
                LetGo();
                const Rect person = CalculateBoundsFromRenderers(*called.back());
                EXPECT_LT(person.Max().y, view.Max().y + 0.3f) << "It may cut a bun, but no head";
                share += 0.35f;
            }
            ASSERT_FALSE(called.empty());
            for (const GameObject* person : called) expectToSee(*person);
            // A tap on the panel itself comes first, then one high in the room, which closes it.
            // The people are checked once more because the view moves when the panel goes.
            Press("Background");
            Tap({Camera::GetMain()->GetView().Center().x, 7});
            EXPECT_FALSE(People().IsOpen());
            for (const GameObject* person : called) expectToSee(*person);
        }
    }
    Drawing::SetScreenSize({1366, 768});
}

TEST_F(Menus, ARowThatIsTooLongBeginsAtItsLeftEndAndCanBePushedBetweenTwoPeople) {
    Drawing::SetScreenSize({1024, 768});
    GoTo("playroom");
    People().Open(MenuCharacter::Everybody, false);
    Play(2);
    const auto pictures = People().GetGameObject().GetComponentsInChildren<MenuCharacterElement>();
    const Rect view = Camera::GetMain()->GetView();
    EXPECT_GT(PositionOf(pictures.front()->GetGameObject()).x, view.x);
    // The last picture lies beyond the right edge, so the row really is too long for the screen
    // and can be pushed.
    EXPECT_GT(PositionOf(pictures.back()->GetGameObject()).x, view.x + view.width);
    const Vector2 first = PositionOf(pictures[0]->GetGameObject()),
                  next = PositionOf(pictures[1]->GetGameObject());
    // The finger starts halfway between two pictures: for 1 and 3 that is 2. Pulling by 1 to the
    // left must move the row by more than 0.9 and not pull a person out.
    const Vector2 between{(first.x + next.x) / 2, PositionOf(InHouse("Background")).y + 0.9f};
    Carry(between, between - Vector2{1, 0});
    EXPECT_LT(PositionOf(pictures[0]->GetGameObject()).x, first.x - 0.9f);
    Drawing::SetScreenSize({1366, 768});
}

TEST_F(Menus, TheTallestOnThePanelFillsIt) {
    // The height of the rectangle times the scale in the scene; the panel is measured in the same
    // way, so the two can be compared.
    const auto heightOf = [](const char* name) {
        const auto& picture = InHouse(std::string("Element: ") + name)
                                  .GetComponent<MenuCharacterElement>()
                                  ->captureImage->GetPlace();
        return picture.GetRect().height * picture.GetLossyScale().y;
    };
    const auto& panel = static_cast<RectTransform&>(InHouse("Background").GetTransform());
    const float height = panel.GetRect().height * panel.GetLossyScale().y;
    GoTo("playroom");
    OpenMainMenu();
    Press("Babies");
    const float alone = heightOf("neighbour-baby");
    EXPECT_GT(alone, 0.8f * height);
    EXPECT_LT(alone, height);
    // The girl is taller than the baby. She takes over the height the baby had alone, and the baby
    // shrinks below nine tenths of it, so the pictures share one scale set by the tallest.
    People().AddCharacter(Find("girl").GetComponent<Draggable>());
    Play(1);
    EXPECT_NEAR(heightOf("girl"), alone, 0.01f);
    EXPECT_LT(heightOf("neighbour-baby"), 0.9f * alone);
}

TEST_F(Menus, ThePanelOpensInATreeToo) {
    const auto height = [] { return Camera::GetMain()->GetView().Center().y; };
    GoTo("garden");
    const float ground = height();
    rooms->MoveCamera(-11, true, false);
    Play(1);
    Tap(PositionOf(Find("Way Up")));
    const float top = height();
    EXPECT_GT(top, ground + 5);
    OpenMainMenu();
    Press("Men");
    // Opening the panel lowers the camera even up in the tree, and closing it must give back the
    // very same height, without a remainder.
    EXPECT_LT(height(), top);
    Press("Men");
    EXPECT_EQ(height(), top);
    Press("Men");
    // Here the way down is taken with the panel open. The camera must end on the ground and not at
    // a height remembered from the tree, and the room must slide again.
    Tap(PositionOf(Find("Way Down")));
    EXPECT_EQ(height(), ground);
    EXPECT_FALSE(rooms->GetCurrentRoom()->disableSlide);
}

TEST_F(Menus, AToyIsUsedAndTheRoomIsWholeAgainWhenThePanelCloses) {
    const auto bottom = [] { return Camera::GetMain()->GetView().y; };
    GoTo("playroom");
    const float before = bottom();
    const GameObject& car = Find("car");
    LookAt(PositionOf(car).x);
    // The second round would show a remainder of the first, since the lower edge is compared with
    // the one from before the panel was ever opened.
    for (int time = 0; time < 2; ++time) {
        People().Open(MenuCharacter::Everybody, false);
        Play(1);
        EXPECT_LT(bottom(), before - 2);
        const Vector2 place = PositionOf(car);
        Tap(car.GetComponent<Draggable>()->draggableCollider->GetBounds().Center());
        // The tap works the car without shifting it; the same tap also closes the panel, so the
        // view is back where it was.
        EXPECT_EQ(PositionOf(car), place);
        EXPECT_TRUE(IsThere("Remote")) << "which moves the room, too";
        EXPECT_NEAR(bottom(), before, 0.001f);
        Tap({place.x - 3, 6});  // the remote control goes
    }
}

TEST_F(Menus, TheTouchThatClosesThePanelLeadsThroughNoDoor) {
    GoTo("cabin");
    const Vector2 door = PositionOf(Find("Way"));
    LookAt(door.x);
    People().Open(MenuCharacter::Everybody, false);
    Play(1);
    // Two equal taps on the same door: the first is used up by closing the panel, and the second
    // goes through.
    Tap(door, 2);
    EXPECT_FALSE(People().IsOpen());
    EXPECT_EQ(WhereAmI(), "cabin");
    Tap(door, 2);
    EXPECT_NE(WhereAmI(), "cabin");
}

TEST_F(Menus, ASecondTapUndoesNothingThatTheFirstOneDid) {
    GoTo("kitchen");
    // The place is read once, before the first tap, so the second finger lands on the same spot
    // after 0.25 seconds even if the button has moved away by then.
    const auto tapTwice = [](std::string_view button) {
        const Vector2 place = PositionOf(InHouse(button));
        Tap(place, 0.25f);
        Tap(place);
    };
    OpenMainMenu();
    tapTwice("Day And Night");
    EXPECT_FALSE(ManagerRunner::Find<EnvironmentManager>()->isDaytime);
    tapTwice("Gifts");
    EXPECT_TRUE(IsThere("Sea"));
    Press("Close");
    OpenMainMenu();
    tapTwice("Men");
    EXPECT_TRUE(People().IsOpen());
}

TEST_F(Menus, ThePanelClosesWhereThereAreNoMenus) {
    GoTo("ShipExterior");
    People().Open(MenuCharacter::Everybody, false);
    Play(1);
    ManagerRunner::Find<MenuManager>()->ChangeToDisabled();  // as for the fishing game
    EXPECT_FALSE(People().IsOpen());
}

// The bed reaches down to the panel, and the finger decides.
TEST_F(Menus, SomebodyHeldOverThePanelIsShownWhereTheyWillGo) {
    GoTo("bedroom");
    const GameObject& mum = Find("mum");
    const auto& handler = *mum.GetComponent<DraggableSocketHandler>();
    const auto& bed = *Find("bed").GetTransform().Find("Pillow")->GetComponent<Socket>();
    LookAt(PositionOf(Find("bed")).x);
    for (const bool isByTheFeet : {false, true}) {
        SCOPED_TRACE(isByTheFeet);
        People().Open(MenuCharacter::Everybody, true);
        Play(1);
        const Rect body = mum.GetComponent<Draggable>()->draggableCollider->GetBounds();
        const Vector2 finger{body.Center().x, isByTheFeet ? body.y + 0.1f : body.Center().y};
        // The height is chosen so that the feet end at -0.3 in both rounds. With feet at 1 and the
        // finger at 1.1 the target is -0.2, with the finger at 2.5 it is 1.2; the body lies the
        // same, and the finger alone makes the difference.
        Hold(finger, {PositionOf(Find("bed")).x, finger.y - body.y - 0.3f});
        EXPECT_EQ(handler.GetGoal() == &bed, !isByTheFeet);
        LetGo();
        EXPECT_EQ(handler.GetCurrentSocket() == &bed, !isByTheFeet);
        EXPECT_EQ(mum.IsActiveInHierarchy(), !isByTheFeet);
        // After the first round mum is in the bed; she is taken out by the head so that the second
        // round can begin with her free.
        Carry(mum.GetComponent<CharacterController>()->head->GetTransform().GetPosition(), {-3, 1});
    }
}

TEST_F(Menus, WhoSitsOnABenchKeepsTheirHead) {
    GoTo("garden");
    const GameObject& boy = Find("teen-boy");
    const auto& body = *boy.GetComponent<Draggable>()->draggableCollider;
    LookAt(PositionOf(boy).x - 1);
    People().Open(MenuCharacter::Everybody, true);
    Play(1);
    // The body is a reference to the collider, so the check below reads its bounds after she or he
    // has sat down, with the panel still open.
    Carry(body.GetBounds().Center(), PositionOf(Find("Seat Right")) + Vector2{0, 1});
    ASSERT_TRUE(boy.GetComponent<DraggableSocketHandler>()->InSocket());
    EXPECT_LT(body.GetBounds().Max().y, Camera::GetMain()->GetView().Max().y);
}

TEST_F(Menus, WhoStandsFarBackKeepsTheirHead) {
    GoTo("beach");
    const auto& man = *Find("grandpa").GetComponent<Draggable>();
    LookAt(PositionOf(man.GetGameObject()).x);
    const auto headroom = [&] {
        return Camera::GetMain()->GetView().Max().y - man.draggableCollider->GetBounds().Max().y;
    };
    // Shifts him so that his lowest point comes to 1.85: standing at 1 with the lowest point at
    // 0.5, he moves to 2.35.
    SetYPosition(man, man.GetTransform().GetPosition().y + 1.85f - man.GetLowestPoint());
    const float before = headroom();
    People().Open(MenuCharacter::Everybody, true);
    Play(1);
    EXPECT_GT(headroom(), 0);
    // This guards the test itself: with more headroom than that, the check above would pass even
    // if the room rose by its full height.
    EXPECT_LT(before, 2.74f) << "It would be lost if the room rose as far as it can";
}

TEST_F(Menus, WhoseFeetHangOverThePanelStaysInTheRoom) {
    GoTo("playroom");
    LookAtGirl();
    People().Open(MenuCharacter::Everybody, true);
    Play(1);
    const GameObject& girl = Find("girl");
    const Vector2 middle = girl.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    // Her middle stays 0.3 above the upper edge of the panel while her feet hang below it, and the
    // middle decides.
    Carry(middle, {middle.x, People().GetComponent<Zone>()->GetCollider()->GetBounds().Max().y + 0.3f});
    EXPECT_TRUE(girl.IsActiveInHierarchy());
}

TEST_F(Menus, WhoIsPutAwayComesOutInAnotherRoom) {
    GoTo("playroom");
    LookAtGirl();
    OpenMainMenu();
    Press("Girls");
    PutAway("girl");
    EXPECT_EQ(Pictures(), Names{"girl"});
    EXPECT_FALSE(IsThere("girl"));

    // She is fetched out, kept over a restart and put away again in each room, so the second round
    // starts from the same state as the first. The count over the open scenes shows that no copy
    // stayed behind.
    for (const char* room : {"kitchen", "playroom"}) {
        SCOPED_TRACE(room);
        GoTo(room);
        OpenMainMenu();
        Press("Girls");
        ASSERT_EQ(Pictures(), Names{"girl"});
        const Vector2 picture = PositionOf(
            People().GetGameObject().GetComponentInChildren<MenuCharacterElement>()->GetGameObject());
        const float middle = PositionOf(Camera::GetMain()->GetGameObject()).x;  // nothing stands there
        Hold(picture + Vector2{0, 0.5f}, {middle, picture.y + 4});
        EXPECT_TRUE(IsThere("girl"));
        LetGo();
        StartAnew();
        EXPECT_TRUE(IsThere("girl"));
        EXPECT_EQ(CountOf("girl"), 1);
        LookAtGirl();
        OpenMainMenu();
        Press("Girls");
        EXPECT_EQ(Pictures(), Names()) << "She is in sight";
        PutAway("girl");
        EXPECT_EQ(Pictures(), Names{"girl"});
    }
}

TEST_F(Menus, EverybodyHasOnePictureHoweverFastTheChildIs) {
    GoTo("playroom");
    LookAt(0);
    People().Open(MenuCharacter::Everybody, false);
    // They are added by hand while the panel is still making its pictures, which must not give
    // them two each.
    for (const char* name : {"boy", "girl"}) People().AddCharacter(Find(name).GetComponent<Draggable>());
    Play(2);
    EXPECT_EQ(Pictures().size(), 2 + Waiting);
    for (const char* name : {"boy", "girl"}) EXPECT_GT(PositionOf(Find(name)).y, 0);

    People().CloseInstant(true);
    People().Open(MenuCharacter::Everybody, false);
    Play(0.1f);
    ASSERT_EQ(Pictures().size(), 1) << "The others are still to come";
    auto& first = *People().GetGameObject().GetComponentInChildren<MenuCharacterElement>();
    const std::string name = first.character->GetName();
    // Two fingers begin on one picture. Moving the first by 5 is too little and by 20 is enough,
    // and the second finger may not bring out another copy.
    first.OnDragBegan({0, {600, 80}});
    first.OnDragBegan({1, {600, 60}});
    first.OnDragged({0, {600, 85}});
    EXPECT_FALSE(IsThere(name)) << "Neither finger has pulled far enough";
    first.OnDragged({0, {600, 100}});
    EXPECT_TRUE(IsThere(name));
    Play(2);
    EXPECT_EQ(Pictures().size(), 1 + Waiting);
    EXPECT_FALSE(std::ranges::count(Pictures(), name));
}

TEST_F(Menus, WhoWasPhotographedIsNoNearerThanBefore) {
    GoTo("playroom");
    LookAt(-3);
    const auto& girl = *Find("girl").GetComponent<SortingGroup>();
    const auto& boy = *Find("boy").GetComponent<SortingGroup>();
    // The orders are noted before the panel takes its pictures; a changed number afterwards would
    // put somebody in front of things they stood behind.
    const int orders[] = {girl.sortingOrder, boy.sortingOrder};
    People().Open(MenuCharacter::Everybody, false);
    Play(2);
    EXPECT_EQ(Pictures().size(), 2 + Waiting);
    EXPECT_EQ(girl.sortingOrder, orders[0]);
    EXPECT_EQ(boy.sortingOrder, orders[1]);
}

TEST_F(Menus, FavouritesStayFavourites) {
    GoTo("playroom");
    LookAtGirl();
    OpenMainMenu();
    Press("Girls");
    PutAway("girl");
    Press("Star");
    StartAnew();
    OpenMainMenu();
    Press("Favourites");
    EXPECT_EQ(Pictures(), Names{"girl"});
    Press("Star");
    // The first press closes the panel with the favourites and the second opens it with a fresh
    // list, in which the girl is missing now.
    Press("Favourites");
    Press("Favourites");
    EXPECT_EQ(Pictures(), Names());
    LookAt(PositionOf(Find("boy")).x);
    People().Open(MenuCharacter::Favourites, false);
    Play(1);
    PutAway("boy");
    StartAnew();
    People().Open(MenuCharacter::Favourites, false);
    Play(1);
    EXPECT_EQ(Pictures(), Names{"boy"}) << "whoever is put there is one";
}

TEST_F(Menus, AGiftComesEachDayUntilTheHouseIsAsNew) {
    GoTo("kitchen");
    // Waits for the first gift for up to 200 steps of 0.1, which is 20 seconds, and stops as soon
    // as it shows. The flight to the button is then measured with the camera moved to 8.
    for (int i = 0; i < 200 && !InHouse("Gift Showoff").IsActive(); ++i) Play(0.1f);
    LookAt(8);
    Play(3.5f);
    EXPECT_LT((PositionOf(InHouse("Burst")) - PositionOf(InHouse("Gifts"))).Length(), 0.1f)
        << "It flies to its button wherever the child looks";
    Play(5);
    for (const Names& given : {Names{"Starfish"}, Names{"Starfish", "Fish"}}) {
        OpenMainMenu();
        Press("Gifts");
        EXPECT_EQ(Stickers(), given);
        // The next day is worked out before the restart but set after it, and the 15 seconds that
        // follow let its gift arrive.
        const auto tomorrow = Machine::GetTime() + std::chrono::days(1);
        StartAnew();
        Machine::SetTime(tomorrow);
        Play(15);
    }

    GoTo("menu");
    Input::Down(0, OnScreen(PositionOf(InHouse("Reset Menu"))));
    // The ring must be under 0.7 after 4 seconds, while 8.5 seconds in one go are enough to empty
    // the book.
    Play(4);  // a curious child holds it as long as it sounds
    EXPECT_LT(InHouse("Ring").GetComponent<Image>()->fillAmount, 0.7f);
    Play(4.5f);
    Input::Up(0);
    Play(2);
    GoTo("kitchen");
    OpenMainMenu();
    Press("Gifts");
    EXPECT_EQ(Stickers(), Names());
}

TEST_F(Menus, AGiftIsCelebratedOnlyInTheRoomWhereItCame) {
    GoTo("playroom");
    for (int second = 0; second < 30 && !IsThere("Gift Showoff"); ++second) Play(1);
    EXPECT_TRUE(IsThere("Gift Showoff"));
    GoTo("menu");
    EXPECT_FALSE(IsThere("Gift Showoff"));
}

TEST_F(Menus, ATapOnAGiftOpensNoDoorBehindIt) {
    // The same spot is tapped twice. While the gift is showing, the tap belongs to the gift; 8
    // seconds later it reaches the door.
    const Vector2 place = Camera::GetMain()->GetView().Center() - Vector2{0, 1};
    for (int second = 0; second < 30 && !IsThere("Gift Showoff"); ++second) Play(1);
    Tap(place, 1);
    EXPECT_EQ(WhereAmI(), "menu");
    Play(8);
    Tap(place, 3);
    EXPECT_NE(WhereAmI(), "menu");
}

TEST_F(Menus, TheFirstGiftWaitsForTheEndOfAGame) {
    GoTo("playroom");
    // A reference into the manager, so the count itself is raised and has to be lowered again. The
    // 40 seconds are longer than the 30 that other tests allow for a gift.
    int& games = ManagerRunner::FindManagerRunner()->RunningMiniGames;
    ++games;
    Play(40);
    EXPECT_FALSE(IsThere("Gift Showoff"));
    --games;
    for (int second = 0; second < 60 && !IsThere("Gift Showoff"); ++second) Play(1);
    EXPECT_TRUE(IsThere("Gift Showoff"));
}

TEST_F(Menus, TheBookClosesForTheGiftOfTheDay) {
    ManagerRunner::Find<DailyGiftManager>()->enableDailyGifts = true;
    GoTo("playroom");
    OpenMainMenu();
    Press("Gifts");
    EXPECT_TRUE(IsThere("Sea"));
    // The book is open when the gift of the day comes and must give way without a touch.
    for (int second = 0; second < 30 && !IsThere("daily-gifts(Clone)"); ++second) Play(1);
    EXPECT_TRUE(IsThere("daily-gifts(Clone)"));
    EXPECT_FALSE(IsThere("Sea"));
}

TEST_F(Menus, TheWeekOfGiftsFitsTheNarrowestScreen) {
    Drawing::SetScreenSize({1024, 768});
    ManagerRunner::Find<DailyGiftManager>()->enableDailyGifts = true;
    GoTo("playroom");
    for (int second = 0; second < 30 && !IsThere("daily-gifts(Clone)"); ++second) Play(1);
    Play(3);
    const Rect view = Camera::GetMain()->GetView(), board = Find("Board").GetComponent<Image>()->GetBounds();
    EXPECT_GT(board.width, view.width / 2);
    // A union equal to the view means the board adds nothing to it: a view from 0 to 10 stays so
    // with a board from 2 to 8, but grows to 11 with one from 9 to 11.
    EXPECT_EQ(view.Union(board), view);
    Drawing::SetScreenSize({1366, 768});
}

TEST_F(Menus, TheButtonsOfTheBookStandOnItsPage) {
    Drawing::SetScreenSize({1024, 768});
    GoTo("playroom");
    OpenMainMenu();
    Press("Gifts");
    const Rect page = InHouse("Sea").GetComponent<Image>()->GetBounds();
    for (const char* button : {"Previous", "Next", "Close"})
        EXPECT_TRUE(page.Contains(PositionOf(InHouse(button)))) << button;
    Drawing::SetScreenSize({1366, 768});
}

TEST_F(Menus, ASwipeTurnsThePageOfTheBookUntilItIsOpenedAgain) {
    GoTo("playroom");
    auto& book = *InHouse("Gift Menu [Set: PlayWorld]").GetComponent<GiftMenu>();
    book.OpenBook(true);
    const Vector2 middle = PositionOf(InHouse("Sheet"));
    // Pulling to the left leaves the first page and pulling to the right returns to it, although
    // the finger also drifts 0.3 upwards.
    for (const float way : {-2.f, 2.f}) {
        Carry(middle, middle + Vector2{way, 0.3f}, 0.1f);
        EXPECT_EQ(InHouse("Sea").IsActive(), way > 0);
    }
    // The book is closed on its second page, so opening it must go back to the first.
    book.Next();
    book.CloseBook(true);
    book.OpenBook(true);
    EXPECT_TRUE(InHouse("Sea").IsActive());
}

TEST_F(Menus, ABookWithoutPagesCanBeOpened) {
    auto& book = GameObject::Make("book").AddComponent<GiftMenu>();
    book.OpenBook(true);
    // There is no page to turn to here; the book has to bear the call and stay open.
    book.Next();
    EXPECT_TRUE(book.isOpen);
}

TEST_F(Menus, OneFingerHoldsTheResetControl) {
    GoTo("menu");
    const Vector2 control = OnScreen(PositionOf(InHouse("Reset Menu")));
    const auto filled = [] { return InHouse("Ring").GetComponent<Image>()->fillAmount; };
    Input::Down(0, control);
    Play(2);
    const float before = filled();
    Input::Down(1, control);
    // A second finger comes and goes on the control while the first still holds it, and the ring
    // must go on filling. Lifting the first one empties it to exactly 0.
    Play(0.1f);
    Input::Up(1);
    Play(0.1f);
    EXPECT_GT(filled(), before);
    Input::Up(0);
    Play(0.1f);
    EXPECT_EQ(filled(), 0);

    const Vector2 grass = OnScreen({0, 0.3f});
    for (const int finger : {0, 1}) {
        SCOPED_TRACE(finger == 0 ? "it slides away" : "it rests while another plays");
        Input::Down(0, control);
        Play(0.5f);
        EXPECT_GT(filled(), 0);
        // The holding finger slides off in the first round; in the second it stays and another
        // touches the grass. Either must stop the reset, and the 4 seconds show that the ring does
        // not start again by itself.
        finger == 0 ? Input::Move(0, grass) : Input::Down(1, grass);
        Play(4);
        EXPECT_EQ(filled(), 0);
        Input::Up(0);
        Input::Up(1);
        Play(0.1f);
    }
}

// The app is killed while the girl stands for her photograph, or flies out of the menu.
TEST_F(Menus, NobodyIsLostOnTheWay) {
    // Pause is the last thing the app hears before it is started anew. The girl must then be
    // active, above the floor line, and with her first child not left raised.
    const auto expectGirlIn = [&](const std::string& room) {
        Engine::Pause();
        Start();
        GoTo(room);
        Play(1);
        EXPECT_TRUE(IsThere("girl"));
        EXPECT_GT(PositionOf(Find("girl")).y, 0);
        EXPECT_LT(Find("girl").GetTransform().GetChildren().front()->GetLocalPosition().y, 1);
    };
    // The app is stopped after 1, 3, 5, 7, 9 and 11 frames of a sixtieth of a second. The button
    // is touched by hand because Press plays time of its own and could run past the early moments.
    for (int frames = 1; frames < 12; frames += 2) {
        SCOPED_TRACE("photograph " + std::to_string(frames));
        GoTo("playroom");
        LookAt(0);
        Play(0.1f);
        OpenMainMenu();
        Input::Down(0, OnScreen(PositionOf(InHouse("Girls"))));
        Play(0.05f);
        Input::Up(0);
        Play(static_cast<float>(frames) / 60);
        expectGirlIn("playroom");
    }
    for (int frames = 1; frames < 40; frames += 8) {
        SCOPED_TRACE("flight " + std::to_string(frames));
        GoTo("playroom");
        LookAtGirl();
        OpenMainMenu();
        Press("Girls");
        PutAway("girl");
        const Vector2 picture = PositionOf(InHouse("Element: girl"));
        Input::Down(0, OnScreen(picture));
        // Ten frames pull the picture up by 0.3 each, 3 in all. The finger is still down when the
        // app is stopped.
        for (int step = 1; step <= 10; ++step) {
            Play(1 / 60.f);
            Input::Move(0, OnScreen(picture + Vector2{0, 0.3f * static_cast<float>(step)}));
        }
        Play(static_cast<float>(frames) / 60);
        expectGirlIn("playroom");
    }
}

TEST_F(Menus, WhoIsOfferedElsewhereKeepsTheRestOfAMeal) {
    GoTo("playroom");
    // Looks the girl up again at each call, since she is loaded anew when the playroom is entered
    // a second time.
    const auto hands = [] {
        const auto& places = Find("girl").GetComponent<CharacterController>()->socketData;
        return places.handLeft->Count() + places.handRight->Count();
    };
    LookAtGirl();
    const Socket& mouth = *Find("girl").GetComponent<CharacterController>()->socketData.mouth;
    LookAt(PositionOf(Find("apple")).x);
    Hand::Press(PositionOf(Find("apple")) + Vector2{0, 0.4f});
    Input::Move(0, OnScreen(PositionOf(Find("apple")) + Vector2{0, 1}));
    Play(0.1f);
    LookAtGirl();
    Input::Move(0, OnScreen(PositionOf(mouth.GetGameObject())));
    Play(0.1f);
    LetGo();
    ASSERT_EQ(hands(), 1);
    GoTo("kitchen");
    OpenMainMenu();
    Press("All Girls");
    Play(1);
    ASSERT_EQ(std::ranges::count(Pictures(), "girl"), 1);
    // She was offered in the kitchen but not called. Another room comes between, and the playroom
    // must still show her with the food in one hand.
    GoTo("bathroom");
    GoTo("playroom");
    EXPECT_EQ(hands(), 1);
}
