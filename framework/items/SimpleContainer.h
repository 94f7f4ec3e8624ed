#pragma once
#include <functional>

#include "engine/types/Description.h"

// A bounded quantity that refills itself, for components that count something.
class SimpleContainer {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SimpleContainer"};
    static void Describe(Description<SimpleContainer>& type);

    float GetCurrent() const { return current; }
    void SetCurrent(float value);
    float GetPercent() const;  // 0 to 1
    bool IsEmpty() const { return current < minimum + Damp; }
    bool IsFull() const { return current > maximum - Damp; }
    void Refill();  // once a frame

    std::function<void()> OnFull, OnEmpty;
    float minimum = 0, maximum = 0;
    float refillAmount = 0, refillPeriod = 0;  // so much every so many seconds

private:
    static constexpr float Damp = 0.01f;

    float current = 0;
    float lastRefill = 0;
};
