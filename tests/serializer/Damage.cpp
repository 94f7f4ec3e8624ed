/*
 * Feeds damaged bytes to the readers of saved data and checks that the harm stays within what is
 * read. Each test first writes a sound file that holds as many forms of data as it can and hands
 * it to ReadDamaged, whose callback then reads the damaged bytes. The fixture builds rooms for
 * this: a ring of references, components of the types that saves know, a set of assets and a room
 * of the game. The last test needs no damage, as its file is merely nested very deeply.
 */
#include "tests/Damage.h"

#include <sstream>

#include "engine/animation/Animator.h"
#include "engine/assets/SceneFile.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextMesh.h"
#include "engine/sound/AudioSource.h"
#include "tests/serializer/engine/Saves.h"

namespace {

// One field of every kind, under the number of its kind.
template <class Each>
void ForEachKind(Each each) {
    // Numbers are given out in the order of the list, two for each kind: first the single value,
    // then an array of three. Writer and reader both go through here, so their numbers agree.
    std::int32_t id = 0;
#define KIND(NAME, TYPE, WORD) \
    each(id++, TYPE());        \
    each(id++, Array<TYPE>(3));
    FOR_EACH_PLAIN_KIND(KIND)
    KIND(String, Text, )
#undef KIND
}

// Lies below the numbers of ForEachKind, which start at 0, so the nested object cannot be taken
// for a plain field.
constexpr std::int32_t ObjectField = -1;

Bytes SomeFields() {
    SerializationWriter writer;
    auto write = [&](std::int32_t id, const auto& value) { writer.WriteField(id, value); };
    ForEachKind(write);
    // The start has to be handed back to EndObject, which closes the record under its number. The
    // object repeats the same fields one level down.
    int start = writer.BeginObject();
    ForEachKind(write);
    writer.EndObject(ObjectField, start);
    return writer.GetBytes();
}

// Reads up to the given end. The number found in the file decides which type is read, and a number
// that matches no kind reads nothing here. A nested object calls this again with its own end.
void ReadSomeFields(SerializationReader& reader, int end) {
    reader.ReadFields(end, [&](std::int32_t id) {
        if (id == ObjectField) return ReadSomeFields(reader, reader.BeginObject());
        ForEachKind([&](std::int32_t known, const auto& value) {
            if (id == known) reader.ReadField<std::remove_cvref_t<decltype(value)>>();
        });
    });
}

struct Mark {
    static constexpr TypeName Stored{"Tests", "Tests.Mark", true};
    static void Describe(Description<Mark>& type) {
        type.Saved("place", &Mark::place).Saved("next", &Mark::next);
    }
    Vector2 place;
    Ref<GameObject> next;
};

// Labels can hold further labels, which lets the last test nest them as deep as it likes. The
// default values are not empty, so a fresh label already writes a text and two marks.
struct Label {
    static constexpr TypeName Stored{"Tests", "Tests.Label"};
    static void Describe(Description<Label>& type) {
        type.Saved("text", &Label::text).Saved("marks", &Label::marks).Saved("below", &Label::below);
    }
    Text text = "label";
    Array<Mark> marks{std::vector<Mark>(2)};
    List<Label> below;
};

// A component with fields of every form.
struct Everything : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Everything"};
    static void Describe(Description<Everything>& type) {
        type.Extends<Component>()
            .Saved("on", &Everything::on)
            .Saved("color", &Everything::color)
            .Saved("next", &Everything::next)
            .Saved("all", &Everything::all)
            .Saved("names", &Everything::names)
            .Saved("label", &Everything::label)
            .Saved("perhaps", &Everything::perhaps)
            .Saved("labels", &Everything::labels)
            .Saved("marks", &Everything::marks);
    }
    bool on = true;
    Color color;
    Ref<Everything> next;
    List<Ref<Object>> all;
    Array<Text> names{std::vector<Text>{"one", "two"}};
    Label label;
    std::optional<Label> perhaps = Label();
    // The second entry is a missing record, so that a gap within a list is written too.
    List<std::optional<Label>> labels{std::vector<std::optional<Label>>{Label(), std::nullopt}};
    List<Mark> marks{std::vector<Mark>(3)};
};

// Runs before the tests start, for the sake of its side effect. The type is registered first,
// since the second call looks at its description. This also brings Everything into the components
// that Components saves.
[[maybe_unused]] const bool isKnown = [] {
    Types::Register<Everything>();
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<Everything>());
    return true;
}();

// Rooms are read here as the game reads them, with all that it has.
class DamagedRoom : public Saves {
protected:
    // Destroys the root after saving, so the scene is clear for what is loaded later; the caller
    // must not use the reference again.
    Bytes Saved(GameObject& root) {
        Save({&root});
        DestroyNow(&root);
        return writer.GetBytes();
    }
    // The room is opened just to be saved; its objects and then the scene itself are destroyed
    // before the bytes are returned.
    Bytes SavedRoom(const std::string& name) {
        Scene& room = SceneFile::Read(name);
        Save(room.GetRoots());
        for (GameObject* root : room.GetRoots()) DestroyNow(root);
        DestroyNow(&room);
        return writer.GetBytes();
    }

    std::vector<GameObject*> Load(Bytes& file) {
        SerializationReader reader(file);
        DeserializationTree tree(reader, assets, identifiers);
        std::vector<GameObject*> unlinked;
        return RuntimePrefab::DeserializeGameObjects(tree, &unlinked);
    }

    // A column of things, each in the one before, that refer to each other.
    Bytes Things() {
        GameObject& root = GameObject::Make("root");
        auto& plan = *Assets::Load<GameObject>("things/ball.json");
        Everything* last = &root.AddComponent<Everything>();
        for (int i = 0; i < 5; ++i) {
            auto& next = GameObject::Make("thing", last->GetTransform()).AddComponent<Everything>();
            last->next = &next;
            // These references lead to the parent, to the root, to nothing and to an asset outside
            // the saved tree.
            next.all = List<Ref<Object>>(std::vector<Ref<Object>>{last, &root, nullptr, &plan});
            last = &next;
        }
        // Closes the ring: the innermost thing points back to the root, so following next never
        // comes to an end.
        last->next = root.GetComponent<Everything>();
        return Saved(root);
    }

    // A thing with a component of each type that saves know. It sleeps: what they do is not at stake.
    Bytes Components() {
        GameObject& root = GameObject::Make("root");
        // Must come before the components are added, or they would wake as they arrive.
        root.SetActive(false);
        // Abstract types cannot be made, and the object already has its Transform, so these are
        // left out along with types that have no serializer.
        for (const Type* type : Types::All())
            if (type->make && type->Is(TypeOf<Component>()) && type != &TypeOf<Transform>() &&
                SerializationMappings::GetObjectSerializer(*type))
                root.AddComponent(*type);
        return Saved(root);
    }

    // One of each kind of asset.
    Bytes OneOfEachAsset() {
        GameObject& root = GameObject::Make("root");
        Texture2D& texture = *Texture2D::Make(2, 2);
        Material& material = *Material::Make(*Shader::Find("shader"), "material");
        // Keyword and texture slot are filled so that the material writes more than its name and
        // shader.
        material.keywords = {{"KEYWORD"}};
        material.Set(Shader::PropertyToID("texture"), TextureSlot{&texture, {}, {}});
        auto& renderer = root.AddComponent<SpriteRenderer>();
        renderer.sprite = Sprite::Make(texture);
        renderer.sharedMaterial = &material;
        root.AddComponent<AudioSource>().clip = New<AudioClip>();
        root.AddComponent<TextMesh>().font = New<Font>();
        root.AddComponent<Animator>().controller = New<RuntimeAnimatorController>();
        return Saved(root);
    }
};

}  // namespace

TEST(Damage, OfFieldsIsContained) {
    ReadDamaged({SomeFields()}, [](Bytes& damaged) {
        SerializationReader reader(damaged);
        ReadSomeFields(reader, reader.Length());
    });
}

TEST(Damage, OfTheIdentifierFileIsContained) {
    auto manager = ObjectIdentifierManager::Empty();
    // The factor spreads the remapped numbers from 0 to 19 * 7919 = 150461.
    for (int asset = 0; asset < 20; ++asset)
        manager.AddRemappedId(asset * 7919, manager.GetUpdatedIdentifier(asset));
    std::ostringstream stream;
    manager.Save(stream);
    std::string file = stream.str();
    ReadDamaged({Bytes(file.begin(), file.end())}, [](Bytes& damaged) {
        std::istringstream stream(std::string(damaged.begin(), damaged.end()));
        auto loaded = ObjectIdentifierManager::Load(stream);
        // Whatever was lost from the file, an asset still has to get an identifier other than 0,
        // and the result must be fit to be saved again.
        EXPECT_NE(loaded.GetUpdatedIdentifier(1), 0u);
        std::ostringstream again;
        loaded.Save(again);
    });
}

TEST_F(DamagedRoom, IsReadAsFarAsPossible) {
    // Damaged files are meant to write errors to the log, which must not fail the test.
    errorsExpected = true;
    const std::vector<Assets::Entry> fromGame = Assets::List();
    GameObject& plan = *Assets::Load<GameObject>("things/ball.json");
    // Measured before the damage begins, to be compared at the end. Things refers to this asset,
    // and a damaged file must not add to it, take from it or hang it below another object.
    const std::size_t parts = plan.GetHierarchy().size(), components = plan.GetComponents().size();
    ReadDamaged({Things(), Components(), OneOfEachAsset(), SavedRoom("garden")}, [&](Bytes& damaged) {
        // Removing identifiers runs guarded, so an exception there does not end the round. Load
        // below has no such guard and has to cope with the same bytes by itself.
        Guarded(nullptr, [&] {
            SerializationReader reader(damaged);
            std::uint32_t struckOut = static_cast<std::uint32_t>(fromGame.size()) + 3;
            bool isDamaged;
            RuntimePrefab::RemoveIdentifiersFromGameObjects(reader, {&struckOut, 1}, isDamaged);
        });
        // Each round starts with fresh identifiers, and the game's assets are entered again before
        // loading, as the file's references are resolved through both.
        identifiers = ObjectIdentifierManager::Empty();
        assets.AddContainerData(fromGame, identifiers);
        Load(damaged);
        // Clears what the round has made, objects before the assets they use, so that rounds
        // neither affect each other nor fill the memory.
        for (GameObject* object : Scene::GetActive().GetRoots()) DestroyNow(object);
        assets.DestroyUnused();
        Objects::EndOfFrame(0);
        log.lines.clear();
    });
    EXPECT_FALSE(plan.GetParent());
    EXPECT_EQ(plan.GetHierarchy().size(), parts);
    EXPECT_EQ(plan.GetComponents().size(), components);
}

TEST_F(DamagedRoom, CannotExhaustTheStackWithRecordsInRecords) {
    errorsExpected = true;
    GameObject& root = GameObject::Make("root");
    Label* label = &root.AddComponent<Everything>().label;
    for (int i = 0; i < 2000; ++i) {
        // A list is resized once and then left alone, so the pointer to its entry stays valid
        // while the next level is built inside it.
        label->below.resize(1);
        label = &label->below[0];
    }
    Bytes file = Saved(root);
    // The outer levels must still arrive whole; what lies beyond the permitted depth is given up
    // with an error in the log, not with a crash.
    EXPECT_EQ(Load(file).at(0)->GetComponent<Everything>()->label.text, "label");
    EXPECT_TRUE(log.Has(LogLevel::Error, "lies too deep"));
}
