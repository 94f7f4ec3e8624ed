#pragma once
#include <vector>

#include "engine/math/Rect.h"

class Socket;
class SocketHandlerBase;

using Stretch = std::pair<float, float>;

// How wide a part of a thing is seen behind others.
float GetSeen(const Stretch& thing, const std::vector<Stretch>& before);

// Where things stand one before the other, an edge of each is seen: the nearest place to `x` for the next
// one. Their row leads to the middle of the shelf and stays short: beside the shelf it would hang in the air.
// It stays between the walls, but in a full fridge.
float GetPlaceInRow(const SocketHandlerBase& newcomer, const Socket& socket, float x, float scale,
                    const Rect& room);

// Where things stand as they were let go: the nearest place to `x` in that room where half of each is seen,
// or the most.
float GetPlaceBeside(const SocketHandlerBase& newcomer, const Socket& socket, float x, const Rect& room);

// Things in a row move apart until the gaps are between them, and closer only where there is too little room.
std::vector<float> MoveApart(std::vector<float> places, std::vector<float> gaps, float left, float right);
