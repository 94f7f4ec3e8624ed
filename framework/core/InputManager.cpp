/*
 * Turns the system's touches into calls on the targets they hit. HandleUpdate reads the touches:
 * one that begins looks for a target, and inputData keeps the pair until the finger is lifted or
 * discarded. An entry without a target is a finger on the background. Drops gather in removeList
 * until HandleLateUpdate, or are carried out at once when the focus is lost. Targets may call back
 * into the manager, so entries are changed before a target is told, and looked up anew if needed
 * afterwards.
 */
#include "framework/core/InputManager.h"

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider2D.h"
#include "engine/ui/Pointers.h"
#include "framework/core/FingerSearch.h"
#include "framework/core/ManagerRunner.h"

namespace {

// A target that fails costs neither the other fingers their touch nor others the news of it.
void Tell(IInput* target, auto&& call) {
    if (target) Guarded(Ref<IInput>(target).GetObject(), [&] { call(*target); });
}

}  // namespace

void InputManager::Describe(Description<InputManager>& type) {
    type.Extends<ManagerBase>()
        .SceneOnly("raycastLayerMask", &InputManager::raycastLayerMask)
        .Designers("ToggleInputs", &InputManager::ToggleInputs)
        .Designers("DropAllInputs", &InputManager::DropAllInputs)
        .Raises("pointerBeforeDown", &InputManager::pointerBeforeDown)
        .Raises("pointerDown", &InputManager::pointerDown)
        .Raises("pointerBackground", &InputManager::pointerBackground)
        .Raises("pointerUp", &InputManager::pointerUp)
        .Raises("inputHandled", &InputManager::inputHandled);
}

void InputManager::HandleAwake(ManagerRunner& runner) {
    ManagerBase::HandleAwake(runner);
    runner.OnUnfocus +=
        {this, &InputManager::LetGoOfEverything};  // first of all managers: the others save then
}

void InputManager::HandleUpdate(ManagerRunner& runner) {
    ManagerBase::HandleUpdate(runner);
    HandleTouches();
    // Raised even while inputs are disabled or there is no camera.
    inputHandled();
}

void InputManager::HandleLateUpdate(ManagerRunner& runner) {
    ManagerBase::HandleLateUpdate(runner);
    CarryOutDrops();
}

void InputManager::HandleTouches() {
    Camera* camera = Camera::GetMain();
    if (disabledInputs || !camera) return;
    const std::vector<Touch> touches = Input::GetTouches();
    // DropInput just queues the number, so inputData doesn't change under this loop. The target
    // gets its discarded release in the late update.
    for (const Finger& finger : inputData)  // it may have been lifted while nobody looked
        if (std::ranges::find(touches, finger.pointerID, &Touch::fingerId) == touches.end())
            DropInput(finger.pointerID);
    // The index is the touch's place in the current list and may change while the finger stays
    // down. Entries are matched by fingerId instead.
    for (int index = 0; index < static_cast<int>(touches.size()); ++index) {
        const Touch& touch = touches[index];
        Guarded(this, [&] { HandleTouch(touch, camera->ScreenToWorld(touch.position), index); });
    }
}

void InputManager::HandleTouch(const Touch& touch, Vector2 at, int index) {
    switch (touch.phase) {
        case TouchPhase::Began:
            return PointerDown(at, touch.fingerId, index);
        case TouchPhase::Moved:
        case TouchPhase::Stationary:
            return PointerHold(at, touch.fingerId, index);
        case TouchPhase::Ended:
        case TouchPhase::Canceled:
            return PointerUp(at, touch.fingerId, index);
    }
}

void InputManager::PointerDown(Vector2 at, int pointerID, int pointerIndex) {
    if (disabledInputs || Pointers::IsOnPanel(pointerID)) return;
    Discard(pointerID);  // the system lost the end of an earlier touch
    // Raised before the search, so what its listeners change still counts for which target is
    // found.
    pointerBeforeDown(at, pointerID, pointerIndex);
    AddExplicitInput(GetObjectAtPosition(at), at, pointerID, pointerIndex);
}

void InputManager::PointerHold(Vector2 at, int pointerID, int pointerIndex) {
    auto finger = Find(pointerID);
    if (disabledInputs || finger == inputData.end()) return;
    bool isTargets = false;
    // If the question fails, isTargets stays false and the background gets the finger; if
    // PointerHold fails, it is already true. The iterator isn't used after this call, as the
    // target may change inputData.
    Tell(finger->target, [&](IInput& target) {
        isTargets = target.ShouldIgnoreBackground(at, pointerID, pointerIndex);
        if (isTargets) target.PointerHold(at, pointerID, pointerIndex);
    });
    if (!isTargets) pointerBackground(at, pointerID, pointerIndex);
}

void InputManager::PointerUp(Vector2 at, int pointerID, int pointerIndex) {
    // An end that comes while inputs are disabled leaves the entry behind. HandleTouches drops it
    // once they are enabled again and the touch is gone.
    if (disabledInputs) return;
    // The entry goes first, so a target that asks during its release no longer finds this finger.
    // A finger without an entry, such as one discarded earlier, still raises pointerUp below.
    if (auto finger = Find(pointerID); finger != inputData.end()) {
        IInput* target = finger->target;
        inputData.erase(finger);
        Tell(target, [&](IInput& t) { t.PointerUp(at, pointerID, pointerIndex, false); });
    }
    pointerUp(at, pointerID, pointerIndex);
}

// What is switched off isn't meant to be touched yet.
void InputManager::WarnIfOutOfReach(const Component& input) {
    const auto* touches = ManagerRunner::Find<InputManager>();
    const auto canBeTouched = [touches](const Collider2D* collider) {
        return collider->IsTrigger() && (!collider->IsEnabled() ||
                                         touches->raycastLayerMask.Contains(collider->GetGameObject().layer));
    };
    // One suitable trigger among all these colliders is enough. Without a manager there is no mask
    // to compare with, and nothing is logged.
    if (touches &&
        std::ranges::none_of(input.GetGameObject().GetComponentsInChildren<Collider2D>(true), canBeTouched))
        Log::Warning(input.GetName() +
                         " can't be touched: it needs a trigger collider on the layer L_OBJECT_INTERACTIVE",
                     &input);
}

Vector2 InputManager::InView(Vector2 at) {
    const Camera* camera = Camera::GetMain();
    // With the view centred on (3, 1), the point (5, 1) becomes (2, 0).
    return camera ? at - camera->GetView().Center() : at;
}

// What is beside the finger gets its turn when nothing under it is accepted. A refused target
// doesn't end the search, as the next in order is tried. Null puts the finger on the background.
IInput* InputManager::GetObjectAtPosition(Vector2 position) {
    for (auto* find : {FindUnderFinger, FindBesideFinger})
        for (IInput* target : find(position, raycastLayerMask))
            if (!shouldIgnoreIInput.AnyTrue(target, position)) return target;
    return nullptr;
}

std::vector<IInput*> InputManager::GetInputs() const {
    std::vector<IInput*> targets;
    for (const Finger& finger : inputData)
        if (IInput* target = finger.target) targets.push_back(target);
    return targets;
}

// False for a finger that has no entry at all.
bool InputManager::IsOnBackground(int pointerID) const {
    const auto finger = std::ranges::find(inputData, pointerID, &Finger::pointerID);
    return finger != inputData.end() && !finger->target;
}

std::optional<int> InputManager::FindFinger(const IInput* target) const {
    const auto finger = std::ranges::find(inputData, target, [](const Finger& f) { return f.target.Get(); });
    // Null would match a finger on the background, so it is ruled out here.
    return target && finger != inputData.end() ? std::optional(finger->pointerID) : std::nullopt;
}

// Finds where a finger rests that has no entry, for instance after its target was dropped. One
// that has just begun or is ending gives nothing, nor does one on a panel.
std::optional<Vector2> InputManager::FindEmptyHanded(int pointerID) const {
    const Camera* camera = Camera::GetMain();
    const bool isTaken = std::ranges::count(inputData, pointerID, &Finger::pointerID) > 0;
    if (!camera || isTaken || Pointers::IsOnPanel(pointerID)) return std::nullopt;
    for (const Touch& touch : Input::GetTouches())
        if (touch.fingerId == pointerID &&
            (touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Stationary))
            return camera->ScreenToWorld(touch.position);
    return std::nullopt;
}

void InputManager::DropAllInputs() {
    // They are only queued, so targets keep their fingers until CarryOutDrops.
    for (const Finger& finger : inputData) removeList.push_back(finger.pointerID);
}

void InputManager::DropInput(IInput* input) {
    if (const auto finger = FindFinger(input)) DropInput(*finger);
}

// Discard passes over numbers without an entry, so one that is queued twice is released once.
void InputManager::DropInput(int pointerID) { removeList.push_back(pointerID); }

void InputManager::CarryOutDrops() {
    // By index, with the size read anew: whatever is queued during a release goes in the same
    // pass, and growth of the vector would invalidate an iterator.
    for (std::size_t i = 0; i < removeList.size(); ++i) Discard(removeList[i]);  // a release may drop others
    removeList.clear();
}

// Doesn't wait for the late update. The event comes last, when the targets have had their
// releases.
void InputManager::LetGoOfEverything() {
    DropAllInputs();
    CarryOutDrops();
    everythingLetGo();
}

// Unlike PointerUp, this doesn't raise pointerUp; just the target hears of it.
void InputManager::Discard(int pointerID) {
    auto finger = Find(pointerID);
    if (finger == inputData.end()) return;
    IInput* target = finger->target;
    inputData.erase(finger);
    Tell(target, [&](IInput& t) { t.PointerUp({}, pointerID, 0, true); });
}

bool InputManager::SwitchInput(IInput* oldInput, IInput* input, Vector3 worldPosition) {
    auto finger = std::ranges::find(inputData, Ref<IInput>(oldInput), &Finger::target);
    // A null oldInput could match a finger on the background, so it is refused even if one was
    // found.
    if (!oldInput || finger == inputData.end()) {
        Log::Info(Object::Describe() + " could not switch current input! Current inputs: <b>" +
                  std::to_string(inputData.size()) + "</b>.");
        return false;
    }
    int pointerID = finger->pointerID;
    // Entered before the old target is told, so that one no longer finds the finger as its own. If
    // its release passes the finger to a third, the new target gets no PointerDown, yet the result
    // is still true.
    finger->target = input;
    Tell(oldInput, [&](IInput& old) { old.PointerUp({}, pointerID, 0, true); });
    finger = Find(pointerID);  // whoever heard of the release may have given it away again
    if (finger != inputData.end() && finger->target == Ref<IInput>(input))
        Tell(input, [&](IInput& target) { target.PointerDown(worldPosition, pointerID, 0); });
    return true;
}

bool InputManager::HandOver(const Component& who, IInput* pressed, IInput* given, Vector3 worldPosition) {
    InputManager* manager = FindFor(who);
    return manager && manager->SwitchInput(pressed, given, worldPosition);
}

InputManager* InputManager::FindFor(const Component& who) {
    auto* manager = ManagerRunner::Find<InputManager>();
    if (!manager)
        Log::Error(who.GetTypeName() +
                   " could not find input manager. Find a framework dev! Obj: " + who.GetName());
    return manager;
}

void InputManager::AddExplicitInput(IInput* input, Vector2 worldPosition, int pointerID, int pointerIndex) {
    Discard(pointerID);  // what it held before gets its release
    Pointers::LetGo(pointerID);
    // Entered before the target is told, so it can already find or drop its finger during
    // PointerDown. A null input is entered too, as a finger on the background.
    inputData.push_back({pointerID, input});
    Tell(input, [&](IInput& target) { target.PointerDown(worldPosition, pointerID, pointerIndex); });
    pointerDown(worldPosition, pointerID, pointerIndex);
}

void InputManager::ToggleInputs(bool active, bool drop) {
    // Disabling alone leaves the entries as they are. With drop, their targets are released in the
    // next late update, which carries out drops even while inputs are disabled.
    disabledInputs = !active;
    if (drop) DropAllInputs();
}

std::vector<InputManager::Finger>::iterator InputManager::Find(int pointerID) {
    return std::ranges::find(inputData, pointerID, &Finger::pointerID);
}
