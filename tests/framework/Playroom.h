/*
 * Builds a room in memory, without files, in which toys can be carried by simulated fingers and
 * dropped on a floor or into sockets. The constructor sets up the camera, the managers and the
 * floor; tests then add toys and sockets through the static makers and let time pass. The makers
 * hold the lifecycle hooks while they work, so that an object is complete before its components
 * start.
 */
#pragma once
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/objects/Lifecycle.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/Clickable.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlacementCollider.h"
#include "framework/rooms/RoomManager.h"
#include "framework/sound/SoundManager.h"
#include "tests/Game.h"
#include "tests/Hand.h"

// A bare room with a floor at height 1, and fingers that point at places in it.
class Playroom : public Game, protected Hand {
protected:
    explicit Playroom(bool withSounds = false) {
        Drawing::SetScreenSize({1366, 768});
        camera = &GameObject::Make("camera").AddComponent<Camera>();
        camera->GetTransform().SetPosition({0, 3.84f});
        // Held until the constructor ends, so the runner has its list of managers before its hooks
        // run.
        HooksHeld held;
        runner = &GameObject::Make("runner").AddComponent<ManagerRunner>();
        // The input manager is stored in the field while the list is being filled, so both name
        // the same object.
        runner->instanceManagers = {input = New<InputManager>(), New<RoomManager>()};
        if (withSounds) runner->instanceManagers.push_back(New<SoundManager>());
        // The box is 1 high around 0.5, which puts its upper edge at 1. A toy at rest therefore
        // has its lowest point at 1.
        floor = &MakeBox("floor", {0, 0.5f}, {40, 1}, false).AddComponent<PlacementCollider>();
    }

    static GameObject& MakeBox(std::string name, Vector2 at, Vector2 size, bool trigger) {
        GameObject& object = GameObject::Make(std::move(name));
        object.GetTransform().SetPosition(at);
        auto& box = object.AddComponent<BoxCollider2D>();
        box.SetSize(size);
        box.SetTrigger(trigger);
        return object;
    }

    // One unit wide and high, standing on its lower edge.
    static Draggable& MakeToy(Vector2 at, SocketTag* tag = nullptr) {
        HooksHeld held;
        GameObject& object = MakeBox("toy", at, {1, 1}, true);
        auto& support = object.AddComponent<BoxCollider2D>();
        // The solid support is 0.2 high with its middle 0.4 below the pivot, so it reaches from
        // -0.5 to -0.3 and ends level with the large box. A toy made at height 1.5 thus stands
        // exactly on the floor.
        support.SetSize({0.1f, 0.2f});
        support.SetOffset({0, -0.4f});
        object.AddComponent<Rigidbody2D>();
        object.AddComponent<SortingGroup>();
        // Without a tag the toy gets no socket handler at all, so it can be dragged but not
        // offered to a socket.
        if (tag) {
            auto& handler = object.AddComponent<DraggableSocketHandler>();
            handler.tagData.emplace_back().tag = tag;
        }
        return object.AddComponent<Draggable>();
    }

    // It lies there from the beginning, as in a scene.
    static Draggable& MakeToyIn(const Component& holder, Vector2 at, SocketTag* tag = nullptr) {
        // MakeToy ends its own hold when it returns. This outer one keeps the hooks waiting until
        // the toy has its parent.
        HooksHeld held;
        Draggable& toy = MakeToy(at, tag);
        toy.GetTransform().SetParent(&holder.GetTransform());
        return toy;
    }

    // With the usual size, a socket at (4, 4) covers 3 to 5 on both axes.
    static Socket& MakeSocket(Vector2 at, SocketTag* tag, Vector2 size = {2, 2}) {
        HooksHeld held;
        GameObject& object = MakeBox("socket", at, size, true);
        object.AddComponent<SortingGroup>();
        object.AddComponent<Zone>();
        auto& socket = object.AddComponent<Socket>();
        socket.tags = {tag};
        socket.receiveData.snapAxisX = socket.receiveData.snapAxisY =
            ReceiveData::SnapAxisMode::PivotToSocket;
        return socket;
    }

    static constexpr float Frame = 1 / 60.f;
    Camera* camera;
    ManagerRunner* runner;
    InputManager* input;
    PlacementCollider* floor;
};
