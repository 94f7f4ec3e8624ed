/*
 * Frames a header in a stream as start byte, number and its own content. Read and Skip both go
 * through Begins, which checks the frame and leaves the stream at the content.
 */
#include "framework/rooms/BinaryHeader.h"

void BinaryHeader::Write(SerializationWriter& stream, const BinaryHeader& expectedBinaryHeader) {
    stream.WriteByte(StartByte);
    stream.WriteLong(expectedBinaryHeader.HeaderId());
    expectedBinaryHeader.Write(stream);
}

bool BinaryHeader::Begins(SerializationReader& stream, const BinaryHeader& expected) {
    constexpr int Size = sizeof(StartByte) + sizeof(std::int64_t);
    // With fewer than 1 + 8 = 9 bytes left, nothing is taken from the stream.
    if (stream.Length() - stream.GetPosition() < Size) return false;
    const std::uint8_t start = stream.ReadByte();
    // ReadLong comes first so that the number is consumed even after a wrong start byte. CanRead
    // comes last, as it measures what remains behind the frame.
    return stream.ReadLong() == expected.HeaderId() && start == StartByte && expected.CanRead(stream);
}

bool BinaryHeader::Read(SerializationReader& stream, BinaryHeader& expectedBinaryHeader) {
    if (!Begins(stream, expectedBinaryHeader)) return false;
    expectedBinaryHeader.Read(stream);
    return true;
}

bool BinaryHeader::Skip(SerializationReader& stream, const BinaryHeader& expectedBinaryHeader) {
    if (!Begins(stream, expectedBinaryHeader)) return false;
    expectedBinaryHeader.Skip(stream);
    return true;
}

bool ShareableObjectBinaryHeader::CanRead(const SerializationReader& stream) const {
    return stream.Length() - stream.GetPosition() >= static_cast<int>(sizeof CurrentRoomIdentifier);
}

void ShareableObjectBinaryHeader::Skip(SerializationReader& stream) const {
    stream.OfsetPosition(sizeof CurrentRoomIdentifier);
}
