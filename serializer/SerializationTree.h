#pragma once
#include "serializer/SerializationMappings.h"
#include "serializer/SerializationWriter.h"
#include "serializer/containers/ObjectTable.h"

class ObjectIdentifierManager;
class RuntimeAssetDatabase;

// Writes objects and all that they refer to, the nearest first, as a stream of records: identifier, type,
// length and body. In it a reference is the identifier of its target.
class SerializationTree {
public:
    SerializationTree(SerializationWriter& writer, RuntimeAssetDatabase& assetDatabase,
                      ObjectIdentifierManager& identifierManager)
        : writer(writer),
          IdentifierManager(identifierManager),
          assetDatabase(assetDatabase) {}

    // With the count of records in front, records that are appended to the stream later can be told from
    // these.
    void WriteObject(Object& object, bool writeObjectCount);
    void WriteObjects(std::span<Object* const> objects, bool writeObjectCount);

    // For those who write the fields of an object. What these refer to gets records of its own.
    void SerializeObject(std::int32_t hash, const AnyRef& instance);
    template <class References>
    void SerializeArrayObject(std::int32_t hash, const References& instances);
    void AddObjectDependency(const AnyRef& instance);  // without a field
    template <class References>
    void AddObjectDependencys(const References& instances);

    // What a reference is stored as: 0 for one to nothing, or to what is not to be saved here.
    std::uint32_t Identify(const AnyRef& instance);
    std::uint32_t GetIdentifier(const Object& object);

    // What fails is logged and leaves nothing in the stream. The rest is saved.
    template <class Write>
    bool Attempt(Write&& write);

    RuntimeAssetDatabase& GetAssetDatabase() const { return assetDatabase; }

    SerializationWriter& writer;
    ObjectIdentifierManager& IdentifierManager;
    // Of what stands in scenes, only the given objects and what lies below them are written. A reference to
    // anything else there becomes one to nothing.
    bool onlyWhatLiesBelow = false;

private:
    void Start();
    std::uint32_t Queue(Object& object);  // once; tells its identifier, or 0 for what stays out
    bool StaysOut(Object& object);
    std::uint32_t FindIdentifier(const Object& object);
    void WriteRecords(bool writeObjectCount);
    void WriteRecord(Object& object, const SerializationMappings::SerializeData& data);
    void Drop(int start, const char* why);

    RuntimeAssetDatabase& assetDatabase;
    struct Met {
        std::uint32_t identifier : 31 = 0, isQueued : 1 = false;  // small, as there are many
    };
    ObjectTable<Met> met;
    std::vector<Object*> queue;  // in the order of the records
    Object* current = nullptr;
};

inline std::uint32_t SerializationTree::GetIdentifier(const Object& object) {
    Met& known = met[object.GetHandle()];
    if (known.identifier == 0) known.identifier = FindIdentifier(object);
    return known.identifier;
}

inline std::uint32_t SerializationTree::Identify(const AnyRef& instance) {
    Object* object = instance.GetObject();
    if (!object) return 0;
    if (const Met& known = met[instance.GetHandle()]; known.isQueued) return known.identifier;
    return object->GetHideFlags() == DoNotSave ? 0 : Queue(*object);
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
