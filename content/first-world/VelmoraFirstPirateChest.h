#pragma once
#include "content/Prop.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Clickable.h"
#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"

// A chest that its key opens. While the key is in the lock, a tap closes the lid and opens it again.
class VelmoraFirstPirateChest : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstPirateChest"};
    static void Describe(Description<VelmoraFirstPirateChest>& type);

    void OpenChest();
    void CloseChest();

    Ref<Sprite> openedTop, closedTop;
    Ref<SpriteRenderer> top;    // the lid: its sprite tells whether it is open
    Ref<Socket> spawnerSocket;  // what is in the chest
    Ref<Socket> keySocket;      // the lock, which moves with the lid
    Vector2 keySocketBottomPos, keySocketTopPos;
    Ref<Clickable> clickable;
    Vector2 clickableColliderYPos{0.5f, 0.9f};  // of the closed chest, and of the open one
    Ref<Sprite> normalKeySprite, bottomKeySprite, topKeySprite;
    Ref<AudioClip> openChest, closeChest;
    Ref<Draggable> key;  // in the lock

protected:
    void Begin() override;

private:
    void KeySocket_OnReceivedHandlerBase(Socket*, SocketHandlerBase* item);
    void KeySocket_OnRemovedHandlerBase(Socket*, SocketHandlerBase*);
    void Clickable_OnPointerTap(const UpInputData&);
    void HearKey(bool hears);
    void ShowKey(Sprite* look);
    void ShowLid(Sprite* look, int order, Vector2 lock, float tapHeight);

    Ref<AudioController> openAc, closeAc;
};
