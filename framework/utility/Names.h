#pragma once
#include <string>

std::string Lowered(std::string_view text);
// An empty part is in every text.
bool ContainsIgnoringCase(std::string_view text, std::string_view part);
