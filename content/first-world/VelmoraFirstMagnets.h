#pragma once
#include "engine/objects/Transform.h"
#include "framework/core/Clickable.h"

// Follows the finger over its board, and stays where it is let go.
class VelmoraFirstMagnets : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstMagnets"};
    static void Describe(Description<VelmoraFirstMagnets>& type);
    void OnFirstFrame() override;

    Ref<Transform> min, max;  // corners of the board

private:
    void Clickable_OnPointerDown(const DownInputData& data);
    void Clickable_OnPointerHold(const HoldInputData& data);
    void Clickable_OnPointerUp(const UpInputData& data);
    void MoveTo(Vector2 finger);

    Vector2 grip;  // from the finger to its middle
};
