#pragma once
#include "content/Prop.h"
#include "engine/math/Ease.h"
#include "framework/core/Clickable.h"
#include "framework/core/Socket.h"
#include "framework/sound/AudioController.h"

// A rocking horse. It rocks for a while with whoever sits down on it, and again at its start button.
class VelmoraFirstHorse : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstHorse"};
    static void Describe(Description<VelmoraFirstHorse>& type);

    Ref<Clickable> stopButton, startButton;
    bool isOn = false;
    Ref<Transform> objectToMove;
    float secondsToAnimate = 0;
    float movementSpeed = 0;  // seconds of a swing
    Ease easeType = Ease::Linear;
    Ref<AudioClip> sound;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    void StartButton_OnPointerDown(const DownInputData&);
    void StopButton_OnPointerDown(const DownInputData&) { StopMovement(); }
    void Socket_Received(Socket*, SocketHandlerBase* rider);
    void Socket_Removed(Socket*, SocketHandlerBase*) { StopMovement(); }
    bool HasRider() const;
    Routine StartMovement();
    void StopMovement();

    Ref<Socket> socket;
    Ref<AudioController> ac;
};
