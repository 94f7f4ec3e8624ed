#pragma once
#include "engine/objects/Transform.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextBox.h"
#include "framework/utility/PresentRoutine.h"

class VelmoraMGWaterItem;

// What the child reads during the fishing game: points, the time that is left, and which fish are wanted. It
// also knows what a catch is worth.
class VelmoraMGCanvasManager : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraMGCanvasManager"};
    static void Describe(Description<VelmoraMGCanvasManager>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    void Show(bool show);
    void ShowPlayAgain(bool show) { playAgainPanelTrans->GetGameObject().SetActive(show); }
    Button* GetExitButton() const { return exitButton->GetComponent<Button>(); }
    Button* GetPlayButton() const {
        return playAgainPanelTrans->GetGameObject().GetComponentInChildren<Button>(true);
    }

    void SetScore(int scoreValue) { scoreText->text = std::to_string(scoreValue); }
    void SetHighScore(int highScoreValue) { highScoreText->text = std::to_string(highScoreValue); }

    void ResetFishBar(int fishCount);  // so many other fish are wanted
    int CalculateScore(const VelmoraMGWaterItem& waterItem);
    bool FishIsChecked(int fishIdentifier);  // ticks it; false unless it was still wanted
    bool IsEverythingChecked() const;

    void StartTimer(int time);
    void StopTimer() { countDown.Stop(); }
    float GetTimeLeft() const { return progressBar->fillAmount; }  // as a share of the game
    void SetTimeLeft(float share) { progressBar->fillAmount = share; }

    void FadeAmbientSound(bool fadeIn);
    void RestoreAmbientSound();  // at once

    Ref<Transform> scoreTransform, highScoreTransform, progressBarTransform;
    Ref<Transform> fishes;  // a picture for each kind of fish, in the order of their numbers, with its tick
    Ref<Transform> exitButton, playAgainPanelTrans;
    Vector2 progressBarYScale{-0.35f, -0.13f};  // of the bar's frame: during a game, and before the first
    Ref<AudioClip> fishCheckedSound, trashCaughtSound;
    Ref<AudioSource> shipExtAudioSource;

private:
    Routine CountDown(int time);
    Transform& GetTimeFrame() const { return *progressBarTransform->GetParent(); }

    Ref<TextBox> scoreText, highScoreText;
    Ref<Image> progressBar;
    PresentRoutine countDown;
};
