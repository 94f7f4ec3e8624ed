/*
 * Puts a tail on a character, hides the legs and lets the body hover. Equip finds the wearer,
 * subscribes to its body and drag events and makes it light; TakeOff undoes this and keeps the
 * tail, while UnEquip also destroys it. In between, the events set isHovering and skipUpdate, and
 * OnUpdate reads both to move the wearer's body and swing the fins. The members character and
 * target must be set before ChangeWearer runs, as it uses them unchecked.
 */
#include "framework/characters/CharacterFishTail.h"

#include <numbers>

#include "engine/drawing/Sprite.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/time/Time.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/VelmoraManager.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float Drag = 2;
constexpr float Hip = 0.1f;  // above the body's own place
constexpr float GlideFactor = 0.1f;
constexpr float Cycle = 2 * std::numbers::pi_v<float>;

void CharacterFishTail::SpriteLayer::Describe(Description<SpriteLayer>& type) {
    using Self = SpriteLayer;
    type.Saved("renderer", &Self::renderer)
        .Saved("offsetZero", &Self::offsetZero)
        .Saved("offsetOne", &Self::offsetOne)
        .Saved("rotationZero", &Self::rotationZero)
        .Saved("rotationOne", &Self::rotationOne)
        .Saved("pattern", &Self::pattern)
        .Saved("strength", &Self::strength)
        .Saved("strengthOne", &Self::strengthOne);
}

void CharacterFishTail::Describe(Description<CharacterFishTail>& type) {
    using Self = CharacterFishTail;
    type.Extends<Component>()
        .Saved("baseOffset", &Self::baseOffset)
        .Saved("hoverSpeed", &Self::hoverSpeed)
        .Saved("hoverHeight", &Self::hoverHeight)
        .Saved("mainRenderer", &Self::mainRenderer)
        .Saved("mainSpriteZero", &Self::mainSpriteZero)
        .Saved("mainSpriteOne", &Self::mainSpriteOne)
        .Saved("layers", &Self::layers)
        .Saved("skipUpdate", &Self::skipUpdate);
}

void CharacterFishTail::Init(VelmoraManager& manager) {
    velmoraManager = &manager;
    // Every part is marked, not just the root, so that none of them gets into a save.
    for (GameObject* part : GetGameObject().GetHierarchy()) part->SetHideFlags(DoNotSave);
}

// Putting it on and taking it off

void CharacterFishTail::Equip() {
    auto* wearer = GetGameObject().GetComponentInParent<CharacterController>(true);
    // A tail that is already on stays as it is; a second pass would subscribe the handlers again.
    if (!enabled || character || !wearer) return;
    if (!wearer->legRight) wearer->Init(true);  // it was never out of the menu
    character = wearer;
    // The wearer's first child is taken as the body, so there must be one. The tail takes its
    // scale from that body's second child, or 1 if there is none.
    target = wearer->GetTransform().GetChildren().front();
    const auto& bodyParts = target->GetChildren();
    SetLocalScale(*this, bodyParts.size() > 1 ? Vector2(bodyParts[1]->GetLocalScale()) : Vector2{1, 1});
    SetLocalPositionAndRotation(*this, {0, wearer->GetAge() == CharacterAge::Baby ? 0 : Hip, 0}, 0);
    ChangeWearer(true);
    // The event reports later changes, so the present state is applied by hand.
    BodyStateChange(wearer, wearer->state);
    MakeLight();
}

void CharacterFishTail::TakeOff() {
    if (!character) return;
    // The legs and events are given back while character is still set. The values below are fixed
    // ones, not those from before Equip.
    ChangeWearer(false);
    if (auto* body = character->GetComponent<Rigidbody2D>()) {
        body->SetGravityScale(1);
        body->SetLinearDrag(0);
    }
    character = nullptr;
}

void CharacterFishTail::UnEquip() {
    if (!enabled) return;
    TakeOff();
    DestroyNow(&GetGameObject());
}

void CharacterFishTail::ChangeWearer(bool worn) {
    target->SetLocalPosition({});
    character->ShowLegs(!worn);
    // With worn false the same list removes what it added, so a new subscription belongs here and
    // not in Equip.
    character->onBodyStateChanged.Toggle({this, &CharacterFishTail::BodyStateChange}, worn);
    auto* draggable = character->GetComponent<Draggable>();
    if (!draggable) return;
    draggable->onPointerDrag.Toggle({this, &CharacterFishTail::PointerDrag}, worn);
    draggable->onPointerUp.Toggle({this, &CharacterFishTail::PointerUp}, worn);
    draggable->placedOnGround.Toggle({this, &CharacterFishTail::Placed}, worn);
    draggable->fellDown.Toggle({this, &CharacterFishTail::Fell}, worn);
}

// Also when the wearer's draggable has just given it the weight of a toy.
void CharacterFishTail::MakeLight() {
    auto* body = character ? character->GetComponent<Rigidbody2D>() : nullptr;
    if (!body) return;
    if (velmoraManager && velmoraManager->velmoraManagerData)
        body->SetGravityScale(velmoraManager->velmoraManagerData->underwaterGravity);
    body->SetLinearDrag(Drag);
}

// How it moves

void CharacterFishTail::BodyStateChange(CharacterBase*, CharacterState state) {
    if (!enabled) return;
    const bool sits = state == CharacterState::Sitting, stands = state == CharacterState::Standing;
    // True when the tail is shown on a sleeper or hidden on someone awake, so SetActive is called
    // just when something changes.
    if (GetGameObject().IsActive() == (state == CharacterState::Sleeping))
        GetGameObject().SetActive(state != CharacterState::Sleeping);
    if (mainRenderer) mainRenderer->sprite = sits ? mainSpriteOne : mainSpriteZero;
    for (SpriteLayer& layer : layers) layer.LayerSetChange(sits);
    isHovering = stands;
    if (!stands) target->SetLocalPosition({});
}

void CharacterFishTail::PointerDrag(const DragInputData&) {
    if (!enabled) return;
    // While dragged the body rests at its origin, and skipUpdate keeps OnUpdate from pulling it
    // away until PointerUp. Hovering returns later, when the wearer is placed or has fallen while
    // standing.
    isHovering = false;
    skipUpdate = true;
    target->SetLocalPosition({});
}

void CharacterFishTail::HoverAgain() {
    if (enabled && character) isHovering = character->state == CharacterState::Standing;
}

void CharacterFishTail::OnUpdate() {
    if (skipUpdate || !character) return;
    const float angle = Time::Now() * hoverSpeed;
    float height = character->state == CharacterState::Standing ? baseOffset : 0;
    // The bracket runs from 1 to 3. With the default values a hovering body moves between 0.35 +
    // 0.25 = 0.6 and 0.35 + 0.75 = 1.1, and one that stands without hovering aims for 0.35.
    if (isHovering && velmoraManager && velmoraManager->enableFishTails)
        height += (2 - std::cos(angle)) * hoverHeight;
    const Vector3 place = target->GetLocalPosition();
    // Covers a tenth of the remaining way per update: from 0 towards 0.35 it reaches 0.035, then
    // 0.0665. This softens jumps in the target height.
    target->SetLocalPosition(place + (Vector3{0, height, 0} - place) * GlideFactor);
    // Turns the angle into a share of one cycle from 0 up to 1, so 3π gives 0.5. Body and fins
    // share the angle and stay in step.
    for (const SpriteLayer& layer : layers) layer.Update(std::fmod(angle, Cycle) / Cycle);
}

void CharacterFishTail::SpriteLayer::LayerSetChange(bool one) {
    isOne = one;
    if (renderer) renderer->GetTransform().SetLocalPosition(Vector3(one ? offsetOne : offsetZero));
}

void CharacterFishTail::SpriteLayer::Update(float phase) const {
    if (!renderer) return;
    // The curve swings around the resting angle: a value of 0.5 with strength 20 and rest 10 gives
    // 20.
    SetLocalRotation(*renderer, pattern.Evaluate(phase) * (isOne ? strengthOne : strength) +
                                    (isOne ? rotationOne : rotationZero));
}
