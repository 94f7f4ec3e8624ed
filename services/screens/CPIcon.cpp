/*
 * Shows the icon of an app, first having the item download it when its address is still empty.
 */
#include "services/screens/CPIcon.h"

constexpr float MomentBeforeDownload = 0.1f;

void CPIcon::Setup(std::shared_ptr<CrossPromoItem> data) {
    UIContentBase::Setup(std::move(data));
    // The routine reads Data after each wait, so one begun for an earlier item must end before it
    // meets the new one, or null.
    fetching.Stop();
    if (Data) fetching = StartRoutine(*this, Fetch());
}

Routine CPIcon::Fetch() {
    if (Data->GetIconUrl().empty()) {
        co_await Seconds(MomentBeforeDownload);
        Data->DownloadIcon();
        co_await Until([this] { return Data->GetIsDoneIcon(); });
    }
    LoadImage(Data->GetIconUrl());
}

void CPIcon::Report(const AnalyticsManager& analytics) const {
    analytics.LogEvent(AnalyticsManager::EventTypes::Game, GetGame());
}
