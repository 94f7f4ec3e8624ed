#include "engine/drawing/Camera.h"

#include "engine/drawing/Drawing.h"
#include "engine/objects/Transform.h"

namespace {
std::vector<Camera*> cameras;  // those that are on, in the order in which they draw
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

Camera* Camera::GetMain() {
    for (Camera* camera : cameras)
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
