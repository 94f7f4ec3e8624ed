/*
 * Remembers the last day as an optional date and compares it with the device's; without one it is
 * due.
 */
#include "framework/utility/OncePerDay.h"

#include "engine/device/Machine.h"

OncePerDay::OncePerDay(const std::string& stored) : last(ParseDate(stored)) {}
std::string OncePerDay::GetText() const { return last ? ToText(*last) : ""; }

bool OncePerDay::IsDue() const { return !last || *last < Machine::GetDate(); }
void OncePerDay::Happened() { last = Machine::GetDate(); }
