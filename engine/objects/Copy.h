#pragma once
#include "engine/objects/GameObject.h"

// A copy has all described fields of the original and of everything below it. References inside the original
// point into the copy, those outward stay. Listeners, calls, routines and tweens are not copied.

// Below a parent it keeps its local pose, else its pose in the world. Hooks run when all is copied.
GameObject& Copy(GameObject& original, Transform* parent = nullptr);

Component& CopyWithObject(Component& original, Transform* parent);
Object* CopyAsset(Object& original);

// Copies the whole object that the component is on.
template <std::derived_from<Component> T>
T& Copy(T& original, Transform* parent = nullptr) {
    return static_cast<T&>(CopyWithObject(original, parent));
}

template <std::derived_from<Object> T>
requires(!std::derived_from<T, Component> && !std::derived_from<T, GameObject>) T* Copy(T& asset) {
    return static_cast<T*>(CopyAsset(asset));
}
