#pragma once
#include "content/Prop.h"
#include "framework/core/Socket.h"
#include "framework/sound/AudioController.h"

class DraggableBreaker;

// A stack of barrels with things on it. When it shakes, its clip calls what breaks, row by row.
class VelmoraFirstBarrelGame : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstBarrelGame"};
    static void Describe(Description<VelmoraFirstBarrelGame>& type);
    void OnTriggerEntered(Collider2D& other) override;

    void FirstTrigger();
    void SecondTrigger();
    void ThirdTrigger();
    void PlayBarrelCrashSound();
    void PlayDestroySound();  // when anything is left to fall

    Ref<AudioClip> barrelCrashes, breakBottles;
    Ref<Socket> firstSocket;
    Array<Ref<Socket>> secondSockets, thirdSockets;

protected:
    void Rest() override;

private:
    DraggableBreaker* FindNearest(Vector2 to) const;
    bool ShouldPlaySound() const;

    Ref<AudioController> bottleBreakAc, barrelCrashesAc;
};
