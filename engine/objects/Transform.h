#pragma once
#include "engine/math/Affine.h"
#include "engine/objects/Component.h"

// Where an object is, seen from its parent, and what hangs below it.
class Transform : public Component {
public:
    static void Describe(Description<Transform>& type);
    void OnAfterDeserialize() { Moved(); }

    Vector3 GetLocalPosition() const { return localPosition; }
    Quaternion GetLocalRotation() const { return localRotation; }
    Vector3 GetLocalScale() const { return localScale; }
    float GetLocalAngle() const { return localRotation.AngleZ(); }
    virtual void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalScale(Vector3 scale);
    void SetLocalAngle(float degrees) { SetLocalRotation(Quaternion::AboutZ(degrees)); }

    Vector3 GetPosition() const { return GetMatrix().translation; }
    Quaternion GetRotation() const;
    Vector3 GetLossyScale() const;  // in the world, as far as three numbers can tell it
    float GetAngle() const { return GetRotation().AngleZ(); }
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);
    void SetAngle(float degrees) { SetRotation(Quaternion::AboutZ(degrees)); }

    const Affine& GetMatrix() const;  // from here to the world
    Vector3 TransformPoint(Vector3 local) const { return GetMatrix() * local; }
    Vector3 InverseTransformPoint(Vector3 world) const;

    Transform* GetParent() const { return parent; }
    // Appends it as the last child. Unless told otherwise it stays where it is in the world.
    // A parent that lies below this object is refused.
    bool SetParent(Transform* newParent, bool worldPoseStays = true);
    bool IsChildOf(const Transform& other) const;  // or the other itself
    const std::vector<Transform*>& GetChildren() const { return children; }
    int GetSiblingIndex() const;
    void SetSiblingIndex(int index);
    Transform* Find(std::string_view path) const;  // names below this one, joined by slashes
    static Transform* Find(const std::vector<Transform*>& among, std::string_view path);

    int hierarchyCapacity = 0;

    // Rises when any object gets another place among the others: the order of drawing follows.
    static inline unsigned hierarchyChanges = 0;

    // Physics bodies follow their transform.
    // One that is watched tells when its place in the world may have changed.
    static inline void (*onMoved)(Transform& moved) = nullptr;
    bool isWatched = false;

protected:
    virtual void Lay() {}  // where its place depends on the parent's size

private:
    friend class GameObject;
    friend class RectTransform;

    void TakePlaceOf(Transform& other);
    void Moved();
    std::vector<Transform*>& Siblings() const;
    Vector3 ToLocal(Vector3 world) const;      // through all parents, down to here
    Vector3 ToLocalAxis(Vector3 world) const;  // the same without positions

    Vector3 localPosition, localScale{1, 1, 1};
    Quaternion localRotation;
    Transform* parent = nullptr;
    std::vector<Transform*> children;
    mutable Affine matrix;
    mutable bool isMatrixValid = false;
};
