#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Clickable.h"
#include "framework/rooms/RoomManager.h"

// The lens of the periscope. It is dragged over what is to be seen there, and the camera follows. The
// collector comes to the finger that presses it, and goes along.
class VelmoraSecondPeriscope : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondPeriscope"};
    static void Describe(Description<VelmoraSecondPeriscope>& type);
    void OnEnabled() override;
    void OnFirstFrame() override;
    void OnUpdate() override;

    Vector2 ClampView(Vector2 place) const;
    void Collector(Vector2 pos);  // as far as it can be seen

    Vector2 ClampHorizontal, ClampVertical;  // from the lowest to the highest place of the lens
    Ref<Transform> collector;
    Array<Ref<SpriteRenderer>> BorderSprite;  // what hides all around it

private:
    void SetMaskBorder();
    void Clickable_OnPointerDown(const DownInputData& press);
    void Clickable_OnPointerHold(const HoldInputData& press);
    void Clickable_OnPointerUp(const UpInputData&) { isHeld = false; }
    void FollowWithCamera();

    Ref<RoomManager> roomManager;
    bool isHeld = false;                                // by a press that was accepted
    float eye = 0;                                      // where the view was
    bool holdsCollector = false;                        // in that press
    Vector2 startperiscopePosition, startDragPosition;  // of the lens and of the finger
};
