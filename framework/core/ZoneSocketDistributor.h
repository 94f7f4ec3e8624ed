#pragma once
#include "framework/core/Zone.h"

class Socket;

// A shelf, a tray, a bench: what is dropped anywhere on it goes to one of the sockets below it.
class ZoneSocketDistributor : public Zone {
public:
    enum class DistributeSettings { Closest, FirstFree, Random };

    static constexpr TypeName Stored{"Core", "Framework.Core.ZoneSocketDistributor"};
    static void Describe(Description<ZoneSocketDistributor>& type);
    void OnFirstFrame() override;
    void OnDraggableDrop(const ZoneEventData& stay, const DraggableEventData& drag) override;

    static bool Distributes(const Socket& socket);  // whether the socket's zone does

    DistributeSettings distributeSettings = DistributeSettings::Closest;

private:
    std::vector<Ref<Socket>> Sockets;
};

template <>
inline constexpr auto EnumerationOf<ZoneSocketDistributor::DistributeSettings> =
    Enumeration({"Core", "Framework.Core.ZoneSocketDistributor+DistributeSettings"},
                {{"Closest", 0}, {"FirstFree", 1}, {"Random", 2}});
