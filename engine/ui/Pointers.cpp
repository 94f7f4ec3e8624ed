/*
 * Turns the touches of a frame into press, drag and click calls on the components of panels. Run
 * hands each touch to Begin, Move or End, and these share one list of held fingers. Begin picks
 * the receivers once, by climbing from the graphic under the finger, and the later events go to
 * them wherever the finger wanders. An entry in the list is also what makes a finger count as the
 * panel's, so LetGo ends that by removing it. Listeners may call back into Pointers, so entries
 * are copied before anyone is told.
 */
#include "engine/ui/Pointers.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/drawing/Drawing.h"
#include "engine/input/Input.h"
#include "engine/objects/Transform.h"
#include "engine/ui/Graphic.h"

namespace {

// On a screen 1080 pixels high a finger must move more than 14.4 pixels from its start.
constexpr float ShortestDrag = 1 / 75.f;  // of the screen's height: small fingers tremble

// Start stays where the finger went down, while the pointer follows it. The three receivers may be
// different objects, or null where nobody listens.
struct Held {
    Pointer pointer;
    Vector2 start;
    Ref<GameObject> pressed, clicked, dragged;
    bool isDragged = false;
};

// At most one entry for a finger, as Run ends an old one before it begins anew.
std::vector<Held> all;

// A handler interface is no Component by itself, so the cast goes across to the other base. It
// relies on whoever implements a handler being a Component too.
template <class Handler>
bool Listens(Handler* handler) {
    return handler && dynamic_cast<Component*>(handler)->IsActiveAndEnabled();
}

// Starts at the object itself and climbs. A disabled handler does not stop the search, which goes
// on to the parents. Null in gives null out.
template <class Handler>
GameObject* FindHandler(GameObject* object) {
    for (; object; object = object->GetParent())
        if (std::ranges::any_of(object->GetComponents<Handler>(), Listens<Handler>)) return object;
    return nullptr;
}

// Of an end hears also who was disabled since it began.
template <class Handler>
void Tell(const Ref<GameObject>& object, void (Handler::*event)(const Pointer&), const Pointer& pointer,
          bool isEnd = false) {
    if (!object) return;
    // Kept as references rather than bare pointers, since one listener may destroy the next. Each
    // is tested only when its turn comes.
    const std::vector<Handler*> present = object->GetComponents<Handler>();
    for (const Ref<Handler>& handler : std::vector<Ref<Handler>>(present.begin(), present.end()))
        if (isEnd ? static_cast<bool>(handler) : Listens(handler.Get()))
            Guarded(handler.GetObject(), [&] { (handler.Get()->*event)(pointer); });
}

GameObject* ObjectAt(Vector2 pixel) {
    const Graphic* graphic = Graphic::FindAt(pixel);
    return graphic ? &graphic->GetGameObject() : nullptr;
}

std::vector<Held>::iterator Find(int fingerId) {
    return std::ranges::find(all, fingerId, [](const Held& held) { return held.pointer.fingerId; });
}

void Begin(const Pointer& pointer) {
    GameObject* object = ObjectAt(pointer.position);
    // Without a graphic under it the finger gets no entry and is left to the world. With one it is
    // held even if no component listens, so that a plain picture still keeps touches from the
    // world.
    if (!object) return;
    const Held held{pointer, pointer.position, FindHandler<IPointerPress>(object),
                    FindHandler<IPointerClick>(object), FindHandler<IPointerDrag>(object)};
    // Entered before the call, so that OnPointerDown may already let go of the finger.
    all.push_back(held);
    Tell(held.pressed, &IPointerPress::OnPointerDown, pointer);
}

// Listeners may let go of any finger, so nothing is held on to while they are called.
void Move(const Pointer& pointer) {
    // The finger must be held: Run has checked it, and the result is used here without a test.
    auto found = Find(pointer.fingerId);
    found->pointer = pointer;
    const float moved = (pointer.position - found->start).Length();
    // Only where something wants drags. Elsewhere the finger may wander as far as it likes and
    // still click.
    const bool begins = !found->isDragged && found->dragged &&
                        moved > ShortestDrag * static_cast<float>(Drawing::GetScreenSize().y);
    // The copy is taken before the entry changes, so it still names the pressed object, which is
    // told below, while the entry has already forgotten it and End won't tell it a second time.
    const Held held = *found;
    if (begins) {
        found->isDragged = true;
        found->clicked = nullptr;
        // An object that hears both presses and drags stays pressed until the finger is lifted.
        // Any other one is released as soon as the drag begins.
        if (held.pressed != held.dragged) {
            found->pressed = nullptr;
            Tell(held.pressed, &IPointerPress::OnPointerUp, pointer, true);
        }
        // The drag begins at the start point, and the present position follows at once as the
        // first OnDragged, so the stretch below the threshold is not lost.
        Tell(held.dragged, &IPointerDrag::OnDragBegan, {pointer.fingerId, held.start});
    }
    // Asked again, because a listener may have let go of the finger a moment ago.
    if ((begins || held.isDragged) && Pointers::IsOnPanel(pointer.fingerId))
        Tell(held.dragged, &IPointerDrag::OnDragged, pointer);
}

void End(int fingerId, bool isClick) {
    auto found = Find(fingerId);
    if (found == all.end()) return;
    const Held held = *found;
    // Removed before anyone is told: a listener that lets go of the same finger then finds
    // nothing, and no end is told twice.
    all.erase(found);
    Tell(held.pressed, &IPointerPress::OnPointerUp, held.pointer, true);
    if (held.isDragged) Tell(held.dragged, &IPointerDrag::OnDragEnded, held.pointer, true);
    // The finger must still be over something that leads to the same click handler. Down on a
    // button's label and up on its background counts, since both climb to the button. A drag has
    // set clicked to null.
    if (isClick && held.clicked &&
        FindHandler<IPointerClick>(ObjectAt(held.pointer.position)) == held.clicked)
        Tell(held.clicked, &IPointerClick::OnPointerClick, held.pointer);
}

}  // namespace

bool Pointers::IsOnPanel(int fingerId) { return Find(fingerId) != all.end(); }
void Pointers::LetGo(int fingerId) { End(fingerId, false); }
// Forgets the fingers without telling anybody, unlike LetGo.
void Pointers::Clear() { all.clear(); }

void Pointers::Run() {
    // Goes through a copy, as listeners run inside the loop.
    for (const Touch& touch : std::vector(Input::GetTouches())) {
        const Pointer pointer{touch.fingerId, touch.position};
        if (touch.phase == TouchPhase::Began) {
            // If the finger is still held from before, that ends first, without a click.
            End(touch.fingerId, false);
            Begin(pointer);
            continue;
        }
        const auto held = Find(touch.fingerId);  // it may move and end in one frame
        if (held != all.end() && held->pointer.position != touch.position) Move(pointer);
        // Relies on the phases that end a touch being numbered from Ended upwards. Only Ended
        // itself can click. End looks the finger up again, as Move may have lost it.
        if (touch.phase >= TouchPhase::Ended) End(touch.fingerId, touch.phase == TouchPhase::Ended);
    }
}
