#pragma once
#include "engine/time/Routine.h"
#include "services/start/BaseManager.h"
#include "services/web/CrossPromoItem.h"
#include "services/web/FirebaseUser.h"
#include "services/web/ResponseCodes.h"

// Knows our other apps, and which of them to speak of.
class CrossPromoManager : public BaseManager<CrossPromoManager> {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.CrossPromoManager"};
    static void Describe(Description<CrossPromoManager>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    void Initialize() override;
    std::shared_ptr<CrossPromoItem> GetPromoGame();     // the next of PromoGames, round and round; or none
    const FirebaseUser::InstalledGames& GetThisGame();  // as the user's record has it

    Event<> OnFinnished;  // the banners of PromoGames are there

    int GameId = 0;  // this app's own
    int PromoGamesCount = 3;
    float PromoGameChangeTime = 60;
    CrossPromoItems AllGames, AlreadyBoughtGames, PromoGames;

private:
    void DatabaseManager_OnCrossPromoDataRetreived(const CrossPromoItems& items, ResponseCodes code);
    void Load();
    void SetupLists();
    Routine Finish(bool isNew);
    std::string GetPath(const std::string& bundle) const;

    std::string _dataFolder;
    std::optional<FirebaseUser::InstalledGames> _thisGame;
    int _promoIndex = -1;
    RoutineHandle finish;
};
