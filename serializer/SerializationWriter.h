#pragma once
#include <iosfwd>

#include "serializer/SerializationReader.h"

// Builds the bytes of saves. A field is its id, the length of its value (-1 for none), and the value. Each
// write makes room once for all that it stores; lengths known only later are filled in where they belong.
class SerializationWriter {
public:
    explicit SerializationWriter(int capacity = 0);
    SerializationWriter(Bytes buffer, int length);  // writes over what is there, from the start

    int Length() const { return length; }
    const Bytes& GetBuffer() const { return buffer; }  // longer than what was written
    Bytes GetBytes() const { return {buffer.begin(), buffer.begin() + length}; }
    void CopyTo(std::ostream& stream) const;
    SerializationReader GetReader();  // of these same bytes: good until more are written

    void Clear() { position = length = 0; }
    int GetPosition() const { return position; }
    void SetPosition(std::int64_t newPosition);
    void OffsetPosition(int offset) { SetPosition(std::int64_t{position} + offset); }
    void GoToEnd() { position = length; }
    void SetLength(int newLength);
    void EnsureSize(std::int64_t size, bool setLength);
    std::uint8_t* Reserve(std::size_t size);  // moves on by that many bytes, for the caller to fill
    void GiveBack(int unused) {               // the last of them
        if (length == position) length -= unused;
        position -= unused;
    }

    // Around the fields of an object inside another: Begin tells where they start, End writes the head before
    // them.
    int BeginObject();
    void EndObject(std::int32_t hash, int start);
    void WriteIntAt(int bufferPosition, std::int32_t value);
    void WriteUIntAt(int bufferPosition, std::uint32_t value) {
        WriteIntAt(bufferPosition, static_cast<std::int32_t>(value));
    }

    void WriteHashAndLength(std::int32_t hash, std::int32_t length);
    void WriteNullField(std::int32_t hash) { WriteHashAndLength(hash, -1); }
    void WriteEmptyArrayField(std::int32_t hash) { WriteHashAndLength(hash, 0); }
    void WriteIntZeroField(std::int32_t hash) { WriteIntField(hash, 0); }

    // Any value for which IsFieldValue, alone or as a field.
    void WriteValue(const Type& type, const void* value);
    void WriteField(std::int32_t hash, const Type& type, const void* value);
    void WritePlainField(std::int32_t hash, Kind kind, const void* value, std::size_t size);
    template <class T>
    void WriteValue(const T& value);
    template <class T>
    void WriteField(std::int32_t hash, const T& value);

    // The same by name: WriteInt, WriteIntArray, WriteIntList, WriteIntField, WriteIntArrayField,
    // WriteIntListField.
#define KIND(NAME, TYPE, WORD)                                                                               \
    void Write##NAME(const TYPE& value) { WriteValue(value); }                                               \
    void Write##NAME##Array(const Array<TYPE>& values) { WriteValue(values); }                               \
    void Write##NAME##List(const List<TYPE>& values) { WriteValue(values); }                                 \
    void Write##NAME##Field(std::int32_t hash, const TYPE& value) { WriteField(hash, value); }               \
    void Write##NAME##ArrayField(std::int32_t hash, const Array<TYPE>& values) { WriteField(hash, values); } \
    void Write##NAME##ListField(std::int32_t hash, const List<TYPE>& values) { WriteField(hash, values); }
    FOR_EACH_PLAIN_KIND(KIND)
    KIND(String, Text, )
#undef KIND
    template <class E>
    void WriteEnumArrayField(std::int32_t hash, const Array<E>& values) {
        WriteField(hash, values);
    }
    template <class E>
    void WriteEnumListField(std::int32_t hash, const List<E>& values) {
        WriteField(hash, values);
    }
    void Write(std::span<const std::uint8_t> bytes);

private:
    void WriteText(const Text& text);
    void WriteTexts(std::span<const Text> texts);

    Bytes buffer;
    int position = 0;
    int length = 0;  // of what was written
};

inline std::uint8_t* SerializationWriter::Reserve(std::size_t size) {
    std::size_t end = position + size;
    if (end > buffer.size()) EnsureSize(static_cast<std::int64_t>(end), false);
    std::uint8_t* place = buffer.data() + position;
    position = static_cast<int>(end);
    if (length < position) length = position;
    return place;
}

inline void SerializationWriter::WriteHashAndLength(std::int32_t hash, std::int32_t length) {
    std::int32_t head[]{hash, length};
    std::memcpy(Reserve(sizeof head), head, sizeof head);
}

inline void SerializationWriter::WritePlainField(std::int32_t hash, Kind kind, const void* value,
                                                 std::size_t size) {
    std::int32_t head[]{hash, static_cast<std::int32_t>(size)};
    std::uint8_t* place = Reserve(sizeof head + size);
    std::memcpy(place, head, sizeof head);
    PutPlain(kind, place + sizeof head, value);
}

template <class T>
void SerializationWriter::WriteValue(const T& value) {
    if constexpr (typing::Plain<T>) {
        PutValue(Reserve(sizeof value), value);
    } else {
        WriteValue(TypeOf<T>(), &value);
    }
}

template <class T>
void SerializationWriter::WriteField(std::int32_t hash, const T& value) {
    if constexpr (typing::Plain<T>) {
        WritePlainField(hash, typing::PlainKind<T>::kind, &value, sizeof value);
    } else {
        WriteField(hash, TypeOf<T>(), &value);
    }
}
