#pragma once
#include "engine/particles/ParticleSystem.h"
#include "framework/actions/modules/ActionModule.h"

// Starts the first particle system on its target or below it, and stops it.
class ActionModuleParticleSystemControl : public ActionModule {
public:
    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionModuleParticleSystemControl"};
    static void Describe(Description<ActionModuleParticleSystemControl>& type);

    bool Init(Transform* target);  // whether there is one
    bool HasLoop() const { return ps && ps->loop; }
    void Clear();

    bool controlChildren = false;
    bool inversed = false;  // starts when it is reverted

protected:
    const Type& GetType() const override { return TypeOf<ActionModuleParticleSystemControl>(); }
    bool IsReady(Transform& target) override { return ps || Init(&target); }
    bool TellsFirst() const override { return true; }
    void Change(Transform& target, ActionWay way) override;

private:
    Ref<ParticleSystem> ps;
};
