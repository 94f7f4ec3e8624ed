/*
 * Declares the renderer that draws a single sprite, with its ways of filling a size and of heeding
 * masks. Draw and GetBounds both build on the private GetSize, so that what is drawn and what is
 * reported match.
 */
#pragma once
#include "engine/drawing/Renderer.h"

struct Flat;
class Material;
class Sprite;

enum class SpriteDrawMode : std::int32_t { Simple, Sliced, Tiled };
enum class SpriteMaskInteraction : std::int32_t { None, VisibleInsideMask, VisibleOutsideMask };

template <>
inline constexpr auto EnumerationOf<SpriteDrawMode> =
    Enumeration({"Engine", "Engine.SpriteDrawMode"}, {{"Simple", 0}, {"Sliced", 1}, {"Tiled", 2}});
// These numbers must stay equal to the enumerators' own values, which count up from 0 in the order
// they are declared.
template <>
inline constexpr auto EnumerationOf<SpriteMaskInteraction> =
    Enumeration({"Engine", "Engine.SpriteMaskInteraction"},
                {{"None", 0}, {"VisibleInsideMask", 1}, {"VisibleOutsideMask", 2}});

class SpriteRenderer final : public Renderer {
public:
    static void Describe(Description<SpriteRenderer>& type);
    Rect GetBounds() const override;
    void Draw(Brush& brush) const override;

    Ref<Sprite> sprite;
    Color color = Color::White();
    bool flipX = false, flipY = false;
    Ref<Material> sharedMaterial;
    SpriteDrawMode drawMode = SpriteDrawMode::Simple;
    Vector2 size;  // when sliced or tiled; the sprite's own where it is 0
    SpriteMaskInteraction maskInteraction = SpriteMaskInteraction::None;

private:
    // In units, before the transform. The sprite must be set.
    Vector2 GetSize() const;
    void DrawQuads(Brush& brush, const Flat& place, Color32 tint) const;
};
