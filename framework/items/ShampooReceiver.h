#pragma once
#include "framework/items/Shampoo.h"
#include "framework/items/ShapedParticleSystemPlayer.h"

// What foams all over when a bottle is tipped over it. The foam fades after a while, and is gone at once when
// a hat is put on.
class ShampooReceiver : public Component, public IShampooInteractor {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ShampooReceiver"};
    static void Describe(Description<ShampooReceiver>& type);
    void OnFirstFrame() override;

    bool CanApplyShampoo() override;
    void PlayShampooParticles(ParticleSystemEntity* particleSystem) override;
    void StopShampooParticles(bool instant) override;
    void CancelStopShampooParticles() override { shampooHandler.CancelStopParticle(); }

    ShapedParticleSystemPlayer shampooHandler;
    Ref<SpriteRenderer> spriteRenderer;  // no foam while it shows nothing
    Ref<Socket> receivingSocket;         // foam only while it is empty
    Array<Ref<Socket>> interruptingSockets;
    Ref<PolygonCollider2D> shapeCollider;  // the outline of the foam

private:
    bool IsInterrupted() const;
    void Interrupt(Socket*, SocketHandlerBase*);
    void StopShampooParticlesInvoke() { StopShampooParticles(false); }
};
