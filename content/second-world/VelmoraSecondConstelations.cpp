/*
 * Takes the camera from a room up to the sky and back, and shows constellations there one after
 * another. A tap on the boat or its hull starts MoveCameraUp, which disables the menu and sliding,
 * flies up, sets the high boat circling and shows a random constellation; its seenEnough calls for
 * the next. The button flies down again, and both that way and Rest end in Arrive. Both taps stop
 * the running routines before starting their own, so that two flights don't pull at the camera
 * together.
 */
#include "content/second-world/VelmoraSecondConstelations.h"

#include <numbers>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Random.h"
#include "engine/time/Blend.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/menus/MenuManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/GameObjectCapture.h"
#include "serializer/WithoutSavedForm.h"

constexpr std::string_view HullName = "FlyingBoatHull_FindThis";  // before those who sit in the boat
constexpr float FlightSeconds = 1 / 3.f;                          // to the side, up, and down again
constexpr float DemonstrationDelay = 1;
constexpr int PhotographSize = 600;  // at 100 to a unit: the boat, with whatever sticks out of it
constexpr Vector2 Circuit{10.14f, 3.14f};
constexpr float CircuitSpeed = 0.25f;  // radians a second

void VelmoraSecondConstelations::Describe(Description<VelmoraSecondConstelations>& type) {
    using Self = VelmoraSecondConstelations;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("lowFlyingBoat", &Self::lowFlyingBoat)
        .SceneOnly("goDownButton", &Self::goDownButton)
        .SceneOnly("highFlyingBoat", &Self::highFlyingBoat)
        .SceneOnly("passengers", &Self::passengers)
        .SceneOnly("constelationPosition", &Self::constelationPosition)
        .SceneOnly("defaultCameraPosition", &Self::defaultCameraPosition)
        .SceneOnly("constelations", &Self::constelations);
}

void VelmoraSecondConstelations::Begin() {
    using Self = VelmoraSecondConstelations;
    roomManager = ManagerRunner::Find<RoomManager>();
    highFlyingBoat->GetGameObject().SetActive(false);
    lowFlyingBoat->onPointerTap += {this, &Self::LowFlyingBoat_onPointerTap};
    roomManager->OnRoomLoaded += {this, &Self::RoomManager_OnRoomLoaded};
    goDownButton->onPointerTap += {this, &Self::GoDownButton_onPointerTap};
    for (VelmoraSecondStarDrawerv2* each : constelations)
        if (each) each->seenEnough += {this, &Self::ShowAnother};
}

void VelmoraSecondConstelations::RoomManager_OnRoomLoaded(Room*) {
    // Looked up anew for each loaded room. Without a hull only lowFlyingBoat starts the flight,
    // and no photograph is taken.
    hull = FindNamed<Clickable>(Scene::GetOpen(), HullName);
    if (hull)
        hull->onPointerTap.Toggle({this, &VelmoraSecondConstelations::LowFlyingBoat_onPointerTap}, true);
}

// Whoever is up there, or on the way, is down at once.
void VelmoraSecondConstelations::Rest() {
    // This has to come before Arrive, which clears isAway. On the ground the camera is left alone.
    if (isAway) MoveCamera(defaultCameraPosition->GetPosition());
    Arrive();
}

void VelmoraSecondConstelations::GoOn() {
    if (highFlyingBoat->GetGameObject().IsActive()) StartRoutine(*this, MoveShipAround());
}

// The room's limits don't hold up there.
void VelmoraSecondConstelations::MoveCamera(Vector2 to) const { roomManager->FreeMoveCamera(to.x, to.y); }

void VelmoraSecondConstelations::SetSlide(bool enable) const {
    roomManager->GetCurrentRoom()->disableSlide = !enable;
}

// Up

void VelmoraSecondConstelations::LowFlyingBoat_onPointerTap(const UpInputData&) {
    if (roomManager->AbsorbTap()) return;
    StopRoutines(*this);
    StartRoutine(*this, MoveCameraUp());
}

Routine VelmoraSecondConstelations::MoveCameraUp() {
    // Set before the first wait, so that Rest can bring the camera back from any point of the way.
    isAway = true;
    SetAllConstelationInactive();
    Ref(ManagerRunner::Find<MenuManager>())->ChangeToDisabled();
    Ref(ManagerRunner::Find<InputManager>())->ToggleInputs(true, true);
    SetSlide(false);
    co_await NextFrame();  // what was in a hand is left behind

    const Vector2 start = Ref(Camera::GetMain())->GetTransform().GetPosition();
    const Vector2 stars = constelationPosition->GetPosition();
    // Two legs of a third of a second each, first sideways and then straight up. From (2, 0) to
    // stars at (10, 30) it passes (10, 0).
    for (const auto& [from, to] : {std::pair{start, Vector2{stars.x, start.y}}, {{stars.x, start.y}, stars}})
        for (Blend way(FlightSeconds); way.Step(); co_await NextFrame()) MoveCamera(Lerp(from, to, way));

    ShowPassengers();
    highFlyingBoat->GetGameObject().SetActive(true);
    StartRoutine(*this, MoveShipAround());
    co_await Seconds(DemonstrationDelay);
    Show(GenerateRandomConstelation());
}

// They stay where they sit. Up there a picture of them, with the hull before them, lies over the boat's.
void VelmoraSecondConstelations::ShowPassengers() {
    GameObjectCapture::Discard(photograph);
    if (!hull || !passengers) return;
    // It takes the hull's parent, so that whatever else hangs there comes along. 600 / 200 gives 3
    // units, half of the 6 that 600 pixels cover at 100 to a unit.
    photograph = Sprite::Make(*GameObjectCapture::Capture(
        PhotographSize, PhotographSize, *hull->GetGameObject().GetParent(), false, PhotographSize / 200.f));
    passengers->sprite = photograph;
}

void VelmoraSecondConstelations::BeforeDestruction() {
    GameObjectCapture::Discard(photograph);
    Prop::BeforeDestruction();
}

VelmoraSecondStarDrawerv2* VelmoraSecondConstelations::GenerateRandomConstelation() {
    // lastShown starts at -1, before anything was shown. A negative result becomes a null, which
    // Show ignores.
    lastShown = Random::Another(lastShown, static_cast<int>(constelations.size()));
    return lastShown < 0 ? nullptr : constelations[lastShown].Get();
}

void VelmoraSecondConstelations::Show(VelmoraSecondStarDrawerv2* constelation) {
    if (!constelation) return;
    constelation->GetGameObject().SetActive(true);
    constelation->DrawConstelation();
}

void VelmoraSecondConstelations::ShowAnother() {
    SetAllConstelationInactive();
    Show(GenerateRandomConstelation());
}

// Anticlockwise from the right end, and upside down on the way back, so that its keel stays below.
Routine VelmoraSecondConstelations::MoveShipAround() {
    using std::numbers::pi_v;
    Transform& boat = *highFlyingBoat;
    const auto looks = boat.GetGameObject().GetComponentsInChildren<SpriteRenderer>();
    // sin and -cos put pi / 2 at the right end (10.14, 0), pi at the top (0, 3.14) and 3 pi / 2 at
    // the left end. At 0.25 radians a second a round takes about 25 seconds. fmod keeps the angle
    // below 2 pi, which the flip below relies on.
    for (float angle = pi_v<float> / 2;; co_await NextFrame()) {
        angle = std::fmod(angle + CircuitSpeed * Time::Delta(), 2 * pi_v<float>);
        const Vector2 from = boat.GetPosition();
        boat.SetPosition(constelationPosition->GetPosition() +
                         Vector3{std::sin(angle) * Circuit.x, -std::cos(angle) * Circuit.y});
        // The heading comes from the step just taken, so the old position is read before the new
        // one is set.
        const Vector2 way = Vector2(boat.GetPosition()) - from;
        boat.SetLocalAngle(std::atan2(way.y, way.x) * 180 / pi_v<float>);
        // Between pi / 2 and 3 pi / 2 the boat is on the upper half and heads left; turned by
        // about 180 degrees, it would lie on its back without the flip.
        for (SpriteRenderer* look : looks)
            look->flipY = angle > pi_v<float> / 2 && angle < pi_v<float> * 1.5f;
    }
}

// Down

void VelmoraSecondConstelations::GoDownButton_onPointerTap(const UpInputData&) {
    // This also ends the circling and the wait for a first constellation; the boat then stands
    // still until the camera is down.
    StopRoutines(*this);
    StartRoutine(*this, MoveCameraDown());
}

Routine VelmoraSecondConstelations::MoveCameraDown() {
    // Taken from the camera and not from the stars, so a flight broken off halfway goes down from
    // there, in one straight leg.
    const Vector2 start = Ref(Camera::GetMain())->GetTransform().GetPosition();
    const Vector2 ground = defaultCameraPosition->GetPosition();
    for (Blend way(FlightSeconds); way.Step(); co_await NextFrame()) MoveCamera(Lerp(start, ground, way));
    highFlyingBoat->GetGameObject().SetActive(false);
    Arrive();
}

void VelmoraSecondConstelations::Arrive() {
    SetSlide(true);
    SetAllConstelationInactive();
    // exchange clears the flag and hands back its old value, so the menu returns once per trip,
    // and a Rest on the ground does not touch it.
    if (std::exchange(isAway, false)) Ref(ManagerRunner::Find<MenuManager>())->ChangeToGamePlay();
}

void VelmoraSecondConstelations::SetAllConstelationInactive() const {
    for (const Ref<VelmoraSecondStarDrawerv2>& each : constelations) {
        if (!each) continue;
        each->GetGameObject().SetActive(false);
        each->ResetConstelation();
    }
}
