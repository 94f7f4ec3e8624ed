#pragma once
#include "engine/math/LayerMask.h"
#include "framework/events/FrameworkEvent.h"
#include "framework/wiring/RawConditions.h"

// Tells what comes into an area and what leaves it: its colliders, or a shape that it looks at now and then.
// What was destroyed in there leaves as nobody.
class TriggerEvents : public Component {
public:
    enum class TriggerType { Collider2D, Raycast2D };
    enum class RaycastType { Circle, Rectangle };
    struct FrameworkEventGO : FrameworkEvent<GameObject*> {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.TriggerEvents+FrameworkEventGO"};
    };

    struct Module {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.TriggerEvents+Module"};
        static void Describe(Description<Module>& type);

        bool enabled = true;
        RawConditions::Block conditions;  // about what comes; nobody asks
        FrameworkEventGO enterEvents, exitEvents;
        Event<GameObject*> onEnter, onExit;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.TriggerEvents"};
    static void Describe(Description<TriggerEvents>& type);
    void OnUpdate() override;
    void OnTriggerEntered(Collider2D& other) override;
    void OnTriggerLeft(Collider2D& other) override;

    void Clear() { inside.clear(); }  // who is still there comes in anew
    void ActivateModule(int index, bool active);
    void ToggleModule(int index);

    TriggerType triggerType = TriggerType::Collider2D;
    RaycastType raycastType = RaycastType::Circle;
    LayerMask raycastMask;
    Vector2 raycastSize{1, 1};  // of a circle, x is the radius
    float raycastCooldown = 0.1f;
    Vector2 raycastOffset;
    Array<Module> modules;

private:
    std::vector<Ref<GameObject>> Look() const;
    void Enter(GameObject& object);
    void Leave(const Ref<GameObject>& who, bool asksRules);

    float time = 0;
    std::vector<Ref<GameObject>> inside;
};

template <>
inline constexpr auto EnumerationOf<TriggerEvents::TriggerType> = Enumeration(
    {"Extensions", "Framework.Extensions.TriggerEvents+TriggerType"}, {{"Collider2D", 0}, {"Raycast2D", 1}});
template <>
inline constexpr auto EnumerationOf<TriggerEvents::RaycastType> = Enumeration(
    {"Extensions", "Framework.Extensions.TriggerEvents+RaycastType"}, {{"Circle", 0}, {"Rectangle", 1}});
