#include "framework/rooms/RollCall.h"

#include <algorithm>
#include <iterator>
#include <unordered_map>
#include <unordered_set>

#include "engine/Log.h"
#include "engine/objects/Transform.h"
#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"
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

RollCall::RollCall(SavedWorld& world, int roomIdentifier)
    : world(world),
      sandbox(world.sandbox),
      rollFile(world.saves->GetInitialIdentifiersFilePath(roomIdentifier)),
      roomFile(world.saves->GetRoomFilePath(roomIdentifier)) {}

// The call

void RollCall::Begin(Scene& authored) {
    Open(authored);
    here.clear();
    ListElsewhere();
    if (!isKnown) Recognise({});
    Number();
    PickMissing();
    for (const Ref<Object>& object : objects)
        if (auto* thing = As<Draggable>(object.Get()); thing && Answers(*thing))
            DestroyNow(&thing->GetGameObject());
    Remember(authored);
}

void RollCall::Complete(Scene& authored, Scene& room) {
    Open(authored);
    Remember(room);
    ListElsewhere();
    DismissDoubles();
    if (!isKnown) Recognise(MatchObjects(authored, room));
    Number();
    const std::vector<GameObject*> missing = PickMissing();
    // Some types have no form in saves, or none for their settings: what was authored so gets them again.
    const auto lacksForm = [](const Type& type) { return !SerializationMappings::KeepsFields(type); };
    const std::vector<GameObject*> copies = CompleteScene(authored, room, lacksForm, missing);
    for (std::size_t i = 0; i < missing.size(); ++i) Welcome(*missing[i], *copies[i]);
    if (!isKnown) Write({});
    Remember(room);
}

// The roll tells who is who as long as the scene is what it was when the roll was written.
void RollCall::Open(Scene& authored) {
    objects = ListObjects(authored.GetRoots());
    scene = InitialIdentifiers::AddUp(objects);
    const InitialIdentifiers roll = Read();
    isKnown = roll.scene == scene;
    numbers = isKnown ? roll.numbers : Identifiers();
    numbers.resize(objects.size());
}

// By their names, where the roll is of no use: those in the room, and those elsewhere who have no other home.
void RollCall::Recognise(const Matches& known) {
    std::unordered_map<const Object*, const Object*> twins;
    for (auto [original, object] : known) {
        twins[original] = object;
        std::vector<Component*> left = object->GetComponents();
        for (const Component* component : original->GetComponents()) {
            const auto twin = std::ranges::find(left, &component->GetType(),
                                                [](const Component* other) { return &other->GetType(); });
            if (twin == left.end()) continue;
            twins[component] = *twin;
            left.erase(twin);
        }
    }
    const bool wasHere = sandbox.Exists(rollFile) || sandbox.Exists(roomFile);
    const std::unordered_set<std::uint32_t> others = ReadOtherRolls();
    auto isOurs = [&](std::uint32_t identifier) {
        return !others.contains(identifier) && std::ranges::count(numbers, identifier) == 0;
    };
    std::multimap<std::string, std::uint32_t> namesakes;
    for (const auto& [identifier, thing] : here) namesakes.emplace(thing->GetName(), identifier);
    for (const auto& [identifier, name] : elsewhere) namesakes.emplace(name, identifier);
    for (std::size_t i = 0; i < objects.size(); ++i) {
        auto* thing = As<Draggable>(objects[i].Get());
        const auto twin = twins.find(objects[i]);
        const std::uint32_t identifier = twin == twins.end() ? 0 : Identify(*twin->second);
        if (!thing || (identifier != 0 && isOurs(identifier))) {
            numbers[i] = identifier;
        } else if (wasHere || thing->GetComponent<Shareable>()) {
            auto [first, last] = namesakes.equal_range(thing->GetName());
            const auto found =
                std::find_if(first, last, [&](const auto& entry) { return isOurs(entry.second); });
            if (found != last) numbers[i] = found->second;
        }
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

// What lay in somebody who answers now lies where he was. Tells those who lie in nothing else that is
// missing.
std::vector<GameObject*> RollCall::PickMissing() const {
    std::vector<GameObject*> missing;
    for (const Ref<Object>& object : objects) {
        auto* thing = As<Draggable>(object.Get());
        if (!thing || Answers(*thing)) continue;
        Transform& place = thing->GetTransform();
        auto findHolder = [&]() -> Draggable* {
            GameObject* parent = thing->GetGameObject().GetParent();
            return parent ? parent->GetComponentInParent<Draggable>(true) : nullptr;
        };
        Draggable* holder = findHolder();
        for (; holder && Answers(*holder); holder = findHolder())
            place.SetParent(holder->GetTransform().GetParent());
        if (!holder) missing.push_back(&thing->GetGameObject());
    }
    return missing;
}

void RollCall::Welcome(const GameObject& original, GameObject& copy) const {
    Log::Info("## " + copy.GetName() + " was missing, and is made again");
    const auto originals = ListObjects({const_cast<GameObject*>(&original)}), copies = ListObjects({&copy});
    for (std::size_t i = 0; i < originals.size(); ++i) {
        std::uint32_t identifier;
        if (world.identifiers.TryGetIdentifier(originals[i]->GetInstanceID(), identifier))
            world.identifiers.AddExistingIdentifier(copies[i]->GetInstanceID(), identifier);
    }
    for (const Ref<Object>& object : copies)
        if (auto* thing = As<Draggable>(object.Get()); thing && Answers(*thing))
            DestroyNow(&thing->GetGameObject());
    Transform* parent = copy.GetTransform().GetParent();
    auto* socket = parent ? parent->GetComponent<Socket>() : nullptr;
    auto* handler = copy.GetComponent<SocketHandlerBase>();
    if (!socket || !handler) return;
    if (socket->IsFull())
        copy.GetTransform().SetParent(parent->GetParent());
    else
        handler->SetCurrentSocket(socket, true);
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
    for (const std::string& path : InitialIdentifiers::ListFiles(*world.saves, sandbox)) {
        InitialIdentifiers roll = InitialIdentifiers::Read(sandbox, path);
        const Identifiers before = roll.numbers;
        std::ranges::replace_if(
            roll.numbers,
            [&](std::uint32_t number) { return ended.contains(number) && !elsewhere.contains(number); }, 0);
        if (roll.numbers != before) roll.Write(sandbox, path);
    }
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
