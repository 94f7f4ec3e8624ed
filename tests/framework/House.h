/*
 * Writes a small game of three rooms to disk as JSON and runs it through the real room, save,
 * slide and input managers. The constructor only writes files, so a derived fixture can replace a
 * scene in its own constructor before it calls Start. Start empties the engine, loads the main
 * scene and plays a second of it. Another Start in the same test meets the files that the run
 * before it left behind, while objects found earlier are gone and must be looked up again.
 */
#pragma once
#include <set>

#include "engine/device/Application.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/ui/Canvas.h"
#include "framework/core/Draggable.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "framework/rooms/SaveManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "tests/GameWithFiles.h"
#include "tests/Hand.h"

// A menu, a kitchen and a garden, with real saves. A ball lies in the kitchen, a door at x = 5 leads to the
// garden, and what comes through it arrives there at x = -3.
class House : public GameWithFiles, protected Hand {
protected:
    // The text is pasted right behind the last manager of the list, which is why the comma has to
    // come first. An empty text leaves the four managers written below.
    explicit House(const std::string& moreManagers = "") {  // their files, each after a comma
        Drawing::SetScreenSize({1366, 768});
        Application::SetPersistentDataPath(folder / "data/app/files");
        // Ends in a comma, so another key has to follow wherever this is pasted in. From -12 to 12
        // is 24 units, the width of the floor.
        const std::string limits = R"("LeftLimit": -12, "RightLimit": 12, )";
        Write("rooms/menu.json", R"({"type": "Room", "RoomType": "MainMenu", "menuPreset": "Disabled", )" +
                                     limits + R"("SaveHierarchy": "menu"})");
        Write("rooms/kitchen.json", R"({"type": "Room", )" + limits +
                                        R"("SaveHierarchy": "kitchen", "StaticHierarchy": "kitchen-walls"})");
        Write("rooms/garden.json", R"({"type": "Room", )" + limits + R"("SaveHierarchy": "garden"})");

        const std::string door =
            R"({"name": "door", "position": [5, 2], "BoxCollider2D": {"isTrigger": true, "size": [2, 3]},
                "Clickable": {}, "Zone": {}, "RoomNavigator": {"goToRoom": "rooms/garden.json", "startLocation": 0}})";
        // The originalRoom has to be the same path under which the kitchen is listed in the room
        // manager.
        const std::string arrival =
            R"({"name": "arrival", "position": [-3, 3], "RoomSpawnPoint": {"originalRoom": "rooms/kitchen.json"}})";
        WriteScene("menu", R"({"name": "title"})");
        WriteScene("kitchen", FloorWith("") + ", " + MakeToy("ball", 0) + ", " + MakeToy("cup", -2));
        // The door stands in the static scene of the kitchen, apart from the toys, so a search
        // through GetSaveScene does not meet it.
        WriteScene("kitchen-walls", door);
        WriteScene("garden", FloorWith("") + ", " + arrival);

        Write("managers/input.json", R"({"type": "InputManager"})");
        Write("managers/slide.json", R"({"type": "SlideManager"})");
        Write("managers/saves.json", R"({"type": "SaveManager", "saveEnabled": true})");
        Write("managers/rooms.json",
              R"({"type": "RoomManager", "StartRoom": "rooms/kitchen.json",
                  "Rooms": ["rooms/menu.json", "rooms/kitchen.json", "rooms/garden.json"]})");
        // UICanvas must stay the first object, because LoadMain takes the first root as the
        // loading screen.
        WriteScene("main",
                   R"({"name": "UICanvas", "Canvas": {}, "children": [{"name": "Colour", "Image": {}}]},
            {"name": "Camera", "position": [0, 3.84, -10], "Camera": {}},
            {"name": "Managers",
             "ManagerRunner": {"uniqueManagers": ["managers/input.json", "managers/slide.json",
                                                  "managers/saves.json", "managers/rooms.json")" +
                       moreManagers + R"(]},
             "RoomNavigationHandler": {"managerRunner": "#ManagerRunner"},
             "RoomRespawnHandler": {"managerRunner": "#ManagerRunner"}})");
    }
    // Both settings outlive the fixture, so they are put back before another test runs.
    ~House() override {
        FrameworkDirectories::Reset();
        Application::SetPersistentDataPath("");
    }

    // Takes the objects joined by commas and without the brackets of the list.
    void WriteScene(const std::string& name, const std::string& objects) const {
        Write("scenes/" + name + ".json", "{\"objects\": [" + objects + "]}");
    }
    // The floor is 1 high around height 0, so its top is at 0.5, the height at which MakeToy
    // places toys.
    static std::string FloorWith(const std::string& toys) {
        return R"({"name": "floor", "PlacementCollider": {}, "BoxCollider2D": {"size": [24, 1]}, "children": [)" +
               toys + "]}";
    }
    // What is passed in more lands inside the toy's own object and must begin with a comma. The
    // small solid box is 0.1 high with its middle 0.05 above the pivot, so its lower edge is at
    // the pivot and the toy stands on that point.
    static std::string MakeToy(const std::string& name, float x, const std::string& more = "") {
        return R"({"name": ")" + name + R"(", "position": [)" + std::to_string(x) +
               R"(, 0.5], "SortingGroup": {}, "Rigidbody2D": {}, "Draggable": {}, "BoxCollider2D": [
                   {"isTrigger": true, "offset": [0, 0.5]}, {"size": 0.1, "offset": [0, 0.05]}])" +
               more + "}";
    }

    // A new run of the app. What was in memory is gone.
    void Start() {
        Engine::Reset();
        FrameworkDirectories::Reset();
        LoadMain();
        Play(1);
    }
    void LoadMain() {
        const Scene& main = SceneFile::Load("main");
        rooms = ManagerRunner::Find<RoomManager>();
        rooms->LoadingScreen = main.GetRoots().front();
    }
    // The two seconds let the change of rooms finish before a test looks around.
    void GoTo(const std::string& room) {
        rooms->GoToRoom(room, -1, 0);
        Play(2);
    }

    std::string WhereAmI() const { return rooms->GetCurrentRoom() ? rooms->GetCurrentRoom()->GetName() : ""; }
    bool IsCovered() const { return rooms->LoadingScreen->IsActive(); }
    // All toys in the room, in order.
    std::string Toys() const {
        // A multiset sorts the names and keeps doubles, so a toy that exists twice is listed
        // twice. The kitchen as written gives "ball cup ", with a space after the last name too.
        std::multiset<std::string> names;
        for (Draggable* toy : FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene(), true))
            names.insert(toy->GetName());
        std::string text;
        for (const std::string& name : names) text += name + " ";
        return text;
    }
    // Searches the open scenes, not just the current room, and returns the first match, or nullptr
    // if there is none.
    static Draggable* FindToy(const std::string& name) {
        for (Scene* scene : Scene::GetOpen())
            for (Draggable* toy : FindComponents<Draggable>(scene, true))
                if (toy->GetName() == name) return toy;
        return nullptr;
    }

    Ref<RoomManager> rooms;
};
