/*
 * Tests toys that perform while held over something: a can that sprinkles, a shower that turns, a
 * brush that changes its look and a bottle that makes a dog foam. The Performances fixture makes
 * one toy with a picture and particles below it, and a test adds the component it needs.
 * Performances move the picture and not the toy, so IsAtRest can tell whether one has been undone.
 * Several tests interrupt a performance by moving away, pausing, disabling or destroying
 * something, and expect the picture back and the particles off.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/PolygonCollider2D.h"
#include "framework/items/DraggableContextualObject.h"
#include "framework/items/DraggableInteractionsCustomizer.h"
#include "framework/items/DraggableLookAt.h"
#include "framework/items/ShampooReceiver.h"
#include "tests/framework/Diary.h"
#include "tests/framework/Playroom.h"

namespace {

using Look = DraggableContextualObject::Module;

class Performances : public Playroom {
protected:
    Performances() {
        head->SetName("head");
        toy = &MakeToy({-3, 1.5f}, head);
        toy->GetComponent<DraggableSocketHandler>()->tagData[0].hoverOnly = true;
        picture = &GameObject::Make("look", toy->GetTransform()).GetTransform();
        drops = &GameObject::Make("drops", *picture).AddComponent<ParticleSystemEntity>();
        drops->start = false;
    }

    // Starts from the toy's present position, so it can be used again after the toy has been
    // dropped elsewhere.
    void Hold(Vector2 at) { Hand::Hold(toy->GetTransform().GetPosition(), at); }
    // The particles belong to it too: a picture back in its place with drops still falling is not
    // at rest.
    bool IsAtRest() const {
        return picture->GetLocalPosition() == Vector3() && std::abs(picture->GetLocalAngle()) < 0.01f &&
               !drops->IsPlaying();
    }

    SocketTag* head = New<SocketTag>();
    Ref<Draggable> toy;
    Ref<Transform> picture;
    Ref<ParticleSystemEntity> drops;
};

}  // namespace

TEST_F(Performances, AWateringCanSprinklesOverAPot) {
    MakeBox("pot", {3, 1.5f}, {1, 1}, true);
    auto& can = toy->GetGameObject().AddComponent<DraggableInteractionsCustomizer>();
    can.layerMask = AllLayers;
    can.rawConditions.modules = {RawConditions::Module()};
    // Limits the performance to the box named pot. The layer mask lets everything through, so this
    // condition makes the choice.
    can.rawConditions.modules[0].conditions = {"target name is pot"};
    can.rotationModule.rotation = 40;
    can.particleEntity = drops;
    Diary& diary = can.GetGameObject().AddComponent<Diary>();
    diary.Follow("started", can.started);
    diary.Follow("starts", can.OnStart);
    diary.Follow("tilted", can.rotationEnded);
    diary.Follow("ended", can.ended);
    diary.Follow("ends", can.OnEnd);
    Play(1);

    Hold({3.2f, 2});
    Play(0.3f);
    // The can is held at 3.2 but its picture moves over the middle of the pot at 3. A rotation of
    // 40 turns it clockwise, to 360 - 40 = 320.
    EXPECT_NEAR(picture->GetPosition().x, 3, 0.01f);
    EXPECT_NEAR(picture->GetAngle(), 320, 0.1f);
    EXPECT_TRUE(drops->IsPlaying());
    Engine::Pause();
    // No Play in between: pausing has to undo the performance at once.
    EXPECT_TRUE(IsAtRest());
    Engine::Resume();
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"started", "starts", "tilted", "ended", "ends"}));
    Play(1);

    // A time limit counts anew for each performance.
    can.executeDurationLimit = 2;
    Hold({3, 2});
    EXPECT_TRUE(drops->IsPlaying());
    Drag({3, 2}, {0, 3});
    EXPECT_TRUE(IsAtRest());
    Drag({0, 3}, {3, 2});
    // With a limit of 2, it still runs after 1.2 seconds and is over after 1.2 + 1 = 2.2. The
    // earlier visit is not added to this one.
    Play(1.2f);
    EXPECT_TRUE(drops->IsPlaying());
    Play(1);
    EXPECT_TRUE(IsAtRest());
    Play(3);
    EXPECT_TRUE(IsAtRest());  // until it has been elsewhere
    Release();
    Play(1);

    Hold({3, 2});
    EXPECT_FALSE(IsAtRest());
    // The component must clean up after itself even though it is disabled while performing.
    can.SetEnabled(false);  // it is used up
    Play(0.3f);
    EXPECT_TRUE(IsAtRest());
    Release();
}

TEST_F(Performances, AShowerTurnsTowardsWhatItIsHeldOver) {
    Socket& dog = MakeSocket({3, 4}, head);
    // The shower hovers at the dog, and no snap preview should interfere with its picture.
    dog.allowSnapPreview = false;
    auto& shower = toy->GetGameObject().AddComponent<DraggableLookAt>();
    shower.particleEntity = drops;
    Play(1);
    Hold({3.5f, 3.5f});
    Drag({3.5f, 3.5f}, {2.6f, 3.4f});
    // From (2.6, 3.4) the dog is 0.4 to the right and 0.6 up, so the picture has to tilt upwards.
    // The bounds are wide and do not fix the exact angle.
    EXPECT_GT(picture->GetAngle(), 10);
    EXPECT_LT(picture->GetAngle(), 80);
    EXPECT_TRUE(drops->IsPlaying());
    Drag({2.6f, 3.4f}, {0, 3});
    EXPECT_TRUE(IsAtRest());
    Drag({0, 3}, {2.6f, 3.4f});
    EXPECT_FALSE(IsAtRest());
    // The target goes away during the performance. Letting go afterwards must still bring the
    // picture back.
    Destroy(&dog.GetGameObject());
    Release();
    EXPECT_TRUE(IsAtRest());
}

// A save does not tell which components were disabled.
TEST_F(Performances, AfterALoadOnlyTheLookAtRestIsOn) {
    for (const auto& [type, isOn] :
         {std::pair{Look::Type::Default, true}, {Look::Type::OnFloor, true}, {Look::Type::InHand, false}}) {
        Draggable& saved = MakeToy({0, 5});
        auto& part = saved.GetGameObject().AddComponent<Clickable>();
        // Refers into the modules vector, so it holds as long as no further module is added.
        Look& look = saved.GetGameObject().AddComponent<DraggableContextualObject>().modules.emplace_back();
        look.type = type;
        look.target = {&part};
        Play(0.1f);
        // A tenth of a second after it was made, a toy that has not been touched shows its default
        // and floor looks but not the one for the hand.
        EXPECT_EQ(part.IsEnabled(), isOn);
    }
}

TEST_F(Performances, AToothbrushLooksLikeWhereItIs) {
    SocketTag* glass = New<SocketTag>();
    glass->SetName("glass");
    MakeSocket({3, 4}, head);
    MakeSocket({-3, 4}, glass);
    // Glass and head are 1.5 apart, so the brush can come near both at once.
    MakeSocket({4.5f, 4}, glass);  // beside the head
    auto* handler = toy->GetComponent<DraggableSocketHandler>();
    handler->tagData.emplace_back().tag = glass;
    auto& brush = toy->GetGameObject().AddComponent<DraggableContextualObject>();
    Diary& diary = toy->GetGameObject().AddComponent<Diary>();
    const struct {
        const char* name;
        Look::Type type;
    } looks[] = {{"plain", Look::Type::Default},
                 {"held", Look::Type::InHand},
                 {"foam", Look::Type::OverSocket},
                 {"wet", Look::Type::InSocket},
                 {"falling", Look::Type::InAir}};
    // Modules and table share their order, so index 2 below is the foam.
    brush.modules.resize(std::size(looks));
    for (std::size_t i = 0; i < std::size(looks); ++i) {
        GameObject& part = GameObject::Make(looks[i].name, *picture);
        part.SetActive(i == 0);
        brush.modules[i].type = looks[i].type;
        brush.modules[i].target = {&part.GetTransform()};
        diary.Follow(looks[i].name, brush.modules[i].events);
    }
    // Without this, foam would also show over a glass. With it, the brush just looks held there.
    brush.modules[2].socketTags = {head};
    brush.modules[2].target.push_back(drops);  // a component is enabled
    // Joins the names of the active parts in table order. Two looks shown at once would give two
    // names, so the checks also prove that the others are off.
    const auto shown = [&] {
        std::string names;
        for (const Look& look : brush.modules)
            if (As<Transform>(look.target[0])->GetGameObject().IsActive())
                names += look.target[0]->GetName() + " ";
        return names;
    };
    Play(1);
    EXPECT_EQ(shown(), "plain ");
    Hold({0, 3});
    EXPECT_EQ(shown(), "held ");
    EXPECT_FALSE(drops->IsEnabled());
    Drag({0, 3}, {3, 4});
    EXPECT_EQ(shown(), "foam ");
    EXPECT_TRUE(drops->IsEnabled());
    for (const float x : {3.8f, 2.6f}) {
        // Moves the finger without letting go. At 3.8 the brush is 0.8 from the head and 0.7 from
        // the glass beside it, and the foam must not flicker.
        Input::Move(0, OnScreen({x, 4}));
        Play(0.2f);
        EXPECT_EQ(shown(), "foam ");
    }
    Drag({3, 4}, {-3, 4});  // no mouth
    EXPECT_EQ(shown(), "held ");
    Release();
    Play(0.5f);
    EXPECT_TRUE(handler->InSocket());
    EXPECT_EQ(shown(), "wet ");
    Carry({-3, 4}, {0, 3});
    Play(2);
    EXPECT_EQ(shown(), "plain ");
    // Plain and held were shown more than once, yet each look is told a single time.
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"plain", "held", "foam", "wet", "falling"}));
}

TEST_F(Performances, ADogFoamsUntilItPutsOnAHat) {
    SocketTag* hook = New<SocketTag>();
    hook->SetName("hook");
    Socket &dog = MakeSocket({3, 4}, head), &ears = MakeSocket({-3, 5}, hook);
    dog.allowSnapPreview = false;
    GameObject& body = GameObject::Make("body");
    // The receiver is on the body, so the socket is made its child to connect the two.
    dog.GetTransform().SetParent(&body.GetTransform());
    body.AddComponent<PolygonCollider2D>().SetPoints({{-1, 3}, {1, 3}, {0, 5}});
    auto& fur = body.AddComponent<ShampooReceiver>();
    fur.shampooHandler.particleEntity = drops;
    // No delay, so that the particles stop as soon as they are told to.
    fur.shampooHandler.stopDelay = 0;
    fur.interruptingSockets = {&ears};
    fur.spriteRenderer = &body.AddComponent<SpriteRenderer>();
    auto& bottle = toy->GetGameObject().AddComponent<Shampoo>();
    bottle.socketTags = {head};
    Diary& diary = toy->GetGameObject().AddComponent<Diary>();
    diary.Follow("tilts", bottle.animationStart);
    diary.Follow("tilted", bottle.onAnimationEnd);
    diary.Follow("foam", bottle.shampooAdded);
    Play(1);

    Hold({3.3f, 4});
    // The bottle tilts by 45 degrees, which reads as 360 - 45 = 315.
    EXPECT_NEAR(picture->GetAngle(), 315, 0.1f);  // it comes from the left
    // Without a sprite there is no shape to foam from. This gives a warning and no particles, but
    // the bottle still finishes its movement and tells its events.
    EXPECT_TRUE(log.Has(LogLevel::Warning, "null sprite for shampoo shape"));
    EXPECT_FALSE(drops->IsPlaying());
    Play(1.5f);
    EXPECT_TRUE(IsAtRest());
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"tilts", "tilted", "foam"}));

    fur.spriteRenderer->sprite = Sprite::Make(*Texture2D::Make(8, 8, {255, 255, 255}));
    // One visit to the dog and back. The drag begins at (0, 4), so the hand must already be there,
    // and it ends there for the next call.
    const auto foam = [&] {
        Drag({0, 4}, {2.7f, 4});
        Play(1.5f);
        EXPECT_TRUE(drops->IsPlaying());
        Drag({2.7f, 4}, {0, 4});
    };
    Drag({3.3f, 4}, {0, 4});
    foam();
    fur.StopShampooParticles(true);  // rinsed off
    EXPECT_FALSE(drops->IsPlaying());
    // Lets time pass after the rinsing, so that a countdown left over from the first foam would
    // cut the second one short.
    Play(5);
    foam();
    Play(6);
    // The rate is still the full one six seconds after the visit. After 15 more the foam has ended
    // by itself.
    EXPECT_EQ(drops->GetParticleSystem().rateOverTime, drops->rate);  // it lasts as long as ever
    Play(15);
    EXPECT_FALSE(drops->IsPlaying());

    foam();
    Draggable& hat = MakeToy({-3, 1.5f}, hook);
    Play(0.1f);
    // The hat goes into a socket that interrupts: the foam stops, and from then on the dog no
    // longer accepts the bottle.
    ASSERT_TRUE(ears.TryToReceive(&hat.GetGameObject()));
    Play(0.2f);
    EXPECT_FALSE(drops->IsPlaying());
    EXPECT_FALSE(dog.CanReceive(*toy->GetComponent<SocketHandlerBase>()));
    Release();
}
