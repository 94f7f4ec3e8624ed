/*
 * Makes random touches like those of small children, for tests that run over many frames.
 * BusyFingers collects the toys, sockets and buttons of the current room and passes them once a
 * frame to ten Fingers, which turn them into presses, moves and releases of the Input. Each finger
 * keeps its own state between frames, so LiftFingers has to be called to end touches that are
 * still under way.
 */
#pragma once
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/objects/Transform.h"
#include "framework/core/Clickable.h"
#include "framework/core/Draggable.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/Socket.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuCharacterElement.h"
#include "framework/menus/MenuMain.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/Room.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/ComponentExtensions.h"

// A finger of a small child: it comes down somewhere, mostly on a toy or on what answers to taps, wanders
// about at its own pace, often to where toys belong, and lets go at any moment.
class Finger {
public:
    explicit Finger(int id) : id(id) {}

    // One call is one frame. A finger that is up comes down with a chance of 1 in 20, and one that
    // is down lifts with 1 in 50, so a touch lasts about 50 frames on average.
    template <class Toys, class Places, class Buttons>
    void Play(const Toys& toys, const Places& places, const Buttons& buttons) {
        if (!isDown) {
            if (Random::Value() > 0.05f) return;
            // One draw decides among three: below 0.5 a toy, below 0.8 a button, else anywhere. So
            // 0.65 means a button.
            const float where = Random::Value();
            // Place and goal start out the same, so the finger rests where it came down until it
            // draws a new goal.
            at = goal = lovesMenus && Random::Value() < 0.6f ? SomewhereOnMenus()
                        : where < 0.5f                       ? SomewhereOn(toys)
                        : where < 0.8f                       ? SomewhereOn(buttons)
                                                             : Anywhere();
            Input::Down(id, at);
            isDown = true;
        } else if (Random::Value() < 0.02f) {
            Lift();
        } else {
            if (Random::Value() < 0.1f) {
                goal = lovesMenus && Random::Value() < 0.4f ? SomewhereOn(std::vector{&GetPanel()})
                       : Random::Value() < 0.3f             ? SomewhereOn(places)
                                                            : Anywhere();
                pace = Random::Range(0.02f, 0.6f);
            }
            // Goes a part of the way that is left, so it slows down as it arrives: with a pace of
            // 0.5, from 0 to 100 by way of 50, 75 and 87.5.
            at = Lerp(at, goal, pace);
            Input::Move(id, at);
        }
    }
    // May be called for a finger that is up; then no release is sent.
    void Lift() {
        if (isDown) Input::Up(id);
        isDown = false;
    }

    static inline bool lovesMenus = false;  // for a while, all do

private:
    // Needs the menus to be there, so lovesMenus may be true only while they are.
    static const MenuCharacter& GetPanel() { return *ManagerRunner::Find<MenuManager>()->menuCharacter; }
    static Vector2 SomewhereOnMenus() {  // the corner, its buttons, and who hangs on the panel
        const auto& corner = ManagerRunner::Find<MenuManager>()->menuMain->GetTransform().GetChildren();
        // A copy, so that adding to it leaves the children of the menu alone.
        std::vector<Transform*> places = corner.front()->GetChildren();
        places.push_back(corner.back());
        for (const auto* picture : GetPanel().GetGameObject().GetComponentsInChildren<MenuCharacterElement>())
            places.push_back(&picture->GetTransform());
        const Transform* place = Random::Pick(places);
        return OnScreen(Camera::GetMain()->WorldToScreen(place->GetPosition()));
    }
    // Keeps a point on the screen, up to its last pixel: at a width of 1280, x 1500 becomes 1279.
    static Vector2 OnScreen(Vector2 point) {
        const Vector2Int screen = Drawing::GetScreenSize();
        return {std::clamp(point.x, 0.f, screen.x - 1.f), std::clamp(point.y, 0.f, screen.y - 1.f)};
    }
    // The range is wider than most of the screen on purpose of the clamping: at a width of 1280
    // almost three in ten draws of x end on the left or right edge.
    static Vector2 Anywhere() {  // the edges included, where a toy takes the camera along
        return OnScreen({Random::Range(-200.f, 1600.f), Random::Range(-100.f, 900.f)});
    }
    template <class Things>
    static Vector2 SomewhereOn(const Things& things) {
        const Component* thing = Random::Pick(things);
        if (!thing) return Anywhere();
        // The middle of its physics, as a touch has to hit that and not the position of the toy.
        return OnScreen(Camera::GetMain()->WorldToScreen(GetPhysicsBounds(thing->GetGameObject()).Center()));
    }

    int id;
    bool isDown = false;
    Vector2 at, goal;
    float pace = 0.1f;
};

// Ten fingers that play with whatever is in the room.
class BusyFingers {
public:
    BusyFingers() {
        for (int id = 0; id < 10; ++id) fingers.emplace_back(id);
    }

    // The lists are gathered only when the room changes, so toys that come later are unknown until
    // LookAround is called. Without a room the fingers go on with the lists they have.
    void Touch(Room* here) {  // for a frame; there is no room while all begins anew
        if (here && here != room.Get()) LookAround(*here);
        for (Finger& finger : fingers) finger.Play(toys, sockets, buttons);
    }
    void LiftFingers() {
        for (Finger& finger : fingers) finger.Lift();
    }
    void LookAround(Room& here) {
        room = &here;
        auto find = [&]<class T>(std::vector<Ref<T>>& things) {
            std::vector<T*> found = FindComponents<T>(here.GetSaveScene());
            things.assign(found.begin(), found.end());
        };
        find(toys);
        find(sockets);
        // The other two lists are replaced as a whole, but this one grows scene by scene and has
        // to be emptied first.
        buttons.clear();
        // Buttons come from all open scenes, toys and sockets only from the saved scene of the
        // room. Doors are left out, so that fingers don't aim at them, though one that goes
        // anywhere may still hit one.
        for (const Scene* scene : Scene::GetOpen())
            for (Clickable* button : FindComponents<Clickable>(scene, false))
                if (!button->GetComponent<RoomNavigator>()) buttons.push_back(button);
    }

    Ref<Room> room;  // with these in it
    std::vector<Ref<Draggable>> toys;
    std::vector<Ref<Socket>> sockets;
    std::vector<Ref<Clickable>> buttons;

private:
    std::vector<Finger> fingers;
};
