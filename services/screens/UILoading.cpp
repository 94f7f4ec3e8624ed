/*
 * Turns its object at 100 degrees a second for as long as it is active. Hiding switches the object
 * off and sets the angle back to 0, so the next showing starts upright.
 */
#include "services/screens/UILoading.h"

#include "engine/objects/Transform.h"
#include "engine/time/Time.h"
#include "serializer/WithoutSavedForm.h"

constexpr float DegreesInSecond = 100;

void UILoading::Describe(Description<UILoading>& type) { type.Extends<Component, WithoutSavedForm>(); }

void UILoading::OnUpdate() {
    GetTransform().SetLocalAngle(GetTransform().GetLocalAngle() + DegreesInSecond * Time::Delta());
}

void UILoading::Hide() {
    GetGameObject().SetActive(false);
    GetTransform().SetLocalAngle(0);
}
