#pragma once
#include "serializer/SerializationMappings.h"

// The types that saves keep field by field, as their descriptions say.
class SerializerMethodsAndroid {
public:
    static void RegisterSerializers();
    // Once all are registered.
    static void InitializeCache();

    // Those from which none derives, and to which saved fields refer, in the order in which they do. What is
    // behind such a field is known without looking.
    using Cache = std::vector<const SerializationMappings::SerializeData*>;
    static const Cache& GetCache();
};
