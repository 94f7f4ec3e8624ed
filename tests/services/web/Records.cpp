/*
 * Starts the web services against LocalServices and compares what then stands in its nodes, in the
 * saved files and in the lists of games. Most tests write nodes or choose with Have how the
 * services behave, call Start, and look at the outcome afterwards. Two listeners add what they
 * hear to one string, so a single comparison shows which answers came, in what order and how
 * often. Folder and clock are set for each test and taken back after it. Some tests need no start
 * and turn straight to the transfers, the settings or the JSON reader.
 */
#include <fstream>

#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "framework/rooms/SaveManager.h"
#include "services/device/Ports.h"
#include "services/start/ServicesManager.h"
#include "services/start/TaskManager.h"
#include "services/web/AppsflyerManager.h"
#include "services/web/AuthenticationManager.h"
#include "services/web/CrossPromoManager.h"
#include "services/web/DatabaseManager.h"
#include "services/web/ForeignPicture.h"
#include "services/web/LocalData.h"
#include "services/web/StorageManager.h"
#include "tests/Damage.h"
#include "tests/Game.h"
#include "tests/services/LocalServices.h"

using namespace std::chrono;
using Json = LocalServices::Json;

// All that the app tells and hears of the world outside, without a house around it.
class Records : public Game {
protected:
    // Folder and clock must be set before Start, for the services save below the one and write the
    // other into the user's node. Nine o'clock on 7 March 2026 turns up there as 03/07/2026
    // 09:00:00.
    Records() {
        Application::SetPersistentDataPath(saves / "data/app/files");
        Machine::SetTime(local_days(2026y / 3 / 7) + 9h);
    }
    ~Records() override {
        std::filesystem::remove_all(saves);
        FrameworkDirectories::Reset();
        Application::SetPersistentDataPath("");
        Machine::SetTime({});
    }

    // The app starts, and hears all that there is to hear.
    void Start() {
        // The components are made anew while the saves and the nodes stay, so a second call within
        // a test is the same player opening the app again. ServicesManager comes last, so that the
        // others exist when Initialize runs.
        Engine::Reset();
        Scene::Open("test");
        GameObject& object = GameObject::Make("services");
        object.AddComponent<TaskManager>();
        object.AddComponent<AppsflyerManager>();
        object.AddComponent<StorageManager>();
        object.AddComponent<DatabaseManager>();
        object.AddComponent<CrossPromoManager>();
        users = &object.AddComponent<AuthenticationManager>();
        object.AddComponent<ServicesManager>().Initialize();
        // What an earlier start reported must go, or a test that starts twice would compare both
        // at once.
        reports.clear();
        users->AuthenticationFinnished += {&object, this, &Records::HearUser};
        CrossPromoManager::Instance->OnFinnished += {&object, this, &Records::HearBanners};
        Play(8);
    }
    static void Play(float seconds) {
        constexpr float Frame = 0.1f;
        // Waiting for the transfers before each step keeps the speed of the network out of the
        // outcome: eight seconds are about eighty steps, and no answer is missed because the steps
        // ran ahead of it.
        for (float played = 0; played < seconds; played += Frame) {
            Http::WaitForAll();
            Engine::Step(Frame);
        }
    }
    static std::string GetNode() { return "users/" + Machine::GetID(); }
    static std::string List(const CrossPromoItems& items) {
        std::string list;
        for (const auto& item : items) list += std::to_string(item->BasicData.id) + " ";
        return list;
    }
    // Whatever isn't AuthenticationSucceeded becomes a "no", so the tests tell failure from
    // success but not one failure from another.
    void HearUser(ResponseCodes code, const FirebaseUser&) {
        reports += code == ResponseCodes::AuthenticationSucceeded ? "yes " : "no ";
    }
    void HearBanners() { reports += "banners "; }

    LocalServices services;
    Ref<AuthenticationManager> users;
    // Each report ends with a space. "no yes banners " means a failed try, a good one, and then
    // the banners.
    std::string reports;
    // The process id keeps runs that go on at the same time out of each other's folders.
    const std::filesystem::path saves =
        std::filesystem::temp_directory_path() / ("records-" + std::to_string(getpid()));
};

TEST_F(Records, TellWhenAppsWerePlayed) {
    Start();
    EXPECT_EQ(reports, "yes banners ");
    // Nothing was stored for this player, so the record holds just the app's own game, 2001, and
    // both its dates are the time of this start.
    EXPECT_EQ(services.Read(GetNode()), Json::parse(R"({"id": ")" + Machine::GetID() +
                                                    R"(", "last_played": "03/07/2026 09:00:00", "os": "",
                  "games": [{"id": 2001, "details": {"media_source": "",
                      "installation_date": "03/07/2026 09:00:00", "last_played": "03/07/2026 09:00:00"}}]})"));

    // Other apps know more of theirs, and lists with gaps come as objects.
    const std::string other = R"({"id": 3002, "stars": [1, 2.5], "details": {"pet": "cat"}})";
    // This ends inside an open string, which the next line closes in two ways. Only last_played
    // differs between them, so the installation date "long ago" has to outlive the start.
    const std::string own = R"({"id": 2001, "details": {"installation_date": "long ago", "last_played": ")";
    const std::string oldest = own + R"(then"}})", played = own + R"(03/08/2026 21:30:05"}})";
    // Key "2" must come before "10", as numbers and not as text would have it, so 3002 is first in
    // the list that is written back. The wrong id gives way to the machine's, while os, friends
    // and the unknown fields of 3002 stay.
    services.Write(GetNode(), R"({"id": "another", "os": "old", "friends": 3, "games": {"10": )" + oldest +
                                  R"(, "2": )" + other + "}}");
    Machine::SetTime(local_days(2026y / 3 / 8) + 21h + 30min + 5s);
    Start();
    const Json user = services.Read(GetNode());
    EXPECT_EQ(user["games"], Json::parse("[" + other + "," + played + "]"));
    EXPECT_EQ(user["id"], Machine::GetID());
    EXPECT_EQ(user["os"], "old");
    EXPECT_EQ(user["friends"], 3);
}

TEST_F(Records, SayWhatLedThePlayerHere) {
    struct Kit : InstallAttribution {
        // The kit lives on the stack of the test, so the port must let go of it before it is gone.
        ~Kit() override { Port<InstallAttribution>::Set(nullptr); }
        void Start(const std::string& key, const std::string&, Answers answers) override {
            EXPECT_EQ(key, "key");
            // A failure leaves tracking on, but each received answer turns it off, even one
            // without a source or one that is no JSON. That is why isTracking is raised again
            // before each.
            answers.failed("the kit is asleep");
            EXPECT_TRUE(isTracking);
            for (const char* answer :
                 {R"({"media_source": "a friend"})", R"({"media_source": ""})", "{}", "?"}) {
                isTracking = true;
                answers.received(answer);
                EXPECT_FALSE(isTracking);
            }
        }
        void SetDeviceTracking(bool isOn) override { isTracking = isOn; }
        bool isTracking = true;
    } kit;
    Port<InstallAttribution>::Set(&kit);
    ServiceSettings settings = ServiceSettings::Get();
    settings.attributionKey = "key";
    ServiceSettings::Set(settings);
    Start();
    // The empty and unreadable answers that followed haven't replaced the first one.
    EXPECT_EQ(services.Read(GetNode())["games"][0]["details"]["media_source"], "a friend");
}

TEST_F(Records, LeaveAloneWhatTheyCantRead) {
    // Each of these is of the wrong kind as a whole or in one part, such as a letter as the key of
    // a game. Writing a record back would lose what wasn't understood, so the node must stay as it
    // was. The banners come all the same.
    for (const char* stored : {R"({"games": "many"})", R"({"games": {"a": {"id": 1}}})", R"({"os": 7})",
                               "[1]", R"({"games": [{"id": 2001, "details": "none"}]})"}) {
        services.Write(GetNode(), stored);
        Start();
        EXPECT_EQ(services.Read(GetNode()), Json::parse(stored));
        EXPECT_EQ(reports, "no banners ");
    }
    // This would be somebody else's node.
    Files::ReplaceText(Application::GetPersistentDataPath() + "/device", "a/../../games/quillmere?b=123456");
    Start();
    EXPECT_EQ(reports, "no banners ");
    // Behind "users/" the two steps up in that id lead out to this list of games. Its eight
    // entries show that no user was written over it.
    EXPECT_EQ(services.Read("games/quillmere").size(), 8u);
}

TEST_F(Records, TryAgainForANewUser) {
    services.Have("fickle");
    Start();
    // Both tries belong to one Start, and the single game below shows that trying again adds no
    // second entry.
    EXPECT_EQ(reports, "no yes banners ");
    EXPECT_EQ(services.Read(GetNode())["games"].size(), 1u);
    Start();  // a known one isn't worth the trouble
    EXPECT_EQ(reports, "no banners ");
}

TEST_F(Records, OfferWhatThePlayerLacks) {
    services.Write(GetNode(), R"({"games": [{"id": 3008}]})");
    Start();
    const CrossPromoManager& promotion = *CrossPromoManager::Instance;
    // The ids fall from first to last. Of these thirteen the player has 3008, from the node, and
    // 2001, which the start itself adds, so the three highest that remain are offered: 4001, 3007
    // and 3006.
    EXPECT_EQ(List(promotion.AllGames), "4001 3008 3007 3006 3005 3004 3003 3002 3001 2002 2001 1001 101 ");
    EXPECT_EQ(List(promotion.PromoGames), "4001 3007 3006 ");
    EXPECT_EQ(List(promotion.AlreadyBoughtGames), "3008 2001 ");
    const std::string folder = LocalData::GetPath();
    // The file is named by id, underscore and texture name, so games with equal texture names
    // don't share a file. The space stays unescaped in the address.
    EXPECT_EQ(promotion.PromoGames[1]->GetBannerUrl(), "file://" + folder + "3007_dino banner.png");
    EXPECT_EQ(ForeignPicture::Decode(Files::ReadText(folder + "3007_dino banner.png")).size,
              Vector2Int(640, 200));
    // Compared as text, so the order of the keys and the spacing count as well.
    EXPECT_EQ(Files::ReadText(folder + "2620942/com.playworlds.dino.cpid"),
              R"({"BasicData":{"amazon_app_id":"","bundle":"com.playworlds.dino","id":3007,"ios_app_id":0,)"
              R"("url_scheme":""},"CrossPromoData":{"texture_names":{"icon":"dino icon.png",)"
              R"("banner":"dino banner.png","top_image":"dino top_image.png"},"id":3007,)"
              R"("show":{"iOS":true,"android":true,"amazon":true}}})");

    // Two calls must make one round: a single "yes" and a single "banners" are heard. The lists
    // are filled anew and don't grow, so 13 and 2 stay 13 and 2.
    ServicesManager::ContinueRunning();
    ServicesManager::ContinueRunning();  // while the first is under way
    reports.clear();
    Play(8);
    EXPECT_EQ(reports, "yes banners ");
    EXPECT_EQ(promotion.AllGames.size(), 13u);
    EXPECT_EQ(promotion.AlreadyBoughtGames.size(), 2u);
}

TEST_F(Records, JoinTheCatalogueById) {
    // A game needs a readable entry in both nodes. Here 3002 has none in the first, the bundle of
    // 3900 would lead out of its folder, and "?" is no number, which leaves 3003 of these.
    services.Write("cross_promo/quillmere", R"({
        "a": {"id": 3003, "show": {"android": true}, "texture_names": {"icon": "a", "banner": "..", "top_image": "a/b"}},
        "b": {"id": 3900, "show": {"android": true}}, "c": {"id": "?"}})");
    services.Write("games/quillmere", R"({
        "a": {"id": 3002, "bundle": "a"}, "b": {"id": 3900, "bundle": "../b"}, "c": {"id": 3003, "bundle": "c"}})");
    Start();
    const CrossPromoItems& games = CrossPromoManager::Instance->AllGames;
    EXPECT_EQ(List(games), "4001 3003 2002 2001 1001 101 ");
    // The bundle comes from the entry with the same id, though one stands under the key "a" and
    // the other under "c".
    EXPECT_EQ(games[1]->BasicData.bundle, "c");
    EXPECT_EQ(games[1]->CrossPromoData.texture_names.icon, "a");
    // Neither ".." nor "a/b" is a plain file name. Such names are emptied, but the game stays.
    EXPECT_EQ(
        games[1]->CrossPromoData.texture_names.banner + games[1]->CrossPromoData.texture_names.top_image, "");
}

// The house must open on all of them. This is what is known then.
TEST_F(Records, StandBadDays) {
    Start();
    const std::string everything = List(CrossPromoManager::Instance->AllGames);
    const auto countFiles = [&] {
        // Made anew for each count, since copies of such an iterator share their place and
        // counting uses it up.
        const std::filesystem::recursive_directory_iterator files(saves);
        return std::distance(begin(files), end(files));
    };
    const auto files = countFiles();
    const Json user = services.Read(GetNode());
    // With the clock moved on, a start that wrote last_played would change the node, and the
    // comparison with user would show it.
    Machine::SetTime(local_days(2026y / 3 / 8));
    for (const char* day : {"away", "broken-off", "wrong", "refusing", "misleading", "malicious"}) {
        SCOPED_TRACE(day);
        services.Have(day);
        Start();
        EXPECT_EQ(reports, "no banners ");  // those that lie here
        // The lists come from what the good start saved, so a bad day neither empties them nor
        // leaves a file behind.
        EXPECT_EQ(CrossPromoManager::Instance->AllGames.size(), 13u);
        EXPECT_EQ(services.Read(GetNode()), user);
        EXPECT_EQ(countFiles(), files);
    }
    for (const char* day : {"slow", "moved"}) {
        SCOPED_TRACE(day);
        services.Have(day);
        Start();
        EXPECT_EQ(reports, "yes banners ");
        EXPECT_EQ(List(CrossPromoManager::Instance->AllGames), everything);
    }
    ServiceSettings::Set({});
    Start();
    EXPECT_EQ(reports, "no banners ");
    // Neither the token nor the machine's id may stand in a line of the log, whatever went wrong
    // before.
    for (const std::string& secret : {services.GetToken(), Machine::GetID()})
        for (const LogLine& line : log.lines)
            EXPECT_EQ(line.text.find(secret), std::string::npos) << line.text;
}

TEST_F(Records, GiveUpWhoNeverEnds) {
    // The limit is shared by all transfers, so the usual one is kept and put back at the end. The
    // checks are EXPECTs, which go on after a failure and so reach that line.
    const long usual = Http::longestTransfer.exchange(1);
    services.Have("dripping");
    const FirebaseManager::Talk talk = FirebaseManager::Read("games");
    Http::WaitForAll();
    EXPECT_TRUE(talk.GetAnswer().error.starts_with("Operation timed out")) << talk.GetAnswer().error;
    Http::longestTransfer = usual;
}

TEST_F(Records, AreSoughtWhereTheSettingsSay) {
    const std::string file = saves / "services.json";
    Files::ReplaceText(
        file, R"({"databaseAddress": "https://a.example", "imageStore": "https://b.example/?name="})");
    ServiceSettings::Load(file);
    // The database address gains its closing slash, as paths are put behind it. The image store
    // ends in a query and is left alone, and an address that isn't given is empty.
    EXPECT_EQ(ServiceSettings::Get().databaseAddress, "https://a.example/");
    EXPECT_EQ(ServiceSettings::Get().imageStore, "https://b.example/?name=");
    EXPECT_EQ(ServiceSettings::Get().clickLinkAddress, "");
    for (const char* broken : {"", "{"}) {
        Files::ReplaceText(file, broken);
        try {
            ServiceSettings::Load(file);
            // FAIL returns from the test and doesn't throw, so the handler below can't take it for
            // the expected error.
            FAIL();
        } catch (const std::exception& error) {
            EXPECT_EQ(error.what(), file + " can't be used: It is no JSON");
        }
    }
}

TEST_F(Records, GoOnAfterPicturesThatCantBeHad) {
    services.Have("malicious");
    // Have also sets the addresses, so the store of the malicious day is put among those of an
    // ordinary one. Then the user and the lists arrive and just the pictures fail.
    const Text store = ServiceSettings::Get().imageStore;
    services.Have();
    ServiceSettings settings = ServiceSettings::Get();
    settings.imageStore = store;
    ServiceSettings::Set(settings);
    Start();
    // The banners are never reported, but the downloads must have ended, or the icon asked for
    // below would wait behind them.
    EXPECT_EQ(reports, "yes ");
    EXPECT_FALSE(StorageManager::Instance->IsDownloading());
    services.Have();
    const auto& item = CrossPromoManager::Instance->AllGames.front();
    item->DownloadIcon();
    EXPECT_FALSE(item->GetIsDoneIcon());
    Play(1);
    EXPECT_TRUE(item->GetIsDoneIcon());
}

TEST_F(Records, ArentReadWhenThatWouldTakeAMinute) {
    std::string crowd = "{";
    for (int member = 0; member < 30'000; ++member) crowd += "\"" + std::to_string(member) + "\":0,";
    // The last comma becomes the closing brace. Both texts are proper JSON, so they are refused
    // for 30,000 members or for lists 30 deep, not for their form.
    crowd.back() = '}';
    for (const std::string& text : {crowd, std::string(30, '[') + std::string(30, ']')})
        EXPECT_THROW(JsonRecord::Parse(text), std::invalid_argument);
}

TEST_F(Records, AreReadFromDamagedFiles) {
    Start();
    std::vector<std::vector<std::uint8_t>> records, pictures;
    for (const auto& file : std::filesystem::recursive_directory_iterator(LocalData::GetPath()))
        if (auto content = Files::Read(file.path()))
            (file.path().extension() == ".png" ? pictures : records).push_back(std::move(*content));
    ReadDamaged(records, [](std::vector<std::uint8_t>& damaged) {
        const std::string_view text(reinterpret_cast<const char*>(damaged.data()), damaged.size());
        const auto item = CrossPromoItem::CreateFromJson(JsonRecord::Parse(text));
        // The bundle becomes part of a file's name, so even a damaged record mustn't bring a slash
        // into it.
        EXPECT_EQ(item->BasicData.bundle.find('/'), std::string::npos);
        JsonRecord::ToText(JsonRecord::Write(*item));
    });
    records = {};
    const std::string user = JsonRecord::ToText(services.Read(GetNode()));
    // The same round as at a start: read the user, add a game, write it back.
    ReadDamaged({{user.begin(), user.end()}}, [](std::vector<std::uint8_t>& damaged) {
        FirebaseUser user;
        user.Read(JsonRecord::Parse({reinterpret_cast<const char*>(damaged.data()), damaged.size()}));
        user.AddNewGame({});
        JsonRecord::ToText(user.Write());
    });
    ReadDamaged(pictures, [](std::vector<std::uint8_t>& damaged) {
        ForeignPicture::Decode({reinterpret_cast<const char*>(damaged.data()), damaged.size()});
    });
}
