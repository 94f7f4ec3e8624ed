#pragma once
#include <functional>
#include <memory>

#include "engine/objects/Component.h"
#include "framework/core/ManagerRunner.h"

using UntilTaskPredicate = std::function<bool(float elapsedTime)>;  // in seconds, since the wait began

// Steps that are done in order, at most one in a frame. They end with whoever asked for them.
class TaskQueue {
public:
    TaskQueue& ThenWaitFor(float seconds);
    TaskQueue& ThenWaitUntil(UntilTaskPredicate condition);
    TaskQueue& Then(std::function<void()> action);
    void Stop();
    bool IsComplete() const { return current == steps.size(); }

private:
    friend class TaskManager;

    struct Step {
        UntilTaskPredicate isOver;
        float timer = 0;
        bool hasFailed = false;  // and said so
    };

    void Update();

    Ref<Object> owner;
    std::vector<Step> steps;
    std::size_t current = 0;
};

// Where services wait for things without stopping the game. It advances all queues once in each frame.
class TaskManager : public Component {
public:
    static constexpr TypeName Stored{"Services", "Services.TaskManager"};
    static void Describe(Description<TaskManager>& type);
    void OnCreated() override;
    void OnUpdate() override;

    TaskQueue& WaitFor(Object& owner, float seconds) { return Begin(owner).ThenWaitFor(seconds); }
    TaskQueue& WaitUntil(Object& owner, UntilTaskPredicate condition) {
        return Begin(owner).ThenWaitUntil(std::move(condition));
    }
    void StopAllTaskQueues();  // within a step, after all others had theirs

    static inline Ref<TaskManager> Instance;

private:
    TaskQueue& Begin(Object& owner);

    std::vector<std::unique_ptr<TaskQueue>> queues, queueCache;
    bool isUpdating = false, stopsAll = false;
};

// Calls a method with a manager of the main scene, as soon as there is one.
template <std::derived_from<ManagerBase> Manager, class Owner>
void WhenThere(Owner& owner, void (Owner::*then)(Manager&)) {
    TaskManager::Instance->WaitUntil(owner, [](float) { return ManagerRunner::Find<Manager>(); })
        .Then([&owner, then] { (owner.*then)(*ManagerRunner::Find<Manager>()); });
}
