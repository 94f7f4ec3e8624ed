/*
 * Breaks the bottles on a stack of barrels, singly when a toy hits them or by rows when the stack
 * shakes. OnTriggerEntered breaks the nearest bottle within reach, and only if there is none does
 * it play the shaking clip. The three triggers break what their sockets hold at that moment, and
 * the sound for shards depends on those same sockets.
 */
#include "content/first-world/VelmoraFirstBarrelGame.h"

#include "content/Sockets.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/Draggable.h"
#include "framework/items/DraggableBreaker.h"
#include "framework/sound/SoundManager.h"

// What is put down beside it leaves it alone.
constexpr float HitSpeed = 3;
constexpr float BarrelHeight = 1;
// Measured between the centre of the toy and that of the bottle.
constexpr float BottleReach = 1;

void VelmoraFirstBarrelGame::Describe(Description<VelmoraFirstBarrelGame>& type) {
    using Self = VelmoraFirstBarrelGame;
    type.Extends<Component>()
        .Saved("barrelCrashes", &Self::barrelCrashes)
        .Saved("breakBottles", &Self::breakBottles)
        .Saved("firstSocket", &Self::firstSocket)
        .Saved("secondSockets", &Self::secondSockets)
        .Saved("thirdSockets", &Self::thirdSockets)
        .Designers("FirstTrigger", &Self::FirstTrigger)
        .Designers("SecondTrigger", &Self::SecondTrigger)
        .Designers("ThirdTrigger", &Self::ThirdTrigger)
        .Designers("PlayBarrelCrashSound", &Self::PlayBarrelCrashSound)
        .Designers("PlayDestroySound", &Self::PlayDestroySound);
}

void VelmoraFirstBarrelGame::Rest() {
    if (auto* animator = GetComponent<Animator>()) animator->Play("defaultBarrelState");
}

// What a toy hits first breaks. When it hits only barrels or pieces, they shake.
void VelmoraFirstBarrelGame::OnTriggerEntered(Collider2D& other) {
    const auto* toy = other.GetComponent<Draggable>();
    // Only the collider by which a toy is dragged counts, so its other colliders can't set off a
    // second hit. A toy that isn't falling does nothing.
    if (!toy || &other != toy->draggableCollider || !toy->IsFalling()) return;
    const bool isFast = toy->Need<Rigidbody2D>().GetVelocity().Length() >= HitSpeed;
    const bool isOverBarrel =
        GetTransform().InverseTransformPoint(toy->GetTransform().GetPosition()).y > BarrelHeight;
    // Either condition is enough. At speed 2 a toy counts at local height 1.4 but not at 0.6; at
    // speed 3 it counts at both.
    if (!isFast && !isOverBarrel) return;
    if (DraggableBreaker* bottle = FindNearest(toy->GetBodyBounds().Center()))
        return bottle->Break(true, true);
    if (auto* animator = GetComponent<Animator>()) animator->Play("Start");
}

DraggableBreaker* VelmoraFirstBarrelGame::FindNearest(Vector2 to) const {
    DraggableBreaker* nearest = nullptr;
    // The limit shrinks with each find. With bottles at 0.8 and 0.5 the first is taken and then
    // replaced by the second; one at exactly 1 is out of reach, and of two equally near the first
    // found stays.
    float least = BottleReach;
    for (auto* breaker : GetGameObject().GetComponentsInChildren<DraggableBreaker>()) {
        const float way = (breaker->Need<Draggable>().GetBodyBounds().Center() - to).Length();
        if (way >= least || !breaker->IsBreakable()) continue;
        nearest = breaker;
        least = way;
    }
    return nearest;
}

static void BreakWhatIsOn(const Socket* socket) {
    // An empty socket, or one whose content can't break, is passed over.
    if (auto* breaker = ContentOf<DraggableBreaker>(socket)) breaker->Break(true, false);
}

void VelmoraFirstBarrelGame::FirstTrigger() { BreakWhatIsOn(firstSocket); }
void VelmoraFirstBarrelGame::SecondTrigger() { std::ranges::for_each(secondSockets, BreakWhatIsOn); }
void VelmoraFirstBarrelGame::ThirdTrigger() { std::ranges::for_each(thirdSockets, BreakWhatIsOn); }

void VelmoraFirstBarrelGame::PlayBarrelCrashSound() {
    if (auto* crash = SoundManager::Own(barrelCrashesAc, barrelCrashes, *this)) crash->Play();
}

void VelmoraFirstBarrelGame::PlayDestroySound() {
    if (!ShouldPlaySound()) return;
    if (auto* shards = SoundManager::Own(bottleBreakAc, breakBottles, *this)) shards->Play();
}

// Anything draggable on a socket counts, even if it can't break. Since the sockets are read at the
// time of the call, the sound stays silent once all of them are empty.
bool VelmoraFirstBarrelGame::ShouldPlaySound() const {
    return ContentOf<Draggable>(firstSocket) || std::ranges::any_of(secondSockets, ContentOf<Draggable>) ||
           std::ranges::any_of(thirdSockets, ContentOf<Draggable>);
}
