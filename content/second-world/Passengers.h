#pragma once
#include <vector>

#include "engine/objects/Ref.h"

class Draggable;
class Socket;

// Who goes by boat sits there after the trip as before it.
std::vector<Ref<Draggable>> ListPassengers(const Socket& boat);  // from the left
void TakeAboard(Socket& boat, Draggable& arrival);
