/*
 * Makes particles, lets them fly each frame and draws them as quads. Play, Pause and Stop mainly
 * set the state; OnLateUpdate moves the particles, removes the old ones, emits new ones and calls
 * End once nothing is left. Positions and velocities are kept in the space of simulation, which
 * GetPlace relates to the world, so MakeParticle brings what the emitter picks into that space,
 * and Draw and GetBounds bring it out again.
 */
#include "engine/particles/ParticleSystem.h"

#include <cmath>

#include "engine/assets/WrittenValue.h"
#include "engine/drawing/Brush.h"
#include "engine/math/Random.h"
#include "engine/objects/Transform.h"
#include "engine/physics/Physics2D.h"
#include "engine/time/Time.h"

namespace {

constexpr float Brake = 5;  // of what is above its velocity limit, a particle loses so much in a second

float Pick(Vector2 range) { return range.x == range.y ? range.x : Random::Range(range.x, range.y); }

// How much larger things are there.
float SizeIn(const Affine& place) { return std::sqrt(std::abs(Vector2(place.x).Cross(place.y))); }

// Gravity points down in the world, so it is measured along the place's axes, without their scale:
// for a place turned 90 degrees to the left it is (-1, 0).
Vector2 DownIn(const Affine& place) {
    constexpr Vector2 Down{0, -1};
    return {Vector2(place.x).Normalized().Dot(Down), Vector2(place.y).Normalized().Dot(Down)};
}

}  // namespace

void ColorRange::Describe(Description<ColorRange>& type) {
    type.SceneOnly("from", &ColorRange::from).SceneOnly("to", &ColorRange::to);
}

// One colour passes through both steps: it becomes a list of two equal ones and then the record
// with from and to. What is neither text nor list is left as it is.
void ColorRange::FromShort(WrittenValue& written) {
    if (written.Is(WrittenValue::Kind::Text)) written = WrittenValue::List({written, written});
    if (!written.Is(WrittenValue::Kind::List)) return;
    if (written.parts.size() != 2)
        throw std::invalid_argument("One colour, or a list of two, is wanted here");
    written = WrittenValue::Record({{"from", written.parts[0]}, {"to", written.parts[1]}});
}

void ParticleSystem::Describe(Description<ParticleSystem>& type) {
    type.Extends<Renderer>()
        .SceneOnly("startLifetime", &ParticleSystem::startLifetime)
        .SceneOnly("startSpeed", &ParticleSystem::startSpeed)
        .SceneOnly("startSize", &ParticleSystem::startSize)
        .SceneOnly("gravityModifier", &ParticleSystem::gravityModifier)
        .SceneOnly("velocityLimit", &ParticleSystem::velocityLimit)
        .SceneOnly("startColor", &ParticleSystem::startColor)
        .SceneOnly("fadeOut", &ParticleSystem::fadeOut)
        .SceneOnly("rateOverTime", &ParticleSystem::rateOverTime)
        .SceneOnly("duration", &ParticleSystem::duration)
        .SceneOnly("loop", &ParticleSystem::loop)
        .SceneOnly("playOnAwake", &ParticleSystem::playOnAwake)
        .SceneOnly("simulationSpeed", &ParticleSystem::simulationSpeed)
        .SceneOnly("simulationSpace", &ParticleSystem::simulationSpace)
        .SceneOnly("customSimulationSpace", &ParticleSystem::customSimulationSpace)
        .SceneOnly("scalingMode", &ParticleSystem::scalingMode)
        .SceneOnly("stopAction", &ParticleSystem::stopAction)
        .SceneOnly("emitter", &ParticleSystem::emitter)
        .SceneOnly("sprite", &ParticleSystem::sprite)
        .SceneOnly("sharedMaterial", &ParticleSystem::sharedMaterial)
        .SceneOnly("renderMode", &ParticleSystem::renderMode)
        .SceneOnly("lengthScale", &ParticleSystem::lengthScale)
        .SceneOnly("velocityScale", &ParticleSystem::velocityScale)
        .SceneOnly("cameraVelocityScale", &ParticleSystem::cameraVelocityScale)
        .SceneOnly("sortingLayerName", &ParticleSystem::sortingLayerName)
        .SceneOnly("sortingOrder", &ParticleSystem::sortingOrder)
        .SceneOnly("enabled", &ParticleSystem::enabled)
        .Designers("Play", &ParticleSystem::Play)
        .Designers("Pause", &ParticleSystem::Pause)
        .Designers("Stop", &ParticleSystem::Stop)
        .Designers("Clear", &ParticleSystem::Clear)
        .Designers("StopAndClear", &ParticleSystem::StopAndClear)
        .Raises("onStopped", &ParticleSystem::onStopped);
}

void ParticleSystem::OnEnabled() {
    Renderer::OnEnabled();
    if (playOnAwake) Play(false);
}

void ParticleSystem::OnDisabled() {
    Renderer::OnDisabled();
    particles.clear();
    state = State::Over;
}

// Commands

std::vector<ParticleSystem*> ParticleSystem::GetSystems(bool withChildren) {
    if (withChildren) return GetGameObject().GetComponentsInChildren<ParticleSystem>();
    return {this};
}

void ParticleSystem::Play(bool withChildren) {
    for (ParticleSystem* system : GetSystems(withChildren)) {
        if (!system->IsActiveAndEnabled() || system->IsEmitting()) continue;
        // A paused system goes on where it was. Any other starts its duration anew, and the
        // particles still flying stay.
        if (!system->IsPaused()) system->elapsed = system->due = 0;
        system->state = State::Playing;
    }
}

void ParticleSystem::Pause(bool withChildren) {
    for (ParticleSystem* system : GetSystems(withChildren))
        if (system->IsPlaying()) system->state = State::Paused;
}

// The particles already flying live out their time, and OnLateUpdate then calls End. A system that
// is over is left alone, or it would be updated again and could end twice.
void ParticleSystem::Stop(bool withChildren) {
    for (ParticleSystem* system : GetSystems(withChildren))
        if (system->state != State::Over) system->state = State::Fading;
}

void ParticleSystem::Clear(bool withChildren) {
    for (ParticleSystem* system : GetSystems(withChildren)) system->particles.clear();
}

void ParticleSystem::StopAndClear(bool withChildren) {
    Stop(withChildren);
    Clear(withChildren);
}

bool ParticleSystem::IsAlive(bool withChildren) const {
    if (!particles.empty() || IsEmitting() || IsPaused()) return true;
    return withChildren && std::ranges::any_of(GetGameObject().GetComponentsInChildren<ParticleSystem>(),
                                               [](auto* system) { return system->IsAlive(false); });
}

// Every frame

void ParticleSystem::Particle::Fly(float seconds, Vector2 down) {
    velocity += down * (gravity * seconds);
    // Only what is above the limit shrinks: at a limit of 2, a speed of 10 becomes 2 + 8 / 1.5 =
    // 7.33 after a step of 0.1 seconds.
    if (const float speed = velocity.Length(); speed > fastest)
        velocity = velocity * (Lerp(fastest, speed, 1 / (1 + Brake * seconds)) / speed);
    position += velocity * seconds;
    age += seconds;
}

void ParticleSystem::OnLateUpdate() {
    if (state == State::Over || IsPaused()) return;
    const float seconds = std::max(0.f, Time::Delta() * simulationSpeed);
    const Vector2 down = DownIn(GetPlace());
    for (Particle& particle : particles) particle.Fly(seconds, down);
    // Put this way round, a lifetime that is not a number also counts as over.
    std::erase_if(particles, [](const Particle& particle) { return !(particle.age < particle.lifetime); });
    // Without loop only the rest of the duration counts: with 0.1 seconds left, a frame of 0.25
    // emits for 0.1.
    if (IsEmitting()) Emit(loop ? seconds : std::min(seconds, duration - elapsed), down);
    elapsed += seconds;
    // With a stop action the children are waited for, since disabling or destroying the object
    // would take them along.
    if (!IsAlive(stopAction != StopAction::None)) End();
}

// The fraction of a particle stays in due: at a rate of 30 and frames of 0.05 seconds, 1.5 are
// due, one is made and 0.5 waits, so the next frame makes two.
void ParticleSystem::Emit(float seconds, Vector2 down) {
    // A damaged save can ask for any rate.
    due = std::max(0.f, std::min<float>(MostParticles, due + seconds * Pick(rateOverTime)));
    // What finds no room is dropped, not made up for later, since only the fraction stays. A count
    // of zero skips the loop and its division.
    const int count = std::min(static_cast<int>(due), MostParticles - GetParticleCount());
    due -= std::floor(due);
    for (int i = 1; i <= count; ++i) {  // spread over the frame, or a fast stream would come in gusts
        particles.push_back(MakeParticle());
        particles.back().Fly(seconds * static_cast<float>(count - i) / static_cast<float>(count), down);
    }
}

ParticleSystem::Particle ParticleSystem::MakeParticle() const {
    const Emitter::Start start = emitter.Pick();
    Particle particle{.position = start.position,
                      .velocity = start.direction * Pick(startSpeed),
                      .lifetime = Pick(startLifetime),
                      .size = Pick(startSize),
                      .gravity = Pick(gravityModifier) * Physics2D::Gravity,
                      .fastest = Pick(velocityLimit),
                      .color = Lerp(startColor.from, startColor.to, Random::Value())};
    // GetOwnPlace leaves the scale out in this mode, so it is applied here, and to the position
    // alone.
    if (scalingMode == ScalingMode::Shape)
        particle.position = particle.position * Vector2(GetTransform().GetLossyScale());
    if (simulationSpace == SimulationSpace::Local) return particle;

    const Affine own = GetOwnPlace();
    // Draw multiplies by the size of the simulation space, so it is divided out here: an own scale
    // of 3 in a custom space of 2 gives 1.5, drawn as 3.
    const float scale = SizeIn(own) / SizeIn(GetPlace());
    particle.velocity = own.Axis(particle.velocity);
    particle.position = own * Vector3(particle.position);
    if (const Transform* space = GetCustomSpace()) {
        // The velocity becomes the way between two converted points, one second apart, which
        // cancels the space's own position. It needs the old position, so it comes before the next
        // line.
        const Vector2 next = space->InverseTransformPoint(particle.position + particle.velocity);
        particle.position = space->InverseTransformPoint(particle.position);
        particle.velocity = next - particle.position;
    }
    for (float Particle::*measure : {&Particle::size, &Particle::gravity, &Particle::fastest})
        particle.*measure *= scale;
    return particle;
}

void ParticleSystem::End() {
    // Comes first, so that a Play from onStopped isn't undone.
    state = State::Over;
    if (stopAction == StopAction::Disable) GetGameObject().SetActive(false);
    if (stopAction == StopAction::Destroy) Destroy(&GetGameObject());
    if (stopAction == StopAction::Callback) onStopped();
}

// For an object of scale 2 below a parent of scale 3, Hierarchy gives 6, Local 2 and Shape 1.
Affine ParticleSystem::GetOwnPlace() const {
    const Transform& transform = GetTransform();
    if (scalingMode == ScalingMode::Hierarchy) return transform.GetMatrix();
    const Vector3 scale = scalingMode == ScalingMode::Local ? transform.GetLocalScale() : Vector3{1, 1, 1};
    return Affine::Of(transform.GetPosition(), transform.GetRotation(), scale);
}

Affine ParticleSystem::GetPlace() const {
    if (simulationSpace == SimulationSpace::Local) return GetOwnPlace();
    const Transform* space = GetCustomSpace();
    // A custom space that is unset or destroyed counts as the world, here as in MakeParticle.
    return space ? space->GetMatrix() : Affine{};
}

const Transform* ParticleSystem::GetCustomSpace() const {
    return simulationSpace == SimulationSpace::Custom ? customSimulationSpace.Get() : nullptr;
}

// To be seen

Rect ParticleSystem::GetBounds() const {
    const Affine place = GetPlace();
    Rect bounds = Rect::Around(GetTransform().GetPosition(), {});
    for (const Particle& particle : particles) {
        const float size = particle.size * SizeIn(place);
        bounds = bounds.Union(Rect::Around(place * Vector3(particle.position), {size, size}));
    }
    return bounds;
}

void ParticleSystem::Draw(Brush& brush) const {
    Texture2D* texture = sprite           ? sprite->GetTexture()
                         : sharedMaterial ? sharedMaterial->GetTexture()
                                          : nullptr;
    // A sprite without a texture draws nothing, while without a sprite the quads are drawn with
    // the material's texture or none.
    if (sprite && !texture) return;
    const Vector2 texels = sprite ? sprite->GetRectangle().Size() : Vector2{1, 1};
    const Vector2 low = sprite ? sprite->ToUV({}) : Vector2{}, high = sprite ? sprite->ToUV(texels) : texels;
    const Color tint = Material::TintOf(sharedMaterial);

    const Affine place = GetPlace();
    // The longer side gets the particle's size: 64 by 32 texels give halves of 0.5 and 0.25 at
    // scale 1.
    const Vector2 halfSize = texels * (SizeIn(place) / std::max(texels.x, texels.y) / 2);
    const Flat toWorld{place.x, place.y, place.translation}, toPicture = brush.ToPicture({});
    for (const Particle& particle : particles) {
        const Vector2 middle = toWorld * particle.position;
        Vector2 right{particle.size * halfSize.x, 0}, up{0, particle.size * halfSize.y};
        if (renderMode == ParticleRenderMode::Stretch) {
            // The picture's top points against the flight: for a velocity of (3, 0), back is (-1,
            // 0) and right lies along (0, 1).
            const Vector2 velocity = place.Axis(particle.velocity), back = -velocity.Normalized();
            right = Vector2{back.y, -back.x} * right.x;
            up = back * (up.y * lengthScale + velocity.Length() * velocityScale / 2);
        }
        Color color = Color(particle.color) * tint;
        // fadeOut is the share of life spent fading: at 0.25, with an eighth of life left, half
        // the opacity remains. At 0 the division gives infinity while life is left, and min makes
        // it 1.
        color.a *= std::min(1.f, (1 - particle.age / particle.lifetime) / fadeOut);
        const std::span<Vertex> corners = brush.Add(texture, 4, Brush::Quad);
        corners[0] = {toPicture * (middle - right - up), color, low};
        corners[1] = {toPicture * (middle + right - up), color, {high.x, low.y}};
        corners[2] = {toPicture * (middle + right + up), color, high};
        corners[3] = {toPicture * (middle - right + up), color, {low.x, high.y}};
    }
}
