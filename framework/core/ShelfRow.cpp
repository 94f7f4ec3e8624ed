#include "framework/core/ShelfRow.h"

#include <algorithm>
#include <cmath>

#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"

constexpr float StepAside = 0.25f;

float GetStepAside(const SocketHandlerBase& newcomer, const Socket& socket, Vector2 place, float scale) {
    std::vector<SocketHandlerBase*> others(socket.elements.begin(), socket.elements.end());
    std::erase_if(others, [&](const auto* other) { return !other || other == &newcomer; });
    const auto widthOf = [](const SocketHandlerBase& thing) {
        const auto* draggable = thing.GetComponent<Draggable>();
        return draggable ? draggable->GetBodyBounds().width : 0;
    };
    const auto offsetOf = [&](const SocketHandlerBase* other) {
        return other->GetTransform().GetLocalPosition().x - place.x;
    };
    const auto isAside = [&](const auto* other) { return std::abs(offsetOf(other)) > StepAside / 2; };
    const auto row = std::ranges::find_if(others, isAside);
    const float fromMiddle = socket.GetTransform().GetLocalPosition().x;
    const Vector2 from = socket.GetTransform().InverseTransformPoint(newcomer.GetTransform().GetPosition());
    float side = from.x - place.x;
    if (std::abs(fromMiddle) > StepAside) side = -fromMiddle;
    if (row != others.end()) side = offsetOf(*row);
    const float step = side < 0 ? -StepAside : StepAside;
    const auto seenOfOthers = [&, width = widthOf(newcomer) * scale](int steps) {
        float least = StepAside * 0.9f;
        for (const auto* other : others)
            least = std::min(least, std::abs(offsetOf(other) - steps * step) - (width - widthOf(*other)) / 2);
        return least;
    };
    constexpr int steps[] = {0, 1, 2, 3, 4, -1};
    return *std::ranges::max_element(steps, {}, seenOfOthers) * step;
}
