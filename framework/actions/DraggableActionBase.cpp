/*
 * Turns what happens to a draggable into Execute and Revert. The handlers compare triggerType with
 * their own kind, so one component answers to one trigger at a time. Places go through Begin and
 * End, which first send the transform of the place to SendDynamicTarget and then give the command;
 * sockets must pass IsWanted before that. Events that end something clear isActivated whatever the
 * trigger type is.
 */
#include "framework/actions/DraggableActionBase.h"

using Self = DraggableActionBase;

void Self::Describe(Description<Self>& type) {
    type.Extends<DraggableEventSubscriber>()
        .Saved("_target", &Self::_target)
        .Saved("triggerType", &Self::triggerType)
        .Saved("triggeringSocketTags", &Self::triggeringSocketTags)
        .Saved("isOn", &Self::isOn)
        .Saved("isActivated", &Self::isActivated)
        .Saved("ignoreConditions", &Self::ignoreConditions)
        .Saved("rawConditions", &Self::rawConditions)
        .Saved("SendDynamicTarget", &Self::SendDynamicTarget)
        .Designers("Execute", &Self::Execute)
        .Designers("Revert", &Self::Revert);
}

Transform* Self::GetTarget() {
    if (_target) return _target;
    const Draggable* draggable = GetOwner();
    // Only an action on the draggable's own object takes the first child. One that sits on another
    // object, or on a draggable without children, gets its own transform.
    const bool isOnDraggable = draggable && &draggable->GetGameObject() == &GetGameObject();
    const auto& children = GetTransform().GetChildren();
    _target = isOnDraggable && !children.empty() ? children[0] : &GetTransform();
    return _target;
}

// Fingers

void Self::OnPointerDown(const DownInputData&) {
    if (triggerType != TriggerType::PointerDownUp) return;
    isActivated = true;
    Execute();
}

void Self::OnPointerUp(const UpInputData&) {
    isActivated = false;
    if (triggerType == TriggerType::PointerDownUp) Revert();
}

void Self::OnPointerTap(const UpInputData& input) {
    isActivated = false;
    if (triggerType == TriggerType::SimpleTap) {
        if (input.isTap) Execute();
        // Execute may just have set isOn; it is cleared here as no Revert will follow.
        isOn = false;
    }
    // A saved isOn decides what the first tap does: with true it reverts.
    if (triggerType == TriggerType::TapToggle && input.isTap) isOn ? Revert() : Execute();
}

// Places

void Self::Begin(Transform& about) {
    isActivated = true;
    SendDynamicTarget(&about);
    Execute();
}

void Self::End(Transform& about) {
    SendDynamicTarget(&about);
    Revert();
}

void Self::OnZoneEnter(const ZoneEventData& stay, const DraggableEventData&) {
    if (triggerType == TriggerType::ZoneEnterExit) Begin(stay.Zone->GetTransform());
}

void Self::OnZoneExit(const ZoneEventData& stay, const DraggableEventData&) {
    isActivated = false;
    if (triggerType != TriggerType::ZoneEnterExit) return;
    End(stay.Zone->GetTransform());
    // Leaving zone A while still over B gives Revert for A and then Execute for B, so the action
    // ends switched on.
    if (Zone* other = GetOwner()->GetZone()) Begin(other->GetTransform());  // it is still over that one
}

bool Self::IsWanted(GameObject& place, const Socket* socket) {
    // A null socket skips the tags, and without rawConditions the place is then wanted.
    if (socket && !triggeringSocketTags.empty() && !socket->HasTag(triggeringSocketTags)) return false;
    return !rawConditions || rawConditions->Check(&GetOwner()->GetGameObject(), &place);
}

void Self::OnSocketEnter(Socket* socket, const ZoneEventData&, const DraggableEventData&) {
    if (triggerType == TriggerType::SocketEnterExit && IsWanted(socket->GetGameObject(), socket))
        Begin(socket->GetTransform());
}

void Self::OnSocketExit(Socket* socket, const ZoneEventData&, const DraggableEventData&) {
    isActivated = false;
    // Snapping has no opposite handler of its own here, so leaving the socket also ends
    // SocketSnapUnsnap.
    const bool counts =
        triggerType == TriggerType::SocketEnterExit || triggerType == TriggerType::SocketSnapUnsnap;
    if (counts && IsWanted(socket->GetGameObject(), socket)) End(socket->GetTransform());
}

void Self::OnSocketReceived(Socket* socket) {
    if (triggerType == TriggerType::SocketReceiveRemove && IsWanted(socket->GetGameObject(), socket))
        Begin(socket->GetTransform());
}

void Self::OnSocketRemove(Socket* socket) {
    isActivated = false;
    if (triggerType == TriggerType::SocketReceiveRemove && IsWanted(socket->GetGameObject(), socket))
        End(socket->GetTransform());
}

void Self::OnSnappedToSocket(Transform* anchor) {
    if (triggerType != TriggerType::SocketSnapUnsnap) return;
    GameObject& place = anchor->GetGameObject();
    if (IsWanted(place, place.GetComponent<Socket>())) Begin(*anchor);
}
