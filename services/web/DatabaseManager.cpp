/*
 * Loads the catalogue in two rounds, first where to get each game and then how to show it, joins
 * the two by id and raises OnCrossPromoDataRetreived. The load begins when authentication reports,
 * whether it succeeded or failed. Each round reads one node for each series and waits until all
 * have answered. An empty result goes out as NoGameFound, upon which CrossPromoManager turns to
 * its saved files.
 */
#include "services/web/DatabaseManager.h"

#include "engine/device/Machine.h"
#include "serializer/WithoutSavedForm.h"
#include "services/web/AuthenticationManager.h"
#include "services/web/FirebaseManager.h"

namespace {

constexpr const char* GAME_NAMES[] = {"oribel", "tarnel", "dorvane", "quillmere", "tarnel_3D"};
constexpr const char *GAMES = "games", *CROSS_PROMO_DATA = "cross_promo";

using Talks = std::vector<FirebaseManager::Talk>;

// Starts all reads before anyone waits, so they run side by side: "games/oribel", "games/tarnel"
// and so on.
Talks ReadAllSeries(const std::string& node) {
    Talks talks;
    for (const char* series : GAME_NAMES) talks.push_back(FirebaseManager::Read(node + "/" + series));
    return talks;
}

// The condition holds a reference, so the talks have to outlive the wait. The loading routine
// keeps them as locals for that reason.
Wait Answered(const Talks& talks) {
    return Until([&talks] { return std::ranges::all_of(talks, &FirebaseManager::Talk::IsDone); });
}

// Names only the first failure and stops nothing. What becomes of the catalogue is decided in
// Join.
void ReportFailure(const Talks& talks) {
    const auto isGood = [](const FirebaseManager::Talk& talk) { return talk.GetAnswer().IsGood(); };
    const auto failed = std::ranges::find_if_not(talks, isGood);
    if (failed != talks.end()) failed->GetAnswer().Report("The catalogue is not whole: ");
}

// Counts the raw entries, including those that ReadById leaves out later. A node that isn't an
// object, such as one without data, adds nothing.
std::size_t Count(const Talks& talks) {
    std::size_t count = 0;
    for (const FirebaseManager::Talk& talk : talks)
        if (talk.GetNode().is_object()) count += talk.GetNode().size();
    return count;
}

// The highest first.
template <class Record>
std::map<int, Record, std::greater<>> ReadById(const Talks& talks) {
    std::map<int, Record, std::greater<>> records;
    auto read = [&](const FirebaseManager::Json& json) {
        try {
            Record record = Record::CreateFromJson(json);
            // emplace keeps a record that is already there, so of two with the same id the one
            // read first stays, in the order of GAME_NAMES.
            records.emplace(record.id, std::move(record));
        } catch (const std::exception& error) {
            Log::Warning("An app is left out of the catalogue: " + std::string(error.what()));
        }
    };
    for (const FirebaseManager::Talk& talk : talks)
        if (talk.GetNode().is_object()) std::ranges::for_each(talk.GetNode(), read);
    return records;
}

// Two halves of different size are not what somebody wanted to publish.
CrossPromoItems Join(const Talks& games, const Talks& datas) {
    CrossPromoItems items;
    // With 12 games and 11 data records the list stays empty, and listeners get NoGameFound
    // instead of a partial catalogue.
    if (Count(games) != Count(datas)) return items;
    auto dataById = ReadById<CrossPromoGameData>(datas);
    for (auto& [id, game] : ReadById<CrossPromoGame>(games)) {
        const auto data = dataById.find(id);
        // Equal sizes don't prove equal ids, and either record may have been left out as
        // unreadable. A game without its other half is skipped.
        if (data == dataById.end()) continue;
        items.push_back(std::make_shared<CrossPromoItem>());
        items.back()->BasicData = std::move(game);
        // Ids are unique in both maps, so no record is needed again after it was moved away.
        items.back()->CrossPromoData = std::move(data->second);
    }
    return items;
}

}  // namespace

void DatabaseManager::Describe(Description<DatabaseManager>& type) {
    type.Extends<Component, WithoutSavedForm>().Raises("OnCrossPromoDataRetreived",
                                                       &DatabaseManager::OnCrossPromoDataRetreived);
}

void DatabaseManager::Initialize() {
    BaseManager::Initialize();
    IsInitialized = true;
}

void DatabaseManager::StartUp() {
    // Authentication may report several failures and then a success. Once takes the first report
    // alone, so the catalogue is loaded a single time for each StartUp, which has to be called
    // before that report.
    AuthenticationManager::Instance->AuthenticationFinnished.Once(
        {this, &DatabaseManager::AuthenticationManagerOnAuthenticationFinnished});
}

void DatabaseManager::AuthenticationManagerOnAuthenticationFinnished(ResponseCodes code,
                                                                     const FirebaseUser&) {
    const bool isKnown = code == ResponseCodes::AuthenticationSucceeded;
    Log::Info(std::string("Authentication finnished. Authentication") + (isKnown ? "Succeeded" : "Failed"));
    fetch = StartRoutine(*this, LoadCrossPromoGamesFromServer());
}

Routine DatabaseManager::LoadCrossPromoGamesFromServer() {
    co_await Until(&Machine::IsNetworkReachable);
    Log::Info(Tag + "Load cross promo games from server internet");
    const Talks games = ReadAllSeries(GAMES);
    co_await Answered(games);
    ReportFailure(games);
    // Asked again, as the network may have gone while the first round was under way.
    co_await Until(&Machine::IsNetworkReachable);
    Log::Info(Tag + "Load cross promo games data from server internet");
    const Talks datas = ReadAllSeries(CROSS_PROMO_DATA);
    co_await Answered(datas);
    ReportFailure(datas);
    const CrossPromoItems items = Join(games, datas);
    OnCrossPromoDataRetreived(items, items.empty() ? ResponseCodes::NoGameFound : ResponseCodes::Ok);
}
