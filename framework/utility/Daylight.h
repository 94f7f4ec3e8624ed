#pragma once
#include <utility>

#include "engine/drawing/Material.h"

// By night, too, pictures of the world are taken by day: what shows them grows dark by itself.
class Daylight {
public:
    Daylight() : night(std::exchange(Material::worldColor, Color::White())) {}
    ~Daylight() { Material::worldColor = night; }
    Daylight(const Daylight&) = delete;

private:
    Color night;
};
