#pragma once
#include "engine/time/Tween.h"

class SpriteRenderer;

// What is only a picture, like a cloud or a palm, gives way under a finger and springs back.
class TouchedScenery : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Effects.TouchedScenery"};
    static void Describe(Description<TouchedScenery>& type) { type.Extends<Component>(); }
    void OnFirstFrame() override;

private:
    void PointerDown(Vector2 at, int pointerID, int pointerIndex);
    void EndSwing() { swing.Complete(); }

    Tween swing;
};
