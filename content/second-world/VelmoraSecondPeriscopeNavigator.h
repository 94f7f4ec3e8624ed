#pragma once
#include "content/second-world/VelmoraSecondCanvasManagerMG.h"
#include "framework/core/Clickable.h"
#include "framework/core/MiniGameBase.h"
#include "framework/rooms/RoomManager.h"

// The periscope in the tree house. A tap shows what is seen through it: another stretch of the same room.
class VelmoraSecondPeriscopeNavigator : public MiniGameBase {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondPeriscopeNavigator"};
    static void Describe(Description<VelmoraSecondPeriscopeNavigator>& type);
    void OnFirstFrame() override;
    void OnDestroyed() override;

    void Transition();  // while the screen is covered
    void GOTO_PeriscopeGame();
    void GOTO_GameScene();
    void FinishedGame();

    Ref<Transform> leftLimit, rightLimit;  // of that stretch
    Ref<GameObject> PeriscopeMask;         // seen until the game is finished

private:
    void Clickable_OnPointerTap(const UpInputData&);
    void ShowStretch(std::optional<Vector2> limits);

    Ref<RoomManager> roomManager;
    Ref<VelmoraSecondCanvasManagerMG> canvasManager;
    Ref<Room> room;
    bool isPeriscope = false, isGameEnded = false;
};
