/*
 * Lets a valve empty and refill a tank, and changes the brew's colour while it is empty. A press
 * starts RotateValve, which after its turn either stops the pouring or starts RiseLiquidLevel.
 * That routine drains a full tank, picks a colour, fills the tank and turns the valve back. The
 * pouring particles also serve as state: whether they play decides what a turn of the valve means.
 */
#include "content/second-world/VelmoraSecondBrewingMachine.h"

#include "content/WhileItRuns.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/time/Blend.h"
#include "framework/wiring/DataHolders.h"
#include "serializer/WithoutSavedForm.h"

constexpr float Turn = 120, TurnSeconds = 0.1f;  // of the valve
constexpr float LevelSeconds = 3;                // from empty to full, and back

void VelmoraSecondBrewingMachine::Describe(Description<VelmoraSecondBrewingMachine>& type) {
    using Self = VelmoraSecondBrewingMachine;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("valve", &Self::valve)
        .SceneOnly("maxLiquidLevel", &Self::maxLiquidLevel)
        .SceneOnly("minLiquidLevel", &Self::minLiquidLevel)
        .SceneOnly("liquid", &Self::liquid)
        .SceneOnly("isFull", &Self::isFull)
        .SceneOnly("tap", &Self::tap)
        .SceneOnly("pouringPs", &Self::pouringPs)
        .SceneOnly("pouringSound", &Self::pouringSound)
        .SceneOnly("machine", &Self::machine);
}

void VelmoraSecondBrewingMachine::Begin() {
    valve->onPointerDown += {this, &VelmoraSecondBrewingMachine::Valve_onPointerDown};
}

// At first it is as full as the scene says. A level that has moved since ends at the top, and whoever has
// sent a brew away finds the next one.
void VelmoraSecondBrewingMachine::Rest() {
    pouringPs->Stop();
    valve->GetTransform().SetLocalAngle(0);
    // An untouched tank keeps the level and the isFull of the scene.
    if (!hasMoved) return;
    // isFull with a level below the top means that draining was cut short before its colour
    // change, so that is made up for here. Once the tank has run dry, isFull is false and the brew
    // has been picked.
    if (isFull && liquid->GetPosition().y < maxLiquidLevel) PickBrew();
    SetLevel(maxLiquidLevel);
    isFull = true;
}

void VelmoraSecondBrewingMachine::SetLevel(float height) const {
    const Vector3 at = liquid->GetPosition();
    liquid->SetPosition({at.x, height, at.z});
}

// While the tank fills, the valve stops it.
void VelmoraSecondBrewingMachine::Valve_onPointerDown(const DownInputData&) {
    // The level stops at once, but the particles are left on until the valve has turned, as
    // RotateValve looks at them to tell stopping from starting.
    liquidCoroutine.Stop();
    StartRoutine(*this, RotateValve(pouringPs->IsPlaying() ? -Turn : Turn, true));
}

Routine VelmoraSecondBrewingMachine::RotateValve(float rotation, bool refill) {
    // A press during the turn would start a second one from an angle in between.
    const SwitchedOff turning{&valve->Need<BoxCollider2D>()};
    Transform& wheel = valve->GetTransform();
    const float from = wheel.GetLocalAngle();
    for (Blend way(TurnSeconds); way.Step(); co_await NextFrame()) wheel.SetLocalAngle(from + rotation * way);
    // At the end of a filling the particles are already off, and refill is false so that the
    // valve's way back doesn't start another round.
    if (pouringPs->IsPlaying()) {
        pouringPs->Stop();
    } else if (refill) {
        liquidCoroutine = StartRoutine(*this, RiseLiquidLevel(isFull));
    }
}

// A full tank first runs dry, for another brew.
Routine VelmoraSecondBrewingMachine::RiseLiquidLevel(bool isDraining) {
    const SwitchedOff moving{tap};
    hasMoved = true;
    // A full tank takes two passes, down and then up, as the loop clears isDraining after the
    // first. Any other tank takes one pass, up.
    for (bool isDone = false; !isDone; isDraining = false) {
        if (!isDraining) pouringPs->Play();
        const Sounding pouring(
            isDraining ? nullptr : SoundManager::Own(pouringAc, pouringSound, *pouringPs, {.loop = true}));
        // Starts at the present level, so a filling that was stopped halfway goes on from there.
        // It still takes the whole LevelSeconds.
        const float from = liquid->GetPosition().y, to = isDraining ? minLiquidLevel : maxLiquidLevel;
        for (const TimedBlend way(LevelSeconds); way.Step(); co_await NextFrame())
            SetLevel(Lerp(from, to, way));
        SetLevel(to);
        isFull = static_cast<int>(to) == static_cast<int>(maxLiquidLevel);
        isDone = !isDraining;
        // Done between the passes, when the level is at its lowest.
        if (isDraining) PickBrew();
    }
    pouringPs->Stop();
    StartRoutine(*this, RotateValve(-Turn, false));
}

void VelmoraSecondBrewingMachine::PickBrew() const {
    // Without a colour holder, or with an empty one, the brew keeps its colour.
    auto* colors = GetComponent<DataHolderColor>();
    if (colors && !colors->values.empty()) ChangeColor(colors->GetRandomValue());
}

void VelmoraSecondBrewingMachine::ChangeColor(Color color) const {
    for (auto* part : liquid->GetGameObject().GetComponentsInChildren<SpriteRenderer>(true))
        part->color = color;
    pouringPs->ChangeColor(color);
    if (!machine || machine->juiceTaps.empty()) return;
    // The first juice tap takes the tank's colour, so what is served matches what is seen.
    LiquidPouringMachine::JuiceTap& served = machine->juiceTaps[0];
    served.color = color;
    if (served.particleSystem) served.particleSystem->ChangeColor(color);
}
