#include "serializer/engine/RectTransformSerializer.h"

#include "serializer/DeserializationTree.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/TransformSerialization.h"

namespace {

enum FieldId {
    ChildTransforms = -2,
    ChildObjects = -1,
    LocalPosition = 1,
    LocalScale,
    LocalRotation,
    AnchorMax,
    AnchorMin,
    AnchoredPosition3D,
    AnchoredPosition,
    SizeDelta,
    Pivot,
    OffsetMin,
    OffsetMax
};

}  // namespace

void RectTransformSerializer::Serialize(RectTransform& transform, SerializationTree& tree) {
    SerializationWriter& writer = tree.writer;
    std::vector<GameObject*> children;
    for (Transform* child : transform.GetChildren()) children.push_back(&child->GetGameObject());
    tree.SerializeArrayObject(ChildObjects, children);
    tree.SerializeArrayObject(ChildTransforms, transform.GetChildren());
    writer.WriteVector3Field(LocalPosition, transform.GetLocalPosition());
    writer.WriteVector3Field(LocalScale, transform.GetLocalScale());
    writer.WriteQuaternionField(LocalRotation, transform.GetLocalRotation());
    writer.WriteVector2Field(AnchorMax, transform.GetAnchorMax());
    writer.WriteVector2Field(AnchorMin, transform.GetAnchorMin());
    writer.WriteVector3Field(AnchoredPosition3D,
                             {transform.GetAnchoredPosition(), transform.GetLocalPosition().z});
    writer.WriteVector2Field(AnchoredPosition, transform.GetAnchoredPosition());
    writer.WriteVector2Field(SizeDelta, transform.GetSizeDelta());
    writer.WriteVector2Field(Pivot, transform.GetPivot());
    writer.WriteVector2Field(OffsetMin, transform.GetOffsetMin());
    writer.WriteVector2Field(OffsetMax, transform.GetOffsetMax());
    tree.AddObjectDependency(AnyRef(&transform.GetGameObject()));
}

void RectTransformSerializer::Deserialize(RectTransform& transform, DeserializationTree& tree, int end) {
    SerializationReader& reader = tree.reader;
    reader.ReadFields(end, [&](std::int32_t id) {
        switch (id) {
            case ChildTransforms:  // bring the child objects along
                return TransformSerialization::DeserializeChildren(transform, tree);
            case LocalPosition:
                return transform.SetLocalPosition(reader.ReadVector3Field());
            case LocalScale:
                return transform.SetLocalScale(reader.ReadVector3Field());
            case LocalRotation:
                return transform.SetLocalRotation(reader.ReadQuaternionField());
            case AnchorMax:
                return transform.SetAnchorMax(reader.ReadVector2Field());
            case AnchorMin:
                return transform.SetAnchorMin(reader.ReadVector2Field());
            case AnchoredPosition3D: {
                Vector3 position = reader.ReadVector3Field();
                transform.SetLocalPosition(position);
                return transform.SetAnchoredPosition(position);
            }
            case AnchoredPosition:
                return transform.SetAnchoredPosition(reader.ReadVector2Field());
            case SizeDelta:
                return transform.SetSizeDelta(reader.ReadVector2Field());
            case Pivot:
                return transform.SetPivot(reader.ReadVector2Field());
            case OffsetMin:
                return transform.SetOffsetMin(reader.ReadVector2Field());
            case OffsetMax:
                return transform.SetOffsetMax(reader.ReadVector2Field());
        }
    });
}
