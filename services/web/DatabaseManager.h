#pragma once
#include "engine/time/Routine.h"
#include "services/start/BaseManager.h"
#include "services/web/CrossPromoItem.h"
#include "services/web/ResponseCodes.h"

struct FirebaseUser;

// Fetches the catalogue of our other apps, once it is known whether the database answers.
class DatabaseManager : public BaseManager<DatabaseManager> {
public:
    static constexpr TypeName Stored{"Services", "Services.DatabaseManager"};
    static void Describe(Description<DatabaseManager>& type);

    void Initialize() override;
    void StartUp();  // before the user is looked up
    bool IsRunning() const { return fetch.IsRunning(); }

    Event<const CrossPromoItems&, ResponseCodes> OnCrossPromoDataRetreived;  // Ok, or NoGameFound

private:
    void AuthenticationManagerOnAuthenticationFinnished(ResponseCodes code, const FirebaseUser& user);
    Routine LoadCrossPromoGamesFromServer();

    RoutineHandle fetch;
};
