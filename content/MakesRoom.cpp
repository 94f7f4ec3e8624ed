#include "content/MakesRoom.h"

#include <algorithm>

#include "engine/drawing/SortingGroup.h"
#include "engine/time/Calls.h"
#include "framework/core/Draggable.h"
#include "framework/core/ShelfRow.h"
#include "serializer/WithoutSavedForm.h"

constexpr float MoveSeconds = 0.2f;
constexpr float BesideFace = 1.4f;

void MakesRoom::Describe(Description<MakesRoom>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("width", &MakesRoom::width)
        .SceneOnly("apart", &MakesRoom::apart)
        .SceneOnly("neighbour", &MakesRoom::neighbour)
        .SceneOnly("pillow", &MakesRoom::pillow);
}

void MakesRoom::OnCreated() {
    for (Socket* socket : {&Need<Socket>(), pillow.Get()})
        if (socket) socket->onReceivedHandlerBase += {this, &MakesRoom::Socket_Changed};
    if (pillow) pillow->onRemovedHandlerBase += {this, &MakesRoom::Socket_Changed};
}

// What somebody had in their hands may still be on its way to the place beside them.
void MakesRoom::Socket_Changed(Socket* socket, SocketHandlerBase*) {
    if (socket == pillow || neighbour) return CallLater(this, &MakesRoom::MoveUp, 1.5f * MoveSeconds);
    MoveUp();
}

float MakesRoom::GetLeftEnd() const {
    float end = -width / 2;
    for (const SocketHandlerBase* sleeper : pillow ? pillow->elements : List<Ref<SocketHandlerBase>>())
        if (sleeper) {
            const Vector2 face = GetTransform().InverseTransformPoint(sleeper->GetTransform().GetPosition());
            end = std::max(end, face.x + BesideFace);
        }
    return std::min(end, width / 2 - apart / 2);  // or the first toy would hide the next
}

// They keep their order, and get closer only where there is too little room for them.
void MakesRoom::MoveUp() {
    std::vector<Draggable*> sitting;
    for (const Socket* place : {&Need<Socket>(), neighbour.Get()})
        for (const SocketHandlerBase* element : place ? place->elements : List<Ref<SocketHandlerBase>>())
            if (auto* draggable = element ? element->GetComponent<Draggable>() : nullptr)
                sitting.push_back(draggable);
    const auto placeOf = [](const Draggable* draggable) {
        return draggable->GetTransform().GetLocalPosition().x;
    };
    std::ranges::stable_sort(sitting, {}, placeOf);
    std::vector<float> places;
    std::ranges::transform(sitting, std::back_inserter(places), placeOf);
    const std::vector<float> gaps(sitting.empty() ? 0 : sitting.size() - 1, apart);
    const std::vector<float> seats = MoveApart(places, gaps, GetLeftEnd(), width / 2);
    for (std::size_t i = 0; i < seats.size(); ++i)
        if (!sitting[i]->IsInHand() && seats[i] != placeOf(sitting[i]))
            sitting[i]->TransformOffset({seats[i], sitting[i]->GetTransform().GetLocalPosition().y},
                                        MoveSeconds);
    BringSmallOnesForward();
}

// Or they would vanish where there is too little room.
void MakesRoom::BringSmallOnesForward() {
    std::vector<std::pair<float, SortingGroup*>> sizes;
    for (const SocketHandlerBase* element : Need<Socket>().elements)
        if (const auto* draggable = element ? element->GetComponent<Draggable>() : nullptr)
            if (draggable->sortingGroup && !draggable->IsInHand()) {
                const Rect look = draggable->GetBodyBounds();
                sizes.emplace_back(-look.width * look.height, draggable->sortingGroup);
            }
    std::ranges::stable_sort(sizes, {}, &std::pair<float, SortingGroup*>::first);
    for (int order = 0; auto& [size, group] : sizes) group->sortingOrder = order++;
}
