/*
 * Flies the ship by moving the background's local position and mixes the sound of sea and wind
 * from its height. A trip is a chain of routines, up, aside and down, each started through flight
 * by the one before. shipState tells the wheel what a press means: it starts a trip from standing,
 * turns a rise or a trip aside into the descent, and starts nothing during the descent.
 */
#include "content/second-world/VelmoraSecondPirateShipFloating.h"

#include "content/WhileItRuns.h"
#include "engine/math/Ease.h"
#include "engine/physics/BoxCollider2D.h"
#include "serializer/WithoutSavedForm.h"

constexpr float FloatSpeed = 0.6f, TripSpeed = 0.1f;  // ways a second
constexpr float LeastTurn = 2;                        // a finger that only taps trembles

void VelmoraSecondPirateShipFloating::Describe(Description<VelmoraSecondPirateShipFloating>& type) {
    using Self = VelmoraSecondPirateShipFloating;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("background", &Self::background)
        .SceneOnly("sea", &Self::sea)
        .SceneOnly("wind", &Self::wind)
        .SceneOnly("wheel", &Self::wheel)
        .SceneOnly("upFloat", &Self::upFloat)
        .SceneOnly("downFloat", &Self::downFloat)
        .SceneOnly("maxRight", &Self::maxRight)
        .SceneOnly("maxLeft", &Self::maxLeft)
        .SceneOnly("roomNavigator", &Self::roomNavigator)
        .SceneOnly("goingLeft", &Self::goingLeft)
        .SceneOnly("wheelAnimator", &Self::wheelAnimator);
}

void VelmoraSecondPirateShipFloating::OnFirstFrame() {
    wheel->onPointerDown += {this, &VelmoraSecondPirateShipFloating::Wheel_onPointerDown};
    wheel->onPointerHold += {this, &VelmoraSecondPirateShipFloating::Wheel_onPointerHold};
    // OnUpdate overwrites both volumes, so the ones set in the scene are kept as the full measure.
    if (sea) seaVolume = sea->volume;
    if (wind) windVolume = wind->volume;
}

void VelmoraSecondPirateShipFloating::OnUpdate() {
    // The height is a share of upFloat, which must not be 0. With upFloat at -10 and the
    // background at -5 it is 0.5, and both sounds play at half their own volume.
    const float height = background->GetLocalPosition().y / upFloat;
    if (sea) sea->volume = seaVolume * (1 - height);
    if (wind) wind->volume = windVolume * height;
}

// Whoever turns it rather than taps it flies, too.
void VelmoraSecondPirateShipFloating::Wheel_onPointerDown(const DownInputData& finger) {
    // The grip is taken even during the descent, or the wheel would jump by the angle to an older
    // grip once the finger moves.
    gripAngle = GetAngleOf(finger.worldPosition);
    if (shipState == ShipStates::goingDown) return;
    flight.Start(*this, shipState == ShipStates::standing ? FloatUp() : FloatDown());
}

// It turns by itself only until a finger does it.
void VelmoraSecondPirateShipFloating::Wheel_onPointerHold(const HoldInputData& finger) {
    const float angle = GetAngleOf(finger.worldPosition), turn = DeltaAngle(gripAngle, angle);
    // gripAngle stays where it was on a skipped turn, so slow turning adds up: after steps of 0.8
    // degrees the third makes 2.4 and moves the wheel.
    if (std::abs(turn) < LeastTurn) return;
    wheelAnimator->Pause();
    wheel->GetTransform().SetLocalAngle(wheel->GetTransform().GetLocalAngle() + turn);
    gripAngle = angle;
}

float VelmoraSecondPirateShipFloating::GetAngleOf(Vector2 finger) const {
    const Vector2 way = finger - Vector2(wheel->GetTransform().GetPosition());
    return std::atan2(way.y, way.x) * Degrees;
}

Routine VelmoraSecondPirateShipFloating::FloatUp() {
    shipState = ShipStates::goingUp;
    wheelAnimator->Execute();
    roomNavigator->SetActive(false);
    const Vector2 begin = background->GetLocalPosition();
    const Moving rise(MoveBackground(begin + Vector2{0, upFloat}, FloatSpeed));
    co_await rise.End();
    LetGoOfWheel();
    flight.Start(*this, MoveAside());
}

Routine VelmoraSecondPirateShipFloating::MoveAside() {
    shipState = goingLeft ? ShipStates::goingLeft : ShipStates::goingRight;
    const float height = background->GetLocalPosition().y;
    const Moving trip(MoveBackground({goingLeft ? maxLeft : maxRight, height}, TripSpeed));
    co_await trip.End();
    // A trip broken off by a press doesn't come this far, and the next one heads the same way
    // again.
    goingLeft = !goingLeft;
    flight.Start(*this, FloatDown());
}

// Wherever it lands, there is a way ashore.
Routine VelmoraSecondPirateShipFloating::FloatDown() {
    shipState = ShipStates::goingDown;
    // The way ashore opens as the descent begins, not when it ends.
    roomNavigator->SetActive(true);
    wheelAnimator->Execute();
    const Moving descent(MoveBackground({background->GetLocalPosition().x, downFloat}, FloatSpeed));
    co_await descent.End();
    LetGoOfWheel();
    shipState = ShipStates::standing;
}

Tween VelmoraSecondPirateShipFloating::MoveBackground(Vector2 to, float speed) const {
    // The time doesn't depend on the distance: 1 / 0.6 is about 1.67 seconds up or down, 1 / 0.1
    // is 10 seconds aside. A descent from halfway up takes as long as a full one.
    return TweenLocalPosition(*background, {to, background->GetLocalPosition().z}, 1 / speed)
        .With(Ease::Linear);
}

void VelmoraSecondPirateShipFloating::LetGoOfWheel() const {
    wheelAnimator->Pause();
    wheel->Need<BoxCollider2D>().SetEnabled(true);  // scenes may switch it off with each tap
}
