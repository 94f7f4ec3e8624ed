#pragma once
#include "services/screens/UIContentBase.h"

class Room;
class RoomManager;

// Speaks of another app, but only in the menu room.
class CPBanner : public UIContentBase {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.CPBanner"};
    static void Describe(Description<CPBanner>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    void Setup(std::shared_ptr<CrossPromoItem> data) override;

private:
    void ImageLoaded() override;
    void Report(const AnalyticsManager& analytics) const override;
    void FollowRooms(RoomManager& rooms);
    void HandleRoomLoaded(Room* room);

    Ref<RoomManager> _roomManager;
    std::shared_ptr<CrossPromoItem> next;  // until its picture is there
};
