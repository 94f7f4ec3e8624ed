#pragma once
#include "framework/events/FrameworkEventListener.h"

// A question that designers wire to methods that answer true or false. An answer of any other kind is logged,
// ends the asking, and counts as no.
class FrameworkBoolEvent {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.FrameworkBoolEvent"};
    static void Describe(Description<FrameworkBoolEvent>& type);

    static bool FilterBools(const Method& method);  // whether it can answer

    std::optional<std::vector<bool>> Invoke() const;
    bool CheckAllTrue() const { return AreAll(true); }
    bool CheckAllFalse() const { return AreAll(false); }
    bool CheckAnyTrue() const { return IsAny(true); }  // asks no further than it needs to
    bool CheckAnyFalse() const { return IsAny(false); }

    Array<FrameworkEventListener> listeners;

private:
    bool AreAll(bool answer) const;
    bool IsAny(bool answer) const;
};
