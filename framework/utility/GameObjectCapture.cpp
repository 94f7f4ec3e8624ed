/*
 * Takes a picture of an object by moving it in front of a switched-off camera far above the main
 * one, rendering by hand and copying the film into a texture. The object's pose, the world colour
 * and the film are each held by a scoped object, so leaving Capture puts back or frees them. The
 * overload with a position moves the camera first and then takes the same path.
 */
#include "framework/utility/GameObjectCapture.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/utility/Daylight.h"
#include "framework/utility/PoseKept.h"

namespace {

constexpr float MainCameraZ = -10;
constexpr float Aloft = 1000;  // above the main camera, where nobody looks

// One for all photographs. It goes with the scene in which the first was taken; then the next makes another.
Camera& GetPhotoCamera() {
    static Ref<Camera> photoCamera;
    if (photoCamera) return *photoCamera;
    const Camera* main = Camera::GetMain();
    if (!main) throw std::logic_error("Without a main camera there are no photographs");
    GameObject& object = GameObject::Make("PhotoCamera");
    object.GetTransform().SetPosition(main->GetTransform().GetPosition() + Vector3{0, Aloft, 0});
    photoCamera = &object.AddComponent<Camera>();
    // Switched off, so that it renders when Capture asks for it and not along with the other
    // cameras.
    photoCamera->SetEnabled(false);
    photoCamera->depth = main->depth;
    photoCamera->nearClipPlane = main->nearClipPlane;
    photoCamera->farClipPlane = main->farClipPlane;
    return *photoCamera;
}

}  // namespace

Rect GameObjectCapture::CalculateSpritesView(const GameObject& gameObject) {
    // Starts without a value instead of an empty Rect, which would stretch the union to the
    // origin.
    std::optional<Rect> view;
    for (const SpriteRenderer* renderer : gameObject.GetComponentsInChildren<SpriteRenderer>())
        if (renderer->sprite) view = view ? view->Union(renderer->GetBounds()) : renderer->GetBounds();
    return view.value_or(Rect());
}

Texture2D* GameObjectCapture::Capture(int width, int height, GameObject& gameObject, bool autoResize,
                                      float size, Vector2 offset, Color background) {
    Camera& camera = GetPhotoCamera();
    // The deleter frees the film on every way out, exceptions included, so its pixels must be
    // copied before the return.
    std::unique_ptr<RenderTexture, void (*)(Object*)> film(RenderTexture::Make(width, height), &DestroyNow);
    camera.targetTexture = film.get();
    camera.backgroundColor = background;

    Transform& transform = gameObject.GetTransform();
    PoseKept pose(transform);
    Vector3 stand = camera.GetTransform().GetPosition();
    if (autoResize) {
        Rect view = CalculateSpritesView(gameObject);
        // Moves the object, not the camera, by the way from the middle of its sprites to the
        // camera; its depth stays.
        transform.SetPosition(transform.GetPosition() + (Vector2(stand) - view.Center()));
        // The orthographic size is half the height shown. Sprites 4 wide and 2 high at an aspect
        // of 1 give max(2, 4) / 2 = 2, so the width just fits. An empty view leaves the size as it
        // was.
        if (view.width != 0 && view.height != 0)
            camera.orthographicSize = std::max(view.height, view.width / camera.GetAspect()) / 2;
    } else {
        transform.SetPosition(stand + Vector3(offset, 2));
        camera.orthographicSize = size;
    }
    const Daylight daylight;
    camera.Render();

    Texture2D* photograph = Texture2D::Make(width, height);
    photograph->SetName("photograph of" + gameObject.GetName());
    photograph->Copy(*film);
    return photograph;
}

Texture2D* GameObjectCapture::Capture(int width, int height, GameObject& gameObject, Vector2 position,
                                      bool autoResize, float size, Vector2 offset) {
    Transform& camera = GetPhotoCamera().GetTransform();
    PoseKept pose(camera);
    camera.SetPosition(Vector3(position, MainCameraZ));
    return Capture(width, height, gameObject, autoResize, size, offset);
}

void GameObjectCapture::Discard(Sprite* photograph) {
    if (!photograph) return;
    DestroyNow(photograph->GetTexture());
    DestroyNow(photograph);
}
