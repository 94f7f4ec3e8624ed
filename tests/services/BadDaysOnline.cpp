/*
 * Starts the app again and again while local services behave differently from day to day, and
 * checks that a start changes none of the player's saves, that play goes on and that the shop
 * opens the right link. Start brings up a day, PlayAndShop goes through playroom and menu, and
 * Compare sets the files before and after a start side by side. What one day leaves behind is
 * there on the next, so the shuffled order matters. When the fixture goes, the log is searched for
 * the token and the device's ID.
 */
#include "engine/device/Files.h"
#include "services/screens/CPBanner.h"
#include "services/screens/CPMathBoard.h"
#include "services/screens/CPParentalControl.h"
#include "services/screens/MathBoardAnswers.h"
#include "services/screens/UIScreenManager.h"
#include "tests/assets/RealHouse.h"
#include "tests/services/LocalServices.h"

namespace {

// A child plays, and a grown-up finds the way to the shop, whatever the services outside do.
class BadDaysOnline : public RealHouse {
protected:
    using Contents = std::map<std::string, std::string>;

    BadDaysOnline() {
        entrance = "loader";
        errorsExpected = true;
        // Links end up in a string instead of a browser.
        Machine::SetBrowser([this](const std::string& link) { opened = link; });
        // The user starts with an entry of another app, which has to come through all the days
        // unchanged.
        services.Write(user, R"({"id": "me", "games": [)" + otherApp + "]}");
        Start("away");  // the first start has settings to store
    }
    ~BadDaysOnline() override {
        for (const LogLine& line : log.lines)
            for (const std::string& secret : {services.GetToken(), Machine::GetID()})
                EXPECT_EQ(line.text.find(secret), std::string::npos) << line.text;
        // The handler holds a pointer to this fixture and must not outlive it.
        Machine::SetBrowser({});
    }

    void Start(const std::string& day) {
        services.Have(day);
        RealHouse::Start();
        // About eight seconds of game time. Waiting for the requests before each round ties the
        // outcome to frames rather than to the speed of the machine.
        for (int frame = 0; frame < 80; ++frame) {  // by then, who is tried again has been
            Http::WaitForAll();
            Play(0.1f, 0.1f);
        }
    }

    // All files but those that the services may write, and the one that counts the starts.
    Contents ReadSaves() const {
        Contents contents;
        for (const auto& file : std::filesystem::recursive_directory_iterator(saves)) {
            const std::string path = file.path();
            if (file.is_regular_file() && path.find("/1559588889/") == std::string::npos &&
                file.path().filename() != "CommonSave.json")
                contents[path] = Files::ReadText(path);
        }
        return contents;
    }
    // Empty when nothing differs. New and changed files are listed by path, and vanished ones with
    // "no " in front, so a failure names the files.
    static std::string Compare(const Contents& before, const Contents& after) {
        std::string changes;
        for (const auto& [path, content] : after)
            if (auto old = before.find(path); old == before.end() || old->second != content)
                changes += path + "\n";
        for (const auto& [path, content] : before)
            if (!after.contains(path)) changes += "no " + path + "\n";
        return changes;
    }

    void PlayAndShop(bool isCatalogueKnown) {
        GoTo("playroom");
        const GameObject& teddy = Find("teddy");
        const Vector2 place = PositionOf(teddy), hand = place + Vector2{0, 1};  // it falls back
        LookAt(place.x);
        Hold(teddy, hand);
        EXPECT_LT((PositionOf(teddy) - hand).Length(), 0.1f);
        LetGo();

        GoTo("menu");
        // A failed ASSERT leaves this function alone, so the loop over the days asks for failures
        // itself.
        ASSERT_EQ(UIScreenManager::Instance->SmallBanner->IsHidden(), !isCatalogueKnown);
        if (!isCatalogueKnown) return;
        Tap(PositionOf(Find("More")));
        Tap(PositionOf(Find("Get")));
        // The app is left and entered again while the question is open; the answers must still
        // work afterwards.
        Engine::Pause();
        Engine::Resume();
        Play(0.5f);
        // A wrong answer opens nothing and leaves the board open for the right one.
        Answer(false);
        EXPECT_EQ(opened, "");
        Answer(true);
        EXPECT_TRUE(opened.starts_with(ServiceSettings::Get().clickLinkAddress + "com.playworlds."))
            << opened;
        // The next visit to the shop expects to find this empty.
        opened.clear();
        Tap(PositionOf(Find("Close Apps")));
    }
    static void Answer(bool isCorrect) {
        const auto& answers = CPParentalControl::Instance->MathBoard->Answers;
        // Relies on the board having both a right and a wrong answer.
        const auto answer = std::ranges::find(
            answers, isCorrect, [](const Ref<MathBoardAnswers>& answer) { return answer->IsCorrect; });
        Tap(PositionOf((*answer)->GetGameObject()));
    }

    const std::string user = "users/" + Machine::GetID();
    const std::string otherApp = R"({"id":7,"details":{"last_played":"yesterday","coins":[3,5]},"level":9})";
    std::string opened;
    LocalServices services;
};

}  // namespace

// Others with --gtest_random_seed.
TEST_F(BadDaysOnline, DisturbNobody) {
    std::vector<std::string> days{"away",  "broken-off", "wrong",     "refusing", "fickle",
                                  "moved", "misleading", "malicious", "slow"};
    // Without the flag the seed is 0 and becomes 1, so plain runs shuffle alike.
    const int seed = std::max(GTEST_FLAG_GET(random_seed), 1);
    std::cout << "Bad days online, seed " << seed << std::endl;
    Random::Seed(seed);
    std::ranges::shuffle(days, Random());
    // The good day comes third, so the catalogue is known by then at the latest, and up to two
    // days may pass without it.
    days.insert(days.begin() + 2, "");

    const std::set<std::string> goodEnough{"", "slow", "moved", "fickle"};
    bool isCatalogueKnown = false;
    for (const std::string& day : days) {
        SCOPED_TRACE("on a day that is " + (day.empty() ? "good" : day));
        // Once known, the catalogue stays known on worse days.
        isCatalogueKnown |= goodEnough.contains(day);
        // What the app writes on being paused thus belongs to the state before, and does not count
        // as a change made by the start.
        Engine::Pause();
        const Contents before = ReadSaves();
        Start(day);
        EXPECT_EQ(Compare(before, ReadSaves()), "");

        CutShort(Random::Range(0.f, 15.f), [&] { PlayAndShop(isCatalogueKnown); });
        // The app ends with a pause about half the time, and otherwise without any warning.
        if (Random::Value() < 0.5f) Engine::Pause();
        // The visit may have been cut off between opening a link and clearing it.
        opened.clear();
        Start(day);  // it was killed
        PlayAndShop(isCatalogueKnown);
        EXPECT_EQ(services.Read(user)["games"][0], LocalServices::Json::parse(otherApp));
        // Stops at the first day that fails, as later ones build on what it left.
        ASSERT_FALSE(HasFailure());
    }
    // The app's own entry was added behind the other one.
    EXPECT_EQ(services.Read(user)["games"][1]["id"], 2001);
}
