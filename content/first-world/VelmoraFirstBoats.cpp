/*
 * Sends what lies in the socket from point to point when the cannon is pressed. The press sets
 * index and hasBeenClicked, and Sail then moves the rider leg by leg with the look that Looks
 * gives for each. Both fields are saved, so after loading Rest restores the look and GoOn resumes
 * the trip at the same point. Rest has to come before GoOn, since it clears the flag when there is
 * no rider or no way to go. While the flag is set the socket accepts nobody else, and removing the
 * rider ends the trip.
 */
#include "content/first-world/VelmoraFirstBoats.h"

#include <algorithm>
#include <array>

#include "content/WhileItRuns.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Ease.h"
#include "engine/physics/CircleCollider2D.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/Holding.h"
#include "framework/sound/SoundManager.h"

constexpr float UnitsPerSecond = 1, TurnSeconds = 0.15f;

namespace {

// How the rider looks on one leg; the defaults are level, not mirrored and visible. On the way to
// index 4 it is hidden, and on the way to 5 it is tilted by 20 and mirrored.
struct Look {
    float angle = 0;
    bool isMirrored = false, isHidden = false;
};

}  // namespace

// On its way to each point; the last one ends the trip.
constexpr std::array<Look, 9> Looks{{{},
                                     {},
                                     {.angle = -30},
                                     {},
                                     {.isHidden = true},
                                     {.angle = 20, .isMirrored = true},
                                     {.isMirrored = true},
                                     {},
                                     {}}};

static void Show(Transform& boat, const Look& look, float seconds = 0) {
    // This ends any move of the boat as well as a turn, so Sail has to call Show before it starts
    // the move for a leg, not after.
    KillTweens(boat);
    if (seconds > 0) {
        TweenLocalAngle(boat, look.angle, seconds);
    } else {
        boat.SetLocalAngle(look.angle);
    }
    boat.SetLocalScale({look.isMirrored ? -1.f : 1.f, 1, 1});
    for (auto* picture : boat.GetGameObject().GetComponentsInChildren<SpriteRenderer>())
        picture->SetEnabled(!look.isHidden);
}

void VelmoraFirstBoats::Describe(Description<VelmoraFirstBoats>& type) {
    type.Extends<Component>()
        .Saved("canonClickable", &VelmoraFirstBoats::canonClickable)
        .Saved("pointsToGo", &VelmoraFirstBoats::pointsToGo)
        .Saved("index", &VelmoraFirstBoats::index)
        .Saved("loopSound", &VelmoraFirstBoats::loopSound)
        .Saved("hasBeenClicked", &VelmoraFirstBoats::hasBeenClicked);
}

void VelmoraFirstBoats::Begin() {
    // The first socket found is the berth; LetBathe treats the others below this object as
    // possible seats.
    socket = GetGameObject().GetComponentInChildren<Socket>();
    socket->shouldReceiveSocketHandler += {this, &VelmoraFirstBoats::Socket_ShouldReceive};
    socket->onRemovedHandlerBase += {this, &VelmoraFirstBoats::Socket_Removed};
    canonClickable->onPointerDown += {this, &VelmoraFirstBoats::Canon_OnPointerDown};
}

void VelmoraFirstBoats::Rest() {
    Draggable* boat = FindBoat();
    hasBeenClicked = hasBeenClicked && boat && LastPoint() > 0;
    if (!hasBeenClicked) return;
    // Point 0 is the berth, so a trip heads for 1 at least. With nine points a saved 12 becomes 8
    // and 0 becomes 1. The check above makes sure that the upper limit isn't below the lower one.
    index = std::clamp(index, 1, LastPoint());
    Look look = Looks[index];
    look.isHidden = false;  // whoever is in the cave now may be called to another room
    Show(boat->GetTransform(), look);
}

void VelmoraFirstBoats::GoOn() {
    if (hasBeenClicked) sailing = StartRoutine(*this, Sail());
}

void VelmoraFirstBoats::Canon_OnPointerDown(const DownInputData&) {
    // A trip needs a rider and at least two points, the berth and one to head for.
    if (!FindBoat() || LastPoint() < 1) return;
    index = 1;
    hasBeenClicked = true;
    sailing = StartRoutine(*this, Sail());
}

void VelmoraFirstBoats::Socket_Removed(Socket*, SocketHandlerBase* boat) {
    // Only a trip under way has a look to undo. Whoever is lifted off while hidden or tilted
    // becomes visible and level again, and Show also ends the move.
    if (std::exchange(hasBeenClicked, false)) {
        sailing.Stop();
        Show(boat->GetTransform(), {});
    }
    if (boat->Need<Draggable>().IsFalling()) LetBathe(*boat);
}

// Whoever makes room for the next rider would hide the cannon on deck.
void VelmoraFirstBoats::LetBathe(SocketHandlerBase& rider) const {
    // The free seats are tried in turn until one accepts. The berth itself and seats with an owner
    // are passed over.
    for (Socket* place : GetGameObject().GetComponentsInChildren<Socket>())
        if (place != socket && place->IsSeat() && !GetOwnerOf(*place) && place->TryToReceive(rider)) return;
}

Draggable* VelmoraFirstBoats::FindBoat() const {
    return socket->Count() > 0 ? socket->GetGameObject().GetComponentInChildren<Draggable>() : nullptr;
}

int VelmoraFirstBoats::LastPoint() const {
    // The shorter list sets the limit, so that an index fits both: five points give 4, twelve give
    // 8. The conversion comes before the subtraction, so no points give -1 and not a huge unsigned
    // number.
    return static_cast<int>(std::min(pointsToGo.size(), Looks.size())) - 1;
}

// People sit lower than boats.
static Vector2 SeatOf(const Draggable& boat, const Socket& berth) {
    const auto* place = boat.Need<DraggableSocketHandler>().HasTag(berth.tags);
    const auto offset = DraggableSocketHandler::EffectModule::Type::Offset;
    // Without a matching tag or an offset the rider is placed exactly on the points.
    return place ? place->GetEffectValue(offset).value_or(Vector2{}) : Vector2{};
}

Routine VelmoraFirstBoats::Sail() {
    // Held as a Ref, so that the loop can tell after each wait whether the rider still exists.
    const Ref<Draggable> boat = FindBoat();
    const Vector3 seat(SeatOf(*boat, *socket));
    const bool isPerson = boat->GetComponent<CharacterController>();  // who can be lifted off at any time
    // A boat can't be grabbed during the trip, but a person's collider stays on so that they can
    // be. The cannon is off for both, which keeps a second press from starting another trip.
    const SwitchedOff untouchable{isPerson ? nullptr : boat->draggableCollider.Get(),
                                  &canonClickable->Need<CircleCollider2D>()};
    const Sounding waves(SoundManager::Own(ac, loopSound, *this, {.loop = true}));
    // Starts from the present index, which is 1 after a press and the saved point after loading.
    for (;; ++index) {
        Show(boat->GetTransform(), Looks[index], TurnSeconds);
        // The time follows from the distance at one unit per second, so a leg of 2 units takes 2
        // seconds.
        const Moving move(TweenPosition(boat->GetTransform(), pointsToGo[index]->GetPosition() + seat,
                                        AtSpeed(UnitsPerSecond))
                              .With(Ease::Linear));
        co_await move.End();
        // Leaves before index is raised, so it never runs past the last point.
        if (!boat || index == LastPoint()) break;
    }
    hasBeenClicked = false;
    if (boat) Show(boat->GetTransform(), {});  // a short trip may end in the cave
}
