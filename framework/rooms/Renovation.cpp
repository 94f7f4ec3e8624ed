/*
 * Brings a saved room in line with a changed scene while keeping what was altered in play. It
 * compares sums of field values: those from the time of the save, those authored now and those in
 * the room. The caller first adds what IsNew and ListNewFurniture report and enters it in twins;
 * Finish then renews values, clears out old furniture and settles the sums. All arguments of the
 * constructor are kept by reference and must outlive the object.
 */
#include "framework/rooms/Renovation.h"

#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"
#include "framework/core/Draggable.h"
#include "framework/rooms/RollCall.h"

Renovation::Renovation(const SavedWorld& world, const std::vector<Ref<Object>>& authored, Twins& twins,
                       const AuthoredValues& before, AuthoredValues& now)
    : world(world),
      authored(authored),
      twins(twins),
      before(before),
      now(now),
      isDue(!before.IsEmpty() && !(before == now)) {}

std::unordered_set<std::uint32_t> Renovation::ListLiving() const {
    std::unordered_set<std::uint32_t> living;
    for (const auto& [original, twin] : twins) living.insert(world.NumberOf(twin));
    return living;
}

// What is new

bool Renovation::IsNew(Object& original) const {
    // A number known from before but without a twin was lost in play, so it doesn't count as new.
    if (!isDue || twins.contains(&original) || before.Know(world.NumberOf(&original))) return false;
    const GameObject* whole = AuthoredValues::WholeOf(original);
    return !whole || twins.contains(whole);
}

std::vector<GameObject*> Renovation::ListNewFurniture() const {
    std::vector<GameObject*> furniture;
    for (const Ref<Object>& original : authored)
        if (auto* object = As<GameObject>(original.Get());
            object && !object->GetComponent<Draggable>() && IsNew(*object))
            furniture.push_back(object);
    return furniture;
}

// What has changed

void Renovation::Finish(const Scene& room) {
    if (!isDue) return;
    // Values go first, so that things which now belong elsewhere have left old furniture before it
    // is destroyed.
    RenewValues();
    ClearOut(room);
    now.Settle(before, ListLiving());
}

// What a component found on its own object when it woke isn't the child's.
bool Renovation::IsUntouched(Object& twin, const Field& field) const {
    const auto isAsBefore = [&] {
        return before.Contain(world.NumberOf(&twin), AuthoredValues::SumUp(world, twin, field));
    };
    if (isAsBefore()) return true;
    auto* reference = field.type->kind == Kind::Reference ? static_cast<AnyRef*>(field.In(&twin)) : nullptr;
    auto* component = reference ? As<Component>(reference->GetObject()) : nullptr;
    if (!component || &component->GetGameObject() != AuthoredValues::WholeOf(twin)) return false;
    // Emptied for one comparison only and put back below: if the field was saved as nothing, the
    // component was found on waking.
    const AnyRef found = std::exchange(*reference, AnyRef());
    const bool wasNothing = isAsBefore();
    *reference = found;
    return wasNothing;
}

void Renovation::RenewValues() {
    std::vector<FieldCopy> values;
    std::vector<std::pair<Transform*, Transform*>> places;
    std::vector<GameObject*> switched;
    const auto renew = [&](Object& original, Object& twin, const Field& field) {
        const std::uint32_t sum = AuthoredValues::SumUp(world, original, field);
        // If 3 was authored before and 5 now, a twin that still has 3 gets 5, while one changed to
        // 4 in play keeps 4.
        if (sum == 0 || before.Contain(world.NumberOf(&twin), sum) || !IsUntouched(twin, field)) return;
        // Untouched and yet different from the scene, a switch with two states only has to be
        // flipped, which happens at the end.
        if (field.name == "active") return switched.push_back(static_cast<GameObject*>(&twin));
        values.push_back({field, &original, &twin});
        if (const auto* place = As<Transform>(&original))
            if (const auto parent = twins.find(place->GetParent()); parent != twins.end())
                places.emplace_back(static_cast<Transform*>(&twin), static_cast<Transform*>(parent->second));
    };
    for (const Ref<Object>& original : authored)
        if (const auto twin = twins.find(original);
            twin != twins.end() && before.Know(world.NumberOf(original)))
            AuthoredValues::ForEachField(*twin->second,
                                         [&](const Field& field) { renew(*original, *twin->second, field); });
    // Parents come before values, so that the authored place has the last word whatever SetParent
    // does to it. Switching comes last, so that objects turn on with renewed values.
    for (auto [place, parent] : places) place->SetParent(parent);
    CopyFields(values, twins);
    for (GameObject* object : switched) object->SetActive(!object->IsActive());
}

// What is authored no more, unless it is a toy. What lives on and lay in it stays.
void Renovation::ClearOut(const Scene& room) const {
    // With nullptr among the known, furniture at the root passes the test of its parent below.
    std::unordered_set<const Object*> known{nullptr};
    for (const auto& [original, twin] : twins) known.insert(twin);
    for (const Ref<Object>& object : RollCall::ListObjects(room.GetRoots())) {
        // Empty entries are those destroyed earlier in this loop. What the earlier scene didn't
        // know came about in play and stays.
        if (!object || known.contains(object) || !before.Know(world.NumberOf(object))) continue;
        if (auto* component = As<Component>(object.Get())) {
            const bool isTransform = component == &component->GetTransform();
            // A component goes alone only if its object lives on; otherwise it goes with the
            // object. The Transform stays, as no object can be without one.
            if (!isTransform && known.contains(&component->GetGameObject())) DestroyNow(component);
            continue;
        }
        auto& furniture = static_cast<GameObject&>(*object);
        // A piece inside another unknown one is passed over here, as it goes with the outer one.
        if (furniture.GetComponent<Draggable>() || !known.contains(furniture.GetParent())) continue;
        for (GameObject* part : furniture.GetHierarchy())
            if ((known.contains(part) || part->GetComponent<Draggable>()) &&
                part->GetTransform().IsChildOf(furniture.GetTransform()))  // not in another that went before
                part->GetTransform().SetParent(furniture.GetTransform().GetParent());
        DestroyNow(&furniture);
    }
}
