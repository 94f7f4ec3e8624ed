#pragma once
#include <vector>

#include "framework/core/Zone.h"

class Collider2D;
class DraggableSocketHandler;
class Socket;

// A thing in the hand touches more than one place that would take it. Whether the child means this one:
// `reach` is what is touched of it.
bool IsMeant(Socket& place, DraggableSocketHandler& thing, const std::vector<Collider2D*>& reach,
             const ZoneEventData& stay, const DraggableEventData& drag);
