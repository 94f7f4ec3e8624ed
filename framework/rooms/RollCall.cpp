#include "framework/rooms/RollCall.h"

#include <algorithm>
#include <filesystem>
#include <iterator>

#include "engine/Log.h"
#include "engine/assets/SceneFile.h"
#include "engine/objects/Transform.h"
#include "framework/core/Draggable.h"
#include "framework/core/Holding.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/Renovation.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/Shareable.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/SerializationMappings.h"

std::vector<Ref<Object>> RollCall::ListObjects(const std::vector<GameObject*>& roots) {
    std::vector<Ref<Object>> all;
    for (GameObject* root : roots)
        for (Component* component : root->GetComponentsInChildren<Component>(true)) {
            if (component == &component->GetTransform()) all.emplace_back(&component->GetGameObject());
            all.emplace_back(component);
        }
    return all;
}

void RollCall::Discard(Scene& authored) {
    for (GameObject* root : authored.GetRoots()) DestroyNow(root);
    DestroyNow(&authored);
}

RollCall::RollCall(SavedWorld& world, int roomIdentifier)
    : world(world),
      sandbox(world.sandbox),
      rollFile(world.saves->GetInitialIdentifiersFilePath(roomIdentifier)),
      roomFile(world.saves->GetRoomFilePath(roomIdentifier)),
      valuesFile(world.saves->GetAuthoredValuesFilePath(roomIdentifier)) {}

// The call

void RollCall::Begin(Scene& authored) {
    Open(authored);
    here.clear();
    ListElsewhere();
    if (!isKnown) Recognise({});
    Number();
    TakeOutMissing();
    for (const Ref<Object>& object : objects)
        if (auto* thing = As<Draggable>(object.Get()); thing && Answers(*thing))
            DestroyNow(&thing->GetGameObject());
    newValues = AuthoredValues::Of(world, objects);
    Remember(authored);
}

void RollCall::Complete(Scene& authored, Scene& room) {
    Open(authored);
    Remember(room);
    ListElsewhere();
    DismissDoubles();
    if (!isKnown) Recognise(MatchObjects(authored, room));
    Number();
    const AuthoredValues before = AuthoredValues::Read(sandbox, valuesFile);
    newValues = AuthoredValues::Of(world, objects);
    Twins twins = FindTwins(room);
    Renovation renovation(world, objects, twins, before, *newValues);
    std::vector<GameObject*> missing = renovation.ListNewFurniture();
    TakeOutMissing();
    for (GameObject* thing : ListMissing()) {
        for (const Ref<Object>& part : ListObjects({thing})) twins.erase(part);  // its remains
        if (std::ranges::none_of(missing, [&](GameObject* furniture) {
                return thing->GetTransform().IsChildOf(furniture->GetTransform());
            }))
            missing.push_back(thing);
    }
    // Some types have no form in saves, or none for their settings: what was authored so gets them again.
    const auto isWanted = [&](Component& original) {
        return !SerializationMappings::KeepsFields(original.GetType()) || renovation.IsNew(original);
    };
    CompleteScene(authored, room, twins, isWanted, missing);
    for (const auto& [original, copy] : twins)
        if (const std::uint32_t number = world.NumberOf(original))
            world.identifiers.AddExistingIdentifier(copy->GetInstanceID(), number);
    for (const GameObject* original : missing) Welcome(static_cast<GameObject&>(*twins.at(original)));
    if (!missing.empty()) twins = FindTwins(room);  // without doubles, who weren't welcome
    renovation.Finish(room);
    if (*newValues == before) newValues.reset();
    if (!isKnown) Write({});
    Remember(room);
}

// In the room, by the numbers that they share.
Twins RollCall::FindTwins(const Scene& room) const {
    std::unordered_map<std::uint32_t, Object*> living;
    for (const Ref<Object>& object : ListObjects(room.GetRoots()))
        living.emplace(world.NumberOf(object), object);
    living.erase(0);
    Twins twins;
    for (const Ref<Object>& original : objects) {
        const auto twin = living.find(world.NumberOf(original));
        if (twin == living.end() || &twin->second->GetType() != &original->GetType()) continue;
        const auto* component = As<Component>(original.Get());
        if (!component || twins.contains(&component->GetGameObject())) twins.emplace(original, twin->second);
    }
    return twins;
}

static SavedWorld::Names ListNames(const Scene& scene) {
    SavedWorld::Names names;
    for (const Draggable* thing : FindComponents<Draggable>(&scene, true)) names.insert(thing->GetName());
    return names;
}

// The roll tells who is who as long as the scene is what it was when the roll was written.
void RollCall::Open(Scene& authored) {
    objects = ListObjects(authored.GetRoots());
    scene = InitialIdentifiers::AddUp(objects);
    world.authored[rollFile] = ListNames(authored);
    const InitialIdentifiers roll = Read();
    isKnown = roll.scene == scene;
    numbers = isKnown ? roll.numbers : Identifiers();
    numbers.resize(objects.size());
}

// Where the roll is of no use, whoever is authored at the same place is the same. For all others whatever
// matches in the room is, and toys and people are known by their names.
void RollCall::Recognise(const Matches& known) {
    Numbers twins = AuthoredValues::Read(sandbox, valuesFile).Recognise(objects);
    std::unordered_set<std::uint32_t> taken;
    for (const auto& [original, number] : twins) taken.insert(number);
    for (auto [original, object] : known) {
        if (twins.contains(original) || taken.contains(Identify(*object))) continue;
        twins[original] = Identify(*object);
        std::vector<Component*> left = object->GetComponents();
        for (const Component* component : original->GetComponents()) {
            const auto twin = std::ranges::find(left, &component->GetType(),
                                                [](const Component* other) { return &other->GetType(); });
            if (twin == left.end()) continue;
            twins[component] = Identify(**twin);
            left.erase(twin);
        }
    }
    const auto isThing = [](const GameObject& object) { return object.GetComponent<Draggable>() != nullptr; };
    for (auto [original, object] : known)
        if (isThing(*original) != isThing(*object))  // no toy is furniture of that name
            for (const Ref<Object>& part : ListObjects({original})) twins.erase(part);
    const InitialIdentifiers roll = Read();
    const std::unordered_set<std::uint32_t> own(roll.numbers.begin(), roll.numbers.end());
    RecogniseThings(twins, own);
    for (std::size_t i = 0; i < objects.size(); ++i)
        if (!As<Draggable>(objects[i].Get())) numbers[i] = twins[objects[i]];
    std::set<std::uint32_t> moved;  // from other rolls
    std::ranges::copy_if(numbers, std::inserter(moved, moved.end()),
                         [&](std::uint32_t number) { return !own.contains(number); });
    Strike(moved, true);
}

// In the menu of people or in a room; 0 for who was never called.
std::uint32_t RollCall::NumberOf(const Shareable* person) const {
    if (!person || !person->shareableTag) return 0;
    const auto found = people.find(person->shareableTag->GetName());
    return found == people.end() ? 0 : found->second;
}

// In the room or elsewhere, as long as they have no place in another scene. People are one each in the whole
// house, by their tags. What is on no roll came along with those who were called before their own rooms were
// seen, and is nobody else's, whoever has it by now.
void RollCall::RecogniseThings(Numbers& twins, const std::unordered_set<std::uint32_t>& own) {
    std::map<std::uint32_t, std::string> living = elsewhere;
    for (const auto& [identifier, thing] : here) living[identifier] = thing->GetName();
    std::multimap<std::string, std::uint32_t> namesakes;
    for (const auto& [identifier, name] : living) namesakes.emplace(name, identifier);
    const std::unordered_set<std::uint32_t> others = ListOthers(living);
    const auto isOurs = [&](std::uint32_t identifier) {
        return identifier != 0 && (own.contains(identifier) || !others.contains(identifier)) &&
               std::ranges::count(numbers, identifier) == 0;
    };
    std::unordered_set<std::uint32_t> enrolled = ReadOtherRolls();
    enrolled.insert(own.begin(), own.end());
    const bool isRollGone = own.empty() && sandbox.Exists(valuesFile);
    const auto isNew = [&](std::uint32_t identifier) {
        return !isRollGone && !enrolled.contains(identifier);
    };
    const auto find = [&](const Draggable& thing) -> std::uint32_t {
        if (isOurs(twins[&thing])) return twins[&thing];
        if (const std::uint32_t person = NumberOf(thing.GetComponent<Shareable>())) return person;
        const std::uint32_t owner = NumberOf(thing.GetGameObject().GetComponentInParent<Shareable>(true));
        const auto [first, last] = namesakes.equal_range(thing.GetName());
        const auto found = std::find_if(first, last, [&](const auto& entry) {
            return isOurs(entry.second) && (!isNew(entry.second) || (owner != 0 && isNew(owner)));
        });
        return found == last ? 0 : found->second;
    };
    for (std::size_t i = 0; i < objects.size(); ++i) {
        auto* thing = As<Draggable>(objects[i].Get());
        if (!thing) continue;
        numbers[i] = find(*thing);
        if (numbers[i] != twins[thing])  // the parts of that one are no parts of this
            for (const Ref<Object>& part : ListObjects({&thing->GetGameObject()})) twins.erase(part);
    }
}

void RollCall::Number() {
    for (std::size_t i = 0; i < objects.size(); ++i)
        if (numbers[i] != 0)
            world.identifiers.AddExistingIdentifier(objects[i]->GetInstanceID(), numbers[i]);
        else if (!isKnown)
            numbers[i] = Identify(*objects[i]);
}

// In other rooms, on the way here, or in the menu of people.
void RollCall::ListElsewhere() {
    elsewhere.clear();
    people.clear();
    inNoRoom.clear();
    auto add = [this](const std::vector<RoomFiles::Thing>& things) {
        for (const RoomFiles::Thing& thing : things) elsewhere.emplace(thing.identifier, thing.name);
    };
    for (const std::string& path : RoomFiles::ListRooms(*world.saves, sandbox))
        if (path != roomFile) add(RoomFiles::ListThings(sandbox, path));
    for (const std::string& path : RoomFiles::ListShareables(*world.saves, sandbox)) {
        const std::vector<RoomFiles::Thing> things = RoomFiles::ListThings(sandbox, path);
        if (things.empty()) continue;
        const RoomFiles::Thing& person = things.front();
        if (!person.tag.empty()) people.emplace(person.tag, person.identifier);
        if (elsewhere.contains(person.identifier) || here.contains(person.identifier)) continue;
        inNoRoom.push_back(person.object);
        add(things);
    }
}

// Nobody is in two places. Who is at home in one of them stays there.
void RollCall::DismissDoubles() {
    const InitialIdentifiers roll = Read();
    std::erase_if(here, [&](auto& entry) {
        const auto& [identifier, thing] = entry;
        const auto other = elsewhere.find(identifier);
        const bool isDouble = thing && other != elsewhere.end() && other->second == thing->GetName() &&
                              !roll.Contains(identifier);
        if (isDouble) DestroyNow(&thing->GetGameObject());
        return isDouble;
    });
    std::erase_if(here, [](const auto& entry) { return !entry.second; });  // what lay in them went along
}

bool RollCall::Answers(const Draggable& thing) const {
    std::uint32_t identifier;
    const bool lives = world.identifiers.TryGetIdentifier(thing.GetInstanceID(), identifier);
    return !lives || here.contains(identifier) || elsewhere.contains(identifier);
}

static Draggable* FindHolder(const Draggable& thing) {
    const Transform* place = thing.GetTransform().GetParent();
    return place ? GetOwnerOf(*place) : nullptr;
}

// What lay in somebody who answers now lies where they were.
void RollCall::TakeOutMissing() const {
    for (const Ref<Object>& object : objects) {
        auto* thing = As<Draggable>(object.Get());
        if (!thing || Answers(*thing)) continue;
        Transform& place = thing->GetTransform();
        for (auto* holder = FindHolder(*thing); holder && Answers(*holder); holder = FindHolder(*thing)) {
            place.SetParent(holder->GetTransform().GetParent());
            place.SetLocalScale({1, 1, 1});
        }
    }
}

// Those who lie in nothing else that is missing.
std::vector<GameObject*> RollCall::ListMissing() const {
    std::vector<GameObject*> missing;
    for (const Ref<Object>& object : objects) {
        auto* thing = As<Draggable>(object.Get());
        if (thing && !Answers(*thing) && !FindHolder(*thing)) missing.push_back(&thing->GetGameObject());
    }
    return missing;
}

void RollCall::Welcome(GameObject& copy) const {
    Log::Info("## " + copy.GetName() + " comes into the room");
    for (const Ref<Object>& object : ListObjects({&copy}))
        if (auto* thing = As<Draggable>(object.Get()); thing && Answers(*thing))
            DestroyNow(&thing->GetGameObject());
    Transform* parent = copy.GetTransform().GetParent();
    auto* socket = parent ? parent->GetComponent<Socket>() : nullptr;
    if (!socket || !copy.GetComponent<SocketHandlerBase>()) return;
    if (socket->IsFull())
        copy.GetTransform().SetParent(parent->GetParent());
    else
        socket->TakeChildrenAtStart();
}

// The roll itself

std::unordered_set<std::uint32_t> RollCall::ReadOtherRolls() const {
    std::unordered_set<std::uint32_t> others;
    for (const std::string& path : InitialIdentifiers::ListFiles(*world.saves, sandbox))
        if (path != rollFile)
            std::ranges::copy(InitialIdentifiers::Read(sandbox, path).numbers,
                              std::inserter(others, others.end()));
    return others;
}

// Toys and people that the scene of another room authors by now, by its roll. None where nobody knows it:
// other apps have rooms of their own.
std::optional<SavedWorld::Names> RollCall::ListPlaces(const std::string& roll) const {
    if (const auto known = world.authored.find(roll); known != world.authored.end()) return known->second;
    const auto* manager = ManagerRunner::Find<RoomManager>();
    if (!manager) return std::nullopt;
    for (const Room* room : manager->Rooms) {
        if (!room || !room->SaveHierarchy.IsAssigned() ||
            world.saves->GetInitialIdentifiersFilePath(room->GetRoomIdentifier()) != roll)
            continue;
        Scene& scene = SceneFile::Read(room->SaveHierarchy.GetSceneName());
        SavedWorld::Names names = ListNames(scene);
        Discard(scene);
        return world.authored[roll] = std::move(names);
    }
    return std::nullopt;
}

// Who has a place in another room. Whoever lives on its roll without one has moved, or left the game.
std::unordered_set<std::uint32_t> RollCall::ListOthers(
    const std::map<std::uint32_t, std::string>& living) const {
    std::unordered_set<std::uint32_t> others;
    for (const std::string& path : InitialIdentifiers::ListFiles(*world.saves, sandbox)) {
        if (path == rollFile) continue;
        std::optional<SavedWorld::Names> places = ListPlaces(path);
        for (std::uint32_t identifier : InitialIdentifiers::Read(sandbox, path).numbers) {
            if (const auto thing = living.find(identifier); places && thing != living.end()) {
                const auto place = places->find(thing->second);
                if (place == places->end()) continue;
                places->erase(place);
            }
            others.insert(identifier);
        }
    }
    return others;
}

void RollCall::Write(const std::vector<GameObject*>& roots) {
    Identifiers grown = Read().numbers;
    for (const Ref<Object>& object : ListObjects(roots)) grown.push_back(Identify(*object));
    InitialIdentifiers roll{numbers, numbers.size(), scene};
    std::unordered_set<std::uint32_t> known = ReadOtherRolls();
    known.insert(numbers.begin(), numbers.end());
    for (std::uint32_t identifier : grown)
        if (known.insert(identifier).second) roll.numbers.push_back(identifier);
    roll.Write(sandbox, rollFile);
}

void RollCall::StrikeOff(const Scene& room) {
    std::map<std::uint32_t, Ref<Draggable>> ended = here;
    Remember(room);
    std::erase_if(ended, [this](const auto& entry) { return entry.second || here.contains(entry.first); });
    if (ended.empty()) return;
    ListElsewhere();
    std::set<std::uint32_t> gone;
    for (const auto& [identifier, thing] : ended)
        if (!elsewhere.contains(identifier)) gone.insert(identifier);
    Strike(gone);
}

// Whose place another scene has taken may have it again in the next version: names tell.
void RollCall::Strike(const std::set<std::uint32_t>& gone, bool haveMoved) const {
    for (const std::string& path : InitialIdentifiers::ListFiles(*world.saves, sandbox)) {
        InitialIdentifiers roll = InitialIdentifiers::Read(sandbox, path);
        const Identifiers before = roll.numbers;
        std::ranges::replace_if(
            roll.numbers, [&](std::uint32_t number) { return gone.contains(number); }, 0);
        if (roll.numbers == before) continue;
        if (haveMoved) roll.scene = 0;
        roll.Write(sandbox, path);
    }
}

// Of those who moved here from another scene only the number that they are called by. The rest of them stays,
// and they with it.
Identifiers RollCall::ListOwn() const {
    const Identifiers all = Read().numbers;
    std::unordered_set<std::uint32_t> own(all.begin(), all.end());
    for (const auto& files :
         {RoomFiles::ListRooms(*world.saves, sandbox), RoomFiles::ListShareables(*world.saves, sandbox)})
        for (const std::string& path : files)
            for (const RoomFiles::Thing& thing : RoomFiles::ListThings(sandbox, path))
                if (!own.contains(thing.object)) own.erase(thing.identifier);
    return {own.begin(), own.end()};
}

void RollCall::Renumber(const std::map<std::uint32_t, std::uint32_t>& renumbered) {
    InitialIdentifiers roll = Read();
    for (std::uint32_t& number : roll.numbers)
        if (auto found = renumbered.find(number); found != renumbered.end()) number = found->second;
    roll.Write(sandbox, rollFile);
}

void RollCall::Remember(const Scene& room) {
    here.clear();
    for (Draggable* thing : FindComponents<Draggable>(&room, true)) here[Identify(*thing)] = thing;
}
