#pragma once
#include "engine/math/Vectors.h"

class GameObject;

// The player's hand. It touches places in the world, through the camera, and moves as hands do.
class Hand {
protected:
    static Vector2 OnScreen(Vector2 at);

    static void Press(Vector2 at, int finger = 0);
    static void Drag(Vector2 from, Vector2 to, int finger = 0);  // and rests there, so that nothing is thrown
    static void Release(int finger = 0);

    static void Tap(Vector2 at, float wait = 1);
    static void Hold(Vector2 from, Vector2 to);           // what is there stays in the hand
    static void Hold(const GameObject& toy, Vector2 to);  // by its middle, with its base there
    static void LetGo(float wait = 2);
    static void Carry(Vector2 from, Vector2 to, float wait = 2);
};
