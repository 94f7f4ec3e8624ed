/*
 * Checks that fields are stored as fixed bytes: an id hashed from name and type, a little-endian
 * length, then the value. Tables pair hex text with small functions that write or read one field,
 * so one loop can compare the writer's output with the bytes and then read it back. Other tests
 * give the reader bytes made by hand or patched afterwards, to see which lengths it passes over
 * and which it refuses. The last tests watch the writer's buffer, where capacity, written length
 * and position are three separate things.
 */
#include <gtest/gtest.h>

#include "serializer/SerializationWriter.h"

namespace {

using Writer = SerializationWriter;
using Reader = SerializationReader;

enum class Age { Baby = 1, Child = 2, Elder = -1 };

// Has a stored name but describes no fields. That is enough to make a field id from it, while
// WriteField throws std::logic_error for it further down.
struct Clickable {
    static constexpr TypeName Stored{"Core", "Framework.Core.Clickable"};
};
struct Outer {
    struct FrameworkTransformDelegate {
        static constexpr TypeName Stored{"Core", "Framework.Core.Outer+FrameworkTransformDelegate"};
    };
};

// Steps over one character at a space and over two otherwise: "7E 09" gives 0x7E at 0, skips 2 and
// gives 0x09 at 3. The i + 1 bound drops a lone last digit, and a pair that does not begin as a
// hex number makes std::stoi throw.
Bytes Hex(std::string_view text) {
    Bytes bytes;
    for (std::size_t i = 0; i + 1 < text.size(); i += text[i] == ' ' ? 1 : 2)
        if (text[i] != ' ')
            bytes.push_back(
                static_cast<std::uint8_t>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
    return bytes;
}

template <class T>
Array<T> ArrayOf(std::initializer_list<Element<T>> items) {
    return std::vector<Element<T>>(items);
}
template <class T>
List<T> ListOf(std::initializer_list<Element<T>> items) {
    return std::vector<Element<T>>(items);
}

// As little-endian bytes this is 7E 09 65 1E, the prefix that the table test below puts before
// each expected value.
constexpr std::int32_t Enabled = 509938046;

}  // namespace

// The type counts as well as the name: "values" has one id as a list of ints and another as a list
// of texts, so a field whose type changes is no longer found under its old id.
TEST(Fields, AreStoredUnderIdsMadeFromNameAndType) {
    // The hash starts at 23, and for each UTF-16 unit multiplies by 31 and adds the unit: "abc"
    // goes from 23 to 810, 25208 and 781547. A character beyond 16 bits counts as its two
    // surrogates, here D83D and DE0A.
    const std::pair<std::int32_t, std::int32_t> cases[] = {
        {FieldName<bool>("enabled").id, Enabled},
        {FieldName<bool>("overrideDropSound").id, -1100315733},
        {FieldName<float>("value").id, 1534018722},
        {FieldName<std::uint8_t>("index").id, -1032884541},
        {FieldName<Clickable>("clickable").id, -1204320649},
        {FieldName<List<std::int32_t>>("values").id, -1666487241},
        {FieldName<List<Text>>("values").id, 1151202892},
        {FieldName<Array<Age>>("triggerEvents").id, 691743860},
        {FieldName<Outer::FrameworkTransformDelegate>("executeEvents").id, 2145826378},
        {GetInt32Hash(""), 23},
        {GetInt32Hash("abc"), 781547},
        {GetInt32Hash("\U0001F60A"), (23 * 31 + 0xD83D) * 31 + 0xDE0A},
    };
    for (auto [id, expected] : cases) EXPECT_EQ(id, expected);
}

TEST(Fields, HaveTheBytesThatFilesHold) {
    struct Case {
        const char* bytes;  // after the id
        void (*write)(Writer& writer, std::int32_t id);
        bool (*read)(Reader& reader);  // whether it is what was written
    };
    const Case cases[] = {
        {"01000000 01", [](Writer& w, int id) { w.WriteBoolField(id, true); },
         [](Reader& r) { return r.ReadBoolField(); }},
        {"04000000 FEFFFFFF", [](Writer& w, int id) { w.WriteIntField(id, -2); },
         [](Reader& r) { return r.ReadIntField() == -2; }},
        {"08000000 0100000000000080", [](Writer& w, int id) { w.WriteLongField(id, INT64_MIN + 1); },
         [](Reader& r) { return r.ReadLongField() == INT64_MIN + 1; }},
        {"04000000 00000000", [](Writer& w, int id) { w.WriteIntZeroField(id); },
         [](Reader& r) { return r.ReadUIntField() == 0; }},
        {"10000000 0000003F 0000803F 0000000000000000",
         [](Writer& w, int id) {
             // The fourth component is stored first and the other three follow: 0000003F is 0.5
             // and 0000803F is 1.
             w.WriteColorField(id, {1, 0, 0, 0.5f});
         },
         [](Reader& r) {
             return r.ReadColorField() == Color{1, 0, 0, 0.5f};
         }},
        {"04000000 01020304",
         [](Writer& w, int id) {
             // Unlike in Color, the components are stored in the order in which they are given.
             w.WriteColor32Field(id, {1, 2, 3, 4});
         },
         [](Reader& r) {
             return r.ReadColor32Field() == Color32{1, 2, 3, 4};
         }},
        {"10000000 01000000 02000000 03000000 00001C80",
         [](Writer& w, int id) {
             // The last number holds the sign in its top bit and the power of ten in bits 16 to
             // 23. 0x1C is 28, which is still accepted; 29 is refused in a later test.
             w.WriteDecimalField(id, {1, 2, 3, 0x801C0000});
         },
         [](Reader& r) {
             return r.ReadDecimalField() == Decimal{1, 2, 3, 0x801C0000};
         }},
        {"0C000000 0000803F 00000040 00004040",
         [](Writer& w, int id) {
             w.WriteVector3Field(id, {1, 2, 3});
         },
         [](Reader& r) {
             return r.ReadVector3Field() == Vector3{1, 2, 3};
         }},
        {"FFFFFFFF", [](Writer& w, int id) { w.WriteStringField(id, None); },
         [](Reader& r) { return r.ReadStringField().IsNone(); }},
        {"00000000", [](Writer& w, int id) { w.WriteStringField(id, ""); },
         [](Reader& r) {
             // Length -1 means none and length 0 means empty. Both have no characters, so empty()
             // alone would not tell them apart.
             Text text = r.ReadStringField();
             return text.empty() && !text.IsNone();
         }},
        {"03000000 616263", [](Writer& w, int id) { w.WriteStringField(id, "abc"); },
         [](Reader& r) { return r.ReadStringField() == "abc"; }},
        {"08000000 01000000 FEFFFFFF",
         [](Writer& w, int id) {
             // The length counts bytes and not items, so two ints give 8. Lists and arrays share
             // one form, which is why this row and the next one read each as the other.
             w.WriteIntListField(id, ListOf<std::int32_t>({1, -2}));
         },
         [](Reader& r) {
             return r.ReadIntArrayField() == ArrayOf<std::int32_t>({1, -2});
         }},
        {"08000000 01000000 FEFFFFFF",
         [](Writer& w, int id) {
             w.WriteIntArrayField(id, ArrayOf<std::int32_t>({1, -2}));
         },
         [](Reader& r) {
             return r.ReadIntListField() == ListOf<std::int32_t>({1, -2});
         }},
        {"FFFFFFFF", [](Writer& w, int id) { w.WriteIntListField(id, None); },
         [](Reader& r) { return r.ReadIntListField().IsNone(); }},
        {"00000000", [](Writer& w, int id) { w.WriteIntListField(id, {}); },
         [](Reader& r) {
             List<int> list = r.ReadIntListField();
             return list.empty() && !list.IsNone();
         }},
        {"03000000 010001",
         [](Writer& w, int id) {
             // The 4 is stored as 01, so it comes back as 1 and not as the number that was given.
             w.WriteBoolArrayField(id, ArrayOf<bool>({1, 0, 4}));
         },
         [](Reader& r) {
             return r.ReadBoolArrayField() == ArrayOf<bool>({1, 0, 1});
         }},
        {"20000000 0000803F 00000000 00000000 00000000 00000000 0000803F 00000000 00000000",
         [](Writer& w, int id) {
             // The fourth component leads in each item: the 1 of the first color takes bytes 0 to
             // 3, that of the second bytes 20 to 23.
             w.WriteColorListField(id, ListOf<Color>({{0, 0, 0, 1}, {1, 0, 0, 0}}));
         },
         [](Reader& r) {
             return r.ReadColorListField() == ListOf<Color>({{0, 0, 0, 1}, {1, 0, 0, 0}});
         }},
        {"0D000000 02000000 01000000 61 00000000",
         [](Writer& w, int id) {
             // Texts vary in size, so a count stands before the items and is part of the length: 4
             // for the count, 4 + 1 for "a" and 4 for the empty text make 13, or 0x0D.
             w.WriteStringArrayField(id, ArrayOf<Text>({"a", ""}));
         },
         [](Reader& r) {
             return r.ReadStringListField() == ListOf<Text>({"a", ""});
         }},
        {"00000000", [](Writer& w, int id) { w.WriteStringListField(id, {}); },
         [](Reader& r) {
             // Without items the count is left out as well, so the length is 0 and not 4.
             List<Text> list = r.ReadStringListField();
             return list.empty() && !list.IsNone();
         }},
        {"FFFFFFFF", [](Writer& w, int id) { w.WriteStringListField(id, None); },
         [](Reader& r) { return r.ReadStringArrayField().IsNone(); }},
        {"0C000000 01000000 02000000 FFFFFFFF",
         [](Writer& w, int id) {
             // Enums are stored as 32-bit numbers. The FFFFFFFF of Elder is a value here; it would
             // mean none only in the place of the length.
             w.WriteEnumArrayField(id, ArrayOf<Age>({Age::Baby, Age::Child, Age::Elder}));
         },
         [](Reader& r) {
             return r.ReadEnumListField<Age>() == ListOf<Age>({Age::Baby, Age::Child, Age::Elder});
         }},
    };
    for (const Case& c : cases) {
        Writer writer;
        c.write(writer, Enabled);
        EXPECT_EQ(writer.GetBytes(), Hex(std::string("7E09651E ") + c.bytes)) << c.bytes;
        Reader reader = writer.GetReader();
        // The id must be taken first, because the field readers start at the length. Afterwards
        // the position has to be at the very end, or a field behind this one would be read from
        // the wrong place.
        EXPECT_EQ(reader.ReadInt(), Enabled);
        EXPECT_TRUE(c.read(reader)) << c.bytes;
        EXPECT_EQ(reader.GetPosition(), reader.Length()) << c.bytes;
    }
}

TEST(Fields, OfUnknownIdsArePassedOver) {
    Writer writer;
    writer.WriteStringListField(1, ListOf<Text>({"one", "two"}));
    writer.WriteNullField(2);
    writer.WriteEmptyArrayField(3);
    int start = writer.BeginObject();
    writer.WriteBoolField(Enabled, true);
    writer.EndObject(4, start);
    // A negative length counts as no body at all. Moving by -7 would lead back into bytes already
    // read, and field 6 would not be found.
    writer.WriteHashAndLength(5, -7);
    writer.WriteIntField(6, 42);

    Reader reader = writer.GetReader();
    std::vector<std::int32_t> ids;
    int value = 0;
    // The callback reads only field 6, and ReadFields moves past what is left unread. The flag
    // inside object 4 is not reported, since the object is passed over as a whole.
    reader.ReadFields(reader.Length(), [&](std::int32_t id) {
        ids.push_back(id);
        if (id == 6) value = reader.ReadIntField();
    });
    EXPECT_EQ(ids, (std::vector{1, 2, 3, 4, 5, 6}));
    EXPECT_EQ(value, 42);
    EXPECT_EQ(reader.GetPosition(), reader.Length());
}

TEST(Fields, EndWhereTheySayAndNotWhereTheirKindWould) {
    // The first field claims 8 bytes where an int needs 4: the value is 42, and the next field is
    // looked for behind the FFFFFFFF. The flag starts as true so that reading 02 as false can be
    // seen.
    Bytes bytes =
        Hex("01000000 08000000 2A000000 FFFFFFFF"
            "02000000 01000000 02");  // a longer number, then a flag that is neither true nor false
    Reader reader(bytes);
    int value = 0;
    bool flag = true;
    reader.ReadFields(reader.Length(), [&](std::int32_t id) {
        if (id == 1) value = reader.ReadIntField();
        if (id == 2) flag = reader.ReadBoolField();
    });
    EXPECT_EQ(value, 42);
    EXPECT_FALSE(flag);
}

TEST(Fields, ThatCannotBeTrueAreRefused) {
    struct Case {
        const char* what;
        const char* bytes;
        void (*read)(Reader& reader);
    };
    // FFFFFF7F is the largest int, so adding it to a position above 0 would overflow. FEFFFFFF is
    // -2, and only -1 stands for none. F0FFFF7F is a multiple of 16, the size of a Vector4, so its
    // remainder does not give it away. The text that leaves its array has its second byte in the
    // data, but the array's 9 bytes end before it.
    const Case cases[] = {
        {"number cut short", "04000000 0000", [](Reader& r) { r.ReadIntField(); }},
        {"number without a length", "0400", [](Reader& r) { r.ReadIntField(); }},
        {"text longer than the data", "05000000 61626364", [](Reader& r) { r.ReadStringField(); }},
        {"text of the largest length", "FFFFFF7F 61", [](Reader& r) { r.ReadStringField(); }},
        {"text of an impossible length", "FEFFFFFF 61", [](Reader& r) { r.ReadStringField(); }},
        {"half a character", "02000000 61C3", [](Reader& r) { r.ReadStringField(); }},
        {"half a surrogate pair", "03000000 EDA080", [](Reader& r) { r.ReadStringField(); }},
        {"array longer than the data", "F0FFFF7F 00000000", [](Reader& r) { r.ReadVector4ArrayField(); }},
        {"more texts than bytes", "08000000 FFFFFF7F 00000000", [](Reader& r) { r.ReadStringArrayField(); }},
        {"fewer than no texts", "08000000 FFFFFFFF 00000000", [](Reader& r) { r.ReadStringArrayField(); }},
        {"text that leaves its array", "09000000 01000000 02000000 61 62",
         [](Reader& r) { r.ReadStringArrayField(); }},
        {"a text that is none in an array", "08000000 01000000 FFFFFFFF",
         [](Reader& r) { r.ReadStringArrayField(); }},
        {"decimal of 10 to the power of 29", "10000000 00000000 00000000 00000000 00001D00",
         [](Reader& r) { r.ReadDecimalField(); }},
        {"object longer than the data", "05000000 00000000", [](Reader& r) { r.BeginObject(); }},
        {"unknown field longer than the data", "FFFFFF7F 00000000", [](Reader& r) { r.IgnoreField(); }},
        {"place before the data", "00000000", [](Reader& r) { r.OfsetPosition(-1); }},
        {"place behind the data", "00000000", [](Reader& r) { r.SetPosition(5); }},
    };
    for (const Case& c : cases) {
        Bytes bytes = Hex(c.bytes);
        Reader reader(bytes);
        EXPECT_THROW(c.read(reader), std::exception) << c.what;
    }
}

TEST(Fields, CannotBeReadBeyondTheObjectThatHoldsThem) {
    Writer writer;
    int start = writer.BeginObject();
    writer.WriteIntField(1, 5);
    writer.EndObject(9, start);
    writer.WriteIntField(2, 6);
    // start is where the object's first field begins, so start + 4 is that field's length. Raised
    // from 4 to 5, it takes in the first byte of the id behind the object. That byte exists, so
    // only the end given to ReadFields can reveal the error.
    writer.WriteIntAt(start + 4, 5);  // the inner field claims a byte of the outer one

    Reader reader = writer.GetReader();
    reader.ReadInt();
    int end = reader.BeginObject();
    EXPECT_THROW(reader.ReadFields(end, [](std::int32_t) {}), std::exception);
    // The end from BeginObject is still good after the exception, so reading can go on with the
    // next field.
    reader.SetPosition(end);
    EXPECT_EQ(reader.ReadInt(), 2);
    EXPECT_EQ(reader.ReadIntField(), 6);
}

TEST(Fields, ThatNoReaderWouldTakeAreNotWritten) {
    Writer writer;
    // These bytes are the UTF-8 form of a lone surrogate, which the reader refuses too. Stored,
    // such a field could not be read back.
    EXPECT_THROW(writer.WriteStringField(1, "\xED\xA0\x80"), std::invalid_argument);
    EXPECT_THROW(writer.WriteStringArrayField(1, ArrayOf<Text>({"a", None})), std::invalid_argument);
    EXPECT_THROW(writer.WriteField(1, Clickable()), std::logic_error);
}

TEST(Writer, GrowsByDoublingOrToWhatIsNeeded) {
    // From 256 the capacity grows to its double or to what is asked, whichever is more: 300 gives
    // 512, while 1000 is more than 512 and is taken as it is.
    for (auto [asked, capacity] : {std::pair{0, 256u}, {100, 256u}, {256, 256u}, {300, 512u}, {1000, 1000u}})
        EXPECT_EQ(Writer(asked).GetBuffer().size(), capacity);
    EXPECT_THROW(Writer(-1), std::length_error);

    Writer writer;
    // 256 bytes fill the buffer without growing it, and one more doubles it. Then 257 + 4743 makes
    // 5000, which is beyond 1024. The bytes checked at the end show that growing keeps the
    // contents.
    writer.Write(Bytes(256, 7));
    writer.WriteByte(8);
    EXPECT_EQ(writer.GetBuffer().size(), 512u);
    writer.Write(Bytes(4743, 9));
    EXPECT_EQ(writer.GetBuffer().size(), 5000u);
    EXPECT_EQ(writer.GetBytes()[255], 7);
    EXPECT_EQ(writer.GetBytes()[256], 8);
    EXPECT_EQ(writer.GetBytes().back(), 9);
}

TEST(Writer, MovesWithinWhatWasWritten) {
    Writer writer;
    writer.WriteIntField(1, 2);
    // The field ends at 12, so this stretches the length to 20, with zeros in bytes 12 to 15.
    // Going back to 4 does not shorten it, which is why GoToEnd returns to 20.
    writer.SetPosition(20);
    EXPECT_EQ(writer.Length(), 20);
    writer.SetPosition(4);
    writer.GoToEnd();
    EXPECT_EQ(writer.GetPosition(), 20);

    // An int at 16 ends exactly at the length of 20, and one at 17 would cross it. Moving by -21
    // would give position -1, and 257 is one more than the capacity.
    writer.WriteIntAt(16, -1);
    EXPECT_THROW(writer.WriteIntAt(17, 0), std::out_of_range);
    EXPECT_THROW(writer.WriteIntAt(-1, 0), std::out_of_range);
    EXPECT_THROW(writer.OffsetPosition(-21), std::length_error);
    EXPECT_THROW(writer.SetLength(257), std::out_of_range);
    EXPECT_EQ(writer.GetBytes(), Hex("01000000 04000000 02000000 00000000 FFFFFFFF"));

    writer.Clear();
    // Room for id and length is left here and filled in by EndObject, once the size is known: 4 +
    // 4 + 1 makes 9.
    int start = writer.BeginObject();
    writer.WriteBoolField(Enabled, true);
    writer.EndObject(3, start);
    EXPECT_EQ(writer.GetBytes(), Hex("03000000 09000000 7E09651E 01000000 01"));
}
