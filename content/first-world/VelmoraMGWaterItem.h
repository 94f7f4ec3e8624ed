#pragma once
#include "engine/physics/Collider2D.h"
#include "engine/time/Routine.h"

class VelmoraMGHookManager;

// A fish, or something that should not be in the water. It swims to and fro until it touches the hook.
class VelmoraMGWaterItem : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraMGWaterItem"};
    static void Describe(Description<VelmoraMGWaterItem>& type);
    void OnFirstFrame() override;
    void OnTriggerEntered(Collider2D& other) override;

    void StartSwimming();
    void StopSwimming();
    void Caught();     // off the hook, and whoever took it moves it
    void ResetFish();  // back into the water, from one of its sides
    bool IsOutOfSight() const;

    int scoreValue = 1;  // trash: 0 or less
    bool doTurnArounds = false, doZigZag = false;
    Vector2 turnAroundDelayRange{5, 10};
    float speed = 1, direction = 1;  // to the right: 1, to the left: -1
    int fishIdentifier = 0;          // its place on the list of wanted fish
    float coolDownTime = 5;          // seconds beside the water, at least

private:
    Routine Swim();
    void TurnAround();
    void TurnBack();
    void TurnAroundWithin(float shortest, float longest);
    bool HasLeft() const;

    float yPosOnStart = 0;
    Vector2 xLimits;  // of the water
    Ref<VelmoraMGHookManager> hookManager;
};
