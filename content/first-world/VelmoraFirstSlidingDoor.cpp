/*
 * Slides a door between local zero, where it is open, and offset, where it is closed, and keeps
 * the things in socks far below while it is closed. A press flips isOpen and starts the slide;
 * events of the slide then call PutThingsInReach, which also switches the door's collider back on.
 */
#include "content/first-world/VelmoraFirstSlidingDoor.h"

#include "framework/utility/ComponentExtensions.h"

constexpr float Duration = 1;
constexpr float FarAway = 100;

void VelmoraFirstSlidingDoor::Describe(Description<VelmoraFirstSlidingDoor>& type) {
    type.Extends<Component>()
        .Saved("isOpen", &VelmoraFirstSlidingDoor::isOpen)
        .Saved("offset", &VelmoraFirstSlidingDoor::offset)
        .Saved("socks", &VelmoraFirstSlidingDoor::socks);
}

void VelmoraFirstSlidingDoor::Begin() {
    clickable = &Need<Clickable>();
    clickable->onPointerDown += {this, &VelmoraFirstSlidingDoor::Clickable_OnPointerDown};
    actionModule.SetOwner(*this);
    actionModule.offset = offset;
    actionModule.OnExecuteStart += {this, &VelmoraFirstSlidingDoor::PutThingsInReach};
    actionModule.OnRevertEnd += {this, &VelmoraFirstSlidingDoor::PutThingsInReach};
}

void VelmoraFirstSlidingDoor::Rest() {
    // A slide still under way would carry the door off the place set next.
    KillTweens(GetTransform());
    GetTransform().SetLocalPosition(isOpen ? Vector2{} : offset);
    PutThingsInReach();
}

void VelmoraFirstSlidingDoor::Clickable_OnPointerDown(const DownInputData&) {
    if (clickable->clickableCollider) clickable->clickableCollider->SetEnabled(false);
    isOpen = !isOpen;
    isOpen ? actionModule.Revert(&GetTransform(), Duration, 0)
           : actionModule.Execute(&GetTransform(), Duration, 0);
}

void VelmoraFirstSlidingDoor::PutThingsInReach() {
    if (clickable->clickableCollider) clickable->clickableCollider->SetEnabled(true);
    for (Transform* sock : socks) {
        if (!sock) continue;
        const float y = sock->GetLocalPosition().y;
        const bool isAway = y < -FarAway / 2;
        // Moves only what is on the wrong side, so a second call changes nothing. Closed, y = 2
        // goes to -98; open, -98 is below -50 and comes back to 2. Their own y has to stay between
        // -50 and 50.
        if (isAway == isOpen) SetLocalYPosition(*sock, y + (isOpen ? FarAway : -FarAway));
    }
}
