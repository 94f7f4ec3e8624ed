#pragma once
#include "framework/actions/modules/ActionModuleAudioControl.h"
#include "framework/actions/modules/ActionModuleGameObjectSwap.h"
#include "framework/core/Clickable.h"
#include "framework/items/SocketQueueDisplay.h"

class RoomManager;

// A bin. What was thrown in last lies on top until it is back in its place; a press takes it out again. The
// lid opens for what comes over it, and for a finger.
class Trashcan : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Trashcan"};
    static void Describe(Description<Trashcan>& type);
    void OnFirstFrame() override;

    void OpenLid();
    void CloseLid();
    void GetNextInQueue(const DownInputData& inputData);

    float closeLidInterval = 2;  // seconds that it stays open by itself
    float maxWidth = 0.5f;       // things are made smaller to fit
    Ref<Zone> zone;
    Ref<SocketQueueDisplay> socket;
    Ref<Clickable> clickable;
    ActionModuleAudioControl actionModuleAudioControl;      // the sound of a throw
    ActionModuleGameObjectSwap actionModuleGameObjectSwap;  // the closed lid, and the open one

private:
    bool HasLid() const;
    bool LidOpen() const { return !actionModuleGameObjectSwap.targetGameObject->IsActive(); }
    void Zone_OnDraggableEnter(const ZoneEventData&, const DraggableEventData& drag);
    void Clickable_OnPointerDown(const DownInputData& inputData);
    void Socket_Received(Socket*, SocketHandlerBase* item);
    void Socket_Removed(Socket*, SocketHandlerBase*) { ShowTop(); }  // gone, home, or taken out again
    void ShowTop();
    void RoomManager_OnBeforeSave(Room*);
};
