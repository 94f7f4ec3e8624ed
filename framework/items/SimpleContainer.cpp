/*
 * Keeps a number between two bounds, reports attempts to go past them and changes it by a fixed
 * amount per period while Refill is called regularly.
 */
#include "framework/items/SimpleContainer.h"

#include <algorithm>

#include "engine/time/Time.h"

void SimpleContainer::Describe(Description<SimpleContainer>& type) {
    type.Saved("minimum", &SimpleContainer::minimum)
        .Saved("maximum", &SimpleContainer::maximum)
        .Saved("current", &SimpleContainer::current)
        .Saved("refillAmount", &SimpleContainer::refillAmount)
        .Saved("refillPeriod", &SimpleContainer::refillPeriod);
}

void SimpleContainer::SetCurrent(float value) {
    current = std::min(std::max(value, minimum), maximum);
    // Compares the value asked for, not the clamped one: with a maximum of 10, setting 10 is
    // silent, while 12 stores 10 and calls OnFull.
    if (value > maximum && OnFull) OnFull();
    if (value < minimum && OnEmpty) OnEmpty();
}

float SimpleContainer::GetPercent() const {
    // Equal bounds would divide by zero.
    return maximum == minimum ? 0 : std::clamp((current - minimum) / (maximum - minimum), 0.f, 1.f);
}

void SimpleContainer::Refill() {
    if (refillPeriod <= 0 || refillAmount == 0 || (refillAmount > 0 ? IsFull() : IsEmpty())) return;
    if (Time::Now() - lastRefill < refillPeriod) return;
    current += refillAmount;
    // Moves on by one period instead of to the present, so late frames do not add up: with a
    // period of 2, a refill at 2.1 is followed by one at 4.
    lastRefill += refillPeriod;
}
