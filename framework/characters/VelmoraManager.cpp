/*
 * Puts a copied fish tail on characters as rooms, the character menu and holders bring them in,
 * and keeps a table from character name to tail name so that the choice lasts. HandleAwake hooks
 * up the events, and HandleStart then reads the table. Choosing by record, name or index ends in
 * the EquipTail that takes a tail, which copies it, writes the table and saves once autoSave is
 * on. Before a room is saved tails are taken off, and on resuming they are put on again.
 */
#include "framework/characters/VelmoraManager.h"

#include <nlohmann/json.hpp>

#include "engine/Log.h"
#include "engine/math/Random.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterHolder.h"
#include "framework/core/ManagerRunner.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/SaveManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr const char* SAVE_KEY = "UsedTails";

void VelmoraManagerData::Describe(Description<VelmoraManagerData>& type) {
    using Self = VelmoraManagerData;
    type.Extends<DataAsset>()
        .Saved("underwaterGravity", &Self::underwaterGravity)
        .Saved("normalFishTails", &Self::normalFishTails)
        .Saved("babyFishTails", &Self::babyFishTails)
        .Saved("hoverDuration", &Self::hoverDuration)
        .Saved("positionCurve", &Self::positionCurve)
        .Saved("rotationCurve", &Self::rotationCurve);
}

void VelmoraManager::Describe(Description<VelmoraManager>& type) {
    using Self = VelmoraManager;
    type.Extends<ManagerBase>()
        .Saved("velmoraManagerData", &Self::velmoraManagerData)
        .Saved("enableFishTails", &Self::enableFishTails)
        .Saved("shiftFishTails", &Self::shiftFishTails)
        .Saved("usedFishTails", &Self::usedFishTails);
}

void VelmoraManager::HandleAwake(ManagerRunner& runner) {
    ManagerBase::HandleAwake(runner);
    runner.FillManager(saveManager);
    if (auto* rooms = runner.GetManager<RoomManager>()) {
        rooms->OnRoomLoaded += {this, &VelmoraManager::RoomAfterLoad};
        rooms->OnRoomBeforeSave += {this, &VelmoraManager::RoomBeforeSave};
        rooms->OnRoomResumed += {this, &VelmoraManager::RoomResumed};
    }
    const auto* menus = runner.GetManager<MenuManager>();
    if (menus && menus->menuCharacter)
        menus->menuCharacter->OnMenuCharactersLoaded +=
            {this, &VelmoraManager::MenuCharacter_OnCharactersLoaded};
    // Without the data the lookups by name and by index return at once, so nobody arriving through
    // the events gets a tail.
    if (!velmoraManagerData) Log::Error("No VelmoraManagerData found in the VelmoraManager!");
}

void VelmoraManager::HandleStart(ManagerRunner& runner) {
    ManagerBase::HandleStart(runner);
    // autoSave stays off until the stored table has been read; an EquipTail before that would
    // otherwise write its own small table over the stored one.
    Load();
    Save();
    autoSave = true;
}

// The table

void to_json(nlohmann::json& json, const VelmoraManager::TailDictionary& tails) {
    json = {{"m_keys", std::vector<std::string>(tails.keys.begin(), tails.keys.end())},
            {"m_values", std::vector<std::string>(tails.values.begin(), tails.values.end())}};
}

void from_json(const nlohmann::json& json, VelmoraManager::TailDictionary& tails) {
    // Both lists are read and compared before tails is emptied, so a missing key, or lists of 3
    // and 2 entries, throw and leave the old table as it was.
    const auto characters = json.at("m_keys").get<std::vector<std::string>>();
    const auto worn = json.at("m_values").get<std::vector<std::string>>();
    if (characters.size() != worn.size()) throw std::invalid_argument("Somebody has no tail");
    tails = {};
    for (std::size_t i = 0; i < characters.size(); ++i)
        SetPaired(tails.keys, tails.values, Text(characters[i]), Text(worn[i]));
}

void VelmoraManager::Load() {
    if (saveManager) saveManager->LoadCustom(SAVE_KEY, usedFishTails);
}

void VelmoraManager::Save() {
    // A non-empty answer from SaveCustom counts as a refusal. Only the first in a row is logged:
    // refused, refused, saved, refused gives two errors.
    const bool isRefused = saveManager && !saveManager->SaveCustom(SAVE_KEY, usedFishTails).empty();
    if (isRefused && !wasRefused) Log::Error("Couldn't save the used tails of VelmoreManager!", this);
    wasRefused = isRefused;
}

// Who gets one

void VelmoraManager::RoomAfterLoad(Room* room) {
    if (room->RoomType == Room::RoomTypes::MainMenu) return;
    const Scene* scene = room->GetSaveScene();
    EquipTails(scene ? scene->GetName() : "");
    Save();
}

void VelmoraManager::EquipTails(const std::string& sceneName) {
    const Scene* scene = Scene::Find(sceneName);
    if (!scene) return Log::Info(GetTypeName() + " Can not search characters on null scene: " + sceneName);
    for (CharacterController* character : FindComponents<CharacterController>(scene)) EquipTail(character);
    // Holders bring their characters later, so they are listened to; they are sought in the open
    // scenes, not just in the named one.
    for (CharacterHolder* holder : FindComponents<CharacterHolder>(Scene::GetOpen(), false))
        holder->OnCharacterLoaded.Toggle({this, &VelmoraManager::CharacterHolder_OnCharacterLoaded}, true);
}

void VelmoraManager::MenuCharacter_OnCharactersLoaded(
    const std::vector<Ref<CharacterController>>& characters) {
    for (CharacterController* character : characters) EquipTail(character);
}

void VelmoraManager::CharacterHolder_OnCharacterLoaded(GameObject* object) {
    EquipTail(object->GetComponent<CharacterController>());
}

// Which one

void VelmoraManager::EquipTail(CharacterController* character) {
    if (!character) return;
    // The record goes by name, so characters of the same name share one entry, and the tail last
    // given to one of them is found for the others.
    const Text* recorded = FindPaired(usedFishTails.keys, usedFishTails.values, character->GetName());
    EquipTail(character, recorded ? std::string_view(*recorded) : "");
}

CharacterFishTail* VelmoraManager::GetRandomFishTail(CharacterAge age) const {
    // Reads the data unchecked: callers must have tested velmoraManagerData first, as both
    // overloads below do.
    return Random::Pick(velmoraManagerData->GetFishTails(age));
}

void VelmoraManager::EquipTail(CharacterController* character, std::string_view tailName) {
    if (!character || !velmoraManagerData) return;
    const CharacterAge age = character->GetAge();
    // Only tails for the present age are searched. A name that occurs only in normalFishTails
    // isn't found for a baby, who then gets a random baby tail that replaces the record.
    for (CharacterFishTail* tail : velmoraManagerData->GetFishTails(age))
        if (tail && !tailName.empty() && tail->GetName() == tailName) return EquipTail(character, tail);
    EquipTail(character, GetRandomFishTail(age));
}

void VelmoraManager::EquipTail(CharacterController* character, int tailIndex) {
    if (!character || !velmoraManagerData) return;
    const auto& tails = velmoraManagerData->GetFishTails(character->GetAge());
    // With 3 tails, 0 to 2 fit, while -1 and 3 lead to a random one.
    const bool fits = tailIndex >= 0 && tailIndex < static_cast<int>(tails.size());
    EquipTail(character, fits ? tails[tailIndex].Get() : GetRandomFishTail(character->GetAge()));
}

void VelmoraManager::EquipTail(CharacterController* character, CharacterFishTail* fishTail) {
    if (!character || !fishTail || character->GetTransform().GetChildren().empty()) return;
    const auto worn = character->GetGameObject().GetComponentsInChildren<CharacterFishTail>(true);
    // Whoever wears just this tail keeps it, and the table isn't touched. With two tails, or one
    // that isn't equipped, all are unequipped and a fresh copy is made.
    if (worn.size() == 1 && worn[0]->Equiped() && worn[0]->GetName() == fishTail->GetName()) return;
    for (CharacterFishTail* old : worn) old->UnEquip();

    CharacterFishTail& tail = Copy(*fishTail, character->GetTransform().GetChildren().front());
    // The check above and the table compare names, so the copy must bear exactly its source's
    // name, or the recorded tail couldn't be found next time.
    tail.SetName(fishTail->GetName());
    SetPaired(usedFishTails.keys, usedFishTails.values, Text(character->GetName()), Text(tail.GetName()));
    tail.Init(*this);
    tail.Equip();
    if (!enableFishTails) tail.UnEquip();
    if (autoSave) Save();
}

// What is saved knows nothing of tails

static void ForAllTails(void (CharacterFishTail::*change)()) {
    for (CharacterFishTail* tail : FindComponents<CharacterFishTail>(Scene::GetOpen())) (tail->*change)();
}

void VelmoraManager::RoomBeforeSave(Room*) { ForAllTails(&CharacterFishTail::TakeOff); }
void VelmoraManager::RoomResumed(Room*) { ForAllTails(&CharacterFishTail::Equip); }
