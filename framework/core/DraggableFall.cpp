#include "framework/core/Draggable.h"

#include <limits>

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/ColliderMaterialEntity.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/core/DropPlace.h"
#include "framework/core/Holding.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/Socket.h"
#include "framework/rooms/Room.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/ComponentExtensions.h"

constexpr Vector2 Up{0, 1}, Down{0, -1};
constexpr float Touch = 0.05f;      // what is so near the surface stands on it
constexpr float EdgeDepth = 0.5f;   // of a table, as it is drawn below its top
constexpr float EdgeReach = 0.65f;  // of a table's height: what is held lower stands before it
constexpr float PlacedVolume = 0.3f, PlacedDropVolume = 0.2f;
constexpr float ThrowThreshold = 0.2f;
constexpr float ThrowForce = 250, MaxThrowForce = 500;

// Where the body belongs

void SetWithinReach(const Component& thing, bool isWithinReach) {
    if (auto* body = thing.GetComponent<Rigidbody2D>()) body->SetSimulated(isWithinReach);
}

void Draggable::SetBody(BodyState state) {
    EndFall();
    bodyState = state;
    Rigidbody2D* body = draggableRigidbody2D;
    if (!body) return;
    body->SetBodyType(state == BodyState::Loose ? BodyType::Dynamic : BodyType::Kinematic);
    body->SetVelocity({});
    body->SetSimulated(state == BodyState::Loose || state == BodyState::Resting);
}

bool Draggable::MovesByItself() const {
    return draggableRigidbody2D && draggableRigidbody2D->GetBodyType() == BodyType::Dynamic;
}

// In a socket or on a surface, and not only above it, where a pile was or somebody who held it.
bool Draggable::HasPlace() const {
    for (const Transform* holder = GetTransform().GetParent(); holder; holder = holder->GetParent()) {
        if (holder->GetComponent<Socket>()) return true;
        if (auto* surface = holder->GetComponent<PlacementCollider>()) {
            const Collider2D* ground = surface->GetEventCollider();
            const bool takesNothingMore = ground && !ground->IsEnabled();  // but it keeps what it has
            return !supportCollider || takesNothingMore || IsHeldUp();
        }
    }
    return false;
}

// By the surface that it belongs to: the floor behind a table holds nothing above that.
bool Draggable::IsHeldUp() const {
    const auto belongsTo = [this](const Collider2D& ground) {
        return SurfaceOf(ground) && GetTransform().IsChildOf(ground.GetTransform());
    };
    const auto isInFloor = [&](const Collider2D* floor) { return floor->IsTrigger() && belongsTo(*floor); };
    const auto isOnTable = [&](const RayHit2D& below) {
        return belongsTo(*below.collider) && below.collider->GetBounds().Max().y < GetLowestPoint() + Touch;
    };
    const auto all = QueryFilter::CollidingWith(*supportCollider);
    const auto solids = QueryFilter::CollidingWith(*supportCollider, false);
    return std::ranges::any_of(Physics2D::OverlapCollider(*supportCollider, all), isInFloor) ||
           std::ranges::any_of(Physics2D::CastCollider(*supportCollider, Down, solids, Touch), isOnTable);
}

// Nobody has it, unless a finger does. A socket that let go of it may still be its parent.
bool Draggable::HangsInTheAir() const {
    if (bodyState != BodyState::Resting || ignoreGravity) return false;
    const Transform* parent = GetTransform().GetParent();
    const auto* handler = GetComponent<SocketHandlerBase>();
    const bool wasLetGo = handler && !handler->InSocket() && parent && parent->GetComponent<Socket>();
    const GameObject& object = GetGameObject();
    return wasLetGo || !(object.GetComponentInParent<PlacementCollider>(true) ||
                         object.GetComponentInParent<Socket>(true));
}

// All that has no place yet falls.
void Draggable::SetInitialPlacement() {
    const bool hasPlace = HasPlace();
    if (!hasPlace && !ignoreGravity) return BeginFall();
    if (!hasPlace || !draggableRigidbody2D) return;
    if (IsFalling()) return Rest();                          // it was let go before its first frame
    draggableRigidbody2D->SetBodyType(BodyType::Kinematic);  // but a socket may have switched it off
    draggableRigidbody2D->SetVelocity({});
}

// Let go

// Only an upward flick throws.
static bool IsThrow(Vector2 delta) { return delta.Length() > ThrowThreshold && delta.y > 0; }

void Draggable::PlaceOrDrop(Vector2 finger) {
    if (const Collider2D* table = IsThrow(smoothedDelta) ? nullptr : TestEdge(finger)) StandOn(*table);
    PlacementCollider* surface = TestPlaced();
    auto over = IBlockerExtensions::GetSortedBlockers<Draggable>(GetBlockersUnderMe(finger).blockers);
    std::erase_if(over, [this](Draggable* other) {
        return other->GetTransform().IsChildOf(GetTransform()) || IsBeside(*this, *other) ||
               LooksOver(*this, GetWearerOf(*other));
    });
    if (surface && over.empty() && !IsBeforePlace(*this) && !HidesAFace()) return Place(*surface);
    Drop(std::move(over));
}

// Into a place right below, or else down past whatever is behind those whom it is over.
void Draggable::Drop(std::vector<Draggable*> over) {
    const auto onTheWay =
        Physics2D::CastCollider(*supportCollider, Down, QueryFilter::CollidingWith(*supportCollider, false));
    const auto ground = std::ranges::find_if(onTheWay, [&](auto& hit) { return SurfaceOf(*hit.collider); });
    const bool hasGround = ground != onTheWay.end();
    if (over.empty() && hasGround) over = FindWhoHides(*this, *ground);
    std::vector<Collider2D*> behind;  // such as the table behind somebody
    if (!over.empty()) {
        // What they wear is as far in front as they are. What they hold may reach over the table beside them.
        const Draggable& before = GetWearerOf(*over[0]);
        auto* zone = before.GetComponent<Zone>();
        behind = zone ? GetCollidersToIgnore(*zone, 10, "L_FLOOR") : GetFloorsBehind(before);
    }
    if (behind.empty() && !IsThrow(smoothedDelta)) {
        Socket* place = FindPlaceBelow(*this, hasGround ? ground->point.y : 0, over);
        if (place && place->TryToReceive(*GetComponent<SocketHandlerBase>())) return;
    }
    SetBody(BodyState::Loose);
    Throw();
    droppedInAir();
    if (bodyState == BodyState::Loose) BeginFall(behind);  // unless somebody caught it
}

void Draggable::Throw() {
    isThrown = IsThrow(smoothedDelta);
    if (!isThrown) return;
    const float force = std::min(smoothedDelta.Length() * ThrowForce, MaxThrowForce);
    draggableRigidbody2D->AddForce(smoothedDelta.Normalized() * force);
    smoothedDelta = {};
}

// Put down

// Whoever is too tall for a high place would lose their head to the upper edge of the room.
bool Draggable::HasHeadroom(const Collider2D& surface) const {
    const Room* room = GetCurrentRoom();
    if (!room || room->LeftLimit >= room->RightLimit || !draggableCollider || surface.IsTrigger())
        return true;
    const float height = draggableCollider->GetBounds().Max().y - GetLowestPoint();
    return surface.GetBounds().Max().y + height <= room->UpperLimit;
}

// The surface that the collider belongs to, when it can hold this object. Nothing stands on what it carries,
// and the surface of a place is only for what the place takes: nobody walks on water.
PlacementCollider* Draggable::SurfaceOf(const Collider2D& collider) const {
    auto* surface = collider.GetComponent<PlacementCollider>();
    if (!surface || surface->GetTransform().IsChildOf(GetTransform()) ||
        !surface->CanHoldCollider(supportCollider) || !HasHeadroom(collider))
        return nullptr;
    Socket* place = GetSocketOfSurface(*surface);
    auto* handler = place ? GetComponent<SocketHandlerBase>() : nullptr;
    return !handler || place->CanReceive(*handler) ? surface : nullptr;
}

// The table at whose edge the finger is. What is held there by its middle has its foot lower than that, but
// not so low that it stands before the table.
const Collider2D* Draggable::TestEdge(Vector2 finger) const {
    for (const RayHit2D& hit :
         Physics2D::CastCollider(*supportCollider, Up, QueryFilter::CollidingWith(*supportCollider, false))) {
        const auto* table = hit.collider->GetComponent<SpriteRenderer>();
        const float top = hit.collider->GetBounds().Max().y;
        if (!table || GetLowestPoint() < std::lerp(top, table->GetBounds().y, EdgeReach)) continue;
        if (std::abs(finger.y - top) < EdgeDepth && SurfaceOf(*hit.collider)) return hit.collider;
    }
    return nullptr;
}

// What flies past may have touched only its side.
void Draggable::StandOn(const Collider2D& ground) {
    const Rect surface = ground.GetBounds();
    const float middle = supportCollider->GetBounds().Center().x;
    const float margin = GetMargin(*this, surface);
    Vector2 position = GetTransform().GetPosition();
    position.x += std::clamp(middle, surface.x + margin, surface.Max().x - margin) - middle;
    position.y += surface.Max().y + ground.GetEdgeRadius() - GetLowestPoint();
    GetTransform().SetPosition(position);
}

// Where two strips of the floor meet, it stands on that of its foot.
PlacementCollider* Draggable::TestPlaced() const {
    if (!supportCollider) return nullptr;
    PlacementCollider* lowest = nullptr;
    float base = std::numeric_limits<float>::infinity();
    for (Collider2D* touched :
         Physics2D::OverlapCollider(*supportCollider, QueryFilter::CollidingWith(*supportCollider))) {
        PlacementCollider* surface = touched->IsTrigger() ? SurfaceOf(*touched) : nullptr;
        if (!surface || touched->GetBounds().y >= base) continue;
        lowest = surface;
        base = touched->GetBounds().y;
    }
    return lowest;
}

void Draggable::Place(PlacementCollider& surface) {
    Rest();
    isThrown = false;
    // Before the front edge of the floor, the picture's lower edge would cut off its foot.
    const Collider2D* ground = surface.GetEventCollider();
    const float below = ground && ground->IsTrigger() ? ground->GetBounds().y - GetLowestPoint() : 0;
    if (below > 0) SetYPosition(*this, GetTransform().GetPosition().y + below);
    GetTransform().SetParent(&surface.GetTransform());
    if (auto* material = surface.GetComponent<ColliderMaterialEntity>())
        material->TriggerPlaced(GetTransform(), this, PlacedVolume);
    PlayDropSound(&surface.GetTransform(), PlacedDropVolume, nullptr, false);
    placedOnGround(&surface);
}

// Let go before others

std::vector<Collider2D*> Draggable::GetCollidersToIgnore(const Zone& zone, float distance,
                                                         std::string_view layer) const {
    if (!supportCollider) return {};
    const float bottom = zone.zoneCollider ? GetPhysicsBounds(zone.GetGameObject()).y
                                           : CalculateBoundsFromRenderers(zone.GetGameObject()).Center().y;
    std::vector<Collider2D*> floors;
    for (const RayHit2D& hit :
         Physics2D::CastBox(supportCollider->GetTransform().GetPosition(), {0.5f, 0.5f}, 0, Down,
                            {.layers = Layers::Mask(layer), .triggers = false}, distance))
        if (hit.point.y >= bottom) floors.push_back(hit.collider);
    if (!floors.empty()) floors.pop_back();
    return floors;
}

// What stands in a place, as toys do in water, stands on its surface, too.
static bool StandsOn(const Draggable& thing, const Collider2D& surface) {
    const Socket* place = GetSocketOfSurface(surface);
    return thing.GetTransform().IsChildOf(place ? place->GetTransform() : surface.GetTransform());
}

// Who sits on a chair has it for themselves, but for toys on their lap that hide no face.
static bool IsTaken(const Collider2D& chair, const Draggable& sitter, const Draggable& newcomer) {
    const auto* handler = newcomer.GetComponent<DraggableSocketHandler>();
    const Socket* seat = GetSocketOf(sitter);
    if (!handler || !seat || !seat->IsSeat() || seat->GetTransform().GetParent() != &chair.GetTransform())
        return false;
    const auto face = GetFace(sitter);
    const float height = newcomer.draggableCollider ? newcomer.draggableCollider->GetBounds().height : 0;
    return handler->HasTag(seat->tags) || (face && chair.GetBounds().Max().y + height > face->Center().y);
}

// The floors under this one that the other stands before, but never the ground itself.
std::vector<Collider2D*> Draggable::GetFloorsBehind(const Draggable& other) const {
    if (!supportCollider) return {};
    const auto hits = Physics2D::CastBox(supportCollider->GetTransform().GetPosition(), {0.5f, 0.5f}, 0, Down,
                                         {.layers = Layers::Mask("L_FLOOR"), .triggers = false}, 10);
    std::vector<Collider2D*> floors;
    for (int index = 0; index + 1 < hits.size(); ++index)
        if (hits[index].point.y > other.GetLowestPoint() &&
            (!StandsOn(other, *hits[index].collider) || IsTaken(*hits[index].collider, other, *this)))
            floors.push_back(hits[index].collider);
    return floors;
}

// Falling

void Draggable::BeginFall(const std::vector<Collider2D*>& collidersToIgnore) {
    startFallPosition = GetTransform().GetPosition().y;
    RefreshColliders();
    if (IsFalling() || !IsActiveAndEnabled() || !draggableRigidbody2D || !supportCollider) return;
    if (IsInHand()) return SetBody(BodyState::Held);               // it falls when the finger lets go
    if (bodyState != BodyState::Loose) SetBody(BodyState::Loose);  // else a throw would lose its force
    bodyState = BodyState::Falling;
    for (Collider2D* collider : collidersToIgnore)
        if (collider) PassThrough(*collider);
    if (!FallStep()) Log::Info("<b>" + GetTypeName() + " no bottom collider for " + GetName() + "</b>");
    if (!fallRoutine.IsRunning()) fallRoutine = StartRoutine(*this, Fall());
}

// Contacts begin anew, so that what it stands in counts as touched.
void Draggable::RefreshColliders() {
    for (Collider2D* collider : {draggableCollider.Get(), supportCollider.Get()}) {
        if (!collider || !collider->IsEnabled()) continue;
        collider->SetEnabled(false);
        collider->SetEnabled(true);
    }
}

// What is thrown comes over other things in every frame. What landed may roll on, and off its surface.
Routine Draggable::Fall() {
    for (co_await NextFrame(); MovesByItself(); co_await NextFrame()) {
        if (IsFalling() && draggableRigidbody2D->IsAwake()) {
            FallStep();
        } else if (IsFalling()) {
            Rest();
        } else {
            StayInRoom();
            if (GetLowestPoint() <= 0) BeginFall();
        }
    }
}

// It belongs to what it will come down on. Below the ground, it is rescued onto the next surface above.
bool Draggable::FallStep() {
    StayInRoom();
    Collider2D* ground = TestFalling(Down);
    if (!ground || GetLowestPoint() <= 0) {
        if (Collider2D* above = TestFalling(Up)) {
            ground = above;
            StandOn(*above);
        }
    }
    if (ground && !GetTransform().IsChildOf(ground->GetTransform())) {
        GetTransform().SetParent(&ground->GetTransform());
        int highest = -1;
        for (Transform* child : ground->GetTransform().GetChildren())
            if (auto* group = child->GetComponent<SortingGroup>())
                highest = std::max(highest, group->sortingOrder);
        if (sortingGroup && highest >= 0) sortingGroup->sortingOrder = highest;
    }
    inAir();
    return ground;
}

// The nearest that can hold it. It passes all that can't.
Collider2D* Draggable::TestFalling(Vector2 direction) {
    Collider2D* ground = nullptr;
    for (const RayHit2D& hit : Physics2D::CastCollider(*supportCollider, direction,
                                                       QueryFilter::CollidingWith(*supportCollider, false))) {
        if (!SurfaceOf(*hit.collider)) {
            PassThrough(*hit.collider);
        } else if (!ground && !Physics2D::GetIgnoreCollision(*hit.collider, *supportCollider)) {
            ground = hit.collider;
        }
    }
    return ground;
}

void Draggable::PassThrough(Collider2D& collider) {
    if (Physics2D::GetIgnoreCollision(collider, *supportCollider)) return;
    Physics2D::IgnoreCollision(collider, *supportCollider);
    ignoredColliders.push_back(&collider);
}

// All of it stays in the room, but what is thrown may fly over it. From a view up a tree it falls all the
// way.
void Draggable::StayInRoom() {
    const Room* room = GetCurrentRoom();
    if (!room || room->LeftLimit >= room->RightLimit || !draggableCollider) return;
    const Rect look = draggableCollider->GetBounds();
    const Vector2 middle = look.Center();
    const Camera* camera = Camera::GetMain();
    const float highest = std::max(room->UpperLimit, camera ? camera->GetView().Max().y : 0);
    const float top = MovesByItself() ? std::numeric_limits<float>::infinity() : highest;
    const Vector2 inside{KeepViewInside(middle.x, look.width, room->LeftLimit, room->RightLimit),
                         KeepViewInside(middle.y, look.height, room->LowerLimit, top)};
    if (inside != middle) GetTransform().SetPosition(Vector2(GetTransform().GetPosition()) + inside - middle);
}

// Landing

// What falls onto the surface of a place is as good as put there, and whoever falls onto a chair sits down.
static Socket* FindPlace(const Collider2D& surface, SocketHandlerBase& thing) {
    if (Socket* place = GetSocketOfSurface(surface)) return place;
    const auto wayTo = [&](const Socket& seat) {
        return std::abs(seat.GetTransform().GetPosition().x - thing.GetTransform().GetPosition().x);
    };
    Socket* nearest = nullptr;
    for (const Transform* child : surface.GetTransform().GetChildren()) {
        auto* seat = child->GetComponent<Socket>();
        if (!seat || !seat->IsSeat() || !seat->CanReceive(thing)) continue;
        if (!nearest || wayTo(*seat) < wayTo(*nearest)) nearest = seat;
    }
    return nearest;
}

void Draggable::OnCollisionBegan(const Collision2D& collision) {
    Collider2D& ground = collision.collider;
    PlacementCollider* surface = SurfaceOf(ground);
    if (!MovesByItself() || !surface) return;
    PlayDropSound(&ground.GetTransform(), -1, nullptr, false);
    fellDown(collision);
    if (auto* handler = GetComponent<SocketHandlerBase>())
        if (Socket* place = FindPlace(ground, *handler)) place->TryToReceive(*handler);
    if (!MovesByItself()) return;  // somebody caught it
    GetTransform().SetParent(&ground.GetTransform());
    StandOn(ground);
    StayInRoom();
    surface->UpdateOrder(*this);  // by where it stands now, as it will be after a save
    StepIntoSight(*surface);
    EndFall();
    if (kinematicWhenDown) Rest();
}

void Draggable::EndFall() {
    if (!IsFalling()) return;
    bodyState = BodyState::Loose;
    for (Collider2D* collider : std::exchange(ignoredColliders, {}))
        if (collider && supportCollider) Physics2D::IgnoreCollision(*collider, *supportCollider, false);
    inAirEnd();
}

// What is taken out of its fall never came down on the ground that it belongs to already.
void Draggable::LeaveGround() {
    if (IsFalling()) GetTransform().SetParent(nullptr);
}
