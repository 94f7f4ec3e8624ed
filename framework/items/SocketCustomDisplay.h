#pragma once
#include "framework/actions/ActionBaseAnimator.h"
#include "framework/core/Clickable.h"
#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"

// Makes a socket a dispenser: what it holds is a hidden stock, and each press hands one thing to the finger.
class SocketCustomDisplay : public Component {
public:
    enum class ShouldReceiveOptions { ByDrop, ByRespawn, None };  // what comes back into the stock

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SocketCustomDisplay"};
    static void Describe(Description<SocketCustomDisplay>& type);
    void OnFirstFrame() override;

    bool CanSpawn() const { return socket && socket->Count() > 0; }
    SocketHandlerBase* Spawn();  // to no finger
    SocketHandlerBase* GenerateSocketItem();
    Draggable* GenerateDraggable();

    Event<> OnSocketFull, OnItemGenerated, OnItemReceived, OnSocketEmpty;
    FrameworkEvent<> socketEmpty, socketFull, itemGenerated, itemReceived;

    Ref<Socket> socket;
    bool refillWhenAllDestroyed =
        true;  // the picture is full again only when all have returned by themselves
    ShouldReceiveOptions shouldReceive = ShouldReceiveOptions::ByDrop;
    bool generateAtPointer = true;
    Ref<Transform> generateAtTransform;
    bool beginFallAfter = false;
    bool spawnRandom = false;

private:
    void TakeStock();
    bool ShowsEachItem() const;
    void StepPicture(bool isEmptier);
    void Animator_OnChange(ActionBaseAnimator*, int, int);
    void ShowStock();
    void Clickable_OnPointerDown(const DownInputData&);
    void Release(SocketHandlerBase& item);
    void TellIfEmpty();

    bool ShouldReceive(SocketHandlerBase*, const ZoneEventData* stay, const DraggableEventData* drag);
    void Socket_Receiving(Socket*, SocketHandlerBase* item, ReceiveData&);
    void Socket_Received(Socket*, SocketHandlerBase* item);
    void Socket_Removed(Socket*, SocketHandlerBase* item);

    Ref<Clickable> clickable;
    Ref<ActionBaseAnimator> animator;             // how full it looks
    int initialItemsCount = -1;                   // not counted yet
    int destroyedItems = 0;                       // that came back by themselves
    bool wasDropped = false;                      // what the socket asked about last
    std::vector<Ref<SocketHandlerBase>> dropped;  // and is still arriving
    Ref<SocketHandlerBase> refused;
};

template <>
inline constexpr auto EnumerationOf<SocketCustomDisplay::ShouldReceiveOptions> =
    Enumeration({"Extensions", "Framework.Extensions.SocketCustomDisplay+ShouldReceiveOptions"},
                {{"ByDrop", 0}, {"ByRespawn", 1}, {"None", 2}});
