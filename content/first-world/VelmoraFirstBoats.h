#pragma once
#include "content/Prop.h"
#include "framework/core/Clickable.h"
#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"
#include "framework/sound/AudioController.h"

// A cannon that sends the toy boat, or who took its place, on a trip, from point to point and back.
class VelmoraFirstBoats : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstBoats"};
    static void Describe(Description<VelmoraFirstBoats>& type);

    Ref<Clickable> canonClickable;
    List<Ref<Transform>> pointsToGo;  // the first is where the boat lies
    int index = 0;                    // of the point that it heads for
    Ref<AudioClip> loopSound;
    bool hasBeenClicked = false;  // it is under way

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    void Canon_OnPointerDown(const DownInputData&);
    // The next one waits in the water until whoever rides is back.
    bool Socket_ShouldReceive(SocketHandlerBase*, const ZoneEventData*, const DraggableEventData*) {
        return !hasBeenClicked;
    }
    void Socket_Removed(Socket*, SocketHandlerBase* boat);
    void LetBathe(SocketHandlerBase& rider) const;
    Draggable* FindBoat() const;
    int LastPoint() const;
    Routine Sail();

    Ref<Socket> socket;
    Ref<AudioController> ac;
    RoutineHandle sailing;
};
