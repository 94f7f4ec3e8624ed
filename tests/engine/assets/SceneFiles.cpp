/*
 * Reads scenes, templates and data assets from JSON and compares the objects with what was
 * written. The types at the top have a field for each kind of value under test, and Describe ties
 * these fields to their names in the files. The bells also note when they wake, which shows that
 * references are set before that moment. The tests go from plain fields over references, templates
 * and shared assets to faults, where a message is wanted and the rest has to load.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/DataAsset.h"
#include "engine/assets/WrittenValue.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "tests/GameWithFiles.h"

namespace {

// The values are single bits, so that several can be joined: "Happy, Wild" is 2 + 4 = 6.
enum class Temper : std::int32_t { Calm = 1, Happy = 2, Wild = 4 };
}

// A specialization has to stand in a namespace around its template, so the unnamed one is closed
// before it and opened again after.
template <>
inline constexpr auto EnumerationOf<Temper> = Enumeration({"Tests", "Tests.Temper"},
                                                          {{"Calm", 1}, {"Happy", 2}, {"Wild", 4}});

namespace {

struct Tone {
    static constexpr TypeName Stored{"Tests", "Tests.Tone"};
    static void Describe(Description<Tone>& type) {
        type.Saved("pitch", &Tone::pitch).Saved("heardBy", &Tone::heardBy);
    }
    // "220 Lamp"
    static void FromShort(WrittenValue& value) {
        // Anything but a text, such as a written-out record, is left as it is and read field by
        // field.
        if (!value.Is(WrittenValue::Kind::Text)) return;
        std::size_t space = value.text.find(' ');
        // For "440 Tower", stoi stops at the space and gives 440, and the rest, "Tower", is then
        // looked up like any written reference.
        value = WrittenValue::Record(
            {{"pitch", std::stoi(value.text)}, {"heardBy", value.text.substr(space + 1)}});
    }
    int pitch = 0;
    Ref<GameObject> heardBy;
};

struct Family : DataAsset {
    static constexpr TypeName Stored{"Tests", "Tests.Family"};
    static void Describe(Description<Family>& type) {
        type.Extends<DataAsset>().Saved("kin", &Family::kin).Saved("bell", &Family::bell);
    }
    // Assets may refer to each other in a circle or to themselves, which the tests make use of.
    Array<Ref<Family>> kin;
    Ref<Component> bell;
};

// A base that is no Component, so that a reference to it has to be converted from the component
// that was found.
struct Rings {
    static constexpr TypeName Stored{"Tests", "Tests.Rings"};
    virtual ~Rings() = default;
};

struct Bell : Component, Rings {
    static constexpr TypeName Stored{"Tests", "Tests.Bell"};
    static void Describe(Description<Bell>& type) {
        type.Extends<Component, Rings>()
            .Saved("volume", &Bell::volume)
            .Saved("loops", &Bell::loops)
            .Saved("size", &Bell::size)
            .Saved("tint", &Bell::tint)
            .Saved("mood", &Bell::mood)
            .Saved("label", &Bell::label)
            .Saved("tones", &Bell::tones)
            .Saved("echo", &Bell::echo)
            .Saved("others", &Bell::others)
            .Saved("rung", &Bell::rung)
            .Saved("family", &Bell::family);
    }
    // Counts how often the fields were reported as read; with templates and overrides it must
    // still be once.
    void OnAfterDeserialize() { ++loaded; }
    // The "?" marks a bell that has others but no rung. A bell for which both are written would
    // show it if it woke before its rung was set.
    void OnCreated() override { created.push_back(GetName() + (rung || others.empty() ? "" : "?")); }

    static inline std::vector<std::string> created;
    float volume = 1;
    std::uint8_t loops = 0;
    Vector3 size{1, 1, 1};
    Color tint;
    Temper mood = Temper::Calm;
    Text label;
    List<Tone> tones;
    std::optional<Tone> echo;
    Array<Ref<Bell>> others;
    Ref<Rings> rung;
    Ref<Family> family;
    int loaded = 0;
};

// Has no fields of its own; it shows that inherited ones are read and that it can stand where a
// Bell is wanted.
struct BigBell : Bell {
    static constexpr TypeName Stored{"Tests", "Tests.BigBell"};
    static void Describe(Description<BigBell>& type) { type.Extends<Bell>(); }
};

class SceneFiles : public GameWithFiles {
protected:
    SceneFiles() {
        Types::Register<BigBell, Family>();
        // The list is static and would otherwise still hold the names from the test before.
        Bell::created.clear();
    }
    static Bell& BellOf(const Scene& scene, int root) {
        // There must be a bell at or below this root, as the result is used unchecked; an index
        // past the roots throws.
        return *scene.GetRoots().at(root)->GetComponentInChildren<Bell>(true);
    }
};

}  // namespace

TEST_F(SceneFiles, FieldsOfEveryKindAreSetByName) {
    Scene& scene = LoadScene(R"(
        // People write comments.
        {"name": "Tower", "tag": "High", "layer": 3, "static": true,
         "position": [1, 2], "angle": 90, "scale": 2,
         "Bell": {"volume": 0.5, "loops": 255, "size": [2, 3], "tint": "#FF800033", "mood": "Happy, Wild",
                  "label": null, "tones": [{"pitch": 220}, "440 Tower"], "echo": {}, "enabled": false}})");
    GameObject& tower = *scene.GetRoots().at(0);
    EXPECT_EQ(tower.tag, "High");
    EXPECT_EQ(tower.layer, 3);
    EXPECT_TRUE(tower.isStatic);
    // Numbers that aren't written keep their defaults: 0 for the depth of the position, 1 for that
    // of the scale, where a single number counts for both width and height.
    EXPECT_EQ(tower.GetTransform().GetPosition(), (Vector3{1, 2, 0}));
    EXPECT_NEAR(tower.GetTransform().GetAngle(), 90, 1e-4);
    EXPECT_EQ(tower.GetTransform().GetLocalScale(), (Vector3{2, 2, 1}));

    Bell& bell = BellOf(scene, 0);
    EXPECT_EQ(bell.volume, 0.5f);
    EXPECT_EQ(bell.loops, 255);
    EXPECT_EQ(bell.size, (Vector3{2, 3, 1}));
    // Two hex digits for each channel with alpha last: FF, 80, 00 and 33 are 255, 128, 0 and 51.
    EXPECT_EQ(Color32(bell.tint), Color32(255, 128, 0, 51));
    EXPECT_EQ(static_cast<int>(bell.mood), 6);
    EXPECT_TRUE(bell.label.IsNone());
    ASSERT_EQ(bell.tones.size(), 2u);
    EXPECT_EQ(bell.tones[0].pitch, 220);
    EXPECT_EQ(bell.tones[1].pitch, 440);
    EXPECT_EQ(bell.tones[1].heardBy, &tower);
    // An empty record still makes a value, with default fields, unlike a field that isn't written.
    EXPECT_TRUE(bell.echo);
    EXPECT_FALSE(bell.IsEnabled());
}

TEST_F(SceneFiles, AllIsReadBeforeTheFirstObjectWakes) {
    Scene& scene = LoadScene(R"(
        {"name": "A", "Bell": {"others": ["B", "C/B", "#Bell[1]"], "rung": "C"}, "children": [
            {"name": "B", "Bell": {"others": ["A"], "rung": "B"}}]},
        {"name": "B", "BigBell": {}, "Bell": {}},
        {"name": "C", "active": false, "Bell": [{}, {"volume": 2}], "children": [{"name": "B", "Bell": {}}]},
        {"name": "D", "Bell": [{"others": ["#Bell[1]", "B"]}, {}]})");
    errorsExpected = true;  // A has no second bell
    // C is inactive, so neither its two bells nor the one below it wake. The three Bs are the
    // child of A and then the two bells of the root B.
    EXPECT_EQ(Bell::created, (std::vector<std::string>{"A", "B", "B", "B", "D?", "D"}));
    Bell& a = BellOf(scene, 0);
    GameObject& c = *scene.GetRoots()[2];
    // A name is looked for near the one who asks first: A has a child B, which wins over the root
    // B.
    EXPECT_EQ(a.others[0], a.GetTransform().GetChildren()[0]->GetGameObject().GetComponent<Bell>());
    EXPECT_EQ(a.others[1], c.GetTransform().GetChildren()[0]->GetGameObject().GetComponent<Bell>());
    // The index counts from 0, so "#Bell[1]" is the second bell of the same object, which A lacks
    // and D has.
    EXPECT_FALSE(a.others[2]);
    EXPECT_EQ(a.rung, c.GetComponent<Bell>());
    EXPECT_EQ(a.loaded, 1);
    Bell& d = BellOf(scene, 3);
    EXPECT_EQ(d.others[0], d.GetGameObject().GetComponents<Bell>()[1]);
    // D has no child B, so here the name leads to the root, whose first bell is a BigBell.
    EXPECT_EQ(d.others[1], &BellOf(scene, 1));
}

TEST_F(SceneFiles, TemplatesStandInManyPlacesWithOverrides) {
    Write("things/clapper.json", R"({"name": "Clapper", "Bell": {"volume": 3, "others": ["Clapper"]}})");
    Write("things/bell.json", R"({"Bell": {"loops": 2, "volume": 4, "rung": "Clapper"}, "children": [
        {"template": "things/clapper.json", "position": [0, -1]}, {"name": "Rope"}]})");
    Write("things/gong.json", R"({"template": "things/clapper.json"})");
    Scene& scene = LoadScene(R"(
        {"template": "things/bell.json"},
        {"name": "Clapper", "template": "things/bell.json", "position": [5, 0], "Bell": {"volume": 1},
         "overrides": {"Clapper": {"name": "Tongue", "Bell": {"loops": 7}}, "Rope": {"active": false}}},
        {"template": "things/gong.json"})");
    // Without a name of its own, a root is called after its file, here gong.json, and not after
    // the template inside it.
    EXPECT_EQ(scene.GetRoots()[2]->GetName(), "gong");
    Bell &plain = BellOf(scene, 0), &changed = BellOf(scene, 1);
    EXPECT_EQ(plain.GetName(), "bell");
    // The template's own fields win over their defaults, and those written where it is used win
    // over the template's: volume 4 becomes 1, while loops stays 2.
    EXPECT_EQ(plain.volume, 4);
    EXPECT_EQ(changed.volume, 1);
    EXPECT_EQ(changed.loops, 2);
    auto* tongue = changed.GetTransform().GetChildren()[0]->GetGameObject().GetComponent<Bell>();
    EXPECT_EQ(tongue->GetName(), "Tongue");
    EXPECT_EQ(tongue->loops, 7);
    // An override changes the fields that it names and leaves the others: loops is 7, volume still
    // 3 from clapper.json.
    EXPECT_EQ(tongue->volume, 3);
    EXPECT_EQ(tongue->loaded, 1);
    EXPECT_EQ(tongue->others[0], tongue);  // names count as the template wrote them
    // The root is called Clapper too, yet the template's "Clapper" means the child within it, even
    // after that was renamed.
    EXPECT_EQ(changed.rung, tongue);
    EXPECT_FALSE(changed.GetTransform().Find("Rope")->GetGameObject().IsActive());
}

TEST_F(SceneFiles, AssetsAreLoadedOnceAndKeepTheirNumbers) {
    Write("a.json", R"({"type": "Family", "kin": ["b.json"], "bell": "things/bell.json#Bell"})");
    Write("b.json", R"({"type": "Family", "name": "Brass", "kin": ["a.json", "b.json"]})");
    Write("things/bell.json", R"({"Bell": {"family": "a.json", "others": ["things/bell.json"]}})");
    Ref<Family> a = Assets::Load<Family>("a.json");
    ASSERT_TRUE(a);
    // The two files name each other, so a must already be known while b is being read; a second a
    // would fail here.
    EXPECT_EQ(a->kin[0]->kin[0], a);
    EXPECT_EQ(a->kin[0]->GetName(), "Brass");
    EXPECT_EQ(Assets::Load("a.json"), a);
    EXPECT_EQ(Assets::GetPath(*a->kin[0]), "b.json");

    auto* bell = Assets::Load<Bell>("things/bell.json");
    EXPECT_EQ(bell, a->bell);
    EXPECT_EQ(bell->others[0], bell);
    EXPECT_TRUE(Bell::created.empty());  // templates sleep
    Bell& copy = Copy(*bell);
    // Unlike its template, the copy wakes. It has others but no rung, hence the mark.
    EXPECT_EQ(Bell::created, std::vector<std::string>{"bell(Clone)?"});
    // Numbers above 0 belong to what comes from asset files; objects made while the game runs get
    // others.
    EXPECT_LE(copy.GetInstanceID(), 0);

    // Both are taken now, since the objects they belong to are gone after the unloading below.
    int number = a->GetInstanceID(), bellNumber = bell->GetInstanceID();
    EXPECT_GT(bellNumber, 0);
    Assets::Unload(*a);
    Assets::Unload(bell->GetGameObject());
    EXPECT_FALSE(a);
    // The number stays with the path, not with the loaded object, so it is the same after loading
    // again.
    EXPECT_EQ(Assets::Load("a.json")->GetInstanceID(), number);
    EXPECT_EQ(Assets::Load<Bell>("things/bell.json")->GetInstanceID(), bellNumber);
}

TEST_F(SceneFiles, WhatIsWrongIsReportedWithItsPlaceAndTheRestLoads) {
    errorsExpected = true;
    // A template that holds itself would go on without end, so it has to be noticed and reported.
    Write("self.json", R"({"name": "Self", "children": [{"template": "self.json"}]})");
    Write("broken.json", "{\n\"name\": }");
    // This file does exist, but a path that climbs out of the asset folder must count as no asset.
    Write("../outside.json", R"({"type": "Family"})");
    struct {
        const char *member, *message;
    } cases[] = {
        {R"("Bel": {})",
         "room.json:2: There is no component of the type Bel among the registered types [Bad (GameObject)]"},
        {R"("Bell": {"loud": 1})", "room.json:2: loud: Bell has no such field [Bad (Bell)]"},
        {R"("Bell": {"volume": "high"})", "A number is wanted here"},
        {R"("Bell": {"loops": 256})", "A whole number from 0 to 255"},
        {R"("Bell": {"size": [1, 2, 3, 4]})", "A list of 2 to 3 numbers"},
        {R"("Bell": {"tint": "red"})", "A colour"},
        {R"("Bell": {"mood": "Sad"})", "Tests.Temper has no Sad"},
        {R"("Bell": {"tones": [{"pitch": "x"}]})", "room.json:2: tones.pitch: "},
        {R"("Bell": {"others": ["Nobody"]})", "There is no Nobody"},
        {R"("Bell": {"others": ["Good#Transform"]})", "has no Transform that is a Bell"},
        {R"("Bell": {"family": "family.json"})", "There is no asset family.json"},
        {R"("Bell": {"family": "../outside.json"})", "There is no asset ../outside.json"},
        {R"("Bell": {"family": "broken.json"})", "broken.json:2: "},
        {R"("template": "self.json")", "self.json contains itself"},
        {R"("overrides": {"Hat": {}})", "There is no Hat"},
        {R"("template": "bel.json", "overrides": {"Hat": {}})", "bel.json"},
        {R"("name": "Bad", "name": "Worse")", "\"name\" stands twice"},
    };
    for (auto [member, message] : cases) {
        // The log has to hold just this case's messages, as they are counted below.
        log.lines.clear();
        Scene& scene = LoadScene("\n{\"name\": \"Bad\", " + std::string(member) + "},\n" +
                                 R"({"name": "Good", "Bell": {"volume": 2}})");
        EXPECT_TRUE(log.Has(LogLevel::Error, message)) << member << "\n"
                                                       << (log.lines.empty() ? "" : log.lines[0].text);
        // One fault, one message: when bel.json is missing, for example, its override for Hat must
        // not be reported as well.
        EXPECT_EQ(log.lines.size(), 1u) << member;
        // Some faults may cost more than one member, so Good is looked at when both roots are
        // there.
        if (scene.GetRoots().size() == 2) {
            EXPECT_EQ(BellOf(scene, 1).volume, 2);
        }
        Scene::Close(scene);
    }
    EXPECT_FALSE(Assets::Load<SpriteRenderer>("nothing.png"));
    // A missing scene gives an empty one here and doesn't throw.
    EXPECT_TRUE(SceneFile::Load("missing").GetRoots().empty());
}
