#pragma once
#include "framework/core/Clickable.h"
#include "framework/items/RemoteControlledToy.h"

class InputManager;
class SpriteRenderer;

// Four buttons at a fixed place on the screen, or below it when the toy is there. A touch beside them puts
// the remote away.
class RemoteControl : public Component, public IRemoteControl {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.RemoteControl"};
    static void Describe(Description<RemoteControl>& type);

    void Init() override;
    void Toggle(bool enable) override;
    Vector3 GetPosition() const override { return GetTransform().GetPosition(); }
    void SetPosition(Vector3 position) override { GetTransform().SetPosition(position); }
    void PlayClickSound();

    Ref<Clickable> left, right, up, down;
    Vector2 mainCameraPos;
    Ref<SpriteRenderer> spriteRenderer;  // as large as it is, touches are the remote's
    Ref<AudioClip> clickSound;

private:
    using Directions = RemoteToyDirections::Directions;
    template <Directions Direction>
    void Press(const DownInputData&);
    void Release(const UpInputData&);
    void Listen(bool listens);
    void UncoverToy();
    bool IsBehindToy(IInput* touched, Vector2 at);
    void InputManager_OnPointerDown(Vector2 at, int, int);

    Ref<IRemoteControlledToy> remoteToy;
    Ref<AudioController> audioController;
};
