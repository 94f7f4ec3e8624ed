/*
 * Defines four ages and ties each to the name and number it is stored by.
 */
#pragma once
#include "engine/types/Enumerator.h"

enum class CharacterAge { Adult, Teen, Child, Baby };

template <>
inline constexpr auto EnumerationOf<CharacterAge> =
    Enumeration({"Extensions", "Framework.Extensions.CharacterAge"},
                {{"Adult", 0}, {"Teen", 1}, {"Child", 2}, {"Baby", 3}});
