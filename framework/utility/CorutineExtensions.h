#pragma once
#include <functional>

#include "engine/time/Routine.h"

// Calls `execute` in every frame, the first time at once, until `shouldExecute` says no right after it; then
// `end`, when there is one.
Routine ExecuteWhile(std::function<bool()> shouldExecute, std::function<void()> execute,
                     std::function<void()> end = nullptr);
