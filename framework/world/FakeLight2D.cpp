/*
 * Registers itself as the effect of the camera on its object, lends it a texture as large as the
 * screen, and copies that texture to the target through each material that is set. LayOver reads
 * what GetFilm made, so GetFilm has to come first.
 */
#include "framework/world/FakeLight2D.h"

#include "engine/drawing/Drawing.h"
#include "engine/drawing/Material.h"

void FakeLight2D::Describe(Description<FakeLight2D>& type) {
    type.Extends<Component>()
        .Saved("BlitMaterial", &FakeLight2D::BlitMaterial)
        .Saved("ColorMaterial", &FakeLight2D::ColorMaterial)
        .Saved("darkColor", &FakeLight2D::darkColor);
}

void FakeLight2D::OnEnabled() {
    cam = GetComponent<Camera>();
    if (cam) cam->effect = this;
}

void FakeLight2D::OnDisabled() {
    if (cam) cam->effect = nullptr;
    DestroyNow(mainTex);
}

RenderTexture& FakeLight2D::GetFilm() {
    const Vector2Int screen = Drawing::GetScreenSize();
    if (!mainTex || mainTex->GetWidth() != screen.x || mainTex->GetHeight() != screen.y) {
        DestroyNow(mainTex);
        mainTex = RenderTexture::Make(screen.x, screen.y);
    }
    return *mainTex;
}

void FakeLight2D::LayOver(RenderTexture* picture) {
    if (ColorMaterial) CopyPicture(*mainTex, picture, ColorMaterial);
    // This copy starts from the film again, not from the tinted result.
    if (BlitMaterial) CopyPicture(*mainTex, picture, BlitMaterial);
}
