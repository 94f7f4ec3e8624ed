/*
 * Turns what the window reports between frames into one steady picture of the fingers per frame.
 * Down, Move, Up and CancelAll only queue in news; BeginFrame then ages the touches and lets Show
 * apply the queue in order. What Show refuses goes back to news for the next frame.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <utility>

namespace {

std::vector<Touch> touches;
std::vector<Touch> news;  // since the last frame, and what found no room in it
bool isBackPressed = false, isBackNews = false;
double now = 0;  // as fingers feel it, however slow the game is

bool HasEnded(const Touch& touch) { return touch.phase >= TouchPhase::Ended; }

Touch* Find(std::vector<Touch>& list, int fingerId) {
    auto found = std::ranges::find(list, fingerId, &Touch::fingerId);
    return found == list.end() ? nullptr : &*found;
}

// A frame shows a finger begin or end, not both: what comes after its beginning waits for the next frame.
bool Show(const Touch& next) {
    // Once something of a finger has to wait, all that follows from it waits too, so its order is
    // kept.
    if (Find(news, next.fingerId)) return false;
    Touch* touch = Find(touches, next.fingerId);
    if (next.phase == TouchPhase::Began) {
        if (!touch)
            touches.push_back(next);
        else if (touch->phase != TouchPhase::Began && !HasEnded(*touch))
            touch->phase = TouchPhase::Canceled;
        // A finger still listed can't begin again yet. Its old touch is canceled if need be, and
        // leaves when the next frame begins.
        return !touch;
    }
    // Nothing is left to change for this finger, so the news counts as dealt with and is dropped.
    if (!touch || HasEnded(*touch)) return true;
    if (touch->phase == TouchPhase::Began) return false;
    touch->phase = next.phase;
    if (next.phase == TouchPhase::Moved) {
        touch->position = next.position;
    } else {
        // The position stays as it was, because Up and CancelAll pass none.
        touch->moment = next.moment;
    }
    return true;
}

}  // namespace

const std::vector<Touch>& Input::GetTouches() { return touches; }
bool Input::WasBackPressed() { return isBackPressed; }
double Input::GetMoment(int fingerId) {
    const Touch* touch = Find(touches, fingerId);
    return touch ? touch->moment : now;
}
bool Input::WasDown(int fingerId) {
    const Touch* touch = Find(touches, fingerId);
    return touch && touch->phase != TouchPhase::Began;
}

void Input::Down(int fingerId, Vector2 position, float sinceFrame) {
    news.push_back({fingerId, TouchPhase::Began, position, now + sinceFrame});
}
void Input::Move(int fingerId, Vector2 position) {
    news.push_back({fingerId, TouchPhase::Moved, position, now});
}
void Input::Up(int fingerId, float sinceFrame) {
    news.push_back({fingerId, TouchPhase::Ended, {}, now + sinceFrame});
}
void Input::Back() { isBackNews = true; }

void Input::CancelAll() {
    std::vector<Touch> all = touches;
    all.insert(all.end(), news.begin(), news.end());
    // Queued fingers are included, so one that no frame has shown yet is canceled as well. Repeats
    // for the same finger are dropped by Show.
    for (const Touch& touch : all) news.push_back({touch.fingerId, TouchPhase::Canceled, {}, now});
}

void Input::BeginFrame(float seconds) {
    now += seconds;
    // A touch that ended was visible for one frame. Down and up between two frames show as Began,
    // then Ended, then nothing.
    std::erase_if(touches, HasEnded);
    for (Touch& touch : touches) {
        touch.phase = TouchPhase::Stationary;
        touch.moment = now;
    }
    for (const Touch& next : std::exchange(news, {}))
        if (!Show(next)) news.push_back(next);
    isBackPressed = std::exchange(isBackNews, false);
}

void Input::Clear() {
    touches.clear();
    news.clear();
    isBackPressed = isBackNews = false;
    now = 0;
}
