#include <algorithm>
#include <unordered_map>

#include "engine/Log.h"
#include "engine/objects/Living.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"
#include "framework/core/Draggable.h"
#include "framework/rooms/RoomSaver.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimePrefab.h"

static std::vector<Shareable*> ShareablesOf(Scene& scene) {
    std::vector<Shareable*> all;
    for (GameObject* root : scene.GetRoots())
        for (Shareable* shareable : root->GetComponentsInChildren<Shareable>(true)) all.push_back(shareable);
    return all;
}

static Shareable* ShareableAround(const Shareable& inner) {
    GameObject* parent = inner.GetGameObject().GetParent();
    return parent ? parent->GetComponentInParent<Shareable>(true) : nullptr;
}

void RoomSaver::SaveCharacters(Scene& scene) {
    for (LoadedShareable& loaded : loadedShareables) SaveFavorite(loaded);
    std::erase_if(loadedShareables, [&](LoadedShareable& loaded) { return HandOver(loaded, scene); });
    for (const Shareable* shareable : ShareablesOf(scene)) SaveCharacter(*shareable);
}

void RoomSaver::SaveCharacter(const Shareable& character) {
    if (character.ShareOptions > ShareableFlags::Character || ShareableAround(character)) return;
    GameObject& object = character.GetGameObject();
    const std::uint32_t identifier = roll.Identify(object);
    SerializationWriter writer(1024);
    ShareableHead(roomIdentifier, identifier, character).Write(writer);
    SerializationTree tree(writer, world.assets, world.identifiers);
    tree.onlyWhatLiesBelow = true;
    tree.WriteObject(object, true);
    sandbox.Write(saves.GetShareableFilePath(identifier), writer.GetBytes());
}

// What was taken into this room leaves the room, and the file, that it came from. True when all of it was.
bool RoomSaver::HandOver(LoadedShareable& loaded, Scene& scene) {
    if (loaded.hasMovedOn || (loaded.root && loaded.root->GetScene() == &scene)) StrikeOffEnded(loaded);
    const Identifiers taken =
        Take(loaded, [&](const GameObject& owner) { return owner.GetScene() == &scene; });
    if (!taken.empty()) {
        DeleteIdentifiersFromAllRooms(taken);  // it may have moved on from the one that wrote the file
        RoomFiles::DeleteIdentifiers(sandbox, loaded.file, taken);
    }
    return std::ranges::none_of(loaded.objects, [](const auto& entry) { return entry.first != nullptr; });
}

// What others carry to another room is theirs no more. Whoever goes there themselves may leave behind what
// ends before the save, such as the core of an apple.
void RoomSaver::HandOn(LoadedShareable& loaded, const GameObject& moving) {
    const auto goesAlong = [&](const GameObject& owner) {
        return owner.GetTransform().IsChildOf(moving.GetTransform());
    };
    const bool isOwner = loaded.root && goesAlong(*loaded.root);
    const Identifiers taken = Take(loaded, goesAlong);
    loaded.hasMovedOn |= isOwner;
    if (!isOwner && !taken.empty()) RoomFiles::DeleteIdentifiers(sandbox, loaded.file, taken);
}

Identifiers RoomSaver::Take(LoadedShareable& loaded, const std::function<bool(const GameObject&)>& isTaken) {
    Identifiers taken;
    std::erase_if(loaded.objects, [&](const auto& entry) {
        Object* object = entry.first;
        const auto* component = As<Component>(object);
        if (!object || !isTaken(component ? component->GetGameObject() : static_cast<GameObject&>(*object)))
            return false;
        taken.push_back(entry.second);
        return true;
    });
    return taken;
}

// Old hair, or what was eaten out of the hand, would still lie where the person came from. Hair is on the
// roll as a part of them: without a number it would be taken for new, and grow again.
void RoomSaver::StrikeOffEnded(LoadedShareable& loaded) {
    Identifiers ended;
    for (const auto& [object, identifier] : loaded.objects)
        if (!object) ended.push_back(identifier);
    if (ended.empty()) return;
    DeleteIdentifiersFromAllRooms(ended);
    std::erase_if(ended, [&](std::uint32_t identifier) { return !loaded.things.contains(identifier); });
    roll.AddEnded(ended);
}

// Who is only in the menu may get a star there, or lose it.
void RoomSaver::SaveFavorite(LoadedShareable& loaded) {
    const auto* shareable = loaded.root ? loaded.root->GetComponent<Shareable>() : nullptr;
    if (shareable && std::exchange(loaded.favorite, shareable->Favorite) != shareable->Favorite)
        RoomFiles::WriteFavorite(sandbox, loaded.file, shareable->Favorite);
}

// Whose star changed elsewhere.
void RoomSaver::LoadFavorites(Scene& scene) {
    for (Shareable* shareable : ShareablesOf(scene)) {
        const std::string file = saves.GetShareableFilePath(roll.Identify(shareable->GetGameObject()));
        std::optional<Bytes> content =
            sandbox.Exists(file) ? RoomFiles::Read(sandbox, file) : std::optional<Bytes>();
        if (!content) continue;
        SerializationReader reader(*content);
        shareable->Favorite = ShareableHead(reader).favorite;
    }
}

// They have files of their own, and are as they were.
void RoomSaver::CallBack(Scene& scene) {
    for (GameObject* person : LoadCharactersWhere([this](const ShareableHead& head) {
             return head.writerRoom == roomIdentifier && roll.IsInNoRoom(head.rootIdentifier);
         }))
        scene.Take(*person);
}

std::vector<GameObject*> RoomSaver::LoadCharacters() {
    return LoadCharactersWhere(&ShareableHead::IsCharacter);
}

std::vector<GameObject*> RoomSaver::LoadCharacters(int category, bool loadFavorites) {
    return LoadCharactersWhere([=](const ShareableHead& head) {
        return loadFavorites ? head.favorite != 0 : head.IsCharacter() && head.category == category;
    });
}

GameObject* RoomSaver::LoadCharacter(const CharacterTag& tag) {
    std::vector<GameObject*> found = LoadCharactersWhere(
        [&](const ShareableHead& head) { return head.IsCharacter() && head.tag == tag.GetName(); });
    return found.empty() ? nullptr : found.back();
}

// What was put back into the menu, or was in a room that had to be set aside, can be called again.
bool RoomSaver::IsInPlay(std::uint32_t identifier) const {
    return std::ranges::any_of(GetLivingObjects(), [&](const Object* object) {
        std::uint32_t known;
        return world.identifiers.TryGetIdentifier(object->GetInstanceID(), known) && known == identifier;
    });
}

// What they took along from this room is at home again, and grows back here when it is used up.
void RoomSaver::FindHomes(const std::vector<GameObject*>& people) const {
    std::unordered_multimap<std::uint32_t, RComponent*> away;
    for (const GameObject* person : people)
        for (Draggable* thing : person->GetComponentsInChildren<Draggable>(true))
            if (!thing->IsFromThisRoom() && thing->originalParent.HasIdentifier())
                away.emplace(thing->originalParent.GetRuntimeIdentifier(), &thing->originalParent);
    if (away.empty()) return;
    for (Object* object : GetLivingObjects()) {
        auto* home = As<Component>(object);
        const auto [first, last] = away.equal_range(home ? world.NumberOf(home) : 0);
        for (auto thing = first; thing != last; ++thing) thing->second->Find(*home);
    }
}

std::vector<GameObject*> RoomSaver::LoadCharactersWhere(
    const std::function<bool(const ShareableHead&)>& isWanted) {
    std::vector<GameObject*> roots;
    for (const std::string& path : RoomFiles::ListShareables(saves, sandbox)) {
        std::optional<Bytes> content = RoomFiles::Read(sandbox, path);
        if (!content) continue;
        try {
            SerializationReader reader(*content);
            const ShareableHead head(reader);
            if (!isWanted(head) || IsInPlay(head.rootIdentifier)) continue;
            DeserializationTree tree(reader, world.assets, world.identifiers);
            auto* root = As<GameObject>(
                tree.LoadObject(head.rootIdentifier, RuntimePrefab::LoadGameObjectsAndComponents));
            if (!root || world.assets.IsTemplate(*root)) continue;
            if (auto* shareable = root->GetComponent<Shareable>()) shareable->Favorite = head.favorite;
            LoadedShareable loaded{{}, {}, root, path, head.favorite};
            for (ObjectDeserializeData& record : tree.GetRecords()) {
                Object* object = record.GetDeserialized();
                if (!As<GameObject>(object) && !As<Component>(object)) continue;
                loaded.objects.emplace_back(object, roll.Identify(*object));
                if (As<Draggable>(object)) loaded.things.insert(loaded.objects.back().second);
            }
            loadedShareables.push_back(std::move(loaded));
            roots.push_back(root);
        } catch (const std::exception& error) {
            Log::Warning("## " + path + " can't be read: " + error.what());
        }
    }
    FindHomes(roots);
    return roots;
}

void RoomSaver::EmptyShareablesDictionary() {
    for (LoadedShareable& loaded : std::exchange(loadedShareables, {}))
        if (loaded.root) Destroy(loaded.root);
}
