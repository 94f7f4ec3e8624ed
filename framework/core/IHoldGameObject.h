#pragma once

class GameObject;

// A place that an object can be given to, and to which it returns.
class IHoldGameObject {
public:
    virtual ~IHoldGameObject() = default;
    virtual bool CanHold(GameObject& object) = 0;
    virtual bool IsHoldingMe(GameObject& object) = 0;
    virtual void HoldMe(GameObject& object) = 0;
};
