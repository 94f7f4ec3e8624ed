/*
 * Checks when the shadow below a thing is switched on: while it stands on a pile, the floor or the
 * lawn, and not while it is held, hangs on a branch or sits on a narrow cushion. Things are moved
 * as a player would, and then their child named Shadow is asked.
 */
#include "framework/core/GroundShadow.h"
#include "framework/menus/CharacterPosed.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuManager.h"
#include "tests/assets/BigRoom.h"

namespace {

class Shadows : public BigRoom {
protected:
    Shadows() : BigRoom("kitchen") {}

    static bool HasShadow(const std::string& thing) {
        return Find(thing).GetTransform().Find("Shadow")->GetGameObject().IsActive();
    }
};

}  // namespace

TEST_F(Shadows, LieBelowWhateverStandsHoweverItCameThere) {
    EXPECT_TRUE(HasShadow("dish-4")) << "on its pile";
    Put("dish-4", {34, 3});
    EXPECT_TRUE(HasShadow("dish-4")) << "on the floor";
    Put("dish-4", MiddleOf("dish-3"));
    EXPECT_EQ(HolderOf("dish-4"), "Stack");
    EXPECT_TRUE(HasShadow("dish-4")) << "on its pile again";

    // The apple is used up rather than moved, and gets 32 seconds to grow back.
    Find("apple").GetComponent<Draggable>()->DestroyMe(false, true, true);
    Play(32);
    EXPECT_TRUE(HasShadow("apple")) << "after it grew back";
    Hold("apple", {0, 5});
    EXPECT_FALSE(HasShadow("apple")) << "in the hand";
    LetGo();

    GoTo("garden");
    GameObject& fruit = Find("tree-apple(Clone)");
    // Kept from before the picking, so that the same shadow is asked on the branch and on the
    // lawn.
    const GameObject& shadow = fruit.GetTransform().Find("Shadow")->GetGameObject();
    EXPECT_FALSE(shadow.IsActive()) << "on its branch";
    Hold(fruit.GetComponent<Draggable>()->draggableCollider->GetBounds().Center(), {-12, 1});
    LetGo();
    EXPECT_TRUE(shadow.IsActive()) << "on the lawn";

    GoTo("beach");
    Put("bucket", PositionOf(Find("Right Seat")) + Vector2{0, 0.5f});
    EXPECT_EQ(HolderOf("bucket"), "Right Arm");
    EXPECT_FALSE(HasShadow("bucket")) << "on a narrow cushion";
}

TEST_F(Shadows, AreInNoPhotographOfWhoWasNeverOut) {
    for (CharacterController* who :
         ManagerRunner::Find<MenuManager>()->menuCharacter->GetLoadedCharacters()) {
        if (who->GetGameObject().IsActiveInHierarchy()) continue;
        // Nothing reads it, but it has to live until the shadows below were looked at.
        const CharacterPosed posed(*who);
        for (const auto* thing : who->GetGameObject().GetComponentsInChildren<GroundShadow>())
            EXPECT_FALSE(thing->shadow->IsActive()) << thing->GetName() << " of " << who->GetName();
    }
}
