/*
 * Insert scores the free rectangles, puts the new one at the lowest x and y of the best, and
 * returns what is left of it to the list as at most two pieces. These never overlap, so later
 * places can't either.
 */
#include "engine/drawing/GuillotinePacker.h"

#include <climits>

namespace {

using Choice = GuillotinePacker::FreeRectChoiceHeuristic;
using Split = GuillotinePacker::GuillotineSplitHeuristic;

// Lower is better. An exact fit beats all; the worst fits are the best ones upside down.
int ScoreByHeuristic(int width, int height, RectInt free, Choice choice) {
    int right = free.width - width, above = free.height - height;
    if (right < 0 || above < 0) return INT_MAX;
    if (right == 0 && above == 0) return INT_MIN;
    int area = free.width * free.height - width * height;
    int scores[]{area, std::min(right, above), std::max(right, above)};
    // The worst fits repeat the order of the best ones, so the remainder picks the same measure.
    // For 30 by 40 in 100 by 50 the three are 3800, 10 and 70.
    int score = scores[static_cast<int>(choice) % 3];
    return choice < Choice::RectWorstAreaFit ? score : -score;
}

// Every second method is the opposite of the one before.
bool IsSplitHorizontally(RectInt free, int width, int height, Split method) {
    int right = free.width - width, above = free.height - height;
    bool answers[]{right <= above, width * above > right * height, free.width <= free.height};
    int number = static_cast<int>(method);
    // Half the number picks the question, and an odd number turns its answer round.
    return answers[number / 2] != (number % 2 == 1);
}

}  // namespace

RectInt GuillotinePacker::Insert(int width, int height, Choice rectChoice, Split splitMethod) {
    auto score = [&](RectInt free) { return ScoreByHeuristic(width, height, free, rectChoice); };
    auto best = std::ranges::min_element(FreeRectangles, {}, score);
    if (best == FreeRectangles.end() || score(*best) == INT_MAX) return {};
    RectInt free = *best;
    FreeRectangles.erase(best);

    bool isHorizontal = IsSplitHorizontally(free, width, height, splitMethod);
    // The corner beyond both sides goes to just one piece. For 30 by 40 in 100 by 50, a horizontal
    // cut leaves 100 by 10 and 70 by 40, a vertical one 30 by 10 and 70 by 50.
    RectInt above{free.x, free.y + height, isHorizontal ? free.width : width, free.height - height};
    RectInt right{free.x + width, free.y, free.width - width, isHorizontal ? height : free.height};
    for (RectInt rest : {above, right})
        if (rest.width > 0 && rest.height > 0) FreeRectangles.push_back(rest);
    return {free.x, free.y, width, height};
}
