/*
 * Opens and closes a ring of three buttons around a toy and checks where they go, when they can be
 * tapped and what a call in mid-movement does. The fixture builds the ring, tests then call Open,
 * let time pass and tap a button where it is at that moment. The diary shows which taps got
 * through.
 */
#include "framework/core/ContextMenu.h"
#include "tests/framework/Diary.h"
#include "tests/framework/Playroom.h"

namespace {

using Lines = std::vector<std::string>;

// Three buttons around a toy, two units away.
class Rings : public Playroom {
protected:
    Rings() {
        // The ring must not start before its three modules are in the list.
        HooksHeld held;
        Draggable& toy = MakeToy({0, 1.5f});
        GameObject& object = GameObject::Make("Menu", toy.GetTransform());
        menu = &object.AddComponent<ContextMenu>();
        menu->sequencing = 0;
        for (int i = 0; i < 3; ++i) {
            GameObject& button = MakeBox("button", {}, {0.8f, 0.8f}, true);
            button.GetTransform().SetParent(&object.GetTransform(), false);
            button.AddComponent<SortingGroup>();
            button.AddComponent<Clickable>();
            auto& module = menu->modules.emplace_back();
            module.interactionBase = &button.AddComponent<ContextMenuClickable>();
            // Gives the places -2, 0 and 2 side by side, two units up.
            module.position = {2.f * (i - 1), 2, 0};
            diary.Follow("tap " + std::to_string(i), module.interactionBase->OnTap);
        }
    }
    void TapButton(int index) {
        Press(menu->modules[index].interactionBase->GetTransform().GetPosition());
        Release();
    }

    // Made before the constructor's body runs, which needs it for Follow.
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    ContextMenu* menu;
};

}  // namespace

TEST_F(Rings, OpenFromOnePlaceAndGoBackThere) {
    Play(1);
    const Transform& button = menu->modules[0].interactionBase->GetTransform();
    const Vector3 home = button.GetPosition();
    menu->Open();
    Play(1);
    EXPECT_TRUE(menu->isOpen);
    EXPECT_NEAR(button.GetLocalPosition().x, -2, 0.01f);
    EXPECT_NEAR(button.GetLocalPosition().y, 2, 0.01f);
    // A tap also closes the ring, so there is no call to Close before the next checks.
    TapButton(0);
    EXPECT_EQ(diary.lines, Lines{"tap 0"});
    diary.lines.clear();
    Play(1);
    EXPECT_FALSE(menu->isOpen);
    EXPECT_NEAR(button.GetPosition().x, home.x, 0.01f);
    TapButton(0);
    EXPECT_EQ(diary.lines, Lines{}) << "a closed ring can't be tapped";
}

TEST_F(Rings, AForcedCloseInMidOpeningStaysClosed) {
    Play(1);
    menu->Open();
    Play(menu->duration / 2);
    menu->Close(0, true, true);
    // Long enough for what is left of the opening to show itself, if the forced close had not
    // ended it.
    Play(2);
    EXPECT_FALSE(menu->isOpen);
    EXPECT_FALSE(menu->IsMoving());
    menu->Open();
    Play(1);
    EXPECT_TRUE(menu->isOpen);
}

TEST_F(Rings, ADisabledButtonStaysSilent) {
    // The first round disables the button before the ring opens, the second enables it first and
    // disables it halfway through the movement.
    for (const bool inFlight : {false, true}) {
        Play(1);
        menu->ChangeButtonState(1, inFlight, true);
        menu->Open();
        Play(menu->duration / 2);
        menu->ChangeButtonState(1, false, true);
        Play(1);
        TapButton(1);
        EXPECT_EQ(diary.lines, Lines{}) << inFlight;
        // A disabled button is silent but still shown, so its object stays active.
        EXPECT_TRUE(menu->modules[1].interactionBase->GetGameObject().IsActive());
    }
}

TEST_F(Rings, CloseAtATouchElsewhereAlsoWhileTheyOpen) {
    MakeToy({5, 1.5f});
    menu->sequencing = 0.3f;
    // The first wait ends while the buttons are still on their way, the second when they are in
    // place.
    for (const float wait : {0.3f, 2.f}) {
        Play(2);
        menu->Open();
        Play(wait);
        Press({5, 1.5f});
        Release();
        Play(2);
        EXPECT_FALSE(menu->isOpen) << wait;
        EXPECT_FALSE(menu->modules[0].interactionBase->GetGameObject().IsActive()) << wait;
    }
}
