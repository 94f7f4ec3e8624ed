#include "content/MakesRoom.h"

#include <algorithm>
#include <utility>

#include "engine/drawing/SortingGroup.h"
#include "engine/physics/Collider2D.h"
#include "engine/time/Calls.h"
#include "framework/characters/CharacterController.h"
#include "framework/core/Draggable.h"
#include "framework/core/Holding.h"
#include "serializer/WithoutSavedForm.h"

constexpr float MoveSeconds = 0.2f;
constexpr float BesideFace = 1.4f;
constexpr float BetweenFaces = 0.5f;  // from one toy to the next
constexpr float FaceSeen = 0.7f;      // of each of those who sit in a row
constexpr float FaceHeight = 0.9f;

void MakesRoom::Describe(Description<MakesRoom>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("width", &MakesRoom::width)
        .SceneOnly("apart", &MakesRoom::apart)
        .SceneOnly("isDeep", &MakesRoom::isDeep)
        .SceneOnly("neighbour", &MakesRoom::neighbour)
        .SceneOnly("pillow", &MakesRoom::pillow)
        .SceneOnly("farPillow", &MakesRoom::farPillow);
}

void MakesRoom::OnCreated() {
    Need<Socket>().shouldReceiveSocketHandler += {this, &MakesRoom::HasRoomFor};
    for (Socket* socket : {&Need<Socket>(), pillow.Get(), farPillow.Get()})
        if (socket) socket->onReceivedHandlerBase += {this, &MakesRoom::Socket_Changed};
    for (Socket* socket : {neighbour.Get(), pillow.Get(), farPillow.Get()})
        if (socket) socket->onRemovedHandlerBase += {this, &MakesRoom::Socket_Changed};
}

// A sleeper may have been called away from elsewhere. In a boat, all keep their seats.
void MakesRoom::OnFirstFrame() {
    if (neighbour || pillow || farPillow) MoveUp();
}

// Toys find their place between people, but another face would be hidden by theirs.
bool MakesRoom::HasRoomFor(SocketHandlerBase* newcomer, const ZoneEventData*, const DraggableEventData*) {
    const auto others = ListIn<CharacterController>(&Need<Socket>()).size();
    return !newcomer->GetComponent<CharacterController>() || static_cast<float>(others) * FaceSeen <= width;
}

// What somebody had in their hands may still be on its way to the place beside them.
void MakesRoom::Socket_Changed(Socket* socket, SocketHandlerBase* handler) {
    changed = handler ? handler->GetComponent<Draggable>() : nullptr;
    if (socket == pillow || socket == farPillow || neighbour) return MoveUpLater();
    MoveUpFor(changed);
}

void MakesRoom::MoveUpLater() { CallLater(this, &MakesRoom::MoveUp, 1.5f * MoveSeconds); }

// What a finger took from beside somebody may be for their mouth: they wait for it.
void MakesRoom::MoveUp() {
    if (changed && changed->IsInHand()) return MoveUpLater();
    MoveUpFor(nullptr);
}

// Between two faces, they crowd in the middle.
Stretch MakesRoom::GetRoom(std::size_t count) const {
    const auto faces = [this](const Ref<Socket>& where) {
        std::vector<float> places;
        for (const Transform* sleeper : ListIn<Transform>(where))
            places.push_back(GetTransform().InverseTransformPoint(sleeper->GetPosition()).x);
        return places;
    };
    float left = -width / 2, right = width / 2;
    for (const float face : faces(pillow)) left = std::max(left, face + BesideFace);
    for (const float face : faces(farPillow)) right = std::min(right, face - BesideFace);
    if (left > right) {
        const float middle = (left + right) / 2, crowd = BetweenFaces * (static_cast<float>(count) - 1);
        return {middle - crowd / 2, middle + crowd / 2};
    }
    return {std::min(left, width / 2 - apart / 2), right};  // or the first toy would hide the next
}

static bool HasOwnPlace(const Draggable* sitting) {
    const Socket* place = GetSocketOf(*sitting);
    return place && place->maxAcceptedItems == 1;
}

// With as many of the others on the left as on the right.
static void TakeMiddle(std::vector<Draggable*>& sitting, std::vector<Draggable*>::iterator one) {
    if (one == sitting.end()) return;
    const std::ptrdiff_t others = std::ssize(sitting) - 1;
    const auto middle = std::clamp(one - sitting.begin(), others / 2, (others + 1) / 2);
    Draggable* const moved = *one;
    sitting.erase(one);
    sitting.insert(sitting.begin() + middle, moved);
}

// In deep water, others swim above and below.
static bool IsLevelWith(const Draggable& one, const Draggable* newcomer) {
    if (!newcomer || !newcomer->draggableCollider || !one.draggableCollider) return true;
    const Rect body = one.draggableCollider->GetBounds(), other = newcomer->draggableCollider->GetBounds();
    return body.y < other.Max().y && other.y < body.Max().y;
}

static float PlaceOf(const Draggable* sitting) {
    return HasOwnPlace(sitting) ? 0 : sitting->GetTransform().GetLocalPosition().x;
}

// The tallest is the greatest, and of equals the one that lies in the middle already.
static std::pair<float, float> HeightAndPlace(const Draggable* toy) {
    return {toy->GetBodyBounds().height, -std::abs(PlaceOf(toy))};
}

// They keep their order, and get closer only where there is too little room for them. Whoever has a place for
// one stays as near its middle as the others let them.
std::vector<float> MakesRoom::SpreadOut(std::span<Draggable* const> row) const {
    std::vector<float> places;
    std::ranges::transform(row, std::back_inserter(places), PlaceOf);
    const std::vector<float> gaps(row.empty() ? 0 : row.size() - 1, apart);
    const auto [left, right] = GetRoom(row.size());
    std::vector<float> seats = MoveApart(places, gaps, left, right);
    if (const auto bather = std::ranges::find_if(row, HasOwnPlace); bather != row.end()) {
        const float way = -seats[bather - row.begin()];
        const float aside = std::max(std::min(way, right - seats.back()), left - seats.front());
        for (float& seat : seats) seat += aside;
    }
    return seats;
}

void MakesRoom::MoveUpFor(const Draggable* newcomer) {
    if (std::exchange(isMovingUp, true)) return;  // somebody who came at once with another
    // Another motion would end that of who is still on the way in.
    for (const Socket* place : {&Need<Socket>(), neighbour.Get()})
        for (const Ref<Draggable>& arriving : ListIn<Draggable>(place))
            if (arriving) arriving->CompleteReceivingTransforms();
    isMovingUp = false;
    if (changed != newcomer) newcomer = nullptr;  // all of them need room
    std::vector<Draggable*> sitting;
    for (const Socket* place : {&Need<Socket>(), neighbour.Get()})
        for (Draggable* draggable : ListIn<Draggable>(place))
            if (IsLevelWith(*draggable, newcomer)) sitting.push_back(draggable);
    std::ranges::stable_sort(sitting, {}, PlaceOf);
    TakeMiddle(sitting, std::ranges::find_if(sitting, HasOwnPlace));
    if (pillow && farPillow && pillow->Count() && farPillow->Count())  // or it would reach up to a face
        TakeMiddle(sitting, std::ranges::max_element(sitting, {}, HeightAndPlace));
    const auto needsPlace = [this](const Draggable* one) {
        return !isDeep || one->GetComponent<CharacterController>();
    };
    const auto toys = std::ranges::stable_partition(sitting, needsPlace);
    std::vector<float> seats = SpreadOut({sitting.begin(), toys.begin()});
    std::ranges::copy(SpreadOut(toys), std::back_inserter(seats));
    for (std::size_t i = 0; i < seats.size(); ++i) {
        const Vector3 seat = sitting[i]->GetTransform().GetLocalPosition();
        if (!sitting[i]->IsInHand() && seats[i] != seat.x)
            sitting[i]->TransformOffset({seats[i], seat.y}, MoveSeconds);
    }
    ShowAll(sitting, seats);
}

// Whoever is still seen best behind all the others goes there, or some would vanish in a crowd. Babies sit
// before grown-ups.
void MakesRoom::ShowAll(const std::vector<Draggable*>& sitting, const std::vector<float>& seats) {
    struct Seated {
        SortingGroup* group;
        Stretch place;
        float top;
    };
    std::vector<Seated> row;
    for (std::size_t i = 0; i < seats.size(); ++i)
        if (sitting[i]->sortingGroup && !sitting[i]->IsInHand()) {
            const Rect body = sitting[i]->GetBodyBounds();
            const float half = body.width / 2;
            row.push_back({sitting[i]->sortingGroup, {seats[i] - half, seats[i] + half}, body.Max().y});
        }
    const auto seenBehindOthers = [&](const Seated& one) {
        std::vector<Stretch> others;
        for (const Seated& other : row) {
            if (other.top > one.top + FaceHeight) return -1.f;  // whose face is seen above
            if (&other != &one && other.top > one.top - FaceHeight) others.push_back(other.place);
        }
        return GetSeen(one.place, others) / (one.place.second - one.place.first);
    };
    for (int order = 0; !row.empty(); ++order) {
        const auto last = std::ranges::max_element(row, {}, seenBehindOthers);
        last->group->sortingOrder = order;
        row.erase(last);
    }
}
