/*
 * Sets the colour of the world for day or night, and runs rain, snow and other particle effects.
 * SetDayNight picks a gradient by the kind of room and starts Change, which walks along it frame
 * by frame into Material::worldColor, a static value that the whole program shares. Saving a room
 * cuts the change short and makes the world white; while enableDayNight is on, loading or resuming
 * a room brings the colour back from isDaytime. Rain and snow that are on at a save are noted in
 * outside and announced again afterwards.
 */
#include "framework/world/EnvironmentManager.h"

#include "engine/Log.h"
#include "engine/drawing/Material.h"
#include "engine/objects/Copy.h"
#include "engine/time/Time.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/world/EnvironmentParticles.h"

// With a frame of 0.02 seconds a step is 999 * 0.02 = 19.98, far past the range of 0 to 1, so the
// change ends after one frame.
constexpr float AtOnce = 999;  // changes in a second

void EnvironmentManagerData::Describe(Description<EnvironmentManagerData>& type) {
    using Self = EnvironmentManagerData;
    type.Extends<DataAsset>()
        .SceneOnly("indoorsGradient", &Self::indoorsGradient)
        .Saved("indoorsTransition", &Self::indoorsTransition)
        .SceneOnly("outdoorsGradient", &Self::outdoorsGradient)
        .Saved("outdoorsTransition", &Self::outdoorsTransition)
        .Saved("rain", &Self::rain)
        .Saved("snow", &Self::snow)
        .Saved("particles", &Self::particles);
}

void EnvironmentManager::Describe(Description<EnvironmentManager>& type) {
    using Self = EnvironmentManager;
    type.Extends<ManagerBase>()
        .Saved("data", &Self::data)
        .Saved("enableDayNight", &Self::enableDayNight)
        .Saved("enableWeather", &Self::enableWeather)
        .Saved("isDaytime", &Self::isDaytime)
        .Saved("lightIntensity", &Self::lightIntensity)
        .Designers("Swap", &Self::Swap)
        .Designers("SetToDaytime", &Self::SetToDaytime)
        .Designers("SetToNighttime", &Self::SetToNighttime)
        .Designers("SetDayNight", &Self::SetDayNight)
        .Designers("SetNightColor", &Self::SetNightColor)
        .Designers("SetLightIntensity", &Self::SetLightIntensity)
        .Designers("StartRain", &Self::StartRain)
        .Designers("StopRain", &Self::StopRain)
        .Designers("StartSnow", &Self::StartSnow)
        .Designers("StopSnow", &Self::StopSnow)
        .Designers("StartParticle", &Self::StartParticle)
        .Designers("StopParticle", &Self::StopParticle)
        .Raises("onDaytimeChanging", &Self::onDaytimeChanging)
        .Raises("onDaytimeChanged", &Self::onDaytimeChanged)
        .Raises("onRainStart", &Self::onRainStart)
        .Raises("onRainStop", &Self::onRainStop)
        .Raises("onSnowStart", &Self::onSnowStart)
        .Raises("onSnowStop", &Self::onSnowStop)
        .Raises("onRainReturn", &Self::onRainReturn)
        .Raises("onSnowReturn", &Self::onSnowReturn);
}

void EnvironmentManager::HandleStart(ManagerRunner& runner) {
    ManagerBase::HandleStart(runner);
    if (!data) return Log::Error("No EnvironmentManagerData assigned to the EnvironmentManager.");
    if (runner.FillManager(roomManager)) {
        roomManager->OnRoomLoaded += {this, &EnvironmentManager::RoomLoaded};
        roomManager->OnRoomBeforeSave += {this, &EnvironmentManager::RoomSaving};
        roomManager->OnRoomResumed += {this, &EnvironmentManager::RoomResumed};
        roomManager->OnAfterReset += {this, &EnvironmentManager::ForgetWeather};
    }
    isDaytime = true;
    Material::worldColor = Color::White();

    Transform& sky = GameObject::Make("Environment").GetTransform();
    rain = MakeCopy(data->rain, sky);
    snow = MakeCopy(data->snow, sky);
    particles.clear();
    // An empty slot stays in the list as null, so that the index given to StartParticle matches
    // the data; GetWeather leaves the nulls out.
    for (EnvironmentParticles* authored : data->particles) particles.push_back(MakeCopy(authored, sky));
    for (EnvironmentParticles* effect : GetWeather()) effect->Stop();
}

EnvironmentParticles* EnvironmentManager::MakeCopy(EnvironmentParticles* authored, Transform& parent) const {
    return authored ? &Copy(*authored, &parent) : nullptr;
}

// Day and night

void EnvironmentManager::Swap() { isDaytime ? SetToNighttime() : SetToDaytime(); }

void EnvironmentManager::SetToDaytime(float transition, bool force) {
    // A change that is under way is left to finish, and this call is lost. SetDayNight itself has
    // no such check.
    if (!change.IsRunning()) SetDayNight(true, transition, force);
}
void EnvironmentManager::SetToNighttime(float transition, bool force) {
    if (!change.IsRunning()) SetDayNight(false, transition, force);
}

void EnvironmentManager::SetDayNight(bool toDay, float transition, bool force, bool updateIsDaytime) {
    if (!enableDayNight || (isDaytime == toDay && !force)) return;
    // Recorded even when there is no room to light; RoomLoaded applies it later. Without
    // updateIsDaytime only the light changes, and the next room returns to isDaytime.
    if (updateIsDaytime) isDaytime = toDay;
    if (const auto light = GetLight(toDay, transition)) change.Start(*GetManagerRunner(), Change(*light));
}

std::optional<EnvironmentManager::Light> EnvironmentManager::GetLight(bool toDay, float transition) const {
    const Room* room = roomManager ? roomManager->GetCurrentRoom() : nullptr;
    if (!room || !data) return {};
    switch (room->environmentType) {
        case EnvironmentType::None:  // always by day
            // isDaytime isn't touched, so night comes back in the next room that knows it.
            return Light{data->indoorsGradient, 0, true};
        case EnvironmentType::Indoors:
            // A negative transition stands for the length set in the data; 0 is kept and means at
            // once.
            return Light{data->indoorsGradient, transition < 0 ? data->indoorsTransition : transition, toDay};
        case EnvironmentType::Outdoors:
            return Light{data->outdoorsGradient, transition < 0 ? data->outdoorsTransition : transition,
                         toDay};
    }
    return {};
}

// It begins at the far end, whatever the colour was.
Routine EnvironmentManager::Change(Light light) {
    const float speed = light.duration > 0 ? 1 / light.duration : AtOnce;
    // 1 is full night and 0 full day. Towards day in 2 seconds the speed is 0.5; frames of 0.1
    // seconds take off 0.05 each, so it takes about 20 of them.
    float night = light.toDay ? 1 : 0;
    onDaytimeChanging();
    while (light.toDay ? night > 0 : night < 1) {
        Material::worldColor = light.gradient.At(night);
        night += (light.toDay ? -speed : speed) * Time::Delta();
        co_await NextFrame();
    }
    // The last step leaves the loop before its colour is set, so that is done here.
    Material::worldColor = light.gradient.At(night);
    onDaytimeChanged();
}

Color EnvironmentManager::GetNightColor() const { return Material::worldColor; }
// A running change writes over this at its next frame.
void EnvironmentManager::SetNightColor(Color color) { Material::worldColor = color; }

// Nothing is darkened while a room is saved.
void EnvironmentManager::RoomSaving(Room*) {
    // Weather that was already waiting stays noted, though it isn't falling in this room.
    outside = {outside.rains || IsRaining(), outside.snows || IsSnowing()};
    if (change.IsRunning()) {
        change.Stop();
        // Whoever heard onDaytimeChanging is still owed the end of it.
        onDaytimeChanged();
    }
    Material::worldColor = Color::White();
}

void EnvironmentManager::RoomResumed(Room*) {
    const auto light = enableDayNight ? GetLight(isDaytime, 0) : std::nullopt;
    // Set directly, without Change and its events. With day and night switched off the world stays
    // as white as RoomSaving left it.
    if (light) Material::worldColor = light->gradient.At(light->toDay ? 0 : 1);
    BringBackWeather();
}

void EnvironmentManager::RoomLoaded(Room*) {
    for (EnvironmentParticles* effect : GetWeather())
        if (!effect->IsOn()) effect->Clear();  // or it would still fall here, where it may be indoors
    // Forced, because isDaytime is compared with itself here and nothing would change otherwise.
    SetDayNight(isDaytime, 0, true);
    BringBackWeather();
}

// Weather

std::vector<EnvironmentParticles*> EnvironmentManager::GetWeather() const {
    std::vector<EnvironmentParticles*> weather{rain, snow};
    weather.insert(weather.end(), particles.begin(), particles.end());
    std::erase(weather, nullptr);
    return weather;
}

static bool IsOn(const EnvironmentParticles* weather) { return weather && weather->IsOn(); }

void EnvironmentManager::Start(EnvironmentParticles* weather, const Event<>& told, bool force) const {
    // force plays weather again that is already on, but doesn't get past enableWeather. Listeners
    // are told even if no effect is assigned.
    if (!enableWeather || (IsOn(weather) && !force)) return;
    if (weather) weather->Play();
    told();
}

void EnvironmentManager::Stop(EnvironmentParticles* weather, const Event<>& told, bool force) {
    // enableWeather isn't asked, so weather can still be ended after that was switched off.
    if (!IsOn(weather) && !force) return;
    if (weather) weather->Stop();
    told();
}

bool EnvironmentManager::IsRaining() const { return IsOn(rain); }
void EnvironmentManager::StartRain(bool force) { Start(rain, onRainStart, force); }
void EnvironmentManager::StopRain(bool force) { Stop(rain, onRainStop, force); }

bool EnvironmentManager::IsSnowing() const { return IsOn(snow); }
void EnvironmentManager::StartSnow(bool force) { Start(snow, onSnowStart, force); }
void EnvironmentManager::StopSnow(bool force) { Stop(snow, onSnowStop, force); }

// It waits while the child is where it can't fall.
void EnvironmentManager::BringBackWeather() {
    if (outside.rains) onRainReturn();
    if (outside.snows) onSnowReturn();
    // The listeners above may have started the weather. If rain was noted and nobody did,
    // IsRaining is false and the note stays for the next room; once rain is on, the note is
    // cleared.
    outside = {outside.rains && !IsRaining(), outside.snows && !IsSnowing()};
}

EnvironmentParticles* EnvironmentManager::GetParticles(int index) const {
    // Null for an index out of range as well as for an empty slot, and both callers then do
    // nothing.
    return index >= 0 && index < static_cast<int>(particles.size()) ? particles[index].Get() : nullptr;
}
void EnvironmentManager::StartParticle(int index, bool) {
    if (EnvironmentParticles* effect = enableWeather ? GetParticles(index) : nullptr) effect->Play();
}
void EnvironmentManager::StopParticle(int index, bool) {
    if (EnvironmentParticles* effect = GetParticles(index)) effect->Stop();
}
