#pragma once
#include "engine/math/Rect.h"
#include "engine/objects/Component.h"

class Brush;

// A sheet before the world, which shows the graphics below it in the hierarchy. The middle of the screen is
// at (0, 0). Whatever the screen's pixels, a sprite is as large as in the world under a camera's usual view.
class Canvas : public Component {
public:
    static constexpr TypeName Stored{"Engine", "Engine.Canvas"};
    static void Describe(Description<Canvas>& type);
    void OnEnabled() override;
    void OnDisabled() override;

    static Rect GetScreen();

    int sortingOrder = 0;  // higher ones lie in front

private:
    static void DrawAll(Brush& brush);
    static bool IsAt(Vector2 pixel);
};
