/*
 * Keeps a table, indexed by type number, of what saving needs for each registered type.
 * Registration fills it until Close gives every entry its provider and locks it, so the
 * registrations have to come first. Lookups then index straight into it, and one by stored id
 * first asks Types for the type.
 */
#include "serializer/SerializationMappings.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/types/Types.h"

namespace {

constinit std::vector<SerializationMappings::SerializeData> entries;  // by the number of their type

bool isClosed = false;

void Register(const Type& type, const SavedForm* form) {
    if (isClosed) {
        Log::Info("Cannot register serialize method now, make it in InitializeCacheMethod!");
        return;
    }
    // Numbers may come in any order: type 7 in an empty table makes eight entries, and those
    // without a type count as unregistered.
    if (entries.size() <= type.number) entries.resize(type.number + 1);
    entries[type.number] = {&type, type.name.Id(), nullptr, form};
}

}  // namespace

void SerializationMappings::Close(std::vector<InstanceProvider*> providers) {
    // The sort is stable, so among providers of equal order the one handed over first is asked
    // first.
    std::ranges::stable_sort(providers, {}, &InstanceProvider::Order);
    for (SerializeData& entry : entries) {
        if (!entry.type) continue;
        auto provider = std::ranges::find_if(providers, [&](auto* p) { return p->CanProvide(*entry.type); });
        if (provider == providers.end())
            throw std::logic_error("No provider found for " + std::string(entry.type->name.full));
        entry.instanceProvider = *provider;
    }
    // Reached only when each registered type has a provider; the throw above leaves registration
    // open.
    isClosed = true;
}

bool SerializationMappings::IsClosed() { return isClosed; }

const SerializationMappings::SerializeData* SerializationMappings::GetObjectSerializer(const Type& type) {
    if (type.number >= entries.size()) return nullptr;
    const SerializeData& data = entries[type.number];
    return data.type ? &data : nullptr;
}

const SerializationMappings::SerializeData* SerializationMappings::GetObjectDeserializer(
    std::int64_t typeId) {
    const Type* type = Types::Find(typeId);
    return type ? GetObjectSerializer(*type) : nullptr;
}

bool SerializationMappings::KeepsFields(const Type& type) {
    const SerializeData* data = GetObjectSerializer(type);
    // A registered type without a form counts as keeping its fields, an unregistered one does not.
    return data && (!data->form || data->form->KeepsFields());
}

void SerializationMappings::RegisterObjectSerializeDeserializeMethods(const Type& type) {
    Register(type, &SavedForm::Of(type));
}
void SerializationMappings::RegisterProviderOnlyType(const Type& type) { Register(type, nullptr); }
