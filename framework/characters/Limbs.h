#pragma once
#include "engine/objects/Transform.h"

// Arms and legs that swing when their owner is carried.
class Limbs : public Component {
public:
    struct Module {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Limbs+Module"};
        static void Describe(Description<Module>& type);

        bool Rotate(float speed, float angle, bool relativeInertia);
        bool Rotate(float speed, bool relativeInertia) {
            return Rotate(speed, defaultRotation, relativeInertia);
        }
        float SafeAngle(float angle) const { return std::clamp(angle + offset, lowerLimit, upperLimit); }

        bool active = true;
        Ref<Transform> transform;  // turns about its own place; angles are the world's
        float defaultRotation = 0, capturedRotation = 0;
        float lowerLimit = -45, upperLimit = 45;
        bool discreetUpdate = true;  // rests when it is where it should be
        float rotationSpeed = 1;
        float horizontalBalance = 0;  // a share of 90 degrees, on the way down
        bool mirrorInertia = false;   // of the other side
        float offset = 0;
        Ref<Transform> lookAtTransform;  // points there, whatever moves
        float lastAngle = 0;
    };

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.Limbs"};
    static void Describe(Description<Limbs>& type);
    void OnEnabled() override { BeginHere(); }
    void OnFirstFrame() override;
    void OnUpdate() override;

    void SetToDefaults(bool capturePose);
    void CapturePose();
    void SetFromCapture();

    Array<Module> limbs;
    float minSpeedFactor = 0.1f,
          maxSpeedFactor = 3;  // units a frame: when they begin to swing, and swing most

private:
    void BeginHere() { lastPosition = GetTransform().GetPosition(); }  // the way so far is no movement

    bool isMoving = false;
    Vector2 moveDelta;
    Vector3 lastPosition;
};
