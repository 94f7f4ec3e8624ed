/*
 * Registers the engine's types for saving. Nearly all are written and read field by field as their
 * saved form describes; bodies need a correction after writing and hinges some preparation before
 * reading. Both exceptions still use the saved form for the actual fields and only work around it.
 */
#include "serializer/engine/EngineComponentSerializers.h"

#include "engine/animation/Animator.h"
#include "engine/drawing/LineRenderer.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteMask.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextMesh.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CapsuleCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/physics/EdgeCollider2D.h"
#include "engine/physics/Effectors2D.h"
#include "engine/physics/HingeJoint2D.h"
#include "engine/physics/PolygonCollider2D.h"
#include "engine/sound/AudioSource.h"
#include "serializer/DeserializationTree.h"
#include "serializer/SerializationTree.h"

namespace {

// Saves know no static bodies: they come back as kinematic ones, which stand as still.
void SerializeBody(Rigidbody2D& body, SerializationTree& tree) {
    constexpr int FieldHead = 8;
    // Taken before the fields are written, because the value is patched afterwards. This holds
    // only while the body type is the first field and 8 bytes precede its value.
    int bodyType = tree.writer.GetPosition() + FieldHead;
    SavedForm::Of(body.GetType()).WriteFields(&body, tree);
    if (body.GetBodyType() == BodyType::Static)
        tree.writer.WriteIntAt(bodyType, static_cast<std::int32_t>(BodyType::Kinematic));
}

// A motor and limits are whole: what a record lacks of them is off. An unbreakable joint does not make
// another one so.
void DeserializeHinge(HingeJoint2D& joint, DeserializationTree& tree, int end) {
    // Without an object in the record the joint keeps all it has, motor and limits included.
    if (!tree.reader.InObject(end)) return;
    // Cleared first, because fields that the record lacks are not touched by reading: a motor that
    // was on would otherwise stay on.
    joint.useMotor = joint.useLimits = false;
    joint.motorSpeed = joint.maxMotorTorque = joint.lowerAngle = joint.upperAngle = 0;
    float breakForce = joint.breakForce, breakTorque = joint.breakTorque;
    SavedForm::Of(joint.GetType()).ReadFields(&joint, tree, end);
    // With 500 on the joint, a saved 300 replaces it, while a saved Unbreakable leaves the 500.
    if (joint.breakForce == Unbreakable) joint.breakForce = breakForce;
    if (joint.breakTorque == Unbreakable) joint.breakTorque = breakTorque;
}

template <class... All>
void Register() {
    (SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<All>()), ...);
}

}  // namespace

void EngineComponentSerializers::RegisterSerializers() {
    // A nullptr means no special method for that direction: bodies are special only in writing,
    // hinges only in reading.
    SavedForm::SetMethods<Rigidbody2D, SerializeBody, nullptr>();
    SavedForm::SetMethods<HingeJoint2D, nullptr, DeserializeHinge>();
    // clang-format off
    Register<
        BoxCollider2D,
        CapsuleCollider2D,
        CircleCollider2D,
        EdgeCollider2D,
        PolygonCollider2D,
        PhysicsMaterial2D,
        Rigidbody2D,
        DistanceJoint2D,
        HingeJoint2D,
        TargetJoint2D,
        AreaEffector2D,
        SurfaceEffector2D,
        SpriteRenderer,
        SpriteMask,
        MeshRenderer,
        LineRenderer,
        SortingGroup,
        TextMesh,
        AudioSource,
        Animator
        >();
    // clang-format on
}
