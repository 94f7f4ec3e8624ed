/*
 * Keeps a game's share in the RunningMiniGames of the oldest runner. The runner that was counted
 * up is remembered in countedBy, so the same one is counted down.
 */
#include "framework/core/MiniGameBase.h"

#include <utility>

#include "engine/Log.h"
#include "framework/core/ManagerRunner.h"

void MiniGameBase::Describe(Description<MiniGameBase>& type) {
    type.Extends<Component>()
        .Saved("GameName", &MiniGameBase::GameName)
        .Saved("IsPlaying", &MiniGameBase::isPlaying)
        .Designers("StartGame", &MiniGameBase::StartGame)
        .Designers("StopGame", &MiniGameBase::StopGame)
        .Raises("OnGameStart", &MiniGameBase::OnGameStart)
        .Raises("OnGameStop", &MiniGameBase::OnGameStop);
}

void MiniGameBase::StartGame() {
    OnGameStart(GameName);
    isPlaying = true;
    // Starting twice raises OnGameStart twice, but the count goes from 0 to 1 and stays there.
    if (countedBy) return;
    countedBy = ManagerRunner::FindManagerRunner();
    if (countedBy) ++countedBy->RunningMiniGames;
}

void MiniGameBase::StopGame(int score, int highScore) {
    OnGameStop(score, highScore);
    // A game loaded as playing has isPlaying set without countedBy: it stops without the error,
    // and lowers no count.
    if (!std::exchange(isPlaying, false))
        Log::Error(
            "Trying to stop a MiniGame but RunningMiniGames <= 0 already. Something must have gone wrong.",
            this);
    CountOut();
}

// One that was playing when its room was saved plays on, but nobody waits for it.
void MiniGameBase::CountOut() {
    if (countedBy) --countedBy->RunningMiniGames;
    // Once cleared, another call changes nothing, and the next StartGame counts again.
    countedBy = nullptr;
}
