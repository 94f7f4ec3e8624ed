#pragma once
#include "serializer/InstanceProvider.h"

class SerializationReader;

// Makes scene objects anew, by their names.
class GameObjectProvider : public InstanceProvider {
public:
    bool CanProvide(const Type& type) const override;
    int Order() const override { return 1; }
    Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                         int flags) override;
    bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) override;

    // From the header of a record that nobody loads. None for a template's.
    static std::optional<std::string> ReadName(SerializationReader& reader);
};
