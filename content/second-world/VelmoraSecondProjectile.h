#pragma once
#include "engine/objects/Transform.h"

class Socket;
class SocketHandlerBase;

// A sling. What lies in its cradle flies off when the handle is let go, away from it, and the further the
// more it was pulled.
class VelmoraSecondProjectile : public Component {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondProjectile"};
    static void Describe(Description<VelmoraSecondProjectile>& type);
    void OnEnabled() override;
    void OnFirstFrame() override;

    void SocketReciveProjectile();  // the cradle took something
    void LookRotation();            // the handle moves
    void ReleaseDrag();

    Ref<Transform> dragPoint;                   // the handle
    Ref<Transform> SocketTransform;             // the cradle
    Ref<Transform> shootDir;                    // shots go from its first child to it
    float rotationMin = 320, rotationMax = 40;  // degrees from straight up, to the left
    float MinBowDragDistance = 0.5f, MaxBowDragDistance = 1.5f;
    float ProjectileForce = 10;  // of a full pull, on what weighs 1
    bool horizontalOrientation = true;
    float projectileRotationAngle = -180;  // of the cradle at rest
    Vector2 projectileOffsetPosition{0, -1};
    bool isDraggable = false;  // what is in the cradle sinks with the pull

    bool showAimDirection = false;
    Ref<Transform> UIDirectionHolder;
    Array<Ref<GameObject>> shootDirectionIcons;  // dots in a row; the first stays
    float shootDirectionIconsDistance = 0;

private:
    void LayInCradle();
    void Cradle_onRemovedHandlerBase(Socket*, SocketHandlerBase* thing);
    float ClampAngle(float angle, float from, float to) const;
    void PullDistanceCheck();
    void ShowDirection(float dist);
    void Shoot();
    Vector2 DirTest() const;

    bool isSocketEmpty = true;  // nothing was taken since the last shot
    Ref<Transform> projectile;
    float curentDistance = 0;  // the last pull, as a share of the longest
};
