/*
 * Plays with single toys in the real house through simulated touches and checks how they look,
 * sound and move, and where they end up. The helpers find a toy by name, bring the camera to it
 * and touch the middle of its collider; the tests then read the state of its parts. Many of them
 * start the game anew halfway, to see that a state is saved or that a passing one is not. The last
 * tests turn to shelves and boxes: what fits, what returns to its place and what stays visible in
 * a row.
 */
#include <functional>

#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "framework/characters/CharacterBase.h"
#include "framework/characters/CharacterFace.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/utility/SortingGroupExtensions.h"
#include "tests/assets/RealHouse.h"

namespace {

// What single toys do when they are tapped, carried and put somewhere.
class Toys : public RealHouse {
protected:
    // The path is relative to the toy and must exist, as the result is dereferenced unchecked. By
    // default it leads to the picture that is tilted, swapped or lit.
    GameObject& Part(std::string_view toy, const std::string& part = "Look/Picture") const {
        return Find(toy).GetTransform().Find(part)->GetGameObject();
    }
    // The collider can change with the toy's state, as an umbrella's does when it opens, so tests
    // ask for its bounds afresh instead of keeping them.
    Collider2D& Outline(std::string_view toy) const {
        return *Find(toy).GetComponent<Draggable>()->draggableCollider;
    }
    Vector2 Middle(std::string_view toy) const { return Outline(toy).GetBounds().Center(); }

    // The camera's target stays between -8 and 8: a toy at x = 11 is looked at from 8, one at 3
    // from 3.
    void See(std::string_view toy) const { LookAt(std::clamp(Middle(toy).x, -8.f, 8.f)); }
    // The finger stays down afterwards, so that the held state can be examined; the caller has to
    // end it with LetGo.
    void Press(std::string_view toy, float seconds) const {
        See(toy);
        Hand::Press(Middle(toy));
        Play(seconds);
    }
    void Tap(std::string_view toy) const {
        See(toy);
        Hand::Tap(Middle(toy), 0.3f);
    }
};

}  // namespace

TEST_F(Toys, RingsAreAddedOneByOne) {
    GoTo("playroom");
    auto count = [this] {
        int shown = 0;
        for (Transform* ring : Part("rings").GetTransform().GetChildren())
            shown += ring->GetGameObject().IsActive();
        return shown;
    };
    // The count is taken before each tap, so the third tap brings the fourth ring.
    for (int expected : {1, 2, 3}) {
        EXPECT_EQ(count(), expected);
        Tap("rings");
    }
    StartAnew();
    // All four rings outlast the restart, and the next tap starts over with one.
    EXPECT_EQ(count(), 4);
    Tap("rings");
    EXPECT_EQ(count(), 1);
}

TEST_F(Toys, AnUmbrellaIsOpenInTheHand) {
    GoTo("playroom");
    const float closed = Outline("umbrella").GetBounds().width;
    // The second visit repeats everything after a restart, which would show an open outline that
    // was saved by mistake.
    for (int visit = 0; visit < 2; ++visit) {
        LookAt(-6);
        const Vector2 middle = Middle("umbrella");
        Hold(middle, {-7.8f, 3});
        EXPECT_TRUE(Part("umbrella", "Look/Picture/Open").IsActive());
        EXPECT_GT(Outline("umbrella").GetBounds().width, 2 * closed) << "as wide to the touch as it looks";
        LetGo();
        EXPECT_FALSE(Part("umbrella", "Look/Picture/Open").IsActive());
        // The outline shrinks with the toy: at a scale of 0.8, a closed width of 1 must measure
        // 0.8.
        const float scale = Find("umbrella").GetTransform().GetLocalScale().x;  // smaller on the toy boat
        EXPECT_NEAR(Outline("umbrella").GetBounds().width, closed * scale, 0.01f);
        StartAnew();
    }
}

TEST_F(Toys, AnUmbrellaStaysAsWideInSomebodysHand) {
    GoTo("attic");
    LookAt(15);
    Hold(Middle("umbrella"), Vector2(PositionOf(Find("mannequin"))) + Vector2{1, 1.5f});
    LetGo();
    // Measured after letting go, since in a hand the umbrella stays open; the restart must bring
    // back this width and not the closed one.
    const float open = Outline("umbrella").GetBounds().width;
    ASSERT_TRUE(Part("umbrella", "Look/Picture/Open").IsActive());
    StartAnew();
    EXPECT_NEAR(Outline("umbrella").GetBounds().width, open, 0.01f);
}

TEST_F(Toys, TheTeddySleepsInTheToyBox) {
    GoTo("playroom");
    LookAt(-2);
    Hold(Middle("teddy"), {-0.5f, 4.2f});
    LetGo();
    EXPECT_TRUE(Part("teddy", "Look/Picture/Asleep/Lids").IsActive());
    // Sleep has to be restored from the save, as nobody puts the teddy into the box again after
    // the restart.
    StartAnew();
    EXPECT_TRUE(Part("teddy", "Look/Picture/Asleep/Lids").IsActive());
    LookAt(-2);
    Hold(Find("teddy").GetTransform().GetPosition() + Vector3{0, 1.5f}, {-3.5f, 3});
    EXPECT_FALSE(Part("teddy", "Look/Picture/Asleep/Lids").IsActive());
    LetGo();
}

TEST_F(Toys, EachCreatureClosesItsOwnEyes) {
    for (const std::string creature :
         {"teddy", "bunny", "elephant", "dino", "duck", "whale", "squirrel", "crab", "roly-poly",
          "monster-bat", "monster-drip", "monster-fluff", "monster-slime"}) {
        // Works on the loaded assets themselves, so no room has to be entered.
        const auto& toy = *Assets::Load<GameObject>("things/" + creature + ".json");
        const Transform& picture = *toy.GetTransform().Find("Look/Picture");
        const auto pictureOf = [](const Transform& part) {
            return part.GetComponent<SpriteRenderer>()->sprite->GetName();
        };
        // A picture called "crab" needs lids called "crab-asleep"; lids left over from a copied
        // creature would have another name.
        EXPECT_EQ(pictureOf(*picture.Find("Asleep/Lids")), pictureOf(picture) + "-asleep");
    }
}

TEST_F(Toys, SomeAnswerTheHandThatHoldsThem) {
    const auto hums = [] {
        // Sources are matched by the address of this clip, which works because the game's sources
        // share the loaded asset.
        const AudioClip& hum = dynamic_cast<AudioClip&>(Assets::Get("sounds/hum.wav", TypeOf<AudioClip>()));
        return FindComponent<AudioSource>(Scene::GetOpen(), [&](AudioSource& s) {
            return s.clip == &hum && s.IsPlaying() && s.volume > 0;
        });
    };
    rooms->GoToRoom("playroom", 0.5f, 0);
    // Two seconds, checked frame by frame, so that even a short hum while the room appears is
    // caught.
    for (int frame = 0; frame < 120; ++frame) {
        Play(1 / 60.f);
        ASSERT_FALSE(hums());
    }
    Press("car", 0.5f);
    EXPECT_TRUE(hums());
    LetGo();
    EXPECT_FALSE(hums());

    // The reference is read again after each touch; the glow must be fully there while the block
    // is held and fully gone afterwards.
    auto& glow = *Part("block-heart", "Look/Picture/Glow").GetComponent<SpriteRenderer>();
    EXPECT_EQ(glow.color.a, 0);
    Press("block-heart", 0.5f);
    EXPECT_EQ(glow.color.a, 1);
    LetGo();
    EXPECT_EQ(glow.color.a, 0);

    GoTo("garden");
    // The resting place is noted before the press: the head must come out more than 0.5 to the
    // left and then return to this point.
    const Vector2 head = PositionOf(Part("snail", "Look/Picture/Head"));
    Press("snail", 0.5f);
    EXPECT_LT(PositionOf(Part("snail", "Look/Picture/Head")).x, head.x - 0.5f);
    LetGo();
    EXPECT_NEAR(PositionOf(Part("snail", "Look/Picture/Head")).x, head.x, 0.01f);
}

TEST_F(Toys, TheBunnyAlwaysComesDownAgain) {
    GoTo("playroom");
    auto height = [this] { return Part("bunny", "Look").GetTransform().GetLocalPosition().y; };
    Tap("bunny");
    EXPECT_GT(height(), 0.3f);
    // The game is left right after this tap, while the jump may still be going on. A height saved
    // in mid-air would leave the bunny floating after the start.
    Tap("bunny");
    StartAnew();
    EXPECT_NEAR(height(), 0, 0.001f);
}

TEST_F(Toys, ABallBouncesWhenItIsTappedAndWhenItComesDown) {
    GoTo("playroom");
    // Plays 1.5 seconds in steps of 0.05 and keeps the highest point, because a single look could
    // miss the top of the bounce.
    const auto bounce = [this] {
        float highest = 0;
        for (int i = 0; i < 30; ++i) {
            Play(0.05f);
            highest = std::max(highest, Part("ball", "Look").GetTransform().GetLocalPosition().y);
        }
        return highest;
    };
    Tap("ball");
    EXPECT_GT(bounce(), 0.3f);
    Hold(Middle("ball"), Middle("ball") + Vector2{0, 1.5f});
    // No time passes here, so that the bounce on landing falls wholly into the measurement that
    // follows.
    LetGo(0);
    EXPECT_GT(bounce(), 0.3f);
    EXPECT_NEAR(Part("ball", "Look").GetTransform().GetLocalPosition().y, 0, 0.01f);
}

TEST_F(Toys, TheDuckIsSoft) {
    GoTo("playroom");
    auto height = [this] { return Part("duck", "Look").GetTransform().GetLocalScale().y; };
    Tap("duck");
    EXPECT_LT(height(), 0.98f);
    Play(1);
    // Exact, not just near: a remainder left by each squeeze could add up over many taps.
    EXPECT_EQ(height(), 1);
}

TEST_F(Toys, TheElephantSpraysFromOneTapToTheNext) {
    GoTo("playroom");
    auto sprays = [this] {
        return Part("elephant", "Look/Picture/Water").GetComponent<ParticleSystemEntity>()->IsPlaying();
    };
    EXPECT_FALSE(sprays());
    Tap("elephant");
    EXPECT_TRUE(sprays());
    // Unlike the bunny's jump, the spray is a lasting state and must still be on after coming
    // back.
    ComeBack();
    EXPECT_TRUE(sprays());
    Tap("elephant");
    EXPECT_FALSE(sprays());
    // Switched on again first, so that it is the toy box that ends the spray and not a tap.
    Tap("elephant");
    Hold(Middle("elephant"), PositionOf(Find("toy-box")) + Vector2{0, 2.2f});
    LetGo(1);
    EXPECT_FALSE(sprays());
}

TEST_F(Toys, TheWateringCanTipsOverFlowersAndHeadsOnly) {
    GoTo("garden");
    auto& water = *Part("watering-can", "Look/Picture/Water").GetComponent<ParticleSystemEntity>();
    const Transform& look = Part("watering-can").GetTransform();
    LookAt(-8);
    Hold(Middle("watering-can"), {-5, 4});  // where the washing hangs
    EXPECT_NEAR(look.GetLocalAngle(), 0, 0.1f);
    const Vector2 flowers = PositionOf(Find("flower-bed"));
    LookAt(flowers.x);
    // The can is first held 4 to the side and then right above the flowers, a second each, so it
    // comes to them in the hand as a player would bring it.
    for (float away : {4.f, 0.f}) {
        Input::Move(0, OnScreen(flowers + Vector2{away, 2}));
        Play(1);
    }
    EXPECT_NEAR(look.GetLocalAngle(), 40, 0.1f);
    EXPECT_TRUE(water.IsPlaying());
    const auto& boy = *Find("teen-boy").GetComponentInChildren<CharacterFace>();
    LookAt(PositionOf(Find("teen-boy")).x);
    // Still in the same hand, the can moves from the flowers to above the boy's head; the water
    // must run there, too, and make him laugh.
    Input::Move(0, OnScreen(PositionOf(Find("teen-boy")) + Vector2{0.3f, 5.2f}));
    Play(1);
    EXPECT_TRUE(water.IsPlaying());
    EXPECT_EQ(boy.currentEmotion.type, CharacterEmotionType::Laugh);
    LetGo();
    EXPECT_NEAR(look.GetLocalAngle(), 0, 0.1f);
    EXPECT_FALSE(water.IsPlaying());
    // The laugh is allowed to fade for two seconds before his usual smile is expected.
    Play(2);
    EXPECT_EQ(boy.currentEmotion.type, CharacterEmotionType::Smile);
}

TEST_F(Toys, TheCupcakeSwellsOverAPlate) {
    GoTo("playroom");
    LookAt(7);
    const Transform& look = Part("cupcake", "Look").GetTransform();
    // The cupcake stands on its plate at first, so its own middle serves as the place to carry it
    // back to.
    const Vector2 plate = Middle("cupcake");
    Hold(plate, plate + Vector2{-4, 0});
    EXPECT_NEAR(look.GetLocalScale().x, 1, 0.01f);
    // Still held, it returns over the plate and swells to 1.3; letting go must bring it back to 1,
    // or it would stay too large.
    Input::Move(0, OnScreen(plate));
    Play(0.7f);
    EXPECT_NEAR(look.GetLocalScale().x, 1.3f, 0.01f);
    LetGo();
    EXPECT_NEAR(look.GetLocalScale().x, 1, 0.01f);
}

TEST_F(Toys, WhatAHookCatchesSwings) {
    GoTo("playroom");
    LookAt(-7);
    for (const std::string toy : {"hat", "bag"}) {
        // The toy hangs on its hook at first, so its middle tells where the hook is, once it has
        // been carried away.
        const Vector2 hook = Middle(toy);
        Hold(hook, hook - Vector2{0, 3});
        Hold(Middle(toy), hook);
        Input::Up(0);
        float most = 0;
        for (int i = 0; i < 40; ++i) {
            Play(0.05f);
            const float angle = Part(toy).GetTransform().GetLocalAngle();
            // Angles run from 0 to 360, so a swing to the other side reads as 350 and must count
            // as 10, not as 350.
            most = std::max(most, std::min(angle, 360 - angle));
        }
        EXPECT_GT(most, 8) << toy;
        Play(1);
        // The remainder turns an angle such as 359.995 into -0.005, so that rest counts as rest
        // from either side.
        EXPECT_NEAR(std::remainder(Part(toy).GetTransform().GetLocalAngle(), 360), 0, 0.01f) << toy;
    }
}

// Else the skull would ask for a ball that nobody finds, and the witch could never cook again.
TEST_F(Toys, WhatIsUsedUpReturnsAlsoWhenAnotherStandsInItsPlace) {
    // Each row names a room and toys that share a kind of place there. The first is a guest for
    // the others, and it is repeated at the end so that it gets used up as well.
    const std::pair<const char*, std::vector<const char*>> shelves[] = {
        {"W2_SkullIsland",
         {"boat", "duck", "conch", "small-ball", "drum", "goblet", "submarine", "crown", "boat"}},
        {"W2_WitchHut",
         {"toadstool", "magic-leaves", "spring-water", "jelly-eyes", "rubber-hand", "vampire-juice",
          "toadstool"}},
        {"W2_WitchHut", {"mug", "brew-glass", "mug"}},
        {"kitchen", {"glass", "jug", "bowl", "glass"}}};
    for (const auto& [room, toys] : shelves) {
        GoTo(room);
        for (std::size_t i = 1; i < toys.size(); ++i) {
            SCOPED_TRACE(toys[i]);
            const Transform &guest = Find(toys[toys[i] == toys[0] ? 1 : 0]).GetTransform(),
                            &owner = Find(toys[i]).GetTransform();
            auto* used = owner.GetComponent<Draggable>();
            // The place where the toy belongs, read before it is used up; it may differ from the
            // parent that it is taken from in the next step.
            auto* place = As<Socket>(used->originalParent.GetStoredComponent());
            owner.GetParent()->GetComponent<Socket>()->TryToRemove(used, true, false);
            // Shorter than the 4 seconds played after the guest is let go, so the owner comes back
            // while the guest already stands in its place.
            used->respawnInterval = 3;
            used->DestroyMe(false, true, true);
            rooms->MoveCamera(place->GetTransform().GetPosition().x, false, false);
            Hold(guest.GetGameObject(), place->GetTransform().GetPosition());
            LetGo(4);
            EXPECT_EQ(guest.GetParent(), &place->GetTransform());
            EXPECT_EQ(owner.GetParent(), &place->GetTransform());
            EXPECT_TRUE(owner.GetGameObject().IsActiveInHierarchy());
            const auto* other = guest.GetComponent<Draggable>();
            EXPECT_TRUE(IsInFront(*other->sortingGroup, *used->sortingGroup)) << "it keeps its place";
            const Rect behind = used->GetBodyBounds(), front = other->GetBodyBounds();
            // The wider strip that sticks out on either side. If the one behind spans 0 to 1 and
            // the one in front 0.3 to 1.2, 0.3 is seen on the left and nothing on the right, so
            // 0.3 counts.
            EXPECT_GT(std::max(front.x - behind.x, behind.Max().x - front.Max().x), 0.18f) << "still seen";
        }
    }
}

TEST_F(Toys, OfAllThatStandsInARowSomethingIsSeen) {
    const struct {
        const char *room, *furniture, *place;
        std::vector<std::string> things;
    } rows[] = {
        {"kitchen", "fridge", "Bottom", {"apple", "teapot", "carrot"}},
        {"kitchen", "dish-4", "Look/Top", {"egg", "cookie"}},
        {"playroom", "toy-box", "Inside", {"egg", "ball"}},
    };
    for (const auto& [room, furniture, place, things] : rows) {
        GoTo(room);
        auto& board = *Part(furniture, place).GetComponent<Socket>();
        for (const std::string& thing : things) {
            // Fresh copies go straight into the socket, without a hand, so the board itself
            // decides where they stand.
            GameObject& copy = Copy(*Assets::Load<GameObject>("things/" + thing + ".json"));
            ASSERT_TRUE(board.TryToReceive(&copy)) << thing;
            Play(0.5f);
        }
        // Compares just the things added here, which are the last elements. With five elements and
        // three things, the pairs are 3 and 2, 4 and 2, 4 and 3; whatever the room had there
        // before is left out.
        for (std::size_t i = board.elements.size() - things.size(); i < board.elements.size(); ++i)
            for (std::size_t j = board.elements.size() - things.size(); j < i; ++j) {
                const Rect front = board.elements[i]->GetComponent<Draggable>()->GetBodyBounds();
                const Rect behind = board.elements[j]->GetComponent<Draggable>()->GetBodyBounds();
                EXPECT_GT(std::max(front.x - behind.x, behind.Max().x - front.Max().x), 0.2f) << furniture;
            }
    }
}

TEST_F(Toys, WhatIsPutInTheSameCornerOfAShelfOverAndOverStandsOnTheShelf) {
    GoTo("playroom");
    LookAt(-2);
    const GameObject& shelf = Find("shelf");
    // A spot 1.4 to the right of the shelf's middle; all seven toys are dropped there, so they
    // compete for the same corner.
    const Vector2 corner = PositionOf(shelf) + Vector2{1.4f, 0.8f};
    for (const char* toy : {"bunny", "teddy", "elephant", "ball", "boat", "car", "dino"}) {
        Hold(Middle(toy), corner);
        LetGo();
        EXPECT_TRUE(Part(toy).GetTransform().IsChildOf(shelf.GetTransform())) << toy;
        // Being a child of the shelf is not enough: a toy pushed aside by the others could belong
        // to it and yet stand beyond its edge.
        EXPECT_LT(std::abs(Middle(toy).x - PositionOf(shelf).x), 2.1f) << toy << " hangs in the air";
    }
}

TEST_F(Toys, WhateverFitsStandsOnTheToyShelfAndLiesInTheToyBox) {
    // The tags come from the assets, so things from all five rooms are held against the same two
    // sockets without being moved.
    const auto& shelf = *Assets::Load<GameObject>("furniture/shelf-place.json")->GetComponent<Socket>();
    const auto& box =
        *Assets::Load<GameObject>("furniture/toy-box.json")->GetComponentInChildren<Socket>(true);
    for (const char* room : {"playroom", "kitchen", "bathroom", "bedroom", "garden"}) {
        GoTo(room);
        for (const auto* thing : FindComponents<Draggable>(Scene::GetOpen(), false)) {
            const auto* handler = thing->GetComponent<DraggableSocketHandler>();
            const Vector2 size = thing->GetBodyBounds().Size();
            // Leaves out what has no socket handler, people, and things larger than 2 in either
            // direction: 1.9 by 2 is tested, 2.1 by 0.5 is not.
            if (!handler || thing->GetComponent<CharacterBase>() || size.x > 2 || size.y > 2) continue;
            EXPECT_TRUE(handler->HasTag(shelf.tags)) << thing->GetName() << " " << size.x << " " << size.y;
            EXPECT_TRUE(handler->HasTag(box.tags)) << thing->GetName();
        }
    }
}
