/*
 * Checks a header of 13 bytes, nine of 255 and then the room's number, low byte first: it must be
 * read back and skipped, and be refused at the end of the data, when cut short or when its first
 * byte differs.
 */
#include "framework/rooms/BinaryHeader.h"

#include <gtest/gtest.h>

TEST(BinaryHeader, TellsWhatFollows) {
    ShareableObjectBinaryHeader written, read;
    written.CurrentRoomIdentifier = 7;
    SerializationWriter writer;
    BinaryHeader::Write(writer, written);
    Bytes bytes = writer.GetBytes();
    EXPECT_EQ(bytes, (Bytes{255, 255, 255, 255, 255, 255, 255, 255, 255, 7, 0, 0, 0}));

    SerializationReader reader(bytes);
    EXPECT_TRUE(BinaryHeader::Read(reader, read));
    EXPECT_EQ(read.CurrentRoomIdentifier, 7);
    reader.SetPosition(0);
    EXPECT_TRUE(BinaryHeader::Skip(reader, read));
    EXPECT_EQ(reader.GetPosition(), 13);
    EXPECT_FALSE(BinaryHeader::Skip(reader, read));

    // One byte short of the whole.
    SerializationReader cut(std::span<std::uint8_t>(bytes).first(12));
    EXPECT_FALSE(BinaryHeader::Read(cut, read));
    bytes[0] = 1;
    reader.SetPosition(0);
    EXPECT_FALSE(BinaryHeader::Read(reader, read));
}
