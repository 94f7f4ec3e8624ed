/*
 * Three enumerations that describe a character, each with a table of stored names and numbers. The
 * numbers must stay equal to the enumerators' own values: rules compare gender and age as digits,
 * so that Child is matched by "2".
 */
#pragma once
#include "engine/types/Enumerator.h"

enum class CharacterGender { Male, Female };
enum class CharacterAge { Adult, Teen, Child, Baby };
enum class CharacterState { Standing, Sitting, Sleeping };

template <>
inline constexpr auto EnumerationOf<CharacterGender> =
    Enumeration({"Extensions", "Framework.Extensions.CharacterGender"}, {{"Male", 0}, {"Female", 1}});
template <>
inline constexpr auto EnumerationOf<CharacterAge> =
    Enumeration({"Extensions", "Framework.Extensions.CharacterAge"},
                {{"Adult", 0}, {"Teen", 1}, {"Child", 2}, {"Baby", 3}});
template <>
inline constexpr auto EnumerationOf<CharacterState> =
    Enumeration({"Extensions", "Framework.Extensions.CharacterState"},
                {{"Standing", 0}, {"Sitting", 1}, {"Sleeping", 2}});
