#pragma once
#include "content/Prop.h"
#include "content/first-world/VelmoraFirstHauntingCurtain.h"
#include "engine/time/Tween.h"
#include "framework/core/Socket.h"
#include "framework/wiring/DataHolders.h"

// Held over it, something with a yes or no catches it. After a while, or once that says no again, it is free.
class VelmoraFirstCatchableGhost : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstCatchableGhost"};
    static void Describe(Description<VelmoraFirstCatchableGhost>& type);

    bool IsFree() const { return free || (jar && !jar->CheckAnyTrue()); }

    Ref<VelmoraFirstHauntingCurtain> hauntingCurtain;  // if it lives behind one
    bool free = true;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    void Socket_OnEnteringOverSocket(Socket*, SocketHandlerBase* container, const ZoneEventData&,
                                     const DraggableEventData&);
    void ShowIn(const GameObject& inside) const;
    void HandleTweenComplete();
    void SetGhostFree() { free = true; }

    Ref<DataHolderBool> jar;   // that caught it last
    Ref<Transform> container;  // while it shrinks with the ghost
    Ref<Transform> home;
    Tween tween;
};
