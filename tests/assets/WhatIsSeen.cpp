/*
 * Draws a room into a texture in memory and checks what is seen against what answers a finger.
 * Several tests take one look as a reference, change a single thing, look again and compare the
 * two pixel by pixel. Nothing is played between two looks that are compared, so movement in the
 * room can't make the difference. Before a look, rooms are mostly played frame by frame until the
 * drawing has all its pictures. Other tests read a mirror's own texture, or press on something and
 * compare its scale.
 */
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/VelmoraManager.h"
#include "framework/core/InputManager.h"
#include "framework/world/Skin.h"
#include "tests/assets/RealHouse.h"

namespace {

// The house with a screen in memory, at which the test looks.
class WhatIsSeen : public RealHouse {
protected:
    // Screen and film share this size, so a point from WorldToScreen finds its pixel in a look at
    // y * Size.x + x.
    static constexpr Vector2Int Size{1366, 768};

    // RealHouse is built and input is found before this body runs. The film is made here and not
    // in its initialiser, which would run before the drawing is opened.
    WhatIsSeen() {
        Drawing::Open({.place = Drawing::Place::Memory, .width = Size.x, .height = Size.y});
        film = RenderTexture::Make(Size.x, Size.y);
    }
    // Runs before film and the base class are destroyed, so the film is still held when the
    // drawing closes.
    ~WhatIsSeen() override { Drawing::Close(); }

    // Renders one extra picture without letting time pass. The camera gets its old target of null
    // back, or later frames would go on into the film. The pixels are copied out because the next
    // look draws over the same film.
    std::vector<Color32> Look() const {
        Camera& camera = *Camera::GetMain();
        camera.targetTexture = film;
        camera.Render();
        camera.targetTexture = nullptr;
        const Ref<Texture2D> picture = New<Texture2D>();
        picture->Copy(*film);
        return picture->ReadPixels();
    }

    // Of all that is seen of somebody, and of what they wear and hold. Every tenth pixel tells.
    float GetShareThatAnswers(const GameObject& who) const {
        auto pictures = who.GetComponentsInChildren<SpriteRenderer>();
        // What is already disabled must stay out of the list, since the second loop enables
        // everything in it. A shadow stays visible in both looks, so its pixels don't count as
        // seen.
        std::erase_if(pictures, [](const auto* picture) {
            return !picture->IsEnabled() || picture->GetName() == "Shadow";
        });
        const std::vector<Color32> with = Look();
        for (SpriteRenderer* picture : pictures) picture->SetEnabled(false);
        const std::vector<Color32> without = Look();
        for (SpriteRenderer* picture : pictures) picture->SetEnabled(true);

        int seen = 0, answering = 0;
        // Starts at 5 in both directions, which gives 137 columns and 77 rows of samples.
        for (int y = 5; y < Size.y; y += 10)
            for (int x = 5; x < Size.x; x += 10) {
                const std::size_t pixel = y * Size.x + x;
                // Only a pixel that changes when the pictures are hidden shows them; where
                // something else covers them, both looks agree.
                if (with[pixel] == without[pixel]) continue;
                ++seen;
                // Half a pixel more is the middle of the pixel and not its corner.
                const Vector2 at = Camera::GetMain()->ScreenToWorld(Vector2{x + 0.5f, y + 0.5f});
                const auto* touched = dynamic_cast<Component*>(input->GetObjectAtPosition(at));
                // Whatever hangs below them in the hierarchy counts as well, so a touch on
                // something worn or held is an answer. Null, when nothing was hit, adds 0.
                answering += touched && touched->GetTransform().IsChildOf(who.GetTransform());
            }
        // A share of very few samples would say little. The expectation doesn't end the function:
        // with nothing seen, 0 / 0 gives NaN, which then fails the caller's comparison too.
        EXPECT_GT(seen, 50) << who.GetName();
        return static_cast<float>(answering) / static_cast<float>(seen);
    }

    Ref<RenderTexture> film;
    Ref<InputManager> input = ManagerRunner::Find<InputManager>();
};

}  // namespace

TEST_F(WhatIsSeen, AnswersAFinger) {
    GoTo("bedroom");
    GameObject &mum = Find("mum"), &baby = Find("baby");
    ASSERT_TRUE(Find("bed").GetTransform().Find("Pillow")->GetComponent<Socket>()->TryToReceive(&mum));
    Play(1);
    rooms->MoveCamera(-6, false, false);
    // At least one frame is played at the new place of the camera before the pictures are asked
    // for.
    do Play(1 / 60.f);
    while (!Drawing::HasAllPictures());
    // Of 200 samples, 195 answers are enough (0.975).
    for (const GameObject* who : {&mum, &baby}) EXPECT_GT(GetShareThatAnswers(*who), 0.97f) << who->GetName();
    // The share looks only at pixels that show somebody, so a touch area far too large would pass
    // it. This point guards the other side.
    EXPECT_EQ(input->GetObjectAtPosition(PositionOf(mum) + Vector2{0, 1}), nullptr)
        << "The floor before the bed";
}

TEST_F(WhatIsSeen, IsTakenBeforeWhoeverIsAllAroundIt) {
    GoTo("reef");
    Find("baby-brother").SetActive(false);
    GameObject& starfish = Find("starfish");
    const Vector2 besideHerFin = PositionOf(Find("aunt")) + Vector2{0.54f, 0};
    starfish.GetTransform().SetPosition(besideHerFin);
    // One below the aunt's, so the sorting order alone would speak for her.
    starfish.GetComponent<SortingGroup>()->sortingOrder =
        Find("aunt").GetComponent<SortingGroup>()->sortingOrder - 1;
    // This is 0.36 to the right of the aunt's position (0.54 - 0.18) and 0.72 above it.
    EXPECT_EQ(input->GetObjectAtPosition(besideHerFin + Vector2{-0.18f, 0.72f}),
              starfish.GetComponent<Draggable>())
        << "between two of its arms, and between her hand and her fin";
}

TEST_F(WhatIsSeen, InTheGlowOfALanternIsTakenAndNotTheLantern) {
    GoTo("reef");
    GameObject& lantern = Bring("things/camp-lantern.json", {0, 1});
    GameObject& ball = Bring("things/small-ball.json", {3, 1});
    Play(2);
    // Moved only after the two seconds, and nothing is played afterwards, so the ball is still
    // beside the lantern when it is asked for.
    ball.GetTransform().SetPosition(PositionOf(lantern) + Vector2{0.6f, 0});
    lantern.GetComponent<SortingGroup>()->sortingOrder = ball.GetComponent<SortingGroup>()->sortingOrder + 1;
    const Vector2 middle = ball.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    EXPECT_EQ(input->GetObjectAtPosition(middle), ball.GetComponent<Draggable>());
}

TEST_F(WhatIsSeen, OfAFaceIsTheWholeWhateverTheHandsHold) {
    GoTo("playroom");
    const auto& boy = *Find("boy").GetComponent<CharacterController>();
    const Vector2 face = boy.head->GetTransform().GetPosition();
    rooms->MoveCamera(face.x, false, false);
    ASSERT_TRUE(boy.socketData.handRight->TryToReceive(&Find("umbrella")));
    ASSERT_TRUE(boy.socketData.handLeft->TryToReceive(&Find("boat")));
    Play(1);
    do Play(1 / 60.f);
    while (!Drawing::HasAllPictures());

    const std::vector<Color32> with = Look();
    for (const char* held : {"umbrella", "boat"})
        for (auto* picture : Find(held).GetComponentsInChildren<SpriteRenderer>()) picture->SetEnabled(false);
    const std::vector<Color32> without = Look();
    // Proves that the umbrella and the boat are in view; otherwise the equal pixels below would
    // prove nothing.
    EXPECT_NE(with, without);
    const Vector2 middle = Camera::GetMain()->WorldToScreen(face);
    // Compares 13 rows of 21 pixels, 273 in all, around the middle of the face.
    for (int y = -30; y <= 30; y += 5)
        for (int x = -50; x <= 50; x += 5) {
            // Both coordinates become whole before the row is multiplied. With a middle of (683.4,
            // 400.7), x = -50 and y = 30, this is 430 * 1366 + 633. A fraction of 0.7 left in the
            // row would shift the pixel sideways by 956.
            const std::size_t pixel =
                (static_cast<int>(middle.y) + y) * Size.x + static_cast<int>(middle.x) + x;
            ASSERT_EQ(with[pixel], without[pixel]) << x << ", " << y << " from the middle of the face";
        }
}

TEST_F(WhatIsSeen, OfABirdIsTheWholeWhoeverSitsInItsNest) {
    GoTo("garden");
    const Vector2 bird = PositionOf(Find("Blue"));
    GameObject& baby = Bring("people/baby.json", bird);
    ASSERT_TRUE(Find("Hollow").GetComponent<Socket>()->TryToReceive(&baby));
    Play(1);
    rooms->FreeMoveCamera(bird.x, bird.y);
    do Play(1 / 60.f);
    while (!Drawing::HasAllPictures());

    const Vector2 middle = Camera::GetMain()->WorldToScreen(bird);
    const std::size_t pixel = static_cast<int>(middle.y) * Size.x + static_cast<int>(middle.x);
    const std::vector<Color32> with = Look();
    baby.SetActive(false);
    const std::vector<Color32> without = Look();
    // The baby must show somewhere, but not over the middle of the bird, which is the one pixel
    // compared next.
    EXPECT_TRUE(with != without);
    EXPECT_EQ(with[pixel], without[pixel]);
}

// Only the tail of who bathes in it is cut off by its rim.
TEST_F(WhatIsSeen, BesideABarrelAndInABathersHandIsWhole) {
    GoTo("ShipInterior");
    const auto copy = [](const char* file) -> GameObject& {
        return Copy(*Assets::Load<GameObject>(file), &Find("floor").GetTransform());
    };
    GameObject &girl = copy("people/girl.json"), &bather = copy("people/girl.json"),
               &rabbit = copy("things/bunny.json");
    for (const GameObject* who : {&girl, &bather})
        ManagerRunner::Find<VelmoraManager>()->EquipTail(who->GetComponent<CharacterController>(), 0);
    const Transform& barrel = Find("fish-barrel").GetTransform();
    girl.GetTransform().SetPosition(barrel.GetPosition() + Vector3{-1.5f, -0.2f});
    ASSERT_TRUE(barrel.Find("Bath")->GetComponent<Socket>()->TryToReceive(&bather));
    ASSERT_TRUE(bather.GetComponent<CharacterController>()->socketData.handLeft->TryToReceive(&rabbit));
    Play(1);
    rooms->MoveCamera(barrel.GetPosition().x, false, false);
    do Play(1 / 60.f);
    while (!Drawing::HasAllPictures());

    const std::vector<Color32> masked = Look();
    for (const GameObject* whole : {&girl, &rabbit}) {
        // The masks stay off for the next round. That does no harm to the comparison, because each
        // look has to equal the first one anyway.
        for (auto* picture : whole->GetComponentsInChildren<SpriteRenderer>())
            picture->maskInteraction = SpriteMaskInteraction::None;
        EXPECT_TRUE(masked == Look()) << whole->GetName();
    }
    // The counterpart: without her masks the bather must look different, or the equal looks above
    // could come from masks that cut nothing.
    for (auto* picture : bather.GetComponentsInChildren<SpriteRenderer>())
        picture->maskInteraction = SpriteMaskInteraction::None;
    EXPECT_FALSE(masked == Look());
}

TEST_F(WhatIsSeen, InTheLandedBoatIsWholeBesideTheTotems) {
    GoTo("W2_SkullIsland");
    GameObject& boat = Find("Landed Boat");
    boat.SetActive(true);
    const auto copy = [](const char* file) -> GameObject& {
        return Copy(*Assets::Load<GameObject>(file), &Find("floor").GetTransform());
    };
    GameObject &mum = copy("people/mum.json"), &rabbit = copy("things/bunny.json");
    mum.GetTransform().SetPosition(boat.GetTransform().GetPosition() + Vector3{1.6f, 0});
    ASSERT_TRUE(boat.GetComponentInChildren<Socket>()->TryToReceive(&mum));
    ASSERT_TRUE(mum.GetComponent<CharacterController>()->socketData.handLeft->TryToReceive(&rabbit));
    Play(1);
    rooms->MoveCamera(boat.GetTransform().GetPosition().x, false, false);
    do Play(1 / 60.f);
    while (!Drawing::HasAllPictures());
    const std::vector<Color32> before = Look();
    // Lifts the whole boat, with whoever sits in it, far up in the order. If the picture stays the
    // same, nothing had covered any of it before.
    boat.GetComponent<SortingGroup>()->sortingOrder = 1000;
    EXPECT_TRUE(before == Look());
}

TEST_F(WhatIsSeen, InAMirrorIsTheFaceBeforeIt) {
    GoTo("bedroom");
    rooms->MoveCamera(10, false, false);
    const SpriteRenderer& glass = *Find("Glass").GetComponent<SpriteRenderer>();
    Play(0.5f);
    // With nobody before it the mirror has no sprite at all, not an empty picture.
    EXPECT_FALSE(glass.sprite);
    ASSERT_TRUE(Find("Stool").GetComponentInChildren<Socket>()->TryToReceive(&Find("mum")));
    Play(1);
    do Play(1 / 60.f);
    while (!Drawing::HasAllPictures());
    Play(0.2f);
    ASSERT_TRUE(glass.sprite);
    const Texture2D& picture = *glass.sprite->GetTexture();
    const Color32 skin = Find("mum").GetComponent<CharacterController>()->head->color;
    // The face is expected at half the width and three fifths of the height: in a picture of 100
    // by 200 that is pixel (50, 120).
    EXPECT_EQ(picture.GetPixel(picture.GetWidth() / 2, picture.GetHeight() * 3 / 5), skin);
    DestroyNow(&Find("mum"));
    Play(0.2f);
    EXPECT_FALSE(glass.sprite);
}

TEST_F(WhatIsSeen, GivesWayUnderAFingerAlsoWhereItIsOnlyScenery) {
    GoTo("harbour");
    const auto pictures = FindComponents<SpriteRenderer>(Scene::GetOpen(), false);
    const auto lighthouse = std::ranges::find_if(pictures, [](const SpriteRenderer* picture) {
        // A renderer may have no sprite, so that is checked before the name is read.
        return picture->sprite && picture->sprite->GetName() == "lighthouse";
    });
    ASSERT_NE(lighthouse, pictures.end());
    Transform& tower = (*lighthouse)->GetTransform();
    const Vector3 asDrawn = tower.GetLocalScale();
    LookAt(tower.GetPosition().x);
    const Vector2 wall = Vector2(tower.GetPosition()) + Vector2{0, 1};
    Press(wall);
    Play(0.1f);
    // The scale may swing either way, so only the size of the change counts.
    EXPECT_GT(std::abs(tower.GetLocalScale().y - asDrawn.y), 0.02f);
    // The finger is still down here; pausing alone has to bring back the exact scale.
    Engine::Pause();
    EXPECT_EQ(tower.GetLocalScale(), asDrawn) << "Whatever is saved is whole";
}

TEST_F(WhatIsSeen, OfATubNeverGivesWayInPart) {
    GoTo("bathroom");
    const Transform& front = *Find("tub").GetTransform().Find("Front");
    const Vector3 asDrawn = front.GetLocalScale();
    LookAt(front.GetPosition().x);
    // Half a unit below the position of the front. Unlike the lighthouse, it must not change at
    // all under the press.
    Press(Vector2(front.GetPosition()) - Vector2{0, 0.5f});
    Play(0.1f);
    EXPECT_EQ(front.GetLocalScale(), asDrawn);
}

TEST_F(WhatIsSeen, InAMirrorIsNoOtherMirrorWithAnotherFace) {
    GoTo("bathroom");
    const SpriteRenderer& glass = *Find("Glass").GetComponent<SpriteRenderer>();
    CharacterController& boy =
        *Copy(*Assets::Load<GameObject>("people/boy.json")).GetComponent<CharacterController>();
    rooms->MoveCamera(glass.GetTransform().GetPosition().x, false, false);
    Play(1);
    // Moves the boy so that his head, not his origin, comes to 1.4 below the glass. With the glass
    // at height 5, the head at 3 and the boy at 1, he goes to 1.6 and his head to 3.6.
    boy.GetTransform().SetPosition(boy.GetTransform().GetPosition() + glass.GetTransform().GetPosition() -
                                   Vector3{0, 1.4f} - boy.head->GetTransform().GetPosition());
    do Play(0.5f);
    while (!Drawing::HasAllPictures());
    ASSERT_TRUE(glass.sprite);
    const Texture2D& picture = *glass.sprite->GetTexture();
    const auto isSkin = [skin =
                             Color32(boy.head->color)](Color32 seen) {  // that of a face in a glass is paler
        // Adds up the differences of the three channels: 10 + 10 + 9 still counts as skin, 10 + 10
        // + 10 does not.
        return std::abs(seen.r - skin.r) + std::abs(seen.g - skin.g) + std::abs(seen.b - skin.b) < 30;
    };
    // Searches the last eighth of the rows, in a picture 80 high those from 70 to 79, over the
    // full width.
    for (int x = 0; x < picture.GetWidth(); ++x)
        for (int y = picture.GetHeight() * 7 / 8; y < picture.GetHeight(); ++y)
            ASSERT_FALSE(isSkin(picture.GetPixel(x, y))) << x << ", " << y;
}

TEST_F(WhatIsSeen, ALookIsShownOnTheBoardBeforeItIsPutOn) {
    GoTo("playroom");
    Skin& item = *FindComponents<Skin>(rooms->GetCurrentRoom()->GetSaveScene(), true).front();
    // Takes the second tag, so the item needs at least two.
    item.AddSkin(item.skinTags[1]);
    LookAt(PositionOf(item.GetGameObject()).x);
    Tap(PositionOf(item.skinReceivedIcon->GetGameObject()));
    const std::vector<Color32> with = Look();
    // If hiding the preview changes the picture, it was visible after the tap.
    Find("Preview").SetActive(false);
    EXPECT_NE(Look(), with);
}

TEST_F(WhatIsSeen, OfAWallIsWholeWhereverTheRoomStands) {
    GoTo("playroom");
    Camera& camera = *Camera::GetMain();
    // A magenta background shines through wherever no picture covers it. It is the same colour as
    // the {255, 0, 255, 255} counted below, where a single such pixel fails the test.
    camera.backgroundColor = {1, 0, 1, 1};
    do Play(1 / 60.f);
    while (!Drawing::HasAllPictures());
    for (const float eye : {10.f, 10.015f, 10.145f}) {  // also at half a pixel
        rooms->MoveCamera(eye, false, false);
        EXPECT_EQ(std::ranges::count(Look(), Color32{255, 0, 255, 255}), 0) << eye;
    }
}
