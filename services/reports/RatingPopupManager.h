#pragma once
#include "services/start/BaseManager.h"

class DailyGiftManager;

// The store's own window in which players rate an app. Only other systems have it.
class RatingPopup {
public:
    static void RequestRatingWindow();
    static bool CanShowRatingWindow();
};

// Thinks of a rating when the week of gifts begins and ends, as children are happy then.
class RatingPopupManager : public BaseManager<RatingPopupManager> {
public:
    static constexpr TypeName Stored{"Services", "Services.RatingPopupManager"};
    static void Describe(Description<RatingPopupManager>& type);
    void OnFirstFrame() override;

    void Initialize() override;

private:
    void WatchGifts(DailyGiftManager& gifts);
    void OnDailyGiftShown();

    Ref<DailyGiftManager> _dailyGiftManager;
};
