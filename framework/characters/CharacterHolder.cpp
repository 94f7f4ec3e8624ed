/*
 * Puts the character that matches a tag on stage once the room manager reports a loaded room.
 * Creation only finds the managers and subscribes; the room event then looks the character up in
 * the menu, places it at the holder's position and destroys the holder. A ManagerRunner must
 * therefore be there when the holder is created.
 */
#include "framework/characters/CharacterHolder.h"

#include "engine/Log.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/ManagerRunner.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/Shareable.h"
#include "framework/utility/ComponentExtensions.h"

void CharacterHolder::Describe(Description<CharacterHolder>& type) {
    type.Extends<Component>()
        .Saved("characterTag", &CharacterHolder::characterTag)
        .Saved("setTokinematic", &CharacterHolder::setTokinematic)
        .Saved("setAsParent", &CharacterHolder::setAsParent)
        .Raises("OnCharacterLoaded", &CharacterHolder::OnCharacterLoaded);
}

void CharacterHolder::OnCreated() {
    ManagerRunner* runner = ManagerRunner::FindManagerRunner(GetGameObject().GetScene(), true);
    if (!runner)
        return Log::Warning(GetTypeName() + " Could not find ManagerRunner. Find a framework dev!", this);
    if (runner->FillManager(roomManager))
        roomManager->OnRoomLoaded += {this, &CharacterHolder::RoomManager_OnRoomLoaded};
}

// Compares the names of tags, not the tag objects. The loop does not stop at a match, so among
// duplicates the last one wins. No menu, no tag or no match gives null.
static CharacterController* FindInMenu(const CharacterTag* tag) {
    const auto* menus = ManagerRunner::Find<MenuManager>();
    CharacterController* found = nullptr;
    if (menus && menus->menuCharacter && tag)
        for (CharacterController* character : menus->menuCharacter->GetLoadedCharacters()) {
            const auto* shareable = character ? character->GetComponent<Shareable>() : nullptr;
            if (shareable && shareable->shareableTag && shareable->shareableTag->GetName() == tag->GetName())
                found = character;
        }
    return found;
}

void CharacterHolder::RoomManager_OnRoomLoaded(Room*) {
    // Unsubscribing comes first, so that later rooms do not reach this holder again, even when the
    // warning below returns before the holder is destroyed.
    roomManager->OnRoomLoaded -= {this, &CharacterHolder::RoomManager_OnRoomLoaded};
    if (!roomManager->CharacterWasLoaded(characterTag)) {
        CharacterController* character = FindInMenu(characterTag);
        if (!character)
            return Log::Warning(GetTypeName() + " Could not load on stage character: " +
                                    (characterTag ? characterTag->GetName() : ""),
                                this);
        const GameObject& person = character->GetGameObject();
        // Whoever stands in another room was put there by the child.
        if (person.GetScene() == GetGameObject().GetScene() || !person.IsActive()) Place(*character);
    }
    // The component is gone after this, so nothing that uses a member may follow.
    DestroyNow(this);
}

// The event comes last, so that listeners find the character already moved, parented and with its
// body set.
void CharacterHolder::Place(CharacterController& character) {
    character.ComeOut(*GetGameObject().GetScene(), GetTransform().GetPosition());
    SetParent(character, this);
    // One or the other: a body made kinematic gets no Arrive, while a character without a body, or
    // with setTokinematic off, arrives through its Draggable if it has one.
    if (auto* body = character.GetComponent<Rigidbody2D>(); body && setTokinematic) {
        body->SetBodyType(BodyType::Kinematic);
    } else if (auto* draggable = character.GetComponent<Draggable>()) {
        draggable->Arrive();
    }
    OnCharacterLoaded(&character.GetGameObject());
}
