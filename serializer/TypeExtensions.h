#pragma once
#include <string>

#include "engine/types/Types.h"

// Types as stored data and generated names know them.
class TypeExtensions {
public:
    static std::int64_t GetTypeID(const Type& type);  // 0 for one that was not registered
    static const Type* GetTypeFromID(std::int64_t typeID) { return Types::Find(typeID); }

    static std::string FullNameSafeFormat(const Type& type);  // fit for a part of an identifier
    static std::string FullNameNiceFormat(const Type& type);
    static std::string FullNameNiceFormatAndNamespace(const Type& type);
    static bool CanGenerateSerializer(const Type& type);
};
