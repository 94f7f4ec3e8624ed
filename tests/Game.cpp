/*
 * Turns the engine's loop by hand and limits how long a test may play. CutShort sets the time
 * left, Play uses it up and throws TimeIsUp once it is overdrawn, which CutShort catches.
 */
#include "tests/Game.h"

#include <algorithm>
#include <limits>

namespace {
struct TimeIsUp {};
}  // namespace

float Game::timeLeft = std::numeric_limits<float>::infinity();

Game::~Game() {
    Engine::Reset();
    if (errorsExpected) return;
    for (const LogLine& line : log.lines) EXPECT_NE(line.level, LogLevel::Error) << line.text;
}

void Game::Play(float seconds, float frame) {
    // Half a frame less, so that rounding adds no step: 0.05 seconds at 1/60 are three steps.
    const float end = std::min(seconds, timeLeft) - frame / 2;
    for (float played = 0; played < end; played += frame) Engine::Step(frame);
    if ((timeLeft -= seconds) < 0) throw TimeIsUp();
}

float Game::CutShort(float seconds, const std::function<void()>& use) {
    timeLeft = seconds;
    try {
        use();
    } catch (const TimeIsUp&) {
    }
    return seconds - std::exchange(timeLeft, std::numeric_limits<float>::infinity());
}
