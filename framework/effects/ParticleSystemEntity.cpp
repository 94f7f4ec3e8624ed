/*
 * Runs a particle system according to the entity's saved fields. Find looks for one on the object
 * or below it, and GetParticleSystem turns to Create when there is none. Create copies a template
 * or builds a bare system, pours the fields into it and plays it if start is set. It alone fills
 * pss, the list through which changes of colour and speed reach the systems.
 */
#include "framework/effects/ParticleSystemEntity.h"

#include "engine/Log.h"
#include "engine/drawing/Texture2D.h"
#include "engine/objects/Copy.h"
#include "engine/objects/Transform.h"

void ParticleSystemEntity::Describe(Description<ParticleSystemEntity>& type) {
    using Self = ParticleSystemEntity;
    type.Extends<Component>()
        .Saved("template", &Self::templateSystem)
        .Saved("autoCreate", &Self::autoCreate)
        .Saved("lifetime", &Self::lifetime)
        .Saved("speed", &Self::speed)
        .Saved("size", &Self::size)
        .Saved("gravity", &Self::gravity)
        .Saved("space", &Self::space)
        .Saved("simulationSpeed", &Self::simulationSpeed)
        .Saved("material", &Self::material)
        .Saved("image", &Self::image)
        .Saved("color1", &Self::color1)
        .Saved("color2", &Self::color2)
        .Saved("recursiveColors", &Self::recursiveColors)
        .Saved("rate", &Self::rate)
        .Saved("shape", &Self::shape)
        .Saved("shapeRadius", &Self::shapeRadius)
        .Saved("shapeRadiusThickness", &Self::shapeRadiusThickness)
        .Saved("shapeRadiusDonut", &Self::shapeRadiusDonut)
        .Saved("shapeArc", &Self::shapeArc)
        .Saved("shapeAngle", &Self::shapeAngle)
        .Saved("start", &Self::start)
        .Saved("loop", &Self::loop)
        .Saved("duration", &Self::duration)
        .Saved("scaleMode", &Self::scaleMode)
        .Saved("mode", &Self::mode)
        .Saved("mode1", &Self::mode1)
        .Saved("mode2", &Self::mode2)
        .Saved("mode3", &Self::mode3)
        .Saved("stop", &Self::stop)
        .Saved("destroyEntityToo", &Self::destroyEntityToo)
        .Designers("Play", &Self::Play)
        .Designers("Stop", &Self::Stop)
        .Designers("Clear", &Self::Clear)
        .Designers("StopAndClear", &Self::StopAndClear)
        .Designers("ChangeColor", static_cast<void (Self::*)(Color)>(&Self::ChangeColor))
        .Designers("ChangeColor", static_cast<void (Self::*)(Color, Color)>(&Self::ChangeColor))
        .Designers("ChangeColor", static_cast<void (Self::*)(Color, int)>(&Self::ChangeColor))
        .Designers("ChangeColor", static_cast<void (Self::*)(Color, Color, int)>(&Self::ChangeColor))
        .Designers("ChangeColorRecursive", static_cast<void (Self::*)(Color)>(&Self::ChangeColorRecursive))
        .Designers("ChangeColorRecursive",
                   static_cast<void (Self::*)(Color, Color)>(&Self::ChangeColorRecursive))
        .Designers("ChangeSimulationSpeed", &Self::ChangeSimulationSpeed)
        .Designers("ChangeSimulationSpeedRecursive", &Self::ChangeSimulationSpeedRecursive)
        .Designers("MultiplySimulationSpeed", &Self::MultiplySimulationSpeed)
        .Designers("MultiplySimulationSpeedRecursive", &Self::MultiplySimulationSpeedRecursive);
}

// Values still unset are taken from the template just before saving. Once filled they no longer
// count as unset, so later changes to the template do not reach them.
void ParticleSystemEntity::OnBeforeSerialize() {
    if (!templateSystem) return;
    if (mode == UnsetMode) mode = templateSystem->renderMode;
    if (mode1 == Unset) mode1 = templateSystem->cameraVelocityScale;
    if (mode2 == Unset) mode2 = templateSystem->velocityScale;
    if (mode3 == Unset) mode3 = templateSystem->lengthScale;
}

// Its system

void ParticleSystemEntity::OnFirstFrame() {
    if (autoCreate) GetParticleSystem();
}

// The sprite was made here from the image, so it goes with the entity. The image itself is left
// alone.
void ParticleSystemEntity::OnDestroyed() { Destroy(picture); }

ParticleSystem* ParticleSystemEntity::Find() {
    // The search is repeated only for as long as it has found nothing.
    if (!ps) ps = GetGameObject().GetComponentInChildren<ParticleSystem>();
    return ps;
}

ParticleSystem& ParticleSystemEntity::GetParticleSystem() {
    // Create sets ps on both of its branches, which makes the dereference below valid.
    if (!Find()) Create(nullptr);
    return *ps;
}

void ParticleSystemEntity::Create(ParticleSystem* original) {
    // ChangeColor by index refuses to work until this is set, because pss is filled only here.
    inited = true;
    // With neither an original nor a template, a bare system is built below.
    if (!original) original = templateSystem;
    if (original) {
        ps = &Copy(*original, &GetTransform());
        ps->SetName(original->GetName() + " (Entity Clone)");
    } else {
        ps = &GameObject::Make("ParticleSystem", GetTransform()).AddComponent<ParticleSystem>();
    }
    // The fields are what is saved, and the system can be made from them again.
    ps->GetGameObject().SetHideFlags(DoNotSave);
    // A copy may bring the template's own offset, turn and scale. These three lines put it
    // squarely on the entity.
    ps->GetTransform().SetLocalPosition({});
    ps->GetTransform().SetLocalRotation({});
    ps->GetTransform().SetLocalScale({1, 1, 1});
    ps->Stop();
    ps->SetEnabled(false);                // one that only fades would soon end, and take its stop action
    ps->GetGameObject().SetActive(true);  // a template in a scene sleeps
    const auto systems = ps->GetGameObject().GetComponentsInChildren<ParticleSystem>();
    // The list must be filled before SetMain, which finds the systems to colour through
    // GetSystems.
    pss.assign(systems.begin(), systems.end());

    SetMain();
    SetEmissionAndShape();
    SetProperties();
    // By now playOnAwake, stopAction and the others hold the entity's values and no longer the
    // template's.
    ps->SetEnabled(true);
    // Play asks GetParticleSystem, which finds ps set and so does not come back to Create.
    if (start) Play();
}

void ParticleSystemEntity::SetMain() {
    ps->startLifetime = lifetime;
    ps->startSpeed = speed;
    ps->startSize = size;
    ps->gravityModifier = gravity;
    ps->simulationSpace = space;
    ps->simulationSpeed = simulationSpeed;
    ps->sharedMaterial = material;
    // Without recursiveColors this is the main system alone, and those below keep the template's
    // colours.
    for (ParticleSystem* system : GetSystems(recursiveColors)) system->startColor = {color1, color2};
    if (image) {
        // Create can be called again, and the sprite of the earlier run would otherwise be left
        // over. Without an image, the system keeps the sprite it came with.
        Destroy(picture);
        ps->sprite = picture = Sprite::Make(*image);
    }
}

void ParticleSystemEntity::SetEmissionAndShape() {
    ps->rateOverTime = rate;
    ps->emitter.shape = shape;
    ps->emitter.radius = shapeRadius;
    ps->emitter.radiusThickness = shapeRadiusThickness;
    ps->emitter.donutRadius = shapeRadiusDonut;
    ps->emitter.arc = shapeArc;
    ps->emitter.angle = shapeAngle;
}

void ParticleSystemEntity::SetProperties() {
    ps->playOnAwake = start;
    ps->duration = duration;
    ps->loop = loop;
    ps->scalingMode = scaleMode;
    ps->stopAction = stop;
    // What is unset leaves the system with the value of its template or, for a bare one, its
    // default.
    if (mode != UnsetMode) ps->renderMode = mode;
    if (mode1 != Unset) ps->cameraVelocityScale = mode1;
    if (mode2 != Unset) ps->velocityScale = mode2;
    if (mode3 != Unset) ps->lengthScale = mode3;
}

// Playing

bool ParticleSystemEntity::IsPlaying() { return Find() && ps->IsPlaying(); }
// Like its two neighbours, it makes no system just to answer: with none found, the answer is no.
bool ParticleSystemEntity::IsEmitting() { return Find() && ps->IsEmitting(); }
bool ParticleSystemEntity::IsPaused() { return Find() && ps->IsPaused(); }

void ParticleSystemEntity::Play() {
    if (!enabled) return;
    GetParticleSystem().Play();
    // One check is enough, so playing again while it runs starts no second one.
    if (destroyEntityToo && GetGameObject().IsActiveInHierarchy() && !liveCheck.IsRunning())
        liveCheck = StartRoutine(*this, IE_LiveCheckOfPS());
}

void ParticleSystemEntity::Stop() {
    if (enabled && Find()) ps->Stop();
}

void ParticleSystemEntity::Clear() {
    if (enabled && Find()) ps->Clear();
}

void ParticleSystemEntity::StopAndClear() {
    // Stopping comes first, as a system that still emits would fill up again after being cleared.
    Stop();
    Clear();
}

Routine ParticleSystemEntity::IE_LiveCheckOfPS() {
    for (; destroyEntityToo; co_await NextFrame()) {
        // Waits while the system exists and either has another stop action or is still alive. With
        // StopAction::Destroy the object goes once the particles have died; with any other, once
        // the system itself is gone. The continue still passes through the co_await, so each round
        // takes a frame.
        if (ps && (ps->stopAction != StopAction::Destroy || ps->IsAlive())) continue;
        Destroy(&GetGameObject());
        break;
    }
}

// Changes

std::vector<ParticleSystem*> ParticleSystemEntity::GetSystems(bool recursive) const {
    std::vector<ParticleSystem*> systems;
    // The list is as old as the system, and an entry may have gone since, so each is tested.
    for (ParticleSystem* system : pss)
        if (system && (recursive || system == ps)) systems.push_back(system);
    return systems;
}

// The fields keep them for the next visit.
void ParticleSystemEntity::SetColors(ColorRange colors, bool recursive) {
    if (!enabled) return;
    // Stored even when no system is reached, so that one made later gets these colours in SetMain.
    color1 = colors.from;
    color2 = colors.to;
    for (ParticleSystem* system : GetSystems(recursive)) system->startColor = colors;
}

// Changes one system and leaves color1 and color2 as they were, so a system made anew does not
// show it.
void ParticleSystemEntity::ChangeColor(Color newColor1, Color newColor2, int subIndex) {
    if (!enabled) return;
    if (!inited)
        return Log::Error(GetTypeName() + " can not change colors by index before Init on " + GetName() + "!",
                          this);
    // An index outside the list, or of a system that is gone, is passed over in silence. With two
    // systems below the main one, 0 to 2 are valid.
    if (subIndex >= 0 && subIndex < static_cast<int>(pss.size()) && pss[subIndex])
        pss[subIndex]->startColor = {newColor1, newColor2};
}

// The simulationSpeed field keeps its value, which is why multiplying does not add up: with a
// field of 1.5, doubling twice gives 3 both times, not 6.
void ParticleSystemEntity::SetSpeed(float newSpeed, bool recursive) {
    if (!enabled) return;
    for (ParticleSystem* system : GetSystems(recursive)) system->simulationSpeed = newSpeed;
}
