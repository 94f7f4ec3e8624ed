/*
 * Writes a rect transform as numbered fields and puts them back through its setters. Position,
 * anchors, size and offsets describe the same rectangle in several ways, so the order of the
 * fields in the stream matters: a later setter can move what an earlier one placed. The table of
 * Vector2 views serves both directions, the other fields are handled one by one.
 */
#include "serializer/engine/RectTransformSerializer.h"

#include "serializer/DeserializationTree.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/TransformSerialization.h"

namespace {

enum FieldId {
    ChildTransforms = -2,
    ChildObjects = -1,
    LocalPosition = 1,
    LocalScale = 2,
    LocalRotation = 3,
    AnchoredPosition3D = 6
};

struct View {
    std::int32_t id;
    Vector2 (RectTransform::*get)() const;
    void (RectTransform::*set)(Vector2);
};

// Keep the rows in the order of their ids. 6 is left out as it holds a Vector3; Serialize puts it
// in front of row 7 and would not write it without that row.
constexpr View Views[] = {
    {4, &RectTransform::GetAnchorMax, &RectTransform::SetAnchorMax},
    {5, &RectTransform::GetAnchorMin, &RectTransform::SetAnchorMin},
    {7, &RectTransform::GetAnchoredPosition, &RectTransform::SetAnchoredPosition},
    {8, &RectTransform::GetSizeDelta, &RectTransform::SetSizeDelta},
    {9, &RectTransform::GetPivot, &RectTransform::SetPivot},
    {10, &RectTransform::GetOffsetMin, &RectTransform::SetOffsetMin},
    {11, &RectTransform::GetOffsetMax, &RectTransform::SetOffsetMax},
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
    for (const View& view : Views) {
        if (view.id == AnchoredPosition3D + 1)
            writer.WriteVector3Field(AnchoredPosition3D,
                                     {transform.GetAnchoredPosition(), transform.GetLocalPosition().z});
        writer.WriteVector2Field(view.id, (transform.*view.get)());
    }
    // No field above names the owner, so the tree is told of it here.
    tree.AddObjectDependency(AnyRef(&transform.GetGameObject()));
}

void RectTransformSerializer::Deserialize(RectTransform& transform, DeserializationTree& tree, int end) {
    SerializationReader& reader = tree.reader;
    tree.ReadFields(end, [&](std::int32_t id) {
        auto view = std::ranges::find(Views, id, &View::id);
        // ChildObjects, which has no case below, and unknown ids leave the lambda without anything
        // read.
        if (view != std::end(Views)) return (transform.*view->set)(reader.ReadVector2Field());
        switch (id) {
            case ChildTransforms:  // bring the child objects along
                return TransformSerialization::DeserializeChildren(transform, tree);
            case LocalPosition:
                return transform.SetLocalPosition(reader.ReadVector3Field());
            case LocalScale:
                return transform.SetLocalScale(reader.ReadVector3Field());
            case LocalRotation:
                return transform.SetLocalRotation(reader.ReadQuaternionField());
            case AnchoredPosition3D:
                Vector3 position = reader.ReadVector3Field();
                // This call is for z, which the anchored position lacks. From (10, 20, 5) it also
                // takes 10 and 20 as local x and y, which the next call puts right, so the two
                // can't be swapped.
                transform.SetLocalPosition(position);
                return transform.SetAnchoredPosition(position);
        }
    });
}
