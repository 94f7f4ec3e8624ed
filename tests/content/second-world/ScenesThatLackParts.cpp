/*
 * Runs components in scenes where a part was left out and checks what comes of it: an error in the
 * log, an exception, or a colour to fall back on.
 */
#include "content/second-world/VelmoraSecodTotemsv2.h"
#include "content/second-world/VelmoraSecondCanvasManagerMG.h"
#include "content/second-world/VelmoraSecondFairyStore.h"
#include "framework/core/DraggableSocketHandler.h"
#include "tests/Game.h"

class ScenesThatLackParts : public Game {
protected:
    // Set for the whole fixture, since the first test causes an error in the log on purpose.
    ScenesThatLackParts() { errorsExpected = true; }
};

// Whoever builds the room reads what it is, and the game goes on.
TEST_F(ScenesThatLackParts, AreToldSoByName) {
    auto& store = GameObject::Make("Chest").AddComponent<VelmoraSecondFairyStore>();
    // Tinker has no LineRenderer, and the message has to name it as well as Chest, whose component
    // asked for it.
    store.fairy = &GameObject::Make("Tinker").GetTransform();  // out already, with no road to fly
    Play(0.1f);
    EXPECT_TRUE(log.Has(LogLevel::Error, "A missing LineRenderer of Tinker was used [Chest"));

    auto& fade = GameObject::Make("Fade").AddComponent<VelmoraSecondCanvasManagerMG>();
    // Called straight from the test, so the exception arrives here, whereas the chest ran within
    // Play, which returned and left an entry in the log.
    EXPECT_THROW(fade.FadeTransition(true), std::logic_error);
}

TEST_F(ScenesThatLackParts, AGemWithoutAWordIsYellow) {
    auto& totems = GameObject::Make("Totems").AddComponent<VelmoraSecodTotemsv2>();
    GameObject& mouth = GameObject::Make("Mouth");
    GameObject& gem = GameObject::Make("Gem", mouth.GetTransform());
    gem.AddComponent<Draggable>();
    gem.AddComponent<DraggableSocketHandler>();
    // Mouth, gem and colour entry are in place before the first Play, as the colour is checked
    // right after it.
    totems.spawningPoint = &mouth.AddComponent<Socket>();
    totems.colorList = {{}};
    Play(0.1f);
    EXPECT_EQ(totems.spawnedDraggableColor, VelmoraSecodTotemsv2::Colors::yellow);
}
