#pragma once
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Routine.h"

// Shows particles: those of a system that it finds on its object or below it, or of one that it makes, from a
// template or from nothing, as its own fields say.
class ParticleSystemEntity final : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ParticleSystemEntity"};
    static void Describe(Description<ParticleSystemEntity>& type);
    void OnFirstFrame() override;
    void OnDestroyed() override;
    void OnBeforeSerialize();

    ParticleSystem& GetParticleSystem();  // makes one when there is none
    bool IsPlaying();
    bool IsEmitting();
    bool IsPaused();

    void Create(ParticleSystem* original);  // none: a copy of the entity's own template, if it has one
    // All of these do nothing while the entity is disabled.
    void Play();
    void Stop();
    void Clear();
    void StopAndClear();

    // Of what flies from now on. An entity that found its system only remembers them.
    void ChangeColor(Color color) { ChangeColor(color, color); }
    void ChangeColor(Color color1, Color color2) { SetColors({color1, color2}, false); }
    void ChangeColorRecursive(Color color) { ChangeColorRecursive(color, color); }
    void ChangeColorRecursive(Color color1, Color color2) { SetColors({color1, color2}, true); }
    void ChangeColor(Color color, int subIndex) { ChangeColor(color, color, subIndex); }
    void ChangeColor(Color color1, Color color2, int subIndex);  // of one of its systems: 0 is the main one

    // Only of a system that it made. To multiply begins each time with the speed that the entity's field
    // says.
    void ChangeSimulationSpeed(float speed) { SetSpeed(speed, false); }
    void ChangeSimulationSpeedRecursive(float speed) { SetSpeed(speed, true); }
    void MultiplySimulationSpeed(float multiply) { SetSpeed(simulationSpeed * multiply, false); }
    void MultiplySimulationSpeedRecursive(float multiply) { SetSpeed(simulationSpeed * multiply, true); }

    static constexpr auto UnsetMode = static_cast<ParticleRenderMode>(std::numeric_limits<int>::min());
    static constexpr float Unset = std::numeric_limits<float>::lowest();

    Ref<ParticleSystem> templateSystem;
    bool autoCreate = true;
    Vector2 lifetime{0, 1}, speed{0, 1}, size{0, 1}, gravity{1, 1};
    SimulationSpace space = SimulationSpace::Local;
    float simulationSpeed = 1;
    Ref<Material> material;
    Ref<Texture2D> image;
    Color color1{1, 0, 0, 1}, color2{0, 0, 1, 1};
    bool recursiveColors = false;
    Vector2 rate{50, 50};
    EmitterShape shape = EmitterShape::Sphere;
    float shapeRadius = 1, shapeRadiusThickness = 1, shapeRadiusDonut = 0.5f, shapeArc = 360, shapeAngle = 0;
    bool start = true;  // plays at once
    bool loop = true;
    float duration = 1;
    ScalingMode scaleMode = ScalingMode::Hierarchy;
    ParticleRenderMode mode = UnsetMode;
    float mode1 = Unset, mode2 = Unset,
          mode3 = Unset;  // the camera's velocity scale, velocity and length scale
    StopAction stop = StopAction::None;
    bool destroyEntityToo = false;  // its object goes with a system that ends by destruction

private:
    ParticleSystem* Find();
    void SetMain();
    void SetEmissionAndShape();
    void SetProperties();
    void SetColors(ColorRange colors, bool recursive);
    void SetSpeed(float newSpeed, bool recursive);
    std::vector<ParticleSystem*> GetSystems(bool recursive) const;
    Routine IE_LiveCheckOfPS();

    Ref<ParticleSystem> ps;
    std::vector<Ref<ParticleSystem>> pss;  // it and those below it, as they were when it was made
    Ref<Sprite> picture;                   // shows the image
    bool inited = false;                   // it made its system itself
    RoutineHandle liveCheck;
};
