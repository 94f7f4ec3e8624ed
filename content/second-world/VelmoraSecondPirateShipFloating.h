#pragma once
#include "engine/sound/AudioSource.h"
#include "engine/time/Tween.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/core/Clickable.h"
#include "framework/utility/PresentRoutine.h"

// Makes the ship fly: it stays on screen, while what lies behind it sinks, passes and comes up again. A touch
// of the wheel begins a trip, and another one ends it wherever the ship is.
class VelmoraSecondPirateShipFloating : public Component {
public:
    enum class ShipStates { standing, goingUp, goingDown, goingLeft, goingRight };

    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondPirateShipFloating"};
    static void Describe(Description<VelmoraSecondPirateShipFloating>& type);
    void OnFirstFrame() override;
    void OnUpdate() override;

    Ref<Transform> background;
    Ref<AudioSource> sea;   // fades as the background sinks
    Ref<AudioSource> wind;  // swells meanwhile
    Ref<Clickable> wheel;
    // Where the background goes: a step for the rise, places for all else.
    float upFloat = 0, downFloat = 0, maxRight = 0, maxLeft = 0;
    Ref<GameObject> roomNavigator;  // the way ashore
    bool goingLeft = false;         // on the next trip; each one that is completed turns it round
    Ref<ActionSpriteAnimator> wheelAnimator;

private:
    void Wheel_onPointerDown(const DownInputData& finger);
    void Wheel_onPointerHold(const HoldInputData& finger);
    float GetAngleOf(Vector2 finger) const;  // seen from the wheel's middle
    Routine FloatUp();
    Routine MoveAside();
    Routine FloatDown();
    Tween MoveBackground(Vector2 to, float speed) const;
    void LetGoOfWheel() const;

    float seaVolume = 0;   // on the water
    float windVolume = 0;  // up in the air
    float gripAngle = 0;   // of the finger that turns the wheel
    ShipStates shipState = ShipStates::standing;
    PresentRoutine flight;
};
