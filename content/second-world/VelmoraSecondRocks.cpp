#include "content/second-world/VelmoraSecondRocks.h"

#include "engine/objects/Copy.h"
#include "engine/time/Calls.h"
#include "framework/core/PlacementCollider.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/wiring/EventSequencer.h"

constexpr std::string_view PickAxeName = "pickaxe_skullrockIsland";
constexpr float LookInterval = 1;

void VelmoraSecondRocks::Describe(Description<VelmoraSecondRocks>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("rocks", &VelmoraSecondRocks::rocks)
        .SceneOnly("item", &VelmoraSecondRocks::item);
}

// A pickaxe that was carried off is still away, but a new one lies before the rocks. One in the boat is there.
void VelmoraSecondRocks::Begin() {
    const auto tools = FindComponents<Draggable>(GetGameObject().GetScene(), true);
    if (!item || !rocks || std::ranges::count(tools, PickAxeName, &Draggable::GetName) > 0) return;
    const auto* ground = GetGameObject().GetComponentInChildren<PlacementCollider>();
    GameObject& made = Copy(*item, ground ? &ground->GetTransform() : &GetTransform());  // where it belongs
    made.SetName(std::string(PickAxeName));
    made.GetTransform().SetPosition(rocks->GetTransform().GetPosition());
    made.Need<Draggable>().BeginFall();
}

void VelmoraSecondRocks::GoOn() {
    CallRepeatedly(this, &VelmoraSecondRocks::LookForPickAxes, 0, LookInterval);
}

// It may come out of a bag, and the old one may be brought back.
void VelmoraSecondRocks::LookForPickAxes() {
    for (auto* tool : GetGameObject().GetComponentsInChildren<Draggable>()) {
        if (tool->GetName() != PickAxeName) continue;
        auto* strokes = tool->GetGameObject().GetComponentInChildren<EventSequencer>();
        if (strokes && !strokes->modules.empty())
            strokes->modules[0].onEvents.Toggle({this, &VelmoraSecondRocks::PickAxe_OnEvents}, true);
    }
}

void VelmoraSecondRocks::PickAxe_OnEvents() {
    if (rocks) rocks->Execute();
}
