#pragma once
#include "engine/drawing/SpriteRenderer.h"

constexpr float FrameTime = 0.1f;  // of pictures that follow each other

// Shows one of a row of pictures, if there is such a one.
inline void ShowFrame(SpriteRenderer* look, const List<Ref<Sprite>>& frames, int frame) {
    if (look && frame >= 0 && frame < static_cast<int>(frames.size())) look->sprite = frames[frame];
}
// After the last comes the first.
inline void ShowFrameInTurn(SpriteRenderer* look, const List<Ref<Sprite>>& frames, int frame) {
    if (!frames.empty()) ShowFrame(look, frames, frame % static_cast<int>(frames.size()));
}
