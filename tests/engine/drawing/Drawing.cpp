/*
 * Draws small scenes into a 40 x 40 picture and compares single pixels with the colours that must
 * show there. The fixture's camera renders into a texture, and At() renders the whole scene anew
 * for each question, so a test may change one property between two checks and see what that change
 * alone does. Expected places follow from the scale of ten pixels to a unit, with the middle of
 * the world at pixel 20, 20. The last tests open a screen of their own instead, read it back
 * through SDL and close it again.
 */
#include "engine/drawing/Drawing.h"

#include <SDL.h>

#include <ranges>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Device.h"
#include "engine/drawing/LineRenderer.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/SlicedSprite.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextMesh.h"
#include "engine/objects/RectTransform.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/Game.h"

namespace {

// Nothing has an alpha of zero, as the cleared background has, so it stands for a pixel on which
// no renderer left a mark.
constexpr Color32 Red{255, 0, 0}, Green{0, 255, 0}, Blue{0, 0, 255}, Nothing{0, 0, 0, 0};

// Holds the camera and a readable copy of what it last drew. Sprites made by the helpers stay in
// the scene until the test hides them, so later checks see them too.
class Drawing_ : public Game {
protected:
    // It sees 4 x 4 units around the middle of the world, ten pixels each.
    Drawing_() : camera(&GameObject::Make("camera").AddComponent<Camera>()) {
        // Depth grows away from the camera: what lies at z = 0 is ten units before it, and a
        // larger z is farther off.
        camera->GetTransform().SetPosition({0, 0, -10});
        camera->orthographicSize = 2;
        camera->backgroundColor = Color::Clear();
        // An orthographic size of 2 is half the height, so 40 pixels cover 4 units. At() relies on
        // this ratio; change both together.
        camera->targetTexture = RenderTexture::Make(40, 40);
    }

    // The parent is set before the position, so the position counts from the parent and not from
    // the world.
    static SpriteRenderer& MakeSprite(Sprite* sprite, Color32 color = {255, 255, 255}, Vector3 position = {},
                                      Transform* parent = nullptr) {
        GameObject& object = GameObject::Make("sprite");
        if (parent) object.GetTransform().SetParent(parent);
        object.GetTransform().SetLocalPosition(position);
        auto& renderer = object.AddComponent<SpriteRenderer>();
        renderer.sprite = sprite;
        renderer.color = color;
        return renderer;
    }

    // White, so that the renderer's colour comes out unchanged, and one unit wide at the default
    // scale of 100 pixels to a unit.
    static Sprite* MakeSquare() { return Sprite::Make(*Texture2D::Make(100, 100, {255, 255, 255})); }

    // Gives the pixel at a place in the world, with y upwards: (0.2, 0.8) is pixel (22, 28). Both
    // coordinates must lie from -2 to just below 2, as 2 would already be pixel 40, one past the
    // edge.
    Color32 At(float x, float y) {
        camera->Render();
        drawn->Copy(*camera->targetTexture);
        return drawn->GetPixel(static_cast<int>(20 + x * 10), static_cast<int>(20 + y * 10));
    }

    Ref<Camera> camera;
    // Keeps the whole of the last picture after At() returns, so a test can look at many pixels
    // for one rendering.
    Ref<Texture2D> drawn = New<Texture2D>();
};

}  // namespace

// Goes from the weakest rule to the strongest: each step gives the hidden sprite an advantage that
// must outweigh those before it.
TEST_F(Drawing_, LayerOrderAndDepthDecideWhoIsInFront) {
    Sprite* square = MakeSquare();
    SpriteRenderer& red = MakeSprite(square, Red);
    SpriteRenderer& green = MakeSprite(square, Green);
    EXPECT_EQ(At(0, 0), Green);  // the later one, where all else is equal
    // Farther from the camera than red, which stayed at z = 0.
    green.GetTransform().SetPosition({0, 0, 1});
    EXPECT_EQ(At(0, 0), Red);
    green.sortingOrder = 1;
    EXPECT_EQ(At(0, 0), Green);
    // Red still has order 0 against green's 1, so only the layer can bring it to the front.
    red.SetSortingLayerName("S_DRAGGABLE");
    EXPECT_EQ(At(0, 0), Red);
    red.SetEnabled(false);
    EXPECT_EQ(At(0, 0), Green);
    green.GetGameObject().SetActive(false);
    EXPECT_EQ(At(0, 0), Nothing);
}

// Red lies in the inner group, the inner group and green lie in the outer one, and blue stands
// free. An order is compared only among things that share the same group.
TEST_F(Drawing_, ASortingGroupIsDrawnAsOne) {
    Sprite* square = MakeSquare();
    auto& outer = GameObject::Make("outer").AddComponent<SortingGroup>();
    auto& inner = GameObject::Make("inner", outer.GetTransform()).AddComponent<SortingGroup>();
    SpriteRenderer& red = MakeSprite(square, Red, {}, &inner.GetTransform());
    MakeSprite(square, Green, {}, &outer.GetTransform());
    MakeSprite(square, Blue).sortingOrder = 5;
    // Counts only within the inner group. Against blue's 5 stands the outer group's own order,
    // which is still 0.
    red.sortingOrder = 9;
    EXPECT_EQ(At(0, 0), Blue);  // in front of the groups, whatever order lies within
    outer.sortingOrder = 6;
    EXPECT_EQ(At(0, 0), Green);
    // Within the outer group the inner one now has 1 against green's 0, and it takes red along.
    inner.sortingOrder = 1;
    EXPECT_EQ(At(0, 0), Red);
    outer.sortingOrder = 4;
    EXPECT_EQ(At(0, 0), Blue);
    // A group on another layer than its parent leaves the parent's order: outer has 4 and would
    // lie behind blue's 5.
    inner.SetSortingLayerName("S_OVERLAY");
    EXPECT_EQ(At(0, 0), Red) << "over the room, whoever holds it";
    outer.sortingOrder = 6;
    // Now red and green are direct neighbours in one group, so -1 against 0 decides between them.
    red.GetTransform().SetParent(&outer.GetTransform());
    red.sortingOrder = -1;
    EXPECT_EQ(At(0, 0), Green);
    // Without the group its children stand for themselves, with -1 and 0 against blue's 5.
    outer.SetEnabled(false);
    EXPECT_EQ(At(0, 0), Blue);
}

TEST_F(Drawing_, ASpriteStandsOnItsPivotAndCanBeMirrored) {
    Texture2D* picture = Texture2D::Make(100, 100, Red);
    // The lower half stays red, the upper left becomes green and the upper right blue, so that any
    // turn or mirroring can be told from the colours.
    for (int x = 0; x < 100; ++x)
        for (int y = 50; y < 100; ++y) picture->SetPixel(x, y, x < 50 ? Green : Blue);
    // With its pivot in the lower left corner the sprite covers 0 to 1 both ways.
    SpriteRenderer& sprite = MakeSprite(Sprite::Make(*picture, {}, {0, 0}));
    EXPECT_EQ(At(0.2f, 0.2f), Red);
    EXPECT_EQ(At(0.2f, 0.8f), Green);
    EXPECT_EQ(At(0.8f, 0.8f), Blue);
    EXPECT_EQ(At(-0.2f, 0.8f), Nothing);
    EXPECT_EQ(sprite.GetBounds(), (Rect{0, 0, 1, 1}));

    // Mirrors about the pivot and not about the sprite's middle, so the picture now covers -1 to
    // 0.
    sprite.flipX = true;
    EXPECT_EQ(At(-0.2f, 0.8f), Green);
    sprite.flipY = true;
    EXPECT_EQ(At(-0.8f, -0.8f), Blue);
    // A quarter turn against the clock takes (x, y) to (-y, x). The blue corner, at (-0.8, -0.8)
    // after both flips, comes to (0.8, -0.8).
    sprite.GetTransform().SetAngle(90);
    EXPECT_EQ(At(0.8f, -0.8f), Blue);
    EXPECT_EQ(At(0.8f, -0.2f), Green);
    EXPECT_EQ(At(0.2f, -0.8f), Red);
    EXPECT_NEAR(sprite.GetBounds().x, 0, 1e-6);
    EXPECT_NEAR(sprite.GetBounds().y, -1, 1e-6);

    // Cuts out the blue quarter alone. Its 50 pixels at 25 to a unit make 2 units, so 1.8 is still
    // inside.
    sprite.sprite = Sprite::Make(*picture, {50, 50, 50, 50}, {0, 0}, 25);  // a part, in another size
    sprite.flipX = sprite.flipY = false;
    sprite.GetTransform().SetAngle(0);
    EXPECT_EQ(At(1.8f, 1.8f), Blue);
    EXPECT_EQ(At(0.1f, 0.1f), Blue);

    sprite.GetTransform().SetRotation(Quaternion::Euler({0, 90, 0}));
    // Runs over pixel columns 19 and 20, the two on which a thin line at x = 0 could fall.
    for (float x = -0.05f; x < 0.05f; x += 0.01f)
        EXPECT_EQ(At(x, 0.5f), Nothing) << "It is seen from its edge";
}

TEST_F(Drawing_, SlicedSpritesKeepTheirBordersAndTiledOnesRepeat) {
    Texture2D* picture = Texture2D::Make(30, 30, Red);
    for (int x = 10; x < 20; ++x)
        for (int y = 10; y < 20; ++y) picture->SetPixel(x, y, Green);
    // The borders are 10 of 30 pixels, a third of a unit each.
    SpriteRenderer& sprite = MakeSprite(Sprite::Make(*picture, {}, {0.5f, 0.5f}, 30, {10, 10, 10, 10}));
    sprite.drawMode = SpriteDrawMode::Sliced;
    // Covers -2 to 2, with the left border ending at -1.67: -1.85 is red and -1.55 green. Were the
    // whole picture stretched, the border would reach to -0.67 and both would be red.
    sprite.size = {4, 4};
    EXPECT_EQ(At(-1.85f, 0), Red);
    EXPECT_EQ(At(-1.55f, 0), Green);
    EXPECT_EQ(At(1.55f, 1.55f), Green);

    sprite.sprite = Sprite::Make(*picture, {}, {0.5f, 0.5f}, 30);
    sprite.drawMode = SpriteDrawMode::Tiled;
    // The size is still 4 x 4, so there are four tiles each way with their middles here. A place
    // 0.4 below a middle is 3 pixels above its tile's lower edge, in the red frame.
    for (float middle : {-1.5f, -0.5f, 0.5f, 1.5f}) {
        EXPECT_EQ(At(middle, middle), Green);
        EXPECT_EQ(At(middle, middle - 0.4f), Red);
    }
    for (const float moved : {0.03f, 0.07f}) {  // by less than a pixel: nothing shows between them
        sprite.size = {3.84f, 4};
        // A tile is 23 / 30 = 0.767 units wide, so 3.84 units take five of them and a sliver of a
        // sixth. Their edges fall between pixels, at other places for each shift.
        sprite.sprite = Sprite::Make(*Texture2D::Make(23, 30, Red), {}, {0.5f, 0.5f}, 30);
        sprite.GetTransform().SetPosition({moved, 0, 0});
        for (float x = -1.75f; x < 1.8f; x += 0.1f) EXPECT_EQ(At(x, 0), Red) << x;
    }
    // Tiles of 480 pixels at 0.01 units are 4.8 wide, twelve to the 57.6. Neighbours must share
    // exactly the same number at their edge; being merely near would not do.
    const std::vector<SpritePiece> deck = SliceSprite({57.6f, 2}, {480, 200}, {}, 0.01f, true);
    for (std::size_t i = 1; i < deck.size(); ++i)
        EXPECT_EQ(deck[i - 1].area.Max().x, deck[i].area.x) << "Any gap may fall on a pixel";
}

// The mask is a ring, so that its picture and not just its rectangle must decide what shows.
TEST_F(Drawing_, MasksShowOrHideWhatLiesUnderThem) {
    Texture2D* ring = Texture2D::Make(100, 100);
    for (int x = 0; x < 100; ++x)
        for (int y = 0; y < 100; ++y) {
            // The middle of 100 pixels lies at 49.5, between pixels 49 and 50.
            float radius = std::hypot(x - 49.5f, y - 49.5f);
            if (radius < 50 && radius > 20) ring->SetPixel(x, y, Red);
        }
    auto& group = GameObject::Make("group").AddComponent<SortingGroup>();
    auto& mask = GameObject::Make("mask", group.GetTransform()).AddComponent<SpriteMask>();
    // At 50 pixels to a unit the ring reaches from 0.4 to 1 unit around the middle.
    mask.sprite = Sprite::Make(*ring, {}, {0.5f, 0.5f}, 50);
    SpriteRenderer& sprite = MakeSprite(MakeSquare(), Green, {}, &group.GetTransform());
    // Large enough to lie under every place asked for, and turned while the mask is not, so that
    // the two cannot be mixed up in their directions.
    sprite.GetTransform().SetLocalScale({4, 4, 1});
    sprite.GetTransform().SetAngle(30);
    struct {
        SpriteMaskInteraction interaction;
        Color32 hole, ring, corner;
    } cases[] = {{SpriteMaskInteraction::None, Green, Green, Green},
                 {SpriteMaskInteraction::VisibleInsideMask, Nothing, Green, Nothing},
                 {SpriteMaskInteraction::VisibleOutsideMask, Green, Nothing, Green}};
    for (auto [interaction, hole, ring, corner] : cases) {
        sprite.maskInteraction = interaction;
        EXPECT_EQ(At(0, 0), hole);
        for (Vector2 around : {Vector2{0.7f, 0}, {-0.5f, 0.5f}, {0, -0.7f}, {0.85f, 0}})
            EXPECT_EQ(At(around.x, around.y), ring);
        // This place is 1.13 units from the middle: outside the ring, though within the mask's
        // square picture.
        EXPECT_EQ(At(0.8f, 0.8f), corner);
    }

    sprite.maskInteraction = SpriteMaskInteraction::VisibleInsideMask;
    mask.isCustomRangeActive = true;
    // Sprites of other orders are treated as if this mask were not there, so the sprite of order 0
    // has nothing to be visible inside of. Order 3 itself belongs to the range.
    mask.backSortingOrder = mask.frontSortingOrder = 3;
    EXPECT_EQ(At(0.7f, 0), Nothing);
    sprite.sortingOrder = 3;
    EXPECT_EQ(At(0.7f, 0), Green);
    // A mask in a sorting group reaches only what is in that group, even where order and place
    // would fit.
    sprite.GetTransform().SetParent(nullptr);
    EXPECT_EQ(At(0.7f, 0), Nothing);
}

// Also where they reach beyond the picture.
TEST_F(Drawing_, MasksThatCrossEachOtherCountAsOne) {
    SpriteRenderer& sprite = MakeSprite(MakeSquare(), Green);
    // Sprite and masks are more than twice as wide as the view, so their corners lie outside the
    // picture.
    sprite.GetTransform().SetLocalScale({9, 9, 1});
    for (float angle : {45.f, -45.f}) {  // an X, its arms a quarter of a unit to either side
        auto& mask = GameObject::Make("mask").AddComponent<SpriteMask>();
        mask.sprite = MakeSquare();
        mask.GetTransform().SetLocalScale({9, 0.5f, 1});
        mask.GetTransform().SetAngle(angle);
    }
    for (auto [interaction, onArm, beside] :
         {std::tuple{SpriteMaskInteraction::VisibleInsideMask, Green, Nothing},
          std::tuple{SpriteMaskInteraction::VisibleOutsideMask, Nothing, Green}}) {
        sprite.maskInteraction = interaction;
        for (float away : {-1.9f, -1.f, -0.6f, 0.6f, 1.f, 1.85f}) {
            EXPECT_EQ(At(away, away), onArm) << away;
            EXPECT_EQ(At(away, -away), onArm) << away;
            // The nearest of these, 0.6 along an axis, is 0.6 / 1.414 = 0.42 from the middle line
            // of either arm, beyond the 0.25 that an arm reaches.
            EXPECT_EQ(At(away, 0), beside) << away;
            EXPECT_EQ(At(0, away), beside) << away;
        }
        // Both masks cover the middle. They must count once together and not cancel each other.
        EXPECT_EQ(At(0, 0), onArm);
    }
}

TEST_F(Drawing_, AMaskWithoutEndLeavesTheOthersAlone) {
    SpriteRenderer& sprite = MakeSprite(MakeSquare(), Green);
    sprite.GetTransform().SetLocalScale({4, 4, 1});
    sprite.maskInteraction = SpriteMaskInteraction::VisibleInsideMask;
    for (int i = 0; i < 20; ++i) {
        auto& mask = GameObject::Make("mask").AddComponent<SpriteMask>();
        mask.sprite = MakeSquare();
        // Spreads the masks over x = -1, 0 and 1. Each is half a unit wide, so a place half a unit
        // beside them is in the open.
        mask.GetTransform().SetPosition({static_cast<float>(i % 3 - 1), 0, 0});
        // Close to the largest float, about 3.4e38, so that doubling it already overflows. The
        // negative sign turns this one upside down as well.
        mask.GetTransform().SetLocalScale({0.5f, i == 10 ? -3e38f : 1, 1});
    }
    for (float x : {-1.f, 0.f, 1.f}) {
        EXPECT_EQ(At(x, 0), Green);
        EXPECT_EQ(At(x + 0.5f, 0), Nothing);
    }
}

// The near plane cuts them.
TEST_F(Drawing_, LiquidsAreLevelHoweverTheirGlassIsHeld) {
    SpriteRenderer& liquid = MakeSprite(MakeSquare(), Blue);
    liquid.GetTransform().SetLocalScale({6, 6, 1});
    auto& mask = GameObject::Make("mask").AddComponent<SpriteMask>();
    mask.sprite = MakeSquare();
    mask.GetTransform().SetLocalScale({2, 9, 1});
    for (float angle : {0.f, 30.f, 90.f, 200.f})
        for (float amount : {0.25f, 0.5f, 1.f}) {
            constexpr float Height = 0.2f;
            // The tilt of 5 degrees leans the upper part towards the camera. The angle only turns
            // the square within its own plane, so that plane stays the same for any angle.
            liquid.GetTransform().SetRotation(Quaternion::Euler({-5, 0, angle}));
            // The middle lies up to 0.1 before or behind the near plane. What comes nearer than
            // that plane is cut away, which makes the surface.
            liquid.GetTransform().SetPosition(
                {0, 0.3f, -10 + camera->nearClipPlane + (amount - 0.5f) * Height});
            // Where the tilted square meets the near plane. For an amount of 1 that is 0.3 + 0.1 /
            // 0.0875 = 1.44, for 0.5 just 0.3. The angle does not appear in it.
            const float level = 0.3f + (amount - 0.5f) * Height / std::tan(5 / Degrees);
            liquid.maskInteraction = SpriteMaskInteraction::None;
            for (float x : {-1.5f, 0.f, 1.5f}) {
                EXPECT_EQ(At(x, level - 0.15f), Blue) << angle << " " << amount;
                EXPECT_EQ(At(x, -1.9f), Blue);
                EXPECT_EQ(At(x, level + 0.15f), Nothing) << angle << " " << amount;
            }
            liquid.maskInteraction = SpriteMaskInteraction::VisibleInsideMask;
            // The mask covers -1 to 1 across, so 0.8 is inside it and 1.2 outside. It stands at z
            // = 0, far behind the liquid, as only its place in the picture counts.
            EXPECT_EQ(At(0.8f, level - 0.15f), Blue);
            EXPECT_EQ(At(0.8f, level + 0.15f), Nothing);
            EXPECT_EQ(At(1.2f, level - 0.15f), Nothing);
        }
}

TEST_F(Drawing_, NoCrackRunsThroughALiquid) {
    SpriteRenderer& liquid = MakeSprite(MakeSquare(), Blue);
    liquid.GetTransform().SetRotation(Quaternion::Euler({-5, 0, 0}));
    int missing = 0;
    // Moves the surface by 11.4 pixels in all, about 0.03 at each step, so that edges come to lie
    // at many places within a pixel.
    for (int step = 0; step < 400; ++step) {
        const float share = static_cast<float>(step) / 400;
        liquid.GetTransform().SetLocalScale({3, 2 + share, 1});
        liquid.GetTransform().SetPosition({0, 0, -10 + camera->nearClipPlane + 0.1f * (share - 0.5f)});
        const float level = 0.1f * (share - 0.5f) / std::tan(5 / Degrees);
        // Called only to fill the picture, which the loops then read without rendering again.
        At(0, 0);
        // Stays clear of the edges: the liquid covers columns 5 to 35 and begins at about row 10
        // at its shortest. The upper end is held one row below the surface.
        for (int x = 8; x < 32; ++x)
            for (int y = 12; y < 20 + static_cast<int>(level * 10) - 1; ++y)
                missing += drawn->GetPixel(x, y) != Blue;
    }
    EXPECT_EQ(missing, 0);
}

// One panel belongs to the world and the other lies before it. The world's colour must reach
// sprites, lines and the first panel only.
TEST_F(Drawing_, NightDarkensAllOfTheWorldButNoPanelsBeforeIt) {
    for (bool isInWorld : {true, false}) {
        auto& panel = GameObject::Make("panel").AddComponent<Canvas>();
        panel.isInWorld = isInWorld;
        auto& image = GameObject::Make("image", panel.GetTransform()).AddComponent<Image>();
        // Divided by the canvas's scale, so that the image is one unit wide in the world whatever
        // scale the canvas has.
        image.GetPlace().SetSize(Vector2{1, 1} / panel.GetTransform().GetLocalScale().x);
        image.GetTransform().SetPosition({-1.4f, isInWorld ? 1.f : -1.f});
    }
    SpriteRenderer& sprite = MakeSprite(MakeSquare(), {255, 128, 255});
    auto& line = GameObject::Make("line").AddComponent<LineRenderer>();
    line.positions = std::vector<Vector3>{{1, -1}, {1, 1}};
    // Multiplies each channel: white becomes 51, 102, 153, and the sprite's green of 128 becomes
    // 51.
    Material::worldColor = {0.2f, 0.4f, 0.6f, 1};
    EXPECT_EQ(At(0, 0), (Color32{51, 51, 153}));
    EXPECT_EQ(At(1, 0), (Color32{51, 102, 153}));
    EXPECT_EQ(At(-1.4f, 1), (Color32{51, 102, 153}));
    EXPECT_EQ(At(-1.4f, -1), (Color32{255, 255, 255}));
    sprite.sharedMaterial = Material::Make(*Shader::Find("any"), "red");
    // The material's own colour is multiplied in too. It takes away green and blue, and the
    // world's colour leaves 51 of the red.
    sprite.sharedMaterial->Set(Shader::PropertyToID("color"), Color{1, 0, 0, 1});
    EXPECT_EQ(At(0, 0), (Color32{51, 0, 0}));
}

TEST_F(Drawing_, LinesRunThroughTheirPoints) {
    auto& line = GameObject::Make("line").AddComponent<LineRenderer>();
    // The second and third point are the same, so the piece between them has no length and no
    // direction. It must not disturb the bend there.
    line.positions = std::vector<Vector3>{{-1, -1}, {1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    line.widthMultiplier = 0.5f;
    // Half of 255 is 127.5, which is cut to 127 and not rounded up.
    line.SetColors({1, 0.5f, 0, 1}, {0, 0, 1, 1});
    EXPECT_EQ(line.startColor, (Color32{255, 127, 0}));
    EXPECT_EQ(At(1.1f, 1.1f).a, 255);  // the bend is filled
    // The line is 6 units long, so 0.1 from its start only a sixtieth of the way to blue is done
    // and red is still about 251.
    EXPECT_GT(At(-0.9f, -1).r, 240);
    EXPECT_GT(At(-0.9f, 1).b, 240);
    // The upper stretch covers y from 0.75 to 1.25, so 0.6 lies just under it.
    EXPECT_EQ(At(0, 0.6f), Nothing);
    EXPECT_EQ(At(-1, 0), Nothing);
    EXPECT_EQ(line.GetBounds(), (Rect{-1.25f, -1.25f, 2.5f, 2.5f}));
    line.loop = true;
    EXPECT_EQ(At(-1, 0).a, 255);
    line.loop = false;
    // The curve is multiplied by the width of 0.5. At (0, 1), five sixths along, it gives 1.67 and
    // so a width of 0.83, which reaches down to 0.58.
    line.widthCurve = AnimationCurve::Linear(0, 0, 1, 2);
    EXPECT_EQ(At(0, 0.6f).a, 255);
    // Points in world space do not follow the transform. Only the next setting makes them count
    // from it, and moves the line out of view.
    line.GetTransform().SetPosition({10, 0, 0});
    EXPECT_EQ(At(0, 1).a, 255);
    line.useWorldSpace = false;
    EXPECT_EQ(At(0, 1), Nothing);
}

TEST_F(Drawing_, TextsHangOnTheirAnchor) {
    auto& renderer = GameObject::Make("text").AddComponent<MeshRenderer>();
    auto& text = renderer.GetGameObject().AddComponent<TextMesh>();
    text.text = "<color=red>HHH</color>\nHH";
    text.fontSize = 20;
    text.characterSize = 0.5f;
    Rect hanging = renderer.GetBounds();
    EXPECT_GT(hanging.width, 1);
    // Unless told otherwise, a text hangs down from its place, with its top at 0.
    EXPECT_FLOAT_EQ(hanging.y + hanging.height, 0);
    text.anchor = TextAnchor::LowerRight;
    EXPECT_EQ(renderer.GetBounds(), (Rect{-hanging.width, 0, hanging.width, hanging.height}));

    // Which colours appear in the upper and in the lower line?
    text.anchor = TextAnchor::MiddleCenter;
    text.color = {0, 1, 0, 1};
    // Tells whether a channel is strong anywhere in the rows from "from" up to, but not including,
    // "to". Row 0 is the lowest and each row has 40 pixels.
    auto shows = [&](std::uint8_t Color32::*part, int from, int to) {
        At(0, 0);
        return std::ranges::any_of(
            drawn->ReadPixels() | std::views::drop(from * 40) | std::views::take((to - from) * 40),
            [&](Color32 pixel) { return pixel.*part > 100; });
    };
    constexpr auto Reddish = &Color32::r, Greenish = &Color32::g;
    // The tag beats the text's own green in the first line. Rows 19 and 20, where the lines meet,
    // are left out.
    EXPECT_TRUE(shows(Reddish, 21, 40) && shows(Greenish, 0, 19));
    EXPECT_FALSE(shows(Greenish, 21, 40) || shows(Reddish, 0, 19));
    // Now the tags are letters like any others, so all of it is drawn in the text's colour.
    text.richText = false;
    EXPECT_TRUE(shows(Greenish, 21, 40) && !shows(Reddish, 0, 40));

    // Made after the text and at the same depth, so it covers the text until the offset brings
    // that one unit nearer to the camera.
    MakeSprite(MakeSquare(), Blue).GetTransform().SetLocalScale({4, 4, 1});
    EXPECT_FALSE(shows(Greenish, 0, 40));
    text.offsetZ = -1;
    EXPECT_TRUE(shows(Greenish, 0, 40));
}

TEST_F(Drawing_, CamerasSeeWhatTheyAreTold) {
    // A camera that draws into a texture is not the main one. It becomes so below, once its target
    // is taken away.
    EXPECT_FALSE(Camera::GetMain());
    SpriteRenderer& sprite = MakeSprite(MakeSquare(), {255, 0, 0, 128});
    EXPECT_EQ(At(0, 0), (Color32{255, 0, 0, 128}));  // not darkened by the empty ground
    sprite.GetGameObject().layer = 3;
    camera->cullingMask = ~(1 << 3);
    EXPECT_EQ(At(0, 0), Nothing);
    camera->cullingMask = AllLayers;
    // At the camera's own depth, thus before the near plane.
    sprite.GetTransform().SetPosition({0, 0, -10});
    EXPECT_EQ(At(0, 0), Nothing);

    camera->targetTexture = nullptr;
    // The view stays 4 units high, at 25 pixels to a unit, and 200 pixels make it 8 wide. Around
    // (5, 1) it spans 1 to 9 and -1 to 3.
    Drawing::SetScreenSize({200, 100});
    EXPECT_EQ(Camera::GetMain(), camera);
    camera->GetTransform().SetPosition({5, 1, -10});
    EXPECT_EQ(camera->GetView(), (Rect{1, -1, 8, 4}));
    // Screen places count from the lower left corner, so y = 100 is the top.
    EXPECT_EQ(Vector2(camera->ScreenToWorld({0, 100})), (Vector2{1, 3}));
    EXPECT_EQ(camera->WorldToScreen({9, -1}), (Vector2{200, 0}));
}

TEST_F(Drawing_, ThingsFarOutOfThisWorldHarmNobody) {
    SpriteRenderer& lost = MakeSprite(MakeSquare(), Red);
    // Its higher order keeps it in front of whatever the broken things may still draw, so any
    // other colour means that they spoilt more than themselves.
    MakeSprite(MakeSquare(), Green).sortingOrder = 1;
    auto& line = GameObject::Make("line").AddComponent<LineRenderer>();
    auto& text =
        GameObject::Make("text").AddComponent<MeshRenderer>().GetGameObject().AddComponent<TextMesh>();
    text.text = "a\tb\nc";
    // A number that none of the alignments has.
    text.alignment = TextAlignment(-7);
    // Two values that are no proper numbers, and two finite ones: 1e9 still fits an int of 32
    // bits, while 1e30 fits no integer type and overflows a float when squared.
    for (float bad : {NAN, INFINITY, 1e9f, 1e30f})
        for (float angle : {0.f, 30.f}) {
            lost.sprite = Sprite::Make(*Texture2D::Make(9, 9, Red), {bad, -bad, bad, bad}, {bad, 0}, bad);
            lost.maskInteraction = SpriteMaskInteraction::VisibleOutsideMask;
            line.positions = std::vector<Vector3>{{bad, 0}, {0, bad}, {5, 5}};
            text.lineSpacing = text.tabSize = -bad;
            lost.GetTransform().SetAngle(angle);
            lost.GetTransform().SetLocalScale({bad, bad, 1});
            EXPECT_EQ(At(0, 0), Green);
            lost.GetTransform().SetLocalPosition({bad, -bad, bad});
            EXPECT_EQ(At(0, 0), Green);
        }
}

TEST_F(Drawing_, PicturesGoToPngAndBack) {
    Texture2D* picture = Texture2D::Make(3, 2, Red);
    // Nearly transparent, so its small values would be lost if colours were multiplied by alpha on
    // the way.
    picture->SetPixel(2, 0, {1, 2, 3, 4});
    std::vector<std::byte> png = picture->EncodePng();
    Texture2D* read = New<Texture2D>();
    read->Decode(png);
    EXPECT_EQ(read->GetWidth(), 3);
    EXPECT_EQ(read->GetPixel(2, 0), (Color32{1, 2, 3, 4}));
    EXPECT_EQ(read->GetPixel(2, 1), Red);

    // The signature and the header chunk take 33 bytes, so the cut falls within the start of the
    // next chunk.
    std::vector<std::byte> cut(png.begin(), png.begin() + 40), huge = png;
    // The width follows 8 bytes of signature and 8 of chunk length and name, highest byte first.
    // It now claims 16777219 pixels instead of 3.
    huge[16] = std::byte{1};  // the width's highest byte
    for (const std::vector<std::byte>& broken : {cut, huge, {}})
        EXPECT_THROW(read->Decode(broken), std::runtime_error);
    // A failed Decode() leaves the former picture as it was.
    EXPECT_EQ(read->GetPixel(2, 1), Red);
}

// Where there is no graphics device, the processor draws the screen. Its arithmetic is short of bits.
TEST_F(Drawing_, LargePicturesAreWholeWithoutADevice) {
    Drawing::Open({.place = Drawing::Place::Memory, .width = 1200, .height = 768});
    camera->targetTexture = nullptr;
    // Makes the view 7.68 units high, 100 pixels to a unit. The wall, at 200 to a unit, is 12 x
    // 7.68 and just fills the screen.
    camera->orthographicSize = 3.84f;
    Ref<Texture2D> wall = Texture2D::Make(2400, 1536);
    // Each pixel tells its own place, so a shifted or missing part shows as a wrong number. The
    // highest, 2399 / 10 = 239, still fits a byte.
    for (int y = 0; y < 1536; ++y)
        for (int x = 0; x < 2400; ++x)
            wall->SetPixel(x, y, {static_cast<std::uint8_t>(x / 10), static_cast<std::uint8_t>(y / 10), 0});
    MakeSprite(Sprite::Make(*wall, {}, {0.5f, 0.5f}, 200));
    camera->Render();
    for (int x : {10, 300, 700, 1190})
        for (int y : {10, 300, 500, 750}) {
            Color32 pixel;
            const SDL_Rect place{x, y, 1, 1};
            SDL_RenderReadPixels(Device::Get(), &place, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
            // Two pixels of the wall fall on one of the screen: column 700 shows the wall's 1400,
            // whose red is 140. SDL counts rows from the top and the wall from the bottom, hence
            // 768 - y.
            EXPECT_NEAR(pixel.r, x / 5, 1);
            EXPECT_NEAR(pixel.g, (768 - y) / 5, 1);
        }
    Drawing::Close();
}

// Half of a wide screen, say. What is drawn and what is touched keep to the same middle.
TEST_F(Drawing_, ANarrowWindowGetsABorderAboveAndBelow) {
    Drawing::Open({.place = Drawing::Place::Memory, .width = 80, .height = 100, .narrowest = 4.f / 3});
    // A width of 80 at a ratio of 4 to 3 allows a height of 60. The other 40 rows become two
    // borders of 20.
    EXPECT_EQ(Drawing::GetScreenSize(), Vector2Int(80, 60));
    camera->targetTexture = nullptr;
    camera->orthographicSize = 3;
    // At 10 pixels to a unit this square fills the upper left corner of the picture, which is rows
    // 20 to 29 of the window.
    MakeSprite(MakeSquare(), Red, {-3.5f, 2.5f});
    Drawing::Draw();
    const auto isRed = [](int x, int y) {
        Color32 pixel;
        const SDL_Rect place{x, y, 1, 1};
        // Null sets the viewport back to the whole target, so that rows in the border can be read
        // as well.
        SDL_RenderSetViewport(Device::Get(), nullptr);
        SDL_RenderReadPixels(Device::Get(), &place, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
        return pixel == Red;
    };
    EXPECT_TRUE(isRed(2, 22));
    EXPECT_FALSE(isRed(2, 17));
    Drawing::Close();
}

// As they come from a real window, of which they tell a share.
TEST_F(Drawing_, TouchesFollowThePictureInANarrowWindow) {
    // Set before Open(), as SDL looks at these hints when it creates the window's surface and
    // renderer.
    for (const char* hint : {SDL_HINT_RENDER_DRIVER, SDL_HINT_FRAMEBUFFER_ACCELERATION})
        SDL_SetHint(hint, "software");  // graphics drivers leak
    Drawing::Open({.place = Drawing::Place::Hidden, .width = 80, .height = 100, .narrowest = 4.f / 3});
    Drawing::Draw();
    // Sends a finger through SDL's event queue and takes out just that kind of event, then asks
    // where it lies in the picture. The shares are of the window, with y downwards.
    const auto touch = [](float y) {
        SDL_Event event{};
        event.type = SDL_FINGERDOWN;
        event.tfinger.x = 0.25f;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
        SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_FINGERDOWN, SDL_FINGERDOWN);
        return Drawing::ToScreen({event.tfinger.x, event.tfinger.y});
    };
    // A share of 0.3 is row 30 of 100, which is 10 below the upper border. Counted from the bottom
    // of the 60 rows that is 50.
    EXPECT_NEAR(touch(0.3f).value().x, 20, 0.01f);
    EXPECT_NEAR(touch(0.3f).value().y, 50, 0.01f);
    EXPECT_NEAR(touch(0.7f).value().y, 10, 0.01f);
    // Rows 10 and 90 lie in the borders, where there is no picture to touch.
    EXPECT_EQ(touch(0.1f), std::nullopt);
    EXPECT_EQ(touch(0.9f), std::nullopt);
    Drawing::Close();
}
