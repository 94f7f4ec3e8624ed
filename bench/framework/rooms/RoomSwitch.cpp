/*
 * Times the way out of a crowded room and back, as a whole and in parts: writing the objects to
 * bytes, putting a file in place, reading the room, and the first frame after that. Garden offers
 * the steps, and Milliseconds repeats them. Each round has to end with the garden open, since the
 * next one starts by writing or closing it.
 */
#include <algorithm>
#include <chrono>

#include "bench/Bench.h"
#include "bench/framework/rooms/House.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Transform.h"
#include "framework/rooms/RoomSaver.h"
#include "serializer/SerializationTree.h"
#include "serializer/engine/RuntimePrefab.h"

namespace {

constexpr int Rounds = 15, Balls = 250;  // of four objects each

// The garden, left and entered again with 1,000 objects in it.
struct Garden : House {
    Garden() : House("garden") {
        scene = rooms->GetCurrentRoom()->GetSaveScene();
        auto& ball = *Assets::Load<GameObject>("things/ball.json");
        for (int i = 0; i < Balls; ++i) {
            GameObject& copy = Copy(ball);
            // Ten rows of 25, by whole division: ball 30 lies at x = 5 - 12 = -7 and y = 1 + 1 *
            // 0.1 = 1.1.
            copy.GetTransform().SetPosition({static_cast<float>(i % 25) - 12, 1.f + i / 25 * 0.1f});
            scene->Take(copy);
        }
        Play();
    }

    // Into memory alone, with the assets and identifiers of the game's own saved world.
    Bytes Write() const {
        SerializationWriter writer;
        SerializationTree tree(writer, rooms->GetSavedWorld().assets, rooms->GetSavedWorld().identifiers);
        RuntimePrefab::SerializeGameObjects(tree, scene->GetRoots());
        return writer.GetBytes();
    }
    void Save() const { rooms->GetCurrentRoom()->Save(); }
    // Afterwards `scene` points to what was closed, until Read sets it again. Nothing else may use
    // it in between.
    void Leave() const {
        Scene::Close(*scene);
        Objects::EndOfFrame(0);
    }
    void Read() { scene = &rooms->GetCurrentRoom()->GetRoomSaver().Load("garden"); }

    Scene* scene;
};

// The middle one of many rounds. What `before` does is not counted.
template <class Before, class Step>
double Milliseconds(Before before, Step step) {
    std::vector<double> times;
    for (int round = 0; round < Rounds; ++round) {
        before();
        const auto start = std::chrono::steady_clock::now();
        step();
        times.push_back(
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::sort(times);
    // Of 15 sorted times the one at index 7, with seven on either side.
    return times[Rounds / 2];
}

constexpr auto Nothing = [] {};

const Benchmark writing{"room-switch-writing",
                        [] {
                            Garden garden;
                            return Milliseconds(Nothing, [&] { garden.Write(); });
                        },
                        "ms"};
const Benchmark files{"room-switch-files",
                      [] {
                          Garden garden;
                          // Made once before the rounds, so that only the handling of the file is
                          // timed.
                          const Bytes content = garden.Write();
                          return Milliseconds(Nothing, [&] {
                              FileSandbox sandbox;
                              sandbox.Own(garden.folder);
                              sandbox.Write(garden.folder / "some.room", content);
                              sandbox.MoveFiles();
                          });
                      },
                      "ms"};
const Benchmark reading{"room-switch-reading",
                        [] {
                            Garden garden;
                            // One save serves all rounds: each closes the garden uncounted and
                            // loads it from there.
                            garden.Save();
                            return Milliseconds([&] { garden.Leave(); }, [&] { garden.Read(); });
                        },
                        "ms"};
const Benchmark firstFrame{"room-switch-first-frame",
                           [] {
                               Garden garden;
                               garden.Save();
                               // Closing and loading stay off the clock. They come before every
                               // round, or the step would be a later frame of a garden that has
                               // already run.
                               return Milliseconds([&] { garden.Leave(), garden.Read(); },
                                                   [] { Engine::Step(0.03f); });
                           },
                           "ms"};
const Benchmark all{"room-switch",
                    [] {
                        Garden garden;
                        // Nothing needs preparing, since each round ends with the garden loaded
                        // again, ready for the next save.
                        return Milliseconds(Nothing, [&] {
                            garden.Save();
                            garden.Leave();
                            garden.Read();
                            Engine::Step(0.03f);
                        });
                    },
                    "ms"};

}  // namespace
