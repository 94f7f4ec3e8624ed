#include "framework/rooms/Room.h"

#include <algorithm>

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

float KeepViewInside(float middle, float viewSize, float lowerLimit, float upperLimit) {
    float lowest = lowerLimit + viewSize / 2, highest = upperLimit - viewSize / 2;
    return lowest < highest ? std::clamp(middle, lowest, highest) : (lowerLimit + upperLimit) / 2;
}
