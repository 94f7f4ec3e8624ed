/*
 * Gives each material its own copy of its shader's properties, looked up by id. The copy is made
 * after loading, or in Make for one that a program creates. From then on values are read through
 * Find and changed through Set, so a change stays with this material.
 */
#include "engine/drawing/Material.h"

#include "engine/drawing/Texture2D.h"

void Material::Describe(Description<Material>& type) {
    type.Extends<Object>()
        .SceneOnly("shader", &Material::authoredShader)
        .SceneOnly("color", &Material::authoredColor);
}

void Material::OnAfterDeserialize() {
    if (shader || authoredShader.empty()) return;  // made by a program
    shader = Shader::Find(authoredShader);
    // Must come before Set, which only changes properties that are already there.
    values = shader->properties;
    Set(Shader::PropertyToID("color"), authoredColor);
    authored = values;
}

Material* Material::Make(Shader& shader, std::string name) {
    Material* material = New<Material>();
    material->SetName(std::move(name));
    material->shader = &shader;
    material->values = shader.properties;
    return material;
}

const ShaderValue* Material::Find(int property) const {
    auto found = std::ranges::find(values, property, &ShaderProperty::id);
    return found == values.end() ? nullptr : &found->value;
}

// An unknown property, or a value of another type than the one it holds, is passed over silently.
void Material::Set(int property, ShaderValue value) {
    auto found = std::ranges::find(values, property, &ShaderProperty::id);
    if (found != values.end() && found->value.index() == value.index()) found->value = std::move(value);
}

Color Material::TintOf(const Material* material) {
    if (!material) return worldColor;
    // At darkness 0 the material keeps its own colour, at 1 it is multiplied by the full world
    // colour, and between them by a blend of white and that.
    const float darkness = material->shader ? material->shader->darkness : 1;
    return material->GetColor() * Lerp(Color::White(), worldColor, darkness);
}

Color Material::GetColor() const {
    auto* value = Find(Shader::PropertyToID("color"));
    auto* color = value ? std::get_if<Color>(value) : nullptr;
    return color ? *color : Color::White();
}

Texture2D* Material::GetTexture() const {
    auto* value = Find(Shader::PropertyToID("texture"));
    auto* slot = value ? std::get_if<TextureSlot>(value) : nullptr;
    return slot ? As<Texture2D>(slot->texture.Get()) : nullptr;
}
