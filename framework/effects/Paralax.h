#pragma once
#include "engine/objects/Component.h"

// Gives a view depth: when the device is tilted sideways, each layer slides further than the one before it.
class Paralax : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Paralax"};
    static void Describe(Description<Paralax>& type) {
        type.Extends<Component>().Saved("layers", &Paralax::layers);
    }
    void OnUpdate() override;

    Array<Ref<GameObject>> layers;  // the first stays where it is

private:
    float acceleration = 0;  // -1 to 1
};
