#pragma once
#include "content/Prop.h"
#include "content/first-world/VelmoraFirstSwimmingFish.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Clickable.h"
#include "framework/core/Socket.h"

class CircleCollider2D;

// Looks out of its hole and blinks when it is poked. The third time it has enough, and swims about for a
// while.
class VelmoraFirstHidingFish : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstHidingFish"};
    static void Describe(Description<VelmoraFirstHidingFish>& type);

    float callBackDelay = 30;  // seconds
    bool flipX = true;         // of the twin that comes home from the left
    Ref<Sprite> closedEyes, openedEyes;
    Ref<VelmoraFirstSwimmingFish> swimmingFish;  // its twin, which is seen while it swims
    Ref<AudioClip> blinkSound, leavingSound;

protected:
    void Begin() override;
    void Rest() override;

private:
    void Clickable_OnPointerTap(const UpInputData&);
    Routine Blink();
    Routine SwimAbout();

    Ref<SpriteRenderer> sr;
    Ref<CircleCollider2D> cc;
    Ref<Socket> mouth;  // if it eats
    Ref<AudioController> soundAc, leavingSoundAc;
    int tapIndex = 0;  // since it came home
    RoutineHandle run;
};
