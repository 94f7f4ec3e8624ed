/*
 * Lives through a week of daily gifts in the real house with a clock the tests set themselves,
 * then checks night, weather and coloured light across rooms. The gift tests cut a day short at a
 * random moment by a door, a pause or a kill, try again, and count what has arrived, so that a
 * lost gift and a doubled one both fail. The clock is shared by the whole process: it is set
 * before the game starts and given back when the fixture goes.
 */
#include <iostream>
#include <set>

#include "engine/device/Machine.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/world/DailyGiftMenu.h"
#include "framework/world/EnvironmentManager.h"
#include "framework/world/FakeLight2D.h"
#include "framework/world/SkinsManager.h"
#include "tests/assets/RealHouse.h"

namespace {

using std::chrono::days;

class EightDays : public RealHouse {
protected:
    EightDays() {
        // The date and the offer of gifts have to be in place before the game starts and looks at
        // them.
        SetDay(0);
        offersGifts = true;
        Start();
    }
    ~EightDays() override { Machine::SetTime({}); }

    static void SetDay(int day) {
        using namespace std::chrono;
        // Day 0 is 28 January at three in the afternoon, so day 4 is 1 February and the week
        // crosses the end of a month.
        Machine::SetTime(local_days(2025y / January / 28) + days(day) + 15h);
    }

    DailyGiftMenu& Panel() const {
        return *FindComponents<DailyGiftMenu>(ManagerRunner::FindManagerRunner()->GetGameObject().GetScene(),
                                              true)
                    .front();
    }
    // The child comes in, waits, and takes what it is offered.
    bool TakeGift(const std::string& room = "playroom") {
        if (WhereAmI() != room) GoTo(room);
        // Waits in steps of one second, at most 30, and goes on as soon as the panel shows. If it
        // never does, the result is false, which callers use as "nothing is due".
        for (int second = 0; second < 30 && !Panel().isShown; ++second) Play(1);
        if (!Panel().isShown) return false;
        Play(2.5f);
        // The due day counts from 0 but the buttons from 1. Due day 0 gives 1, which is odd, so
        // "Day 1" is tapped; due day 1 gives 2, so "Accept" is.
        const int day = ManagerRunner::Find<DailyGiftManager>()->GetDueDay() + 1;
        Tap(PositionOf(Find(day % 2 == 0 ? "Accept" : "Day " + std::to_string(day))));  // either takes it
        Play(3.5f);
        return true;
    }
    std::vector<Skin*> Furniture() const {
        return FindComponents<Skin>(rooms->GetCurrentRoom()->GetSaveScene(), true);
    }
    int CountLooks() const {  // beside those that were there from the start
        int looks = 0;
        // Each piece of furniture has one look to begin with, hence the -1: with three looks
        // received it adds two.
        for (const Skin* item : Furniture()) looks += item->GetReceivedSkinsCount() - 1;
        return looks;
    }
};

}  // namespace

// Whatever cuts a day short, in the end each gift has arrived.
TEST_F(EightDays, BringSevenLooks) {
    // An unset seed of 0 becomes 1. It is printed so that a failed week can be played again
    // exactly.
    const int seed = std::max(GTEST_FLAG_GET(random_seed), 1);
    std::cout << "A week of gifts, seed " << seed << std::endl;
    Random::Seed(seed);
    GoTo("kitchen");
    for (int day = 0; day < 7; ++day) {
        SetDay(day);
        // The upper end is not included, so this gives 0 to 2 and fits the three names below.
        const int way = Random::Range(0, 3);
        const float moment = Random::Range(24.f, 34.f);
        const char* const ways[] = {"a door", "a pause", "a kill"};
        SCOPED_TRACE("day " + std::to_string(day + 1) + ", cut short after " + std::to_string(moment) +
                     " s by " + ways[way]);
        CutShort(moment, [this] { TakeGift(); });
        if (way == 0) GoTo("kitchen");
        if (way == 1) {
            Engine::Pause();
            Engine::Resume();
        }
        if (way == 2) Start();
        // The result is ignored because both are right: the gift may have been taken before the
        // cut, or may still be waiting.
        TakeGift();
        GoTo("kitchen");  // a kill takes away what was not saved
        GoTo("playroom");
        EXPECT_FALSE(Panel().isShown);
        EXPECT_EQ(CountLooks(), day + 1);
    }
    // The eighth day, when the panel must stay away.
    SetDay(7);
    GoTo("kitchen");
    EXPECT_FALSE(TakeGift()) << "there are only seven";

    std::set<std::string> pictures;
    for (Skin* item : Furniture()) {
        LookAt(PositionOf(item->GetGameObject()).x);
        // One round for each look the piece has, so stepping on and putting on goes through all of
        // them. Seven gifts and the first looks make ten different pictures.
        for (int look = 0; look < item->GetReceivedSkinsCount(); ++look) {
            Tap(PositionOf(item->skinReceivedIcon->GetGameObject()));
            Tap(PositionOf(Find("Next Look")));
            Tap(PositionOf(Find("Put On")));
            pictures.insert(item->spriteRenderers[0]->sprite->GetName());
        }
    }
    EXPECT_EQ(pictures.size(), 10u);
    auto worn = [this] {
        std::vector<std::string> looks;
        for (const Skin* item : Furniture()) looks.push_back(item->spriteRenderers[0]->sprite->GetName());
        return looks;
    };
    const auto before = worn();
    // What is worn must survive a new start, not just the number of looks.
    StartAnew();
    EXPECT_EQ(worn(), before);
}

TEST_F(EightDays, ThePaletteLeadsToWhatHasAnotherLook) {
    // Without a gift no piece would have a choice, and the search below would end with nothing to
    // point to.
    ASSERT_TRUE(TakeGift());
    const std::vector<Skin*> furniture = Furniture();
    const Skin& item = **std::ranges::find_if(furniture, &Skin::HasChoice);
    const auto isOffered = [&] { return item.skinReceivedIcon->GetGameObject().IsActive(); };
    // Moves the view away first, so that the camera has to travel to the furniture for the check
    // to pass.
    LookAt(-13);
    ManagerRunner::Find<SkinsManager>()->ToggleSkinIcons();
    Play(1);
    EXPECT_NEAR(Camera::GetMain()->GetTransform().GetPosition().x, PositionOf(item.GetGameObject()).x, 0.1f);
    EXPECT_TRUE(isOffered());
    ManagerRunner::Find<SkinsManager>()->ToggleSkinIcons();
    EXPECT_FALSE(isOffered());
}

TEST_F(EightDays, GiveNothingTwiceAfterAKillBehindTheLoadingScreen) {
    ASSERT_TRUE(TakeGift());
    rooms->GoToRoom("kitchen", 0.5f, 0);
    Play(0.55f);  // the playroom has just been saved
    Start();
    EXPECT_FALSE(TakeGift());
    EXPECT_EQ(CountLooks(), 1);
}

TEST_F(EightDays, BringSevenFishOutOfTheChest) {
    const int seed = std::max(GTEST_FLAG_GET(random_seed), 1);
    std::cout << "A week at the chest, seed " << seed << std::endl;
    Random::Seed(seed);
    GoTo("beach");
    // In the order in which they arrive: the pattern at index 0 belongs to day 0, which the check
    // of every fish relies on.
    const char* const patterns[] = {"dots", "stripes", "hearts", "stars", "waves", "checks", "flowers"};
    for (int day = 0; day < 7; ++day) {
        SetDay(day);
        const int way = Random::Range(0, 4);
        const float moment = Random::Range(26.f, 36.f);
        const char* const ways[] = {"a door", "a pause", "a kill", "nothing"};
        SCOPED_TRACE("day " + std::to_string(day + 1) + ", cut short after " + std::to_string(moment) +
                     " s by " + ways[way]);
        // The fourth way leaves the day undisturbed, so a plain visit is tried now and then as
        // well.
        if (way < 3) CutShort(moment, [this] { TakeGift("reef"); });
        if (way == 0) GoTo("beach");
        if (way == 1) {
            Engine::Pause();
            Engine::Resume();
        }
        if (way == 2) Start();
        TakeGift("reef");
        GoTo("beach");
        GoTo("reef");
        for (int other = 0; other < 7; ++other) {
            SCOPED_TRACE(patterns[other]);
            const GameObject& fish = Find(std::string("gift-") + patterns[other]);
            EXPECT_EQ(fish.IsActiveInHierarchy(), other <= day);
            // Exactly 1, so a fish can't be left half grown by a cut in the middle of its arrival.
            EXPECT_EQ(fish.GetTransform().GetLossyScale().x, 1);
            if (other <= day) {
                EXPECT_LT(PositionOf(fish).y, 2);
            }
        }
    }
}

TEST_F(EightDays, NightFallsInAllRooms) {
    auto& environment = *ManagerRunner::Find<EnvironmentManager>();
    GoTo("garden");
    const auto lookUp = [] { return Find("sky").GetComponent<SpriteRenderer>()->sprite->GetName(); };
    const std::string blue = lookUp();
    environment.Swap();
    Play(1);
    environment.Swap();  // too early: it is still growing dark
    EXPECT_EQ(lookUp(), blue) << "The stars come last";
    // Four seconds after the first swap the stars are out, which also shows that the second swap
    // was ignored and didn't turn the evening back.
    Play(3);
    EXPECT_NE(lookUp(), blue);
    environment.Swap();
    EXPECT_EQ(lookUp(), blue) << "It dawns";
    Play(4);
    environment.Swap();
    Play(1);
    Engine::Pause();  // in the middle of it
    Engine::Resume();
    // One second would not have been enough for the stars, so the pause must have brought the
    // nightfall to its end.
    EXPECT_NE(lookUp(), blue);
    const Color night = Material::worldColor;
    EXPECT_LT(night.r, 0.5f);
    Engine::Pause();
    EXPECT_EQ(Material::worldColor, Color::White()) << "nothing is darkened in a save";
    Engine::Resume();
    EXPECT_EQ(Material::worldColor, night);
    rooms->Rooms[0]->environmentType = EnvironmentType::None;
    GoTo(rooms->Rooms[0]->GetName());
    EXPECT_EQ(Material::worldColor, Color::White()) << "as a room may want it";
    GoTo("bathroom");
    // Indoors it is darker than by day but lighter than outside at night.
    EXPECT_LT(Material::worldColor.r, 0.9f);
    EXPECT_GT(Material::worldColor.r, night.r);
}

TEST_F(EightDays, WeatherAndColouredLightStayInTheirRooms) {
    auto& environment = *ManagerRunner::Find<EnvironmentManager>();
    auto tap = [](const char* name) {
        const Vector2 at = PositionOf(Find(name));
        // The view goes there first, because a tap can only reach what is on the screen.
        LookAt(at.x);
        Tap(at);
    };
    GoTo("garden");
    tap("rain-cloud");
    tap("snow-cloud");
    EXPECT_TRUE(environment.IsRaining() && environment.IsSnowing());
    tap("snow-cloud");
    EXPECT_FALSE(environment.IsSnowing());
    const auto getWind = [] {
        return Find("leaves(Clone)").GetComponentInChildren<ParticleSystem>()->velocityLimit;
    };
    const Vector2 calm = getWind();
    tap("weathercock");
    EXPECT_GT(getWind().x, calm.y);
    GoTo("playroom");
    EXPECT_FALSE(environment.IsRaining());
    EXPECT_FLOAT_EQ(getWind().x, calm.x);
    tap("mirror-ball");
    // Sits on the camera, so the same pointer is used in all the rooms below.
    const auto* light = Camera::GetMain()->GetComponent<FakeLight2D>();
    EXPECT_TRUE(light->IsEnabled());
    GoTo("kitchen");
    EXPECT_FALSE(light->IsEnabled());
    GoTo("playroom");
    EXPECT_TRUE(light->IsEnabled()) << "the party goes on";
    tap("mirror-ball");
    EXPECT_FALSE(light->IsEnabled());
    GoTo("garden");
    tap("rain-cloud");
    rooms->ResetAllRooms();  // nothing is saved before
    Play(2);
    EXPECT_FALSE(environment.IsRaining());
}
