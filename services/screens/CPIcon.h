/*
 * An app's icon whose Setup starts a routine that may wait for the item's own download before
 * loading the picture.
 */
#pragma once
#include "services/screens/UIContentBase.h"

class CPIcon : public UIContentBase {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.CPIcon"};
    static void Describe(Description<CPIcon>& type) { type.Extends<UIContentBase>(); }

    void Setup(std::shared_ptr<CrossPromoItem> data) override;

private:
    Routine Fetch();
    void Report(const AnalyticsManager& analytics) const override;

    /* Kept so that the next Setup can stop it. */
    RoutineHandle fetching;
};
