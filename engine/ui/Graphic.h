#pragma once
#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/objects/Component.h"

class Brush;

// Something to see on a canvas. It lies over what comes before it in the hierarchy, and the touches that it
// takes don't reach the world.
class Graphic : public Component {
public:
    static constexpr TypeName Stored{"Engine", "Engine.Graphic"};
    static void Describe(Description<Graphic>& type);

    virtual Rect GetRect() const = 0;  // around its own place
    virtual void Draw(Brush& brush) const = 0;

    float GetAlpha() const { return color.a; }
    void SetAlpha(float alpha) { color.a = alpha; }

    Color color = Color::White();
    bool raycastTarget = true;
};
