/*
 * Runs the fishing round from the ride up to the ride down. GoFishing takes whoever is in the seat
 * and starts Lift, which ends in StartGame; from then on ManageCaughtItem scores each catch and
 * sends it to the basket. TimeExpired closes the round, called by the clock or by
 * TurnTimeIntoPoints once the list is complete, and StopGame leads down again. isAway keeps a
 * second trip from starting in between, and a save cuts the whole trip short.
 */
#include "content/first-world/VelmoraMiniGameManager.h"

#include <optional>
#include <ranges>

#include "content/MakesRoom.h"
#include "content/Sockets.h"
#include "content/WhileItRuns.h"
#include "content/first-world/VelmoraMGCanvasManager.h"
#include "content/first-world/VelmoraMGHookManager.h"
#include "content/first-world/VelmoraMGWaterItem.h"
#include "engine/device/StoredSettings.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Ease.h"
#include "engine/time/Calls.h"
#include "engine/time/Time.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/core/Clickable.h"
#include "framework/core/ContextMenu.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/FitToPicture.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/items/SimpleSpawner.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/RoomManager.h"
#include "framework/sound/SoundManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr const char* BestScore = "HIGHSCORE";
constexpr int WantedFish = 5;
constexpr int LastSeconds = 10;          // which tick
// A full bar is gone after 2.5 seconds, half a bar after 1.25.
constexpr float ConversionSpeed = 0.4f;  // of the whole bar, in a second
constexpr float CatchDuration = 1, CatchScale = 0.3f;

namespace {

// No finger reaches anything while one of these lives.
class TouchOff {
public:
    TouchOff() { Toggle(false); }
    ~TouchOff() { Toggle(true); }
    // The end of a copy would switch touch on again while the first one still lives.
    TouchOff(const TouchOff&) = delete;

private:
    static void Toggle(bool on) {
        if (auto* input = ManagerRunner::Find<InputManager>()) input->ToggleInputs(on, true);
    }
};

}  // namespace

void VelmoraMiniGameManager::Describe(Description<VelmoraMiniGameManager>& type) {
    type.Extends<MiniGameBase>()
        .Saved("score", &VelmoraMiniGameManager::score)
        .Saved("highScore", &VelmoraMiniGameManager::highScore)
        .Saved("gameTimer", &VelmoraMiniGameManager::gameTimer)
        .Saved("socket", &VelmoraMiniGameManager::socket)
        .Saved("basketYPosLimits", &VelmoraMiniGameManager::basketYPosLimits)
        .Saved("cameraYPosLimits", &VelmoraMiniGameManager::cameraYPosLimits)
        .Saved("basket", &VelmoraMiniGameManager::basket)
        .Saved("liftAnimationDuration", &VelmoraMiniGameManager::liftAnimationDuration)
        .Saved("hook", &VelmoraMiniGameManager::hook)
        .Saved("fishingRod", &VelmoraMiniGameManager::fishingRod)
        .Saved("dummyFishingRodSocket", &VelmoraMiniGameManager::dummyFishingRodSocket)
        .Saved("hookPosition", &VelmoraMiniGameManager::hookPosition)
        .Saved("fishContainer", &VelmoraMiniGameManager::fishContainer)
        .Saved("curve", &VelmoraMiniGameManager::curve)
        .Saved("timerSound", &VelmoraMiniGameManager::timerSound)
        .Saved("fastTimerSound", &VelmoraMiniGameManager::fastTimerSound)
        .Saved("winningSound", &VelmoraMiniGameManager::winningSound)
        .Saved("movingSound", &VelmoraMiniGameManager::movingSound);
}

void VelmoraMiniGameManager::OnFirstFrame() {
    canvasManager = FindComponent<VelmoraMGCanvasManager>(Scene::GetOpen());
    roomManager = ManagerRunner::Find<RoomManager>();
    highScore = StoredSettings::Get(BestScore, 0);
    canvasManager->SetHighScore(highScore);
    canvasManager->GetExitButton()->onClick += {this, &VelmoraMiniGameManager::Exit};
    canvasManager->GetPlayButton()->onClick += {this, &VelmoraMiniGameManager::StartGame};
    socket->onReceivedHandlerBase += {this, &VelmoraMiniGameManager::Seat_OnReceived};
    socket->onRemovedHandlerBase += {this, &VelmoraMiniGameManager::Seat_OnRemoved};
    // The seat only reports somebody sitting down, so these taps let a character who is still
    // seated go up once more.
    for (GameObject* part : {&basket->GetGameObject(), &dummyFishingRodSocket->GetGameObject()})
        if (auto* touched = part->GetComponentInChildren<Clickable>(true))
            touched->onPointerTap += {this, &VelmoraMiniGameManager::Basket_OnPointerTap};
    for (auto* inBucket : fishContainer->GetGameObject().GetComponentsInChildren<SimpleSpawner>())
        inBucket->OnItemSpawned += {this, &VelmoraMiniGameManager::Catch_OnTaken};
    roomManager->OnRoomBeforeSave += {this, &VelmoraMiniGameManager::RoomManager_OnBeforeSave};
    // SetSlide changes whichever room is current, hence the look at its name first.
    if (roomManager->GetCurrentRoom()->GetName() == "ShipExterior") SetSlide(true);
}

// Up

// What they brought along is held in the other hand, if that is free, or stands in the basket beside them.
static void EmptyHandForRod(const CharacterController& fisher, const Socket& seat) {
    Socket *hand = fisher.socketData.handLeft, *other = fisher.socketData.handRight;
    if (!hand) return;
    // Has to be read before the hand is emptied, for afterwards the list no longer holds it.
    const Ref<SocketHandlerBase> brought = hand->Count() > 0 ? hand->elements.front() : nullptr;
    hand->TryToRemoveAll(true, true);
    // The basket is tried only when the right hand is missing, full or refuses the thing.
    if (!brought || (other && other->Count() == 0 && other->TryToReceive(*brought))) return;
    const auto* row = seat.GetComponent<MakesRoom>();
    if (row && row->neighbour) row->neighbour->TryToReceive(*brought);
}

void VelmoraMiniGameManager::GoFishing() {
    if (isAway) return;
    character = ContentOf<CharacterController>(socket);
    if (!character) return;
    if (ContextMenu* feelings = character->GetContextMenu()) feelings->Close();
    // Nobody can drag the character out of the seat from here on; Lift on its way down, or a save,
    // allows it again.
    character->Need<Draggable>().SetEnabled(false);
    EmptyHandForRod(*character, *socket);
    InitializeMiniGame();
}

void VelmoraMiniGameManager::InitializeMiniGame() {
    // Set before the ride begins, so a tap during it finds the trip already under way.
    isAway = true;
    Ref(ManagerRunner::Find<MenuManager>())->ChangeToDisabled();
    SetSlide(false);
    StartRoutine(*this, Lift(true));
}

Routine VelmoraMiniGameManager::Lift(bool up) {
    const Sounding moving(SoundManager::Own(movingAc, movingSound, *this, {.locked = true, .loop = true}));
    // Touch is off on the way up only. The optional lives until the routine ends, whereas an
    // object made inside the if would be gone after that line.
    std::optional<TouchOff> touchOff;
    if (up) touchOff.emplace();
    const SwitchedOff water{&FindHookManager()->Need<Clickable>()};  // or the hook would stay behind
    if (up) SetSocketsEnabled(false);
    canvasManager->FadeAmbientSound(!up);

    Transform& eye = Ref(Camera::GetMain())->GetTransform();
    const Vector3 to = GetCameraPlace(up);
    const float basketY = up ? basketYPosLimits.y : basketYPosLimits.x;
    const Moving basketMove(TweenPositionY(*basket, basketY, liftAnimationDuration).With(Ease::Linear));
    // Sideways takes half the time: with 3 seconds the camera is in line after 1.5 and then only
    // climbs or sinks.
    const Moving sideways(TweenPositionX(eye, to.x, liftAnimationDuration / 2).With(Ease::Linear));
    const Moving upwards(TweenPositionY(eye, to.y, liftAnimationDuration).With(Ease::Linear));
    // The basket takes just as long and the sideways move is shorter, so waiting for this one is
    // enough.
    co_await upwards.End();
    eye.SetPosition(to);

    if (up) {
        // Sets score, bar and list before the canvas is shown, so nothing of the last round
        // appears.
        StartGame();
        canvasManager->Show(true);
        // Without a left hand, or if it refuses, the rod goes to its waiting place instead.
        if (character && !GiveRodTo(character->socketData.handLeft)) GiveRodTo(dummyFishingRodSocket);
    } else {
        Ref(ManagerRunner::Find<MenuManager>())->ChangeToGamePlay();
        if (character) character->Need<Draggable>().SetEnabled(true);
        SetSlide(true);
        // Comes after the ride, so that the next trip can only start from below.
        isAway = false;
    }
}

Vector3 VelmoraMiniGameManager::GetCameraPlace(bool up) const {
    // Half the camera size is added to the left limit: a limit of -10 and a size of 12 give x =
    // -4.
    const float x = roomManager->GetCurrentRoom()->LeftLimit + roomManager->GetCameraSize() / 2;
    return {x, up ? cameraYPosLimits.y : cameraYPosLimits.x,
            Ref(Camera::GetMain())->GetTransform().GetPosition().z};
}

Ref<VelmoraMGHookManager> VelmoraMiniGameManager::FindHookManager() const {
    return GetGameObject().GetComponentInChildren<VelmoraMGHookManager>(true);
}

void VelmoraMiniGameManager::SetSlide(bool enable) const {
    roomManager->GetCurrentRoom()->disableSlide = !enable;
}

// What the character wears stays on, and its hands take nothing else.
void VelmoraMiniGameManager::SetSocketsEnabled(bool enable) {
    // Only sockets that are enabled now are noted, so one that was off before the game stays off
    // after it. The left hand is left out because it gets the rod.
    if (!enable && character)
        for (auto* own : character->GetGameObject().GetComponentsInChildren<Socket>())
            if (own->IsEnabled() && own != character->socketData.handLeft) disabledSocket.push_back(own);
    for (Socket* own : disabledSocket)
        if (own) own->SetEnabled(enable);
    // With the list empty, enabling a second time changes nothing, and the next trip notes its
    // sockets afresh.
    if (enable) disabledSocket.clear();
}

bool VelmoraMiniGameManager::GiveRodTo(Socket* place) {
    auto& rod = fishingRod->Need<SocketHandlerBase>();
    // No place counts as failure, and a rod that is already there as success without being moved.
    if (!place || rod.GetCurrentSocket() == place) return place;
    TakeOutOfSocket(rod);
    return place->TryToReceive(rod, nullptr, nullptr, {.disableTweens = true, .isMuted = true});
}

// The game

void VelmoraMiniGameManager::StartGame() {
    MiniGameBase::StartGame();
    ShowScore(0);
    canvasManager->SetTimeLeft(1);
    canvasManager->ShowPlayAgain(false);
    canvasManager->ResetFishBar(WantedFish);
    // Those in view swim on, so that nothing vanishes before the player's eyes when a new round
    // begins.
    for (auto* item : FindHookManager()->GetGameObject().GetComponentsInChildren<VelmoraMGWaterItem>())
        if (item->IsOutOfSight()) item->ResetFish();
    canvasManager->StartTimer(gameTimer);
    // With 60 seconds the ticking starts after 50, and TimeExpired follows after 60.
    CallLater(this, &VelmoraMiniGameManager::FasterTimerSound, static_cast<float>(gameTimer - LastSeconds));
    CallLater(this, &VelmoraMiniGameManager::TimeExpired, static_cast<float>(gameTimer));
}

void VelmoraMiniGameManager::ShowScore(int newScore) {
    score = newScore;
    canvasManager->SetScore(score);
}

void VelmoraMiniGameManager::FasterTimerSound() {
    AudioController* ticking = SoundManager::Own(timerAc, timerSound, *this, {.loop = true});
    if (!ticking) return;
    ticking->Play();
    CallLater(this, &VelmoraMiniGameManager::StopTimerSound, static_cast<float>(LastSeconds));
}

void VelmoraMiniGameManager::StopTimerSound() {
    if (timerAc) timerAc->Stop();
}

void VelmoraMiniGameManager::StopClock() {
    // Drops the waiting calls for the ticking, for its end and for TimeExpired, so a stopped round
    // cannot expire later.
    CancelCalls(this);
    StopTimerSound();
    canvasManager->StopTimer();
}

void VelmoraMiniGameManager::ManageCaughtItem(Transform& item) {
    auto& caught = item.Need<VelmoraMGWaterItem>();
    // Takes it off the hinge first, so that only the tweens below move it.
    caught.Caught();
    // A catch that lands after the round still goes into the basket, but scores nothing.
    if (IsPlaying()) {
        // The score does not fall below zero: 2 points and a catch worth -5 give 0.
        ShowScore(std::max(score + canvasManager->CalculateScore(caught), 0));
        // The list stays complete while the bar runs empty, so without the second check another
        // catch would start a second conversion.
        if (canvasManager->IsEverythingChecked() && !conversion.IsRunning()) {
            // Must happen before the conversion, or the clock could end the round in the middle of
            // it.
            StopClock();
            SoundManager::PlaySound(winningSound);
            conversion = StartRoutine(*this, TurnTimeIntoPoints());
        }
    }
    item.SetParent(fishContainer);
    const Vector3 goal = fishContainer->GetPosition();
    TweenPositionX(item, goal.x, CatchDuration);
    TweenPositionY(item, goal.y, CatchDuration).With(curve);
    // Multiplying by the present x keeps the picture mirrored: an item that swam to the left
    // shrinks to -0.3, not 0.3.
    TweenLocalScale(item, {CatchScale * item.GetLocalScale().x, CatchScale, 1}, CatchDuration)
        .Then(this, [this, &caught] { ShowInBasket(caught); })
        .Then(&caught, &VelmoraMGWaterItem::ResetFish);
}

// Only what is seen there can be taken. Tells what was there.
static Ref<Sprite> Show(SpriteRenderer& inBucket, Ref<Sprite> caught) {
    if (auto* reach = inBucket.GetComponent<Collider2D>()) reach->SetEnabled(caught);
    return std::exchange(inBucket.sprite, caught);
}

// It soon swims again, but its picture stays. When there is no room left, the oldest one goes.
void VelmoraMiniGameManager::ShowInBasket(const VelmoraMGWaterItem& caught) {
    Ref<Sprite> next = caught.Need<SpriteRenderer>().sprite;
    // Each place takes the newer picture and hands its own to the next, until an empty one ends
    // the chain: with places showing a, b and nothing, a new n leaves n, a, b. The catch itself
    // hangs in the container at this moment and must be passed over.
    for (auto* picture : fishContainer->GetGameObject().GetComponentsInChildren<SpriteRenderer>())
        if (next && !picture->GetComponent<VelmoraMGWaterItem>()) next = Show(*picture, next);
}

// It looks as it did in there, and those above it sink into the bucket. Nobody eats a boot.
void VelmoraMiniGameManager::Catch_OnTaken(GameObject* toy) {
    Ref<Sprite> caught;
    const auto bucket = fishContainer->GetGameObject().GetComponentsInChildren<SimpleSpawner>();
    // Goes from the last place back to the one the toy came from, each taking the picture of the
    // place after it. With a, b, c and the toy taken from b, the last place empties, the middle
    // one shows c, and b is left for the toy.
    for (const SimpleSpawner* place : std::views::reverse(bucket)) {
        caught = Show(place->Need<SpriteRenderer>(), caught);
        if (place->GetLastSpawned() == toy) break;
    }
    toy->Need<ActionSpriteAnimator>().sprites[0] = caught;
    auto& look = toy->Need<FitToPicture>();
    look.picture->sprite = caught;
    look.OnCreated();  // not all are equally wide
    // The toy has no link to what was caught, so trash is recognised by having the same picture as
    // an item worth 0 or less.
    for (const auto* item : FindHookManager()->GetGameObject().GetComponentsInChildren<VelmoraMGWaterItem>())
        if (item->scoreValue <= 0 && item->Need<SpriteRenderer>().sprite == caught)
            toy->Need<DraggableSocketHandler>().SetActiveTagData(
                SocketTagValues::GetSocketTag("CHARACTER_MOUTH"), false);
}

// One for each whole second, while the bar runs empty. What is caught meanwhile counts too.
Routine VelmoraMiniGameManager::TurnTimeIntoPoints() {
    const float atFirst = canvasManager->GetTimeLeft();
    // Fractions of a second are dropped: 0.51 of 60 seconds is 30.6 and gives 30 points.
    const auto points = static_cast<float>(static_cast<int>(atFirst * static_cast<float>(gameTimer)));
    int given = 0;
    // With no time left the loop does not run at all, which also keeps the division by atFirst
    // away from zero.
    for (float left = atFirst; left > 0; co_await NextFrame()) {
        left = std::max(left - ConversionSpeed * Time::Delta(), 0.f);
        canvasManager->SetTimeLeft(left);
        // This is the total owed so far, and only what is new since the last frame is added, so
        // points from catches in between are kept. With 30 points and half the time gone 15 are
        // due; if 14 were given, 1 is added. At zero the full 30 are reached.
        const int due = static_cast<int>(points * (1 - left / atFirst));
        ShowScore(score + due - std::exchange(given, due));
    }
    TimeExpired();
}

void VelmoraMiniGameManager::TimeExpired() {
    StopClock();
    // An equal score changes nothing and is not stored again.
    if (score > highScore) {
        highScore = score;
        canvasManager->SetHighScore(highScore);
        StoredSettings::Set(BestScore, highScore);
    }
    MiniGameBase::StopGame(score, highScore);
    canvasManager->SetTimeLeft(1);
    canvasManager->ShowPlayAgain(true);
}

// Down

void VelmoraMiniGameManager::StopGame(int finalScore, int bestScore) {
    // Leaving while the bar runs empty ends the conversion too, so the points not yet given are
    // lost.
    StopRoutines(*this);
    StopClock();
    // After TimeExpired the round may already be closed, and then only the ride down is left to
    // do.
    if (IsPlaying()) MiniGameBase::StopGame(finalScore, bestScore);
    canvasManager->Show(false);
    SetSocketsEnabled(true);
    GiveRodTo(dummyFishingRodSocket);
    StartRoutine(*this, Lift(false));
    FindHookManager()->ResetHook();
}

// A save knows nothing of the game: all is down at once.
void VelmoraMiniGameManager::RoomManager_OnBeforeSave(Room*) {
    // Asks and clears in one step; with nobody away there is nothing to undo.
    if (!std::exchange(isAway, false)) return;
    // A ride still under way would go on moving what is set in place below.
    StopRoutines(*this);
    if (character) character->Need<Draggable>().SetEnabled(true);
    SetSocketsEnabled(true);
    GiveRodTo(dummyFishingRodSocket);
    fishingRod->GetTransform().SetLocalPosition({});
    canvasManager->Show(false);
    canvasManager->RestoreAmbientSound();
    StopClock();
    basket->SetPosition({basket->GetPosition().x, basketYPosLimits.x});
    Transform& eye = Ref(Camera::GetMain())->GetTransform();
    // A camera that is already down keeps its place, also sideways.
    if (eye.GetPosition().y > cameraYPosLimits.x) eye.SetPosition(GetCameraPlace(false));
    Ref(ManagerRunner::Find<MenuManager>())->ChangeToGamePlay();
    SetSlide(true);
    if (IsPlaying()) MiniGameBase::StopGame(score, highScore);
}
