#include "framework/rooms/Room.h"

#include "engine/objects/GameObject.h"

void Room::Describe(Description<Room>& type) {
    type.Extends<DataAsset>()
        .Saved("LeftLimit", &Room::LeftLimit)
        .Saved("RightLimit", &Room::RightLimit)
        .Saved("LowerLimit", &Room::LowerLimit)
        .Saved("UpperLimit", &Room::UpperLimit)
        .Saved("RoomType", &Room::RoomType)
        .Saved("enableVerticalSlide", &Room::enableVerticalSlide);
}

void Room::AddToDestroyList(std::uint32_t runtimeId, GameObject* object) {
    itemsToRestore.emplace(runtimeId, object);
}
