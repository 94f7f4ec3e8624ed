#pragma once
#include "content/Prop.h"
#include "framework/core/Clickable.h"
#include "framework/core/Socket.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/utility/PresentRoutine.h"

// Blows bubbles, one at a time. Each carries what is put into it, grows around it, and drops it when it pops.
class VelmoraFirstBubbleLauncher : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstBubbleLauncher"};
    static void Describe(Description<VelmoraFirstBubbleLauncher>& type);

    void Kill();  // pops the bubble

    float launchForce = 10, randomLaunchForce = 2;  // see RisingFlight
    float forceDamping = 0.1f;
    float minOrientation = 45, maxOrientation = 60;  // degrees
    float minCooldown = 10, maxCooldown = 15;        // seconds before each bubble
    float risingForce = 1, noiseForce = 0.1f, noiseFrequency = 2;
    float ceiling = 7.6f;
    Ref<Transform> bubble;  // its first child is its glass, the second its socket
    Ref<ParticleSystemEntity> psEntity;
    Ref<AudioClip> popSound;
    bool alive = false;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    Routine Launch();
    void Clickable_OnPointerDown(const DownInputData&);
    void BubbleSocket_OnReceiving(Socket*, SocketHandlerBase*, ReceiveData&);
    void BubbleSocket_OnReceived(Socket*, SocketHandlerBase*);
    void GrowAround(const Rect& body);
    Draggable* DropPassenger();
    void PutAway();
    void SortSocket(int order);

    Ref<Socket> bubbleSocket;
    Vector3 seat;  // of an empty bubble
    Ref<AudioController> soundAC;
    PresentRoutine flight;
};
