/*
 * Shows the face of somebody near as a picture on the object's own sprite renderer. At each look
 * OnUpdate takes the old picture down, checks that the object is in the main camera's view, lets
 * FindFace choose a head and passes the result of TakePicture to Show.
 */
#include "framework/effects/Reflection.h"

#include "engine/drawing/Drawing.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/time/Time.h"
#include "framework/characters/CharacterController.h"
#include "framework/effects/CameraCapture.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/GameObjectCapture.h"
#include "serializer/WithoutSavedForm.h"

constexpr float Interval = 0.08f;  // between two looks
constexpr float Sharpness = 1.5f;

void Reflection::Describe(Description<Reflection>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("cam", &Reflection::cam)
        .SceneOnly("size", &Reflection::size)
        .SceneOnly("reach", &Reflection::reach);
}

void Reflection::OnUpdate() {
    if (!cam || !Drawing::IsOpen() || !Time::HasCome(nextLook)) return;
    nextLook = Time::In(Interval);
    Show(nullptr);  // it must not see itself
    if (const SpriteRenderer* face = IsInSight() ? FindFace() : nullptr) Show(TakePicture(*face));
}

bool Reflection::IsInSight() const {
    const Camera* main = Camera::GetMain();
    if (!main) return false;
    const Rect view = main->GetView();
    // Only the sideways distance counts: with a view 16 wide and a size.x of 2, centres less than
    // 9 apart overlap.
    return std::abs(view.Center().x - GetTransform().GetPosition().x) < (view.width + size.x) / 2;
}

// Whoever sits before it is there for the mirror.
const SpriteRenderer* Reflection::FindFace() const {
    const SpriteRenderer* nearest = nullptr;
    // No candidate can reach this start value, since each is under reach before at most one more
    // reach is added.
    float least = 2 * reach;
    for (const auto* person : FindComponents<CharacterController>(Scene::GetOpen(), false)) {
        const SpriteRenderer* head = person->head;
        if (!head) continue;
        float away = std::abs(head->GetTransform().GetPosition().x - GetTransform().GetPosition().x);
        if (away >= reach) continue;
        // With a reach of 3, somebody standing right before it counts as 3 away and loses to a
        // sitter at 2.9.
        if (person->state != CharacterState::Sitting) away += reach;
        if (away >= least) continue;
        nearest = head;
        least = away;
    }
    return nearest;
}

Sprite* Reflection::TakePicture(const SpriteRenderer& face) {
    Transform& eye = cam->GetTransform();
    const Vector2 middle = face.GetTransform().GetPosition();
    eye.SetPosition({middle.x, middle.y, eye.GetPosition().z});
    // A size of 1 x 2 gives 100 x 200, which Sharpness raises to 150 x 300 pixels.
    const Vector2 pixels = size * static_cast<float>(ModuleCameraCapture::DEFAULT_PIXELS_PER_UNIT);
    return ModuleCameraCapture(cam).Capture(static_cast<int>(pixels.x), static_cast<int>(pixels.y),
                                            ColorFormat::RGBA32, Sharpness);
}

void Reflection::Show(Sprite* newPicture) {
    if (auto* glass = GetComponent<SpriteRenderer>()) glass->sprite = newPicture;
    // The old picture is discarded only after the glass has let go of it.
    GameObjectCapture::Discard(std::exchange(picture, Ref<Sprite>(newPicture)));
}
