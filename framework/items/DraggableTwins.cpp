/*
 * Fills sibling sockets with copies when the real thing is received, and removes them when any of
 * the set is taken out. The same component sits on the real thing and on its copies: original is
 * empty on the first and set on the others, and both event handlers branch on it. MakeClone links
 * a copy to the real one, HandOverToOriginal passes the finger back from a copy, and DestroyClones
 * ends the set.
 */
#include "framework/items/DraggableTwins.h"

#include "engine/Log.h"
#include "engine/objects/Copy.h"
#include "framework/core/Draggable.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/items/DraggablePreview.h"
#include "framework/utility/ComponentExtensions.h"

void DraggableTwins::Describe(Description<DraggableTwins>& type) {
    type.Extends<Component>()
        .Saved("cloneSockets", &DraggableTwins::cloneSockets)
        .Saved("originalSocketTags", &DraggableTwins::originalSocketTags)
        .Saved("nthSocketParent", &DraggableTwins::nthSocketParent)
        .Saved("socketHandlerBase", &DraggableTwins::socketHandlerBase)
        .Saved("clones", &DraggableTwins::clones)
        .Saved("original", &DraggableTwins::original);
}

void DraggableTwins::OnCreated() {
    if (!socketHandlerBase) socketHandlerBase = GetComponent<SocketHandlerBase>();
    if (!socketHandlerBase) return Log::Error(GetName() + " missing SocketHandlerBase component!", this);
    Listen(true, true);
}

// Sets both subscriptions to the given state, so each caller names the full state it wants.
void DraggableTwins::Listen(bool received, bool removed) {
    socketHandlerBase->onReceivedBySocket.Toggle({this, &DraggableTwins::Draggable_ReceivedBySocket},
                                                 received);
    socketHandlerBase->onRemovedFromSocket.Toggle({this, &DraggableTwins::Draggable_RemovedFromSocket},
                                                  removed);
}

bool DraggableTwins::IsPreview() const { return GetName().find(DraggablePreview::Mark) != std::string::npos; }

void DraggableTwins::Draggable_ReceivedBySocket(Socket* socket) {
    if (!enabled) return;
    // A copy stops here and makes no copies of its own. If it belongs to a ghost that hides
    // others, it does the same in its own socket, sparing itself.
    if (original) {
        if (GetName().find(DraggablePreview::HidingMark) != std::string::npos)
            hidden.HideContent(*socket, socketHandlerBase);
        return;
    }
    if (!originalSocketTags.empty() && !socket->HasTag(originalSocketTags)) return;
    Transform* root = GetNthParent(socket->GetTransform(), nthSocketParent);
    if (!root) return Log::Error(GetName() + " socket has no parent", this);
    // The old set goes first, so being received again cannot leave two sets standing.
    DestroyClones();
    for (auto* sibling : root->GetGameObject().GetComponentsInChildren<Socket>(true))
        if (sibling != socket && sibling->HasTag(cloneSockets)) MakeClone(*sibling);
    // With copies standing, further received events are ignored until the real one is removed. If
    // none could be made, it goes on listening.
    if (!clones.empty()) Listen(false, true);
}

void DraggableTwins::MakeClone(Socket& sibling) {
    auto& clone = *Copy(GetGameObject(), &sibling.GetTransform()).GetComponent<DraggableTwins>();
    clone.GetTransform().SetLocalScale({1, 1, 1});
    // Set before the sibling receives the copy, so that the received event takes the branch for
    // copies. The copied list is cleared as well, as it could name copies that belong to the real
    // one.
    clone.original = this;
    clone.clones.clear();
    ReceivingSetting setting = IsPreview() ? ReceivingSetting::FullSilent() : ReceivingSetting{};
    setting.disableTweens = true;
    setting.isMuted = IsPreview();
    if (IsPreview()) clone.GetGameObject().SetHideFlags(DoNotSave);
    // Only a copy that was really received enters the list; a refused one is destroyed at once.
    if (sibling.TryToReceive(*clone.socketHandlerBase, nullptr, nullptr, setting)) {
        clones.push_back(&clone);
    } else {
        if (!IsPreview())
            Log::Warning(Object::Describe() + " unable to add clone to " + sibling.GetName(), this);
        DestroyNow(&clone.GetGameObject());
    }
}

void DraggableTwins::Draggable_RemovedFromSocket(Socket*) {
    if (!enabled) return;
    if (original) return HandOverToOriginal();
    DestroyClones();
    Listen(true, true);
}

void DraggableTwins::HandOverToOriginal() {
    const Vector3 here = GetTransform().GetPosition();
    SocketHandlerBase* real = original->socketHandlerBase;
    if (!real) return;
    // The real one is moved to the copy first, so the finger takes it over in the right place.
    // Leaving its socket comes last, since that removal leads to DestroyClones, which also ends
    // this copy.
    real->GetTransform().SetPosition(here);
    if (!IsPreview())
        InputManager::HandOver(*this, GetComponent<Draggable>(), real->GetComponent<Draggable>(), here);
    real->DiscardFromCurrentSocket();
}

// They hear nothing of it, or they would call the real one to their place.
void DraggableTwins::DestroyClones() {
    // The list is emptied before the copies are touched, so a nested call finds nothing to destroy
    // twice.
    for (const Ref<DraggableTwins>& clone : std::exchange(clones, {})) {
        if (!clone) continue;
        clone->Listen(false, false);
        clone->hidden.ShowAgain();
        TakeOutOfSocket(*clone);
        clone->GetGameObject().SetActive(false);
        Destroy(&clone->GetGameObject());  // the one that was picked up is still being lifted
    }
}
