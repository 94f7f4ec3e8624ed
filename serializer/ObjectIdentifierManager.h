#pragma once
#include <iosfwd>

#include "serializer/containers/Dictionaries.h"

// Numbers every saved object, across saves and runs; 0 is no object. The identifier file keeps the last
// number given out and those of the assets that come with the game, by their stable hash.
class ObjectIdentifierManager {
public:
    // Far more than a lifetime of play needs. What is higher in a file is damage, and would use up the rest.
    static constexpr std::uint32_t Highest = 1'000'000'000;
    static constexpr bool IsPossible(std::uint32_t identifier) {
        return identifier > 0 && identifier <= Highest;
    }

    static ObjectIdentifierManager Empty();
    static ObjectIdentifierManager Load(std::istream& stream);
    void Save(std::ostream& stream) const;
    bool RequiresSave() const;

    std::uint32_t GetUpdatedIdentifier(std::int32_t instanceId);  // a new one where it has none
    bool TryGetIdentifier(std::int32_t instanceId, std::uint32_t& identifier) const {
        return instanceToIdentifier.TryGetValue(instanceId, identifier);
    }
    void AddExistingIdentifier(std::int32_t instanceId, std::uint32_t identifier);
    bool ContainsIdentifier(std::uint32_t identifier) const;
    bool RemoveIdentifier(std::int32_t instanceId);
    void ReserveMoreSpace(std::int32_t toReserve);

    void AddRemappedId(std::int32_t originalId, std::uint32_t id);
    bool GetRemappedId(std::int32_t originalId, std::uint32_t& id) const;

    // After the identifier file was lost: nothing up to the highest identifier met in saves is given out
    // again.
    void RaiseCounter(std::uint32_t atLeast);
    // Takes in what another app wrote while this one slept. Where both number one asset, the file holds:
    // register the assets again.
    void Merge(const ObjectIdentifierManager& file);

private:
    ObjectIdentifierManager(std::uint32_t counter, std::int32_t capacity);

    std::uint32_t identifierCounter;
    IntDictionary<std::uint32_t> instanceToIdentifier;
    IntDictionary<std::uint32_t> remappedDictionary;
    std::int32_t initialCount = 0;
    std::uint32_t initialCounterValue = 0;
};
