/*
 * Checks how sockets take toys, put them in place, let them go and get them back. A toy arrives by
 * finger with Carry or is handed over with TryToReceive, which works on its SocketHandlerBase.
 * Receiving has two stages: normally the toy counts as contents at once, then it glides into place
 * and its arrival is told, so tests let time pass between the two. Tags decide what fits, and the
 * fixture offers plate and hook as two that don't match.
 */
#include "engine/assets/Assets.h"
#include "engine/objects/Copy.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/physics/Physics2D.h"
#include "framework/core/ClickIgnorer.h"
#include "framework/core/DraggableEvents.h"
#include "framework/core/ZoneSocketDistributor.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "serializer/engine/RuntimePrefab.h"
#include "tests/framework/Diary.h"
#include "tests/framework/Playroom.h"

namespace {

class Sockets : public Playroom {
protected:
    // The picture glides ahead to where it would land.
    std::pair<Ref<Draggable>, Ref<GameObject>> MakeToyWithPicture(Vector2 at) const {
        // Lets the toy start with its picture already below it.
        HooksHeld held;
        Draggable& toy = MakeToy(at, plate);
        return {&toy, &GameObject::Make("picture", toy.GetTransform())};
    }

    std::pair<Ref<Socket>, Ref<Draggable>> MakeFilledSocket() const {
        // Neither half starts before the toy lies in the socket, as in a scene that was built that
        // way. Nobody calls TryToReceive, so the socket has to find its contents by itself.
        HooksHeld held;
        Socket& socket = MakeSocket({4, 4}, plate);
        return {&socket, &MakeToyIn(socket, {4, 4}, plate)};
    }

    SocketTag* plate = SocketTagValues::GetSocketTag("KITCHEN_PLATE");
    SocketTag* hook = SocketTagValues::GetSocketTag("KITCHEN_HANGS");
};

struct Witness : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Witness"};
    static void Describe(Description<Witness>& type) { type.Extends<Component>(); }
    // Keeps the handlers in the order in which they arrive, so a missing, doubled or swapped
    // report shows.
    void Received(Socket*, SocketHandlerBase* handler) { received.push_back(handler); }
    bool Refuse(SocketHandlerBase*) { return false; }
    std::vector<SocketHandlerBase*> received;
};

// Gives a finger that wants to lift one toy another one instead.
struct Dispenser : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Dispenser"};
    static void Describe(Description<Dispenser>& type) { type.Extends<Component>(); }
    // Runs while the finger's movement is being told to the old toy. The new toy takes over at the
    // same point of the world.
    void Give(const DragInputData& step) {
        ManagerRunner::Find<InputManager>()->SwitchInput(step.target, toy, step.worldPosition);
    }
    Ref<Draggable> toy;
};

// Tests use the result without looking, so the toy must have a handler. Toys from the fixture do.
SocketHandlerBase* HandlerOf(Draggable& toy) { return toy.GetComponent<SocketHandlerBase>(); }

}  // namespace

TEST_F(Sockets, ASocketTakesWhatFitsAndGlidesItIntoPlace) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Draggable& cup = MakeToy({0, 1.5f}, plate);
    Draggable& coat = MakeToy({-3, 1.5f}, hook);
    Play(1);
    // The toy is let go beside the middle on purpose, so that reaching exactly 4 has to come from
    // the socket. The local position of 0 also shows that the cup is now its child.
    Carry({0, 1.5f}, {4.4f, 4.3f});
    EXPECT_EQ(HandlerOf(cup)->GetCurrentSocket(), &socket);
    Play(0.2f);
    EXPECT_NEAR(cup.GetTransform().GetLocalPosition().x, 0, 1e-4);
    EXPECT_NEAR(cup.GetTransform().GetPosition().y, 4, 1e-4);
    EXPECT_FALSE(cup.IsFalling());

    // The coat has the other tag, so the same drop leaves it outside and it falls to the floor.
    Carry({-3, 1.5f}, {4.4f, 4.3f});
    Play(2);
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
    // The second toy comes while the first is still gliding. Both arrivals have to be told, in the
    // order in which they were received.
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
    EXPECT_FALSE(
        socket.TryToReceive(*HandlerOf(second), nullptr, nullptr, ReceivingSetting::IgnoreMaxLimit()));
    // With this set the full socket lets its first toy go to make room. The count stays 1 and the
    // first toy falls to the floor.
    socket.discardOldestItem = true;
    EXPECT_TRUE(socket.TryToReceive(*HandlerOf(second)));
    EXPECT_EQ(socket.Count(), 1);
    EXPECT_FALSE(HandlerOf(first)->InSocket());
    Play(2);
    EXPECT_NEAR(first.GetLowestPoint(), 1, 0.02);

    DestroyNow(&second.GetGameObject());
    // A destroyed toy has to leave the list as well, so that no dead entry takes up room.
    EXPECT_TRUE(socket.elements.empty());
}

TEST_F(Sockets, WhoeverTakesAToyOnItsWayInHasTheLastWord) {
    // The arguments for DestroyMe as wiring would store them; the listeners call it by its name.
    const std::vector<Value> eat{false, true, false};
    const struct {
        const char* name;
        bool isEaten;
        int count;
        std::function<void(Socket&, Draggable&)> wire;
    } cases[] = {
        {"eaten at the drop", true, 0,
         [&](Socket&, Draggable& toy) {
             auto& events = toy.GetGameObject().AddComponent<DraggableEvents>();
             events.zoneDrop.listeners.emplace_back(&toy, "DestroyMe", eat);
         }},
        {"eaten while it is received", true, 1,
         [&](Socket& socket, Draggable& toy) {
             socket.handlerReceiving.listeners.emplace_back(&toy, "DestroyMe", eat);
         }},
        {"taken out while it is received", false, 0,
         [](Socket& socket, Draggable& toy) {
             socket.handlerReceiving.listeners.emplace_back(&socket, "TryToRemove",
                                                            std::vector<Value>{&toy, true, true});
         }},
    };
    // A toy that is eaten at the drop never gets in, so the count is 0. Eaten while it is received
    // it is contents already and stays counted, though out of play and shrunk to nothing. Taken
    // out at that moment it is whole and has to fall to the floor.
    for (const auto& [name, isEaten, count, wire] : cases) {
        SCOPED_TRACE(name);
        Socket& socket = MakeSocket({4, 4}, plate);
        Draggable& toy = MakeToy({0, 1.5f}, plate);
        wire(socket, toy);
        Play(1);
        Carry({0, 1.5f}, {4, 4});
        Play(2);
        EXPECT_EQ(socket.Count(), count);
        EXPECT_EQ(toy.IsInPlay(), !isEaten);
        EXPECT_NEAR(toy.GetTransform().GetLossyScale().x, isEaten ? 0 : 1, 1e-4);
        EXPECT_TRUE(isEaten || toy.GetLowestPoint() < 1.02f);
        // The next case builds its socket and toy at the same places, so these must be gone at
        // once.
        DestroyNow(&toy.GetGameObject());
        DestroyNow(&socket.GetGameObject());
    }
}

TEST_F(Sockets, WhatWasTakenOutBeforeItArrivedDoesNotArrive) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Witness& witness = socket.GetGameObject().AddComponent<Witness>();
    socket.onReceivedHandlerBase += {&witness, &Witness::Received};
    Draggable& toy = MakeToy({0, 1.5f}, plate);
    Play(1);
    socket.TryToReceive(*HandlerOf(toy));
    // Comes right after the receiving and before the glide has ended. The arrival that was still
    // to be told must then be dropped.
    socket.TryToRemove(Socket::RemoveItemOptions::First, false, false, true);
    Play(1);
    EXPECT_TRUE(witness.received.empty());
}

TEST_F(Sockets, WhatIsReceivedWhileAFingerHoldsItGoesInWhenTheFingerLetsGo) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Draggable& toy = MakeToy({0, 1.5f}, plate);
    Play(1);
    Press({0, 1.5f});
    Drag({0, 1.5f}, {-2, 4});
    // The finger is at {-2, 4}, away from the socket, when the toy is received. The release must
    // not count as a drop there but let the toy go to the socket at 4.
    socket.TryToReceive(*HandlerOf(toy));
    Release();
    Play(1);
    EXPECT_EQ(HandlerOf(toy)->GetCurrentSocket(), &socket);
    EXPECT_NEAR(toy.GetTransform().GetPosition().x, 4, 1e-3);
}

TEST_F(Sockets, AToyWhoseArrivalEndsThePressSitsInItsPlace) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Draggable& toy = MakeToy({3, 1.5f}, plate);
    Play(1);
    // A slow glide, so that the press after 0.3 seconds catches the toy on its way.
    socket.receiveData.snapDuration = 1;
    // The arrival switches the toy off, which ends the press from within. The toy must still have
    // its full size and its proper place afterwards.
    socket.handlerReceived.listeners.emplace_back(&toy, "SetEnabled", std::vector<Value>{false});
    socket.TryToReceive(*HandlerOf(toy));
    Play(0.3f);
    Press(toy.GetTransform().GetPosition());
    Play(1);
    EXPECT_NEAR(toy.GetTransform().GetPosition().y, 4, 1e-3);
    EXPECT_NEAR(toy.GetTransform().GetLossyScale().y, 1, 1e-3);
}

TEST_F(Sockets, AToyThatGivesItsFingerAnotherOneStaysInItsSocket) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Draggable &shown = MakeToy({0, 1.5f}, plate), &given = MakeToy({-3, 1.5f});
    Dispenser& dispenser = shown.GetGameObject().AddComponent<Dispenser>();
    dispenser.toy = &given;
    shown.onPointerMoved += {&dispenser, &Dispenser::Give};
    socket.TryToReceive(*HandlerOf(shown));
    Play(1);
    Press({4, 4});
    // The first movement makes the dispenser pass the finger on. The given toy is then in the
    // hand, and the shown one must not be pulled out of its socket.
    Drag({4, 4}, {0, 5});
    EXPECT_TRUE(given.IsInHand());
    EXPECT_EQ(HandlerOf(shown)->GetCurrentSocket(), &socket);
    EXPECT_NEAR(shown.GetTransform().GetPosition().x, 4, 1e-3);
}

TEST_F(Sockets, ASocketThatDoesNotLetGoHasTheToyBack) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Witness& witness = socket.GetGameObject().AddComponent<Witness>();
    Draggable& toy = MakeToy({0, 1.5f}, plate);
    Play(1);
    socket.TryToReceive(*HandlerOf(toy));
    Play(0.3f);
    // Added only when the toy is inside. The socket now refuses to let it go, so a toy that is
    // carried away has to glide back to the middle.
    socket.shouldRemoveSocketHandler += {&witness, &Witness::Refuse};
    Carry({4, 4}, {0, 5});
    Play(0.5f);
    EXPECT_EQ(HandlerOf(toy)->GetCurrentSocket(), &socket);
    EXPECT_NEAR(toy.GetTransform().GetPosition().x, 4, 1e-3);
    EXPECT_NEAR(toy.GetTransform().GetPosition().y, 4, 1e-3);
}

TEST_F(Sockets, WhatLiesInASocketInItsSceneIsItsContents) {
    const auto [socket, toy] = MakeFilledSocket();
    // A single frame has to be enough for the socket to know what lies in it.
    Engine::Step(Frame);
    ASSERT_EQ(socket->Count(), 1);
    EXPECT_EQ(socket->elements[0], HandlerOf(*toy));
    Play(1);
    EXPECT_NEAR(toy->GetTransform().GetPosition().y, 4, 1e-3);
}

TEST_F(Sockets, ASocketAndItsContentsKnowEachOther) {
    // An optional, so that the hold can be ended before Play. The hold within MakeFilledSocket
    // ends earlier, but this outer one keeps the hooks waiting until the list below is set.
    std::optional<HooksHeld> held(std::in_place);
    const auto [socket, toy] = MakeFilledSocket();
    socket->elements = {HandlerOf(*toy)};  // as a save says whose other half is damaged
    held.reset();
    Play(1);
    EXPECT_EQ(HandlerOf(*toy)->GetCurrentSocket(), socket.Get());

    Draggable& copy = Copy(*toy);
    EXPECT_EQ(socket->Count(), 1);
    // The copy is made from a toy that is inside. It must not claim the same socket, which still
    // has one toy and not two.
    EXPECT_FALSE(HandlerOf(copy)->InSocket());
    DestroyNow(&copy.GetGameObject());

    Carry({4, 4}, {0, 3});
    EXPECT_EQ(socket->Count(), 0);
}

TEST_F(Sockets, AToyTakenOutOfPlayReturnsToItsHolderWhenThereIsRoom) {
    const auto [socket, toy] = MakeFilledSocket();
    socket->maxAcceptedItems = 1;
    Play(1);
    toy->respawnInterval = 1;
    // The toy leaves play while the socket has room for one. Its own place has to be free for it
    // when it comes back a second later.
    toy->DestroyMe(false, true, true);
    EXPECT_FALSE(toy->GetGameObject().IsActive());
    Play(2);
    EXPECT_TRUE(toy->GetGameObject().IsActive());
    EXPECT_EQ(HandlerOf(*toy)->GetCurrentSocket(), socket.Get());
    EXPECT_NEAR(toy->GetTransform().GetLossyScale().x, 1, 1e-3);
    EXPECT_FALSE(toy->IsRespawning());
}

TEST_F(Sockets, AToyThatFindsNoRoomStaysOutOfSight) {
    Socket& socket = MakeSocket({4, 4}, plate);
    socket.maxAcceptedItems = 1;
    Draggable &toy = MakeToy({0, 1.5f}, plate), &other = MakeToy({-2, 1.5f}, plate);
    // The toy lies on the floor but belongs to the socket, so that is where it wants to return to.
    toy.SetOriginalParent(&socket);
    toy.respawnInterval = 1;
    Play(0.5f);
    toy.DestroyMe(false, false, false);  // still to be seen
    Carry({-2, 1.5f}, {4, 4});
    Play(2);
    ASSERT_EQ(HandlerOf(other)->GetCurrentSocket(), &socket);
    // The other toy has taken the only place in the meantime. The first one must be out of sight
    // now, though it was still to be seen when it was taken out of play.
    EXPECT_EQ(toy.GetTransform().GetLossyScale().x, 0);
    Carry({4, 4}, {-2, 3});
    // Long, because a toy that found no room doesn't return as soon as there is some but tries
    // again later.
    Play(12);
    EXPECT_EQ(HandlerOf(toy)->GetCurrentSocket(), &socket);
    EXPECT_NEAR(toy.GetTransform().GetLossyScale().x, 1, 1e-3);
}

TEST_F(Sockets, AToyBelongsToTheFirstHolderAboveIt) {
    Ref<Socket> socket;
    Ref<Draggable> tray, cup, hat;
    {
        HooksHeld held;
        socket = &MakeSocket({4, 4}, plate);
        socket->receiveData.snapAxisX = ReceiveData::SnapAxisMode::AlignToSocket;
        // Puts the toy's right edge on the socket's middle: 4 minus half a unit is 3.5, the place
        // that is expected below.
        socket->receiveData.percentX = 1;
        tray = &MakeToyIn(*floor, {0, 2}, plate);
        // Makes the tray a toy and a surface in one. The cup on it then belongs to the tray and
        // not to the floor further up.
        tray->GetGameObject().AddComponent<PlacementCollider>();
        cup = &MakeToyIn(*tray, {0, 3}, plate);
        hat = &MakeToyIn(*socket, {4, 4}, plate);
    }
    Play(1);
    EXPECT_EQ(tray->originalParent.GetStoredComponent(), floor);
    EXPECT_EQ(cup->originalParent.GetStoredComponent(), tray->GetComponent<PlacementCollider>());
    EXPECT_EQ(hat->originalParent.GetStoredComponent(), socket.Get());

    // It returns to where its socket had put it.
    const Vector3 place = hat->GetTransform().GetPosition();
    EXPECT_NEAR(place.x, 3.5f, 0.01);
    Carry(place, {-4, 3});
    hat->respawnInterval = 0.5f;
    hat->DestroyMe(false, true, true);
    Play(2);
    // Going back to the socket is not enough; the toy must get the aligned place again and not the
    // middle.
    EXPECT_NEAR((hat->GetTransform().GetPosition() - place).Length(), 0, 0.01);
}

TEST_F(Sockets, NothingGoesIntoItsOwnContents) {
    Ref<Draggable> box, bag;
    {
        HooksHeld held;
        box = &MakeToy({0, 1.5f}, plate);
        bag = &MakeToy({0, 1.5f}, hook);
        // Each toy gets a socket that takes the other one's tag, so that tags alone would allow a
        // circle.
        for (auto [toy, tag] : {std::pair{box, hook}, std::pair{bag, plate}}) {
            GameObject& inside = MakeBox("inside", {0, 1.5f}, {1, 1}, true);
            inside.AddComponent<SortingGroup>();
            inside.AddComponent<Zone>();
            inside.AddComponent<Socket>().tags = {tag};
            inside.GetTransform().SetParent(&toy->GetTransform());
        }
    }
    Play(1);
    auto socketOf = [](const Ref<Draggable>& toy) {
        return toy->GetGameObject().GetComponentInChildren<Socket>();
    };
    ASSERT_TRUE(socketOf(box)->TryToReceive(*HandlerOf(*bag)));
    // The bag is in the box now. Taking the box into the bag would make each the parent of the
    // other, so this has to fail although the tag fits.
    EXPECT_FALSE(socketOf(bag)->TryToReceive(*HandlerOf(*box)));
    EXPECT_FALSE(socketOf(box)->CanHold(box->GetGameObject()));
}

TEST_F(Sockets, WhatCameInSilenceComesOutLikeAllElse) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Draggable& toy = MakeToy({0, 1.5f}, plate);
    Play(1);
    EXPECT_TRUE(socket.TryToReceive(*HandlerOf(toy), nullptr, nullptr, ReceivingSetting::FullSilent()));
    // After a fully silent receiving the socket doesn't count the toy yet. It still has to come
    // out by finger and fall like others.
    EXPECT_EQ(socket.Count(), 0);
    Play(0.5f);
    Carry({4, 4}, {0, 3});
    EXPECT_FALSE(HandlerOf(toy)->InSocket());
    Play(2);
    EXPECT_NEAR(toy.GetLowestPoint(), 1, 0.02);
}

TEST_F(Sockets, DesignersFillAndEmptyThem) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Draggable& toy = MakeToy({0, 1.5f}, plate);
    Play(1);
    // The steps run one after the other on the same toy, so their order matters. Activating the
    // elements, for example, leaves the body out of the simulation, since an earlier step disabled
    // it and none has enabled it since.
    const struct {
        const char* method;
        std::vector<Value> arguments;
        int count;
        bool isActive, isSimulated;
    } steps[] = {
        {"TryToReceive", {&toy.GetTransform()}, 1, true, true},
        {"DisableElements", {true}, 1, true, false},
        {"DeactivateAllElements", {}, 1, false, false},
        {"ActivateAllElements", {}, 1, true, false},
        {"DisableElements", {false}, 1, true, true},
        {"DisableAllElements", {}, 1, true, false},
        {"EnableAllElements", {}, 1, true, true},
        {"TryToRemove", {&toy, true, true}, 0, true, true},
    };
    for (const auto& [method, arguments, count, isActive, isSimulated] : steps) {
        SCOPED_TRACE(method);
        FrameworkEvent<> event;
        // Calls the method by name with stored values, as a designer's event does. So this also
        // checks that the names and arguments find the right overload.
        event.listeners.emplace_back(&socket, method, arguments);
        event();
        Play(0.3f);
        EXPECT_EQ(socket.Count(), count);
        EXPECT_EQ(toy.GetGameObject().IsActive(), isActive);
        EXPECT_EQ(toy.draggableRigidbody2D->IsSimulated(), isSimulated);
    }
}

// The order differs from class to class, and others rely on it.
TEST_F(Sockets, EveryStepIsToldInItsOrder) {
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    Socket& socket = MakeSocket({4, 4}, plate);
    Draggable &toy = MakeToy({0, 1.5f}, plate), &other = MakeToy({2, 1.5f}, plate);
    Play(1);
    // The neighbour must be inside before the toy comes, as its events tell what happens to others
    // in the same socket.
    socket.TryToReceive(*HandlerOf(other));
    Play(0.3f);
    SocketHandlerBase &handler = *HandlerOf(toy), &neighbour = *HandlerOf(other);
    Zone& zone = *socket.zone;

    // Events are followed in stages, and those of earlier stages go on being noted. That is why
    // the three "comes or goes" lines appear again when the toy is let go.
    diary.Follow("toy: pressed, designers", toy.pointerDown);
    diary.Follow("toy: pressed", toy.onPointerDown);
    diary.Follow("toy: lifted", toy.onPointerMoved);
    diary.Follow("toy: dragged", toy.onPointerDrag);
    diary.Follow("zone: comes or goes, target", zone.SendEnterExitTarget);
    diary.Follow("zone: enter", zone.onDraggableEnter);
    diary.Follow("zone: enter, designers", zone.draggableEnter);
    diary.Follow("toy: enters zone", toy.onZoneEnter);
    diary.Follow("socket: enter", socket.onEnteringOverSocket);
    diary.Follow("socket: enter, designers", socket.draggableEnter);
    diary.Follow("socket: comes or goes, target", socket.SendEnterExitTarget);
    diary.Follow("handler: enter", handler.onOverSocketEnter);
    diary.Follow("handler: enter, designers", handler.socketEnter);
    diary.Follow("handler: comes or goes, target", handler.SendEnterExitTarget);
    Press({0, 1.5f});
    Drag({0, 1.5f}, {4, 4});
    EXPECT_EQ(diary.lines, (std::vector<std::string>{
                               "toy: pressed, designers", "toy: pressed", "toy: lifted", "toy: dragged",
                               "zone: comes or goes, target", "socket: enter", "socket: enter, designers",
                               "socket: comes or goes, target", "handler: enter", "handler: enter, designers",
                               "handler: comes or goes, target", "zone: enter", "zone: enter, designers",
                               "toy: enters zone"}));

    diary.lines.clear();
    diary.Follow("zone: exit", zone.onDraggableExit);
    diary.Follow("toy: dropped on zone", toy.onZoneDrop);
    diary.Follow("zone: drop, designers", zone.draggableDrop);
    diary.Follow("toy: released, designers", toy.pointerUp);
    diary.Follow("toy: released", toy.onPointerUp);
    diary.Follow("neighbour: another is received", neighbour.onSocketReceivingAction);
    diary.Follow("neighbour: another was received", neighbour.onSocketReceivedAction);
    diary.Follow("handler: receiving", handler.onReceivingBySocket);
    diary.Follow("handler: receiving, designers", handler.socketReceiving);
    diary.Follow("socket: receiving", socket.onReceivingHandlerBase);
    diary.Follow("socket: receiving, designers", socket.handlerReceiving);
    Input::Up(0);
    // One frame covers the drop and the receiving. The events of the arrival come after the glide
    // and are followed only from the next stage on.
    Engine::Step(Frame);
    EXPECT_EQ(diary.lines,
              (std::vector<std::string>{
                  "zone: comes or goes, target", "socket: comes or goes, target",
                  "handler: comes or goes, target", "zone: exit", "toy: dropped on zone",
                  "neighbour: another is received", "handler: receiving", "handler: receiving, designers",
                  "socket: receiving", "socket: receiving, designers", "neighbour: another was received",
                  "zone: drop, designers", "toy: released, designers", "toy: released"}));

    diary.lines.clear();
    diary.Follow("handler: in or out, target", handler.SendReceiveRemoveTarget);
    diary.Follow("handler: received", handler.onReceivedBySocket);
    diary.Follow("handler: received, designers", handler.socketReceived);
    diary.Follow("socket: received", socket.onReceivedHandlerBase);
    diary.Follow("socket: received, designers", socket.handlerReceived);
    diary.Follow("socket: in or out, target", socket.SendReceiveRemoveTarget);
    Play(0.3f);
    EXPECT_EQ(diary.lines,
              (std::vector<std::string>{"handler: in or out, target", "handler: received",
                                        "handler: received, designers", "socket: received",
                                        "socket: received, designers", "socket: in or out, target"}));

    diary.lines.clear();
    diary.Follow("neighbour: another is removed", neighbour.onSocketRemovingAction);
    diary.Follow("neighbour: another was removed", neighbour.onSocketRemovedAction);
    diary.Follow("handler: removed", handler.onRemovedFromSocket);
    diary.Follow("handler: removed, designers", handler.socketRemove);
    diary.Follow("toy: falls", toy.inAir);
    diary.Follow("socket: removed", socket.onRemovedHandlerBase);
    diary.Follow("socket: removed, designers", socket.handlerRemoved);
    // With the toy gone the neighbour hears of it before and after the handler does, and the toy
    // falls before the socket tells of the removal.
    socket.TryToRemove(handler, true);
    EXPECT_EQ(diary.lines,
              (std::vector<std::string>{"neighbour: another is removed", "handler: in or out, target",
                                        "handler: removed", "handler: removed, designers",
                                        "neighbour: another was removed", "toy: falls", "socket: removed",
                                        "socket: in or out, target", "socket: removed, designers"}));
}

TEST_F(Sockets, ATagSaysWhereAndHowAToyMustFit) {
    using Effect = DraggableSocketHandler::EffectModule;
    using enum Socket::ReceivingRestrictions;
    const Socket::ReceivingRestrictions none{};
    const struct {
        const char* what;
        Socket::ReceivingRestrictions restrictions;
        // The toy's edges are at x plus and minus half its width. At 1.4 its left edge is at 0.9
        // and touches the socket, at 1.6 it is at 1.1 and doesn't. FitsInside compares sizes
        // alone: a toy of width 2 at 0.5 passes although it reaches to 1.5.
        float x, width;  // of the toy; the socket reaches from -1 to 1
        std::vector<Effect> effects;
        bool fits;
    } cases[] = {
        {"touches", none, 1.4f, 1, {}, true},
        {"lies beside", none, 1.6f, 1, {}, false},
        {"pivot outside", PivotIsInside, 1.4f, 1, {}, false},
        {"pivot inside", PivotIsInside, 0.9f, 1, {}, true},
        {"sticks out", ItemIsInside, 0.9f, 1, {}, false},
        {"lies inside", ItemIsInside, 0.4f, 1, {}, true},
        {"too wide", FitsInside, 0, 2.1f, {}, false},
        {"as wide", FitsInside, 0.5f, 2, {}, true},
        {"far from the middle", none, 1.2f, 1, {{{0.2f, 0}, Effect::Type::DetectionRadius}}, false},
        {"but shifted",
         none,
         1.2f,
         1,
         {{{0.2f, 0}, Effect::Type::DetectionRadius}, {{-0.5f, 0}, Effect::Type::DetectionOffset}},
         true},
        {"only into a full one", none, 0, 1, {{{1, 0}, Effect::Type::IgnoreDetection}}, false},
    };
    Socket& socket = MakeSocket({0, 4}, plate);
    for (const auto& [what, restrictions, x, width, effects, fits] : cases) {
        Draggable& toy = MakeToy({x, 4}, plate);
        // Has to come before the overlaps are collected below, as they depend on the toy's
        // outline.
        As<BoxCollider2D>(toy.draggableCollider)->SetSize({width, 1});
        toy.GetComponent<DraggableSocketHandler>()->tagData[0].effects = effects;
        socket.receivingRestrictions = restrictions;
        // Stands in for what a zone would report about a toy above it, so that CanReceive can be
        // asked without a finger.
        ZoneEventData stay;
        for (Collider2D* touched : Physics2D::OverlapCollider(*toy.draggableCollider))
            stay.OverlapingColliders.emplace_back(touched);
        EXPECT_EQ(socket.CanReceive(*HandlerOf(toy), &stay), fits) << what;
        // The toy goes before the next one is made, so that they never overlap each other.
        DestroyNow(&toy.GetGameObject());
    }
}

TEST_F(Sockets, EffectsComeFromTheFirstEntryEvenWhenALaterOneLetsTheToyIn) {
    Socket& socket = MakeSocket({4, 4}, plate);
    Draggable& toy = MakeToy({0, 1.5f}, plate);
    auto& handler = *toy.GetComponent<DraggableSocketHandler>();
    using Effect = DraggableSocketHandler::EffectModule;
    // One entry for the tag with four effects: half a unit to the right, a quarter turn, half the
    // size and a small collider.
    handler.tagData = {{plate, std::vector<Effect>{{{0.5f, 0}, Effect::Type::Offset},
                                                   {{90, 0}, Effect::Type::Rotation},
                                                   {{0.5f, 0.5f}, Effect::Type::Scale},
                                                   {{0.2f, 0.2f}, Effect::Type::ColliderSize}}}};
    Play(1);
    // Switches the first entry off, which leaves no entry that fits the tag. The second entry,
    // added below without effects, lets the toy in again, but the effects still come from the
    // first.
    handler.SetActiveTagData(plate, false);
    EXPECT_FALSE(socket.TryToReceive(handler));
    handler.tagData.push_back({plate});
    EXPECT_TRUE(socket.TryToReceive(handler));
    Play(0.2f);
    const Transform& transform = toy.GetTransform();
    auto* outline = As<BoxCollider2D>(toy.draggableCollider);
    EXPECT_NEAR(transform.GetPosition().x, 4.5f, 1e-4);
    EXPECT_NEAR(transform.GetAngle(), 90, 1e-3);
    EXPECT_NEAR(transform.GetLocalScale().x, 0.5f, 1e-4);
    EXPECT_EQ(outline->GetSize(), (Vector2{0.2f, 0.2f}));

    // Starts at 4.5, where the offset has put the toy. Taking it out has to undo the turn, the
    // scale and the collider's size.
    Carry({4.5f, 4}, {0, 3});
    EXPECT_NEAR(transform.GetAngle(), 0, 1e-3);
    EXPECT_NEAR(transform.GetLocalScale().x, 1, 1e-4);
    EXPECT_EQ(outline->GetSize(), (Vector2{1, 1}));
}

TEST_F(Sockets, SnappingPutsAToyWhereItsAxisSays) {
    using enum ReceiveData::SnapAxisMode;
    GameObject& box = MakeBox("box", {0, 4}, {4, 4}, true);
    GameObject& disc = GameObject::Make("disc");
    disc.GetTransform().SetPosition({0, 4});
    disc.AddComponent<CircleCollider2D>().SetRadius(2);
    Draggable& toy = MakeToy({0, 4}, plate);  // one unit wide, with its pivot in the middle
    // The toy reaches half a unit to each side and 0.25 is added where an axis snaps.
    // AlignToSocket with 0 puts its left edge on the point, 0.5 + 0.25 = 0.75, and with 1 its
    // right edge, -0.5 + 0.25 = -0.25. InsideCollider keeps the middle between -1.5 and 1.5 in the
    // box: 1.9 becomes 1.5 + 0.25 = 1.75. On the disc 1.9 stays and gives 2.15, while 2.3, beyond
    // the radius of 2, is drawn in to 1.75.
    const struct {
        ReceiveData::SnapAxisMode mode;
        float percent;
        bool staysInside, isRound;
        float from, to;  // seen from the point that the socket snaps to
    } cases[] = {
        {None, 0, false, false, 0.7f, 0.7f},
        {PivotToSocket, 0, false, false, 0.7f, 0.25f},
        {AlignToSocket, 0, false, false, 0.7f, 0.75f},
        {AlignToSocket, 0.5f, false, false, 0.7f, 0.25f},
        {AlignToSocket, 1, false, false, 0.7f, -0.25f},
        {AlignToCollider, 0, false, false, 0, 1.75f},
        {AlignToCollider, 1, true, false, 0, -1.25f},
        {InsideCollider, 0, false, false, 1.2f, 1.45f},
        {InsideCollider, 0, false, false, 1.9f, 1.75f},
        {InsideCollider, 0, false, false, -1.9f, -1.25f},
        {InsideCollider, 0, false, true, 1.9f, 2.15f},
        {InsideCollider, 0, false, true, 2.3f, 1.75f},
        {InsideCollider, 0, false, true, -2.3f, -1.25f},
    };
    for (const auto& [mode, percent, staysInside, isRound, from, to] : cases) {
        SCOPED_TRACE(testing::Message() << "mode " << static_cast<int>(mode) << " from " << from);
        toy.GetTransform().SetPosition({from, 4});
        ReceiveData data;
        data.snapTransform = &box.GetTransform();
        data.snapAxisX = mode;
        data.percentX = percent;
        data.snapAxisOptionX = staysInside;
        data.snapOffset = {0.25f, 0.25f};  // counts where an axis snaps
        auto* receiving = (isRound ? disc : box).GetComponent<Collider2D>();
        Vector2 offset =
            toy.GetComponent<DraggableSocketHandler>()->GetSnappingOffset(data, receiving, nullptr);
        EXPECT_NEAR(offset.x, to, 1e-4);
        // The y axis has no mode set, so its part of snapOffset must not count.
        EXPECT_NEAR(offset.y, 0, 1e-4);
    }
    // The toy is one unit wide and the box 0.4, so there is no range to keep it in. It has to end
    // in the middle from either side.
    box.GetComponent<BoxCollider2D>()->SetSize({0.4f, 4});  // too narrow for it
    ReceiveData data;
    data.snapTransform = &box.GetTransform();
    data.snapAxisX = InsideCollider;
    for (const float from : {-0.5f, 0.5f}) {
        toy.GetTransform().SetPosition({from, 4});
        EXPECT_NEAR(data.GetSnappingOffset(toy, box.GetComponent<Collider2D>()).x, 0, 1e-4);
    }
}

TEST_F(Sockets, APointToSnapToCountsForThePreviewAndTheArrivalAlike) {
    Socket& socket = MakeSocket({4, 4}, plate);
    GameObject& hook = GameObject::Make("hook", socket.GetTransform());
    // The socket is at {4, 4}, so the point to snap to is at {4.3, 4.4}.
    hook.GetTransform().SetLocalPosition({0.3f, 0.4f});
    socket.receiveData.snapTransform = &hook.GetTransform();
    const auto [toy, picture] = MakeToyWithPicture({0, 1.5f});
    Play(1);

    Press({0, 1.5f});
    Drag({0, 1.5f}, {4.6f, 4.2f});
    Play(0.5f);
    // The picture shows the place where the toy would land, while the toy itself stays with the
    // finger at 4.6.
    EXPECT_NEAR((Vector2(picture->GetTransform().GetPosition()) - Vector2{4.3f, 4.4f}).Length(), 0, 0.02);
    EXPECT_NEAR(toy->GetTransform().GetPosition().x, 4.6f, 0.05);
    Drag({4.6f, 4.2f}, {0, 4});  // away from it
    Play(0.3f);
    EXPECT_NEAR(Vector2(picture->GetTransform().GetLocalPosition()).Length(), 0, 1e-4);

    Drag({0, 4}, {4.6f, 4.2f});
    // The picture is out at the socket at this moment. As no leaving is reported, it must find its
    // way back to the toy without that.
    socket.SetEnabled(false);  // tells nobody that the toy leaves
    Drag({4.6f, 4.2f}, {0, 4});
    Release();
    Play(0.5f);
    EXPECT_NEAR(Vector2(picture->GetTransform().GetLocalPosition()).Length(), 0, 1e-4);

    socket.SetEnabled(true);
    Carry(toy->GetTransform().GetPosition(), {4.6f, 4.2f});
    Play(0.3f);
    EXPECT_NEAR((Vector2(toy->GetTransform().GetPosition()) - Vector2{4.3f, 4.4f}).Length(), 0, 1e-3);
}

// Whoever is dressed before a wardrobe gets the hat, though the wardrobe was touched first.
TEST_F(Sockets, OfTwoPlacesTheFrontOneShowsAndTakesTheToy) {
    // The back place reaches from 0 to 6, so the front one lies within its width and both are
    // under the finger at 4.3 and 3.8.
    Socket &back = MakeSocket({3, 4}, plate, {6, 3}), &front = MakeSocket({4, 4}, plate);
    back.zone->sortingGroup->sortingOrder = -1;
    // Negative means that the front place comes first; asked the other way round the sign must
    // change.
    EXPECT_EQ(front.zone->CompareTo(*back.zone), -1);
    EXPECT_EQ(back.zone->CompareTo(*front.zone), 1);
    const auto [toy, picture] = MakeToyWithPicture({0, 1.5f});
    Play(1);
    Press({0, 1.5f});
    Vector2 at{0, 1.5f};
    // The finger goes from one place to the other and back, so that both ways of changing are
    // covered. At 1.5 and 2 only the back place is below it.
    const std::pair<Vector2, const Socket*> steps[] = {
        {{1.5f, 4}, &back}, {{4.3f, 4.1f}, &front}, {{2, 4}, &back}, {{3.8f, 4.1f}, &front}};
    for (const auto& [next, place] : steps) {
        Drag(at, next);
        at = next;
        Play(0.5f);
        const Vector2 gap = picture->GetTransform().GetPosition() - place->GetTransform().GetPosition();
        EXPECT_NEAR(gap.Length(), 0, 0.02) << "at " << at.x;
    }
    Release();
    EXPECT_EQ(HandlerOf(*toy)->GetCurrentSocket(), &front);
}

TEST_F(Sockets, AShelfHandsItsPlacesOut) {
    using enum ZoneSocketDistributor::DistributeSettings;
    const struct {
        ZoneSocketDistributor::DistributeSettings settings;
        // The places are at -2, 0 and 2 and the toy is let go at 1.8, nearest to the last. With
        // room for two a taken place still wins from there, 0.2 away against 1.8. From 1.2 it
        // loses, 0.8 against 1.2, so an empty place is preferred unless the taken one is much
        // closer.
        int taken, expected;  // the place that is taken, and the one that is chosen; none: any other
        int room = 1;
        float x = 1.8f;
    } cases[] = {{Closest, -1, 2},   {Closest, 2, 1},   {Closest, 2, 2, 2}, {Closest, 2, 1, 2, 1.2f},
                 {FirstFree, -1, 0}, {FirstFree, 0, 1}, {Random, 1, -1}};
    for (const auto& [settings, taken, expected, room, x] : cases) {
        std::vector<Ref<Socket>> places;
        GameObject* shelf;
        {
            // The shelf must not start before its three places with their tags and limits hang
            // below it.
            HooksHeld held;
            shelf = &MakeBox("shelf", {0, 5}, {8, 3}, true);
            shelf->AddComponent<SortingGroup>();
            shelf->AddComponent<ZoneSocketDistributor>().distributeSettings = settings;
            for (float x : {-2.f, 0.f, 2.f}) {
                auto& place = GameObject::Make("place", shelf->GetTransform()).AddComponent<Socket>();
                place.GetTransform().SetLocalPosition({x, 0});
                place.tags = {plate};
                place.maxAcceptedItems = room;
                places.push_back(&place);
            }
        }
        Draggable &resident = MakeToy({-4, 1.5f}, plate), &toy = MakeToy({0, 1.5f}, plate);
        Play(1);
        if (taken >= 0) places[taken]->TryToReceive(*HandlerOf(resident));
        Carry({0, 1.5f}, {x, 5});
        const Socket* chosen = HandlerOf(toy)->GetCurrentSocket();
        ASSERT_TRUE(chosen);
        if (expected >= 0) {
            EXPECT_EQ(chosen, places[expected].Get());
        } else {
            EXPECT_NE(chosen, places[taken].Get());
        }
        for (GameObject* object : {shelf, &resident.GetGameObject(), &toy.GetGameObject()}) Destroy(object);
        // Destroy takes effect later, unlike DestroyNow, so time has to pass before the next shelf
        // is built at the same spot.
        Play(0.1f);
    }
}

TEST_F(Sockets, FingersPassThroughWhatLiesInAnIgnoredPlace) {
    Socket& socket = MakeSocket({4, 4}, plate, {4, 4});
    Draggable& toy = MakeToy({0, 1.5f}, plate);
    toy.GetComponent<DraggableSocketHandler>()->tagData[0].effects = {
        {{0, 0}, DraggableSocketHandler::EffectModule::Type::Offset}};
    auto& door = MakeBox("door", {4, 4}, {3, 3}, true);
    door.AddComponent<SortingGroup>().sortingOrder = -1;
    door.AddComponent<Clickable>();
    auto& ignorer = socket.GetGameObject().AddComponent<ClickIgnorer>();
    // This box covers 3 to 4, the lower half of the toy in the socket. At 4.2 the finger still
    // finds the toy, at 3.8 it passes through to the door behind.
    ignorer.colliders = {MakeBox("lower half", {4, 3.5f}, {1, 1}, false).GetComponent<Collider2D>()};
    Play(1);
    socket.TryToReceive(*HandlerOf(toy));
    Play(0.3f);
    EXPECT_EQ(input->GetObjectAtPosition({4, 4.2f}), &toy);
    EXPECT_EQ(input->GetObjectAtPosition({4, 3.8f}), door.GetComponent<Clickable>());
    Carry({4, 4.2f}, {4, 3.6f});
    socket.TryToRemove(*HandlerOf(toy), false, true);
    // Out of the socket the toy can be touched there again, since the ignorer concerns the
    // contents of its socket.
    EXPECT_EQ(input->GetObjectAtPosition({4, 3.8f}), &toy);
}

TEST_F(Sockets, ContentsComeBackFromASave) {
    SerializationMappings::Initialize();
    SerializationWriter writer;
    RuntimeAssetDatabase assets;
    ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
    // The same assets and identifiers serve for writing and reading, so that what is written as a
    // reference to an asset, such as the tag, leads to the same one again.
    assets.AddContainerData(Assets::List(), identifiers);

    auto [socket, toy] = MakeFilledSocket();
    Play(1);
    {
        SerializationTree tree(writer, assets, identifiers);
        RuntimePrefab::SerializeGameObjects(tree, std::vector{&socket->GetGameObject()});
    }
    // The original goes before the save is read, so that what is found afterwards can only come
    // from the save.
    DestroyNow(&socket->GetGameObject());
    SerializationReader reader = writer.GetReader();
    DeserializationTree tree(reader, assets, identifiers);
    std::vector<GameObject*> roots = RuntimePrefab::DeserializeGameObjects(tree, nullptr);
    ASSERT_EQ(roots.size(), 1u);
    Play(0.5f);

    // Both references pointed to the destroyed objects and are set to the new ones. The toy is
    // reached through the socket's contents, which shows that this link was restored too.
    socket = roots[0]->GetComponent<Socket>();
    ASSERT_EQ(socket->Count(), 1);
    toy = socket->elements[0]->GetComponent<Draggable>();
    EXPECT_EQ(HandlerOf(*toy)->GetCurrentSocket(), socket.Get());
    EXPECT_TRUE(toy->IsFromThisRoom());
    Carry({4, 4}, {0, 3});
    EXPECT_EQ(socket->Count(), 0);
    toy->respawnInterval = 0.5f;
    toy->DestroyMe(false, true, true);
    // The toy has to return to the socket from the save, so its home must have come back with it.
    Play(2);
    EXPECT_EQ(HandlerOf(*toy)->GetCurrentSocket(), socket.Get());
}

TEST_F(Sockets, WithoutRoomAnywhereAToyWaitsUntilThereIsSome) {
    Socket& home = MakeSocket({4, 4}, plate);
    home.maxAcceptedItems = 1;
    Draggable &toy = MakeToy({0, 1.5f}, plate), &guest = MakeToy({2, 1.5f}, plate);
    toy.SetOriginalParent(&home);
    toy.respawnInterval = 1;
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    diary.Follow("back", toy.onRespawned);
    Play(1);
    home.TryToReceive(*HandlerOf(guest));
    toy.DestroyMe(true, true, false);
    // The first try after one second finds the guest in the only place. The toy then keeps
    // respawning, with its body out of the simulation.
    Play(12);
    EXPECT_TRUE(toy.IsRespawning());
    EXPECT_FALSE(toy.draggableRigidbody2D->IsSimulated());
    home.TryToRemove(*HandlerOf(guest), true);
    // The place is free by now, but nine seconds later the toy is still away and two more bring it
    // back. So it looks for room at intervals and isn't told when a place becomes free.
    Play(9);
    EXPECT_TRUE(diary.lines.empty());
    Play(2);
    EXPECT_EQ(diary.lines, std::vector<std::string>{"back"});
    EXPECT_EQ(HandlerOf(toy)->GetCurrentSocket(), &home);
    EXPECT_TRUE(toy.draggableRigidbody2D->IsSimulated());
}

TEST_F(Sockets, WhatIsGoneForGoodLeavesItsSocketFirst) {
    Socket& home = MakeSocket({4, 4}, plate);
    Draggable& toy = MakeToy({0, 1.5f}, plate);
    toy.destroyForever = true;
    Diary& diary = GameObject::Make("diary").AddComponent<Diary>();
    diary.Follow("out", home.onRemovedHandlerBase);
    home.TryToReceive(*HandlerOf(toy));
    Play(1);
    toy.DestroyMe(true, true, true);
    // Taking the toy out of play for good has to go through the socket's removal, so that whoever
    // listens there hears of it.
    EXPECT_EQ(diary.lines, std::vector<std::string>{"out"});
    EXPECT_EQ(home.Count(), 0);
}

TEST_F(Sockets, ASwallowedToyStaysOutOfSightUntilItReturns) {
    PlacementCollider& shelf = MakeBox("shelf", {-4, 3}, {2, 0.2f}, false).AddComponent<PlacementCollider>();
    Socket& mouth = MakeSocket({4, 4}, plate);
    Draggable& cake = MakeToy({-4, 3.6f}, plate);
    cake.SetOriginalParent(&shelf);
    cake.respawnInterval = 1;
    Play(1);
    Carry(cake.GetTransform().GetPosition(), {4, 4});
    // The press takes the cake up again, so DestroyMe meets a toy in the hand. The release that
    // follows happens over the socket and must neither put the cake back in nor make it visible.
    Press({4, 4});  // a finger still holds what is eaten
    cake.DestroyMe(false, true, false);
    Release();
    Play(0.5f);
    EXPECT_EQ(cake.GetTransform().GetLossyScale().x, 0);
    EXPECT_FALSE(cake.draggableRigidbody2D->IsSimulated());
    Play(2);
    EXPECT_EQ(mouth.Count(), 0);
    // Its home is the shelf, set above as its original parent, so it returns there and not to the
    // socket that had it last.
    EXPECT_EQ(cake.GetTransform().GetParent(), &shelf.GetTransform());
    EXPECT_NEAR(cake.GetTransform().GetLossyScale().x, 1, 1e-4);
}
