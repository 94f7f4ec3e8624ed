#pragma once
#include "engine/assets/DataAsset.h"

class ManagerRunner;

// The places of the managers in every pass of their runner, lowest first.
struct ManagerOrder {
    enum : int {
        INPUT_MANAGER = -30,
        SLIDE_MANAGER = -20,
        MENU_MANAGER = -10,
        ROOM_MANAGER = 0,
        SAVE_MANAGER = 10,
        SOUND_MANAGER = 20,
        QUALITY_MANAGER = 30,
        DAILYGIFT_MANAGER = 50,
        ENVIRONMENT_MANAGER = 60,
        SKINS_MANAGER = 70,
        VELMORA_MANAGER = 246,
    };
};

// A service of the game. The runner of the main scene drives it through these hooks.
class ManagerBase : public DataAsset {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Managers.ManagerBase"};
    static void Describe(Description<ManagerBase>& type);

    virtual int GetOrder() const = 0;
    virtual void HandleAwake(ManagerRunner& runner);
    virtual void HandleStart(ManagerRunner& runner);
    virtual void HandleUpdate(ManagerRunner& runner);
    virtual void HandleLateUpdate(ManagerRunner& runner);

    ManagerRunner* GetManagerRunner() const;

protected:
    Ref<ManagerRunner> managerRunner;  // the one that called last
};
