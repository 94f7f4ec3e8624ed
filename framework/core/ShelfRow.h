#pragma once
#include "engine/math/Vectors.h"

class Socket;
class SocketHandlerBase;

// Where things stand one before the other, an edge of each is seen: how far from its `place` there the next
// one stands. Their row leads to the middle of the shelf and stays short: beside the shelf it would hang in
// the air.
float GetStepAside(const SocketHandlerBase& newcomer, const Socket& socket, Vector2 place, float scale);
