#pragma once
#include <functional>

#include "engine/time/Tween.h"
#include "engine/ui/Pointers.h"
#include "services/screens/UIObject.h"

// Something on a screen to tap. It shakes for a moment before it acts.
class UIClickable : public UIObject, public IPointerClick {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.UIClickable"};
    static void Describe(Description<UIClickable>& type);
    void OnPointerClick(const Pointer& pointer) override;

    void Hide() override;

    bool shakeOnTap = true;
    float ShakeDuration = 0.1f, ShakeStrenght = 0.1f;

protected:
    void OnClick(std::function<void()> callback);  // a further tap takes the place of one that still shakes

private:
    Tween tweener;
};
