#pragma once
#include "framework/actions/ActionBase.h"
#include "framework/actions/modules/ActionModuleGameObjectSwap.h"

// Shows one object in place of another.
class ActionGameObjectSwap : public ActionBase {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionGameObjectSwap"};
    static void Describe(Description<ActionGameObjectSwap>& type);

    void Execute() override;
    void Revert() override;
    void Toggle();  // by what is shown

    ActionModuleGameObjectSwap actionModule;
};
