/*
 * Asks whether push messages may come when the main menu is the first room to load, and logs the
 * tokens and messages that arrive. Initialize hooks up the message events, while OnFirstFrame
 * starts the separate wait for a RoomManager.
 */
#include "services/reports/NotificationManager.h"

#include "engine/device/Machine.h"
#include "framework/rooms/RoomManager.h"
#include "serializer/WithoutSavedForm.h"
#include "services/start/TaskManager.h"

void NotificationManager::Describe(Description<NotificationManager>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void NotificationManager::OnFirstFrame() { WhenThere(*this, &NotificationManager::WaitForRoom); }

void NotificationManager::Initialize() {
    BaseManager::Initialize();
    PushMessages& messages = Port<PushMessages>::Get();
    messages.SetRegistrationAtStart(false);
    messages.TokenReceived += {this, &NotificationManager::OnTokenReceived};
    messages.MessageReceived += {this, &NotificationManager::OnMessageReceived};
    IsInitialized = true;
}

// Only the first room counts: nobody is asked in the middle of play.
void NotificationManager::WaitForRoom(RoomManager& rooms) {
    rooms.OnRoomLoaded.Once({this, &NotificationManager::HandleRoomLoaded});
}

void NotificationManager::HandleRoomLoaded(Room* room) {
    // Another kind of room uses up the single call as well, and then this handler doesn't ask
    // later.
    if (room->RoomType == Room::RoomTypes::MainMenu) RequestPermission();
}

void NotificationManager::RequestPermission() const {
    Log::Info(Tag + "Showing notification popup");
    // Without a network the request is dropped and not put off, though the line above has been
    // logged.
    if (Machine::IsNetworkReachable()) Port<PushMessages>::Get().RequestPermission();
}

void NotificationManager::OnTokenReceived() { Log::Info(Tag + "Received a registration token"); }

void NotificationManager::OnMessageReceived(const PushMessages::Message& message) {
    Log::Info("Received a new message from: " + message.From);
    Log::Info("Message ID: " + message.MessageId);
}
