#include "framework/core/MiniGameBase.h"

#include "engine/Log.h"
#include "framework/core/ManagerRunner.h"

void MiniGameBase::Describe(Description<MiniGameBase>& type) {
    type.Extends<Component>()
        .Saved("GameName", &MiniGameBase::GameName)
        .Designers("StartGame", &MiniGameBase::StartGame)
        .Designers("StopGame", &MiniGameBase::StopGame)
        .Raises("OnGameStart", &MiniGameBase::OnGameStart)
        .Raises("OnGameStop", &MiniGameBase::OnGameStop);
}

void MiniGameBase::OnDestroyed() {
    if (isPlaying) CountOut();
}

void MiniGameBase::StartGame() {
    OnGameStart(GameName);
    isPlaying = true;
    if (!managerRunner) managerRunner = ManagerRunner::FindManagerRunner();
    if (managerRunner) ++managerRunner->RunningMiniGames;
}

void MiniGameBase::StopGame(int score, int highScore) {
    OnGameStop(score, highScore);
    isPlaying = false;
    CountOut();
}

void MiniGameBase::CountOut() {
    if (!managerRunner) managerRunner = ManagerRunner::FindManagerRunner();
    if (!managerRunner) return;
    if (managerRunner->RunningMiniGames > 0) {
        --managerRunner->RunningMiniGames;
        return;
    }
    Log::Error("Trying to stop a MiniGame but RunningMiniGames <= 0 already. Something must have gone wrong.",
               this);
    managerRunner->RunningMiniGames = 0;
}
