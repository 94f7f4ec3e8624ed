#pragma once
#include "engine/math/AnimationCurve.h"
#include "engine/time/Tween.h"

class CharacterFace;

// The one panel that offers a face its emotions, for a while.
class EmotionsUI : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "EmotionsUI"};
    static void Describe(Description<EmotionsUI>& type);
    void OnCreated() override;
    void OnUpdate() override;

    void OpenWindow(CharacterFace* face);
    void CloseWindow(bool instant);
    CharacterFace* GetFace() const { return characterFace; }

    Event<CharacterFace*> WindowOpened, WindowClosed;

private:
    void Grow();
    void Finish();

    static inline Ref<EmotionsUI> Instance;

    Ref<Transform> mainPanel;
    float autoClose = 3;  // seconds that it stays
    float openTimer = 1;  // that it takes to grow and to shrink
    AnimationCurve animationCurve = AnimationCurve::EaseInOut(0, 0, 1, 1);
    Ref<CharacterFace> characterFace;
    bool open = false;
    Tween tweener;
};
