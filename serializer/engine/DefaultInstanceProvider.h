/*
 * Accepts every type, so it must be asked after the choosier providers. It makes a new object, or
 * gives null where the type has no make function.
 */
#pragma once
#include "serializer/InstanceProvider.h"

// Makes whatever nobody else provides.
class DefaultInstanceProvider : public InstanceProvider {
public:
    bool CanProvide(const Type&) const override { return true; }
    int Order() const override { return 999; }
    Instance GetInstance(DeserializationTree&, const Type& type, std::uint32_t, int) override {
        return {type.make ? Objects::Make(type) : nullptr};
    }
    bool SetupInstance(Object&, std::uint32_t, SerializationTree&) override { return true; }
};
