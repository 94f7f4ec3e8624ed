#pragma once
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"
#include "engine/math/Affine.h"
#include "engine/particles/Emitter.h"

// Each particle has one colour from somewhere between the two.
struct ColorRange {
    static constexpr TypeName Stored{"Engine", "Engine.ColorRange"};
    static void Describe(Description<ColorRange>& type);
    static void FromShort(WrittenValue& written);  // one colour, or a list of two

    ColorRange(Color all = Color::White()) : from(all), to(all) {}
    ColorRange(Color from, Color to) : from(from), to(to) {}

    Color from, to;
};

enum class SimulationSpace : std::int32_t { Local, World, Custom };
enum class ScalingMode : std::int32_t { Hierarchy, Local, Shape };
enum class StopAction : std::int32_t { None, Disable, Destroy, Callback };
enum class ParticleRenderMode : std::int32_t { Billboard, Stretch };

template <>
inline constexpr auto EnumerationOf<SimulationSpace> =
    Enumeration({"Engine", "Engine.SimulationSpace"}, {{"Local", 0}, {"World", 1}, {"Custom", 2}});
template <>
inline constexpr auto EnumerationOf<ScalingMode> =
    Enumeration({"Engine", "Engine.ScalingMode"}, {{"Hierarchy", 0}, {"Local", 1}, {"Shape", 2}});
template <>
inline constexpr auto EnumerationOf<StopAction> = Enumeration(
    {"Engine", "Engine.StopAction"}, {{"None", 0}, {"Disable", 1}, {"Destroy", 2}, {"Callback", 3}});
template <>
inline constexpr auto EnumerationOf<ParticleRenderMode> = Enumeration({"Engine", "Engine.ParticleRenderMode"},
                                                                      {{"Billboard", 0}, {"Stretch", 1}});

// Smoke, water, confetti: many small pictures that fly off and fade. Of two numbers, each particle gets one
// from somewhere between them.
class ParticleSystem final : public Renderer {
public:
    static constexpr TypeName Stored{"Engine", "Engine.ParticleSystem"};
    static constexpr int MostParticles = 10'000;

    static void Describe(Description<ParticleSystem>& type);
    void OnEnabled() override;
    void OnLateUpdate() override;
    void OnDisabled() override;
    Rect GetBounds() const override;
    void Draw(Brush& brush) const override;

    // The children are all systems below it that are switched on.
    void Play(bool withChildren = true);
    void Pause(bool withChildren = true);
    void Stop(bool withChildren = true);  // what flies already flies on until it has faded
    void Clear(bool withChildren = true);
    void StopAndClear(bool withChildren = true);

    bool IsPlaying() const { return state == State::Playing; }  // no longer once it was stopped
    bool IsEmitting() const { return IsPlaying() && (loop || elapsed < duration); }
    bool IsPaused() const { return state == State::Paused; }
    bool IsAlive(bool withChildren = true) const;  // still has particles, or will
    int GetParticleCount() const { return static_cast<int>(particles.size()); }

    Vector2 startLifetime{2, 2}, startSpeed{1, 1}, startSize{0.3f, 0.3f};  // seconds, units a second, units
    Vector2 gravityModifier;                                               // 1: falls as bodies do
    Vector2 velocityLimit{Unlimited, Unlimited};                           // faster ones are braked
    ColorRange startColor;
    float fadeOut = 0.5f;  // the last share of its life in which a particle fades

    Vector2 rateOverTime{10, 10};  // particles a second
    float duration = 5;            // seconds, unless it loops
    bool loop = true, playOnAwake = true;
    float simulationSpeed = 1;
    SimulationSpace simulationSpace = SimulationSpace::Local;  // what particles go along with: their object,
    Ref<Transform> customSimulationSpace;                      // nothing, or this one
    ScalingMode scalingMode = ScalingMode::Hierarchy;  // heed all scales, the object's own, or its emitter's
    StopAction stopAction = StopAction::None;          // once the last particle is gone, those below it too
    Event<> onStopped;                                 // when that is Callback
    Emitter emitter;

    Ref<Sprite> sprite;  // none: the material's texture, or plain squares
    Ref<Material> sharedMaterial;
    ParticleRenderMode renderMode = ParticleRenderMode::Billboard;  // stretched ones point along their way
    float lengthScale = 1, velocityScale = 0;  // of stretched ones: by their size, and by their speed
    float cameraVelocityScale = 0;             // kept for those who read it: our cameras leave no streaks

private:
    static constexpr float Unlimited = std::numeric_limits<float>::infinity();
    enum class State { Over, Playing, Paused, Fading };

    struct Particle {
        void Fly(float seconds, Vector2 down);

        Vector2 position, velocity;  // in the simulation's space
        float age = 0, lifetime, size, gravity, fastest;
        Color32 color;
    };

    std::vector<ParticleSystem*> GetSystems(bool withChildren);
    Affine GetOwnPlace() const;  // as the scaling mode wants it
    Affine GetPlace() const;     // of the simulation's space in the world
    const Transform* GetCustomSpace() const;
    Particle MakeParticle() const;
    void Emit(float seconds, Vector2 down);
    void End();

    std::vector<Particle> particles;  // the oldest first
    State state = State::Over;
    float elapsed = 0;  // since it began to play
    float due = 0;      // the share of the next particle that time has earned
};
