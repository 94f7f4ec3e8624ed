/*
 * Loads a scene in which a bell is wired to a lamp and a counter, rings it, takes the scene
 * through a save, and rings it again to show that the wiring survives. Ring raises the saved
 * event, which reaches Lamp::SetColor and Counter::Count by name. The components are registered at
 * program start, before a scene or a save has to name them.
 */
#include "engine/assets/SceneFile.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/FrameworkEvent.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "tests/Game.h"

namespace {

struct Ringer : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Ringer"};
    static void Describe(Description<Ringer>& type) {
        // The listeners are saved with the event; without this entry the bell would come back
        // unwired.
        type.Extends<Component>().Saved("rung", &Ringer::rung);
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
    void Count(Transform* by) { counted.push_back(by->GetName()); }

    // Not described as saved, so a loaded counter starts empty and the second round again expects
    // one name, not two.
    std::vector<std::string> counted;
};

// The variable exists for the sake of its initializer, which registers the types as the program
// starts.
[[maybe_unused]] const bool isKnown = [] {
    Types::Register<Ringer, Lamp, Counter>();
    for (const Type* type : {&TypeOf<Ringer>(), &TypeOf<Lamp>(), &TypeOf<Counter>()})
        SerializationMappings::RegisterObjectSerializeDeserializeMethods(*type);
    return true;
}();

class WiredScenes : public Game {
protected:
    // Takes the whole scene out of the game and brings it back from the bytes of a save.
    static void SaveAndLoad(Scene& scene) {
        SerializationMappings::Initialize();
        RuntimeAssetDatabase assets;
        ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
        SerializationWriter writer;
        std::vector<Object*> saved;
        std::vector<std::uint32_t> numbers;
        // The numbers are taken while the objects still live, since they come from instance ids.
        // Reading uses the same identifiers object, so the numbers mean the same there.
        for (GameObject* root : scene.GetRoots()) {
            saved.push_back(root);
            numbers.push_back(identifiers.GetUpdatedIdentifier(root->GetInstanceID()));
        }
        SerializationTree(writer, assets, identifiers).WriteObjects(saved, true);
        // Walks the saved list and not the scene's roots, which change as objects are destroyed.
        for (Object* object : saved) DestroyNow(object);
        SerializationReader reader = writer.GetReader();
        DeserializationTree(reader, assets, identifiers).LoadObjects(numbers, [](DeserializationTree& tree) {
            tree.LoadAllObjectsOfType(TypeOf<Component>());
        });
    }
};

}  // namespace

TEST_F(WiredScenes, ABellLightsALampAndIsCounted) {
    Scene& scene = SceneFile::Load("bell");
    Scene::SetActive(scene);
    // The first round rings the bell from the scene file, the second the one brought back from the
    // save.
    for (int time = 0; time < 2; ++time) {
        // Searched for anew each round, because SaveAndLoad destroys the one found before.
        Ringer* bell = FindComponent<Ringer>(&scene);
        ASSERT_TRUE(bell);
        bell->Ring();
        // The colour is an argument stored with the listener, while the counted name comes from
        // the transform that Ring passes.
        EXPECT_EQ(FindComponent<Lamp>(&scene)->color, Color(Color32{0xFF, 0xCC, 0x00}));
        EXPECT_EQ(FindComponent<Counter>(&scene)->counted, std::vector<std::string>{"Bell"});
        SaveAndLoad(scene);
        // The colour is not saved either, so the new lamp has the default one until the bell rings
        // again.
        EXPECT_EQ(FindComponent<Lamp>(&scene)->color, Color());
    }
}
