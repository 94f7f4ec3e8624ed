#include "framework/rooms/RoomSpawnPoint.h"

#include "framework/core/Draggable.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float Doorstep = 1;  // leaves room for what is held to whoever arrives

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
    return original && found != spawnPoints.end() ? *found : nullptr;
}

bool RoomSpawnPoint::TryToSpawn(GoToSpawnPoint& arrival) {
    RoomSpawnPoint* point = FindFor(arrival.spawnFromRoom);
    if (point) point->Spawn(arrival);
    return point;
}

void RoomSpawnPoint::Spawn(GoToSpawnPoint& arrival) {
    arrival.GetTransform().SetPosition(GetTransform().GetPosition());
    auto* item = arrival.GetComponent<Draggable>();
    if (!item) return;
    StepOutOfDoor(*item);
    if (beginFall) item->BeginFall();
    OnItemSpawned(item);
    ItemSpawned(&item->GetTransform());
}

// Back through the door goes only what comes to it.
void RoomSpawnPoint::StepOutOfDoor(Draggable& item) const {
    if (!item.draggableCollider) return;
    for (const Scene* scene : Scene::GetOpen())
        for (const RoomNavigator* door : FindComponents<RoomNavigator>(scene)) {
            const auto* way = door->GetComponent<Zone>();
            if (door->goToRoom != originalRoom || !way || !way->zoneCollider) continue;
            const Rect doorway = way->zoneCollider->GetBounds(), body = item.draggableCollider->GetBounds();
            const float distance = body.Center().x - doorway.Center().x;
            const float missing = (doorway.width + body.width) / 2 + Doorstep - std::abs(distance);
            const Vector2 place = item.GetTransform().GetPosition();
            if (missing > 0) SetXPosition(item, place.x + std::copysign(missing, distance));
            SetYPosition(item, std::min(place.y, doorway.y));  // from the doorstep nobody falls on a table
        }
}
