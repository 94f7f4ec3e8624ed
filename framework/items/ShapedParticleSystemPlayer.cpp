/*
 * Turns a sprite or a polygon collider into a mesh, lets a particle system emit from it and plays
 * a sound along with it. The PlayParticle overloads for shapes build the mesh, pass it to the mesh
 * overload and then move the system into place. A gradual stop is a routine on the host component
 * that halves the emission rate step by step; shouldDestroyParticles keeps it going and fullRate
 * remembers the rate to restore. Gradual and instant stops both end in StopParticlesAndSound.
 */
#include "framework/items/ShapedParticleSystemPlayer.h"

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Transform.h"
#include "engine/physics/PolygonCollider2D.h"
#include "framework/sound/SoundManager.h"

static void Warn(const std::string& text) {
    Log::Warning("ShapedParticleSystemPlayer " + text + ". Particle will not be played!");
}

void ShapedParticleSystemPlayer::Describe(Description<ShapedParticleSystemPlayer>& type) {
    type.Saved("particleEntity", &ShapedParticleSystemPlayer::particleEntity)
        .Saved("audioClip", &ShapedParticleSystemPlayer::audioClip)
        .Saved("stopDelay", &ShapedParticleSystemPlayer::stopDelay)
        .Saved("shapeType", &ShapedParticleSystemPlayer::shapeType)
        .Saved("meshShapeType", &ShapedParticleSystemPlayer::meshShapeType);
}

// Shapes

Mesh ShapedParticleSystemPlayer::SpriteToMesh(const Sprite* sprite) {
    return sprite ? Mesh{sprite->GetVertices(), sprite->GetTriangles()} : Mesh();
}

Mesh ShapedParticleSystemPlayer::PolygonToMesh(const PolygonCollider2D& collider) {
    Mesh mesh{collider.GetPoints(), {}};
    const auto add = [&mesh](Vector2 corner) {
        // Corners are matched by exact equality, so of two equal points the first one's index is
        // used. Indexes have 16 bits, which limits how many points an outline may have.
        const auto found = std::ranges::find(mesh.vertices, corner);
        mesh.triangles.push_back(static_cast<std::uint16_t>(found - mesh.vertices.begin()));
    };
    // Each convex piece becomes a fan around its first corner: four corners give the triangles 0,
    // 1, 2 and 0, 2, 3.
    for (const Convex& piece : Convex::Cut(mesh.vertices))
        for (int i = 2; i < piece.count; ++i)
            for (int corner : {0, i - 1, i}) add(piece.points[corner]);
    return mesh;
}

// Playing

void ShapedParticleSystemPlayer::PlayParticle(const SpriteRenderer* shapeRenderer,
                                              std::optional<Vector3> position) {
    if (!shapeRenderer || !particleEntity) return Warn("null SpriteRenderer or ParticleEntity received");
    PlayAt(*shapeRenderer, SpriteToMesh(shapeRenderer->sprite), position);
}

void ShapedParticleSystemPlayer::PlayParticle(const PolygonCollider2D* shapeCollider,
                                              std::optional<Vector3> position) {
    if (!shapeCollider || !particleEntity) return Warn("null PolygonCollider2D or ParticleEntity received");
    PlayAt(*shapeCollider, PolygonToMesh(*shapeCollider), position);
}

void ShapedParticleSystemPlayer::PlayAt(const Component& shape, const Mesh& mesh,
                                        std::optional<Vector3> position) {
    // Both callers have ruled out a null particleEntity. It is needed below even when an empty
    // mesh made this call return without playing.
    PlayParticle(mesh);
    Transform& place = particleEntity->GetParticleSystem().GetTransform();
    place.SetPosition(position.value_or(shape.GetTransform().GetPosition()));
}

void ShapedParticleSystemPlayer::PlayParticle(const Mesh& mesh) {
    if (mesh.vertices.empty()) return Warn("null Mesh received");
    if (!particleEntity) return Log::Warning("ShapedParticleSystemPlayer missing particle entity!");
    ParticleSystem& system = particleEntity->GetParticleSystem();
    system.emitter.shape = shapeType;
    system.emitter.meshEmission = meshShapeType;
    system.emitter.SetMesh(mesh);
    system.Play();
    PlayAudio();
}

void ShapedParticleSystemPlayer::PlayAudio() {
    if (AudioController* player = SoundManager::Own(audioController, audioClip, *particleEntity))
        player->PlayUnlessPlaying();
}

// The end

void ShapedParticleSystemPlayer::StopParticle(bool instant, Component* host) {
    if (!particleEntity) return;
    // The routine runs on the host, so without an active one the stop has to be immediate.
    if (!instant && host && host->IsActiveAndEnabled()) {
        shouldDestroyParticles = true;
        // A second request while the routine runs starts no other, or the rate would be halved
        // twice as often. It only sets the flag again, which also takes back a cancel the routine
        // has not noticed yet.
        if (!gradualStop.IsRunning()) gradualStop = StartRoutine(*host, DecreaseParticles(stopDelay));
        return;
    }
    if (!instant)
        Log::Warning("Nobody can thin out the particles of " + particleEntity->GetName() +
                     ": they stop at once");
    StopParticlesAndSound();
}

// Halves the rate once a second until no particles are left or the entity stops playing: 40
// becomes 20, then 10, then 5. Then it waits the given seconds before it stops particles and
// sound.
Routine ShapedParticleSystemPlayer::DecreaseParticles(float wait) {
    while (particleEntity && particleEntity->IsPlaying()) {
        ParticleSystem& system = particleEntity->GetParticleSystem();
        if (system.GetParticleCount() == 0) break;
        // A cancelled stop leaves the rate as thin as it is. fullRate keeps the old one until
        // StopParticlesAndSound.
        if (!shouldDestroyParticles) co_return;
        // Noted only before the first halving; later passes would save a rate that is already
        // thinned.
        if (!fullRate) fullRate = system.rateOverTime;
        system.rateOverTime = system.rateOverTime / 2;
        co_await Seconds(1);
    }
    co_await Seconds(wait);
    StopParticlesAndSound();
}

// The next time, they are to be as many as ever.
void ShapedParticleSystemPlayer::StopParticlesAndSound() {
    shouldDestroyParticles = false;
    gradualStop.Stop();
    if (particleEntity) {
        ParticleSystem& system = particleEntity->GetParticleSystem();
        system.StopAndClear();
        // If nothing was thinned, the system keeps its present rate.
        system.rateOverTime = fullRate.value_or(system.rateOverTime);
    }
    // Emptied so that the next gradual stop notes the rate that holds by then.
    fullRate.reset();
    StopAudio();
}

void ShapedParticleSystemPlayer::StopAudio() {
    if (audioController && audioController->IsPlaying()) audioController->Stop();
}
