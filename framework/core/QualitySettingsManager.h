#pragma once
#include "framework/core/ManagerBase.h"

// Sets how often the screen is drawn, and keeps it awake.
class QualitySettingsManager : public ManagerBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.QualitySettingsManager"};
    static void Describe(Description<QualitySettingsManager>& type);

    int GetOrder() const override { return ManagerOrder::QUALITY_MANAGER; }
    void HandleAwake(ManagerRunner& runner) override;

    int TargetFramerate = 30;
};
