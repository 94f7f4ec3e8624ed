#pragma once
#include <string>
#include <vector>

// What others see in an SVG, but the game doesn't show: what can't be drawn, or not rightly, and whatever
// reaches beyond the page. A drawing that is to end there, like a wall, says so: <svg overflow="hidden">.
class SvgCheck {
public:
    static std::vector<std::string> FindFaults(const std::string& svg);
};
