#pragma once
#include "engine/events/Event.h"
#include "engine/objects/Component.h"

class CharacterController;
class CharacterTag;
class Room;
class RoomManager;

// Stands where a character should be at first: it fetches that one when nobody has seen it yet, and goes.
class CharacterHolder : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterHolder"};
    static void Describe(Description<CharacterHolder>& type);
    void OnCreated() override;

    Event<GameObject*> OnCharacterLoaded;

    Ref<CharacterTag> characterTag;
    bool setTokinematic = true;  // it stays where it is put, instead of falling
    bool setAsParent = false;    // only stored

private:
    void RoomManager_OnRoomLoaded(Room* room);
    void Place(CharacterController& character);

    Ref<RoomManager> roomManager;
};
