#pragma once
#include "engine/animation/RuntimeAnimatorController.h"
#include "engine/objects/Component.h"

// Moves what lies on and below its object as the state tells that it is in. Saves keep none of that: where it
// must go on after a load, somebody plays the state again.
class Animator : public Component {
public:
    enum class UpdateMode { Normal, AnimatePhysics, UnscaledTime };
    enum class CullingMode { AlwaysAnimate, CullUpdateTransforms, CullCompletely };

    static void Describe(Description<Animator>& type);
    void OnEnabled() override;
    void OnUpdate() override;

    void Play(const Text& name);  // from its start
    const std::string& GetState() const { return stateName; }
    float GetStateTime() const { return std::max(stateTime, 0.f); }

    Ref<RuntimeAnimatorController> controller;
    float speed = 1;
    UpdateMode updateMode = UpdateMode::Normal;
    bool logWarnings = true, fireEvents = true;

    // Kept for saves; nothing here acts on them.
    Vector3 rootPosition;
    Quaternion rootRotation;
    bool linearVelocityBlending = false, applyRootMotion = false, layersAffectMassCenter = false;
    float feetPivotActive = 0, recorderStartTime = 0, recorderStopTime = 0;
    CullingMode cullingMode = CullingMode::AlwaysAnimate;

private:
    const AnimatorState* FindState(const std::string& name) const;
    void Call(const std::string& method);

    std::string stateName;
    float stateTime = 0;  // below 0 until its first frame
    int plays = 0;
};

template <>
inline constexpr auto EnumerationOf<Animator::UpdateMode> = Enumeration(
    {"Engine", "Engine.AnimatorUpdateMode"}, {{"Normal", 0}, {"AnimatePhysics", 1}, {"UnscaledTime", 2}});
template <>
inline constexpr auto EnumerationOf<Animator::CullingMode> =
    Enumeration({"Engine", "Engine.AnimatorCullingMode"},
                {{"AlwaysAnimate", 0}, {"CullUpdateTransforms", 1}, {"CullCompletely", 2}});
