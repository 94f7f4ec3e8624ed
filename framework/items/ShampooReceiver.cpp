/*
 * Decides whether an object may be foamed, and plays and ends its foam through shampooHandler. A
 * Shampoo asks CanApplyShampoo first and calls PlayShampooParticles later, so the interrupting
 * sockets are checked again there. Each start sets a timer that leads to a gradual stop, while
 * something put into an interrupting socket drops the timer and stops the foam at once.
 */
#include "framework/items/ShampooReceiver.h"

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/PolygonCollider2D.h"
#include "engine/time/Calls.h"

// Seconds until the foam begins to fade, not until it is gone: the fading takes its own time in
// shampooHandler.
constexpr float FoamDuration = 10;

void ShampooReceiver::Describe(Description<ShampooReceiver>& type) {
    type.Extends<Component>()
        .Saved("shampooHandler", &ShampooReceiver::shampooHandler)
        .Saved("spriteRenderer", &ShampooReceiver::spriteRenderer)
        .Saved("receivingSocket", &ShampooReceiver::receivingSocket)
        .Saved("interruptingSockets", &ShampooReceiver::interruptingSockets)
        .Saved("shapeCollider", &ShampooReceiver::shapeCollider)
        .Designers("StopShampooParticles", &ShampooReceiver::StopShampooParticles)
        .Designers("CancelStopShampooParticles", &ShampooReceiver::CancelStopShampooParticles);
}

void ShampooReceiver::OnFirstFrame() {
    if (!shapeCollider) shapeCollider = GetComponent<PolygonCollider2D>();
    for (Socket* socket : interruptingSockets)
        if (socket) socket->onReceivedHandlerBase += {this, &ShampooReceiver::Interrupt};
}

bool ShampooReceiver::IsInterrupted() const {
    return std::ranges::any_of(interruptingSockets,
                               [](Socket* socket) { return socket && socket->Count() > 0; });
}

bool ShampooReceiver::CanApplyShampoo() {
    // Without a receivingSocket only the interrupting sockets count.
    return !IsInterrupted() && (!receivingSocket || receivingSocket->Count() == 0);
}

void ShampooReceiver::PlayShampooParticles(ParticleSystemEntity* particleSystem) {
    // Foam that still plays, even while it fades, is left alone, and its timer is not started
    // anew.
    if (!shampooHandler.particleEntity || shampooHandler.particleEntity->IsPlaying() || IsInterrupted())
        return;
    if (!spriteRenderer || !spriteRenderer->sprite)
        return Log::Warning(GetTypeName() + " null sprite for shampoo shape. PS will not be played!" +
                            GetName());
    // The replacement stays in the handler, so that the later stop reaches the entity that was
    // started.
    if (particleSystem) shampooHandler.particleEntity = particleSystem;
    shampooHandler.PlayParticle(shapeCollider);
    CancelCalls(this, &ShampooReceiver::StopShampooParticlesInvoke);  // of foam that was rinsed off early
    CallLater(this, &ShampooReceiver::StopShampooParticlesInvoke, FoamDuration);
}

// Of who was put away in the meantime, at once.
void ShampooReceiver::StopShampooParticles(bool instant) {
    shampooHandler.StopParticle(instant || !IsActiveAndEnabled(), this);
}

void ShampooReceiver::Interrupt(Socket*, SocketHandlerBase*) {
    // Otherwise the old timer would still fire after the foam is gone, and could thin out foam
    // that was started since.
    CancelCalls(this, &ShampooReceiver::StopShampooParticlesInvoke);
    StopShampooParticles(true);
}
