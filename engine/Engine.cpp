#include "engine/Engine.h"

#include <SDL.h>

#include "engine/objects/Lifecycle.h"
#include "engine/time/Time.h"

void Engine::Step(float seconds) {
    Time::unscaledDelta = seconds;
    Time::delta = seconds * Time::scale;
    Time::now += Time::delta;
    ++Time::frame;

    Lifecycle::FirstFrames();
    Lifecycle::Update();
    Lifecycle::LateUpdate();
    Objects::EndOfFrame(Time::delta);
}

void Engine::Pause() { Lifecycle::Pause(); }
void Engine::Resume() { Lifecycle::Resume(); }
void Engine::KeepScreenAwake() { SDL_DisableScreenSaver(); }
