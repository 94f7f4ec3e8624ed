/*
 * Loads the sample panel, draws it on a small screen and judges it by its pixels: a text, ring or
 * button counts as shown if enough of its area has the expected colour. Then it clicks and scrolls
 * by raw input in screen coordinates. Shares are used instead of exact pictures, so small
 * differences in drawing don't matter.
 */
#include "engine/assets/SceneFile.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Graphic.h"
#include "framework/texts/LocalizationSettings.h"
#include "tests/Screen.h"

namespace {

// The sample as it looks on a screen of half the usual size.
class PanelSample : public Screen {
protected:
    PanelSample() : Screen(683, 384) {
        LocalizationSettings::GetInstance()->SelectLanguage(Language::English);
        sheet = SceneFile::Load("samples/panel").GetRoots()[1]->GetTransform().Find("Sheet");
        Play(0.1f);
    }

    Vector2 PixelOf(const std::string& path) const {
        return Camera::GetMain()->WorldToScreen(sheet->Find(path)->GetPosition());
    }
    // The share of the pixels within a graphic that have about this colour.
    float Share(const std::string& path, Color32 color) const {
        const Ref<Texture2D> picture = Look();
        const Rect bounds = sheet->Find(path)->GetComponent<Graphic>()->GetBounds();
        const Vector2 from = Camera::GetMain()->WorldToScreen(bounds.Min()),
                      to = Camera::GetMain()->WorldToScreen(bounds.Max());
        int count = 0, fitting = 0;
        for (int x = static_cast<int>(from.x); x < static_cast<int>(to.x); ++x)
            for (int y = static_cast<int>(from.y); y < static_cast<int>(to.y); ++y, ++count) {
                const Color32 at = picture->GetPixel(x, y);
                fitting +=
                    std::abs(at.r - color.r) + std::abs(at.g - color.g) + std::abs(at.b - color.b) < 30;
            }
        return static_cast<float>(fitting) / static_cast<float>(count);
    }
    // Time passes after each event, so that the interface meets press, move and release in
    // different frames.
    void Drag(Vector2 from, Vector2 to) {
        Input::Down(0, from);
        Play(0.05f);
        Input::Move(0, to);
        Play(0.3f);
        Input::Up(0);
        Play(0.1f);
    }

    Ref<Transform> sheet;
};

constexpr Color32 Brown{0x6E, 0x43, 0x34}, Paper{0xFF, 0xF8, 0xEC}, Orange{0xF9, 0x91, 0x3D},
    Yellow{0xFF, 0xDB, 0x6B}, Ice{0xD6, 0xF0, 0xFF};

}  // namespace

TEST_F(PanelSample, ShowsTextsButtonsARingAndAListToScroll) {
    const float title = Share("Title", Brown);
    EXPECT_GT(title, 0.05f);
    EXPECT_GT(Share("Title", Paper), 0.6f);
    EXPECT_GT(Share("Ring", Orange), 0.2f);
    EXPECT_GT(Share("Buttons/Duck Button", Yellow), 0.05f);
    EXPECT_GT(Share("Frame", Ice), 0.2f);

    // A drag that ends where it began is a click.
    Drag(PixelOf("Buttons/Duck Button"), PixelOf("Buttons/Duck Button"));
    EXPECT_LT(Share("Title", Brown), title * 0.7f);  // a shorter text

    const Vector2 duck = PixelOf("Frame/List/Toys/Duck");
    // The list has to follow the finger by the same 60 pixels, give or take 2.
    Drag(duck, duck + Vector2{0, 60});
    EXPECT_NEAR(PixelOf("Frame/List/Toys/Duck").y, duck.y + 60, 2);
}
