#pragma once
#include <deque>
#include <functional>
#include <map>
#include <memory>

#include "serializer/SerializationMappings.h"
#include "serializer/SerializationReader.h"
#include "serializer/containers/Dictionaries.h"
#include "serializer/containers/HashSets.h"
#include "serializer/containers/ObjectTable.h"

class ObjectIdentifierManager;
class RuntimeAssetDatabase;

// One record of a stream, and what became of it.
class ObjectDeserializeData {
public:
    std::uint32_t RuntimeIdentifier() const { return runtimeIdentifier; }
    const Type* GetObjectType() const { return data ? data->type : nullptr; }  // none when nobody can load it
    bool IsOverflow() const { return isOverflow; }  // appended after the stream was written
    bool WasDeserialized() const { return wasDeserialized; }
    bool WasDeserializedAndNotNull() const { return GetDeserialized(); }
    Object* GetDeserialized() const { return deserialized; }
    int GetBody() const { return next; }  // where it starts in the data, as long as nobody read it

    bool LoadOverflow = false;  // an appended record is loaded only with this

private:
    friend class DeserializationTree;

    int next = 0, end = 0;  // what was not read yet of its body
    std::uint32_t runtimeIdentifier = 0;
    bool isOverflow = false;
    bool wasDeserialized = false;
    Ref<Object> deserialized;
    const SerializationMappings::SerializeData* data = nullptr;
};

// Called when all was loaded.
class DeserializeComplete {
public:
    virtual ~DeserializeComplete() = default;
    virtual void CompletedDeserialize() = 0;
};

// Reads a stream of records back into objects: those that are asked for, and all that they refer to.
class DeserializationTree {
public:
    using BeforeLoadCompleted = std::function<void(DeserializationTree& tree)>;

    DeserializationTree(SerializationReader& reader, RuntimeAssetDatabase& assetDatabase,
                        ObjectIdentifierManager& identifierManager)
        : reader(reader),
          IdentifierManager(identifierManager),
          assetDatabase(assetDatabase) {}

    // Loads these from the stream at the reader's position; none for what is not there. Whatever was loaded
    // wakes when all of it is filled, after `beforeCompleted` could ask for more. A tree loads once.
    std::vector<Object*> LoadObjects(std::span<const std::uint32_t> runtimeIdentifiers,
                                     const BeforeLoadCompleted& beforeCompleted = {});
    Object* LoadObject(std::uint32_t runtimeIdentifier, const BeforeLoadCompleted& beforeCompleted = {}) {
        return LoadObjects({&runtimeIdentifier, 1}, beforeCompleted).front();
    }

    std::span<ObjectDeserializeData> GetRecords() { return records; }  // in the order of the stream
    bool IsDamaged() const { return isDamaged; }  // the stream breaks off; what stands before that was read
    std::uint32_t GetHighestIdentifier() const { return highestIdentifier; }

    // Of a record, or of the record with an identifier.
    Object* GetObject(ObjectDeserializeData& record, int flags);
    Object* GetObjectDependency(std::uint32_t runtimeIdentifier, int flags);
    Object* GetDependency(std::uint32_t runtimeIdentifier, const Type& type, int flags);
    // All records of a type that were not loaded yet.
    void LoadAllObjectsOfType(const Type& type);

    // For those who read the fields of an object: references to others, which are loaded for it. What is not
    // of the type is none.
    Object* DeserializeObject(const Type& type, int flags) {
        return GetDependency(reader.ReadUIntField(), type, flags);
    }
    template <class T>
    T* DeserializeObject(int flags) {
        return static_cast<T*>(DeserializeObject(TypeOf<T>(), flags));
    }
    template <class T>
    std::vector<T*> DeserializeArrayObject(int flags);

    void WhenCompletedDeserialization(std::unique_ptr<DeserializeComplete> complete) {
        completions.push_back(std::move(complete));
    }
    bool WasCreatedByMe(const Object& object) { return createdByMe[object.GetHandle()]; }

    // An error is logged and costs no more than what is read here.
    template <class Read>
    void Attempt(Read&& read);
    // Calls `read` with the id of each field up to `end`. One that fails costs itself alone.
    template <class Read>
    void ReadFields(int end, Read&& read);

    // Calls `visit` for each record of the stream at the reader's position, with the reader at its body.
    // Those that were struck out have the identifier 0. Tells whether all are there.
    using RecordVisit = std::function<void(std::uint32_t runtimeIdentifier, std::int64_t typeId)>;
    static bool ForEachRecord(SerializationReader& reader, const RecordVisit& visit);
    // Strikes records out of a stream: their places stay, and nobody loads them any more. Tells whether there
    // were any.
    static bool RemoveObjects(SerializationReader& reader, std::span<const std::uint32_t> runtimeIdentifiers,
                              bool& isDamaged);

    RuntimeAssetDatabase& GetAssetDatabase() const { return assetDatabase; }

    SerializationReader& reader;
    ObjectIdentifierManager& IdentifierManager;

private:
    class Visit;

    void ReadHeaders();
    void Load(ObjectDeserializeData& record, int flags);
    bool Make(ObjectDeserializeData& record, int flags);
    void Fill(ObjectDeserializeData& record);
    void LoadWaiting();
    void Report(const char* error) const;

    RuntimeAssetDatabase& assetDatabase;
    std::vector<ObjectDeserializeData> records;
    UIntDictionary<std::uint32_t> places;  // of the records, by identifier
    ObjectTable<bool> createdByMe;
    std::vector<std::unique_ptr<DeserializeComplete>> completions;
    std::deque<ObjectDeserializeData*> unread;  // made, but too deep down to be filled at once
    std::multimap<std::uint32_t, ObjectDeserializeData*> tooEarly;  // by what they wait for
    std::deque<ObjectDeserializeData*> ready;                       // what they waited for has come
    ObjectDeserializeData* current = nullptr;
    int depth = 0;
    bool isDamaged = false;
    std::uint32_t highestIdentifier = 0;
};

template <class T>
std::vector<T*> DeserializationTree::DeserializeArrayObject(int flags) {
    std::vector<T*> objects;
    for (std::uint32_t identifier : reader.ReadUIntArrayField())
        objects.push_back(As<T>(GetObjectDependency(identifier, flags)));
    return objects;
}

template <class Read>
void DeserializationTree::Attempt(Read&& read) {
    try {
        read();
    } catch (const std::exception& error) {
        Report(error.what());
    }
}

template <class Read>
void DeserializationTree::ReadFields(int end, Read&& read) {
    Attempt([&] { reader.ReadFields(end, [&](std::int32_t id) { Attempt([&] { read(id); }); }); });
}
