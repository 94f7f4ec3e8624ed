/*
 * Describes the field component through SceneOnly, not through Saved.
 */
#include "framework/rooms/RComponent.h"

void RComponent::Describe(Description<RComponent>& type) {
    type.SceneOnly("component", &RComponent::component);
}
