/*
 * Checks calls that are written down in scene text and run when a component's event fires. Small
 * components offer methods through Describe, and the tests load a scene, set off an event and read
 * the effect from plain fields such as told, counted or color. SaveAndLoad destroys the roots and
 * rebuilds them from bytes, so a component pointer taken before it is dead afterwards and has to
 * be looked up again. The component types are registered during static initialization, before a
 * test can load a scene that names them.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "engine/types/Methods.h"
#include "framework/events/FrameworkEvent.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/SerializableType.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "tests/GameWithFiles.h"
#include "tests/framework/Playroom.h"

namespace {

// Fires its event with its own transform, a value that a stored call can't know beforehand and has
// to take from the event.
struct Ringer : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Ringer"};
    static void Describe(Description<Ringer>& type) {
        type.Extends<Component>().Saved("rung", &Ringer::rung).Designers("Ring", &Ringer::Ring);
    }
    void Ring() { rung(&GetTransform()); }

    FrameworkEventTransform rung;
};

struct Lamp : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Lamp"};
    static void Describe(Description<Lamp>& type) {
        type.Extends<Component>().Designers("SetColor", &Lamp::SetColor);
    }
    void SetColor(Color newColor) { color = newColor; }

    Color color;
};

struct Counter : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Counter"};
    static void Describe(Description<Counter>& type) {
        type.Extends<Component>().Designers("Count", &Counter::Count);
    }
    // Dereferences the transform unchecked, so a call that lost its argument would crash here
    // rather than be counted.
    void Count(Transform* by) { counted.push_back(by->GetName()); }

    // Not declared with Saved, so a counter that comes back from a save starts with an empty list.
    std::vector<std::string> counted;
};

// Offers a method for each kind of argument that a call can store.
struct Painter : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Painter"};
    static void Describe(Description<Painter>& type) {
        type.Extends<Component>()
            .Saved("wired", &Painter::wired)
            .Saved("brush", &Painter::brush)
            .Designers("Paint", &Painter::Paint)
            .Designers("Follow", &Painter::Follow)
            .Designers("Use", &Painter::Use)
            .Designers("Rest", &Painter::Rest);
    }
    void Paint(Color, float width, Vector2 from, Text name) {
        // The sum is cut to a whole number: a width of 2 and a from of (3, 4) give 6, so the name
        // Joy leaves "Joy6".
        told += name + std::to_string(static_cast<int>(width + from.y));
    }
    void Follow(Transform* whom, GameObject* other, bool) { told += whom->GetName() + other->GetName(); }
    void Use(SpriteDrawMode mode, const Type* type, int) {
        // Tiled alone leaves a word, so a mode that got lost on the way shows as a missing prefix.
        told += (mode == SpriteDrawMode::Tiled ? "tiled" : "") + std::string(type->name.Simple());
    }

    void Rest() { told += "zzz"; }

    FrameworkEvent<> wired;
    SerializableType brush;
    // Appended to, never cleared and not Saved: a second call on the same painter would show as
    // doubled text.
    std::string told;
};

// Supplies an argument at call time: where a call says {"from": "Ann"}, the game object that
// carries this component is passed.
struct Picker : DynamicEventParameter {
    static constexpr TypeName Stored{"Tests", "Tests.Picker"};
    static void Describe(Description<Picker>& type) { type.Extends<DynamicEventParameter>(); }
    Value GetObject() override { return &GetGameObject(); }
    const Type* GetObjectType() override { return &TypeOf<GameObject>(); }
};

template <class... T>
bool Know() {
    Types::Register<T...>();
    (SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<T>()), ...);
    // The value means nothing; it lets the constant below run the registration as its initializer.
    return true;
}
[[maybe_unused]] const bool isKnown = Know<Ringer, Lamp, Counter, Painter, Picker>();

// Takes the scene's objects out of the game and brings them back from the bytes of a save.
void SaveAndLoad(const Scene& scene) {
    SerializationMappings::Initialize();
    RuntimeAssetDatabase assets;
    ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
    SerializationWriter writer;
    std::vector<GameObject*> roots = scene.GetRoots();
    // A vector of GameObject pointers doesn't convert to one of Object pointers, hence the copy.
    std::vector<Object*> saved(roots.begin(), roots.end());
    std::vector<std::uint32_t> numbers;
    // The numbers must be taken while the objects still live. Writing and loading share this one
    // identifier manager, so a number means the same object on both sides.
    for (Object* object : saved) numbers.push_back(identifiers.GetUpdatedIdentifier(object->GetInstanceID()));
    SerializationTree(writer, assets, identifiers).WriteObjects(saved, true);
    // The originals go before anything is loaded, or a later search could find one of them and
    // pass without a working save.
    for (Object* object : saved) DestroyNow(object);

    SerializationReader reader = writer.GetReader();
    DeserializationTree(reader, assets, identifiers).LoadObjects(numbers, [](DeserializationTree& tree) {
        tree.LoadAllObjectsOfType(TypeOf<Component>());
    });
}

class WiredScenes : public Playroom {
protected:
    WiredScenes() { Assets::SetFolder("tests/assets"); }
    // The folder outlives the fixture, so it is set back for the tests that follow.
    ~WiredScenes() override { Assets::SetFolder("assets"); }
};

class WrittenCalls : public GameWithFiles {
protected:
    // A painter with this one listener.
    Scene& Wire(const std::string& listener) const {
        Scene& scene = LoadScene("\n{\"name\": \"Bob\", \"Painter\": {\"brush\": \"Lamp\", \"wired\": [" +
                                 listener + R"(]}}, {"name": "Ann", "Picker": {}})");
        Scene::SetActive(scene);
        return scene;
    }
};

}  // namespace

TEST_F(WiredScenes, ATappedBellLightsALampAndIsCounted) {
    Scene& scene = SceneFile::Load("bell");
    Press({-2, 4});
    Release();
    EXPECT_EQ(FindComponent<Lamp>(&scene)->color, Color(Color32{0xFF, 0xCC, 0x00}));
    EXPECT_EQ(FindComponent<Counter>(&scene)->counted, std::vector<std::string>{"Bell"});
}

TEST_F(WrittenCalls, TakeEveryKindOfArgumentAndKeepItInSaves) {
    const struct {
        const char *listener, *told;
    } cases[] = {
        {R"({"call": "#Painter.Paint", "with": ["#FFCC00", 2, [3, 4], "Joy"]})", "Joy6"},
        {R"({"call": "Bob#Painter.Follow", "with": ["Ann", "Bob", true]})", "AnnBob"},
        {R"({"call": "#Painter.Follow", "with": ["Bob", {"from": "Ann"}, true]})", "BobAnn"},
        {R"({"call": "#Painter.Use", "with": ["Tiled", "Painter", 1]})", "tiledPainter"},
        {R"({"targetObject": "#Painter", "methodName": "Rest"})", "zzz"},
    };
    for (auto [listener, told] : cases) {
        Scene& scene = Wire(listener);
        // The first round runs the call as read from text, the second the same call as read from a
        // save. The painter is fetched inside the loop because SaveAndLoad destroyed the last one.
        for (int time = 0; time < 2; ++time) {
            auto* painter = FindComponent<Painter>(&scene);
            painter->wired();
            EXPECT_EQ(painter->told, told) << listener;
            EXPECT_EQ(painter->brush, &TypeOf<Lamp>());
            SaveAndLoad(scene);
        }
        Scene::Close(scene);
    }
}

TEST_F(WrittenCalls, PassOnWhatTheEventBrings) {
    Scene& scene = LoadScene(R"(
        {"name": "Bell", "Ringer": {"rung": [{"call": "Abacus#Counter.Count", "with": [{"event": 0}]}]}},
        {"name": "Abacus", "Counter": {}})");
    Scene::SetActive(scene);
    for (int time = 0; time < 2; ++time) {
        FindComponent<Ringer>(&scene)->Ring();
        // One "Bell" in both rounds, as the counter of the second round is a new one.
        EXPECT_EQ(FindComponent<Counter>(&scene)->counted, std::vector<std::string>{"Bell"});
        SaveAndLoad(scene);
    }
}

TEST_F(WrittenCalls, ReachAnObjectOrWhatStandsForIt) {
    for (const char* target : {R"("Ann.SetActive")", R"("Ann.SetActive", "of": "GameObject")"}) {
        // The target brings its own quotes, so that the second case can add a further key behind
        // the call.
        Scene& scene = Wire(R"({"call": )" + std::string(target) + R"(, "with": [false]})");
        FindComponent<Painter>(&scene)->wired();
        EXPECT_FALSE(scene.GetRoots()[1]->IsActive()) << target;
        Scene::Close(scene);
    }
}

// An argument that no call can store, or a second method that fits as well, would only show in a scene.
TEST_F(WrittenCalls, ReachAllThatIsOffered) {
    for (const Type* type : Types::All())
        for (const Method& method : type->Details().methods) {
            SCOPED_TRACE(std::string(type->name.full) + "." + std::string(method.name));
            EXPECT_TRUE(FrameworkEventListener().CreateFromTypes(method.parameters));
            // Compares addresses: the search by name and parameter types must end at this very
            // entry, not at another method that would accept the same arguments.
            EXPECT_EQ(FindMethod(*type, method.name, method.parameters), &method);
        }
}

TEST_F(WrittenCalls, TellWhatIsWrong) {
    errorsExpected = true;
    const struct {
        const char *listener, *message;
    } cases[] = {
        {R"({"call": "#Painter.Pant"})",
         "room.json:2: wired.listeners: Painter offers no Pant with 0 arguments"},
        {R"({"call": "#Painter.Use", "with": [1]})", "Painter offers no Use with 1 arguments"},
        {R"({"call": "Ann.SetActive", "with": ["no"]})",
         "room.json:2: wired.listeners.boolParameters.value: true or false is wanted"},
        {R"({"call": "Ann#Sculptor.Use"})", "There is no type Sculptor"},
        {R"({"call": "Anna.SetActive", "with": [true]})",
         "room.json:2: wired.listeners.targetObject: There is no Anna"},
        {R"({"call": "#Painter.Use", "with": ["Tild", "Painter", 1]})", "SpriteDrawMode has no Tild"},
        {R"({"call": "Ann"})", "A call is written like"},
        {R"({"call": "Ann.SetActive", "whit": [true]})", "A call has no \"whit\""},
        {R"({"call": "#Painter.Follow", "with": [null, "Ann", true]})", "A call can't pass nothing"},
    };
    for (auto [listener, message] : cases) {
        // Each case must log exactly one line, so those of the case before have to go.
        log.lines.clear();
        // The message is due while the scene loads; the event is never fired. Loading still yields
        // a scene that can be closed.
        Scene::Close(Wire(listener));
        EXPECT_TRUE(log.Has(LogLevel::Error, message)) << message << "\n" << log.lines.at(0).text;
        EXPECT_EQ(log.lines.size(), 1u) << message;
    }
}
