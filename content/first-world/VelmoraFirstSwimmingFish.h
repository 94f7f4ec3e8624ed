/*
 * Chains the movements of one smoothMovement, which must be set before the first frame because it
 * is used there without a check.
 */
#pragma once
#include "content/first-world/VelmoraFirstSmoothTransformMovement.h"

// Wanders for ever.
class VelmoraFirstSwimmingFish final : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstSwimmingFish"};
    static void Describe(Description<VelmoraFirstSwimmingFish>& type);
    void OnFirstFrame() override;

    void StartSwimming();
    void StopSwimming();

    Ref<VelmoraFirstSmoothTransformMovement> smoothMovement;
    bool swimOnStart = true;
};
