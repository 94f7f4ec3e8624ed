/*
 * Tries a small grid of places and keeps the one with the least cost. The grid is made of the
 * wanted place and the lines where the rectangle would just touch a panel; each pair is pushed
 * into the view and then weighed.
 */
#include "framework/core/PlaceInView.h"

#include <limits>
#include <tuple>

#include "engine/drawing/Camera.h"
#include "engine/ui/Graphic.h"
#include "framework/utility/Bounds.h"

// Whatever is moved as little as it can be touches the edge of the view or of a panel.
Vector2 FindPlaceInView(Rect wanted) {
    const Rect view = Camera::GetMain()->GetView();
    std::vector<Rect> panels = Graphic::GetTouched();
    std::erase_if(panels, [&](Rect panel) { return GetSharedArea(panel, view) == 0; });
    std::vector<float> columns{wanted.x}, rows{wanted.y};
    for (const Rect panel : panels) {
        // A panel from x 4 to 6 gives a rectangle 2 wide the columns 2 and 6.
        columns.insert(columns.end(), {panel.x - wanted.width, panel.Max().x});
        rows.insert(rows.end(), {panel.y - wanted.height, panel.Max().y});
    }
    Vector2 best = wanted.Min();
    auto least = std::pair(std::numeric_limits<float>::max(), 0.f);
    for (float x : columns)
        for (float y : rows) {
            // The upper limit is applied last, so something wider than the view lines up with its
            // right edge.
            const Vector2 place{std::min(std::max(x, view.x), view.Max().x - wanted.width),
                                std::min(std::max(y, view.y), view.Max().y - wanted.height)};
            float hidden = 0;
            for (const Rect panel : panels)
                hidden += GetSharedArea(panel, {place.x, place.y, wanted.width, wanted.height});
            // Pairs compare by hidden area first; the distance decides only between places that
            // are hidden equally.
            const auto cost = std::pair(hidden, (place - wanted.Min()).Length());
            if (cost < least) std::tie(least, best) = std::pair(cost, place);
        }
    return best;
}
