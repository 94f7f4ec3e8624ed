#include "framework/core/Draggable.h"

#include "engine/Log.h"
#include "engine/physics/Collider2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/time/Calls.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/Socket.h"
#include "framework/rooms/RoomManager.h"

constexpr float RespawnScaleDuration = 0.5f;
constexpr float RespawnAfterSocketAvailable = 10;

// What it lies in or on when it is created. One that was read from a save is in its socket already.
void Draggable::RecordHolder() {
    if (Socket* socket = GetSocketOf(*this)) return SetOriginalParent(socket);
    for (GameObject* object = GetGameObject().GetParent(); object; object = object->GetParent())
        for (auto* holder : object->GetComponents<IHoldGameObject>())
            if (holder->CanHold(GetGameObject())) return SetOriginalParent(dynamic_cast<Component*>(holder));
}

// As its holder sees it, which may have lost it already. What a save knows by its number was there long
// before.
void Draggable::RecordPlace() {
    if (originalParent.GetRuntimeIdentifier() != 0) return;
    const Component* holder = originalParent.GetStoredComponent();
    initialLocalPosition = holder ? holder->GetTransform().InverseTransformPoint(GetTransform().GetPosition())
                                  : GetTransform().GetLocalPosition();
    initialRotation = GetTransform().GetLocalRotation();
}

void Draggable::DestroyMe(bool forever, bool scaleDown, bool deactivate) {
    CancelCalls(this, &Draggable::TryToRespawn);
    LeaveGround();
    if (ManagerRunner::FindManagerRunner()) {
        auto* input = InputManager::FindFor(*this);
        if (!input) return;
        input->DropInput(this);
        EndFall();
    }
    if (destroyForever && (forever || !IsFromThisRoom())) {
        TakeOutOfSocket(*this);  // who held it hears that it goes
        Destroy(&GetGameObject());
    } else {
        CancelReceivingTransforms();
        SetBody(BodyState::OutOfPlay);
        if (scaleDown) GetTransform().SetLocalScale({});
        if (deactivate) GetGameObject().SetActive(false);
        if (deactivate && !GetSocketOf(*this))
            GetTransform().SetParent(nullptr);  // who held it may be called elsewhere before it is back
        isRespawning = true;
        CheckIfShouldRespawn();
    }
    onDestroyed(this);
}

// When its holder is in another room, it goes there as soon as the child leaves this one.
void Draggable::CheckIfShouldRespawn() {
    if (!isRespawning) return;
    if (IsFromThisRoom()) return CallLater(this, &Draggable::TryToRespawn, respawnInterval);
    auto* rooms = ManagerRunner::Find<RoomManager>();  // one that was loaded asleep knows none yet
    Room* room = rooms ? rooms->GetCurrentRoom() : nullptr;
    if (!room || !originalParent.HasIdentifier())
        return Log::Warning(GetTypeName() + " can't respawn because it has no original parent: " + GetName(),
                            this);
    room->AddToDestroyList(
        rooms->GetSavedWorld().identifiers.GetUpdatedIdentifier(GetGameObject().GetInstanceID()),
        &GetGameObject());
}

// On which it belongs, if that is in the sink now, or elsewhere: a new cupcake waits on the table.
static const Draggable* GetPlateThatIsAway(const Draggable& food) {
    const auto* top = As<Socket>(food.originalParent.GetStoredComponent());
    const Draggable* plate = top && top->IsFor("KITCHEN_PLATE") ? GetOwnerOf(*top) : nullptr;
    if (!plate || plate->IsRespawning()) return nullptr;
    auto* table = dynamic_cast<IHoldGameObject*>(plate->originalParent.GetStoredComponent());
    return table && !table->IsHoldingMe(plate->GetGameObject()) ? plate : nullptr;
}

// Those that are loaded, its own first.
std::vector<IHoldGameObject*> Draggable::GetHolders() const {
    std::vector<IHoldGameObject*> holders;
    auto add = [&](const RComponent& reference) {
        if (auto* holder = dynamic_cast<IHoldGameObject*>(reference.GetStoredComponent()))
            holders.push_back(holder);
    };
    const Draggable* plate = GetPlateThatIsAway(*this);
    add(plate ? plate->originalParent : originalParent);
    for (const RComponent& reference : respawnParentsIdentifiers) add(reference);
    return holders;
}

void Draggable::TryToRespawn() {
    isRespawning = true;
    CancelCalls(this, &Draggable::TryToRespawn);
    // No holder takes what is still in the socket that swallowed it. It stays out of sight until one does.
    TakeOutOfSocket(*this);
    Log::Info(GetTypeName() + "## Try to respawn: " + GetName());
    if (!IsFromThisRoom()) return;
    const std::vector<IHoldGameObject*> holders = GetHolders();
    if (!holders.empty() && holders[0]->IsHoldingMe(GetGameObject())) return ReturnTo(nullptr);
    auto free = std::ranges::find_if(holders, [&](auto* holder) { return holder->CanHold(GetGameObject()); });
    if (GetSocketOf(*this)) return CheckIfShouldRespawn();  // it did not let go yet
    if (free == holders.end()) {
        GetTransform().SetLocalScale({});  // a bin may have shown it until now
        GetGameObject().SetActive(false);  // after a load, only what is not seen waits on
        return ToggleRespawnListeners(true);
    }
    ReturnTo(*free);
}

// It grows from what it was, but has its place as large as it will be.
void Draggable::ReturnTo(IHoldGameObject* holder) {
    Transform& transform = GetTransform();
    if (holder) transform.SetParent(nullptr);  // it may lie on what a bin made smaller
    const Vector3 gone = transform.GetLocalScale();
    Enable();
    CompleteReceivingTransforms();
    if (holder) {
        const Draggable* away = GetPlateThatIsAway(*this);
        const Draggable& placed = away ? *away : *this;
        const Transform& home = placed.originalParent.GetStoredComponent()->GetTransform();
        // The plate comes before what lies on it, and is whole by then.
        auto* plate = GetOwnerOf(home);
        if (plate && plate->isRespawning) plate->TryToRespawn();
        if (plate) plate->CompleteReceivingTransforms();
        transform.SetPosition(home.TransformPoint(placed.initialLocalPosition));
        holder->HoldMe(GetGameObject());
    }
    const Vector3 back = transform.GetLocalScale();  // as the holder wants it
    if (holder && initialRotation != Quaternion{0, 0, 0, 0}) transform.SetLocalRotation(initialRotation);
    SetInitialPlacement();
    const Transform* place = transform.GetParent();
    onRespawned(this);
    if (transform.GetParent() != place) return;  // it is on a pile
    auto* surface = dynamic_cast<PlacementCollider*>(holder);
    const Collider2D* table = surface ? surface->GetEventCollider() : nullptr;
    if (table && !table->IsTrigger()) StepIntoSight(*surface);  // others may stand there by now
    transform.SetLocalScale(gone);
    TransformScale(back, RespawnScaleDuration);
}

void Draggable::Enable() {
    if (Room* room = GetCurrentRoom(); room && isRespawning)  // it stays, also when the child leaves
        room->RemoveFromDestroyList(
            roomManager->GetSavedWorld().identifiers.GetUpdatedIdentifier(GetGameObject().GetInstanceID()));
    isRespawning = false;
    ToggleRespawnListeners(false);
    CancelCalls(this, &Draggable::TryToRespawn);
    SetEnabled(true);
    GetGameObject().SetActive(true);
    Rest();
    TransformScale({1, 1}, RespawnScaleDuration);
}

// While no holder has room, it waits for one of them to let something go.
void Draggable::ToggleRespawnListeners(bool add) {
    for (IHoldGameObject* holder : GetHolders())
        if (auto* socket = dynamic_cast<Socket*>(holder))
            socket->onRemovedHandlerBase.Toggle({this, &Draggable::HolderLetGo}, add);
    if (auto* socket = As<Socket>(originalParent.GetStoredComponent()))
        socket->onEnabled.Toggle({this, &Draggable::HolderEnabled}, add);
}

void Draggable::HolderEnabled(Socket*) {
    CallLater(this, &Draggable::RespawnInOriginalSocket, RespawnAfterSocketAvailable);
}

void Draggable::RespawnInOriginalSocket() {
    auto hasRoom = [this](IHoldGameObject* holder) { return holder->CanHold(GetGameObject()); };
    if (!isRespawning || std::ranges::none_of(GetHolders(), hasRoom)) return;
    ToggleRespawnListeners(false);
    CallLater(this, &Draggable::TryToRespawn, RespawnAfterSocketAvailable);
}
