/*
 * Keeps a fish swimming by starting a new movement whenever the last one ends. StopSwimming breaks
 * the loop, because a stopped movement raises no end event, until StartSwimming is called again.
 */
#include "content/first-world/VelmoraFirstSwimmingFish.h"

void VelmoraFirstSwimmingFish::Describe(Description<VelmoraFirstSwimmingFish>& type) {
    type.Extends<Component>()
        .Saved("smoothMovement", &VelmoraFirstSwimmingFish::smoothMovement)
        .Saved("swimOnStart", &VelmoraFirstSwimmingFish::swimOnStart);
}

void VelmoraFirstSwimmingFish::OnFirstFrame() {
    smoothMovement->OnMovementEnded += {this, &VelmoraFirstSwimmingFish::StartSwimming};
    if (swimOnStart) StartSwimming();
}

void VelmoraFirstSwimmingFish::StartSwimming() { smoothMovement->StartMovement(); }
void VelmoraFirstSwimmingFish::StopSwimming() { smoothMovement->StopMovement(); }
