#pragma once
#include "engine/drawing/Camera.h"

class Material;

// Coloured light for all that its camera sees: one material tints the picture, another lays it over that once
// more.
class FakeLight2D : public Component, public IPictureEffect {
public:
    static constexpr TypeName Stored{"Core", "FakeLight2D"};
    static void Describe(Description<FakeLight2D>& type);
    void OnEnabled() override;
    void OnDisabled() override;
    RenderTexture& GetFilm() override;
    void LayOver(RenderTexture* picture) override;

    Ref<Material> BlitMaterial, ColorMaterial;
    Color darkColor = Color::White();  // kept for whoever will read it

private:
    Ref<Camera> cam;
    Ref<RenderTexture> mainTex;
};
