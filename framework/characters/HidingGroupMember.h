#pragma once
#include "framework/characters/HidingGroup.h"
#include "framework/utility/SerializableType.h"

class Socket;
class SocketHandlerBase;

// Something worn that covers what lies near its socket: a helmet, the hair.
class HidingGroupMember : public Component {
public:
    enum class SelectParent { CurrentParent, NthParent, Self };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.HidingGroupMember"};
    static void Describe(Description<HidingGroupMember>& type);
    void OnCreated() override;
    void OnDestroyed() override { LeaveGroups(); }

    static HidingGroupMember& Apply(GameObject& object, SelectParent parent, Array<Text> hideNames);

    List<Ref<HidingGroup>> hidingGroups;                // that it has joined
    SelectParent parent = SelectParent::CurrentParent;  // below which it hides; seen from the socket
    Text byName = None;                                 // only those children of the nth parent
    int nth = 0;
    bool sensitiveSearch = false;
    Array<Text> hideNames;              // what is hidden there; none: all
    Array<SerializableType> hideTypes;  // and only what carries one of these

private:
    std::vector<Transform*> GetTarget(Transform& origin) const;
    void OnReceivedBySocket(Socket* socket);
    void OnRemovedFromSocket(Socket*) { LeaveGroups(); }
    void LeaveGroups();
};

template <>
inline constexpr auto EnumerationOf<HidingGroupMember::SelectParent> =
    Enumeration({"Extensions", "Framework.Extensions.HidingGroupMember+SelectParent"},
                {{"CurrentParent", 0}, {"NthParent", 1}, {"Self", 2}});
