/*
 * Checks that the buttons around a character can be seen and touched wherever she stands. Each
 * test goes to the playroom, places the characters, opens the ring by code or by a tap, and lets
 * time pass before it looks. The room is shared by all steps of a test, so a ring that was opened
 * or a view that has slid carries over into the next step.
 */
#include "engine/drawing/SortingGroup.h"
#include "engine/ui/Graphic.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/Clickable.h"
#include "framework/core/ContextMenu.h"
#include "framework/core/InputManager.h"
#include "framework/world/DailyGiftManager.h"
#include "tests/assets/RealHouse.h"

namespace {

// The girl in the playroom, with the boy right in front of her.
class RingInReach : public RealHouse {
protected:
    void PlaceThem(Vector2 at) {
        for (const char* who : {"girl", "boy"}) Find(who).GetTransform().SetPosition(at);
        Find("girl").GetComponent<SortingGroup>()->sortingOrder = 1;
        Find("boy").GetComponent<SortingGroup>()->sortingOrder = 2;
    }
    static ContextMenu& GetRing() {
        return *Find("girl").GetComponent<CharacterController>()->GetContextMenu();
    }
    // A button must lie within the view, give or take 0.01, have no panel over its middle and be
    // what a touch there finds. Panels are looked up by screen point, objects by room point.
    static void ExpectButtonsInReach() {
        const Rect view = Camera::GetMain()->GetView();
        EXPECT_TRUE(GetRing().isOpen);
        for (const ContextMenu::Module& module : GetRing().modules) {
            if (!module.interactionBase->GetGameObject().IsActive()) continue;
            SCOPED_TRACE(module.interactionBase->GetName());
            const Rect look = module.interactionBase->GetComponent<SpriteRenderer>()->GetBounds();
            EXPECT_GE(look.x, view.x - 0.01f);
            EXPECT_GE(look.y, view.y - 0.01f);
            EXPECT_LE(look.Max().x, view.Max().x + 0.01f);
            EXPECT_LE(look.Max().y, view.Max().y + 0.01f);
            EXPECT_FALSE(Graphic::FindAt(OnScreen(look.Center()))) << "a panel lies over it";
            auto* touched = ManagerRunner::Find<InputManager>()->GetObjectAtPosition(look.Center());
            EXPECT_EQ(touched, module.interactionBase->GetComponent<Clickable>());
        }
    }
};

}  // namespace

TEST_F(RingInReach, WhereverSomebodyStands) {
    for (const Vector2Int screen : {Vector2Int{1366, 768}, {1024, 768}, {1600, 720}}) {
        Drawing::SetScreenSize(screen);
        GoTo("playroom");
        LookAt(0);
        const Rect view = Camera::GetMain()->GetView();
        for (const Vector2 at : {Vector2{view.x, 4}, {view.x, 1}, {view.Max().x, 4}, {view.Max().x, 1}}) {
            SCOPED_TRACE(testing::Message() << screen.x << " pixels wide, at " << at.x << ", " << at.y);
            LookAt(0);  // the room has slid for the one before
            PlaceThem(at);
            GetRing().Open();
            Play(1.5f);
            ExpectButtonsInReach();
            // Of the four places only {view.x, 4} passes both tests, as view.x is left of 0. The
            // ring has to shift sideways there and stay unshifted at the other three.
            const bool isBesidePanel = at.x < 0 && at.y > 2;
            EXPECT_EQ(std::abs(GetRing().modules[0].shift.x) > 0.1f, isBesidePanel) << "whose ring is it?";
            GetRing().Close();
            Play(1);
        }
    }
}

TEST_F(RingInReach, ComesAlongWhileTheRoomSlides) {
    GoTo("playroom");
    LookAt(0);
    PlaceThem({0, 1});
    GetRing().Open();
    Play(1.5f);
    for (const float by : {0.5f, -1.f}) {
        Hold({0, 7.5f}, {by, 7.5f});  // the room comes along, so the finger goes much further
        LetGo(1);
        EXPECT_GT(std::abs(Camera::GetMain()->GetView().Center().x), 4);
        ExpectButtonsInReach();
    }
    Tap({Camera::GetMain()->GetView().Center().x, 7.5f});
    EXPECT_FALSE(GetRing().isOpen) << "the room was only tapped";
    GetRing().Open();
    Play(1.5f);
    const Vector2 wall{Camera::GetMain()->GetView().Center().x, 7.5f};
    // The drag goes on the way the view has already slid: with the view right of 0 the finger
    // moves left, which takes it still further from the girl at 0.
    Hold(wall, wall + Vector2{wall.x < 0 ? 1.f : -1.f, 0});
    EXPECT_FALSE(GetRing().isOpen) << "she is out of sight";
}

TEST_F(RingInReach, GoesWhenSomebodyIsTakenWhileItOpens) {
    GoTo("playroom");
    LookAt(0);
    // With the boy gone, the tap at {0, 3} reaches the girl. It lasts so briefly that her ring is
    // still moving when she is taken.
    Find("boy").SetActive(false);
    Find("girl").GetTransform().SetPosition({0, 1});
    Tap({0, 3}, 0.2f);
    EXPECT_TRUE(GetRing().IsMoving());
    Hold({0, 3}, {1, 3});
    Play(1);
    EXPECT_FALSE(GetRing().isOpen);
    LetGo(1);
}

TEST_F(RingInReach, GoesWhenTheGiftsOfTheDayCoverTheRoom) {
    ManagerRunner::Find<DailyGiftManager>()->enableDailyGifts = true;
    GoTo("playroom");
    LookAt(0);
    PlaceThem({0, 1});
    GetRing().Open();
    Play(1.5f);
    ASSERT_TRUE(GetRing().isOpen);
    const GameObject& panel = Find("daily-gifts(Clone)");
    // Waits in steps of a second, 30 at most, and stops as soon as the panel shows.
    for (int second = 0; second < 30 && !panel.IsActiveInHierarchy(); ++second) Play(1);
    EXPECT_FALSE(GetRing().isOpen);
}
