#pragma once
#include "engine/objects/Copy.h"
#include "framework/rooms/AuthoredValues.h"

// A later version of the game has changed the scene of a room in which the child has played. Furniture comes
// and goes with the version, and each value that nobody changed in play is as it is authored now. Toys and
// people stay where they are, with all that the child did to them.
class Renovation {
public:
    // `authored` are the objects of the scene, and `twins` those in the room that they stand for. `before` is
    // what the scene gave them when the room was saved; without it nothing changes.
    Renovation(const SavedWorld& world, const std::vector<Ref<Object>>& authored, Twins& twins,
               const AuthoredValues& before, AuthoredValues& now);

    // No earlier version had it, and what it is a part of is in the room.
    bool IsNew(Object& original) const;
    std::vector<GameObject*> ListNewFurniture() const;

    void Finish(const Scene& room);  // when all that is new is there

private:
    std::unordered_set<std::uint32_t> ListLiving() const;
    bool IsUntouched(Object& twin, const Field& field) const;
    void RenewValues();
    void ClearOut(const Scene& room) const;

    const SavedWorld& world;
    const std::vector<Ref<Object>>& authored;
    Twins& twins;
    const AuthoredValues& before;
    AuthoredValues& now;
    const bool isDue;
};
