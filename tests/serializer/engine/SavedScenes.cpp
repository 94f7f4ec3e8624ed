/*
 * Saves small trees of objects and checks what comes back: order, links, objects that no root
 * leads to, parts of a tree, a damaged field and a chain too deep to load. Toys carry a Playmate,
 * which can refer to other toys and adds its name to a shared string when it is created, so the
 * tests can see in what order loading brought them to life. DestroyAll empties the scene and that
 * string but leaves the stream alone. It belongs between Save and Load, after the identifiers that
 * a test still needs have been fetched.
 */
#include <algorithm>

#include "tests/SceneText.h"
#include "tests/serializer/engine/Saves.h"

namespace {

// Knows others, whichever way.
struct Playmate : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Playmate"};
    static void Describe(Description<Playmate>& type) {
        type.Extends<Component>().Saved("part", &Playmate::part).Saved("friend", &Playmate::best);
    }
    void OnCreated() override { order += GetName() + (best ? "+" : ""); }

    Ref<Playmate> part;
    Ref<GameObject> best;
    static inline std::string order;  // in which they were created, and who had a friend then
};

// Runs while the program starts, so the type and its mapping are known before a fixture
// initializes the mappings. The type has to be registered first. Nothing reads the constant
// itself.
[[maybe_unused]] const bool isKnown = [] {
    Types::Register<Playmate>();
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<Playmate>());
    return true;
}();

class SavedHierarchies : public Saves {
protected:
    static GameObject& MakeToy(std::string name, GameObject* parent = nullptr) {
        GameObject& toy = parent ? GameObject::Make(std::move(name), parent->GetTransform())
                                 : GameObject::Make(std::move(name));
        toy.AddComponent<Playmate>();
        return toy;
    }
    // Behind what was saved, as rooms get things from elsewhere.
    void Append(GameObject& object) {
        // The object must land behind the saved data, wherever the writer stands now.
        writer.GoToEnd();
        SerializationTree(writer, assets, identifiers).WriteObject(object, false);
    }
    // A null entry reads as "none" and a space follows every name, as in "bear none box ".
    static std::string NamesOf(const std::vector<GameObject*>& objects) {
        std::string names;
        for (const GameObject* object : objects) names += (object ? object->GetName() : "none") + " ";
        return names;
    }
    void DestroyAll() {
        for (GameObject* root : Scene::GetActive().GetRoots()) DestroyNow(root);
        // Making the toys has written into the string as well; after this it tells of later
        // creations alone.
        Playmate::order.clear();
    }
};

}  // namespace

TEST_F(SavedHierarchies, ComeBackWholeAndInOrder) {
    GameObject& bear = MakeToy("bear");
    GameObject& hat = MakeToy("hat", &bear);
    GameObject& lost = MakeToy("lost");
    GameObject& box = MakeToy("box");
    // A second component of the same type on one object: the link from box must find this very one
    // again, not the first.
    auto& second = hat.AddComponent<Playmate>();
    box.GetComponent<Playmate>()->part = &second;  // reached before the hat itself
    hat.GetComponent<Playmate>()->best = &box;
    Save({&bear, &lost, &box});
    std::string before = TextOf(Scene::GetActive());
    // Fetched while the object still exists, as the identifier is looked up through its instance
    // ID.
    std::uint32_t struckOut = IdentifierOf(lost);
    DestroyAll();

    EXPECT_EQ(NamesOf(Load()), "bear lost box ");
    EXPECT_EQ(TextOf(Scene::GetActive()), before);
    // The hat appears twice because it has two Playmates. The first already knows box, hence the
    // "+", although box is created last.
    EXPECT_EQ(Playmate::order, "bearhat+hatlostbox");  // parents first, and all after everything was filled
    DestroyAll();

    SerializationReader reader = writer.GetReader();
    bool isDamaged;
    // Load makes a reader of its own and still sees the change, so the identifier is struck out in
    // the writer's bytes and not in a copy.
    EXPECT_TRUE(RuntimePrefab::RemoveIdentifiersFromGameObjects(reader, {&struckOut, 1}, isDamaged));
    std::vector<GameObject*> loaded = Load();
    // A root that was struck out leaves a null in its place, so box is still at index 2.
    EXPECT_EQ(NamesOf(loaded), "bear none box ");
    auto* loadedHat = loaded[0]->GetTransform().Find("hat");
    EXPECT_EQ(loaded[2]->GetComponent<Playmate>()->part,
              loadedHat->GetGameObject().GetComponents<Playmate>()[1]);
}

TEST_F(SavedHierarchies, GiveWhatTheirRootsDoNotLeadTo) {
    GameObject& shelf = MakeToy("shelf");
    GameObject& box = MakeToy("box", &shelf);
    MakeToy("bear", &box);
    Save({&shelf});
    GameObject& car = MakeToy("car");
    MakeToy("wheel", &car);
    // The saved roots name the shelf alone. The car lies in the stream without any root that leads
    // to it.
    Append(car);
    // Both the shelf and its transform are struck out below, which leaves box without a parent.
    std::uint32_t shelfAndPlace[]{IdentifierOf(shelf), IdentifierOf(shelf.GetTransform())};
    DestroyAll();

    std::vector<GameObject*> unlinked;
    // Without a list to receive them, unlinked objects are not created: the car is missing from
    // the scene too.
    EXPECT_EQ(NamesOf(Load()), "shelf ");
    EXPECT_EQ(NamesOf(Scene::GetActive().GetRoots()), "shelf ");
    DestroyAll();
    Load(&unlinked);
    EXPECT_EQ(NamesOf(unlinked), "car ");
    DestroyAll();

    SerializationReader reader = writer.GetReader();
    bool isDamaged;
    RuntimePrefab::RemoveIdentifiersFromGameObjects(reader, shelfAndPlace, isDamaged);
    EXPECT_EQ(NamesOf(Load(&unlinked)), "none ");
    // The list already held a car from the load before, so Load replaces its content and does not
    // add to it. Bear is not named, as it still hangs under box.
    EXPECT_EQ(NamesOf(unlinked), "box car ");
    EXPECT_EQ(Playmate::order, "boxbearcarwheel");  // no empty shells
}

TEST_F(SavedHierarchies, StayOnWhenAFieldIsDamaged) {
    errorsExpected = true;
    GameObject& bear = MakeToy("bear");
    bear.tag = "furry";
    bear.layer = 3;
    Save({&bear});
    DestroyAll();
    // This looks into the stream itself, so the change reaches the reader that Load makes. The
    // byte 0xFF occurs in no valid UTF-8 text, which spoils the tag while the fields around it
    // stay whole.
    std::span<std::uint8_t> file = writer.GetReader().GetBuffer();
    *std::ranges::search(file, std::string_view("furry")).begin() = 0xFF;
    GameObject* loaded = Load().at(0);
    EXPECT_TRUE(loaded->IsActive());
    EXPECT_EQ(loaded->layer, 3);
    // The transform and the Playmate.
    EXPECT_EQ(loaded->GetComponents().size(), 2u);
}

TEST_F(SavedHierarchies, CanBeReadInPart) {
    GameObject& shelf = MakeToy("shelf");
    GameObject& box = MakeToy("box", &shelf);
    MakeToy("bear", &box);
    Save({&shelf});
    std::uint32_t wanted = IdentifierOf(box);
    DestroyAll();
    SerializationReader reader = writer.GetReader();
    DeserializationTree tree(reader, assets, identifiers);
    EXPECT_EQ(NamesOf(RuntimePrefab::DeserializePartGameObjects(tree, {&wanted, 1})), "box ");
    // The shelf above was not created, but what hangs under box came along.
    EXPECT_EQ(Playmate::order, "boxbear");
}

TEST_F(SavedHierarchies, BringWhatTheyReferToAsAWhole) {
    GameObject& box = MakeToy("box");
    GameObject& bear = MakeToy("bear");
    MakeToy("hat", &bear).GetComponent<Playmate>()->best = &box;
    box.GetComponent<Playmate>()->best = &bear;
    // Box alone is given. Bear comes because box refers to it, and hat because it hangs under
    // bear; hat's link back to box closes the ring and must not bring a second box.
    Save({&box});
    DestroyAll();
    Load();
    EXPECT_EQ(Playmate::order, "box+bearhat+");
}

TEST_F(SavedHierarchies, CannotExhaustTheStack) {
    errorsExpected = true;
    GameObject* last = &GameObject::Make("0");
    GameObject* first = last;
    for (int i = 1; i < 3000; ++i) last = &GameObject::Make(std::to_string(i), last->GetTransform());
    std::vector<std::uint32_t> deepestFirst;
    // Climbs from the last object to the first, so each identifier belongs to the parent of the
    // one before.
    for (Transform* t = &last->GetTransform(); t; t = t->GetParent())
        deepestFirst.push_back(IdentifierOf(t->GetGameObject()));
    Save({first});
    DestroyAll();
    EXPECT_LT(Load().at(0)->GetHierarchy().size(), 600u);
    EXPECT_TRUE(log.Has(LogLevel::Error, "too deep down"));
    DestroyAll();

    SerializationReader reader = writer.GetReader();
    DeserializationTree tree(reader, assets, identifiers);
    // Asked for in this order, parents arrive after their children, and a tree could grow upwards
    // piece by piece. The limit must hold for this way of loading as well.
    RuntimePrefab::DeserializePartGameObjects(tree, deepestFirst);
    for (GameObject* root : Scene::GetActive().GetRoots()) EXPECT_LT(root->GetHierarchy().size(), 600u);
}
