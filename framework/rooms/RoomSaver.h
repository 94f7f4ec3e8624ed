#pragma once
#include <functional>

#include "framework/events/Interogation.h"
#include "framework/rooms/RollCall.h"
#include "framework/rooms/SavedWorld.h"
#include "framework/rooms/Shareable.h"
#include "serializer/DeserializationTree.h"

// Keeps one room: its objects as they were left, those that others sent here meanwhile, and its characters,
// whom all rooms and all apps of the group can call; these are told in RoomCharacters.cpp.
class RoomSaver {
public:
    RoomSaver(SavedWorld& world, int roomIdentifier);

    // Who takes an object that was sent here: asked with it, its identifier, and whether it began in this
    // room. What nobody takes goes back to where it began, or stays when that is unknown.
    Interogation<GameObject*, std::uint32_t, bool> handledUnlinked;

    bool IsRoomSaved() const;
    Scene& Load(const std::string& sceneName);  // as it was left, or as it was authored
    void SaveInitialIdentifiers(Scene& scene);  // on the first visit, before others' things come in
    void LoadUnlinked(Scene& scene);            // what was sent here before the first visit
    void CallBack(Scene& scene);                // who was here when the room's file was spoilt
    void Save(Scene& scene);
    void ResetRoomDatas(Scene& scene);  // as if nobody had ever been here

    void SaveCharacter(const Shareable& character);  // as the menu of people will call it

    // Into the file of another room. The object is gone from this one at once.
    void MoveGameObjectToRoom(GameObject& object, int toRoom);
    void RestoreToInitialRoom(GameObject& object, std::uint32_t identifier);

    // Characters from the shared folder that are nowhere in play.
    std::vector<GameObject*> LoadCharacters();
    std::vector<GameObject*> LoadCharacters(int category, bool loadFavorites);
    GameObject* LoadCharacter(const CharacterTag& tag);
    void EmptyShareablesDictionary();  // those that nobody took into the room leave

private:
    Identifiers GetIdentifiers(std::span<const Ref<Object>> objects) const;

    Scene& LoadSaved(Bytes content, Scene& authored);
    void Renumber(std::span<const ObjectDeserializeData> records);
    void HandleUnlinkedObjects(const std::vector<GameObject*>& objects);
    void HandleUnlinked(GameObject& object, const InitialIdentifiers& initial);

    void Move(GameObject& object, const std::string& roomFile);
    void AppendGameObjectToRoomFile(GameObject& object, const std::string& roomFile);
    void DeleteIdentifiersFromAllRooms(const Identifiers& identifiers);
    void RestoreUnknownObjects(Scene& scene, const InitialIdentifiers& initial);

    struct LoadedShareable {
        std::vector<std::pair<Ref<Object>, std::uint32_t>> objects;  // by number
        std::unordered_set<std::uint32_t> things;                    // and people, among them
        Ref<GameObject> root;
        std::string file;
        std::uint32_t favorite;
        bool hasMovedOn = false;  // from the room into which they were called
    };
    void SaveCharacters(Scene& scene);
    bool HandOver(LoadedShareable& loaded, Scene& scene);
    void HandOn(LoadedShareable& loaded, const GameObject& moving);
    static Identifiers Take(LoadedShareable& loaded, const std::function<bool(const GameObject&)>& isTaken);
    void StrikeOffEnded(LoadedShareable& loaded);
    void SaveFavorite(LoadedShareable& loaded);
    void LoadFavorites(Scene& scene);
    bool IsInPlay(std::uint32_t identifier) const;
    void FindHomes(const std::vector<GameObject*>& people) const;
    std::vector<GameObject*> LoadCharactersWhere(const std::function<bool(const ShareableHead&)>& isWanted);

    SavedWorld& world;
    SaveManager& saves;
    FileSandbox& sandbox;
    int roomIdentifier;
    RollCall roll;
    std::vector<LoadedShareable> loadedShareables;
};
