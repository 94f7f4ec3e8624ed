#pragma once
#include "content/Prop.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/core/Clickable.h"
#include "framework/utility/PresentRoutine.h"

// A fish that peeks out here and there. Poked, it stays a little longer.
class VelmoraFirstTurtle : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstTurtle"};
    static void Describe(Description<VelmoraFirstTurtle>& type);

    Ref<GameObject> fish;  // its pictures show how it ducks
    List<Vector3> positionsToSpawn;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    void Fish_OnPointerDown(const DownInputData&);
    void ComeOut();
    Routine ComeAndGo(bool isOut);

    Ref<ActionSpriteAnimator> ducking;
    PresentRoutine visits;
};
