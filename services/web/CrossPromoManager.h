#pragma once
#include "services/start/BaseManager.h"
#include "services/web/CrossPromoItem.h"

// Knows our other apps, and which of them to speak of.
class CrossPromoManager : public BaseManager<CrossPromoManager> {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.CrossPromoManager"};
    static void Describe(Description<CrossPromoManager>& type);

    std::shared_ptr<CrossPromoItem> GetPromoGame();  // the next of PromoGames, round and round; or none

    Event<> OnFinnished;  // the banners of PromoGames are there

    int GameId = 0;  // this app's own
    float PromoGameChangeTime = 60;
    CrossPromoItems AllGames, AlreadyBoughtGames, PromoGames;
};
