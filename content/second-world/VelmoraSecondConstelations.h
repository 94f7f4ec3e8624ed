#pragma once
#include "content/Prop.h"
#include "content/second-world/VelmoraSecondStarDrawerv2.h"
#include "framework/rooms/RoomManager.h"

// The sky over a room. A boat takes the view up to the stars, where one of the constellations can be drawn.
class VelmoraSecondConstelations : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondConstelations"};
    static void Describe(Description<VelmoraSecondConstelations>& type);

    Ref<Clickable> lowFlyingBoat, goDownButton;
    Ref<Transform> highFlyingBoat;   // circles around the constellation
    Ref<SpriteRenderer> passengers;  // in it
    Ref<Transform> constelationPosition, defaultCameraPosition;
    List<Ref<VelmoraSecondStarDrawerv2>> constelations;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;
    void BeforeDestruction() override;

private:
    void RoomManager_OnRoomLoaded(Room*);
    void LowFlyingBoat_onPointerTap(const UpInputData&);
    void GoDownButton_onPointerTap(const UpInputData&);
    Routine MoveCameraUp();
    Routine MoveCameraDown();
    Routine MoveShipAround();
    void ShowPassengers();
    void MoveCamera(Vector2 to) const;
    void SetSlide(bool enable) const;
    void Arrive();  // on the ground
    void SetAllConstelationInactive() const;
    VelmoraSecondStarDrawerv2* GenerateRandomConstelation();  // but not the last one again
    void ShowAnother();
    static void Show(VelmoraSecondStarDrawerv2* constelation);

    bool isAway = false;  // from the ground
    int lastShown = -1;
    Ref<RoomManager> roomManager;
    Ref<Clickable> hull;     // of the boat on the ground
    Ref<Sprite> photograph;  // of whoever sits behind it
};
