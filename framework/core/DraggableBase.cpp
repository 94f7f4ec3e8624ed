/*
 * Tracks what a carried object is over and tells the zones about it, besides registering its
 * settings and events and preparing its body. SendZoneEvents measures the pace, casts for zones,
 * compares them with those remembered in zones, and sends the enters, then the exits, then stay
 * and drag zone by zone. LeaveZones ends the visit, with a drop if asked. Both go through Tell,
 * which answers whether the object is still active, because a handler may take it away midway.
 */
#include "framework/core/DraggableBase.h"

#include "engine/Log.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/physics/Collider2D.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "engine/sound/AudioClip.h"
#include "engine/time/Time.h"
#include "framework/core/Draggable.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/OtherHands.h"
#include "framework/core/PlacementCollider.h"
#include "framework/rooms/RoomManager.h"
#include "framework/utility/ComponentExtensions.h"

// Weighs each new sample in MeasurePace: a frame of 0.02 s moves the pace a fifth of the way to
// the latest speed, and one of 0.1 s or more replaces it.
constexpr float PaceSpan = 0.1f;   // seconds; what trembles in them goes nowhere
// Caps each sample, so that the pace can't grow past it. Once the object stops, four frames of
// 0.02 s bring it from 3 to about 1.23, which is below InPassing.
constexpr float FastestPace = 3;   // a dash is soon forgotten
constexpr float InPassing = 1.5f;  // units in a second

void DraggableBase::Describe(Description<DraggableBase>& type) {
    type.Extends<Component, IInput, IBlocker>()
        .Saved("pointerDown", &DraggableBase::pointerDown)
        .Saved("pointerUp", &DraggableBase::pointerUp)
        .Saved("pointerTap", &DraggableBase::pointerTap)
        .Saved("draggableCollider", &DraggableBase::draggableCollider)
        .Saved("supportCollider", &DraggableBase::supportCollider)
        .Saved("draggableRigidbody2D", &DraggableBase::draggableRigidbody2D)
        .Saved("sortingGroup", &DraggableBase::sortingGroup)
        .Saved("xOffsetInHand", &DraggableBase::xOffsetInHand)
        .Saved("yOffsetInHand", &DraggableBase::yOffsetInHand)
        .Saved("dropSound", &DraggableBase::dropSound)
        .Saved("dropSoundPitch", &DraggableBase::dropSoundPitch)
        .Saved("customDropSound", &DraggableBase::customDropSound)
        .Saved("respawnInterval", &DraggableBase::respawnInterval)
        .Saved("ignoreGravity", &DraggableBase::ignoreGravity)
        .Saved("inputCoolDown", &DraggableBase::inputCoolDown)
        .Saved("destroyForever", &DraggableBase::destroyForever)
        .Saved("gravityScale", &DraggableBase::gravityScale)
        .Saved("kinematicWhenDown", &DraggableBase::kinematicWhenDown)
        .Saved("initialLocalPosition", &DraggableBase::initialLocalPosition)
        .Saved("initialRotation", &DraggableBase::initialRotation)
        .Saved("originalParent", &DraggableBase::originalParent)
        .Saved("respawnParentsIdentifiers", &DraggableBase::respawnParentsIdentifiers)
        .Saved("isRespawning", &DraggableBase::isRespawning)
        .Designers("SetCollider", &DraggableBase::SetCollider)
        .Designers("SwapCollider", &DraggableBase::SwapCollider)
        .Designers("ShowSprites", &DraggableBase::ShowSprites)
        .Designers("HideSprites", &DraggableBase::HideSprites)
        .Raises("onPointerDown", &DraggableBase::onPointerDown)
        .Raises("onPointerUp", &DraggableBase::onPointerUp)
        .Raises("onPointerTap", &DraggableBase::onPointerTap)
        .Raises("onPointerHold", &DraggableBase::onPointerHold)
        .Raises("onPointerDrag", &DraggableBase::onPointerDrag)
        .Raises("onPointerMoved", &DraggableBase::onPointerMoved)
        .Raises("onZoneEnter", &DraggableBase::onZoneEnter)
        .Raises("onZoneExit", &DraggableBase::onZoneExit)
        .Raises("onZoneStay", &DraggableBase::onZoneStay)
        .Raises("onZoneDrag", &DraggableBase::onZoneDrag)
        .Raises("onZoneDrop", &DraggableBase::onZoneDrop)
        .Raises("onDestroyed", &DraggableBase::onDestroyed)
        .Raises("onRespawned", &DraggableBase::onRespawned)
        .Raises("placedOnGround", &DraggableBase::placedOnGround)
        .Raises("fellDown", &DraggableBase::fellDown)
        .Raises("droppedInAir", &DraggableBase::droppedInAir)
        .Raises("inAir", &DraggableBase::inAir)
        .Raises("inAirEnd", &DraggableBase::inAirEnd);
}

void DraggableBase::OnFirstFrame() {
    ManagerRunner* runner = ManagerRunner::FindManagerRunner();
    // Without a runner the method ends here, so neither the frozen rotation nor gravityScale
    // reaches the body.
    if (!runner) {
        Log::Error(GetTypeName() + " could not find room manager on <b>" + GetName() +
                   "</b>. Find a framework dev!");
        return;
    }
    runner->FillManager(roomManager);
    if (!draggableRigidbody2D) return;
    draggableRigidbody2D->SetConstraints(draggableRigidbody2D->GetConstraints() |
                                         Rigidbody2D::FreezeRotation);
    draggableRigidbody2D->SetGravityScale(gravityScale);
}

bool DraggableBase::ShouldIgnoreBackground(Vector2 at, int, int pointerIndex) {
    return shouldIgnoreBackground.AllTrue(at, pointerIndex);
}

SortingGroup* DraggableBase::GetSortingGroup() const { return sortingGroup; }

Room* DraggableBase::GetCurrentRoom() const { return roomManager ? roomManager->GetCurrentRoom() : nullptr; }

float DraggableBase::GetLowestPoint() const {
    return supportCollider ? supportCollider->GetBounds().y : GetTransform().GetPosition().y;
}

float DraggableBase::GetHighestPoint() const {
    float height = GetTransform().GetPosition().y;
    return draggableCollider ? height - draggableCollider->GetBounds().height / 2 : height;
}

// Where zones are found.
static int ZoneLayers() {
    // The input manager's mask comes first. Without that manager, a scene with a runner searches
    // all layers, and one without a runner searches L_ZONE alone.
    if (auto* input = ManagerRunner::Find<InputManager>()) return input->raycastLayerMask.value;
    return ManagerRunner::FindManagerRunner() ? AllLayers.value : Layers::Mask("L_ZONE").value;
}

BlockerHits DraggableBase::GetBlockersUnderMe(Vector2 at) {
    // Only a living override is asked about the given point. Otherwise the object's own outline is
    // cast, and at plays no part.
    if (zoneCastOverride && zoneCastOverride->IsAlive()) return (*zoneCastOverride)(at, ZoneLayers());
    return IBlockerExtensions::CastColliderForBlockers(draggableCollider, ZoneLayers());
}

BlockerHits DraggableBase::GetBlockersBelow(Vector2 point, float depth) {
    // The centre lies half the depth below the point, so the thin box reaches down from it: from y
    // 2 with depth 1, it covers 1 to 2.
    return IBlockerExtensions::BoxCastForBlockers(point - Vector2{0, depth / 2}, {0.01f, depth}, 0,
                                                  ZoneLayers());
}

bool DraggableBase::IsInPassing() const { return pace.Length() > InPassing; }

void DraggableBase::MeasurePace(Vector2 at) {
    const float seconds = std::max(Time::Delta(), 0.001f);
    // The first sample after LeaveZones has no lastAt and counts as no movement, so picking the
    // object up elsewhere isn't taken for a dash.
    const Vector2 step = (at - std::exchange(lastAt, at).value_or(at)) / seconds;
    const Vector2 now = step.Normalized() * std::min(step.Length(), FastestPace);
    pace = Lerp(pace, now, std::min(seconds / PaceSpan, 1.f));
}

static void AddZonesInHand(BlockerHits& hits, const DraggableBase& thing) {
    for (const DraggableBase* other : GetInOtherHands(thing))
        for (Zone* zone : other->GetGameObject().GetComponentsInChildren<Zone>()) {
            Collider2D* place = zone->IsEnabled() ? zone->zoneCollider.Get() : nullptr;
            // A distance of zero or less means that the shapes touch or overlap.
            if (!place || Physics2D::Distance(*thing.draggableCollider, *place).distance > 0) continue;
            hits.blockers.push_back(zone);
            hits.colliders.push_back(place);
        }
}

void DraggableBase::SendZoneEvents(Vector2 at, bool isDrag, Vector2 delta) {
    if (!enabled) return;
    // Before any event, so that handlers asking IsInPassing hear about this step.
    MeasurePace(at);
    const DraggableEventData drag{static_cast<Draggable*>(this), at, delta};
    BlockerHits hits = GetBlockersUnderMe(at);
    if (!zoneCastOverride && draggableCollider) AddZonesInHand(hits, *this);
    const std::vector<Ref<Collider2D>> touched(hits.colliders.begin(), hits.colliders.end());

    // Zones that are gone drop out without an exit event.
    std::erase_if(zones, [](const Stay& stay) { return !stay->Zone; });
    // A copy to compare with, since zones grows below and handlers may change it. Over A and B
    // before, and now over C and A with C in front: C is entered, B is left, and zones ends as C,
    // A.
    const std::vector<Stay> before = zones;
    std::vector<Stay> found;
    for (Zone* zone : IBlockerExtensions::GetSortedBlockers<Zone>(hits.blockers)) {
        auto known = std::ranges::find(before, zone, [](const Stay& stay) { return stay->Zone.Get(); });
        if (known != before.end()) {
            (*known)->OverlapingColliders = touched;
            // The old record stays, and with it the time and position of the entry; only the
            // touched colliders are new.
            found.push_back(*known);
            continue;
        }
        auto stay = std::make_shared<ZoneEventData>(ZoneEventData{
            zone, Time::Now(), GetTransform().GetPosition(), GetTransform().GetRotation(), touched});
        found.push_back(stay);
        // Listed before anybody hears of it, so that a LeaveZones called from a handler sends the
        // exit for it, too.
        zones.push_back(stay);
        if (!Tell(stay, drag, &Zone::OnDraggableEnter, onZoneEnter)) return;
    }
    for (std::size_t i = before.size(); i-- > 0;) {
        if (std::ranges::find(found, before[i]) != found.end()) continue;
        // Removed first, so that a LeaveZones in the handler doesn't send a second exit.
        std::erase(zones, before[i]);
        if (!Tell(before[i], drag, &Zone::OnDraggableExit, onZoneExit)) return;
    }
    // Puts the zones in the order of found, which GetZone relies on to return the frontmost.
    std::ranges::sort(zones, {}, [&](const Stay& stay) { return std::ranges::find(found, stay); });
    for (const Stay& stay : std::vector(zones)) {
        if (!Tell(stay, drag, &Zone::OnDraggableStay, onZoneStay)) return;
        if (isDrag && !Tell(stay, drag, &Zone::OnDraggableDrag, onZoneDrag)) return;
    }
}

Zone* DraggableBase::GetZone() const {
    for (const Stay& stay : zones)
        if (Zone* zone = stay->Zone) return zone;
    return nullptr;
}

void DraggableBase::LeaveZones(const DraggableEventData& drag, bool drop) {
    // The list is emptied first: handlers find GetZone null, and a nested call has nothing left to
    // leave.
    const std::vector<Stay> left = std::exchange(zones, {});
    lastAt.reset();
    pace = {};
    // Tell's answer is ignored here, so every zone still there hears the exit even if one of them
    // takes the object away.
    for (const Stay& stay : left) Tell(stay, drag, &Zone::OnDraggableExit, onZoneExit);
    auto isThere = [this] { return IsActiveAndEnabled() && static_cast<Draggable*>(this)->IsInPlay(); };
    for (const Stay& stay : left) {
        // Checked before each zone, since the one before may have taken the object; then the rest
        // hear of no drop.
        if (!drop || !isThere()) return;
        if (stay->Zone) onZoneDrop(*stay, drag);  // before a socket on that zone tries to take the object
        if (stay->Zone && isThere()) stay->Zone->OnDraggableDrop(*stay, drag);
    }
}

// False when somebody who heard of it took the object away.
bool DraggableBase::Tell(const Stay& stay, const DraggableEventData& drag, ZoneHook zone,
                         const Zone::DraggableEvent& others) {
    // The zone hears first and may vanish in doing so, hence the second look before the others are
    // told.
    if (stay->Zone) (stay->Zone->*zone)(*stay, drag);
    if (stay->Zone) others(*stay, drag);  // a scene that closes takes them one by one
    return IsActiveAndEnabled();
}

void DraggableBase::ShowSprites() { SetSpritesActive(*this, true); }
void DraggableBase::HideSprites() { SetSpritesActive(*this, false); }

void DraggableBase::SetOriginalParent(Component* holder) {
    if (holder) originalParent.SetStoredComponent(holder);
}
