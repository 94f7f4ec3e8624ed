#pragma once
#include "serializer/SerializationWriter.h"

// Tells what a stream holds: a start byte, the header's number, and what the header says itself.
class BinaryHeader {
public:
    static constexpr std::uint8_t StartByte = 255;

    virtual ~BinaryHeader() = default;
    virtual std::int64_t HeaderId() const = 0;
    virtual bool CanRead(const SerializationReader& stream) const = 0;
    virtual void Read(SerializationReader& stream) = 0;
    virtual void Write(SerializationWriter& stream) const = 0;
    virtual void Skip(SerializationReader& stream) const = 0;

    // These tell whether the stream goes on with that header. If not, nine bytes of what it has are gone.
    static bool Read(SerializationReader& stream, BinaryHeader& expectedBinaryHeader);
    static bool Skip(SerializationReader& stream, const BinaryHeader& expectedBinaryHeader);
    static void Write(SerializationWriter& stream, const BinaryHeader& expectedBinaryHeader);

private:
    static bool Begins(SerializationReader& stream, const BinaryHeader& expected);
};

// The room that an object comes from.
class ShareableObjectBinaryHeader final : public BinaryHeader {
public:
    std::int64_t HeaderId() const override { return -1; }
    bool CanRead(const SerializationReader& stream) const override;
    void Read(SerializationReader& stream) override { CurrentRoomIdentifier = stream.ReadInt(); }
    void Write(SerializationWriter& stream) const override { stream.WriteInt(CurrentRoomIdentifier); }
    void Skip(SerializationReader& stream) const override;

    std::int32_t CurrentRoomIdentifier = 0;
};
