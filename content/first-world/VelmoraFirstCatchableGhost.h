#pragma once
#include "content/Prop.h"
#include "content/first-world/VelmoraFirstHauntingCurtain.h"
#include "engine/time/Tween.h"
#include "framework/core/Socket.h"

// Held over it, something with a yes or no catches it. After a while it comes again.
class VelmoraFirstCatchableGhost : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstCatchableGhost"};
    static void Describe(Description<VelmoraFirstCatchableGhost>& type);

    Ref<VelmoraFirstHauntingCurtain> hauntingCurtain;
    bool free = true;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    void Socket_OnEnteringOverSocket(Socket*, SocketHandlerBase* container, const ZoneEventData&,
                                     const DraggableEventData&);
    void HandleTweenComplete();
    void SetGhostFree() { free = true; }

    Ref<Transform> container;  // while it shrinks with the ghost
    Tween tween;
};
