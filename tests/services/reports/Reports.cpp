/*
 * Plays the real house with recording versions of the device's ports and compares what the game
 * reports to them. The fixture sets ports, settings, network and clock before a test calls Start,
 * and takes them back in its destructor. Tests then move through rooms, taps and mini games, and
 * take the recorded lines after each stretch, so every comparison covers just what happened since
 * the last one. The final test instead reads and runs the entries DebuggerPanel gives to a
 * developer console.
 */
#include "engine/device/Files.h"
#include "engine/device/Machine.h"
#include "framework/core/MiniGameBase.h"
#include "framework/menus/MenuCharacterElement.h"
#include "framework/texts/LocalizationSettings.h"
#include "services/device/Ports.h"
#include "services/device/TimeText.h"
#include "services/reports/AnalyticsManager.h"
#include "services/reports/DebuggerPanel.h"
#include "services/screens/CPParentalControl.h"
#include "services/start/GameInformations.h"
#include "services/web/ServiceSettings.h"
#include "tests/assets/RealHouse.h"

namespace {

// Answers within the call itself, so no test has to wait for the check.
struct Kit : AppServices {
    void Check(Callback<void(int)> checked) override { checked(Available); }
};

// Writes down what would go out.
struct Reader : Analytics {
    void SetCollection(bool isOn) override { lines.push_back(isOn ? "collects" : "rests"); }
    void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) override {
        // A call becomes one line: a name alone stays as it is, and a parameter score of 3 adds ";
        // score 3". A value that isn't a string has to be a 64-bit integer, or std::get throws.
        std::string line = name;
        for (const auto& [key, value] : parameters) {
            const auto* text = std::get_if<std::string>(&value);
            line += "; " + key + " " + (text ? *text : std::to_string(std::get<std::int64_t>(value)));
        }
        lines.push_back(line);
    }
    void SetScreen(const std::string& name, const std::string& kind) override {
        lines.push_back(kind + " " + name);
    }
    // No expected list holds this line, so a call during a compared stretch fails the comparison.
    void SetUser(const std::string&) override { lines.push_back("knows the user"); }
    void SetSignUpMethod(const std::string& method) override { lines.push_back("by " + method); }

    // Leaves an empty list behind, which is what separates one stretch from the next.
    std::vector<std::string> TakeLines() { return std::exchange(lines, {}); }
    std::vector<std::string> lines;
};

struct Messages : PushMessages {
    // A call that turns registration on fails the test in which it happens.
    void SetRegistrationAtStart(bool isOn) override { EXPECT_FALSE(isOn); }
    void RequestPermission() override { ++requests; }
    int requests = 0;
};

// A device that has all of it.
class Reports : public RealHouse {
protected:
    using Lines = std::vector<std::string>;

    // The ports keep plain pointers to the members below. Nine o'clock is the "time 09:00" in the
    // expected mini game lines, which a running clock would change.
    Reports() {
        Port<AppServices>::Set(&kit);
        Port<Analytics>::Set(&reader);
        Port<PushMessages>::Set(&messages);
        ServiceSettings settings;
        settings.signUpLabel = "device";
        ServiceSettings::Set(settings);
        Machine::SetNetworkReachable(true);
        Machine::SetTime(std::chrono::local_days(std::chrono::year(2026) / 3 / 7) + std::chrono::hours(9));
        entrance = "loader";
    }
    // This body runs before the members are destroyed, so no port is left pointing at a dead
    // object while the base class cleans up.
    ~Reports() override {
        Port<AppServices>::Set(nullptr);
        Port<Analytics>::Set(nullptr);
        Port<PushMessages>::Set(nullptr);
        ServiceSettings::Set({});
        Machine::SetNetworkReachable({});
        Machine::SetTime({});
    }

    Kit kit;
    Reader reader;
    Messages messages;
};

}  // namespace

TEST_F(Reports, TellWhatIsPlayedWith) {
    Start();
    const std::string user = "; user_id " + Machine::GetID();
    EXPECT_EQ(reader.TakeLines(), (Lines{"collects", "by device", "Room menu"}));

    // The button is held for 8.5 seconds, not tapped. Once the gate lets it through, the reset
    // reports itself and the menu is entered anew, hence the second "Room menu".
    Input::Down(0, OnScreen(PositionOf(Find("Reset Menu"))));
    Play(8.5f);
    Input::Up(0);
    CPParentalControl::Instance->LetThrough();  // a grown-up did the sum
    Play(2);
    EXPECT_EQ(reader.TakeLines(), (Lines{"Reset", "Room menu"}));

    GoTo("playroom");
    const GameObject& girl = Find("girl");
    LookAt(PositionOf(girl).x);
    Play(0.1f);  // the menus follow the camera
    Tap(PositionOf(Find("Corner")));
    Tap(PositionOf(Find("Girls")));
    Carry(girl.GetComponent<Draggable>()->GetBodyBounds().Center(),
          PositionOf(Find("Character Menu").GetTransform().Find("Background")->GetGameObject()));
    // The expected list has a single favourite, the girl just carried into the menu, so no other
    // picture may be selectable here.
    for (auto* picture : Find("Character Menu").GetComponentsInChildren<MenuCharacterElement>())
        if (picture->IsSelectable()) picture->ToggleFavourite();
    EXPECT_EQ(reader.TakeLines(),
              (Lines{"Room playroom", "Menu_Open", "Menu_Girls",
                     "FavoriteCharacter" + user + "; game_name PlayWorlds; character girl; favorite True"}));

    GoTo("ShipExterior");
    // Entering the room again adds a second room line, but must not make the game report twice:
    // each start and each stop below still gives one line.
    rooms->OnRoomLoaded(rooms->GetCurrentRoom());  // with the same game in it
    auto* game = Find("fishing").GetComponent<MiniGameBase>();
    for (int score : {3, 4}) {
        game->OnGameStart(game->GameName);
        game->OnGameStop(score, 5);
    }
    GoTo("kitchen");
    const std::string room = "Room ShipExterior",
                      start = "MiniGameStart" + user + "; name Fishing; time 09:00",
                      stop = "MiniGameStop" + user + "; name Fishing; score ";
    EXPECT_EQ(reader.TakeLines(), (Lines{room, room, start, stop + "3; high_score 5; time 09:00", start,
                                         stop + "4; high_score 5; time 09:00", "Room kitchen"}));
}

TEST_F(Reports, AskForMessagesOnlyInTheFirstRoom) {
    Start();
    EXPECT_EQ(messages.requests, 1);
    GoTo("kitchen");
    GoTo("menu");
    EXPECT_EQ(messages.requests, 1);
    messages.TokenReceived();
    messages.MessageReceived({"somebody", "7"});
    EXPECT_TRUE(log.Has(LogLevel::Info, "Received a new message from: somebody"));

    // The count stays at 1 through this whole second run: starting without a network asks for
    // nothing, and returning to the menu once the network is back doesn't make up for it.
    Machine::SetNetworkReachable(false);
    Start();
    Machine::SetNetworkReachable(true);
    GoTo("kitchen");
    GoTo("menu");
    EXPECT_EQ(messages.requests, 1);
}

TEST_F(Reports, ThinkOfARatingWhenAWeekOfGiftsBeginsAndEnds) {
    Start();
    std::string thoughts;
    for (int day = 0; day < DailyGiftManagerData::Days; ++day) {
        // Without this the line from the first day would still be found on the later ones, and the
        // marks would read "!!!!!!!".
        log.lines.clear();
        ManagerRunner::Find<DailyGiftManager>()->ShowDailyGift();
        thoughts += log.Has(LogLevel::Info, "Requestion rating popup only works on iOS devices") ? "!" : ".";
    }
    EXPECT_EQ(thoughts, "!.....!");
}

TEST_F(Reports, ShowDevelopersTheRunningGame) {
    errorsExpected = true;
    // Registers itself for its own lifetime, so it has to exist before the initializers below add
    // their pages. Read calls the functions of the first page's entries anew each time, one line
    // for each, and so shows the present state.
    struct Console : DeveloperConsole {
        Console() { Port<DeveloperConsole>::Set(this); }
        ~Console() override { Port<DeveloperConsole>::Set(nullptr); }
        void AddPage(const Page& page) override { pages.push_back(page); }
        std::string Read() const {
            std::string text;
            for (const Entry& entry : pages.front().entries) text += entry.read() + "\n";
            return text;
        }
        std::vector<Page> pages;
    } console;
    // The order counts: the first call's page is used as page 0 and the second's as page 1.
    DebuggerPanel::DevelopmentInitializer();
    DebuggerPanel::LocalizataionInitializer();
    const std::function<void()> clear = console.pages.at(0).actions.at(0).second;
    const DeveloperConsole::Entry language = console.pages.at(1).entries.at(0);
    // These lines stay the same whether or not a game is running; only what follows them changes.
    const std::string version = Application::GetVersion(),
                      built = version + "\n" + version + "\n" +
                              ToText(GameInformations::GetInstance()->GetBuildDate()) + "\n";

    // With the engine reset there is no ManagerRunner. The entries must say so in their text
    // rather than throw, and the clearing action must leave one warning.
    Engine::Reset();
    EXPECT_EQ(console.Read(), built +
                                  "Save Enabled: Can't find ManagerRunner\n"
                                  "Current room: Can't find ManagerRunner\n"
                                  "Current room: Can't find ManagerRunner\n");
    clear();
    EXPECT_EQ(log.Count(LogLevel::Warning), 1);

    Start();
    GoTo("kitchen");
    // The same entries, not added again, now find the running game.
    EXPECT_EQ(console.Read(), built + "True\nkitchen\nRoom container ref is null\n");
    // Of the whole path only the last part, "cellar", is shown.
    rooms->GetCurrentRoom()->ContainerNoRef.Path = "rooms/old/cellar";
    EXPECT_TRUE(console.Read().ends_with("\ncellar\n"));
    const std::string save = ManagerRunner::Find<SaveManager>()->GetRoomsPath() + "/7.room";
    // Any content will do, as the file only has to be gone after the action and a second of play.
    Files::ReplaceText(save, "old");
    clear();
    Play(1);
    EXPECT_FALSE(std::filesystem::exists(save));

    const auto say = [] { return LocalizationSettings::GetInstance()->Find("permission_popup_msg_0"); };
    const std::string before = say();
    language.write("German");
    EXPECT_EQ(say(), before);  // until the console reads it
    EXPECT_EQ(language.read(), "German");
    EXPECT_NE(say(), before);
    // The language is set on a shared instance, so English is put back, and read makes the change
    // take effect.
    language.write("English");
    language.read();
}
