#pragma once
#include "framework/core/DraggableEventSubscriber.h"
#include "framework/wiring/RawConditions.h"

// An action that is set off by what happens to the draggable that it rides on, and taken back by the
// opposite.
class DraggableActionBase : public DraggableEventSubscriber {
public:
    enum class TriggerType {
        PointerDownUp = 0,
        TapToggle = 10,
        SimpleTap = 15,  // each tap executes; nothing reverts
        ZoneEnterExit = 20,
        SocketEnterExit = 30,
        SocketSnapUnsnap = 35,
        SocketReceiveRemove = 40
    };

    static constexpr TypeName Stored{"Extensions", "Framework.DraggableActions.DraggableActionBase"};
    static void Describe(Description<DraggableActionBase>& type);

    virtual void Execute() { isOn = true; }
    virtual void Revert() { isOn = false; }
    // Without one, the picture of the draggable: its first child. Found once.
    Transform* GetTarget();

    TriggerType triggerType = TriggerType::PointerDownUp;
    Array<Ref<SocketTag>> triggeringSocketTags;  // only sockets with one of these count, unless it is empty
    bool isOn = false;
    std::optional<RawConditions::Block> rawConditions;  // of the draggable, about the socket
    FrameworkEventTransform SendDynamicTarget;          // the zone, socket or anchor, before it acts

protected:
    DraggableActionBase() = default;
    void OnPointerDown(const DownInputData&) override;
    void OnPointerUp(const UpInputData&) override;
    void OnPointerTap(const UpInputData& input) override;
    void OnZoneEnter(const ZoneEventData& stay, const DraggableEventData&) override;
    void OnZoneExit(const ZoneEventData& stay, const DraggableEventData&) override;
    void OnSocketEnter(Socket* socket, const ZoneEventData&, const DraggableEventData&) override;
    void OnSocketExit(Socket* socket, const ZoneEventData&, const DraggableEventData&) override;
    void OnSocketReceived(Socket* socket) override;
    void OnSocketRemove(Socket* socket) override;
    void OnSnappedToSocket(Transform* anchor) override;

private:
    bool IsWanted(GameObject& place, const Socket* socket);
    void Begin(Transform& about);
    void End(Transform& about);

    Ref<Transform> _target;
    bool isActivated = false;
    bool ignoreConditions = false;  // only stored
};

template <>
inline constexpr auto EnumerationOf<DraggableActionBase::TriggerType> =
    Enumeration({"Extensions", "Framework.DraggableActions.DraggableActionBase+TriggerType"},
                {{"PointerDownUp", 0},
                 {"TapToggle", 10},
                 {"SimpleTap", 15},
                 {"ZoneEnterExit", 20},
                 {"SocketEnterExit", 30},
                 {"SocketSnapUnsnap", 35},
                 {"SocketReceiveRemove", 40}});
