#include "content/second-world/VelmoraSecondRocks.h"

#include "engine/time/Calls.h"
#include "framework/wiring/EventSequencer.h"

constexpr std::string_view PickAxeName = "pickaxe_skullrockIsland";
constexpr float LookInterval = 1;

void VelmoraSecondRocks::Describe(Description<VelmoraSecondRocks>& type) {
    type.Extends<Component, WithoutSavedForm>().SceneOnly("rocks", &VelmoraSecondRocks::rocks);
}

void VelmoraSecondRocks::GoOn() {
    if (!pickaxe) LookForPickAxe();
}

// It may still lie in a closed bag.
void VelmoraSecondRocks::LookForPickAxe() {
    pickaxe = GetPickAxe();
    if (!pickaxe) return CallLater(this, &VelmoraSecondRocks::LookForPickAxe, LookInterval);
    auto* strokes = pickaxe->GetGameObject().GetComponentInChildren<EventSequencer>();
    if (strokes && !strokes->modules.empty())
        strokes->modules[0].onEvents += {this, &VelmoraSecondRocks::PickAxe_OnEvents};
}

Draggable* VelmoraSecondRocks::GetPickAxe() const {
    for (auto* draggable : GetGameObject().GetComponentsInChildren<Draggable>())
        if (draggable->GetName() == PickAxeName) return draggable;
    return nullptr;
}

void VelmoraSecondRocks::PickAxe_OnEvents() {
    if (rocks) rocks->Execute();
}
