#pragma once
#include "engine/objects/Component.h"

class ManagerRunner;

// A game within the game. While one runs, others hold back: no gift pops up in the middle of it.
class MiniGameBase : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.MiniGameBase"};
    static void Describe(Description<MiniGameBase>& type);
    void OnDestroyed() override { CountOut(); }

    virtual void StartGame();
    virtual void StopGame(int score, int highScore);
    bool IsPlaying() const { return isPlaying; }

    Event<Text> OnGameStart;     // with its name
    Event<int, int> OnGameStop;  // with the score and the high score
    Text GameName;

protected:
    MiniGameBase() = default;

private:
    void CountOut();

    bool isPlaying = false;
    Ref<ManagerRunner> countedBy;
};
