/*
 * Takes a prop through its life: it finds its parts, lies down as saved, then plays. A room save
 * halts the play, and a resumed room starts it again.
 */
#include "content/Prop.h"

#include "engine/time/Calls.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"

void Prop::OnFirstFrame() {
    Begin();
    if (auto* rooms = ManagerRunner::Find<RoomManager>()) {
        rooms->OnRoomBeforeSave += {this, &Prop::RoomManager_OnBeforeSave};
        rooms->OnRoomResumed += {this, &Prop::RoomManager_OnResumed};
    }
    Rest();
    GoOn();
}

void Prop::RoomManager_OnBeforeSave(Room*) {
    // Routines and calls end first, so that none of them moves a thing again after Rest has placed
    // it.
    StopRoutines(*this);
    CancelCalls(this);
    Rest();
}
