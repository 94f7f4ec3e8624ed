/*
 * Drives an action frame by frame as a coroutine, testing the condition after each run.
 */
#include "framework/utility/CorutineExtensions.h"

Routine ExecuteWhile(std::function<bool()> shouldExecute, std::function<void()> execute,
                     std::function<void()> end) {
    for (execute(); shouldExecute(); execute()) co_await NextFrame();
    if (end) end();
}
