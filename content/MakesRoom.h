#pragma once
#include <span>

#include "framework/core/ShelfRow.h"
#include "framework/core/Socket.h"

class Draggable;

// Beside the socket of a boat, a tub or a bed: who is in it moves up for the next one, as long as all
// faces are seen.
class MakesRoom : public Component {
public:
    static constexpr TypeName Stored{"Content", "Content.MakesRoom"};
    static void Describe(Description<MakesRoom>& type);
    void OnCreated() override;
    void OnFirstFrame() override;

    float width = 2;        // from the first seat to the last
    float apart = 2;        // two of them, while there is room
    bool isDeep = false;    // people look out above the toys there
    Ref<Socket> neighbour;  // above the same middle: who is in there moves up, too
    Ref<Socket> pillow;     // on the left, if any: nothing lies before the faces there
    Ref<Socket> farPillow;  // nor there, on the right

private:
    void Socket_Changed(Socket* socket, SocketHandlerBase*);
    bool HasRoomFor(SocketHandlerBase* newcomer, const ZoneEventData*, const DraggableEventData*);
    void MoveUpLater();
    void MoveUp();
    void MoveUpFor(const Draggable* newcomer);  // or all, for nullptr
    std::vector<float> SpreadOut(std::span<Draggable* const> row) const;
    static void ShowAll(const std::vector<Draggable*>& sitting, const std::vector<float>& seats);
    Stretch GetRoom(std::size_t count) const;

    Ref<Draggable> changed;  // what came or went last
    bool isMovingUp = false;
};
