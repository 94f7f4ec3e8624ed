#pragma once
#include "framework/core/Clickable.h"
#include "framework/core/Socket.h"
#include "framework/items/LiquidItem.h"

// What taps of all kinds have in common: a stream that falls into the vessel under it, or past it, and sounds
// different there.
class Tap {
public:
    void Prepare(Component& owner);
    void Open();
    void Close();
    void VesselChanged();  // something came under it, or went

    // In every frame, until nothing more goes in; or out, when the speed is negative.
    static Routine Fill(Ref<LiquidItem> vessel, float speed, Color color, std::function<void()> then = {});

    Ref<Clickable> clickable;
    Ref<Socket> socket;                        // where vessels stand
    Ref<ParticleSystemEntity> particleSystem;  // the stream
    Color color;
    bool isOn = false;
    Ref<LiquidItem> vessel;
    Ref<AudioClip> withoutCupPouringSound, withCupPouringSound;
    Ref<AudioController> soundAC;
    FrameworkEvent<> BeginPouring, EndPouring;
    Event<> OnBeginPouring, OnEndPouring;

private:
    void PlaySound();
    void FindVessel();
    void MoveStream(Component& into, int sortingOrder);

    Ref<Component> home;
    Vector3 place;  // of the stream, at home
};
