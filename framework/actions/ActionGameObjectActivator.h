#pragma once
#include "framework/actions/ActionBase.h"

// Hides its target, and shows it when it is reverted.
class ActionGameObjectActivator : public ActionBase {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionGameObjectActivator"};
    static void Describe(Description<ActionGameObjectActivator>& type);

    void Execute() override;
    void Revert() override;
    virtual void Toggle();  // by what is shown
};
