/*
 * Saves a transform as its list of children and its local pose, and fills one again from the
 * numbered fields. The parent isn't written: on loading, each transform takes the children it
 * lists under itself. RegisterTransformSerialization ties these methods to Transform, while
 * RectTransform gets a serializer of its own.
 */
#include "serializer/engine/TransformSerialization.h"

#include "engine/Log.h"
#include "serializer/DeserializationTree.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RectTransformSerializer.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

namespace {

// Saves hold these numbers, so one that changes no longer matches what was saved under it.
enum FieldId { Children = 2, LocalPosition = 3, LocalScale = 4, LocalRotation = 5 };

// Who walks through a hierarchy trusts that it ends soon. No page or room comes near this.
constexpr int DeepestHierarchy = 500;

int CountParents(const Transform& transform) {
    int count = 0;
    for (const Transform* above = transform.GetParent(); above; above = above->GetParent()) ++count;
    return count;
}

// Counts the transform itself too: a leaf gives 1, a transform with a child and a grandchild gives
// 3. It calls itself once for each level.
int CountLevels(const Transform& transform) {
    int below = 0;
    for (const Transform* child : transform.GetChildren()) below = std::max(below, CountLevels(*child));
    return 1 + below;
}

}  // namespace

void TransformSerialization::RegisterTransformSerialization() {
    SavedForm::SetMethods<Transform, SerializeTransform, DeserializeTransform>();
    SavedForm::SetMethods<RectTransform, RectTransformSerializer::Serialize,
                          RectTransformSerializer::Deserialize>();
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<Transform>());
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<RectTransform>());
}

void TransformSerialization::SerializeTransform(Transform& transform, SerializationTree& tree) {
    tree.SerializeArrayObject(Children, transform.GetChildren());
    tree.writer.WriteVector3Field(LocalPosition, transform.GetLocalPosition());
    tree.writer.WriteVector3Field(LocalScale, transform.GetLocalScale());
    tree.writer.WriteQuaternionField(LocalRotation, transform.GetLocalRotation());
    // The game object goes in as a dependency and not as a field, so DeserializeTransform has no
    // case for it.
    tree.AddObjectDependency(AnyRef(&transform.GetGameObject()));
}

void TransformSerialization::DeserializeTransform(Transform& transform, DeserializationTree& tree, int end) {
    SerializationReader& reader = tree.reader;
    // The switch goes by number and not by position, and a field that the save lacks leaves its
    // part of the transform as it was.
    tree.ReadFields(end, [&](std::int32_t id) {
        switch (id) {
            case Children:
                DeserializeChildren(transform, tree);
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

// They keep the pose that they were saved with, whatever is known of this one yet. Only a damaged save claims
// a template.
void TransformSerialization::DeserializeChildren(Transform& transform, DeserializationTree& tree) {
    std::vector<Transform*> children = tree.DeserializeArrayObject<Transform>(
        DeserializeLoadFlags::DependencyLoad | DeserializeLoadFlags::ForceLoad);
    // Counted once, since hanging children below doesn't change what is above. With 498 parents a
    // leaf still fits (498 + 1 = 499) and makes 500 levels together with this transform; a child
    // with a child of its own is refused (498 + 2 = 500).
    int parents = CountParents(transform);
    // A missing child or a template is passed over silently and one that reaches too deep is
    // logged, but the loop goes on, so the other children are still attached.
    for (Transform* child : children)
        if (!child || tree.GetAssetDatabase().IsTemplate(child->GetGameObject()))
            continue;
        else if (parents + CountLevels(*child) >= DeepestHierarchy)
            Log::Error("What lies in " + transform.GetName() + " is too deep down", &transform);
        else
            child->SetParent(&transform, false);
}
