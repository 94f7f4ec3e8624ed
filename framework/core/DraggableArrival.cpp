#include "engine/drawing/Camera.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/physics/Collider2D.h"
#include "framework/core/Draggable.h"
#include "framework/core/DropPlace.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/ShelfRow.h"
#include "framework/core/Socket.h"
#include "framework/items/Stove.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/SortingGroupExtensions.h"

constexpr float StepWidth = 0.25f;
constexpr float Nearness = 0.12f;     // as much more may be covered for each unit that it saves
constexpr float HidesAll = 0.5f;      // is added for whom it covers wholly: better a bit of two
constexpr float OtherSide = 0.6f;     // of a door: friends go there only when it is crowded here
constexpr float InDoorway = 3;        // who taps the door would take them back
constexpr float OutOfPicture = 1.5f;  // is worse than covered: nobody stays half outside for the near side
constexpr float Doorstep = 1;         // leaves room for what is held to whoever arrives
constexpr float OnDoorstep = 0.35f;   // what is too wide for the room between two doors stays on its side
constexpr float StepForward = 0.02f;
constexpr float StepAsideReach = 1.5f;  // farther off it would seem to be lost
constexpr float StepAsideSeconds = 0.2f;
constexpr float NearlyAll = 0.6f;  // of a thing's width and height, without its edges
constexpr float Apart = 0.05f;     // what stands beside another leaves its middle to be seen

namespace {

// A floor consists of several strips.
const GameObject* GetWholeOf(const GameObject* surface) {
    return surface && surface->GetParent() ? surface->GetParent() : surface;
}

// Whom an arrival would cover, the fires, and the doorways: back through a door goes only what comes to it.
// Nobody goes far off just because furniture stands behind, but for the face of who sits there.
class Neighbours {
public:
    Neighbours(const Draggable& arrival, const Collider2D& ground)
        : start(arrival.GetTransform().GetPosition().x) {
        const float floor = ground.GetBounds().Max().y;
        for (const Scene* scene : Scene::GetOpen()) {
            for (const Draggable* thing : FindComponents<Draggable>(scene, false)) {
                const GameObject* holder = thing->GetGameObject().GetParent();
                const bool isCarried = holder && holder->GetComponentInParent<Draggable>(true);
                const bool isElsewhere = holder && GetWholeOf(holder) != GetWholeOf(&ground.GetGameObject());
                if (const auto face = GetFace(*thing); face && thing != &arrival) bodies.push_back(*face);
                if (thing == &arrival || isCarried || isElsewhere || thing->IsInHand() ||
                    !thing->draggableCollider)
                    continue;
                Rect body = thing->draggableCollider->GetBounds();
                // Before whoever stands further in front than a fall ends, the arrival will stand, too.
                if (thing->IsFalling() || body.y < floor) body.y = floor;
                bodies.push_back(body);
            }
            for (const Stove* fire : FindComponents<Stove>(scene, false))
                if (const auto* hearth = fire->GetComponent<Collider2D>())
                    bodies.push_back(hearth->GetBounds());
            for (const RoomNavigator* exit : FindComponents<RoomNavigator>(scene, false))
                if (const auto* way = exit->GetComponent<Zone>(); way && way->zoneCollider) {
                    const Rect door = way->zoneCollider->GetBounds();
                    doorways.push_back(Rect::Between({door.x, floor}, door.Max()));
                }
        }
        const Camera* camera = Camera::GetMain();
        if (camera && camera->GetView().Contains({start, camera->GetView().Center().y}))
            view = camera->GetView();
    }

    // How badly the place lies, and how much it would cover of them all.
    float GetCrowding(const Rect& place) const {
        float crowding = 0;
        for (const Rect& doorway : doorways) {
            const float door = doorway.Center().x;
            if ((door < start) != (door < place.Center().x)) crowding = std::max(crowding, OtherSide);
            if (GetCoveredShare(doorway, place) > 0) crowding = InDoorway;
            const Rect doorstep = Rect::Around(doorway.Center(), doorway.Size() + Vector2{2 * Doorstep, 0});
            if (GetCoveredShare(doorstep, place) > 0) crowding = std::max(crowding, OnDoorstep);
        }
        for (const Rect& body : bodies) {
            const float covered = GetCoveredShare(body, place);
            crowding += covered + HidesAll * covered * covered;
        }
        if (view) {
            const float seen = GetCoveredShare(place, {view->x, place.y, view->width, place.height});
            crowding += OutOfPicture * (1 - seen);
        }
        return crowding;
    }

private:
    static float GetCoveredShare(const Rect& behind, const Rect& inFront) {
        const float covered = GetSharedArea(behind, inFront);
        return covered > 0 ? covered / (behind.width * behind.height) : 0;
    }

    float start;
    std::vector<Rect> bodies, doorways;
    std::optional<Rect> view;  // in which it arrives
};

}  // namespace

bool Draggable::HidesAFace() {
    const Vector2 middle = draggableCollider->GetBounds().Center();
    return std::ranges::any_of(GetBlockersUnderMe(middle).blockers, [this](const IBlocker* blocker) {
        const auto* sitter = dynamic_cast<const Draggable*>(blocker);
        const auto face = sitter ? GetFace(*sitter) : std::nullopt;
        return face && draggableCollider->OverlapPoint({face->Center().x, face->y + face->height / 4});
    });
}

// To the nearest place on the same ground where it covers nobody, or else the fewest.
void Draggable::Arrive(const std::vector<Collider2D*>& collidersToIgnore, float reach) {
    if (!roomManager) roomManager = ManagerRunner::Find<RoomManager>();  // it had no first frame yet
    BeginFall(collidersToIgnore);
    const Collider2D* ground = IsFalling() ? TestFalling({0, -1}) : nullptr;
    if (!ground || !draggableCollider) return;
    const Vector3 start = GetTransform().GetPosition();
    const float floor = ground->GetBounds().Max().y, fall = GetLowestPoint() - floor;
    const Neighbours neighbours(*this, *ground);
    float free = start.x, least = std::numeric_limits<float>::infinity();
    const int steps = static_cast<int>(2 * reach / StepWidth);  // to both sides in turn
    for (int step = 0; step <= steps; ++step) {
        const float way = StepWidth * static_cast<float>((step + 1) / 2);
        if (least <= Nearness * way) break;
        const float x = start.x + (step % 2 == 0 ? -way : way);
        GetTransform().SetPosition({x, start.y, start.z});
        StayInRoom();
        if (GetTransform().GetPosition().x != x || TestFalling({0, -1}) != ground) continue;
        Rect place = draggableCollider->GetBounds();
        place.y -= fall;
        const float crowding = neighbours.GetCrowding(place) + Nearness * way;
        if (crowding < least) {
            least = crowding;
            free = x;
        }
    }
    GetTransform().SetPosition({free, start.y, start.z});
}

// Once it has landed

// Of the whole pile, or of who has it in their hand.
static float GetFoot(const Draggable& thing) {
    float foot = thing.GetLowestPoint();
    for (const Transform* below = thing.GetTransform().GetParent(); below; below = below->GetParent())
        if (const auto* carrier = below->GetComponent<Draggable>()) foot = carrier->GetLowestPoint();
    return foot;
}

// Before all who cover its middle, but for those whom it looks over.
float Draggable::GetPlaceInSight() {
    const Vector2 middle = draggableCollider->GetBounds().Center();
    float place = GetLowestPoint();
    for (const Draggable* other :
         IBlockerExtensions::GetSortedBlockers<Draggable>(GetBlockersUnderMe(middle).blockers)) {
        const bool hidesIt = StandsThere(*other) && other->sortingGroup && !LooksOver(*this, *other) &&
                             other->draggableCollider->OverlapPoint(middle) &&
                             IsInFront(*other->sortingGroup, *sortingGroup);
        if (hidesIt) place = std::min(place, GetFoot(*other) - StepForward);
    }
    return place;
}

// Whoever stands before its place, too, is seen there. On a floor it hides others of its size only when it
// covers nearly all of them: small things don't keep anybody from their place.
static bool HidesAnother(const Draggable& thing, const PlacementCollider& surface, bool isFloor,
                         float place) {
    const float height = thing.draggableCollider->GetBounds().height;
    return std::ranges::any_of(surface.GetChildDraggables(), [&](const Draggable* other) {
        if (other == &thing || !StandsThere(*other)) return false;
        const Rect body = other->draggableCollider->GetBounds();
        if (!isFloor) return thing.draggableCollider->OverlapPoint(body.Center());
        if (body.height < height / 2 || GetFoot(*other) < place) return false;
        const Rect middle = Rect::Around(body.Center(), body.Size() * NearlyAll);
        return thing.draggableCollider->OverlapPoint({middle.x, middle.y}) &&
               thing.draggableCollider->OverlapPoint(middle.Max());
    });
}

// A table has one row only. What is let go there stays there, and moves those aside whom it would hide.
static void MakeRoom(Draggable& newcomer, const PlacementCollider& table, const Rect& surface) {
    std::vector<Draggable*> row = table.GetChildDraggables();
    std::erase_if(row, [&](const Draggable* thing) { return thing != &newcomer && !StandsThere(*thing); });
    const auto placeOf = [](const Draggable* thing) {
        return thing->draggableCollider->GetBounds().Center().x;
    };
    const auto widthOf = [](const Draggable* thing) { return thing->draggableCollider->GetBounds().width; };
    std::ranges::stable_sort(row, {}, placeOf);
    std::vector<float> places, gaps;
    for (const Draggable* thing : row) {
        if (!places.empty()) {
            const Draggable* before = row[places.size() - 1];
            const float half = std::max(widthOf(thing), widthOf(before)) / 2 + Apart;
            const bool isNew = thing == &newcomer || before == &newcomer;
            gaps.push_back(isNew ? half : std::min(half, placeOf(thing) - places.back()));
        }
        places.push_back(placeOf(thing));
    }
    const std::vector<float> before = places;
    const auto middle = std::ranges::find(row, &newcomer) - row.begin();
    for (auto i = middle; i-- > 0;) places[i] = std::min(places[i], places[i + 1] - gaps[i]);
    places = MoveApart(places, gaps, surface.x + GetMargin(*row.front(), surface),
                       surface.Max().x - GetMargin(*row.back(), surface));
    for (std::size_t i = 0; i < row.size(); ++i) {
        const Transform& thing = row[i]->GetTransform();
        const Vector2 goal = Vector2(thing.GetPosition()) + Vector2{places[i] - before[i], 0};
        if (places[i] != before[i])
            row[i]->TransformOffset(thing.GetParent()->InverseTransformPoint(goal), StepAsideSeconds);
    }
}

// Then nothing moves there: it could come before a face.
static bool IsSatOn(const PlacementCollider& surface) {
    return std::ranges::any_of(surface.GetTransform().GetChildren(), [](const Transform* child) {
        const auto* seat = child->GetComponent<Socket>();
        return seat && seat->IsSeat() && seat->Count() > 0;
    });
}

// A floor is deep, and falls end in its middle. What anybody covers there steps before them, be they small or
// seated: that takes it nowhere else. What hides all of another, or the face of who sits there, stands beside
// them.
void Draggable::StepIntoSight(PlacementCollider& surface) {
    const Collider2D* ground = surface.GetEventCollider();
    if (!ground || !sortingGroup || !draggableCollider) return;
    const bool isFloor = ground->IsTrigger();
    const bool hidesAnother = HidesAnother(*this, surface, isFloor, GetPlaceInSight());
    if (!isFloor && hidesAnother && !IsSatOn(surface)) return MakeRoom(*this, surface, ground->GetBounds());
    if (hidesAnother || (isFloor && HidesAFace())) Arrive({}, StepAsideReach);
    if (!isFloor) return StandOn(*ground);
    const float base = GetLowestPoint(), place = GetPlaceInSight();
    if (place == base) return;
    const float height = GetTransform().GetPosition().y;
    SetYPosition(*this, height + place - base);
    PlacementCollider* strip = HasPlace() ? &surface : TestPlaced();  // the next one in front
    if (strip) {
        GetTransform().SetParent(&strip->GetTransform());
        strip->UpdateOrder(*this);
    } else {
        SetYPosition(*this, height);
    }
}
