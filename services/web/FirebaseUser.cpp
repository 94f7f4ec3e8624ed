/*
 * Moves the record of a device between JSON and memory, and keeps its games as raw JSON, so that
 * members unknown here survive a Read and a Write. The described fields go through JsonRecord;
 * games is not among them and is handled by hand. Read brings the games into array form, on which
 * AddNewGame and GetGameIds rely.
 */
#include "services/web/FirebaseUser.h"

#include <charconv>
#include <map>

namespace {

using Json = JsonRecord::Json;

int ToNumber(const std::string& text) {
    int number = 0;
    const char* end = text.data() + text.size();
    // An empty text ends where it starts, so the pointer alone would let it pass.
    if (std::from_chars(text.data(), end, number).ptr != end || text.empty())
        throw std::invalid_argument("A list is wanted");
    return number;
}

// The database gives lists with gaps as objects, whose members are named by numbers.
Json ReadList(const Json& json) {
    if (json.is_array()) return json;
    std::multimap<int, Json> list;
    if (!json.is_null())
        for (const auto& [name, element] : json.items()) list.emplace(ToNumber(name), element);
    // Sorted as numbers, "10" comes after "2", and gaps close: these two members become elements 1
    // and 0.
    Json array = Json::array();
    for (auto& [number, element] : list) array.push_back(std::move(element));
    return array;
}

std::optional<std::int64_t> GetId(const Json& game) {
    if (!game.is_object() || !game.contains("id") || !game["id"].is_number_integer()) return {};
    return game["id"].get<std::int64_t>();
}

}  // namespace

void FirebaseUser::InstalledGames::Details::Describe(Description<Details>& type) {
    type.Saved("media_source", &Details::media_source)
        .Saved("installation_date", &Details::installation_date)
        .Saved("last_played", &Details::last_played);
}

void FirebaseUser::InstalledGames::Describe(Description<InstalledGames>& type) {
    type.Saved("id", &InstalledGames::id).Saved("details", &InstalledGames::details);
}

void FirebaseUser::Describe(Description<FirebaseUser>& type) {
    type.Saved("id", &FirebaseUser::id)
        .Saved("last_played", &FirebaseUser::last_played)
        .Saved("os", &FirebaseUser::os);
}

void FirebaseUser::Read(const Json& json) {
    // A throw only spoils the copy. Texts that the JSON lacks keep their present value, but a
    // missing list of games becomes an empty one.
    FirebaseUser read = *this;
    JsonRecord::Read(json, TypeOf<FirebaseUser>(), &read);
    read.games = ReadList(json.value("games", Json()));
    *this = std::move(read);
}

Json FirebaseUser::Write() const {
    Json json = JsonRecord::Write(*this);
    json["games"] = games;
    return json;
}

// The user's last_played has to be set before: a known game takes it over, while its source and
// installation date stay.
void FirebaseUser::AddNewGame(const InstalledGames& game) {
    const auto known = std::ranges::find(games, std::optional<std::int64_t>(game.id), GetId);
    if (known == games.end()) {
        games.push_back(JsonRecord::Write(game));
    } else {
        (*known)["details"]["last_played"] = last_played;
    }
}

std::vector<std::int64_t> FirebaseUser::GetGameIds() const {
    std::vector<std::int64_t> ids;
    for (const Json& game : games)
        if (const std::optional<std::int64_t> id = GetId(game)) ids.push_back(*id);
    return ids;
}
