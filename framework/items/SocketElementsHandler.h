#pragma once
#include "framework/core/DraggableSocketHandler.h"
#include "framework/items/HiddenThings.h"

// Beside a socket: what comes there with sockets of its own, like a tray, loses what lies in them, or it is
// hidden until the tray is gone.
class SocketElementsHandler : public Component {
public:
    enum class ContextType { OnEnter, OnReceiving, OnReceived };
    enum class EffectType { Discard, Hide };

    struct Module {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SocketElementsHandler+Module"};
        static void Describe(Description<Module>& type);

        Array<Ref<SocketTag>> tags = None;  // of the sockets that come along
        EffectType effectType = EffectType::Discard;
        bool disable = true;  // these sockets, too
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.SocketElementsHandler"};
    static void Describe(Description<SocketElementsHandler>& type);
    void OnFirstFrame() override;

    ContextType context = ContextType::OnEnter;
    Array<Ref<SocketTag>> activatingTags;  // of what may be affected
    Array<Module> modules;                 // the first that fits a socket counts

private:
    struct Affected {
        Ref<Socket> socket;
        bool disabled;
        HiddenThings hidden;
    };

    void Entered(Socket*, SocketHandlerBase* item, const ZoneEventData&, const DraggableEventData&);
    void Exited(Socket*, SocketHandlerBase* item, const ZoneEventData&, const DraggableEventData&);
    void Receiving(Socket*, SocketHandlerBase* item, ReceiveData&);
    void Received(Socket*, SocketHandlerBase* item);
    void Removed(Socket*, SocketHandlerBase* item);

    void Receive(SocketHandlerBase* item, bool wasHere = false);
    void Remove(SocketHandlerBase* item);
    bool IsAffected(const Socket& carried) const;

    Ref<Socket> socket;
    std::vector<Affected> affected;
};

template <>
inline constexpr auto EnumerationOf<SocketElementsHandler::ContextType> =
    Enumeration({"Extensions", "Framework.Extensions.SocketElementsHandler+ContextType"},
                {{"OnEnter", 0}, {"OnReceiving", 1}, {"OnReceived", 2}});
template <>
inline constexpr auto EnumerationOf<SocketElementsHandler::EffectType> = Enumeration(
    {"Extensions", "Framework.Extensions.SocketElementsHandler+EffectType"}, {{"Discard", 0}, {"Hide", 1}});
