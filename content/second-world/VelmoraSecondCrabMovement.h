#pragma once
#include "content/Prop.h"
#include "framework/actions/ActionBaseAnimator.h"
#include "framework/core/Socket.h"

// Tidies up: it fetches what lies in a socket, piece by piece, and drops it at home.
class VelmoraSecondCrabMovement : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondCrabMovement"};
    static void Describe(Description<VelmoraSecondCrabMovement>& type);

    void MoveToPosition();

    Ref<Transform> target;            // its body
    Vector2 HeightSortingOrderSetup;  // above the height x, its body's sorting order is y
    Ref<ActionBaseAnimator> spriteAnimator;
    Ref<Socket> socket, CrabSocket;  // where it fetches things, and its claw
    float MoveSpeed = 2;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    Routine Clean();
    void Walk(bool walks);
    void Stand(Vector3 at);

    Vector3 startPos;  // its home
    RoutineHandle cleaning;
};
