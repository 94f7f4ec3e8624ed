#pragma once
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/sound/AudioController.h"

class PolygonCollider2D;
class SpriteRenderer;

// Plays an entity's particles all over a shape, with a sound, and ends them at once or little by little.
class ShapedParticleSystemPlayer {
public:
    static constexpr TypeName Stored{"Extensions", "ShapedParticleSystemPlayer"};
    static void Describe(Description<ShapedParticleSystemPlayer>& type);

    // At the given place, or where the shape is.
    void PlayParticle(const SpriteRenderer* shapeRenderer, std::optional<Vector3> position = {});
    void PlayParticle(const PolygonCollider2D* shapeCollider, std::optional<Vector3> position = {});
    void PlayParticle(const Mesh& mesh);

    // Little by little only with the component that keeps this record, while that one is active.
    void StopParticle(bool instant, Component* host);
    void CancelStopParticle() { shouldDestroyParticles = false; }  // they stay as few as they are by then
    void StopParticlesAndSound();

    static Mesh SpriteToMesh(const Sprite* sprite);
    static Mesh PolygonToMesh(const PolygonCollider2D& collider);

    Ref<ParticleSystemEntity> particleEntity;
    Ref<AudioClip> audioClip;
    float stopDelay = 5;  // seconds, after the last particle
    EmitterShape shapeType = EmitterShape::Mesh;
    MeshEmission meshShapeType = MeshEmission::Triangle;

private:
    void PlayAt(const Component& shape, const Mesh& mesh, std::optional<Vector3> position);
    void PlayAudio();
    void StopAudio();
    Routine DecreaseParticles(float wait);

    Ref<AudioController> audioController;
    bool shouldDestroyParticles = false;  // a gradual stop is under way
    RoutineHandle gradualStop;
    std::optional<Vector2> fullRate;  // that it thins
};
