#pragma once

class Component;
class Draggable;
class Socket;

// Who has what.

Socket* GetSocketOf(const Component& thing);  // that holds it, if any
// Without a drop. It stays where its socket doesn't let go.
void TakeOutOfSocket(const Component& thing);

// The toy or person that a place is a part of, such as a hand's. Furniture is none.
Draggable* GetOwnerOf(const Component& place);
Draggable* GetHolderOf(const Component& thing);  // in whose hand it is

Socket* GetSocketOfSurface(const Component& surface);  // such as the pool that it is the water of
