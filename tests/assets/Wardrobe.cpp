/*
 * Dresses and undresses people and a mannequin by dragging things with a simulated finger, then
 * compares what their sockets hold and which pictures are drawn. PutOn brings a garment into the
 * room and carries it to a socket's zone; Worn and Pictures read the two results, which can
 * differ, as a garment may be held and yet be hidden. Both Wearer and Pictures go through the
 * shared person pointer. So whoever destroys that person, enters another room or starts anew has
 * to set the pointer before using them again.
 */
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Lifecycle.h"
#include "engine/physics/CircleCollider2D.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterFace.h"
#include "framework/characters/CharacterHair.h"
#include "framework/characters/CharacterMannequin.h"
#include "framework/characters/Outfit.h"
#include "framework/characters/VelmoraManager.h"
#include "tests/assets/RealHouse.h"

namespace {

// Somebody stands alone in the wide part of the playroom, and gets dressed by a finger.
class Wardrobe : public RealHouse {
protected:
    Wardrobe() {
        GoTo("playroom");
        LookAt(0);
        person = &Bring("people/mum.json", {-0.2f, 1.5f});
        Play(1);
    }

    // By its middle, which comes to the middle of the place.
    void PutOn(const std::string& thing, const Socket& place, const std::string& folder = "clothes/") {
        GameObject* worn = &Bring(folder + thing + ".json", {1.9f, 0.5f});
        Play(1);
        // The bounds are read after a second of play, since the thing need not lie where it was
        // brought.
        Carry(worn->GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
              place.zone->zoneCollider->GetBounds().Center());
    }
    // Looked up at each call, so it follows when a test swaps the person. A reference kept from an
    // earlier call still belongs to the former wearer.
    CharacterController& Wearer() const { return *person->GetComponent<CharacterController>(); }
    // Lists the names in the order of the socket's elements, with a space behind each and empty
    // slots left out. One scarf gives "scarf ", with the space, and a bare place gives "".
    static std::string Worn(const Socket& place) {
        std::string names;
        for (const SocketHandlerBase* thing : place.elements)
            if (thing) names += thing->GetName() + " ";
        return names;
    }
    // Counts exact sprite names, so "shirt" doesn't count "shirt-sleeve". A pair of sleeves makes
    // 2, and a renderer without a sprite adds nothing.
    int Pictures(std::string_view part) const {  // that garments lay over her
        int count = 0;
        for (const auto* picture : person->GetComponentsInChildren<SpriteRenderer>())
            count += picture->sprite && picture->sprite->GetName() == part;
        return count;
    }

    // Points at an object of the scene and is not cleared when that object goes.
    GameObject* person = nullptr;
};

}  // namespace

TEST_F(Wardrobe, EachPlaceOnTheBodyTakesWhatBelongsThere) {
    const auto& places = Wearer().socketData;
    // The rows build on each other, as nothing is taken off between them. The last two share the
    // outfit: the pyjamas are expected alone there, so they must push out the shirt.
    const std::pair<const char*, const Socket*> cases[] = {
        {"scarf", places.neck},         {"sun-hat", places.hat},    {"wig", places.wig},
        {"dummy", places.mouth},        {"glasses", places.face},   {"glove", places.gloveRight},
        {"glove", places.gloveLeft},    {"shoe", places.shoeRight}, {"shoe", places.shoeLeft},
        {"shirt-stars", places.outfit}, {"pyjamas", places.outfit},
    };
    for (const auto& [thing, place] : cases) {
        PutOn(thing, *place);
        EXPECT_EQ(Worn(*place), std::string(thing) + " ");
    }
    // Unlike the outfit's last row, the neck gathers things: the scarf stays on, and the others
    // line up behind it as they come.
    for (const char* more : {"pearls", "bag"}) PutOn(more, *places.neck, "things/");
    EXPECT_EQ(Worn(*places.neck), "scarf pearls bag ");
}

TEST_F(Wardrobe, WhoeverHoldsAnUmbrellaIsDressedBehindIt) {
    Destroy(person);
    person = &Bring("people/girl.json", {-0.2f, 1.5f});
    Play(1);
    const auto& places = Wearer().socketData;
    // The umbrella comes first, so that the bag and the glove have to reach their places while it
    // is in the hand.
    PutOn("umbrella", *places.handLeft, "things/");
    ASSERT_EQ(Worn(*places.handLeft), "umbrella ");
    PutOn("bag", *places.neck, "things/");
    EXPECT_EQ(Worn(*places.neck), "bag ");
    PutOn("glove", *places.gloveLeft);
    ASSERT_EQ(Worn(*places.gloveLeft), "glove ");
    // The glove has to take on the hand's direction, whatever the hand is holding: no turn of its
    // own against the socket.
    EXPECT_NEAR(places.gloveLeft->elements[0]->GetTransform().GetLocalAngle(), 0, 0.1f) << "as the hand lies";
}

TEST_F(Wardrobe, APullBetweenItsStrapsTakesOffTheBackpack) {
    const Socket& back = *Wearer().socketData.neck;
    for (const float height : {-0.1f, 0.12f}) {
        PutOn("bag", back, "things/");
        ASSERT_EQ(Worn(back), "bag ");
        // Measures the picture of the bag as it is worn, which is a child of its own, and not the
        // bag's collider. The two pulls start a little below and a little above the middle of that
        // picture.
        const auto* straps =
            back.elements[0]->GetTransform().Find("Look/Worn")->GetComponent<SpriteRenderer>();
        Carry(straps->GetBounds().Center() + Vector2{0, height}, {-3, 3});
        EXPECT_EQ(Worn(back), "");
    }
}

TEST_F(Wardrobe, WhoeverSitsAmongThingsIsDressed) {
    for (const auto& [room, furniture, seat] :
         {std::tuple{"W2_CampsiteRoom", "target-log", "Seat Left"}, {"W2_Garden", "fairy-flower", "Seat"}}) {
        SCOPED_TRACE(furniture);
        GoTo(room);
        Transform& place = *Find(furniture).GetTransform().Find(seat);
        const Vector2 at = place.GetPosition();
        LookAt(at.x);
        person = &Bring("people/mum.json", at);
        // The seat receives her directly, without a finger, since only the dressing is under test.
        ASSERT_TRUE(place.GetComponent<Socket>()->TryToReceive(person));
        // Made anew for each room, after person has been set, so the sockets belong to the one who
        // sits there.
        for (const auto& [thing, worn] : {std::pair{"clothes/shirt-stars.json", Wearer().socketData.outfit},
                                          {"things/spyglass.json", Wearer().socketData.face}}) {
            const GameObject* held = &Bring(thing, at + Vector2{3, 0});
            Play(1.5f);
            // Let go 0.3 below the socket's position, so the things are not dropped exactly on it.
            Carry(held->GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
                  Vector2(worn->GetTransform().GetPosition()) - Vector2{0, 0.3f});
            EXPECT_EQ(held->GetParent(), &worn->GetGameObject()) << thing;
        }
    }
}

TEST_F(Wardrobe, WhoIsTakenByTheNoseKeepsGlassesAndHelmetOn) {
    const auto& places = Wearer().socketData;
    // The number is how far beside its middle a thing has to be gripped to come off.
    const std::tuple<const char*, const Socket*, float> cases[] = {{"glasses", places.face, 0.3f},
                                                                   {"eye-patch", places.face, 0.3f},
                                                                   {"diving-helmet", places.hat, 0.9f}};
    for (const auto& [thing, place, side] : cases) {
        PutOn(thing, *place);
        const auto& worn = *place->elements[0]->GetComponent<Draggable>();
        const Vector2 before = PositionOf(*person), middle = worn.draggableCollider->GetBounds().Center();
        // Gripped at the middle, the thing stays on and its wearer comes along: from x -0.2 she
        // goes to -1.2.
        Carry(middle, middle + Vector2{-1, 0});
        EXPECT_EQ(Worn(*place), thing + std::string(" "));
        EXPECT_NEAR(PositionOf(*person).x, before.x - 1, 0.01f);
        // The bounds are asked for again because the thing has moved with its wearer. This time
        // the grip is at the side, so the thing must come off while she stays where the first pull
        // left her.
        Carry(worn.draggableCollider->GetBounds().Center() + Vector2{side, 0}, {3, 0.5f});
        EXPECT_EQ(Worn(*place), "") << thing;
        EXPECT_NEAR(PositionOf(*person).x, before.x - 1, 0.01f);
    }
}

TEST_F(Wardrobe, GarmentsHangAsHighAndAsWideAgain) {
    GoTo("kitchen");
    LookAt(-2.9f);
    const GameObject& apron = Find("apron");
    const float before = apron.GetTransform().GetPosition().y;
    Carry(apron.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), {-1.4f, 6});
    EXPECT_EQ(apron.GetParent()->GetName(), "Right");
    // The apron is let go at a height of 6, but the hook decides: it must hang as high as it did
    // before.
    EXPECT_NEAR(apron.GetTransform().GetPosition().y, before, 0.01f);

    GoTo("garden");
    LookAt(-3);
    const auto heightOnTheLine = [](const char* garment) {
        const GameObject& thing = Bring(std::string("clothes/") + garment + ".json", {-0.5f, 1.5f});
        Play(1);
        Carry(thing.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), {-5, 4.6f});
        // Compares the "Sets" child instead of the garment's own position, which may differ from
        // one kind to another.
        const float height = thing.GetTransform().Find("Sets")->GetPosition().y;
        // Takes the garment off the line again. The two calls below may run in either order, and
        // each needs the same spot free.
        Carry({-5, 4.6f}, {0, 1.5f});
        return height;
    };
    EXPECT_NEAR(heightOnTheLine("pyjamas"), heightOnTheLine("shirt-stars"), 0.05f);

    const auto scaleOf = [](const char* whole, const char* part) {
        return Assets::Load<GameObject>(whole)->GetTransform().Find(part)->GetLocalScale();
    };
    // Read from the assets, not from the scene: a suit for babies must be drawn at the scale of
    // the baby's own figure.
    EXPECT_EQ(scaleOf("clothes/suit-mint.json", "Sets"), scaleOf("people/baby.json", "Body/Figure"));
}

TEST_F(Wardrobe, WhoStandsBeforeAFullWardrobeIsDressed) {
    GoTo("bedroom");
    LookAt(1.9f);
    person = &Bring("people/mum.json", {1.9f, 0.8f});
    Play(1);
    const auto& places = Wearer().socketData;
    const std::pair<const char*, const Socket*> cases[] = {
        {"cap", places.hat}, {"dummy", places.mouth}, {"jacket-green", places.outfit}};
    for (const auto& [thing, place] : cases) {
        // Taken before the drag and asked again after it: the shadow belongs to a thing that
        // stands, and has to go once somebody wears it.
        const GameObject& shadow = Find(thing).GetTransform().Find("Shadow")->GetGameObject();
        EXPECT_TRUE(shadow.IsActive()) << thing << " stands on a shelf";
        Carry(Find(thing).GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
              place->zone->zoneCollider->GetBounds().Center());
        // Asks the thing for its socket, so it can't pass by another thing of the same name lying
        // in the place.
        EXPECT_EQ(Find(thing).GetComponent<SocketHandlerBase>()->GetCurrentSocket(), place) << thing;
        EXPECT_FALSE(shadow.IsActive()) << thing;
    }
    EXPECT_FALSE(Find("sun-hat").GetTransform().Find("Shadow")->GetGameObject().IsActive()) << "It hangs";
}

TEST_F(Wardrobe, AWigIsPutOnAShelfBesideAHead) {
    GoTo("bedroom");
    LookAt(1.9f);
    person = &Bring("people/teen-girl.json", {2.4f, 0.8f});
    const GameObject* wig = &Bring("clothes/wig.json", {5.5f, 0.5f});
    Play(1);
    // Beside and above the head, 1.3 to the left and 1.7 up. The wig's socket must not reach that
    // far.
    Carry(wig->GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
          Wearer().head->GetTransform().GetPosition() + Vector3{-1.3f, 1.7f});
    EXPECT_EQ(Worn(*Wearer().socketData.wig), "");
}

TEST_F(Wardrobe, WhatIsLetGoOverAHeadDoesntVanishBehindIt) {
    GoTo("bedroom");
    rooms->MoveCamera(2, false, false);
    person = &Bring("people/mum.json", PositionOf(Find("wardrobe")) - Vector2{1, 3.2f});
    Play(1);
    const Vector2 head = Wearer().head->GetTransform().GetPosition();
    // Every row is let go at the head, or 0.6 beside it, so the kind of thing decides where it
    // goes. What was put on before stays in play for the rows that follow.
    const std::tuple<const char*, float, const char*> cases[] = {
        {"clothes/shirt-stars.json", 0, "Torso Socket"},
        {"clothes/scarf.json", 0, "Neck Socket"},
        {"things/small-ball.json", 0.6f, "Hand Left Socket"},  // on this side of her
        {"things/apple.json", 0, "Hand Right Socket"},
        {"clothes/suit-mint.json", 0, "Middle"},  // too small for her
    };
    for (const auto& [thing, beside, holder] : cases) {
        const GameObject* held = &Bring(thing, {PositionOf(*person).x + 3.5f, 0.5f});
        Play(1);
        Carry(held->GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
              head + Vector2{beside, 0});
        EXPECT_EQ(held->GetParent()->GetName(), holder) << thing;
    }
}

TEST_F(Wardrobe, AnOldHatComesDownBeforeItsWearerAndNotOnTheSillBehind) {
    GoTo("bedroom");
    const Vector2 sill = PositionOf(Find("Sill"));
    rooms->MoveCamera(sill.x, false, false);
    person = &Bring("people/dad.json", {sill.x, 1.3f});
    Play(1);
    // Both hats are aimed at the same place. The cap pushes out the pirate hat, which then needs
    // somewhere to go right in front of the window.
    for (const char* hat : {"clothes/pirate-hat.json", "clothes/cap.json"}) {
        const GameObject* held = &Bring(hat, {sill.x + 4, 0.5f});
        Play(1);
        Carry(held->GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
              Wearer().socketData.hat->zone->zoneCollider->GetBounds().Center());
    }
    EXPECT_EQ(Worn(*Wearer().socketData.hat), "cap ");
    // At least 1 below the sill, so the hat can't have been caught by it on the way down.
    EXPECT_LT(PositionOf(Find("pirate-hat")).y, sill.y - 1);
}

TEST_F(Wardrobe, WhoHasAHatOnHoldsTheNextOne) {
    const Socket &head = *Wearer().socketData.hat, &hand = *Wearer().socketData.handRight;
    // The second hat is let go at the right hand, while the first stays on the head. It must
    // neither replace the cap nor fall.
    for (const auto& [hat, place] :
         {std::pair("clothes/cap.json", &head), {"clothes/witch-hat.json", &hand}}) {
        const GameObject& held = Bring(hat, {1.9f, 0.5f});
        Play(1);
        Carry(held.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
              place->zone->zoneCollider->GetBounds().Center());
    }
    EXPECT_EQ(Worn(head), "cap ");
    EXPECT_EQ(Worn(hand), "witch-hat ");
}

TEST_F(Wardrobe, AShoeThatCoversASmallFootIsWorn) {
    DestroyNow(person);
    person = &Bring("people/baby.json", {-0.2f, 1.2f});
    GameObject& shoe = Bring("clothes/shoe.json", {1.9f, 0.5f});
    Play(1);
    const Socket& foot = *Wearer().socketData.shoeRight;
    Carry(shoe.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
          Vector2(foot.GetTransform().GetPosition()) + Vector2{-0.05f, 0.1f});
    EXPECT_EQ(Worn(foot), "shoe ");
}

TEST_F(Wardrobe, ABabyPutsOnTheGloveThatIsLetGoAtItsHand) {
    DestroyNow(person);
    person = &Bring("people/baby.json", {-0.2f, 1.2f});
    Play(1);
    const Socket& hand = *Wearer().socketData.handRight;
    // Aimed at the zone of the hand that holds things, and up to about 0.18 away from its middle.
    // Even so the glove has to end in the socket for gloves.
    for (const Vector2 beside : {Vector2{0, 0}, {0.1f, 0.1f}, {-0.1f, 0.15f}, {0, -0.1f}}) {
        GameObject& glove = Bring("clothes/glove.json", {1.9f, 0.5f});
        Play(1);
        Carry(glove.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
              hand.zone->zoneCollider->GetBounds().Center() + beside);
        EXPECT_EQ(Worn(*Wearer().socketData.gloveRight), "glove ") << beside.x << ", " << beside.y;
        // Frees the socket for the next round, which tries another spot with a new glove.
        DestroyNow(&glove);
    }
}

TEST_F(Wardrobe, GarmentsDressTheBodyAndPushOutTheirKind) {
    const Socket& outfit = *Wearer().socketData.outfit;
    PutOn("shirt-stars", outfit);
    PutOn("apron", outfit);
    PutOn("jacket-green", outfit);
    PutOn("trousers-blue", outfit);
    // Four were put on and three are left: the apron had to make room for what came after it. The
    // rest keep the order in which they came.
    EXPECT_EQ(Worn(outfit), "shirt-stars jacket-green trousers-blue ");
    EXPECT_EQ(Pictures("shirt-sleeve"), 2);
    EXPECT_EQ(Pictures("jacket-sleeve"), 2);
    PutOn("shirt-stripes", outfit);
    // The new shirt drives out the old one, and the jacket above it as well. Only the trousers
    // stay, which therefore move to the front of the list.
    EXPECT_EQ(Worn(outfit), "trousers-blue shirt-stripes ");
    EXPECT_EQ(Pictures("shirt"), 1);
    PutOn("suit-mint", outfit);
    EXPECT_EQ(Pictures("suit"), 0) << "that is for babies";
    PutOn("pyjamas", outfit);
    EXPECT_EQ(Worn(outfit), "trousers-blue pyjamas ") << "Nobody would see them under the jacket";
    PutOn("jacket-yellow", outfit);

    // A name of its own lets her be found after the new start, when the old pointer is of no use.
    person->SetName("guest");
    StartAnew();
    person = &Find("guest");
    EXPECT_EQ(Worn(*Wearer().socketData.outfit), "trousers-blue pyjamas jacket-yellow ");
    // No shirt is worn by now, only pyjamas under a jacket, and yet two pictures of this name have
    // to be there.
    EXPECT_EQ(Pictures("shirt-sleeve"), 2);
    Wearer().RemoveOutfitAll();
    Play(2);
    EXPECT_EQ(Worn(*Wearer().socketData.outfit), "");
    // Counts are never negative, so a sum of 0 means that each of the three is 0.
    EXPECT_EQ(Pictures("shirt-sleeve") + Pictures("jacket") + Pictures("trousers"), 0);
}

TEST_F(Wardrobe, ASpongeWashesOffMakeUp) {
    auto& face = *person->GetComponentInChildren<CharacterFace>();
    const Color lips = face.visualData.mouthOuter->color;
    const GameObject& sponge = Bring("things/sponge.json", {1.9f, 0.5f});
    const auto& places = Wearer().socketData;
    // The first row has no socket, so the face is bare. The others add up: by the last round
    // glasses, wig and cap are all in the sponge's way.
    for (const auto& [worn, place] :
         {std::pair{"", Ref<Socket>()}, {"glasses", places.face}, {"wig", places.wig}, {"cap", places.hat}}) {
        if (place) PutOn(worn, *place);
        face.SetMouthColor({0, 0, 1, 1});
        Play(1);
        // Makes sure that the paint has taken, or the check after the sponge would pass without
        // any washing.
        ASSERT_NE(face.visualData.mouthOuter->color, lips);
        Hold(sponge, face.GetTransform().GetPosition());
        LetGo();
        EXPECT_EQ(face.visualData.mouthOuter->color, lips) << worn;
    }
}

TEST_F(Wardrobe, APreviewHidesWhatIsWornWhateverTheWearerDoes) {
    Socket& outfit = *Wearer().socketData.outfit;
    PutOn("shirt-stars", outfit);
    GameObject* preview = &Bring("clothes/shirt-stripes.json", {1.9f, 0.5f});
    preview->SetName("Shirt Preview");
    Play(0.1f);
    // Given to the socket directly, not dropped by a finger, while the real shirt is still worn.
    outfit.TryToReceive(preview);
    Play(0.5f);
    for (const CharacterState state : {CharacterState::Sitting, CharacterState::Standing}) {
        Wearer().ChangeBodyState(state);
        // Two sleeves, not four: a change of posture must not bring the covered shirt's pictures
        // back.
        EXPECT_EQ(Pictures("shirt-sleeve"), 2) << "of the preview alone";
    }
    DestroyNow(preview);
    Play(0.1f);
    // With the preview gone the shirt is still in its socket, and its sleeves are drawn again
    // without anybody putting it on.
    EXPECT_EQ(Worn(outfit), "shirt-stars ");
    EXPECT_EQ(Pictures("shirt-sleeve"), 2);
}

TEST_F(Wardrobe, SomeHatsCoverTheHair) {
    // Walks the path anew at each call, so it still fits after person has been set to the one
    // found after a new start.
    const auto hair = [&] { return person->GetTransform().Find("Body/Head/Hair"); };
    const auto front = [&] {
        return hair()->Find("Front")->GetComponent<SpriteRenderer>()->sprite->GetName();
    };
    PutOn("cap", *Wearer().socketData.hat);
    EXPECT_EQ(front(), "hair-safe");
    PutOn("diving-helmet", *Wearer().socketData.hat);
    person->SetName("guest");
    // Checks first and starts anew afterwards, so the helmet is seen once as put on and once as
    // loaded. Hiding the hair twice must not lose the hair it had, which the sun hat brings back
    // below.
    for (int start = 0; start < 2; ++start) {
        EXPECT_EQ(Worn(*Wearer().socketData.hat), "diving-helmet ");
        EXPECT_EQ(front(), "hair-safe");
        EXPECT_TRUE(hair()->Find("Beard")->GetGameObject().IsActiveInHierarchy());
        StartAnew();
        LookAt(0);
        person = &Find("guest");
    }
    PutOn("sun-hat", *Wearer().socketData.hat);
    EXPECT_TRUE(hair()->Find("Front")->GetGameObject().IsActive());
    EXPECT_EQ(front(), "hair-mum");
}

TEST_F(Wardrobe, WhoComesWithACapOnHasHairBelowIt) {
    GameObject* girl = nullptr;
    {
        // Lives until the closing brace, so the girl and her cap are both made under it. The cap
        // is copied straight below the hat's socket and no finger puts it on, so the hair has to
        // adapt by itself.
        HooksHeld together;
        girl = &Bring("people/girl.json", {2, 1.5f});
        Copy(*Assets::Load<GameObject>("clothes/cap.json"),
             &girl->GetComponent<CharacterController>()->socketData.hat->GetTransform());
    }
    Play(1);
    const auto& hair = *girl->GetComponentInChildren<CharacterHair>();
    const auto& hat = *girl->GetComponent<CharacterController>()->socketData.hat;
    EXPECT_EQ(hair.front->sprite->GetName(), "hair-safe");
    Carry(hat.elements[0]->GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), {-3, 3});
    EXPECT_EQ(hair.front->sprite->GetName(), "hair-girl");
}

TEST_F(Wardrobe, HairStaysHiddenForAsLongAsAWigCoversIt) {
    const auto& places = Wearer().socketData;
    const auto takeOff = [](Socket& place) {
        place.TryToRemove(*place.elements[0], true);
        Play(1);
    };
    const auto isBackSeen = [&] {
        return person->GetTransform().Find("Body/Head/Hair/Back")->GetGameObject().IsActive();
    };
    // Both orders of undressing. Each round takes off the wig and the cap in the end, so the next
    // one starts bare.
    for (Socket* first : {places.hat.Get(), places.wig.Get()}) {
        PutOn("wig", *places.wig);
        PutOn("cap", *places.hat);
        EXPECT_FALSE(isBackSeen());
        takeOff(*first);
        // If the wig went first, only the cap is left and the long hair shows. If the cap went
        // first, the wig still hides it.
        EXPECT_EQ(isBackSeen(), first == places.wig) << "long hair hangs down below a cap";
        takeOff(first == places.hat ? *places.wig : *places.hat);
        EXPECT_TRUE(isBackSeen());
    }
}

TEST_F(Wardrobe, ThingsOfOtherRoomsAreWornToo) {
    const std::pair<const char*, const Socket*> cases[] = {{"hat", Wearer().socketData.hat},
                                                           {"bag", Wearer().socketData.neck},
                                                           {"boot-red", Wearer().socketData.shoeLeft}};
    for (const auto& [thing, place] : cases) {
        Hold(Bring("things/" + std::string(thing) + ".json", {1.9f, 0.5f}),
             place->GetTransform().GetPosition());
        LetGo();
        EXPECT_EQ(Worn(*place), std::string(thing) + " ");
    }
    person->SetName("guest");
    StartAnew();
    person = &Find("guest");
    const auto& places = Wearer().socketData;
    EXPECT_EQ(Worn(*places.hat) + Worn(*places.neck), "hat bag ");
    // Only one boot was carried to her, yet two have to be there after the new start.
    EXPECT_EQ(places.shoeRight->Count() + places.shoeLeft->Count(), 2) << "boots come in pairs";
    places.shoeRight->TryToRemove(*places.shoeRight->elements[0], true);
    Play(1);
    // One boot was taken off, and the other must have left with it: 0, not 1.
    EXPECT_EQ(places.shoeRight->Count() + places.shoeLeft->Count(), 0);
}

// Tails take no shoes, and trousers vanish below them.
TEST_F(Wardrobe, ItsShelvesHoldOnlyWhatPeopleCanPutOn) {
    for (const char* room : {"bedroom", "attic"}) {
        GoTo(room);
        std::vector<Ref<Socket>> places;
        for (const char* path : {"people/mum.json", "people/baby.json"}) {
            auto* guest = Bring(path, {0, 1.5f}).GetComponent<CharacterController>();
            Play(0.1f);
            // Both guests get a tail before their sockets are asked, so a place that the tail
            // switches off doesn't count below.
            ManagerRunner::Find<VelmoraManager>()->EquipTail(guest);
            // Hands are left out, because being held is not the same as being put on.
            for (Socket* place : guest->socketData.GetAllSockets())
                if (!place->HasTag("HAND", false)) places.emplace_back(place);
        }
        int count = 0;
        // Goes through a copy of the elements, since each thing is taken out of the shelf on the
        // way, which would change the list under the loop.
        for (Socket* shelf : Find("wardrobe").GetComponentsInChildren<Socket>())
            for (const Ref<SocketHandlerBase>& thing : std::vector(shelf->elements)) {
                ASSERT_TRUE(shelf->TryToRemove(*thing, false));
                const auto takes = [&](Socket* place) {
                    return place->GetGameObject().IsActiveInHierarchy() && place->CanReceive(*thing);
                };
                // Things that are no Outfit, like hats, give null here and need only a place that
                // takes them.
                const auto* garment = thing->GetComponent<Outfit>();
                EXPECT_TRUE(std::ranges::any_of(places, takes) && !(garment && garment->isPants))
                    << thing->GetName() << " in the " << room;
                ++count;
            }
        // At least nine things per room, or an empty wardrobe would pass without a single check.
        EXPECT_GT(count, 8) << room;
    }
}

TEST_F(Wardrobe, WhatIsWornIsAsSmallAsItsWearer) {
    DestroyNow(person);
    person = &Bring("people/girl.json", {-0.2f, 1.5f});
    const auto& places = Wearer().socketData;
    Play(1);
    const std::pair<const char*, const Socket*> cases[] = {
        {"cap", places.hat}, {"shoe", places.shoeRight}, {"shoe", places.shoeLeft}};
    for (const auto& [thing, place] : cases) {
        PutOn(thing, *place);
        ASSERT_EQ(Worn(*place), std::string(thing) + " ");
        const Vector3 scale = place->elements[0]->GetTransform().GetLocalScale();
        // The sign of x is ignored, since a piece for the other side may be mirrored. A scale of 1
        // below the socket means that the garment takes its size from its wearer.
        EXPECT_FLOAT_EQ(std::abs(scale.x), 1) << thing;
        EXPECT_FLOAT_EQ(scale.y, 1) << thing;
    }
}

TEST_F(Wardrobe, OnAMannequinAGarmentIsTouchedWhereverItIsSeen) {
    GoTo("bedroom");
    LookAt(5);
    for (const auto* picture : Find("mannequin").GetComponentsInChildren<SpriteRenderer>())
        EXPECT_FALSE(picture->sprite && picture->sprite->GetName().starts_with("underwear"))
            << "what can't be taken off";
    const Socket& place = *Find("mannequin").GetComponent<CharacterMannequin>()->socketData.outfit;
    const Collider2D& outline = *Find("trousers-red").GetComponent<Draggable>()->draggableCollider;
    // A grip well below the middle, where only the long outline of worn trousers has to reach.
    const Vector2 leg{-0.2f, -0.6f};
    const auto takeOff = [&] { Carry(outline.GetBounds().Center() + leg, {3.6f, 0.9f}); };
    // The trousers come off once before the loop, to measure them folded as the standard for what
    // follows.
    takeOff();
    const Vector2 folded = outline.GetBounds().Size();
    for (int time = 0; time < 2; ++time) {
        Carry(outline.GetBounds().Center(), place.zone->zoneCollider->GetBounds().Center());
        EXPECT_EQ(Worn(place), "trousers-red ");
        // On the mannequin the outline must be more than twice as high as when folded. Off it, the
        // size has to return, and the second round shows whether an error adds up.
        EXPECT_GT(outline.GetBounds().Size().y, 2 * folded.y);
        takeOff();
        EXPECT_EQ(Worn(place), "");
        EXPECT_NEAR((outline.GetBounds().Size() - folded).Length(), 0, 0.01f);
    }
}

TEST_F(Wardrobe, OfAMannequinWhatIsInFrontIsTakenFirst) {
    GoTo("bedroom");
    LookAt(5);
    const Socket& place = *Find("mannequin").GetComponent<CharacterMannequin>()->socketData.outfit;
    const auto middleOf = [](const char* garment) {
        return Find(garment).GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    };
    // Jacket with trousers and jacket with shirt, each put on in both orders. Whichever came
    // first, a pull at the middle of the jacket has to leave the other one in place.
    for (const char* other : {"trousers-red", "shirt-stripes"})
        for (const bool coatFirst : {true, false}) {
            SCOPED_TRACE(testing::Message() << other << coatFirst);
            // Read in every round and before the garments are carried, so both are aimed at the
            // same point.
            const Vector2 body = place.zone->zoneCollider->GetBounds().Center();
            for (const char* garment :
                 {coatFirst ? "jacket-yellow" : other, coatFirst ? other : "jacket-yellow"})
                Carry(middleOf(garment), body);
            Carry(middleOf("jacket-yellow"), {3.6f, 0.9f});
            EXPECT_EQ(Worn(place), std::string(other) + " ");
            // Put down one unit beside the jacket, as the next round has to grip each of them
            // again.
            Carry(middleOf(other), {2.6f, 0.9f});
            EXPECT_EQ(Worn(place), "");
        }
}

TEST_F(Wardrobe, WhatMakesRoomOnAMannequinStaysInThePicture) {
    GoTo("bedroom");
    LookAt(-0.6f);
    const Socket& place = *Find("mannequin").GetComponent<CharacterMannequin>()->socketData.outfit;
    const auto outlineOf = [](const char* garment) {
        return Find(garment).GetComponent<Draggable>()->draggableCollider->GetBounds();
    };
    // Four pieces that can't all stay on: the first three are expected to give way by the time the
    // last one is on.
    for (const char* garment : {"jacket-yellow", "shirt-stars", "jacket-green", "shirt-stripes"})
        Carry(outlineOf(garment).Center(), place.zone->zoneCollider->GetBounds().Center());
    for (const char* garment : {"jacket-yellow", "shirt-stars", "jacket-green"}) {
        EXPECT_NE(Find(garment).GetParent(), &place.GetGameObject()) << garment;
        // The right edge of each outline may pass the edge of the view by 0.01 at most, so a
        // finger can still get at it.
        EXPECT_LT(outlineOf(garment).Max().x, Camera::GetMain()->GetView().Max().x + 0.01f) << garment;
    }
}

TEST_F(Wardrobe, AnOutlineOfAnyShapeIsItselfAgainOffTheMannequin) {
    GoTo("bedroom");
    Socket& place = *Find("mannequin").GetComponent<CharacterMannequin>()->socketData.outfit;
    GameObject* trousers = &Bring("clothes/trousers-blue.json", {1.9f, 0.5f});
    Draggable& draggable = *trousers->GetComponent<Draggable>();
    DestroyNow(draggable.draggableCollider);
    auto& outline = trousers->AddComponent<CircleCollider2D>();
    outline.SetTrigger(true);
    // Has to follow the exchange: the collider it pointed to has just been destroyed, and the
    // circle stands in for it from here on.
    draggable.draggableCollider = &outline;
    place.TryToReceive(trousers);
    Play(0.5f);
    EXPECT_LT(outline.GetOffset().y, 0) << "where the legs are";
    place.TryToRemove(trousers, true, false);
    // The circle began without an offset, so exactly zero must come back, with no remainder from
    // the shift on the mannequin.
    EXPECT_EQ(outline.GetOffset(), Vector2());
}

TEST_F(Wardrobe, WhatIsTakenOffInACrowdStaysNear) {
    // 41 balls, 0.4 apart from x -8 to 8, so there is hardly a free spot on the floor near her.
    for (int ball = -20; ball <= 20; ++ball)
        Bring("things/ball.json", {0.4f * static_cast<float>(ball), 0.5f});
    Play(1);
    // Taken while she still wears it, because afterwards the socket no longer leads to it. She has
    // to come with something on, as at(0) throws on an empty list.
    const Ref<SocketHandlerBase> shirt = Wearer().socketData.outfit->elements.at(0);
    Wearer().RemoveOutfitShirt();
    Play(2);
    EXPECT_NE(shirt->GetCurrentSocket(), Wearer().socketData.outfit);
    // Measured along x alone: it may lie higher or lower, but less than 3 to either side of her.
    EXPECT_LT(std::abs(shirt->GetTransform().GetPosition().x - person->GetTransform().GetPosition().x), 3);
}
