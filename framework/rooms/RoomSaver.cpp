/*
 * Keeps one room on disk: writes its scene, builds it again from the saved bytes, and carries
 * single objects into the files of other rooms. A load deserializes into a newly opened scene,
 * gives new numbers to objects whose old ones clash, and then offers whatever has no place there
 * to handledUnlinked; a stranger that nobody takes is moved to the room where it began. The roll,
 * which lists the numbers the room started with, decides who is a stranger. Files are changed
 * through the sandbox, and Save and ResetRoomDatas end with its MoveFiles, while Move doesn't call
 * it.
 */
#include "framework/rooms/RoomSaver.h"

#include <filesystem>
#include <map>

#include "engine/Log.h"
#include "engine/assets/SceneFile.h"
#include "engine/objects/Lifecycle.h"
#include "engine/objects/Transform.h"
#include "framework/rooms/RoomFiles.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimePrefab.h"

namespace files = std::filesystem;

// For a room that nobody was in yet.
static std::string AppendFileOf(const std::string& roomFile) {
    // The last extension is replaced, not added to, so both files of a room share folder and stem:
    // "rooms/4.x" becomes "rooms/4" with the other ending.
    return files::path(roomFile).replace_extension(SaveManager::RoomAppendedObjectsExtension);
}

RoomSaver::RoomSaver(SavedWorld& world, int roomIdentifier)
    : world(world),
      saves(*world.saves),
      sandbox(world.sandbox),
      roomIdentifier(roomIdentifier),
      roll(world, roomIdentifier) {}

bool RoomSaver::IsRoomSaved() const { return sandbox.Exists(saves.GetRoomFilePath(roomIdentifier)); }

Identifiers RoomSaver::GetIdentifiers(std::span<const Ref<Object>> objects) const {
    Identifiers identifiers;
    for (const Ref<Object>& object : objects) identifiers.push_back(roll.Identify(*object));
    return identifiers;
}

// Saving

void RoomSaver::SaveInitialIdentifiers(Scene& scene) { roll.Write(scene.GetRoots()); }

void RoomSaver::Save(Scene& scene) {
    // Unlinked objects and a reset are judged by the initial numbers, so these are written no
    // later than the first save.
    if (!roll.IsWritten()) SaveInitialIdentifiers(scene);
    SaveCharacters(scene);
    SerializationWriter writer;
    SerializationTree tree(writer, world.assets, world.identifiers);
    tree.onlyWhatLiesBelow = true;
    RuntimePrefab::SerializeGameObjects(tree, scene.GetRoots());
    RoomFiles::Sign(writer, roomIdentifier);
    sandbox.Write(saves.GetRoomFilePath(roomIdentifier), writer.GetBytes());
    roll.StrikeOff(scene);
    roll.WriteValues();
    // Goes after the serialization, which works with world.identifiers, so that the numbers on
    // disk fit those in the room file.
    saves.SaveIdentifierManager(world.identifiers, sandbox);
    sandbox.Delete(AppendFileOf(saves.GetRoomFilePath(roomIdentifier)));  // what it held is in the scene now
    sandbox.MoveFiles();
}

// Loading

Scene& RoomSaver::Load(const std::string& sceneName) {
    std::optional<Bytes> content = RoomFiles::Read(sandbox, saves.GetRoomFilePath(roomIdentifier));
    // A saved room whose authored scene file is gone gets an empty scene of that name to compare
    // with. Without a save the authored file is read in any case.
    Scene& authored =
        !content || SceneFile::Exists(sceneName) ? SceneFile::Read(sceneName) : Scene::Make(sceneName);
    if (content) return LoadSaved(std::move(*content), authored);
    roll.Begin(authored);
    Scene::Open(authored);
    return authored;
}

Scene& RoomSaver::LoadSaved(Bytes content, Scene& authored) {
    Scene& before = Scene::GetActive();
    Scene& scene = Scene::Open(authored.GetName());
    // DeserializeGameObjects isn't told a scene, so the new one is active while it works; the
    // former one is put back at the end.
    Scene::SetActive(scene);
    SerializationReader reader(content);
    DeserializationTree tree(reader, world.assets, world.identifiers);
    std::vector<GameObject*> unlinked;
    {
        // Held until the block closes, so the counter is raised, the roll completed and the
        // authored copy discarded before the hooks are let go.
        HooksHeld held;
        RuntimePrefab::DeserializeGameObjects(tree, &unlinked);
        world.identifiers.RaiseCounter(tree.GetHighestIdentifier());
        roll.Complete(authored, scene);
        RollCall::Discard(authored);
    }
    Renumber(tree.GetRecords());
    LoadFavorites(scene);
    HandleUnlinkedObjects(unlinked);
    Scene::SetActive(before);
    return scene;
}

// Where another room has the same numbers for other things, these get new ones.
void RoomSaver::Renumber(std::span<const ObjectDeserializeData> records) {
    ObjectIdentifierManager& numbers = world.identifiers;
    std::map<std::uint32_t, std::uint32_t> renumbered;
    for (const ObjectDeserializeData& record : records) {
        const Object* object = record.GetDeserialized();
        // erase answers 0 for a number that doesn't clash. One that does is struck off here, so it
        // is replaced just once.
        if (!object || !world.clashingIdentifiers.erase(record.RuntimeIdentifier())) continue;
        // The old pairing must go first, or Identify would find the object still known by it. If
        // 57 clashes and Identify then gives 212, the roll is told 57 became 212.
        numbers.RemoveIdentifier(object->GetInstanceID());
        renumbered[record.RuntimeIdentifier()] = roll.Identify(*object);
    }
    if (!renumbered.empty()) roll.Renumber(renumbered);
}

void RoomSaver::LoadUnlinked(Scene& scene) {
    std::optional<Bytes> content =
        RoomFiles::Read(sandbox, AppendFileOf(saves.GetRoomFilePath(roomIdentifier)));
    if (!content) return;
    Scene& before = Scene::GetActive();
    Scene::SetActive(scene);
    SerializationReader reader(*content);
    DeserializationTree tree(reader, world.assets, world.identifiers);
    std::vector<GameObject*> unlinked;
    tree.LoadObjects({}, [&](DeserializationTree& loading) {
        unlinked = RuntimePrefab::LoadUnlinkedGameObjects(loading);
    });
    HandleUnlinkedObjects(unlinked);
    Scene::SetActive(before);
}

void RoomSaver::HandleUnlinkedObjects(const std::vector<GameObject*>& objects) {
    if (objects.empty()) return;
    // A handler may end objects further down the list, so they are held by Ref, which turns false
    // for those that are gone.
    const std::vector<Ref<GameObject>> unlinked(objects.begin(), objects.end());
    const InitialIdentifiers initial = roll.Read();
    for (const Ref<GameObject>& object : unlinked)
        if (object) Guarded(object, [&] { HandleUnlinked(*object, initial); });
}

void RoomSaver::HandleUnlinked(GameObject& object, const InitialIdentifiers& initial) {
    const Ref<GameObject> unlinked = &object;  // a handler can end it
    const std::uint32_t identifier = roll.Identify(object);
    const bool fromThisGame = initial.Contains(identifier);
    // The Ref is asked too, because a handler may end the object and still answer no; nothing
    // below may touch it then. Of the untaken, the room's own stay with an error in the log, and
    // strangers are sent home.
    if (handledUnlinked.AnyTrue(&object, identifier, fromThisGame) || !unlinked) return;
    if (fromThisGame)
        return Log::Error("RoomSaver Unlinked GameObject original from this game was not handled: " +
                          object.GetName());
    RestoreToInitialRoom(object, identifier);
}

// From room to room

void RoomSaver::MoveGameObjectToRoom(GameObject& object, int toRoom) {
    Move(object, saves.GetRoomFilePath(toRoom));
}

void RoomSaver::RestoreToInitialRoom(GameObject& object, std::uint32_t identifier) {
    if (object.GetHideFlags() == DoNotSave) return;
    const std::string room = RoomFiles::FindHome(saves, sandbox, identifier);
    if (room.empty())
        return Log::Warning("RoomSaver Unlinked object dosen't have original game:" + object.GetName());
    Log::Info("## Restoring to original room: " + object.GetName() + " room: " + room);
    Move(object, room);
}

void RoomSaver::Move(GameObject& object, const std::string& roomFile) {
    for (LoadedShareable& loaded : loadedShareables) HandOn(loaded, object);
    if (const auto* person = object.GetComponent<Shareable>())  // the save of this room won't know them
        RoomFiles::WriteFavorite(sandbox, saves.GetShareableFilePath(roll.Identify(object)),
                                 person->Favorite);
    // Old copies go before the new one is written: the same deletion run after the append could
    // strike the object out of its target as well. It is destroyed last, since appending still
    // reads it.
    DeleteIdentifiersFromAllRooms(GetIdentifiers(RollCall::ListObjects({&object})));
    AppendGameObjectToRoomFile(object, roomFile);
    DestroyNow(&object);
}

void RoomSaver::AppendGameObjectToRoomFile(GameObject& object, const std::string& roomFile) {
    // A room without a save has no file to add to, so the object waits in the append file until
    // LoadUnlinked reads it.
    const std::string target = sandbox.Exists(roomFile) ? roomFile : AppendFileOf(roomFile);
    SerializationWriter writer(512);
    SerializationTree tree(writer, world.assets, world.identifiers);
    tree.onlyWhatLiesBelow = true;  // it may remember a place in this room
    tree.WriteObject(object, !sandbox.Exists(target));
    sandbox.Append(target, writer.GetBytes());
}

void RoomSaver::DeleteIdentifiersFromAllRooms(const Identifiers& identifiers) {
    for (const std::string& path : RoomFiles::ListRooms(saves, sandbox))
        RoomFiles::DeleteIdentifiers(sandbox, path, identifiers);
}

void RoomSaver::ResetRoomDatas(Scene& scene) {
    for (LoadedShareable& loaded : std::exchange(loadedShareables, {}))
        if (loaded.root && loaded.root->GetScene() != &scene) Destroy(loaded.root);
    // With an empty list everybody would pass for a stranger, so nothing is sent home or deleted
    // by number then. The roll is read here and by ListOwn, and so is deleted only after both.
    if (const InitialIdentifiers initial = roll.Read(); !initial.numbers.empty()) {
        RestoreUnknownObjects(scene, initial);
        const Identifiers own = roll.ListOwn();
        for (const std::string& path : RoomFiles::ListShareables(saves, sandbox))
            RoomFiles::DeleteIdentifiers(sandbox, path, own);
        DeleteIdentifiersFromAllRooms(own);
    }
    saves.SaveIdentifierManager(world.identifiers, sandbox);
    sandbox.Delete(saves.GetRoomFilePath(roomIdentifier));
    roll.Delete();
    sandbox.MoveFiles();
}

// What began elsewhere goes home, with all that is in it.
void RoomSaver::RestoreUnknownObjects(Scene& scene, const InitialIdentifiers& initial) {
    const std::vector<GameObject*> objects = GetObjects(&scene);  // what holds others comes before them
    for (const Ref<GameObject>& object : std::vector<Ref<GameObject>>(objects.begin(), objects.end())) {
        if (!object) continue;  // it went with what held it
        const std::uint32_t identifier = roll.Identify(*object);
        // The home is looked up before the call, so objects without one stay quietly instead of
        // each causing a warning.
        if (!initial.Contains(identifier) && !RoomFiles::FindHome(saves, sandbox, identifier).empty())
            RestoreToInitialRoom(*object, identifier);
    }
}
