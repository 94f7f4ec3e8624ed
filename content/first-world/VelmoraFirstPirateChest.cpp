/*
 * Opens and closes a chest by changing the lid's sprite, its sorting order, the lock's position
 * and the height of the tap area together in ShowLid. Putting the key in the lock opens it, taking
 * it out closes it, and a tap in between switches over. There is no separate flag for open or
 * closed: the sprite of top is the state that a tap reads.
 */
#include "content/first-world/VelmoraFirstPirateChest.h"

#include "engine/drawing/Sprite.h"

// In the same layer, content at order 8 is drawn over the open lid at 5 and under the closed one
// at 11.
constexpr int BehindContent = 5, InFrontOfContent = 11;

void VelmoraFirstPirateChest::Describe(Description<VelmoraFirstPirateChest>& type) {
    using Self = VelmoraFirstPirateChest;
    type.Extends<Component>()
        .Saved("openedTop", &Self::openedTop)
        .Saved("closedTop", &Self::closedTop)
        .Saved("top", &Self::top)
        .Saved("spawnerSocket", &Self::spawnerSocket)
        .Saved("keySocket", &Self::keySocket)
        .Saved("keySocketBottomPos", &Self::keySocketBottomPos)
        .Saved("keySocketTopPos", &Self::keySocketTopPos)
        .Saved("clickable", &Self::clickable)
        .Saved("clickableColliderYPos", &Self::clickableColliderYPos)
        .Saved("normalKeySprite", &Self::normalKeySprite)
        .Saved("bottomKeySprite", &Self::bottomKeySprite)
        .Saved("topKeySprite", &Self::topKeySprite)
        .Saved("openChest", &Self::openChest)
        .Saved("closeChest", &Self::closeChest)
        .Saved("key", &Self::key)
        .Designers("OpenChest", &Self::OpenChest)
        .Designers("CloseChest", &Self::CloseChest);
}

void VelmoraFirstPirateChest::Begin() {
    keySocket->onReceivedHandlerBase += {this, &VelmoraFirstPirateChest::KeySocket_OnReceivedHandlerBase};
    keySocket->onRemovedHandlerBase += {this, &VelmoraFirstPirateChest::KeySocket_OnRemovedHandlerBase};
    clickable->onPointerTap += {this, &VelmoraFirstPirateChest::Clickable_OnPointerTap};
    clickable->SetEnabled(true);  // also while it is locked, and only rattles
    // The key is a saved field, so one that is already in the lock gets its tap handler here,
    // without being received again.
    HearKey(true);
}

void VelmoraFirstPirateChest::KeySocket_OnReceivedHandlerBase(Socket*, SocketHandlerBase* item) {
    // Set before OpenChest, which gives the key its new look. An item without a Draggable leaves
    // key null, and the chest still opens.
    key = item ? item->GetComponent<Draggable>() : nullptr;
    HearKey(true);
    OpenChest();
}

void VelmoraFirstPirateChest::KeySocket_OnRemovedHandlerBase(Socket*, SocketHandlerBase*) {
    // The order counts: CloseChest gives the key its bottomKeySprite, so the normal one comes
    // after it, and both ShowKey and HearKey need key until it is cleared.
    CloseChest();
    ShowKey(normalKeySprite);
    HearKey(false);
    key = nullptr;
}

// A tap on the key in the lock is one on the chest.
void VelmoraFirstPirateChest::HearKey(bool hears) {
    if (key) key->onPointerTap.Toggle({this, &VelmoraFirstPirateChest::Clickable_OnPointerTap}, hears);
}

void VelmoraFirstPirateChest::Clickable_OnPointerTap(const UpInputData&) {
    if (keySocket->Count() == 0) return;
    top->sprite == closedTop ? OpenChest() : CloseChest();
}

// Doesn't look into the lock itself; that is up to the caller. Without a key, ShowKey changes
// nothing.
void VelmoraFirstPirateChest::OpenChest() {
    if (auto* sound = SoundManager::Own(openAc, openChest, *this)) sound->Play();
    ShowKey(topKeySprite);
    ShowLid(openedTop, BehindContent, keySocketTopPos, clickableColliderYPos.y);
    if (spawnerSocket) spawnerSocket->GetGameObject().SetActive(true);
}

void VelmoraFirstPirateChest::CloseChest() {
    if (auto* sound = SoundManager::Own(closeAc, closeChest, *this)) sound->Play();
    ShowKey(bottomKeySprite);
    ShowLid(closedTop, InFrontOfContent, keySocketBottomPos, clickableColliderYPos.x);
    if (spawnerSocket) spawnerSocket->GetGameObject().SetActive(false);
}

void VelmoraFirstPirateChest::ShowKey(Sprite* look) {
    auto* shown = key ? key->GetGameObject().GetComponentInChildren<SpriteRenderer>() : nullptr;
    if (shown) shown->sprite = look;
}

void VelmoraFirstPirateChest::ShowLid(Sprite* look, int order, Vector2 lock, float tapHeight) {
    top->sprite = look;
    top->sortingOrder = order;
    keySocket->GetTransform().SetLocalPosition(lock);
    if (clickable->clickableCollider) clickable->clickableCollider->SetOffset({0, tapHeight});
}
