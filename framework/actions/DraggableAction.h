/*
 * An action with no effect of its own: a command sets isOn and raises Executed or Reverted, unless
 * the component is disabled.
 */
#pragma once
#include "framework/actions/DraggableActionBase.h"

// Leaves it to designers what happens.
class DraggableAction : public DraggableActionBase {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.DraggableActions.DraggableAction"};
    static void Describe(Description<DraggableAction>& type);

    void Execute() override;
    void Revert() override;

    FrameworkEvent<> Executed, Reverted;
};
