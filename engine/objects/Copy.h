#pragma once
#include <functional>
#include <span>
#include <unordered_map>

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

// Which object of a scene stands for which of another: the one with the same path, or the same name where it
// was moved.
using Matches = std::vector<std::pair<GameObject*, GameObject*>>;
Matches MatchObjects(const Scene& from, const Scene& to);

// The objects and components elsewhere that others stand for.
using Twins = std::unordered_map<const Object*, Object*>;

// Gives a scene what another has and it lacks: the twins of its objects get the wanted components as their
// originals have them, and `missing` ones are made again where they were, without what has a twin already.
// These are twins, too. References lead to the objects of the new scene. Other components there that should
// refer to one of these, and refer to nothing, do so now.
void CompleteScene(const Scene& from, Scene& to, Twins& twins,
                   const std::function<bool(Component& original)>& isWanted,
                   std::span<GameObject* const> missing = {});

// Gives objects single values of their originals. References to an original lead to its twin.
struct FieldCopy {
    Field field;
    Object *from, *to;
};
void CopyFields(std::span<const FieldCopy> wanted, Twins& twins);

// All fields are set: calls OnAfterDeserialize on it, on all below it and on the records in them.
void FinishLoading(Object& object);
