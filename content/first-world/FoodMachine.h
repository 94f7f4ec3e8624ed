#pragma once
#include "content/Prop.h"
#include "framework/core/DraggableSocketHandler.h"
#include "framework/items/Scrollable.h"

// What food machines share: a shelf behind glass. Nobody reaches in. The child leafs through it, and the
// machine serves what is shown. It takes back what lies about before it runs empty.
class FoodMachine : public Prop {
protected:
    void GoOn() override;
    void LockShelf(const Transform& sockets);  // all that lies and will lie in them
    DraggableSocketHandler* TakeShownFood() const;
    static void LetBeTaken(const Component& food, bool can);

    Ref<Scrollable> scrollable;

private:
    void Shelf_OnReceived(Socket*, SocketHandlerBase* food);
    Routine Refill();
    int CountFood() const;
    Draggable* FindLeftFood() const;

    List<Ref<Socket>> shelf;
};
