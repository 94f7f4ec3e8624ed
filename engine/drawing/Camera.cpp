/*
 * Draws what each camera sees, and converts between screen and world. ToPicture gives the matrix
 * from world to pixels, and DrawThings sends the renderers through a Brush with it, in the order
 * it is given. With an effect, Render goes through a film first: the room is drawn there, copied
 * to the real target and changed by the effect, and the rest is drawn on top. Positions count
 * upwards from the lower left corner; the screen's rows don't, so several steps turn y around for
 * it.
 */
#include "engine/drawing/Camera.h"

#include "engine/Log.h"
#include "engine/drawing/Brush.h"
#include "engine/drawing/Device.h"
#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"
#include "engine/objects/Transform.h"

namespace {

std::vector<Camera*> cameras;

// What is tilted towards the camera is seen as far as it lies behind the near plane. The surface of a liquid
// rises and falls by that: it is cut along a line that is level, however its glass is held.
HalfPlane CutByPlane(const Affine& place, float distance) {
    const Vector2 x = place.x, y = place.y;
    // Solves for the depth at a point of the picture. With x = (1, 0, 0), y = (0, 1, 0.5), a
    // translation of (0, 0, 1) and a distance of 0.3, the slope is (0, 0.5) and the start 0.7: the
    // cut runs at height -1.4.
    const Vector2 slope = (Vector2{y.y, -y.x} * place.x.z + Vector2{-x.y, x.x} * place.y.z) / x.Cross(y);
    return {slope, place.translation.z - slope.Dot(place.translation) - distance};
}

void DrawThings(const Camera& camera, std::span<Renderer* const> things, const Affine& toPicture,
                float height) {
    const float z = camera.GetTransform().GetPosition().z;
    // Its destructor hands over the last triangles, so everything is drawn when this function
    // returns, before the caller changes target or clipping.
    Brush brush(toPicture, height);
    for (const Renderer* renderer : things) {
        if (!camera.cullingMask.Contains(renderer->GetGameObject().layer)) continue;
        const Affine& place = renderer->GetTransform().GetMatrix();
        std::optional<HalfPlane> seen;
        // Flat things are shown or left out as a whole, by near and far plane. Tilted ones are
        // only cut at the near plane.
        if (place.x.z != 0 || place.y.z != 0) {
            seen = CutByPlane(toPicture * place, camera.nearClipPlane);
        } else {
            const float distance = renderer->GetDepth() - z;
            if (distance < camera.nearClipPlane || distance > camera.farClipPlane) continue;
        }
        // Set for flat things too: none ends the cut of the thing before.
        brush.CutAt(seen);
        Guarded(renderer, [&] { renderer->Draw(brush); });
    }
}

}  // namespace

void Camera::Describe(Description<Camera>& type) {
    type.Extends<Component>()
        .SceneOnly("orthographicSize", &Camera::orthographicSize)
        .SceneOnly("nearClipPlane", &Camera::nearClipPlane)
        .SceneOnly("farClipPlane", &Camera::farClipPlane)
        .SceneOnly("depth", &Camera::depth)
        .SceneOnly("cullingMask", &Camera::cullingMask)
        .SceneOnly("backgroundColor", &Camera::backgroundColor);
}

void Camera::OnEnabled() { cameras.push_back(this); }
void Camera::OnDisabled() { std::erase(cameras, this); }

const std::vector<Camera*>& Camera::GetAll() {
    // Depths are public and may change at any time, so the order is checked at each call. Being
    // stable, the sort leaves cameras of equal depth in the order in which they were enabled.
    if (!std::ranges::is_sorted(cameras, {}, &Camera::depth))
        std::ranges::stable_sort(cameras, {}, &Camera::depth);
    return cameras;
}

Camera* Camera::GetMain() {
    for (Camera* camera : GetAll())
        if (!camera->targetTexture) return camera;
    return nullptr;
}

Vector2 Camera::GetTargetSize() const {
    if (targetTexture)
        return {static_cast<float>(targetTexture->GetWidth()),
                static_cast<float>(targetTexture->GetHeight())};
    Vector2Int screen = Drawing::GetScreenSize();
    return {static_cast<float>(screen.x), static_cast<float>(screen.y)};
}

Rect Camera::GetPixels() const {
    return Rect::Between(viewport.Min() * GetTargetSize(), viewport.Max() * GetTargetSize());
}

float Camera::GetAspect() const { return GetPixels().width / GetPixels().height; }

Vector3 Camera::GetEye() const {
    return GetTransform().GetPosition() + GetTransform().GetRotation() * Vector3(lensShift);
}

Rect Camera::GetView() const {
    float height = 2 * orthographicSize;
    return Rect::Around(GetEye(), {height * GetAspect(), height});
}

Vector3 Camera::ScreenToWorld(Vector2 screen) const {
    // World units per pixel: a size of 3.84 on 768 pixels gives 0.01, so 100 pixels beside the
    // middle are 1 unit. The result lies at the depth of the eye.
    Vector2 fromMiddle = (screen - GetPixels().Center()) * (2 * orthographicSize / GetPixels().height);
    return GetEye() + GetTransform().GetRotation() * Vector3(fromMiddle);
}

Vector2 Camera::WorldToScreen(Vector3 world) const {
    Vector3 seen = GetTransform().GetRotation().Inverse() * (world - GetEye());
    return GetPixels().Center() + Vector2(seen) * (GetPixels().height / (2 * orthographicSize));
}

Affine Camera::ToPicture() const {
    Quaternion turnBack = GetTransform().GetRotation().Inverse();
    Vector2 middle = GetPixels().Center();
    float scale = GetPixels().height / (2 * orthographicSize), upwards = scale;
    if (!targetTexture) {  // the screen's rows go downwards
        upwards = -scale;
        middle.y = GetTargetSize().y - middle.y;
    }
    // Depth keeps its scale of 1, because CutByPlane compares it with the near plane in world
    // units.
    auto axis = [&](Vector3 world) { return turnBack * world * Vector3{scale, upwards, 1}; };
    Affine toPicture{axis({1, 0, 0}), axis({0, 1, 0}), axis({0, 0, 1}), {}};
    // Puts the eye on the middle of the picture, at depth 0.
    toPicture.translation = Vector3(middle) - toPicture.Axis(GetEye());
    return toPicture;
}

void Camera::Render() {
    if (!effect) return DrawPicture();
    const Ref<RenderTexture> target = targetTexture;
    RenderTexture& film = effect->GetFilm();
    // Sizes and the direction of rows follow from targetTexture, so the film has to stand in for
    // it while the room is drawn, and must be gone before the rest is.
    targetTexture = &film;
    DrawPicture();
    targetTexture = target;
    CopyPicture(film, target);
    Guarded(this, [&] { effect->LayOver(target); });
    const DrawingTarget picture(target);  // menus keep their own colours
    DrawThings(*this, DrawOrder::OverRoom(), ToPicture(), GetTargetSize().y);
}

void Camera::DrawPicture() const {
    SDL_Renderer* device = Device::Get();
    const DrawingTarget target(targetTexture);
    // Clearing doesn't blend, so the colour is multiplied by its alpha here: (1, 0.5, 0) at 0.5
    // becomes (0.5, 0.25, 0).
    Color32 clear = backgroundColor * Color{backgroundColor.a, backgroundColor.a, backgroundColor.a, 1};
    SDL_SetRenderDrawColor(device, clear.r, clear.g, clear.b, clear.a);
    SDL_RenderClear(device);
    const Rect pixels = GetPixels();
    // The clip counts from the top on the screen: the lower half of 600 rows ends at height 300
    // and starts at row 300.
    const float top = targetTexture ? pixels.y : GetTargetSize().y - pixels.Max().y;
    const SDL_Rect clip{static_cast<int>(pixels.x), static_cast<int>(top), static_cast<int>(pixels.width),
                        static_cast<int>(pixels.height)};
    SDL_RenderSetClipRect(device, viewport == Rect{0, 0, 1, 1} ? nullptr : &clip);
    DrawWorld();
    SDL_RenderSetClipRect(device, nullptr);
}

void Camera::DrawWorld() const {
    DrawThings(*this, effect ? DrawOrder::InRoom() : DrawOrder::BackToFront(), ToPicture(),
               GetTargetSize().y);
}

void CopyPicture(RenderTexture& from, RenderTexture* to, const Material* through) {
    SDL_Renderer* device = Device::Get();
    SDL_Texture* picture = Device::Upload(from).texture;
    const Color32 color = through ? through->GetColor() : Color::White();
    const DrawingTarget target(to);
    SDL_SetTextureBlendMode(picture, through ? SDL_BLENDMODE_BLEND : SDL_BLENDMODE_NONE);
    SDL_SetTextureColorMod(picture, color.r, color.g, color.b);
    SDL_SetTextureAlphaMod(picture, color.a);
    // The screen's rows go downwards.
    SDL_RenderCopyEx(device, picture, nullptr, nullptr, 0, nullptr, to ? SDL_FLIP_NONE : SDL_FLIP_VERTICAL);
    // These modes stay with the texture, and a Brush that draws it later doesn't set them.
    SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureColorMod(picture, 255, 255, 255);
    SDL_SetTextureAlphaMod(picture, 255);
}
