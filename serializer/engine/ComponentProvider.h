#pragma once
#include "serializer/InstanceProvider.h"

// Finds the place of a component on its scene object, or adds it there.
class ComponentProvider : public InstanceProvider {
public:
    bool CanProvide(const Type& type) const override;
    int Order() const override { return 50; }
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) override;
};
