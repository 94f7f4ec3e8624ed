#pragma once
#include "content/Prop.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/core/Draggable.h"
#include "serializer/WithoutSavedForm.h"

// Each stroke of the island's pickaxe breaks them further.
class VelmoraSecondRocks : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondRocks"};
    static void Describe(Description<VelmoraSecondRocks>& type);

    Ref<ActionGameObjectAnimator> rocks;
    Ref<GameObject> item;  // the pickaxe's template, for when it was carried off

protected:
    void Begin() override;
    void GoOn() override;

private:
    void LookForPickAxes();
    void PickAxe_OnEvents();
};
