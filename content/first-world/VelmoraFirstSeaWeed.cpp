/*
 * Plays one scripted walk per touch: the weed opens frame by frame, the crab appears and goes from
 * posA to posB, posC and back, then both sets of frames run in reverse until the weed is closed.
 * Rest sets the state the routine starts from, with frame 0 on both and the crab hidden at posA.
 * Touches during a run are ignored.
 */
#include "content/first-world/VelmoraFirstSeaWeed.h"

#include "content/Frames.h"
#include "content/WhileItRuns.h"
#include "engine/drawing/Sprite.h"
#include "engine/math/Ease.h"
#include "framework/sound/SoundManager.h"

constexpr float WayDuration = 1;

void VelmoraFirstSeaWeed::Describe(Description<VelmoraFirstSeaWeed>& type) {
    using Self = VelmoraFirstSeaWeed;
    type.Extends<Component>()
        .Saved("seaWeedSprites", &Self::seaWeedSprites)
        .Saved("crabSprites", &Self::crabSprites)
        .Saved("crabSR", &Self::crabSR)
        .Saved("posA", &Self::posA)
        .Saved("posB", &Self::posB)
        .Saved("posC", &Self::posC)
        .Saved("loopSound", &Self::loopSound);
}

void VelmoraFirstSeaWeed::Begin() {
    sr = GetComponent<SpriteRenderer>();
    Need<Clickable>().onPointerDown += {this, &VelmoraFirstSeaWeed::Clickable_OnPointerDown};
}

void VelmoraFirstSeaWeed::Rest() {
    ShowFrame(sr, seaWeedSprites, 0);
    ShowFrame(crabSR, crabSprites, 0);
    if (!crabSR) return;
    crabSR->flipX = false;
    crabSR->GetTransform().SetPosition(posA);
    crabSR->SetEnabled(false);
}

void VelmoraFirstSeaWeed::Clickable_OnPointerDown(const DownInputData&) {
    if (!run.IsRunning()) run = StartRoutine(*this, LetCrabOut());
}

Routine VelmoraFirstSeaWeed::LetCrabOut() {
    // The last index. An empty list gives -1, and the loops over it are skipped.
    const int open = static_cast<int>(seaWeedSprites.size()) - 1;
    const int out = static_cast<int>(crabSprites.size()) - 1;
    // Frame 0 already shows, so 4 sprites give 1, 2, 3 here and 3, 2, 1, 0 on closing.
    for (int frame = 1; frame <= open; ++frame) {
        co_await Seconds(FrameTime);
        ShowFrame(sr, seaWeedSprites, frame);
    }
    if (crabSR) crabSR->SetEnabled(true);
    for (int frame = 1; frame <= out; ++frame) {
        co_await Seconds(FrameTime);
        ShowFrame(crabSR, crabSprites, frame);
    }
    if (crabSR) {
        // Lives only as long as this block, so it is gone before the crab's frames run back.
        const Sounding steps(SoundManager::Own(ac, loopSound, *this, {.loop = true}));
        const std::pair<Vector3, bool> ways[] = {{posB, false}, {posC, true}, {posA, false}};
        for (const auto& [place, isMirrored] : ways) {
            // The crab may go away during a wait, so it is checked again before each way.
            if (!crabSR) break;
            crabSR->flipX = isMirrored;
            const Moving crab(TweenPosition(crabSR->GetTransform(), place, WayDuration).With(Ease::Linear));
            co_await crab.End();
        }
    }
    for (int frame = out; frame >= 0; --frame) {
        co_await Seconds(FrameTime);
        ShowFrame(crabSR, crabSprites, frame);
    }
    if (crabSR) crabSR->SetEnabled(false);
    // Shows before it waits, so the closed weed still ignores touches for one more FrameTime.
    for (int frame = open; frame >= 0; --frame) {
        ShowFrame(sr, seaWeedSprites, frame);
        co_await Seconds(FrameTime);
    }
}
