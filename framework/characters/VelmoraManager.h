#pragma once
#include <nlohmann/json_fwd.hpp>

#include "framework/characters/CharacterFishTail.h"
#include "framework/core/ManagerBase.h"
#include "framework/utility/PairedLists.h"

class CharacterController;
class MenuCharacter;
class Room;
class RoomManager;
class SaveManager;

// The tails that there are, and how it feels to have one.
class VelmoraManagerData : public DataAsset {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Core.Managers.VelmoraManagerData"};
    static void Describe(Description<VelmoraManagerData>& type);

    const Array<Ref<CharacterFishTail>>& GetFishTails(CharacterAge age) const {
        return age == CharacterAge::Baby ? babyFishTails : normalFishTails;
    }

    float underwaterGravity = 0;
    Array<Ref<CharacterFishTail>> normalFishTails, babyFishTails;
    float hoverDuration = 2;  // only stored, like the curves
    AnimationCurve positionCurve, rotationCurve;
};

// Gives everybody a fish tail, and remembers by name who wears which.
class VelmoraManager : public ManagerBase {
public:
    // Of each character its tail, both by name.
    struct TailDictionary : PairedMap<Text, Text> {
        static constexpr TypeName Stored{"Extensions",
                                         "Framework.Core.Managers.VelmoraManager+TailDictionary"};
        friend void to_json(nlohmann::json& json, const TailDictionary& tails);
        friend void from_json(const nlohmann::json& json, TailDictionary& tails);
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Core.Managers.VelmoraManager"};
    static void Describe(Description<VelmoraManager>& type);

    int GetOrder() const override { return ManagerOrder::VELMORA_MANAGER; }
    void HandleAwake(ManagerRunner& runner) override;
    void HandleStart(ManagerRunner& runner) override;

    void Load();
    void Save();

    // Without a name or an index that fits, they take one of those for the character's age by chance.
    void EquipTails(const std::string& sceneName);
    void EquipTail(CharacterController* character);
    void EquipTail(CharacterController* character, std::string_view tailName);
    void EquipTail(CharacterController* character, int tailIndex);
    void EquipTail(CharacterController* character, CharacterFishTail* fishTail);

    Ref<VelmoraManagerData> velmoraManagerData;
    bool enableFishTails = true;
    float shiftFishTails = 0.1f;  // only stored
    TailDictionary usedFishTails;

private:
    void RoomAfterLoad(Room* room);
    void RoomBeforeSave(Room*);
    void RoomResumed(Room*);
    void MenuCharacter_OnCharactersLoaded(const std::vector<Ref<CharacterController>>& characters);
    void CharacterHolder_OnCharacterLoaded(GameObject* object);
    CharacterFishTail* GetRandomFishTail(CharacterAge age) const;

    Ref<SaveManager> saveManager;
    bool autoSave = false, wasRefused = false;
};
