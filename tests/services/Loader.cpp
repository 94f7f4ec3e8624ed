/*
 * Follows the start of the app from the loader scene to the house, and checks the progress shown,
 * the services, the data folder and the request for permission. StartApp resets the engine and
 * loads the scene; ComesToTheHouse then steps frames until a room manager has settled in a room.
 * The permission test puts its own object in place of the system and leads the popup by taps and
 * replies. Stored settings outlast StartApp, and the later parts of that test depend on it.
 */
#include "engine/assets/Assets.h"
#include "engine/device/StoredSettings.h"
#include "framework/menus/MenuManager.h"
#include "framework/texts/LocalizedText.h"
#include "services/start/GameInformations.h"
#include "services/start/PermissionHandler.h"
#include "services/start/ServicesManager.h"
#include "services/start/TaskManager.h"
#include "services/web/LocalData.h"
#include "tests/assets/RealHouse.h"

// The way that players come in.
class Loader : public RealHouse {
protected:
    void StartApp() {
        Engine::Reset();
        Assets::Load("settings.json");
        SceneFile::Load("loader");
    }
    // False when nobody lets us in.
    static bool ComesToTheHouse() {
        // Gives up after 600 steps of a sixtieth, ten seconds of game time.
        for (int frame = 0; frame < 600; ++frame) {
            Engine::Step(1 / 60.f);
            const auto* manager = ManagerRunner::Find<RoomManager>();
            if (manager && manager->GetCurrentRoom() && !manager->IsSwitching()) return true;
        }
        return false;
    }
};

TEST_F(Loader, OpensTheHouseWithItsServices) {
    StartApp();
    const Ref<GameObject> progress = &Find("Progress");
    std::set<std::string> seen;
    // The text is read before the first step, or "0%" could be missed. The loop ends early once
    // the progress object is gone and the reference turns empty.
    for (int frame = 0; progress && frame < 600; ++frame) {
        seen.insert(progress->GetComponent<TextBox>()->text);
        Engine::Step(1 / 60.f);
    }
    EXPECT_TRUE(seen.contains("0%") && seen.contains("100%"));
    ASSERT_TRUE(ComesToTheHouse());
    EXPECT_EQ(ManagerRunner::Find<RoomManager>()->GetCurrentRoom()->GetName(), "menu");
    EXPECT_TRUE(TaskManager::Instance && ServicesManager::Instance->IsInitialized);
    EXPECT_EQ(LocalData::GetPath(), saves / "data/PlayWorlds/1559588889/");
    EXPECT_TRUE(std::filesystem::is_directory(LocalData::GetPath()));
}

TEST_F(Loader, SaysWhenSavesLieElsewhere) {
    errorsExpected = true;
    StartApp();
    // Set after the scene is loaded but before the first step, so the start itself meets the
    // differing name.
    GameInformations::GetInstance()->AppGroup = "Others";
    ASSERT_TRUE(ComesToTheHouse());
    EXPECT_TRUE(log.Has(LogLevel::Warning, "name different groups"));
}

TEST_F(Loader, AsksForTheFolderUntilItMayHaveIt) {
    struct System : SystemPermissions {
        // The object lives on the test's stack, so it withdraws itself even when an ASSERT ends
        // the test early.
        ~System() override { Port<SystemPermissions>::Set(nullptr); }
        bool IsPermitted(const std::string& permission) override {
            EXPECT_EQ(permission, "android.permission.WRITE_EXTERNAL_STORAGE");
            return isPermitted;
        }
        bool IsBlocked(const std::string&) override { return isBlocked; }
        // Keeps the callback and answers nothing, so the test chooses the moment by calling Reply.
        // When broken, it throws before it keeps anything.
        void Request(const std::string&, Callback<void(Answer)> answer) override {
            if (isBroken) throw std::runtime_error("the bridge is broken");
            pending = std::make_unique<Callback<void(Answer)>>(answer);
        }
        void Reply(Answer answer) { (*pending)(answer); }

        bool isPermitted = false, isBlocked = true, isBroken = false;
        std::unique_ptr<Callback<void(Answer)>> pending;
    } system;
    Port<SystemPermissions>::Set(&system);
    const auto says = [] { return Find("Message").GetComponent<LocalizedText>()->GetKey(); };
    const auto tapOk = [] { Tap(PositionOf(Find("Ok"))); };
    using Answer = SystemPermissions::Answer;

    StartApp();
    EXPECT_FALSE(ComesToTheHouse());
    EXPECT_EQ(says(), "permission_popup_msg_2");  // whatever the system says of a build that never asked
    tapOk();
    system.Reply(Answer::Deny);
    EXPECT_EQ(says(), "permission_popup_msg_1");
    errorsExpected = system.isBroken = true;
    tapOk();
    // A request that throws leaves the message as it was, and Ok can be tapped again.
    EXPECT_EQ(says(), "permission_popup_msg_1");
    system.isBroken = false;
    tapOk();
    system.Reply(Answer::DenyAndNeverAskAgain);
    EXPECT_EQ(says(), "permission_popup_msg_0");
    EXPECT_FALSE(Find("Permission").GetTransform().Find("Ok")->GetGameObject().IsActive());
    // With Ok gone, Exit stands in line with the message.
    EXPECT_FLOAT_EQ(PositionOf(Find("Exit")).x, PositionOf(Find("Message")).x);
    // The old callback is still held and can be called once more, but a late Allow must not open
    // the way.
    system.Reply(Answer::Allow);  // nobody asked
    EXPECT_FALSE(ComesToTheHouse());

    StartApp();
    EXPECT_FALSE(ComesToTheHouse());
    EXPECT_EQ(says(), "permission_popup_msg_0");  // at once, now that this build has asked

    // The stored value counts, not just its presence: with this one the first message returns,
    // although the system still reports the permission as blocked.
    StoredSettings::Set("ASKED_PERMISSION_WRITE_EXTERNAL_STORAGE", 366);  // another build
    StartApp();
    Play(1);
    EXPECT_EQ(says(), "permission_popup_msg_2");
    tapOk();
    system.Reply(Answer::Allow);
    // The answer alone lets the player in, as isPermitted is still false.
    EXPECT_TRUE(ComesToTheHouse());
}
