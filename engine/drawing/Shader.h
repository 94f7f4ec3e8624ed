#pragma once
#include <variant>

#include "engine/math/Color.h"
#include "engine/objects/Object.h"

class Texture;

struct TextureSlot {
    Ref<Texture> texture;
    Vector2 offset, scale{1, 1};
    friend bool operator==(const TextureSlot&, const TextureSlot&) = default;
};
using ShaderValue = std::variant<Color, Vector4, float, TextureSlot>;

struct ShaderProperty {
    int id;
    ShaderValue value;
    friend bool operator==(const ShaderProperty&, const ShaderProperty&) = default;
};

// A way of drawing. All draw as sprites do: tinted by their colour, and most by that of the world.
class Shader : public Object {
public:
    static constexpr std::string_view Shining = "Sprites/Shining";  // as bright by night as by day
    static constexpr std::string_view Moonlit = "Sprites/Moonlit";  // half as dark as the rest

    static void Describe(Description<Shader>& type) { type.Extends<Object>(); }

    static Shader* Find(const std::string& name);  // one that nobody knows still keeps its name
    static constexpr int PropertyToID(std::string_view name) { return GetInt32Hash(name); }  // saved

    std::vector<ShaderProperty> properties;
    float darkness = 1;  // the share that it takes of the world's
};
