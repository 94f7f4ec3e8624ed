#pragma once
#include "framework/events/FrameworkEvent.h"

// Shows one object in place of another.
class ActionModuleGameObjectSwap {
public:
    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionModuleGameObjectSwap"};
    static void Describe(Description<ActionModuleGameObjectSwap>& type);

    void Init(Transform& target);  // the first is what it shows, unless something is set

    // Objects that are given take the place of those that it has.
    void Execute(Transform* target = nullptr, Transform* swap = nullptr);
    void Revert(Transform* target = nullptr, Transform* swap = nullptr);
    void Toggle(Transform* target = nullptr, Transform* swap = nullptr);

    Event<> OnExecuteStart, OnExecuteEnd, OnRevertStart, OnRevertEnd;
    FrameworkEvent<> ExecuteStart, ExecuteEnd, RevertStart, RevertEnd;
    Ref<GameObject> targetGameObject, swapTargetGameObject;  // shown when it is reverted, and executed

private:
    bool inited = false;

    bool Take(Transform* target, Transform* swap);
    void Show(bool swapped);
};
