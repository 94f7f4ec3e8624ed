#pragma once
#include "framework/utility/PersistentIdentifier.h"

// Waits in a room until its day comes.
class DailyGiftBase : public PersistentIdentifier {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.DailyGiftBase"};
    static void Describe(Description<DailyGiftBase>& type);

    // The child has it. The call may come while the room is about to be saved, when nobody who subscribes now
    // is told of that any more: whatever it begins must already hold in this save.
    virtual void GiveGift() { active = false; }

    bool active = true;  // not given yet

protected:
    DailyGiftBase() = default;
};

// A toy.
class DailyGiftDraggable : public DailyGiftBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.DailyGiftDraggable"};
    static void Describe(Description<DailyGiftDraggable>& type) { type.Extends<DailyGiftBase>(); }
};
