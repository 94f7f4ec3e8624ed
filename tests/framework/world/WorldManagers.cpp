/*
 * Runs the managers for daily gifts, weather and skins inside a small house of rooms that is built
 * from files. The constructor sets the clock and writes the files before it starts the house,
 * since the managers are made from them. Start can be called again to play a restart and then
 * looks the managers up anew. A diary notes the events it follows, and the tests compare its lines
 * with what the rooms and managers show.
 */
#include "engine/device/Machine.h"
#include "engine/device/StoredSettings.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Lifecycle.h"
#include "engine/particles/ParticleSystem.h"
#include "framework/world/DailyGiftManager.h"
#include "framework/world/EnvironmentManager.h"
#include "framework/world/EnvironmentParticles.h"
#include "framework/world/SkinsManager.h"
#include "tests/framework/Diary.h"
#include "tests/framework/House.h"

namespace {

// Three gifts wait in the kitchen, and all weather that there can be is rain.
class WorldManagers : public House {
protected:
    // The text begins with a comma because it continues a list that House has already begun.
    WorldManagers() : House(R"(, "managers/gifts.json", "managers/sky.json", "managers/looks.json")") {
        SetDay(1);
        Write("panel.json", R"({"DailyGiftMenu": {}})");
        Write("week.json", R"({"type": "DailyGiftManagerData", "menuPrefab": "panel.json",
                               "triggeringRooms": ["rooms/kitchen.json"], "giftGivingDelay": 1})");
        // Drops live for 100 seconds, longer than the tests play, so they do not vanish by age
        // while a test counts them.
        Write("rain.json", R"({"EnvironmentParticles": {}, "ParticleSystem": {
                               "playOnAwake": false, "simulationSpace": "World", "startLifetime": 100}})");
        // Indoor light runs from white to blue within 3 seconds; the tests of light choose their
        // playing times by this.
        Write("weather.json",
              R"({"type": "EnvironmentManagerData", "rain": "rain.json", "particles": ["rain.json"],
                                  "indoorsGradient": [[0, "#FFFFFF"], [1, "#0000FF"]], "indoorsTransition": 3})");
        Write("managers/gifts.json", R"({"type": "DailyGiftManager", "data": "week.json"})");
        Write("managers/sky.json", R"({"type": "EnvironmentManager", "data": "weather.json"})");
        Write("managers/looks.json", R"({"type": "SkinsManager"})");
        WriteScene("kitchen",
                   R"({"name": "one", "DailyGiftDraggable": {}}, {"name": "two", "DailyGiftDraggable": {}},
                                 {"name": "three", "DailyGiftDraggable": {}})");
        Start();
    }
    // Clock and stored settings outlast the fixture, so they are put back for the tests that
    // follow.
    ~WorldManagers() override {
        Machine::SetTime({});
        StoredSettings::DeleteAll();
    }

    // Sets the clock to local midnight of the given day in January, so that the tests decide when
    // a new day begins.
    static void SetDay(int day) {
        Machine::SetTime(std::chrono::local_days(std::chrono::year(2025) / 1 / day));
    }
    void Start() {
        House::Start();
        // A restart brings a new diary, so what a test followed before is lost, apart from the
        // gifts, which are followed again here.
        diary = &GameObject::Make("diary").AddComponent<Diary>();
        gifts = ManagerRunner::Find<DailyGiftManager>();
        sky = ManagerRunner::Find<EnvironmentManager>();
        looks = ManagerRunner::Find<SkinsManager>();
        diary->Follow("gift", gifts->OnDailyGiftAdded);
    }
    // Comes in once more, and takes what there is.
    std::string TakeGift() {
        // Gifts are announced on entering the kitchen, so the way leads out first. The diary is
        // emptied in between so that its lines tell of this visit alone.
        GoTo("garden");
        diary->lines.clear();
        GoTo("kitchen");
        if (diary->lines.empty()) return "none";
        // The gift is looked up before it is shown, because showing it may change which one is
        // due. It counts as taken when it is no longer active afterwards; "an empty parcel" means
        // that a gift was announced but none was handed over.
        const Ref<DailyGiftBase> gift = gifts->data->GetDailyGift(gifts->GetDueDay());
        gifts->ShowDailyGift();
        Play(1);
        return gift && !gift->active ? gift->GetName() : "an empty parcel";
    }

    Ref<Diary> diary;
    Ref<DailyGiftManager> gifts;
    Ref<EnvironmentManager> sky;
    Ref<SkinsManager> looks;
};

}  // namespace

TEST_F(WorldManagers, GiveWhatIsLeftOnceADay) {
    Input::Down(0, {1, 1});
    EXPECT_EQ(TakeGift(), "none") << "while a finger is busy";
    Input::Up(0);
    EXPECT_EQ(TakeGift(), "one");
    EXPECT_EQ(TakeGift(), "none");
    // With "two" removed from the room on the second day, the next gift must be "three" and not a
    // gap.
    SetDay(2);
    for (auto* gift : FindComponents<DailyGiftBase>(rooms->GetCurrentRoom()->GetSaveScene(), true))
        if (gift->GetName() == "two") DestroyNow(&gift->GetGameObject());
    EXPECT_EQ(TakeGift(), "three");
    // A restart on the same day must not give a second gift.
    Engine::Pause();
    Start();
    EXPECT_EQ(TakeGift(), "none");
    SetDay(1);  // the clock was set back
    EXPECT_EQ(TakeGift(), "none");
    // The pause comes before the file is written, so that a save made by the pause cannot replace
    // it.
    Engine::Pause();
    Write("data/TempGroup/TempName/GameData.json", R"({"dailygifttimer": "2.1.2025", "dailygiftindex": 1})");
    Start();  // nobody can read that date
    EXPECT_EQ(TakeGift(), "an empty parcel");
}

TEST_F(WorldManagers, AGiftThatCouldNotBeSavedComesAgain) {
    Engine::Pause();
    FileSandbox other;  // another app, while the gift is taken
    // While another owner holds the folder, the game cannot save there. Without this hold the test
    // would prove nothing, hence the ASSERT.
    ASSERT_TRUE(other.Own(folder / "data/TempGroup"));
    Start();
    Play(3);
    EXPECT_EQ(TakeGift(), "one");
    EXPECT_EQ(TakeGift(), "none");
    // Within one run the gift was given once, but nothing of it was kept, so after the restart it
    // is due again.
    other.LetGo();
    Start();
    EXPECT_EQ(TakeGift(), "one");
}

TEST_F(WorldManagers, EndAChangeOfLightWithTheNext) {
    diary->Follow("changed", sky->onDaytimeChanged);
    sky->Swap();
    Play(1);
    // The first change needs 3 seconds and has had 1, so this call is ignored. The day already
    // counts as over, while the event waits for the end of the change.
    sky->Swap();  // is too early
    EXPECT_FALSE(sky->isDaytime);
    EXPECT_EQ(std::ranges::count(diary->lines, "changed"), 0);
    Engine::Pause();
    EXPECT_EQ(Material::worldColor, Color::White());
    Engine::Resume();
    Play(4);
    EXPECT_EQ(Material::worldColor, (Color{0, 0, 1, 1}));
    EXPECT_EQ(std::ranges::count(diary->lines, "changed"), 1) << "It came to its end with the pause";
    sky->Swap();
    Play(1);
    // Leaving in the middle of a change resets the light. The 4 seconds that follow are longer
    // than the transition, so an old change still at work would show in the colour.
    GoTo("garden");
    EXPECT_EQ(Material::worldColor, Color::White());
    Play(4);
    EXPECT_EQ(Material::worldColor, Color::White());
}

TEST_F(WorldManagers, LetNoRainFallIntoTheNextRoom) {
    diary->Follow("rain", sky->onRainStart);
    // The first round starts the rain, and the second forces it while it already falls; both must
    // be announced once.
    for (bool force : {false, true}) {
        diary->lines.clear();
        sky->StartRain(force);
        EXPECT_EQ(diary->lines.size(), 1u);
    }
    diary->lines.clear();
    sky->StartRain();
    EXPECT_TRUE(diary->lines.empty()) << "it rains already";
    // The list of particles has one entry, so -1 and 1 lie outside it and must do no harm.
    for (int index : {-1, 0, 1}) sky->StartParticle(index);
    Play(1);
    // Counts over the open scenes, inactive objects included, so drops left behind in another
    // scene are found as well.
    const auto count = [] {
        int drops = 0;
        for (const Scene* scene : Scene::GetOpen())
            for (auto* system : FindComponents<ParticleSystem>(scene, true))
                drops += system->GetParticleCount();
        return drops;
    };
    EXPECT_GT(count(), 0);
    sky->StopRain();
    sky->StopParticle(0);
    // Stopping ends the supply but lets drops in the air fall on; it is the change of room that
    // has to remove them.
    EXPECT_GT(count(), 0);
    GoTo("garden");
    EXPECT_EQ(count(), 0);
    EXPECT_EQ(sky->data->rain->GetGameObject().GetScene(), &Scene::Backstage()) << "the asset is as it was";
}

TEST_F(WorldManagers, ShowOnlyLooksThatWereReceived) {
    const auto makeTag = [](const char* name) {
        auto* tag = New<SkinTag>();
        tag->SetName(name);
        return tag;
    };
    const auto makeSprite = [] { return Sprite::Make(*Texture2D::Make(1, 1)); };
    Ref<SkinTag> plain = makeTag("plain"), dots = makeTag("dots"), foreign = makeTag("foreign");
    Ref<Sprite> first = makeSprite(), second = makeSprite(), rest = makeSprite();
    looks->data = New<SkinsManagerData>();
    // The tag dots appears twice on purpose, with different pictures: showing it takes the last
    // entry, its icon comes from the first.
    looks->data->skins =
        std::vector<SkinData>{{plain, first, {first}}, {dots, first, {first}}, {dots, second, {second}}};
    looks->skinController = &GameObject::Make("choice").AddComponent<SkinController>();
    const auto makeItem = [&]() -> Skin& {
        // As long as held lives, the hooks of the new components wait, so that the item wakes with
        // its tags and renderers in place.
        HooksHeld held;
        auto& part = GameObject::Make("part").AddComponent<SpriteRenderer>();
        auto& other = GameObject::Make("other part").AddComponent<SpriteRenderer>();
        auto& item = GameObject::Make("item").AddComponent<Skin>();
        part.sprite = other.sprite = rest;
        item.skinTags = {plain, dots};
        item.spriteRenderers = {&part, &other};
        return item;
    };
    Skin &item = makeItem(), &neighbour = makeItem();
    Play(0.1f);
    EXPECT_EQ(item.spriteRenderers[0]->sprite, first);
    // Dots belongs to the item's tags but has not been received, so the index is -1 and the
    // picture stays.
    item.Show(dots);
    EXPECT_EQ(item.GetCurrentIndex(), -1);
    EXPECT_EQ(item.spriteRenderers[0]->sprite, first);
    // Foreign is not among the item's tags, so it cannot be received.
    EXPECT_FALSE(item.AddSkin(foreign));
    EXPECT_TRUE(item.AddSkin(dots));
    item.Show();
    EXPECT_EQ(item.spriteRenderers[0]->sprite, second) << "the last entry holds";
    EXPECT_EQ(looks->GetIcon(dots), first) << "but the first icon";
    EXPECT_EQ(item.spriteRenderers[1]->sprite, rest) << "it has no other picture";

    looks->ShowController(neighbour, 0, 0, {plain});
    // Opening a controller for the item closes the neighbour's.
    looks->ShowController(item, 0, 0, {plain, dots});
    EXPECT_FALSE(looks->IsControllerOf(neighbour));
    Ref<SkinController> choice;
    for (auto* open : FindComponents<SkinController>(item.GetGameObject().GetScene(), true))
        if (open != looks->skinController.Get()) {
            // The exchange returns the controller found before, so a second open one makes this
            // fail. The one in looks is skipped, as it is the pattern for the others.
            EXPECT_FALSE(std::exchange(choice, open)) << "one at a time";
        }
    DestroyNow(&item.GetGameObject());
    // The item is gone by now; choosing a skin must still work and close the controller.
    choice->OnSkinSelected(plain);
    EXPECT_FALSE(choice);
}
