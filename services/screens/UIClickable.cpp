/*
 * Puts a short shake between a tap and its effect. Derived classes pass the effect to OnClick,
 * which runs it when the shake ends, or at once if shaking is off.
 */
#include "services/screens/UIClickable.h"

#include "engine/Log.h"

constexpr int Swings = 2;

void UIClickable::Describe(Description<UIClickable>& type) {
    type.Extends<UIObject, IPointerClick>()
        .SceneOnly("shakeOnTap", &UIClickable::shakeOnTap)
        .SceneOnly("ShakeDuration", &UIClickable::ShakeDuration)
        .SceneOnly("ShakeStrenght", &UIClickable::ShakeStrenght);
}

void UIClickable::OnPointerClick(const Pointer&) { Log::Info("### Clicked on: " + GetName()); }

void UIClickable::OnClick(std::function<void()> callback) {
    if (!shakeOnTap) return callback();
    tweener.Kill();
    tweener = PunchLocalScale(GetTransform(), Vector3{1, 1, 1} * ShakeStrenght, ShakeDuration, Swings)
                  .Then(this, [this, callback = std::move(callback)] {
                      // The scale is restored before the callback, so that whatever the callback
                      // does to it, such as hiding, is not undone.
                      GetTransform().SetLocalScale(DefaultScale);
                      callback();
                  });
}

// The shake would bring it back.
void UIClickable::Hide() {
    tweener.Kill();
    UIObject::Hide();
}
