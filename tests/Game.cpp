#include "tests/Game.h"

Game::~Game() {
    Engine::Reset();
    if (errorsExpected) return;
    for (const LogLine& line : log.lines) EXPECT_NE(line.level, LogLevel::Error) << line.text;
}
