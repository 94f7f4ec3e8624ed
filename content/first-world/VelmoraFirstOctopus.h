#pragma once
#include "engine/drawing/Sprite.h"
#include "engine/objects/Component.h"

// Whatever it does when it is tapped, its scene wires. No one reads its pictures yet.
class VelmoraFirstOctopus : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstOctopus"};
    static void Describe(Description<VelmoraFirstOctopus>& type) {
        type.Extends<Component>().Saved("upperTentacleSprites", &VelmoraFirstOctopus::upperTentacleSprites);
    }

    List<Ref<Sprite>> upperTentacleSprites;
};
