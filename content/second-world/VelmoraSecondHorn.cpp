/*
 * Lets fireflies play in the colour of a horn that is recognised by its data. WaitForHorn polls
 * the open scene until FindHorn succeeds, then attaches the handlers; hornDraggable being set
 * keeps GoOn from waiting again. Dragging starts the particles and a release stops them, except
 * that a tap at a mouth starts them for BlowSeconds.
 */
#include "content/second-world/VelmoraSecondHorn.h"

#include "engine/time/Calls.h"
#include "framework/core/Holding.h"
#include "framework/core/Socket.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/wiring/DataHolders.h"
#include "serializer/WithoutSavedForm.h"

constexpr std::string_view HornData = "hornCampsite";  // what the horn holds
constexpr float LookAgain = 0.5f;
constexpr float BlowSeconds = 1.5f;

void VelmoraSecondHorn::Describe(Description<VelmoraSecondHorn>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("fireflies", &VelmoraSecondHorn::fireflies)
        .SceneOnly("particleStartedPlaying", &VelmoraSecondHorn::particleStartedPlaying);
}

// It may come later: from another room, perhaps in a hand, or out of a bin.
Routine VelmoraSecondHorn::WaitForHorn() {
    while (!(hornDraggable = FindHorn())) co_await Seconds(LookAgain);
    hornDraggable->onPointerDrag += {this, &VelmoraSecondHorn::HornDraggable_OnPointerDrag};
    hornDraggable->onPointerUp += {this, &VelmoraSecondHorn::HornDraggable_OnPointerUp};
}

// If several holders have the value, the last one found decides.
Draggable* VelmoraSecondHorn::FindHorn() {
    Draggable* horn = nullptr;
    for (const DataHolderString* holder : FindComponents<DataHolderString>(Scene::GetOpen(), false))
        if (holder->ValueExists(Text(HornData))) horn = holder->GetComponent<Draggable>();
    return horn;
}

void VelmoraSecondHorn::HornDraggable_OnPointerDrag(const DragInputData&) { StartParticles(); }

// Whoever has it at the mouth answers a tap.
void VelmoraSecondHorn::HornDraggable_OnPointerUp(const UpInputData& release) {
    // Also ends the glow of an earlier tap, so that StartParticles isn't turned away by its flag
    // and reads the colour again.
    StopParticles();
    const Socket* mouth = GetSocketOf(*hornDraggable);
    if (!release.isTap || !mouth || !mouth->IsFor("CHARACTER_MOUTH")) return;
    StartParticles();
    // Without this, after taps at 0 and 1 second the first call would end the second glow at 1.5
    // instead of 2.5.
    CancelCalls(this, &VelmoraSecondHorn::StopParticles);  // of the tap before
    CallLater(this, &VelmoraSecondHorn::StopParticles, BlowSeconds);
}

void VelmoraSecondHorn::StartParticles() {
    // Drags arrive again and again, but the first one sets the flag and the rest return here.
    if (std::exchange(particleStartedPlaying, true)) return;
    auto* holder = hornDraggable->GetGameObject().GetComponentInChildren<DataHolderColor>();
    if (!holder) return;
    const Color color = holder->GetValue(0);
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
