#pragma once
#include <algorithm>
#include <iterator>
#include <set>

#include "framework/characters/CharacterController.h"
#include "framework/items/DraggableTwins.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/RoomNavigator.h"
#include "tests/assets/RealHouse.h"

// A house in which toys and people are no longer where they began, and whoever counts them.
class PlayedHouse : public RealHouse {
protected:
    using Stock = std::multiset<std::string>;

    // All toys and people, after a visit to each room, and perhaps which of them no finger gets hold of.
    Stock TakeStock(bool triesToTake = false) {
        Stock stock;
        for (const Room* room : rooms->Rooms) {
            GoTo(room->GetName());
            EXPECT_EQ(WhereAmI(), room->GetName());
            if (!room->GetSaveScene()) continue;
            for (const Draggable* thing : FindComponents<Draggable>(room->GetSaveScene(), true)) {
                const auto* twin = thing->GetComponent<DraggableTwins>();
                if (thing->destroyForever || (twin && twin->original)) continue;
                const bool isOutOfReach = thing->GetGameObject().IsActiveInHierarchy() &&
                                          !(thing->IsEnabled() && thing->GetCollider() &&
                                            thing->GetCollider()->IsActiveAndEnabled());
                stock.insert(thing->GetName() + (triesToTake && isOutOfReach ? " (out of reach)" : ""));
            }
        }
        return stock;
    }
    static Stock Without(const Stock& others, const Stock& all) {
        Stock rest;
        std::ranges::set_difference(all, others, std::inserter(rest, rest.end()));
        return rest;
    }

    void Carry(Draggable& thing, const Room& to) { RoomNavigator::Send(thing, *rooms->GetCurrentRoom(), to); }

    // Somebody waits in the menu of people, and toys and people lie in rooms where they don't belong.
    void MoveAbout() {
        const std::vector<Room*> all(rooms->Rooms.begin(), rooms->Rooms.end());
        for (Room* room : all) {
            GoTo(room->GetName());
            if (!room->GetSaveScene() || room->menuPreset != MenuPreset::GamePlay) continue;
            const auto things = FindComponents<Draggable>(room->GetSaveScene(), false);
            bool hasPutAway = false;
            for (const Ref<Draggable>& thing : std::vector<Ref<Draggable>>(things.begin(), things.end())) {
                if (!thing || thing->destroyForever || Random::Value() > 0.3f) continue;
                if (auto* person = thing->GetComponent<CharacterController>(); person && !hasPutAway) {
                    hasPutAway = true;
                    ManagerRunner::Find<MenuManager>()->menuCharacter->PutAway(*person);
                    continue;
                }
                const Room* to = Random::Pick(all);
                if (to != room && to->menuPreset == MenuPreset::GamePlay) Carry(*thing, *to);
            }
        }
    }
};
