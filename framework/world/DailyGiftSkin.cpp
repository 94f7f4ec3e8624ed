/*
 * Flies a parcel to the piece of furniture that takes its skin, then dresses that piece and
 * switches the parcel off. GiveGift picks the item, and either a tween ends in SkinItem or
 * SkinItem runs at once. The item it is heading for is saved, so an interrupted delivery is
 * finished on the first frame after a load.
 */
#include "framework/world/DailyGiftSkin.h"

#include "engine/math/Ease.h"
#include "engine/objects/Scene.h"
#include "engine/time/Tween.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float FlightDuration = 2;

void DailyGiftBase::Describe(Description<DailyGiftBase>& type) {
    type.Extends<PersistentIdentifier>().Saved("active", &DailyGiftBase::active);
}

void DailyGiftSkin::Describe(Description<DailyGiftSkin>& type) {
    type.Extends<DailyGiftBase>()
        .Saved("skinTag", &DailyGiftSkin::skinTag)
        .Saved("tweenToTarget", &DailyGiftSkin::tweenToTarget)
        .Saved("GiftGivenStart", &DailyGiftSkin::GiftGivenStart)
        .Saved("ItemSkinned", &DailyGiftSkin::ItemSkinned)
        .Saved("_skinableItem", &DailyGiftSkin::_skinableItem)
        .Raises("OnGiftGivenStart", &DailyGiftSkin::OnGiftGivenStart)
        .Raises("OnItemSkined", &DailyGiftSkin::OnItemSkined);
}

// A save cut its flight short.
void DailyGiftSkin::OnFirstFrame() {
    // _skinableItem is among the saved fields and _isSkining is not, so after a load the item
    // alone tells of the flight.
    if (_skinableItem && !_isSkining) SkinItem();
}

static Skin* FindItemFor(const SkinTag* tag) {
    for (Skin* item : FindComponents<Skin>(Scene::GetOpen(), false))
        if (item->HasTag(tag)) return item;
    return nullptr;
}

void DailyGiftSkin::GiveGift() {
    if (_isSkining) return;
    Skin* item = FindItemFor(skinTag);
    if (!item) return;
    _skinableItem = item;
    // Set before SetActive, which may bring on OnFirstFrame; that would otherwise skin the item
    // without a flight.
    _isSkining = true;
    GetGameObject().SetActive(true);
    const Vector3 goal = item->GetTransform().GetPosition();
    auto* rooms = ManagerRunner::Find<RoomManager>();
    if (tweenToTarget) {
        TweenPosition(GetTransform(), goal, FlightDuration)
            .With(Ease::Linear)
            .Then(this, &DailyGiftSkin::TweenComplete);
        if (rooms) rooms->TweenCamera(goal.x, true, FlightDuration, false);
    } else {
        SkinItem();
        if (rooms) rooms->MoveCamera(goal.x, true, false);
        // Set again, because SkinItem has just cleared it.
        _isSkining = true;  // it gives no second time
    }
    OnGiftGivenStart();
    GiftGivenStart();
}

void DailyGiftSkin::TweenComplete() {
    _isSkining = false;
    SkinItem();
}

void DailyGiftSkin::SkinItem() {
    if (Skin* item = _skinableItem; item && item->AddSkin(skinTag)) item->Show(skinTag);
    // Forgotten before the listeners run, so a later save holds no delivery to finish.
    _skinableItem = nullptr;
    _isSkining = false;
    OnItemSkined();
    ItemSkinned();
    GetGameObject().SetActive(false);
}
