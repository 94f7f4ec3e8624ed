#include "services/screens/CPIcon.h"

#include "services/start/TaskManager.h"

constexpr float MomentBeforeDownload = 0.1f;

void CPIcon::Setup(std::shared_ptr<CrossPromoItem> data) {
    UIContentBase::Setup(data);
    if (const std::string url = data->GetIconUrl(); !url.empty()) return LoadImage(url);
    TaskManager::Instance->WaitFor(*this, MomentBeforeDownload)
        .Then([data] { data->DownloadIcon(); })
        .ThenWaitUntil([data](float) { return data->GetIsDoneIcon(); })
        .Then([this, data] {
            if (Data == data) LoadImage(data->GetIconUrl());
        });
}

void CPIcon::Report(const AnalyticsManager& analytics) const {
    analytics.LogEvent(AnalyticsManager::EventTypes::Game, GetGame());
}
