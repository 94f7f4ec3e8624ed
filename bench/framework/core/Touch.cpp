/*
 * Fills a room with toys, zones and sockets and measures what it costs when ten fingers carry toys
 * through it. One benchmark compares carrying with resting in the same room, the other compares
 * carrying in a large room with carrying in a small one. Each timed Carry has to be followed by
 * LetGo, which lifts the fingers and runs the room on outside the clock, so that the next Carry
 * can press them down again.
 */
#include <algorithm>
#include <cmath>

#include "bench/Bench.h"
#include "engine/Engine.h"
#include "engine/assets/Assets.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/objects/Lifecycle.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlacementCollider.h"

namespace {

constexpr float Frame = 1 / 30.f;
constexpr int Fingers = 10, Frames = 30;

// A room where toys lie about, among zones with two sockets on each. Of 650 objects, 500 are toys, 100
// sockets and 50 zones. Ten toys more hang in a circle, and fingers carry them once around it.
class CrowdedRoom {
public:
    explicit CrowdedRoom(int objects) {
        Random::Seed(1);
        Assets::Load("settings.json");
        Drawing::Open({Drawing::Place::Memory, 64, 36});  // filling the pixels is the device's work
        GameObject::Make("camera").AddComponent<Camera>().GetTransform().SetPosition({0, 3.84f});
        // Lives until the constructor ends, while components are still being given their fields
        // after AddComponent has returned.
        HooksHeld held;
        GameObject::Make("managers").AddComponent<ManagerRunner>().instanceManagers = {input};
        GameObject& floor = MakeBox("L_FLOOR", {0, 3.84f}, {32, 7.68f});
        floor.AddComponent<PlacementCollider>();
        // Multiplied first, for 50 / 650 alone would be 0. A room of 1000 gets 76 zones and 769
        // toys, one of 100 gets 7 and 76.
        for (int i = 0; i < objects * 50 / 650; ++i) MakeZone();
        for (int i = 0; i < objects * 500 / 650; ++i) MakeToy(Anywhere()).SetParent(&floor.GetTransform());
        // Each of these toys starts where its finger will press in frame 0. Random toys may lie
        // there too, so the high sorting order puts these in front.
        for (int finger = 0; finger < Fingers; ++finger) {
            auto* toy = MakeToy(OnCircle(finger, 0)).GetComponent<Draggable>();
            toy->ignoreGravity = true;
            toy->sortingGroup->sortingOrder = 32000;
        }
    }
    ~CrowdedRoom() {
        Engine::Reset();
        Drawing::Close();
    }

    void Rest() const {
        for (int i = 0; i < Frames; ++i) Engine::Step(Frame);
    }
    // Presses in frame 0 and moves in the others, each time before the step that is to take it in.
    void Carry() const {
        for (int i = 0; i < Frames; ++i) {
            for (int finger = 0; finger < Fingers; ++finger) {
                const Vector2 at = Camera::GetMain()->WorldToScreen(OnCircle(finger, i));
                i == 0 ? Input::Down(finger, at) : Input::Move(finger, at);
            }
            Engine::Step(Frame);
        }
    }
    void LetGo() const {
        input->LetGoOfEverything();
        for (int finger = 0; finger < Fingers; ++finger) Input::Up(finger);
        Rest();
    }

private:
    static Vector2 Anywhere() { return {Random::Range(-15.f, 15.f), Random::Range(0.5f, 7.f)}; }
    static Vector2 OnCircle(int finger, int frame) {
        // Dividing by 29 brings frame 29 back to where frame 0 began, so that the next Carry
        // starts from the same places. Finger 5 begins half a turn on, at (-5.5, 3.84).
        const float turn = static_cast<float>(finger) / Fingers + static_cast<float>(frame) / (Frames - 1);
        return {5.5f * std::cos(turn * 2 * Pi), 3.84f + 3 * std::sin(turn * 2 * Pi)};
    }

    static GameObject& MakeBox(const char* layer, Vector2 at, Vector2 size) {
        GameObject& object = GameObject::Make("object");
        object.layer = Layers::Get(layer);
        object.GetTransform().SetPosition(at);
        auto& box = object.AddComponent<BoxCollider2D>();
        box.SetSize(size);
        box.SetTrigger(true);
        return object;
    }

    void MakeZone() const {
        GameObject& object = MakeBox("L_ZONE", Anywhere(), {1.5f, 1.5f});
        object.AddComponent<SortingGroup>();
        object.AddComponent<Zone>();
        // Sockets and toys all carry the same tag, so it rules out no pairing.
        for (int i = 0; i < 2; ++i)
            GameObject::Make("socket", object.GetTransform()).AddComponent<Socket>().tags = {tag};
    }

    Transform& MakeToy(Vector2 at) const {
        GameObject& object = MakeBox("L_OBJECT_INTERACTIVE", at, {1, 1});
        // A small box at the toy's foot: 0.45 below the middle and 0.1 high, it ends at -0.5,
        // level with the large one.
        auto& support = object.AddComponent<BoxCollider2D>();
        support.SetSize({0.1f, 0.1f});
        support.SetOffset({0, -0.45f});
        object.AddComponent<Rigidbody2D>().SetBodyType(BodyType::Kinematic);
        auto& draggable = object.AddComponent<Draggable>();
        draggable.sortingGroup = &object.AddComponent<SortingGroup>();
        object.AddComponent<DraggableSocketHandler>().tagData = {{tag}};
        object.AddComponent<SpriteRenderer>().sprite = picture;
        return object.GetTransform();
    }

    // These are set before the constructor's body runs, which needs them for the managers, zones
    // and toys.
    Sprite* picture = Assets::Load<Sprite>("art/toys/ball.svg");
    SocketTag* tag = SocketTagValues::GetSocketTag("SHELF");
    InputManager* input = New<InputManager>();
};

double MeasureFrame() {
    CrowdedRoom room(650);
    room.Rest();
    // Both sides run thirty frames a call and tidy up alike, so the ratio is what the fingers add.
    return Ratio([&] { room.Carry(); }, [&] { room.Rest(); }, [&] { room.LetGo(); });
}
const Benchmark frame{"touch-frame", MeasureFrame};

// The room lasts for this call alone: its destructor resets the whole engine, so two rooms cannot
// be open side by side. That is why MeasureGrowth does not use Ratio.
double SecondsCarried(int objects) {
    CrowdedRoom room(objects);
    room.LetGo();
    return Seconds([&] { room.Carry(); }, 10, [&] { room.LetGo(); });
}
double MeasureGrowth() {
    constexpr int Rounds = 15;
    std::vector<double> growths;
    for (int i = 0; i < Rounds; ++i) {
        // Ten fingers carry in both rooms, and just what lies about differs. A growth near 10
        // means that the cost follows the number of objects, near 1 that it does not depend on it.
        const double crowded = SecondsCarried(1000);
        growths.push_back(crowded / SecondsCarried(100));
    }
    std::ranges::nth_element(growths, growths.begin() + Rounds / 2);
    return growths[Rounds / 2];
}
const Benchmark growth{"touch-growth", MeasureGrowth};

}  // namespace
