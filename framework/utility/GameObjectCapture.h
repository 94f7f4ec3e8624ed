#pragma once
#include "engine/drawing/Texture2D.h"

class GameObject;
class Sprite;

// Photographs an object with all below it, out of the player's sight and by daylight. The caller owns the
// texture.
class GameObjectCapture {
public:
    // What its sprites cover of the world; nothing when it has none.
    static Rect CalculateSpritesView(const GameObject& gameObject);

    // With autoResize the sprites fill the picture. Otherwise the object itself stands in its middle, moved
    // by the offset, and the picture shows `size` above it and below.
    static Texture2D* Capture(int width, int height, GameObject& gameObject, bool autoResize = true,
                              float size = 0, Vector2 offset = {}, Color background = Color::Clear());
    // The same, seen from another place in the world.
    static Texture2D* Capture(int width, int height, GameObject& gameObject, Vector2 position,
                              bool autoResize = true, float size = 0, Vector2 offset = {});
    static void Discard(Sprite* photograph);  // with its texture; none is fine
};
