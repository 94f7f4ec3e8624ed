/*
 * Fills type descriptions and uses their entries on live objects. Calls and event subscriptions
 * first check that the object is of the owning type, because what follows works on raw bytes and
 * offsets.
 */
#include "engine/types/TypeDetails.h"

#include "engine/objects/Object.h"

// Whoever found a method or event may not have it from the type of the object that it is used on now.
static void CheckOwner(const Object* object, const Type& owner, std::string_view member) {
    if (object && object->GetType().Is(owner)) return;
    throw std::invalid_argument((object ? object->Describe() : "Nothing") + " has no " + std::string(member) +
                                " of " + std::string(owner.name.full));
}

Value Method::Call(Object* target, std::span<const Value> arguments) const {
    // A static method needs no target; for others a null target throws here.
    if (!isStatic) CheckOwner(target, *owner, name);
    return call(function, target, arguments);
}

void TypeDetails::SetBase(const Type& type) {
    base = &type;
    // Bases run from the root down to the direct one, which lets Type::Is look at a single index.
    // Order and needed component are overwritten, so a description must set its own after this.
    bases = type.Details().bases;
    bases.push_back(base);
    creationOrder = type.Details().creationOrder;
    needed = type.Details().needed;
}
void TypeDetails::Add(const Field& field) { fields.push_back(field); }
void TypeDetails::Add(const Method& method) { methods.push_back(method); }
void TypeDetails::Add(const EventEntry& event) { events.push_back(event); }

void EventEntry::Subscribe(Object& source, AnyListener listener) const {
    At(source).handlers.Add(handler(listener));
}
void EventEntry::Unsubscribe(Object& source, AnyListener listener) const {
    At(source).handlers.Remove(handler(listener));
}
AnyEvent& EventEntry::At(Object& source) const {
    CheckOwner(&source, *owner, name);
    // The offset counts from the start of the owner, so Object must lie at that same address.
    return *reinterpret_cast<AnyEvent*>(reinterpret_cast<std::byte*>(&source) + offset);
}
