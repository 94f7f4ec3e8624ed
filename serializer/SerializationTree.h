#pragma once
#include "serializer/SerializationMappings.h"
#include "serializer/SerializationWriter.h"
#include "serializer/containers/HashSets.h"

class ObjectIdentifierManager;
class RuntimeAssetDatabase;

struct ObjectAndSerializer {
    Object* object;
    const SerializationMappings::SerializeData* data;
    std::uint32_t runtimeIdentifier;
};
using ObjectDelegateList = std::vector<ObjectAndSerializer>;

// Writes objects and all that they refer to, the nearest first, as a stream of records: identifier, type,
// length and body. In it a reference is the identifier of its target.
class SerializationTree {
public:
    SerializationTree(SerializationWriter& writer, RuntimeAssetDatabase& assetDatabase,
                      ObjectIdentifierManager& identifierManager)
        : writer(writer),
          IdentifierManager(identifierManager),
          assetDatabase(assetDatabase) {}

    // Both return the objects that got a record. With the count of records in front, records that are
    // appended to the stream later can be told from these.
    const ObjectDelegateList& WriteObject(Object& object, bool writeObjectCount);
    const ObjectDelegateList& WriteObjects(std::span<Object* const> objects, bool writeObjectCount);

    // For those who write the fields of an object. What these refer to gets records of its own.
    void SerializeObject(std::int32_t hash, const AnyRef& instance);
    template <class References>
    void SerializeArrayObject(std::int32_t hash, const References& instances);
    void AddObjectDependency(const AnyRef& instance);  // without a field
    template <class References>
    void AddObjectDependencys(const References& instances);

    // What a reference is stored as: 0 for one to nothing, or to what must not be saved.
    std::uint32_t Identify(const AnyRef& instance);
    std::uint32_t GetIdentifier(const Object& object) { return GetKnown(object).identifier; }

    // What fails is logged and leaves nothing in the stream. The rest is saved.
    template <class Write>
    bool Attempt(Write&& write);

    RuntimeAssetDatabase& GetAssetDatabase() const { return assetDatabase; }

    SerializationWriter& writer;
    ObjectIdentifierManager& IdentifierManager;

private:
    // What is known of an object, by its slot.
    struct Known {
        std::uint32_t identifier = 0;
        bool isQueued = false;
    };

    void Start();
    void Queue(Object& object);  // once
    Known& GetKnown(const Object& object);
    std::uint32_t FindIdentifier(const Object& object);
    const ObjectDelegateList& WriteRecords(bool writeObjectCount);
    void WriteRecord(const ObjectAndSerializer& queued);
    void Drop(int start, const char* why);

    RuntimeAssetDatabase& assetDatabase;
    ObjectDelegateList queue;  // in the order of the records
    UIntHashSet met;           // identifiers of all that is, or was, in the queue
    std::vector<Known> known;
    ObjectAndSerializer current{};
};

inline std::uint32_t SerializationTree::Identify(const AnyRef& instance) {
    Object* object = instance.GetObject();
    if (!object) return 0;
    std::uint32_t slot = instance.GetHandle().slot;
    if (slot < known.size() && known[slot].isQueued) return known[slot].identifier;
    if (object->GetHideFlags() == DoNotSave) return 0;
    Queue(*object);
    return known[slot].identifier;
}

template <class References>
void SerializationTree::SerializeArrayObject(std::int32_t hash, const References& instances) {
    writer.WriteHashAndLength(hash, static_cast<std::int32_t>(4 * std::size(instances)));
    for (const auto& instance : instances) writer.WriteUInt(Identify(AnyRef(instance)));
}

template <class References>
void SerializationTree::AddObjectDependencys(const References& instances) {
    for (const auto& instance : instances) Identify(AnyRef(instance));
}

template <class Write>
bool SerializationTree::Attempt(Write&& write) {
    int start = writer.GetPosition();
    try {
        write();
        return true;
    } catch (const std::exception& error) {
        Drop(start, error.what());
        return false;
    }
}
