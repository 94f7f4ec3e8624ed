/*
 * Makes the character components known to the type registry and teaches the raw conditions their
 * words about characters. RegisterCharacterTypes is the way in: it registers the types first and
 * the words after them. Each question gets a character and the rule being judged, and may rewrite
 * the rule's comparer before it answers.
 */
#include "engine/types/Types.h"
#include "framework/FrameworkTypes.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterFace.h"
#include "framework/characters/CharacterHolder.h"
#include "framework/characters/CharacterMannequin.h"
#include "framework/characters/EmotionsUI.h"
#include "framework/characters/HidingGroupMember.h"
#include "framework/characters/Limbs.h"
#include "framework/characters/Outfit.h"
#include "framework/characters/VelmoraManager.h"
#include "framework/wiring/RawConditions.h"

using Answer = RawConditions::Answer;
using Rule = RawConditions::Rule;

// These compare by themselves.
static Answer AnswerAs(Rule& rule, bool answer) {
    // The value has already been compared by the caller, so whatever comparer the rule carried is
    // replaced by a plain "is".
    rule.comparer = "is";
    return answer;
}
// The enumerator is compared as decimal text: a female character gives "1", so the value "1"
// matches, but "Female" or "01" does not.
static Answer HasGender(CharacterBase& character, Rule& rule) {
    return AnswerAs(rule, std::to_string(static_cast<int>(character.GetGender())) == rule.value);
}
// As with gender, by number: a Baby gives "3", so a rule with the value "3" is true for it.
static Answer HasAge(CharacterBase& character, Rule& rule) {
    return AnswerAs(rule, std::to_string(static_cast<int>(character.GetAge())) == rule.value);
}
// "char_sitting is is_not": the last word counts.
template <CharacterState State>
static Answer IsInState(CharacterBase& character, Rule& rule) {
    // The state is already in the word itself, so the value is free to carry the comparer. In the
    // example above the value "is_not" replaces the first "is", and the answer stays the bare
    // truth about the state.
    rule.comparer = rule.value;
    return character.state == State;
}

static void RegisterCharacterWords() {
    using enum RawConditions::Where;
    // Presence words ask for a component, while the questions below take any CharacterBase, so a
    // mannequin can answer them too.
    RawConditions::AddPresence<CharacterController>("is_character", OrAbove);
    RawConditions::AddPresence<CharacterMannequin>("is_mannequin", OrAbove);
    RawConditions::AddQuestion<CharacterBase, HasGender>("char_gender", OrAbove);
    RawConditions::AddQuestion<CharacterBase, HasAge>("char_age", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsInState<CharacterState::Standing>>("char_standing", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsInState<CharacterState::Sitting>>("char_sitting", OrAbove);
    RawConditions::AddQuestion<CharacterBase, IsInState<CharacterState::Sleeping>>("char_sleeping", OrAbove);
}

// clang-format off
void RegisterCharacterTypes() {
    Types::Register<
        CharacterController,
        CharacterData,
        CharacterFace,
        CharacterFishTail,
        CharacterHair,
        CharacterHolder,
        CharacterMannequin,
        EmotionsUI,
        HidingGroup,
        HidingGroupMember,
        Limbs,
        Outfit,
        VelmoraManager,
        VelmoraManagerData,
        Wearable,
        WearableHat
        >();
    RegisterCharacterWords();
}
