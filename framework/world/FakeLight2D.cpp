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
    Release();
}

void FakeLight2D::Release() {
    DestroyNow(mainTex);
    DestroyNow(effectTex);
}

RenderTexture& FakeLight2D::GetFilm() {
    const Vector2Int screen = Drawing::GetScreenSize();
    if (!mainTex || mainTex->GetWidth() != screen.x || mainTex->GetHeight() != screen.y) {
        Release();
        mainTex = RenderTexture::Make(screen.x, screen.y);
        effectTex = RenderTexture::Make(screen.x, screen.y);
    }
    return *mainTex;
}

void FakeLight2D::Develop() {
    CopyPicture(*mainTex, effectTex);  // no picture can be drawn onto itself
    if (ColorMaterial) CopyPicture(*effectTex, mainTex, ColorMaterial);
    if (BlitMaterial) CopyPicture(*effectTex, mainTex, BlitMaterial);
}
