/*
 * Moves a creature between numbered places, where one index picks both the jump and the colour. A
 * finger let go over a place sends it there, otherwise chance picks one; both ways end in MoveTo,
 * which stores the place, returns to the base colour and starts the jump. The fade to the new
 * colour is a separate step, LerpColor, offered to designers like the moves.
 */
#include "content/second-world/VelmoraSecondChamelionMovement.h"

#include "engine/device/StoredSettings.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider2D.h"
#include "engine/time/Calls.h"
#include "framework/core/Clickable.h"
#include "serializer/WithoutSavedForm.h"

constexpr float JumpDuration = 0.5f;
constexpr float ColorInterval = 0.25f;
constexpr const char* Place = "ChameleonPlace";

void VelmoraSecondChamelionMovement::Describe(Description<VelmoraSecondChamelionMovement>& type) {
    using Self = VelmoraSecondChamelionMovement;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("BaseColor", &Self::BaseColor)
        .SceneOnly("TransformPositions", &Self::TransformPositions)
        .SceneOnly("Colors", &Self::Colors)
        .SceneOnly("SpriteAnimator", &Self::SpriteAnimator)
        .SceneOnly("EyeSpriteAnimator", &Self::EyeSpriteAnimator)
        .Designers("MoveToNewPosition", &Self::MoveToNewPosition)
        .Designers("MoveTo", &Self::MoveTo)
        .Designers("LerpColor", &Self::LerpColor);
}

void VelmoraSecondChamelionMovement::OnFirstFrame() {
    spriteRenderer = GetComponent<SpriteRenderer>();
    // SettleDown compares the place with this count, so it must be set first.
    colorCounter = static_cast<int>(Colors.size());
    if (auto* touched = GetComponent<Clickable>())
        touched->onPointerUp += {this, &VelmoraSecondChamelionMovement::FingerLeaves};
    // -1 is no place, so without a stored one the creature stays where the scene put it.
    SettleDown(StoredSettings::Get(Place, -1));
}

// Where it was when the child left. The tree itself is never saved.
void VelmoraSecondChamelionMovement::SettleDown(int place) {
    if (!IsPlace(place) || !TransformPositions[place] || place >= colorCounter) return;
    positionIndex = place;
    const Vector2 there = TransformPositions[place]->GetTransform().GetPosition();
    GetTransform().SetPosition({there, GetTransform().GetPosition().z});  // before the leaves
    if (spriteRenderer) spriteRenderer->color = Colors[place];
}

// It goes where a finger leads it.
void VelmoraSecondChamelionMovement::FingerLeaves(const UpInputData& finger) {
    for (int place = 0; place < static_cast<int>(TransformPositions.size()); ++place) {
        const auto* there =
            TransformPositions[place] ? TransformPositions[place]->GetComponent<Collider2D>() : nullptr;
        // The place it sits on is skipped, so letting go there means a random move. Where
        // colliders overlap, the lowest index wins.
        if (place != positionIndex && there && there->OverlapPoint(finger.worldPosition))
            return MoveTo(place);
    }
    MoveToNewPosition();
}

void VelmoraSecondChamelionMovement::MoveToNewPosition() {
    MoveTo(Random::Another(positionIndex, static_cast<int>(TransformPositions.size())));
}

void VelmoraSecondChamelionMovement::MoveTo(int place) {
    if (!IsPlace(place)) return;
    // Stored at the start of the jump, so leaving in mid-air still counts as having arrived.
    StoredSettings::Set(Place, positionIndex = place);
    if (spriteRenderer) spriteRenderer->color = BaseColor;
    if (TransformPositions[place]) TransformPositions[place]->Execute();
    CallLater(this, &VelmoraSecondChamelionMovement::SpawnDellay, JumpDuration);
}

void VelmoraSecondChamelionMovement::SpawnDellay() {
    for (ActionSpriteAnimator* animator : {SpriteAnimator.Get(), EyeSpriteAnimator.Get()})
        if (animator) animator->Execute();
}

void VelmoraSecondChamelionMovement::LerpColor() {
    CallRepeatedly(this, &VelmoraSecondChamelionMovement::LerpColor2, 0, ColorInterval);
}

// colorCounter runs from the number of colours down to 0, so that number also sets how long the
// fade takes. With 4 colours the share of the new colour is 0, 0.25, 0.5, 0.75 and 1, a quarter of
// a second apart; the sixth call finds -1, stops the calls and winds the counter up for the next
// fade.
void VelmoraSecondChamelionMovement::LerpColor2() {
    const int count = static_cast<int>(Colors.size());
    if (colorCounter < 0) {
        CancelCalls(this, &VelmoraSecondChamelionMovement::LerpColor2);
        colorCounter = count;
        return;
    }
    // With no colours this test fails, which also prevents a division by 0.
    if (spriteRenderer && positionIndex < count)
        spriteRenderer->color = Lerp(BaseColor, Colors[positionIndex],
                                     1 - static_cast<float>(colorCounter) / static_cast<float>(count));
    --colorCounter;
}
