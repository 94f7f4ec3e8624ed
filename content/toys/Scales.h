#pragma once
#include "engine/objects/Transform.h"

// Weighs all that stands on it, and what they hold.
class Scales : public Component {
public:
    static constexpr TypeName Stored{"Content", "Content.Scales"};
    static void Describe(Description<Scales>& type);
    void OnFirstFrame() override;
    void OnUpdate() override;

    Ref<Transform> pointer;  // turns to the right, from its own angle

private:
    float Weigh() const;
    float GetAngle() const;

    float weight = 0;
};
