/*
 * Plays through the life of a toy in a socket: being accepted or refused by tag, gliding into
 * place, being pushed out, held back, found there at the start and brought back after a respawn.
 * Toys arrive either by a finger through Carry or directly through TryToReceive, and time is then
 * played so that glides and falls can end. Results are read from the handler on the toy and from
 * the socket, which have to agree.
 */
#include "tests/framework/Playroom.h"

namespace {

class Sockets : public Playroom {
protected:
    SocketTag *plate = MakeTag("KITCHEN_PLATE"), *hook = MakeTag("KITCHEN_HANGS");
};

// Stands in for listeners of a socket. Received keeps the handlers in the order of their arrival,
// and Refuse answers no to whatever it is asked.
struct Witness : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Witness"};
    static void Describe(Description<Witness>& type) { type.Extends<Component>(); }
    void Received(Socket*, SocketHandlerBase* handler) { received.push_back(handler); }
    bool Refuse(SocketHandlerBase*) { return false; }
    std::vector<SocketHandlerBase*> received;
};

SocketHandlerBase* HandlerOf(Draggable& toy) { return toy.GetComponent<SocketHandlerBase>(); }

}  // namespace

TEST_F(Sockets, ASocketTakesWhatFitsAndGlidesItIntoPlace) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Draggable& cup = MakeToy({0, 1.5f}, plate);
    Draggable& coat = MakeToy({-3, 1.5f}, hook);
    Play(1);
    // The finger lets go 0.4 and 0.3 away from the centre, still inside the socket, so the glide
    // has a distance to cover.
    Carry({0, 1.5f}, {4.4f, 4.3f});
    // The toy belongs to the socket at once, before it has arrived in the middle.
    EXPECT_EQ(HandlerOf(cup)->GetCurrentSocket(), &socket);
    Play(0.2f);
    // Measured locally, since the toy is now placed relative to the socket: 0 here is 4 in the
    // room.
    EXPECT_NEAR(cup.GetTransform().GetLocalPosition().x, 0, 1e-4);
    EXPECT_NEAR(cup.GetTransform().GetPosition().y, 4, 1e-4);
    EXPECT_FALSE(cup.IsFalling());

    Carry({-3, 1.5f}, {4.4f, 4.3f});
    Play(2);
    // The coat has the other tag, so it is dropped at the same place but falls to the floor.
    EXPECT_FALSE(HandlerOf(coat)->InSocket());
    EXPECT_NEAR(coat.GetLowestPoint(), 1, 0.02);

    Carry({4, 4}, {0, 3});  // and out again
    EXPECT_EQ(socket.Count(), 0);
    Play(2);
    EXPECT_NEAR(cup.GetLowestPoint(), 1, 0.02);
}

TEST_F(Sockets, EveryArrivalReportsItself) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Witness& witness = socket.GetGameObject().AddComponent<Witness>();
    socket.onReceivedHandlerBase += {&witness, &Witness::Received};
    Draggable &first = MakeToy({0, 1.5f}, plate), &second = MakeToy({2, 1.5f}, plate);
    Play(1);
    socket.TryToReceive(*HandlerOf(first));
    // A short wait, so that the second toy comes close behind the first. The list must then hold
    // both, once each and in order.
    Play(0.05f);
    socket.TryToReceive(*HandlerOf(second));
    Play(0.3f);
    EXPECT_EQ(witness.received, (std::vector{HandlerOf(first), HandlerOf(second)}));
}

TEST_F(Sockets, AFullSocketRefusesOrMakesRoom) {
    Socket& socket = MakeSocket({4, 4}, plate);
    socket.maxAcceptedItems = 1;
    Draggable &first = MakeToy({0, 1.5f}, plate), &second = MakeToy({2, 1.5f}, plate);
    Play(1);
    EXPECT_TRUE(socket.TryToReceive(*HandlerOf(first)));
    // Even with this setting, the full socket is expected to turn the second toy away.
    EXPECT_FALSE(
        socket.TryToReceive(*HandlerOf(second), nullptr, nullptr, ReceivingSetting::IgnoreMaxLimit()));
    // From now on the newcomer is taken and the oldest toy pushed out, so the count stays at 1 and
    // the first toy falls to the floor.
    socket.discardOldestItem = true;
    EXPECT_TRUE(socket.TryToReceive(*HandlerOf(second)));
    EXPECT_EQ(socket.Count(), 1);
    EXPECT_FALSE(HandlerOf(first)->InSocket());
    Play(2);
    EXPECT_NEAR(first.GetLowestPoint(), 1, 0.02);

    // A destroyed toy must also vanish from the socket's list, or the list would keep an entry for
    // something that is gone.
    DestroyNow(&second.GetGameObject());
    EXPECT_TRUE(socket.elements.empty());
}

TEST_F(Sockets, ASocketThatDoesNotLetGoHasTheToyBack) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Witness& witness = socket.GetGameObject().AddComponent<Witness>();
    Draggable& toy = MakeToy({0, 1.5f}, plate);
    Play(1);
    socket.TryToReceive(*HandlerOf(toy));
    Play(0.3f);
    // Added only after the toy is in, so the refusal concerns the way out. Released at (0, 5),
    // outside the socket, the toy has to travel back to (4, 4).
    socket.shouldRemoveSocketHandler += {&witness, &Witness::Refuse};
    Carry({4, 4}, {0, 5});
    Play(0.5f);
    EXPECT_EQ(HandlerOf(toy)->GetCurrentSocket(), &socket);
    EXPECT_NEAR(toy.GetTransform().GetPosition().x, 4, 1e-3);
    EXPECT_NEAR(toy.GetTransform().GetPosition().y, 4, 1e-3);
}

TEST_F(Sockets, WhatLiesInASocketInItsSceneIsItsContents) {
    Ref<Socket> socket;
    {
        // Socket, toy and parent are all in place before the hooks run, as they would be in a
        // loaded scene. Nobody calls TryToReceive here; the socket has to find the toy among its
        // children.
        HooksHeld held;
        socket = &MakeSocket({4, 4}, plate);
        MakeToy({4, 4}, plate).GetTransform().SetParent(&socket->GetTransform());
    }
    // A single frame has to be enough for the toy to count as contents.
    Engine::Step(Frame);
    EXPECT_EQ(socket->Count(), 1);
    Play(1);
    EXPECT_NEAR(socket->elements[0]->GetTransform().GetPosition().y, 4, 1e-3);
}

TEST_F(Sockets, AToyTakenOutOfPlayReturnsToItsHolderWhenThereIsRoom) {
    Ref<Socket> socket;
    Ref<Draggable> toy;
    {
        HooksHeld held;
        socket = &MakeSocket({4, 4}, plate);
        // The toy fills the only place itself, so it can return only if that place was freed when
        // it was taken out.
        socket->maxAcceptedItems = 1;
        toy = &MakeToy({4, 4}, plate);
        toy->GetTransform().SetParent(&socket->GetTransform());
        toy->originalParent.emplace();
    }
    Play(1);
    toy->respawnInterval = 1;
    toy->DestroyMe(false, true, true);
    EXPECT_FALSE(toy->GetGameObject().IsActive());
    // Twice the respawn interval, which leaves time to come back, reach full size and finish
    // respawning.
    Play(2);
    EXPECT_TRUE(toy->GetGameObject().IsActive());
    EXPECT_EQ(HandlerOf(*toy)->GetCurrentSocket(), socket.Get());
    EXPECT_NEAR(toy->GetTransform().GetLossyScale().x, 1, 1e-3);
    EXPECT_FALSE(toy->IsRespawning());
}
