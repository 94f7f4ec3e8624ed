#include "engine/objects/Transform.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CapsuleCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/physics/EdgeCollider2D.h"
#include "engine/physics/HingeJoint2D.h"
#include "engine/physics/Physics2D.h"
#include "engine/physics/PolygonCollider2D.h"

// Nothing moves or is found yet.
void Collider2D::OnEnabled() {}
void Collider2D::OnDisabled() {}
void Collider2D::Changed() {}
Rect Collider2D::GetBounds() const { return {}; }
Rigidbody2D* Collider2D::GetAttachedRigidbody() const {
    return GetGameObject().GetComponentInParent<Rigidbody2D>(true);
}
bool Collider2D::OverlapPoint(Vector2) const { return false; }
void BoxCollider2D::Trace(const Affine&, std::vector<Convex>&) const {}
void CircleCollider2D::Trace(const Affine&, std::vector<Convex>&) const {}
void CapsuleCollider2D::Trace(const Affine&, std::vector<Convex>&) const {}
void EdgeCollider2D::Trace(const Affine&, std::vector<Convex>&) const {}
void EdgeCollider2D::SetPoints(Array<Vector2> newPoints) { points = std::move(newPoints); }
void PolygonCollider2D::Trace(const Affine&, std::vector<Convex>&) const {}
void PolygonCollider2D::SetPoints(Array<Vector2> newPoints) { points = std::move(newPoints); }
void PolygonCollider2D::OnAfterDeserialize() {}
void HingeJoint2D::OnEnabled() {}
void HingeJoint2D::OnDisabled() {}
void HingeJoint2D::OnAfterDeserialize() {}
void Rigidbody2D::OnEnabled() {}
void Rigidbody2D::OnDisabled() {}
void Rigidbody2D::OnBeforeSerialize() {}
void Rigidbody2D::OnAfterDeserialize() {}
void Rigidbody2D::SetBodyType(BodyType type) { bodyType = type; }
void Rigidbody2D::SetSimulated(bool simulate) { simulated = simulate; }
bool Rigidbody2D::IsAwake() const { return false; }
Vector2 Rigidbody2D::GetVelocity() const { return {}; }
void Rigidbody2D::SetVelocity(Vector2) {}
float Rigidbody2D::GetAngularVelocity() const { return 0; }
void Rigidbody2D::SetAngularVelocity(float) {}
void Rigidbody2D::AddForce(Vector2, ForceMode) {}
void Rigidbody2D::AddTorque(float, ForceMode) {}
float Rigidbody2D::GetMass() const { return mass; }
void Rigidbody2D::SetMass(float newMass) { mass = newMass; }
void Rigidbody2D::SetAutoMass(bool automatic) { useAutoMass = automatic; }
void Rigidbody2D::SetGravityScale(float scale) { gravityScale = scale; }
void Rigidbody2D::SetLinearDrag(float drag) { linearDrag = drag; }
void Rigidbody2D::SetAngularDrag(float drag) { angularDrag = drag; }
void Rigidbody2D::SetConstraints(int newConstraints) { constraints = newConstraints; }
void Rigidbody2D::SetCollisionDetection(CollisionDetection detection) { collisionDetection = detection; }
void Physics2D::Step(float) {}
QueryFilter QueryFilter::CollidingWith(const Collider2D&, bool triggers) { return {Layers::All, triggers}; }
Hits<Collider2D*> Physics2D::OverlapPoint(Vector2, QueryFilter) { return {}; }
Hits<Collider2D*> Physics2D::OverlapCircle(Vector2, float, QueryFilter) { return {}; }
Hits<Collider2D*> Physics2D::OverlapBox(Vector2, Vector2, float, QueryFilter) { return {}; }
Hits<Collider2D*> Physics2D::OverlapCollider(const Collider2D&, QueryFilter) { return {}; }
Hits<RayHit2D> Physics2D::Raycast(Vector2, Vector2, QueryFilter, float) { return {}; }
Hits<RayHit2D> Physics2D::CastCircle(Vector2, float, Vector2, QueryFilter, float) { return {}; }
Hits<RayHit2D> Physics2D::CastBox(Vector2, Vector2, float, Vector2, QueryFilter, float) { return {}; }
Hits<RayHit2D> Physics2D::CastCollider(const Collider2D&, Vector2, QueryFilter, float) { return {}; }
ColliderDistance2D Physics2D::Distance(const Collider2D&, const Collider2D&) { return {}; }
void Physics2D::IgnoreCollision(Collider2D&, Collider2D&, bool) {}
bool Physics2D::GetIgnoreCollision(const Collider2D&, const Collider2D&) { return false; }
