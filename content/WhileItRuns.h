#pragma once
#include <initializer_list>
#include <vector>

#include "engine/time/Routine.h"
#include "engine/time/Tween.h"
#include "framework/sound/AudioController.h"

// Variables of a routine. What they change is as before when the routine ends, however it ends.

// Controls that no finger is to reach meanwhile.
class SwitchedOff {
public:
    SwitchedOff(std::initializer_list<Component*> controls) : controls(controls.begin(), controls.end()) {
        Switch(false);
    }
    template <class Controls>
    explicit SwitchedOff(const Controls& all) : controls(all.begin(), all.end()) {
        Switch(false);
    }
    ~SwitchedOff() { Switch(true); }
    SwitchedOff(const SwitchedOff&) = delete;

private:
    void Switch(bool on) const {
        for (Component* control : controls)
            if (control) control->SetEnabled(on);
    }

    std::vector<Ref<Component>> controls;
};

class Sounding {
public:
    explicit Sounding(AudioController* sound) : sound(sound) {
        if (sound) sound->Play();
    }
    ~Sounding() {
        if (sound) sound->Stop();
    }
    Sounding(const Sounding&) = delete;

private:
    Ref<AudioController> sound;
};

// A tween that goes no further than its routine. To wait for it: co_await move.End();
class Moving {
public:
    explicit Moving(const Tween& tween) : tween(tween) {}
    ~Moving() { tween.Kill(); }
    Moving(const Moving&) = delete;

    Wait End() const {
        return Until([tween = tween] { return !tween.IsRunning(); });
    }

private:
    Tween tween;
};
