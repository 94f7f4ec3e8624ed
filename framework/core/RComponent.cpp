/*
 * Writes a component reference as a number and finds the component again by that number on
 * reading. Saving refreshes the number while the component is there; loading stores the number
 * first and then asks the tree for the object.
 */
#include "framework/core/RComponent.h"

#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"

constexpr std::int32_t IdentifierField = 1;

void RComponent::Describe(Description<RComponent>& type) {
    type.SceneOnly("component", &RComponent::component)
        .SceneOnly("runtimeIdentifier", &RComponent::runtimeIdentifier);
}

// What is gone, or in another room, keeps the identifier that it had.
void RComponent::SerializeRComponent(RComponent& reference, SerializationTree& tree) {
    if (reference.component)
        reference.runtimeIdentifier =
            tree.IdentifierManager.GetUpdatedIdentifier(reference.component->GetInstanceID());
    tree.writer.WriteUIntField(IdentifierField, reference.runtimeIdentifier);
}

void RComponent::DeserializeRComponent(RComponent& reference, DeserializationTree& tree, int end) {
    tree.reader.ReadFields(end, [&](std::int32_t id) {
        if (id != IdentifierField) return;
        reference.runtimeIdentifier = tree.reader.ReadUIntField();
        // If nothing is found, the identifier read above stays, and a save without a component
        // writes it again unchanged.
        reference.component = As<Component>(
            tree.GetObjectDependency(reference.runtimeIdentifier, DeserializeLoadFlags::DependencyLoad));
    });
}
