#include "engine/ui/ScrollView.h"

#include "engine/drawing/Camera.h"
#include "engine/time/Time.h"

constexpr float SlowestGlide = 5;     // units in a second
constexpr float SpeedMemory = 0.05f;  // seconds: how a finger moved before does not count

void ScrollView::Describe(Description<ScrollView>& type) {
    type.Extends<Component, IPointerDrag>()
        .Needs<RectTransform>()
        .SceneOnly("content", &ScrollView::content)
        .SceneOnly("horizontal", &ScrollView::horizontal)
        .SceneOnly("vertical", &ScrollView::vertical)
        .SceneOnly("decelerationRate", &ScrollView::decelerationRate);
}

Vector2 ScrollView::ToLocal(const Pointer& pointer) const {
    const Camera* camera = Camera::GetMain();
    return camera ? Vector2(GetTransform().InverseTransformPoint(camera->ScreenToWorld(pointer.position)))
                  : last;
}

void ScrollView::OnDragBegan(const Pointer& pointer) {
    if (finger != NoFinger) return;
    finger = pointer.fingerId;
    last = ToLocal(pointer);
    pushed = velocity = {};
}

void ScrollView::OnDragged(const Pointer& pointer) {
    if (pointer.fingerId != finger) return;
    const Vector2 at = ToLocal(pointer);
    pushed += at - last;
    Push(at - last);
    last = at;
}

void ScrollView::OnDragEnded(const Pointer& pointer) {
    if (pointer.fingerId == finger) finger = NoFinger;
}

void ScrollView::OnLateUpdate() {
    const float seconds = Time::UnscaledDelta();
    if (seconds <= 0) return;
    if (!Pointers::IsOnPanel(finger)) finger = NoFinger;  // whoever passed its drag on may be gone
    if (finger != NoFinger) {
        velocity = Lerp(velocity, pushed / seconds, std::min(1.f, seconds / SpeedMemory));
        pushed = {};
        return;
    }
    velocity = velocity.Length() < SlowestGlide ? Vector2() : velocity * std::pow(decelerationRate, seconds);
    Push(velocity * seconds);  // also when it rests: the content may have shrunk
}

// Opened again, it rests where it was.
void ScrollView::OnDisabled() {
    finger = NoFinger;
    pushed = velocity = {};
}

// The content leaves no gap. Where it is smaller than the window, its pivot tells on which side it lies.
void ScrollView::Push(Vector2 way) {
    if (!content) return;
    const Rect window = GetPlace().GetRect(), shown = content->GetRect();
    const Vector2 room = window.Size() - shown.Size();
    const Vector2 origin = GetTransform().InverseTransformPoint(content->GetPosition());
    const Vector2 now = shown.Min() + origin;
    Vector2 change;
    for (float Vector2::*axis : {&Vector2::x, &Vector2::y}) {
        if (!(axis == &Vector2::x ? horizontal : vertical)) continue;
        const float low = window.Min().*axis, space = room.*axis, wanted = now.*axis + way.*axis;
        const float found =
            space > 0 ? low + space * content->GetPivot().*axis : std::clamp(wanted, low + space, low);
        if (found != wanted) velocity.*axis = 0;
        change.*axis = found - now.*axis;
    }
    if (change != Vector2()) content->SetLocalPosition(content->GetLocalPosition() + change);
}
