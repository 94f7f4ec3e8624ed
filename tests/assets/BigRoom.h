/*
 * Moves camera and finger together, so that a test can name a thing or a world point without
 * minding whether it is in view. Put is Hold and then LetGo; a Hold by name finds the grip and
 * passes it to the Hold that takes points. That one shows the start before it presses, and the
 * target before the finger goes there.
 */
#pragma once
#include "framework/characters/CharacterController.h"
#include "tests/assets/RealHouse.h"

// A room that is wider than the screen: a finger finds its things by their names, and the camera goes along.
class BigRoom : public RealHouse {
protected:
    explicit BigRoom(const std::string& name) { GoTo(name); }

    static Vector2 MiddleOf(const std::string& thing) {
        const auto* person = Find(thing).GetComponent<CharacterController>();
        if (person && person->IsSleeping()) return person->head->GetTransform().GetPosition();
        return Find(thing).GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    }
    static std::string HolderOf(const std::string& thing) {
        // A thing without a parent gives an empty name, so tests can compare it without a check.
        const Transform* holder = Find(thing).GetTransform().GetParent();
        return holder ? holder->GetName() : "";
    }
    static bool IsThere(const std::string& thing) { return Find(thing).IsActiveInHierarchy(); }

    static void See(Vector2 at) { ManagerRunner::Find<RoomManager>()->MoveCamera(at.x, false, false); }
    // Stays in the hand.
    static void Hold(const std::string& thing, Vector2 to, Vector2 grip = {}) {
        Hold(MiddleOf(thing) + grip, to);
    }
    static void Hold(Vector2 from, Vector2 to) {
        See(from);
        Press(from);
        // This short pull starts the drag while the camera still shows the thing; only then does
        // the view move on.
        Input::Move(0, OnScreen(from + Vector2{0, 0.3f}));
        Play(0.05f);
        See(to);
        Input::Move(0, OnScreen(to));
        Play(0.1f);
    }
    static void LetGo(float wait = 1.5f) { Hand::LetGo(wait); }
    static void Put(const std::string& thing, Vector2 to, Vector2 grip = {}) {
        Hold(thing, to, grip);
        LetGo();
    }
    static void Tap(Vector2 at, float wait = 1) {
        See(at);
        Hand::Tap(at, wait);
    }
};
