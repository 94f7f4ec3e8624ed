/*
 * Drives each frame in a fixed order and holds the states of pause and focus. Step sets the clock
 * first, then lets input, sound, physics and objects go on by it, and draws when all have moved.
 * Reset takes everything down again.
 */
#include "engine/Engine.h"

#include <SDL.h>

#include <algorithm>

#include "engine/assets/SceneLoading.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Material.h"
#include "engine/input/Input.h"
#include "engine/objects/Lifecycle.h"
#include "engine/objects/Scene.h"
#include "engine/physics/Physics2D.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundDevice.h"
#include "engine/time/Calls.h"
#include "engine/time/Routine.h"
#include "engine/time/Time.h"
#include "engine/time/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointers.h"

constexpr float LongestFrame = 0.1f;  // after a longer one the game goes on from where it was seen

void Engine::Step(float seconds) {
    if (isPaused) return;
    // A frame of 2 seconds counts as 0.1; at a time scale of 0.5 the game then moves on by 0.05.
    Time::unscaledDelta = std::min(seconds, LongestFrame);
    Time::delta = Time::unscaledDelta * Time::scale;
    Time::now += Time::delta;
    ++Time::frame;

    SceneLoading::RunAll();
    Input::BeginFrame(seconds);
    // Sound goes by unscaled time, so slow motion doesn't slow it down.
    AudioSource::AdvanceAll(Time::unscaledDelta);
    SoundDevice::Advance(Time::unscaledDelta);
    Lifecycle::FirstFrames();
    Physics2D::Step(Time::delta);
    Pointers::Run();
    Lifecycle::Update();
    Routines::Run();
    Calls::Run();
    Tweens::Run();
    // Comes after routines, calls and tweens, so it sees where they have moved things in this
    // frame.
    Lifecycle::LateUpdate();
    Canvas::FollowCameras();
    Layout::ArrangeAll();
    Drawing::Draw();
    Routines::RunEndOfFrame();
    Objects::EndOfFrame(Time::delta);
}

void Engine::Pause() {
    if (isPaused) return;
    // Set before the others are told, so IsPaused is already true for them.
    isPaused = true;
    Input::CancelAll();
    Lifecycle::Pause();
    SoundDevice::Pause();
}

void Engine::Resume() {
    if (!isPaused) return;
    isPaused = false;
    SoundDevice::Resume();
    Lifecycle::Resume();
}

void Engine::SetFocus(bool focus) {
    if (focus == hasFocus) return;
    hasFocus = focus;
    // The release of a finger or key may go to another app, so what is held ends here.
    if (!focus) Input::CancelAll();
    Lifecycle::Focus(focus);
}

void Engine::Reset() {
    Routines::Clear();
    while (!Scene::GetOpen().empty()) Scene::Close(*Scene::GetOpen().front());
    Objects::DestroyAll();
    // Cleared after the objects, so that what they start while they end goes, too.
    Calls::Clear();
    Tweens::Clear();
    Input::Clear();
    Pointers::Clear();
    Physics2D::Clear();
    Material::worldColor = Color::White();
    Time::now = Time::delta = Time::unscaledDelta = 0;
    Time::scale = 1;
    // Set directly and not by Resume, which would tell Lifecycle and the sound device.
    isPaused = false;
    hasFocus = true;
}

void Engine::KeepScreenAwake() { SDL_DisableScreenSaver(); }
