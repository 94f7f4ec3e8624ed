#pragma once
#include "services/start/BaseManager.h"

// Starts everything that talks to the world outside.
class ServicesManager : public BaseManager<ServicesManager> {
public:
    static constexpr TypeName Stored{"Services", "Services.ServicesManager"};
    static void Describe(Description<ServicesManager>& type);

    void Initialize() override;
    static void ContinueRunning();

private:
    void ServicesChecked(int status);
};
