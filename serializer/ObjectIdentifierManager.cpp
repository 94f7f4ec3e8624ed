/*
 * Hands out object numbers from one rising counter and turns the identifier file into that state
 * and back. Numbers by instance id live only in memory; those by stable hash are saved along with
 * the counter. Load remembers what the file held, and RequiresSave compares the present state with
 * that.
 */
#include "serializer/ObjectIdentifierManager.h"

#include <istream>
#include <iterator>

#include "serializer/SerializationWriter.h"

namespace {
constexpr int EntrySize = 8;

// What is close to the highest is damage too, for it would leave too few for new things.
bool IsPossibleInFile(std::uint32_t identifier) {
    // The bound is 900,000,000: that number still passes, the next one does not.
    return identifier > 0 && identifier <= ObjectIdentifierManager::Highest / 10 * 9;
}
}  // namespace

ObjectIdentifierManager::ObjectIdentifierManager(std::uint32_t counter, std::int32_t capacity)
    : identifierCounter(counter),
      remappedDictionary(capacity) {}

// The counter is the last number given out, so the first new object gets 2. The initial values
// stay 0, so RequiresSave is true at once.
ObjectIdentifierManager ObjectIdentifierManager::Empty() { return {1, 1024}; }

ObjectIdentifierManager ObjectIdentifierManager::Load(std::istream& stream) {
    Bytes file(std::istreambuf_iterator<char>(stream), {});
    // Four bytes of counter, then eight for each entry: 20 bytes are two entries, 22 are refused,
    // and so is an empty stream.
    if (file.size() < 4 || (file.size() - 4) % EntrySize != 0) throw std::runtime_error("Invalid length!");

    SerializationReader reader(file);
    std::uint32_t counter = reader.ReadUInt();
    int count = (reader.Length() - 4) / EntrySize;
    ObjectIdentifierManager manager(IsPossibleInFile(counter) ? counter : 1, count);
    // Kept as read, before any repair: a counter replaced by 1 or an entry skipped below differs
    // from these, and RequiresSave tells so.
    manager.initialCounterValue = counter;
    manager.initialCount = count;
    for (; count > 0; --count) {
        std::uint32_t identifier = reader.ReadUInt();
        std::int32_t hash = reader.ReadInt();
        if (!IsPossibleInFile(identifier)) continue;
        manager.AddRemappedId(hash, identifier);
        manager.RaiseCounter(identifier);
    }
    return manager;
}

void ObjectIdentifierManager::Save(std::ostream& stream) const {
    SerializationWriter writer(4 + remappedDictionary.Count() * EntrySize);
    writer.WriteUInt(identifierCounter);
    for (auto [hash, identifier] : remappedDictionary.GetData()) {
        writer.WriteUInt(identifier);
        writer.WriteInt(hash);
    }
    writer.CopyTo(stream);
}

bool ObjectIdentifierManager::RequiresSave() const {
    return remappedDictionary.Count() != initialCount || identifierCounter != initialCounterValue;
}

std::uint32_t ObjectIdentifierManager::GetUpdatedIdentifier(std::int32_t instanceId) {
    std::uint32_t identifier;
    if (instanceToIdentifier.TryGetValue(instanceId, identifier)) return identifier;
    // Checked before counting up, so Highest itself is still given out and a refused call changes
    // nothing.
    if (identifierCounter >= Highest) throw std::overflow_error("All object identifiers are given out");
    instanceToIdentifier.Insert(instanceId, ++identifierCounter);
    return identifierCounter;
}

void ObjectIdentifierManager::AddExistingIdentifier(std::int32_t instanceId, std::uint32_t identifier) {
    instanceToIdentifier.Insert(instanceId, identifier);
}

bool ObjectIdentifierManager::ContainsIdentifier(std::uint32_t identifier) const {
    return instanceToIdentifier.ContainsValue(identifier);
}

// The counter does not go back, so the number is not given out again.
bool ObjectIdentifierManager::RemoveIdentifier(std::int32_t instanceId) {
    return instanceToIdentifier.Remove(instanceId);
}

void ObjectIdentifierManager::ReserveMoreSpace(std::int32_t toReserve) {
    instanceToIdentifier.ReserveMore(toReserve);
}

void ObjectIdentifierManager::AddRemappedId(std::int32_t originalId, std::uint32_t id) {
    remappedDictionary.Insert(originalId, id);
}

bool ObjectIdentifierManager::GetRemappedId(std::int32_t originalId, std::uint32_t& id) const {
    return remappedDictionary.TryGetValue(originalId, id);
}

void ObjectIdentifierManager::RaiseCounter(std::uint32_t atLeast) {
    identifierCounter = std::max(identifierCounter, atLeast);
}

void ObjectIdentifierManager::Merge(const ObjectIdentifierManager& file) {
    RaiseCounter(file.identifierCounter);
    // Changes now count against the other file. With A=5 and B=6 here and A=9 there, the result is
    // A=9 and B=6: two entries against one, so RequiresSave is true.
    initialCount = file.initialCount;
    initialCounterValue = file.initialCounterValue;
    auto own = std::exchange(remappedDictionary, file.remappedDictionary);
    for (auto [hash, identifier] : own.GetData())
        if (!remappedDictionary.ContainsKey(hash)) AddRemappedId(hash, identifier);
}
