/*
 * Loads scenes over many frames while the game goes on, and checks when they open and what becomes
 * of the scenes already there. The fixture writes a scene too large for one frame; the tests begin
 * to load it and then step the engine by hand, as the loading moves on with the frames. A scene
 * appears in one piece at the end, and a file that can't be read is refused at the start.
 */
#include "engine/assets/SceneLoading.h"

#include "engine/ui/ScrollView.h"
#include "tests/GameWithFiles.h"

namespace {

class SceneLoadings : public GameWithFiles {
protected:
    SceneLoadings() {
        for (int i = 0; i < 500; ++i)
            objects +=
                R"({"name": "post", "BoxCollider2D": {"size": [1, 2]}, "HingeJoint2D": {"connectedBody": "last"}},)";
        Write("scenes/park.json", "{\"objects\": [" + objects + R"({"name": "last", "Rigidbody2D": {}}]})");
    }
    static void PlayFrame() { Engine::Step(1 / 60.f); }

    std::string objects;  // enough for some frames
};

}  // namespace

TEST_F(SceneLoadings, TakeSomeFramesAndOpenWhenAllIsThere) {
    auto loading = SceneLoading::Begin("park");
    int frames = 0;
    for (float before = -1; !loading->IsDone(); ++frames) {
        EXPECT_FALSE(Scene::Find("park"));
        // Progress may stand still from one frame to the next but not fall; the small margin
        // allows for rounding.
        EXPECT_GT(loading->GetProgress(), before - 1e-6f);
        before = loading->GetProgress();
        PlayFrame();
    }
    EXPECT_GT(frames, 5);
    EXPECT_EQ(loading->GetProgress(), 1);
    ASSERT_TRUE(Scene::Find("park"));
    EXPECT_EQ(Scene::Find("park")->GetRoots().size(), 501u);
}

TEST_F(SceneLoadings, FindWhatLiesOnAPanel) {
    Write(
        "scenes/menu.json",
        R"({"objects": [{"name": "menu", "Canvas": {}, "children": [{"name": "row", "RectTransform": {}}]},)" +
            objects + R"({"name": "last", "Rigidbody2D": {}, "ScrollView": {"content": "menu/row"}}]})");
    auto loading = SceneLoading::Begin("menu");
    while (!loading->IsDone()) PlayFrame();
    // The panel comes first in the file and the view that needs it last, so the reference has to
    // hold across the frames between them.
    EXPECT_TRUE(Scene::Find("menu")->GetRoots().back()->GetComponent<ScrollView>()->content);
}

TEST_F(SceneLoadings, WaitUntilTheyMayTakeThePlaceOfOthers) {
    Ref<GameObject> gone = &GameObject::Make("spinner"), lasting = &GameObject::Make("services");
    // Objects in the lasting scene stay when others are replaced, which is checked against the
    // spinner at the end.
    Scene::Lasting().Take(*lasting);
    auto loading = SceneLoading::Begin("park", SceneLoading::Place::InsteadOfOthers);
    loading->allowActivation = false;
    for (int frame = 0; frame < 100; ++frame) PlayFrame();
    // Without leave to open, the loading waits at 0.9 however many frames pass, and the old scene
    // stays as it was.
    EXPECT_FLOAT_EQ(loading->GetProgress(), 0.9f);
    EXPECT_TRUE(gone && !Scene::Find("park"));

    loading->allowActivation = true;
    PlayFrame();
    EXPECT_TRUE(loading->IsDone() && lasting && !gone);
    EXPECT_EQ(Scene::GetActive().GetName(), "park");
}

TEST_F(SceneLoadings, EndWhenTheGameDoes) {
    auto loading = SceneLoading::Begin("park");
    PlayFrame();
    // Whoever waits for the loading must not wait forever, so a reset in the middle of it counts
    // as its end.
    Engine::Reset();
    PlayFrame();
    EXPECT_TRUE(loading->IsDone());
}

TEST_F(SceneLoadings, LeaveTheOpenScenesWhenTheirFileCantBeRead) {
    const Ref<GameObject> there = &GameObject::Make("spinner");
    Write("scenes/broken.json", R"({"objects": [{"name": )");
    Write("scenes/other.json", R"({"type": "Room"})");
    // No file, a text that breaks off, and whole JSON that isn't a scene.
    for (const char* name : {"nowhere", "broken", "other"}) {
        EXPECT_ANY_THROW(SceneLoading::Begin(name, SceneLoading::Place::InsteadOfOthers)) << name;
        // A frame more, to see that the failed beginning left nothing behind that would close the
        // open scene later.
        PlayFrame();
        EXPECT_TRUE(there);
    }
}
