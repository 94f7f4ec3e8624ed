/*
 * Places what was carried through a door at the point that belongs to the room it came from.
 * Points enter a shared list when created and leave it when destroyed; TryToSpawn searches that
 * list, and Spawn moves the arrival, remembers it and tells the listeners.
 */
#include "framework/rooms/RoomSpawnPoint.h"

#include <algorithm>

#include "framework/core/Draggable.h"

namespace {
std::vector<RoomSpawnPoint*> spawnPoints;  // in the order in which they were created
}

void GoToSpawnPoint::Describe(Description<GoToSpawnPoint>& type) {
    type.Extends<Component>().Saved("spawnFromRoom", &GoToSpawnPoint::spawnFromRoom);
}

void RoomSpawnPoint::Describe(Description<RoomSpawnPoint>& type) {
    type.Extends<Component>()
        .Saved("originalRoom", &RoomSpawnPoint::originalRoom)
        .Saved("beginFall", &RoomSpawnPoint::beginFall)
        .Saved("ItemSpawned", &RoomSpawnPoint::ItemSpawned)
        .Raises("OnItemSpawned", &RoomSpawnPoint::OnItemSpawned);
}

void RoomSpawnPoint::OnCreated() { spawnPoints.push_back(this); }
void RoomSpawnPoint::OnDestroyed() { std::erase(spawnPoints, this); }

RoomSpawnPoint* RoomSpawnPoint::FindFor(const Room* original) {
    auto found =
        std::ranges::find(spawnPoints, original, [](auto* point) { return point->originalRoom.Get(); });
    // A point without an original room would match a null one, so null is refused here whatever
    // the search found.
    return original && found != spawnPoints.end() ? *found : nullptr;
}

bool RoomSpawnPoint::TryToSpawn(GoToSpawnPoint& arrival) {
    RoomSpawnPoint* point = FindFor(arrival.spawnFromRoom);
    if (point) point->Spawn(arrival);
    return point;
}

void RoomSpawnPoint::Spawn(GoToSpawnPoint& arrival) {
    arrival.GetTransform().SetPosition(GetTransform().GetPosition());
    // Remembered before the Draggable test, so arrivals that can't be dragged count too, though no
    // event is raised for them.
    arrivals.emplace_back(&arrival.GetTransform());
    auto* item = arrival.GetComponent<Draggable>();
    if (!item) return;
    if (beginFall) item->Arrive();
    OnItemSpawned(item);
    ItemSpawned(&item->GetTransform());
}

float RoomSpawnPoint::GetMiddleOfArrivals() const {
    std::vector<float> places;
    for (const Transform* who : arrivals)
        if (who) places.push_back(who->GetPosition().x);
    if (places.empty()) return GetTransform().GetPosition().x;
    // The middle between the outermost two, not the average: 1, 2 and 9 give 5, not 4.
    const auto [left, right] = std::ranges::minmax(places);
    return (left + right) / 2;
}

bool RoomSpawnPoint::HasBrought(const Component& who) const {
    return std::ranges::count(arrivals, &who.GetTransform(), &Ref<Transform>::Get) > 0;
}
