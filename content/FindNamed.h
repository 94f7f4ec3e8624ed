#pragma once
#include <string_view>

#include "framework/utility/ComponentExtensions.h"

// The first component of a kind, in any open scene, whose object has this name. For partners that stand in
// different scenes of a room.
template <class T>
T* FindNamed(std::string_view name, bool includeInactive = true) {
    const ComponentFilter<T> isWanted = [&](T& found) {
        return found.GetName() == name && (includeInactive || found.GetGameObject().IsActiveInHierarchy());
    };
    for (const Scene* scene : Scene::GetOpen())
        if (T* found = FindComponent<T>(scene, isWanted)) return found;
    return nullptr;
}
