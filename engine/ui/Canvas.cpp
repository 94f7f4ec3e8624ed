/*
 * Fits panels to the main camera. Enabled canvases stand in a shared list of bare pointers, which
 * OnDisabled must clear of a canvas before it goes away. FollowCameras refits them all, and each
 * is also fitted when enabled.
 */
#include "engine/ui/Canvas.h"

#include "engine/drawing/Camera.h"
#include "engine/objects/RectTransform.h"

namespace {
std::vector<Canvas*> canvases;
}

void Canvas::Describe(Description<Canvas>& type) {
    type.Extends<DrawnAsOne>()
        .Needs<RectTransform>()
        .SceneOnly("sortingLayerName", &Canvas::sortingLayerName)
        .SceneOnly("sortingOrder", &Canvas::sortingOrder)
        .SceneOnly("isInWorld", &Canvas::isInWorld);
}

void Canvas::OnEnabled() {
    DrawnAsOne::OnEnabled();
    canvases.push_back(this);
    FollowCamera();
}

void Canvas::OnDisabled() {
    DrawnAsOne::OnDisabled();
    std::erase(canvases, this);
}

void Canvas::FollowCameras() {
    for (Canvas* canvas : canvases) canvas->FollowCamera();
}

void Canvas::FollowCamera() {
    const Camera* camera = Camera::GetMain();
    const GameObject* parent = GetGameObject().GetParent();
    // A canvas inside another is placed by the outer one.
    if (isInWorld || !camera || (parent && parent->GetComponentInParent<Canvas>())) return;
    const Transform& eye = camera->GetTransform();
    // With an orthographicSize of 3.84, one canvas unit is 2 * 3.84 / 768 = 0.01 in the world.
    const float unit = 2 * camera->orthographicSize / ScreenHeight;
    // One unit beyond the near plane, so that the panel isn't clipped.
    const Vector3 before = camera->GetEye() + eye.GetRotation() * Vector3{0, 0, camera->nearClipPlane + 1};

    auto& place = static_cast<RectTransform&>(GetTransform());
    place.SetPivot({0.5f, 0.5f});
    place.SetSize({ScreenHeight * camera->GetAspect(), ScreenHeight});
    // Written only when different, so a camera at rest leaves the transform alone.
    if (place.GetPosition() != before) place.SetPosition(before);
    if (place.GetLocalRotation() != eye.GetRotation()) place.SetRotation(eye.GetRotation());
    if (place.GetLocalScale() != Vector3{unit, unit, unit}) place.SetLocalScale({unit, unit, unit});
}
