/*
 * Pins the saved form of components and data assets from two sides: the number and size of the
 * fields of new components are held against a table, and changed values must survive a save and a
 * load. Read and LayoutOf run a single component through its SavedForm without any object around
 * it, while the tests of whole objects use Save and Load of the base class. Change and Fill call
 * one another and set fields by their type information. All of this shares one writer, so bytes
 * must be read or copied before the next record clears them.
 */
#include "engine/assets/DataAsset.h"
#include "engine/drawing/LineRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/objects/RectTransform.h"
#include "engine/physics/HingeJoint2D.h"
#include "tests/SceneText.h"
#include "tests/serializer/engine/Saves.h"

namespace {

class SavedComponents : public Saves {
protected:
    // Its fields alone, as they lie in saves.
    template <class Fields>
    void Read(Component& component, Fields fields) {
        writer.Clear();
        fields();
        SerializationReader reader = writer.GetReader();
        // The stream holds bare fields with nothing in front, so its whole length is the length of
        // the record.
        DeserializationTree tree(reader, assets, identifiers);
        SavedForm::Of(component.GetType()).Read(&component, tree, reader.Length());
    }

    // The number of each field and the size of its value.
    std::string LayoutOf(Component& component) {
        writer.Clear();
        SerializationTree tree(writer, assets, identifiers);
        SavedForm::Of(component.GetType()).Write(&component, tree);
        SerializationReader reader = writer.GetReader();
        std::string layout;
        // The callback gets a field's number while the reader stands at the size, so one ReadInt
        // gives that size. The value is not consumed here; ReadFields has to find the next field
        // by itself. A bool with number 2 adds "2:1 ".
        reader.ReadFields(reader.Length(), [&](std::int32_t id) {
            layout += std::to_string(id) + ":" + std::to_string(reader.ReadInt()) + " ";
        });
        return layout;
    }
};

// Change compares its depth with this before it fills a list. Lists of the outer object (depth 0)
// and of records in it (depth 1) get elements; at depth 2 they stay as they are, which ends the
// recursion for a record that lists its own kind.
constexpr int Deepest = 2;  // some records hold lists of their own kind

// Declared ahead because Fill and Change call one another. The default depth stands here, so the
// definition below must not repeat it.
void Change(const Type& type, void* changed, int depth = 0);

// Overwrites one value in place; the memory must really hold the given type, as the casts check
// nothing. Bools are flipped rather than set, so they differ whatever they were. A kind that no
// branch takes keeps its value.
void Fill(const Type& type, void* place, int number, int depth) {
    if (type.kind == Kind::Record || type.kind == Kind::Struct) {
        Change(type, place, depth + 1);
    } else if (type.kind == Kind::Bool) {
        *static_cast<bool*>(place) ^= true;
    } else if (type.kind == Kind::Int) {
        *static_cast<int*>(place) = number;
    } else if (type.kind == Kind::Enumeration) {
        // Takes the second member, so values 0 and 4 give 4. With fewer than two members there is
        // none to take, and 1 is stored.
        const std::vector<EnumMember>& members = type.Details().members;
        *static_cast<int*>(place) = members.size() < 2 ? 1 : members[1].value;
    } else if (type.kind == Kind::Text) {
        *static_cast<Text*>(place) = "text " + std::to_string(number);
    } else if (type.kind < Kind::Text) {
        // What is left below Text is treated as a run of four-byte floats, so a new kind placed
        // there must be made of floats or get a branch of its own. Each part gets another value:
        // number 3 in twelve bytes becomes 3, 3.25 and 3.5, and swapped parts would show.
        for (std::size_t i = 0; i < type.size / 4; ++i)
            static_cast<float*>(place)[i] = static_cast<float>(number) + 0.25f * static_cast<float>(i);
    }
}

// Gives every saved field another value than it has in a new object.
void Change(const Type& type, void* changed, int depth) {
    // Goes on to the base types, so inherited fields are changed too.
    for (const Type* owner = &type; owner; owner = owner->Base())
        for (const Field& field : owner->Details().fields) {
            if (field.keep == Keep::SceneOnly) continue;
            void* value = field.In(changed);
            const Sequence* sequence = field.type->sequence;
            if (!sequence) {
                // The field's number serves as its value, so two numeric fields that changed
                // places in the stream would be noticed.
                Fill(*field.type, value, field.id, depth);
            } else if (const Type& element = *field.type->element;
                       element.kind != Kind::Reference && depth < Deepest) {
                // An optional is handled as a sequence that has room for one element. Lists of
                // references are not entered at all.
                const int count = field.type->kind == Kind::Optional ? 1 : 3;
                sequence->renew(value, count);
                // The elements are numbered 0, 1 and 4, so a lost or misplaced one changes the
                // result. This runs after renew because it writes into elements that must already
                // exist.
                for (int i = 0; i < count; ++i)
                    Fill(element, static_cast<std::byte*>(sequence->data(value)) + i * element.size, i * i, depth);
            }
        }
}

}  // namespace

// Other apps read these records and write them.
TEST_F(SavedComponents, LieInFilesAsTheyAlwaysHave) {
    // The strings must match to the last character, with the space after the last field and the
    // order of writing: AudioSource begins with 18. The components are new, so a size that depends
    // on content is that of the default, such as 7:0 in PolygonCollider2D.
    const struct {
        std::string type, layout;
    } cases[] = {
        {"BoxCollider2D", "1:4 2:1 3:1 4:1 5:1 6:8 7:8 8:4 9:1 "},
        {"CapsuleCollider2D", "1:4 2:1 3:1 4:8 5:8 6:4 7:1 "},
        {"CircleCollider2D", "1:4 2:1 3:1 4:8 5:4 6:1 "},
        {"EdgeCollider2D", "1:4 2:1 3:1 4:8 5:4 6:1 7:16 "},
        {"PolygonCollider2D", "1:4 2:1 3:1 4:1 5:1 6:8 7:0 8:1 "},
        {"Rigidbody2D", "1:4 2:4 3:1 4:1 5:4 6:4 7:4 8:4 9:4 10:4 11:4 12:4 "},
        {"DistanceJoint2D", "1:1 2:4 3:1 4:8 5:8 6:1 7:4 8:1 9:4 10:1 "},
        {"HingeJoint2D", "1:4 2:4 3:1 4:4 5:4 6:1 7:8 8:8 9:1 10:4 11:4 12:4 13:1 14:1 "},
        {"TargetJoint2D", "1:8 2:8 3:1 4:4 5:4 6:4 7:4 8:1 "},
        {"AreaEffector2D", "1:1 2:1 3:4 4:4 5:4 6:4 7:4 8:4 9:1 "},
        {"SurfaceEffector2D", "1:1 2:4 3:4 4:4 5:4 6:1 7:1 8:1 9:1 "},
        {"SpriteRenderer", "1:16 2:1 3:1 4:4 5:4 6:7 7:4 8:4 9:1 10:4 "},
        {"SpriteMask", "1:4 2:1 3:1 4:4 5:4 6:4 7:4 8:4 "},
        {"MeshRenderer", "1:4 2:4 3:4 4:4 5:1 6:4 7:0 8:4 9:1 "},
        {"LineRenderer",
         "1:4 2:1 3:1 4:4 5:0 6:0 7:1 8:1 9:4 10:4 11:4 12:4 13:4 14:4 15:1 16:7 17:4 18:4 19:4 20:1 "
         "21:148 "},
        {"SortingGroup", "1:4 2:7 3:4 4:1 "},
        {"TextMesh", "1:0 2:4 3:4 4:4 5:4 6:4 7:4 8:4 9:4 10:1 11:4 12:16 "},
        {"AudioSource",
         "18:1 1:1 2:1 3:1 4:1 5:1 6:1 7:4 8:4 9:4 10:4 11:4 12:4 13:4 14:4 15:4 16:4 17:4 19:4 20:4 "},
        {"Animator", "1:4 2:12 3:16 4:1 5:1 6:1 7:1 8:1 9:1 10:4 11:4 12:4 13:4 14:4 15:4 "},
        {"RectTransform", "-1:0 -2:0 1:12 2:12 3:16 4:8 5:8 6:12 7:8 8:8 9:8 10:8 11:8 "},
    };
    GameObject& object = GameObject::Make("object");
    object.SetActive(false);
    for (const auto& [type, layout] : cases)
        EXPECT_EQ(LayoutOf(object.AddComponent(*Types::Find("Engine." + type))), layout) << type;
}

TEST_F(SavedComponents, KeepEveryField) {
    GameObject& object = GameObject::Make("object");
    object.SetActive(false);
    // Takes its cases from the registered types, so a new component is covered once it can be made
    // and has a mapping. Transforms are passed over, as the object has one from the start.
    for (const Type* type : Types::All()) {
        if (!type->make || !type->Is(TypeOf<Component>()) || type->Is(TypeOf<Transform>()) ||
            !SerializationMappings::GetObjectSerializer(*type))
            continue;
        Component& component = object.AddComponent(*type);
        Change(*type, &component);
        // Change wrote straight into the fields and went past the setters, so this has to follow
        // it, before the object is saved and its text is taken.
        FinishLoading(component);
    }
    Save({&object});
    std::string before = TextOf(*object.GetScene());
    DestroyNow(&object);
    Load();
    EXPECT_EQ(TextOf(Scene::GetActive()), before);
}

// What they refer to is told by other tests: here, both write the same.
TEST_F(SavedComponents, KeepEveryFieldOfAssets) {
    // Returns the bytes by value. The second call clears the writer, and the first result must
    // outlast that.
    const auto write = [this](Object& asset) {
        writer.Clear();
        SerializationTree tree(writer, assets, identifiers);
        SavedForm::Of(asset.GetType()).Write(&asset, tree);
        return writer.GetBytes();
    };
    for (const Type* type : Types::All()) {
        if (!type->make || !type->Is(TypeOf<DataAsset>()) || !SerializationMappings::GetObjectSerializer(*type))
            continue;
        Object &asset = *Objects::Make(*type), &copy = *Objects::Make(*type);
        Change(*type, &asset);
        FinishLoading(asset);
        const Bytes written = write(asset);
        // The writer still holds the record of the first asset; the copy has to be filled from it
        // before write runs again.
        SerializationReader reader = writer.GetReader();
        DeserializationTree tree(reader, assets, identifiers);
        SavedForm::Of(*type).Read(&copy, tree, reader.Length());
        EXPECT_EQ(write(copy), written) << type->name.full;
    }
}

TEST_F(SavedComponents, AStaticBodyComesBackAsAKinematicOne) {
    GameObject& object = GameObject::Make("object");
    object.AddComponent<Rigidbody2D>().SetBodyType(BodyType::Static);
    Save({&object});
    // Saving leaves the body itself as it was; the change shows in the loaded one.
    EXPECT_EQ(object.GetComponent<Rigidbody2D>()->GetBodyType(), BodyType::Static);
    EXPECT_EQ(Load().at(0)->GetComponent<Rigidbody2D>()->GetBodyType(), BodyType::Kinematic);
}

TEST_F(SavedComponents, AHingeIsSetAsAWhole) {
    auto& hinge = GameObject::Make("door").AddComponent<HingeJoint2D>();
    hinge.useMotor = hinge.useLimits = true;
    hinge.breakForce = 7;
    // A record without fields touches nothing, so the motor stays on.
    Read(hinge, [] {});
    EXPECT_TRUE(hinge.useMotor);

    // Numbers decide, not places: field 1 comes last and still sets the motor speed. Once there
    // are fields, the limits that none of them mentions fall back from true to false. The break
    // force is an exception: it keeps its 7, although Unbreakable was written in field 10.
    Read(hinge, [this] {
        writer.WriteBoolField(3, true);
        writer.WriteFloatField(10, Unbreakable);
        writer.WriteFloatField(11, 500);
        writer.WriteFloatField(1, 90);
    });
    EXPECT_TRUE(hinge.useMotor);
    EXPECT_EQ(hinge.motorSpeed, 90);
    EXPECT_EQ(hinge.maxMotorTorque, 0);
    EXPECT_FALSE(hinge.useLimits);
    EXPECT_EQ(hinge.upperAngle, 0);
    EXPECT_EQ(hinge.breakForce, 7);
    EXPECT_EQ(hinge.breakTorque, 500);
}

TEST_F(SavedComponents, APageKeepsItsLayoutUnderAnyParent) {
    auto make = [](std::string name, Transform& parent) -> RectTransform& {
        return GameObject::Make(std::move(name), parent).AddComponent<RectTransform>();
    };
    GameObject& root = GameObject::Make("root");
    root.GetTransform().SetPosition({3, 4});
    RectTransform& page = make("page", root.GetTransform());
    page.SetSizeDelta({800, 600});
    page.SetPivot({0, 1});
    RectTransform& bar = make("bar", page);
    bar.SetAnchorMin({0, 1});
    bar.SetAnchorMax({1, 1});
    // The anchors stretch the bar along the page's top edge, so the offsets make it 800 - 10 - 10
    // = 780 wide and 50.3 - 0.7 = 49.6 high. Such fractions have no exact float form, yet the rect
    // is compared exactly below, so any extra rounding on the way would show.
    bar.SetOffsetMin({10, -50.3f});
    bar.SetOffsetMax({-10, -0.7f});
    RectTransform& button = make("button", bar);
    button.SetAnchorMin({1, 0});
    button.SetAnchorMax({1, 0});
    button.SetAnchoredPosition({-20.1f, 5});
    // This child still exists when the first text is taken, so the texts match only if TextOf
    // leaves it out just as saving does.
    make("passing", bar).GetGameObject().SetHideFlags(DoNotSave);

    // Kept by value, since bar and button are destroyed before the comparison.
    Rect barRect = bar.GetRect();
    Vector3 place = button.GetPosition();
    std::string before = TextOf(*root.GetScene());
    Save({&root});
    DestroyNow(&root);
    GameObject& loaded = *Load().at(0);
    EXPECT_EQ(TextOf(*loaded.GetScene()), before);
    auto* loadedBar = static_cast<RectTransform*>(loaded.GetTransform().Find("page/bar"));
    EXPECT_EQ(loadedBar->GetRect(), barRect);
    EXPECT_EQ(loadedBar->Find("button")->GetPosition(), place);
}
