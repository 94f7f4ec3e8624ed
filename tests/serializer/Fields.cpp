#include <gtest/gtest.h>

#include "serializer/SerializationWriter.h"

namespace {

enum class Age { Baby = 1, Child = 2, Elder = -1 };

Bytes Written(const SerializationWriter& writer) {
    return {writer.GetBuffer().begin(), writer.GetBuffer().begin() + writer.Length()};
}

Bytes Hex(std::string_view text) {
    Bytes bytes;
    for (std::size_t i = 0; i < text.size(); i += text[i] == ' ' ? 1 : 2)
        if (text[i] != ' ')
            bytes.push_back(
                static_cast<std::uint8_t>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
    return bytes;
}

}  // namespace

TEST(Fields, HaveTheBytesThatFilesHold) {
    struct Case {
        const char* bytes;  // without the id, 7E 09 65 1E
        void (*write)(SerializationWriter& writer, std::int32_t id);
    };
    using Writer = SerializationWriter;
    const Case cases[] = {
        {"01000000 01", [](Writer& w, int id) { w.WriteBoolField(id, true); }},
        {"04000000 FEFFFFFF", [](Writer& w, int id) { w.WriteIntField(id, -2); }},
        {"08000000 0100000000000080", [](Writer& w, int id) { w.WriteLongField(id, INT64_MIN + 1); }},
        {"04000000 00000000", [](Writer& w, int id) { w.WriteIntZeroField(id); }},
        {"10000000 0000003F 0000803F 0000000000000000",
         [](Writer& w, int id) {
             w.WriteColorField(id, {1, 0, 0, 0.5f});
         }},
        {"04000000 01020304",
         [](Writer& w, int id) {
             w.WriteColor32Field(id, {1, 2, 3, 4});
         }},
        {"10000000 01000000 02000000 03000000 00001C80",
         [](Writer& w, int id) {
             w.WriteDecimalField(id, {1, 2, 3, 0x801C0000});
         }},
        {"0C000000 0000803F 00000040 00004040",
         [](Writer& w, int id) {
             w.WriteVector3Field(id, {1, 2, 3});
         }},
        {"FFFFFFFF", [](Writer& w, int id) { w.WriteStringField(id, None); }},
        {"00000000", [](Writer& w, int id) { w.WriteStringField(id, ""); }},
        {"03000000 616263", [](Writer& w, int id) { w.WriteStringField(id, "abc"); }},
        {"08000000 01000000 FEFFFFFF",
         [](Writer& w, int id) {
             w.WriteIntListField(id, {{1, -2}});
         }},
        {"08000000 01000000 FEFFFFFF",
         [](Writer& w, int id) {
             w.WriteIntArrayField(id, {{1, -2}});
         }},
        {"FFFFFFFF", [](Writer& w, int id) { w.WriteIntListField(id, None); }},
        {"00000000", [](Writer& w, int id) { w.WriteIntListField(id, {}); }},
        {"03000000 010001",
         [](Writer& w, int id) {
             w.WriteBoolArrayField(id, {{true, false, 4}});
         }},
        {"0D000000 02000000 01000000 61 00000000",
         [](Writer& w, int id) {
             w.WriteStringArrayField(id, {{Text("a"), Text()}});
         }},
        {"00000000", [](Writer& w, int id) { w.WriteStringListField(id, {}); }},
        {"FFFFFFFF", [](Writer& w, int id) { w.WriteStringListField(id, None); }},
        {"0C000000 01000000 02000000 FFFFFFFF",
         [](Writer& w, int id) {
             w.WriteEnumArrayField<Age>(id, {{Age::Baby, Age::Child, Age::Elder}});
         }},
    };
    for (const Case& c : cases) {
        Writer writer;
        c.write(writer, 509938046);
        EXPECT_EQ(Written(writer), Hex(std::string("7E09651E") + c.bytes)) << c.bytes;
    }
}
