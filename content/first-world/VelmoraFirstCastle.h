#pragma once
#include "content/Prop.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Clickable.h"
#include "framework/utility/PresentRoutine.h"

// A sand castle. A tap makes it crumble, the next one builds it up again.
class VelmoraFirstCastle : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstCastle"};
    static void Describe(Description<VelmoraFirstCastle>& type);

    List<Ref<Sprite>> sprites;          // from standing to flat
    int index = 0;                      // of the one shown
    Ref<AudioClip> sound, rewindSound;  // of the first tap, and of more while it lies or crumbles
    bool isDestroyed = false;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    void Clickable_OnPointerTap(const UpInputData&);
    Routine Crumble();
    Routine Rebuild();
    void Show(int stage);

    bool rebuildsNext = false;  // at the next tap
    PresentRoutine changing;
};
