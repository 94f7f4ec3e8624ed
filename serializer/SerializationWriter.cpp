/*
 * Builds a save in a buffer that grows. `position` is where the next write goes, and `length`
 * tells how much counts as written, while the buffer may be longer. Reserve hands out room and
 * moves the position on; since growing moves the bytes, a pointer from it holds only until more
 * room is asked for. Lengths known late are written over a place kept for them.
 */
#include "serializer/SerializationWriter.h"

#include <algorithm>
#include <ostream>

namespace {

// Doubles, up to half of what a save can hold, and then grows as needed.
std::size_t Grown(std::size_t capacity, std::int64_t size) {
    if (size < 0) throw std::length_error("Capacity cannot be negative");
    if (size > INT32_MAX) throw std::length_error("More data than a save can hold");
    auto needed = static_cast<std::size_t>(size);
    if (needed <= capacity) return capacity;
    constexpr std::size_t half = 1 << 30;
    // From 256 bytes, a need of 300 gives 512 and a need of 1000 gives 1000. From 600 million,
    // doubling would pass the half, so the buffer grows to one byte less than that, or to the need
    // if this is larger.
    return std::max(needed, 2 * capacity < half ? 2 * capacity : half - 1);
}

}  // namespace

SerializationWriter::SerializationWriter(int capacity) : buffer(Grown(256, capacity)) {}

SerializationWriter::SerializationWriter(Bytes bytes, int length) : buffer(std::move(bytes)) {
    SetLength(length);
}

void SerializationWriter::CopyTo(std::ostream& stream) const {
    stream.write(reinterpret_cast<const char*>(buffer.data()), length);
}

SerializationReader SerializationWriter::GetReader() {
    return SerializationReader(std::span(buffer).first(length));
}

void SerializationWriter::EnsureSize(std::int64_t size, bool setLength) {
    if (std::size_t capacity = Grown(buffer.size(), size); capacity > buffer.size()) {
        Bytes larger(capacity);
        // Only what was written moves along. Reserve raises the length after this call, so here it
        // is still the old one.
        std::copy_n(buffer.begin(), length, larger.begin());
        buffer = std::move(larger);
    }
    // Never shortens: a position set further back leaves the length as it is.
    if (setLength) length = std::max(length, static_cast<int>(size));
}

void SerializationWriter::SetPosition(std::int64_t newPosition) {
    EnsureSize(newPosition, true);
    position = static_cast<int>(newPosition);
}

void SerializationWriter::SetLength(int newLength) {
    // The limit is the buffer and not the present length, so this can also lengthen what counts as
    // written.
    if (newLength < 0 || static_cast<std::size_t>(newLength) > buffer.size())
        throw std::out_of_range("A length beyond the buffer");
    length = newLength;
}

int SerializationWriter::BeginObject() {
    // Room for the id and the length, which EndObject fills in.
    Reserve(8);
    return position;
}

void SerializationWriter::EndObject(std::int32_t hash, int start) {
    // With fields from 108 up to 128, the id goes to 100 and the length, 20, to 104.
    WriteIntAt(start - 8, hash);
    WriteIntAt(start - 4, position - start);
}

void SerializationWriter::WriteIntAt(int bufferPosition, std::int32_t value) {
    // The whole word must lie in what was written, so its last possible place is four bytes before
    // the end.
    if (bufferPosition < 0 || bufferPosition > length - 4)
        throw std::out_of_range("A place beyond what was written");
    std::memcpy(buffer.data() + bufferPosition, &value, sizeof value);
}

void SerializationWriter::Write(std::span<const std::uint8_t> bytes) {
    std::ranges::copy(bytes, Reserve(bytes.size()));
}

void SerializationWriter::WriteText(const Text& text) {
    // Comes before Reserve, so if this throws, nothing of the text has been written.
    CheckUtf8(text);
    std::uint8_t* place = Reserve(4 + text.size());
    auto size = static_cast<std::int32_t>(text.size());
    std::memcpy(place, &size, sizeof size);
    std::ranges::copy(text, place + sizeof size);
}

void SerializationWriter::WriteTexts(std::span<const Text> texts) {
    int start = position;
    WriteInt(0);
    // An empty array is the length 0 alone, without a count. ReadTexts relies on this and reads no
    // count then.
    if (texts.empty()) return;
    WriteInt(static_cast<std::int32_t>(texts.size()));
    for (const Text& text : texts) {
        if (text.IsNone()) throw std::invalid_argument("A text in an array can't be none");
        WriteText(text);
    }
    // The length covers the count and the texts with their own lengths, but not itself: texts of 3
    // and 5 bytes give 4 + 7 + 9 = 20.
    WriteIntAt(start, position - start - 4);
}

void SerializationWriter::WriteValue(const Type& type, const void* value) {
    if (IsFixedSize(type.kind)) return PutPlain(type.kind, Reserve(type.size), value);
    if (type.kind == Kind::Text) {
        auto& text = *static_cast<const Text*>(value);
        // None is stored as -1 and an empty text as 0, so the two stay apart when read.
        return text.IsNone() ? WriteInt(-1) : WriteText(text);
    }
    if (!IsFieldValue(type)) throw std::logic_error(std::string(type.name.full) + " is no value of a field");

    if (type.sequence->isNone(value)) return WriteInt(-1);
    std::size_t count = type.sequence->count(value);
    // The cast only satisfies the signature of `data`; the elements are just read here.
    const void* elements = type.sequence->data(const_cast<void*>(value));
    if (type.element->kind == Kind::Text) return WriteTexts({static_cast<const Text*>(elements), count});
    std::size_t size = count * type.element->size;
    std::uint8_t* place = Reserve(4 + size);
    auto length = static_cast<std::int32_t>(size);
    std::memcpy(place, &length, sizeof length);
    PutBlock(type.element->kind, place + sizeof length, elements, count);
}

void SerializationWriter::WriteField(std::int32_t hash, const Type& type, const void* value) {
    // WriteValue puts no length before a value of fixed size, but a field needs one, so these take
    // a way of their own.
    if (IsFixedSize(type.kind)) return WritePlainField(hash, type.kind, value, type.size);
    WriteInt(hash);
    WriteValue(type, value);
}
