/*
 * Runs queues of steps over many frames. In each frame a queue adds the time gone by to its
 * current step's timer, asks whether that step is over, and moves on by one at most. Waits and
 * actions are the same kind of step: an action is a condition that does its work and answers true.
 * Completed queues return to a cache and serve other owners later, so a reference to one is only
 * good for adding steps right after it was begun.
 */
#include "services/start/TaskManager.h"

#include "engine/Log.h"
#include "engine/time/Time.h"
#include "serializer/WithoutSavedForm.h"

TaskQueue& TaskQueue::ThenWaitFor(float seconds) {
    return ThenWaitUntil([seconds](float elapsedTime) { return elapsedTime >= seconds; });
}

TaskQueue& TaskQueue::ThenWaitUntil(UntilTaskPredicate condition) {
    steps.push_back({std::move(condition)});
    return *this;
}

TaskQueue& TaskQueue::Then(std::function<void()> action) {
    return ThenWaitUntil([action = std::move(action)](float) {
        action();
        return true;
    });
}

void TaskQueue::Stop() {
    steps.clear();
    current = 0;
}

// A step that fails is tried again in the next frame.
void TaskQueue::Update() {
    // Stopping leaves no steps, so the queue counts as complete and OnUpdate puts it back into the
    // cache.
    if (!owner) return Stop();
    if (IsComplete()) return;
    Step& step = steps[current];  // nobody adds any now: who began the queue has let go of it
    step.timer += Time::Delta();
    try {
        if (!step.isOver(step.timer)) return;
        step = {};
        ++current;
    } catch (...) {
        if (!std::exchange(step.hasFailed, true)) Log::Error(DescribeCaught(), owner);
    }
}

void TaskManager::Describe(Description<TaskManager>& type) { type.Extends<Component, WithoutSavedForm>(); }

void TaskManager::OnCreated() {
    if (!Instance) Instance = this;
}

TaskQueue& TaskManager::Begin(Object& owner) {
    if (queueCache.empty()) queueCache.push_back(std::make_unique<TaskQueue>());
    TaskQueue& queue = *queues.emplace_back(std::move(queueCache.back()));
    queueCache.pop_back();
    queue.owner = &owner;
    return queue;
}

// The newest first. Who comes meanwhile waits for the next frame.
void TaskManager::OnUpdate() {
    isUpdating = true;
    // Counting down by index, since steps may begin queues: these are appended behind i, and
    // erasing at i moves only queues that had their turn.
    for (std::size_t i = queues.size(); i-- > 0;) {
        queues[i]->Update();
        if (!queues[i]->IsComplete()) continue;
        queues[i]->Stop();
        queueCache.push_back(std::move(queues[i]));
        queues.erase(queues.begin() + static_cast<std::ptrdiff_t>(i));
    }
    isUpdating = false;
    if (std::exchange(stopsAll, false)) StopAllTaskQueues();
}

void TaskManager::StopAllTaskQueues() {
    // A step may call this, and clearing the queues now would destroy the function that is
    // running. The wish is only noted, and OnUpdate fulfils it after its loop.
    stopsAll = isUpdating;
    if (isUpdating) return;
    for (std::unique_ptr<TaskQueue>& queue : queues) {
        queue->Stop();
        queueCache.push_back(std::move(queue));
    }
    queues.clear();
}
