/*
 * Holds what is set up for a week of gifts, and for each day a reference to the gift in the room,
 * which DailyGiftManager fills in at run time and the menu reads back.
 */
#pragma once
#include <array>

#include "engine/assets/DataAsset.h"
#include "framework/world/DailyGift.h"

class DailyGiftMenu;
class Room;
class Sprite;

// A week of gifts.
class DailyGiftManagerData : public DataAsset {
public:
    // Must match day1 to day7 and the array in GetDay.
    static constexpr int Days = 7;
    struct Gift {
        static constexpr TypeName Stored{"Core", "Framework.Core.Managers.DailyGiftManagerData+Gift"};
        static void Describe(Description<Gift>& type);

        Ref<Sprite> icon;
        Ref<DailyGiftBase> reference{};  // in the present room
    };

    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.DailyGiftManagerData"};
    static void Describe(Description<DailyGiftManagerData>& type);

    Gift& GetDay(int dayIndex);
    DailyGiftBase* GetDailyGift(int dayIndex);

    Ref<DailyGiftMenu> menuPrefab;
    Gift day1, day2, day3, day4, day5, day6, day7;
    Array<Ref<Room>> triggeringRooms;
    float giftGivingDelay = 15;  // seconds after the child came in
};
