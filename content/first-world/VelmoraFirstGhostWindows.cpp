/*
 * Sends ghosts out of a window when its animation runs. The handler starts the cool-down, deals
 * the free ghosts out to the launchers, moves the launchers to that window and starts a Launch
 * routine per ghost. A ghost's parent is the shared sign of who has it: a flight goes on only
 * while the ghost still hangs on the launcher it started from.
 */
#include "content/first-world/VelmoraFirstGhostWindows.h"

#include "content/RisingFlight.h"
#include "content/first-world/VelmoraFirstCatchableGhost.h"
#include "engine/math/Random.h"
#include "engine/time/Calls.h"
#include "engine/time/Tween.h"
#include "framework/sound/AudioController.h"

constexpr float CoolDown = 10;

void VelmoraFirstGhostWindows::Describe(Description<VelmoraFirstGhostWindows>& type) {
    using Self = VelmoraFirstGhostWindows;
    type.Extends<Component>()
        .Saved("launchForce", &Self::launchForce)
        .Saved("randomLaunchForce", &Self::randomLaunchForce)
        .Saved("forceDamping", &Self::forceDamping)
        .Saved("ceiling", &Self::ceiling)
        .Saved("risingForce", &Self::risingForce)
        .Saved("noiseForce", &Self::noiseForce)
        .Saved("noiseFrequency", &Self::noiseFrequency)
        .Saved("sound", &Self::sound)
        .Saved("windows", &Self::windows)
        .Saved("ghosts", &Self::ghosts)
        .Saved("launchers", &Self::launchers)
        .Saved("launcherParent", &Self::launcherParent);
}

void VelmoraFirstGhostWindows::Begin() {
    for (ActionGameObjectAnimator* window : windows)
        if (window)
            window->OnAnimationExecute += {this, &VelmoraFirstGhostWindows::GoAnimator_OnAnimationExecute};
}

void VelmoraFirstGhostWindows::Rest() {
    onCoolDown = false;
    for (Transform* ghost : ghosts)
        if (ghost) ResetGhost(*ghost);
}

void VelmoraFirstGhostWindows::ResetGhost(Transform& ghost) {
    // A tween left running would overwrite the values set below. Scale zero is what hides a ghost
    // at rest.
    KillTweens(ghost);
    ghost.SetLocalPosition({});
    ghost.SetLocalScale({});
}

static bool IsInJar(const Transform* ghost) {
    // A ghost without this component counts as free, and so does an empty entry, which callers
    // must check for themselves.
    const auto* catchable = ghost ? ghost->GetComponent<VelmoraFirstCatchableGhost>() : nullptr;
    return catchable && !catchable->IsFree();
}

void VelmoraFirstGhostWindows::GoAnimator_OnAnimationExecute(ActionBaseAnimator* window, int, int) {
    if (onCoolDown) return;
    onCoolDown = true;
    CallLater(this, &VelmoraFirstGhostWindows::ResetCoolDown, CoolDown);
    RandomizeGhostsParent();
    // Local positions can be copied only because both have the same parent.
    if (launcherParent) launcherParent->SetLocalPosition(window->GetTransform().GetLocalPosition());
    for (const Ref<Transform>& ghost : ghosts)
        if (ghost && !IsInJar(ghost)) StartRoutine(*this, Launch(ghost));
}

// Where there are more places than ghosts, the last ones stay empty.
void VelmoraFirstGhostWindows::RandomizeGhostsParent() {
    List<Ref<Transform>> free = ghosts;
    // Caught ghosts are left out, so that dealing does not pull them from their jar.
    std::erase_if(free, IsInJar);
    for (Transform* launcher : launchers) {
        if (free.empty()) return;
        Transform* ghost = Random::Draw(free);
        // An empty entry may be drawn as well; its launcher then gets no ghost. Ghosts beyond the
        // number of launchers keep their old parent and fly from there.
        if (ghost && launcher) ghost->SetParent(launcher);
    }
}

static float RandomIn(Vector2 range) { return Random::Range(range.x, range.y); }

Routine VelmoraFirstGhostWindows::Launch(Ref<Transform> ghost) {
    if (AudioController* player = SoundManager::Own(soundAc, sound, *this)) player->Play();
    const Transform* launcher = ghost->GetParent();
    // The launcher's turn sets the direction: at 90 degrees about z, up becomes (-1, 0, 0), and
    // the ghost leaves to the left.
    const Vector3 up = launcher ? launcher->GetRotation() * Vector3{0, 1, 0} : Vector3{0, 1, 0};
    // With 10 and 2 this gives a speed from 8 to 12.
    const float speed = launchForce + Random::Range(-randomLaunchForce, randomLaunchForce);
    const float driftRate = RandomIn(noiseFrequency), drift = RandomIn(noiseForce),
                rise = RandomIn(risingForce);
    RisingFlight flight(*ghost, Vector2(up), {speed, forceDamping, rise, drift, driftRate, ceiling});
    // Asked before each move, so a ghost that was caught or destroyed is not moved once more.
    const auto isFlying = [&] { return ghost && ghost->GetParent() == launcher; };  // nobody caught it
    while (isFlying() && flight.Move()) co_await NextFrame();
    // A caught ghost belongs to its new parent now and must keep its place and size.
    if (isFlying()) ResetGhost(*ghost);
}
