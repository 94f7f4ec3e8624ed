/*
 * Saves rooms to real files in a temporary folder and checks what the next run of the app finds
 * there. An AppRun is one start of the app: Enter opens a room together with what was moved into
 * it, Leave saves and closes it. Between or during runs a test makes trouble, such as a process
 * that ends abruptly, a limit on file size in place of a full disk, or damaged files. TakeStock
 * then starts once more and counts toys by name, so that both a lost toy and a doubled one show.
 */
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/assets/Assets.h"
#include "engine/assets/SceneFile.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/drawing/Camera.h"
#include "engine/particles/ParticleSystem.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomSaver.h"
#include "serializer/SerializationWriter.h"
#include "tests/Game.h"

namespace {

constexpr int Kitchen = 1, Garden = 2, Attic = 3;

// Answers true to every object that a RoomSaver offers through handledUnlinked.
struct Keeper : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Keeper"};
    static void Describe(Description<Keeper>& type) { type.Extends<Component>(); }
    bool Keep(GameObject*, std::uint32_t, bool) { return true; }
};

// Makes more of what it was given.
struct Baker : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Baker"};
    static void Describe(Description<Baker>& type) {
        type.Extends<Component>().Saved("recipe", &Baker::recipe);
    }
    // Saved as a reference, not as a part of the baker. Tests point it at templates and at objects
    // of other rooms.
    Ref<GameObject> recipe;
};

// Registers Baker before any test runs, as saves have to write and read it. The variable exists
// only to run this once.
[[maybe_unused]] const bool isKnown = [] {
    Types::Register<Baker>();
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<Baker>());
    return true;
}();

// A run of the app over real files. Several can follow each other in one test.
struct AppRun {
    // The order matters: GameGroup names the shared folder before HandleAwake runs, and the folder
    // is claimed before the world is read from it.
    AppRun() {
        SerializationMappings::Initialize();
        FrameworkDirectories::Reset();
        saves.GameGroup = "group";
        saves.HandleAwake(runner);
        world.saves = &saves;
        isOwner = world.sandbox.Own(saves.GetSharingDirectory());
        world.Read();
    }
    // Closes without saving, so what a test neither saved nor left is lost. Each Close shortens
    // the list, hence the front until none is left.
    ~AppRun() {
        while (!Scene::GetOpen().empty()) Scene::Close(*Scene::GetOpen().front());
    }

    // A room never saved starts as an empty scene, but toys may have been sent there already.
    // LoadUnlinked therefore runs in both cases, after the scene exists to receive them.
    Scene& Enter(int room) {
        RoomSaver saver(world, room);
        saver.handledUnlinked += {&keeper, &Keeper::Keep};
        const std::string name = std::to_string(room);
        Scene& saved = saver.IsRoomSaved() ? saver.Load(name) : Scene::Open(name);
        saver.LoadUnlinked(saved);
        return saved;
    }
    // The saver is a new one, yet moves announced through another saver take effect here, since
    // both share the run's world.
    void Leave(int room, Scene& scene) {
        RoomSaver(world, room).Save(scene);
        Scene::Close(scene);
    }

    // Backstage outlives a run, so a later run in the same process finds the runner there and must
    // not make a second. The keeper is built from it and so has to be declared after it.
    ManagerRunner& runner =
        Scene::Backstage().GetRoots().empty()
            ? GameObject::Make("runner", &Scene::Backstage()).AddComponent<ManagerRunner>()
            : *Scene::Backstage().GetRoots()[0]->GetComponentInChildren<ManagerRunner>(true);
    Keeper& keeper = runner.GetGameObject().AddComponent<Keeper>();
    SaveManager& saves = *New<SaveManager>();
    SavedWorld world;
    bool isOwner;
};

class RoomSaves : public Game {
protected:
    RoomSaves() {
        // The process number keeps tests that run side by side apart. Forked children use the path
        // made here, and so the same files.
        folder = std::filesystem::temp_directory_path() / ("rooms" + std::to_string(getpid()));
        // From this path the group's saves land in data/group, where tests look for files.
        Application::SetPersistentDataPath(folder / "data/app/files");
    }
    ~RoomSaves() override {
        std::filesystem::remove_all(folder);
        FrameworkDirectories::Reset();
        Application::SetPersistentDataPath("");
    }

    // In the kitchen. Later runs call the cook into other rooms.
    static void LeaveCookWith(const char* belonging) {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        GameObject& cook = GameObject::Make("cook", &kitchen);
        cook.AddComponent<Shareable>().ShareOptions = ShareableFlags::Character;
        GameObject::Make(belonging, cook.GetTransform());
        run.Leave(Kitchen, kitchen);
    }

    // Every toy of every room, by name, after a new start.
    static std::multiset<std::string> TakeStock() {
        // Only roots are counted: a hat still worn by the cook doesn't appear. The rooms are
        // closed without a save.
        std::multiset<std::string> toys;
        AppRun run;
        for (int room : {Kitchen, Garden, Attic}) {
            Scene& scene = run.Enter(room);
            for (GameObject* toy : scene.GetRoots()) toys.insert(toy->GetName());
            Scene::Close(scene);
        }
        return toys;
    }

    // No file takes more than these few bytes meanwhile.
    template <class Work>
    static void WithFullDisk(Work work) {
        rlimit before;
        getrlimit(RLIMIT_FSIZE, &before);
        // Passing the limit would otherwise end the process; ignored, the write just fails.
        signal(SIGXFSZ, SIG_IGN);
        // Only the soft limit is lowered. With the hard one left as it was, the process may raise
        // its limit again afterwards.
        const rlimit full{20, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        work();
        setrlimit(RLIMIT_FSIZE, &before);
    }

    std::filesystem::path folder;
};

using Toys = std::multiset<std::string>;

}  // namespace

TEST_F(RoomSaves, AKillAtAnyMomentLeavesEveryToyInOnePlace) {
    {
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
    const auto before = folder.string() + ".before";
    std::filesystem::copy(folder, before, std::filesystem::copy_options::recursive);

    // Static, so that the hook can use it without capturing anything.
    static int changesLeft;
    for (const bool wasDiskFull : {false, true}) {
        int changes = 0;
        // Each round the child gets one change further: with 0 it ends at its first change, with 2
        // at its third. The loop stops once a child gets through all its work and exits with 0.
        for (bool wasKilled = true; wasKilled; ++changes) {
            std::filesystem::remove_all(folder);
            std::filesystem::copy(before, folder, std::filesystem::copy_options::recursive);
            pid_t child = fork();
            if (child == 0) {  // the cup is carried into the garden, the spoon to where nobody was yet
                changesLeft = changes;
                // Set before the run begins, so changes made while starting up count as well. The
                // parent never has this hook.
                FileSandbox::afterEachChange = [] {
                    if (changesLeft-- == 0) _exit(1);
                };
                AppRun run;
                Scene& kitchen = run.Enter(Kitchen);
                RoomSaver saver(run.world, Kitchen);
                for (GameObject* toy : kitchen.GetRoots())
                    saver.MoveGameObjectToRoom(*toy, toy->GetName() == "cup" ? Garden : Attic);
                if (wasDiskFull) {
                    // What the kitchen couldn't write has to wait in memory. The garden is left
                    // with space on the disk again, while the ball goes the other way, into the
                    // very room whose save was refused; the files must agree at every step of
                    // catching up.
                    WithFullDisk([&] { run.Leave(Kitchen, kitchen); });
                    Scene& garden = run.Enter(Garden);
                    for (GameObject* toy : garden.GetRoots())
                        if (toy->GetName() == "ball")
                            RoomSaver(run.world, Garden).MoveGameObjectToRoom(*toy, Kitchen);
                    run.Leave(Garden, garden);
                } else {
                    run.Leave(Kitchen, kitchen);
                }
                // Ends without destructors; the fixture's would delete the folder that the parent
                // is about to look into.
                _exit(0);
            }
            int status = 0;
            waitpid(child, &status, 0);
            wasKilled = WEXITSTATUS(status) == 1;
            EXPECT_EQ(TakeStock(), all) << "killed after change " << changes;
        }
        // This is one more than the changes of a full run, so at least three moments were tried.
        // Otherwise the loop might have passed without ending any child early.
        EXPECT_GT(changes, 3);
    }
    std::filesystem::remove_all(before);
}

TEST_F(RoomSaves, AFullDiskKeepsWhatWasThere) {
    {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        GameObject::Make("cup", &kitchen);
        run.Leave(Kitchen, kitchen);
    }
    {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        RoomSaver(run.world, Kitchen).MoveGameObjectToRoom(*kitchen.GetRoots()[0], Garden);
        // The move touches two rooms. Refused here, it must not leave the cup in both of them or
        // in neither.
        WithFullDisk([&] { run.Leave(Kitchen, kitchen); });
    }
    EXPECT_TRUE(log.Has(LogLevel::Warning, "## Could not write"));
    EXPECT_EQ(TakeStock(), Toys{"cup"});
}

TEST_F(RoomSaves, WhatTheDiskRefusedIsReadFromMemoryAndWrittenLater) {
    std::filesystem::create_directories(folder / "rooms");
    const std::string small = folder / "rooms/1.room", large = folder / "rooms/2.room";
    const Bytes few(10, 1), many(100, 2);
    FileSandbox sandbox;
    ASSERT_TRUE(sandbox.Own(folder));
    sandbox.Write(small, few);
    sandbox.Write(large, many);
    // The 10 bytes would fit under the limit of 20, the 100 don't. Neither file may arrive alone,
    // and three failures in a row give one warning.
    WithFullDisk([&] {
        for (int time = 0; time < 3; ++time) EXPECT_FALSE(sandbox.MoveFiles());
    });
    EXPECT_EQ(log.Count(LogLevel::Warning), 1);
    EXPECT_TRUE(std::filesystem::is_empty(folder / "rooms"));  // not a part of it
    EXPECT_EQ(sandbox.Read(small), few);
    // Listed although neither is on the disk yet.
    EXPECT_EQ(sandbox.List(folder / "rooms", ".room"), (std::vector{small, large}));
    sandbox.Delete(small);
    EXPECT_FALSE(sandbox.Exists(small));
    EXPECT_TRUE(sandbox.MoveFiles());
    EXPECT_FALSE(std::filesystem::exists(small));
    EXPECT_EQ(Files::Read(large), many);
}

TEST_F(RoomSaves, LieBesideTheAppInTheFolderNamedData) {
    // The group's folder goes into the last folder named exactly data: the second path has two and
    // the later one counts, while olddata in the third doesn't. Without such a folder, as in the
    // fourth, it goes into the app's own path.
    const std::pair<const char*, const char*> apps[] = {
        {"/storage/Android/data/app/files", "/storage/Android/data/group"},
        {"/data/home/data/app/files", "/data/home/data/group"},
        {"/olddata/home/data/app/files", "/olddata/home/data/group"},
        {"/olddata/home", "/olddata/home/group"}};
    for (const auto& [app, group] : apps) {
        FrameworkDirectories::Reset();
        Application::SetPersistentDataPath(app);
        EXPECT_EQ(FrameworkDirectories::GetSharingPath("group"), group);
    }
}

TEST_F(RoomSaves, WhatCantBeReadIsNeverReplaced) {
    {
        AppRun run;
        run.Leave(Kitchen, run.Enter(Kitchen));
    }
    const std::string room = folder / "data/group/Rooms/1.room";
    constexpr std::uintmax_t Absurd = 5'000'000'000;  // reading it would take all memory
    // In the second round the first name is taken, so the room has to be set aside under another.
    // The cup of the first round goes with it, and only the new one is counted.
    for (const std::string& aside : {room + ".damaged", room + ".damaged2"}) {
        // Growing a file this way leaves a hole, so it takes hardly any space on the disk.
        std::filesystem::resize_file(room, Absurd);
        {
            AppRun run;
            EXPECT_FALSE(RoomSaver(run.world, Kitchen).IsRoomSaved());
            Scene& kitchen = run.Enter(Kitchen);
            GameObject::Make("cup", &kitchen);
            run.Leave(Kitchen, kitchen);
        }
        EXPECT_EQ(TakeStock(), Toys{"cup"});
        EXPECT_EQ(std::filesystem::file_size(aside), Absurd);
    }
}

TEST_F(RoomSaves, AFullDiskIsNoOtherApp) {
    AppRun run;
    run.saves.UpdateSaveIndex();
    // The index on the disk now lags behind the one in memory, which must not look like another
    // app's work.
    WithFullDisk([&] { run.saves.UpdateSaveIndex(); });
    EXPECT_FALSE(run.saves.SaveFilesModified());
}

// Both play. Only what the first one does lasts.
TEST_F(RoomSaves, OneAppAtATimeSaves) {
    auto makeIn = [](AppRun& run, const std::string& toy) {
        Scene& kitchen = run.Enter(Kitchen);
        GameObject::Make(toy, &kitchen);
        run.Leave(Kitchen, kitchen);
    };
    {
        AppRun first;
        EXPECT_TRUE(first.isOwner);
        const pid_t app = fork();
        if (app == 0) {
            AppRun second;
            makeIn(second, "spoon");
            Scene& kitchen = second.Enter(Kitchen);  // it remembers, as long as it runs
            // Expectations that fail in the child wouldn't reach the parent's result, so the exit
            // code carries them: 0 if the app was refused ownership and still sees its own spoon.
            _exit(!second.isOwner && kitchen.GetRoots().size() == 1 ? 0 : 1);
        }
        int status;
        waitpid(app, &status, 0);
        EXPECT_EQ(status, 0);
        makeIn(first, "cup");
    }
    EXPECT_EQ(TakeStock(), Toys{"cup"});
}

// As apps left it that once played at the same time: each gave out the same numbers.
TEST_F(RoomSaves, ThingsWithTheSameNumberStayApart) {
    const std::filesystem::path rooms = folder / "data/group/Rooms", others = folder / "others";
    for (int room : {Kitchen, Garden}) {
        AppRun run;
        Scene& scene = run.Enter(room);
        GameObject::Make("cup", &scene);
        run.Leave(room, scene);
        if (room == Garden) break;
        // With the kitchen's files aside and the list of numbers gone, the next run counts from
        // the start again, so the garden's cup gets the same number as the kitchen's.
        std::filesystem::rename(rooms, others);
        std::filesystem::remove(folder / "data/group/IdentifierManager.bin");
    }
    for (const char* file : {"1.room", "1.ids"}) std::filesystem::copy(others / file, rooms / file);
    {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        RoomSaver(run.world, Kitchen).MoveGameObjectToRoom(*kitchen.GetRoots()[0], Attic);
        run.Leave(Kitchen, kitchen);
    }
    EXPECT_EQ(TakeStock(), (Toys{"cup", "cup"}));
    {
        AppRun run;
        Scene& garden = run.Enter(Garden);
        // Clears the garden's cup only; the one in the attic has the same number and must stay.
        RoomSaver(run.world, Garden).ResetRoomDatas(garden);
        Scene::Close(garden);
    }
    EXPECT_EQ(TakeStock(), Toys{"cup"});
}

TEST_F(RoomSaves, AFolderInPlaceOfAFileGivesWay) {
    const std::filesystem::path saves = folder / "data/group";
    // Each folder has something inside, as a plain remove would get rid of an empty one.
    for (const char* path : {"Rooms/1.room", "Rooms/1.append", "Rooms/1.ids", "SharableObjects/7.share",
                             "IdentifierManager.bin", "CommonSave.json", "Save.lock"})
        std::filesystem::create_directories(saves / path / "inside");
    {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        GameObject::Make("cup", &kitchen);
        EXPECT_TRUE(RoomSaver(run.world, Kitchen).LoadCharacters().empty());
        run.Leave(Kitchen, kitchen);
    }
    EXPECT_EQ(TakeStock(), Toys{"cup"});
}

TEST_F(RoomSaves, WhereNothingCanBeWrittenTheAppHasAFolderOfItsOwn) {
    std::filesystem::create_directories(folder / "data");
    // No files can be made in /proc, not even by root, whom mere permissions wouldn't stop.
    std::filesystem::create_directory_symlink("/proc", folder / "data/group");
    {
        AppRun run;
        EXPECT_FALSE(run.saves.HaveAccessToSavePath());
        Scene& kitchen = run.Enter(Kitchen);
        GameObject::Make("cup", &kitchen);
        run.Leave(Kitchen, kitchen);
    }
    EXPECT_EQ(TakeStock(), Toys{"cup"});
}

TEST_F(RoomSaves, OthersKeepRecords) {
    AppRun run;
    const std::map<std::string, int> tails{{"blue", 2}};
    // An empty text means success; otherwise it tells what went wrong.
    EXPECT_EQ(run.saves.SaveCustom("Tails", tails), "");
    std::map<std::string, int> loaded;
    EXPECT_EQ(run.saves.LoadCustom("Tails", loaded), "");
    EXPECT_EQ(loaded, tails);
    // Nothing at all, text cut short, a list for a map, and a text for a number. None may touch
    // what was loaded before.
    for (const char* damaged : {"", "{", "[1]", R"({"blue": "two"})"}) {
        std::ofstream(folder / "data/group/TempNameTails.json") << damaged;
        EXPECT_NE(run.saves.LoadCustom("Tails", loaded), "") << damaged;
        EXPECT_EQ(loaded, tails);
    }
    EXPECT_NE(run.saves.LoadCustom("Hats", loaded), "");
    // This byte isn't valid UTF-8, so it can't be written as JSON.
    EXPECT_NE(run.saves.SaveCustom("Tails", std::string("\xFF")), "");
}

TEST_F(RoomSaves, DamagedFilesCostNoMoreThanThemselves) {
    {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        GameObject::Make("cup", &kitchen);
        run.Leave(Kitchen, kitchen);
    }
    const std::string saves = folder.string() + "/data/group/";
    std::ofstream(saves + "IdentifierManager.bin") << "abc";
    std::ofstream(saves + "CommonSave.json") << "";
    std::ofstream(saves + "SharableObjects/7.share") << "not a character";
    std::ofstream(saves + "Rooms/2.room") << "not a room at all";
    Application::SetVersion("1.2");
    AppRun run;
    EXPECT_EQ(run.saves.GetSaveVersion(), "1.2");  // not that of an older app, whose saves would be wiped
    RoomSaver saver(run.world, Kitchen);
    EXPECT_TRUE(saver.LoadCharacters().empty());
    Scene& kitchen = run.Enter(Kitchen);
    ASSERT_EQ(kitchen.GetRoots().size(), 1u);
    // Although the list of numbers is damaged, those used in rooms still count as taken. Otherwise
    // the spoon could get the cup's number.
    std::uint32_t known = run.world.identifiers.GetUpdatedIdentifier(kitchen.GetRoots()[0]->GetInstanceID());
    GameObject& fresh = GameObject::Make("spoon", &kitchen);
    EXPECT_GT(run.world.identifiers.GetUpdatedIdentifier(fresh.GetInstanceID()), known);
}

// Without it, saves would find none of the game's pictures and animations.
TEST_F(RoomSaves, TheListOfNumbersHasACopy) {
    {
        AppRun run;
        run.world.identifiers.AddRemappedId(7, 99);
        run.world.SaveIdentifiers();
    }
    // From here on the 99 can come only from the copy.
    std::ofstream(folder / "data/group/IdentifierManager.bin") << "abc";
    AppRun run;
    std::uint32_t number = 0;
    EXPECT_TRUE(run.world.identifiers.GetRemappedId(7, number));
    EXPECT_EQ(number, 99u);
}

TEST_F(RoomSaves, ADamagedRecordOfTheGameIsSetAside) {
    AppRun run;
    // The closing brace is lacking. The new record starts from nothing, so it holds 1, and the 3
    // remains only in the file set aside.
    const std::string record = run.saves.GetRecordPath(), damaged = R"({"gift": 3)";
    std::ofstream(record) << damaged;
    run.world.AddToRecord({{"gift", 1}});
    run.world.sandbox.MoveFiles();
    EXPECT_EQ(Files::ReadText(record + ".damaged"), damaged);
    EXPECT_EQ(run.world.GetRecord()["gift"], 1);
}

// A character who is in no room would be taken for whatever got the same number.
TEST_F(RoomSaves, WithoutTheListOfNumbersThoseOfCharactersStayTheirs) {
    {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        GameObject::Make("cook", &kitchen).AddComponent<Shareable>().ShareOptions = ShareableFlags::Character;
        // Saved while the cook is still in the room, which writes the character's own file. The
        // later Leave saves a kitchen without a cook.
        RoomSaver(run.world, Kitchen).Save(kitchen);
        DestroyNow(kitchen.GetRoots()[0]);  // the child puts the cook back into the menu
        run.Leave(Kitchen, kitchen);
    }
    std::filesystem::remove(folder / "data/group/IdentifierManager.bin");
    AppRun run;
    Scene& garden = run.Enter(Garden);
    // Enough new numbers to reach the cook's, had counting begun again at the start.
    for (int i = 0; i < 9; ++i)
        run.world.identifiers.GetUpdatedIdentifier(GameObject::Make("leaf", &garden).GetInstanceID());
    EXPECT_EQ(RoomSaver(run.world, Garden).LoadCharacters().size(), 1u);
}

TEST_F(RoomSaves, ACharacterIsCalledIntoAnotherRoom) {
    {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        auto& cook = GameObject::Make("cook", &kitchen).AddComponent<Shareable>();
        cook.ShareOptions = ShareableFlags::Character;
        cook.CharacterCategory = 3;
        GameObject::Make("hat", cook.GetTransform()).AddComponent<Shareable>();
        GameObject::Make("cup", &kitchen);
        run.Leave(Kitchen, kitchen);
    }
    {
        AppRun run;
        Scene& garden = run.Enter(Garden);
        RoomSaver saver(run.world, Garden);
        // The cook is in category 3, so asking for 2 finds nobody. A called character isn't yet
        // saved as part of the room; Take and Save below make it so.
        EXPECT_TRUE(saver.LoadCharacters(2, false).empty());
        std::vector<GameObject*> called = saver.LoadCharacters(3, false);
        ASSERT_EQ(called.size(), 1u);
        EXPECT_TRUE(saver.LoadCharacters().empty());  // already in play
        garden.Take(*called[0]);
        saver.Save(garden);
    }
    AppRun run;
    Scene& garden = run.Enter(Garden);
    ASSERT_EQ(garden.GetRoots().size(), 1u);
    EXPECT_EQ(garden.GetRoots()[0]->GetComponentInChildren<Shareable>()->CharacterCategory, 3);
    EXPECT_EQ(garden.GetRoots()[0]->GetHierarchy().size(), 2u);
    // The kitchen wasn't open when the cook left, so its own file may still hold the cook.
    // Entering must leave it out.
    Scene& kitchen = run.Enter(Kitchen);
    ASSERT_EQ(kitchen.GetRoots().size(), 1u);
    EXPECT_EQ(kitchen.GetRoots()[0]->GetName(), "cup");
}

TEST_F(RoomSaves, WhatEndsOnACalledCharacterIsGoneAtHomeToo) {
    enum End { HereWithThem, BeforeTheyGoOn, BehindThem };  // like an apple core on the floor
    for (const End end : {HereWithThem, BeforeTheyGoOn, BehindThem}) {
        SCOPED_TRACE(end);
        LeaveCookWith("old hair");
        {
            AppRun run;
            Scene& garden = run.Enter(Garden);
            RoomSaver saver(run.world, Garden);
            GameObject& cook = *saver.LoadCharacters().at(0);
            garden.Take(cook);
            GameObject& hair = cook.GetTransform().GetChildren()[0]->GetGameObject();
            // In the last case the hair is already loose when the cook is sent on, and is
            // destroyed only after that. In the other two it ends while still on the cook. Either
            // way the kitchen's old save must not bring it back.
            if (end == BehindThem)
                hair.GetTransform().SetParent(nullptr);
            else
                DestroyNow(&hair);
            if (end != HereWithThem) saver.MoveGameObjectToRoom(cook, Attic);
            if (end == BehindThem) DestroyNow(&hair);
            saver.Save(garden);
        }
        EXPECT_EQ(TakeStock(), Toys{"cook"});
        std::filesystem::remove_all(folder);
    }
}

// Taken off in the hall, and carried on through the next door.
TEST_F(RoomSaves, WhatWasTakenFromACalledCharacterIsWhereItWasCarried) {
    for (const bool isPutAway : {false, true}) {  // into the menu
        SCOPED_TRACE(isPutAway);
        LeaveCookWith("hat");
        {
            AppRun run;
            Scene& garden = run.Enter(Garden);
            RoomSaver saver(run.world, Garden);
            GameObject& cook = *saver.LoadCharacters().at(0);
            GameObject& hat = cook.GetTransform().GetChildren()[0]->GetGameObject();
            // Under the runner the cook is outside the garden when that is saved, yet the hat must
            // still come off the saved cook.
            if (isPutAway) cook.GetTransform().SetParent(&run.runner.GetTransform());
            hat.GetTransform().SetParent(nullptr);
            garden.Take(hat);
            saver.MoveGameObjectToRoom(hat, Attic);
            saver.Save(garden);
        }
        EXPECT_EQ(TakeStock(), (Toys{"cook", "hat"}));
        AppRun run;
        // TakeStock sees only roots, so a second hat on the cook's head has to be looked for here.
        for (GameObject* cook : RoomSaver(run.world, Attic).LoadCharacters())
            EXPECT_TRUE(cook->GetTransform().GetChildren().empty());
        std::filesystem::remove_all(folder);
    }
}

TEST_F(RoomSaves, AStarIsKeptWhereverItsCharacterIs) {
    {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        GameObject::Make("cook", &kitchen).AddComponent<Shareable>().ShareOptions = ShareableFlags::Character;
        run.Leave(Kitchen, kitchen);
    }
    // First the star is given, then taken away again; both must last.
    for (const std::uint32_t star : {1, 0}) {
        {
            AppRun run;
            Scene& garden = run.Enter(Garden);
            RoomSaver saver(run.world, Garden);
            GameObject& called = *saver.LoadCharacters().at(0);
            called.GetTransform().SetParent(&run.runner.GetTransform());  // in the menu
            called.GetComponent<Shareable>()->Favorite = star;
            saver.Save(garden);
            // Forgets the called cook and carries out its destruction, so that the next call has
            // to build it from what was saved.
            saver.EmptyShareablesDictionary();
            Objects::CarryOutDue();
            EXPECT_EQ(saver.LoadCharacters().at(0)->GetComponent<Shareable>()->Favorite, star);
        }
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        EXPECT_EQ(kitchen.GetRoots().at(0)->GetComponent<Shareable>()->Favorite, star);
        run.Leave(Kitchen, kitchen);
    }
    AppRun run;
    Scene& kitchen = run.Enter(Kitchen);
    GameObject& cook = *kitchen.GetRoots().at(0);
    cook.GetComponent<Shareable>()->Favorite = 1;
    RoomSaver(run.world, Kitchen).MoveGameObjectToRoom(cook, Garden);
    // Nothing was saved after the move, so the garden gets the cook, star included, from what the
    // move itself passed on.
    EXPECT_EQ(run.Enter(Garden).GetRoots().at(0)->GetComponent<Shareable>()->Favorite, 1u);
}

// Cut behind a whole record, where nothing else tells that there should be more.
TEST_F(RoomSaves, HalfACharacterIsNotCalled) {
    AppRun run;
    Scene& kitchen = run.Enter(Kitchen);
    GameObject& cook = GameObject::Make("cook", &kitchen);
    cook.AddComponent<Shareable>().ShareOptions = ShareableFlags::Character;
    GameObject::Make("hat", cook.GetTransform());
    run.Leave(Kitchen, kitchen);
    const std::string file = RoomFiles::ListShareables(run.saves, run.world.sandbox).at(0);
    Bytes content = *Files::Read(file);
    SerializationReader reader(content);
    ShareableHead{reader};
    const std::uint32_t records = reader.ReadUInt();
    // Starts at 1 to stop before the last record. Each one has 12 bytes for number and type, then
    // the length of its content, then the content; of three records, two are skipped. The length
    // is read before the jump, which therefore starts behind it.
    for (std::uint32_t record = 1; record < records; ++record) {
        reader.OfsetPosition(12);
        reader.OfsetPosition(reader.ReadInt());
    }
    std::filesystem::resize_file(file, static_cast<std::uintmax_t>(reader.GetPosition()));
    EXPECT_TRUE(RoomSaver(run.world, Garden).LoadCharacters().empty());
    EXPECT_EQ(run.Enter(Kitchen).GetRoots().at(0)->GetHierarchy().size(), 2u);
}

TEST_F(RoomSaves, AFavouriteNeedNotBeACharacter) {
    AppRun run;
    Scene& kitchen = run.Enter(Kitchen);
    GameObject::Make("bear", &kitchen).AddComponent<Shareable>().Favorite = 1;
    run.Leave(Kitchen, kitchen);
    RoomSaver saver(run.world, Garden);
    // The bear has a star but not the Character option, so only the call that asks for favourites
    // finds it.
    EXPECT_TRUE(saver.LoadCharacters().empty());
    EXPECT_TRUE(saver.LoadCharacters(-1, false).empty());
    EXPECT_EQ(saver.LoadCharacters(0, true).size(), 1u);
}

// Its file still names the room that it was in before.
TEST_F(RoomSaves, ACharacterThatMovedOnIsCalledOnce) {
    {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        GameObject::Make("cook", &kitchen).AddComponent<Shareable>().ShareOptions = ShareableFlags::Character;
        RoomSaver(run.world, Kitchen).Save(kitchen);
        RoomSaver(run.world, Kitchen).MoveGameObjectToRoom(*kitchen.GetRoots()[0], Garden);
        run.Leave(Kitchen, kitchen);
    }
    {
        AppRun run;
        Scene& attic = run.Enter(Attic);
        RoomSaver saver(run.world, Attic);
        DestroyNow(saver.LoadCharacters().at(0));  // the child puts it back, and calls it again
        // The second call must find the cook again, and taking it to the attic must remove it from
        // the garden, where the move had sent it.
        attic.Take(*saver.LoadCharacters().at(0));
        saver.Save(attic);
    }
    EXPECT_EQ(TakeStock(), Toys{"cook"});
}

TEST_F(RoomSaves, ATemplateIsNoCharacter) {
    Assets::Load("settings.json");
    AppRun run;
    const Object& apple = *Assets::Load<GameObject>("things/apple.json");
    // The file below claims this number for its character, so it leads to the template, which must
    // not be handed out as one.
    const std::uint32_t identifier = run.world.identifiers.GetUpdatedIdentifier(apple.GetInstanceID());
    SerializationWriter writer;
    // The head comes first: room, number, one long for two fields of four bytes, and a text. Then
    // follow the count of records and a single record with one byte of content.
    writer.WriteInt(Kitchen);
    writer.WriteUInt(identifier);
    writer.WriteLong(0);  // category and favourite
    writer.WriteString("None");
    writer.WriteUInt(1);
    writer.WriteUInt(identifier);
    writer.WriteLong(TypeOf<GameObject>().name.Id());
    writer.WriteInt(1);
    writer.WriteBool(true);
    run.world.sandbox.Write(run.saves.GetSharablesPath() + "/7.share", writer.GetBytes());
    EXPECT_TRUE(RoomSaver(run.world, Kitchen).LoadCharacters().empty());
}

TEST_F(RoomSaves, SeveralRoomsUseOneTemplate) {
    Assets::Load("settings.json");  // it names the template's layer
    for (int visit = 0; visit < 3; ++visit) {
        AppRun run;
        for (int room : {Kitchen, Garden}) {
            Scene& scene = run.Enter(room);
            if (visit == 0)
                GameObject::Make("baker", &scene).AddComponent<Baker>().recipe =
                    Assets::Load<GameObject>("things/apple.json");
            // In later visits the baker comes from the save, and its recipe must be the very same
            // object, not a copy stored with the room.
            auto* baker = scene.GetRoots().at(0)->GetComponent<Baker>();
            EXPECT_EQ(baker->recipe, Assets::Load<GameObject>("things/apple.json")) << visit << room;
            run.Leave(room, scene);
        }
    }
}

// The peg would come along, torn off its rack, with the coat on it.
TEST_F(RoomSaves, WhatAToyRemembersOfARoomStaysInThatRoom) {
    auto remember = [](GameObject& who, GameObject& what) { who.AddComponent<Baker>().recipe = &what; };
    {
        AppRun run;
        Scene& kitchen = run.Enter(Kitchen);
        GameObject& can = GameObject::Make("can", &kitchen);
        GameObject& cook = GameObject::Make("cook", &kitchen);
        GameObject& rack = GameObject::Make("rack", &kitchen);
        GameObject& peg = GameObject::Make("peg", rack.GetTransform());
        GameObject::Make("coat", peg.GetTransform());
        cook.AddComponent<Shareable>().ShareOptions = ShareableFlags::Character;
        // The can and the cook will leave the kitchen and the rack stays, so the same reference
        // has to be dropped in one place and kept in another.
        for (GameObject* who : {&can, &cook, &rack}) remember(*who, peg);
        RoomSaver saver(run.world, Kitchen);
        saver.Save(kitchen);
        saver.MoveGameObjectToRoom(can, Garden);
        Scene& attic = run.Enter(Attic);  // while the kitchen is still there
        remember(GameObject::Make("box", &attic), peg);
        run.Leave(Attic, attic);
        run.Leave(Kitchen, kitchen);
    }
    // A peg or coat in this list would have been torn off the rack.
    EXPECT_EQ(TakeStock(), (Toys{"box", "can", "cook", "rack"}));
    AppRun run;
    Scene& garden = run.Enter(Garden);
    EXPECT_FALSE(garden.GetRoots().at(0)->GetComponent<Baker>()->recipe);
    EXPECT_EQ(RoomSaver(run.world, Garden).LoadCharacters().size(), 1u);
    EXPECT_EQ(garden.GetRoots().size(), 2u);  // the can and the cook
    Scene& kitchen = run.Enter(Kitchen);
    // At home the reference still holds: it leads to the peg on its rack, and the 2 are the peg
    // and its coat.
    for (GameObject* object : kitchen.GetRoots()) {
        const Ref<GameObject> known = object->GetComponent<Baker>()->recipe;
        ASSERT_TRUE(known) << object->GetName();
        EXPECT_EQ(known->GetHierarchy().size(), 2u);
        EXPECT_EQ(known->GetParent()->GetName(), "rack");
    }
}

TEST_F(RoomSaves, TwoAppsOfAGroupSaveInTurn) {
    for (int turn = 0; turn < 6; ++turn) {
        // A process for each turn, so nothing but the files passes from one app to the next.
        pid_t app = fork();
        if (app == 0) {
            AppRun run;
            for (int room : {Kitchen, Garden}) {
                Scene& scene = run.Enter(room);
                GameObject::Make(std::to_string(room) + " in turn " + std::to_string(turn), &scene);
                run.Leave(room, scene);
            }
            _exit(0);
        }
        int status;
        waitpid(app, &status, 0);
        ASSERT_EQ(status, 0);
    }
    Toys all = TakeStock();
    EXPECT_EQ(all.size(), 12u);
    // Six turns in two rooms give 12 names, all different; a doubled toy would make the set
    // smaller than the list.
    EXPECT_EQ(std::set(all.begin(), all.end()).size(), 12u);
}

// Smoke must not come back as a white cloud.
TEST_F(RoomSaves, SettingsThatSavesLackAreThoseOfTheScene) {
    std::filesystem::create_directories(folder / "assets/scenes");
    std::ofstream(folder / "assets/scenes/1.json") << R"({"objects": [
        {"name": "kettle", "ParticleSystem": {"startLifetime": [7, 7]}, "Camera": {"orthographicSize": 3}}]})";
    Assets::SetFolder(folder / "assets");
    AppRun run;
    // The scene is named after the kitchen's number, which is the name Enter loads by. That is how
    // settings a save doesn't hold can be looked up.
    run.Leave(Kitchen, SceneFile::Load("1"));
    GameObject& kettle = *run.Enter(Kitchen).GetRoots().at(0);
    // Set back before the checks, as a failed ASSERT leaves the test at once and later tests need
    // the usual folder.
    Assets::SetFolder("assets");
    // The scene's settings complete the saved component; they don't add a second one.
    ASSERT_EQ(kettle.GetComponents<ParticleSystem>().size(), 1u);
    EXPECT_EQ(kettle.GetComponent<ParticleSystem>()->startLifetime, (Vector2{7, 7}));
    EXPECT_EQ(kettle.GetComponent<Camera>()->orthographicSize, 3);
}
