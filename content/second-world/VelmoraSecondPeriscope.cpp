/*
 * Moves a lens about the room together with a collector that stays close to it. While it is held,
 * Clickable_OnPointerHold draws the lens towards the finger and the camera follows; otherwise
 * OnUpdate shifts lens and collector by as much as the view has moved. isHeld decides between the
 * two, and in both cases OnUpdate keeps the lens inside the view. OnEnabled sets the starting
 * places before either runs.
 */
#include "content/second-world/VelmoraSecondPeriscope.h"

#include <algorithm>

#include "engine/drawing/Camera.h"
#include "engine/time/Time.h"
#include "framework/core/ManagerRunner.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr std::string_view NetName = "Net_FindThis";  // what it has caught is saved with the room
constexpr float StartHeight = 3.84f;
constexpr Vector2 BorderSizes[] = {{9, 10.68f}, {9, 10.68f}, {1, 23.3f}};
constexpr float CollectorReach = 2.2f, Rim = 2.7f;  // from the middle of the lens
constexpr Vector2 CollectorStart{1.2f, -1.1f};
constexpr float Eagerness = 5;  // the share of its way to the finger that the lens goes in a second
constexpr float CameraReach = 2, CameraSpeed = 10;

void VelmoraSecondPeriscope::Describe(Description<VelmoraSecondPeriscope>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("ClampHorizontal", &VelmoraSecondPeriscope::ClampHorizontal)
        .SceneOnly("ClampVertical", &VelmoraSecondPeriscope::ClampVertical)
        .SceneOnly("BorderSprite", &VelmoraSecondPeriscope::BorderSprite);
}

void VelmoraSecondPeriscope::OnEnabled() {
    SetMaskBorder();
    GetTransform().SetPosition({Ref(Camera::GetMain())->GetTransform().GetPosition().x, StartHeight});
    // Looked up at each enabling, and may be missing: the lens then works without it.
    collector = FindNamed<Transform>(Scene::GetOpen(), NetName);
    Collector(Vector2(GetTransform().GetPosition()) + CollectorStart);
    isHeld = false;
    // The lens was just put at the camera's x, so the first update sees no sudden pull.
    eye = GetTransform().GetPosition().x;
}

void VelmoraSecondPeriscope::SetMaskBorder() {
    // Sizes go by place in the list; sprites beyond the third keep theirs.
    const std::size_t count = std::min(BorderSprite.size(), std::size(BorderSizes));
    for (std::size_t i = 0; i < count; ++i)
        if (BorderSprite[i]) BorderSprite[i]->size = BorderSizes[i];
}

void VelmoraSecondPeriscope::OnFirstFrame() {
    roomManager = ManagerRunner::Find<RoomManager>();
    auto& clickable = Need<Clickable>();
    clickable.onPointerDown += {this, &VelmoraSecondPeriscope::Clickable_OnPointerDown};
    clickable.onPointerHold += {this, &VelmoraSecondPeriscope::Clickable_OnPointerHold};
    clickable.onPointerUp += {this, &VelmoraSecondPeriscope::Clickable_OnPointerUp};
}

// A finger beside it pulls the view along, which takes the lens with it, and the collector.
void VelmoraSecondPeriscope::OnUpdate() {
    const Rect view = Ref(Camera::GetMain())->GetView();
    // Brought up to date while the lens is held as well, or the camera's whole way during the hold
    // would count as one pull afterwards.
    const float pulled = view.Center().x - std::exchange(eye, view.Center().x);
    const Vector2 place = GetTransform().GetPosition();
    const Vector2 next = isHeld ? place : ClampView({place.x + pulled, place.y});
    // In a view from x = 0 to 10 the lens stays between 2.7 and 7.3. The view has to be at least
    // twice Rim wide, since std::clamp needs its lower bound not to be above the upper.
    GetTransform().SetPosition({std::clamp(next.x, view.x + Rim, view.Max().x - Rim), next.y});
    if (!isHeld && collector) collector->SetPosition(Vector2(collector->GetPosition()) + next - place);
}

void VelmoraSecondPeriscope::Clickable_OnPointerDown(const DownInputData& press) {
    isHeld = true;
    startperiscopePosition = GetTransform().GetPosition();
    startDragPosition = press.worldPosition;
    // Decided at the press and kept for the whole hold: close to the middle the finger leads the
    // collector too, further out just the lens.
    holdsCollector = (startDragPosition - startperiscopePosition).Length() < CollectorReach;
    if (holdsCollector) Collector(press.worldPosition);
}

void VelmoraSecondPeriscope::Collector(Vector2 pos) {
    const Vector2 lens = GetTransform().GetPosition(), way = pos - lens;
    // A place 3 to the right of the lens is drawn in to 2.2 to the right; nearer ones stay as they
    // are.
    if (collector) collector->SetPosition(lens + way.Normalized() * std::min(way.Length(), CollectorReach));
}

void VelmoraSecondPeriscope::Clickable_OnPointerHold(const HoldInputData& press) {
    if (!isHeld) return;
    // Measured from the start of the press, so the lens keeps its distance to the finger instead
    // of jumping under it.
    const Vector2 to = ClampView(startperiscopePosition + press.worldPosition - startDragPosition);
    const Vector2 from = GetTransform().GetPosition();
    // A frame of 0.02 seconds covers a tenth of what is left. The limit of 1 keeps a frame longer
    // than 0.2 from overshooting.
    GetTransform().SetPosition(Lerp(from, to, std::min(Eagerness * Time::Delta(), 1.f)));
    FollowWithCamera();
    if (!collector) return;
    // The collector's old offset from the lens, carried to the new place.
    const Vector2 alongWithLens = collector->GetPosition() + GetTransform().GetPosition() - Vector3(from);
    Collector(holdsCollector ? press.worldPosition : alongWithLens);
}

Vector2 VelmoraSecondPeriscope::ClampView(Vector2 place) const {
    return {std::clamp(place.x, ClampHorizontal.x, ClampHorizontal.y),
            std::clamp(place.y, ClampVertical.x, ClampVertical.y)};
}

void VelmoraSecondPeriscope::FollowWithCamera() {
    // The camera's place, not the member of the same name, which holds the view's last x.
    const Vector2 eye = Ref(Camera::GetMain())->GetTransform().GetPosition();
    const Vector2 way = Vector2(GetTransform().GetPosition()) - eye;
    // The distance counts in both directions, but the camera follows sideways alone, by at most
    // 0.2 in a frame of 0.02 seconds.
    if (way.Length() <= CameraReach) return;
    const float step = CameraSpeed * Time::Delta();
    roomManager->MoveCamera(eye.x + std::clamp(way.x, -step, step), true, false);
}
