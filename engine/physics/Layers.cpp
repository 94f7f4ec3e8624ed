/*
 * Keeps one table of 32 layers, each with a name and a mask of the layers it collides with.
 * Lookups by number go through At, which wraps them, so 33 lands on 1.
 */
#include "engine/physics/Layers.h"

#include <array>
#include <stdexcept>

namespace {

struct Layer {
    std::string name;
    LayerMask collidesWith = AllLayers;
};

std::array<Layer, Layers::Count>& Table() {
    // Built on the first call. Only layer 0 has a name; the others start unnamed, and all collide
    // with all.
    static std::array<Layer, Layers::Count> table{{{"Default"}}};
    return table;
}

// An object's layer may come from a file: any number is one.
Layer& At(int layer) { return Table()[layer & (Layers::Count - 1)]; }

void Set(LayerMask& mask, int layer, bool on) {
    mask.value = on ? mask.value | 1 << layer : mask.value & ~(1 << layer);
}

}  // namespace

int Layers::Find(std::string_view name) {
    // Unnamed layers hold an empty name, so an empty search would otherwise find the first of
    // them. Of two equal names the lower number wins.
    for (int layer = 0; layer < Count; ++layer)
        if (!name.empty() && At(layer).name == name) return layer;
    return -1;
}

int Layers::Get(std::string_view name) {
    int layer = Find(name);
    if (layer < 0) throw std::invalid_argument("There is no layer " + std::string(name));
    return layer;
}

LayerMask Layers::Mask(std::string_view name) {
    int layer = Find(name);
    return layer < 0 ? 0 : 1 << layer;
}

const std::string& Layers::NameOf(int layer) { return At(layer).name; }
void Layers::SetName(int layer, std::string name) { At(layer).name = std::move(name); }

LayerMask Layers::CollidingWith(int layer) { return At(layer).collidesWith; }

// Written on both sides, so that the order of the two does not matter: for 3 and 5, bit 5 changes
// in layer 3 and bit 3 in layer 5.
void Layers::SetCollide(int a, int b, bool collide) {
    Set(At(a).collidesWith, b, collide);
    Set(At(b).collidesWith, a, collide);
}
