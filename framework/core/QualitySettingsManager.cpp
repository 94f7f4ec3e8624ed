/*
 * Hands its frame rate to the engine and keeps the screen awake once the base class has handled
 * the same awake call.
 */
#include "framework/core/QualitySettingsManager.h"

#include "engine/Engine.h"

void QualitySettingsManager::Describe(Description<QualitySettingsManager>& type) {
    type.Extends<ManagerBase>().SceneOnly("TargetFramerate", &QualitySettingsManager::TargetFramerate);
}

void QualitySettingsManager::HandleAwake(ManagerRunner& runner) {
    ManagerBase::HandleAwake(runner);
    Engine::targetFrameRate = TargetFramerate;
    Engine::KeepScreenAwake();
}
