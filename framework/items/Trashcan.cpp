#include "framework/items/Trashcan.h"

#include <algorithm>
#include <ranges>

#include "engine/Log.h"
#include "engine/time/Calls.h"
#include "framework/actions/ActionBaseAnimator.h"
#include "framework/actions/EffectActions.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/utility/Bounds.h"

constexpr Vector3 FarAway{-999, -999, 0};
constexpr float MaxHeight = 1;     // what is taller would stick out above the lid
constexpr float RimHeight = 0.4f;  // what is flatter would lie hidden behind the rim

void Trashcan::Describe(Description<Trashcan>& type) {
    type.Extends<Component>()
        .Saved("closeLidInterval", &Trashcan::closeLidInterval)
        .Saved("maxWidth", &Trashcan::maxWidth)
        .Saved("zone", &Trashcan::zone)
        .Saved("socket", &Trashcan::socket)
        .Saved("clickable", &Trashcan::clickable)
        .Saved("actionModuleAudioControl", &Trashcan::actionModuleAudioControl)
        .Saved("actionModuleGameObjectSwap", &Trashcan::actionModuleGameObjectSwap)
        .Designers("OpenLid", &Trashcan::OpenLid)
        .Designers("CloseLid", &Trashcan::CloseLid);
}

void Trashcan::OnFirstFrame() {
    actionModuleAudioControl.SetOwner(*this);
    if (zone) zone->onDraggableEnter += {this, &Trashcan::Zone_OnDraggableEnter};
    if (clickable) clickable->onPointerDown += {this, &Trashcan::Clickable_OnPointerDown};
    if (!socket) return;
    socket->type = SocketQueueDisplay::QueueType::LIFO;
    socket->onReceivedHandlerBase += {this, &Trashcan::Socket_Received};
    socket->onRemovedHandlerBase += {this, &Trashcan::Socket_Removed};
    if (auto* rooms = ManagerRunner::Find<RoomManager>())
        rooms->OnRoomBeforeSave += {this, &Trashcan::RoomManager_OnBeforeSave};
    const auto thrown = socket->GetGameObject().GetComponentsInChildren<Draggable>();
    for (Draggable* draggable : thrown | std::views::reverse) draggable->CheckIfShouldRespawn();
    ShowTop();
    if (HasLid() && LidOpen()) CallLater(this, &Trashcan::CloseLid, closeLidInterval);
}

// The lid

bool Trashcan::HasLid() const {
    return actionModuleGameObjectSwap.targetGameObject && actionModuleGameObjectSwap.swapTargetGameObject;
}

// Not for people, whom it doesn't take.
void Trashcan::Zone_OnDraggableEnter(const ZoneEventData&, const DraggableEventData& drag) {
    const auto* handler = drag.draggable ? drag.draggable->GetComponent<DraggableSocketHandler>() : nullptr;
    if (!socket || (handler && handler->HasTag(socket->tags))) OpenLid();
}

void Trashcan::OpenLid() {
    if (!enabled || !HasLid()) return;
    CancelCalls(this, &Trashcan::CloseLid);
    actionModuleGameObjectSwap.Execute();
    CallLater(this, &Trashcan::CloseLid, closeLidInterval);
}

void Trashcan::CloseLid() {
    if (enabled && HasLid() && LidOpen()) actionModuleGameObjectSwap.Revert();
}

// Thrown in

// What is shut in it, as in a closed bag, can't go home by itself. It stays there, in play.
static bool IsShutIn(const Draggable& draggable) {
    auto* handler = draggable.GetComponent<SocketHandlerBase>();
    return handler && handler->InSocket() && !handler->GetCurrentSocket()->CanRemove(*handler);
}

void Trashcan::Socket_Received(Socket*, SocketHandlerBase* item) {
    if (!enabled) return;
    GameObject& thing = item->GetGameObject();
    CloseLid();
    CancelCalls(this, &Trashcan::CloseLid);
    actionModuleAudioControl.Execute(&GetTransform(), ActionBasicProperty());
    ShowTop();
    for (auto* animator : thing.GetComponentsInChildren<ActionBaseAnimator>()) animator->Pause();
    for (auto* sound : thing.GetComponentsInChildren<ActionAudioControl>()) sound->Revert();
    std::vector<Ref<Draggable>> thrown;
    for (auto* draggable : thing.GetComponentsInChildren<Draggable>(true))
        if (!IsShutIn(*draggable)) thrown.push_back(draggable);
    for (const Ref<Draggable>& draggable : thrown)
        if (draggable && draggable->GetTransform().IsChildOf(thing.GetTransform()))  // not what fell off it
            draggable->DestroyMe(draggable->GetHideFlags() == DoNotSave, false, false);
    auto* carrier = thing.GetComponent<Draggable>();
    if (carrier && carrier->IsFromThisRoom()) {  // is home last, or it would take the others along
        CancelCalls(carrier, &Draggable::TryToRespawn);
        carrier->CheckIfShouldRespawn();
    }
    if (clickable) clickable->SetEnabled(true);  // it can be taken out for as long as it waits
}

// Only to be seen: a finger that is to take it must meet the bin.
void Trashcan::ShowTop() {
    socket->HideQueueItems();
    Draggable* top = socket->ShowNextInQueue(false);
    if (!top) return;
    const Rect look = CalculateBoundsFromRenderers(top->GetGameObject());
    const float excess = std::max({look.width / maxWidth, look.height / MaxHeight, 1.f});
    top->GetTransform().SetLocalScale(Vector3{1, 1, 1} / excess);
    SetYPosition(*top,
                 socket->GetTransform().GetPosition().y + std::max(RimHeight - look.height / excess, 0.f));
}

void Trashcan::Clickable_OnPointerDown(const DownInputData& inputData) {
    if (!enabled) return;
    HasLid() && !LidOpen() ? OpenLid() : GetNextInQueue(inputData);
}

// Not what was eaten before. They have the size that they need.
static void EnablePassengers(const Draggable& carrier) {
    for (auto* passenger : carrier.GetGameObject().GetComponentsInChildren<Draggable>(true)) {
        if (passenger == &carrier || !passenger->IsRespawning() || !passenger->GetGameObject().IsActive())
            continue;
        passenger->Enable();
        passenger->CancelReceivingTransforms();
    }
}

void Trashcan::GetNextInQueue(const DownInputData& inputData) {
    SocketHandlerBase* item =
        socket ? socket->TryToRemove(Socket::RemoveItemOptions::Last, false, false, false) : nullptr;
    if (!item) return;
    auto* draggable = item->GetComponent<Draggable>();
    if (!draggable) return Log::Error("Could not find Draggable on removeItem!", this);
    const Vector3 place = draggable->GetTransform().GetPosition();
    draggable->Enable();
    item->DropInFront(socket->zone);
    draggable->GetTransform().SetPosition(place);  // the finger catches it before it steps aside
    EnablePassengers(*draggable);
    InputManager::HandOver(*this, clickable, draggable, Vector3(inputData.worldPosition));
}

// What belongs to another room is on its way there, and in this one no more.
void Trashcan::RoomManager_OnBeforeSave(Room*) {
    for (const Ref<Draggable>& draggable : ListIn<Draggable>(socket)) {
        if (!draggable || draggable->IsFromThisRoom()) continue;
        TakeOutOfSocket(*draggable);
        EnablePassengers(*draggable);  // they go along
        draggable->GetTransform().SetParent(nullptr);
        draggable->GetTransform().SetPosition(FarAway);
        draggable->GetGameObject().SetActive(false);
    }
}
