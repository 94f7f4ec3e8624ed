/*
 * Makes a closed road of chance and flies something along it. MakeRandomRoad strings random points
 * between two copies of the start and rounds them off; RoadFlight then takes the points in order.
 * Each leg gets an arrival time from its length, and the place on it follows from the time left,
 * not from a count of frames.
 */
#include "content/Road.h"

#include "engine/math/Random.h"
#include "engine/time/Time.h"

constexpr float ShortestDistance = 0.0001f;

static Vector2 RandomIn(Vector2 xRange, Vector2 yRange) {
    const float x = Random::Range(xRange.x, xRange.y);  // always before y
    return {x, Random::Range(yRange.x, yRange.y)};
}

Road MakeRandomRoad(Vector2 start, Vector2 xRange, Vector2 yRange, int places) {
    Road road{start};
    for (int i = 0; i < places; ++i) road.push_back(RandomIn(xRange, yRange));
    // Each point lies between the start and the point before it, so the road closes in on home:
    // with the start at x = 0 and the last place at 8, the first may fall on 5, and the second
    // then lies between 0 and 5.
    for (int i = 0; i < 2; ++i)  // on the way back
        road.push_back(RandomIn({start.x, road.back().x}, {start.y, road.back().y}));
    road.push_back(start);
    // Each pass turns n points into 2n - 2. With 7 places there are 11 points at first, then 20,
    // 38 and 74.
    return CutCorners(CutCorners(CutCorners(road)));
}

Road CutCorners(const Road& road) {
    if (road.size() < 3) return road;
    Road smoother{road.front()};
    for (std::size_t corner = 1; corner + 1 < road.size(); ++corner) {
        // A corner gives way to two points, a quarter of a leg before and after it: (4, 0) between
        // (0, 0) and (4, 4) becomes (3, 0) and (4, 1).
        smoother.push_back(Lerp(road[corner - 1], road[corner], 0.75f));
        smoother.push_back(Lerp(road[corner], road[corner + 1], 0.25f));
    }
    smoother.push_back(road.back());
    return smoother;
}

bool RoadFlight::Move(float secondsPerUnit) {
    if (!flier) return false;
    secondsPerUnit = std::max(0.f, secondsPerUnit);  // as fast as frames allow, but none is left out
    while (next == 0 || Time::Since(arrival) > 0) {
        if (next == road.size()) return false;
        // A leg starts where the flier is now, not at the point it was due at, so it does not jump
        // when a leg ends between two frames.
        from = flier->GetPosition();
        from.z = z;
        to = Vector3(road[next++]);
        to.z = z;
        // The small extra keeps the length above zero, also when the flier already sits on the
        // point, as it may at the start of the road.
        distance = (to - from).Length() + ShortestDistance;
        arrival = Time::In(distance * secondsPerUnit);
    }
    const float duration = distance * secondsPerUnit;
    const float left = duration > 0 ? -Time::Since(arrival) / duration : 0;
    flier->SetPosition(Lerp(from, to, std::clamp(1 - left, 0.f, 1.f)));
    return true;
}
