#pragma once
#include "content/Prop.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Socket.h"

// Its blanket covers whoever lies in it: one half of the bed, or all of it.
class VelmoraFirstDoubleBed : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstDoubleBed"};
    static void Describe(Description<VelmoraFirstDoubleBed>& type);

    Ref<Socket> leftSleepArea, rightSleepArea;
    Ref<SpriteRenderer> halfSr, fullSr;  // blankets; the half one is drawn for the left

protected:
    void Begin() override;
    void Rest() override;

private:
    void SleepArea_Changed(Socket*, SocketHandlerBase*) { Rest(); }
};
