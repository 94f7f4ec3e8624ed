#pragma once
#include "engine/math/AnimationCurve.h"
#include "engine/time/Routine.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/MiniGameBase.h"
#include "framework/sound/AudioController.h"

class Room;
class RoomManager;
class VelmoraMGCanvasManager;
class VelmoraMGHookManager;
class VelmoraMGWaterItem;

// The fishing game. Whoever sits down rises with the basket to the water above the clouds, and has a minute
// to catch what the list asks for.
class VelmoraMiniGameManager : public MiniGameBase {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraMiniGameManager"};
    static void Describe(Description<VelmoraMiniGameManager>& type);
    void OnFirstFrame() override;

    void InitializeMiniGame();
    void StartGame() override;
    void StopGame(int score, int highScore) override;  // and down again
    void ManageCaughtItem(Transform& item);

    int score = 0, highScore = 0;
    int gameTimer = 60;                                                      // seconds
    Ref<Socket> socket;                                                      // the seat
    Vector2 basketYPosLimits{5.2f, 15.5f}, cameraYPosLimits{3.84f, 18.46f};  // down and up
    Ref<Transform> basket;
    float liftAnimationDuration = 3;
    Ref<Transform> hook;
    Ref<Draggable> fishingRod;
    Ref<Socket> dummyFishingRodSocket;                             // where the rod waits
    Ref<Transform> hookPosition;                                   // the tip of the rod
    Ref<Transform> fishContainer;                                  // in the basket
    AnimationCurve curve = AnimationCurve::EaseInOut(0, 0, 1, 1);  // how a catch rises and falls into it
    Ref<AudioClip> timerSound, fastTimerSound, winningSound, movingSound;

private:
    void Seat_OnReceived(Socket*, SocketHandlerBase*) { GoFishing(); }
    void Basket_OnPointerTap(const UpInputData&) { GoFishing(); }
    void GoFishing();  // whoever sits there
    void Seat_OnRemoved(Socket*, SocketHandlerBase*) { character = nullptr; }
    void RoomManager_OnBeforeSave(Room*);
    Routine Lift(bool up);
    Vector3 GetCameraPlace(bool up) const;
    Ref<VelmoraMGHookManager> FindHookManager() const;
    bool GiveRodTo(Socket* place);
    void SetSocketsEnabled(bool enable);
    void SetSlide(bool enable) const;
    void ShowScore(int newScore);
    void FasterTimerSound();
    void StopTimerSound();
    void StopClock();
    void ShowInBasket(const VelmoraMGWaterItem& caught);
    void Catch_OnTaken(GameObject* toy);
    Routine TurnTimeIntoPoints();
    void TimeExpired();
    void Exit() { StopGame(score, highScore); }

    bool isAway = false;  // from the moment when somebody sits down until all is down again
    Ref<CharacterController> character;
    std::vector<Ref<Socket>> disabledSocket;  // of the character, for the game
    Ref<VelmoraMGCanvasManager> canvasManager;
    Ref<RoomManager> roomManager;
    Ref<AudioController> timerAc, movingAc;
    RoutineHandle conversion;
};
