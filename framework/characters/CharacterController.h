/*
 * Keeps a character's pose, pictures, hands and ring menu in step with the socket they are in and
 * the things they hold. OnCreated finds the limbs and underwear; OnFirstFrame then looks up the
 * socket handler and the menu, subscribes the private handlers and derives the first pose from the
 * current socket. From there on, ReceivedIntoSocket and RemovedFromSocket drive ChangeBodyState,
 * while presses and drags close the menu.
 */
#pragma once
#include "framework/characters/CharacterBase.h"
#include "framework/core/DraggableSocketHandler.h"

class ContextMenu;
class Limbs;

// A person to play with: who sits on seats, sleeps in beds, and holds things.
class CharacterController : public CharacterBase {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CharacterController"};
    static void Describe(Description<CharacterController>& type);
    void OnAfterDeserialize();
    void OnCreated() override;
    void OnEnabled() override { ShowOwnUnderwear(); }
    void OnFirstFrame() override;

    bool IsSleeping() const { return state == CharacterState::Sleeping; }
    void ChangeBodyState(CharacterState newState) override;
    void SetHandsToDefault();  // by what they hold
    void LimbsSetActive(bool active, bool setToDefault);
    void SetActiveSafeHair(bool) {}
    void ShowLegs(bool show);   // with what they wear
    void PutAway(Scene& room);  // who waits in the menu of people stays in the room, out of sight
    // The position is set before the object becomes active, and the socket handler is enabled
    // last.
    void ComeOut(Scene& room, Vector2 at);
    void FlyIn(Vector3 from);  // the body, to where the character already is

    ContextMenu* GetContextMenu() const;

    Ref<SpriteRenderer> underwearTorso, underwearPelvis, underwearLegRight, underwearLegLeft;
    Ref<Sprite> underwearLegStanding, underwearLegSitting, underwearTorsoSprite, underwearPelvisSprite;

protected:
    void SocketReceived_HandRight(Socket*, SocketHandlerBase* item) override;
    void SocketRemoved_HandRight(Socket*, SocketHandlerBase*) override { ChangeRightHandState(false); }
    void SocketReceived_HandLeft(Socket*, SocketHandlerBase* item) override;
    void SocketRemoved_HandLeft(Socket*, SocketHandlerBase*) override { ChangeLeftHandState(false); }
    void Socket_OutfitChange(Socket*, SocketHandlerBase*) override;

private:
    void Listen();
    void FindUnderwear();
    void ShowOwnUnderwear();
    bool ShouldHandReceive(SocketHandlerBase* item, const ZoneEventData*, const DraggableEventData*);
    void WakeToEat(Socket*, SocketHandlerBase*, const ZoneEventData&, const DraggableEventData&);
    void DroppedOnBody(const ZoneEventData&, const DraggableEventData& drag);
    bool IsPutInto(Socket* socket, const ZoneEventData* stay, const DraggableEventData* drag);
    bool IsGettingUpFrom(const Socket& seat) const;
    void ReceivedIntoSocket(Socket* socket);
    void RemovedFromSocket(Socket* socket);
    void EndMotion();
    void EndMotionInto(Socket*) { EndMotion(); }
    // With the head 1.5 above the feet, a bed's offset is lowered by 1.5; other sockets keep
    // theirs.
    Vector2 OverrideSnappingOffset(Socket* socket, Vector2 offset);
    void Tap(const UpInputData&);
    void OpenSleepersEyes(bool open);
    void PointerDown(const DownInputData&);
    void PointerMoved(const DragInputData&);
    void CloseRing();

    Ref<Limbs> limbs;
    Ref<DraggableSocketHandler> socketHandler;
    Ref<ContextMenu> contextMenu;
    // Noted at each press with heightAtPress, to judge the drag by where it began: pressed at
    // height 2, they can get up from a chair only below 1.6.
    Ref<Socket> placeAtPress;
    float heightAtPress = 0;
    Tween flight, stir;
    // With 5 emotions, buttons 5 to 8 stand for baby, shirt, jacket and pants.
    int emotionsInContextMenu = 0;  // the buttons before those that take garments off
};
