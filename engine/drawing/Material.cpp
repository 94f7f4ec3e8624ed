#include "engine/drawing/Material.h"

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

void Material::Set(int property, ShaderValue value) {
    auto found = std::ranges::find(values, property, &ShaderProperty::id);
    if (found != values.end() && found->value.index() == value.index()) found->value = std::move(value);
}

Color Material::GetColor() const {
    auto* value = Find(Shader::PropertyToID("color"));
    auto* color = value ? std::get_if<Color>(value) : nullptr;
    return color ? *color : Color::White();
}
