#pragma once
#include "content/Prop.h"
#include "framework/actions/TransformActions.h"

class Draggable;
class RoomNavigator;

// A boat that hangs at the ship. Once it was lowered, it takes whoever sits in it to another room,
// and whoever comes from there sits in it.
class VelmoraSecondPirateShipBoat : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondPirateShipBoat"};
    static void Describe(Description<VelmoraSecondPirateShipBoat>& type);

    void OnCreated() override;

    void ChangeSendCharactersToTrue() { sendCharacters = true; }
    void ChangeSendCharactersToFalse() { sendCharacters = false; }

    bool sendCharacters = false;  // only told
    Ref<ActionTransform> boatMovingDown;

protected:
    void Begin() override;
    void Rest() override;  // up at the ship

private:
    void Arrivals_OnItemSpawned(Draggable* passenger);
    void TakeBackPassengers() const;
    void boatMovingDown_OnExecuteEnd();

    Ref<Socket> sock;
    Ref<RoomNavigator> boatNavigator;
};
