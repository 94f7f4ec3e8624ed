/*
 * Saves the state of a scene object as numbered fields, leaving out what has its usual value, and
 * restores it. The transform is written as a reference, and all components are added as
 * dependencies so that they get records too. On loading, fields are applied as they come, but
 * whether the object is active is settled only after the last one.
 */
#include "serializer/engine/GameObjectSerialization.h"

#include "engine/objects/Transform.h"
#include "serializer/DeserializationTree.h"
#include "serializer/SerializationTree.h"

namespace {

// These numbers stand in the records, so a changed one would make existing saves unreadable or
// misread.
enum FieldId { Tag = 2, Inactive = 3, HideFlags = 4, Layer = 5, Static = 6, FirstComponent = 7 };

// Switches an object on when everything was loaded.
class GameObjectEnabler : public DeserializeComplete {
public:
    explicit GameObjectEnabler(GameObject& gameObject) : gameObject(&gameObject) {}
    void CompletedDeserialize() override {
        // The object may have been destroyed before loading completed.
        if (gameObject) gameObject->SetActive(true);
    }

private:
    Ref<GameObject> gameObject;
};

}  // namespace

void GameObjectSerialization::RegisterGameObjectSerialization() {
    SavedForm::SetMethods<GameObject, SerializeGameObject, DeserializeGameObject>();
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<GameObject>());
}

void GameObjectSerialization::SerializeGameObject(GameObject& object, SerializationTree& tree) {
    SerializationWriter& writer = tree.writer;
    if (object.tag != "Untagged") tree.Attempt([&] { writer.WriteStringField(Tag, object.tag); });
    // Only the presence of this field counts: the reader never looks at its value.
    if (!object.IsActive()) writer.WriteBoolField(Inactive, false);
    if (object.GetHideFlags() != 0) writer.WriteIntField(HideFlags, object.GetHideFlags());
    if (object.layer != 0) writer.WriteByteField(Layer, static_cast<std::uint8_t>(object.layer));
    if (object.isStatic) writer.WriteBoolField(Static, true);
    tree.SerializeObject(FirstComponent, AnyRef(&object.GetTransform()));
    tree.AddObjectDependencys(object.GetComponents());
}

void GameObjectSerialization::DeserializeGameObject(GameObject& object, DeserializationTree& tree, int end) {
    SerializationReader& reader = tree.reader;
    // Must be noted before the fields are read; it tells whether the provider made the object as
    // an inactive root.
    bool wasMadeInactive = !object.IsActive(), isSavedInactive = false;
    tree.ReadFields(end, [&](std::int32_t id) {
        switch (id) {
            case Tag:
                object.tag = reader.ReadStringField();
                break;
            case Inactive:
                isSavedInactive = true;
                break;
            case HideFlags:
                object.SetHideFlags(reader.ReadIntField());
                break;
            case Layer:
                object.layer = reader.ReadByteField();
                break;
            case Static:
                object.isStatic = reader.ReadBoolField();
                break;
            case FirstComponent:
                // ForceLoad matters here: with it, the component provider may load the owner
                // instead of only looking for it.
                tree.DeserializeObject<Transform>(DeserializeLoadFlags::DependencyLoad |
                                                  DeserializeLoadFlags::ForceLoad);
                break;
        }
    });
    // Saved as inactive, the object stays off. Otherwise a root that was made inactive is switched
    // on once everything is loaded, and any other object is left as it is.
    if (isSavedInactive)
        object.SetActive(false);
    else if (wasMadeInactive)
        tree.WhenCompletedDeserialization(std::make_unique<GameObjectEnabler>(object));
}
