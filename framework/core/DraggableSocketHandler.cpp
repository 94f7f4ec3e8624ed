/*
 * Matches a draggable object with sockets by their tags, previews where it would land, and moves
 * it into and out of them. Hover calls choose one goal and drive the snapper. ReceivedBySocket
 * then sets place, turn and scale, at once or with tweens, and ReceivedBySocketEnd completes the
 * arrival. A press inside a socket notes the seat, and the object is either pulled out by Dragged
 * or put back by Released. Nearly all of this reads its effects from the entry that TagDataFor
 * finds, so the order of tagData matters, and an object has to leave with the same entry it came
 * in with.
 */
#include "framework/core/DraggableSocketHandler.h"

#include <ranges>

#include "engine/Log.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/physics/Layers.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/ColliderMaterialEntity.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/MeantPlace.h"
#include "framework/core/OtherHands.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/ShelfRow.h"
#include "framework/core/ZoneSocketDistributor.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/Physics2DExtensions.h"

using Effect = DraggableSocketHandler::EffectModule::Type;

constexpr float TurnDuration = 0.1f;      // upright again, once out of the socket
constexpr float TurnBackDuration = 0.2f;  // after an arrival that turns things upright
constexpr float PlacedVolume = 0.3f;
// Reaches from 1.3 left to 1.3 right of the socket, and from its height to 1.1 above it.
constexpr Rect OnSeat{-1.3f, 0, 2.6f, 1.1f};  // seen from its place
constexpr float DropReach = 2.5f;             // a child looks there for what was taken off or emptied out

void DraggableSocketHandler::EffectModule::Describe(Description<EffectModule>& type) {
    type.Saved("value", &EffectModule::value)
        .Saved("type", &EffectModule::type)
        .Saved("transform", &EffectModule::transform);
}

void DraggableSocketHandler::TagData::Describe(Description<TagData>& type) {
    type.Saved("tag", &TagData::tag)
        .Saved("effects", &TagData::effects)
        .Saved("hoverOnly", &TagData::hoverOnly)
        .Saved("enabled", &TagData::enabled);
}

void DraggableSocketHandler::Describe(Description<DraggableSocketHandler>& type) {
    using Self = DraggableSocketHandler;
    type.Extends<SocketHandlerBase>()
        .Saved("draggable", &Self::draggable)
        .Saved("tagData", &Self::tagData)
        .Saved("allowSnapPreview", &Self::allowSnapPreview)
        .Saved("snapModules", &Self::snapModules)
        .SavedLate("snapDisabled", &Self::snapDisabled)
        .Saved("snappedToSocket", &Self::snappedToSocket)
        .Saved("unsnappedFromSocket", &Self::unsnappedFromSocket)
        .Saved("originalDraggableColliderSize", &Self::originalDraggableColliderSize)
        .Saved("originalDraggableColliderOffset", &Self::originalDraggableColliderOffset)
        .Saved("originalSupportColliderOffset", &Self::originalSupportColliderOffset)
        .Saved("originalColliderChanged", &Self::originalColliderChanged)
        .Saved("originalColliderIsCircle", &Self::originalColliderIsCircle)
        .SceneOnly("snapper", &Self::snapper)
        .Designers("SetActiveTagData", &Self::SetActiveTagData)
        .Raises("onSnappedToSocket", &Self::onSnappedToSocket)
        .Raises("onUnsnappedFromSocket", &Self::onUnsnappedFromSocket);
}

void DraggableSocketHandler::OnCreated() {
    draggable = GetComponent<Draggable>();
    if (InSocket() && !GetTransform().IsChildOf(GetCurrentSocket()->GetTransform()))
        SetCurrentSocket(nullptr);  // that is where the original lies, of which this is a copy
    if (draggable) {
        draggable->onPointerDown += {this, &DraggableSocketHandler::Pressed};
        draggable->onPointerHold += {this, &DraggableSocketHandler::Held};
        draggable->onPointerDrag += {this, &DraggableSocketHandler::Dragged};
        draggable->onPointerUp += {this, &DraggableSocketHandler::Released};
        draggable->shouldMoveCamera += {this, &DraggableSocketHandler::LetRoomSlide};
        draggable->shouldTryToDoPlacement += {this, &DraggableSocketHandler::ShouldTryToDoPlacement};
        Collider2D* outline = draggable->draggableCollider;
        // A size that was measured once is kept. The outline may carry the size that
        // ResizeColliders gave it in a socket, and measuring it again would take that for the
        // original. A circle uses only x, as its radius.
        if (originalDraggableColliderSize.x < 0.01f && outline) {  // else a save knows better
            if (auto* circle = As<CircleCollider2D>(outline))
                originalDraggableColliderSize.x = circle->GetRadius();
            if (auto* box = As<BoxCollider2D>(outline)) originalDraggableColliderSize = box->GetSize();
            originalDraggableColliderOffset = outline->GetOffset();
            if (draggable->supportCollider)
                originalSupportColliderOffset = draggable->supportCollider->GetOffset();
        }
    }
    // Runs when the preview has come to rest. The anchor is the snapTransform of the socket, which
    // need not carry the Socket component itself, hence the check before the socket is told.
    snapper.OnLockEnd = [this](Transform& anchor) {
        snappedToSocket();
        onSnappedToSocket(&anchor);
        if (auto* socket = anchor.GetComponent<Socket>()) socket->SendSnapPreviewTarget(&GetTransform());
    };
    snapper.OnUnlock = [this](Transform& anchor) {
        unsnappedFromSocket();
        onUnsnappedFromSocket(&anchor);
    };
    if (GetTransform().GetChildren().empty()) return;
    Transform* picture = GetTransform().GetChildren().front();
    // The first child counts as the picture. A module that already names it keeps its own rate,
    // and the picture is not moved twice per step.
    if (std::ranges::find(snapModules, Ref<Transform>(picture), &SnapModule::transform) == snapModules.end())
        snapModules.push_back({picture, 1});
}

void DraggableSocketHandler::OnFirstFrame() {
    if (auto* input = ManagerRunner::Find<InputManager>())
        input->everythingLetGo += {this, &DraggableSocketHandler::CompletePreview};
}

// Tags

std::optional<Vector2> DraggableSocketHandler::TagData::GetEffectValue(Effect type) const {
    // The first effect of a type counts. No value and a value of zero are different answers: a
    // SnapOverride of {0, 0} still forces a preview, while none leaves that to the
    // allowSnapPreview flags.
    auto found = std::ranges::find(effects, type, &EffectModule::type);
    return found == effects.end() ? std::nullopt : std::optional(found->value);
}

const DraggableSocketHandler::TagData* DraggableSocketHandler::HasTag(const SocketTag* tag,
                                                                      bool includeDisabled) const {
    for (const TagData& data : tagData)
        if (IsSameTag(data.tag, tag) && (data.enabled || includeDisabled)) return &data;
    return nullptr;
}

const DraggableSocketHandler::TagData* DraggableSocketHandler::HasTag(std::string_view name,
                                                                      bool exactComparison) const {
    // Entries that are switched off count here as well, and an empty name matches nothing.
    for (const TagData& data : tagData)
        if (!name.empty() && HasName(data.tag, name, exactComparison)) return &data;
    return nullptr;
}

const DraggableSocketHandler::TagData* DraggableSocketHandler::HasTag(
    const Array<Ref<SocketTag>>& any) const {
    // The order of the given tags decides, not that of tagData as in TagDataFor. With several tags
    // in common the two may therefore find different entries.
    for (const SocketTag* tag : any)
        if (const TagData* data = HasTag(tag, true)) return data;
    return nullptr;
}

void DraggableSocketHandler::SetActiveTagData(SocketTag* tag, bool active) {
    for (TagData& data : tagData)
        if (IsSameTag(data.tag, tag)) {
            // Only the first entry with this tag is switched. A later one with the same tag keeps
            // its state.
            data.enabled = active;
            return;
        }
}

// All effects come from here, even when it is a later, enabled entry that lets the object in.
const DraggableSocketHandler::TagData* DraggableSocketHandler::TagDataFor(const Socket& socket) const {
    // If the first matching entry is off and has a Scale, and the second is on and has none, the
    // second lets the object in and the first still scales it.
    for (const TagData& data : tagData)
        if (socket.HasTag(data.tag.Get())) return &data;
    return nullptr;
}

// Is it welcome?

// A place takes things with its own colliders, or else its zone's. Of those, a drop goes to what it touches.
static std::vector<Collider2D*> GetReceivingColliders(const Socket& socket, const ZoneEventData* stay) {
    // Own colliders replace that of the zone, they don't add to it. Without stay nothing is sorted
    // out by touch.
    std::vector<Collider2D*> receiving(socket.colliders.begin(), socket.colliders.end());
    if (receiving.empty() && socket.zone) receiving = {socket.zone->zoneCollider};
    std::erase_if(receiving, [&](Collider2D* collider) { return stay && !stay->IsTouched(collider); });
    return receiving;
}

// Each test can only refuse, and the base class has the last word. An enabled entry has to fit
// first, then the fullness of the socket. What is touched, the restrictions and what the finger
// means are asked only when there is a stay, the last of them only with a drag as well.
bool DraggableSocketHandler::ShouldBeReceivedBySocket(Socket& socket, const ZoneEventData* stay,
                                                      const DraggableEventData* drag) {
    auto fits = [&](const TagData& data) { return data.enabled && socket.HasTag(data.tag.Get()); };
    if (std::ranges::none_of(tagData, fits)) return false;
    // Not null here: the entry that fitted above matches the socket too, so TagDataFor finds that
    // one or an earlier one.
    const TagData& data = *TagDataFor(socket);
    // A value of 0 refuses a full socket, and 1 refuses one that still has room. At exactly 0.5
    // neither test applies.
    if (auto ignore = data.GetEffectValue(Effect::IgnoreDetection)) {
        if (ignore->x < 0.5f && socket.IsFull()) return false;
        if (ignore->x > 0.5f && !socket.IsFull()) return false;
    }
    std::vector<Collider2D*> eligible;
    if (stay) {
        eligible = GetReceivingColliders(socket, stay);
        if (eligible.empty() || !FitsRestrictions(socket, eligible, drag)) return false;
        if (drag && !IsMeant(socket, *this, eligible, *stay, *drag)) return false;
    }
    // The value is used as a diameter: 2 searches 1 around the object, moved by DetectionOffset if
    // there is one. One of the eligible colliders has to be among those found, so being near some
    // other collider doesn't help.
    auto radius = data.GetEffectValue(Effect::DetectionRadius);
    if (radius && socket.receiveData.snapTransform) {
        Vector2 center = GetTransform().GetPosition();
        center += data.GetEffectValue(Effect::DetectionOffset).value_or(Vector2{});
        auto isEligible = [&](Collider2D* near) {
            return std::ranges::find(eligible, near) != eligible.end();
        };
        const auto near = FindAround(center, radius->x / 2, Layers::CastDefault, *this);
        if (std::ranges::none_of(near, isEligible)) return false;
    }
    return SocketHandlerBase::ShouldBeReceivedBySocket(socket, stay, drag);
}

// Whoever is let go with the finger on a seat, or hanging from it over the seat, means it, and not the floor
// before it. But those who stand before the sea, where any number swims, stay on the sand.
static bool IsOnSeat(const Socket& socket, Vector2 finger, float feet) {
    const Vector2 seat = socket.GetTransform().GetPosition();
    // The point between feet and finger that is closest to the middle of the seat area. With the
    // seat at height 0 that middle is 0.55: feet at -1 and finger at 2 give 0.55, which is on the
    // seat, but feet at 1.5 give 1.5, which is above it. The min keeps the lower bound below the
    // upper one when the feet are higher than the finger, as std::clamp requires.
    const float nearest = std::clamp(seat.y + OnSeat.height / 2, std::min(feet, finger.y), finger.y);
    const bool isSeat = socket.IsSeat() && socket.maxAcceptedItems > 0;
    return isSeat && OnSeat.Contains(Vector2{finger.x, nearest} - seat);
}

bool DraggableSocketHandler::FitsRestrictions(const Socket& socket, const std::vector<Collider2D*>& eligible,
                                              const DraggableEventData* drag) const {
    auto restricts =
        [flags = static_cast<int>(socket.receivingRestrictions)](Socket::ReceivingRestrictions flag) {
            return (flags & static_cast<int>(flag)) != 0;
        };
    Collider2D* outline = draggable ? draggable->draggableCollider.Get() : nullptr;
    if (!outline) return true;
    Vector2 held = GetTransform().GetPosition();
    if (socket.IsHook()) held.y = outline->GetBounds().Max().y;  // what hangs is held by its top
    // Being on the seat waives the two tests for lying inside, but not FitsInside.
    const bool isOnSeat = drag && IsOnSeat(socket, drag->worldPointerPosition, held.y);
    // One collider has to pass all the set restrictions by itself; two that pass one each are not
    // enough. FitsInside compares width with width and height with height, so an outline of 2 by 1
    // fits a room of 2 by 1, but not one of 1 by 2.
    return std::ranges::any_of(eligible, [&](Collider2D* place) {
        using enum Socket::ReceivingRestrictions;
        Vector2 size = outline->GetBounds().Size(), room = place->GetBounds().Size();
        if (restricts(PivotIsInside) && !isOnSeat && !place->OverlapPoint(held)) return false;
        if (restricts(ItemIsInside) && !isOnSeat && !IsInsideCollider(*outline, *place)) return false;
        return !restricts(FitsInside) || (size.x <= room.x && size.y <= room.y);
    });
}

bool DraggableSocketHandler::OnlyHoverAndDontReceive(Socket& socket) {
    // Uses the lookup by the socket's tags, so an entry that is switched off can still make a
    // socket hover-only.
    const TagData* data = HasTag(socket.tags);
    return data && data->hoverOnly;
}

// Where does it go?

static Collider2D* GetReceivingCollider(const Socket& socket, const ZoneEventData* stay) {
    const auto receiving = GetReceivingColliders(socket, stay);
    return receiving.empty() ? nullptr : receiving.front();
}

Vector2 DraggableSocketHandler::GetSnappingOffset(const ReceiveData& data, Collider2D* receiving,
                                                  Socket* socket) const {
    if (!draggable || !data.snapTransform) return {};
    // This only warns. The offset is still worked out below, with the null collider.
    for (const auto mode : {data.snapAxisX, data.snapAxisY})
        if (!receiving && ReceiveData::NeedsCollider(mode))
            Log::Warning(GetTypeName() + " you are trying to snap a draggable to a null receiving collider!");
    const Vector2 offset = data.GetSnappingOffset(*draggable, receiving);
    // The override is handed the computed offset and its answer replaces it. Without a socket, or
    // when the override is no longer alive, the computed one stands.
    const bool isOverridden = socket && overrideSnappingOffset && overrideSnappingOffset->IsAlive();
    return isOverridden ? (*overrideSnappingOffset)(socket, offset) : offset;
}

// Hovering

void DraggableSocketHandler::OnOverSocketEnter(Socket& socket, const ZoneEventData& stay,
                                               const DraggableEventData& drag) {
    // What lies in a socket already ignores the others, except those it only hovers over. Those it
    // ignores don't reach the base class either.
    if (InSocket() && !OnlyHoverAndDontReceive(socket)) return;
    const bool isBody = socket.IsFor("CHARACTER_WIG") || socket.HasTag("PET_BODY", true);
    if (isBody && OnlyHoverAndDontReceive(socket)) washed = &socket;
    SocketHandlerBase::OnOverSocketEnter(socket, stay, drag);
}

// All places that it hovers over tell, front to back. The first would get it.
void DraggableSocketHandler::OnOverSocketStay(Socket& socket, const ZoneEventData& stay,
                                              const DraggableEventData& drag) {
    // The exchange lets only the first call through until knowsGoal is cleared again. That call
    // picks the goal and takes the one step of the snapper; a step for each socket below the
    // object would make the glide faster where sockets overlap.
    if (!InSocket() && !std::exchange(knowsGoal, true)) {
        if (goal != &socket) SetGoal(&socket, &stay);
        snapper.Update();
    }
    SocketHandlerBase::OnOverSocketStay(socket, stay, drag);
}

void DraggableSocketHandler::OnOverSocketExit(Socket& socket, const ZoneEventData& stay,
                                              const DraggableEventData& drag) {
    if (goal == &socket) SetGoal(nullptr);
    if (washed == &socket) washed = nullptr;
    snapDisabled = false;
    SocketHandlerBase::OnOverSocketExit(socket, stay, drag);
}

void DraggableSocketHandler::SetGoal(Socket* socket, const ZoneEventData* stay) {
    // Comes first, because the snapper ignores a Lock while it is still locked and would stay with
    // the old anchor.
    snapper.Unlock();
    // ReceivedBySocketEnd switches the preview off. An object that is pulled out again has no goal
    // yet, so the flag survives here and the socket it just left shows no preview. Moving on from
    // one goal to another, or leaving a socket, brings the preview back.
    if (goal) snapDisabled = false;
    goal = socket;
    if (socket) ShowPreview(*socket, *stay);
}

// Only the picture glides there. What lies in a bucket would stay behind.
static bool CarriesBesidePicture(const Transform& carrier) {
    return std::ranges::any_of(carrier.GetChildren() | std::views::drop(1), [](const Transform* place) {
        return place->GetGameObject().GetComponentInChildren<Draggable>();
    });
}

void DraggableSocketHandler::ShowPreview(Socket& socket, const ZoneEventData& stay) {
    using enum ReceiveData::SnapAxisMode;
    const TagData* data = TagDataFor(socket);
    const ReceiveData& receive = socket.receiveData;
    if (!data || data->hoverOnly || snapDisabled || ZoneSocketDistributor::Distributes(socket)) return;
    // An override does two things: it shows the preview even where the flags forbid it, and it
    // serves as the offset in place of the computed one.
    auto chosen = data->GetEffectValue(Effect::SnapOverride);
    if (!chosen && !(allowSnapPreview && socket.allowSnapPreview)) return;
    if (CarriesBesidePicture(GetTransform())) return;
    if (socket.IsStand() && socket.Count() > 0) return;  // it would hide what stands there
    // An axis with None or InsideCollider stays with the finger. If that goes for both, there is
    // nothing to preview.
    snapper.snapX = receive.snapAxisX != None && receive.snapAxisX != InsideCollider;
    snapper.snapY = receive.snapAxisY != None && receive.snapAxisY != InsideCollider;
    if (!(snapper.snapX || snapper.snapY) || !receive.snapTransform) return;
    // Set before the first step, as the Update that follows in OnOverSocketStay uses it up.
    if (data->GetEffectValue(Effect::InstantSnap)) snapper.nextSnapIsInstant = true;
    Vector2 offset =
        chosen ? *chosen : GetSnappingOffset(receive, GetReceivingCollider(socket, &stay), &socket);
    // The snapper subtracts its offset, so the sign is turned: an anchor at 3 and an offset of 0.5
    // give 3 - (-0.5) = 3.5. GetPlaceIn starts from the same sum when nothing overrides it.
    snapper.Lock(snapModules, *receive.snapTransform, -offset);
}

// Going in

Vector2 DraggableSocketHandler::GetPlaceIn(Socket& socket, const ZoneEventData* stay, const ReceiveData& data,
                                           const TagData& effects) const {
    // The result is local to the socket. Without a snapTransform it is the Offset effect alone, or
    // the socket's own origin.
    Vector2 place = effects.GetEffectValue(Effect::Offset).value_or(Vector2{});
    if (data.snapTransform) {
        Collider2D* receiving = GetReceivingCollider(socket, stay);
        place += socket.GetTransform().InverseTransformPoint(
            data.snapTransform->GetPosition() + Vector3(GetSnappingOffset(data, receiving, &socket)));
        // The two corrections below ask for different modes of the x axis, so at most one of them
        // moves the object. The row is given the scale from the effects, because the object itself
        // is still at scale 1 when ReceivedBySocket asks.
        const bool isForThings = socket.IsStand() || socket.IsFor("CONTAINER_BAG");
        if (receiving && isForThings && data.snapAxisX == ReceiveData::SnapAxisMode::InsideCollider)
            place.x = GetPlaceBeside(*this, socket, place.x, receiving->GetBounds());
        if (receiving && socket.IsStand() && data.snapAxisX == ReceiveData::SnapAxisMode::PivotToSocket)
            place.x = GetPlaceInRow(*this, socket, place.x,
                                    effects.GetEffectValue(Effect::Scale).value_or(Vector2{1, 1}).x,
                                    receiving->GetBounds());
    }
    return place;
}

// What holds a tray makes it small: then also what is laid on it there.
Vector3 DraggableSocketHandler::GetScaleOfHolder(const Socket& socket) {
    // Anything but 1 needs three things: the socket belongs to a handler, that handler lies in a
    // socket itself, and its entry for that socket has a Scale.
    const auto* holder = socket.GetGameObject().GetComponentInParent<DraggableSocketHandler>(true);
    const Socket* place = holder ? holder->GetCurrentSocket() : nullptr;
    const TagData* effects = place ? holder->TagDataFor(*place) : nullptr;
    const bool isScaled = effects && effects->GetEffectValue(Effect::Scale);
    return isScaled ? holder->GetTransform().GetLocalScale() : Vector3{1, 1, 1};
}

void DraggableSocketHandler::ReceivedBySocket(Socket& socket, const ZoneEventData* stay,
                                              const ReceiveData& data) {
    if (!enabled || !draggable || !draggable->IsInPlay()) return;
    Transform& transform = GetTransform();
    draggable->CancelReceivingTransforms();
    draggable->Rest();
    transform.SetParent(nullptr);  // whoever gave it may be smaller
    transform.SetLocalScale({1, 1, 1});
    const TagData* effects = TagDataFor(socket);
    if (!effects) return;
    // Before GetPlaceIn, so that the offset is worked out for the object at scale 1 with the
    // colliders it will have in the socket.
    ResizeColliders(*effects, true);
    const Vector2 place = GetPlaceIn(socket, stay, data, *effects);
    const auto angle = effects->GetEffectValue(Effect::Rotation);
    const auto scale = effects->GetEffectValue(Effect::Scale);
    transform.SetParent(&socket.GetTransform());
    // An own Scale effect wins over that of the holder. Without one, a local scale of 2 after
    // SetParent becomes 1 on a holder at 0.5.
    if (!scale) transform.SetLocalScale(transform.GetLocalScale() * GetScaleOfHolder(socket));
    // Notes where the object is going, not where it is, since the tweens below have yet to run.
    // Released brings it there if it is let go without having been pulled out.
    if (draggable->IsInHand()) {  // and stays there until the finger pulls it out or lets go
        pressedIn = &socket;
        seatPosition = Vector3(place);
        seatAngle = angle ? angle->x : 0;
        seatScale = scale ? Vector3(*scale, 1) : Vector3{1, 1, 1};
    }
    // ReceiveDuration can only change a glide, not start one: with a snapDuration of 0.3 a value
    // of 0.6 makes it last 0.6, but with 0 the object arrives at once whatever the effect says.
    if (data.snapDuration > 0 && data.snapTransform) {
        const Vector2 duration =
            effects->GetEffectValue(Effect::ReceiveDuration).value_or(Vector2{data.snapDuration, 0});
        if (angle || socket.IsHand())  // the arm may still swing
            draggable->TransformRotate(angle ? angle->x : 0, duration.x).With(data.easeCurve);
        if (scale) draggable->TransformScale(*scale, duration.x).With(data.easeCurve);
        // This tween ends the arrival because it is the one that is started in every case; turn
        // and scale may be missing. By then the socket may be gone or the object may lie
        // elsewhere, so both are checked before the end is run.
        draggable->TransformOffset(place, duration.x)
            .With(data.easeCurve)
            .Then(this, [this, socket = Ref(&socket), data] {
                if (socket && socket.Get() == GetCurrentSocket()) ReceivedBySocketEnd(*socket, data);
            });
    } else {
        transform.SetLocalPosition(place);
        if (angle) transform.SetAngle(angle->x);
        if (scale) transform.SetLocalScale({*scale, 1});
        ReceivedBySocketEnd(socket, data);
    }
    // Told right away, even while the object still glides.
    if (auto* material = socket.GetComponent<ColliderMaterialEntity>())
        material->TriggerPlaced(transform, draggable, PlacedVolume * data.receiveVolume);
}

void DraggableSocketHandler::ReceivedBySocketEnd(Socket& socket, const ReceiveData& data) {
    SocketHandlerBase::ReceivedBySocket(socket, nullptr, socket.receiveData);
    AudioClip* sound = socket.receiveData.receiveSound;
    if (sound) draggable->muteNextDropsound = true;
    snapDisabled = true;
    // Both volumes count: 1 from the socket and 0.5 from this arrival give 0.5, and without a
    // sound of the socket's own 0.5 * 0.3 = 0.15.
    float volume = socket.receiveData.receiveVolume * data.receiveVolume;
    if (!sound) volume *= PlacedVolume;  // it is laid there, and doesn't fall
    draggable->PlayDropSound(&socket.GetTransform(), volume, sound, sound);
    if (data.snapRotation) draggable->TransformRotate(0, TurnBackDuration);
    // Comes last, so that listeners find the base class informed and the turn back already
    // started.
    socket.DispatchReceivedEvent(this);
}

void DraggableSocketHandler::ResizeColliders(const TagData& data, bool active) {
    originalColliderChanged = active;
    // Only what the entry has an effect for is touched. With a ColliderSize of {2, 1} and an
    // original of {1, 1}, going in sets {2, 1} and coming out sets {1, 1}; without that effect the
    // size is left alone both times. Coming out with another entry could therefore leave a changed
    // collider behind.
    auto pick = [&](Effect effect, Vector2 original) -> std::optional<Vector2> {
        auto value = data.GetEffectValue(effect);
        return value && !active ? original : value;
    };
    Collider2D* outline = draggable->draggableCollider;
    if (auto size = pick(Effect::ColliderSize, originalDraggableColliderSize)) {
        if (auto* circle = originalColliderIsCircle ? As<CircleCollider2D>(outline) : nullptr)
            circle->SetRadius(size->x);
        if (auto* box = originalColliderIsCircle ? nullptr : As<BoxCollider2D>(outline)) box->SetSize(*size);
    }
    if (auto offset = pick(Effect::ColliderOffset, originalDraggableColliderOffset); offset && outline)
        outline->SetOffset(*offset);
    if (auto offset = pick(Effect::SupportOffset, originalSupportColliderOffset);
        offset && draggable->supportCollider)
        draggable->supportCollider->SetOffset(*offset);
}

// Coming out

void DraggableSocketHandler::Pressed(const DownInputData&) {
    pressedIn = nullptr;
    if (!InSocket()) return;
    Transform& transform = GetTransform();
    // The press may come in the middle of a glide. If the object is at 0.8 on its way to 0,
    // completing the glide puts it at 0, which is noted as the seat, and then it goes back to 0.8
    // so that it doesn't jump away from the finger. Its scale and angle stay as they are on
    // arrival.
    const Vector3 position = transform.GetLocalPosition();
    draggable->CompleteReceivingTransforms();  // what still glides in has arrived before it is taken out
    seatPosition = transform.GetLocalPosition();
    seatScale = transform.GetLocalScale();
    seatAngle = transform.GetLocalAngle();
    if (!draggable->IsInHand()) return;    // whoever heard of the arrival ended the press
    transform.SetLocalPosition(position);  // it stays under the finger
    // Set only now. If a listener ended the press above, it stays null and a later release puts
    // nothing back.
    pressedIn = GetCurrentSocket();
}

void DraggableSocketHandler::Dragged(const DragInputData&) {
    if (!draggable->IsInHand()) return;  // the finger was given something else
    // When the socket refuses, the object stays in it and the next drag call asks again. Once it
    // is out, InSocket stops this from running a second time.
    if (!InSocket() || !GetCurrentSocket()->TryToRemove(*this, false)) return;
    draggable->HoldByBody();
    draggable->TransformRotate(0, TurnDuration);
    draggable->TransformScale({1, 1}, TurnDuration);
}

void DraggableSocketHandler::Released(const UpInputData&) {
    SetGoal(nullptr);  // a socket that was switched off meanwhile tells no exit
    // Goes on only when the object still lies in the socket where it was pressed, or which
    // received it while in the hand. After a successful pull, RemovedFromSocket has cleared
    // pressedIn.
    if (!pressedIn || pressedIn.Get() != GetCurrentSocket() || !draggable->IsInPlay()) return;
    // The parent has to be set before the tweens, since the seat values are local to the socket.
    GetTransform().SetParent(&pressedIn->GetTransform());  // it did not let go, and has the object back
    draggable->TransformOffset(seatPosition, TurnDuration);
    draggable->TransformRotate(seatAngle, TurnDuration);
    draggable->TransformScale(seatScale, TurnDuration);
    if (draggable->WasDragged()) pressedIn->UpdateSorting();
}

void DraggableSocketHandler::RemovingFromSocket(Socket&) {
    // A tween that was left running would go on pulling the object to a seat it no longer has.
    if (draggable) draggable->CancelReceivingTransforms();
}

void DraggableSocketHandler::RemovedFromSocket(Socket& socket, bool setNullParent) {
    pressedIn = nullptr;
    if (setNullParent) GetTransform().SetParent(nullptr);
    // The socket's tags lead to the entry that resized the colliders on the way in, so the same
    // effects are undone.
    const TagData* data = TagDataFor(socket);
    if (data && draggable) ResizeColliders(*data, false);
    SocketHandlerBase::RemovedFromSocket(socket, setNullParent);
}

static Collider2D* GetChairOf(const Draggable& wearer) {
    // The chair is the direct parent of the seat's object. Null if the wearer doesn't sit, or if
    // what they sit on has no PlacementCollider.
    const Socket* seat = GetSocketOf(wearer);
    const GameObject* chair = seat ? seat->GetGameObject().GetParent() : nullptr;
    auto* surface = chair ? chair->GetComponent<PlacementCollider>() : nullptr;
    return surface ? surface->GetEventCollider() : nullptr;
}

// What somebody takes off doesn't land on their chair, where it would cover them, nor behind them.
void DraggableSocketHandler::DropInFront(Zone* zone) {
    if (!draggable) return;
    // Upright and at full size before Arrive looks for a place, so that it lands in the shape it
    // will keep.
    draggable->CancelReceivingTransforms();
    GetTransform().SetAngle(0);
    GetTransform().SetLocalScale({1, 1, 1});
    std::vector<Collider2D*> passed;
    // If the zone belongs to somebody, the floors behind them and their chair are passed over. For
    // any other zone GetCollidersToIgnore chooses, and without a zone the list stays empty.
    if (const Draggable* wearer = zone ? GetOwnerOf(*zone) : nullptr) {
        passed = draggable->GetFloorsBehind(*wearer);
        passed.push_back(GetChairOf(*wearer));
    } else if (zone) {
        passed = draggable->GetCollidersToIgnore(*zone, 5, "L_FLOOR");
    }
    draggable->Arrive(passed, DropReach);
}

// What is knocked off falls from where it stood.
bool DraggableSocketHandler::DiscardFromCurrentSocket() {
    // Read in world coordinates before the removal, which may change the parent and move the
    // object. If the socket refuses, nothing is set; what lies in no socket counts as discarded.
    const Vector3 place = GetTransform().GetPosition();
    if (InSocket() && !GetCurrentSocket()->TryToRemove(*this, true)) return false;
    GetTransform().SetPosition(place);
    return true;
}
