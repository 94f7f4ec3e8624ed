#pragma once
#include "engine/objects/Transform.h"

// Hides things for as long as it has members.
class HidingGroup : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.HidingGroup"};
    static void Describe(Description<HidingGroup>& type);
    void OnAfterDeserialize();  // also on what it hides itself, which no other hook reaches

    void Add(Transform& member);
    void Remove(Transform& member);
    void Refresh();
    void RemoveAll();  // the things stay hidden

    // Makes a group of the object when it is none yet.
    static HidingGroup& AddTransformToHidingGroup(Transform& groupTarget, Transform& memberTarget);

    Array<Ref<GameObject>> targets;  // none: its own object
    List<Ref<Transform>> members;
    bool autoDestroy = true;  // with its last member

private:
    bool hasEnded = false;
};
