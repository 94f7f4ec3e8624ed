#pragma once
#include <optional>
#include <vector>

#include "engine/math/Rect.h"

class Draggable;
class Socket;
struct RayHit2D;

// What the child let go, and no place below the finger took.

// So far inside a surface the middle of what stands there stays, or it would stand half in the air.
float GetMargin(const Draggable& thing, const Rect& surface);

std::optional<Rect> GetFace(const Draggable& sitter);  // of whoever sits or sleeps somewhere

// Neither in a hand nor on its way down.
bool StandsThere(const Draggable& thing);

// What touches somebody but stands beside them, or at their feet, stays where the child puts it.
bool IsBeside(const Draggable& thing, const Draggable& other);

// Whose face is seen above somebody smaller stands well behind them, as for a photo.
bool LooksOver(const Draggable& thing, const Draggable& other);

// Whoever a seat or a tub didn't take would seem to stand in the air before it, and what is left of a meal to
// stick to the mouth. All else may stand before mouths.
bool IsBeforePlace(const Draggable& thing);

// Who would hide the thing in this place, or where it comes down: let go over their heads, it would be gone.
bool StandsBefore(const Draggable& other, const Socket& place, const Draggable& thing);
std::vector<Draggable*> FindWhoHides(const Draggable& thing, const RayHit2D& ground);

// The nearest that takes it: a child who lets something go a little above a plate or a shelf means that
// place. It is above the ground, and not behind those whom the thing is over.
Socket* FindPlaceBelow(const Draggable& thing, float ground, const std::vector<Draggable*>& over);
