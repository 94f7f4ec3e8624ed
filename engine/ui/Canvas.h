#pragma once
#include "engine/drawing/SortingGroup.h"

// A panel: it shows the graphics below it in the hierarchy, each over those before it. Unless it lies in the
// world like any other object, it stays before the main camera and is as large as the screen. Its units are
// then the texels of its drawings, and its scale turns them into the world's.
class Canvas : public DrawnAsOne {
public:
    static constexpr TypeName Stored{"Engine", "Engine.Canvas"};
    static constexpr float ScreenHeight = 768;  // in its units, on any screen

    static void Describe(Description<Canvas>& type);
    Canvas() { SetSortingLayerName(SortingLayers::BackToFront.back()); }
    void OnEnabled() override;
    void OnFirstFrame() override { FollowCamera(); }
    void OnDisabled() override;

    bool isInWorld = false;

private:
    friend class Engine;

    static void FollowCameras();  // right before all is drawn
    void FollowCamera();
};
