/*
 * Offers the next gift of the week once a new day has come and the child is in one of the
 * triggering rooms. Entering such a room starts a waiting routine and ties the gifts found there
 * to the days still open. The routine raises OnDailyGiftAdded, and ShowDailyGift later moves the
 * camera and hands the gift over. That step changes giftIndex and day in memory only; they reach
 * the saved world's record when the room is saved, and RoomLoaded reads them afresh.
 */
#include "framework/world/DailyGiftManager.h"

#include <nlohmann/json.hpp>

#include "engine/Log.h"
#include "engine/device/StoredSettings.h"
#include "engine/drawing/Sprite.h"
#include "engine/input/Input.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Scene.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/world/DailyGiftMenu.h"

constexpr const char *KEY_GIFT_TIMER = "dailygifttimer", *KEY_GIFT_INDEX = "dailygiftindex";
constexpr float CameraDuration = 0.2f;
constexpr std::size_t PanelPlace = 2;  // among the children of the menus' canvas

void DailyGiftManagerData::Gift::Describe(Description<Gift>& type) {
    type.SceneOnly("icon", &Gift::icon).SceneOnly("reference", &Gift::reference);
}

void DailyGiftManagerData::Describe(Description<DailyGiftManagerData>& type) {
    using Self = DailyGiftManagerData;
    type.Extends<DataAsset>()
        .SceneOnly("menuPrefab", &Self::menuPrefab)
        .SceneOnly("day1", &Self::day1)
        .SceneOnly("day2", &Self::day2)
        .SceneOnly("day3", &Self::day3)
        .SceneOnly("day4", &Self::day4)
        .SceneOnly("day5", &Self::day5)
        .SceneOnly("day6", &Self::day6)
        .SceneOnly("day7", &Self::day7)
        .SceneOnly("triggeringRooms", &Self::triggeringRooms)
        .SceneOnly("giftGivingDelay", &Self::giftGivingDelay);
}

DailyGiftManagerData::Gift& DailyGiftManagerData::GetDay(int dayIndex) {
    Gift* const days[Days] = {&day1, &day2, &day3, &day4, &day5, &day6, &day7};
    // Clamped, so -1 gives day1 and 9 gives day7. A caller that must not go past the week checks
    // the index itself, as CheckDayPassed does.
    return *days[std::clamp(dayIndex, 0, Days - 1)];
}

DailyGiftBase* DailyGiftManagerData::GetDailyGift(int dayIndex) { return GetDay(dayIndex).reference; }

void DailyGiftManager::Describe(Description<DailyGiftManager>& type) {
    type.Extends<ManagerBase>()
        .SceneOnly("enableDailyGifts", &DailyGiftManager::enableDailyGifts)
        .SceneOnly("data", &DailyGiftManager::data)
        .Raises("OnDailyGiftAdded", &DailyGiftManager::OnDailyGiftAdded)
        .Raises("OnDailyGiftShown", &DailyGiftManager::OnDailyGiftShown);
}

void DailyGiftManager::HandleStart(ManagerRunner& runner) {
    ManagerBase::HandleStart(runner);
    giftIndex = -1;
    if (!data) return Log::Error("No DailyGiftManagerData found in DailyGiftManager!");
    if (!data->menuPrefab) return Log::Error("No DailyGiftMenu found in DailyGiftManagerData!");
    // Load reads through roomManager, so this has to come before it. The early returns above leave
    // the room events without this listener, which lets RoomLoaded use data unchecked.
    if (runner.FillManager(roomManager)) {
        roomManager->OnRoomLoaded += {this, &DailyGiftManager::RoomLoaded};
        roomManager->OnRoomResumed += {this, &DailyGiftManager::RoomLoaded};
        roomManager->OnRoomBeforeSave += {this, &DailyGiftManager::RoomSaved};
        roomManager->OnRoomDropped += {this, &DailyGiftManager::RoomDropped};
        roomManager->OnAfterReset += {this, &DailyGiftManager::ResetDailyGift};
    }
    MakeMenu();
    Load();
    Log::Info("##" + GetTypeName() + ": <b>" + (enableDailyGifts ? "true" : "false") + "</b> (" +
              std::to_string(giftIndex) + ")");
}

void DailyGiftManager::MakeMenu() const {
    const auto& roots = GetManagerRunner()->GetGameObject().GetScene()->GetRoots();
    const auto canvas = std::ranges::find(roots, "UICanvas", &GameObject::GetName);
    if (canvas == roots.end()) return Log::Error("Parent GameObject not found for Daily Gift Menu!");
    const auto& places = (*canvas)->GetTransform().GetChildren();
    // With fewer than three children there is no place for the menu, and none is made.
    if (places.size() > PanelPlace)
        Copy(*data->menuPrefab, places[PanelPlace]).GetTransform().SetLocalPosition({});
}

// What is known from one start to the next

void DailyGiftManager::Save() {
    day.Happened();
    Keep();
}

// Together with the room that holds the gift: both last, or neither.
void DailyGiftManager::Keep() {
    if (roomManager)
        roomManager->GetSavedWorld().AddToRecord(
            {{KEY_GIFT_TIMER, day.GetText()}, {KEY_GIFT_INDEX, giftIndex}});
}

// An absent key gives otherwise by itself; a record that is no object, or a value of the wrong
// type, throws and ends in the same answer.
template <class T>
static T Find(const nlohmann::json& record, const char* key, const T& otherwise) {
    try {
        return record.value(key, otherwise);
    } catch (const nlohmann::json::exception&) {
        return otherwise;
    }
}

// Houses that are older than the record have both among the settings.
void DailyGiftManager::Load() {
    const nlohmann::json record =
        roomManager ? roomManager->GetSavedWorld().GetRecord() : nlohmann::json::object();
    giftIndex = Find(record, KEY_GIFT_INDEX, StoredSettings::Get(KEY_GIFT_INDEX, -1));
    day = OncePerDay(Find(record, KEY_GIFT_TIMER, StoredSettings::Get(KEY_GIFT_TIMER, std::string())));
}

void DailyGiftManager::AddDailyGift() {
    giftIndex = std::max(giftIndex, -1) + 1;
    Save();
}

void DailyGiftManager::RemoveDailyGift() {
    if (giftIndex < 0) return;
    // An index beyond the week is cut to 7 first, so 9 becomes 6, the last day. Save marks today
    // as used here too.
    giftIndex = std::min(giftIndex, DailyGiftManagerData::Days) - 1;
    Save();
}

void DailyGiftManager::ResetDailyGift() {
    giftIndex = -1;
    day = OncePerDay();
    // Not Save, which would mark today as used and put off the first gift.
    Keep();
}

// The child comes into a room, or back to it

void DailyGiftManager::RoomLoaded(Room* room) {
    if (!enableDailyGifts) return;
    Load();  // the room may have been dropped, and a gift with it
    check.Stop();
    if (std::ranges::find(data->triggeringRooms, room, &Ref<Room>::Get) == data->triggeringRooms.end())
        return;
    check.Start(*GetManagerRunner(), CheckDayPassed());
    LoadGiftsFromScene(*room);
}

// Those that are left serve the days that are left. Given ones may be among them: they come first.
void DailyGiftManager::LoadGiftsFromScene(const Room& room) {
    if (!room.GetSaveScene()) return;
    std::vector<DailyGiftBase*> gifts = FindComponents<DailyGiftBase>(room.GetSaveScene(), true);
    std::erase_if(gifts, [](const DailyGiftBase* gift) { return !gift->active; });
    // With day 2 due, five days are left. Six active gifts make given 1: the first is passed over,
    // and gifts 1 to 5 go to days 2 to 6. Three gifts make given 0 and fill days 2 to 4. Once the
    // week is over daysLeft is 0 and nothing is assigned.
    const int daysLeft = std::max(0, DailyGiftManagerData::Days - GetDueDay());
    const int given = std::max(0, static_cast<int>(gifts.size()) - daysLeft);
    for (int i = given; i < static_cast<int>(gifts.size()); ++i)
        data->GetDay(GetDueDay() + i - given).reference = gifts[i];
}

Routine DailyGiftManager::CheckDayPassed() {
    co_await Seconds(data->giftGivingDelay);
    while (!day.IsDue() || !Input::GetTouches().empty()) co_await NextFrame();  // nobody drops a thing for it
    // The routine ends here, so a visit brings one offer at most, and none after the seventh gift.
    if (GetDueDay() < DailyGiftManagerData::Days) OnDailyGiftAdded(GetDueDay());
}

// It takes its gift

void DailyGiftManager::ShowDailyGift() {
    // Fetched before giftIndex goes up, since GetDueDay moves on with it.
    givenGift = data->GetDailyGift(GetDueDay());
    if (givenGift && roomManager) {
        const float x = givenGift->GetTransform().GetPosition().x;
        cameraWay = roomManager->TweenCamera(x, 0, true, CameraDuration, false)
                        .Then(this, &DailyGiftManager::GiveGift);
    }
    // The day counts even when the room holds no gift to hand over.
    giftIndex = std::max(giftIndex, -1) + 1;
    day.Happened();
    OnDailyGiftShown();
}

void DailyGiftManager::GiveGift() {
    // Emptied before the call, so the camera's arrival and RoomSaved can both come here and the
    // gift is given once.
    if (DailyGiftBase* gift = std::exchange(givenGift, nullptr)) gift->GiveGift();
}

void DailyGiftManager::RoomSaved(Room*) {
    check.Stop();
    // A camera still on its way is brought to its end now. The gift must be given before the room
    // is saved, or the record would count a gift that the room still holds.
    cameraWay.Complete();
    GiveGift();  // also when another way of the camera has taken its place
    Keep();
}
