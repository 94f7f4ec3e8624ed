/*
 * Drives the banner, the list of apps, the sum for grown-ups and the pop-ups in the real house,
 * from a catalogue on disk. Tests Publish apps as files before Start, which loads them, and Settle
 * gives the pictures time to arrive. Taps and played time then move the screens. What came of it
 * is read from the recorded events, the started app, the opened links, and the colours of the
 * pictures, which encode the app's number.
 */
#include <fstream>

#include "engine/device/Machine.h"
#include "engine/ui/TextBox.h"
#include "framework/menus/MenuManager.h"
#include "framework/menus/MenuReset.h"
#include "framework/utility/Bounds.h"
#include "services/device/Ports.h"
#include "services/screens/CPBanner.h"
#include "services/screens/CPMainScreen.h"
#include "services/screens/CPMathBoard.h"
#include "services/screens/CPParentalControl.h"
#include "services/screens/MathBoardAnswers.h"
#include "services/screens/UIPopupMessage.h"
#include "services/screens/UIPopupUpdate.h"
#include "services/screens/UIScreenManager.h"
#include "services/web/CrossPromoManager.h"
#include "services/web/Http.h"
#include "services/web/JsonRecord.h"
#include "services/web/ServiceSettings.h"
#include "tests/assets/RealHouse.h"

namespace {

struct Device : OtherApps {
    std::vector<std::string> GetInstalled() override { return installed; }
    void Start(const std::string& package) override { started = package; }

    std::vector<std::string> installed;
    std::string started;
};

struct Reader : Analytics {
    void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) override {
        // Keeps the name and the last parameter, which must be a string: "Game" ending in app1006
        // becomes "Game app1006; ".
        events += name;
        if (!parameters.empty()) events += " " + std::get<std::string>(parameters.back().second);
        events += "; ";
    }
    std::string events;
};

// The catalogue was read on an earlier day, perhaps by another app.
class AppScreens : public RealHouse {
protected:
    AppScreens() {
        entrance = "loader";
        Port<OtherApps>::Set(&device);
        Port<Analytics>::Set(&reader);
        Machine::SetNetworkReachable(true);
        // Links are appended, so a link opened twice shows up as a longer text. The function holds
        // this and is therefore removed in the destructor.
        Machine::SetBrowser([this](const std::string& link) { opened += link; });
    }
    ~AppScreens() override {
        Port<OtherApps>::Set(nullptr);
        Port<Analytics>::Set(nullptr);
        Machine::SetNetworkReachable({});
        Machine::SetBrowser(nullptr);
        ServiceSettings::Set({});
    }

    // Until all pictures are there: frames pass faster than they are read.
    static void Settle() {
        // Waiting alone isn't enough, since frames have to take up what was read. They may also
        // start new reads, which the next round waits for.
        for (int time = 0; time < 3; ++time) {
            Http::WaitForAll();
            Play(0.1f);
        }
    }
    void Start() {
        RealHouse::Start();
        Settle();
    }

    // Its pictures have a colour that tells its number.
    void Publish(int id) const {
        // Has to come before Start, as the catalogue is read from these files. App 1005 gets the
        // bundle "app1005" and pictures named 1005_icon, 1005_banner and 1005_top.
        CrossPromoItem item;
        item.BasicData.id = item.CrossPromoData.id = id;
        item.BasicData.bundle = "app" + std::to_string(id);
        item.CrossPromoData.texture_names = {"icon", "banner", "top"};
        item.CrossPromoData.show.android = true;
        Write("2620942/" + item.BasicData.bundle + ".cpid", JsonRecord::ToText(JsonRecord::Write(item)));
        const std::vector<std::byte> png = Texture2D::Make(32, 10, ColorOf(id))->EncodePng();
        // The length is passed along because PNG data contains zero bytes, at which a plain C
        // string would end.
        for (const char* name : {"_icon", "_banner", "_top"})
            Write(std::to_string(id) + name, {reinterpret_cast<const char*>(png.data()), png.size()});
    }
    void Write(const std::string& file, const std::string& text) const {
        const std::filesystem::path path = saves / "data/PlayWorlds/1559588889" / file;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path, std::ios::binary) << text;
    }
    // 1005 becomes red 10 and green 5, and AppOn turns that back into 10 * 100 + 5. Red has 8
    // bits, so ids must stay below 25600.
    static Color32 ColorOf(int id) {
        return {static_cast<std::uint8_t>(id / 100), static_cast<std::uint8_t>(id % 100), 0};
    }
    // Needs a picture that is loaded: the sprite is null once a screen has let go of it.
    static int AppOn(const UIContentBase& content) {
        const Color32 color = content.Image->sprite->GetTexture()->GetPixel(3, 3);
        return color.r * 100 + color.g;
    }

    static CPBanner& Banner() { return *UIScreenManager::Instance->SmallBanner; }
    static CPMathBoard& Board() { return *CPParentalControl::Instance->MathBoard; }
    // Reads the characters at 0 and 2, so both terms have one digit: "3+4" gives 7. For true it
    // finds the answer reading "7", for false the first one that reads otherwise.
    static Vector2 AnswerThatIs(bool correct) {
        const std::string sum = Board().Equation->text;
        const int first = sum.at(0) - '0', second = sum.at(2) - '0';
        for (const MathBoardAnswers* answer : Board().Answers)
            if ((answer->GetGameObject().GetComponentInChildren<TextBox>()->text ==
                 std::to_string(first + second)) == correct)
                return PositionOf(answer->GetGameObject());
        throw std::logic_error("The board has no such answer");
    }

    Device device;
    Reader reader;
    std::string opened;
};

}  // namespace

TEST_F(AppScreens, LeadFromTheBannerThroughTheGateToTheStore) {
    for (int id : {1005, 3001, 4002}) Publish(id);
    Start();
    std::set<int> shown;
    for (int minute = 0; minute < 3; ++minute) {
        ASSERT_FALSE(Banner().IsHidden());
        EXPECT_EQ(AppOn(Banner()), Banner().Data->BasicData.id);
        shown.insert(AppOn(Banner()));
        GoTo("kitchen");
        EXPECT_TRUE(Banner().IsHidden());
        // The banner stays hidden for the 57 seconds away from the menu, and each return must
        // bring another app, or the three rounds wouldn't collect three ids.
        Play(57, 0.1f);
        EXPECT_TRUE(Banner().IsHidden());
        GoTo("menu");
        Settle();
    }
    EXPECT_EQ(shown.size(), 3u);

    Tap(PositionOf(Banner().GetGameObject()));
    const CPParentalControl& gate = *CPParentalControl::Instance;
    ASSERT_FALSE(gate.IsHidden());
    EXPECT_FALSE(Board().TryAgain->IsEnabled());
    // A wrong answer shows the hint, opens nothing and leaves the gate up for another try.
    Tap(AnswerThatIs(false));
    EXPECT_TRUE(Board().TryAgain->IsEnabled());
    EXPECT_EQ(opened, "");
    const std::string app = Banner().Data->BasicData.bundle;
    Tap(AnswerThatIs(true));
    EXPECT_EQ(opened, "market://details?id=" + app);
    EXPECT_TRUE(gate.IsHidden());
    // Only the tap on the banner counts as an event; neither answer adds one.
    EXPECT_EQ(reader.events, "SmallBanner; ");
}

TEST_F(AppScreens, OpenWhatWasTappedHoweverLongTheSumTakes) {
    for (int id : {1005, 3001}) Publish(id);
    Start();
    // Noted before the tap, because the banner changes behind the gate during the next minute. The
    // link must still lead to the app that was tapped.
    const int app = AppOn(Banner());
    Tap(PositionOf(Banner().GetGameObject()));
    Play(60, 0.1f);
    Settle();
    EXPECT_NE(AppOn(Banner()), app);
    Tap(AnswerThatIs(true));
    EXPECT_EQ(opened, "market://details?id=app" + std::to_string(app));
}

TEST_F(AppScreens, TakeOneAnswerToEachSum) {
    Publish(1005);
    ServiceSettings settings;
    settings.clickLinkAddress = "https://click.example/go/";
    settings.clickLinkHost = "click.example";
    ServiceSettings::Set(settings);
    Start();
    const Vector2 banner = PositionOf(Banner().GetGameObject());
    Tap(banner);
    // Both fingers go down before a frame runs, finger 0 on the answer whose correctness equals
    // first, finger 1 on the opposite one. Only finger 0's answer may count.
    const auto tapBoth = [](bool first) {
        for (int finger : {0, 1}) Input::Down(finger, OnScreen(AnswerThatIs(first == !finger)));
        Play(0.05f);
        for (int finger : {0, 1}) Input::Up(finger);
        Play(0.05f);
    };
    // Wrong comes first, so the right answer under the second finger must not open the gate.
    tapBoth(false);
    Play(1);
    EXPECT_EQ(opened, "");
    EXPECT_FALSE(CPParentalControl::Instance->IsHidden());

    tapBoth(true);
    // The right answer has been taken, but its effect is still to come. Losing the focus now must
    // close the gate and drop the link for good, even after the focus returns.
    Engine::SetFocus(false);  // before the button has shaken
    Play(1);
    Engine::SetFocus(true);
    EXPECT_EQ(opened, "");
    EXPECT_TRUE(CPParentalControl::Instance->IsHidden());

    Tap(banner);
    tapBoth(true);
    Play(1);
    EXPECT_EQ(opened, "https://click.example/go/app1005?pid=playworld&c=icon&af_sub1=");
}

// Children hold the button only to see what comes.
TEST_F(AppScreens, TheHouseIsMadeNewForWhoeverCanDoTheSum) {
    Start();
    const Vector2 home = PositionOf(Find("bunny"));
    // Moved two units aside, the bunny shows whether the house was reset: only a new house has it
    // back at its exact old place.
    Find("bunny").GetTransform().SetPosition(home + Vector2{2, 0});
    const auto isNew = [&] { return PositionOf(Find("bunny")).x == home.x; };
    // False has to come first, since the right answer puts the bunny back and the check before the
    // sum would then fail.
    for (const bool answer : {false, true}) {
        Input::Down(0, OnScreen(PositionOf(ManagerRunner::Find<MenuManager>()->menuReset->GetGameObject())));
        Play(9);
        Input::Up(0);
        Play(0.1f);
        // Holding the button only brings up the gate; nothing is reset before the sum is solved.
        EXPECT_FALSE(isNew());
        ASSERT_FALSE(CPParentalControl::Instance->IsHidden());
        Tap(AnswerThatIs(answer));
        Play(3);
        // Either answer closes this gate within three seconds.
        EXPECT_TRUE(CPParentalControl::Instance->IsHidden());
        EXPECT_EQ(isNew(), answer);
    }
}

TEST_F(AppScreens, OpenWhatIsInstalledAndKnowWhenNobodyAnswers) {
    Publish(1005);
    Start();
    const Vector2 banner = PositionOf(Banner().GetGameObject());
    // This name merely begins like the bundle, so it must not count as the app being installed.
    // Without a network the tap then leads to the message, not to the gate.
    device.installed = {"app1005.full"};
    Machine::SetNetworkReachable(false);
    Tap(banner);
    EXPECT_EQ(device.started, "");
    const UIPopupMessage& popup = *UIScreenManager::Instance->PopupMessage;
    EXPECT_FALSE(popup.IsHidden());
    EXPECT_EQ(popup.Message->text, "WOW... can't find a connection.\nPlease connect to internet.");
    Tap(PositionOf(popup.GetTransform().Find("Close")->GetGameObject()));
    EXPECT_TRUE(popup.IsHidden());
    EXPECT_TRUE(CPParentalControl::Instance->IsHidden());

    // An installed app starts directly, with no sum and no message, although the network is still
    // away.
    device.installed.push_back("app1005");
    Tap(banner);
    EXPECT_EQ(device.started, "app1005");
    EXPECT_TRUE(popup.IsHidden());
}

TEST_F(AppScreens, ListAllSeriesOfTheCatalogue) {
    // The listing runs from the highest number down within a series. 1000, 2001, 5000 and 5001 are
    // published too but must not appear.
    for (int id : {1000, 1001, 1002, 1003, 1004, 1005, 1006, 1007, 1008, 2001, 2002, 4999, 5000, 5001})
        Publish(id);
    Start();
    const CPMainScreen& screen = *UIScreenManager::Instance->MainScreen;
    const auto listed = [&] {
        Settle();
        std::string ids;
        // The top app's icon lies in the same container and is passed over, otherwise its number
        // would be mixed into the series.
        for (const GameObject* object : screen.ScrollViewContainer->GetGameObject().GetHierarchy(false))
            if (auto* icon = object->GetComponent<CPIcon>(); icon && icon != screen.TopContent->Icon)
                ids += std::to_string(AppOn(*icon)) + " ";
        return ids;
    };
    Tap(PositionOf(Find("More")));
    ASSERT_FALSE(screen.IsHidden());
    EXPECT_EQ(listed(), "1008 1007 1006 1005 1004 1003 1002 1001 2002 4999 ");
    const float spacing = screen.DorvaneContent->GetComponent<Layout>()->spacing.y;
    // Eight icons fill two rows, each 350 high plus the spacing. A series without apps takes up no
    // height at all.
    EXPECT_EQ(screen.DorvaneContent->GetRectTransform().GetRect().height, 2 * (350 + spacing));
    EXPECT_EQ(screen.TarnelContent->GetHeight(), 0);

    // The third child is the third of 1008, 1007, 1006.
    Tap(PositionOf(screen.DorvaneContent->GetTransform().GetChildren()[2]->GetGameObject()));
    EXPECT_EQ(UIScreenManager::Instance->Selected->Data->BasicData.id, 1006);
    EXPECT_EQ(reader.events, "Game app1006; ");
    // The tap on the icon brought up the gate, which has to go before the close button can be
    // tapped.
    CPParentalControl::Instance->Hide();
    Tap(PositionOf(Find("Close Apps")));
    EXPECT_TRUE(screen.IsHidden());

    CrossPromoManager& catalogue = *CrossPromoManager::Instance;  // a newer one comes
    // Copied before the list is thinned out, so that it can be put back. Icons from the first
    // visit must not linger in the shorter listing.
    const CrossPromoItems all = catalogue.AllGames;
    std::erase_if(catalogue.AllGames, [](const auto& item) { return item->BasicData.id < 2000; });
    Tap(PositionOf(Find("More")));
    EXPECT_EQ(listed(), "2002 4999 ");
    catalogue.AllGames = all;
    // The screen is still open here, so showing it again must rebuild the list without a close in
    // between.
    UIScreenManager::Instance->ShowMainScreen();
    EXPECT_EQ(listed(), "1008 1007 1006 1005 1004 1003 1002 1001 2002 4999 ");
}

TEST_F(AppScreens, AskForMissingPicturesFromTheTopOn) {
    for (int id : {1001, 1002, 1003, 2002}) {
        Publish(id);
        // Only the icons are missing, so requests for them can be told from the other pictures in
        // the log.
        std::filesystem::remove(saves / "data/PlayWorlds/1559588889" / (std::to_string(id) + "_icon"));
    }
    Start();
    Tap(PositionOf(Find("More")));
    Settle();
    Play(2);
    const std::string top =
        std::to_string(UIScreenManager::Instance->MainScreen->TopContent->Icon->Data->BasicData.id);
    // The top app's icon is wanted first, then the others in the order of the list: with 1002 on
    // top, "1002 1003 1001 2002 ".
    std::string asked, wanted = top + " ";
    // Takes the four characters before "_icon", so ids need four digits. An icon asked for twice
    // would appear twice and fail the comparison.
    for (const LogLine& line : log.lines)
        if (const std::size_t end = line.text.find("_icon"); end != std::string::npos)
            asked += line.text.substr(end - 4, 4) + " ";
    for (const char* id : {"1003", "1002", "1001", "2002"})
        if (id != top) wanted += std::string(id) + " ";
    EXPECT_EQ(asked, wanted);
}

TEST_F(AppScreens, HoldPicturesOnlyWhileAndAsTheyAreSeen) {
    Publish(1005);
    Texture2D& large = *Texture2D::Make(900, 900, Color32(200, 100, 0));
    // The left half becomes dark and fully clear, the right half stays orange. The differing
    // colours make it visible if clear pixels tint their neighbours when the picture is made
    // smaller.
    for (int y = 0; y < 900; ++y) std::fill_n(&large.GetPixels()[y * 900], 450, Color32(9, 9, 9, 0));
    const std::vector<std::byte> png = large.EncodePng();
    Write("1005_icon", {reinterpret_cast<const char*>(png.data()), png.size()});
    Start();
    const CPMainScreen& screen = *UIScreenManager::Instance->MainScreen;
    screen.TopContent->Hide();  // as after a visit before there was an app to speak of
    // The second visit shows that pictures released on closing are loaded again.
    for (int time = 0; time < 2; ++time) {
        Tap(PositionOf(Find("More")));
        Settle();
        const Texture2D& icon = *screen.TopContent->Icon->Image->sprite->GetTexture();
        // 324 * 0.52 is 168.48, rounded up to 169.
        EXPECT_EQ(icon.GetWidth(), 169);  // 324 units at a scale of 0.52
        EXPECT_EQ(icon.GetPixel(50, 50).a, 0);
        // Pixel 84 covers columns 447.3 to 452.7 of the 900, half on each side of the edge at 450.
        // Alpha is therefore the mean of 0 and 255, while red stays 200: colours are weighted by
        // alpha, as a plain mean would give about 104.
        EXPECT_EQ(icon.GetPixel(84, 50).r, 200);  // in the middle, half clear
        EXPECT_NEAR(icon.GetPixel(84, 50).a, 127.5, 1);
        EXPECT_EQ(icon.GetPixel(150, 50), Color32(200, 100, 0));
        // The Ref turns false once the texture is destroyed, so the check after closing shows that
        // the picture is gone from memory and not merely out of sight.
        const Ref<Texture2D> inSeries = screen.DorvaneContent->GetGameObject()
                                            .GetComponentInChildren<CPIcon>()
                                            ->Image->sprite->GetTexture();
        EXPECT_TRUE(inSeries);
        Tap(PositionOf(Find("Close Apps")));
        EXPECT_FALSE(inSeries || screen.TopContent->Icon->Image->sprite ||
                     screen.TopContent->TopImage->Image->sprite);
    }
}

TEST_F(AppScreens, CoverNoToyAndNoAppOnANarrowScreen) {
    for (int id = 1001; id < 1009; ++id) Publish(id);
    Drawing::SetScreenSize({1024, 768});
    Start();
    ASSERT_FALSE(Banner().IsHidden());
    // Nothing of the interface may lie over the middle of a toy, or a finger there would reach the
    // interface instead.
    for (const auto* toy : FindComponents<Draggable>(rooms->GetCurrentRoom()->GetSaveScene(), true))
        EXPECT_FALSE(Graphic::FindAt(OnScreen(CalculateBoundsFromRenderers(toy->GetGameObject()).Center())))
            << toy->GetName();
    Tap(PositionOf(Find("More")));
    const float button = Find("Close Apps").GetComponent<Graphic>()->GetBounds().x;
    const auto& apps = UIScreenManager::Instance->MainScreen->DorvaneContent->GetGameObject();
    // The right edge of each icon has to end before the left edge of the close button.
    for (const auto* app : apps.GetComponentsInChildren<CPIcon>())
        EXPECT_LT(app->GetComponent<Graphic>()->GetBounds().Max().x, button);
}

TEST_F(AppScreens, LeaveOutPicturesThatAreNone) {
    errorsExpected = true;
    Publish(1005);
    // Replaces the good banner with a few bytes that are no picture. The app's other pictures are
    // fine, yet the banner must stay hidden.
    Write("1005_banner", "GIF89a");
    Start();
    EXPECT_TRUE(Banner().IsHidden());
    EXPECT_TRUE(log.Has(LogLevel::Warning, "Load error"));
}

TEST_F(AppScreens, StayHiddenAlthoughTheyWereTapped) {
    Publish(1005);
    Start();
    Input::Down(0, OnScreen(PositionOf(Banner().GetGameObject())));
    // One frame down and one frame up make the shortest tap, so the shake is still running when
    // Hide is called.
    Engine::Step(1 / 60.f);
    Input::Up(0);
    Engine::Step(1 / 60.f);
    Banner().Hide();  // while it shakes
    Play(1);
    // Hidden means a scale of zero, which a shake that ran on would overwrite. The tap's outcome
    // is dropped as well: no gate and no event.
    EXPECT_EQ(Banner().GetTransform().GetLocalScale(), Vector3());
    EXPECT_TRUE(CPParentalControl::Instance->IsHidden());
    EXPECT_EQ(reader.events, "");
}

TEST_F(AppScreens, OfferTheNextVersion) {
    for (int id : {1005, 3001, 4002}) Publish(id);
    Start();
    auto& popup = GameObject::Make("Update").AddComponent<UIPopupUpdate>();
    popup.Hide();
    UIScreenManager::Instance->PopupUpdate = &popup;
    UIScreenManager::Instance->ShowUpdateNeeded("https://store.example/next");
    EXPECT_FALSE(popup.IsHidden());
    FrameworkEvent<> button;
    // The listener names its method as text, so this also checks that "OpenStore" can be found on
    // the pop-up by name.
    button.listeners.emplace_back(&popup, "OpenStore");
    button();
    EXPECT_EQ(opened, "https://store.example/next");

    // Declining the update must leave the banner at work: looks a minute apart find three
    // different apps.
    popup.ContinueRunning();
    EXPECT_TRUE(popup.IsHidden());
    Play(1);
    Settle();
    std::set<int> shown;  // one change in each minute, as before
    for (int minute = 0; minute < 3; ++minute) {
        shown.insert(AppOn(Banner()));
        Play(60, 0.1f);
        Settle();
    }
    EXPECT_EQ(shown.size(), 3u);
}
