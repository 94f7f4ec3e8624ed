/*
 * Registers serializers for the saved types, then collects those of the final types they refer to.
 * The collected list is shared by the whole program and handed out by reference.
 */
#include "serializer/SerializerMethodsAndroid.h"

#include <algorithm>

#include "serializer/SavedTypes.h"

static SerializerMethodsAndroid::Cache _serializeDataCache;

void SerializerMethodsAndroid::RegisterSerializers() {
    for (const Type* type : SavedTypes::All())
        SerializationMappings::RegisterObjectSerializeDeserializeMethods(*type);
}

void SerializerMethodsAndroid::InitializeCache() {
    std::vector<const SavedForm*> seen;
    for (const Type* type : SavedTypes::All())
        SavedForm::Of(*type).ForEachReferred(seen, [](const Type& referred) {
            // A field of a type that is not final may hold a derived one, so such types are left
            // out.
            const SerializationMappings::SerializeData* data =
                referred.isFinal ? SerializationMappings::GetObjectSerializer(referred) : nullptr;
            // Each serializer enters once, at its first mention.
            if (data && std::ranges::count(_serializeDataCache, data) == 0)
                _serializeDataCache.push_back(data);
        });
}

const SerializerMethodsAndroid::Cache& SerializerMethodsAndroid::GetCache() { return _serializeDataCache; }
