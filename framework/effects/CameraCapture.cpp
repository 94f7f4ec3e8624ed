/*
 * Renders what a camera sees into a texture and puts it as a sprite on a draggable.
 * CameraCapture::Capture hides the draggable and itself, takes the picture's size from the sprite
 * it replaces, aims the camera if asked to, and lets ModuleCameraCapture render. The new sprite is
 * noted in photos and, when there is a RoomManager, in the saved world's assets.
 */
#include "framework/effects/CameraCapture.h"

#include <deque>

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/ContextMenu.h"
#include "framework/core/Draggable.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/Daylight.h"

namespace {

// Out of sight for as long as one lives, but still in the hand that holds it.
class Hidden {
public:
    explicit Hidden(const GameObject& object) : renderers(object.GetComponentsInChildren<Renderer>()) {
        // What was disabled already is left off the list, or the destructor would switch it on.
        std::erase_if(renderers, [](const Renderer* renderer) { return !renderer->IsEnabled(); });
        for (Renderer* renderer : renderers) renderer->SetEnabled(false);
    }
    ~Hidden() {
        for (Renderer* renderer : renderers) renderer->SetEnabled(true);
    }
    // A copy would enable the renderers at its own end, while the first one still wants them
    // hidden.
    Hidden(const Hidden&) = delete;

private:
    std::vector<Renderer*> renderers;
};

bool IsShown(const Sprite& sprite) {
    return FindComponent<SpriteRenderer>(
        Scene::GetOpen(), [&](const SpriteRenderer& renderer) { return renderer.sprite == &sprite; });
}

}  // namespace

Sprite* ModuleCameraCapture::Capture(int width, int height, ColorFormat format, float quality) {
    if (!cam) {
        Log::Error("ModuleCameraCapture has no Camera refference!");
        return nullptr;
    }
    // At quality 1.5 a picture of 200 x 100 gets 300 x 150 pixels. The sprite below then gets 100
    // * 1.5 = 150 pixels per unit, so it still measures 2 x 1 units.
    const auto scaled = [quality](int size) { return static_cast<int>(static_cast<float>(size) * quality); };
    Texture2D* photo = Texture2D::Make(scaled(width), scaled(height));
    std::unique_ptr<RenderTexture, void (*)(Object*)> film(
        RenderTexture::Make(photo->GetWidth(), photo->GetHeight(), format), &DestroyNow);
    cam->targetTexture = film.get();
    const Daylight daylight;
    // A deque grows without moving its elements, which a Hidden does not allow.
    std::deque<Hidden> buttons;  // that somebody is asked with
    for (const auto* ring : FindComponents<ContextMenu>(Scene::GetOpen(), false))
        if (ring->isOpen || ring->IsMoving()) buttons.emplace_back(ring->GetGameObject());
    cam->Render();
    // The film is destroyed at the end of this method, so the camera must let go of it.
    cam->targetTexture = nullptr;
    photo->Copy(*film);
    const Vector2 size{static_cast<float>(photo->GetWidth()), static_cast<float>(photo->GetHeight())};
    return Sprite::Make(*photo, Rect::Between({}, size), {0.5f, 0.5f}, DEFAULT_PIXELS_PER_UNIT * quality);
}

void CameraCapture::Describe(Description<CameraCapture>& type) {
    type.Extends<Component>()
        .Saved("cam", &CameraCapture::cam)
        .SceneOnly("seesWhatIsSeen", &CameraCapture::seesWhatIsSeen)
        .Designers("Capture", &CameraCapture::Capture);
}

void CameraCapture::OnCreated() {
    if (!cam) return Log::Warning(GetTypeName() + " no camera defined on " + GetName(), this);
    cam->SetEnabled(false);  // or it would draw on the screen
    captureModule = ModuleCameraCapture(cam);
}

void CameraCapture::Capture(Draggable* draggable, ColorFormat format, float quality) {
    if (!draggable) return;  // it was carried away
    GameObject& object = draggable->GetGameObject();
    auto* renderer = object.GetComponentInChildren<SpriteRenderer>(true);
    if (!renderer || !renderer->sprite)
        return Log::Warning(GetTypeName() + " missing SpriteRenderer on draggable: " + object.GetName(),
                            this);

    // Their destructors show both again at every return below, also when no photo was made.
    const Hidden frame(object), itself(GetGameObject());
    const Ref<Sprite> replaced = renderer->sprite;
    // The size at quality 1: a photo of 300 x 150 pixels at 150 per unit gives 200 x 100 again, so
    // a photo of a photo does not grow.
    const Vector2 size = replaced->GetRectangle().Size() *
                         (ModuleCameraCapture::DEFAULT_PIXELS_PER_UNIT / replaced->GetPixelsPerUnit());
    if (seesWhatIsSeen) Aim(size.x / size.y);
    Sprite* photo =
        captureModule.Capture(static_cast<int>(size.x), static_cast<int>(size.y), format, quality);
    if (!photo) return;
    photos.emplace_back(photo);
    renderer->sprite = photo;
    // This has to follow the swap, or IsShown could find the old sprite on this very renderer.
    Release(replaced);
    if (auto* rooms = ManagerRunner::Find<RoomManager>()) {  // what hangs in a room goes with it
        auto& assets = rooms->GetSavedWorld().assets;
        assets.Own(*photo);
        assets.Own(*photo->GetTexture());
    }
}

void CameraCapture::Aim(float aspect) const {
    const Camera* eye = Camera::GetMain();
    if (!eye || !cam) return;
    const Rect view = eye->GetView();
    // Half the height that holds the whole view. A view of 16 x 9 needs 16 / 2 = 8 at aspect 1,
    // but at aspect 2 the height decides: max(8, 9) / 2 = 4.5.
    cam->orthographicSize = std::max(view.width / aspect, view.height) / 2;
    // While the panel of people is open, the view reaches below the ground.
    const auto* rooms = ManagerRunner::Find<RoomManager>();
    const Room* room = rooms ? rooms->GetCurrentRoom() : nullptr;
    const float lowest = room ? std::max(view.y, room->LowerLimit) : view.y;
    Transform& place = cam->GetTransform();
    // The centre lies half a height above lowest, which puts the lower edge exactly there.
    place.SetPosition({view.Center().x, lowest + cam->orthographicSize, place.GetPosition().z});
}

void CameraCapture::Release(Sprite* replaced) {
    // The order of the two tests matters: a sprite that is still shown stays in photos, so a later
    // release can find it. A sprite that is not in photos is not destroyed here.
    if (IsShown(*replaced) || std::erase(photos, replaced) == 0) return;
    DestroyNow(replaced->GetTexture());
    DestroyNow(replaced);
}
