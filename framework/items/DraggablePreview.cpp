#include "framework/items/DraggablePreview.h"

#include "engine/objects/Copy.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/Holding.h"
#include "framework/utility/ComponentExtensions.h"

void DraggablePreview::Describe(Description<DraggablePreview>& type) {
    using Self = DraggablePreview;
    type.Extends<DraggableEventSubscriber>()
        .Saved("previewType", &Self::previewType)
        .Saved("customClone", &Self::customClone)
        .Saved("selectParent", &Self::selectParent)
        .Saved("nth", &Self::nth)
        .Saved("socketTags", &Self::socketTags)
        .Saved("dynamic", &Self::dynamic)
        .Saved("instantSnap", &Self::instantSnap)
        .Saved("hideOthers", &Self::hideOthers)
        .Saved("active", &Self::active)
        .Designers("DestroyPreviews", &Self::DestroyPreviews);
}

// Only a dynamic thing that already lies in a socket starts inactive; OnSocketExit switches it on
// once it leaves.
void DraggablePreview::OnFirstFrame() { active = !dynamic || !GetHandler() || !GetHandler()->InSocket(); }

void DraggablePreview::OnSocketEnter(Socket* socket, const ZoneEventData& stay,
                                     const DraggableEventData& drag) {
    if (active && GetOwner()->WasDragged() && IsMeant(*socket)) CreatePreviews(*socket, stay, drag);
}

// Somebody in front would get the thing, or no longer does.
void DraggablePreview::OnSocketStay(Socket* socket, const ZoneEventData& stay,
                                    const DraggableEventData& drag) {
    // Stay events repeat, which is harmless: CreatePreviews returns while a ghost exists. The
    // ghost can thus also appear late, when this socket becomes the goal only after the thing has
    // entered it.
    if (GetHandler()->GetGoal() == socket) {
        OnSocketEnter(socket, stay, drag);
    } else if (place == socket) {
        DestroyPreviews();
    }
}

void DraggablePreview::OnSocketExit(Socket* socket, const ZoneEventData&, const DraggableEventData&) {
    if (!IsMeant(*socket)) return;
    DestroyPreviews();
    // Undoes what OnSocketReceived set, so a dynamic thing lifted out of its socket gets ghosts
    // again.
    active = true;
}

void DraggablePreview::OnSocketReceived(Socket*) {
    if (dynamic) active = false;
}

// What was drawn for it may have its body further below.
static void TakeOutOfReach(const GameObject& ghost) {
    if (auto* body = ghost.GetComponentInChildren<Rigidbody2D>(true)) body->SetSimulated(false);
}

// The ghost is not on the socket's list, or there would be no room for the thing itself.
void DraggablePreview::CreatePreviews(Socket& socket, const ZoneEventData& stay,
                                      const DraggableEventData& drag) {
    if (!enabled || !previews.empty()) return;
    place = &socket;
    const bool isCustom = previewType == PreviewType::Custom && customClone;
    auto* original = isCustom ? customClone->GetComponent<DraggableSocketHandler>() : GetHandler();
    if (!original) {
        // A custom clone without a socket handler cannot be received, so it is just placed at the
        // socket's origin. For a plain clone there is nothing to copy.
        if (!isCustom) return;
        GameObject& ghost = MakeGhost(customClone->GetGameObject(), &socket.GetTransform());
        ghost.GetTransform().SetLocalPosition({});
        ghost.GetTransform().SetLocalAngle(0);
        previews.push_back(&ghost);
        return;
    }
    // Both tests come before anything is hidden or copied, so a socket that refuses the thing
    // keeps its look.
    if (!original->HasTag(socket.tags) || !socket.CanReceive(*original, &stay, &drag)) return;
    if (hideOthers) hidden.HideContent(socket);
    GameObject& ghost = MakeGhost(original->GetGameObject(), ChooseParent(socket));
    // Listed before the socket is asked, because on a refusal DestroyPreviews finds the ghost
    // through this list.
    previews.push_back(&ghost);
    ReceivingSetting silently = ReceivingSetting::FullSilent();
    silently.disableTweens = instantSnap;
    silently.isMuted = true;
    if (!socket.TryToReceive(ghost.Need<DraggableSocketHandler>(), nullptr, nullptr, silently))
        return DestroyPreviews();
    ghost.GetTransform().SetLocalScale({1, 1, 1});
    TakeOutOfReach(ghost);
}

Transform* DraggablePreview::ChooseParent(const Socket& socket) const {
    if (selectParent == SelectParent::Unique) return &socket.GetTransform();
    // SocketParent goes one level up, NthParent goes nth levels up.
    return GetNthParent(socket.GetTransform(), selectParent == SelectParent::NthParent ? nth : 1);
}

GameObject& DraggablePreview::MakeGhost(GameObject& original, Transform* parent) const {
    GameObject& ghost = Copy(original, parent);
    ghost.SetHideFlags(DoNotSave);
    ghost.GetTransform().SetPosition(original.GetTransform().GetPosition());
    // DraggableTwins looks for these marks in the name to tell a ghost from the real thing.
    ghost.SetName(original.GetName() + std::string(Mark) + std::string(hideOthers ? HidingMark : ""));
    // Done before the ghost is activated, so its body does not wake up simulated.
    TakeOutOfReach(ghost);
    ghost.SetActive(true);
    return ghost;
}

void DraggablePreview::DestroyPreviews() {
    // The list is emptied first, so a call that arrives during the removal finds no ghosts. The
    // reference is tested again after the ghost has left its socket, as that step may already have
    // ended it.
    for (const Ref<GameObject>& ghost : std::exchange(previews, {})) {
        if (ghost) TakeOutOfSocket(ghost->GetTransform());
        if (ghost) DestroyNow(ghost);
    }
    hidden.ShowAgain();
}
