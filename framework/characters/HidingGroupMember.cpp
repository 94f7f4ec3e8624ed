/*
 * Hides things near a socket while its own object sits in it. Being received picks the places to
 * search, joins a HidingGroup on each matching child and remembers these groups; being removed or
 * destroyed leaves them again. The groups do the hiding, so a thing covered by two members shows
 * only after both have left.
 */
#include "framework/characters/HidingGroupMember.h"

#include "framework/core/Socket.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/Names.h"

void HidingGroupMember::Describe(Description<HidingGroupMember>& type) {
    type.Extends<Component>()
        .Saved("hidingGroups", &HidingGroupMember::hidingGroups)
        .Saved("parent", &HidingGroupMember::parent)
        .Saved("byName", &HidingGroupMember::byName)
        .Saved("nth", &HidingGroupMember::nth)
        .Saved("sensitiveSearch", &HidingGroupMember::sensitiveSearch)
        .Saved("hideNames", &HidingGroupMember::hideNames)
        .SceneOnly("hideTypes", &HidingGroupMember::hideTypes);
}

// Needs a socket handler on the same object, since its two events drive everything here.
void HidingGroupMember::OnCreated() {
    auto& handler = Need<SocketHandlerBase>();
    handler.onReceivedBySocket += {this, &HidingGroupMember::OnReceivedBySocket};
    handler.onRemovedFromSocket += {this, &HidingGroupMember::OnRemovedFromSocket};
}

// Sets the fields after the component was added, so they count from the next time a socket
// receives the object.
HidingGroupMember& HidingGroupMember::Apply(GameObject& object, SelectParent parent, Array<Text> hideNames) {
    auto& member = object.AddComponent<HidingGroupMember>();
    member.parent = parent;
    member.hideNames = std::move(hideNames);
    return member;
}

// Gives the places whose children may be hidden, not the hidden things themselves. Self is the
// socket and CurrentParent the one above it. NthParent goes one level deeper: it gives the
// children of that ancestor, narrowed by byName. When there is no such ancestor the result is
// empty and nothing is hidden.
std::vector<Transform*> HidingGroupMember::GetTarget(Transform& origin) const {
    if (parent == SelectParent::Self) return {&origin};
    Transform* above = GetNthParent(origin, parent == SelectParent::NthParent ? nth : 1);
    if (!above) return {};
    if (parent == SelectParent::CurrentParent) return {above};
    std::vector<Transform*> targets = above->GetChildren();
    std::erase_if(targets, [&](const Transform* child) {
        const bool matches =
            !sensitiveSearch
                ? ContainsIgnoringCase(child->GetName(), byName)
                : child->GetName() == byName || Lowered(child->GetName()).find(byName) != std::string::npos;
        // Without a name to look for, every child stays in the list.
        return !byName.empty() && !matches;
    });
    return targets;
}

// A child must pass both filters, and an empty filter lets everything pass. With hideNames of
// "hair" and no hideTypes, a child called "LongHair" is hidden. The branch that holds this member
// is left out, since it would otherwise hide itself.
void HidingGroupMember::OnReceivedBySocket(Socket* socket) {
    auto isHidden = [this](const Transform* thing) {
        auto hasName = [&](const Text& name) { return ContainsIgnoringCase(thing->GetName(), name); };
        auto hasType = [&](const Type* type) {
            auto isIt = [type](const Component* component) { return type && component->GetType().Is(*type); };
            return std::ranges::any_of(thing->GetGameObject().GetComponents(), isIt);
        };
        return (hideNames.empty() || std::ranges::any_of(hideNames, hasName)) &&
               (hideTypes.empty() || std::ranges::any_of(hideTypes, hasType));
    };
    for (const Transform* target : GetTarget(socket->GetTransform()))
        for (Transform* child : std::vector(target->GetChildren()))
            if (isHidden(child) && !GetTransform().IsChildOf(*child))
                hidingGroups.push_back(&HidingGroup::AddTransformToHidingGroup(*child, GetTransform()));
}

void HidingGroupMember::LeaveGroups() {
    // The list is emptied before the groups are told, so a second call, as when removal is
    // followed by destruction, finds nothing to leave. A group may be gone already, hence the
    // check.
    for (const Ref<HidingGroup>& group : std::exchange(hidingGroups, {}))
        if (group) group->Remove(GetTransform());
}
