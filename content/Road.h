#pragma once
#include <vector>

#include "engine/objects/Transform.h"

using Road = std::vector<Vector2>;

// Smooth, and closed: from the start through some places of chance and back. Each range is from one end to
// the other.
Road MakeRandomRoad(Vector2 start, Vector2 xRange, Vector2 yRange, int places = 7);
Road CutCorners(const Road& road);  // its ends stay

// Somebody on a road. It takes what it flies with it from frame to frame, so a routine can keep one as its
// variable.
class RoadFlight {
public:
    RoadFlight(Transform& flier, Road road, float z) : flier(&flier), road(std::move(road)), z(z) {}

    bool Move(float secondsPerUnit);  // once in each frame; false when the road is over
    bool GoesRight() const { return to.x > from.x; }

private:
    Ref<Transform> flier;
    Road road;
    float z;
    std::size_t next = 0;
    Vector3 from, to;
    float distance = 0;
    double arrival = 0;  // at the next point
};
