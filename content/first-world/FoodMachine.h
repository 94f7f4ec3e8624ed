#pragma once
#include "content/Prop.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/items/Heap.h"
#include "framework/items/Scrollable.h"

// What food machines share: a shelf behind glass. Nobody reaches in. The child leafs through it, and the
// machine makes as many of what is shown as anybody wants.
class FoodMachine : public Prop {
protected:
    void LockShelf(const Transform& sockets);  // all that lies and will lie in them
    DraggableSocketHandler* MakeShownFood() const;
    static void LetBeTaken(const Component& food, bool can);

    Ref<Scrollable> scrollable;
    Heap pushedOff;

private:
    void Shelf_OnReceived(Socket*, SocketHandlerBase* food);
};
