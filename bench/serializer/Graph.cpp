/*
 * Builds the same graph twice, as scene objects for this serializer and as plain structs for
 * cereal, and compares how fast each is written and read. Shared rules give the parent of each
 * object and the links between components, so both sides have the same shape and values. Saves
 * keeps the writer, assets and identifiers that a write and the read after it have in common. The
 * last benchmark tells how many bytes an object takes.
 */
#include <cereal/archives/binary.hpp>
#include <cereal/types/memory.hpp>
#include <cereal/types/polymorphic.hpp>
#include <cereal/types/string.hpp>
#include <cereal/types/vector.hpp>
#include <sstream>

#include "bench/Bench.h"
#include "engine/Engine.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"
#include "engine/types/Types.h"
#include "serializer/DeserializationTree.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimeAssetDatabase.h"

// One graph of 2,000 objects with 10,000 components that refer to each other: as scene objects, and as one
// would write the same for cereal.

template <class Archive>
void serialize(Archive& archive, Vector3& v) {
    // One template serves both ways: an output archive reads the fields and an input archive fills
    // them, in this same order.
    archive(v.x, v.y, v.z);
}
template <class Archive>
void serialize(Archive& archive, Quaternion& q) {
    archive(q.x, q.y, q.z, q.w);
}
template <class Archive>
void serialize(Archive& archive, Color& c) {
    archive(c.r, c.g, c.b, c.a);
}

namespace {

constexpr int ObjectCount = 2000;

// Objects 1 to 49 hang from the root, 50 to 99 from object 1, and 1950 to 1999 from object 39.
// Past the root, a parent's number is below that of its child, so the parent exists when the child
// is made.
int ParentOf(int object) { return object <= 40 ? 0 : object / 50; }
// Component 11 refers to 7, and 1 to 0. From 1 on the result is smaller than the number, so links
// lead only backwards and never form a ring.
int FriendOf(int component) { return component * 7 / 11; }
std::string NameOfObject(int object) { return "object " + std::to_string(object); }

// What both kinds of components hold.
struct State {
    bool isSolid = true, isLit = false;
    int count = 0;
    float speed = 0;
    Vector3 home;
    Color tint;

    // Number 3 gives isLit true, count 3, speed 1.5 and home (1.5, 2, 3).
    void Set(int number) {
        isLit = number % 3 == 0;
        count = number;
        speed = number * 0.5f;
        home = {speed, 2, 3};
        tint = {1, 0.5f, 0.25f, 1};
    }
};

// --- scene objects

struct Part : Component, State {
    static constexpr TypeName Stored{"Bench", "Bench.Part"};
    static void Describe(Description<Part>& type) {
        type.Extends<Component>()
            .Saved("isSolid", &Part::isSolid)
            .Saved("isLit", &Part::isLit)
            .Saved("count", &Part::count)
            .Saved("speed", &Part::speed)
            .Saved("home", &Part::home)
            .Saved("tint", &Part::tint)
            .Saved("previous", &Part::previous)
            .Saved("other", &Part::other);
    }
    Ref<Part> previous, other;
};

template <char Letter>
struct PartOf : Part {
    // There is no closing zero, so the name below needs its length with it: seven characters, such
    // as Bench.A.
    static constexpr char Name[] = {'B', 'e', 'n', 'c', 'h', '.', Letter};
    static constexpr TypeName Stored{"Bench", {Name, sizeof Name}};
    static void Describe(Description<PartOf>& type) { type.template Extends<Part>(); }
};

// In the order in which MakeThings adds its pieces, so that equal numbers mean equal kinds on both
// sides.
const Type* const PartTypes[] = {&TypeOf<PartOf<'A'>>(), &TypeOf<PartOf<'B'>>(), &TypeOf<PartOf<'C'>>(),
                                 &TypeOf<PartOf<'D'>>()};

GameObject& MakeScene() {
    std::vector<GameObject*> objects;
    std::vector<Part*> parts;
    for (int i = 0; i < ObjectCount; ++i) {
        std::string name = NameOfObject(i);
        objects.push_back(i == 0 ? &GameObject::Make(name)
                                 : &GameObject::Make(name, objects[ParentOf(i)]->GetTransform()));
        for (const Type* type : PartTypes) {
            auto& part = static_cast<Part&>(objects.back()->AddComponent(*type));
            // Counted before this part is added, so parts.back() is still the one before. The
            // first part of object 1 has number 4 and refers to 3 and to 4 * 7 / 11 = 2.
            int number = static_cast<int>(parts.size());
            part.Set(number);
            if (number > 0) {
                part.previous = parts.back();
                part.other = parts[FriendOf(number)];
            }
            parts.push_back(&part);
        }
    }
    return *objects.front();
}

// --- the same for cereal

struct Piece {
    // A virtual function makes the type polymorphic, which cereal needs to write a piece by its
    // real type.
    virtual ~Piece() = default;
    template <class Archive>
    void serialize(Archive&) {}
};

template <char Letter>
struct PieceOf : Piece, State {
    template <class Archive>
    void serialize(Archive& archive) {
        archive(isSolid, isLit, count, speed, home, tint, previous, other);
    }
    // Behind shared pointers, cereal writes each piece once and afterwards only its number, so the
    // links survive without copies.
    std::shared_ptr<Piece> previous, other;
};

struct Thing {
    template <class Archive>
    void serialize(Archive& archive) {
        archive(name, isActive, layer, pieces);
    }
    std::string name;
    bool isActive = true;
    int layer = 0;
    std::vector<std::shared_ptr<Piece>> pieces;  // the pose first
};

struct Pose : Piece {
    template <class Archive>
    void serialize(Archive& archive) {
        // The children are written inside their parent's pose. The first linked piece that is met
        // is therefore number 200, of object 50, and from there `previous` leads down to 0, one
        // nested call after another.
        archive(position, scale, rotation, children);
    }
    Vector3 position, scale{1, 1, 1};
    Quaternion rotation;
    std::vector<std::shared_ptr<Thing>> children;
};

// Only the first thing is returned. Things own their pieces and poses their children, so it keeps
// the rest alive; no pointer leads back to a parent, so letting go of it frees the whole graph.
std::shared_ptr<Thing> MakeThings() {
    std::vector<std::shared_ptr<Thing>> things;
    std::vector<std::shared_ptr<Pose>> poses;
    std::vector<std::shared_ptr<Piece>> pieces;
    // Takes the pointer with its real type, as Piece has neither Set nor links.
    auto add = [&](auto piece) {
        int number = static_cast<int>(pieces.size());
        piece->Set(number);
        if (number > 0) {
            piece->previous = pieces.back();
            piece->other = pieces[FriendOf(number)];
        }
        pieces.push_back(piece);
        things.back()->pieces.push_back(piece);
    };
    for (int i = 0; i < ObjectCount; ++i) {
        things.push_back(std::make_shared<Thing>());
        things.back()->name = NameOfObject(i);
        poses.push_back(std::make_shared<Pose>());
        // Added here and not through `add`, so that the pose takes no number and the other four
        // are numbered as in MakeScene.
        things.back()->pieces.push_back(poses.back());
        if (i > 0) poses[ParentOf(i)]->children.push_back(things.back());
        add(std::make_shared<PieceOf<'A'>>());
        add(std::make_shared<PieceOf<'B'>>());
        add(std::make_shared<PieceOf<'C'>>());
        add(std::make_shared<PieceOf<'D'>>());
    }
    return things.front();
}

}  // namespace

// These stand outside the unnamed namespace because the macros specialize templates of cereal. The
// relations are spelled out since no serialize above names its base through cereal.
CEREAL_REGISTER_TYPE_WITH_NAME(PieceOf<'A'>, "A")
CEREAL_REGISTER_TYPE_WITH_NAME(PieceOf<'B'>, "B")
CEREAL_REGISTER_TYPE_WITH_NAME(PieceOf<'C'>, "C")
CEREAL_REGISTER_TYPE_WITH_NAME(PieceOf<'D'>, "D")
CEREAL_REGISTER_TYPE_WITH_NAME(Pose, "Pose")
CEREAL_REGISTER_POLYMORPHIC_RELATION(Piece, PieceOf<'A'>)
CEREAL_REGISTER_POLYMORPHIC_RELATION(Piece, PieceOf<'B'>)
CEREAL_REGISTER_POLYMORPHIC_RELATION(Piece, PieceOf<'C'>)
CEREAL_REGISTER_POLYMORPHIC_RELATION(Piece, PieceOf<'D'>)
CEREAL_REGISTER_POLYMORPHIC_RELATION(Piece, Pose)

namespace {

std::string WriteThings(const std::shared_ptr<Thing>& things) {
    std::ostringstream stream;
    cereal::BinaryOutputArchive archive(stream);
    archive(things);
    return stream.str();
}

std::shared_ptr<Thing> ReadThings(const std::string& data) {
    std::istringstream stream(data);
    cereal::BinaryInputArchive archive(stream);
    std::shared_ptr<Thing> things;
    archive(things);
    return things;
}

struct Saves {
    Saves() {
        // Each benchmark makes its own Saves, but the types are registered once for all. A
        // serializer for the first of them shows that it has been done.
        if (SerializationMappings::GetObjectSerializer(*PartTypes[0])) return;
        Types::Register<PartOf<'A'>, PartOf<'B'>, PartOf<'C'>, PartOf<'D'>>();
        for (const Type* type : PartTypes)
            SerializationMappings::RegisterObjectSerializeDeserializeMethods(*type);
        SerializationMappings::Initialize();
    }

    void Write(GameObject& root) {
        // The writer is used again each round; without this, the bytes of earlier rounds would
        // pile up.
        writer.Clear();
        SerializationTree(writer, assets, identifiers).WriteObject(root, true);
    }
    Object* Read(std::uint32_t identifier) {
        SerializationReader reader = writer.GetReader();
        DeserializationTree tree(reader, assets, identifiers);
        return tree.LoadObject(
            identifier, [](DeserializationTree& tree) { tree.LoadAllObjectsOfType(TypeOf<Component>()); });
    }

    RuntimeAssetDatabase assets;
    ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
    SerializationWriter writer;
};

double WriteTimes() {
    Saves saves;
    GameObject& root = MakeScene();
    std::shared_ptr<Thing> things = MakeThings();
    double ratio = Ratio([&] { saves.Write(root); }, [&] { WriteThings(things); });
    DestroyNow(&root);
    // The ratio is our time by that of cereal. Turned over, 0.25 becomes four times as fast.
    return 1 / ratio;
}

double ReadTimes() {
    Saves saves;
    GameObject& root = MakeScene();
    saves.Write(root);
    // Asked for while the root still lives, because it is found by the root's instance. Read needs
    // it later to say which object to load.
    std::uint32_t identifier = saves.identifiers.GetUpdatedIdentifier(root.GetInstanceID());
    DestroyNow(&root);
    Objects::EndOfFrame(0);
    // The things themselves are gone after this line; only their bytes are kept.
    std::string data = WriteThings(MakeThings());
    Object* loaded = nullptr;
    std::shared_ptr<Thing> things;
    return 1 / Ratio([&] { loaded = saves.Read(identifier); }, [&] { things = ReadThings(data); },
                     [&] {
                         things = nullptr;
                         // Each reading starts without the identifiers of the objects that the
                         // last one made.
                         saves.identifiers = ObjectIdentifierManager::Empty();
                         // The exchange empties `loaded`, so that no object is destroyed twice.
                         DestroyNow(std::exchange(loaded, nullptr));
                         Engine::Step(0);
                     });
}

double BytesEach() {
    Saves saves;
    GameObject& root = MakeScene();
    saves.Write(root);
    DestroyNow(&root);
    // The writer keeps its bytes after the scene is destroyed.
    return static_cast<double>(saves.writer.Length()) / ObjectCount;
}

const Benchmark writing{"graph-write-vs-cereal", WriteTimes, "times as fast", Benchmark::Better::More};
const Benchmark reading{"graph-read-vs-cereal", ReadTimes, "times as fast", Benchmark::Better::More};
const Benchmark bytes{"graph-bytes", BytesEach, "bytes per object"};

}  // namespace
