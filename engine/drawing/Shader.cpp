#include "engine/drawing/Shader.h"

#include <unordered_map>

Shader* Shader::Find(const std::string& name) {
    static std::unordered_map<std::string, Ref<Shader>> shaders;
    Ref<Shader>& shader = shaders[name];
    if (!shader) {
        shader = New<Shader>();
        shader->SetName(name);
        shader->readsWorldColor = name != Shader::Shining;
        shader->properties = {{PropertyToID("color"), Color::White()},
                              {PropertyToID("texture"), TextureSlot{}}};
    }
    return shader;
}
