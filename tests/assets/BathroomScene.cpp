/*
 * Washes the dog, people and toys in the bathroom by simulated touch, then reads particle counts,
 * parents' names and scales. Hold moves the camera before it takes a toy and leaves the finger
 * down, Put adds the release, and UseShampoo is a whole rub that ends away from the tub. StartAnew
 * is called in the middle of many tests to see what outlives a restart, and objects are looked up
 * by name again after it. Foam fades with time, so the waits between steps decide what a count
 * means.
 */
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterController.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/items/ShampooReceiver.h"
#include "framework/utility/SortingGroupExtensions.h"
#include "tests/assets/RealHouse.h"

namespace {

// World positions that the tests add offsets to. Basket lies beyond the 4.6 at which Hold stops
// the camera, so it is seen off centre.
constexpr Vector2 Dog{-0.7f, 4.5f}, OverTheTub{-2.6f, 5.7f}, Mat{-0.9f, 0.7f}, Basket{7, 3};

// The dog in its tub, and what else there is to wash and to put away.
class BathroomScene : public RealHouse {
protected:
    BathroomScene() { GoTo("bathroom"); }
    // The app is put aside and killed, and started again.
    void StartAnew() {
        // Pausing comes before the new start, as it does when an app is put aside. LetGo comes
        // last, so a test may start anew in the middle of a hold without a finger staying down for
        // its next step.
        Engine::Pause();
        Start();
        GoTo("bathroom");
        LetGo();
    }

    // Its base comes to the place.
    static void Hold(std::string_view toy, Vector2 to) {
        // The camera's target is kept within 4.6 of the middle: for x = 7 it looks at 4.6, for x =
        // -0.7 at -0.7. This Hold hides those of the base, so holding a given object or a point
        // needs RealHouse::Hold.
        LookAt(std::clamp(to.x, -4.6f, 4.6f));
        RealHouse::Hold(Find(toy), to);
    }
    static void Put(std::string_view toy, Vector2 to) {
        Hold(toy, to);
        LetGo();
    }
    static void UseShampoo() {
        Hold("shampoo", Dog + Vector2{1, 0.4f});
        Play(2);
        // The bottle is moved away with the finger still down. Let go over the dog, it would drop
        // into the tub.
        Input::Move(0, OnScreen({2.5f, 5}));
        LetGo();
    }
    // Counts the living particles, so the number falls by itself as they die. It asks for "Foam"
    // by name alone; where several things may foam, the tests below go to the particles of the one
    // they mean.
    static int Foam() {
        return Find("Foam").GetComponent<ParticleSystemEntity>()->GetParticleSystem().GetParticleCount();
    }

    static std::vector<GameObject*> All(std::string_view name) {
        std::vector<GameObject*> all = GetObjects(Scene::Find("bathroom"));
        std::erase_if(all, [&](GameObject* object) {
            // The name has to begin with the given text, so "boot-red" also finds longer names
            // that start so. Whatever has an inactive parent counts as absent.
            return object->GetName().find(name) != 0 || !object->IsActiveInHierarchy();
        });
        return all;
    }
    static bool IsThere(std::string_view name) { return !All(name).empty(); }
    static std::string Laundry() {  // that is seen
        std::string seen;
        // The names come in the order of the children, each with a space behind it, hence "pyjamas
        // " in the tests. What the basket hides is still its child but shrunk, and the limit of
        // 0.5 leaves it out.
        for (const Transform* thing : Find("Inside").GetTransform().GetChildren())
            if (thing->GetComponent<Draggable>() && thing->GetLossyScale().x > 0.5f)
                seen += thing->GetName() + " ";
        return seen;
    }
};

}  // namespace

TEST_F(BathroomScene, TheDogFoamsUntilItIsRinsed) {
    // The app ends once when the rubbing has barely begun and once in the midst of it. Either way
    // the bottle must come back upright and the dog without foam.
    for (const float moment : {0.1f, 1.5f}) {
        Hold("shampoo", Dog + Vector2{1, 0.4f});
        Play(moment);
        StartAnew();
        EXPECT_EQ(Foam(), 0);
        EXPECT_EQ(Find("shampoo").GetTransform().Find("Look")->GetAngle(), 0);
    }
    UseShampoo();
    EXPECT_GT(Foam(), 60);
    Put("shower", OverTheTub);
    EXPECT_EQ(Foam(), 0);
    UseShampoo();
    EXPECT_GT(Foam(), 60);  // also under the running shower
    Play(10);
    EXPECT_LT(Foam(), 10) << "but not for long";
    StartAnew();
    EXPECT_TRUE(IsThere("Rain"));
    UseShampoo();
    // The shower still runs after the restart, so the first tap stops it and the foam stays, and
    // the second starts it and the foam goes. Foam is therefore zero exactly when it rains.
    for (const bool rains : {false, true}) {
        Tap(PositionOf(Find("shower")) + Vector2{0, 0.5f});
        EXPECT_EQ(IsThere("Rain"), rains) << "A tap turns it off and on";
        EXPECT_EQ(Foam() == 0, rains);
    }

    Put("shower", Mat);
    EXPECT_FALSE(IsThere("Rain"));
    UseShampoo();
    EXPECT_GT(Foam(), 60);
    Play(30);
    EXPECT_EQ(Foam(), 0);  // it fades by itself
    for (const char* remedy : {"shower", "towel"}) {
        UseShampoo();
        // Five seconds are short beside the thirty that the foam was given to fade alone, so a
        // count below 10 is the work of the remedy.
        Hold(remedy, Dog + Vector2{1, 1});
        Play(5);
        EXPECT_LT(Foam(), 10) << "thinned by the " << remedy;
        LetGo();
    }
}

TEST_F(BathroomScene, ToysFloatThatAreDroppedOverOthersInTheTub) {
    Put("bathing-cap", Dog + Vector2{0, 0.8f});
    for (const char* toy : {"submarine", "crab", "sponge", "shampoo"}) {
        // The toys are dropped one after another on the same spot, so each comes down over those
        // before it. Its parent must still be the water and not another toy.
        Put(toy, Dog + Vector2{0, -0.3f});
        EXPECT_EQ(Find(toy).GetTransform().GetParent()->GetName(), "Bath Water") << toy;
    }
}

TEST_F(BathroomScene, SomebodyBathesBesideTheDog) {
    Bring("people/girl.json", {2, 1});
    Play(1);
    Put("girl", Dog - Vector2{0, 1.5f});
    // The first round checks the place after the drop, the second after a restart. The girl is
    // looked up anew each time, for the objects of the earlier run are gone.
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(Find("girl").GetParent()->GetName(), "Bath");
        EXPECT_LT(PositionOf(Find("girl")).x, Dog.x - 0.9f);
        StartAnew();
    }
    EXPECT_TRUE(IsInFront(*Find("Bath Water").GetComponent<SortingGroup>(),
                          *Find("Bath").GetComponent<SortingGroup>()))
        << "toys float before her";
    GameObject& shirt =
        Copy(*Assets::Load<GameObject>("clothes/shirt-sun.json"), &Find("Middle").GetTransform());
    // A name of its own lets Put find this copy and no other shirt.
    shirt.SetName("clean shirt");
    shirt.GetTransform().SetPosition({2, 1});
    Play(1);
    Put("clean shirt", PositionOf(Find("girl").GetComponent<CharacterController>()->torso->GetGameObject()) -
                           Vector2{0, 0.3f});
    EXPECT_EQ(shirt.GetParent()->GetName(), "Torso Socket");
}

TEST_F(BathroomScene, TwoBatheOneOnEachSideOfTheDog) {
    // Mum is still in the tub after the restart, so the boy, dropped on the very same point, has
    // to get the second place.
    for (const auto& [person, place] : {std::pair{"mum", "Bath"}, {"boy", "Bath Too"}}) {
        GameObject& brought = Copy(*Assets::Load<GameObject>("people/" + std::string(person) + ".json"),
                                   &Find("Middle").GetTransform());
        brought.SetName(person);
        brought.GetTransform().SetPosition({2.2f, 0.6f});
        Play(1);
        Put(person, Dog - Vector2{0, 1.5f});
        EXPECT_EQ(brought.GetParent()->GetName(), place);
        StartAnew();
    }
}

TEST_F(BathroomScene, WhoeverIsHeldByTheHeadBathesOrStandsOnTheMat) {
    for (const char* person : {"baby", "girl", "mum"}) {
        GameObject& brought = Copy(*Assets::Load<GameObject>("people/" + std::string(person) + ".json"),
                                   &Find("Middle").GetTransform());
        const Transform& head = brought.GetComponent<CharacterController>()->head->GetTransform();
        // Puts the person back on the floor first, so each hold starts outside the tub even if the
        // last one ended in it. The head's position is read after the wait, when the person has
        // settled.
        const auto hold = [&](Vector2 finger) {
            brought.GetTransform().SetPosition({2.2f, 0.6f});
            Play(0.5f);
            RealHouse::Hold(head.GetPosition(), finger);
            LetGo();
            return brought.GetParent()->GetName();
        };
        EXPECT_EQ(hold({-2, 3.8f}), "Bath") << person << ", the finger beside the dog";
        // The head's local height turns a wish for the feet into a place for the finger. At 0.9 +
        // height the feet hang near the mat's 0.7, at 1.7 + height a whole unit above it, and from
        // there on up the tub takes the person.
        const float height = head.GetLocalPosition().y;
        EXPECT_EQ(hold({Mat.x, 1.7f + height}), "Bath") << person << ", the feet above the mat";
        EXPECT_EQ(hold({0.2f, 0.9f + height}), "Middle") << person << ", the feet on the mat";
        EXPECT_EQ(hold({Mat.x, 3.5f + height}), "Bath") << person << ", from above";
        // Frees the tub for the next person. The reference to the head ends with it, so it must
        // not be used after this.
        DestroyNow(&brought);
    }
}

TEST_F(BathroomScene, ToysFoamToo) {
    for (const auto& [toy, soap] :
         {std::pair{"teddy", "sponge"}, {"teddy", "shampoo"}, {"crab", "shampoo"}}) {
        GameObject& washed = Bring("things/" + std::string(toy) + ".json", Mat);
        Play(1);
        // The toy's own particles, reached through its receiver. Foam() asks by name and could
        // count those of the dog.
        auto& foam = *washed.GetComponentInChildren<ShampooReceiver>()->shampooHandler.particleEntity;
        Hold(soap, PositionOf(washed) + Vector2{0, 0.5f});
        Play(1);
        EXPECT_GT(foam.GetParticleSystem().GetParticleCount(), 20) << soap;
        Input::Move(0, OnScreen({2.5f, 5}));
        LetGo();
        Hold("shower", PositionOf(washed) + Vector2{0, 0.5f});
        Play(5);
        EXPECT_LT(foam.GetParticleSystem().GetParticleCount(), 10) << "the shower thins it";
        LetGo();
        DestroyNow(&washed);
    }
}

TEST_F(BathroomScene, TeddyMovesAsideForWhoBathes) {
    // The order matters: teddy must be in the tub before the baby comes to the same point. The
    // path serves as the object's name as well, so that Put and Find can use it.
    for (const char* brought : {"things/teddy.json", "people/baby.json"}) {
        GameObject& copy = Copy(*Assets::Load<GameObject>(brought), &Find("Middle").GetTransform());
        copy.SetName(brought);
        copy.GetTransform().SetPosition({2.2f, 0.6f});
        Play(1);
        Put(brought, {-2, 3});
    }
    Play(1);
    EXPECT_EQ(Find("people/baby.json").GetParent()->GetName(), "Bath");
    EXPECT_GT(PositionOf(Find("things/teddy.json")).x - PositionOf(Find("people/baby.json")).x, 1.2f);
}

TEST_F(BathroomScene, WhoeverIsRubbedWithShampooFoamsAndNobodyBesideThem) {
    // Looks for "Foam" beneath the given part alone, so a head, a skin and the dog can be told
    // apart. The part must have such a child, for the result is used unchecked.
    const auto foamOf = [](const Transform* washed) {
        return washed->Find("Foam")
            ->GetComponent<ParticleSystemEntity>()
            ->GetParticleSystem()
            .GetParticleCount();
    };
    for (const char* person : {"baby", "mum"}) {
        GameObject& brought = Copy(*Assets::Load<GameObject>("people/" + std::string(person) + ".json"),
                                   &Find("Middle").GetTransform());
        brought.SetName("bather");
        brought.GetTransform().SetPosition({2.2f, 0.6f});
        Play(1);
        Put("bather", {Mat.x, 2});
        const auto& bather = *brought.GetComponent<CharacterController>();
        const Transform& head = bather.head->GetTransform();
        const Transform& skin = *brought.GetTransform().Find("Body/Figure/Torso/Skin");
        // Copied before any rubbing, so the spots stay the same for each use.
        const Vector2 face = head.GetPosition(), chest = skin.GetPosition();
        const auto use = [&](Vector2 spot, const Transform& washed) {
            // Names the failing case by person and by height from the face, about -0.5 for the
            // spot below it and 0.5 for the one above.
            SCOPED_TRACE(person + std::to_string(spot.y - face.y));
            Hold("shampoo", spot);
            Play(1);
            EXPECT_GT(foamOf(&washed), 10);
            EXPECT_EQ(foamOf(&Find("Dog").GetTransform()), 0);
            Input::Move(0, OnScreen({2.5f, 5}));
            Play(0.1f);
            LetGo();
            // Lets this foam die out. The skin is rubbed three times, and foam left from one use
            // would satisfy the check of the next.
            Play(25);
        };
        use(face + Vector2{0.2f, -0.5f}, head);
        use(face + Vector2{-0.2f, 0.5f}, head);
        use(chest - Vector2{0, 0.5f}, skin);
        GameObject& cap = Copy(*Assets::Load<GameObject>("things/bathing-cap.json"), nullptr);
        ASSERT_TRUE(bather.socketData.hat->TryToReceive(&cap.GetTransform()));
        // The same two spots that made the head foam above now make the skin foam, since the cap
        // covers the head.
        use(face + Vector2{0.2f, -0.5f}, skin);
        use(face + Vector2{-0.2f, 0.5f}, skin);
        DestroyNow(&brought);
    }
    // The dog can foam after all, so the zeros above came from where the bottle was held.
    UseShampoo();
    EXPECT_GT(foamOf(&Find("Dog").GetTransform()), 20);
}

TEST_F(BathroomScene, NoShampooGoesUnderAHat) {
    UseShampoo();
    // The cap takes away the foam that is there, and then keeps new foam off. It does so after a
    // restart as well, until it is put on the mat.
    Put("bathing-cap", Dog + Vector2{0, 0.8f});
    EXPECT_EQ(Foam(), 0);
    UseShampoo();
    EXPECT_EQ(Foam(), 0);
    StartAnew();
    UseShampoo();
    EXPECT_EQ(Foam(), 0);
    Put("bathing-cap", Mat);
    UseShampoo();
    EXPECT_GT(Foam(), 60);
}

TEST_F(BathroomScene, TheShowerHangsBesideTheFacesOfThoseWhoBathe) {
    std::vector<Vector2> heads;
    for (const char* seat : {"Bath", "Bath Too"}) {
        GameObject& dad = Copy(*Assets::Load<GameObject>("people/dad.json"), nullptr);
        // Seated directly, not by finger, so the places of both heads are known whatever a drop
        // would have chosen.
        ASSERT_TRUE(Find(seat).GetComponent<Socket>()->TryToReceive(&dad.GetTransform())) << seat;
        Play(1);
        heads.push_back(dad.GetComponent<CharacterController>()->head->GetTransform().GetPosition());
    }
    const auto* shower = Find("shower").GetComponent<Draggable>();
    // The check comes before the move: the first round sees the shower where it hangs at the
    // start, and its Put brings it to the place that the second round expects.
    for (const char* place : {"On The Tap", "Over The Tub"}) {
        EXPECT_EQ(shower->GetGameObject().GetParent()->GetName(), place);
        for (const Vector2 head : heads)
            EXPECT_GT((shower->draggableCollider->GetBounds().Center() - head).Length(), 1) << place;
        Put("shower", OverTheTub);
    }
}

TEST_F(BathroomScene, TheShowerTurnsTowardsTheDog) {
    const auto jet = [] {
        const Transform& water = Find("Water").GetTransform();
        // The water's own upward direction in the world, of length 1 as long as nothing scales it.
        return Vector2(water.TransformPoint({0, 1, 0}) - water.GetPosition());
    };
    const auto isOn = [] { return Find("Water").GetComponent<ParticleSystemEntity>()->IsPlaying(); };
    for (const Vector2 side : {Vector2{1.2f, -1}, {-1.2f, -1}, {0.3f, 0.8f}, {0.3f, 1.6f}}) {
        Hold("shower", Dog + side);
        Input::Move(0, OnScreen(Dog + side + Vector2{0, 0.7f}));
        Play(1);
        EXPECT_TRUE(isOn());
        const Vector2 way = PositionOf(Find("Dog")) - PositionOf(*Find("Water").GetParent());
        // The dot product over the length of the way is the cosine of the angle between jet and
        // dog. Above 0.9 means within about 26 degrees; for a way of length 2 the product must
        // exceed 1.8.
        EXPECT_GT(jet().x * way.x + jet().y * way.y, 0.9f * way.Length()) << side.x;
        LetGo();
        EXPECT_FALSE(isOn());
    }
}

TEST_F(BathroomScene, TheRoomStandsStillWhileSomebodyIsWashedAtItsEdge) {
    const Camera& camera = *Camera::GetMain();
    const Vector2 body = PositionOf(Find("Dog"));
    Hold("shower", Dog + Vector2{1.2f, -1});
    // Half a view to the right of the dog, less 0.8, leaves the dog 0.8 inside the left edge. With
    // a view 10 wide and the dog at 0, the camera looks at 4.2 and its edge is at -0.8.
    LookAt(body.x + camera.GetView().width / 2 - 0.8f);
    const float view = camera.GetView().x;
    Input::Move(0, OnScreen(body));
    Play(3);
    EXPECT_EQ(camera.GetView().x, view);
    LetGo();
}

TEST_F(BathroomScene, BootsStandInTheRackInPairs) {
    EXPECT_EQ(All("boot-red").size(), 2);
    // A spot in the rack, given from the rack's own position.
    const Vector2 free = PositionOf(Find("boot-rack")) + Vector2{1.3f, -0.3f};
    Put("boot-red", Mat);
    // A boot that is taken out leaves no twin active, so the count is 1 until it is back in the
    // rack.
    EXPECT_EQ(All("boot-red").size(), 1);
    Put("boot-red", free);
    EXPECT_EQ(All("boot-red").size(), 2);
    StartAnew();
    ASSERT_EQ(All("boot-red").size(), 2);
    for (int which : {0, 1}) {  // whichever is taken
        LookAt(-4.6f);
        // Held as an object, since a search by name could not choose between the two boots.
        RealHouse::Hold(*All("boot-red")[which], Mat);
        EXPECT_EQ(All("boot-red").size(), 1);
        EXPECT_TRUE(All("boot-red")[0]->GetComponent<Draggable>()->IsInHand());
        LetGo();
        Put("boot-red", free);
        EXPECT_EQ(All("boot-red").size(), 2);
    }
}

TEST_F(BathroomScene, ABootThatIsOnlyTouchedStaysWhenTheDoorOpens) {
    LookAt(-4.6f);
    const GameObject& twin = *All("boot-red")[1];
    Input::Down(0, OnScreen(PositionOf(twin) + Vector2{0.2f, 0.2f}));
    Play(0.1f);
    ASSERT_TRUE(twin.GetComponent<Draggable>()->IsInHand());
    // A second finger opens the door while the first still rests on the boot. The first is lifted
    // after the walk, when the kitchen is already there to drop something into.
    Input::Down(1, OnScreen(PositionOf(Find("Way"))));
    Play(0.1f);
    Input::Up(1);
    Play(3);
    Input::Up(0);
    ASSERT_EQ(WhereAmI(), "kitchen");
    // Looks for "boot" anywhere in a name, which is wider than the match at the beginning in All.
    for (const GameObject* object : GetObjects(Scene::Find("kitchen"), true))
        EXPECT_EQ(object->GetName().find("boot"), std::string::npos) << object->GetName();
    GoTo("bathroom");
    EXPECT_EQ(All("boot-red").size(), 1);
}

TEST_F(BathroomScene, TheBasketShowsWhatLiesOnTop) {
    EXPECT_EQ(Laundry(), "pyjamas ");
    for (const char* washed : {"sock", "suit-dots", "pyjamas"})
        Find(washed).GetComponent<Draggable>()->DestroyMe(false, true, true);
    EXPECT_EQ(Laundry(), "");
    Play(35);  // all are back
    EXPECT_EQ(Laundry(), "pyjamas ");
    LookAt(-2);
    Hold("towel", {-1, 2});
    // The towel is taken at one end of the room and the camera then moves with the finger down.
    // The same point of the screen now means another place, so the finger has to be moved anew.
    LookAt(4.6f);
    Input::Move(0, OnScreen(Basket + Vector2{0, 0.6f}));
    Play(0.2f);
    LetGo();
    EXPECT_EQ(Laundry(), "towel ");
    Hold("towel", {4, 1});
    EXPECT_EQ(Laundry(), "pyjamas ");
    LetGo();
    Hold("pyjamas", {5, 1});
    // The pyjamas do not return to the basket by this, so the suit that lay beneath them is now on
    // top.
    StartAnew();  // with it in the hand
    EXPECT_EQ(Laundry(), "suit-dots ");
    Put("suit-dots", {4, 1});
    Put("sock", {4, 1});
    EXPECT_EQ(Laundry(), "");
    // Hidden laundry is shrunk, so what is taken out has to regain its full size.
    EXPECT_NEAR(Find("sock").GetTransform().GetLossyScale().x, 1, 1e-3f);
}

TEST_F(BathroomScene, TheTubsTapRunsUntilItOrItsShowerIsTouchedAgain) {
    const Vector2 tap = PositionOf(Find("Tap")), shower = PositionOf(Find("shower")) + Vector2{0, 0.5f};
    bool runs = false;
    // Each touch turns the water over, whichever of the two is touched: on, off, on by the shower,
    // off by the tap.
    for (const Vector2 touched : {tap, tap, shower, tap}) {
        Tap(touched);
        runs = !runs;
        EXPECT_EQ(Find("Running Water").IsActive(), runs);
    }
}

TEST_F(BathroomScene, TheToothbrushFoamsAtTheMouth) {
    const Vector2 mouth = PositionOf(Find("Mouth"));
    const auto muzzle = [] { return Find("Muzzle").GetComponent<SpriteRenderer>()->sprite->GetName(); };
    const auto isFoaming = [] {
        return Find("toothbrush").GetTransform().Find("Look/Foam")->GetGameObject().IsActive();
    };
    Hold("toothbrush", {1.5f, 4});
    EXPECT_FALSE(isFoaming());
    LetGo();
    Hold("toothbrush", mouth - Vector2{0, 1.2f});
    EXPECT_TRUE(isFoaming());
    EXPECT_EQ(muzzle(), "dog-teeth");
    // The brush is at the mouth when the app ends, yet neither the foam nor the bared teeth may be
    // kept.
    StartAnew();
    EXPECT_FALSE(isFoaming());
    EXPECT_EQ(muzzle(), "dog-calm");
    Hold("toothbrush", mouth - Vector2{0, 1.2f});
    EXPECT_TRUE(isFoaming());
    LetGo();
    EXPECT_FALSE(isFoaming());

    Put("toothbrush", {3, 0.7f});
    // Grips the brush near its upper end instead of its middle; it must find the glass from there
    // too.
    const Vector2 bristles = PositionOf(Find("toothbrush")) + Vector2{-0.1f, 1.2f};
    Hand::Carry(bristles, PositionOf(Find("tooth-glass")) + Vector2{0, 0.4f});
    EXPECT_EQ(Find("toothbrush").GetParent()->GetName(), "tooth-glass");
}

TEST_F(BathroomScene, TheToothbrushComesBackIntoItsGlassBesideSomebody) {
    const Vector2 glass = PositionOf(Find("tooth-glass"));
    LookAt(glass.x);
    Bring("people/mum.json", {glass.x - 0.8f, 0.3f});
    Play(2);
    const Vector2 bristles = PositionOf(Find("toothbrush")) + Vector2{0, 1.1f};
    // Raised high above the glass first and then lowered into it in the same hold. Mum stands 0.8
    // to the left, so her hands are near, but the glass must get the brush.
    Hand::Hold(bristles, glass + Vector2{0, 3});
    Input::Move(0, OnScreen(glass + Vector2{0, 0.6f}));
    Play(0.3f);
    LetGo();
    EXPECT_EQ(Find("toothbrush").GetParent()->GetName(), "tooth-glass");
}
