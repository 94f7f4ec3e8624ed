/*
 * Holds a room's name, limits, slider setting and backgrounds as plain data, which the description
 * ties to their stored names.
 */
#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/drawing/Sprite.h"

// What designers note down about a room.
class RoomInfo : public DataAsset {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.RoomInfo"};
    // Each member is tied to its string by hand, so a new field needs a line of its own here.
    static void Describe(Description<RoomInfo>& type) {
        type.Extends<DataAsset>()
            .SceneOnly("roomName", &RoomInfo::roomName)
            .SceneOnly("noSliders", &RoomInfo::noSliders)
            .SceneOnly("leftLimit", &RoomInfo::leftLimit)
            .SceneOnly("rightLimit", &RoomInfo::rightLimit)
            .SceneOnly("backgrounds", &RoomInfo::backgrounds);
    }

    Text roomName;
    bool noSliders = false;
    float leftLimit = 0, rightLimit = 0;
    List<Ref<Sprite>> backgrounds;
};
