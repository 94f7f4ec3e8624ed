#pragma once
#include "engine/drawing/Texture2D.h"
#include "engine/math/Affine.h"
#include "engine/math/LayerMask.h"
#include "engine/objects/Component.h"

class Material;

// Changes what a camera sees. Whoever gives itself to one takes itself back before it goes.
class IPictureEffect {
public:
    virtual ~IPictureEffect() = default;
    virtual RenderTexture& GetFilm() = 0;              // as large as the screen; the camera draws into it
    virtual void LayOver(RenderTexture* picture) = 0;  // what shows the film now; none: the screen
};

// Sees a rectangle of the world and draws it, on the screen or into a texture.
class Camera final : public Component {
public:
    static void Describe(Description<Camera>& type);
    void OnEnabled() override;
    void OnDisabled() override;

    static Camera* GetMain();                     // the first that draws on the screen
    static const std::vector<Camera*>& GetAll();  // that are on, in the order in which they draw

    float GetAspect() const;  // width over height of what it draws
    Rect GetView() const;     // what it sees of the world
    Vector3 GetEye() const;   // before the middle of that
    // Screen positions are pixels from the lower left corner.
    Vector3 ScreenToWorld(Vector2 screen) const;
    Vector2 WorldToScreen(Vector3 world) const;

    void Render();  // at once, whether it is enabled or not

    float orthographicSize = 3.84f;  // half the height of what it sees
    float nearClipPlane = 0.3f, farClipPlane = 1000;
    float depth = 0;  // cameras draw in this order, lower first
    LayerMask cullingMask = AllLayers;
    Color backgroundColor{0.2f, 0.3f, 0.5f, 1};
    Ref<RenderTexture> targetTexture;  // none: the screen
    Rect viewport{0, 0, 1, 1};         // the share of it that the camera fills
    // It sees what lies so far beside it. Panels push the view aside with this: where the camera stands is
    // not their concern, and whoever moves it need not know of them.
    Vector2 lensShift;
    IPictureEffect* effect = nullptr;  // has the picture before anybody sees it

private:
    Vector2 GetTargetSize() const;  // in pixels
    Rect GetPixels() const;         // of it, that the camera fills
    Affine ToPicture() const;
    void DrawPicture() const;
    void DrawWorld() const;
};

// To the screen where no target is given. A material lays the picture over what is there, in its own colour.
void CopyPicture(RenderTexture& from, RenderTexture* to, const Material* through = nullptr);
