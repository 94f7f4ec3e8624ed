/*
 * Turns enumeration and type arguments into what can be stored, and back. Before saving, the live
 * value is written out as the identifier of its type, for an enumeration with the member's text as
 * well; after loading, the value is looked up again from these.
 */
#include "framework/events/ValueHolders.h"

#include "engine/types/Types.h"

void EnumValueHolder::Describe(Description<EnumValueHolder>& type) {
    type.Saved("typeID", &EnumValueHolder::typeID)
        .Saved("stringValue", &EnumValueHolder::stringValue)
        .Saved("valueProvider", &EnumValueHolder::valueProvider)
        .Saved("index", &EnumValueHolder::index);
}

void EnumValueHolder::OnBeforeSerialize() {
    // Without an enumeration the stored pair stays as it was, so one that couldn't be resolved on
    // loading isn't lost when saved again.
    if (!value.enumeration) return;
    typeID = value.enumeration->name.Id();
    stringValue = value.ToText();
}

void EnumValueHolder::OnAfterDeserialize() {
    if (typeID == 0 || stringValue.empty()) return;
    if (const Type* enumeration = Types::Find(typeID)) value = Enumerator::Parse(*enumeration, stringValue);
}

void EnumValueHolder::SetSerializedType(const Type& type) {
    if (!value.enumeration) {
        const std::vector<EnumMember>& members = type.Details().members;
        if (members.empty()) throw std::out_of_range(std::string(type.name.full) + " has no members");
        // Compared as unsigned, negative members come last: of -1 and 2 the lowest is 2, since -1
        // counts as 4294967295.
        auto asUnsigned = [](const EnumMember& member) { return static_cast<std::uint32_t>(member.value); };
        value = {&type, std::ranges::min(members, {}, asUnsigned).value};
    }
    typeID = type.name.Id();
}

void TypeValueHolder::Describe(Description<TypeValueHolder>& type) {
    type.Saved("typeID", &TypeValueHolder::typeID)
        .Saved("valueProvider", &TypeValueHolder::valueProvider)
        .Saved("index", &TypeValueHolder::index);
}

void TypeValueHolder::OnBeforeSerialize() { typeID = value ? value->name.Id() : 0; }
void TypeValueHolder::OnAfterDeserialize() { value = typeID ? Types::Find(typeID) : nullptr; }
