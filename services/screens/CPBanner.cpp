/*
 * Shows one promoted app while the main menu room is loaded and hides in other rooms. Setup parks
 * the new item in next and requests its picture; once that arrives, ImageLoaded moves the item
 * into Data and repeats the room test that each loaded room triggers.
 */
#include "services/screens/CPBanner.h"

#include "framework/rooms/RoomManager.h"
#include "services/start/TaskManager.h"

void CPBanner::Describe(Description<CPBanner>& type) { type.Extends<UIContentBase>(); }

void CPBanner::OnCreated() {
    UIContentBase::OnCreated();
    Survive(GetGameObject());
}

void CPBanner::OnFirstFrame() { WhenThere(*this, &CPBanner::FollowRooms); }

void CPBanner::FollowRooms(RoomManager& rooms) {
    _roomManager = &rooms;
    rooms.OnRoomLoaded += {this, &CPBanner::HandleRoomLoaded};
}

void CPBanner::HandleRoomLoaded(Room* room) {
    // A banner without a picture stays hidden even in the menu. A null room hides it too, as when
    // no room manager has arrived yet.
    if (IsLoaded() && room && room->RoomType == Room::RoomTypes::MainMenu) {
        Show();
    } else {
        Hide();
    }
}

// Until the new picture is there, a tap leads to the app that the child sees.
void CPBanner::Setup(std::shared_ptr<CrossPromoItem> data) {
    const std::string url = data->GetBannerUrl();
    if (url.empty()) return;
    // Data keeps the old item here, so the base Setup, which would drop the old picture at once,
    // is not called.
    next = std::move(data);
    LoadImage(url);
}

void CPBanner::ImageLoaded() {
    Data = std::move(next);
    HandleRoomLoaded(_roomManager ? _roomManager->GetCurrentRoom() : nullptr);
}

void CPBanner::Report(const AnalyticsManager& analytics) const { analytics.LogEvent("SmallBanner"); }
