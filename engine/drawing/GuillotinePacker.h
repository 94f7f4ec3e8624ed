#pragma once
#include <cstdint>
#include <vector>

#include "engine/math/Rect.h"

// Finds places for rectangles in a larger one. What a placed one leaves of its free rectangle is cut in two.
class GuillotinePacker {
public:
    enum class FreeRectChoiceHeuristic : std::uint8_t {
        RectBestAreaFit,
        RectBestShortSideFit,
        RectBestLongSideFit,
        RectWorstAreaFit,
        RectWorstShortSideFit,
        RectWorstLongSideFit,
    };
    enum class GuillotineSplitHeuristic : std::int32_t {
        SplitShorterLeftoverAxis,
        SplitLongerLeftoverAxis,
        SplitMinimizeArea,
        SplitMaximizeArea,
        SplitShorterAxis,
        SplitLongerAxis,
    };

    GuillotinePacker(int width, int height) : FreeRectangles{{0, 0, width, height}} {}

    // The height is 0 when it fits nowhere.
    RectInt Insert(int width, int height, FreeRectChoiceHeuristic rectChoice,
                   GuillotineSplitHeuristic splitMethod);

    std::vector<RectInt> FreeRectangles;
};
