#pragma once
#include "framework/core/IInput.h"

class Collider2D;
class Socket;

// Lets fingers pass through chosen things, inside chosen colliders, to what lies behind.
class ClickIgnorer : public Component {
public:
    enum class OperationMode { Socket, Children };

    static constexpr TypeName Stored{"Core", "Framework.Core.ClickIgnorer"};
    static void Describe(Description<ClickIgnorer>& type);
    void OnFirstFrame() override;

    void UpdateInputsFromChildren();

    Array<Ref<Collider2D>> colliders;
    OperationMode operationMode = OperationMode::Socket;
    Ref<Socket> socket;  // its contents are passed through
    Ref<Transform> parent;
    Array<Ref<Component>> inputs;  // or these

private:
    bool ShouldIgnoreInput(IInput* input, Vector2 position);
};

template <>
inline constexpr auto EnumerationOf<ClickIgnorer::OperationMode> =
    Enumeration({"Core", "Framework.Core.ClickIgnorer+OperationMode"}, {{"Socket", 0}, {"Children", 1}});
