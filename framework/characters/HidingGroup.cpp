/*
 * Keeps target objects inactive while at least one member is listed and shows them again when the
 * last one goes. Every change ends in Refresh, which brings the targets in line with the list. A
 * group that has ended is marked at once, so that nobody joins it while it waits to be destroyed.
 */
#include "framework/characters/HidingGroup.h"

void HidingGroup::Describe(Description<HidingGroup>& type) {
    type.Extends<Component>()
        .Saved("targets", &HidingGroup::targets)
        .Saved("members", &HidingGroup::members)
        .Saved("autoDestroy", &HidingGroup::autoDestroy)
        .Designers("RemoveAll", &HidingGroup::RemoveAll);
}

// Members that no save kept must not hide anything for ever.
void HidingGroup::OnAfterDeserialize() {
    if (!members.empty()) Refresh();
}

// Adding the same member twice lists it once, so a single Remove is enough to let go.
void HidingGroup::Add(Transform& member) {
    if (std::ranges::find(members, Ref(&member)) == members.end()) members.push_back(&member);
    Refresh();
}

void HidingGroup::Remove(Transform& member) {
    std::erase(members, Ref(&member));
    Refresh();
}

void HidingGroup::Refresh() {
    // Destroyed members are dropped first, because whether the list is empty decides everything
    // below.
    std::erase_if(members, [](Transform* member) { return !member; });
    // Not after the end: RemoveAll empties the targets on purpose, and filling in the own object
    // here would show it again.
    if (targets.empty() && !hasEnded) targets = {&GetGameObject()};
    for (GameObject* target : targets)
        if (target && target->IsActive() != members.empty()) target->SetActive(members.empty());
    if (!members.empty() || !autoDestroy) return;
    hasEnded = true;
    targets.clear();
    Destroy(this);
}

// The targets go before Refresh sees the empty member list, so nothing is switched back on.
void HidingGroup::RemoveAll() {
    members.clear();
    targets.clear();
    hasEnded = true;
    Refresh();
}

HidingGroup& HidingGroup::AddTransformToHidingGroup(Transform& groupTarget, Transform& memberTarget) {
    const auto groups = groupTarget.GetGameObject().GetComponents<HidingGroup>();
    // Takes the first group that has not ended, or adds a new one, so several members can share
    // one group on the same object.
    const auto found = std::ranges::find(groups, false, &HidingGroup::hasEnded);
    HidingGroup& group =
        found == groups.end() ? groupTarget.GetGameObject().AddComponent<HidingGroup>() : **found;
    group.Add(memberTarget);
    return group;
}
