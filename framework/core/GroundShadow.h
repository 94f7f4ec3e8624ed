#pragma once
#include "engine/objects/Component.h"

// The shadow below a draggable. Only what stands has one, be it on the floor, on a shelf, on a plate or on a
// pile: not what is carried, hangs, floats, or is worn by somebody.
class GroundShadow final : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.GroundShadow"};
    static void Describe(Description<GroundShadow>& type);
    void OnEnabled() override;
    void OnLateUpdate() override;

    Ref<GameObject> shadow;
};
