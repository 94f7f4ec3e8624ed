#include "framework/core/MeantPlace.h"

#include <algorithm>
#include <span>

#include "engine/drawing/Camera.h"
#include "framework/core/Draggable.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/DropPlace.h"
#include "framework/core/FingerSearch.h"
#include "framework/core/Holding.h"
#include "framework/rooms/RoomNavigator.h"

constexpr float Waist = 0.3f;            // of a body's height: what is put down below stands before it
constexpr Vector2 RaisedHand{0, -0.3f};  // its height, seen from the arm
constexpr float AtHook = 0.5f;
constexpr float AtSide = 0.5f, SeenMouth = 0.3f;  // of the view

namespace {

// What a finger holds, with all that it touches.
struct Held {
    DraggableSocketHandler& thing;
    const ZoneEventData& stay;
    const DraggableEventData& drag;
    std::span<Collider2D* const> reach = {};  // what it touches of the place that is judged

    Vector2 GetFinger() const { return drag.worldPointerPosition; }
    bool IsOverPlace(Vector2 point) const {
        return std::ranges::any_of(reach, [&](Collider2D* near) { return near->OverlapPoint(point); });
    }
    bool Fits(Socket& place) const { return place.CanReceive(thing, &stay); }

    // `isWanted` gets also the collider that is touched.
    template <class T, class IsWanted>
    bool Touches(IsWanted isWanted) const {
        return std::ranges::any_of(stay.OverlapingColliders, [&](Collider2D* touched) {
            T* other = touched ? touched->GetComponent<T>() : nullptr;
            return other && isWanted(*other, *touched);
        });
    }
};

// What is brought to whoever sits there is for them, and pushes them off no seat.
bool IsTakenByWhoSits(const Held& held, Socket& place) {
    const auto isPerson = [](const SocketHandlerBase* sitter) {
        const auto* handler = dynamic_cast<const DraggableSocketHandler*>(sitter);
        return handler && handler->HasTag("area_character", false);
    };
    return place.IsFull() && !isPerson(&held.thing) && std::ranges::any_of(place.elements, isPerson);
}

// Where things are held for it.
Rect GetReach(const Socket& place) {
    const Collider2D* reach = place.zone ? place.zone->zoneCollider.Get() : nullptr;
    if (reach) return reach->GetBounds();
    const Vector2 there = place.GetTransform().GetPosition();
    return {there.x, there.y, 0, 0};
}

// Of where it takes things: a sling does so at its fork, and not at the foot of its post.
Vector2 GetMiddle(const Socket& place) { return GetReach(place).Center(); }

float WayToSide(const Rect& view, Vector2 from) { return std::min(from.x - view.x, view.Max().x - from.x); }

// Such as the nest up in a tree, while the view is on the lawn, or somebody's seat beyond the edge, where the
// room is to slide on.
bool IsOutOfView(const Held&, Socket& place) {
    const Camera* camera = Camera::GetMain();
    if (!camera) return false;
    const Rect view = camera->GetView();
    return place.GetTransform().GetPosition().y > view.Max().y ||
           (place.maxAcceptedItems == 1 && WayToSide(view, GetMiddle(place)) < 0);
}

// At the side of the view, food is on its way, and the room about to slide. Only who is seen there eats it,
// and only with the hand at their mouth.
bool IsCarriedPast(const Held& held, Socket& mouth) {
    const Camera* camera = Camera::GetMain();
    if (!camera || !mouth.IsFor("CHARACTER_MOUTH")) return false;
    const float way = WayToSide(camera->GetView(), mouth.GetTransform().GetPosition());
    return way < SeenMouth ||
           WayToSide(camera->GetView(), held.GetFinger()) < std::min(AtSide, way - SeenMouth);
}

// What is let go over somebody isn't meant for the shelf or the bin behind them. But food that lies before a
// mouth doesn't keep the next thing from it, nor does mum at the bedside keep anybody up.
bool IsBehindSomebody(const Held& held, Socket& place) {
    return !place.IsBed() && held.Touches<Draggable>([&](const Draggable& other, Collider2D&) {
        auto* handler = other.GetComponent<SocketHandlerBase>();
        return handler && !handler->OnlyHoverAndDontReceive(place) &&
               StandsBefore(other, place, *held.drag.draggable);
    });
}

float WayAside(const Socket& place, Vector2 finger) { return std::abs(GetMiddle(place).x - finger.x); }

// Somebody drinks from the pot that is held to their mouth, unless it is rather above a glass, or they have
// one in the hand. A bucket there is none.
bool IsRatherForGlass(const Socket& glass, Socket& mouth, Vector2 finger) {
    if (!glass.IsFor("CONTAINER_GLASS")) return false;
    const Draggable *vessel = GetOwnerOf(glass), *drinker = GetOwnerOf(mouth);
    if (!vessel || !drinker || !vessel->GetTransform().IsChildOf(drinker->GetTransform()))
        return WayAside(glass, finger) < WayAside(mouth, finger);
    auto* handler = vessel->GetComponent<SocketHandlerBase>();
    return handler && handler->OnlyHoverAndDontReceive(mouth);
}

// A finger at a mouth feeds somebody, whatever else is near. Only their own hands may have what is left, or
// the nest or the water in which they are.
bool IsForAMouth(const Held& food, Socket& socket) {
    return !socket.IsFor("CHARACTER_MOUTH") && food.Touches<Socket>([&](Socket& mouth, Collider2D& reach) {
        if (!mouth.IsFor("CHARACTER_MOUTH") || !reach.OverlapPoint(food.GetFinger())) return false;
        if (IsRatherForGlass(socket, mouth, food.GetFinger())) return false;
        const Draggable* eater = GetOwnerOf(mouth);
        const Transform& place = socket.GetTransform();
        const bool isTheirs =
            eater ? place.IsChildOf(eater->GetTransform()) || eater->GetTransform().IsChildOf(place)
                  : place.GetParent() && mouth.GetTransform().IsChildOf(*place.GetParent());
        return (!isTheirs || socket.IsFor("CONTAINER_GLASS")) && food.Fits(mouth) &&
               food.thing.OnlyHoverAndDontReceive(mouth);
    });
}

// A finger at a plate on the table, and not at the mouth above it, serves the food.
bool IsForAPlate(const Held& food, Socket& mouth) {
    return mouth.IsFor("CHARACTER_MOUTH") && !food.IsOverPlace(food.GetFinger()) &&
           food.Touches<Socket>([&](Socket& plate, Collider2D& reach) {
               const Draggable* owner = GetOwnerOf(plate);
               return plate.IsFor("KITCHEN_PLATE") && owner && !owner->IsInHand() &&
                      reach.OverlapPoint(food.GetFinger()) && food.Fits(plate);
           });
}

// What is held above a glass is poured in there. People drink from a pot where the finger is at their mouth.
bool IsForAGlass(const Held& drink, Socket& mouth) {
    if (!mouth.IsFor("CHARACTER_MOUTH")) return false;
    const bool isAtMouth = drink.IsOverPlace(drink.GetFinger());
    return drink.Touches<Socket>([&](Socket& rim, Collider2D&) {
        return rim.IsFor("CONTAINER_GLASS") && drink.Fits(rim) &&
               (!isAtMouth || IsRatherForGlass(rim, mouth, drink.GetFinger()));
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
bool IsForNearerOne(const Held& held, Socket& place) {
    const Vector2 at = place.IsHand() ? held.GetFinger() : Vector2(held.thing.GetTransform().GetPosition());
    const auto distanceTo = [&](const Socket& other) {
        return (Vector2(other.GetTransform().GetPosition()) - at).Length();
    };
    return held.Touches<Socket>([&](Socket& other, Collider2D&) {
        return AreAlike(other, place) && distanceTo(other) < distanceTo(place) && held.Fits(other) &&
               !IsBehindSomebody(held, other);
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
bool IsForWhoSitsThere(const Held& held, Socket& place) {
    const Transform* furniture = place.GetTransform().GetParent();
    return furniture && held.Touches<Socket>([&](Socket& worn, Collider2D&) {
        return IsOnSeatOf(*furniture, worn.GetTransform().GetParent()) && !worn.IsHand() &&
               worn.CanReceive(held.thing, &held.stay, &held.drag) &&
               !held.thing.OnlyHoverAndDontReceive(worn);
    });
}

bool IsAtHook(const Held& held) {
    const Rect look = held.drag.draggable->draggableCollider->GetBounds();
    const Vector2 top{look.Center().x, look.Max().y};
    return held.Touches<Socket>([&](Socket& hook, Collider2D&) {
        return hook.IsHook() && held.Fits(hook) && !IsBehindSomebody(held, hook) &&
               (top - Vector2(hook.GetTransform().GetPosition())).Length() < AtHook;
    });
}

// Who has a hat on, or glasses, holds the next ones, where the finger is at a hand.
bool IsForTheirHand(const Held& held, Socket& worn) {
    const bool isTried = worn.IsFor("CHARACTER_HAT") || worn.IsFor("CHARACTER_FACE");
    return isTried && worn.IsFull() && held.Touches<Socket>([&](Socket& hand, Collider2D& reach) {
        return hand.IsHand() && GetOwnerOf(hand) == GetOwnerOf(worn) &&
               reach.OverlapPoint(held.GetFinger()) && held.Fits(hand);
    });
}

// What is hung up above somebody's head isn't given to them.
bool IsForAHook(const Held& held, Socket& place) {
    const bool isTheirs = place.IsHand() || place.IsFor("CHARACTER_NECK") || place.IsFor("CHARACTER_OUTFIT");
    return isTheirs && IsAtHook(held);
}

// What is on a door's sign is to go in there, and not to fall into a bowl below.
bool IsForADoor(const Held& held, Socket& place) {
    const Draggable* vessel = place.IsStand() ? GetOwnerOf(place) : nullptr;
    return vessel && vessel->draggableCollider &&
           held.drag.draggable->GetLowestPoint() > vessel->draggableCollider->GetBounds().Max().y &&
           held.Touches<RoomNavigator>(
               [&](const RoomNavigator& door, Collider2D&) { return door.IsOnSign(held.GetFinger()); });
}

bool IsBag(const Socket& socket) { return socket.IsFor("CONTAINER_BAG"); }

// A dummy's head is only a knob, above which a wig hangs. Shampoo is for all the hair.
bool IsWorn(const Held& held, Socket& place) {
    if (place.IsFor("CHARACTER_WIG")) return GetOwnerOf(place) && !held.thing.OnlyHoverAndDontReceive(place);
    return place.IsFor("CHARACTER_OUTFIT") || place.IsFor("CHARACTER_NECK");
}

// What is worn may be held anywhere to a body.
bool IsAt(Vector2 point, const Held& held, Socket& place) {
    const Draggable* wearer = IsWorn(held, place) ? GetOwnerOf(place) : nullptr;
    const Collider2D* body = wearer ? wearer->draggableCollider.Get() : nullptr;
    return (body && body->OverlapPoint(point)) || held.IsOverPlace(point);
}

// Of whoever has the other hand full, also where that is raised.
bool IsHeldToOtherHand(const Held& held, const Socket& hand) {
    const Draggable* owner = hand.IsHand() ? GetOwnerOf(hand) : nullptr;
    if (!owner || !owner->draggableCollider) return false;
    const Rect body = owner->draggableCollider->GetBounds();
    const Vector2 finger = held.GetFinger();
    const bool isAtChest = body.Contains(finger) && finger.y > body.y + body.height * Waist;
    return std::ranges::any_of(
        owner->GetGameObject().GetComponentsInChildren<Socket>(), [&](const Socket* other) {
            return other->IsHand() && other->IsFull() && (isAtChest || GetReach(*other).Contains(finger));
        });
}

bool IsFingerAt(const Held& held, Socket& place) {
    return IsAt(held.GetFinger(), held, place) || IsHeldToOtherHand(held, place);
}

// A finger over a bag fills that, whoever stands behind.
bool IsForABag(const Held& held, Socket& hand) {
    return hand.IsHand() && !IsFingerAt(held, hand) &&
           held.Touches<Socket>([&](Socket& bag, Collider2D& opening) {
               return IsBag(bag) && opening.OverlapPoint(held.GetFinger()) && GetOwnerOf(bag) &&
                      held.Fits(bag);
           });
}

// What is put down beside somebody or a bucket, or hung up above them, touches them, too. They get what the
// finger, or the middle of the thing, is at, and a bag what would fall into it.
bool IsOnlyTouched(const Held& held, Socket& place) {
    const Draggable& thing = *held.drag.draggable;
    const bool isPrecise = place.IsHand() || IsBag(place) || IsWorn(held, place);
    if (!isPrecise || !thing.draggableCollider || IsFingerAt(held, place)) return false;
    const Vector2 middle = thing.draggableCollider->GetBounds().Center();
    return !IsAt(middle, held, place) &&
           !(IsBag(place) && IsAt({middle.x, thing.GetLowestPoint()}, held, place));
}

// What a hand took behind somebody else, or under water, would seem to be lost. It is raised as it takes it.
bool IsHidden(const Held& held, Socket& hand) {
    const Draggable* owner = hand.IsHand() ? GetOwnerOf(hand) : nullptr;
    const Transform* arm = hand.GetTransform().GetParent();
    return owner && arm && IsCovered(*owner, arm->TransformPoint(RaisedHand), held.drag.draggable);
}

// What stood in the pan or the bowl that somebody holds would vanish behind their face. Food lies there.
bool IsBehindAFace(const Held& held, Socket& pan) {
    const Draggable* vessel = pan.HasTag("KITCHEN_PAN", true) ? GetOwnerOf(pan) : nullptr;
    return vessel && GetHolderOf(*vessel) && !held.thing.HasTag("CONSUME_FOOD", true);
}

// Why the child doesn't mean a place that would take the thing. Each rule is told above, in this order.
constexpr bool (*ReasonsAgainst[])(const Held&, Socket&) = {
    // Nobody means this one
    IsTakenByWhoSits, IsOutOfView, IsCarriedPast, IsBehindSomebody,
    // It is for another place that it touches
    IsForAMouth, IsForAPlate, IsForAGlass, IsForNearerOne, IsForWhoSitsThere, IsForTheirHand, IsForAHook,
    IsForADoor, IsForABag,
    // It isn't really held to this one, or would be lost there
    IsOnlyTouched, IsBehindAFace,
    IsHidden,  // the last, as it looks at every picture
};

}  // namespace

bool IsMeant(Socket& place, DraggableSocketHandler& thing, const std::vector<Collider2D*>& reach,
             const ZoneEventData& stay, const DraggableEventData& drag) {
    const Held held{thing, stay, drag, reach};
    return std::ranges::none_of(ReasonsAgainst, [&](auto* holds) { return holds(held, place); });
}
