#pragma once
#include "engine/time/Routine.h"
#include "engine/ui/Image.h"
#include "services/reports/AnalyticsManager.h"
#include "services/screens/UIClickable.h"
#include "services/screens/UILoading.h"
#include "services/web/CrossPromoItem.h"

struct Picture;

// Something that stands for another app of ours: a tap leads there.
class UIContentBase : public UIClickable {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.UIContentBase"};
    static void Describe(Description<UIContentBase>& type);
    void OnDestroyed() override;
    void OnPointerClick(const Pointer& pointer) override;

    virtual void Setup(std::shared_ptr<CrossPromoItem> data);
    void OpenStoreLink() const;  // for grown-ups only

    Ref<::Image> Image;
    Ref<UILoading> Loading;
    bool SetNativeSize = false;
    std::shared_ptr<CrossPromoItem> Data;
    std::shared_ptr<CrossPromoItem> Chosen;  // by the last tap: Data may change before the sum is solved

protected:
    bool IsLoaded() const { return picture; }
    void LoadImage(const std::string& url);  // of two, the later request counts
    virtual void ImageLoaded() { Show(); }
    virtual void Report(const AnalyticsManager& analytics) const;  // that it was tapped
    AnalyticsManager::Parameters GetGame() const {
        return {{"game_id", std::string(Data->BasicData.bundle)}};
    }

private:
    Routine Load(std::string url);
    void SetPicture(const Picture& loaded);
    void DropPicture();
    void OpenApp();

    RoutineHandle loading;
    Ref<Sprite> picture;
};
