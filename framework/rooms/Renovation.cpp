#include "framework/rooms/Renovation.h"

#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"
#include "framework/core/Draggable.h"
#include "framework/rooms/RollCall.h"

Renovation::Renovation(const SavedWorld& world, const std::vector<Ref<Object>>& authored, const Scene& room,
                       const AuthoredValues& before, AuthoredValues& now)
    : world(world),
      authored(authored),
      room(room),
      before(before),
      now(now),
      isDue(!before.IsEmpty() && !(before == now)) {
    if (!isDue) return;
    FindTwins();
    ended = before.ListPaths(ListLiving());
}

std::unordered_set<std::uint32_t> Renovation::ListLiving() const {
    std::unordered_set<std::uint32_t> living;
    for (const auto& [original, twin] : twins) living.insert(world.NumberOf(twin));
    return living;
}

void Renovation::FindTwins() {
    std::unordered_map<std::uint32_t, Object*> living;
    for (const Ref<Object>& object : RollCall::ListObjects(room.GetRoots()))
        if (const std::uint32_t number = world.NumberOf(object)) living.emplace(number, object);
    twins.clear();
    for (const Ref<Object>& original : authored)
        if (const auto twin = living.find(world.NumberOf(original));
            twin != living.end() && &twin->second->GetType() == &original->GetType())
            twins.emplace(original, twin->second);
}

// What is new

bool Renovation::IsNew(Object& original) const {
    if (!isDue || twins.contains(&original) || before.Know(world.NumberOf(&original))) return false;
    const auto* component = As<Component>(&original);
    const GameObject* above =
        component ? &component->GetGameObject() : static_cast<GameObject&>(original).GetParent();
    return (!above || twins.contains(above)) && !ended.contains(AuthoredValues::SumUpPath(world, original));
}

// Without what is in the room already. That moves in later.
std::vector<GameObject*> Renovation::ListNewFurniture() {
    std::vector<GameObject*> furniture;
    for (const Ref<Object>& original : authored) {
        auto* object = As<GameObject>(original.Get());
        if (!object || object->GetComponent<Draggable>() || !IsNew(*object)) continue;
        furniture.push_back(object);
        for (GameObject* part : object->GetHierarchy()) {
            Transform& place = part->GetTransform();
            if (!twins.contains(part) || twins.contains(part->GetParent())) continue;
            moved.emplace_back(&place, place.GetParent());
            place.SetParent(object->GetTransform().GetParent(), false);
        }
    }
    return furniture;
}

// What has changed

void Renovation::Finish() {
    if (!isDue) return;
    for (const auto& [place, parent] : moved) place->SetParent(parent, false);
    FindTwins();
    RenewValues();
    ClearOut();
    now.Remember(before, ListLiving());
}

void Renovation::RenewValues() {
    std::vector<FieldCopy> values;
    std::vector<std::pair<Transform*, Transform*>> places;
    std::vector<GameObject*> switched;
    const auto renew = [&](Object& original, Object& twin, const Field& field) {
        const std::uint32_t number = world.NumberOf(&twin);
        const std::uint32_t sum = AuthoredValues::SumUp(world, original, field);
        const bool isChanged = sum != 0 && !before.Contain(number, sum);
        if (!isChanged || !before.Contain(number, AuthoredValues::SumUp(world, twin, field))) return;
        if (auto* place = As<Transform>(&twin)) {
            const auto parent = twins.find(static_cast<Transform&>(original).GetParent());
            places.emplace_back(place,
                                parent == twins.end() ? nullptr : static_cast<Transform*>(parent->second));
        }
        if (field.name == "active")
            switched.push_back(static_cast<GameObject*>(&twin));
        else
            values.push_back({field, &original, &twin});
    };
    for (const Ref<Object>& original : authored) {
        const auto twin = twins.find(original);
        if (twin == twins.end() || now.Agree(before, world.NumberOf(original))) continue;
        AuthoredValues::ForEachField(*twin->second,
                                     [&](const Field& field) { renew(*original, *twin->second, field); });
    }
    CopyFields(values, twins);
    for (auto [place, parent] : places) place->SetParent(parent, false);
    for (GameObject* object : switched) object->SetActive(!object->IsActive());
}

// What is authored no more, unless it is a toy. Toys that lay in it stay.
void Renovation::ClearOut() const {
    std::unordered_set<const Object*> known{nullptr};
    for (const auto& [original, twin] : twins) known.insert(twin);
    for (const Ref<Object>& object : RollCall::ListObjects(room.GetRoots())) {
        if (!object || known.contains(object) || !before.Know(world.NumberOf(object))) continue;
        if (auto* component = As<Component>(object.Get())) {
            const bool isTransform = component == &component->GetTransform();
            if (!isTransform && known.contains(&component->GetGameObject())) DestroyNow(component);
            continue;
        }
        auto& furniture = static_cast<GameObject&>(*object);
        if (furniture.GetComponent<Draggable>() || !known.contains(furniture.GetParent())) continue;
        for (const Draggable* toy : furniture.GetComponentsInChildren<Draggable>(true))
            if (toy->GetTransform().IsChildOf(furniture.GetTransform()))  // not in another that went before
                toy->GetTransform().SetParent(furniture.GetTransform().GetParent());
        DestroyNow(&furniture);
    }
}
