#pragma once
#include "engine/time/Routine.h"

class Room;

// Something in a room that does more than to be carried about. A door, a pause or a kill may cut its run
// short at any moment; then it lies as its saved fields say.
class Prop : public Component {
public:
    void OnFirstFrame() override;

protected:
    // Once: it finds its parts and listens to them. Sockets hold their things by then.
    virtual void Begin() {}
    // Puts looks, colliders and places where the saved fields say; nothing runs any more.
    virtual void Rest() {}
    // What it does by itself, also after a save in mid-play.
    virtual void GoOn() {}

private:
    void RoomManager_OnBeforeSave(Room*);
    void RoomManager_OnResumed(Room*) { GoOn(); }
};
