#pragma once
#include "serializer/InstanceProvider.h"

class SerializationReader;

// Finds the place of a component on its scene object, or adds it there.
class ComponentProvider : public InstanceProvider {
public:
    bool CanProvide(const Type& type) const override;
    int Order() const override { return 50; }
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) override;

    // Whose it is, from the header of a record that nobody loads. None for a template's.
    static std::optional<std::uint32_t> ReadOwner(SerializationReader& reader);
};
