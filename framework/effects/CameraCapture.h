#pragma once
#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"

class Draggable;

// Makes pictures of what a camera sees.
class ModuleCameraCapture {
public:
    static constexpr int DEFAULT_PIXELS_PER_UNIT = 100;

    explicit ModuleCameraCapture(Camera* cam = nullptr) : cam(cam) {}
    // The size is the one at normal quality. None without a camera.
    Sprite* Capture(int width, int height, ColorFormat format, float quality);

private:
    Ref<Camera> cam;
};

// Takes photos, with a camera that serves nothing else, and puts them on things that can be carried.
class CameraCapture : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.CameraCapture"};
    static void Describe(Description<CameraCapture>& type);
    void OnCreated() override;

    // In the place of its first picture, and just as large. Neither the draggable nor this is in the photo.
    void Capture(Draggable* draggable, ColorFormat format, float quality);

    Ref<Camera> cam;
    bool seesWhatIsSeen = false;  // the whole view of who takes the photo, from its lower edge upwards

private:
    void Aim(float aspect) const;
    void Release(Sprite* replaced);

    ModuleCameraCapture captureModule;
    std::vector<Ref<Sprite>> photos;  // of this visit; those that saves bring back are the saves' own
};
