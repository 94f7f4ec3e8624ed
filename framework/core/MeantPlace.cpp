#include "framework/core/MeantPlace.h"

#include <algorithm>

#include "engine/drawing/Camera.h"
#include "engine/drawing/SortingGroup.h"
#include "framework/core/Draggable.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/FingerSearch.h"
#include "framework/core/Holding.h"
#include "framework/utility/SortingGroupExtensions.h"

constexpr Vector2 RaisedHand{0, -0.3f};  // its height, seen from the arm

static float WayAside(const Socket& place, Vector2 finger) {
    const Collider2D* reach = place.zone ? place.zone->zoneCollider.Get() : nullptr;
    return reach ? std::abs(reach->GetBounds().Center().x - finger.x) : 0;
}

// Somebody drinks from the pot that is held to their mouth, unless it is rather above a glass.
static bool IsRatherForGlass(const Socket& glass, const Socket& mouth, Vector2 finger) {
    return glass.IsFor("CONTAINER_GLASS") && WayAside(glass, finger) < WayAside(mouth, finger);
}

// A finger at a mouth feeds somebody, whatever else is near. Only their own hands may have what is left, or
// the nest or the water in which they are.
static bool IsForAMouth(DraggableSocketHandler& food, const Socket& socket, const ZoneEventData& stay,
                        Vector2 finger) {
    if (socket.IsFor("CHARACTER_MOUTH")) return false;
    return std::ranges::any_of(stay.OverlapingColliders, [&](Collider2D* touched) {
        auto* mouth = touched ? touched->GetComponent<Socket>() : nullptr;
        if (!mouth || !mouth->IsFor("CHARACTER_MOUTH") || !touched->OverlapPoint(finger)) return false;
        if (IsRatherForGlass(socket, *mouth, finger)) return false;
        const Draggable* eater = GetOwnerOf(*mouth);
        const Transform& place = socket.GetTransform();
        const bool isTheirs =
            eater ? place.IsChildOf(eater->GetTransform()) || eater->GetTransform().IsChildOf(place)
                  : place.GetParent() && mouth->GetTransform().IsChildOf(*place.GetParent());
        return !isTheirs && mouth->CanReceive(food, &stay) && food.OnlyHoverAndDontReceive(*mouth);
    });
}

// What is held above a glass is poured in there. Whoever holds it doesn't drink from the pot, and others only
// where the finger is at their mouth.
static bool IsForAGlass(DraggableSocketHandler& drink, const Socket& mouth, const ZoneEventData& stay,
                        Vector2 finger) {
    if (!mouth.IsFor("CHARACTER_MOUTH")) return false;
    const Draggable* owner = GetOwnerOf(mouth);
    const Collider2D* reach = mouth.zone ? mouth.zone->zoneCollider.Get() : nullptr;
    const bool isAtMouth = reach && reach->OverlapPoint(finger);
    return std::ranges::any_of(stay.OverlapingColliders, [&](Collider2D* touched) {
        auto* rim = touched ? touched->GetComponent<Socket>() : nullptr;
        if (!rim || !rim->IsFor("CONTAINER_GLASS") || !rim->CanReceive(drink, &stay)) return false;
        return !isAtMouth || IsRatherForGlass(*rim, mouth, finger) ||
               (owner && rim->GetTransform().IsChildOf(owner->GetTransform()));
    });
}

bool StandsBefore(const Draggable& other, const Socket& place, const Draggable& thing) {
    const auto* handler = other.GetComponent<SocketHandlerBase>();
    if (!handler || handler->InSocket() || !other.draggableCollider || !thing.draggableCollider) return false;
    const Transform& here = other.GetTransform();
    if (here.IsChildOf(thing.GetTransform()) || place.GetTransform().IsChildOf(here)) return false;
    const auto* order = place.GetGameObject().GetComponentInParent<SortingGroup>();
    if (order && other.sortingGroup && !IsInFront(*other.sortingGroup, *order)) return false;
    const Rect look = thing.draggableCollider->GetBounds();
    const float height = other.draggableCollider->GetBounds().height;
    // The glass on somebody's lap keeps no shirt from them.
    const Draggable* owner = GetOwnerOf(place);
    if (owner && owner->draggableCollider && height < owner->draggableCollider->GetBounds().height / 2)
        return false;
    return height > look.height && other.draggableCollider->OverlapPoint(look.Center());
}

// What is let go over somebody isn't meant for the shelf or the bin behind them. But whoever left a bite on
// the table eats the next thing, too, and mum at the bedside keeps nobody up.
static bool IsBehindSomebody(Socket& place, const Draggable& thing, const ZoneEventData& stay) {
    if (place.IsBed()) return false;
    return std::ranges::any_of(stay.OverlapingColliders, [&](Collider2D* touched) {
        const auto* other = touched ? touched->GetComponent<Draggable>() : nullptr;
        auto* handler = other ? other->GetComponent<SocketHandlerBase>() : nullptr;
        return handler && !handler->OnlyHoverAndDontReceive(place) && StandsBefore(*other, place, thing);
    });
}

// Where two heads are close to each other, hats, glasses, food, soap and the like are for the nearer one.
static bool IsForNearerHead(SocketHandlerBase& thing, const Socket& place, const ZoneEventData& stay,
                            const DraggableEventData& drag) {
    const auto distanceTo = [&](const Socket& other) {
        return (other.GetTransform().GetPosition() - thing.GetTransform().GetPosition()).Length();
    };
    for (const char* use : {"CHARACTER_HAT", "CHARACTER_FACE", "CHARACTER_WIG", "CHARACTER_NECK",
                            "CHARACTER_MOUTH", "CHARACTER_BODY"})
        if (place.IsFor(use) && std::ranges::any_of(stay.OverlapingColliders, [&](Collider2D* touched) {
                auto* other = touched ? touched->GetComponent<Socket>() : nullptr;
                return other && other->IsFor(use) && distanceTo(*other) < distanceTo(place) &&
                       other->CanReceive(thing, &stay) && !IsBehindSomebody(*other, *drag.draggable, stay);
            }))
            return true;
    return false;
}

static bool IsOnSeatOf(const Transform& furniture, const Transform* part) {
    for (; part; part = part->GetParent())
        if (const auto* seat = part->GetComponent<Socket>();
            seat && seat->IsSeat() && part->GetParent() == &furniture)
            return true;
    return false;
}

// Whoever sits in it puts on what is held to them, or gets it into the bucket in their hand. Their lap, or
// the log beside them, gets the rest.
static bool IsForWhoSitsThere(SocketHandlerBase& thing, const Socket& place, const ZoneEventData& stay,
                              const DraggableEventData& drag) {
    const Transform* furniture = place.GetTransform().GetParent();
    return furniture && std::ranges::any_of(stay.OverlapingColliders, [&](Collider2D* touched) {
               auto* worn = touched ? touched->GetComponent<Socket>() : nullptr;
               return worn && IsOnSeatOf(*furniture, worn->GetTransform().GetParent()) && !worn->IsHand() &&
                      worn->CanReceive(thing, &stay, &drag) && !thing.OnlyHoverAndDontReceive(*worn);
           });
}

static bool IsBag(const Socket& socket) { return socket.IsFor("CONTAINER_BAG"); }
// A dummy's head is only a knob, above which a wig hangs. Shampoo is for all the hair.
static bool IsWorn(Socket& socket, DraggableSocketHandler& thing) {
    if (socket.IsFor("CHARACTER_WIG")) return GetOwnerOf(socket) && !thing.OnlyHoverAndDontReceive(socket);
    return socket.IsFor("CHARACTER_OUTFIT") || socket.IsFor("CHARACTER_NECK");
}

// What is put down beside somebody or a bucket, or hung up above them, touches them, too. They get what the
// finger, or the middle of the thing, is at, and a bag what would fall into it. A finger over a bag fills
// that, whoever stands behind.
static bool IsHeldTo(Socket& place, DraggableSocketHandler& thing, const ZoneEventData& stay,
                     std::vector<Collider2D*> reach, const DraggableEventData& drag) {
    const Draggable* owner = GetOwnerOf(place);
    if (IsWorn(place, thing) && owner && owner->draggableCollider) reach.push_back(owner->draggableCollider);
    const auto isInReach = [&](Vector2 point) {
        return std::ranges::any_of(reach, [&](Collider2D* near) { return near->OverlapPoint(point); });
    };
    const Vector2 finger = drag.worldPointerPosition;
    if (isInReach(finger)) return true;
    if (const Collider2D* outline = drag.draggable->draggableCollider) {
        const Vector2 middle = outline->GetBounds().Center();
        const bool isAbove = IsBag(place) && isInReach({middle.x, drag.draggable->GetLowestPoint()});
        if (!isInReach(middle) && !isAbove) return false;
    }
    return !place.IsHand() || std::ranges::none_of(stay.OverlapingColliders, [&](Collider2D* touched) {
        auto* inside = touched ? touched->GetComponent<Socket>() : nullptr;
        return inside && inside->IsFor("CONTAINER_BAG") && touched->OverlapPoint(finger) &&
               inside->GetGameObject().GetComponentInParent<Draggable>() && inside->CanReceive(thing, &stay);
    });
}

// What a hand took behind somebody else, or under water, would seem to be lost. It is raised as it takes it.
static bool IsHidden(const Socket& hand, const Draggable& thing) {
    const Draggable* owner = GetOwnerOf(hand);
    const Transform* arm = hand.GetTransform().GetParent();
    return owner && arm && IsCovered(*owner, arm->TransformPoint(RaisedHand), thing);
}

// Such as the nest up in a tree, while the view is on the lawn.
static bool IsAboveView(const Socket& place) {
    const Camera* camera = Camera::GetMain();
    return camera && place.GetTransform().GetPosition().y > camera->GetView().Max().y;
}

// What is brought to whoever sits there is for them, and pushes them off no seat.
static bool IsTakenByWhoSits(const Socket& place, const DraggableSocketHandler& thing) {
    const auto isPerson = [](const SocketHandlerBase* sitter) {
        const auto* handler = dynamic_cast<const DraggableSocketHandler*>(sitter);
        return handler && handler->HasTag("area_character", false);
    };
    return place.IsFull() && !isPerson(&thing) && std::ranges::any_of(place.elements, isPerson);
}

bool IsMeant(Socket& place, DraggableSocketHandler& thing, const std::vector<Collider2D*>& reach,
             const ZoneEventData& stay, const DraggableEventData& drag) {
    if (IsTakenByWhoSits(place, thing)) return false;
    if (IsAboveView(place) || IsBehindSomebody(place, *drag.draggable, stay)) return false;
    if (IsForAMouth(thing, place, stay, drag.worldPointerPosition)) return false;
    if (IsForAGlass(thing, place, stay, drag.worldPointerPosition)) return false;
    if (IsForNearerHead(thing, place, stay, drag) || IsForWhoSitsThere(thing, place, stay, drag))
        return false;
    const bool isPrecise = place.IsHand() || IsBag(place) || IsWorn(place, thing);
    if (isPrecise && !IsHeldTo(place, thing, stay, reach, drag)) return false;
    return !place.IsHand() || !IsHidden(place, *drag.draggable);
}
