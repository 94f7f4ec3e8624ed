/*
 * Fades a bush away and back, and moves the camp's right limit along with it. fadingOut is the
 * state that the limit, the touched box and the colour all follow. Toggle turns it over and starts
 * the fade, while Rest applies it at once, as when the room has loaded and someone is found behind
 * the bush. A press can go both ways, LetThrough only opens.
 */
#include "content/second-world/VelmoraSecondSecretPath.h"

#include "engine/drawing/Camera.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/time/Blend.h"
#include "framework/core/Draggable.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomSpawnPoint.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr std::string_view RoomName = "W2_CampsiteRoom";  // no other room gets a new limit
constexpr float FadeSeconds = 0.1f, CameraSeconds = 0.5f;
constexpr Color Hidden{1, 1, 1, 0};
constexpr float StubsHeight = 0.9f;  // all that answers a finger of a bush that is away

void VelmoraSecondSecretPath::Describe(Description<VelmoraSecondSecretPath>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("withBushLimit", &VelmoraSecondSecretPath::withBushLimit)
        .SceneOnly("withoutBushLimit", &VelmoraSecondSecretPath::withoutBushLimit)
        .SceneOnly("fadingOut", &VelmoraSecondSecretPath::fadingOut)
        .Designers("LetThrough", &VelmoraSecondSecretPath::LetThrough);
}

void VelmoraSecondSecretPath::Begin() {
    bush = GetGameObject().GetComponentInChildren<SpriteRenderer>();
    roomManager = ManagerRunner::Find<RoomManager>();
    if (Room* room = roomManager ? roomManager->GetCurrentRoom() : nullptr;
        room && room->GetName() == RoomName) {
        // In other rooms camp stays empty: the bush still fades, but no limit is written.
        camp = room;
        // Read before SetLimit can change it. It stands in for a missing marker and is put back
        // when the scene goes.
        authoredLimit = room->RightLimit;
        // Whoever comes back from behind the bush went past it.
        const RoomSpawnPoint* arrival = RoomSpawnPoint::FindFor(roomManager->GetLastRoom());
        fadingOut |= arrival && withBushLimit &&
                     arrival->GetTransform().GetPosition().x > withBushLimit->GetPosition().x;
        roomManager->OnRoomLoaded += {this, &VelmoraSecondSecretPath::RoomManager_OnRoomLoaded};
    }
    Need<Clickable>().onPointerDown += {this, &VelmoraSecondSecretPath::Clickable_OnPointerDown};
    // SetTouched changes the box, so its full size has to be kept beforehand.
    size = Need<BoxCollider2D>().GetSize();
}

// Whoever was left behind the bush is to be found again.
void VelmoraSecondSecretPath::RoomManager_OnRoomLoaded(Room*) {
    fadingOut |= !FindBehind().empty();
    Rest();
}

std::vector<Draggable*> VelmoraSecondSecretPath::FindBehind() const {
    std::vector<Draggable*> behind = FindComponents<Draggable>(Scene::GetOpen(), false);
    std::erase_if(behind, [this](const Draggable* one) {
        // Without a marker nobody counts as behind, nor does one who stands exactly on it.
        return !withBushLimit || one->GetTransform().GetPosition().x <= withBushLimit->GetPosition().x;
    });
    return behind;
}

void VelmoraSecondSecretPath::Rest() {
    SetLimit();
    SetTouched();
    if (bush) bush->color = fadingOut ? Hidden : Color::White();
}

// Rooms outlive their scenes.
void VelmoraSecondSecretPath::OnDestroyed() {
    if (camp) camp->RightLimit = authoredLimit;
}

// It doesn't come between the child and those whom they see behind it.
void VelmoraSecondSecretPath::Clickable_OnPointerDown(const DownInputData&) {
    const auto isSeen = [view = Camera::GetMain()->GetView()](const Draggable* behind) {
        return view.Contains(behind->GetTransform().GetPosition());
    };
    // A press during a fade is dropped, so two fades don't work on one colour. Those behind the
    // bush only keep it from coming back, never from going away.
    if (fadeOutAnimation.IsRunning() || (fadingOut && std::ranges::any_of(FindBehind(), isSeen))) return;
    Toggle();
}

void VelmoraSecondSecretPath::LetThrough() {
    // Calling it again while the way is open changes nothing.
    if (!fadingOut) Toggle();
}

void VelmoraSecondSecretPath::Toggle() {
    fadingOut = !fadingOut;
    SetTouched();
    fadeOutAnimation = StartRoutine(*this, FadeOutAnimation());
}

Routine VelmoraSecondSecretPath::FadeOutAnimation() {
    const Color from = fadingOut ? Color::White() : Hidden, to = fadingOut ? Hidden : Color::White();
    // The room gets its new limit before the fade, and the camera goes there only after it.
    const float limit = SetLimit();
    for (Blend fade(FadeSeconds); fade.Step(); co_await NextFrame())
        if (bush) bush->color = Lerp(from, to, fade);
    if (roomManager) roomManager->TweenCamera(limit, true, CameraSeconds, false);
}

void VelmoraSecondSecretPath::SetTouched() {
    auto& touched = Need<BoxCollider2D>();
    const float height = fadingOut ? StubsHeight : size.y;
    touched.SetSize({size.x, height});
    // The lower edge stays in place, for a box centred on its object. With a full height of 3 the
    // stub is 0.9 high and moves by -1.05, so it reaches from -1.5 to -0.6.
    touched.SetOffset({0, (height - size.y) / 2});
}

float VelmoraSecondSecretPath::SetLimit() {
    const Transform* end = fadingOut ? withoutBushLimit : withBushLimit;
    const float limit = end ? end->GetPosition().x : authoredLimit;
    if (camp) camp->RightLimit = limit;
    return limit;
}
