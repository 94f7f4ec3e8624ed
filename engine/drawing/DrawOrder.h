#pragma once
#include <span>
#include <vector>

class Renderer;
class Sorted;

// Who is drawn over whom: by sorting layer, then by order, then by depth.
// What a sorting group holds counts as one, but a group on the last layer lies over the room, whoever holds
// it.
class DrawOrder {
public:
    static bool IsOverRoom(const Sorted& sorted);
    static void Changed();  // a renderer or a group came, went, was switched or changed its layer
    static const std::vector<Renderer*>& BackToFront();
    static std::span<Renderer*const> InRoom(), OverRoom();  // its two parts
};
