#pragma once
#include "content/Prop.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Clickable.h"

// Opens when it is touched, and lets its crab out for a walk.
class VelmoraFirstSeaWeed : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstSeaWeed"};
    static void Describe(Description<VelmoraFirstSeaWeed>& type);

    List<Ref<Sprite>> seaWeedSprites, crabSprites;  // from closed to open, and from hidden to out
    Ref<SpriteRenderer> crabSR;
    Vector3 posA, posB, posC;  // the walk: to B, to C, and home to A
    Ref<AudioClip> loopSound;

protected:
    void Begin() override;
    void Rest() override;

private:
    void Clickable_OnPointerDown(const DownInputData&);
    Routine LetCrabOut();

    Ref<SpriteRenderer> sr;
    Ref<AudioController> ac;
    RoutineHandle run;
};
