/*
 * Holds the tree of transforms and converts between a parent's view and the world. The world
 * matrix is worked out when asked for, parents first, and kept until Moved marks it stale, so a
 * setter writes its local value and then calls Moved. Changes of parent or order also raise
 * hierarchyChanges. A child stands in its parent's list and a root in its scene's, and Siblings
 * picks the list by the parent pointer.
 */
#include "engine/objects/Transform.h"

#include <utility>

#include "engine/objects/Lifecycle.h"
#include "engine/objects/Scene.h"

namespace {

// A mirrored scale turns the rotations below it the other way round.
Quaternion Mirrored(Vector3 scale, Quaternion r) {
    // Only the signs count. With a scale of (-2, 1, 1) the y and z parts change sign, so 30
    // degrees about z become -30; with both x and y mirrored, a turn about z stays.
    float x = std::copysign(1.0f, scale.x), y = std::copysign(1.0f, scale.y),
          z = std::copysign(1.0f, scale.z);
    return {y * z * r.x, x * z * r.y, x * y * r.z, r.w};
}

// What was shrunk to nothing can't be enlarged again: it keeps its size.
Vector3 SafeDivide(Vector3 v, Vector3 by) {
    return {v.x / (by.x == 0 ? 1 : by.x), v.y / (by.y == 0 ? 1 : by.y), v.z / (by.z == 0 ? 1 : by.z)};
}

}  // namespace

void Transform::Describe(Description<Transform>& type) {
    type.Extends<Component>()
        .SceneOnly("localPosition", &Transform::localPosition)
        .SceneOnly("localRotation", &Transform::localRotation)
        .SceneOnly("localScale", &Transform::localScale);
}

void Transform::SetLocalPosition(Vector3 position) {
    localPosition = position;
    Moved();
}
void Transform::SetLocalRotation(Quaternion rotation) {
    localRotation = rotation.Normalized();
    Moved();
}
void Transform::SetLocalScale(Vector3 scale) {
    localScale = scale;
    Moved();
}

// Goes up from the parent. Below a parent turned by 90 degrees about z and mirrored in x, a local
// 30 gives 90 - 30 = 60.
Quaternion Transform::GetRotation() const {
    Quaternion rotation = localRotation;
    for (const Transform* above = parent; above; above = above->parent)
        rotation = above->localRotation * Mirrored(above->localScale, rotation);
    return rotation;
}

Vector3 Transform::GetLossyScale() const {
    const Affine& world = GetMatrix();
    // With the rotation taken out, the scale is left on the diagonal; slant from unevenly scaled
    // parents is dropped.
    Quaternion back = GetRotation().Inverse();
    return {(back * world.x).x, (back * world.y).y, (back * world.z).z};
}

void Transform::SetPosition(Vector3 position) {
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

// The way of GetRotation backwards, from the topmost parent down: in its example 60 - 90 = -30,
// which the mirror turns into the local 30.
void Transform::SetRotation(Quaternion rotation) {
    std::vector<const Transform*> above;
    for (const Transform* t = parent; t; t = t->parent) above.push_back(t);
    for (auto t = above.rbegin(); t != above.rend(); ++t)
        rotation = Mirrored((*t)->localScale, (*t)->localRotation.Inverse() * rotation);
    SetLocalRotation(rotation);
}

const Affine& Transform::GetMatrix() const {
    if (!isMatrixValid) {
        matrix = Affine::Of(localPosition, localRotation, localScale);
        if (parent) matrix = parent->GetMatrix() * matrix;
        isMatrixValid = true;
    }
    return matrix;
}

Vector3 Transform::InverseTransformPoint(Vector3 world) const { return ToLocal(world); }

Vector3 Transform::ToLocal(Vector3 world) const {
    // The parents' steps are undone first, then position, rotation and scale: at position 10 with
    // scale 2, a world 14 becomes 4 and then 2.
    Vector3 point = parent ? parent->ToLocal(world) : world;
    return SafeDivide(localRotation.Inverse() * (point - localPosition), localScale);
}

Vector3 Transform::ToLocalAxis(Vector3 world) const {
    Vector3 axis = parent ? parent->ToLocalAxis(world) : world;
    return SafeDivide(localRotation.Inverse() * axis, localScale);
}

bool Transform::IsChildOf(const Transform& other) const {
    const Transform* t = this;
    while (t && t != &other) t = t->parent;
    return t;
}

std::vector<Transform*>& Transform::Siblings() const {
    return parent ? parent->children : GetGameObject().scene->roots;
}

bool Transform::SetParent(Transform* newParent, bool worldPoseStays) {
    if (newParent == parent) return true;
    // IsChildOf also holds for the object itself, so it can't become its own parent.
    if (newParent && newParent->IsChildOf(*this)) return false;
    if (!GetHandle().IsAlive() || (newParent && !newParent->GetHandle().IsAlive())) return false;
    // Both are asked again after Refresh, by when either may be gone.
    Ref<Transform> self = this, oldParent = parent;
    Affine world = worldPoseStays ? GetMatrix() : Affine();
    Quaternion rotation = worldPoseStays ? GetRotation() : Quaternion();
    GameObject& object = GetGameObject();
    Scene* scene = object.GetScene();

    std::vector<Transform*>& siblings = Siblings();  // what was just made stands at their end
    siblings.erase(std::prev(std::find(siblings.rbegin(), siblings.rend(), this).base()));
    parent = newParent;
    object.scene = newParent ? nullptr : scene;
    Siblings().push_back(this);
    ++hierarchyChanges;

    if (worldPoseStays) {
        SetPosition(world.translation);
        SetRotation(rotation);
        // The scale comes from the old world axes, seen with the new parent and rotation: a size
        // of 1 below a parent of scale 2 becomes 0.5.
        auto axis = [&](Vector3 v) {
            return localRotation.Inverse() * (parent ? parent->ToLocalAxis(v) : v);
        };
        localScale = {axis(world.x).x, axis(world.y).y, axis(world.z).z};
    }
    Lay();
    Moved();
    Lifecycle::Refresh(object);
    Lifecycle::ChildrenChanged(oldParent);
    if (self) Lifecycle::ChildrenChanged(parent);
    return true;
}

void Transform::TakePlaceOf(Transform& other) {
    // Comes before other.parent is cleared, since Siblings reads it; the index among the siblings
    // stays the same.
    std::ranges::replace(other.Siblings(), &other, this);
    parent = std::exchange(other.parent, nullptr);
    children = std::exchange(other.children, {});
    for (Transform* child : children) child->parent = this;
    localRotation = other.localRotation;
    localScale = other.localScale;
    hierarchyCapacity = other.hierarchyCapacity;
    isWatched = std::exchange(other.isWatched, false);
    SetLocalPosition(other.localPosition);
    Lay();
    ++hierarchyChanges;
}

int Transform::GetSiblingIndex() const {
    return static_cast<int>(std::ranges::find(Siblings(), this) - Siblings().begin());
}

void Transform::SetSiblingIndex(int index) {
    std::vector<Transform*>& siblings = Siblings();
    if (std::erase(siblings, this) == 0) return;  // it was destroyed
    // The index counts without this one: moving A to 1 in A, B, C gives B, A, C.
    siblings.insert(siblings.begin() + std::clamp<int>(index, 0, static_cast<int>(siblings.size())), this);
    ++hierarchyChanges;
    Lifecycle::ChildrenChanged(parent);
}

Transform* Transform::Find(std::string_view path) const { return Find(children, path); }

Transform* Transform::Find(const std::vector<Transform*>& among, std::string_view path) {
    std::string_view first = path.substr(0, path.find('/'));
    // Of several children with the same name, the next is tried when the rest of the path isn't
    // below the first.
    for (Transform* child : among)
        if (child->GetName() == first) {
            if (first.size() == path.size()) return child;
            if (Transform* found = child->Find(path.substr(first.size() + 1))) return found;
        }
    return nullptr;
}

void Transform::Moved() {
    if (!isMatrixValid) return;  // everything below knows already
    // Marked before the call, so that onMoved can ask for the new matrix. It isn't called again
    // until somebody has asked.
    isMatrixValid = false;
    if (isWatched) onMoved(*this);
    for (Transform* child : children) child->Moved();
}
