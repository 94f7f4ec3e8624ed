#include "engine/drawing/Camera.h"

#include "engine/Log.h"
#include "engine/drawing/Brush.h"
#include "engine/drawing/Device.h"
#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Renderer.h"
#include "engine/objects/Transform.h"

namespace {
std::vector<Camera*> cameras;
}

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

float Camera::GetAspect() const { return GetTargetSize().x / GetTargetSize().y; }

Rect Camera::GetView() const {
    float height = 2 * orthographicSize;
    return Rect::Around(GetTransform().GetPosition(), {height * GetAspect(), height});
}

Vector3 Camera::ScreenToWorld(Vector2 screen) const {
    Vector2 fromMiddle = (screen - GetTargetSize() / 2) * (2 * orthographicSize / GetTargetSize().y);
    return GetTransform().GetPosition() + GetTransform().GetRotation() * Vector3(fromMiddle);
}

Vector2 Camera::WorldToScreen(Vector3 world) const {
    Vector3 seen = GetTransform().GetRotation().Inverse() * (world - GetTransform().GetPosition());
    return GetTargetSize() / 2 + Vector2(seen) * (GetTargetSize().y / (2 * orthographicSize));
}

Affine Camera::ToPicture() const {
    Quaternion turnBack = GetTransform().GetRotation().Inverse();
    float scale = GetTargetSize().y / (2 * orthographicSize);
    float upwards = targetTexture ? scale : -scale;  // the screen's rows go downwards
    auto axis = [&](Vector3 world) { return turnBack * world * Vector3{scale, upwards, 1}; };
    Affine toPicture{axis({1, 0, 0}), axis({0, 1, 0}), axis({0, 0, 1}), {}};
    toPicture.translation = Vector3(GetTargetSize() / 2) - toPicture.Axis(GetTransform().GetPosition());
    return toPicture;
}

void Camera::Render() {
    SDL_Renderer* device = Device::Get();
    SDL_SetRenderTarget(device, targetTexture ? Device::Upload(*targetTexture) : nullptr);
    Color32 clear = backgroundColor * Color{backgroundColor.a, backgroundColor.a, backgroundColor.a, 1};
    SDL_SetRenderDrawColor(device, clear.r, clear.g, clear.b, clear.a);
    SDL_RenderClear(device);

    float z = GetTransform().GetPosition().z;
    Brush brush(ToPicture(), GetTargetSize().y);
    for (const Renderer* renderer : DrawOrder::BackToFront()) {
        float distance = renderer->GetDepth() - z;
        if (distance < nearClipPlane || distance > farClipPlane) continue;
        if (cullingMask.Contains(renderer->GetGameObject().layer))
            Guarded(renderer, [&] { renderer->Draw(brush); });
    }
}
