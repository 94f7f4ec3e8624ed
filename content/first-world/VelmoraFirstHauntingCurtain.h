#pragma once
#include "content/Prop.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "framework/core/Clickable.h"
#include "framework/utility/PresentRoutine.h"

// A tap brings out the ghost behind it, which flies around the room and back.
class VelmoraFirstHauntingCurtain final : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstHauntingCurtain"};
    static void Describe(Description<VelmoraFirstHauntingCurtain>& type);

    void StopCurrentGhostMovement();  // it was caught
    void PutBackCurrentGhost();

    List<Ref<GameObject>> ghosts;  // the last one that is active comes
    Vector2 minMaxX, minMaxY;      // of its flight
    Ref<AudioClip> ghostSound;

protected:
    void Begin() override;
    void Rest() override;

private:
    void Clickable_OnPointerTap(const UpInputData&);
    Routine Haunt(Ref<GameObject> ghost);
    void PutBack(GameObject& ghost);
    void LetBeTapped(bool can) const;

    Ref<GameObject> currentGhost;
    Ref<CircleCollider2D> cc2d;
    Ref<BoxCollider2D> box;
    Ref<AudioController> soundAc;
    PresentRoutine haunting;
};
