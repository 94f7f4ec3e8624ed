#pragma once
#include "engine/math/LayerMask.h"
#include "framework/core/Draggable.h"
#include "framework/items/Performer.h"
#include "framework/wiring/RawConditions.h"

// Makes holding a thing over another one a small performance: a watering can over a pot.
class DraggableInteractionsCustomizer final : public Performer {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.DraggableInteractionsCustomizer"};
    static void Describe(Description<DraggableInteractionsCustomizer>& type);
    void OnFirstFrame() override;

    void ExecuteModules();
    void RevertModules();

    Event<Component*> OnStart, OnRotationEnd, OnEnd;  // with the target
    FrameworkEventTransform started, rotationEnded, ended;

    Vector3 raycastOffset;  // where it looks for targets, seen from the object
    float raycastSize = 0.3f;
    LayerMask layerMask;
    RawConditions::Block rawConditions;  // of the object and what it may perform over
    bool useSnapModule = true, useTransformModule = true;
    bool soundIs3D = true, soundLoop = false;
    float rotationModuleDuration = 0.2f, rotationModuleDelay = 0.1f;
    float particleAndSoundDelay = 0.2f;
    float executeDurationLimit = -1;  // seconds; -1: none

private:
    void HeldAbove(const HoldInputData&);
    void Released(const UpInputData&) { LoseTarget(); }
    void LeftZone(const ZoneEventData&, const DraggableEventData&) { LoseTarget(); }
    void LoseTarget();
    void Tilted();

    Ref<Transform> currentHitTarget;
    bool hasStarted = false;  // until the target is lost, also when time was up before
};
