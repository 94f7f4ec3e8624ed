#include "framework/utility/ComponentExtensions.h"

#include "engine/drawing/SpriteRenderer.h"

namespace {

Vector3 With(Vector3 v, float Vector3::*part, float value) {
    v.*part = value;
    return v;
}

void SetPart(Place place, float Vector3::*part, float value) {
    place->SetPosition(With(place->GetPosition(), part, value));
}
void SetLocalPart(Place place, float Vector3::*part, float value) {
    place->SetLocalPosition(With(place->GetLocalPosition(), part, value));
}

Quaternion Turned(Quaternion rotation, float degrees) {
    return Quaternion::Euler(With(rotation.EulerAngles(), &Vector3::z, degrees));
}

}  // namespace

void SetXPosition(Place place, float value) { SetPart(place, &Vector3::x, value); }
void SetYPosition(Place place, float value) { SetPart(place, &Vector3::y, value); }
void SetZPosition(Place place, float value) { SetPart(place, &Vector3::z, value); }
void SetLocalXPosition(Place place, float value) { SetLocalPart(place, &Vector3::x, value); }
void SetLocalYPosition(Place place, float value) { SetLocalPart(place, &Vector3::y, value); }
void SetLocalZPosition(Place place, float value) { SetLocalPart(place, &Vector3::z, value); }

void SetRotation(Place place, float degrees) { place->SetRotation(Turned(place->GetRotation(), degrees)); }
void SetLocalRotation(Place place, float degrees) {
    place->SetLocalRotation(Turned(place->GetLocalRotation(), degrees));
}
void SetPositionAndRotation(Place place, Vector3 position, float degrees) {
    place->SetPosition(position);
    SetRotation(place, degrees);
}
void SetLocalPositionAndRotation(Place place, Vector3 position, float degrees) {
    place->SetLocalPosition(position);
    SetLocalRotation(place, degrees);
}

void SetLocalScale(Place place, float uniformScale) {
    place->SetLocalScale({uniformScale, uniformScale, uniformScale});
}
void SetLocalScale(Place place, Vector2 scale) { place->SetLocalScale({scale.x, scale.y, 1}); }

void SetParent(Place place, const Component* parent) {
    place->SetParent(parent ? &parent->GetTransform() : nullptr);
}
void SetParent(Place place, const GameObject* parent) {
    place->SetParent(parent ? &parent->GetTransform() : nullptr);
}
void SetNullParent(Place place) { place->SetParent(nullptr); }

void SetSpritesActive(Place place, bool active) {
    for (auto* sprite : place->GetGameObject().GetComponentsInChildren<SpriteRenderer>(true))
        sprite->GetGameObject().SetActive(active);
}

Transform* GetNthParent(const Transform& transform, int nth) {
    Transform* parent = transform.GetParent();
    for (; parent && nth > 1; --nth) parent = parent->GetParent();
    return parent;
}

std::vector<GameObject*> GetAncestors(Place place) {
    std::vector<GameObject*> ancestors;
    for (GameObject* object = &place->GetGameObject(); object; object = object->GetParent())
        ancestors.push_back(object);
    return ancestors;
}

std::vector<GameObject*> GetObjects(const Scene* scene, bool includeInactive) {
    std::vector<GameObject*> objects;
    if (!scene) return objects;
    for (const GameObject* root : scene->GetRoots())
        for (GameObject* object : root->GetHierarchy(includeInactive)) objects.push_back(object);
    return objects;
}
