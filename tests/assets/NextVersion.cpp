#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/device/Files.h"
#include "engine/drawing/SortingGroup.h"
#include "tests/assets/PlayedHouse.h"

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

// A played house is opened by a later version of the game, in which designers have moved things about.
class NextVersion : public PlayedHouse {
protected:
    NextVersion() {
        fs::create_directory(later);
        fs::create_directory_symlink(here / "build", later / "build");  // with the drawn pictures
        for (const auto& entry : fs::recursive_directory_iterator(here / "assets")) {
            const fs::path copy = later / entry.path().lexically_relative(here);
            fs::create_directories(copy.parent_path());
            if (!entry.is_directory()) fs::create_symlink(entry, copy);
        }
    }
    ~NextVersion() override {
        fs::current_path(here);
        Assets::SetFolder("assets");
    }

    template <class Change>
    void Edit(const std::string& file, Change change) const {
        const fs::path path = later / "assets" / file;
        Json content = Json::parse(Files::ReadText(path), nullptr, true, true);
        change(content);
        fs::remove(path);
        std::ofstream(path) << content;
    }
    static Json& FloorOf(Json& scene) {
        for (Json& object : scene["objects"])
            if (object.value("template", "") == "furniture/floor.json")
                return object["overrides"]["Middle"]["children"];
        throw std::invalid_argument("no floor");
    }
    // The first that is made from the template leaves the scene.
    static Json Take(Json& from, const std::string& model) {
        for (std::size_t i = 0; i < from.size(); ++i) {
            Json& part = *std::next(from.begin(), static_cast<std::ptrdiff_t>(i));
            if (part.is_object() && part.value("template", "") == model) {
                const Json taken = part;
                from.erase(i);
                return taken;
            }
            if (!part.is_structured()) continue;
            if (Json taken = Take(part, model); !taken.is_null()) return taken;
        }
        return {};
    }
    void Move(const std::string& model, const std::string& from, const std::string& to) const {
        Json moved;
        Edit("scenes/" + from + ".json", [&](Json& scene) { moved = Take(scene, model); });
        ASSERT_FALSE(moved.is_null()) << model;
        Edit("scenes/" + to + ".json", [&](Json& scene) { FloorOf(scene).push_back(moved); });
    }

    void Redesign() const {
        for (const char* scene : {"garden", "kitchen", "playroom", "cabin", "bathroom"})
            Edit("scenes/" + std::string(scene) + ".json",
                 [](Json& content) { std::swap(content["objects"].front(), content["objects"].back()); });
        Edit("things/carried.json", [](Json& thing) {
            for (const char* component : {"Draggable", "Rigidbody2D"}) {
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
        Edit("scenes/garden.json",
             [](Json& scene) { ASSERT_FALSE(Take(scene, "things/snail.json").is_null()); });
    }

    // A piece moves with what stands in it, one goes without what hung on it, and one comes with a toy.
    void Refurnish() const {
        Edit("scenes/kitchen.json", [](Json& scene) {
            for (Json& piece : scene["objects"])
                if (piece.value("template", "") == "furniture/fridge.json") piece["position"] = {1.5, 4.1};
            ASSERT_FALSE(Take(scene, "furniture/rack.json").is_null());
            scene["objects"].push_back(
                {{"name", "new table"},
                 {"template", "furniture/table.json"},
                 {"position", {39, 2.1}},
                 {"children", {{{"template", "things/drum.json"}, {"position", {0, 1}}}}}});
        });
        for (const char* piece : {"sink", "fridge"})
            Edit("furniture/" + std::string(piece) + ".json",
                 [](Json& furniture) { furniture["SpriteRenderer"]["color"] = "#00FF00"; });
        Edit("furniture/fridge.json", [](Json& fridge) { fridge["SortingGroup"]["sortingOrder"] = 3; });
    }

    void OpenLaterVersion() {
        Engine::Reset();
        fs::current_path(later);
        Assets::SetFolder("assets");
        Start();
    }

    const fs::path here = fs::current_path(), later = saves / "later";
};

// Other houses with --gtest_random_seed.
TEST_F(NextVersion, LosesAndDoublesNobody) {
    errorsExpected = true;  // not every room has a place for what comes from all others
    const int seed = std::max(GTEST_FLAG_GET(random_seed), 1);
    std::cout << "A house is played, seed " << seed << std::endl;
    Random::Seed(seed);
    MoveAbout();
    TakeStock();  // what no room was ready for goes home meanwhile
    Stock stock = TakeStock(true);
    Engine::Pause();

    Redesign();
    Refurnish();
    stock.insert("drum");
    stock.insert("drum");
    for (int start = 0; start < 2; ++start) {
        OpenLaterVersion();
        const Stock after = TakeStock(true);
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
    ASSERT_TRUE(
        Find("baby").GetComponent<CharacterController>()->socketData.handRight->TryToReceive(&Find("drum")));
    Play(1);
    Engine::Pause();
    Edit("scenes/playroom.json",
         [](Json& scene) { std::swap(scene["objects"].front(), scene["objects"].back()); });
    OpenLaterVersion();
    GoTo("playroom");
    const auto things = FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene());
    EXPECT_EQ(std::ranges::count(things, "drum", &Object::GetName), 1);
}

TEST_F(NextVersion, FurnitureIsAsDesignedAndWhatTheChildDidStays) {
    constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1};
    const auto colorOf = [](const char* name) -> Color& { return Find(name).Need<SpriteRenderer>().color; };
    GoTo("kitchen");
    const Vector2 milk = PositionOf(Find("milk"));
    colorOf("sink") = Red;
    Stock stock = TakeStock(true);
    Engine::Pause();

    Refurnish();
    stock.insert("drum");
    for (int start = 0; start < 2; ++start) {
        OpenLaterVersion();
        GoTo("kitchen");
        EXPECT_EQ(Find("fridge").Need<SortingGroup>().sortingOrder, 3);
        EXPECT_EQ(PositionOf(Find("fridge")).x, 1.5f);
        EXPECT_NEAR(PositionOf(Find("milk")).x, milk.x - 0.5f, 0.01f);
        EXPECT_EQ(colorOf("fridge"), Green);
        EXPECT_EQ(colorOf("sink"), Red);
        EXPECT_THROW(Find("rack"), std::invalid_argument);
        const Stock after = TakeStock(true);
        EXPECT_EQ(Without(after, stock), Stock()) << "are lost";
        EXPECT_EQ(Without(stock, after), Stock()) << "are too many";
    }
}
