/*
 * Brings a ghost out from behind a curtain on a tap: it grows and fades in, flies a random road,
 * returns and shrinks away. Haunt does all this in one routine, with the colliders off until the
 * ghost is back at the curtain. When the ghost is caught, StopCurrentGhostMovement ends the
 * routine and closes the curtain, and PutBackCurrentGhost resets everything through Rest. PutBack
 * is the common end of each way back.
 */
#include "content/first-world/VelmoraFirstHauntingCurtain.h"

#include "content/Road.h"
#include "content/WhileItRuns.h"
#include "content/first-world/VelmoraFirstCatchableGhost.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Ease.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/sound/SoundManager.h"

constexpr float FadeDuration = 1, SecondsPerUnit = 0.2f;
constexpr Color Unseen{1, 1, 1, 0};

void VelmoraFirstHauntingCurtain::Describe(Description<VelmoraFirstHauntingCurtain>& type) {
    using Self = VelmoraFirstHauntingCurtain;
    type.Extends<Component>()
        .Saved("ghosts", &Self::ghosts)
        .Saved("minMaxX", &Self::minMaxX)
        .Saved("minMaxY", &Self::minMaxY)
        .Saved("ghostSound", &Self::ghostSound);
}

void VelmoraFirstHauntingCurtain::Begin() {
    cc2d = GetComponent<CircleCollider2D>();
    // The box may lie on a parent, and either collider may be missing; LetBeTapped skips what is
    // not there.
    box = GetGameObject().GetComponentInParent<BoxCollider2D>(true);
    Need<Clickable>().onPointerTap += {this, &VelmoraFirstHauntingCurtain::Clickable_OnPointerTap};
}

void VelmoraFirstHauntingCurtain::Rest() {
    for (GameObject* ghost : ghosts)
        if (ghost) PutBack(*ghost);
    LetBeTapped(true);
}

void VelmoraFirstHauntingCurtain::LetBeTapped(bool can) const {
    for (Collider2D* collider : std::initializer_list<Collider2D*>{cc2d, box})
        if (collider) collider->SetEnabled(can);
}

void VelmoraFirstHauntingCurtain::PutBack(GameObject& ghost) {
    Transform& transform = ghost.GetTransform();
    KillTweens(transform);
    // The parent comes first, as the zeros below are meant relative to the curtain, wherever the
    // ghost was before.
    transform.SetParent(&GetTransform(), false);
    transform.SetLocalPosition({});
    transform.SetLocalAngle(0);
    transform.SetLocalScale({});
    for (auto* look : ghost.GetComponentsInChildren<SpriteRenderer>(true)) {
        KillTweens(*look);
        look->color = Unseen;
    }
    if (auto* frames = ghost.GetComponent<ActionSpriteAnimator>()) {
        frames->Pause();
        frames->ResetAnimation(true);
    }
}

void VelmoraFirstHauntingCurtain::Clickable_OnPointerTap(const UpInputData&) {
    // There is no break, so the last active ghost wins. If none is active, the one from the tap
    // before remains.
    for (GameObject* ghost : ghosts)
        if (ghost && ghost->IsActiveInHierarchy()) currentGhost = ghost;
    const auto* catchable = currentGhost ? currentGhost->GetComponent<VelmoraFirstCatchableGhost>() : nullptr;
    // A ghost that is not free must not be called out of its place by the curtain.
    if (!currentGhost || (catchable && !catchable->IsFree())) return;
    haunting.Start(*this, Haunt(currentGhost));  // it was about to vanish
    if (AudioController* player = SoundManager::Own(soundAc, ghostSound, *this)) player->Play();
}

Routine VelmoraFirstHauntingCurtain::Haunt(Ref<GameObject> ghost) {
    Transform& transform = ghost->GetTransform();
    auto* look = ghost->GetComponentInChildren<SpriteRenderer>();
    auto* frames = ghost->GetComponent<ActionSpriteAnimator>();
    if (frames) frames->Resume();
    {
        // This block sets how long the curtain is deaf: through growth and flight, but not while
        // the ghost shrinks. A tap then starts a new haunting from the size and colour reached so
        // far.
        const SwitchedOff hidden{cc2d, box};
        const Moving growth(TweenLocalScale(transform, {1, 1, 1}, FadeDuration).With(Ease::InOutCirc));
        // Optional because a ghost may have no renderer, and declared out here so that the fade is
        // not dropped before the growth ends.
        std::optional<Moving> fade;
        if (look) fade.emplace(TweenColor(*look, Color::White(), FadeDuration).With(Ease::InOutCirc));
        co_await growth.End();
        // The ghost may have been destroyed during the wait, which would leave `transform` and
        // `look` dangling.
        if (!ghost) co_return;
        RoadFlight flight(transform, MakeRandomRoad(Vector2(transform.GetPosition()), minMaxX, minMaxY), 0);
        while (flight.Move(SecondsPerUnit)) co_await NextFrame();
    }
    if (!ghost) co_return;
    transform.SetLocalPosition({});
    if (frames) frames->Pause();
    const Moving shrink(TweenLocalScale(transform, {}, FadeDuration).With(Ease::InOutCirc));
    std::optional<Moving> fade;
    if (look) fade.emplace(TweenColor(*look, Unseen, FadeDuration).With(Ease::InOutCirc));
    co_await shrink.End();
    if (ghost) PutBack(*ghost);
}

// The curtain stays closed until the ghost is back.
void VelmoraFirstHauntingCurtain::StopCurrentGhostMovement() {
    // Stopping comes first: the routine's end releases its hold on the colliders, which would undo
    // the switching off if that were done before.
    haunting.Stop();
    LetBeTapped(false);
    if (auto* frames = currentGhost ? currentGhost->GetComponent<ActionSpriteAnimator>() : nullptr)
        frames->Pause();
}

void VelmoraFirstHauntingCurtain::PutBackCurrentGhost() { Rest(); }
