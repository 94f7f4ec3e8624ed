#include "framework/wiring/EventDelayer.h"

#include "engine/drawing/Camera.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Transform.h"
#include "engine/time/Time.h"
#include "framework/core/Draggable.h"
#include "framework/core/Holding.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/Socket.h"
#include "framework/rooms/RoomManager.h"

void EventDelayer::Describe(Description<EventDelayer>& type) {
    type.Extends<Component>()
        .Saved("modules", &EventDelayer::modules)
        .Designers("StartDelay", &EventDelayer::StartDelay)
        .Designers("StartDelayExtra", &EventDelayer::StartDelayExtra)
        .Designers("StopDelay", &EventDelayer::StopDelay);
}

void EventDelayer::Module::Describe(Description<Module>& type) {
    type.Saved("delay", &Module::delay)
        .Saved("delay2", &Module::delay2)
        .Saved("events", &Module::events)
        .Saved("active", &Module::active)
        .Saved("destroy", &Module::destroy)
        .Saved("component", &Module::component)
        .Saved("savedTime", &Module::savedTime)
        .Saved("startTime", &Module::startTime)
        .Saved("savedDelay", &Module::savedDelay)
        .Saved("enabled", &Module::enabled);
}

void EventDelayer::OnFirstFrame() {
    if (auto* rooms = ManagerRunner::Find<RoomManager>()) {
        rooms->OnRoomBeforeSave += {this, &EventDelayer::BeforeSave};
        if (Room* room = rooms->GetCurrentRoom()) room->OnBeforeSave += {this, &EventDelayer::RoomIsLeft};
    }
    if (auto* draggable = GetGameObject().GetComponentInParent<Draggable>(true))
        draggable->onDestroyed += {this, &EventDelayer::DraggableDestroyed};
    for (int i = 0; Has(i); ++i)
        if (modules[i].active && !modules[i].countdown.IsRunning())
            Start(i, modules[i].savedDelay, modules[i].savedTime);
}

void EventDelayer::StartDelayExtra(int index, float delay, float delay2) {
    if (!Has(index) || !modules[index].enabled) return;
    StopDelay(index);
    Start(index, DrawBetween(delay, delay2), 0);
}

void EventDelayer::Start(int index, float delay, float passed) {
    Module& module = modules[index];
    module.active = true;
    module.startTime = Time::Now() - passed;
    module.savedTime = 0;
    module.savedDelay = delay > 0 ? delay : DrawBetween(module.delay, module.delay2);
    module.countdown = StartRoutine(*this, Countdown(index, module.savedDelay - passed));
}

static Draggable* GetThing(const EventDelayer::Module& module) {
    auto* transform = As<Transform>(module.component);
    return transform ? transform->GetComponent<Draggable>() : nullptr;
}

// Tables are solid. Floors are not.
static bool IsOnTable(const Draggable& thing) {
    const Transform* below = thing.GetTransform().GetParent();
    auto* surface = below ? below->GetComponent<PlacementCollider>() : nullptr;
    const Collider2D* top = surface ? surface->GetEventCollider() : nullptr;
    return top && !top->IsTrigger();
}

static bool IsEater(const SocketHandlerBase* who) {
    return who && std::ranges::any_of(who->GetGameObject().GetComponentsInChildren<Socket>(),
                                      [](const Socket* part) { return part->IsFor("CHARACTER_MOUTH"); });
}

// Whoever was fed in bed, to which trays are brought, or beside it on a shelf. What is in a bag was packed,
// also beside a monster with a mouth.
static bool IsEatenUpIn(const Socket& place) {
    return !GetOwnerOf(place) &&
           (place.HasTag("KITCHEN_TRAY", true) || std::ranges::any_of(place.elements, IsEater));
}

// It hangs where it grew, or a finger, a hand, a pan or a shelf has it. What has a home stays on tables, too,
// and the rest of a meal lies in no bed for good.
static bool IsKept(const Draggable& thing, const EventDelayer::Module& module) {
    const bool hasHome = thing.originalParent.HasIdentifier(), isRest = !hasHome && !module.destroy;
    const Socket* place = GetSocketOf(thing);
    return thing.ignoreGravity || thing.IsInHand() || (place && !(isRest && IsEatenUpIn(*place))) ||
           (hasHome && !module.destroy && IsOnTable(thing));
}

// Things end behind the child's back.
static bool IsInSight(const Draggable& thing) {
    const Camera* camera = Camera::GetMain();
    return camera && camera->GetView().Contains(thing.GetTransform().GetPosition());
}

Routine EventDelayer::Countdown(int index, float seconds) {
    Wait delay = Seconds(seconds);
    const Draggable* thing = nullptr;
    do {
        co_await NextFrame();
        Module& module = modules[index];
        thing = GetThing(module);
        if (!thing || !IsKept(*thing, module)) continue;
        module.startTime = Time::Now();  // what ends a thing begins anew whenever that is let go
        delay = Seconds(module.savedDelay = DrawBetween(module.delay, module.delay2));
    } while (!delay.isOver() || (thing && IsInSight(*thing)));
    Module& module = modules[index];
    Clear(module);
    module.events();
    if (!module.destroy || !module.component) co_return;
    if (Draggable* ended = GetThing(module)) {
        ended->destroyForever = true;  // its finger and its socket hear of it
        co_return ended->DestroyMe(true, false, false);
    }
    auto* transform = As<Transform>(module.component);
    Destroy(transform ? static_cast<Object*>(&transform->GetGameObject()) : module.component);
}

EventDelayer& EventDelayer::EndAfter(GameObject& thing, float seconds) {
    auto& delayer = thing.AddComponent<EventDelayer>();
    Module end;
    end.delay = seconds;
    end.destroy = true;
    end.component = &thing.GetTransform();
    delayer.modules.push_back(end);
    delayer.StartDelay(0);
    return delayer;
}

void EventDelayer::StopDelay(int index) {
    if (!Has(index) || !modules[index].active) return;  // hidden, it is under way without a countdown
    modules[index].countdown.Stop();
    Clear(modules[index]);
}

void EventDelayer::Clear(Module& module) {
    module.active = false;
    module.startTime = module.savedTime = module.savedDelay = 0;
}

void EventDelayer::BeforeSave(Room*) {
    for (Module& module : modules)
        if (module.active) module.savedTime = Time::Now() - module.startTime;
}

// On the floor, or in a hand. What lies elsewhere was put by.
static bool IsLeftover(const Draggable& food, const Socket* place) {
    return place ? place->IsHand() : !IsOnTable(food);
}

static void LeaveRest(Draggable& leftover, Socket* place) {
    auto& rest = Copy(leftover, place ? &place->GetTransform() : leftover.GetTransform().GetParent());
    MakeSpare(rest);
    if (place)
        place->TryToReceive(rest.Need<SocketHandlerBase>(), nullptr, nullptr,
                            {.disableTweens = true, .isMuted = true});
}

// What is eaten far from home is whole there again, or all leftovers would be in beds by the next morning,
// and no breakfast in the kitchen. The rest stays for a while. Whoever is only offered in the menu is at
// table elsewhere.
void EventDelayer::RoomIsLeft(Room*) {
    for (Module& module : modules) {
        Draggable* thing = module.active && !module.destroy ? GetThing(module) : nullptr;
        if (!thing || !thing->GetGameObject().IsActiveInHierarchy() || !thing->originalParent.HasIdentifier())
            continue;
        Socket* place = GetSocketOf(*thing);
        const bool isEatenUp = place && IsEatenUpIn(*place);
        if (!isEatenUp && (thing->IsFromThisRoom() || !IsLeftover(*thing, place))) continue;
        module.countdown.Stop();
        TakeOutOfSocket(*thing);
        LeaveRest(*thing, place);
        Clear(module);
        module.events();
    }
}

// Also when it only goes home: nothing comes after it.
void EventDelayer::DraggableDestroyed(Draggable*) {
    for (int i = 0; Has(i); ++i) {
        modules[i].countdown.Stop();
        Clear(modules[i]);
    }
}
