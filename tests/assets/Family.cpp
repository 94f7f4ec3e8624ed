/*
 * Lets simulated fingers play with the people of a room and checks what they feel, wear, hold, eat
 * and drink, and how they sit and sleep. The fixture adds a baby, a seat and a pillow; the tests
 * then drag things to points read from a head or a socket, let time pass with Play, and ask
 * components or HolderOf for the outcome. StartAnew stands for a new start of the program, so
 * after it people are looked up by name again and no reference from before is used. Many checks
 * must come before LetGo, since they are about what happens while the finger is still down.
 */
#include <gmock/gmock.h>

#include "engine/drawing/SortingGroup.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Lifecycle.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/Layers.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterFace.h"
#include "framework/core/ContextMenu.h"
#include "framework/items/FoodItem.h"
#include "framework/items/LiquidItem.h"
#include "framework/utility/Bounds.h"
#include "tests/assets/BigRoom.h"

namespace {

constexpr Vector2 Floor{6.2f, 0.3f}, Seat{-4, 3.2f}, Pillow{9, 5.5f};

// The boy and the girl in the playroom, a baby on a visit, and a place to sit and one to sleep.
class Family : public BigRoom {
protected:
    // BigRoom has to open the room first: MakePlace looks for "Middle" to learn in which scene to
    // build.
    Family() : BigRoom("playroom") {
        Bring("people/baby.json", {-1, 0.8f});
        MakePlace("Seat", "tags/AREA_CHARACTER_SITTING.json", Seat);
        MakePlace("Pillow", "tags/AREA_CHARACTER_SLEEPING.json", Pillow);
        Play(0.1f);
    }

    // Builds a trigger with a zone and a socket that takes whatever fits the tag. The guard lives
    // until the end of the function, so it spans both the adding of the components and the filling
    // of their fields.
    static void MakePlace(const char* name, const char* tag, Vector2 at) {
        const HooksHeld held;
        GameObject& place = GameObject::Make(name, Find("Middle").GetScene());
        place.layer = Layers::Get("L_ZONE");
        place.GetTransform().SetPosition(at);
        place.AddComponent<BoxCollider2D>().SetTrigger(true);
        place.AddComponent<Zone>();
        auto& socket = place.AddComponent<Socket>();
        socket.tags = {Assets::Load<SocketTag>(tag)};
        socket.receiveData.snapAxisX = socket.receiveData.snapAxisY =
            ReceiveData::SnapAxisMode::PivotToSocket;
    }

    static CharacterController& Who(const std::string& name) {
        return *Find(name).GetComponent<CharacterController>();
    }
    static CharacterFace& FaceOf(const std::string& who) {
        return *Find(who).GetComponentInChildren<CharacterFace>(true);
    }
    static ContextMenu& RingOf(const std::string& who) { return *Who(who).GetContextMenu(); }
    static Vector2 HeadOf(const std::string& who) { return Who(who).head->GetTransform().GetPosition(); }
    // The middle of the zone's collider, where a finger has to let go, which needn't be where the
    // socket itself is.
    static Vector2 PlaceOf(const Socket* socket) { return socket->zone->zoneCollider->GetBounds().Center(); }
    // By the head: what they hold hides the rest.
    static void Carry(const std::string& who, Vector2 to) {
        // The finger, and so the head, ends at the given point, not the feet. That is why a seat
        // is aimed at one unit above it.
        Hold(HeadOf(who), to);
        LetGo();
    }
    static std::string EyesOf(const std::string& who) {
        return FaceOf(who).visualData.eyes->sprite->GetName();
    }
};

}  // namespace

TEST_F(Family, EachButtonOfTheRingShowsAFeeling) {
    // The number is both the index of the button and the value of the emotion: button 5 has to
    // give emotion 5, the one with tears. The ring is opened anew each time, because a choice
    // closes it.
    for (int feeling = 0; feeling < 6; ++feeling) {
        SCOPED_TRACE(feeling);
        Tap(HeadOf("girl"));
        ASSERT_TRUE(RingOf("girl").isOpen);
        RealHouse::Tap(RingOf("girl").modules[feeling].interactionBase->GetTransform().GetPosition());
        EXPECT_EQ(static_cast<int>(FaceOf("girl").currentEmotion.type), feeling);
        EXPECT_EQ(FaceOf("girl").tears->GetGameObject().IsActive(), feeling == 5);
        EXPECT_FALSE(RingOf("girl").isOpen);
    }
}

// Each is grey while nothing of its kind is worn.
TEST_F(Family, AButtonTakesTheShirtOff) {
    constexpr int Shirt = 7;
    // The first round finds the shirt on, and its last tap takes it off. The second finds it gone
    // and the same button grey.
    for (const bool isWorn : {true, false}) {
        EXPECT_EQ(HolderOf("shirt-sun") == "Torso Socket", isWorn);
        EXPECT_EQ(Who("girl").underwearTorso->GetGameObject().IsActive(), !isWorn);
        Tap(HeadOf("girl"));
        // The feelings take modules 0 to 5, the clothes 6 to 9. Only 7 may be enabled here, and
        // only while the shirt is on.
        for (int button = 6; button < 10; ++button)
            EXPECT_EQ(RingOf("girl").modules[button].enabled, isWorn && button == Shirt) << button;
        RealHouse::Tap(RingOf("girl").modules[Shirt].interactionBase->GetTransform().GetPosition());
    }
}

TEST_F(Family, HandsHoldToysButABabyNoHeavyOnes) {
    Bring("things/plant-pot.json", Floor + Vector2{2, 0});
    Play(1);
    for (const char* who : {"boy", "baby"}) {
        SCOPED_TRACE(who);
        // The ball stays in the right hand while the left one is tried with the pot and then with
        // the bunny.
        Put("small-ball", PlaceOf(Who(who).socketData.handRight));
        EXPECT_EQ(HolderOf("small-ball"), "Hand Right Socket");
        EXPECT_TRUE(Who(who).handRightFull);
        EXPECT_FALSE(Find("small-ball").GetTransform().Find("Shadow")->GetGameObject().IsActive());
        Put("plant-pot", PlaceOf(Who(who).socketData.handLeft));
        // The name is turned into a string so that the text is compared and not two addresses.
        EXPECT_EQ(HolderOf("plant-pot") == "Hand Left Socket", who == std::string("boy"));
        EXPECT_FALSE(Who(who).handLeftFull) << "what is heavy hangs from the hand";
        // The pot has to go before the bunny comes, or the boy's left hand would still be holding
        // something.
        Put("plant-pot", Floor + Vector2{2, 0});
        Put("bunny", PlaceOf(Who(who).socketData.handLeft));
        EXPECT_EQ(HolderOf("bunny"), "Hand Left Socket");
        Put("bunny", Floor - Vector2{2, 0});
        // Emptied for the next one in the loop, who is given the same ball.
        Put("small-ball", Floor);
        EXPECT_FALSE(Who(who).handRightFull);
    }
    Carry("baby", PlaceOf(Who("boy").socketData.handRight));
    EXPECT_EQ(Who("boy").socketData.handRight->Count(), 0) << "nobody is held";
}

TEST_F(Family, AFreeHandTakesWhatIsHeldToTheFullOne) {
    for (const char* who : {"boy", "girl", "baby"}) {
        SCOPED_TRACE(who);
        const Vector2 belly = Who(who).torso->GetTransform().GetPosition();
        // They face the player, so their right hand is at the smaller x: -0.35 means the right
        // one, 0.35 the left.
        for (const float side : {-0.35f, 0.35f}) {
            const std::string hand = side < 0 ? "Hand Right Socket" : "Hand Left Socket";
            Put("small-ball", belly + Vector2{side, 0});
            EXPECT_EQ(HolderOf("small-ball"), hand);
            // The bunny is let go once where the ball was let go and once on the ball itself, in
            // the hand. Both times it must come to a hand, but not to the one that is full.
            for (const Vector2 at : {belly + Vector2{side, 0}, MiddleOf("small-ball")}) {
                Put("bunny", at);
                EXPECT_THAT(HolderOf("bunny"),
                            testing::AllOf(testing::StartsWith("Hand"), testing::Ne(hand)));
                Put("bunny", Floor - Vector2{2, 0});
            }
            Put("small-ball", Floor);
        }
    }
    const Vector2 beforeHim = PositionOf(Find("boy")) - Vector2{0, 0.1f};
    // Put aims with the middle of a toy, so the way from its position to its middle is added. If
    // the middle is 0.5 above, the finger goes 0.5 higher and the bunny itself ends just before
    // his feet.
    Put("bunny", beforeHim + MiddleOf("bunny") - PositionOf(Find("bunny")));
    EXPECT_THAT(HolderOf("bunny"), testing::Not(testing::StartsWith("Hand")));
}

TEST_F(Family, WhatHandsHoldIsSeenBesideTheFace) {
    for (const std::string thing : {"clothes/witch-hat", "clothes/cap", "clothes/scarf", "things/towel"}) {
        const std::string name = thing.substr(thing.find('/') + 1);
        for (const char* who : {"boy", "baby"}) {
            SCOPED_TRACE(thing + ", " + who);
            // Given straight to the socket, and asserted: if the hand had refused it, the check
            // below would pass without showing anything.
            ASSERT_TRUE(Who(who).socketData.handLeft->TryToReceive(&Bring(thing + ".json", Floor)));
            Play(1);
            Put(name, Floor);
            EXPECT_NE(HolderOf(name), "Hand Left Socket") << "taken by its middle, it comes along";
            // Things are found by name, so the one of this round has to go before the next of the
            // same name comes.
            DestroyNow(&Find(name));
        }
    }
}

TEST_F(Family, AToyInTheHandComfortsWhoeverCries) {
    // The order matters: the hand is emptied, then the feeling is set, and only then comes the
    // bunny, so that it is the taking that changes the feeling or leaves it.
    const auto feelingWith = [](CharacterEmotionType before) {
        Put("bunny", Floor - Vector2{2, 0});
        FaceOf("boy").ChangeEmotion(before, true);
        Put("bunny", PlaceOf(Who("boy").socketData.handLeft));
        EXPECT_EQ(HolderOf("bunny"), "Hand Left Socket");
        return FaceOf("boy").currentEmotion.type;
    };
    EXPECT_EQ(feelingWith(CharacterEmotionType::Cry), CharacterEmotionType::Smile);
    EXPECT_EQ(feelingWith(CharacterEmotionType::Angry), CharacterEmotionType::Angry);
}

TEST_F(Family, WhoeverOneFingerHoldsTakesWhatAnotherBrings) {
    Bring("things/pizza.json", PositionOf(Find("boy")) + Vector2{2, 0});
    Play(1);
    See(PositionOf(Find("boy")));
    // Finger 1 lifts the boy by his head and stays down. The pizza comes with finger 0, to where
    // his mouth is after the lift.
    Press(HeadOf("boy"), 1);
    Drag(HeadOf("boy"), HeadOf("boy") + Vector2{0, 1}, 1);
    Hand::Hold(MiddleOf("pizza"), PlaceOf(Who("boy").socketData.mouth));
    Play(1);
    EXPECT_FALSE(Find("pizza").GetComponent<FoodItem>()->IsFull()) << "he bites";
    LetGo();
    EXPECT_TRUE(HolderOf("pizza").starts_with("Hand")) << HolderOf("pizza");
    // Asked again after he is let go himself: coming down must not cost him what he holds.
    Release(1);
    Play(1);
    EXPECT_TRUE(HolderOf("pizza").starts_with("Hand"));
}

TEST_F(Family, AFingerOnTheFaceTakesNothingFromBehindIt) {
    Bring("things/boot-red.json", Floor);
    Play(1);
    Put("boot-red", PlaceOf(Who("boy").socketData.handLeft));
    ASSERT_TRUE(HolderOf("boot-red").starts_with("Hand"));
    for (const float aside : {-0.2f, 0.f, 0.2f, 0.4f}) {
        // Read anew each time, as every round carries him half a unit on.
        const Vector2 cheek = HeadOf("boy") + Vector2{aside, -0.4f};
        See(cheek);
        // Had the finger reached through to the boot in his hand, the boot would come along and
        // the boy would not be in hand.
        Hand::Hold(cheek, cheek + Vector2{0.5f, 0.5f});
        EXPECT_TRUE(Find("boy").GetComponent<Draggable>()->IsInHand()) << aside;
        LetGo();
    }
}

TEST_F(Family, AHandTakesWhatIsLetGoAtTheFace) {
    for (const std::string thing : {"toothbrush", "boot-red"}) {
        Bring("things/" + thing + ".json", Floor);
        Play(1);
        for (const char* who : {"boy", "baby"})
            for (const float height : {-0.3f, 0.6f}) {
                SCOPED_TRACE(thing + ", " + who);
                Put(thing, HeadOf(who) + Vector2{0, height});
                EXPECT_TRUE(HolderOf(thing).starts_with("Hand")) << HolderOf(thing);
                // Leaves the hands free again, so that each height is tried with the same start.
                Put(thing, Floor);
            }
        DestroyNow(&Find(thing));
    }
}

TEST_F(Family, TeethAreBrushedWithFullHandsToo) {
    const auto& places = Who("boy").socketData;
    // Both hands are filled and asserted to be so; otherwise the brush might simply be taken by a
    // free one.
    for (Socket* hand : {places.handLeft.Get(), places.handRight.Get()})
        ASSERT_TRUE(hand->TryToReceive(&Copy(*Assets::Load<GameObject>("things/teddy.json"))));
    Bring("things/toothbrush.json", Floor);
    Play(1);
    const Vector2 mouth = places.mouth->GetTransform().GetPosition();
    See(mouth);
    Hand::Hold(Find("toothbrush"), mouth - Vector2{0, 0.3f});  // at its middle, not its bristles
    // Asked while the finger still holds the brush at the teeth.
    EXPECT_TRUE(Find("toothbrush").GetTransform().Find("Look/Foam")->GetGameObject().IsActive());
    LetGo();
}

TEST_F(Family, AHandLeavesWhatIsPutDownBesideIt) {
    Bring("things/spade.json", Floor);
    Play(1);
    constexpr Vector2 Handle{0, 0.6f};
    for (const char* who : {"boy", "baby"}) {
        const Vector2 feet = PositionOf(Find(who)),
                      hand = Who(who).socketData.handLeft->GetTransform().GetPosition();
        // "to" is where the middle of the spade shall come, and "grip" how far from that middle
        // the finger takes it. In the last case the finger ends at the hand itself: with the hand
        // at height 2 the middle comes to 1.4 and the handle, 0.6 higher, to 2.
        const struct {
            const char* where;
            Vector2 to, grip;
            bool isTaken;
        } cases[] = {{"beside", feet + Vector2{1, 0.8f}, {}, false},
                     {"on the chest", {feet.x, hand.y + 0.2f}, {}, true},
                     {"with the handle in the hand", hand - Handle, Handle, true}};
        for (const auto& [where, to, grip, isTaken] : cases) {
            SCOPED_TRACE(std::string(who) + ", " + where);
            Put("spade", to + grip, grip);
            EXPECT_EQ(HolderOf("spade").starts_with("Hand"), isTaken);
            // What isn't taken must also lie where it was put, within 0.05. What is taken is moved
            // by the hand, so its place isn't asked.
            EXPECT_TRUE(isTaken || Vector2(MiddleOf("spade") - to).Length() < 0.05f);
            Put("spade", Floor);
        }
    }
    const Vector2 table = PositionOf(Find("table"));
    Carry("boy", table);
    // The boy was carried to the table just before, so he is near enough to be tempted by the
    // ball.
    Put("small-ball", table + Vector2{-0.9f, 1.3f});
    EXPECT_EQ(HolderOf("small-ball"), "table") << "and not the floor before it";
}

TEST_F(Family, EatsWithItsMouthAndSmiles) {
    const Vector2 mouth = Who("boy").socketData.mouth->GetTransform().GetPosition();
    // The finger stays down while he eats, first with his mouth open in wonder and after four
    // seconds with nothing left of the apple. The smile is looked for after the finger is up.
    Hold("apple", mouth);
    EXPECT_EQ(FaceOf("boy").currentEmotion.type, CharacterEmotionType::Wonder);
    Play(4);
    EXPECT_FALSE(IsThere("apple"));
    LetGo();
    EXPECT_EQ(FaceOf("boy").currentEmotion.type, CharacterEmotionType::Smile);
}

TEST_F(Family, WhoeverLaughsLaughsOnAfterABite) {
    CharacterFace& face = FaceOf("boy");
    face.ChangeEmotion(CharacterEmotionType::Laugh, true);
    Hold("apple", Who("boy").socketData.mouth->GetTransform().GetPosition());
    // The mouth opens for the bite although he was laughing, and the laugh has to return once the
    // food is gone.
    EXPECT_EQ(face.visualData.mouthOuter->sprite->GetName(), "mouth-wonder");
    Play(4);
    LetGo();
    EXPECT_EQ(face.visualData.mouthOuter->sprite->GetName(), "mouth-laugh");
}

TEST_F(Family, FoodStaysAtTheMouthThoughAHandIsNear) {
    Bring("things/cheese.json", Floor);
    Play(1);
    for (const char* who : {"boy", "baby"})
        for (const CharacterState pose : {CharacterState::Standing, CharacterState::Sitting}) {
            Who(who).ChangeBodyState(pose);
            Play(0.5f);
            const Vector2 mouth = Who(who).socketData.mouth->GetTransform().GetPosition();
            Hold("cheese", mouth);
            Play(0.4f);
            // The picture inside the toy is measured, not the toy, for it is the picture that has
            // to be seen at the mouth.
            const Vector2 picture = Find("cheese").GetTransform().Find("Look/Picture")->GetPosition();
            EXPECT_LT((picture - mouth).Length(), 0.1f) << who;
            See(Floor);
            // The finger leaves the mouth before it lets go, so that the cheese isn't given to
            // whoever was just fed and is free for the next round.
            Input::Move(0, OnScreen(Floor));
            Play(0.1f);
            LetGo();
        }
}

TEST_F(Family, WhatIsHeldToOneOfTwoFacesIsForThatOne) {
    Bring("things/pizza.json", Floor - Vector2{2, 0});
    // The two heads are let go 0.9 apart. The 0.2 allowed below is less than half of that, so a
    // picture that passes can't be nearer to the wrong face.
    Carry("girl", HeadOf("boy") + Vector2{0.9f, 0});
    for (const char* who : {"boy", "girl"}) {
        SCOPED_TRACE(who);
        const Socket* mouth = Who(who).socketData.mouth;
        Hold("pizza", PlaceOf(mouth));
        Play(0.5f);
        const Transform& picture = *Find("pizza").GetTransform().Find("Look/Picture");
        EXPECT_LT(std::abs(picture.GetPosition().x - PlaceOf(mouth).x), 0.2f);
        LetGo();
        Put("pizza", Floor - Vector2{2, 0});
    }
}

TEST_F(Family, NobodySnapsAtWhatIsCarriedPast) {
    const Vector2 mouth = Who("boy").socketData.mouth->GetTransform().GetPosition();
    Bring("things/milk.json", Floor);
    for (const char* thing : {"apple", "milk"}) {
        Hold(thing, mouth - Vector2{2, 0});
        // About 80 steps, from two units left of the mouth to two units right of it, which takes
        // some 1.3 seconds. The toy is let go only there, well past the face.
        for (float way = -2; way < 2; way += 0.05f) {  // 3 units in a second
            Input::Move(0, OnScreen(mouth + Vector2{way, 0}));
            Play(1 / 60.f);
        }
        LetGo();
    }
    EXPECT_TRUE(Find("apple").GetComponent<FoodItem>()->IsFull());
    // Full is 1 and empty is 0, in spite of the name.
    EXPECT_EQ(Find("milk").GetComponent<LiquidItem>()->GetPercent(), 1);
}

TEST_F(Family, ASlowOrTremblingFingerFeedsThem) {
    const Vector2 mouth = Who("boy").socketData.mouth->GetTransform().GetPosition();
    struct Way {
        float speed, trembling;
    };
    // The first finger creeps from 0.3 left of the mouth to nearly 0.3 right of it in a second.
    // The second jumps between 0 and 0.04 on every frame, which is 2.4 units a second without
    // getting anywhere, so the speed between two frames can't decide alone.
    for (const Way way : {Way{0.6f, 0}, Way{0, 0.04f}}) {
        Hold("apple", mouth);
        for (int frame = 0; frame < 60; ++frame) {
            const float x = way.speed * (frame / 60.f - 0.5f) + way.trembling * (frame % 2);
            Input::Move(0, OnScreen(mouth + Vector2{x, 0}));
            Play(1 / 60.f);
        }
        EXPECT_FALSE(Find("apple").GetComponent<FoodItem>()->IsFull());
        LetGo();
        // The apple must be whole for the second finger. Still bitten from the first round, it
        // would pass the check without another bite.
        Find("apple").GetComponent<ActionSpriteAnimator>()->ResetAnimation(true);
    }
}

TEST_F(Family, NothingIsEatenUpInASecond) {
    const Vector2 mouth = Who("boy").socketData.mouth->GetTransform().GetPosition();
    for (const std::string thing : {"acorn", "apple", "grapes", "jelly", "lemon", "strawberry"}) {
        Draggable& food = *Bring("things/" + thing + ".json", Floor).GetComponent<Draggable>();
        // The room has an apple of its own, so a name that nothing else bears makes sure that the
        // finger takes the one just brought.
        food.SetName("meal");
        Hold("meal", mouth);
        Play(1.2f);
        // Both have to hold after 1.2 seconds: it has been bitten, and there is still something in
        // the finger's hand.
        EXPECT_FALSE(food.GetComponent<FoodItem>()->IsFull()) << thing;
        EXPECT_TRUE(food.IsInHand()) << thing;
        DestroyNow(&food.GetGameObject());
    }
}

TEST_F(Family, WhoIsGivenFoodTakesABiteAndHoldsTheRest) {
    const Vector2 mouth = Who("boy").socketData.mouth->GetTransform().GetPosition();
    Put("apple", mouth);
    EXPECT_TRUE(HolderOf("apple").starts_with("Hand"));
    EXPECT_FALSE(Find("apple").GetComponent<FoodItem>()->IsFull());
    EXPECT_LT(MiddleOf("apple").y, mouth.y - 0.2f) << "half behind the head";
}

TEST_F(Family, APlateBesideAMouthTakesNothingFromIt) {
    const Vector2 mouth = Who("boy").socketData.mouth->GetTransform().GetPosition();
    MakePlace("Plate", "tags/KITCHEN_PLATE.json", mouth + Vector2{0.6f, 0});
    auto& inFront = Find("Plate").AddComponent<SortingGroup>();
    inFront.SetSortingLayerName("S_DRAGGABLE");
    // The zone was made before the group was added, so it is told of it here.
    Find("Plate").GetComponent<Zone>()->sortingGroup = &inFront;
    // Shows that the plate would take the apple if asked. Otherwise the last check could pass
    // merely because the two don't fit.
    EXPECT_TRUE(Find("Plate").GetComponent<Socket>()->CanHold(Find("apple")));
    Hold("apple", mouth);
    LetGo();
    EXPECT_NE(HolderOf("apple"), "Plate");
}

TEST_F(Family, DrinksAndIsWashed) {
    Bring("things/milk.json", Floor);
    Bring("things/shampoo.json", Floor + Vector2{1, 0});
    Play(1);
    // The same component is asked all along: an emptied carton stays and fills up again, whereas
    // an eaten apple is gone.
    auto& milk = *Find("milk").GetComponent<LiquidItem>();
    Put("milk", Who("girl").socketData.mouth->GetTransform().GetPosition());
    EXPECT_LT(milk.GetPercent(), 0.9f) << "a sip, as soon as it is let go";
    EXPECT_GT(milk.GetPercent(), 0);
    // The sip above left some milk, so it is held there long enough to drink the rest.
    Hold("milk", Who("girl").socketData.mouth->GetTransform().GetPosition());
    Play(8);
    LetGo();
    EXPECT_EQ(milk.GetPercent(), 0);
    Play(15);
    EXPECT_EQ(milk.GetPercent(), 1) << "there is new milk, as there is other food";

    auto& foam = *Who("girl").head->GetTransform().Find("Foam")->GetComponent<ParticleSystemEntity>();
    // First with the hat on, when no foam may come, then with the hat on the floor, when it must.
    for (const bool wearsHat : {true, false}) {
        Put("hat", wearsHat ? PlaceOf(Who("girl").socketData.hat) : Floor + Vector2{2, 0});
        Hold("shampoo", HeadOf("girl") + Vector2{0, 1.5f});  // just above the hair
        Play(1);
        EXPECT_EQ(foam.IsPlaying(), !wearsHat);
        LetGo();
    }
}

TEST_F(Family, WhoSitsKeepsItsThingsAndWhoSleepsDropsThem) {
    Put("small-ball", PlaceOf(Who("boy").socketData.handRight));
    Put("hat", PlaceOf(Who("boy").socketData.hat));
    Carry("boy", Seat + Vector2{0, 1});
    // Everything is asked twice, before and after a new start, so it has to be saved as well as
    // shown.
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(Who("boy").state, CharacterState::Sitting);
        EXPECT_EQ(HolderOf("small-ball"), "Hand Right Socket");
        EXPECT_EQ(HolderOf("hat"), "Hat Socket");
        // The middle of the body has to be 0.4 above the seat, give or take 0.2: with the seat at
        // 3.2, between 3.4 and 3.8.
        EXPECT_NEAR(CalculateBoundsFromRenderers(*Who("boy").torso, Who("boy").torso).Center().y,
                    Seat.y + 0.4f, 0.2f);
        StartAnew();
    }

    // Set to laughing first, so that the smile in his sleep is a change and not what was there
    // before.
    FaceOf("boy").ChangeEmotion(CharacterEmotionType::Laugh, true);
    Carry("boy", Pillow);
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(FaceOf("boy").currentEmotion.type, CharacterEmotionType::Smile);
        EXPECT_EQ(Who("boy").state, CharacterState::Sleeping);
        EXPECT_LT(Vector2(HeadOf("boy") - Pillow).Length(), 0.1f);
        EXPECT_EQ(EyesOf("boy"), "eyes-closed");
        // The ball went with him through the sitting above, so it is the sleeping that makes him
        // drop it, while the hat stays on.
        EXPECT_NE(HolderOf("small-ball"), "Hand Right Socket");
        EXPECT_EQ(HolderOf("hat"), "Hat Socket");
        EXPECT_FALSE(Who("boy").torso->GetGameObject().IsActiveInHierarchy());
        // Whoever sleeps doesn't answer a tap. The same tap opens the ring again at the end, once
        // he stands.
        Tap(HeadOf("boy"));
        EXPECT_FALSE(RingOf("boy").isOpen);
        StartAnew();
    }

    Carry("boy", Floor + Vector2{0, 3});
    EXPECT_EQ(Who("boy").state, CharacterState::Standing);
    EXPECT_TRUE(Who("boy").torso->GetGameObject().IsActiveInHierarchy());
    Tap(HeadOf("boy"));
    EXPECT_TRUE(RingOf("boy").isOpen);
}

TEST_F(Family, SomebodyMayBeAsleepFromTheBeginning) {
    constexpr Vector2 Cushion{2, 5};
    {
        // The guard ends with this block, so place and sleeper are both complete before any time
        // passes.
        const HooksHeld held;
        MakePlace("Cushion", "tags/AREA_CHARACTER_SLEEPING.json", Cushion);
        // She begins as a child of the cushion and is never carried there, which is another way
        // into sleep than that of the boy above.
        Copy(*Assets::Load<GameObject>("people/mum.json"), &Find("Cushion").GetTransform()).SetName("mum");
    }
    const auto getHairLength = [] {
        const SpriteRenderer& hair = *FaceOf("mum").visualData.hair->back;
        // Hair that isn't shown counts as 0, so the check that she is known by it fails if it is
        // hidden.
        return hair.IsActiveAndEnabled() ? hair.GetBounds().height : 0;
    };
    float lying = 0;
    // The new start is the step of the loop, so she is asked once as she was placed and once after
    // being saved and read.
    for (int time = 0; time < 2; ++time, StartAnew()) {
        Play(0.1f);
        EXPECT_TRUE(Who("mum").IsSleeping());
        lying = getHairLength();
        EXPECT_GT(lying, 0) << "she is known by it";
        EXPECT_LT(Vector2(HeadOf("mum") - Cushion).Length(), 0.1f);
    }
    Carry("mum", Floor + Vector2{0, 3});
    EXPECT_FALSE(Who("mum").IsSleeping());
    // The length measured asleep is kept until she stands: if it is 2 then, it had to be under 1.4
    // when she lay.
    EXPECT_LT(lying, 0.7f * getHairLength()) << "it would be her beard";
}

TEST_F(Family, SkinIsAsTheFileSaysUntilItIsPainted) {
    constexpr Color Blue{0.2f, 0.3f, 0.9f, 1};
    // The girl is looked up inside, since this also runs after the new start.
    const auto expect = [](Color colour) {
        const CharacterController& girl = Who("girl");
        for (const SpriteRenderer* part : {girl.head, girl.torso, girl.armLeft, girl.legRight})
            EXPECT_EQ(part->color, colour) << part->GetName();
    };
    // Before any painting, the parts have to agree with the colour that she was authored with.
    expect(Who("girl").skinColor);
    Who("girl").SetSkinColor(Blue, false);
    StartAnew();
    expect(Blue);
}

TEST_F(Family, WhatIsUnderWayIsOverAfterAKill) {
    const auto colour = [] { return FaceOf("girl").visualData.hair->front->color; };
    const auto buttons = [] {
        return std::ranges::count_if(RingOf("girl").modules, [](const ContextMenu::Module& module) {
            return module.interactionBase->GetGameObject().IsActiveInHierarchy();
        });
    };
    constexpr Color Blue{0.2f, 0.3f, 0.9f, 1};
    Tap(HeadOf("girl"));
    FaceOf("girl").SetHairColor(Blue, true);
    Hold(HeadOf("girl"), Pillow);
    // Only a tenth of a second passes, so that the ring is still closing. The next line makes sure
    // of it, or the new start would have nothing to interrupt.
    LetGo(0.1f);
    EXPECT_GT(buttons(), 0);
    StartAnew();
    // After the new start each thing is at its end: the hair has its full colour, she sleeps, and
    // no button is left over.
    EXPECT_EQ(colour(), Blue);
    EXPECT_TRUE(Who("girl").IsSleeping());
    EXPECT_EQ(buttons(), 0);
}

TEST_F(Family, WhoAppearsElsewhereDoesNotSwing) {
    const Transform& arm = Who("girl").armRight->GetTransform();
    // She vanishes in two ways: only her limbs are switched off, or she is as a whole.
    for (const bool isPutAway : {false, true}) {
        const auto toggle = [&](bool on) {
            isPutAway ? Find("girl").SetActive(on) : Who("girl").LimbsSetActive(on, false);
        };
        toggle(false);
        // Moved while she can't be seen. After a single frame back the arm must hang at exactly 0,
        // so the four units must not count as a movement.
        Find("girl").GetTransform().SetPosition(PositionOf(Find("girl")) + Vector2{4, 0});
        Play(0.1f);
        toggle(true);
        Play(1 / 60.f);
        EXPECT_EQ(arm.GetAngle(), 0);
    }
}

TEST_F(Family, TheManStandsAtTheCounterUntilHeIsCarriedAway) {
    GoTo("kitchen");
    ASSERT_TRUE(IsThere("dad"));
    EXPECT_NEAR(PositionOf(Find("dad")).x, 0.2f, 0.1f);
    Carry("dad", {3, 4});
    ComeBack();
    // He was let go with his head at x 3 and has to be near there still, not back at the counter.
    EXPECT_NEAR(PositionOf(Find("dad")).x, 3, 0.5f);
}
