#pragma once
#include "framework/events/FrameworkEvent.h"

// What designers want a click on the button beside it to do.
class ButtonCalls : public Component {
public:
    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.ButtonCalls"};
    static void Describe(Description<ButtonCalls>& type);
    void OnCreated() override;

    FrameworkEvent<> calls;

private:
    void Click() { calls(); }
};
