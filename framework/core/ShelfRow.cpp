/*
 * Finds places along a shelf by measuring how much of each thing would still be seen. Elements
 * later in a socket's list stand in front, so GetLeastSeen goes from front to back, gathers what
 * covers, and lets GetSeen measure the widest free part. GetPlaceInRow compares a few fixed steps
 * by this measure, GetPlaceBeside searches outwards in fine ones, and MoveApart works on bare
 * numbers.
 */
#include "framework/core/ShelfRow.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ranges>

#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"

constexpr float StepAside = 0.25f;
constexpr float EdgeSeen = StepAside * 0.9f, HalfSeen = 0.35f, Grain = 0.05f;

namespace {

float WidthOf(const SocketHandlerBase& thing) {
    const auto* draggable = thing.GetComponent<Draggable>();
    return draggable ? draggable->GetBodyBounds().width : 0;
}

std::vector<SocketHandlerBase*> GetOthers(const SocketHandlerBase& newcomer, const Socket& socket) {
    std::vector<SocketHandlerBase*> others(socket.elements.begin(), socket.elements.end());
    std::erase_if(others, [&](const auto* other) { return !other || other == &newcomer; });
    return others;
}

// What came back stands behind those who took its place.
bool IsBehind(const SocketHandlerBase& newcomer, const Socket& socket) {
    const auto place = std::ranges::find(socket.elements, &newcomer);
    // Last in the list, or not listed, means in front.
    return place != socket.elements.end() && place + 1 != socket.elements.end();
}

// Of the one that is hidden most, when something so wide comes before them all, or behind.
float GetLeastSeen(const std::vector<SocketHandlerBase*>& others, float x, float width, float enough,
                   bool isBehind) {
    const Stretch newcomer{x - width / 2, x + width / 2};
    std::vector<Stretch> before;
    if (!isBehind) before.push_back(newcomer);
    // Capped at `enough`, so places that show more than that count as equal and the first one
    // tried wins.
    float least = enough;
    for (const auto* other : others | std::views::reverse) {
        const float middle = other->GetTransform().GetLocalPosition().x, half = WidthOf(*other) / 2;
        const Stretch place{middle - half, middle + half};
        least = std::min(least, GetSeen(place, before));
        before.push_back(place);
    }
    return isBehind ? std::min(least, GetSeen(newcomer, before)) : least;
}

// Where its middle may be, seen from the socket.
Stretch GetReach(const Socket& socket, const Rect& room, float width) {
    const auto local = [&](float at) { return socket.GetTransform().InverseTransformPoint({at, 0}).x; };
    return std::minmax({local(room.x + width / 2), local(room.Max().x - width / 2)});
}

}  // namespace

float GetSeen(const Stretch& thing, const std::vector<Stretch>& before) {
    float edge = 0, widest = 0;
    // Samples lie in the middle of each grain. For a thing from 0 to 1 with 0.3 to 0.5 covered,
    // the left run reaches about 0.3, and the right one about 0.5, which is the answer.
    for (float at = thing.first + Grain / 2; at < thing.second; at += Grain) {
        const auto hidesIt = [at](const Stretch& front) { return front.first < at && at < front.second; };
        edge = std::ranges::any_of(before, hidesIt) ? 0 : edge + Grain;
        widest = std::max(widest, edge);
    }
    return widest;
}

float GetPlaceInRow(const SocketHandlerBase& newcomer, const Socket& socket, float x, float scale,
                    const Rect& room) {
    const auto others = GetOthers(newcomer, socket);
    const auto offsetOf = [&](const SocketHandlerBase* other) {
        return other->GetTransform().GetLocalPosition().x - x;
    };
    const auto isAside = [&](const auto* other) { return std::abs(offsetOf(other)) > StepAside / 2; };
    const auto row = std::ranges::find_if(others, isAside);
    const float fromMiddle = socket.GetTransform().GetLocalPosition().x;
    const Vector2 from = socket.GetTransform().InverseTransformPoint(newcomer.GetTransform().GetPosition());
    float side = from.x - x;
    // Three hints for the direction, the later ones stronger: where the newcomer comes from, the
    // middle of the parent when the socket is well off it, and the row that stands there already.
    if (std::abs(fromMiddle) > StepAside) side = -fromMiddle;
    if (row != others.end()) side = offsetOf(*row);
    const float step = side < 0 ? -StepAside : StepAside;
    const float width = WidthOf(newcomer) * scale;
    const auto [left, right] = GetReach(socket, room, width);
    const bool isInSink = socket.HasTag("KITCHEN_TAP", true), fits = width < room.width;
    const bool isBehind = IsBehind(newcomer, socket);
    std::vector<float> places, beyond;
    // The order is a preference, as the first of equal places wins: x itself, then ever farther
    // steps, and last one step the other way. Before a single thing of width 1 at x, a newcomer as
    // wide moves 0.25 aside: that edge is enough, and 0.5 gains nothing.
    for (const int steps : {0, 1, 2, 3, 4, -1}) {
        const float place = x + steps * step;
        // x stays allowed even where it is out of reach itself, and a thing too wide for the room
        // isn't held back.
        places.push_back(fits ? std::clamp(place, std::min(left, x), std::max(right, x)) : place);
        if (!isInSink) beyond.push_back(place);
    }
    // Places past the walls come last, so one is taken only when it shows more than those within.
    places.insert(places.end(), beyond.begin(), beyond.end());
    return *std::ranges::max_element(
        places, {}, [&](float place) { return GetLeastSeen(others, place, width, EdgeSeen, isBehind); });
}

float GetPlaceBeside(const SocketHandlerBase& newcomer, const Socket& socket, float x, const Rect& room) {
    const auto others = GetOthers(newcomer, socket);
    const float width = WidthOf(newcomer);
    const auto [left, right] = GetReach(socket, room, width);
    const bool isBehind = IsBehind(newcomer, socket);
    float best = x, most = GetLeastSeen(others, x, width, HalfSeen, isBehind);
    for (float way = Grain; most < HalfSeen && way <= right - left; way += Grain)
        for (const float beside : {x - way, x + way}) {
            const float seen = GetLeastSeen(others, beside, width, HalfSeen, isBehind);
            // Only a place that shows more replaces the best, so x is kept when nothing is better.
            if (beside < left || beside > right || seen <= most) continue;
            best = beside;
            most = seen;
        }
    return best;
}

// Needs a gap for each pair of neighbours, and places in order from left to right.
std::vector<float> MoveApart(std::vector<float> places, std::vector<float> gaps, float left, float right) {
    if (places.empty()) return places;
    const float all = std::accumulate(gaps.begin(), gaps.end(), 0.f);
    // With room for 2 and gaps of 2 and 2, each shrinks to 1; otherwise the last pass could push
    // the first place past the left end.
    if (all > right - left)
        for (float& gap : gaps) gap *= (right - left) / all;
    places.front() = std::max(places.front(), left);
    for (std::size_t i = 1; i < places.size(); ++i)
        places[i] = std::max(places[i], places[i - 1] + gaps[i - 1]);
    places.back() = std::min(places.back(), right);
    // Places 1.5 and 1.6 with a gap of 1 between 0 and 2 become 1.5 and 2.5 on the way right, then
    // 1 and 2 on the way back.
    for (std::size_t i = places.size() - 1; i-- > 0;)
        places[i] = std::min(places[i], places[i + 1] - gaps[i]);
    return places;
}
