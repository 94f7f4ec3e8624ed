/*
 * Rebuilds the game's folder from symbolic links, rewrites single JSON files in that copy and
 * starts the engine on it, while the saves of a house that was played before stay in use. The
 * tests keep to one order: play with the original assets, pause the engine, edit the copy, open
 * the later version and compare. What they compare is either the whole stock of the house, counted
 * by name, or single objects, which are looked up afresh after the restart.
 */
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/device/Files.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/TextMesh.h"
#include "tests/assets/PlayedHouse.h"

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

// A played house is opened by a later version of the game, in which designers have moved things about.
class NextVersion : public PlayedHouse {
protected:
    // Folders become real ones and files become links, so assets/things/ball.json appears as
    // later/assets/things/ball.json without being copied. Because of this a single file can be
    // replaced in the copy while the original stays as it is. The build folder is linked as a
    // whole, so nothing in it may be edited through the copy.
    NextVersion() {
        fs::create_directory(later);
        fs::create_directory_symlink(here / "build", later / "build");  // with the drawn pictures
        for (const auto& entry : fs::recursive_directory_iterator(here / "assets")) {
            const fs::path copy = later / entry.path().lexically_relative(here);
            // The iterator yields a folder before what lies in it, and for a folder just its
            // parent is made here. The folder itself comes into being with its first entry, so an
            // empty one is left out.
            fs::create_directories(copy.parent_path());
            if (!entry.is_directory()) fs::create_symlink(entry, copy);
        }
    }
    // The working directory belongs to the whole process, so the next test would start in the
    // later folder if it were not set back. This runs before the base class is destroyed, which
    // therefore finds the original folder again.
    ~NextVersion() override {
        fs::current_path(here);
        Assets::SetFolder("assets");
    }

    // Edits of the same file add up: the first one puts a plain file in the place of the link, and
    // the next one reads that file. Since the JSON type keeps the order of its keys, a change
    // leaves all else in the file where it was.
    template <class Change>
    void Edit(const std::string& file, Change change) const {
        const fs::path path = later / "assets" / file;
        // The last two arguments make a broken file throw and let comments in the assets pass. The
        // comments are missing from what is written back.
        Json content = Json::parse(Files::ReadText(path), nullptr, true, true);
        change(content);
        // Has to come before the writing: a stream opened on the link would follow it and
        // overwrite the original asset.
        fs::remove(path);
        // The stream is a temporary and closes at the end of the statement, so the file is
        // complete when the next edit or the engine reads it.
        std::ofstream(path) << content;
    }
    // Returns a reference into the scene, to be used before the scene changes again. Missing keys
    // on the way are created as null, and push_back turns a null into an array, so a floor without
    // children works as well.
    static Json& FloorOf(Json& scene) {
        for (Json& object : scene["objects"])
            if (object.value("template", "") == "furniture/floor.json")
                return object["overrides"]["Middle"]["children"];
        throw std::invalid_argument("no floor");
    }
    // The first that is made from the template leaves the scene.
    static Json Take(Json& from, const std::string& model) {
        // Goes by index because the same loop walks arrays and the members of objects. What is to
        // be taken must stand in an array, as erasing by index is not defined for objects.
        for (std::size_t i = 0; i < from.size(); ++i) {
            Json& part = *std::next(from.begin(), static_cast<std::ptrdiff_t>(i));
            if (part.is_object() && part.value("template", "") == model) {
                // A copy, since the reference would dangle once the element is erased.
                const Json taken = part;
                from.erase(i);
                return taken;
            }
            if (!part.is_structured()) continue;
            // Null means not found in this branch, and the search goes on with the next part. A
            // piece is compared before its inside, so the outermost match of a branch wins.
            if (Json taken = Take(part, model); !taken.is_null()) return taken;
        }
        return {};
    }
    // The part keeps the position and overrides it had in its old scene. If nothing was found, the
    // fatal assertion leaves this method before the second scene is touched, but the caller goes
    // on.
    void Move(const std::string& model, const std::string& from, const std::string& to) const {
        Json moved;
        Edit("scenes/" + from + ".json", [&](Json& scene) { moved = Take(scene, model); });
        ASSERT_FALSE(moved.is_null()) << model;
        Edit("scenes/" + to + ".json", [&](Json& scene) { FloorOf(scene).push_back(moved); });
    }

    void Redesign() const {
        // Swapping the first and the last object changes the order and nothing else, so a save
        // that relied on an object's index would now meet another one.
        for (const char* scene : {"garden", "kitchen", "playroom", "cabin", "bathroom"})
            Edit("scenes/" + std::string(scene) + ".json",
                 [](Json& content) { std::swap(content["objects"].front(), content["objects"].back()); });
        Edit("things/carried.json", [](Json& thing) {
            for (const char* component : {"Draggable", "Rigidbody2D"}) {
                // A key that is erased and set again goes to the end of an ordered object. Thus
                // both components change places within the template while their values stay the
                // same.
                const Json moved = thing[component];
                thing.erase(component);
                thing[component] = moved;
            }
        });
        Move("things/whale.json", "garden", "beach");  // there is one in the cabin, too
        Move("things/teapot.json", "kitchen", "harbour");
        Move("people/grandpa.json", "beach", "garden");
        Edit("scenes/bathroom.json", [](Json& scene) {
            FloorOf(scene).push_back({{"template", "things/drum.json"}});
        });
        // The snail is put nowhere else, and the expected stock is not reduced for it: one that
        // was counted in the played house must still be there.
        Edit("scenes/garden.json",
             [](Json& scene) { ASSERT_FALSE(Take(scene, "things/snail.json").is_null()); });
    }

    // A piece moves with what stands in it and gets new parts, one goes without what stood on it, and leaves
    // its name to a toy, one comes with a toy, and one gets another toy. All these join the stock.
    void Refurnish(Stock& stock) const {
        Edit("scenes/kitchen.json", [](Json& scene) {
            for (Json& piece : scene["objects"]) {
                if (piece.value("template", "") == "furniture/fridge.json") piece["position"] = {1.5, 4.1};
                if (piece.value("template", "") == "furniture/rack.json")
                    piece["overrides"]["Right"]["children"] = {{{"template", "clothes/apron.json"}}};
            }
            ASSERT_FALSE(Take(scene, "furniture/glass-shelf.json").is_null());
            // The ball takes over the name of the shelf that was just removed, so name and
            // template no longer belong together as they did before.
            scene["objects"].push_back(
                {{"name", "glass-shelf"}, {"template", "things/ball.json"}, {"position", {38, 1}}});
            scene["objects"].push_back(
                {{"name", "new table"},
                 {"template", "furniture/table.json"},
                 {"position", {39, 2.1}},
                 {"children", {{{"template", "things/drum.json"}, {"position", {0, 1}}}}}});
        });
        // The stock goes by names, so the ball is entered as glass-shelf. The apron comes with the
        // rack and the drum with the new table.
        stock.insert({"apron", "glass-shelf", "drum"});
        for (const char* piece : {"sink", "fridge"})
            Edit("furniture/" + std::string(piece) + ".json",
                 [](Json& furniture) { furniture["SpriteRenderer"]["color"] = "#00FF00"; });
        Edit("furniture/fridge.json", [](Json& fridge) {
            fridge["SortingGroup"]["sortingOrder"] = 3;
            fridge["children"].push_back({{"name", "lamp"}, {"position", {0.5, 2}}});
        });
    }

    // The name must be that of an existing room, because the result of the search is dereferenced
    // without a check.
    const Room& RoomOf(std::string_view name) const {
        return **std::ranges::find(rooms->Rooms, name, [](const Room* room) { return room->GetName(); });
    }
    // The folder's name is the same as before, but relative to the new working directory it means
    // the edited copy. So the directory has to change before the start.
    void OpenLaterVersion() {
        Engine::Reset();
        fs::current_path(later);
        Assets::SetFolder("assets");
        Start();
    }

    // The order counts: here is read before any test changes the working directory, and later
    // needs the saves folder of the base class, which is constructed first.
    const fs::path here = fs::current_path(), later = saves / "later";
};

// Other houses with --gtest_random_seed.
TEST_F(NextVersion, LosesAndDoublesNobody) {
    errorsExpected = true;  // not every room has a place for what comes from all others
    // The flag is 0 unless it is given, which makes the seed 1, so an ordinary run plays the same
    // house again.
    const int seed = std::max(GTEST_FLAG_GET(random_seed), 1);
    std::cout << "A house is played, seed " << seed << std::endl;
    Random::Seed(seed);
    MoveAbout();
    TakeStock();  // what no room was ready for goes home meanwhile
    Stock stock = TakeStock(true);
    Engine::Pause();

    Redesign();
    Refurnish(stock);
    // This drum is the one Redesign lays in the bathroom; the one on the new table was entered by
    // Refurnish.
    stock.insert("drum");
    // The files are not edited again between the starts, so the second one must neither add the
    // new things once more nor drop any.
    for (int start = 0; start < 2; ++start) {
        OpenLaterVersion();
        const Stock after = TakeStock(true);
        // Both directions are needed, since one lost and one doubled thing would cancel out in a
        // mere count.
        EXPECT_EQ(Without(after, stock), Stock()) << "are lost";
        EXPECT_EQ(Without(stock, after), Stock()) << "are too many";
    }
}

TEST_F(NextVersion, WhatAGuestHoldsIsNotMadeAgain) {
    GoTo("playroom");
    MenuCharacter& people = *ManagerRunner::Find<MenuManager>()->menuCharacter;
    people.Open(MenuCharacter::Favourites, false);
    Play(1);
    Tap(PositionOf(Find("All Babies")));
    Play(1);
    Hold(PositionOf(Find("Element: baby")) + Vector2{0, 0.5f}, {0, 2});  // whose room was never seen
    LetGo();
    people.CloseInstant(true);
    // Must succeed, or the drum would still lie about freely and the count at the end would prove
    // nothing.
    ASSERT_TRUE(
        Find("baby").GetComponent<CharacterController>()->socketData.handRight->TryToReceive(&Find("drum")));
    Play(1);
    Engine::Pause();
    Edit("scenes/playroom.json",
         [](Json& scene) { std::swap(scene["objects"].front(), scene["objects"].back()); });
    OpenLaterVersion();
    GoTo("playroom");
    const auto things = FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene());
    // Two would mean that the drum of the design was made beside the one in the baby's hand.
    EXPECT_EQ(std::ranges::count(things, "drum", &Object::GetName), 1);
}

TEST_F(NextVersion, FurnitureIsAsDesignedAndWhatTheChildDidStays) {
    constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1};
    // Returns a reference, so the same helper paints the sink and reads the colours later.
    const auto colorOf = [](const char* name) -> Color& { return Find(name).Need<SpriteRenderer>().color; };
    GoTo("kitchen");
    const Vector2 milk = PositionOf(Find("milk"));
    // Stands for what the child did. The later design paints sink and fridge green, and only the
    // fridge, which nobody painted here, may follow it.
    colorOf("sink") = Red;
    Stock stock = TakeStock(true);
    Engine::Pause();

    Refurnish(stock);
    for (int start = 0; start < 2; ++start) {
        OpenLaterVersion();
        GoTo("kitchen");
        const GameObject& fridge = Find("fridge");
        EXPECT_EQ(fridge.Need<SortingGroup>().sortingOrder, 3);
        EXPECT_EQ(PositionOf(fridge), Vector2(1.5f, 4.1f));
        // The lamp's place is relative to the fridge: 1.5 + 0.5 = 2 and 4.1 + 2 = 6.1.
        EXPECT_EQ(PositionOf(Find("lamp")), Vector2(2, 6.1f));
        EXPECT_NEAR(PositionOf(Find("milk")).x, milk.x - 0.5f, 0.01f);
        EXPECT_EQ(colorOf("fridge"), Green);
        EXPECT_EQ(colorOf("sink"), Red);
        EXPECT_TRUE(Find("glass-shelf").GetComponent<Draggable>());
        const Transform& rack = Find("rack").GetTransform();
        // The apron that is new on the right must hang as high as the one in the middle.
        EXPECT_EQ(PositionOf(rack.Find("Right/apron")->GetGameObject()).y,
                  PositionOf(rack.Find("Middle/apron")->GetGameObject()).y);
        const Stock after = TakeStock(true);
        EXPECT_EQ(Without(after, stock), Stock()) << "are lost";
        EXPECT_EQ(Without(stock, after), Stock()) << "are too many";
    }
}

TEST_F(NextVersion, WhoeverWasAwayIsAsDesignedOnceAtHome) {
    const auto isNew = [] { return Find("milk").GetComponent<TextMesh>() != nullptr; };
    GoTo("kitchen");
    Carry(Find("milk").Need<Draggable>(), RoomOf("playroom"));
    GoTo("playroom");
    Engine::Pause();

    Edit("things/milk.json", [](Json& milk) { milk["TextMesh"]["text"] = "fresh"; });
    OpenLaterVersion();
    // The milk's home is opened in its new version while the milk is away; in the playroom it must
    // still be the old one.
    GoTo("kitchen");
    GoTo("playroom");
    EXPECT_FALSE(isNew());
    Carry(Find("milk").Need<Draggable>(), RoomOf("kitchen"));
    GoTo("kitchen");
    EXPECT_TRUE(isNew());
}

// Also to what is new, to what saves leave out, and in the place of what a component found by itself.
TEST_F(NextVersion, NewWiresLeadSomewhere) {
    GoTo("W2_PirateShip");
    Engine::Pause();
    Edit("furniture/hanging-boat.json", [](Json& piece) {
        piece["SortingGroup"]["sortingOrder"] = 1;
        Json& boat = piece["children"][0];
        boat["Zone"]["sortingGroup"] = "hanging-boat#SortingGroup";
        boat["AudioSource"] = Json::object();
        boat["Socket"]["handlerReceived"].push_back({{"call", "#AudioSource.Play"}});
    });
    OpenLaterVersion();
    GoTo("W2_PirateShip");
    const GameObject& boat = Find("Boat");
    EXPECT_EQ(boat.Need<Zone>().GetSortingGroup(), Find("Hanging Boat").GetComponent<SortingGroup>());
    const auto& calls = boat.Need<Socket>().handlerReceived.listeners;
    // One listener was there before, and the edit adds the call to the new AudioSource. Below, a
    // call without a target would be a wire that leads nowhere.
    EXPECT_EQ(calls.size(), 2u);
    for (const FrameworkEventListener& call : calls) EXPECT_TRUE(call.targetObject);
}

TEST_F(NextVersion, WhatFoundAPartThatIsGoneFindsAnother) {
    GoTo("playroom");
    Engine::Pause();
    Edit("furniture/toy-box.json", [](Json& box) {
        Json& inside = *std::ranges::find(box["children"], "Inside",
                                          [](const Json& part) { return part.value("name", ""); });
        inside["Zone"]["zoneCollider"] = "toy-box#BoxCollider2D";
        // With the Zone of the box gone, the socket must end up with the Zone on its own object,
        // whose collider is now wired to the box.
        box.erase("Zone");
    });
    OpenLaterVersion();
    GoTo("playroom");
    const GameObject& inside = Find("toy-box").GetTransform().Find("Inside")->GetGameObject();
    EXPECT_EQ(inside.Need<Socket>().zone, &inside.Need<Zone>());
}
