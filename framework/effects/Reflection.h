#pragma once
#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"

class SpriteRenderer;

// What the glass of a mirror shows: the nearest face, of those who sit first. Each look costs as much as a
// photo, so there are only a few in a second, and none while the child sees no mirror.
class Reflection : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Reflection"};
    static void Describe(Description<Reflection>& type);
    void OnUpdate() override;
    void OnDestroyed() override { Show(nullptr); }

    Ref<Camera> cam;     // goes where the face is, and serves nothing else
    Vector2 size;        // of the glass
    float reach = 2.2f;  // to both sides

private:
    bool IsInSight() const;
    const SpriteRenderer* FindFace() const;
    Sprite* TakePicture(const SpriteRenderer& face);
    void Show(Sprite* newPicture);

    Ref<Sprite> picture;
    double nextLook = 0;
};
