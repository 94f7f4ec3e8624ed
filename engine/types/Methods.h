#pragma once
#include "engine/types/Type.h"

// The method that scene data means by a name and the types of the arguments: the one that fits best. None
// when there is none; an error when several fit equally well, or a type is missing.
const Method* FindMethod(const Type& type, std::string_view name, std::span<const Type* const> arguments);
// For those who write calls: the one with so many parameters. An error when there is none, or several.
const Method& GetMethod(const Type& type, std::string_view name, std::size_t parameters);

const EventEntry* FindEvent(const Type& type, std::string_view name);
