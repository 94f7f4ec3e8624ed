#pragma once
#include "engine/time/Tween.h"
#include "framework/core/ManagerBase.h"
#include "framework/utility/OncePerDay.h"
#include "framework/utility/PresentRoutine.h"
#include "framework/world/DailyGiftManagerData.h"

class RoomManager;

// Seven gifts, at most one a day, for children who are in one of certain rooms.
class DailyGiftManager : public ManagerBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.DailyGiftManager"};
    static void Describe(Description<DailyGiftManager>& type);

    int GetOrder() const override { return ManagerOrder::DAILYGIFT_MANAGER; }
    void HandleStart(ManagerRunner& runner) override;

    void ShowDailyGift();  // the child takes the gift that is due
    void AddDailyGift();   // as if it had
    void RemoveDailyGift();
    void ResetDailyGift();
    virtual void Save();
    virtual void Load();

    int GetDueDay() const { return giftIndex + 1; }

    Event<int> OnDailyGiftAdded;  // with the day that is due, from 0
    Event<> OnDailyGiftShown;
    bool enableDailyGifts = true;
    Ref<DailyGiftManagerData> data;

private:
    void MakeMenu() const;
    void RoomLoaded(Room* room);
    void RoomSaved(Room*);
    void RoomDropped(Room*) { check.Stop(); }
    void Keep();
    void LoadGiftsFromScene(const Room& room);
    Routine CheckDayPassed();
    void GiveGift();

    int giftIndex = -1;  // of the last one given
    OncePerDay day;
    Ref<RoomManager> roomManager;
    PresentRoutine check;
    Ref<DailyGiftBase> givenGift;  // the camera is on its way to it
    Tween cameraWay;
};
