/*
 * Moves one item through the water and hands it over when it touches the hook. Swim shifts it
 * frame by frame while delayed calls to TurnBack decide whether it turns, and both share
 * direction, which also mirrors the picture. A catch ends both and leaves the item to physics,
 * until Caught takes it off the hook and ResetFish sends it in again. OnFirstFrame has to run
 * before the rest, because the limits and the hook manager are found there.
 */
#include "content/first-world/VelmoraMGWaterItem.h"

#include "content/first-world/VelmoraMGHookManager.h"
#include "engine/math/Random.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/physics/Effectors2D.h"
#include "engine/physics/HingeJoint2D.h"
#include "engine/time/Calls.h"
#include "engine/time/Time.h"
#include "engine/time/Tween.h"
#include "framework/core/Draggable.h"

// Both are measured from the middle to one side, so the whole band is twice as high.
constexpr float BobHeight = 0.1f, ZigZagHeight = 0.9f;
constexpr float WayOut = 4;            // beyond the edge, where it rests
constexpr float Hurry = 5;             // so much faster where nobody sees it, for a game is short
constexpr float LongestExtraRest = 7;  // seconds

void VelmoraMGWaterItem::Describe(Description<VelmoraMGWaterItem>& type) {
    type.Extends<Component>()
        .Saved("scoreValue", &VelmoraMGWaterItem::scoreValue)
        .Saved("doTurnArounds", &VelmoraMGWaterItem::doTurnArounds)
        .Saved("doZigZag", &VelmoraMGWaterItem::doZigZag)
        .Saved("turnAroundDelayRange", &VelmoraMGWaterItem::turnAroundDelayRange)
        .Saved("speed", &VelmoraMGWaterItem::speed)
        .Saved("direction", &VelmoraMGWaterItem::direction)
        .Saved("fishIdentifier", &VelmoraMGWaterItem::fishIdentifier)
        .Saved("coolDownTime", &VelmoraMGWaterItem::coolDownTime)
        .Designers("StopSwimming", &VelmoraMGWaterItem::StopSwimming);
}

void VelmoraMGWaterItem::OnFirstFrame() {
    hookManager = GetGameObject().GetComponentInParent<VelmoraMGHookManager>(true);
    const Rect water = hookManager->Need<BoxCollider2D>().GetBounds();
    xLimits = {water.x, water.x + water.width};
    StartSwimming();
}

void VelmoraMGWaterItem::StartSwimming() {
    // Without this a second start would leave two Swim routines moving the same item.
    StopSwimming();
    yPosOnStart = GetTransform().GetLocalPosition().y;
    GetTransform().SetLocalScale({direction, 1, 1});
    StartRoutine(*this, Swim());
    if (doTurnArounds) TurnAroundWithin(turnAroundDelayRange.x, turnAroundDelayRange.y);
}

void VelmoraMGWaterItem::StopSwimming() {
    StopRoutines(*this);
    CancelCalls(this);
}

Routine VelmoraMGWaterItem::Swim() {
    while (true) {
        // An item that turns around but does not zigzag keeps its height; the others begin by
        // rising.
        float rise = doZigZag || !doTurnArounds ? 1 : 0;
        while (!HasLeft()) {
            Vector3 place = GetTransform().GetLocalPosition();
            auto stayWithin = [&](float middle, float height) {
                if (place.y < middle - height) rise = 1;
                if (place.y > middle + height) rise = -1;
            };
            if (doZigZag) stayWithin(0, ZigZagHeight);
            // This band is checked last, so where both apply, the narrow one around the starting
            // height decides.
            if (!doTurnArounds) stayWithin(yPosOnStart, BobHeight);
            // Only the sideways part hurries; the rise keeps its usual pace.
            const float way = IsOutOfSight() ? Hurry * direction : direction;
            place += Vector3{way, rise} * (speed * Time::Delta());
            GetTransform().SetLocalPosition(place);
            co_await NextFrame();
        }
        TurnAround();
        // TurnAround may just have planned a turn while an older one is still waiting. Both go, so
        // that a single chain of calls starts after the rest.
        CancelCalls(this);
        co_await Seconds(Random::Range(coolDownTime, coolDownTime + LongestExtraRest));
        TurnAroundWithin(2 * turnAroundDelayRange.x, 2 * turnAroundDelayRange.y);
    }
}

bool VelmoraMGWaterItem::HasLeft() const {
    // Only the edge ahead counts. With limits -5 and 5 an item going right has left beyond 9; once
    // turned it would have to pass -9, so Swim goes on at once.
    const float x = GetTransform().GetPosition().x;
    return direction > 0 ? x > xLimits.y + WayOut : x < xLimits.x - WayOut;
}

void VelmoraMGWaterItem::TurnAround() {
    GetTransform().SetLocalScale({-GetTransform().GetLocalScale().x, 1, 1});
    direction = -direction;
    if (doTurnArounds) TurnAroundWithin(turnAroundDelayRange.x, turnAroundDelayRange.y);
}

void VelmoraMGWaterItem::TurnAroundWithin(float shortest, float longest) {
    CallLater(this, &VelmoraMGWaterItem::TurnBack, Random::Range(shortest, longest));
}

// On its way in it swims on: somebody may have waited for it all the time.
void VelmoraMGWaterItem::TurnBack() {
    const float fromMiddle = GetTransform().GetPosition().x - (xLimits.x + xLimits.y) / 2;
    // Positive means past the middle and heading out. With limits 0 and 10 and direction 1, x = 7
    // gives 2 and it turns, while x = 3 gives -2 and it tries again later.
    if (fromMiddle * direction > 0) return TurnAround();
    TurnAroundWithin(turnAroundDelayRange.x, turnAroundDelayRange.y);
}

bool VelmoraMGWaterItem::IsOutOfSight() const {
    const float x = GetTransform().GetPosition().x;
    return x < xLimits.x || x > xLimits.y;
}

void VelmoraMGWaterItem::OnTriggerEntered(Collider2D& other) {
    if (!hookManager->CanCatch(*this) || other.GetComponent<VelmoraMGWaterItem>() ||
        other.GetComponent<Effector2D>())
        return;
    // Swim would otherwise go on setting the position and pull against the hinge.
    StopSwimming();
    Need<CircleCollider2D>().SetEnabled(false);
    Need<HingeJoint2D>().SetEnabled(true);
    Need<Rigidbody2D>().SetBodyType(BodyType::Dynamic);  // which weighs it, without its collider
    hookManager->CaughtSomething(GetTransform());
}

void VelmoraMGWaterItem::Caught() {
    Need<HingeJoint2D>().SetEnabled(false);
    auto& body = Need<Rigidbody2D>();
    // A kinematic body still moves by its velocity, so what it had on the hook must be cleared.
    body.SetVelocity({});
    body.SetAngularVelocity(0);
    body.SetBodyType(BodyType::Kinematic);
}

void VelmoraMGWaterItem::ResetFish() {
    Transform& transform = GetTransform();
    Caught();
    KillTweens(transform);  // it may be on its way into the basket
    SetWithinReach(*this, true);
    Need<CircleCollider2D>().SetEnabled(true);
    transform.SetParent(&hookManager->GetTransform());
    transform.SetLocalAngle(0);
    const bool fromRight = Random::Range(0, 2) == 1;
    direction = fromRight ? -1 : 1;
    const float y = hookManager->GetTransform().GetPosition().y + Random::Range(-ZigZagHeight, ZigZagHeight);
    transform.SetPosition({fromRight ? xLimits.y + 1.5f : xLimits.x - 2.9f, y});
    // Comes last, as it takes the present height as the middle for bobbing and sets the scale back
    // to full size after a catch has shrunk it.
    StartSwimming();
}
