/*
 * Builds a sorted list of managers for its runner and passes the engine's callbacks on to them in
 * that order. The list is complete before the first HandleAwake, so a manager can already look up
 * another there, though one of higher order hasn't been awoken yet. A second list, shared by all
 * runners, serves the static search.
 */
#include "framework/core/ManagerRunner.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Scene.h"
#include "serializer/SerializationMappings.h"

namespace {
std::vector<ManagerRunner*> managerRunners;  // the living ones, oldest first
}

void ManagerRunner::Describe(Description<ManagerRunner>& type) {
    type.Extends<Component>()
        .CreationOrder(-1000)  // others of its scene look for their managers when they are created
        .SceneOnly("uniqueManagers", &ManagerRunner::uniqueManagers)
        .SceneOnly("instanceManagers", &ManagerRunner::instanceManagers)
        .Designers("FindManagerRunner", &ManagerRunner::FindManagerRunner)
        .Raises("OnFocus", &ManagerRunner::OnFocus)
        .Raises("OnUnfocus", &ManagerRunner::OnUnfocus);
}

void ManagerRunner::OnCreated() {
    SerializationMappings::Initialize();
    // Before the managers awake, so that they can find this runner by the static search.
    managerRunners.push_back(this);
    for (ManagerBase* manager : uniqueManagers)
        if (manager) runtimeManagersList.push_back(Copy(*manager));
    for (ManagerBase* manager : instanceManagers)
        if (manager) runtimeManagersList.push_back(manager);
    // Stable: among managers of equal order the copies stay before the instances, each as listed.
    // One of order -30 comes before one of 0.
    std::ranges::stable_sort(runtimeManagersList, {},
                             [](ManagerBase* manager) { return manager->GetOrder(); });
    CallManagers(&ManagerBase::HandleAwake);
}

void ManagerRunner::OnFirstFrame() { CallManagers(&ManagerBase::HandleStart); }

void ManagerRunner::OnUpdate() { CallManagers(&ManagerBase::HandleUpdate); }
void ManagerRunner::OnLateUpdate() { CallManagers(&ManagerBase::HandleLateUpdate); }

void ManagerRunner::OnDestroyed() {
    std::erase(managerRunners, this);
    // The copies from OnCreated end with their runner. What instanceManagers lists was only
    // borrowed, and is left alone.
    for (const Ref<ManagerBase>& manager : runtimeManagersList)
        if (std::ranges::find(instanceManagers, manager) == instanceManagers.end()) Destroy(manager);
}

void ManagerRunner::OnApplicationPaused() { OnUnfocus(); }
void ManagerRunner::OnApplicationResumed() { OnFocus(); }

ManagerRunner* ManagerRunner::FindManagerRunner(const Scene* scene, bool returnAny) {
    // A scene that has no runner falls through as well, and gets the oldest one of another scene
    // unless returnAny is false.
    for (ManagerRunner* runner : managerRunners)
        if (scene && runner->GetGameObject().GetScene() == scene) return runner;
    return returnAny && !managerRunners.empty() ? managerRunners.front() : nullptr;
}

ManagerBase* ManagerRunner::GetManager(const Type* exactType) const {
    // Compares the type itself, so a derived manager doesn't match, unlike in the template.
    for (ManagerBase* manager : runtimeManagersList)
        if (manager && &manager->GetType() == exactType) return manager;
    return nullptr;
}

// One manager's error keeps no other from its turn.
void ManagerRunner::CallManagers(void (ManagerBase::*hook)(ManagerRunner&)) {
    for (ManagerBase* manager : runtimeManagersList)
        if (manager) Guarded(manager, [&] { (manager->*hook)(*this); });
}
