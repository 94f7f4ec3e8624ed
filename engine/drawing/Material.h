#pragma once
#include "engine/drawing/Shader.h"

// A shader with values for its properties.
class Material : public Object {
public:
    struct Keyword {
        std::string name;
        bool isEnabled = true;
    };

    static void Describe(Description<Material>& type);
    void OnAfterDeserialize();
    static Material* Make(Shader& shader, std::string name);

    Shader* GetShader() const { return shader; }
    const std::vector<ShaderProperty>& GetValues() const { return values; }
    const ShaderValue* Find(int property) const;           // none when the shader has no such property
    void Set(int property, ShaderValue value);             // ignored when the shader has no such property
    bool IsChanged() const { return values != authored; }  // it looks unlike its asset file

    // What things in the world are tinted with, whether they have a material or not.
    static Color TintOf(const Material* material);
    static inline Color worldColor = Color::White();  // multiplied into all of them: darker at night

    Color GetColor() const;
    Texture2D* GetTexture() const;  // none, or what is no picture

    std::vector<Keyword> keywords;
    int renderQueue = 3000;
    bool enableInstancing = false;

private:
    Ref<Shader> shader;
    Text authoredShader;  // its name, in an asset file
    Color authoredColor = Color::White();
    std::vector<ShaderProperty> values, authored;
};
