#pragma once
#include "services/web/JsonRecord.h"

// What the database keeps of this device: which of our apps ran on it, and when.
struct FirebaseUser {
    using Json = JsonRecord::Json;

    struct InstalledGames {
        struct Details {
            static constexpr TypeName Stored{"Services", "Services.FirebaseUser+InstalledGames+Details"};
            static void Describe(Description<Details>& type);

            Text media_source;  // which led the player here
            Text installation_date, last_played;
        };

        static constexpr TypeName Stored{"Services", "Services.FirebaseUser+InstalledGames"};
        static void Describe(Description<InstalledGames>& type);

        int id = 0;
        Details details;
    };

    static constexpr TypeName Stored{"Services", "Services.FirebaseUser"};
    static void Describe(Description<FirebaseUser>& type);

    void Read(const Json& json);  // throws when it is no such record, and changes nothing then
    Json Write() const;
    void AddNewGame(const InstalledGames& game);  // or tells that it was played again, if it is there
    std::vector<std::int64_t> GetGameIds() const;

    Text id, last_played, os;
    Json games = Json::array();  // as they were written: other apps may know more of theirs than this one
};
