/*
 * Runs a cooking cycle from the cook button. Cook locks the controls, lets MakeRoom clear away
 * finished food, shuts the door and waits; then it opens the door on what was put inside, or on
 * food still at the serving place, or else on a newly made one. The list of finished food links
 * one run to the next: what is in it gets thrown out of the oven socket instead of being baked
 * again. Served food hangs without gravity until a pointer moves it or MakeRoom pushes it off.
 */
#include "content/first-world/VelmoraFirstCafeteriaFoodMachine.h"

#include "content/WhileItRuns.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/items/Oven.h"

void VelmoraFirstCafeteriaFoodMachine::Describe(Description<VelmoraFirstCafeteriaFoodMachine>& type) {
    using Self = VelmoraFirstCafeteriaFoodMachine;
    type.Extends<Component>()
        .Saved("cookButton", &Self::cookButton)
        .Saved("topClickable", &Self::topClickable)
        .Saved("cookDuration", &Self::cookDuration)
        .Saved("here", &Self::here)
        .Saved("leftButton", &Self::leftButton)
        .Saved("rightButton", &Self::rightButton)
        .Saved("loopSound", &Self::loopSound)
        .Saved("dingSound", &Self::dingSound)
        .Saved("psEntity", &Self::psEntity)
        .Designers("CloseOpenDoor", &Self::CloseOpenDoor)
        .Designers("PutBackFood", &Self::PutBackFood);
}

void VelmoraFirstCafeteriaFoodMachine::Begin() {
    if (const auto* shelf = GetGameObject().GetComponentInChildren<Scrollable>(true))
        LockShelf(shelf->GetTransform());
    door = GetComponent<ActionSpriteAnimator>();
    cookButton->onPointerDown += {this, &VelmoraFirstCafeteriaFoodMachine::CookButton_OnPointerDown};
}

// A save may know the controls of a machine that cooked.
void VelmoraFirstCafeteriaFoodMachine::Rest() {
    Collider2D* cook = cookButton ? cookButton->clickableCollider.Get() : nullptr;
    for (Collider2D* control :
         std::initializer_list<Collider2D*>{cook, topClickable, leftButton, rightButton})
        if (control) control->SetEnabled(true);
    // The list of finished food is not saved, so food found at the serving place is entered again,
    // together with its handler.
    if (Draggable* food = GetServedFood()) Serve(*food);
    if (IsFull() && door && door->currentIndex <= 0) MoveDoor(true);  // somebody left while it baked
}

Draggable* VelmoraFirstCafeteriaFoodMachine::GetServedFood() const {
    return here ? here->GetGameObject().GetComponentInChildren<Draggable>() : nullptr;
}

Socket* VelmoraFirstCafeteriaFoodMachine::GetInside() const {
    const auto* oven = GetGameObject().GetComponentInChildren<Oven>(true);
    return oven ? oven->ovenSocket.Get() : nullptr;
}

// It bakes what a child put in before it makes more.
bool VelmoraFirstCafeteriaFoodMachine::IsFull() const {
    const Socket* inside = GetInside();
    return inside && inside->Count() > 0;
}

// What is done falls out before the door shuts.
void VelmoraFirstCafeteriaFoodMachine::MakeRoom() {
    // First the finished food leaves the socket, so that IsFull below speaks only of things still
    // to be baked. The loop walks a copy, which stays intact even if a removal changes the list.
    Socket* inside = GetInside();
    for (const Ref<SocketHandlerBase>& food : List<Ref<SocketHandlerBase>>(done))
        if (food && food->InSocket() && food->GetCurrentSocket() == inside) inside->TryToRemove(*food, true);
    // Drops entries whose food no longer exists.
    std::erase_if(done, [](SocketHandlerBase* food) { return !food; });
    Draggable* food = GetServedFood();
    // Food in somebody's hand is left alone. If there is something to bake, the served food may
    // stay too, as no new one will need its place.
    if (!food || food->IsInHand() || IsFull()) return;
    Release(*food);
    // Once it has no parent, GetServedFood no longer finds it, and Cook is free to make another.
    food->GetTransform().SetParent(nullptr);
    food->Need<SocketHandlerBase>().DropInFront(nullptr);
    pushedOff.Add(*food);
}

// It lies in no socket and on no surface, so nothing but this keeps it from falling until it is taken.
void VelmoraFirstCafeteriaFoodMachine::Serve(Draggable& food) {
    // Served food counts as finished as well: put into the oven later, it falls out at the next
    // run.
    done.push_back(food.GetComponent<SocketHandlerBase>());
    LetBeTaken(food, true);
    food.ignoreGravity = true;
    food.onPointerMoved.Toggle({this, &VelmoraFirstCafeteriaFoodMachine::Food_OnPointerMoved}, true);
}

void VelmoraFirstCafeteriaFoodMachine::Food_OnPointerMoved(const DragInputData& input) {
    // Release also removes this handler, so it acts on the first movement after serving and not on
    // later ones.
    if (auto* food = dynamic_cast<Draggable*>(input.target.Get())) Release(*food);
}

void VelmoraFirstCafeteriaFoodMachine::Release(Draggable& food) {
    food.ignoreGravity = false;
    food.onPointerMoved -= {this, &VelmoraFirstCafeteriaFoodMachine::Food_OnPointerMoved};
}

void VelmoraFirstCafeteriaFoodMachine::CloseOpenDoor() {
    // The door stays as it is while food is served or a run is going on, since Cook moves it
    // itself.
    if (!GetServedFood() && !cooking.IsRunning()) MoveDoor(true);
}

// It may still be on its way to the other side.
void VelmoraFirstCafeteriaFoodMachine::MoveDoor(bool open) {
    if (!door) return;
    // The animation is paused before it gets a new direction. Closing is skipped at state 0, where
    // the door is already shut.
    door->Pause();
    if (open) {
        door->Execute();
    } else if (door->currentIndex > 0) {
        door->Revert();
    }
}

void VelmoraFirstCafeteriaFoodMachine::CookButton_OnPointerDown(const DownInputData&) {
    // A press during a run is ignored, so two runs never share the door and the serving place.
    if (!cooking.IsRunning()) cooking = StartRoutine(*this, Cook());
}

Routine VelmoraFirstCafeteriaFoodMachine::Cook() {
    // Held in a local of the whole routine, so the lock lasts until the routine ends, whichever
    // co_return it takes.
    const SwitchedOff locked{cookButton ? cookButton->clickableCollider.Get() : nullptr, topClickable,
                             leftButton, rightButton};
    MakeRoom();
    {
        // The inner block limits the hum to the cooking time: it is over before the ding.
        const Sounding hum(SoundManager::Own(ac, loopSound, *this, {.loop = true}));
        if (psEntity) psEntity->Play();
        MoveDoor(false);
        if (scrollable) scrollable->GetGameObject().SetActive(true);
        co_await Seconds(cookDuration);
    }
    SoundManager::PlaySound(dingSound);
    if (IsFull() || GetServedFood()) {
        // IsFull is asked again because served food alone also leads here. What was baked joins
        // the list, and the next MakeRoom takes it out.
        if (IsFull()) std::ranges::copy(GetInside()->elements, std::back_inserter(done));
        MoveDoor(true);
        co_return;
    }
    const DraggableSocketHandler* food = here ? MakeShownFood() : nullptr;
    if (!food) co_return;
    Transform& transform = food->GetTransform();
    transform.SetParent(here, false);
    transform.SetLocalPosition({});
    transform.SetLocalAngle(0);
    food->GetGameObject().layer = Layers::Find("L_OBJECT_INTERACTIVE");
    // A kinematic body is not moved by forces, so the food stays where it was put.
    if (auto* body = food->GetComponent<Rigidbody2D>()) body->SetBodyType(BodyType::Kinematic);
    SetWithinReach(*food, true);
    Serve(food->Need<Draggable>());
    // Opened last, when the food is already in its place and can be taken.
    MoveDoor(true);
}
