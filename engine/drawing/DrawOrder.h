#pragma once
#include <vector>

class Renderer;

// Who is drawn over whom: by sorting layer, then by order, then by depth.
// What a sorting group holds counts as one.
class DrawOrder {
public:
    static void Changed();  // a renderer or a group came, went or was switched
    static const std::vector<Renderer*>& BackToFront();
};
