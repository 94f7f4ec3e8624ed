/*
 * Tells modules when objects enter or leave an area. Collider callbacks go straight to Enter and
 * Leave, while OnUpdate compares what Look finds with the list of those inside and calls the same
 * two methods for the differences. Both ways share the modules, but only the shape keeps the
 * inside list.
 */
#include "framework/wiring/TriggerEvents.h"

#include "engine/objects/Transform.h"
#include "engine/physics/Physics2D.h"
#include "engine/time/Time.h"

void TriggerEvents::Describe(Description<TriggerEvents>& type) {
    type.Extends<Component>()
        .Saved("triggerType", &TriggerEvents::triggerType)
        .Saved("raycastType", &TriggerEvents::raycastType)
        .Saved("raycastMask", &TriggerEvents::raycastMask)
        .Saved("raycastSize", &TriggerEvents::raycastSize)
        .Saved("raycastCooldown", &TriggerEvents::raycastCooldown)
        .Saved("raycastOffset", &TriggerEvents::raycastOffset)
        .Saved("modules", &TriggerEvents::modules)
        .Designers("Clear", &TriggerEvents::Clear)
        .Designers("ActivateModule", &TriggerEvents::ActivateModule)
        .Designers("ToggleModule", &TriggerEvents::ToggleModule);
}

void TriggerEvents::Module::Describe(Description<Module>& type) {
    type.Saved("enabled", &Module::enabled)
        .Saved("conditions", &Module::conditions)
        .Saved("enterEvents", &Module::enterEvents)
        .Saved("exitEvents", &Module::exitEvents);
}

// Its colliders

void TriggerEvents::OnTriggerEntered(Collider2D& other) {
    if (enabled && triggerType == TriggerType::Collider2D) Enter(other.GetGameObject());
}

void TriggerEvents::OnTriggerLeft(Collider2D& other) {
    if (enabled && triggerType == TriggerType::Collider2D) Leave(&other.GetGameObject(), true);
}

void TriggerEvents::Enter(GameObject& object) {
    // Events may destroy the object, so a Ref is held and tested again before each module.
    const Ref<GameObject> who = &object;
    for (std::size_t i = 0; i < modules.size() && who; ++i) {
        const Module& module = modules[i];
        if (!module.enabled || !module.conditions.Check(nullptr, who)) continue;
        module.enterEvents(who);
        module.onEnter(who);
    }
}

// The shape asks no rules, because what left may be destroyed and can't be checked. Every module
// is then told, even a disabled one. With rules, they are asked anew at the moment of leaving.
void TriggerEvents::Leave(const Ref<GameObject>& who, bool asksRules) {
    for (std::size_t i = 0; i < modules.size(); ++i) {
        const Module& module = modules[i];
        if (asksRules && (!module.enabled || !module.conditions.Check(nullptr, who))) continue;
        module.exitEvents(who);
        module.onExit(who);
    }
}

// A shape

void TriggerEvents::OnUpdate() {
    if (Time::Now() < time) return;
    // With a cooldown of 0.1, a look at 2.0 makes the next one due in the first update from 2.1
    // on.
    time = Time::Now() + raycastCooldown;
    // If the mask is emptied while objects are inside, the look still runs, so that they can
    // leave.
    if (raycastMask == LayerMask() && inside.empty()) return;

    const std::vector<Ref<GameObject>> now = Look();
    // Goes through a copy, because the loop erases from inside and events may call Clear.
    for (const Ref<GameObject>& object : std::vector(inside)) {
        if (std::ranges::count(now, object)) continue;
        std::erase(inside, object);
        Leave(object, false);
    }
    for (const Ref<GameObject>& object : now) {
        // An event earlier in this update may have destroyed the object since the look.
        if (!object || std::ranges::count(inside, object)) continue;
        Enter(*object);
        // Added even if no module's rules held, so a later look does not ask them again while it
        // stays.
        inside.push_back(object);
    }
}

std::vector<Ref<GameObject>> TriggerEvents::Look() const {
    // The offset does not turn with the object: (1, 0) stays to the right in the world, though the
    // box itself turns.
    const Vector2 center = Vector2(GetTransform().GetPosition()) + raycastOffset;
    const auto hits =
        raycastType == RaycastType::Rectangle
            ? Physics2D::OverlapBox(center, raycastSize, GetTransform().GetAngle(), {.layers = raycastMask})
            : Physics2D::OverlapCircle(center, raycastSize.x, {.layers = raycastMask});
    std::vector<Ref<GameObject>> objects;
    for (const Collider2D* hit : hits) {
        const Ref<GameObject> object = &hit->GetGameObject();
        // An object with several colliders counts once, and this object never finds itself.
        if (object != &GetGameObject() && !std::ranges::count(objects, object)) objects.push_back(object);
    }
    return objects;
}

// Only sets the flag: what is already inside causes no events by this. An index out of range is
// ignored.
void TriggerEvents::ActivateModule(int index, bool active) {
    if (index >= 0 && index < static_cast<int>(modules.size())) modules[index].enabled = active;
}
void TriggerEvents::ToggleModule(int index) {
    if (index >= 0 && index < static_cast<int>(modules.size()))
        modules[index].enabled = !modules[index].enabled;
}
