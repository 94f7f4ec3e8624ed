/*
 * Turns places in the world into touches on the screen and plays the frames that the game needs to
 * notice them. Press, Drag and Release are the single parts, and the other gestures are built of
 * these for finger 0.
 */
#include "tests/Hand.h"

#include "engine/drawing/Camera.h"
#include "framework/core/Draggable.h"
#include "tests/Game.h"

constexpr float Frame = 1 / 60.f;

Vector2 Hand::OnScreen(Vector2 at) { return Camera::GetMain()->WorldToScreen(at); }

void Hand::Press(Vector2 at, int finger) {
    Input::Down(finger, OnScreen(at));
    Game::Play(0.05f);
}

void Hand::Drag(Vector2 from, Vector2 to, int finger) {
    // A first move of 0.03 units, then twenty even steps, one frame each.
    Input::Move(finger, OnScreen(from + (to - from).Normalized() * 0.03f));
    Game::Play(Frame);
    for (int step = 1; step <= 20; ++step) {
        Input::Move(finger, OnScreen(Lerp(from, to, static_cast<float>(step) / 20)));
        Game::Play(Frame);
    }
    Game::Play(0.3f);
}

void Hand::Release(int finger) {
    Input::Up(finger);
    Game::Play(Frame);
}

void Hand::Tap(Vector2 at, float wait) {
    Press(at);
    LetGo(wait);
}

void Hand::Hold(Vector2 from, Vector2 to) {
    Press(from);
    Drag(from, to);
}

void Hand::Hold(const GameObject& toy, Vector2 to) {
    const Vector2 from = toy.GetComponent<Draggable>()->draggableCollider->GetBounds().Center();
    const Vector2 base = toy.GetTransform().GetPosition();
    // Shifts the goal by as much as the middle lies off the base. With the middle at (2, 3), the
    // base at (2, 1) and the goal (5, 0), the finger goes to (5, 2).
    Hold(from, from + to - base);
}

void Hand::LetGo(float wait) {
    Input::Up(0);
    Game::Play(wait);
}

void Hand::Carry(Vector2 from, Vector2 to, float wait) {
    Hold(from, to);
    LetGo(wait);
}
