#pragma once
#include "framework/core/Socket.h"

// Beside the socket of a pan or a bowl: what lies in it slides into whichever pan, bowl or dish it is held
// over.
class TipsOut : public Component {
public:
    static constexpr TypeName Stored{"Content", "Content.TipsOut"};
    static void Describe(Description<TipsOut>& type);
    void OnFirstFrame() override;

private:
    void Handler_onOverSocketStay(Socket* below, const ZoneEventData&, const DraggableEventData& drag);
};
