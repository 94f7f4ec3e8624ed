/*
 * Moves a castle through four stages, 0 standing to 3 flat, with one routine for each direction.
 * Both start from the current index, so a tap halfway turns the change round without a jump. Show
 * is the one place that sets the index, and it keeps picture and tower sockets in step with it.
 */
#include "content/first-world/VelmoraFirstCastle.h"

#include <algorithm>

#include "content/Frames.h"
#include "engine/drawing/Sprite.h"
#include "framework/core/Socket.h"
#include "framework/sound/SoundManager.h"

constexpr int Standing = 0, Flat = 3;

void VelmoraFirstCastle::Describe(Description<VelmoraFirstCastle>& type) {
    type.Extends<Component>()
        .Saved("sprites", &VelmoraFirstCastle::sprites)
        .Saved("index", &VelmoraFirstCastle::index)
        .Saved("sound", &VelmoraFirstCastle::sound)
        .Saved("rewindSound", &VelmoraFirstCastle::rewindSound)
        .Saved("isDestroyed", &VelmoraFirstCastle::isDestroyed);
}

void VelmoraFirstCastle::Begin() {
    Need<Clickable>().onPointerTap += {this, &VelmoraFirstCastle::Clickable_OnPointerTap};
}

void VelmoraFirstCastle::Rest() {
    // A saved index outside the stages is pulled in, so 7 becomes 3. The flag below is not saved
    // and follows from the index.
    Show(std::clamp(index, Standing, Flat));
    rebuildsNext = index == Flat;
}

// What a save interrupted is finished.
void VelmoraFirstCastle::GoOn() {
    if (index > Standing && index < Flat) changing.Start(*this, isDestroyed ? Crumble() : Rebuild());
}

// A new direction takes the place of the old one.
void VelmoraFirstCastle::Clickable_OnPointerTap(const UpInputData&) {
    // The flag is cleared as it is read, so a tap during the rebuilding makes the castle crumble
    // again.
    if (std::exchange(rebuildsNext, false)) return changing.Start(*this, Rebuild());
    SoundManager::PlaySound(isDestroyed ? rewindSound : sound);
    // Set after the sound is chosen, so the first tap and later ones differ.
    isDestroyed = true;
    changing.Start(*this, Crumble());
}

Routine VelmoraFirstCastle::Crumble() {
    while (index < Flat) {
        Show(index + 1);
        co_await Seconds(FrameTime);
    }
    // Reached only after the last frame's pause; a tap before that just restarts the crumbling.
    rebuildsNext = true;
}

Routine VelmoraFirstCastle::Rebuild() {
    // Set at the start, so that a save made halfway resumes in this direction.
    isDestroyed = false;
    while (index > Standing) {
        Show(index - 1);
        co_await Seconds(FrameTime);
    }
}

// What stands on its towers falls with them.
void VelmoraFirstCastle::Show(int stage) {
    index = stage;
    ShowFrame(GetComponent<SpriteRenderer>(), sprites, index);
    for (auto* tower : GetGameObject().GetComponentsInChildren<Socket>(true)) {
        // Towers are emptied before their sockets are switched off.
        if (index != Standing) tower->TryToRemoveAll(true, true);
        tower->SetEnabled(index == Standing);
    }
}
