#pragma once
#include "content/Prop.h"
#include "framework/actions/modules/ActionModuleTransform.h"
#include "framework/core/Clickable.h"

// A door that slides before its shelves. Nobody reaches through it: what is behind is far away until it is
// open.
class VelmoraFirstSlidingDoor : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstSlidingDoor"};
    static void Describe(Description<VelmoraFirstSlidingDoor>& type);

    bool isOpen = true;
    Vector2 offset;              // of the closed door
    List<Ref<Transform>> socks;  // what is behind it

protected:
    void Begin() override;
    void Rest() override;

private:
    void Clickable_OnPointerDown(const DownInputData&);
    void PutThingsInReach();  // or out of it

    Ref<Clickable> clickable;
    ActionModuleTransformPosition actionModule;
};
