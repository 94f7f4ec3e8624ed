#pragma once
#include "engine/objects/Component.h"
#include "engine/physics/Convex.h"
#include "engine/physics/PhysicsMaterial2D.h"

class Rigidbody2D;
class b2Body;
class b2Fixture;

// The outline in which an object touches others and is found. It belongs to the nearest rigid body on its
// object or above; without one it is a fixed part of the world.
class Collider2D : public Component {
public:
    // Each kind of collider numbers all its saved fields itself.
    static void Describe(Description<Collider2D>& type) { type.Extends<Component>(); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnAfterDeserialize() { Changed(); }

    // Its shape in the world, in convex pieces, also while it is switched off. None of what shrank to
    // nothing.
    std::vector<Convex> GetOutline() const;
    Rect GetBounds() const;  // the upright box around it, without the edge radius
    Rigidbody2D* GetAttachedRigidbody() const;
    bool OverlapPoint(Vector2 worldPoint) const;

    bool IsTrigger() const { return isTrigger; }  // touches others without pushing them
    void SetTrigger(bool trigger) { Set(isTrigger, trigger); }
    Vector2 GetOffset() const { return offset; }
    void SetOffset(Vector2 newOffset) { Set(offset, newOffset); }
    PhysicsMaterial2D* GetSharedMaterial() const { return sharedMaterial; }
    void SetSharedMaterial(PhysicsMaterial2D* material) { sharedMaterial = material; }
    virtual float GetEdgeRadius() const { return 0; }

protected:
    // Adds its pieces as the matrix carries them.
    virtual void Trace(const Affine& matrix, std::vector<Convex>& pieces) const = 0;
    void Changed();
    template <class T>
    void Set(T& field, const T& value) {
        if (field == value) return;
        field = value;
        Changed();
    }

    Ref<PhysicsMaterial2D> sharedMaterial;
    bool isTrigger = false, usedByEffector = false;
    Vector2 offset;

private:
    friend class Contacts;
    friend class Physics2D;
    friend class Rigidbody2D;
    friend class Solver;

    struct Piece {
        Convex shape;  // seen from the body
        b2Fixture* fixture;
    };

    // What the solver knows of it.
    void Reshape();
    void MoveIn();
    void Leave();
    void Clear();
    void Add(const Convex& shape);
    bool Adjust(const std::vector<Convex>& outline);
    Rect Measure() const;

    std::vector<Piece> pieces;
    b2Body* body = nullptr;
    bool isPresent = false, isChanged = false;

    std::vector<Ref<Collider2D>> ignored;  // never collides with these

    mutable Rect bounds;
    mutable Affine measuredAt;
    mutable bool areBoundsKnown = false;
};
