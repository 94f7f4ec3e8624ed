/*
 * Shorthands for changing an object's transform, parent and sprites, and for finding its
 * relatives. The setters for a single coordinate read the whole vector, exchange one part and
 * write it back, in world space or relative to the parent. When something is not there, NeedChild
 * throws while GetNthParent gives null.
 */
#include "framework/utility/ComponentExtensions.h"

#include "engine/drawing/SpriteRenderer.h"

namespace {

// The member pointer chooses the axis: {1, 2, 3} with &Vector3::y and 5 gives {1, 5, 3}. The
// vector is a copy, so the result must be written back.
Vector3 With(Vector3 v, float Vector3::*part, float value) {
    v.*part = value;
    return v;
}

void SetPart(TransformOf object, float Vector3::*part, float value) {
    object->SetPosition(With(object->GetPosition(), part, value));
}
void SetLocalPart(TransformOf object, float Vector3::*part, float value) {
    object->SetLocalPosition(With(object->GetLocalPosition(), part, value));
}

// The angle is absolute, not added: an object at 30 degrees that is given 90 ends at 90. The
// angles around x and y are read out and put back in.
Quaternion Turned(Quaternion rotation, float degrees) {
    return Quaternion::Euler(With(rotation.EulerAngles(), &Vector3::z, degrees));
}

}  // namespace

void SetXPosition(TransformOf object, float value) { SetPart(object, &Vector3::x, value); }
void SetYPosition(TransformOf object, float value) { SetPart(object, &Vector3::y, value); }
void SetZPosition(TransformOf object, float value) { SetPart(object, &Vector3::z, value); }
void SetLocalXPosition(TransformOf object, float value) { SetLocalPart(object, &Vector3::x, value); }
void SetLocalYPosition(TransformOf object, float value) { SetLocalPart(object, &Vector3::y, value); }
void SetLocalZPosition(TransformOf object, float value) { SetLocalPart(object, &Vector3::z, value); }

void SetRotation(TransformOf object, float degrees) {
    object->SetRotation(Turned(object->GetRotation(), degrees));
}
void SetLocalRotation(TransformOf object, float degrees) {
    object->SetLocalRotation(Turned(object->GetLocalRotation(), degrees));
}
void SetPositionAndRotation(TransformOf object, Vector3 position, float degrees) {
    object->SetPosition(position);
    SetRotation(object, degrees);
}
void SetLocalPositionAndRotation(TransformOf object, Vector3 position, float degrees) {
    object->SetLocalPosition(position);
    SetLocalRotation(object, degrees);
}

void SetLocalScale(TransformOf object, float uniformScale) {
    object->SetLocalScale({uniformScale, uniformScale, uniformScale});
}
// The z scale becomes 1, whatever it was before.
void SetLocalScale(TransformOf object, Vector2 scale) { object->SetLocalScale({scale.x, scale.y, 1}); }

// A null parent detaches the object. A bare nullptr would fit this version and the one for
// GameObject equally well and not compile, which is what SetNullParent is for.
void SetParent(TransformOf object, const Component* parent) {
    object->SetParent(parent ? &parent->GetTransform() : nullptr);
}
void SetParent(TransformOf object, const GameObject* parent) {
    object->SetParent(parent ? &parent->GetTransform() : nullptr);
}
void SetNullParent(TransformOf object) { object->SetParent(nullptr); }

void SetSpritesActive(TransformOf object, bool active) {
    // Asks for inactive objects too; otherwise sprites that were switched off here could not be
    // switched on again. It switches whole objects, not just renderers, so whatever else is on
    // them goes along.
    for (auto* sprite : object->GetGameObject().GetComponentsInChildren<SpriteRenderer>(true))
        sprite->GetGameObject().SetActive(active);
}

// Compares addresses, so two components of the same type get different numbers. The count runs
// over components of all types.
int IndexOnGameObject(const Component& component) {
    const auto all = component.GetGameObject().GetComponents<Component>();
    return static_cast<int>(std::ranges::find(all, &component) - all.begin());
}

Transform& NeedChild(TransformOf object, std::size_t index) {
    const std::vector<Transform*>& children = object->GetChildren();
    if (index < children.size()) return *children[index];
    // The index counts from 0 but the message from 1: a missing index 2 is reported as child 3.
    throw std::logic_error("Child " + std::to_string(index + 1) + " of " + object->GetName() + " is missing");
}

// 1 is the direct parent and 2 the one above it; 0 and below also give the direct parent. The
// result is null when the chain ends too early.
Transform* GetNthParent(const Transform& transform, int nth) {
    Transform* parent = transform.GetParent();
    for (; parent && nth > 1; --nth) parent = parent->GetParent();
    return parent;
}

// The list runs scene by scene and root by root, in the order the scenes give them.
std::vector<GameObject*> GetObjects(const Scenes& scenes, bool includeInactive) {
    std::vector<GameObject*> objects;
    for (const Scene* scene : scenes)
        for (const GameObject* root : scene->GetRoots())
            for (GameObject* object : root->GetHierarchy(includeInactive)) objects.push_back(object);
    return objects;
}
