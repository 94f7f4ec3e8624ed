/*
 * Checks that moving toys between rooms loses and doubles none of them, even if the process dies
 * after any single change to the files. An AppRun stands for one start of the app: it settles what
 * the last run left, then rooms are entered, changed and left. The test repeats the same move in a
 * forked child that is stopped one change later each time, and the parent then counts the toys of
 * all rooms in a fresh run.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "engine/Application.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomSaver.h"
#include "tests/Game.h"

namespace {

constexpr int Kitchen = 1, Garden = 2, Attic = 3;

// Listens for toys that were moved to a room and takes responsibility for them by answering true.
struct Keeper : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Keeper"};
    static void Describe(Description<Keeper>& type) { type.Extends<Component>(); }
    bool Keep(GameObject*, std::uint32_t, bool) { return true; }
};

// A run of the app over real files. Several can follow each other in one test.
struct AppRun {
    AppRun() {
        SerializationMappings::Initialize();
        FrameworkDirectories::Reset();
        saves.GameGroup = "group";
        saves.HandleAwake(runner);
        // The loaded identifiers replace the whole manager, so the counter can only be raised
        // after that. Otherwise the raise would be lost with the old object.
        rooms.GetIdentifierManager() = saves.LoadIdentifierManager();
        rooms.GetIdentifierManager().RaiseCounter(RoomFiles::Settle(saves, sandbox));
    }
    ~AppRun() {
        while (!Scene::GetOpen().empty()) Scene::Close(*Scene::GetOpen().front());
    }

    Scene& Enter(int room) {
        RoomSaver saver(saves, rooms, room, sandbox);
        // Has to be registered before LoadUnlinked below, which is where arriving toys are handed
        // out.
        saver.handledUnlinked += {&keeper, &Keeper::Keep};
        const std::string name = std::to_string(room);
        // A room that was never saved starts as an empty scene, as the attic does at first.
        Scene& saved = saver.IsRoomSaved() ? saver.Load(name) : Scene::Open(name);
        saver.LoadUnlinked(saved);
        return saved;
    }
    void Leave(int room, Scene& scene) {
        RoomSaver(saves, rooms, room, sandbox).Save(scene);
        Scene::Close(scene);
    }

    // The backstage scene is not among those the destructor closes, so a later run in the same
    // process finds the runner there and uses it again. The fields are set up in this order before
    // the constructor's body, and keeper needs runner.
    ManagerRunner& runner =
        Scene::Backstage().GetRoots().empty()
            ? GameObject::Make("runner", &Scene::Backstage()).AddComponent<ManagerRunner>()
            : *Scene::Backstage().GetRoots()[0]->GetComponentInChildren<ManagerRunner>(true);
    Keeper& keeper = runner.GetGameObject().AddComponent<Keeper>();
    SaveManager& saves = *New<SaveManager>();
    RoomManager& rooms = *New<RoomManager>();
    FileSandbox sandbox;
};

class RoomSaves : public Game {
protected:
    RoomSaves() {
        // The process number keeps test processes that run side by side out of each other's files.
        // A forked child inherits the finished path and so works in its parent's folder.
        folder = std::filesystem::temp_directory_path() / ("rooms" + std::to_string(getpid()));
        Application::SetPersistentDataPath(folder / "data/app/files");
    }
    ~RoomSaves() override {
        std::filesystem::remove_all(folder);
        FrameworkDirectories::Reset();
        Application::SetPersistentDataPath("");
    }

    // Every toy of every room, by name, after a new start.
    static std::multiset<std::string> TakeStock() {
        // A multiset is needed here: with a plain set, a toy saved in two rooms would look the
        // same as one saved once.
        std::multiset<std::string> toys;
        AppRun run;
        for (int room : {Kitchen, Garden, Attic}) {
            Scene& scene = run.Enter(room);
            for (GameObject* toy : scene.GetRoots()) toys.insert(toy->GetName());
            // Closed without Leave, so looking at a room does not save it again.
            Scene::Close(scene);
        }
        return toys;
    }

    std::filesystem::path folder;
};

using Toys = std::multiset<std::string>;

}  // namespace

TEST_F(RoomSaves, AKillAtAnyMomentLeavesEveryToyInOnePlace) {
    {
        // The run lives in a block of its own, because TakeStock starts another one and two must
        // not overlap.
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        GameObject::Make("cup", &kitchen);
        GameObject::Make("spoon", &kitchen);
        run.Leave(Kitchen, kitchen);
        Scene& garden = run.Enter(Garden);
        GameObject::Make("ball", &garden);
        run.Leave(Garden, garden);
    }
    const Toys all{"ball", "cup", "spoon"};
    EXPECT_EQ(TakeStock(), all);
    // Lies beside the folder and not in it, so it survives when the folder is removed and can
    // restore the same start for each round.
    const auto before = folder.string() + ".before";
    std::filesystem::copy(folder, before, std::filesystem::copy_options::recursive);

    // Static, so that the lambda below can count without a capture.
    static int changesLeft;
    int changes = 0;
    // Round 0 stops the child after its first change, round 2 after its third. The loop ends with
    // the first round in which the child gets through to the end.
    for (bool wasKilled = true; wasKilled; ++changes) {
        std::filesystem::remove_all(folder);
        std::filesystem::copy(before, folder, std::filesystem::copy_options::recursive);
        pid_t child = fork();
        if (child == 0) {  // the cup is carried into the garden, the spoon to where nobody was yet
            changesLeft = changes;
            // Set before the run is created, so that changes made while the app starts are counted
            // too. Leaving by _exit runs no destructors, which is as abrupt as a kill and keeps
            // the child from removing the folder its parent still needs.
            FileSandbox::afterEachChange = [] {
                if (changesLeft-- == 0) _exit(1);
            };
            AppRun run;
            Scene& kitchen = run.Enter(Kitchen);
            RoomSaver saver(run.saves, run.rooms, Kitchen, run.sandbox);
            for (GameObject* toy : kitchen.GetRoots())
                saver.MoveGameObjectToRoom(*toy, toy->GetName() == "cup" ? Garden : Attic);
            run.Leave(Kitchen, kitchen);
            _exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        wasKilled = WEXITSTATUS(status) == 1;
        EXPECT_EQ(TakeStock(), all) << "killed after change " << changes;
    }
    // The count also includes the last, undisturbed round. More than 3 therefore means that at
    // least 3 changes were interrupted, so the loop has really tested something.
    EXPECT_GT(changes, 3);
    std::filesystem::remove_all(before);
}
