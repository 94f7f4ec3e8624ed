/*
 * Makes a fresh set of bubbles whenever the object is enabled, by copying a sample and drawing a
 * random delay, speed, size and drift for each. OnCreated must come first, as it sets how many
 * there are. OnUpdate then lets those whose delay is over grow, rise and take the colour of an
 * image above them.
 */
#include "services/screens/VelmoraLoadingScreenBubbles.h"

#include "engine/Log.h"
#include "engine/math/Random.h"
#include "engine/objects/Copy.h"
#include "engine/time/Time.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr float GrowthInSecond = 5, Drift = 5;

void VelmoraLoadingScreenBubbles::Describe(Description<VelmoraLoadingScreenBubbles>& type) {
    using Self = VelmoraLoadingScreenBubbles;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("bubbleCount", &Self::bubbleCount)
        .SceneOnly("delay", &Self::delay)
        .SceneOnly("speed", &Self::speed)
        .SceneOnly("scale", &Self::scale)
        .SceneOnly("bubbleSample", &Self::bubbleSample)
        .SceneOnly("curve1", &Self::curve1)
        .SceneOnly("curve2", &Self::curve2);
}

void VelmoraLoadingScreenBubbles::OnCreated() {
    // Without a sample the list stays empty, and the other methods have nothing to go through.
    if (!bubbleSample) return Log::Error("LoadingScreen not set up properly!", this);
    alpha = GetGameObject().GetComponentInParent<Image>();
    // A negative count would otherwise turn into an enormous size.
    bubbles.resize(std::max(bubbleCount, 0));
}

void VelmoraLoadingScreenBubbles::OnEnabled() {
    for (Bubble& bubble : bubbles) {
        // Copies from an earlier showing would pile up.
        if (bubble.image) Destroy(&bubble.image->GetGameObject());
        bubble.delay = Random::Range(0.f, delay);
        bubble.speed = Random::Range(speed.x, speed.y);
        bubble.scale = Random::Range(scale.x, scale.y);
        bubble.influence = Random::Range(0.f, 1.f);
        bubble.image = &Copy(*bubbleSample, &GetTransform());
        // Size zero keeps a bubble unseen until its delay is over, and is where its growth starts.
        bubble.image->GetTransform().SetLocalScale({});
        bubble.image->GetGameObject().SetActive(true);
    }
    begun = Time::In(0);
}

void VelmoraLoadingScreenBubbles::OnUpdate() {
    const float age = Time::Since(begun);
    for (Bubble& bubble : bubbles) {
        if (bubble.delay > age || !bubble.image) continue;
        Transform& place = bubble.image->GetTransform();
        // Covers a share of the way that is left: frames of 0.02 s take a tenth, so the size goes
        // from 0 to 0.1 and then 0.19 of the full one. The cap at 1 stops a frame longer than 0.2
        // s from overshooting.
        SetLocalScale(place, Lerp(place.GetLocalScale().x, bubble.scale,
                                  std::min(Time::Delta() * GrowthInSecond, 1.f)));
        // The curves run at half speed, so after 1 s they are read at 0.5. Influence 0 follows the
        // first alone, 1 the second.
        const float aside =
            Lerp(curve1.Evaluate(age / 2), curve2.Evaluate(age / 2), bubble.influence) * Drift;
        // Turned with the bubble, so that a tilted one rises along its own upward direction.
        place.SetLocalPosition(place.GetLocalPosition() +
                               place.GetLocalRotation() * Vector3(aside, bubble.speed, 0));
        if (alpha) bubble.image->color = alpha->color;
    }
}
