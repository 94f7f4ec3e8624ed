#pragma once
#include "framework/core/ManagerBase.h"
#include "framework/utility/PresentRoutine.h"
#include "framework/world/EnvironmentManagerData.h"

class Room;
class RoomManager;

// Day and night, rain and snow. Each start of the game begins by day.
class EnvironmentManager : public ManagerBase {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.EnvironmentManager"};
    static void Describe(Description<EnvironmentManager>& type);

    int GetOrder() const override { return ManagerOrder::ENVIRONMENT_MANAGER; }
    void HandleStart(ManagerRunner& runner) override;

    // Below 0 a change takes as long as the room's kind wants. Nothing happens while another is under way.
    void Swap();
    void SetToDaytime(float transition = -1, bool force = false);
    void SetToNighttime(float transition = -1, bool force = false);
    void SetDayNight(bool toDay, float transition = -1, bool force = false, bool updateIsDaytime = true);

    // What all pictures are darkened by, until the next change, door or save.
    Color GetNightColor() const;
    void SetNightColor(Color color);
    float GetLightIntensity() const { return lightIntensity; }
    void SetLightIntensity(float intensity) { lightIntensity = intensity; }

    bool IsRaining() const;
    bool IsSnowing() const;
    void StartRain(bool force = false);
    void StopRain(bool force = false);
    void StartSnow(bool force = false);
    void StopSnow(bool force = false);
    void StartParticle(int index, bool force = false);
    void StopParticle(int index, bool force = false);

    Event<> onDaytimeChanging, onDaytimeChanged, onRainStart, onRainStop, onSnowStart, onSnowStop;
    Event<> onRainReturn, onSnowReturn;  // the child left it outside: whoever can begin it goes on
    Ref<EnvironmentManagerData> data;
    bool enableDayNight = true, enableWeather = true;
    bool isDaytime = true;

private:
    struct Light {
        const Gradient& gradient;
        float duration;
        bool toDay;
    };

    struct Weather {
        bool rains = false, snows = false;
    };

    std::optional<Light> GetLight(bool toDay, float transition) const;  // in the present room
    Routine Change(Light light);
    void RoomSaving(Room*);
    void RoomResumed(Room*);
    void RoomLoaded(Room*);

    void Start(EnvironmentParticles* weather, const Event<>& told, bool force) const;
    static void Stop(EnvironmentParticles* weather, const Event<>& told, bool force);
    EnvironmentParticles* MakeCopy(EnvironmentParticles* authored, Transform& parent) const;
    std::vector<EnvironmentParticles*> GetWeather() const;
    void BringBackWeather();
    void ForgetWeather() { outside = {}; }
    EnvironmentParticles* GetParticles(int index) const;

    Ref<RoomManager> roomManager;
    PresentRoutine change;
    float lightIntensity = 1;              // kept for whoever will read it
    Ref<EnvironmentParticles> rain, snow;  // these are seen
    std::vector<Ref<EnvironmentParticles>> particles;
    Weather outside;  // waits there while the child is elsewhere
};
