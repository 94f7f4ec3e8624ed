#include "framework/FrameworkTypes.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterMannequin.h"
#include "framework/wiring/RawConditions.h"

using Answer = RawConditions::Answer;
using Rule = RawConditions::Rule;

// These compare by themselves.
static Answer AnswerAs(Rule& rule, bool answer) {
    rule.comparer = "is";
    return answer;
}
static Answer HasGender(CharacterBase& character, Rule& rule) {
    return AnswerAs(rule, std::to_string(static_cast<int>(character.GetGender())) == rule.value);
}
static Answer HasAge(CharacterBase& character, Rule& rule) {
    return AnswerAs(rule, std::to_string(static_cast<int>(character.GetAge())) == rule.value);
}
// "char_sitting is is_not": the last word counts.
template <CharacterState State>
static Answer IsInState(CharacterBase& character, Rule& rule) {
    rule.comparer = rule.value;
    return character.state == State;
}

void RegisterCharacterWords() {
    using enum RawConditions::Where;
    RawConditions::AddPresence<CharacterController>("is_character", OrAbove);
    RawConditions::AddPresence<CharacterMannequin>("is_mannequin", OrAbove);
    RawConditions::AddQuestion<CharacterBase, HasGender>("char_gender", OrAbove);
    RawConditions::AddQuestion<CharacterBase, HasAge>("char_age", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsInState<CharacterState::Standing>>("char_standing", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsInState<CharacterState::Sitting>>("char_sitting", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsInState<CharacterState::Sleeping>>("char_sleeping", OrAbove);
}
