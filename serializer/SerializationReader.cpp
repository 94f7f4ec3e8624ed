/*
 * Reads fields and values from a buffer that it does not own, and throws where a length or count
 * can't fit. Bytes are handed out by Take, which checks them against `end`, the limit of the
 * current body, and moves the position on. Body narrows that limit for nested data and restores it
 * afterwards.
 */
#include "serializer/SerializationReader.h"

#include <algorithm>

void SerializationReader::Reset(std::span<std::uint8_t> newBuffer) {
    // Positions and lengths are kept as int.
    if (newBuffer.size() > INT32_MAX) throw std::length_error("More data than a save can hold");
    buffer = newBuffer;
    position = 0;
    end = Length();
}

void SerializationReader::Refuse(const char* why) const {
    throw std::runtime_error("The data at " + std::to_string(position) + " " + why);
}

int SerializationReader::ReadLength() {
    int length = ReadInt();
    if (length < -1) Refuse("has an impossible length");
    if (length > end - position) Refuse("is longer than what holds it");
    return length;
}

// An impossible length is taken for 0 here and in IgnoreField: so much can be lost, and no more.
int SerializationReader::BeginObject() {
    int length = ReadInt();
    if (length > end - position) Refuse("is longer than what holds it");
    // With the position at 24 behind the length word, a length of 12 gives 36.
    return length == -1 ? -1 : position + std::max(length, 0);
}

void SerializationReader::IgnoreField() { Take(std::max(ReadInt(), 0)); }

int SerializationReader::ReadCount(int leastSize) {
    int count = ReadInt();
    // Dividing what is left avoids the overflow that a product could have, and guards the caller's
    // allocation: with 40 bytes left and 4 for each, 11 is refused.
    if (count < 0 || count > (end - position) / leastSize) Refuse("counts more than it holds");
    return count;
}

std::span<const std::uint8_t> SerializationReader::ReadBytes(std::size_t size) { return {Take(size), size}; }

Text SerializationReader::ReadText(int length) {
    Text text(reinterpret_cast<const char*>(Take(length)), length);
    CheckUtf8(text);
    return text;
}

std::vector<Text> SerializationReader::ReadTexts(int length) {
    if (length == 0) return {};
    Body body(*this, position + length);
    std::vector<Text> texts(ReadCount(4));
    // ReadCount refuses -1, so a text inside an array can't be none.
    for (Text& text : texts) text = ReadText(ReadCount(1));
    return texts;
}

void SerializationReader::ReadField(const Type& type, void* value) {
    if (IsFixedSize(type.kind)) return GetPlain(type.kind, value, Take(4 + type.size) + 4);
    if (!IsFieldValue(type)) throw std::logic_error(std::string(type.name.full) + " is no value of a field");

    int length = ReadLength();
    if (type.kind == Kind::Text) {
        *static_cast<Text*>(value) = length < 0 ? None : ReadText(length);
    } else if (length < 0) {
        type.sequence->setNone(value);
    } else if (type.element->kind == Kind::Text) {
        // All texts are read before the value is renewed, so a failure among them leaves the old
        // value as it was.
        std::vector<Text> texts = ReadTexts(length);
        type.sequence->renew(value, texts.size());
        std::ranges::move(texts, static_cast<Text*>(type.sequence->data(value)));
    } else {
        const std::uint8_t* from = Take(length);
        // A remainder is passed over: 10 bytes of 4-byte elements give 2 elements.
        std::size_t count = length / type.element->size;
        type.sequence->renew(value, count);
        GetBlock(type.element->kind, type.sequence->data(value), from, count);
    }
}
