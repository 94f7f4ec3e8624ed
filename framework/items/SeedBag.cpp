/*
 * Plants seeds from a bag that is dragged over pots. During the gesture seedPlant is the pot, and
 * ChangeState is due after pourDuration seconds; letting go calls it at once, if need be for a pot
 * that FindEmptyPot picks. ChangeState hands pictures and fruit to the pot, may start the growth
 * and counts the seed. Once the seeds are used up, Replace destroys the bag after a wait, and its
 * destruction leads to Refill.
 */
#include "framework/items/SeedBag.h"

#include "engine/Log.h"
#include "engine/physics/Physics2D.h"
#include "engine/time/Calls.h"
#include "framework/items/SeedPlant.h"

constexpr float EmptyFor = 5;  // seconds, until a new one is on its way

void SeedBag::Describe(Description<SeedBag>& type) {
    type.Extends<Component>()
        .Saved("plantStates", &SeedBag::plantStates)
        .Saved("fruitPositions", &SeedBag::fruitPositions)
        .Saved("pourDuration", &SeedBag::pourDuration)
        .Saved("seedsCount", &SeedBag::seedsCount)
        .Saved("startPlantGrowth", &SeedBag::startPlantGrowth)
        .Saved("fruit", &SeedBag::fruit)
        .Saved("interactionsCustomizer", &SeedBag::interactionsCustomizer)
        .Saved("usedCount", &SeedBag::usedCount)
        .Saved("animator", &SeedBag::animator);
}

void SeedBag::OnCreated() {
    if (!interactionsCustomizer) interactionsCustomizer = GetComponent<DraggableInteractionsCustomizer>();
    if (interactionsCustomizer) {
        interactionsCustomizer->OnStart += {this, &SeedBag::InteractionCustomizer_OnStart};
        interactionsCustomizer->OnEnd += {this, &SeedBag::InteractionCustomizer_OnEnd};
    }
    auto* draggable = GetComponent<Draggable>();
    if (!draggable) return Log::Error(GetTypeName() + " no draggable on " + GetName(), this);
    draggable->onPointerUp += {this, &SeedBag::Draggable_OnPointerUp};
    draggable->onDestroyed += {this, &SeedBag::Draggable_OnDestroyed};
}

// The child went away before it was replaced.
void SeedBag::OnFirstFrame() {
    if (usedCount >= seedsCount) Refill();
}

void SeedBag::InteractionCustomizer_OnStart(Component* target) {
    if (!enabled) return;
    auto* pot = target ? target->GetComponent<SeedPlant>() : nullptr;
    // No target, a target that is no pot, or an empty bag: the gesture is turned back before a
    // pour is due.
    if (!pot || usedCount >= seedsCount) return interactionsCustomizer->RevertModules();
    seedPlant = pot;
    // A pour still due from before is dropped, so the full time runs for this pot.
    CancelCalls(this, &SeedBag::ChangeState);
    CallLater(this, &SeedBag::ChangeState, pourDuration);
}

void SeedBag::InteractionCustomizer_OnEnd(Component*) {
    CancelCalls(this, &SeedBag::ChangeState);
    seedPlant = nullptr;
}

// Whoever lets it go above a pot wants something to grow there, too. An empty one may be nearly missed.
void SeedBag::Draggable_OnPointerUp(const UpInputData&) {
    if (!seedPlant) seedPlant = FindEmptyPot();
    ChangeState();
    // Asked after ChangeState, so that the seed just planted counts: with 5 seeds, letting go
    // after the fifth starts the wait.
    if (enabled && usedCount >= seedsCount) CallLater(this, &SeedBag::Replace, EmptyFor);
}

void SeedBag::Replace() {
    auto& draggable = Need<Draggable>();
    // Checked anew, as the bag may have been refilled, put away or picked up during the wait. If
    // it is in a hand now, letting it go starts another wait.
    if (usedCount >= seedsCount && draggable.IsInPlay() && !draggable.IsInHand())
        draggable.DestroyMe(false, true, true);
}

SeedPlant* SeedBag::FindEmptyPot() const {
    const Collider2D* outline = Need<Draggable>().draggableCollider;
    // The customizer lends its layer mask to the search, so without one there is no pot to find.
    if (!outline || !interactionsCustomizer || usedCount >= seedsCount) return nullptr;
    const Rect look = outline->GetBounds();
    const auto wayTo = [&](const SeedPlant& pot) {
        return std::abs(pot.GetTransform().GetPosition().x - look.Center().x);
    };
    SeedPlant* nearest = nullptr;
    for (const Collider2D* below :
         Physics2D::OverlapBox(look.Center(), look.Size(), 0, {interactionsCustomizer->layerMask})) {
        auto* pot = below->GetComponent<SeedPlant>();
        // A ripe plant still has growStarted set, so its pot isn't empty either. Only the sideways
        // distance counts: for a bag at 2, a pot at 1.5 wins over one at 3. Of two equally near,
        // the first found stays.
        if (pot && !pot->growStarted && (!nearest || wayTo(*pot) < wayTo(*nearest))) nearest = pot;
    }
    return nearest;
}

void SeedBag::ChangeState() {
    if (!enabled || !seedPlant) return;
    // What grows in a pot that it only passes stays there.
    if (seedPlant->growStarted && Need<Draggable>().IsInPassing())
        return CallLater(this, &SeedBag::ChangeState, pourDuration);
    if (animator) animator->Execute();
    // The pictures must be there before StartGrowing, which displays the plant right away.
    seedPlant->SetupPlant(plantStates, fruit, fruitPositions);
    if (startPlantGrowth) seedPlant->StartGrowing();
    // Needs no check: seedPlant is set only by the customizer's own event or by FindEmptyPot,
    // which finds nothing without a customizer.
    interactionsCustomizer->RevertModules();
    ++usedCount;
}

void SeedBag::Refill() {
    // The count and the picture go back together, as Execute moves the picture on by one step for
    // a seed.
    usedCount = 0;
    if (animator) animator->ResetAnimation(true);
}
