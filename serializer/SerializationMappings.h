#pragma once
#include "serializer/InstanceProvider.h"
#include "serializer/SavedForm.h"

// The types whose objects get records in saves. Each stands for itself alone: a type that derives from a
// registered one is not saved unless it is registered too.
class SerializationMappings {
public:
    struct SerializeData {
        const Type* type = nullptr;
        std::int64_t typeId = 0;  // what stands in its records
        InstanceProvider* instanceProvider = nullptr;
        const SavedForm* form = nullptr;  // none: its records hold only what the provider writes
    };

    // Registers all types, once. From then on none is added. What knows them all lies above, in
    // engine/Initialize.cpp.
    static void Initialize();

    static const SerializeData* GetObjectSerializer(const Type& type);
    static const SerializeData* GetObjectDeserializer(std::int64_t typeId);

    // False where saves leave out all that scene files tell of such an object.
    static bool KeepsFields(const Type& type);

    static void RegisterObjectSerializeDeserializeMethods(const Type& type);
    static void RegisterProviderOnlyType(const Type& type);

private:
    static bool IsClosed();
    static void Close(std::vector<InstanceProvider*> providers);  // each type gets the first that takes it
};
