#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "tests/Game.h"

namespace {

struct Sticker {
    static constexpr TypeName Stored{"Tests", "Tests.Sticker"};
    static void Describe(Description<Sticker>& type) {
        type.Saved("text", &Sticker::text).Saved("places", &Sticker::places);
    }
    Text text = "new";
    Array<Vector2> places;
};

struct Spot {
    static constexpr TypeName Stored{"Tests", "Tests.Spot", true};
    static void Describe(Description<Spot>& type) { type.Saved("x", &Spot::x); }
    float x = 0;
};

struct Plush : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Plush"};
    static void Describe(Description<Plush>& type) {
        type.Extends<Component>()
            .Saved("count", &Plush::count)
            .Saved("friend", &Plush::best)
            .Saved("friends", &Plush::friends)
            .Saved("sticker", &Plush::sticker)
            .Saved("spare", &Plush::spare)
            .Saved("stickers", &Plush::stickers)
            .Saved("spots", &Plush::spots);
    }
    int count = 0;
    Ref<Plush> best;
    Array<Ref<Plush>> friends = None;
    Sticker sticker;
    std::optional<Sticker> spare;
    List<std::optional<Sticker>> stickers;
    Array<Spot> spots;
};

[[maybe_unused]] const bool isKnown = [] {
    Types::Register<Plush>();
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<Plush>());
    return true;
}();

class Graph : public Game {
protected:
    Graph() { SerializationMappings::Initialize(); }

    void Write(Object& root) {
        SerializationTree(writer, assets, identifiers).WriteObject(root, true);
    }
    Object* Read(std::uint32_t identifier) {
        SerializationReader reader = writer.GetReader();
        return DeserializationTree(reader, assets, identifiers)
            .LoadObject(identifier,
                        [](DeserializationTree& tree) { tree.LoadAllObjectsOfType(TypeOf<Component>()); });
    }

    RuntimeAssetDatabase assets;
    ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
    SerializationWriter writer;
};

}  // namespace

TEST_F(Graph, ComesBackAsItWas) {
    GameObject& box = GameObject::Make("box");
    GameObject& bear = GameObject::Make("bear");
    bear.GetTransform().SetParent(&box.GetTransform());
    bear.GetTransform().SetLocalPosition({1, 2, 0});
    box.GetTransform().SetLocalPosition({10, 0, 0});
    Plush& a = box.AddComponent<Plush>();
    Plush& b = bear.AddComponent<Plush>();
    a.count = 5;
    a.best = &b;
    b.best = &a;
    a.friends = {&b, nullptr, &a};
    a.stickers = {Sticker{"one", {{1, 2}}}, std::nullopt, Sticker{"two", None}};
    a.spots = {{3}, {4}};
    Write(box);
    DestroyNow(&box);
    auto* loaded = static_cast<GameObject*>(Read(2));
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->GetName(), "box");
    EXPECT_TRUE(loaded->IsActiveInHierarchy());
    auto* plush = loaded->GetComponent<Plush>();
    EXPECT_EQ(plush->count, 5);
    EXPECT_EQ(plush->best->best, plush);
    EXPECT_EQ(plush->best->GetGameObject().GetParent(), loaded);
    EXPECT_EQ(plush->best->GetTransform().GetLocalPosition(), Vector3(1, 2, 0));
    EXPECT_EQ(plush->friends.size(), 3u);
    EXPECT_EQ(plush->stickers[0]->text, "one");
    EXPECT_FALSE(plush->stickers[1]);
    EXPECT_TRUE(plush->stickers[2]->places.IsNone());
    EXPECT_EQ(plush->spots[1].x, 4);
}
