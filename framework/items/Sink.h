#pragma once
#include "framework/items/Tap.h"

// A basin that fills while its tap runs, and drains while it doesn't. A dish under the tap is filled first.
class Sink : public Component, public Tap {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Sink"};
    static void Describe(Description<Sink>& type);
    void OnFirstFrame() override;
    void OnUpdate() override;

    using Tap::isOn;
    void StartSink();
    void StopSink();

    float sinkFillingSpeed = 0, dishFillingSpeed = 0;  // a second

private:
    void Pressed(const DownInputData&) { isOn ? StopSink() : StartSink(); }
    void DishChanged(Socket*, SocketHandlerBase*);
    void DishHeld(Socket*, SocketHandlerBase* dish, const ZoneEventData&, const DraggableEventData&);
    void Rinse(LiquidItem& dish) const;
    void Flow();
    void FillBasin(float speed);

    Ref<LiquidItem> selfLiquidItem;  // the basin
    RoutineHandle fillingSink, fillingDish;
};
