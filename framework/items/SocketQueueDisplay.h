#pragma once
#include "framework/core/Draggable.h"
#include "framework/core/Socket.h"

// A socket that shows only one of the things that it holds: the newest, the oldest, or any.
class SocketQueueDisplay final : public Socket {
public:
    enum class QueueType { LIFO, FIFO, Random };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SocketQueueDisplay"};
    static void Describe(Description<SocketQueueDisplay>& type);
    void OnCreated() override;

    Draggable* LastEnabledItem() const { return lastEnabledItem; }
    Draggable* ShowNextInQueue(bool enableColliders);  // hides no other
    void ShowNextInQueue() { ShowNextInQueue(true); }
    void HideQueueItems();
    void StartShowProcess();  // after a while

    Event<Draggable*> onQueueItemBecameVisible;
    Event<> onQueueEmpty;
    FrameworkEvent<> queueItemBecameVisible, queueEmpty;

    float nextItemDelay = 10;
    QueueType type = QueueType::LIFO;
    bool autoShowHide = true;  // else whoever drives it says what is seen

private:
    void Received(Socket*, SocketHandlerBase*);
    void Removed(Socket*, SocketHandlerBase* item);

    bool showInvokeCalled = false;
    Ref<Draggable> lastEnabledItem;
};

template <>
inline constexpr auto EnumerationOf<SocketQueueDisplay::QueueType> =
    Enumeration({"Extensions", "Framework.Extensions.SocketQueueDisplay+QueueType"},
                {{"LIFO", 0}, {"FIFO", 1}, {"Random", 2}});
