/*
 * Dresses thirty copies of one person in a room, switches them off, then opens the menu that shows
 * everybody and plays on. The result is the slowest single frame after the opening, in
 * milliseconds; loading and dressing are not counted.
 */
#include <algorithm>

#include "bench/Bench.h"
#include "bench/framework/rooms/House.h"
#include "engine/drawing/Drawing.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterController.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuManager.h"

namespace {

constexpr int Characters = 30;
const char* const Clothes[] = {"shirt-stars", "trousers-blue", "jacket-yellow"};

// The panel fills with pictures of thirty dressed characters, taken while the child looks on.
double LongestFrame() {
    Drawing::Open({.place = Drawing::Place::Memory, .width = 160, .height = 90});
    House house("playroom");
    house.GoTo("kitchen");  // from the second room on, the menu knows who is there
    Scene& scene = *house.rooms->GetCurrentRoom()->GetSaveScene();
    for (int i = 0; i < Characters; ++i) {
        GameObject& person = Copy(*Assets::Load<GameObject>("people/mum.json"));
        scene.Take(person);
        house.Play(1);
        for (const char* garment : Clothes) {
            GameObject& worn = Copy(*Assets::Load<GameObject>("clothes/" + std::string(garment) + ".json"));
            person.GetComponent<CharacterController>()->socketData.outfit->TryToReceive(&worn);
        }
        house.Play(20);
        person.SetActive(false);
    }
    auto& menu = *ManagerRunner::Find<MenuManager>()->menuCharacter;
    // The room opened before these people came into its scene, so its opening is reported once
    // more, ahead of the menu's.
    house.rooms->OnRoomLoaded(house.rooms->GetCurrentRoom());
    menu.Open(MenuCharacter::Everybody, true);
    double longest = 0;
    // At 30 frames a second this is ten seconds of play. A mean would hide one long frame among
    // them.
    for (int frame = 0; frame < 300; ++frame) longest = std::max(longest, Seconds([&] { house.Play(1); }));
    Drawing::Close();
    return longest * 1000;
}

const Benchmark characterMenu{"character-menu", LongestFrame, "ms"};

}  // namespace
