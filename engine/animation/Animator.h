#pragma once
#include "engine/animation/RuntimeAnimatorController.h"
#include "engine/objects/Component.h"

// Is in one of its controller's states and keeps that state's time. What moves in a state will be read from
// the controller at that time.
class Animator : public Component {
public:
    enum class UpdateMode { Normal, AnimatePhysics, UnscaledTime };
    enum class CullingMode { AlwaysAnimate, CullUpdateTransforms, CullCompletely };

    static void Describe(Description<Animator>& type);
    void OnEnabled() override;
    void OnUpdate() override;

    void Play(const Text& newState);  // from its start
    const std::string& GetState() const { return state; }
    float GetStateTime() const { return stateTime; }

    Ref<RuntimeAnimatorController> controller;
    float speed = 1;
    UpdateMode updateMode = UpdateMode::Normal;
    bool logWarnings = true;

    // Kept for saves; nothing here acts on them.
    Vector3 rootPosition;
    Quaternion rootRotation;
    bool linearVelocityBlending = false, applyRootMotion = false, layersAffectMassCenter = false;
    bool fireEvents = true;
    float feetPivotActive = 0, recorderStartTime = 0, recorderStopTime = 0;
    CullingMode cullingMode = CullingMode::AlwaysAnimate;

private:
    std::string state;
    float stateTime = 0;
};

template <>
inline constexpr auto EnumerationOf<Animator::UpdateMode> = Enumeration(
    {"Engine", "Engine.AnimatorUpdateMode"}, {{"Normal", 0}, {"AnimatePhysics", 1}, {"UnscaledTime", 2}});
template <>
inline constexpr auto EnumerationOf<Animator::CullingMode> =
    Enumeration({"Engine", "Engine.AnimatorCullingMode"},
                {{"AlwaysAnimate", 0}, {"CullUpdateTransforms", 1}, {"CullCompletely", 2}});
