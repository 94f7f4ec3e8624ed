#include "serializer/engine/TransformSerialization.h"

#include "engine/Log.h"
#include "serializer/DeserializationTree.h"
#include "serializer/SerializationTree.h"

namespace {

enum FieldId { Children = 2, LocalPosition = 3, LocalScale = 4, LocalRotation = 5 };

}  // namespace

void TransformSerialization::RegisterTransformSerialization() {
    SavedForm::SetMethods<Transform, SerializeTransform, DeserializeTransform>();
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<Transform>());
}

void TransformSerialization::SerializeTransform(Transform& transform, SerializationTree& tree) {
    tree.SerializeArrayObject(Children, transform.GetChildren());
    tree.writer.WriteVector3Field(LocalPosition, transform.GetLocalPosition());
    tree.writer.WriteVector3Field(LocalScale, transform.GetLocalScale());
    tree.writer.WriteQuaternionField(LocalRotation, transform.GetLocalRotation());
    tree.AddObjectDependency(AnyRef(&transform.GetGameObject()));
}

void TransformSerialization::DeserializeTransform(Transform& transform, DeserializationTree& tree, int end) {
    SerializationReader& reader = tree.reader;
    reader.ReadFields(end, [&](std::int32_t id) {
        switch (id) {
            case Children:
                for (Transform* child : tree.DeserializeArrayObject<Transform>(
                         DeserializeLoadFlags::DependencyLoad | DeserializeLoadFlags::ForceLoad))
                    if (child) child->SetParent(&transform, false);  // its local pose is what was saved
                break;
            case LocalPosition:
                transform.SetLocalPosition(reader.ReadVector3Field());
                break;
            case LocalScale:
                transform.SetLocalScale(reader.ReadVector3Field());
                break;
            case LocalRotation:
                transform.SetLocalRotation(reader.ReadQuaternionField());
                break;
        }
    });
}
