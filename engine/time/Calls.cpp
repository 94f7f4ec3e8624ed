#include "engine/time/Calls.h"

#include <map>

#include "engine/Log.h"
#include "engine/time/Time.h"

namespace {

struct PendingCall {
    Callback<void()> call;
    float every;  // 0: once
};
std::multimap<double, PendingCall> pending;  // by the moment at which they are due

constexpr float NextFrame = 1e-3f;  // soon, but not now

void CancelIf(auto isMeant) {
    std::erase_if(pending, [&](const auto& entry) { return isMeant(entry.second.call); });
}

}  // namespace

void Calls::Add(Callback<void()> call, float first, float every) {
    first = std::max(NextFrame, first);  // no number, from a damaged save: also
    pending.emplace(Time::In(first), PendingCall{call, every});
}

void Calls::Cancel(const Callback<void()>& call) {
    CancelIf([&](const Callback<void()>& other) { return other == call; });
}

void Calls::Cancel(const Object* target) {
    CancelIf([&](const Callback<void()>& other) { return other.GetTarget() == target; });
}

bool Calls::IsPending(const Callback<void()>& call) {
    return std::ranges::any_of(pending, [&](const auto& entry) { return entry.second.call == call; });
}

void Calls::Run() {
    while (!pending.empty() && Time::HasCome(pending.begin()->first)) {
        auto [due, next] = *pending.begin();
        pending.erase(pending.begin());
        if (!next.call.IsAlive()) continue;
        // At most once a frame: what a long frame missed is not made up for in a burst.
        if (next.every > 0) pending.emplace(std::max(due + next.every, Time::In(NextFrame)), next);
        Guarded(next.call.GetTarget(), next.call);
    }
}

void Calls::Clear() { pending.clear(); }
