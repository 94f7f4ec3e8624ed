#pragma once
#include <span>
#include <utility>

#include "serializer/StoredValues.h"

// Reads what SerializationWriter wrote. Saves lie where other apps can write them, so every read is checked:
// what leads out of the body that is being read, or can't be true, is refused with an error. A field is read
// once its id was read.
class SerializationReader {
public:
    SerializationReader() = default;
    explicit SerializationReader(std::span<std::uint8_t> buffer) { Reset(buffer); }
    void Reset(std::span<std::uint8_t> newBuffer);

    int Length() const { return static_cast<int>(buffer.size()); }
    std::span<std::uint8_t> GetBuffer() const { return buffer; }
    int GetPosition() const { return position; }
    void SetPosition(std::int64_t newPosition) {
        if (newPosition < 0 || newPosition > Length()) Refuse("leads out of the data");
        position = static_cast<int>(newPosition);
    }
    void OfsetPosition(int offset) { SetPosition(std::int64_t{position} + offset); }

    int BeginObject();  // where the object that follows ends; -1 for none
    bool InObject(int end) const { return position < end; }
    void IgnoreField();
    // While one lives, nothing at or beyond `end` can be read.
    class Body;
    // Calls `read` with the id of each field up to `end`. Each is held to the end that it states, and there
    // the next one starts.
    template <class Read>
    void ReadFields(int end, Read&& read);
    template <class Read>
    void ReadNextField(Read&& read);  // the first of them
    int ReadCount(int leastSize);     // of things that take at least so many bytes each

    void ReadField(const Type& type, void* value);  // any value for which IsFieldValue
    template <class T>
    T ReadField();
    template <class T>
    T ReadValue();  // a plain one without a head
    std::span<const std::uint8_t> ReadBytes(std::size_t size);

    // The same by name: ReadInt, ReadIntField, ReadIntArrayField, ReadIntListField. Texts and arrays without
    // an id are read as fields.
#define KIND(NAME, TYPE, WORD)                                                \
    TYPE Read##NAME() { return ReadValue<TYPE>(); }                           \
    TYPE Read##NAME##Field() { return ReadField<TYPE>(); }                    \
    Array<TYPE> Read##NAME##ArrayField() { return ReadField<Array<TYPE>>(); } \
    List<TYPE> Read##NAME##ListField() { return ReadField<List<TYPE>>(); }
    FOR_EACH_PLAIN_KIND(KIND)
#undef KIND
    Text ReadStringField() { return ReadField<Text>(); }
    Array<Text> ReadStringArrayField() { return ReadField<Array<Text>>(); }
    List<Text> ReadStringListField() { return ReadField<List<Text>>(); }
    template <class E>
    Array<E> ReadEnumArrayField() {
        return ReadField<Array<E>>();
    }
    template <class E>
    List<E> ReadEnumListField() {
        return ReadField<List<E>>();
    }

private:
    const std::uint8_t* Take(std::size_t size);
    [[noreturn]] void Refuse(const char* why) const;
    int ReadLength();  // -1 for none; never more than is left
    Text ReadText(int length);
    std::vector<Text> ReadTexts(int length);

    std::span<std::uint8_t> buffer;
    int position = 0;
    int end = 0;    // of the body that is being read
    int depth = 0;  // of that body
};

class SerializationReader::Body {
public:
    Body(SerializationReader& reader, int end) : reader(reader), outerEnd(reader.end) {
        if (end > reader.Length()) reader.Refuse("leads out of the data");
        if (reader.depth == Deepest) reader.Refuse("lies too deep");
        reader.end = end;
        ++reader.depth;
    }
    ~Body() {
        reader.end = outerEnd;
        --reader.depth;
    }
    Body(const Body&) = delete;

private:
    // The data decides what lies in what, but not how much of the stack that takes.
    static constexpr int Deepest = 1000;

    SerializationReader& reader;
    int outerEnd;
};

inline const std::uint8_t* SerializationReader::Take(std::size_t size) {
    if (end < position || size > static_cast<std::size_t>(end - position)) Refuse("ends too early");
    const std::uint8_t* place = buffer.data() + position;
    position += static_cast<int>(size);
    return place;
}

template <class T>
T SerializationReader::ReadValue() {
    static_assert(typing::Plain<T>);
    T value;
    GetValue(value, Take(sizeof(T)));
    return value;
}

template <class T>
T SerializationReader::ReadField() {
    T value{};
    if constexpr (typing::Plain<T>) {
        // The length word is passed over: the kind tells the size.
        GetValue(value, Take(4 + sizeof(T)) + 4);
    } else {
        ReadField(TypeOf<T>(), &value);
    }
    return value;
}

template <class Read>
void SerializationReader::ReadFields(int bodyEnd, Read&& read) {
    Body body(*this, bodyEnd);
    while (InObject(bodyEnd)) ReadNextField(read);
}

template <class Read>
void SerializationReader::ReadNextField(Read&& read) {
    std::int32_t id = ReadInt();
    int start = position, bodyEnd = end;
    IgnoreField();
    end = std::exchange(position, start);
    read(id);
    position = std::exchange(end, bodyEnd);
}
