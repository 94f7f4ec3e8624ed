/*
 * Asks the wired listeners in order through one loop, Ask, whose caller can end it early. Invoke
 * keeps the answers and never ends early, and AreAll counts over its result; IsAny stops at the
 * first match. With no listeners AreAll is true and IsAny false.
 */
#include "framework/events/FrameworkBoolEvent.h"

#include "engine/Log.h"

void FrameworkBoolEvent::Describe(Description<FrameworkBoolEvent>& type) {
    type.Saved("listeners", &FrameworkBoolEvent::listeners);
}

bool FrameworkBoolEvent::FilterBools(const Method& method) { return method.result == &TypeOf<bool>(); }

namespace {

// Until `isEnough` says so of an answer. False when one was no answer.
template <class IsEnough>
bool Ask(const Array<FrameworkEventListener>& listeners, IsEnough isEnough) {
    const std::vector<FrameworkEventListener> standing = listeners;  // a listener may change the list
    Raise raise(&listeners);
    for (const FrameworkEventListener& listener : standing) {
        Value answer;
        if (!raise.Tell(listener.targetObject, [&] { answer = listener.Invoke(); })) return false;
        // An empty Value, as from a listener whose method isn't found, is refused here too.
        if (answer.GetType() != &TypeOf<bool>()) {
            Log::Error("Invalid return from listener expected bool:" + listener.methodName);
            return false;
        }
        if (isEnough(answer.To<bool>())) break;
    }
    return true;
}

}  // namespace

std::optional<std::vector<bool>> FrameworkBoolEvent::Invoke() const {
    std::vector<bool> answers;
    auto keep = [&](bool answer) {
        answers.push_back(answer);
        return false;
    };
    if (!Ask(listeners, keep)) return {};
    return answers;
}

bool FrameworkBoolEvent::AreAll(bool wanted) const {
    auto answers = Invoke();
    // Answers true, false with true wanted: one false is counted, so the result is false.
    return answers && std::ranges::count(*answers, !wanted) == 0;
}

bool FrameworkBoolEvent::IsAny(bool wanted) const {
    bool isFound = false;
    // The result of Ask isn't needed: a match ends the loop, so after a failure isFound is still
    // false.
    Ask(listeners, [&](bool answer) { return isFound = answer == wanted; });
    return isFound;
}
