#pragma once
#include "framework/events/FrameworkEvent.h"
#include "framework/rooms/Room.h"

class Draggable;

// Marks what was carried through a door, until it has arrived.
class GoToSpawnPoint : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.GoToSpawnPoint"};
    static void Describe(Description<GoToSpawnPoint>& type);

    Ref<Room> spawnFromRoom;
};

// Where things arrive that were carried here from a certain room.
class RoomSpawnPoint : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.RoomSpawnPoint"};
    static void Describe(Description<RoomSpawnPoint>& type);
    void OnCreated() override;
    void OnDestroyed() override;

    static RoomSpawnPoint* FindFor(const Room* original);  // the oldest
    static bool TryToSpawn(GoToSpawnPoint& arrival);
    virtual void Spawn(GoToSpawnPoint& arrival);
    float GetMiddleOfArrivals() const;  // as long as nobody came, its own place
    bool HasBrought(const Component& who) const;

    Ref<Room> originalRoom;
    bool beginFall = true;
    Event<Draggable*> OnItemSpawned;
    FrameworkEventTransform ItemSpawned;

private:
    std::vector<Ref<Transform>> arrivals;  // since the room was entered
};
