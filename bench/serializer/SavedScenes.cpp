/*
 * Asks whether saving and loading grow in step with the size of a scene. The constructor reads one
 * playroom a hundred times, gathers the same roots in `all`, and writes each room and then the
 * whole, so that there are bytes to read from the start. GetGrowth times the large one against the
 * small ones, and the benchmarks share one set of rooms.
 */
#include <algorithm>

#include "bench/Bench.h"
#include "engine/assets/SceneFile.h"
#include "engine/objects/Transform.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "serializer/engine/RuntimePrefab.h"

namespace {

constexpr int Count = 100, Turns = 21;

struct Room {
    std::vector<GameObject*> roots;
    SerializationWriter save;
};

// A hundred playrooms, and all of them as one scene. They sleep: what they do when they wake is not at stake.
class Playrooms {
public:
    Playrooms() {
        SerializationMappings::Initialize();
        Assets::Load("settings.json");
        assets.AddContainerData(Assets::List(), identifiers);
        for (Room& room : rooms) {
            room.roots = SceneFile::Read("playroom").GetRoots();
            // Only pointers are added: `all` is a second list of the same objects.
            all.roots.insert(all.roots.end(), room.roots.begin(), room.roots.end());
            Write(room);
        }
        Write(all);
        // Taken after the writes, so it holds what they added for all rooms.
        known = identifiers;
    }

    double GetWriteGrowth() {
        return GetGrowth([this](Room& room) { Write(room); });
    }
    double GetReadGrowth() {
        return GetGrowth([this](Room& room) {
            SerializationReader reader = room.save.GetReader();
            DeserializationTree tree(reader, assets, identifiers);
            RuntimePrefab::DeserializeGameObjects(tree);
        });
    }
    double GetBytesPerObject() const {
        std::size_t objects = 0;
        for (GameObject* root : all.roots) objects += root->GetHierarchy().size();
        return static_cast<double>(all.save.Length()) / static_cast<double>(objects);
    }

private:
    void Write(Room& room) {
        room.save.Clear();
        SerializationTree tree(room.save, assets, identifiers);
        RuntimePrefab::SerializeGameObjects(tree, room.roots);
    }

    // How many times as long the large scene takes as the playrooms one by one.
    double GetGrowth(const std::function<void(Room&)>& work) {
        // A scene of its own catches what the work creates. It is cleared away after the clock has
        // stopped.
        auto measure = [&](const std::function<void()>& call) {
            Scene& made = Scene::Make("made");
            Scene::SetActive(made);
            double seconds = Seconds(call);
            for (GameObject* root : made.GetRoots()) DestroyNow(root);
            DestroyNow(&made);
            Objects::EndOfFrame(0);
            identifiers = known;  // without those of what is gone
            return seconds;
        };
        std::vector<double> ratios;
        for (int turn = 0; turn < Turns; ++turn) {
            double together = measure([&] { work(all); });
            // Both are measured in the same turn, so a slow spell of the machine is likely to
            // touch both. Two seconds against one give 2; a result of 1 means that time grows just
            // with size.
            ratios.push_back(together / measure([&] { std::ranges::for_each(rooms, work); }));
        }
        std::ranges::nth_element(ratios, ratios.begin() + Turns / 2);
        return ratios[Turns / 2];
    }

    RuntimeAssetDatabase assets;
    ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty(), known = identifiers;
    // A Room can't be made from a number, so these braces give a hundred empty rooms and not a
    // list of one.
    std::vector<Room> rooms{Count};
    Room all;
};

Playrooms& ThePlayrooms() {
    // Built when a benchmark first asks for it, outside the timed calls.
    static Playrooms playrooms;
    return playrooms;
}

const Benchmark writing{"scene-write-growth", [] { return ThePlayrooms().GetWriteGrowth(); }};
const Benchmark reading{"scene-read-growth", [] { return ThePlayrooms().GetReadGrowth(); }};
const Benchmark size{"scene-bytes", [] { return ThePlayrooms().GetBytesPerObject(); }, "bytes"};

}  // namespace
