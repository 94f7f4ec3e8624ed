#pragma once
#include "engine/objects/Component.h"

// A copy has all described fields of its original. References to what was copied along point into the copy,
// all others stay. Nobody listens to it, and no calls, routines or tweens run on it.
// "(Clone)" is added to its name.

// Of a component this copies the whole object, and returns the one on the copy.
Object& CopyObject(Object& original, Transform* parent = nullptr);

template <class T>
concept InScene = std::derived_from<T, GameObject> || std::derived_from<T, Component>;

// With everything below it, and awake on return. Below a parent it has the local pose of the original,
// elsewhere it stands where the original does.
template <InScene T>
T& Copy(T& original, Transform* parent = nullptr) {
    return static_cast<T&>(CopyObject(original, parent));
}

template <std::derived_from<Object> T>
requires(!InScene<T>) T* Copy(T& asset) { return static_cast<T*>(&CopyObject(asset)); }

// Gives the objects of one scene the components of the wanted types as their originals in another have them.
// An original has the same path, or the same name where the object was moved. References lead to the objects
// of the new scene. Other components there that should refer to one of these, and refer to nothing, do so
// now. What has woken already keeps its state.
void CopyComponents(const Scene& from, const Scene& to, bool (*isWanted)(const Type& type));

// All fields are set: calls OnAfterDeserialize on it, on all below it and on the records in them.
void FinishLoading(Object& object);
