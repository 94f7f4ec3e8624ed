#pragma once
#include "framework/core/DraggableSocketHandler.h"
#include "framework/items/Performer.h"

// Whoever can be washed.
class IShampooInteractor {
public:
    virtual ~IShampooInteractor() = default;
    virtual bool CanApplyShampoo() = 0;
    virtual void PlayShampooParticles(ParticleSystemEntity* particleSystem) = 0;
    virtual void StopShampooParticles(bool instant) = 0;
    virtual void CancelStopShampooParticles() = 0;
};

// A bottle that tips over a head and covers it with foam.
class Shampoo : public Performer {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Shampoo"};
    static void Describe(Description<Shampoo>& type);
    void OnFirstFrame() override;

    Event<> onAnimationStart, onAnimationEnd, onShampooAdded;
    FrameworkEvent<> animationStart, animationEnd, shampooAdded;

    bool rotate = true;  // or foam at once
    float rotationDuration = 0.3f, rotationAngle = 45;
    float rotatedCooldown = 1;                       // until it is upright again
    Ref<ParticleSystemEntity> particleSystemEntity;  // the foam; none: the receiver's own
    Array<Ref<SocketTag>> socketTags;                // where it tips

private:
    bool ShouldBeReceivedBySocket(Socket* socket, const ZoneEventData*, const DraggableEventData*);
    void OverSocketEnter(Socket* socket, const ZoneEventData&, const DraggableEventData&);
    void OverSocketExit(Socket* socket, const ZoneEventData&, const DraggableEventData&);
    void Released(const UpInputData&) { RotateBack(); }
    void Rotate(float degrees);
    void Rotated();
    void EndRotation();
    void RotateBack();
    void StartControllerParticles();

    Ref<IShampooInteractor> shampooInteractor;  // below it
    bool isRotating = false;
};
