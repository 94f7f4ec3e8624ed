/*
 * Drags people, toys and clothes through the bedroom with a simulated finger and checks where they
 * end up and how they look. The fixture enters the room before a test begins, and its helpers turn
 * a name into a person, a face or a point to grab. A test usually brings or finds something, moves
 * it with Put or Carry, and reads parents, states, sprites or positions. What the bed or cot has
 * received is recognised by its parent, "Toys". Points are world positions, turned into screen
 * positions by the camera of that moment, so LookAt has to come before the finger goes down.
 */
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/Sprite.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterFace.h"
#include "framework/characters/CharacterMannequin.h"
#include "framework/characters/EmotionsUI.h"
#include "framework/utility/SortingGroupExtensions.h"
#include "tests/assets/RealHouse.h"

namespace {

class Bedroom : public RealHouse {
protected:
    Bedroom() { GoTo("bedroom"); }
    // By the belly, which comes there; a sleeper by the head, for that is all that is seen.
    static void Put(const std::string& who, Vector2 to) {
        GameObject& person = Find(who);
        // The camera's x is kept between -6.7 and 7.7: for Bed at -7 it stops at -6.7, for Stool
        // at 9.3 it stops at 7.7. OnScreen is asked afterwards, so that the finger goes by the new
        // view.
        LookAt(std::clamp(PositionOf(person).x, -6.7f, 7.7f));
        Input::Down(0, OnScreen(Belly(person)));
        Play(0.1f);
        // A short pull of 0.5 upwards comes before the camera turns to the target, so the drag has
        // begun by then. Belly is asked again because the person may have moved since the press.
        Input::Move(0, OnScreen(Belly(person) + Vector2{0, 0.5f}));
        Play(0.1f);
        LookAt(std::clamp(to.x, -6.7f, 7.7f));
        // Twenty steps of 0.05 make one second for the person to follow the finger. The screen
        // point is worked out anew in each step, so the finger stays on the same world point even
        // if the camera still moves.
        for (int step = 0; step < 20; ++step) Input::Move(0, OnScreen(to)), Play(0.05f);
        LetGo();
    }
    // For somebody awake this is 0.3 below the middle of the draggable collider. The object must
    // have a CharacterController, and a Draggable too unless it is asleep, as both are
    // dereferenced without a check.
    static Vector2 Belly(const GameObject& person) {
        const auto& who = *person.GetComponent<CharacterController>();
        if (who.IsSleeping()) return who.head->GetTransform().GetPosition();
        return person.GetComponent<Draggable>()->draggableCollider->GetBounds().Center() - Vector2{0, 0.3f};
    }
    static CharacterController& Person(const std::string& name) {
        return *Find(name).GetComponent<CharacterController>();
    }
    static CharacterFace& FaceOf(const std::string& name) {
        return *Find(name).GetComponentInChildren<CharacterFace>(true);
    }

    // World points to drop people and things on. Bed and Stool lie beyond the range that Put
    // allows the camera, so the finger reaches them away from the middle of the screen.
    static constexpr Vector2 Bed{-7, 2.6f}, Cot{-2.8f, 2.4f}, Stool{9.3f, 3.2f};
};

}  // namespace

// The duck lies in the cot before any child comes, so each child has to sleep with a toy already
// there. Its x must stay within 0.5 of the cot's point.
TEST_F(Bedroom, ChildrenSleepInTheCotToo) {
    GameObject& duck = Bring("things/duck.json", {0.5f, 0.8f});
    Play(0.1f);
    LookAt(-2);
    Carry(PositionOf(duck) + Vector2{0, 0.7f}, Cot);
    ASSERT_EQ(duck.GetParent()->GetName(), "Toys");
    for (const std::string child : {"boy", "teen-girl"}) {
        GameObject& sleeper = Bring("people/" + child + ".json", {0.5f, 3});
        Play(1);
        Put(child, Cot);
        EXPECT_TRUE(Person(child).IsSleeping());
        EXPECT_NEAR(PositionOf(sleeper).x, Cot.x, 0.5) << "or the head would hang out beside the duck";
        // The boy has to leave before the girl comes, or she would find the cot taken by more than
        // the duck.
        Destroy(&sleeper);
    }
}

// The cot has to refuse a grown-up and still take the baby afterwards, while the bed takes the
// grown-up. People are looked up by name again after StartAnew; no reference is carried across it.
TEST_F(Bedroom, GrownUpsSleepInTheBedOnly) {
    Put("mum", Cot);
    EXPECT_FALSE(Person("mum").IsSleeping());
    Put("mum", Bed);
    EXPECT_TRUE(Person("mum").IsSleeping());
    Put("baby", Cot + Vector2{0, 1.4f});
    EXPECT_TRUE(Person("baby").IsSleeping());

    StartAnew();
    EXPECT_TRUE(Person("mum").IsSleeping());
    // She is still asleep here, so Put pulls her out by the head.
    Put("mum", {0.5f, 3});
    EXPECT_EQ(Person("mum").state, CharacterState::Standing);
    // A change of state alone is not enough: the figure has to be visible again once she is up.
    EXPECT_TRUE(Find("mum").GetTransform().Find("Body/Figure")->GetGameObject().IsActive());
}

TEST_F(Bedroom, WhoeverStandsAtTheBedsideKeepsNobodyUp) {
    Put("mum", Cot - Vector2{0.3f, 1.8f});
    // If she had fallen asleep in the cot, the check on the baby would prove nothing about
    // somebody standing there, so the test ends here in that case.
    ASSERT_FALSE(Person("mum").IsSleeping());
    Put("baby", Cot + Vector2{0, 1.4f});
    EXPECT_TRUE(Person("baby").IsSleeping());
}

// The scale is copied before the touch, to have something to compare with both during the stir and
// after it is cut short.
TEST_F(Bedroom, ASleeperStirsWhenTouched) {
    Put("mum", Bed);
    const Transform& head = Person("mum").head->GetTransform();
    const Vector3 asleep = head.GetLocalScale();
    // Reads the sprite at each call, so the same lambda serves for open and for closed eyes.
    const auto eyes = [&] {
        return head.Find("Face/Eyes")->GetComponent<SpriteRenderer>()->sprite->GetName();
    };
    // The wait is only 0.2 seconds, so that the checks fall into the middle of the stir.
    Tap(head.GetPosition(), 0.2f);
    EXPECT_NE(eyes(), "eyes-closed");
    EXPECT_GT(std::abs(head.GetLocalScale().x - asleep.x), 0.01f);
    EXPECT_TRUE(Person("mum").IsSleeping());
    // A pause has to put the sleeping look back at once: no time is played before the checks, and
    // the scale is compared exactly, not nearly.
    Engine::Pause();
    EXPECT_EQ(head.GetLocalScale(), asleep);
    EXPECT_EQ(eyes(), "eyes-closed");
}

// Each toy first has the cot to itself and must show its closed lids there. Then the baby is laid
// on the same point, and the two have to end up more than 1 apart.
TEST_F(Bedroom, ASoftToySleepsInTheCotAndMovesUpForABaby) {
    for (const char* thing : {"things/teddy.json", "things/bunny.json", "things/duck.json"}) {
        GameObject& toy = Bring(thing, {0.5f, 0.8f});
        Play(0.1f);
        LookAt(-2);
        Carry(PositionOf(toy) + Vector2{0, 0.7f}, Cot);
        EXPECT_EQ(toy.GetParent()->GetName(), "Toys");
        EXPECT_TRUE(toy.GetTransform().Find("Look/Picture/Asleep/Lids")->GetGameObject().IsActive());
        Put("baby", Cot);
        EXPECT_GT(std::abs(PositionOf(toy).x - PositionOf(Find("baby")).x), 1);
        // Baby and toy both leave, so that the next toy starts with an empty cot.
        Put("baby", {4, 2});
        DestroyNow(&toy);
    }
}

// Tries both orders: first the teddy is dropped right on a sleeper's head, then it lies in the
// middle of the bed before she comes. Either way more than 1.2 must remain between them.
TEST_F(Bedroom, NoToyHidesASleepersFace) {
    GameObject& teddy =
        ::Copy(*Assets::Load<GameObject>("things/teddy.json"), &Find("Middle").GetTransform());
    const auto distance = [&] { return std::abs(PositionOf(teddy).x - PositionOf(Find("mum")).x); };
    teddy.GetTransform().SetPosition({0.5f, 0.8f});
    Play(0.1f);
    Put("mum", Bed);
    LookAt(-4);
    Carry(PositionOf(teddy) + Vector2{0, 0.7f}, Person("mum").head->GetTransform().GetPosition());
    EXPECT_EQ(teddy.GetParent()->GetName(), "Toys");
    EXPECT_GT(distance(), 1.2f);
    // She has to get up first, so that the teddy can be laid on the bed's own point with nobody
    // there.
    Put("mum", {0.5f, 3});
    LookAt(-4);
    Carry(PositionOf(teddy) + Vector2{0, 0.7f}, Bed);
    Put("mum", Bed);
    EXPECT_GT(distance(), 1.2f) << "it lay there first";
}

// Comfort has to work in both directions: the bunny comes to those who cry already, and somebody
// crying comes to the bunny.
TEST_F(Bedroom, AToyInBedComfortsWhoeverCriesThere) {
    Socket& toys = *Find("bed").GetTransform().Find("Bedding/Toys")->GetComponent<Socket>();
    GameObject& bunny = ::Copy(*Assets::Load<GameObject>("things/bunny.json"));
    // The crying starts before the person is moved, so whoever arrives in bed arrives in tears.
    const auto putToBed = [](const char* who) {
        FaceOf(who).ChangeEmotion(CharacterEmotionType::Cry, true);
        Put(who, Bed);
        EXPECT_TRUE(Person(who).IsSleeping());
    };
    for (const char* who : {"mum", "baby"}) putToBed(who);
    // Without a toy the crying goes on in bed. This shows that it is the bunny, and not sleep,
    // that ends it below.
    EXPECT_TRUE(FaceOf("mum").IsCrying());
    // The socket receives the bunny directly, without a finger, so nothing but its arrival can
    // have changed the faces.
    ASSERT_TRUE(toys.TryToReceive(&bunny));
    Play(0.5f);
    for (const char* who : {"mum", "baby"}) EXPECT_FALSE(FaceOf(who).IsCrying()) << who;
    Put("mum", {0.5f, 3});
    putToBed("mum");
    EXPECT_FALSE(FaceOf("mum").IsCrying()) << "it lay there first";
}

// The drop point is {-7, 1.7}, which is 0.9 below the bed's own point, and the teddy still has to
// end up among the toys.
TEST_F(Bedroom, WhatIsLaidOnTheBlanketLiesInTheBed) {
    GameObject& teddy = Bring("things/teddy.json", {0.5f, 0.8f});
    Play(0.1f);
    Put("mum", Bed);
    LookAt(-4);
    Carry(PositionOf(teddy) + Vector2{0, 0.7f}, Bed - Vector2{0, 0.9f});
    EXPECT_EQ(teddy.GetParent()->GetName(), "Toys");
}

TEST_F(Bedroom, ToysInBedMoveApartAgainWhenASleeperIsUp) {
    Transform& toys = *Find("bed").GetTransform().Find("Bedding/Toys");
    // The distance between the leftmost and the rightmost toy, by local x. std::ranges::minmax
    // needs at least one element, so this may be asked only once a toy lies there.
    const auto width = [&] {
        const auto [left, right] = std::ranges::minmax(
            toys.GetChildren() | std::views::transform([](auto* toy) { return toy->GetLocalPosition().x; }));
        return right - left;
    };
    Put("mum", Bed + Vector2{0.7f, 0});
    for (const char* toy :
         {"things/drum.json", "things/duck.json", "things/small-ball.json", "things/boat.json"})
        ASSERT_TRUE(
            toys.GetComponent<Socket>()->TryToReceive(&::Copy(*Assets::Load<GameObject>(toy), &toys)));
    // Gives the four toys time to settle beside the sleeper before they are measured.
    Play(1);
    EXPECT_LT(width(), 2);
    Put("mum", {0.5f, 3});
    // The same toys have to spread from less than 2 to more than 2.6 without being touched, simply
    // because she has left.
    EXPECT_GT(width(), 2.6f);
}

TEST_F(Bedroom, SmallThingsInBedLieBeforeLargeOnesAlsoOnceTheyWereTapped) {
    Socket& toys = *Find("bed").GetTransform().Find("Bedding/Toys")->GetComponent<Socket>();
    // The order matters: the acorn is received first and is expected as elements[0], the drum as
    // elements[1].
    for (const char* toy : {"things/acorn.json", "things/drum.json"}) {
        ASSERT_TRUE(toys.TryToReceive(&::Copy(*Assets::Load<GameObject>(toy))));
        Play(0.5f);
    }
    LookAt(Bed.x);
    Tap(toys.elements[0]->GetComponent<Draggable>()->draggableCollider->GetBounds().Center());
    // The higher sorting order is drawn in front, so the tapped acorn must still be before the
    // drum.
    EXPECT_GT(toys.elements[0]->GetComponent<SortingGroup>()->sortingOrder,
              toys.elements[1]->GetComponent<SortingGroup>()->sortingOrder);
}

TEST_F(Bedroom, ATrayComesToBed) {
    GameObject& tray = Bring("things/tray.json", {0.5f, 0.8f});
    Play(0.1f);
    Put("mum", Bed);
    LookAt(-4);
    Carry(PositionOf(tray) + Vector2{0, 0.2f}, Bed + Vector2{1.2f, 0});
    EXPECT_EQ(tray.GetParent()->GetName(), "Toys");
}

TEST_F(Bedroom, WhoGoesToBedTakesTheBunnyAlong) {
    GameObject& bunny = ::Copy(*Assets::Load<GameObject>("things/bunny.json"));
    for (const auto& [who, bed] : {std::pair{"mum", Bed}, {"baby", Cot}}) {
        SCOPED_TRACE(who);
        // One bunny serves both rounds. In the second it still lies in mum's bed and has to leave
        // that socket before the baby's hand can receive it.
        bunny.GetComponent<SocketHandlerBase>()->DiscardFromCurrentSocket();
        ASSERT_TRUE(Person(who).socketData.handRight->TryToReceive(&bunny));
        Put(who, bed);
        EXPECT_TRUE(Person(who).IsSleeping());
        EXPECT_EQ(bunny.GetParent()->GetName(), "Toys");
        // It has to lie at the height of the toys' socket and not keep the height it had in the
        // hand.
        EXPECT_NEAR(bunny.GetTransform().GetLocalPosition().y, 0, 0.01f);
        EXPECT_TRUE(bunny.GetTransform().Find("Look/Picture/Asleep/Lids")->GetGameObject().IsActive());
    }
}

TEST_F(Bedroom, DrawnCurtainsHangBehindWhoSleepsBelowThem) {
    Put("mum", Bed);
    // No LookAt is needed, as Put has left the camera at -6.7, its limit on the side of the bed.
    Tap(PositionOf(Find("curtains")) + Vector2{0, 1});
    ASSERT_TRUE(Find("Drawn").IsActive());
    EXPECT_TRUE(
        IsInFront(*Find("mum").GetComponent<SortingGroup>(), *Find("Drawn").GetComponent<SortingGroup>()));
}

// Follows the pacifier into bed, out of the mouth, back into it, and at last from among the toys
// into it. The holder's name tells after each step where it is.
TEST_F(Bedroom, ABabyInBedKeepsItsPacifierAndTakesIt) {
    const Socket& mouth = *Person("baby").socketData.mouth;
    const auto carry = [](Vector2 to) {
        LookAt(-2);
        Carry(Find("dummy").GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), to);
    };
    // The middle of the mouth is worked out at each call, so it is found both while the baby is up
    // and while it lies in the cot.
    const auto give = [&] { carry(mouth.zone->zoneCollider->GetBounds().Center()); };
    const auto holder = [] { return Find("dummy").GetParent()->GetName(); };
    give();
    Put("baby", Cot);
    EXPECT_TRUE(Person("baby").IsSleeping());
    EXPECT_EQ(holder(), "Mouth Socket");
    carry({0.2f, 0.8f});
    EXPECT_NE(holder(), "Mouth Socket");
    give();
    EXPECT_EQ(holder(), "Mouth Socket");

    Socket& toys = Find("cot").GetTransform().Find("Bedding/Toys")->Need<Socket>();
    // Milk is laid 1 to the right of the cot's point and the dummy 1 to the left, so the baby has
    // something on either side.
    for (auto [toy, side] : {std::pair(&Bring("things/milk.json", {1, 0.8f}), 1), {&Find("dummy"), -1}}) {
        toy->Need<SocketHandlerBase>().DiscardFromCurrentSocket();
        // The position is set before the socket receives the thing, so it arrives from the side it
        // is meant for.
        toy->GetTransform().SetPosition(Cot + Vector2(side, 0));
        ASSERT_TRUE(toys.TryToReceive(toy));
        Play(1);
    }
    // The finger stays down for a second before it lets go. If the sleeper moved aside in that
    // time, the mouth would no longer be below the finger.
    Hold(Find("dummy").Need<Draggable>().draggableCollider->GetBounds().Center(),
         mouth.zone->zoneCollider->GetBounds().Center() + Vector2{0.1f, 0});
    Play(1);
    LetGo();
    EXPECT_EQ(holder(), "Mouth Socket") << "nobody moves away from what is taken from beside them";
}

TEST_F(Bedroom, BreakfastInBedWakesWhoeverItIsFor) {
    Put("mum", Bed);
    GameObject& apple = Bring("things/apple.json", {0.5f, 0.8f});
    Play(0.1f);
    const auto look = [](const Transform* part) {
        return part->GetComponent<SpriteRenderer>()->sprite->GetName();
    };
    const Transform* eyes = Person("mum").head->GetTransform().Find("Face/Eyes");
    Socket& mouth = *Person("mum").socketData.mouth;
    // The mouth is filled beforehand, so that the count of 0 below shows the dummy was really put
    // out.
    ASSERT_TRUE(mouth.TryToReceive(&::Copy(*Assets::Load<GameObject>("clothes/dummy.json"))));
    LookAt(-2);
    Input::Down(0, OnScreen(PositionOf(apple) + Vector2{0, 0.5f}));
    Input::Move(0, OnScreen(mouth.zone->zoneCollider->GetBounds().Center()));
    // The finger is still down: she wakes and eats while the apple is held to her mouth, not when
    // it is dropped.
    Play(1);
    EXPECT_NE(look(eyes), "eyes-closed");
    EXPECT_EQ(mouth.Count(), 0) << "not with a dummy in it";
    // Another sprite than "apple" shows that the apple has changed by being eaten from.
    EXPECT_NE(look(apple.GetTransform().Find("Look/Picture")), "apple");
    // Once the apple is taken away, half a second must be enough for the eyes to close again.
    Input::Move(0, OnScreen({0.5f, 0.8f}));
    Play(0.5f);
    EXPECT_EQ(look(eyes), "eyes-closed");
    EXPECT_TRUE(Person("mum").IsSleeping());
    LetGo();
}

TEST_F(Bedroom, WhoSitsBeforeTheMirrorMakesFacesAndPutsOnColours) {
    const auto panel = [] { return Find("Feelings").GetTransform().Find("Panel"); };
    Put("mum", Stool - Vector2{0, 2.6f});  // on the floor before it
    EXPECT_EQ(Person("mum").state, CharacterState::Sitting);
    EXPECT_TRUE(panel()->GetGameObject().IsActive());
    LookAt(7.7f);
    Tap(panel()->Find("Cry")->GetPosition());
    EXPECT_TRUE(FaceOf("mum").IsCrying());

    CharacterFace::VisualData& look = FaceOf("mum").visualData;
    // The order here is the order of the pots below: hair, eyebrows, lips, eyelids, cheeks, skin.
    // The loop relies on it, so a new pot needs its colour at the same place in this list.
    const auto colours = [&] {
        return std::vector{look.hair->front->color, look.eyebrows->color,     look.mouthOuter->color,
                           look.eyesMakeup->color,  look.cheeksMakeup->color, Person("mum").torso->color};
    };
    // Two colours that are wholly transparent count as the same, whatever their red, green and
    // blue, since neither can be seen.
    const auto isSame = [](Color a, Color b) { return a == b || (a.a == 0 && b.a == 0); };
    const auto own = colours();
    std::size_t changed = 0;
    for (const char* pot :
         {"Pot Hair", "Pot Eyebrows", "Pot Lips", "Pot Eyelids", "Pot Cheeks", "Pot Skin"}) {
        // Compares with the colours just before this pot, not with her own, as earlier pots stay
        // on. For "Pot Lips" changed is 2, so index 2 must differ and the other five must not.
        const auto before = colours();
        Tap(PositionOf(Find(pot)), 2);
        for (std::size_t i = 0; i < own.size(); ++i)
            EXPECT_EQ(isSame(colours()[i], before[i]), i != changed) << pot << i;
        ++changed;
    }
    Tap(PositionOf(Find("Sponge")));
    Play(1);
    // One touch of the sponge has to undo all six pots.
    for (std::size_t i = 0; i < own.size(); ++i) EXPECT_TRUE(isSame(colours()[i], own[i])) << i;
    // Nobody touches anything for 20 seconds, after which the panel must have gone by itself.
    Play(20);
    EXPECT_FALSE(panel()->GetGameObject().IsActive());
}

// The boy stands at 11.5, which is 2.2 to the right of the stool, so an eye that followed him
// would miss mum's head by far more than the 0.1 allowed.
TEST_F(Bedroom, TheMirrorShowsWhoSitsBeforeItAndNotWhoStandsNearer) {
    Put("mum", Stool);
    Bring("people/boy.json", {11.5f, 1.5f});
    LookAt(7.7f);
    Drawing::Open({.place = Drawing::Place::Memory, .width = 1366, .height = 768});
    Play(1);
    // Read while the drawing is still open; afterwards the screen size is set again for what
    // follows.
    const float eye = PositionOf(Find("Eye")).x;
    Drawing::Close();
    Drawing::SetScreenSize({1366, 768});
    EXPECT_NEAR(eye, Person("mum").head->GetTransform().GetPosition().x, 0.1f);
}

TEST_F(Bedroom, AWigIsDyedInPlaceOfTheHairBelowIt) {
    Put("mum", Stool);
    Find("wig").GetComponent<SocketHandlerBase>()->DiscardFromCurrentSocket();
    ASSERT_TRUE(Person("mum").socketData.wig->TryToReceive(&Find("wig")));
    const auto colours = [] {
        return std::pair{FaceOf("mum").visualData.hair->front->color,
                         Find("wig").GetComponent<CharacterHair>()->front->color};
    };
    // These are copies of the colours, so they keep the first state while the lambda reads the
    // present one.
    const auto [hair, wig] = colours();
    LookAt(9);
    Tap(PositionOf(Find("Pot Hair")), 2);
    EXPECT_EQ(colours().first, hair);
    EXPECT_NE(colours().second, wig);
    Tap(PositionOf(Find("Sponge")), 2);
    EXPECT_EQ(colours().second, wig);
}

TEST_F(Bedroom, ColoursForNobodyMakeTheStoolAskForSomebody) {
    // The angle is read 0.2 seconds after the touch, while the stool is still rocking.
    const auto rocks = [](const char* touched) {
        Tap(PositionOf(Find(touched)), 0.2f);
        return Find("Stool").GetTransform().GetLocalAngle() != 0;
    };
    LookAt(9);
    for (const char* touched : {"Pot Hair", "Pot Skin", "Mirror", "Sponge"}) {
        EXPECT_TRUE(rocks(touched)) << touched;
        // Lets the stool come to rest, so that the next angle is due to the next touch alone.
        Play(1);
    }
    Put("mum", Stool);
    EXPECT_FALSE(rocks("Pot Hair"));
}

TEST_F(Bedroom, TheMirrorOffersNoFacesToSomebodyWhoIsGoneOrOffersThemHerself) {
    const auto isOffering = [] {
        return Find("Feelings").GetTransform().Find("Panel")->GetGameObject().IsActive();
    };
    Put("mum", Stool);
    EXPECT_TRUE(isOffering());
    // Touching her takes the panel away, and touching the mirror brings it back while she still
    // sits there.
    Tap(Person("mum").head->GetTransform().GetPosition());
    EXPECT_FALSE(isOffering());
    Tap(PositionOf(Find("Mirror")));
    EXPECT_TRUE(isOffering());
    // Nobody taps anything after this: the panel has to notice by itself that she is gone.
    Destroy(&Find("mum"));
    Play(1);
    EXPECT_FALSE(isOffering());
}

TEST_F(Bedroom, MannequinsGiveBackWhatTheyWearUnlessTheyKeepIt) {
    const auto worn = [](const char* who) {
        return Find(who).GetComponent<CharacterMannequin>()->socketData.outfit->Count();
    };
    const Vector2 grownUp{5.6f, 2.9f}, baby{7.3f, 2.3f};
    LookAt(5);
    Carry(PositionOf(Find("shirt-stripes")) + Vector2{0, 0.3f}, grownUp);
    // The outfit socket counts pieces, so shirt and trousers make 2. The hat goes to a socket of
    // its own and does not add to this.
    EXPECT_EQ(worn("mannequin"), 2);  // with its trousers
    Carry(PositionOf(Find("sun-hat")) + Vector2{0, 0.3f}, grownUp + Vector2{0, 1.3f});
    EXPECT_EQ(Find("sun-hat").GetParent()->GetName(), "Hat Socket");
    // Dragging from the mannequin itself takes a piece of clothing off it.
    Carry(baby, {4, 1.5f});
    EXPECT_EQ(worn("mannequin-baby"), 0);
    Find("mannequin-baby").GetComponent<CharacterMannequin>()->canUndress = false;
    Carry(PositionOf(Find("suit-mint")) + Vector2{0, 0.3f}, baby);
    StartAnew();
    LookAt(5);
    Carry(baby, {4, 1.5f});
    // The count stays 1 only if both the suit and canUndress have outlasted StartAnew, for the
    // same pull undressed this mannequin before.
    EXPECT_EQ(worn("mannequin-baby"), 1);
    Carry(grownUp, {3.9f, 1.5f});
    // One pull takes one piece: of the two, one is left.
    EXPECT_EQ(worn("mannequin"), 1);
}

TEST_F(Bedroom, WhatLiesOnABlanketIsAsLargeAsBefore) {
    for (const char* thing : {"ukulele", "pan", "pickaxe", "umbrella"}) {
        const GameObject& toy = Bring(std::string("things/") + thing + ".json", {0.5f, 0.8f});
        Play(1);
        LookAt(-2);
        // These things differ much in shape, so each is gripped by the middle of its collider and
        // not at a fixed height above its position.
        Carry(toy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), Cot);
        EXPECT_EQ(toy.GetParent()->GetName(), "Toys") << thing;
        EXPECT_NEAR(toy.GetTransform().GetLossyScale().x, 1, 0.01f) << thing;
        // Looked up by name because toy is a const reference. It has to go before the next thing
        // is laid in the same cot.
        DestroyNow(&Find(thing));
    }
}
