/*
 * Registers the words with which raw conditions ask about characters: two for presence, two that
 * compare a number and three for the state of the body. The templates make one plain function for
 * each getter or state, and these leave the rule unchanged and put the outcome in what they
 * return.
 */
#include "framework/FrameworkTypes.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterMannequin.h"
#include "framework/wiring/RawConditions.h"

using Answer = RawConditions::Answer;
using Rule = RawConditions::Rule;

// The getter is a template argument, so gender and age share one body. Its result is compared as
// decimal text: a Teen gives "1" and matches the value "1".
template <auto Get>
static Answer IsOf(CharacterBase& character, const Rule& rule) {
    return RawConditions::Verdict{std::to_string(static_cast<int>((character.*Get)())) == rule.value};
}
// "char_sitting is is_not": the last word counts.
template <CharacterState State>
static Answer IsInState(CharacterBase& character, const Rule& rule) {
    // The rule's value is handed on as the comparer, together with the truth about the state.
    return RawConditions::Judge(character.state == State, rule.value);
}

void RegisterCharacterWords() {
    using enum RawConditions::Where;
    RawConditions::AddPresence<CharacterController>("is_character", OrAbove);
    RawConditions::AddPresence<CharacterMannequin>("is_mannequin", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsOf<&CharacterBase::GetGender>>("char_gender", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsOf<&CharacterBase::GetAge>>("char_age", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsInState<CharacterState::Standing>>("char_standing", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsInState<CharacterState::Sitting>>("char_sitting", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsInState<CharacterState::Sleeping>>("char_sleeping", OrAbove);
}
