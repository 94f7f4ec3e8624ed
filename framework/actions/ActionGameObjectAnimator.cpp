/*
 * Turns the animator's currentIndex into active and inactive objects: each Show goes through the
 * whole list and sets every object that is present. With random, one object is drawn and the
 * neighbours are left out.
 */
#include "framework/actions/ActionGameObjectAnimator.h"

#include "engine/Log.h"
#include "engine/math/Random.h"

void ActionGameObjectAnimator::Describe(Description<ActionGameObjectAnimator>& type) {
    type.Extends<ActionBaseAnimator>()
        .Saved("gameObjects", &ActionGameObjectAnimator::gameObjects)
        .Saved("additionalObjects", &ActionGameObjectAnimator::additionalObjects)
        .Saved("additionalLoop", &ActionGameObjectAnimator::additionalLoop);
}

void ActionGameObjectAnimator::Init() {
    if (!gameObjects.empty()) return ActionBaseAnimator::Init();
    Log::Info(GetTypeName() + " No gameobjects set on <b>" + GetName() + "</b>");
}

void ActionGameObjectAnimator::Show() {
    const int count = AnimationStatesCount(), any = random && count > 0 ? Random::Range(0, count) : -1;
    for (int i = 0; i < count; ++i)
        if (gameObjects[i]) gameObjects[i]->SetActive(random ? i == any : IsShown(i));
}

bool ActionGameObjectAnimator::IsShown(int index) const {
    const int count = AnimationStatesCount(), more = additionalObjects;
    const bool wraps = additionalLoop && std::abs(more) < count - 1;
    if (more > 0) {
        // With five objects, two additional ones, looping and currentIndex 4, objects 0 and 1
        // count as 5 and 6, so 4, 0 and 1 are shown.
        int ahead = wraps && index < currentIndex ? index + count : index;
        return ahead >= currentIndex && ahead <= currentIndex + more;
    }
    int behind = wraps && index > currentIndex ? index - count : index;
    return behind <= currentIndex && behind >= currentIndex + more;
}
