/*
 * Times one call of an event whose three listeners each name a method and carry its argument,
 * against three look-ups in a table from names to functions. Both sides end in the same method of
 * one lamp, so the ratio tells what the way there costs.
 */
#include "framework/events/FrameworkEvent.h"

#include <functional>
#include <unordered_map>

#include "bench/Bench.h"

namespace {

struct Lamp : Component {
    static constexpr TypeName Stored{"Bench", "Bench.Lamp"};
    static void Describe(Description<Lamp>& type) {
        // The listeners know the method only by this string, so it must match theirs.
        type.Extends<Component>().Designers("SetColor", &Lamp::SetColor);
    }
    void SetColor(Color newColor) { color = newColor; }
    Color color;
};

constexpr Color Red{1, 0, 0, 1};

// A tap on a bell that lights three lamps, against calls through a table of functions by name.
const Benchmark raise{"wired-event-vs-table", [] {
                          Lamp& lamp = GameObject::Make("lamp").AddComponent<Lamp>();
                          FrameworkEvent<> tapped;
                          tapped.listeners.resize(3, {&lamp, "SetColor", {Red}});

                          std::unordered_map<std::string, std::function<void(std::vector<std::any>)>> table;
                          table["SetColor"] = [&](std::vector<std::any> arguments) {
                              lamp.SetColor(std::any_cast<Color>(arguments[0]));
                          };
                          std::string name = "SetColor";
                          auto callAll = [&] {
                              // Each call makes a new vector with the color in it, and that counts
                              // too.
                              for (int i = 0; i < 3; ++i) table.at(name)({Red});
                          };
                          return Ratio([&] { tapped(); }, callAll);
                      }};

}  // namespace
