/*
 * Swaps the tail of whoever sits in the socket for the next or previous one in the list for their
 * age. A button calls Change, which checks that a swap is possible and copies the list; ChangeTail
 * then plays the effects, waits and calls PutOnNext. The run handle keeps a second change from
 * starting while one is under way.
 */
#include "content/first-world/VelmoraFirstTailChanger.h"

#include "content/Sockets.h"
#include "content/WhileItRuns.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/ManagerRunner.h"

constexpr float ChangeDuration = 2;

void VelmoraFirstTailChanger::Describe(Description<VelmoraFirstTailChanger>& type) {
    using Self = VelmoraFirstTailChanger;
    type.Extends<Component>()
        .Saved("leftPs", &Self::leftPs)
        .Saved("rightPs", &Self::rightPs)
        .Saved("leftButton", &Self::leftButton)
        .Saved("rightButton", &Self::rightButton)
        .Saved("sound", &Self::sound)
        .Saved("bubblesSound", &Self::bubblesSound)
        .Saved("unUsedTails", &Self::unUsedTails)
        .Saved("socket", &Self::socket)
        .Saved("tailIndex", &Self::tailIndex)
        .Saved("blocker", &Self::blocker);
}

static Component* ColliderOf(const Clickable* button) {
    return button ? button->GetComponent<CircleCollider2D>() : nullptr;
}

void VelmoraFirstTailChanger::Begin() {
    velmoraManager = ManagerRunner::Find<VelmoraManager>();
    tailIndex = 0;
    leftButton->onPointerDown += {this, &VelmoraFirstTailChanger::LeftButton_OnPointerDown};
    rightButton->onPointerDown += {this, &VelmoraFirstTailChanger::RightButton_OnPointerDown};
}

// Undoes what a change cut short may leave behind: buttons that take no touch and a blocker that
// does.
void VelmoraFirstTailChanger::Rest() {
    for (const Clickable* button : {leftButton.Get(), rightButton.Get()})
        if (Component* collider = ColliderOf(button)) collider->SetEnabled(true);
    if (blocker) blocker->SetEnabled(false);
}

CharacterController* VelmoraFirstTailChanger::GetSitter() const {
    return ContentOf<CharacterController>(socket);
}

void VelmoraFirstTailChanger::Change(int direction) {
    const CharacterController* sitter = GetSitter();
    const VelmoraManagerData* data = velmoraManager ? velmoraManager->velmoraManagerData.Get() : nullptr;
    if (run.IsRunning() || !sitter || !data) return;
    const auto& tails = data->GetFishTails(sitter->GetAge());
    // PutOnNext divides by the number of tails, so an empty list has to end here.
    if (tails.empty()) return;
    unUsedTails = {tails.begin(), tails.end()};
    run = StartRoutine(*this, ChangeTail(direction));
}

Routine VelmoraFirstTailChanger::ChangeTail(int direction) {
    if (auto* bubbles = SoundManager::Own(acBubble, bubblesSound, *this)) bubbles->Play();
    const SwitchedOff buttons{ColliderOf(leftButton), ColliderOf(rightButton)};
    if (blocker) blocker->SetEnabled(true);
    if (leftPs && rightPs) {
        leftPs->Play();
        rightPs->Play();
    }
    // Held across the wait, since the sitter may leave or be replaced within the two seconds; then
    // nobody gets a tail.
    const Ref<CharacterController> sitter = GetSitter();
    co_await Seconds(ChangeDuration);
    if (blocker) blocker->SetEnabled(false);
    if (sitter && sitter == GetSitter()) PutOnNext(direction);
}

void VelmoraFirstTailChanger::PutOnNext(int direction) {
    const int count = static_cast<int>(unUsedTails.size());
    if (auto* plop = SoundManager::Own(ac, sound, *this)) plop->Play();
    const auto* worn = GetSitter()->GetGameObject().GetComponentInChildren<CharacterFishTail>();
    // The worn tail is matched by name to find where to count from. Without a match the count goes
    // on from the last tailIndex.
    for (int i = 0; i < count; ++i)
        if (worn && unUsedTails[i] && unUsedTails[i]->GetName() == worn->GetName()) tailIndex = i;
    // Adding count keeps the sum from going negative: with 5 tails, going back from 0 gives (0 - 1
    // + 5) % 5 = 4, and going on from 4 gives 10 % 5 = 0.
    tailIndex = (tailIndex + direction + count) % count;
    if (CharacterFishTail* tail = unUsedTails[tailIndex]) velmoraManager->EquipTail(GetSitter(), tail);
}
