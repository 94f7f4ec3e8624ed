#pragma once
#include "engine/objects/Component.h"
#include "framework/core/ManagerBase.h"

// The home of the managers: it calls each of them in a fixed order, and everybody finds them through it.
class ManagerRunner : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.ManagerRunner"};
    static void Describe(Description<ManagerRunner>& type);
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroyed() override;
    void OnApplicationPaused() override;
    void OnApplicationResumed() override;

    // The runner of the given scene; without one, the oldest runner when any will do.
    static ManagerRunner* FindManagerRunner(const Scene* scene = nullptr, bool returnAny = true);

    // The first in order that is a T, or derived from it.
    template <std::derived_from<ManagerBase> T>
    T* GetManager() const;
    ManagerBase* GetManager(const Type* exactType) const;
    // In the oldest runner, where almost everybody looks.
    template <std::derived_from<ManagerBase> T>
    static T* Find();
    // Leaves the manager as it was when there is none.
    template <std::derived_from<ManagerBase> T>
    bool FillManager(Ref<T>& manager) const;
    const std::vector<Ref<ManagerBase>>& GetRuntimeManagers() const { return runtimeManagersList; }

    List<Ref<ManagerBase>> uniqueManagers;    // the runner works with copies of these
    List<Ref<ManagerBase>> instanceManagers;  // and with these themselves

    Event<> OnFocus, OnUnfocus;
    int RunningMiniGames = 0;

private:
    void CallManagers(void (ManagerBase::*hook)(ManagerRunner&));

    std::vector<Ref<ManagerBase>> runtimeManagersList;
};

template <std::derived_from<ManagerBase> T>
T* ManagerRunner::GetManager() const {
    for (ManagerBase* manager : runtimeManagersList)
        if (T* found = As<T>(manager)) return found;
    return nullptr;
}

template <std::derived_from<ManagerBase> T>
T* ManagerRunner::Find() {
    ManagerRunner* runner = FindManagerRunner();
    return runner ? runner->GetManager<T>() : nullptr;
}

template <std::derived_from<ManagerBase> T>
bool ManagerRunner::FillManager(Ref<T>& manager) const {
    T* found = GetManager<T>();
    if (found) manager = found;
    return found;
}
