#pragma once
#include <map>

#include "engine/assets/DataAsset.h"

class GameObject;

// One room of the play world: how far it reaches, and what it remembers while it is open.
class Room : public DataAsset {
public:
    enum class RoomTypes { Default, MainMenu, Entrance, MiniGame };

    static constexpr TypeName Stored{"Core", "Framework.Core.Room"};
    static void Describe(Description<Room>& type);

    // The object goes home when this room unloads.
    void AddToDestroyList(std::uint32_t runtimeId, GameObject* object);

    // World units within which the camera's view must stay.
    float LeftLimit = 0, RightLimit = 0, LowerLimit = 0, UpperLimit = 7.65f;
    RoomTypes RoomType = RoomTypes::Default;
    bool enableVerticalSlide = false;

private:
    std::map<std::uint32_t, Ref<GameObject>> itemsToRestore;
};

// The middle of a view that stays within the limits. What is narrower than the view is seen in its middle.
float KeepViewInside(float middle, float viewSize, float lowerLimit, float upperLimit);

template <>
inline constexpr auto EnumerationOf<Room::RoomTypes> =
    Enumeration({"Core", "Framework.Core.Room+RoomTypes"},
                {{"Default", 0}, {"MainMenu", 1}, {"Entrance", 2}, {"MiniGame", 3}});
