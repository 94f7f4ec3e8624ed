#pragma once
#include "framework/actions/ActionBaseAnimator.h"
#include "framework/core/Clickable.h"
#include "framework/core/Socket.h"
#include "framework/world/DailyGift.h"

class Room;

// A toy in a bubble in a chest. On its day the chest opens, and the bubble takes it up and bursts.
class DailyGiftDraggableVelmora : public DailyGiftDraggable {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.DailyGiftDraggableVelmora"};
    static void Describe(Description<DailyGiftDraggableVelmora>& type);
    void OnFirstFrame() override;
    void GiveGift() override;

private:
    void FindParts();
    void ReleaseBubble();
    void CloseChest();
    void RoomManager_OnBeforeSave(Room*) { SafeRelease(); }
    void SafeRelease();

    Ref<AudioClip> bubbleBurst;
    Ref<Transform> bubble;
    Ref<Socket> socket;        // in the bubble
    Ref<Clickable> clickable;  // the chest
    Ref<ActionBaseAnimator> chestAnimator;
    bool releasing = false;  // it is on its way up
};
