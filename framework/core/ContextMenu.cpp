/*
 * Runs a ring of buttons through opening, following its owner and closing. Open decides on
 * mirroring, measures the ring, shifts it into view and starts one delayed flight per module;
 * Close sends them back. Both set isAnimating and leave the end to a delayed call, and isOpen
 * turns true in that call but false as soon as Close starts. While the ring is open, OnLateUpdate
 * keeps it in view, and touches arrive by way of the InputManager or the buttons' OnTap. Shift and
 * flippedX must be settled before a flight starts, since each target is computed from them.
 */
#include "framework/core/ContextMenu.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/math/Ease.h"
#include "engine/sound/AudioClip.h"
#include "engine/time/Calls.h"
#include "engine/time/Time.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlaceInView.h"
#include "framework/rooms/RoomManager.h"
#include "framework/sound/SoundManager.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/PoseKept.h"

// Seconds below this count as none: Open then takes its own duration, Hide jumps to the end, and
// autoClose is off.
constexpr float NoTime = 0.001f;
constexpr float DeafAfterOpening = 0.2f;  // the touch that opened it must not close it
constexpr float GrowthRate = 3;           // buttons grow that much slower than they fly
constexpr float ShortestSlide = 0.1f;     // of the room; small fingers tremble
// How far the owner may be beyond the side of the view before the ring closes.
constexpr float HalfAPerson = 0.8f;
// Of 1 unit still to go, 0.7 is left after one frame and 0.49 after two.
constexpr float FollowFactor = 0.3f;  // in a frame, back into view
// Close is overloaded; the cast picks the one without arguments, so that CallLater and CancelCalls
// name the same function.
constexpr auto CloseItself = static_cast<void (ContextMenu::*)()>(&ContextMenu::Close);

void ContextMenu::Module::Describe(Description<Module>& type) {
    type.Saved("interactionBase", &Module::interactionBase)
        .Saved("enabled", &Module::enabled)
        .Saved("active", &Module::active)
        .Saved("disabledTintUsage", &Module::disabledTintUsage)
        .Saved("disabledTint", &Module::disabledTint)
        .Saved("position", &Module::position)
        .Saved("originOffset", &Module::originOffset)
        .Saved("flippedX", &Module::flippedX);
}

void ContextMenu::Describe(Description<ContextMenu>& type) {
    using Self = ContextMenu;
    type.Extends<Component>()
        .Saved("modules", &Self::modules)
        .Saved("duration", &Self::duration)
        .Saved("spin", &Self::spin)
        .Saved("distance", &Self::distance)
        .Saved("sequencing", &Self::sequencing)
        .Saved("inverseCloseSequence", &Self::inverseCloseSequence)
        .Saved("spacialScale", &Self::spacialScale)
        .Saved("interruptable", &Self::interruptable)
        .Saved("autoClose", &Self::autoClose)
        .Saved("clickAnimation", &Self::clickAnimation)
        .Saved("disabledTint", &Self::disabledTint)
        .Saved("flipMode", &Self::flipMode)
        .Saved("closeMode", &Self::closeMode)
        .Saved("Opened", &Self::Opened)
        .Saved("Closed", &Self::Closed)
        .Saved("AnyClicked", &Self::AnyClicked)
        .Saved("openClip", &Self::openClip)
        .Saved("closeClip", &Self::closeClip)
        .Saved("clickClip", &Self::clickClip)
        .Saved("disabledClip", &Self::disabledClip)
        .Saved("volume", &Self::volume)
        .Saved("isOpen", &Self::isOpen)
        .Designers("Open", static_cast<void (Self::*)()>(&Self::Open))
        .Designers("Open", static_cast<void (Self::*)(float, bool, bool)>(&Self::Open))
        .Designers("Close", static_cast<void (Self::*)()>(&Self::Close))
        .Designers("Close", static_cast<void (Self::*)(float, bool, bool)>(&Self::Close))
        .Designers("ChangeButtonState", &Self::ChangeButtonState)
        .Raises("onMenuOpen", &Self::onMenuOpen)
        .Raises("onMenuClose", &Self::onMenuClose);
}

void ContextMenu::OnFirstFrame() {
    if (auto* input = ManagerRunner::Find<InputManager>()) {
        input->pointerDown += {this, &ContextMenu::PointerDown};
        input->pointerUp += {this, &ContextMenu::PointerUp};
    }
    for (int i = 0; Has(i); ++i) {
        ContextMenuBase* button = modules[i].interactionBase;
        if (!button) continue;
        button->GetGameObject().SetActive(true);
        button->OnTap += {this, &ContextMenu::ButtonTapped};
        modules[i].Refresh(modules[i].enabled, disabledTint);
        button->Init(i);
    }
    FillModulesFromChildren(false);
    // Forced, because a ring that isn't open would refuse to close; with 0 seconds the buttons are
    // put away at once and without a sound.
    Close(0, true, true);
}

void ContextMenu::FillModulesFromTransform(const Transform& parent, bool force) {
    const auto buttons = parent.GetGameObject().GetComponentsInChildren<ContextMenuBase>(true);
    // Matched by index, and modules are never added. Without force a module keeps its button: if
    // only the second is empty, it gets the second button found, not the first.
    for (std::size_t i = 0; i < std::min(buttons.size(), modules.size()); ++i)
        if (force || !modules[i].interactionBase) modules[i].interactionBase = buttons[i];
}

// Out and back

void ContextMenu::Open(float speed, bool force, bool silent) {
    if (!MayMove(force)) return;
    // In these two modes a second Open is the way to close, and force does not change that.
    if (isOpen && (closeMode == CloseMode::OnButton || closeMode == CloseMode::Toggle)) return Close();
    if (isOpen && !force) return;
    // The speed is a time in seconds for each flight; Open() passes 0 and so gets the ring's own
    // duration.
    if (speed < NoTime) speed = duration;
    openedAt = Time::Now();
    if (flipMode != FlipMode::Never) {
        // One button that asks for it mirrors them all, so the ring keeps its shape.
        const bool flips = std::ranges::any_of(
            modules, [this](const Module& module) { return module.ShouldBeFlipped(flipMode); });
        for (Module& module : modules) module.flippedX = flips;
    }
    // After the mirroring, since it measures the open positions, and before MoveIntoView, which
    // needs the reach.
    Measure();
    MoveIntoView();
    for (int i = 0; Has(i); ++i)
        modules[i]
            .Show(distance, speed, static_cast<float>(i) * sequencing)
            .Then(this, [i](ContextMenu* menu) {
                // A button answers once it has landed. The module is looked up again then, so a
                // ChangeButtonState during the flight counts.
                if (menu->modules[i].enabled) menu->modules[i].interactionBase->SetActive(true);
            });
    if (!silent) PlaySound(openClip);
    EndAfter(duration, true);
    ResetAutoClose();
    // Raised at the start of the flight, when isOpen is usually still false.
    onMenuOpen();
    Opened();
}

void ContextMenu::Close(float overSeconds, bool force, bool silent) {
    // Until OpenFinished the ring doesn't count as open, so closing it on its way out takes force.
    if (!MayMove(force) || (!isOpen && !force)) return;
    const float seconds = overSeconds < 0 ? duration : overSeconds;
    const std::size_t count = modules.size();
    for (std::size_t i = 0; i < count; ++i) {
        // With three buttons the turns are 0, 1, 2, or 3, 2, 1 when inverse, so the last one
        // leaves first.
        const auto turn = static_cast<float>(inverseCloseSequence ? count - i : i);
        modules[i].Hide(distance, seconds, seconds < NoTime ? 0 : turn * sequencing, spin);
    }
    if (!silent) PlaySound(closeClip);
    // At once, so that OnLateUpdate stops moving the buttons while they fly home.
    isOpen = false;
    CancelCalls(this, CloseItself);
    EndAfter(seconds, false);
    onMenuClose();
    Closed();
}

// Each way cancels the end of the other.
void ContextMenu::EndAfter(float seconds, bool opens) {
    isAnimating = true;
    isOpening = opens;
    CancelCalls(this, &ContextMenu::OpenFinished);
    CancelCalls(this, &ContextMenu::CloseFinish);
    // Allows one step of sequencing for each module: 0.3 seconds and four buttons at 0.1 make 0.7.
    CallLater(this, opens ? &ContextMenu::OpenFinished : &ContextMenu::CloseFinish,
              seconds + sequencing * static_cast<float>(modules.size()));
}

void ContextMenu::OpenFinished() {
    isAnimating = isOpening = false;
    isOpen = true;
    // Not before the ring is open, for the slide would move the room under the finger.
    BringOwnerIntoView();
}

void ContextMenu::ResetAutoClose() {
    // Drops the earlier call first, so each reset starts the full time anew and no two are
    // waiting.
    CancelCalls(this, CloseItself);
    if (autoClose > NoTime) CallLater(this, CloseItself, autoClose);
}

// In view

// Of buttons in the world alone: those on panels have places of their own.
void ContextMenu::Measure() {
    reach = {};
    for (Module& module : modules) {
        // Cleared before GetOpenPosition, or the shift of the last opening would be measured
        // along.
        module.shift = {};
        auto* look =
            module.interactionBase ? module.interactionBase->GetComponent<SpriteRenderer>() : nullptr;
        // Buttons without a sprite, or neither enabled nor active, take no room.
        if (!look || !look->sprite || !(module.enabled || module.active)) continue;
        const Rect button = Rect::Around(module.GetOpenPosition(), look->sprite->GetBounds().Size());
        // An empty Rect stands for nothing measured yet; a union with it would draw the middle
        // into the reach.
        reach = reach == Rect() ? button : reach.Union(button);
    }
}

Rect ContextMenu::GetWantedPlace() const {
    // The reach is relative to the ring, so adding the ring's position gives its place in the
    // world.
    const Vector2 corner = Vector2(GetTransform().GetPosition()) + reach.Min();
    return {corner.x, corner.y, reach.width, reach.height};
}

void ContextMenu::MoveIntoView() {
    if (reach == Rect()) return;
    // If the lower corner wants to be at x 8 and fits at 6.5, every button moves by -1.5.
    const Vector3 shift(FindPlaceInView(GetWantedPlace()) - GetWantedPlace().Min());
    for (Module& module : modules) module.shift = shift;
}

// Away from its owner, it would lie round somebody else. So the room slides, as far as it can, and not yet
// under a hasty second tap.
void ContextMenu::BringOwnerIntoView() {
    auto* rooms = ManagerRunner::Find<RoomManager>();
    const Room* room = rooms ? rooms->GetCurrentRoom() : nullptr;
    if (reach == Rect() || !room || room->disableSlide) return;
    // All modules share one shift, so the first will do; a reach that isn't empty means there is
    // one.
    const float shift = modules[0].shift.x, view = Camera::GetMain()->GetTransform().GetPosition().x;
    const Vector2 limits = room->GetViewLimits();
    // The camera goes against the shift, as far as the room allows: from view 0 with shift -1.5 it
    // wants 1.5, and if the limit is 1, way is 1.
    const float way = KeepViewInside(view - shift, rooms->GetCameraSize(), limits.x, limits.y) - view;
    // Slides only if that makes the shift smaller. With no shift the product is 0 and the room
    // stays.
    if (way * shift < 0) rooms->TweenCamera(view + way, true, duration, false);
}

static bool IsPanelTouched() {
    return std::ranges::any_of(Input::GetTouches(), [](const Touch& touch) {
        // Just the frame in which the finger comes down counts, so a resting finger doesn't go on
        // triggering.
        return touch.phase == TouchPhase::Began && Pointers::IsOnPanel(touch.fingerId);
    });
}

// As by the gifts of the day: beside them, the buttons would lie round somebody else.
static bool IsUnderAPanel(Rect view) {
    // One panel alone has to cover more than 99 percent of the view: 198 of 200 square units
    // aren't enough.
    const float whole = view.width * view.height * 0.99f;
    return std::ranges::any_of(Graphic::GetTouched(),
                               [=](Rect panel) { return GetSharedArea(panel, view) > whole; });
}

// When the room slides, it comes along for as long as whoever carries it is seen.
void ContextMenu::OnLateUpdate() {
    if (IsPanelTouched()) {
        if (ClosesAtATouch()) return Close(-1, true, false);
        if (isOpen) ResetAutoClose();  // somebody looks through what it opened
    }
    // During the flights out isOpen is normally false, so the tweens have the positions to
    // themselves.
    if (!isOpen || reach == Rect()) return;
    const Rect view = Camera::GetMain()->GetView();
    // In a view 10 wide, an owner 6 from its centre is 1 outside and the ring closes; at 5.5 it
    // stays.
    const float outside = std::abs(GetTransform().GetPosition().x - view.Center().x) - view.width / 2;
    if (outside > HalfAPerson || IsUnderAPanel(view)) return Close();
    MoveIntoView();
    for (const Module& module : modules) {
        if (!module.interactionBase) continue;
        Transform& place = module.interactionBase->GetTransform();
        // Touches the position alone, so the scaling of AnimateTap can run at the same time.
        place.SetLocalPosition(Lerp(place.GetLocalPosition(), module.GetOpenPosition(), FollowFactor));
    }
}

// Touches

void ContextMenu::ButtonTapped(ContextMenuBase* button, int) {
    // The other two modes, Always and OnButton, close at a tap; here the button just pulses.
    if (closeMode == CloseMode::Toggle || closeMode == CloseMode::Never) {
        AnimateTap(button, 1, 1);
    } else {
        Close();
    }
    PlaySound(clickClip);
    ResetAutoClose();
    AnyClicked();
}

void ContextMenu::AnimateTap(ContextMenuBase* button, float strength, float length) {
    if (!button) return;
    Transform& place = button->GetTransform();
    // Growing takes three times as long as flying, so a button can be tapped while it still grows;
    // that tween would fight over the scale.
    KillTweens(place);
    TweenLocalScale(place, {1, 1, 1}, 0.1f);
    const float larger = strength * 1.1f;
    // Starts when the 0.1 seconds back to full size are over, and lasts half a second at most.
    TweenLocalScale(place, {larger, larger, larger}, std::min(duration * length, 0.5f))
        .With(clickAnimation)
        .After(0.1f);
}

// Also while its last buttons are still on their way.
bool ContextMenu::ClosesAtATouch() const {
    // The other modes ignore touches beside the buttons.
    return closeMode == CloseMode::Always && (isOpen || isOpening) &&
           Time::Now() - openedAt >= DeafAfterOpening;
}

// A finger on the empty room may only want to slide it, and a hasty second tap only to open it.
void ContextMenu::PointerDown(Vector2 at, int pointerID, int) {
    if (!ClosesAtATouch()) return;
    if (IInput* touched = ManagerRunner::Find<InputManager>()->GetObjectAtPosition(at)) {
        // Something that is no Component gives null here and counts as a stranger.
        const auto* thing = dynamic_cast<Component*>(touched);
        const bool isOwner = thing && GetTransform().IsChildOf(thing->GetTransform());
        // An open ring closes at any object. One still opening spares the object that carries it,
        // so a double tap doesn't undo itself.
        if (isOpen || !isOwner) Close(-1, true, false);
        return;
    }
    // Nothing was hit: whether this was a tap or a slide is decided in PointerUp, by how far the
    // camera has moved.
    finger = pointerID;
    cameraAtTouch = Camera::GetMain()->GetTransform().GetPosition();
}

void ContextMenu::PointerUp(Vector2, int pointerID, int) {
    // An empty finger is unequal to every ID, so this also ends touches that PointerDown didn't
    // note.
    if (finger != pointerID) return;
    finger.reset();
    const Vector2 slid = Camera::GetMain()->GetTransform().GetPosition() - cameraAtTouch;
    // Asked again, because the ring may have closed since the finger came down. A camera that
    // moved 0.05 means a tap, 0.3 a slide.
    if (slid.Length() < ShortestSlide && ClosesAtATouch()) Close(-1, true, false);
}

void ContextMenu::PlaySound(AudioClip* clip) const { SoundManager::PlaySound(clip, {.volume = volume}); }

// Buttons

void ContextMenu::ChangeButtonState(int index, bool newEnabled, bool) {
    // An index outside the ring is ignored without a message.
    if (!Has(index)) return;
    modules[index].enabled = newEnabled;
    modules[index].Refresh(newEnabled, disabledTint);
}

void ContextMenu::ChangeButtonDisableTint(int index, Color color) {
    if (!Has(index)) return;
    // Stored for the next Refresh, which does the colouring; the button keeps its present colour
    // until then.
    modules[index].disabledTint = color;
    modules[index].disabledTintUsage = Module::TintUsage::Custom;
}

void ContextMenu::ChangeButtonDisableTint(int index) {
    if (Has(index)) modules[index].disabledTintUsage = Module::TintUsage::Default;
}

void ContextMenu::Module::Refresh(bool isActive, Color defaultDisabledTint) const {
    if (!interactionBase) return;
    interactionBase->SetActive(isActive);
    const Color disabled = disabledTintUsage == TintUsage::Default ? defaultDisabledTint : disabledTint;
    // White leaves the sprites their own colours; whatever tint a child had is overwritten.
    const Color color = isActive ? Color::White() : disabled;
    const GameObject& button = interactionBase->GetGameObject();
    for (auto* renderer : button.GetComponentsInChildren<SpriteRenderer>(true)) renderer->color = color;
    for (auto* image : button.GetComponentsInChildren<Image>(true)) image->color = color;
}

Vector3 ContextMenu::Module::GetOpenPosition() const {
    // The shift comes after the mirroring and isn't mirrored itself: x 2, flipped, with a shift of
    // -0.5 gives -2.5.
    return Vector3{flippedX ? -position.x : position.x, position.y, position.z} + shift;
}

Vector3 ContextMenu::Module::GetHomePosition(float home) const {
    // A fraction of the open position: with home 1 and originOffset 0.25 it rests a quarter of the
    // way out, with offset 0 in the middle, and with home 0 it doesn't travel at all.
    return GetOpenPosition() * (1 - (1 - originOffset) * home);
}

Tween ContextMenu::Module::Show(float home, float seconds, float delay) const {
    if (!interactionBase) return {};
    Transform& place = interactionBase->GetTransform();
    GameObject& object = interactionBase->GetGameObject();
    KillTweens(place);
    // A button still on its way back is active and turns round where it is; one that was put away
    // starts from home.
    if (!object.IsActive()) place.SetLocalPosition(GetHomePosition(home));
    object.SetActive(enabled || active);
    TweenLocalAngle(place, 0, seconds).After(delay);
    TweenLocalScale(place, {1, 1, 1}, GrowthRate * seconds).With(Ease::OutElastic).After(delay);
    // The flight is what the caller waits for, not the longer growing.
    return TweenLocalPosition(place, GetOpenPosition(), seconds).After(delay);
}

static void PutAway(ContextMenuBase& button) {
    button.GetGameObject().SetActive(false);
    button.GetTransform().SetLocalPosition({});
}

void ContextMenu::Module::Hide(float home, float seconds, float delay, float turn) const {
    if (!interactionBase) return;
    Transform& place = interactionBase->GetTransform();
    KillTweens(place);
    // Deaf from the start of the way back, not just on arrival.
    interactionBase->SetActive(false);
    // Sets at once what the tweens below would reach, so both ways end with a hidden, turned
    // button of scale 0.
    if (seconds < NoTime) {
        place.SetLocalAngle(turn);
        place.SetLocalScale({});
        return PutAway(*interactionBase);
    }
    TweenLocalAngle(place, turn, seconds).After(delay);
    TweenLocalScale(place, {}, seconds).After(delay);
    // Hidden after landing, or the way back couldn't be seen.
    TweenLocalPosition(place, GetHomePosition(home), seconds)
        .After(delay)
        .Then(interactionBase.Get(), [](ContextMenuBase* button) { PutAway(*button); });
}

bool ContextMenu::Module::ShouldBeFlipped(FlipMode flipMode) const {
    const Camera* camera = Camera::GetMain();
    if (!interactionBase || !camera) return false;
    Transform& place = interactionBase->GetTransform();
    const float here = place.GetPosition().x, middle = camera->GetTransform().GetPosition().x;
    // A button exactly in the middle is not flipped, here or in the mode below.
    if (flipMode == FlipMode::IfOnRightSide) return middle < here;
    if (flipMode == FlipMode::IfOnLeftSide) return middle > here;
    if (flipMode != FlipMode::IfOutsideScreen) return false;
    // Taken before the button is moved for measuring.
    const PoseKept pose(place);
    place.SetLocalPosition({});
    place.SetLocalAngle(0);
    // A closed ring has its buttons at scale 0; at full size and upright in the middle, the bounds
    // are those of the open button.
    place.SetLocalScale({1, 1, 1});
    const Rect bounds = interactionBase->GetBounds();
    const float left = camera->WorldToScreen(bounds.Min() + Vector2(position)).x,
                right = camera->WorldToScreen(bounds.Max() + Vector2(position)).x;
    // Touching the edge counts as outside: on a screen 1920 wide, a right side at 1920 flips.
    return left <= 0 || right >= static_cast<float>(Drawing::GetScreenSize().x);
}
