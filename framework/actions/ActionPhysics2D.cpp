/*
 * Pushes or turns a 2D body with values drawn at random from each module's range. Execute runs the
 * modules in order through ExecuteModule, which designers can also call for a single one. Both go
 * through Init first, which finds the body and stops the action when there is none.
 */
#include "framework/actions/ActionPhysics2D.h"

#include "engine/Log.h"
#include "engine/math/Random.h"

void ActionPhysics2D::Describe(Description<ActionPhysics2D>& type) {
    type.Extends<ActionBase>()
        .Saved("modules", &ActionPhysics2D::modules)
        .Designers("ExecuteModule", &ActionPhysics2D::ExecuteModule);
}

void ActionPhysics2D::Module::Describe(Description<Module>& type) {
    type.Saved("type", &Module::type)
        .Saved("enabled", &Module::enabled)
        .Saved("mode", &Module::mode)
        .Saved("value1", &Module::value1)
        .Saved("value2", &Module::value2)
        .Saved("randomXDirection", &Module::randomXDirection)
        .Saved("randomYDirection", &Module::randomYDirection)
        .Saved("events", &Module::events);
}

// Without a body it switches itself off.
bool ActionPhysics2D::Init() {
    if (!target) target = &GetTransform();
    // A body found on a child never matches the target, so it is looked up again on each call.
    if (!rb || &rb->GetTransform() != target)
        rb = target->GetGameObject().GetComponentInChildren<Rigidbody2D>();
    if (!rb) {
        Log::Error("No Rigidbody2D found on " + target->GetName() + " on on its children.", this);
        SetEnabled(false);
    }
    // Also false for an action that was disabled before, which keeps it from pushing.
    return enabled;
}

void ActionPhysics2D::Execute() {
    if (!Init()) return;
    for (int i = 0; i < static_cast<int>(modules.size()); ++i) ExecuteModule(i);
}

void ActionPhysics2D::ExecuteModule(int index) {
    if (!Init() || index < 0 || index >= static_cast<int>(modules.size()) || !modules[index].enabled) return;
    const Module& module = modules[index];
    // The axes are drawn separately: (1, 0) and (3, 5) give an x from 1 to 3 and a y from 0 to 5.
    Vector2 push{Random::Range(module.value1.x, module.value2.x),
                 Random::Range(module.value1.y, module.value2.y)};
    if (module.randomXDirection && Random::Value() < 0.5f) push.x = -push.x;
    if (module.randomYDirection && Random::Value() < 0.5f) push.y = -push.y;

    // The body stays dynamic afterwards.
    rb->SetBodyType(BodyType::Dynamic);
    switch (module.type) {
        // clang-format off
        case Module::Type::AddForce: rb->AddForce(push, module.mode); break;
        // Torque has one axis, so the y values don't matter here.
        case Module::Type::AddTorque: rb->AddTorque(push.x, module.mode); break;
        case Module::Type::AddVelocity: rb->SetVelocity(rb->GetVelocity() + push); break;
        case Module::Type::SetVelocity: rb->SetVelocity(push); break;
            // clang-format on
    }
    module.events();
}

// Replaces the inherited Revert, so isOn isn't changed either.
void ActionPhysics2D::Revert() { Log::Error("Revert doesn't do anything in " + GetTypeName(), this); }
