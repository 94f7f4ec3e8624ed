/*
 * Passes a remark to the log, or keeps it with its frame number in a component that is made when
 * first needed and again if it is gone.
 */
#include "framework/utility/Logger.h"

#include "engine/Log.h"
#include "engine/objects/Scene.h"
#include "engine/time/Time.h"

Logger& Logger::GetInstance() {
    static Ref<Logger> instance;
    if (!instance) instance = &GameObject::Make("RuntimeConsole", &Scene::Lasting()).AddComponent<Logger>();
    return *instance;
}

void Logger::Add(std::string line, bool gui) {
    if (!gui) return Log::Info(std::move(line));
    GetInstance().frameLog.push_back({std::move(line), Time::Frame()});
}
