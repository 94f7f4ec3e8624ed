#include "framework/core/MeantPlace.h"

#include <algorithm>

#include "engine/drawing/Camera.h"
#include "engine/drawing/SortingGroup.h"
#include "framework/core/Draggable.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/FingerSearch.h"
#include "framework/core/Holding.h"
#include "framework/utility/SortingGroupExtensions.h"

constexpr float Waist = 0.3f;            // of a body's height: what is put down below stands before it
constexpr Vector2 RaisedHand{0, -0.3f};  // its height, seen from the arm
constexpr float AtHook = 0.5f;

namespace {

// What a finger holds, with all that it touches.
struct Held {
    DraggableSocketHandler& thing;
    const ZoneEventData& stay;
    const DraggableEventData& drag;

    Vector2 GetFinger() const { return drag.worldPointerPosition; }

    // `isWanted` gets also the collider that is touched.
    template <class T, class IsWanted>
    bool Touches(IsWanted isWanted) const {
        return std::ranges::any_of(stay.OverlapingColliders, [&](Collider2D* touched) {
            T* other = touched ? touched->GetComponent<T>() : nullptr;
            return other && isWanted(*other, *touched);
        });
    }
};

float WayAside(const Socket& place, Vector2 finger) {
    const Collider2D* reach = place.zone ? place.zone->zoneCollider.Get() : nullptr;
    return reach ? std::abs(reach->GetBounds().Center().x - finger.x) : 0;
}

// Somebody drinks from the pot that is held to their mouth, unless it is rather above a glass.
bool IsRatherForGlass(const Socket& glass, const Socket& mouth, Vector2 finger) {
    return glass.IsFor("CONTAINER_GLASS") && WayAside(glass, finger) < WayAside(mouth, finger);
}

// A finger at a mouth feeds somebody, whatever else is near. Only their own hands may have what is left, or
// the nest or the water in which they are.
bool IsForAMouth(const Held& food, const Socket& socket) {
    return !socket.IsFor("CHARACTER_MOUTH") && food.Touches<Socket>([&](Socket& mouth, Collider2D& reach) {
        if (!mouth.IsFor("CHARACTER_MOUTH") || !reach.OverlapPoint(food.GetFinger())) return false;
        if (IsRatherForGlass(socket, mouth, food.GetFinger())) return false;
        const Draggable* eater = GetOwnerOf(mouth);
        const Transform& place = socket.GetTransform();
        const bool isTheirs =
            eater ? place.IsChildOf(eater->GetTransform()) || eater->GetTransform().IsChildOf(place)
                  : place.GetParent() && mouth.GetTransform().IsChildOf(*place.GetParent());
        return !isTheirs && mouth.CanReceive(food.thing, &food.stay) &&
               food.thing.OnlyHoverAndDontReceive(mouth);
    });
}

// What is held above a glass is poured in there. Whoever holds it doesn't drink from the pot, and others only
// where the finger is at their mouth.
bool IsForAGlass(const Held& drink, const Socket& mouth) {
    if (!mouth.IsFor("CHARACTER_MOUTH")) return false;
    const Draggable* owner = GetOwnerOf(mouth);
    const Collider2D* reach = mouth.zone ? mouth.zone->zoneCollider.Get() : nullptr;
    const bool isAtMouth = reach && reach->OverlapPoint(drink.GetFinger());
    return drink.Touches<Socket>([&](Socket& rim, Collider2D&) {
        return rim.IsFor("CONTAINER_GLASS") && rim.CanReceive(drink.thing, &drink.stay) &&
               (!isAtMouth || IsRatherForGlass(rim, mouth, drink.GetFinger()) ||
                (owner && rim.GetTransform().IsChildOf(owner->GetTransform())));
    });
}

// What is let go over somebody isn't meant for the shelf or the bin behind them. But whoever left a bite on
// the table eats the next thing, too, and mum at the bedside keeps nobody up.
bool IsBehindSomebody(const Held& held, Socket& place) {
    return !place.IsBed() && held.Touches<Draggable>([&](const Draggable& other, Collider2D&) {
        auto* handler = other.GetComponent<SocketHandlerBase>();
        return handler && !handler->OnlyHoverAndDontReceive(place) &&
               StandsBefore(other, place, *held.drag.draggable);
    });
}

// What is hung up above somebody's head isn't given to them.
bool IsAtHook(const Held& held) {
    const Rect look = held.drag.draggable->draggableCollider->GetBounds();
    const Vector2 top{look.Center().x, look.Max().y};
    return held.Touches<Socket>([&](Socket& hook, Collider2D&) {
        return hook.IsHook() && hook.CanReceive(held.thing, &held.stay) && !IsBehindSomebody(held, hook) &&
               (top - Vector2(hook.GetTransform().GetPosition())).Length() < AtHook;
    });
}

// The same place of two people, or their hands.
bool AreAlike(const Socket& one, const Socket& other) {
    constexpr const char* AtHeads[] = {"CHARACTER_HAT",  "CHARACTER_FACE",  "CHARACTER_WIG",
                                       "CHARACTER_NECK", "CHARACTER_MOUTH", "CHARACTER_BODY"};
    return (one.IsHand() && other.IsHand()) ||
           std::ranges::any_of(AtHeads, [&](const char* use) { return one.IsFor(use) && other.IsFor(use); });
}

// Where two heads are close to each other, hats, glasses, food, soap and the like are for the one at which
// they are seen. A free hand takes also what the finger holds to the other, if that is full.
bool IsForNearerOne(const Held& held, const Socket& place) {
    const Vector2 at = place.IsHand() ? held.GetFinger() : Vector2(held.thing.GetTransform().GetPosition());
    const auto distanceTo = [&](const Socket& other) {
        return (Vector2(other.GetTransform().GetPosition()) - at).Length();
    };
    return held.Touches<Socket>([&](Socket& other, Collider2D&) {
        return AreAlike(other, place) && distanceTo(other) < distanceTo(place) &&
               other.CanReceive(held.thing, &held.stay) && !IsBehindSomebody(held, other);
    });
}

bool IsOnSeatOf(const Transform& furniture, const Transform* part) {
    for (; part; part = part->GetParent())
        if (const auto* seat = part->GetComponent<Socket>();
            seat && seat->IsSeat() && part->GetParent() == &furniture)
            return true;
    return false;
}

// Whoever sits in it puts on what is held to them, or gets it into the bucket in their hand. Their lap, or
// the log beside them, gets the rest.
bool IsForWhoSitsThere(const Held& held, const Socket& place) {
    const Transform* furniture = place.GetTransform().GetParent();
    return furniture && held.Touches<Socket>([&](Socket& worn, Collider2D&) {
        return IsOnSeatOf(*furniture, worn.GetTransform().GetParent()) && !worn.IsHand() &&
               worn.CanReceive(held.thing, &held.stay, &held.drag) &&
               !held.thing.OnlyHoverAndDontReceive(worn);
    });
}

// Of whoever has the other hand full.
bool IsHeldToChest(const Held& held, const Socket& hand, const Draggable* owner) {
    if (!hand.IsHand() || !owner || !owner->draggableCollider) return false;
    const Rect body = owner->draggableCollider->GetBounds();
    return body.Contains(held.GetFinger()) && held.GetFinger().y > body.y + body.height * Waist &&
           std::ranges::any_of(owner->GetGameObject().GetComponentsInChildren<Socket>(),
                               [](const Socket* other) { return other->IsHand() && other->IsFull(); });
}

bool IsBag(const Socket& socket) { return socket.IsFor("CONTAINER_BAG"); }
// A dummy's head is only a knob, above which a wig hangs. Shampoo is for all the hair.
bool IsWorn(Socket& socket, DraggableSocketHandler& thing) {
    if (socket.IsFor("CHARACTER_WIG")) return GetOwnerOf(socket) && !thing.OnlyHoverAndDontReceive(socket);
    return socket.IsFor("CHARACTER_OUTFIT") || socket.IsFor("CHARACTER_NECK");
}

// What is put down beside somebody or a bucket, or hung up above them, touches them, too. They get what the
// finger, or the middle of the thing, is at, and a bag what would fall into it. A finger over a bag fills
// that, whoever stands behind.
bool IsHeldTo(const Held& held, Socket& place, std::vector<Collider2D*> reach) {
    const Draggable &thing = *held.drag.draggable, *owner = GetOwnerOf(place);
    if (IsWorn(place, held.thing) && owner && owner->draggableCollider)
        reach.push_back(owner->draggableCollider);
    const auto isInReach = [&](Vector2 point) {
        return std::ranges::any_of(reach, [&](Collider2D* near) { return near->OverlapPoint(point); });
    };
    if (isInReach(held.GetFinger()) || IsHeldToChest(held, place, owner)) return true;
    if (const Collider2D* outline = thing.draggableCollider) {
        const Vector2 middle = outline->GetBounds().Center();
        const bool isAbove = IsBag(place) && isInReach({middle.x, thing.GetLowestPoint()});
        if (!isInReach(middle) && !isAbove) return false;
    }
    return !place.IsHand() || !held.Touches<Socket>([&](Socket& inside, Collider2D& opening) {
        return IsBag(inside) && opening.OverlapPoint(held.GetFinger()) &&
               inside.GetGameObject().GetComponentInParent<Draggable>() &&
               inside.CanReceive(held.thing, &held.stay);
    });
}

// What a hand took behind somebody else, or under water, would seem to be lost. It is raised as it takes it.
bool IsHidden(const Socket& hand, const Draggable& thing) {
    const Draggable* owner = GetOwnerOf(hand);
    const Transform* arm = hand.GetTransform().GetParent();
    return owner && arm && IsCovered(*owner, arm->TransformPoint(RaisedHand), thing);
}

// Such as the nest up in a tree, while the view is on the lawn, or somebody's seat beyond the edge, where the
// room is to slide on.
bool IsOutOfView(const Socket& place) {
    const Camera* camera = Camera::GetMain();
    if (!camera) return false;
    const Rect view = camera->GetView();
    const Vector2 at = place.GetTransform().GetPosition();
    return at.y > view.Max().y || (place.maxAcceptedItems == 1 && (at.x < view.x || at.x > view.Max().x));
}

// What is brought to whoever sits there is for them, and pushes them off no seat.
bool IsTakenByWhoSits(const Socket& place, const DraggableSocketHandler& thing) {
    const auto isPerson = [](const SocketHandlerBase* sitter) {
        const auto* handler = dynamic_cast<const DraggableSocketHandler*>(sitter);
        return handler && handler->HasTag("area_character", false);
    };
    return place.IsFull() && !isPerson(&thing) && std::ranges::any_of(place.elements, isPerson);
}

}  // namespace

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
    // What hangs from a hook above somebody's head is seen there.
    const Vector2 seen{look.Center().x, place.IsHook() ? look.Max().y : look.Center().y};
    return height > look.height && other.draggableCollider->OverlapPoint(seen);
}

bool IsMeant(Socket& place, DraggableSocketHandler& thing, const std::vector<Collider2D*>& reach,
             const ZoneEventData& stay, const DraggableEventData& drag) {
    const Held held{thing, stay, drag};
    if (IsTakenByWhoSits(place, thing) || IsOutOfView(place) || IsBehindSomebody(held, place)) return false;
    if (IsForAMouth(held, place) || IsForAGlass(held, place)) return false;
    if (IsForNearerOne(held, place) || IsForWhoSitsThere(held, place)) return false;
    const bool isTaken = place.IsHand() || place.IsFor("CHARACTER_NECK") || place.IsFor("CHARACTER_OUTFIT");
    if (isTaken && IsAtHook(held)) return false;
    const bool isPrecise = place.IsHand() || IsBag(place) || IsWorn(place, thing);
    if (isPrecise && !IsHeldTo(held, place, reach)) return false;
    return !place.IsHand() || !IsHidden(place, *drag.draggable);
}

bool IsHungUp(DraggableSocketHandler& thing, const ZoneEventData& drop, const DraggableEventData& drag) {
    return IsAtHook({thing, drop, drag});
}
