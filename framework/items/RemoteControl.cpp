/*
 * Lets a finger drive a toy with four buttons that hang before the camera. Init finds the toy
 * among the parents and hides the control; Toggle then moves it over to the camera and listens, or
 * gives it back to the toy. The buttons pass a direction on and start or stop the toy, and a press
 * beside the control switches it off. While no button is held, UncoverToy may slide the control to
 * the other edge of the picture.
 */
#include "framework/items/RemoteControl.h"

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/time/Calls.h"
#include "engine/time/Tween.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"

constexpr float BeforeCamera = 10;
// Also the time that UncoverToy is put off, after the control appears and after a release.
constexpr float CameraDuration = 1;
constexpr float AsideDuration = 0.3f;

void RemoteControl::Describe(Description<RemoteControl>& type) {
    type.Extends<Component>()
        .Saved("left", &RemoteControl::left)
        .Saved("right", &RemoteControl::right)
        .Saved("up", &RemoteControl::up)
        .Saved("down", &RemoteControl::down)
        .Saved("mainCameraPos", &RemoteControl::mainCameraPos)
        .Saved("spriteRenderer", &RemoteControl::spriteRenderer)
        .Saved("clickSound", &RemoteControl::clickSound)
        .Designers("PlayClickSound", &RemoteControl::PlayClickSound);
}

void RemoteControl::Init() {
    // This has to happen while the control still hangs under its toy: once Toggle has moved it to
    // the camera, the search would miss it.
    remoteToy = GetGameObject().GetComponentInParent<IRemoteControlledToy>(true);
    if (!remoteToy) Log::Warning(GetTypeName() + " has no accessible toy to control.", this);
    GetGameObject().SetActive(false);
}

void RemoteControl::Toggle(bool enable) {
    GetGameObject().SetActive(enable);
    Listen(enable);
    IRemoteControlledToy* toy = remoteToy;
    if (enable) {
        Camera* camera = Camera::GetMain();
        if (camera) GetTransform().SetParent(&camera->GetTransform());
        GetTransform().SetLocalPosition({mainCameraPos.x, mainCameraPos.y, BeforeCamera});
        if (auto* rooms = ManagerRunner::Find<RoomManager>(); rooms && toy) {
            const Vector3 at = toy->GetTransform().GetPosition();
            rooms->TweenCamera(at.x, at.y, true, CameraDuration, false);
        }
        // Waits until the camera has arrived, because only then is it clear whether the control
        // covers the toy.
        CallLater(this, &RemoteControl::UncoverToy, CameraDuration);
    } else if (toy) {
        toy->StopMoving();
        // A slide that is still running would go on writing the position that is set below.
        KillTweens(GetTransform());
        GetTransform().SetParent(&toy->GetTransform());
        GetTransform().SetLocalPosition({});
        toy->EnableDraggableComponent();
    } else {
        // The control hangs on the camera while it is shown, so it stays behind when the toy goes
        // and has to remove itself.
        Destroy(&GetGameObject());  // its toy went with a room
    }
}

void RemoteControl::Listen(bool listens) {
    // Switching on and off take the same way, so whatever was added is also removed. A button that
    // is not set is left out.
    auto listen = [&](Clickable* button, auto press) {
        if (!button) return;
        button->onPointerDown.Toggle({this, press}, listens);
        button->onPointerUp.Toggle({this, &RemoteControl::Release}, listens);
    };
    listen(left, &RemoteControl::Press<Directions::Left>);
    listen(right, &RemoteControl::Press<Directions::Right>);
    listen(up, &RemoteControl::Press<Directions::Up>);
    listen(down, &RemoteControl::Press<Directions::Down>);
    auto* input = ManagerRunner::Find<InputManager>();
    if (!input) return;
    input->pointerDown.Toggle({this, &RemoteControl::InputManager_OnPointerDown}, listens);
    if (listens) {
        input->shouldIgnoreIInput += {this, &RemoteControl::IsBehindToy};
    } else {
        input->shouldIgnoreIInput -= {this, &RemoteControl::IsBehindToy};
    }
}

// The toy itself answers no finger as long as it is driven. One that is on it means nobody else.
bool RemoteControl::IsBehindToy(IInput* touched, Vector2 at) {
    // True makes the input pass over what was touched: something within the toy's collider that
    // belongs neither to the toy nor to this control. The buttons are children of the control and
    // so keep working in front of the toy. Without a toy nothing is passed over.
    const auto* toy = remoteToy ? remoteToy->GetTransform().GetComponent<Draggable>() : nullptr;
    const auto* other = dynamic_cast<const Component*>(touched);
    return toy && other && toy->draggableCollider->GetBounds().Contains(at) &&
           !other->GetTransform().IsChildOf(GetTransform()) &&
           !other->GetTransform().IsChildOf(toy->GetTransform());
}

// The direction is part of the type, so each button has a listener of its own and nobody has to
// ask which one was pressed.
template <RemoteControl::Directions Direction>
void RemoteControl::Press(const DownInputData&) {
    if (!enabled || !remoteToy) return;
    CancelCalls(this, &RemoteControl::UncoverToy);
    remoteToy->SetDirection(Direction);
    remoteToy->StartMoving();
}

void RemoteControl::Release(const UpInputData&) {
    if (remoteToy) remoteToy->StopMoving();
    // A press within this second calls the slide off again.
    CallLater(this, &RemoteControl::UncoverToy, CameraDuration);
}

// In a corner of the room, where the camera can't follow. No finger that drives loses its button.
void RemoteControl::UncoverToy() {
    // The call comes late, and by then the toy may be gone or the control hidden.
    if (!remoteToy || !spriteRenderer || !GetGameObject().IsActive()) return;
    const Vector2 toy = remoteToy->GetTransform().GetPosition();
    // Measured in the space of the parent, as mainCameraPos is. With a y of -3, a toy at height -2
    // sends the control up to 3, and one at 2 sends it to -3.
    const float height = GetTransform().GetParent()->InverseTransformPoint(toy).y;
    if (spriteRenderer->GetBounds().Contains(toy))
        TweenLocalPositionY(GetTransform(), std::copysign(mainCameraPos.y, -height), AsideDuration);
}

void RemoteControl::InputManager_OnPointerDown(Vector2 at, int, int) {
    if (!enabled) return;
    const Vector2 away = at - Vector2(GetTransform().GetPosition());
    const Vector2 size = spriteRenderer ? spriteRenderer->GetBounds().Size() : Vector2();
    // A sprite of 4 by 6 keeps presses up to 2 beside and 3 above or below the middle, so the
    // buttons have to lie within it. Without a sprite the size is zero, and nearly any press
    // closes the control. When the toy is gone every press does, and Toggle then destroys it.
    if (remoteToy && std::abs(away.x) <= size.x / 2 && std::abs(away.y) <= size.y / 2) return;
    Toggle(false);
}

void RemoteControl::PlayClickSound() {
    if (auto* player = SoundManager::Own(audioController, clickSound, *this, {.locked = true}))
        player->Play();
}
