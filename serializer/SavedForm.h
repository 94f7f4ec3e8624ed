#pragma once
#include <vector>

#include "engine/types/Type.h"

class DeserializationTree;
class SerializationTree;

// How the values of one type lie in saves: field after field, as its description tells. A few types have
// functions that write and read them instead.
class SavedForm {
public:
    static const SavedForm& Of(const Type& type) { return Find(type); }

    // void Serialize(T&, SerializationTree&) and void Deserialize(T&, DeserializationTree&, int end). Either
    // may be nullptr, and both may call WriteFields and ReadFields for what the description does tell.
    template <class T, auto Serialize, auto Deserialize>
    static void SetMethods() {
        SavedForm& form = Find(TypeOf<T>());
        if constexpr (!std::is_null_pointer_v<decltype(Serialize)>)
            form.write = [](void* value, SerializationTree& tree) {
                Serialize(*static_cast<T*>(value), tree);
            };
        if constexpr (!std::is_null_pointer_v<decltype(Deserialize)>)
            form.read = [](void* value, DeserializationTree& tree, int end) {
                Deserialize(*static_cast<T*>(value), tree, end);
            };
    }

    bool KeepsFields() const { return write || !rows.empty() || type->Details().fields.empty(); }

    // Calls `use` with the type of each reference in the order of writing, also of those in records within.
    // What was seen is passed over.
    void ForEachReferred(std::vector<const SavedForm*>& seen, void (*use)(const Type& referred)) const;

    void Write(void* value, SerializationTree& tree) const;
    void Read(void* value, DeserializationTree& tree, int end) const;
    void WriteFields(void* value, SerializationTree& tree) const;
    void ReadFields(void* value, DeserializationTree& tree, int end) const;

private:
    struct Row {
        std::int32_t id, size;  // what stands in front of a value of fixed size
        std::uint32_t offset;
        Kind kind;
        bool storesMissing;  // a reference that was never set is stored too
        const Type* type;
        const SavedForm* record;  // of the records that it holds
        // Of this field and all of fixed size right behind it, where this one has a fixed size.
        int blockRows, blockSize;
    };

    static SavedForm& Find(const Type& type);
    void AddRows(const Type& owner, std::initializer_list<Keep> kept);

    static bool Put(const Row& row, const std::byte* value, std::uint8_t* to, SerializationTree& tree);
    static void Get(const Row& row, std::byte* value, const std::uint8_t* from, DeserializationTree& tree);
    static void WriteBlock(const Row* row, const std::byte* value, SerializationTree& tree);
    static void WriteField(const Row& row, void* value, SerializationTree& tree);
    static void WriteRecord(std::int32_t id, const SavedForm& form, void* value, SerializationTree& tree);
    static void WriteRecords(const Row& row, void* value, SerializationTree& tree);
    static int ReadBlock(const Row* row, std::byte* value, DeserializationTree& tree, int end);
    static void ReadField(const Row& row, void* value, DeserializationTree& tree);
    static void ReadReferences(const Type& type, void* value, DeserializationTree& tree);
    static void ReadRecord(const Type& type, const SavedForm& form, void* value, DeserializationTree& tree);
    static void ReadRecords(const Row& row, void* value, DeserializationTree& tree);

    const Type* type = nullptr;
    std::vector<Row> rows;
    void (*write)(void* value, SerializationTree& tree) = nullptr;
    void (*read)(void* value, DeserializationTree& tree, int end) = nullptr;
};
