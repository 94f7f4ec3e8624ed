#pragma once
#include <gtest/gtest.h>

#include <functional>

#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"
#include "engine/time/Time.h"
#include "engine/types/Types.h"

// A game without a window: an empty scene, a loop that the test turns by hand with the touches that it makes
// up (Input::Down), chance that is the same in every run, and a log that is read at the end.
class Game : public testing::Test {
protected:
    Game() {
        Random::Seed(1);
        Scene::Open("test");
    }
    ~Game() override;

    static void Play(float seconds, float frame = 1 / 60.f);

    // Does something, but only up to a certain moment. Tells how long it took.
    static float CutShort(float seconds, const std::function<void()>& use);

    LogRecorder log;
    bool errorsExpected = false;

private:
    friend class Hand;
    static float timeLeft;
};
