/*
 * Describes pushes as a list of modules, each with a kind, a range of values and events raised
 * after the push. Execute applies the enabled ones in turn, ExecuteModule just one, and both share
 * the body that Init looks up.
 */
#pragma once
#include "engine/physics/Rigidbody2D.h"
#include "framework/actions/ActionBase.h"
#include "framework/events/FrameworkEvent.h"

// Pushes the body on its target or below it. There is no way back.
class ActionPhysics2D : public ActionBase {
public:
    struct Module {
        enum class Type { AddForce, AddTorque, AddVelocity, SetVelocity };

        static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionPhysics2D+Module"};
        static void Describe(Description<Module>& type);

        Type type = Type::AddForce;
        bool enabled = true;
        ForceMode mode = ForceMode::Force;
        // Two opposite corners of the range; torque uses only x.
        Vector2 value1, value2;  // it takes anything between
        bool randomXDirection = false, randomYDirection = false;
        FrameworkEvent<> events;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionPhysics2D"};
    static void Describe(Description<ActionPhysics2D>& type);

    void Execute() override;
    void ExecuteModule(int index);
    void Revert() override;

    Array<Module> modules;

private:
    bool Init();

    // Kept between calls, and looked up again when it isn't on the target itself.
    Ref<Rigidbody2D> rb;
};

// A new Type needs its entry here too.
template <>
inline constexpr auto EnumerationOf<ActionPhysics2D::Module::Type> =
    Enumeration({"Extensions", "Framework.Actions.ActionPhysics2D+Module+Type"},
                {{"AddForce", 0}, {"AddTorque", 1}, {"AddVelocity", 2}, {"SetVelocity", 3}});
