#pragma once
#include "engine/math/AnimationCurve.h"
#include "engine/ui/Image.h"

// Bubbles that rise over the screen between two rooms, and fade with it.
class VelmoraLoadingScreenBubbles : public Component {
public:
    static constexpr TypeName Stored{"Services", "VelmoraLoadingScreenBubbles"};
    static void Describe(Description<VelmoraLoadingScreenBubbles>& type);
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;

    int bubbleCount = 10;
    float delay = 0.5f;    // of the last one, in seconds
    Vector2 speed{5, 10};  // from, to; upwards in each frame
    Vector2 scale;         // from, to
    Ref<Image> bubbleSample;
    AnimationCurve curve1, curve2;  // how they drift to the side

private:
    struct Bubble {
        Ref<Image> image;
        float delay = 0, speed = 0, scale = 0, influence = 0;  // of the second curve
    };

    std::vector<Bubble> bubbles;
    Ref<Image> alpha;  // the screen whose colour they take
    double begun = 0;
};
