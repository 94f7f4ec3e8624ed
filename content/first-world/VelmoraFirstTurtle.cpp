/*
 * Lets a fish appear at random places, wait, duck and vanish in an endless routine. A touch starts
 * that routine over from the point where the fish is already out, so that the wait begins again.
 */
#include "content/first-world/VelmoraFirstTurtle.h"

#include "engine/math/Random.h"
#include "engine/physics/CircleCollider2D.h"

constexpr float ShortestWait = 0.5f, LongestWait = 2;  // seconds
constexpr float DuckingDuration = 0.4f;

void VelmoraFirstTurtle::Describe(Description<VelmoraFirstTurtle>& type) {
    type.Extends<Component>()
        .Saved("fish", &VelmoraFirstTurtle::fish)
        .Saved("positionsToSpawn", &VelmoraFirstTurtle::positionsToSpawn);
}

void VelmoraFirstTurtle::Begin() {
    ducking = fish->GetComponent<ActionSpriteAnimator>();
    fish->Need<Clickable>().onPointerDown += {this, &VelmoraFirstTurtle::Fish_OnPointerDown};
}

void VelmoraFirstTurtle::Rest() {
    // The last picture is the ducked one, from which ComeOut plays back.
    if (ducking) ducking->Display(ducking->AnimationStatesCount() - 1, 0);
    if (fish) fish->SetActive(false);
}

void VelmoraFirstTurtle::GoOn() {
    if (fish && !positionsToSpawn.empty()) visits.Start(*this, ComeAndGo(false));
}

void VelmoraFirstTurtle::Fish_OnPointerDown(const DownInputData&) { visits.Start(*this, ComeAndGo(true)); }

Routine VelmoraFirstTurtle::ComeAndGo(bool isOut) {
    // isOut skips the hidden wait in the first round only, so a touched fish gets another 0.5 to 2
    // seconds before it ducks.
    for (; fish; isOut = false) {
        if (!isOut) {
            co_await Seconds(Random::Range(ShortestWait, LongestWait));
            ComeOut();
        }
        co_await Seconds(Random::Range(ShortestWait, LongestWait));
        // Past its first picture the fish is not fully out, and ducking is not started.
        if (ducking && ducking->currentIndex <= 0) ducking->Execute();
        co_await Seconds(DuckingDuration);
        if (fish) fish->SetActive(false);
    }
}

void VelmoraFirstTurtle::ComeOut() {
    if (!fish) return;
    fish->SetActive(true);
    if (auto* collider = fish->GetComponent<CircleCollider2D>()) collider->SetEnabled(true);
    if (ducking) ducking->Revert();
    fish->GetTransform().SetPosition(Random::Pick(positionsToSpawn));
}
