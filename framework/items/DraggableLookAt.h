#pragma once
#include "framework/core/DraggableSocketHandler.h"
#include "framework/items/ModuleDraggableLookAt.h"
#include "framework/items/Performer.h"

// Turns a thing towards the sockets that it can only be held over: a shower towards the dog.
class DraggableLookAt : public Performer {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DraggableLookAt"};
    static void Describe(Description<DraggableLookAt>& type);
    void OnFirstFrame() override;

    void ExecuteModules(const Component& lookedAt);  // one step
    void StopModules();

    float clampMinDegrees = -90, clampMaxDegrees = 90;
    float animateSpeed = 12;

private:
    void Held(Socket* socket, const ZoneEventData&, const DraggableEventData&);
    void Left(Socket* socket, const ZoneEventData&, const DraggableEventData&);
    void Released(const UpInputData&) { StopModules(); }

    Ref<DraggableSocketHandler> draggableSocketHandler;
    ModuleDraggableLookAt lookAtModule;
};
