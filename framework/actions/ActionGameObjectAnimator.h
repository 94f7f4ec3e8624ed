#pragma once
#include "framework/actions/ActionBaseAnimator.h"

// Shows one object of a list, when wanted with some of its neighbours, and hides the others.
class ActionGameObjectAnimator final : public ActionBaseAnimator {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionGameObjectAnimator"};
    static void Describe(Description<ActionGameObjectAnimator>& type);

    int AnimationStatesCount() const override { return static_cast<int>(gameObjects.size()); }

    Array<Ref<GameObject>> gameObjects;
    int additionalObjects = 0;    // neighbours shown: ahead, or behind when negative
    bool additionalLoop = false;  // the last object's neighbour is the first

protected:
    void Init() override;
    void Show() override;

private:
    bool IsShown(int index) const;
};
