#pragma once
#include "content/Prop.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/items/Scrollable.h"

// What food machines share: a shelf behind glass. Nobody reaches in. The child leafs through it, and the
// machine serves what is shown. Whoever wants more of an empty one gets what lies about.
class FoodMachine : public Prop {
protected:
    void LockShelf(const Transform& sockets);  // all that lies and will lie in them
    void FetchIfEmpty();
    DraggableSocketHandler* TakeShownFood() const;
    static void LetBeTaken(const Component& food, bool can);

    Ref<Scrollable> scrollable;

private:
    void Shelf_OnReceived(Socket*, SocketHandlerBase* food);
    Draggable* FindLeftFood() const;

    List<Ref<Socket>> shelf;
};
