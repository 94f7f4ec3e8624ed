#pragma once
#include "framework/events/FrameworkEvent.h"
#include "framework/world/DailyGift.h"
#include "framework/world/Skin.h"

// A parcel with a new look for a piece of furniture, to which it flies by itself.
class DailyGiftSkin : public DailyGiftBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.DailyGiftSkin"};
    static void Describe(Description<DailyGiftSkin>& type);
    void OnFirstFrame() override;
    void GiveGift() override;

    Event<> OnGiftGivenStart, OnItemSkined;
    FrameworkEvent<> GiftGivenStart, ItemSkinned;
    Ref<SkinTag> skinTag;
    bool tweenToTarget = false;  // otherwise it works at once

private:
    void TweenComplete();
    void SkinItem();

    Ref<Skin> _skinableItem;  // that it is on its way to
    bool _isSkining = false;
};
