#pragma once
#include "framework/core/Socket.h"

// Who has what.

Socket* GetSocketOf(const Component& thing);  // that holds it, if any
// Without a drop. It stays where its socket doesn't let go.
void TakeOutOfSocket(const Component& thing);
void MakeSpare(Draggable& thing);  // it is used up, and nobody gets it back

// Those of a kind that the socket holds, the oldest first. One that is taken out may end another.
template <class T>
std::vector<Ref<T>> ListIn(const Socket* socket) {
    std::vector<Ref<T>> all;
    for (const SocketHandlerBase* thing : socket ? socket->elements : List<Ref<SocketHandlerBase>>())
        if (T* found = thing ? thing->GetComponent<T>() : nullptr) all.emplace_back(found);
    return all;
}

// The toy or person that a place is a part of, such as a hand's. Furniture is none.
Draggable* GetOwnerOf(const Component& place);
Draggable* GetHolderOf(const Component& thing);        // in whose hand it is
const Draggable& GetWearerOf(const Draggable& thing);  // or the thing itself, if nobody has it on

Socket* GetSocketOfSurface(const Component& surface);  // such as the pool that it is the water of
