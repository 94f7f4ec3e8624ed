#include "framework/rooms/RoomManager.h"

#include <stdexcept>
#include <utility>

void RoomManager::Describe(Description<RoomManager>& type) {
    type.Extends<ManagerBase>()
        .SceneOnly("StartRoom", &RoomManager::StartRoom)
        .SceneOnly("Rooms", &RoomManager::Rooms)
        .Designers("GoToMainMenu", &RoomManager::GoToMainMenu);
}

void RoomManager::HandleStart(ManagerRunner& runner) {
    ManagerBase::HandleStart(runner);
    if (StartRoom) GoToRoom(StartRoom);
}

void RoomManager::GoToRoom(Room* room) {
    if (!room) throw std::invalid_argument("null room");
    if (room == currentRoom) return;
    if (currentRoom) {
        goToRoom = room;
    } else {
        currentRoom = room;
    }
}

void RoomManager::HandleLateUpdate(ManagerRunner& runner) {
    ManagerBase::HandleLateUpdate(runner);
    if (goToRoom) currentRoom = std::exchange(goToRoom, nullptr);
}

void RoomManager::GoToMainMenu() {
    for (Room* room : Rooms)
        if (room && room->RoomType == Room::RoomTypes::MainMenu) return GoToRoom(room);
}
