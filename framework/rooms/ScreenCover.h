#pragma once
#include <vector>

#include "engine/time/Tween.h"

class GameObject;
class Graphic;

// What the child sees while the world behind it changes.
class ScreenCover {
public:
    void Use(GameObject& newScreen);

    // These fade. A new fade ends the one before.
    void Show();
    void Hide();
    bool IsFading() const { return fade.IsRunning(); }

    void ShowAtOnce();

private:
    void Fade(float alpha);

    Ref<GameObject> screen;
    std::vector<Ref<Graphic>> images;
    Tween fade;  // of the last image: all take as long
};
