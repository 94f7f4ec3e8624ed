#pragma once
#include <string>
#include <string_view>

#include "engine/math/LayerMask.h"

// The physics layers of the project: each has a name, and says with which layers it collides.
class Layers {
public:
    static constexpr int Count = 32;
    static constexpr LayerMask CastDefault = ~(1 << 2);  // layer 2 is ignored by casts that name no layers

    static int Find(std::string_view name);        // its number; -1 when no layer has the name
    static int Get(std::string_view name);         // the same, but throws
    static LayerMask Mask(std::string_view name);  // a mask of that layer alone; 0 when no layer has the name
    static const std::string& NameOf(int layer);
    static void SetName(int layer, std::string name);

    static LayerMask CollidingWith(int layer);
    static bool Collide(int a, int b) { return CollidingWith(a).Contains(b & (Count - 1)); }
    static void SetCollide(int a, int b, bool collide);
};
