#pragma once
#include "engine/objects/Component.h"

class DeserializationTree;
class SerializationTree;

// A reference to a component that outlives a room save, also when the component lies in a room that is not
// open.
class RComponent {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.RComponent"};
    static void Describe(Description<RComponent>& type);
    static void SerializeRComponent(RComponent& reference, SerializationTree& tree);
    static void DeserializeRComponent(RComponent& reference, DeserializationTree& tree, int end);

    bool HasIdentifier() const { return component || runtimeIdentifier != 0; }
    Component* GetStoredComponent() const { return component; }
    std::uint32_t GetRuntimeIdentifier() const { return runtimeIdentifier; }
    // In a room that was open before the reference was read.
    void Find(Component& living) { component = &living; }
    void SetStoredComponent(Component* newComponent) {
        component = newComponent;
        runtimeIdentifier = 0;  // the next save finds it out
    }

private:
    std::uint32_t runtimeIdentifier = 0;
    Ref<Component> component;
};
