#include "content/second-world/VelmoraSecondHorn.h"

#include "framework/wiring/DataHolders.h"
#include "serializer/WithoutSavedForm.h"

constexpr std::string_view HornData = "hornCampsite";  // what the horn holds
constexpr float LookAgain = 0.5f;

void VelmoraSecondHorn::Describe(Description<VelmoraSecondHorn>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("fireflies", &VelmoraSecondHorn::fireflies)
        .SceneOnly("particleStartedPlaying", &VelmoraSecondHorn::particleStartedPlaying);
}

// It may come later: from another room, or out of a bin.
Routine VelmoraSecondHorn::WaitForHorn() {
    while (!(hornDraggable = FindHorn())) co_await Seconds(LookAgain);
    hornDraggable->onPointerDrag += {this, &VelmoraSecondHorn::HornDraggable_OnPointerDrag};
    hornDraggable->onPointerUp += {this, &VelmoraSecondHorn::HornDraggable_OnPointerUp};
}

Draggable* VelmoraSecondHorn::FindHorn() const {
    Draggable* horn = nullptr;
    for (const DataHolderString* holder : GetGameObject().GetComponentsInChildren<DataHolderString>())
        if (holder->ValueExists(Text(HornData))) horn = holder->GetComponent<Draggable>();
    return horn;
}

void VelmoraSecondHorn::HornDraggable_OnPointerDrag(const DragInputData&) {
    if (particleStartedPlaying) return;
    particleStartedPlaying = true;
    if (auto* color = hornDraggable->GetGameObject().GetComponentInChildren<DataHolderColor>())
        StartParticles(color->GetValue(0));
}

void VelmoraSecondHorn::StartParticles(Color color) {
    for (ParticleSystemEntity* swarm : fireflies) {
        if (!swarm) continue;
        swarm->Play();
        swarm->ChangeColor(color);
    }
}

void VelmoraSecondHorn::StopParticles() {
    if (!std::exchange(particleStartedPlaying, false)) return;
    for (ParticleSystemEntity* swarm : fireflies)
        if (swarm) swarm->Stop();
}
