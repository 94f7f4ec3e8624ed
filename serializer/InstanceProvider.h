#pragma once
#include "engine/objects/Object.h"

class DeserializationTree;
class SerializationTree;

// Why an object is loaded. The flags reach its provider unchanged.
struct DeserializeLoadFlags {
    enum : int {
        DoNotLoad = 1,       // only if an earlier load made it
        RootObjectLoad = 2,  // somebody asked for it, or for all of its type
        DependencyLoad = 4,  // something refers to it
        ForceLoad = 8,       // along with what it belongs to
    };
};

// Makes the objects of some types when they are loaded, or finds them. For that it keeps a small header in
// their records, in front of the fields.
class InstanceProvider {
public:
    struct Instance {
        Object* object = nullptr;
        bool shouldDeserialize = true;  // the fields follow
        std::uint32_t waitsFor = 0;     // it belongs to the object of this record, which is not there yet
    };

    virtual ~InstanceProvider() = default;
    virtual bool CanProvide(const Type& type) const = 0;
    virtual int Order() const = 0;  // lower is asked first
    // Reads exactly what SetupInstance wrote.
    virtual Instance GetInstance(DeserializationTree& tree, const Type& type, std::uint32_t runtimeIdentifier,
                                 int flags) = 0;
    // Writes the header, and tells whether the fields are to follow.
    virtual bool SetupInstance(Object& object, std::uint32_t runtimeIdentifier, SerializationTree& tree) = 0;
};
