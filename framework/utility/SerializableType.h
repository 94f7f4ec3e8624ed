#pragma once
#include "engine/types/Types.h"

// A type that is remembered by its identifier, so that it can be saved.
class SerializableType {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "SerializableType"};
    static void Describe(Description<SerializableType>& type) {
        type.Saved("_typeId", &SerializableType::_typeId);
    }
    static void FromShort(WrittenValue& value);

    SerializableType(const Type* type = nullptr) : _typeId(type ? type->name.Id() : 0) {}
    operator const Type*() const { return Types::Find(_typeId); }  // none when there is no such type

private:
    std::int64_t _typeId = 0;
};
