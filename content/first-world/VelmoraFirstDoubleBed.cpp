/*
 * Keeps the blankets of a bed in step with its two sockets: a change in either one runs Rest
 * again, which works out the picture from the counts alone.
 */
#include "content/first-world/VelmoraFirstDoubleBed.h"

void VelmoraFirstDoubleBed::Describe(Description<VelmoraFirstDoubleBed>& type) {
    type.Extends<Component>()
        .Saved("leftSleepArea", &VelmoraFirstDoubleBed::leftSleepArea)
        .Saved("rightSleepArea", &VelmoraFirstDoubleBed::rightSleepArea)
        .Saved("halfSr", &VelmoraFirstDoubleBed::halfSr)
        .Saved("fullSr", &VelmoraFirstDoubleBed::fullSr);
}

void VelmoraFirstDoubleBed::Begin() {
    for (const Ref<Socket>& area : {leftSleepArea, rightSleepArea}) {
        if (!area) continue;
        area->onReceivedHandlerBase += {this, &VelmoraFirstDoubleBed::SleepArea_Changed};
        area->onRemovedHandlerBase += {this, &VelmoraFirstDoubleBed::SleepArea_Changed};
    }
}

void VelmoraFirstDoubleBed::Rest() {
    if (!leftSleepArea || !rightSleepArea || !halfSr || !fullSr) return;
    const bool left = leftSleepArea->Count() > 0, right = rightSleepArea->Count() > 0;
    halfSr->SetEnabled(left != right);
    // Someone only on the right gives the half blanket, mirrored. With both sides taken the flip
    // has no effect, as that renderer is off.
    halfSr->flipX = right;
    fullSr->SetEnabled(left && right);
}
