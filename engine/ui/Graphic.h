#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/drawing/Renderer.h"
#include "engine/math/Color.h"

class RectTransform;
class Texture2D;
struct Vertex;

// Something to see on a canvas, within its rectangle. The touches that it takes don't reach the world.
class Graphic : public Renderer {
public:
    static constexpr TypeName Stored{"Engine", "Engine.Graphic"};
    static void Describe(Description<Graphic>& type);

    static Graphic* FindAt(Vector2 pixel);  // the frontmost that takes touches there
    static std::vector<Rect> GetTouched();  // the places in the world where panels take them

    RectTransform& GetPlace() const;
    Rect GetRect() const;  // around its own place
    Rect GetBounds() const override { return ToWorld(GetRect()); }
    void Draw(Brush& brush) const override;

    float GetAlpha() const { return color.a; }
    void SetAlpha(float alpha) { color.a = alpha; }

    Color color = Color::White();
    bool raycastTarget = true;

protected:
    // Only called where there is something to see.
    virtual void Paint(Brush& brush) const = 0;
    // A convex shape, given as the graphic itself sees it. What scroll views hide of it is cut off.
    void Fill(Brush& brush, Texture2D* texture, std::span<const Vertex> shape) const;

private:
    bool IsShown() const;
    bool IsAt(Vector2 world) const;
};
