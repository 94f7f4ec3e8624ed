/*
 * Turns a pointer by the total mass of the draggables below this object. Each frame weighs anew,
 * but only a changed sum starts a swing.
 */
#include "content/toys/Scales.h"

#include "engine/math/Ease.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/Draggable.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr float PersonDensity = 5;  // toys are hollow
// The angle grows with the square root of the weight: 1 gives 38 degrees, 4 gives 76, and the
// limit is reached at about 21.
constexpr float DegreesForOne = 38, MostDegrees = 175;
constexpr float SwingSeconds = 0.9f;

void Scales::Describe(Description<Scales>& type) {
    type.Extends<Component, WithoutSavedForm>().SceneOnly("pointer", &Scales::pointer);
}

// A save may have caught the pointer while it swung.
void Scales::OnFirstFrame() {
    // Kept as well, so that the first OnUpdate sees no change.
    weight = Weigh();
    pointer->SetLocalAngle(GetAngle());
}

void Scales::OnUpdate() {
    const float now = Weigh();
    if (now == weight) return;
    weight = now;
    TweenLocalAngle(*pointer, GetAngle(), SwingSeconds).With(Ease::OutElastic);
}

// A carrot moves it, and there is still room for dad.
float Scales::GetAngle() const { return -std::min(DegreesForOne * std::sqrt(weight), MostDegrees); }

float Scales::Weigh() const {
    float sum = 0;
    for (const Draggable* thing : GetGameObject().GetComponentsInChildren<Draggable>()) {
        const float mass = thing->Need<Rigidbody2D>().GetMass();
        // A person of mass 2 counts as 10.
        sum += thing->GetComponent<CharacterController>() ? PersonDensity * mass : mass;
    }
    return sum;
}
