/*
 * Watches the daily gifts and turns to RatingPopup on the first and the last day. RatingPopup only
 * logs a message and answers no, so no window opens.
 */
#include "services/reports/RatingPopupManager.h"

#include "framework/world/DailyGiftManager.h"
#include "serializer/WithoutSavedForm.h"
#include "services/start/TaskManager.h"

constexpr const char* NotHere = "Requestion rating popup only works on iOS devices";

void RatingPopup::RequestRatingWindow() { Log::Info(NotHere); }

bool RatingPopup::CanShowRatingWindow() {
    Log::Info(NotHere);
    return false;
}

void RatingPopupManager::Describe(Description<RatingPopupManager>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void RatingPopupManager::OnFirstFrame() { WhenThere(*this, &RatingPopupManager::WatchGifts); }

void RatingPopupManager::Initialize() {
    BaseManager::Initialize();
    IsInitialized = true;
}

void RatingPopupManager::WatchGifts(DailyGiftManager& gifts) {
    // Has to be set before the handler is hooked up, because OnDailyGiftShown uses it without
    // checking.
    _dailyGiftManager = &gifts;
    gifts.OnDailyGiftShown += {this, &RatingPopupManager::OnDailyGiftShown};
}

void RatingPopupManager::OnDailyGiftShown() {
    const int giftsShown = _dailyGiftManager->GetDueDay();
    // Day 1 and the day that equals Days count; those between pass without a call.
    if (giftsShown == 1 || giftsShown == DailyGiftManagerData::Days) RatingPopup::CanShowRatingWindow();
}
