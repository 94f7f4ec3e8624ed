#pragma once

// The loop that drives everything. The program and the tests call the same one.
class Engine {
public:
    static void RegisterTypes();  // the engine's own; once, at start

    static void Step(float seconds);  // one frame; nothing while paused
    static void Pause();              // all who care have been told when it returns
    static void Resume();
    static void Reset();  // forgets all that was going on, as if just started

    static inline int targetFrameRate = 30;  // how often the program calls Step in a second
    static void KeepScreenAwake();

    static inline void (*draw)() = nullptr;  // set by the program, called when everything is in its place

private:
    static inline bool isPaused = false;
};
