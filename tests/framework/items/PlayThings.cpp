/*
 * Builds small scenes in code and plays them by touch and time, to check a paged shelf and several
 * additions to draggable toys: stacking, breaking, previews, twins and a remote control. Shelf
 * reads the outcome as a string of visible page names, while PlayThings makes plates and asks
 * which one stands on which. Components that depend on each other are set up while a HooksHeld is
 * alive, and the tests then play some time before they touch anything. Many checks come in pairs,
 * one just inside a limit and one just beyond it.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "framework/items/DraggableBreaker.h"
#include "framework/items/DraggablePreview.h"
#include "framework/items/DraggableStackable.h"
#include "framework/items/DraggableTwins.h"
#include "framework/items/RemoteControl.h"
#include "framework/items/Scrollable.h"
#include "tests/framework/Diary.h"
#include "tests/framework/Playroom.h"

namespace {

using Lines = std::vector<std::string>;

class Shelf : public Game {
protected:
    Scrollable& MakeShelf(int pages, int seen) {
        // Lives until the return, so the pages, items and spacing are in place before the shelf's
        // own hooks run.
        HooksHeld held;
        auto& shelf = GameObject::Make("shelf").AddComponent<Scrollable>();
        for (int i = 0; i < pages; ++i) GameObject::Make(std::to_string(i), shelf.GetTransform());
        shelf.items = seen;
        shelf.spacing = 1;
        return shelf;
    }
    // The pages that are seen, from the first place on.
    static std::string Seen(const Scrollable& shelf) {
        // The map sorts by x, so pages 4 and 0 standing side by side read "40". Names are
        // appended, so two pages on the same place both show up instead of one hiding the other.
        std::map<float, std::string> places;
        for (const Transform* page : shelf.GetTransform().GetChildren())
            if (page->GetGameObject().IsActive()) places[page->GetLocalPosition().x] += page->GetName();
        std::string text;
        for (const auto& [x, name] : places) text += name;
        return text;
    }
};

class PlayThings : public Playroom {
protected:
    PlayThings() { tag->SetName("any"); }

    DraggableStackable& MakePlate(Vector2 at) {
        // The plate needs its look, zone and key tag before its hooks run, hence the hold over the
        // whole setup.
        HooksHeld held;
        Draggable& toy = MakeToy(at, tag);
        GameObject::Make("look", toy.GetTransform()).AddComponent<SpriteRenderer>();
        toy.GetGameObject().AddComponent<Zone>();
        auto& plate = toy.GetGameObject().AddComponent<DraggableStackable>();
        // One key shared by all plates made here is what lets them stack; a test that wants
        // another kind replaces it.
        plate.KeyTag = plates;
        return plate;
    }
    static const Transform* StandsOn(const DraggableStackable& plate) {
        const Transform* holder = plate.GetTransform().GetParent();
        // A stacked plate hangs under an object called "Stack", which is itself two levels below
        // the plate that carries it. Any other parent, or none, means that the plate stands on no
        // other.
        return holder && holder->GetName() == "Stack" ? holder->GetParent()->GetParent() : nullptr;
    }
    static SocketHandlerBase& HandlerOf(const Draggable& toy) {
        return *toy.GetComponent<SocketHandlerBase>();
    }

    // Members are initialised before the constructor's body, which is why the body can already
    // name this tag.
    SocketTag* tag = New<SocketTag>();
    KeyTag* plates = New<KeyTag>();
};

}  // namespace

TEST_F(Shelf, TurnsPageByPage) {
    Scrollable& shelf = MakeShelf(5, 2);
    Play(1);
    EXPECT_EQ(Seen(shelf), "01");
    shelf.scroll = 2;
    shelf.NextPage();
    // The first call is still scrolling, so this one is dropped: from page 0 the shelf arrives at
    // 2, not at 4.
    shelf.NextPage();  // one at a time
    Play(1);
    EXPECT_EQ(Seen(shelf), "23");
    // Without loop the target is held at the last full view: 2 + 2 would be 4, but five pages with
    // two seen allow 3 at most.
    shelf.NextPage();
    Play(1);
    EXPECT_EQ(Seen(shelf), "34");  // no further
    EXPECT_EQ(shelf.current, 3);
    // At the end there is nothing to turn, so this call must not block the one after it, which
    // goes from 3 to 1.
    shelf.NextPage();
    shelf.PreviousPage();
    Play(1);
    EXPECT_EQ(Seen(shelf), "12");
    // From page 1 two back is -1, which wraps to 4; the second place then shows page 0.
    shelf.loop = true;
    shelf.PreviousPage();
    Play(1);
    EXPECT_EQ(Seen(shelf), "40");
}

TEST_F(Shelf, TurnsAnyNumberOfPages) {
    Scrollable& shelf = MakeShelf(5, 2);
    shelf.loop = true;
    Play(1);
    // The steps add up, each starting from the page before, modulo 5: 0 + 7 gives 2, 2 - 13 gives
    // 4, 4 + 4 gives 3, 3 - 4 gives 4, 4 + 5 stays 4, and 4 + 100002 gives 1. A negative sum has
    // to wrap upwards, which the plain % of C++ does not do.
    for (const auto& [pages, seen] :
         {std::pair{7, "23"}, {-13, "40"}, {4, "34"}, {-4, "40"}, {5, "40"}, {100002, "12"}}) {
        SCOPED_TRACE(pages);
        shelf.ShowPage(shelf.current + pages, false);
        Play(1);
        EXPECT_EQ(Seen(shelf), seen);
    }
}

TEST_F(Shelf, LosesNothingWhenItIsRebuiltInMidScroll) {
    Scrollable& shelf = MakeShelf(3, 1);
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    Play(1);
    diary.Follow("arrives", shelf.OnScrolled);
    shelf.ShowPage(2, false);
    Play(0.2f);
    // The page that the shelf is scrolling to disappears under way, leaving pages 0 and 1.
    DestroyNow(&shelf.GetTransform().GetChildren().back()->GetGameObject());
    shelf.Init();
    // Init ends the interrupted scroll at once and reports it exactly once, before any more time
    // is played. Whoever waits for the arrival is thus not left waiting.
    EXPECT_EQ(diary.lines, Lines{"arrives"});
    Play(1);
    // The target 2 no longer exists, so the shelf rests on the nearest page left, 1.
    EXPECT_EQ(Seen(shelf), "1");
    shelf.PreviousPage();
    Play(1);
    EXPECT_EQ(Seen(shelf), "0");

    shelf.loop = true;
    // The end of a scroll now starts the next one, possibly from within Init while it rebuilds.
    // Whatever page that leads to, the shelf must not end up blank.
    shelf.Scrolled.listeners.emplace_back(&shelf, "NextPage", std::vector<Value>{});  // and turns again
    shelf.NextPage();
    Play(0.2f);
    shelf.Init();
    EXPECT_NE(Seen(shelf), "");
}

TEST_F(Shelf, ReadsDamagedNumbersAsTheNearestThatMakeSense) {
    Scrollable& shelf = MakeShelf(5, std::numeric_limits<int>::min());
    shelf.loop = true;
    // Added as they stand, these two would overflow an int, so both must be brought into range
    // before the sum. The current page becomes 4, the last one, and a turn of whole rounds ends
    // there again, with the impossible number of items read as one.
    shelf.scroll = shelf.current = std::numeric_limits<int>::max();
    Play(1);
    shelf.NextPage();  // two hundred times around
    Play(1);
    EXPECT_EQ(Seen(shelf), "4");
}

TEST_F(PlayThings, PilesOfPlatesAreBuiltAndTakenApart) {
    DraggableStackable &a = MakePlate({-3, 1.5f}), &b = MakePlate({0, 1.5f}), &c = MakePlate({3, 1.5f});
    // Kept from before any stacking, to compare with the collider once the plate is free again.
    const Vector2 offset = b.GetComponent<BoxCollider2D>()->GetOffset();
    Play(1);
    // Taken before the drag, because the plate below is tinted only while another hovers over it
    // and must get exactly this colour back.
    const Color plain = a.GetGameObject().GetComponentInChildren<SpriteRenderer>()->color;
    Press({0, 1.5f});
    Drag({0, 1.5f}, {-3, 1.8f});
    EXPECT_EQ(a.GetGameObject().GetComponentInChildren<SpriteRenderer>()->color, a.stackTopColor);
    Release();
    Play(1);
    EXPECT_EQ(a.GetGameObject().GetComponentInChildren<SpriteRenderer>()->color, plain);
    ASSERT_EQ(StandsOn(b), &a.GetTransform());
    // Dropped over the pile, the third plate goes onto the top one, b, and not onto a, which is
    // already covered.
    Carry({3, 1.5f}, {-3, 2.1f});
    Play(1);
    ASSERT_EQ(StandsOn(c), &b.GetTransform());

    // Read from the plate, since its height depends on the pile beneath it.
    const Vector2 top(c.GetTransform().GetPosition());  // a tap changes nothing
    Press(top + Vector2(0, 0.45f));
    Release();
    Play(1);
    EXPECT_EQ(StandsOn(c), &b.GetTransform());

    Carry({-3, 1.1f}, {2, 4});  // the lowest takes all along
    Play(2);
    EXPECT_EQ(StandsOn(c), &b.GetTransform());
    EXPECT_EQ(StandsOn(b), &a.GetTransform());
    EXPECT_NEAR(a.GetTransform().GetPosition().x, 2, 0.1f);

    // Gives the lowest plate a place to return to before it is destroyed, while the others still
    // stand on it.
    a.GetComponent<Draggable>()->SetOriginalParent(floor);
    a.GetComponent<Draggable>()->DestroyMe(false, true, true);
    Play(2);
    // The plates above outlive the one that carried them. The next one comes off with its own
    // scale and collider offset restored, and what stood on it keeps standing there.
    EXPECT_EQ(StandsOn(b), nullptr);
    EXPECT_EQ(b.GetTransform().GetLossyScale().x, 1);
    EXPECT_EQ(b.GetComponent<BoxCollider2D>()->GetOffset(), offset);
    EXPECT_EQ(StandsOn(c), &b.GetTransform());
}

TEST_F(PlayThings, ThePlatesFromTheTopOfAPileHaveNothingToDoWithTheRest) {
    DraggableStackable &a = MakePlate({-3, 1.5f}), &b = MakePlate({0, 1.5f}), &c = MakePlate({3, 1.5f});
    Socket &shelf = MakeSocket({5, 5}, tag), &food = MakeSocket({}, tag);
    // Puts the socket on the plate's look, so that a plate stacked on top covers it and has to
    // switch it off.
    food.GetTransform().SetParent(a.GetTransform().GetChildren().front());
    Play(1);
    b.AddToStack(a);
    c.AddToStack(b);
    EXPECT_FALSE(food.IsEnabled());
    Play(1);
    // A little below the plate's own position, so that the finger takes b and not c, which lies on
    // it.
    const Vector2 middle = b.GetTransform().GetPosition() + Vector3{0, -0.25f};
    Carry(middle, {5, 5});
    Play(1);
    EXPECT_TRUE(food.IsEnabled());
    // Once b has moved to the shelf, the end of its former carrier must not reach it; a link left
    // over from the stack would pull it out of the socket.
    a.GetComponent<Draggable>()->DestroyMe(false, true, true);
    Play(1);
    EXPECT_EQ(b.GetComponent<SocketHandlerBase>()->GetCurrentSocket(), &shelf);
    EXPECT_EQ(b.GetTransform().GetParent(), &shelf.GetTransform());
    EXPECT_EQ(StandsOn(c), &b.GetTransform());
}

TEST_F(PlayThings, APlateBetweenTwoOthersLandsOnOneOfThem) {
    DraggableStackable &a = MakePlate({-0.4f, 1.5f}), &b = MakePlate({0.4f, 1.5f}), &c = MakePlate({3, 1.5f});
    const auto isTinted = [](const DraggableStackable& plate) {
        return plate.GetGameObject().GetComponentInChildren<SpriteRenderer>()->color == plate.stackTopColor;
    };
    Play(1);
    // On the side of a that is away from b, so the tap is meant for a alone, although b is close
    // enough to be a candidate.
    Press({-0.7f, 1.5f});  // a mere tap shows nothing
    Release();
    EXPECT_FALSE(isTinted(b));
    Carry({3, 1.5f}, {0, 1.8f});
    // Two bools that differ: exactly one of the neighbours has taken the plate, whichever it is.
    ASSERT_NE(a.HasItemInStack(), b.HasItemInStack());
    DraggableStackable& other = a.HasItemInStack() ? b : a;
    // Removing the neighbour that was not chosen shows that the plate hangs on one of them only.
    other.GetComponent<Draggable>()->DestroyMe(false, true, true);
    Play(1);
    EXPECT_TRUE(StandsOn(c));
}

TEST_F(PlayThings, PlatesOfAKindStackUpToTheirLimit) {
    DraggableStackable &a = MakePlate({-3, 1.5f}), &b = MakePlate({0, 1.5f}), &c = MakePlate({3, 1.5f});
    Play(0.1f);
    // The limit that counts is that of the plate to be added, and it includes that plate: c on a
    // makes two, c on top of b and a would make three.
    c.stackLimit = 2;
    EXPECT_TRUE(c.ShouldGoIntoStack(a));
    b.AddToStack(a);
    EXPECT_FALSE(c.ShouldGoIntoStack(a));  // something lies there
    EXPECT_FALSE(c.ShouldGoIntoStack(b));  // two are enough
    c.stackLimit = 3;
    EXPECT_TRUE(c.ShouldGoIntoStack(b));
    // The limit would still allow it, so the refusal comes from the different key alone.
    c.KeyTag = New<KeyTag>();
    c.KeyTag->SetName("cups");
    EXPECT_FALSE(c.ShouldGoIntoStack(b));
}

TEST_F(PlayThings, AGlassBreaksWhenItFallsFarAndIsBackLater) {
    Draggable& glass = MakeToy({0, 1.5f});
    GameObject &whole = GameObject::Make("whole", glass.GetTransform()),
               &pieces = GameObject::Make("pieces", glass.GetTransform());
    pieces.AddComponent<SpriteRenderer>();
    // The parent and the respawnInterval are what bring the glass back after it has been broken.
    glass.SetOriginalParent(floor);
    glass.respawnInterval = 1;
    auto& breaker = glass.GetGameObject().AddComponent<DraggableBreaker>();
    breaker.objectSwapModule.targetGameObject = &whole;
    breaker.objectSwapModule.swapTargetGameObject = &pieces;
    breaker.brokenDuration = 2;
    breaker.minBreakDistance = 2;
    Play(0.5f);
    // Let go at y 3 it comes down to about 1.5, a fall of 1.5 and less than the minBreakDistance
    // of 2. From y 6 below it is about 4.5, which breaks it.
    Carry({0, 1.5f}, {2, 3});
    EXPECT_TRUE(whole.IsActive());
    Carry({2, 1.5f}, {2, 6}, 1.5f);
    EXPECT_FALSE(whole.IsActive());
    EXPECT_TRUE(pieces.IsActive());
    Press({2, 1.5f});  // nobody gets cut
    EXPECT_FALSE(glass.IsInHand());
    Release();
    breaker.Break(true, true);  // no more than once
    // The brokenDuration of 2 is over, so the pieces are gone and the glass waits out its
    // respawnInterval of 1. The 1.5 seconds after that are enough to see it back and whole.
    Play(2);
    EXPECT_FALSE(glass.GetGameObject().IsActive());
    Play(1.5f);
    EXPECT_TRUE(glass.GetGameObject().IsActive() && whole.IsActive());
    EXPECT_FALSE(pieces.IsActive());
}

TEST_F(PlayThings, APartThatBreaksIsBackWithItsOwner) {
    // The handle stays broken for 0.5, 1 or 1.5 seconds and the vase for 1, so the part is ready
    // before, together with and after its owner.
    for (const float longer : {-0.5f, 0.f, 0.5f}) {
        SCOPED_TRACE(longer);
        Draggable& vase = MakeToy({0, 1.5f});
        vase.SetOriginalParent(floor);
        vase.respawnInterval = 1;
        GameObject& handle = GameObject::Make("handle", vase.GetTransform());
        for (GameObject* part : {&vase.GetGameObject(), &handle}) {
            // One hold for each part: it ends with the pass of the loop, when that part's swap
            // objects are set.
            HooksHeld held;
            auto& breaker = part->AddComponent<DraggableBreaker>();
            breaker.brokenDuration = part == &handle ? 1 + longer : 1;
            breaker.objectSwapModule.targetGameObject = &GameObject::Make("whole", part->GetTransform());
            breaker.objectSwapModule.swapTargetGameObject = &GameObject::Make("pieces", part->GetTransform());
            breaker.objectSwapModule.swapTargetGameObject->AddComponent<SpriteRenderer>();
        }
        Play(0.5f);
        // The second time shows that the first return left both breakers ready to break again.
        for (int time = 0; time < 2; ++time) {
            vase.GetComponent<DraggableBreaker>()->Break(true, true);
            Play(0.1f);
            // Only the vase was told to break, yet the handle breaks along with it.
            EXPECT_FALSE(handle.GetTransform().Find("whole")->GetGameObject().IsActive());
            // Covers the longest case, 1.5 seconds broken and 1 to respawn, with time to spare.
            Play(4);
            EXPECT_TRUE(vase.GetTransform().Find("whole")->GetGameObject().IsActiveInHierarchy());
            EXPECT_FALSE(vase.GetTransform().Find("pieces")->GetGameObject().IsActive());
            EXPECT_TRUE(handle.GetTransform().Find("whole")->GetGameObject().IsActiveInHierarchy());
            EXPECT_FALSE(handle.GetTransform().Find("pieces")->GetGameObject().IsActive());
        }
        DestroyNow(&vase.GetGameObject());
    }
}

TEST_F(PlayThings, WhatLayOnABrokenPlateIsStillThere) {
    DraggableStackable& plate = MakePlate({0, 1.5f});
    Socket& top = MakeSocket({0, 1.7f}, tag);
    // The socket is a child of the plate, so whatever lies in it would vanish with the plate
    // unless it is taken out first.
    top.GetTransform().SetParent(&plate.GetTransform());
    auto& breaker = plate.GetGameObject().AddComponent<DraggableBreaker>();
    breaker.brokenDuration = 0.5f;
    breaker.objectSwapModule.swapTargetGameObject = &GameObject::Make("pieces", plate.GetTransform());
    breaker.objectSwapModule.swapTargetGameObject->AddComponent<SpriteRenderer>();
    const Draggable& cup = MakeToy({0, 1.7f}, tag);
    Socket& inside = MakeSocket({0, 1.7f}, tag);
    inside.GetTransform().SetParent(&cup.GetTransform());
    // The cup is filled before it is put on the plate, so the test covers two levels of things
    // lying in things.
    ASSERT_TRUE(inside.TryToReceive(&MakeToy({0, 1.7f}, tag).GetGameObject()));
    ASSERT_TRUE(top.TryToReceive(&cup.GetGameObject()));
    Play(0.5f);
    breaker.Break(true, true);
    Play(2);
    EXPECT_FALSE(plate.GetGameObject().IsActiveInHierarchy());
    EXPECT_TRUE(cup.GetGameObject().IsActiveInHierarchy());
    EXPECT_EQ(inside.Count(), 1) << "with what was in it";
}

TEST_F(PlayThings, AGhostShowsWhereTheHatWouldHang) {
    Socket& peg = MakeSocket({4, 4}, tag);
    // With room for one only, a ghost that counted as an occupant would keep the hat itself out.
    peg.maxAcceptedItems = 1;
    Draggable& hat = MakeToy({0, 1.5f}, tag);
    hat.GetGameObject().AddComponent<DraggablePreview>();
    Play(0.5f);
    // Walks through all open scenes, since a ghost need not be in the scene of its toy. Each one
    // found must also be marked as not to be saved, or it would come back as a real toy.
    auto ghosts = [] {
        int count = 0;
        for (Scene* scene : Scene::GetOpen())
            for (GameObject* root : scene->GetRoots())
                for (GameObject* object : root->GetHierarchy())
                    if (object->GetName().find("(Preview)") != std::string::npos &&
                        object->GetComponent<Draggable>()) {
                        ++count;
                        EXPECT_EQ(object->GetHideFlags(), DoNotSave);
                    }
        return count;
    };
    Press({0, 1.5f});
    Drag({0, 1.5f}, {4.3f, 4});
    EXPECT_EQ(ghosts(), 1);
    Drag({4.3f, 4}, {0, 4});
    EXPECT_EQ(ghosts(), 0);
    Drag({0, 4}, {4, 4});
    // Released on the peg, the hat takes the place of its ghost, and no copy may remain.
    Release();
    Play(0.5f);
    EXPECT_EQ(ghosts(), 0);
    EXPECT_EQ(HandlerOf(hat).GetCurrentSocket(), &peg);
}

TEST_F(PlayThings, WhoPicksUpOneBootHoldsThePair) {
    GameObject& rack = GameObject::Make("rack");
    SocketTag* other = New<SocketTag>();
    other->SetName("other foot");
    Socket &left = MakeSocket({3, 4}, tag), &right = MakeSocket({6, 4}, other);
    for (Socket* socket : {&left, &right}) socket->GetTransform().SetParent(&rack.GetTransform());
    Draggable& boot = MakeToy({0, 1.5f}, tag);
    // The boot must accept both tags, because its copy goes into the socket for the other foot.
    boot.GetComponent<DraggableSocketHandler>()->tagData.emplace_back().tag = other;
    auto& twins = boot.GetGameObject().AddComponent<DraggableTwins>();
    twins.cloneSockets = {other};
    twins.originalSocketTags = {tag};
    Play(0.5f);
    Carry({0, 1.5f}, {3, 4});
    Play(0.5f);
    ASSERT_EQ(left.Count(), 1);
    ASSERT_EQ(right.Count(), 1);
    Press({6, 4});
    Drag({6, 4}, {-3, 4});
    EXPECT_EQ(left.Count() + right.Count(), 0);
    // The finger took hold of the copy on the right, but the original is what ends up in the hand,
    // and both sockets are emptied.
    EXPECT_TRUE(boot.IsInHand());
    EXPECT_NEAR(boot.GetTransform().GetPosition().x, -3, 0.3f);
    Release();
    Play(1);
    EXPECT_TRUE(twins.clones.empty());
    // The pair has to form again after the copies were cleared; this time it is picked up by the
    // original on the left.
    Carry({-3, 1.5f}, {3, 4});  // and again
    Play(0.5f);
    EXPECT_EQ(left.Count() + right.Count(), 2);
    Carry({3, 4}, {-3, 4});
    Play(0.5f);
    EXPECT_EQ(left.Count() + right.Count(), 0);
}

TEST_F(PlayThings, ARemoteOpensAndCloses) {
    Draggable& car = MakeToy({0, 1.5f});
    GameObject& remote = GameObject::Make("remote", car.GetTransform());
    GameObject& button = MakeBox("left", {0, 0}, {0.5f, 0.5f}, true);
    {
        // The remote, its button and the toy's component refer to each other, so all of them have
        // to exist before the first hook runs.
        HooksHeld held;
        button.GetTransform().SetParent(&remote.GetTransform(), false);
        auto& control = remote.AddComponent<RemoteControl>();
        control.left = &button.AddComponent<Clickable>();
        control.mainCameraPos = {3, 0};
        car.GetGameObject().AddComponent<RemoteControlledToy>();
    }
    auto& toy = *car.GetComponent<RemoteControlledToy>();
    Play(0.5f);
    EXPECT_FALSE(remote.IsActive());
    Press({0, 1.5f});
    Release();
    ASSERT_TRUE(remote.IsActive());
    // While the remote is open the car cannot be dragged; closing it has to give that back, which
    // the last Carry relies on.
    EXPECT_FALSE(car.IsEnabled());
    // The remote is a child of the car but is placed relative to the camera, mainCameraPos to its
    // side.
    EXPECT_NEAR(remote.GetTransform().GetPosition().x, camera->GetTransform().GetPosition().x + 3, 0.01f);
    toy.StartMoving();
    EXPECT_TRUE(toy.IsMoving());
    // A press outside closes the remote and also stops a car that is under way.
    Press({-5, 6});  // beside it
    Release();
    EXPECT_FALSE(remote.IsActive());
    EXPECT_FALSE(toy.IsMoving());
    EXPECT_TRUE(car.IsEnabled());
    Play(1);
    Carry({0, 1.5f}, {3, 1.5f});
    EXPECT_NEAR(car.GetTransform().GetPosition().x, 3, 0.1f);
}
