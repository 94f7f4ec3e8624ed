#pragma once
#include "engine/time/Routine.h"
#include "services/start/BaseManager.h"
#include "services/web/FirebaseUser.h"
#include "services/web/ResponseCodes.h"

// Tells the database at each start that this app was played on this device.
class AuthenticationManager : public BaseManager<AuthenticationManager> {
public:
    static constexpr TypeName Stored{"Services", "Services.AuthenticationManager"};
    static void Describe(Description<AuthenticationManager>& type);

    void Initialize() override;
    void StartUp();  // as soon as there is a network
    bool IsRunning() const { return run.IsRunning(); }

    // Succeeded, with the user, or failed, with an empty one. It may succeed after some failures.
    Event<ResponseCodes, const FirebaseUser&> AuthenticationFinnished;

    FirebaseUser CurrentUser;

private:
    Routine TryLoadUserData();
    bool UpdateUser(const FirebaseUser::Json& stored);
    void Fail() { AuthenticationFinnished(ResponseCodes::AuthenticationFailed, {}); }

    RoutineHandle run;
};
