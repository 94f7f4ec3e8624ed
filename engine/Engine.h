#pragma once

// The loop that drives everything. The program and the tests call the same one.
class Engine {
public:
    static void RegisterTypes();  // the engine's own; once, at start

    static void Step(float seconds);  // one frame, drawn too; nothing while paused
    static void Pause();              // all who care have been told when it returns
    static void Resume();
    static bool IsPaused() { return isPaused; }
    static void SetFocus(bool focus);  // whether fingers and keys go to this app; it starts with it
    static void Reset();  // ends all objects and all that was going on, as if just started

    static inline int targetFrameRate = 30;  // how often the program calls Step in a second
    static void KeepScreenAwake();

private:
    static inline bool isPaused = false, hasFocus = true;
};
