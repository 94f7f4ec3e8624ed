#pragma once
#include "engine/time/Tween.h"
#include "engine/ui/Pointers.h"
#include "framework/events/Interogation.h"
#include "framework/sound/AudioController.h"

class Image;
class ParticleSystem;

// The picture inside the reset control: its arrow turns once while it is held.
class MenuResetButton : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.MenuResetButton"};
    static void Describe(Description<MenuResetButton>& type) { type.Extends<Component>(); }
    void OnCreated() override;

    virtual void BeginPress();
    virtual void EndPress(float progress);
    virtual void KillTweens();

    float duration = 0;

private:
    Ref<Transform> arrow;
};

// The same, with water that rises meanwhile.
class MenuResetButtonVelmora : public MenuResetButton {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Custom.MenuResetButtonVelmora"};
    static void Describe(Description<MenuResetButtonVelmora>& type) {
        type.Extends<MenuResetButton>().SceneOnly("water", &MenuResetButtonVelmora::water);
    }
    void BeginPress() override;
    void EndPress(float progress) override;
    void KillTweens() override;

    Ref<Transform> water;
};

// Held for long enough, it makes all rooms as new.
class MenuReset : public Component, public IPointerPress {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.MenuReset"};
    static void Describe(Description<MenuReset>& type);
    void OnCreated() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;

    Event<> OnResetBegin, OnRestInterrupt, OnResetEnd;
    Interogation<> shouldReset;  // whoever says no may ask a grown-up, and complete it then
    void Complete();

    float holdLength = 3;
    Ref<AudioClip> audioClip;
    float audioVolume = 1;
    Ref<MenuResetButton> resetButton;

private:
    bool IsMeant() const;
    void EndPress();

    Ref<Image> image;  // the ring that fills
    Ref<AudioController> audioController;
    float progress = 0;  // 0 to 1
    bool isPressed = false;
    int finger = 0;  // that holds it
};
