/*
 * Sends small graphs of objects into a stream and loads them back, checking the bytes, the order
 * of records and what survives an error. A stream is a count and then records, each with an
 * identifier, a type id, a length and fields; a reference is stored as the identifier of its
 * target, or 0. The sample types are registered while the program starts, since registration is
 * refused once the fixture has initialised the mappings. Within a test one identifier manager
 * serves writing and reading, so an object can be loaded by the number it was saved under.
 */
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "tests/Game.h"

namespace {

// A record that may be none, and one that never is.
struct Sticker {
    static constexpr TypeName Stored{"Tests", "Tests.Sticker"};
    static void Describe(Description<Sticker>& type) {
        type.Saved("text", &Sticker::text).Saved("size", &Sticker::size);
    }
    // Runs after the fields are read, so an exception here comes when text and size are already in
    // place. One test relies on that.
    void OnAfterDeserialize() {
        if (text == "torn") throw std::runtime_error("A torn sticker");
    }
    Text text = "new";
    int size = 7;
};

struct Spot {
    static constexpr TypeName Stored{"Tests", "Tests.Spot", true};
    static void Describe(Description<Spot>& type) { type.Saved("x", &Spot::x); }
    float x = 0;
};

struct Paper : Object {
    static constexpr TypeName Stored{"Tests", "Tests.Paper"};
    static void Describe(Description<Paper>& type) {
        // A late field goes behind the fields of the whole chain of types: a Note stores its own
        // fields, then kind, then secret.
        type.Extends<Object>().Saved("kind", &Paper::kind).SavedLate("secret", &Paper::secret);
    }
    int kind = 1, secret = 2;
};

// An object of no special kind: its record holds its fields and nothing else.
struct Note : Paper {
    static constexpr TypeName Stored{"Tests", "Tests.Note"};
    static void Describe(Description<Note>& type) {
        type.Extends<Paper>()
            .Saved("text", &Note::text)
            .Saved("next", &Note::next)
            .Saved("others", &Note::others)
            .SceneOnly("draft", &Note::draft);
    }
    // Counts the calls, so that tests can see that each object is completed exactly once, even one
    // whose record is empty.
    void OnAfterDeserialize() { ++loads; }

    Text text = None;
    Ref<Note> next;
    // None leaves the field out of the record, as a null next does. A text of None is still
    // written, with length -1.
    Array<Ref<Note>> others = None;
    int draft = 0;
    int loads = 0;
};

struct Album : Object {
    static constexpr TypeName Stored{"Tests", "Tests.Album"};
    static void Describe(Description<Album>& type) {
        type.Extends<Object>()
            .Saved("cover", &Album::cover)
            .Saved("spare", &Album::spare)
            .Saved("stickers", &Album::stickers)
            .Saved("spots", &Album::spots)
            .Saved("dots", &Album::dots)
            .Saved("rest", &Album::rest);
    }
    Sticker cover;
    std::optional<Sticker> spare;
    Array<std::optional<Sticker>> stickers;
    Array<Spot> spots;
    List<Spot> dots;
    List<Sticker> rest = None;
};

// Gets a new note while it is saved.
struct Notepad : Object {
    static constexpr TypeName Stored{"Tests", "Tests.Notepad"};
    static void Describe(Description<Notepad>& type) { type.Extends<Object>().Saved("note", &Notepad::note); }
    // Replaces the note in the middle of a save. The old one is destroyed first, so the new one
    // can take over its place, and the writer must not mistake one for the other.
    void OnBeforeSerialize() {
        DestroyNow(note);
        note = New<Note>();
        note->text = "new";
    }
    Ref<Note> note;
};

// Known as a type but not given to the serialization mappings below, so that the writer meets an
// object it has no serializer for.
struct Unsaved : Note {
    static constexpr TypeName Stored{"Tests", "Tests.Unsaved"};
    static void Describe(Description<Unsaved>& type) { type.Extends<Note>(); }
};

// Exists for its side effect: the function runs during static initialisation, before a fixture can
// call Initialize. Unsaved is missing from the loop on purpose, as a test needs it unregistered.
[[maybe_unused]] const bool isKnown = [] {
    Types::Register<Note, Album, Notepad, Unsaved>();
    for (const Type* type : {&TypeOf<Note>(), &TypeOf<Album>(), &TypeOf<Notepad>()})
        SerializationMappings::RegisterObjectSerializeDeserializeMethods(*type);
    return true;
}();

// std::type_identity_t keeps Member from being deduced, so each caller has to name the stored
// type, which is part of the id.
template <class Member>
constexpr std::int32_t Id(FieldName<std::type_identity_t<Member>> name) {
    return name.id;
}

class Graph : public Game {
protected:
    // Closes registration. It runs again for each test, because the test library builds a new
    // fixture every time; that also gives each test an empty writer and fresh identifiers.
    Graph() { SerializationMappings::Initialize(); }

    static Note& MakeNote(std::string text, Note* next = nullptr) {
        Note& note = *New<Note>();
        note.text = text;
        note.next = next;
        return note;
    }

    // With count false, records are added behind those already there and the count at the start
    // does not cover them.
    void Write(Object& root, bool count = true) {
        SerializationTree(writer, assets, identifiers).WriteObject(root, count);
    }
    // Builds a record by hand, for streams the writer would not produce. The length is first
    // written as 0 and then patched at start - 4, when the fields are known. The count of the
    // stream is left to the caller.
    template <class T>
    void WriteRecord(std::uint32_t identifier, const std::function<void()>& writeFields) {
        writer.WriteUInt(identifier);
        writer.WriteLong(NameOf<T>.Id());
        writer.WriteInt(0);
        int start = writer.GetPosition();
        writeFields();
        writer.WriteIntAt(start - 4, writer.GetPosition() - start);
    }
    std::uint32_t IdentifierOf(const Object& object) {
        return identifiers.GetUpdatedIdentifier(object.GetInstanceID());
    }
    // The texts of the notes in the stream, in its order.
    std::string Texts() {
        std::string texts;
        SerializationReader reader = writer.GetReader();
        DeserializationTree tree(reader, assets, identifiers);
        // No identifier is asked for; the callback goes through the records in stream order and
        // gets each object itself. The cast takes each one for a Note, so the stream may hold
        // nothing else.
        tree.LoadObjects({}, [&](DeserializationTree& tree) {
            for (ObjectDeserializeData& record : tree.GetRecords())
                if (Object* note = tree.GetObject(record, DeserializeLoadFlags::RootObjectLoad))
                    texts += static_cast<Note*>(note)->text;
        });
        return texts;
    }

    // Compares a record's body, by its place in the stream, with what is written here.
    void ExpectBody(std::size_t place, const std::function<void(SerializationWriter&)>& write) {
        SerializationReader reader = writer.GetReader();
        reader.OfsetPosition(4);
        for (; place > 0; --place) {
            reader.OfsetPosition(12);
            reader.IgnoreField();
        }
        reader.OfsetPosition(12);
        auto body = reader.ReadBytes(reader.ReadInt());
        SerializationWriter expected;
        write(expected);
        Bytes bytes = expected.GetBytes();
        EXPECT_EQ(Bytes(body.begin(), body.end()), bytes);
    }

    RuntimeAssetDatabase assets;
    ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
    SerializationWriter writer;
};

}  // namespace

TEST_F(Graph, IsAStreamOfRecords) {
    Note& note = *New<Note>();
    Write(note);
    SerializationWriter expected;
    expected.WriteUInt(1);  // records
    expected.WriteUInt(2);  // the first identifier
    expected.WriteLong(NameOf<Note>.Id());
    // The text of None takes 8 bytes, id and length, and the two ints take 12 each. Nothing is
    // stored for next, others and draft.
    expected.WriteInt(32);
    expected.WriteStringField(Id<Text>("text"),
                              None);  // own fields, then those of the base, the late ones last
    expected.WriteIntField(Id<int>("kind"), 1);
    expected.WriteIntField(Id<int>("secret"), 2);
    // The lengths must agree before the bytes are compared, since the buffers are larger than what
    // was written to them.
    ASSERT_EQ(writer.Length(), expected.Length());
    EXPECT_TRUE(std::equal(writer.GetBuffer().begin(), writer.GetBuffer().begin() + writer.Length(),
                           expected.GetBuffer().begin()));
}

TEST_F(Graph, StoresReferencesAsIdentifiers) {
    Note &a = MakeNote("a"), &b = MakeNote("b"), &gone = MakeNote("gone"), &hidden = MakeNote("hidden");
    a.next = &gone;
    // With a as 2 and b as 3 this becomes 3, 0, 0, 2, 3. The null and the hidden note turn into 0
    // instead of being dropped, so the other items keep their indexes.
    a.others = std::vector<Ref<Note>>{&b, nullptr, &hidden, &a, &b};
    b.others = Array<Ref<Note>>();
    hidden.SetHideFlags(DoNotSave);
    // The reference in a.next now leads to a destroyed note. It is stored as 0, while the null
    // next of b is not stored at all.
    DestroyNow(&gone);
    Write(a);
    ExpectBody(0, [&](SerializationWriter& w) {
        w.WriteStringField(Id<Text>("text"), "a");
        w.WriteUIntField(Id<Ref<Note>>("next"), 0);
        w.WriteUIntArrayField(Id<Array<Ref<Note>>>("others"), std::vector{3u, 0u, 0u, 2u, 3u});
        w.WriteIntField(Id<int>("kind"), 1);
        w.WriteIntField(Id<int>("secret"), 2);
    });
    ExpectBody(1, [&](SerializationWriter& w) {
        w.WriteStringField(Id<Text>("text"), "b");
        w.WriteEmptyArrayField(Id<Array<Ref<Note>>>("others"));
        w.WriteIntField(Id<int>("kind"), 1);
        w.WriteIntField(Id<int>("secret"), 2);
    });
}

TEST_F(Graph, FramesRecordsByTheirLength) {
    Album& album = *New<Album>();
    album.stickers = std::vector<std::optional<Sticker>>{Sticker{"a", 1}, std::nullopt};
    album.spots = std::vector<Spot>{{3}};
    album.dots = std::vector<Spot>{{4}};
    Write(album);
    ExpectBody(0, [&](SerializationWriter& w) {
        // Takes the id only at the end, because EndObject writes id and length together after the
        // fields are done.
        auto frame = [&](std::int32_t id, auto fields) {
            int start = w.BeginObject();
            fields();
            w.EndObject(id, start);
        };
        auto sticker = [&](const char* text, int size) {
            w.WriteStringField(Id<Text>("text"), text);
            w.WriteIntField(Id<int>("size"), size);
        };
        auto spot = [&](float x) { w.WriteFloatField(Id<float>("x"), x); };
        // The ids are made from Array<Sticker> although the member holds std::optional<Sticker>:
        // whether an item may be none is not part of the stored type.
        constexpr std::int32_t stickers = Id<Array<Sticker>>("stickers"), spots = Id<Array<Spot>>("spots");
        frame(Id<Sticker>("cover"), [&] { sticker("new", 7); });
        w.WriteNullField(Id<Sticker>("spare"));
        frame(stickers, [&] {
            w.WriteInt(2);
            frame(0, [&] { sticker("a", 1); });
            // An item that is none carries the id of the field, while one that is there is framed
            // with 0.
            w.WriteNullField(stickers);
        });
        frame(spots, [&] {
            w.WriteInt(1);
            frame(spots, [&] { spot(3); });  // arrays of structs repeat the field's id, lists don't
        });
        frame(Id<List<Spot>>("dots"), [&] {
            w.WriteInt(1);
            frame(0, [&] { spot(4); });
        });
        w.WriteNullField(Id<List<Sticker>>("rest"));
    });

    SerializationReader reader = writer.GetReader();
    auto* back = As<Album>(DeserializationTree(reader, assets, identifiers).LoadObject(2));
    ASSERT_TRUE(back);
    EXPECT_EQ(back->cover.text, "new");
    EXPECT_FALSE(back->spare);
    ASSERT_EQ(back->stickers.size(), 2u);
    EXPECT_EQ(back->stickers[0]->size, 1);
    EXPECT_FALSE(back->stickers[1]);
    EXPECT_EQ(back->spots[0].x, 3);
    EXPECT_EQ(back->dots[0].x, 4);
    EXPECT_TRUE(back->rest.IsNone());
}

TEST_F(Graph, HoldsAllThatIsReachedOnceAndTheNearestFirst) {
    Note &d = MakeNote("d"), &c = MakeNote("c"), &b = MakeNote("b", &d), &a = MakeNote("a", &b);
    a.others = std::vector<Ref<Note>>{&c, &b, &a};
    d.next = &a;
    Object* roots[]{&a, nullptr, &a, &c};
    // Records come in order of distance: the roots a and c, then b from a, then d from b. The null
    // and the second a add nothing, and d leading back to a does not start a new round.
    SerializationTree(writer, assets, identifiers).WriteObjects(roots, true);
    EXPECT_EQ(Texts(), "acbd");

    writer.Clear();
    // The extra bits matter: a note whose flags are DoNotSave alone is stored as 0 where it is
    // referred to, as an earlier test shows, but this one still gets a record.
    c.SetHideFlags(DoNotSave | 9);  // left out as a root, but not where others refer to it
    Object* hidden[]{&c};
    SerializationTree(writer, assets, identifiers).WriteObjects(hidden, true);
    EXPECT_EQ(Texts(), "");
    writer.Clear();
    Write(a);
    EXPECT_EQ(Texts(), "abcd");
}

TEST_F(Graph, LeavesOutTypesThatAreNotRegistered) {
    errorsExpected = true;
    Note& note = MakeNote("note", New<Unsaved>());
    Write(note);
    EXPECT_EQ(Texts(), "note");
    EXPECT_TRUE(log.Has(LogLevel::Error, "No serializeData was found for  (Unsaved) Tests.Unsaved"));
    // Initialize has already run, so this changes nothing: it only leaves a line in the log, and
    // there is still no serializer.
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<Unsaved>());
    EXPECT_TRUE(log.Has(LogLevel::Info, "Cannot register serialize method now"));
    EXPECT_FALSE(SerializationMappings::GetObjectSerializer(TypeOf<Unsaved>()));
}

// An object keeps what its record does not tell.
TEST_F(Graph, ReadsFieldsInAnyOrder) {
    writer.WriteUInt(2);
    WriteRecord<Note>(5, [&] {
        writer.WriteIntField(Id<int>("secret"), 8);
        writer.WriteStringField(12345, "of a later version");
        writer.WriteIntField(Id<int>("draft"), 9);
        // Record 5 refers to itself, so the object must be found under its identifier while its
        // own fields are being read.
        writer.WriteUIntField(Id<Ref<Note>>("next"), 5);
        writer.WriteStringField(Id<Text>("text"), "first");
        // When a field appears twice, the later value replaces the earlier one.
        writer.WriteStringField(Id<Text>("text"), "last");
    });
    WriteRecord<Note>(6, [] {});

    SerializationReader reader = writer.GetReader();
    std::uint32_t both[]{5, 6};
    std::vector<Object*> loaded = DeserializationTree(reader, assets, identifiers).LoadObjects(both);
    Note &note = *As<Note>(loaded[0]), &empty = *As<Note>(loaded[1]);
    EXPECT_EQ(note.text, "last");
    EXPECT_EQ(note.next, &note);
    EXPECT_EQ(note.secret, 8);
    EXPECT_EQ(note.kind, 1);
    EXPECT_EQ(note.draft, 0);
    EXPECT_TRUE(empty.text.IsNone());
    EXPECT_EQ(empty.loads, 1);
    // Loading also ties the object to the identifier in its record, so a later save can use the
    // same number.
    EXPECT_EQ(IdentifierOf(note), 5u);
}

TEST_F(Graph, AnErrorCostsNoMoreThanTheValueItIsIn) {
    errorsExpected = true;
    Album& album = *New<Album>();
    album.cover.text = "torn";
    // 0xFF is never valid in UTF-8, so this text fails while the album is written. Only the text
    // is lost: size behind it is stored and read back as 3, and text keeps its default.
    album.stickers = std::vector<std::optional<Sticker>>{Sticker{"\xFF", 3}};
    Write(album);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Record 2 (Tests.Album): A text is not well-formed UTF-8"));
    log.lines.clear();

    SerializationReader reader = writer.GetReader();
    auto* back = As<Album>(DeserializationTree(reader, assets, identifiers).LoadObject(2));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Record 2 (Tests.Album): A torn sticker"));
    EXPECT_EQ(back->cover.text, "torn");  // so that the next save still has it
    EXPECT_EQ(back->stickers[0]->text, "new");
    EXPECT_EQ(back->stickers[0]->size, 3);
}

// What a damaged field claims of those behind it would be read twice.
TEST_F(Graph, FieldsAreHeldToTheirEnds) {
    errorsExpected = true;
    auto frame = [&](std::int32_t id, auto fields) {
        int start = writer.BeginObject();
        fields();
        writer.EndObject(id, start);
    };
    // Counts two of the three records that follow, so one of the two extreme identifiers is
    // counted and the other one is appended.
    writer.WriteUInt(2);
    WriteRecord<Album>(5, [&] {
        frame(Id<Array<Sticker>>("stickers"), [&] {
            writer.WriteInt(2);
            frame(0, [&] { writer.WriteIntField(Id<int>("size"), 1); });
            // The array ends right here, yet this item claims 20 bytes more. They exist in the
            // stream, as part of cover, so only the array's own end can stop the reader. The first
            // item is kept and cover is read as usual.
            writer.WriteHashAndLength(0, 20);
        });
        frame(Id<Sticker>("cover"), [&] {
            // The text's length is right but its byte is not UTF-8. It keeps its default, and
            // reading goes on with size.
            writer.WriteHashAndLength(Id<Text>("text"), 1);
            writer.WriteByte(0xFF);
            writer.WriteIntField(Id<int>("size"), 9);
        });
    });
    WriteRecord<Note>(UINT32_MAX, [] {});
    WriteRecord<Note>(ObjectIdentifierManager::Highest, [] {});

    SerializationReader reader = writer.GetReader();
    DeserializationTree tree(reader, assets, identifiers);
    auto* album = As<Album>(tree.LoadObject(5));
    ASSERT_TRUE(album);
    ASSERT_EQ(album->stickers.size(), 1u);
    EXPECT_EQ(album->stickers[0]->size, 1);
    EXPECT_EQ(album->cover.text, "new");
    EXPECT_EQ(album->cover.size, 9);
    EXPECT_EQ(tree.GetHighestIdentifier(), 5u);  // the other ones would use up all numbers
}

TEST_F(Graph, TellsNewObjectsFromThoseWhosePlaceTheyTook) {
    Notepad& pad = *New<Notepad>();
    pad.note = &MakeNote("old");
    // The old note stands first, so the writer has already met it when saving pad destroys it and
    // creates the new one.
    Object* roots[]{pad.note, &pad};
    SerializationTree(writer, assets, identifiers).WriteObjects(roots, true);
    SerializationReader reader = writer.GetReader();
    auto* back = As<Notepad>(DeserializationTree(reader, assets, identifiers).LoadObject(IdentifierOf(pad)));
    ASSERT_TRUE(back && back->note);
    EXPECT_EQ(back->note->text, "new");
}

TEST_F(Graph, TellsWhatWasAppendedAndWhatWasStruckOut) {
    Note &a = MakeNote("a", &MakeNote("b")), &c = MakeNote("c");
    Write(a);
    // c is the next new object and gets 4, after a with 2 and b with 3, but the count stays at two
    // records.
    Write(c, false);
    a.text = "later";
    Write(a, false);  // the first record of an identifier counts

    auto load = [&](std::uint32_t identifier, bool appended) {
        SerializationReader reader = writer.GetReader();
        DeserializationTree tree(reader, assets, identifiers);
        // The callback runs when the records are listed but before the wanted object is made, so a
        // flag set here still decides the result. Of the repeated records only the first is
        // listed, which leaves a, b and c.
        Object* loaded = tree.LoadObject(identifier, [&](DeserializationTree& tree) {
            EXPECT_EQ(tree.GetRecords().size(), 3u);
            tree.GetRecords()[2].LoadOverflow = appended;
        });
        if (!loaded) loaded = tree.GetObjectDependency(identifier, 0);
        EXPECT_EQ(tree.GetHighestIdentifier(), 4u);
        return loaded ? static_cast<Note*>(loaded)->text : Text("none");
    };
    EXPECT_EQ(load(2, false), "a");
    EXPECT_EQ(load(4, false), "none");
    EXPECT_EQ(load(4, true), "c");
    EXPECT_EQ(load(9, true), "none");

    SerializationReader reader = writer.GetReader();
    std::uint32_t unknown[]{9, 0}, b[]{3};
    bool isDamaged;
    EXPECT_FALSE(DeserializationTree::RemoveObjects(reader, unknown, isDamaged));
    // The failed search has moved the reader, and RemoveObjects expects it at the start of the
    // stream.
    reader.SetPosition(0);
    // Works on the writer's own buffer, which the reader shares, so Texts sees the result without
    // anything being copied back.
    EXPECT_TRUE(DeserializationTree::RemoveObjects(reader, b, isDamaged));
    EXPECT_FALSE(isDamaged);
    EXPECT_EQ(Texts(), "a");  // c is still behind what was counted
}

TEST_F(Graph, KeepsWhatStandsBeforeTheDamage) {
    Write(MakeNote("a", &MakeNote("b")));
    // The stream has 114 bytes: 4 for the count, 61 for a and 49 for b. Without 1 or 30 bytes the
    // cut lies in the body of b and a is whole; with 2 bytes left not even the count can be read.
    for (int missing : {1, 30, writer.Length() - 2}) {
        std::span<std::uint8_t> cut = writer.GetReader().GetBuffer().first(writer.Length() - missing);
        SerializationReader reader(cut);
        DeserializationTree tree(reader, assets, identifiers);
        auto* a = As<Note>(tree.LoadObject(2));
        EXPECT_TRUE(tree.IsDamaged());
        EXPECT_EQ(a != nullptr, missing < 100);
        // The record of b is cut in every case, so a comes back with an empty reference instead of
        // half a note.
        EXPECT_FALSE(a && a->next);
        reader.SetPosition(0);
        std::uint32_t struckOut[]{3};
        bool isDamaged;
        EXPECT_FALSE(DeserializationTree::RemoveObjects(reader, struckOut, isDamaged));
        EXPECT_TRUE(isDamaged);
    }
}

// Each note refers to the one made before it, a chain of 20000. A writer or loader that called
// itself for each reference could run out of stack here.
TEST_F(Graph, CanBeAsDeepAsMemoryIsLarge) {
    constexpr int Count = 20000;
    Note* first = nullptr;
    for (int i = 0; i < Count; ++i) first = &MakeNote("note", first);
    Write(*first);
    SerializationReader reader = writer.GetReader();
    int count = 0;
    // The tree is gone once the loop begins; the notes live on without it.
    for (auto* note = As<Note>(DeserializationTree(reader, assets, identifiers).LoadObject(2)); note;
         note = note->next)
        count += note->text == "note" && note->loads == 1;
    EXPECT_EQ(count, Count);
}

TEST_F(Graph, CallsBackWhenAllIsThere) {
    struct Recorder : DeserializeComplete {
        Recorder(DeserializationTree& tree, std::string& calls, int more)
            : tree(tree),
              calls(calls),
              more(more) {}
        void CompletedDeserialize() override {
            // Adds one digit for each call, so the string shows the order. A recorder with a
            // number above 0 enters another one while the list is being worked through.
            calls += std::to_string(more);
            if (more > 0)
                tree.WhenCompletedDeserialization(std::make_unique<Recorder>(tree, calls, more - 1));
        }
        DeserializationTree& tree;
        std::string& calls;
        int more;
    };
    Write(MakeNote("a"));
    std::string calls;
    SerializationReader reader = writer.GetReader();
    DeserializationTree(reader, assets, identifiers).LoadObject(2, [&](DeserializationTree& tree) {
        for (int more : {2, 0})
            tree.WhenCompletedDeserialization(std::make_unique<Recorder>(tree, calls, more));
        calls += "loaded ";
    });
    // New entries go to the end: 2 adds a 1 behind the waiting 0, that 0 adds nothing, and the 1
    // adds a last 0. The loading callback comes before all of them.
    EXPECT_EQ(calls, "loaded 2010");
}
