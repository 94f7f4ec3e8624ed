#pragma once
#include "framework/core/Socket.h"

// Beside the place for food in it: an egg in a bowl that is held over it gets out of that.
class FryingPan : public Component {
public:
    static constexpr TypeName Stored{"Content", "Content.FryingPan"};
    static void Describe(Description<FryingPan>& type) { type.Extends<Component>(); }
    void OnCreated() override;

private:
    void Entered(Socket*, SocketHandlerBase* vessel, const ZoneEventData&, const DraggableEventData&);
};
