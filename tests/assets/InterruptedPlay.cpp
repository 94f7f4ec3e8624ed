#include <iostream>
#include <map>

#include "content/first-world/VelmoraFirstBarrelGame.h"
#include "content/first-world/VelmoraFirstCafeteriaFoodMachine.h"
#include "content/first-world/VelmoraMGHookManager.h"
#include "content/first-world/VelmoraMGWaterItem.h"
#include "content/second-world/VelmoraSecondFairyStore.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/actions/ActionBase.h"
#include "framework/actions/DraggableActionBase.h"
#include "framework/core/Clickable.h"
#include "framework/items/RemoteControlledToy.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/wiring/EventDelayer.h"
#include "framework/wiring/EventSequencer.h"
#include "tests/assets/RealHouse.h"

class InterruptedPlay : public RealHouse {
protected:
    using Look = std::map<std::string, std::string>;  // what is seen, by the object that shows it

    void MoveIn(const std::string& room, int seed) {
        std::filesystem::remove_all(saves);
        FrameworkDirectories::Reset();
        Random::Seed(seed);
        Start();
        GoTo(room);
        Play(1);
    }

    // A finger on each thing that answers, but for doors, the boat's hull and its winch, which lead away, the
    // car, which waits for its driver, the lake above the clouds, where nobody is, the cooker and the
    // barrels, which begin anew, and the fairy's chest: what she lifts may come down on another part of the
    // floor.
    void TapEverything() {
        std::vector<Ref<Component>> things;
        for (const Scene* scene :
             {rooms->GetCurrentRoom()->GetSaveScene(), rooms->GetCurrentRoom()->StaticHierarchy.Find()}) {
            for (Clickable* thing : FindComponents<Clickable>(scene, false))
                if (!thing->GetGameObject().GetComponentInParent<RoomNavigator>() &&
                    !thing->GetComponent<VelmoraMGHookManager>() &&
                    !thing->GetComponent<VelmoraFirstBarrelGame>() &&
                    !thing->GetComponent<VelmoraSecondFairyStore>() &&
                    !thing->GetGameObject().GetComponentInParent<VelmoraFirstCafeteriaFoodMachine>() &&
                    thing->GetName() != "Winch" && thing->GetName() != "Hull")
                    things.push_back(thing);
            for (Draggable* toy : FindComponents<Draggable>(scene, false))
                if (toy->GetGameObject().GetComponentInChildren<DraggableActionBase>() &&
                    !toy->GetComponent<RemoteControlledToy>())
                    things.push_back(toy);
        }
        for (Component* thing : things) {
            auto* input = dynamic_cast<IInput*>(thing);
            if (!input) continue;
            const Vector2 at = thing->GetTransform().GetPosition();
            input->PointerDown(at, 0, 0);
            input->PointerUp(at, 0, 0, false);
        }
    }

    Look LookAround() const {
        Look look;
        for (GameObject* object : GetObjects(rooms->GetCurrentRoom()->GetSaveScene(), true)) {
            if (object->GetComponent<AudioController>() || object->GetHideFlags() == DoNotSave)
                continue;                                       // sounds and particles, which no save holds
            if (object->GetName() == "Eyes") continue;          // people blink when they like
            if (object->GetName() == "Launcher") continue;      // a clam aims as it likes
            if (object->GetName() == "Peeking Fish") continue;  // comes and goes as it likes
            if (object->GetComponent<VelmoraMGWaterItem>()) continue;  // rests wherever it left the lake
            if (auto* toy = object->GetComponentInParent<Draggable>(true); toy && toy->destroyForever)
                continue;  // there are more or fewer of them, by chance
            std::string path;
            for (const GameObject* part = object; part; part = part->GetParent())
                path = part->GetName() + "/" + path;
            const Transform& place = object->GetTransform();
            auto note = [&, n = 0](const std::string& what, const std::string& is) mutable {
                while (!look.emplace(path + what + std::to_string(n), is).second) ++n;
            };
            const auto round = [](float value) { return std::to_string(std::lround(value * 10)) + " "; };
            note("shown", object->IsActive() ? "yes" : "no");
            if (!object->IsActiveInHierarchy()) continue;
            note("place", round(place.GetLocalPosition().x) + round(place.GetLocalPosition().y) +
                              round(std::fmod(place.GetLocalAngle() / 10 + 36.01f, 36.f)) +
                              round(place.GetLocalScale().x) + round(place.GetLocalScale().y));
            // The next brew, with what a glass gets of it, and the next shadow in the cave are drawn by
            // chance.
            const bool isDrawn = object->GetName() == "Brew" || path.starts_with("brewing-machine/Place/") ||
                                 object->GetName() == "Shadow of a Toy";
            if (auto* renderer = object->GetComponent<SpriteRenderer>(); renderer && !isDrawn) {
                const Color color = renderer->color;
                note("picture", renderer->sprite ? renderer->sprite->GetName() : "none");
                note("color", round(color.r) + round(color.g) + round(color.b) + round(color.a));
            }
        }
        return look;
    }

    static constexpr float Rest = 25;
};

// But for what chance decides and what never rests, a killed game comes to the same end as one that nobody
// interrupted. Another game with --gtest_random_seed.
TEST_F(InterruptedPlay, EndsAlike) {
    const int seed = std::max(GTEST_FLAG_GET(random_seed), 1);
    std::cout << "Play is interrupted, seed " << seed << std::endl;
    std::vector<std::string> names;
    for (Room* room : rooms->Rooms)
        if (room->SaveHierarchy.IsAssigned()) names.push_back(room->GetName());
    for (const std::string& room : names) {
        SCOPED_TRACE(room);
        std::vector<Look> quiet;
        for (int chance : {seed, seed + 1}) {
            MoveIn(room, chance);
            TapEverything();
            for (float later : {Rest, 0.73f, 3.f, 3.f}) {  // who swims rises and sinks slowly
                Play(later);
                quiet.push_back(LookAround());
            }
        }

        MoveIn(room, seed);
        TapEverything();
        const float moment = Random::Range(0.f, 4.f);
        Play(moment);
        Engine::Pause();
        Start();
        GoTo(room);
        Play(Rest);
        const Look after = LookAround();
        for (const auto& [what, is] : quiet[0]) {
            const bool rests = std::ranges::all_of(quiet, [&](const Look& look) {
                const auto found = look.find(what);
                return found != look.end() && found->second == is;
            });
            if (!rests) continue;
            const auto found = after.find(what);
            EXPECT_EQ(found == after.end() ? "gone" : found->second, is)
                << what << ", killed after " << moment << " s";
        }
    }
}
