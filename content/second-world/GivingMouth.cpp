/*
 * Hands things one at a time from a store to a mouth, and lets the appetite socket take something
 * only while that mouth is empty.
 */
#include "content/second-world/GivingMouth.h"

#include "content/Sockets.h"
#include "framework/effects/ParticleSystemEntity.h"

constexpr Vector3 InTheMouth{0, -0.1890001f, 0};

void GivingMouth::Begin() {
    if (appetite) appetite->shouldReceiveSocketHandler += {this, &GivingMouth::HasRoom};
}

bool GivingMouth::HasRoom(SocketHandlerBase*, const ZoneEventData*, const DraggableEventData*) {
    return !ContentOf(spawningPoint);
}

SocketHandlerBase* GivingMouth::GiveOut() {
    SocketHandlerBase* next = ContentOf(spawner);
    if (!next || !spawningPoint) return nullptr;
    spawningPoint->GetTransform().SetLocalPosition(InTheMouth);
    SocketHandlerBase* item = HandOver(next, spawningPoint);
    // The mouth moves only when the handover worked.
    if (item && mouth) mouth->Execute();
    return item;
}

void GivingMouth::Beg(bool begs) {
    // Does nothing if the mouth is already in the wanted state, or while a thing is left in it or
    // in the store.
    if (!mouth || mouth->isOn == begs || ContentOf(spawningPoint) || ContentOf(spawner)) return;
    begs ? mouth->Execute() : mouth->Revert();
}

void GivingMouth::Glow(const Clickable* totem, Color color) {
    if (!totem) return;
    if (auto* flames = totem->GetGameObject().GetComponentInChildren<ParticleSystemEntity>())
        flames->ChangeColorRecursive(color);
}
