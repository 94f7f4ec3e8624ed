/*
 * Keeps one shader for each name and makes it when its entry is empty, white and without a
 * texture; the name decides how much of the world's darkness it takes.
 */
#include "engine/drawing/Shader.h"

#include <unordered_map>

Shader* Shader::Find(const std::string& name) {
    static std::unordered_map<std::string, Ref<Shader>> shaders;
    Ref<Shader>& shader = shaders[name];
    if (!shader) {
        shader = New<Shader>();
        shader->SetName(name);
        if (name == Shining) shader->darkness = 0;
        if (name == Moonlit) shader->darkness = 0.5f;
        shader->properties = {{PropertyToID("color"), Color::White()},
                              {PropertyToID("texture"), TextureSlot{}}};
    }
    return shader;
}
